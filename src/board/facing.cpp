#include "board/facing.h"

#include "board/board.h"
#include "core/session.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "units/unit.h"

using enum FacingRotations;

void SetUnitRotation(UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    const bool isSideways = unit.FacingRotation == WEST || unit.FacingRotation == EAST;
    if (!Session::now().isNATO && unit.AllowedRotation == AllowedRotations::LEFT_RIGHT && !isSideways) {
        unit.FacingRotation = WEST;
    }
    unitGO.UpdateCounter();
}

namespace {

FacingRotations Towards(QPointF step, FacingRotations now) {
    if (step.y() == 0) return now;
    if (step.x() == 0) return step.y() > 0 ? NORTH : SOUTH;
    if (step.x() > 0) return step.y() > 0 ? NORTH_EAST : SOUTH_EAST;
    return step.y() > 0 ? NORTH_WEST : SOUTH_WEST;
}

// A step to a lower column leads east over the seam.
FacingRotations AcrossSeam(const Tile& from, const Tile& to) {
    if (to.PosX < from.PosX) return from.PosY == to.PosY ? NORTH_EAST : SOUTH_EAST;
    return from.PosY < to.PosY ? NORTH_WEST : SOUTH_WEST;
}

}  // namespace

void RotateUnit(UnitGO& unitGO, const TileGO& departure, const TileGO& arrival) {
    if (Session::now().isNATO) return;
    Unit& unit = *unitGO.unit;
    const bool isSeam = Utils::IsCrossingMapSeam(Board::instance->map(), *departure.tile, *arrival.tile);
    const QPointF step = arrival.position() - departure.position();
    if (unit.AllowedRotation == AllowedRotations::ALL) {
        unit.FacingRotation =
            isSeam ? AcrossSeam(*departure.tile, *arrival.tile) : Towards(step, unit.FacingRotation);
    } else if (unit.AllowedRotation == AllowedRotations::LEFT_RIGHT && step.x() != 0) {
        unit.FacingRotation = (step.x() > 0) != isSeam ? EAST : WEST;
    }
    SetUnitRotation(unitGO);
}
