/*
 * Tells on which side of a bent line a hex lies: the constructor reads the bends, isCold()
 * compares the row with the line at that column.
 */
#include "climate_line.h"

#include <QStringList>

#include <algorithm>
#include <stdexcept>

ClimateLine::ClimateLine(const QString& hexes) {
    for (const QString& hex : hexes.split(' ', Qt::SkipEmptyParts)) {
        const QPoint bend(hex.section(',', 0, 0).toInt(), hex.section(',', 1).toInt());
        if (!bends_.isEmpty() && bend.x() <= bends_.last().x()) {
            throw std::runtime_error("a line of climate must run eastward: " + hexes.toStdString());
        }
        bends_ << bend;
    }
}

bool ClimateLine::isCold(int column, int row) const {
    if (bends_.isEmpty()) return true;
    const auto east = std::find_if(bends_.begin(), bends_.end(), [=](QPoint at) { return at.x() >= column; });
    if (east == bends_.begin()) return row >= bends_.first().y();
    if (east == bends_.end()) return row >= bends_.last().y();
    const QPoint from = east[-1], way = *east - from;
    // Multiplying by way.x(), which is positive as bends run eastward, avoids a division: between
    // 0,100 and 90,95, row 98 in column 45 gives -180 >= -225, cold.
    return (row - from.y()) * way.x() >= (column - from.x()) * way.y();
}
