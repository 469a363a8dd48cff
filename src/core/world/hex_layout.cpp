/*
 * Finds the hex for a point by its nearest centre and computes the map's bounds.
 */
#include "core/world/hex_layout.h"

#include <cmath>

namespace HexLayout {

QPoint HexAt(QPointF point) {
    // Only the columns whose centres lie on either side of the point can hold it.
    const int near = int(std::floor(point.x() / kColumnStep));
    QPoint best;
    double least = 1e30;
    for (int column = near; column <= near + 1; ++column) {
        const double shift = column % 2 == 0 ? kHalfHeight : 0;
        const int row = int(std::lround((point.y() - shift) / kRowStep));
        const QPointF way = Centre(column, row) - point;
        const double far = QPointF::dotProduct(way, way);
        if (far < least) {
            least = far;
            best = {column, row};
        }
    }
    return best;
}

QRectF MapArea(int columns, int rows) {
    // The top needs no extra half height: the last row's even columns end exactly at rows x
    // kRowStep.
    return {QPointF(-kHalfWidth, -kHalfHeight),
            QPointF((columns - 1) * kColumnStep + kHalfWidth, rows * kRowStep)};
}

}  // namespace HexLayout
