/*
 * Gathers the points of a drawn line, keeps the rectangle around them, and carries the line to and
 * from its record. A pen's stroke comes in through UpdateLine, which drops points too close to the
 * last one, while a stored line goes straight to SetPoint. Object and record point at each other,
 * the record by a bare pointer and the object by a weak one, so neither keeps the other alive.
 */
#include "view/drawn_line.h"

#include "base/numbers.h"
#include "core/players/drawings.h"

namespace {

// The colour's bytes, each cut towards zero. From QColor's own 16 bits: those of a byte give it back whole.
std::vector<uint8_t> BytesOf(const QColor& color) {
    const QRgba64 exact = color.rgba64();
    const auto byte = [](quint16 part) { return uint8_t(part / 257); };
    return {byte(exact.red()), byte(exact.green()), byte(exact.blue())};
}

// The record's colour may be incomplete: files and peers may hold anything.
QColor ColorOf(const LineData& data) {
    if (data.Color.size() < 3) return Qt::white;
    return {data.Color[0], data.Color[1], data.Color[2]};
}

}  // namespace

LineObject::~LineObject() {
    const auto data = data_.lock();
    // The record may outlive this object, or may by now be tied to another that was made from it,
    // whose link must stay.
    if (data && data->lineObject == this) data->lineObject = nullptr;
}

void LineObject::Setup(const QColor& color, float width) {
    color_ = color;
    width_ = width;
}

void LineObject::SetPoint(QPointF point) {
    const QRectF here(point, QSizeF(1e-3, 1e-3));  // an empty rectangle would not count
    area_ = points_.empty() ? here : area_.united(here);
    points_.push_back(point);
}

void LineObject::UpdateLine(QPointF point) {
    const QPointF step = points_.empty() ? QPointF() : point - points_.back();
    if (points_.empty() || std::hypot(step.x(), step.y()) > MIN_DISTANCE_THRESHOLD) SetPoint(point);
}

std::shared_ptr<LineData> LineObject::GenerateLineData() {
    const auto data = std::make_shared<LineData>();
    data->lineObject = this;
    data->Color = BytesOf(color_);
    // The byte holds hundredths: a width of 0.5 is stored as 50 and read back as 0.5.
    data->Width = Truncate<uint8_t>(width_ * 100);
    for (const QPointF& point : points_) {
        Grid<float> place(1, 2);
        place.at(0, 0) = float(point.x());
        place.at(0, 1) = float(point.y());
        data->Points.push_back(std::move(place));
    }
    data_ = data;
    return data;
}

void LineObject::GenerateLineFromLineData(const std::shared_ptr<LineData>& data) {
    data->lineObject = this;
    data_ = data;
    Setup(ColorOf(*data), float(data->Width) / 100);
    points_.clear();
    for (const Grid<float>& place : data->Points) {
        if (!place.contains(0, 1)) continue;
        const QPointF point(double(place.at(0, 0)), double(place.at(0, 1)));
        // An infinite coordinate would stretch the area without end, and NaN compares with
        // nothing.
        if (std::isfinite(point.x()) && std::isfinite(point.y())) SetPoint(point);
    }
}
