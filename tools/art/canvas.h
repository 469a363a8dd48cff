// A picture of one hex while it is drawn. Units are those of the map, north is up, the hex's centre is (0,
// 0).
#pragma once

#include "base/random.h"

#include <QImage>
#include <QPainter>
#include <QPainterPath>
#include <QPointF>

#include <functional>

namespace art {

constexpr double kSide = 5.1 / 1.7320508075688772;  // of a side of the hex
constexpr double kApothem = 2.55;                   // from the centre to the middle of a side
constexpr double kBleed = 0.42;                     // how far a picture may reach over the edge of its hex
constexpr double kPixels = 24;  // a unit of the map in the picture: twice what the usual zoom shows

enum class Season { Summer, Winter, Desert };

// The middle of side 0 (north) to 5 (north-west), clockwise; y points down, as in the picture.
QPointF SideMiddle(int side);
// Corner k lies between the sides k and k + 1.
QPointF Corner(int corner);
QPainterPath HexPath(double grow = 0);
// How far inside the hex a point lies: 0 on the edge, negative outside.
double Inside(QPointF at);

class Canvas {
  public:
    Canvas(Season season, const QString& name);

    QImage& image() { return image_; }
    QPainter& painter() { return painter_; }
    Random& dice() { return dice_; }
    Season season() const { return season_; }
    bool winter() const { return season_ == Season::Winter; }
    bool desert() const { return season_ == Season::Desert; }
    double chance(double from, double to) { return from + (to - from) * dice_.unitDouble(); }
    // A point in the hex, at least `inset` from its edge.
    QPointF somewhere(double inset);
    // Points that keep apart, sorted from north to south so that nearer things cover farther ones.
    QList<QPointF> scatter(int count, double apart, double inset);

    // Lays a colour over each pixel; the function is asked with the pixel's place.
    void shade(const std::function<QColor(QPointF)>& colour);
    QImage finish();

  private:
    Season season_;
    Random dice_;
    QImage image_;
    QPainter painter_;
};

// Smooth noise from -1 to 1; the same place gives the same value.
double Noise(double x, double y, uint32_t seed);
// Four octaves of that noise.
double Clouds(double x, double y, uint32_t seed);
double Smooth(double from, double to, double value);  // 0 below from, 1 above to, soft between
QColor Mix(const QColor& a, const QColor& b, double share);
QColor Clear(const QColor& colour, double opacity);

}  // namespace art
