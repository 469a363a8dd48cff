/*
 * Puts units on the hexes of the edited map and takes them off again, keeping four records in
 * step: the hex's places, the owner's army, the purchase counts and the list of kill goals.
 * AskToPlace holds the rules for a free and fitting place, and PlaceUnit obeys them. Removal goes
 * through ClearHex, which empties a hex and leaves it to its caller what becomes of each unit.
 * ListKillGoals can rebuild the goals from the units' own flags.
 */
#include "editor/map/units/unit_places.h"

#include "battle/army.h"
#include "battle/nation/holdings.h"
#include "battle/purchase/purchase.h"
#include "battle/selection.h"
#include "board/board.h"
#include "board/counters.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"

// The first rule that fails gives the text, so a ship sent to a busy land hex hears about the
// terrain. A patrol boat may also stand on a river, other boats only at sea. Planes need the air
// place, everything else the ground place.
Refusal AskToPlace(const Unit& unit, const TileGO& hex) {
    const Tile& tile = *hex.tile;
    const bool isAfloat = tile.Type == "Sea" || (unit.IsPatrolBoat && tile.Type == "River");
    if (unit.Type == UnitTypes::Boat && !isAfloat) return {"error-invalid spawn tile ship"};
    if (unit.IsArmouredTrain && !tile.Railroad) return {"error-invalid spawn tile train"};
    const bool isTaken = unit.Type == UnitTypes::Plane ? tile.AirUnit != nullptr : tile.GroundUnit != nullptr;
    if (isTaken) return {"error-invalid spawn tile busy"};
    return unit.TileBuilding ? Refusal{"error-invalid spawn unit type"} : Refusal();
}

Refusal PlaceUnit(const std::shared_ptr<Unit>& unit, TileGO& hex) {
    // Nothing has changed yet when a refusal is returned.
    if (const Refusal refusal = AskToPlace(*unit, hex); refusal.isGiven()) return refusal;
    unit->IsReserve = false;
    ShowAbove(PutCounterOn(hex, unit));
    // A unit that was waiting to be deployed is now placed and must not be placed a second time.
    if (Selection::now().unitToDeploy.lock() == unit) Selection::now().unitToDeploy.reset();
    return {};
}

// Doesn't ask whether the unit may stand there; the caller has to know. If no player has the
// owner's name, OwnerPlayer stays as it was.
void SpawnTheUnit(const std::shared_ptr<Unit>& unit, TileGO& hex) {
    if (Player* owner = GameData::Instance().TryFindPlayerByName(unit->OwnerName)) unit->OwnerPlayer = owner;
    unit->IsReserve = false;
    PutCounterOn(hex, unit);
}

namespace {

// Takes the units off the hex and calls `act` with each.
template <typename Do>
void ClearHex(TileGO& hex, const Do& act) {
    for (std::shared_ptr<Unit>* slot : {&hex.tile->AirUnit, &hex.tile->GroundUnit}) {
        // This copy keeps the unit alive after its place is emptied. LeaveMap runs while the unit
        // is still in its place, `act` when it is gone from there.
        const std::shared_ptr<Unit> unit = *slot;
        if (!unit) continue;
        LeaveMap(*unit);
        slot->reset();
        act(unit);
    }
}

void GiveBackPurchase(const Unit& unit) {
    // Only units with a limit are counted when bought, so only those are given back.
    if (unit.OwnerPlayer && unit.MaxPurchaseTime > 0) UncountPurchase(*unit.OwnerPlayer, unit.Name);
}

}  // namespace

void SendToReserve(TileGO& hex) {
    // The unit stays in its owner's army, and its purchase stays counted.
    ClearHex(hex, [](const std::shared_ptr<Unit>& unit) { unit->IsReserve = true; });
}

void RemoveUnits(TileGO& hex) {
    // Here the unit leaves the game: its goal, its purchase and its entry in the army all go.
    // Without an owner only the goal has to be removed.
    ClearHex(hex, [](const std::shared_ptr<Unit>& unit) {
        GameData::Instance().map->listOfUnitsThatNeedToBeKilled.remove(unit);
        GiveBackPurchase(*unit);
        if (unit->OwnerPlayer) RemoveUnit(*unit->OwnerPlayer, *unit);
    });
}

void RemoveUnitsFromTowns() {
    for (TileGO& hex : Board::instance->hexes()) {
        if (hex.tile->IsVictoryPoint) RemoveUnits(hex);
    }
}

void RemoveAllUnits() {
    for (TileGO& hex : Board::instance->hexes()) {
        // Nothing more is done for each unit, because the loop over the armies gives back the
        // purchases, and doing it here too would count them twice.
        ClearHex(hex, [](const std::shared_ptr<Unit>&) {});
    }
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        // The army is emptied first and the loop runs over the old list, which also holds the
        // units in reserve.
        for (const std::shared_ptr<Unit>& unit : std::exchange(player->ListOfUnits, {})) {
            GiveBackPurchase(*unit);
            player->RemoveUnitCategoryID(*unit);
        }
    }
    Selection::now().unitToDeploy.reset();  // the author was about to place that unit
    ListKillGoals(GameData::Instance());
}

// Starts from an empty list, so goals of units that are gone disappear. Units on the map are found
// through their hexes, those in reserve through the armies; a unit that is in neither place isn't
// listed.
void ListKillGoals(GameData& game) {
    auto& goals = game.map->listOfUnitsThatNeedToBeKilled;
    goals.clear();
    for (const std::shared_ptr<Tile>& tile : game.map->TilesTable) {
        for (const std::shared_ptr<Unit>& unit : {tile->GroundUnit, tile->AirUnit}) {
            if (unit && unit->IsKillGoal) goals.insert(unit, false);
        }
    }
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) {
            if (unit->IsKillGoal && unit->IsReserve) goals.insert(unit, false);
        }
    }
}
