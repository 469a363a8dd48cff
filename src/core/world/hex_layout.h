// Where hexes lie in the plane of the map: flat tops, columns 4.42 apart, rows 5.1, even columns half a row
// higher. North is up: y grows with the row.
#pragma once

#include <QPoint>
#include <QPointF>
#include <QRectF>

namespace HexLayout {

constexpr double kColumnStep = 4.42;
constexpr double kRowStep = 5.1;
constexpr double kHalfHeight = kRowStep / 2;
constexpr double kHalfWidth = kColumnStep / 1.5;  // from the centre to the corner in the east or west

constexpr QPointF Centre(int column, int row) {
    return {column * kColumnStep, row * kRowStep + (column % 2 == 0 ? kHalfHeight : 0)};
}
// Corner k lies clockwise behind side k: 0 in the north-east, 1 in the east … 5 in the north-west.
constexpr QPointF kCorners[6] = {
    {kHalfWidth / 2, kHalfHeight},   {kHalfWidth, 0},  {kHalfWidth / 2, -kHalfHeight},
    {-kHalfWidth / 2, -kHalfHeight}, {-kHalfWidth, 0}, {-kHalfWidth / 2, kHalfHeight}};

// The hex next to a side: 0 north, 1 north-east, 2 south-east, 3 south, 4 south-west, 5 north-west.
constexpr QPoint Neighbour(int column, int row, int side) {
    const int up = column % 2 == 0 ? 1 : 0;
    switch (side) {
        case 0:
            return {column, row + 1};
        case 1:
            return {column + 1, row + up};
        case 2:
            return {column + 1, row + up - 1};
        case 3:
            return {column, row - 1};
        case 4:
            return {column - 1, row + up - 1};
        default:
            return {column - 1, row + up};
    }
}

// The hex that holds a point; it may lie outside the map.
QPoint HexAt(QPointF point);
// All that a map of this size covers.
QRectF MapArea(int columns, int rows);

}  // namespace HexLayout
