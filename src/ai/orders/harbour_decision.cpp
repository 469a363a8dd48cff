/*
 * Decides for a land unit standing in a port whether it belongs aboard a ship or ashore, and
 * changes its state if it is in the wrong one. The shore test looks at the hexes next to the port,
 * and its answer joins the unit's own moves, the nation's leave to land and the enemies near by.
 */
#include "ai/orders/harbour_decision.h"

#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/moves/transport.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"

namespace {

bool IsWater(const Tile& tile) {
    return tile.enumType == TileTypes::SEA || tile.enumType == TileTypes::RIVER;
}

// The land around the port has units that look after it, and its towns are taken care of.
bool IsShoreHeld(const Tile& harbour) {
    int32_t towns = 0, heldTowns = 0, friends = 0;
    for (const Tile* tile : harbour.neighbours) {
        if (IsWater(*tile)) continue;
        const Unit* const unit = tile->GroundUnit.get();
        const bool isTown =
            tile->IsVictoryPoint && tile->ownerPlayer && tile->ownerPlayer->isAlliedWithCurrentPlayer;
        const bool isHeld = IsFriend(unit) && !unit->IsArmouredTrain && unit->MaxMP > 0;
        towns += isTown;
        friends += isHeld;
        heldTowns += isTown && isHeld;
    }
    // With towns around, each needs its own friend and one more must stand elsewhere: two towns
    // with two holders keep the unit ashore, a third friend lets it sail.
    return towns == 0 ? friends > 0 : heldTowns == towns && friends > heldTowns;
}

}  // namespace

void EmbarkOrDisembarkInHarbour(const Situation& situation, UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const Tile& harbour = *unitGO.tileGO->tile;
    if (harbour.enumType != TileTypes::HARBOUR || !harbour.IsVictoryPoint || unit.MaxMP == 0 ||
        unit.Type == UnitTypes::Plane || unit.FilterType == UnitFilters::Boat || unit.IsArmouredTrain) {
        return;
    }
    const bool shouldSail = situation.canPerformLandings && unit.NumberOfTimesTheUnitMoved < 2 &&
                            IsShoreHeld(harbour) && !AreThereEnemiesAround(*unitGO.tileGO, 3, true, true);
    // One test serves both directions: a unit aboard that shouldn't sail lands, one ashore that
    // should sail boards, and otherwise nothing changes.
    if (unit.IsOnBoat != shouldSail) EmbarkDisembarkBoat(unitGO);
}
