// What a camera sees of the map, in an item of this size.
#pragma once

#include "core/world/hex_layout.h"

#include <QMatrix4x4>
#include <QPointF>
#include <QRectF>
#include <QSizeF>

#include <algorithm>

struct MapView {
    QPointF centre;
    double height = 0;  // of the part of the map that is seen
    QSizeF item;
    bool operator==(const MapView&) const = default;

    QPointF ToMap(QPointF place) const {
        const double scale = height / std::max(1.0, item.height());
        return {centre.x() + (place.x() - item.width() / 2) * scale,
                centre.y() - (place.y() - item.height() / 2) * scale};
    }
    // From the south-west
    QRectF ToMap(const QRectF& part) const { return {ToMap(part.bottomLeft()), ToMap(part.topRight())}; }
    QRectF Area() const { return ToMap(QRectF({}, item)); }
    QMatrix4x4 FromMap() const {
        const auto scale = float(item.height() / height);
        QMatrix4x4 matrix;
        matrix.translate(float(item.width() / 2), float(item.height() / 2));
        matrix.scale(scale, -scale);
        matrix.translate(float(-centre.x()), float(-centre.y()));
        return matrix;
    }
};
