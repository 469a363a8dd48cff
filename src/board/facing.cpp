/*
 * Turns a direction on the map into one of the facings that a unit's picture may take, writes it
 * to the unit's record and has the counter updated. RotateUnit measures the way between two hexes,
 * Face picks the facing and SetUnitRotation applies it.
 */
#include "board/facing.h"

#include "board/board.h"
#include "board/counter_view.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"

#include <cmath>

using enum FacingRotations;

void SetUnitRotation(UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    const bool isSideways = unit.FacingRotation == WEST || unit.FacingRotation == EAST;
    // A picture that knows only left and right can't show another facing, so the record falls back
    // to WEST. Staff-map symbols leave the record alone.
    if (!CounterView::now().isNATO && unit.AllowedRotation == AllowedRotations::LEFT_RIGHT && !isSideways) {
        unit.FacingRotation = WEST;
    }
    unitGO.UpdateCounter();
}

void Face(UnitGO& unitGO, QPointF way) {
    if (CounterView::now().isNATO) return;
    Unit& unit = *unitGO.unit;
    // Lengths up to 0.01 count as zero, so rounding doesn't turn a straight way into a slanted
    // one.
    const auto sign = [](double length) { return length > 0.01 ? 1 : length < -0.01 ? -1 : 0; };
    const int east = sign(way.x());
    const int north = sign(way.y());
    if (unit.AllowedRotation == AllowedRotations::LEFT_RIGHT) {
        if (east != 0) unit.FacingRotation = east > 0 ? EAST : WEST;
    } else if (unit.AllowedRotation == AllowedRotations::ALL) {
        // First index is west, none, east; second is south, none, north. East 1 and north -1 give
        // kFacings[2][0], SOUTH_EAST. The middle entry is never read, as a way of no length keeps
        // the old facing.
        constexpr FacingRotations kFacings[3][3] = {
            {SOUTH_WEST, WEST, NORTH_WEST}, {SOUTH, NORTH, NORTH}, {SOUTH_EAST, EAST, NORTH_EAST}};
        if (east != 0 || north != 0) unit.FacingRotation = kFacings[east + 1][north + 1];
    }
    SetUnitRotation(unitGO);
}

void RotateUnit(UnitGO& unitGO, const TileGO& departure, const TileGO& arrival) {
    Face(unitGO, WayBetween(departure, arrival));
}

QPointF WayBetween(const TileGO& from, const TileGO& to) {
    QPointF way = to.position() - from.position();
    const Map& map = Board::instance->map();
    const double around = map.SizeX * HexLayout::kColumnStep;
    // On a round map 100 wide, a way of 98 becomes -2: the short way leads over the seam.
    if (map.CircularMap && std::abs(way.x()) > around / 2) way.rx() -= std::copysign(around, way.x());
    return way;
}
