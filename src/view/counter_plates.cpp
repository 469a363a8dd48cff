// Counters from far away: a flat plate in the nation's colour, and on it one thick light sign of what kind of
// unit it is. The plate has the outline of the counter's picture.
#include "board/counter_look.h"
#include "board/sprites.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "view/drawn_counters.h"

#include <cmath>

namespace {

// Colours are written as alpha, red, green, blue. They are all opaque here, and Faded puts the
// real opacity in when they are drawn.
constexpr QRgb kSign = 0xfffffaec, kDarkSign = 0xff1d2227, kFriendlyRim = 0xfff3ecd8,
               kHostileRim = 0xff14181c, kDoneRim = 0xff8d897d;
constexpr double kLeastDot = 3.4;                 // pixels
constexpr double kSignFrom = 11;                  // pixels that a counter is wide
// PlateColour moves a plate's brightness into this range and leaves a plate that is already inside
// it as it is.
constexpr double kDarkest = 98, kLightest = 190;  // brightness of a plate, so that a sign can be read on each
constexpr double kDarkSignFrom = 145;             // a yellow plate stays yellow: its sign is dark

using Stroke = std::vector<QPointF>;
using PlateShape = std::vector<QPointF>;

// In the counter's pictures, which are 96 wide and 72 high.
const PlateShape& OutlineOf(const QString& shape) {
    // The fallback for a background that has no entry below. Corners follow one another around the
    // edge, so Outline can join neighbours and then close the ring from the last to the first.
    static const PlateShape plain = {{4, 12},  {10, 6},  {86, 6},  {92, 12},
                                     {92, 60}, {86, 66}, {10, 66}, {4, 60}};
    // Keys are the names of background sprites and must match them exactly. As in the pictures, y
    // grows downwards here; PlaceOutline turns it over.
    static const QHash<QString, PlateShape> outlines = {
        {"Counter full round",
         {{92, 36},
          {86, 53},
          {70, 65},
          {48, 69},
          {26, 65},
          {10, 53},
          {4, 36},
          {10, 19},
          {26, 7},
          {48, 3},
          {70, 7},
          {86, 19}}},
        {"Counter full square", {{4, 3}, {92, 3}, {92, 69}, {4, 69}}},
        {"Counter infantry", {{6, 14}, {15, 5}, {81, 5}, {90, 14}, {90, 58}, {81, 67}, {15, 67}, {6, 58}}},
        {"Counter navy", {{3, 20}, {14, 8}, {82, 8}, {93, 20}, {82, 64}, {14, 64}}},
        {"Counter marines", {{6, 6}, {90, 6}, {90, 54}, {48, 69}, {6, 54}}},
        {"Counter engineers", {{14, 5}, {82, 5}, {92, 17}, {92, 55}, {82, 67}, {14, 67}, {4, 55}, {4, 17}}},
        {"Counter recon", {{18, 5}, {92, 5}, {78, 67}, {4, 67}}},
        {"Counter paratroopers",
         {{5, 40}, {10, 17}, {27, 6}, {69, 6}, {86, 17}, {91, 40}, {84, 67}, {12, 67}}},
        {"Counter Fighter", {{48, 3}, {92, 28}, {92, 52}, {48, 69}, {4, 52}, {4, 28}}},
        {"Counter CAS", {{20, 4}, {76, 4}, {93, 36}, {76, 68}, {20, 68}, {3, 36}}},
        {"Counter Bomber", {{12, 5}, {84, 5}, {93, 40}, {70, 68}, {26, 68}, {3, 40}}}};
    const auto found = outlines.constFind(shape);
    return found == outlines.constEnd() ? plain : *found;
}

// Puts the picture's middle, (48, 36), on the unit's position and turns y upwards, as on the map.
// Both directions are divided by 96, which keeps the picture's proportions: at scale 1 the corner
// (92, 12) lands 44/96 of a counter's width to the right and 24/96 above the middle.
PlateShape PlaceOutline(const UnitGO& unitGO, double scale) {
    PlateShape corners = OutlineOf(unitGO.look().background.name);
    for (QPointF& corner : corners) {
        corner = unitGO.position.toPointF() +
                 QPointF(corner.x() - 48, 36 - corner.y()) / 96 * CounterWidth() * scale;
    }
    return corners;
}

// From -1 to 1 in both directions.
const std::vector<Stroke>& SignOf(const Unit& unit) {
    // Each stroke is a chain of points joined in order. A closed figure such as the tank's has to
    // repeat its first point at the end, because nothing else closes it.
    static const std::vector<Stroke>
        foot = {{{-0.6, -0.6}, {0.6, 0.6}}, {{-0.6, 0.6}, {0.6, -0.6}}},
        tank = {{{-0.65, 0}, {-0.4, 0.45}, {0.4, 0.45}, {0.65, 0}, {0.4, -0.45}, {-0.4, -0.45}, {-0.65, 0}}},
        gun = {{{-0.2, 0.18}, {0.2, 0.18}}, {{-0.2, 0}, {0.2, 0}}, {{-0.2, -0.18}, {0.2, -0.18}}},
        dome = {{{-0.6, -0.5}, {-0.4, 0.25}, {0, 0.5}, {0.4, 0.25}, {0.6, -0.5}}},
        wedge = {{{-0.6, -0.55}, {0, 0.55}, {0.6, -0.55}}},
        wings = {{{-0.7, 0.1}, {0.7, 0.1}}, {{0, 0.6}, {0, -0.5}}, {{-0.25, -0.5}, {0.25, -0.5}}},
        ship = {{{-0.7, 0}, {0.7, 0}, {0.45, -0.5}, {-0.45, -0.5}, {-0.7, 0}}, {{0, 0}, {0, 0.6}}},
        submarine = {{{-0.7, -0.2}, {0.7, -0.2}}, {{0, -0.2}, {0, 0.4}}},
        wall = {{{-0.55, -0.5}, {-0.55, 0.45}, {0.55, 0.45}, {0.55, -0.5}}},
        rails = {{{-0.65, 0.3}, {0.65, 0.3}}, {{-0.65, -0.3}, {0.65, -0.3}}};
    const Symbol filter = unit.FilterType;
    // The first match wins, so the order matters. What a unit is at the moment comes before its
    // branch: infantry on a boat gets the ship, and only a unit that matches nothing else gets the
    // cross of foot troops.
    if (unit.IsTrain) return rails;
    if (unit.IsSubmarine) return submarine;
    if (unit.IsMine) return gun;
    if (unit.IsOnBoat || filter == UnitFilters::Boat) return ship;
    if (unit.Type == UnitTypes::Plane) return wings;
    if (filter == UnitFilters::Building) return wall;
    if (filter == UnitFilters::Tank) return tank;
    if (filter == UnitFilters::Artillery) return gun;
    if (filter == UnitFilters::AA) return dome;
    return filter == UnitFilters::Antitank ? wedge : foot;
}

// Friends have a pale rim, enemies a dark one: no colour is needed to tell them apart.
bool IsEnemy(const Unit& unit) {
    // Without a viewer or an owner nobody counts as an enemy, so the rim is not the hostile one.
    const Player* viewer = Seats::now().viewer();
    return viewer && unit.OwnerPlayer && viewer->IsAtWarWith(unit.OwnerPlayer);
}

// Brightness as the eye weighs the colours, from 0 to 255. The weights add up to 1, so a grey
// keeps its own value.
double LightOf(const QColor& colour) {
    return 0.3 * colour.red() + 0.59 * colour.green() + 0.11 * colour.blue();
}

// Replaces the colour's own opacity instead of multiplying it: 0.5 gives an alpha of 128 whatever
// was there before.
QRgb Faded(QRgb colour, float alpha) {
    return (colour & 0xffffffu) | uint32_t(std::lround(std::clamp(alpha, 0.0f, 1.0f) * 255)) << 24;
}

}  // namespace

