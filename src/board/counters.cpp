/*
 * Ties a unit's record, its counter and its hex together, and takes them apart again. A slot
 * exists twice, as a counter in the TileGO and as a unit in its Tile, and both are written
 * together. PutCounterOn links everything before it tells the board, while LeaveMap tells the
 * board first and only then empties the slots.
 */
#include "board/counters.h"

#include "board/board.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

UnitGO& PutCounterOn(TileGO& hex, const std::shared_ptr<Unit>& unit) {
    UnitGO& unitGO = Board::instance->units().Make();
    unitGO.unit = unit;
    unitGO.tileGO = &hex;
    // Needs unitGO.unit, which is set above: the unit's type picks the layer.
    TakeSlot(unitGO, hex);
    unitGO.position = QVector2D(hex.position());
    unit->unitGO = &unitGO;
    Board::instance->onUnitPlaced(unitGO);
    return unitGO;
}

void ShowAbove(UnitGO& unitGO) {
    if (!unitGO.tileGO) return;
    for (UnitGO* one : {unitGO.tileGO->groundUnitGO, unitGO.tileGO->airUnitGO}) {
        // With one unit on the hex nothing is covered; with two, the other one is.
        if (one) one->isCovered = one != &unitGO;
    }
}

void TakeSlot(UnitGO& unitGO, TileGO& hex) {
    const bool isPlane = unitGO.unit->Type == UnitTypes::Plane;
    (isPlane ? hex.airUnitGO : hex.groundUnitGO) = &unitGO;
    (isPlane ? hex.tile->AirUnit : hex.tile->GroundUnit) = unitGO.unit;
}

void LeaveHex(UnitGO& unitGO) {
    // A unit can hold slots on two hexes, tileGO and savedOn. savedOn is emptied on the way,
    // tileGO stays set.
    for (TileGO* const hex : {unitGO.tileGO, std::exchange(unitGO.savedOn, nullptr)}) {
        if (!hex) continue;
        for (UnitGO* one : {hex->groundUnitGO, hex->airUnitGO}) {
            if (one) one->isCovered = false;
        }
        // While the unit walks, another one may hold the slot.
        if (hex->airUnitGO == &unitGO) {
            hex->airUnitGO = nullptr;
            hex->tile->AirUnit = nullptr;
        }
        if (hex->groundUnitGO == &unitGO) {
            hex->groundUnitGO = nullptr;
            hex->tile->GroundUnit = nullptr;
        }
    }
}

void LeaveMap(Unit& unit, float fadeSeconds) {
    // Cutting the link first makes a second call for the same unit return at once.
    UnitGO* const unitGO = std::exchange(unit.unitGO, nullptr);
    if (!unitGO) return;
    Board::instance->onUnitLeaves(*unitGO);
    // The pointer may have been on this unit; ranges of others come back.
    Board::instance->overlays.range.hexes.clear();
    LeaveHex(*unitGO);
    Board::instance->units().Remove(*unitGO, fadeSeconds);
}

void RedrawCounters() {
    for (const auto& unitGO : Board::instance->units().objects()) {
        if (!unitGO->HasEnded()) unitGO->SetSprite();
    }
}
