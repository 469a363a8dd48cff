/*
 * Finds out whether a unit should give up its hex to a friend who would hit the enemies beside it
 * at least as hard. ShouldLeaveTileForSomeoneElse measures the unit's own best attack, empties its
 * hex for the time of the search and lets FindReplacement try out the friends nearby. The one
 * chosen is marked on the unit itself, with a separate mark for each run, and in the second run
 * neighbours may also be paired for a direct swap. ForgetHandOvers wipes these marks and pairs.
 */
#include "ai/orders/hand_over.h"

#include "ai/borrowed.h"
#include "ai/surroundings.h"
#include "battle/combat/damage_breakdown.h"
#include "battle/moves/reach.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

using Enemies = std::vector<const UnitGO*>;

Enemies FindEnemiesBeside(const Tile& tile) {
    Enemies enemies;
    for (const Tile* near : tile.neighbours) {
        const UnitGO* const other = near->tileGO->groundUnitGO;
        if (other && IsEnemy(other->unit.get()) && other->unit->Type != UnitTypes::Boat &&
            !other->unit->IsMine) {
            enemies.push_back(other);
        }
    }
    return enemies;
}

// The share of the enemy's health that one attack takes: 1 destroys it.
float GetKillRatio(const UnitGO& unitGO, const UnitGO& enemy) {
    const int32_t damage = GetPotentialDamage(*unitGO.unit, &enemy).FinalDamage;
    return float(damage) / float(enemy.unit->CurrHP);
}

bool MayLeave(const Unit& unit) {
    return !unit.IsDefensive && !unit.HasMoved && unit.Range < 2 && unit.MaxMP > 0 &&
           unit.Type != UnitTypes::Plane && unit.FilterType != UnitFilters::Boat;
}

// Returns a reference, so that the same function serves to test the mark and to set it.
bool& MarkOf(Unit& unit, RunTimes runTime) {
    return runTime == RunTimes::FIRST ? unit.willReplaceUnitMovingOut1 : unit.willReplaceUnitMovingOut2;
}

// The mark keeps a friend from being promised to two hexes in the same run. It also needs at least
// 60% of its health.
bool MayReplace(Unit& unit, RunTimes runTime) {
    return IsFriend(&unit) && unit.OwnerPlayer->IsComputer && !MarkOf(unit, runTime) && !unit.IsDefensive &&
           !unit.HasMoved && !unit.HasAttacked && !unit.IsCommander && unit.MaxMP > 0 && unit.Range < 2 &&
           unit.GetHPPercent(false) >= 0.6f && unit.Type != UnitTypes::Boat &&
           unit.FilterType != UnitFilters::AA;
}

bool CanReach(UnitGO& unitGO, const TileGO& hex) {
    FindPotentialTiles(unitGO);
    return IsInReach(unitGO, &hex);
}

void ArrangeSwap(UnitGO& unitGO, UnitGO& replacement, UnitGO* before) {
    // The former choice is released before the new pair is set. The order matters when both are
    // the same unit, chosen again for a second enemy: the other way round its new pairing would be
    // wiped.
    if (before) {
        before->unit->shouldPerformDirectSwap = false;
        before->unit->swapeeUnitID = 0;
    }
    unitGO.unit->shouldPerformDirectSwap = replacement.unit->shouldPerformDirectSwap = true;
    unitGO.unit->swapeeUnitID = replacement.unit->ID;
    replacement.unit->swapeeUnitID = unitGO.unit->ID;
}

// isFound can be true while best is null: a friend whose ratio is 0 matches a unit whose own ratio
// is 0, but doesn't beat the starting ratio.
struct Replacement {
    bool isFound = false;
    UnitGO* best = nullptr;
    float ratio = 0;
};

// A friend who would hit harder from the unit's hex. Its reach is measured while that hex is empty.
Replacement FindReplacement(UnitGO& unitGO, const Enemies& enemies, float ownRatio, RunTimes runTime) {
    TileGO& hex = *unitGO.tileGO;
    const Neighbours& around = hex.tile->neighbours;
    Replacement found;
    for (Tile* tile : Utils::GetAllTilesInRadiusAround(*hex.tile, 3)) {
        UnitGO* const other = tile->tileGO->groundUnitGO;
        // A friend on a victory point stays there, and so does one with enemies beside it.
        if (tile == hex.tile || tile->IsVictoryPoint || !other || !MayReplace(*other->unit, runTime) ||
            !FindEnemiesBeside(*tile).empty()) {
            continue;
        }
        std::optional<bool> canReach;
        for (const UnitGO* enemy : enemies) {
            float ratio = 0;
            {
                // The friend is put on the hex just for the estimate. This scope must end before
                // CanReach below, which needs the hex empty.
                const BorrowedGround asIfThere(hex, other);
                ratio = GetKillRatio(*other, *enemy);
            }
            // An equal ratio is enough to qualify. With an own ratio of 0.4, a friend at 0.5 is
            // taken, and a later one replaces it only above 0.5.
            if (ratio < ownRatio) continue;
            // Asked once for each friend, and only after a ratio has qualified, since the reach is
            // the same for all enemies.
            if (!canReach) canReach = CanReach(*other, hex);
            if (!*canReach) break;
            found.isFound = true;
            if (ratio <= found.ratio) continue;
            const bool isBeside = std::find(around.begin(), around.end(), tile) != around.end();
            if (runTime == RunTimes::SECOND && isBeside) ArrangeSwap(unitGO, *other, found.best);
            found.best = other;
            found.ratio = ratio;
        }
    }
    return found;
}

}  // namespace

// Marks left standing would make MayReplace turn those units down again in the next run of the
// same kind.
void ForgetHandOvers() {
    for (const auto& player : GameData::Instance().listOfPlayers) {
        for (const auto& unit : player->ListOfUnits) {
            unit->swapeeUnitID = 0;
            unit->shouldMoveOutNow = unit->shouldPerformDirectSwap = false;
            unit->willReplaceUnitMovingOut1 = unit->willReplaceUnitMovingOut2 = false;
        }
    }
}

bool ShouldLeaveTileForSomeoneElse(UnitGO& unitGO, RunTimes runTime) {
    if (!MayLeave(*unitGO.unit)) return false;
    const Enemies enemies = FindEnemiesBeside(*unitGO.tileGO->tile);
    if (enemies.empty()) return false;
    float ownRatio = 0;
    for (const UnitGO* enemy : enemies) ownRatio = std::max(ownRatio, GetKillRatio(unitGO, *enemy));
    // The unit can destroy an enemy itself, so there is no point in making room.
    if (ownRatio >= 1) return false;

    Replacement replacement;
    {
        const BorrowedGround empty(*unitGO.tileGO, nullptr);
        replacement = FindReplacement(unitGO, enemies, ownRatio, runTime);
    }
    if (replacement.best) {
        MarkOf(*replacement.best->unit, runTime) = true;
        if (runTime == RunTimes::SECOND && replacement.best->unit->shouldPerformDirectSwap)
            unitGO.unit->shouldPerformDirectSwap = true;
    }
    return replacement.isFound;
}
