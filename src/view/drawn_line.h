// A line that a player drew on the map, as the screen shows it. Its record (LineData) is what saves and peers
// know.
#pragma once

#include <QColor>
#include <QRectF>

#include <memory>
#include <vector>

struct LineData;

class LineObject {
  public:
    static constexpr double MIN_DISTANCE_THRESHOLD = 0.25;  // between two points

    LineObject() = default;
    ~LineObject();
    LineObject(const LineObject&) = delete;
    LineObject& operator=(const LineObject&) = delete;

    void Setup(const QColor& color, float width);
    void UpdateLine(QPointF point);  // the pen is there now
    void SetPoint(QPointF point);
    bool IsInvalidLine() const { return points_.size() < 2; }

    std::shared_ptr<LineData> GenerateLineData();
    void GenerateLineFromLineData(const std::shared_ptr<LineData>& data);

    const std::vector<QPointF>& points() const { return points_; }
    float width() const { return width_; }  // on the map
    const QColor& color() const { return color_; }
    QRectF area() const { return area_; }

  private:
    std::vector<QPointF> points_;
    QRectF area_;  // from the south-west, without the line's width
    float width_ = 0;
    QColor color_;
    std::weak_ptr<LineData> data_;  // its record, which points back at this object
};
