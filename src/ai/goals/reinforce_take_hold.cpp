/*
 * Gives a ground unit one of three duties, tried in this order: move into a threatened town of its
 * own side, take an enemy town in reach, or hold the hex it is on. Commanders and supply depots
 * skip both moves, and artillery isn't sent to take towns, but all of them may still be told to
 * hold. If no duty fits, the next step is asked.
 */
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

// Towns of allies count as well, since the owner only has to be allied with the current player.
bool IsOwnTown(const Tile& tile) {
    return tile.Capturable && tile.IsVictoryPoint && tile.enumType != TileTypes::SEA && tile.ownerPlayer &&
           tile.ownerPlayer->isAlliedWithCurrentPlayer;
}

// A threatened town that is worth more than the unit's own hex.
TileGO* FindTownToReinforce(const GoalSearch& search) {
    for (TileGO* hex : search.reachable) {
        const Tile& tile = *hex->tile;
        // Income must be strictly higher, so a unit on a hex that yields 3 doesn't leave for
        // another 3. From a primary objective it moves only to another primary objective.
        const bool isWorthMore = tile.MoneyProductionPerTurn > search.tile.MoneyProductionPerTurn &&
                                 (tile.PrimaryObjective || !search.tile.PrimaryObjective);
        if (IsOwnTown(tile) && !hex->groundUnitGO && isWorthMore &&
            AreThereEnemiesAround(*hex, 3, true, true))
            return hex;
    }
    return nullptr;
}

TileGO* FindTownToTake(const GoalSearch& search) {
    TileGO* best = nullptr;
    for (TileGO* hex : search.reachable) {
        const Tile& tile = *hex->tile;
        if (!search.IsEnemyVP(*hex) || !tile.isVisible() || tile.enumType == TileTypes::SEA ||
            hex->groundUnitGO)
            continue;
        // Of equally rich towns the first one found stays the choice.
        if (!best || tile.MoneyProductionPerTurn > best->tile->MoneyProductionPerTurn) best = hex;
    }
    return best;
}

// Units that are too good to sit in a quiet town.
bool IsNeededElsewhere(const Unit& unit) {
    return unit.IsParatrooper || unit.IsCommander || unit.IsSupplyDepot || unit.IsOnBoat ||
           unit.IsArmouredTrain || unit.IsEngineers || unit.FilterType == UnitFilters::Artillery ||
           unit.Type == UnitTypes::Tank;
}

// Only a capturable town or trench is held. Units needed elsewhere also want enemies around before
// they stay, while others stay in a quiet place too. The owner matters for towns alone; a trench
// that is no victory point is held whoever owns it.
bool ShouldHold(const GoalSearch& search) {
    const Tile& tile = search.tile;
    if (!tile.Capturable || (!tile.IsVictoryPoint && !tile.IsWW1TrenchTile())) return false;
    if (IsNeededElsewhere(search.unit) && !AreThereEnemiesAround(search.hex, 2, false, true)) return false;
    // A person looks after his own towns.
    return !tile.IsVictoryPoint || (tile.ownerPlayer && tile.ownerPlayer->IsComputer);
}

}  // namespace

Goal ReinforceTakeHold(GoalSearch& search) {
    const Unit& unit = search.unit;
    if (!unit.IsCommander && !unit.IsSupplyDepot) {
        if (TileGO* const town = FindTownToReinforce(search)) return GoTo(*town);
        TileGO* const prey = search.isArtillery ? nullptr : FindTownToTake(search);
        if (prey) return GoTo(*prey);
    }
    return ShouldHold(search) ? StayHere : AskNext;
}