// The result is kept by file and place in the sheet, so the background's picture is examined once
// for each sprite and not at each drawing.
QRgb DrawnCounters::PlateColour(const Sprite& background) {
    const QString key = background.file + '/' + background.inSheet;
    if (const auto known = plates_.constFind(key); known != plates_.constEnd()) return *known;
    const QColor own = Utils::MiddleOf(background, Qt::gray);
    const double light = LightOf(own);
    const double wanted = std::clamp(light, kDarkest, kLightest);
    // A bright colour is scaled down, a dark one moved towards white, each part by the same share,
    // so the brightness lands on the wanted one but for rounding. With a brightness of 49 and 98
    // wanted, each part goes 49/206 of its way to 255, and a part of 0 becomes 60. Neither
    // division can meet a zero: black takes the second branch, white the first.
    const auto adjust = [&](int part) {
        return int(light > wanted ? part * wanted / light
                                  : part + (255 - part) * (wanted - light) / (255 - light));
    };
    return plates_[key] = qRgb(adjust(own.red()), adjust(own.green()), adjust(own.blue()));
}

// Draws from the bottom up: plate, rim, sign. Later steps cover earlier ones, so the order has to
// stay.
void DrawnCounters::Small(const UnitGO& unitGO, float fade) {
    const CounterLook& look = unitGO.look();
    const double width = CounterWidth();
    const float whole = look.tint.alphaF() * presence_;
    const QColor plate = PlateColour(look.background);
    // A tint with less than full red marks a unit that is done. Its plate is darkened, but an
    // enemy keeps the hostile rim all the same.
    const bool isDone = look.tint.red() < 255;
    const QRgb rim = IsEnemy(*unitGO.unit) ? kHostileRim : isDone ? kDoneRim : kFriendlyRim;
    // Enlarges a plate that would be narrower than the least dot: at 2 pixels wide the factor is
    // 1.7. The maximum with 1 below keeps larger plates from shrinking.
    const double least = view_.scale == 0 ? kLeastDot / (width * view_.pixels) : 1;  // on the minimap
    pen_.Shape(PlaceOutline(unitGO, std::max(1.0, least)),
               Faded((isDone ? plate.darker(170) : plate).rgb(), fade * whole));
    // A narrower counter is left as a bare plate, since rim and sign would run together.
    if (width * view_.pixels < kSignFrom) return;
    Outline(unitGO, Faded(rim, presence_));  // a submarine that has dived must still show whose it is
    const QPointF centre = unitGO.position.toPointF();
    const QRgb ink = Faded(LightOf(plate) > kDarkSignFrom ? kDarkSign : isDone ? 0xffb9b4a6 : kSign, whole);
    // Thickness grows with the counter but never falls below 1.8 pixels, so the sign does not
    // break up when small.
    const double thick = std::max(width * 0.085, 1.8 * pen_.pixel());
    for (const Stroke& line : SignOf(*unitGO.unit)) {
        for (size_t i = 1; i < line.size(); ++i) {
            const auto at = [&](QPointF place) {
                // Stretches the sign's square to the plate, which is wider than high. Even a point
                // at the limit of 1 stays within 0.42 of the width sideways and 0.29 up or down.
                return centre + QPointF(place.x() * width * 0.42, place.y() * width * 0.29);
            };
            pen_.Line(at(line[i - 1]), at(line[i]), thick, ink);
        }
    }
}

// Traces the plate at its true size. Small comes here only from 11 pixels on, where the least dot
// of 3.4 no longer enlarges anything, so rim and plate fit.
void DrawnCounters::Outline(const UnitGO& unitGO, QRgb colour) {
    const PlateShape corners = PlaceOutline(unitGO, 1);
    const double wide = std::max(1.3 * pen_.pixel(), CounterWidth() * 0.025);
    for (size_t i = 0; i < corners.size(); ++i) {
        // The remainder leads from the last corner back to the first and closes the ring.
        pen_.Line(corners[i], corners[(i + 1) % corners.size()], wide, colour);
    }
}
