/*
 * Derives a camera's first zoom from the map's size, and a pinch from how two touches moved.
 */
#include "view/starting_zoom.h"

#include "core/world/map.h"
#include "host/input.h"

#include <QLineF>

float StartingZoom(const Map& map, const Curve& wide, const Curve& tall, float least, float most) {
    constexpr float smallest = 1, largest = 300;  // hexes along a side
    const bool isWide = map.SizeX >= map.SizeY;
    const float side = float(isWide ? map.SizeX : map.SizeY);
    // A side of 1 gives 0 and one of 300 or more gives 1.
    const float t = std::clamp((side - smallest) / (largest - smallest), 0.0f, 1.0f);
    return std::clamp((isWide ? wide : tall).At(t) * most, least, most);
}

float PinchMovement() {
    // Needs two touches, which the caller must make sure of.
    const Touch &one = Input::Touches()[0], &other = Input::Touches()[1];
    const double now = QLineF(one.position, other.position).length();
    return float(now - QLineF(one.position - one.movement, other.position - other.movement).length());
}
