// A beaten unit falls back, or gives up when it can't.
#include "base/numbers.h"
#include "battle/combat/battle_motion.h"
#include "battle/combat/death.h"
#include "battle/combat/fight.h"
#include "battle/combat/reactions.h"
#include "battle/combat/targets.h"
#include "battle/moves/passage.h"
#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "battle/pacing.h"
#include "board/facing.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/settings/rules.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

#include <numeric>

namespace {

// The largest count that the field for moves made can hold, so it is at or above whatever limit it
// is compared with.
constexpr int16_t kStaysThisTurn = std::numeric_limits<int16_t>::max();

// Level 2 adds 0.05 and level 5 adds 0.2. Level 1 and levels above 5 add nothing.
float ShareByLevel(const Unit& unit) {
    return unit.Lvl >= 2 && unit.Lvl <= 5 ? float(unit.Lvl - 1) * 0.05f : 0;
}

// Troops of high morale stand twice as long.
float WithMorale(float threshold, int morale) {
    // Without the morale rule the threshold passes through unchanged. Otherwise the steps run from
    // the highest down, and the first that fits decides: morale 65 adds 0.05, 55 changes nothing,
    // 30 takes off 0.05 and 10 takes off 0.1.
    if (!Rules::now().morale) return threshold;
    if (morale >= 75) return threshold * 2;
    if (morale >= 60) return threshold + 0.05f;
    if (morale >= 50) return threshold;
    return threshold - (morale >= 25 ? 0.05f : 0.1f);
}

// A victory point adds the base threshold once more, one and a half times for a secondary
// objective and twice for a primary one. A hex marked as both counts as primary.
float ShareByPlace(const Tile& tile) {
    if (!tile.IsVictoryPoint) return 0;
    return Unit::RETREAT_THRESHOLD * (tile.PrimaryObjective ? 2.0f : tile.SecondaryObjective ? 1.5f : 1.0f);
}

bool IsEasilyShaken(const Unit& unit) {
    static const WordTest kConscript("conscript");
    return unit.IsPartisans || UnitWords::HasMilitia(unit.Name) || UnitWords::HasVolkssturm(unit.Name) ||
           kConscript(unit.Name) || UnitWords::HasGarrison(unit.Name);
}

bool HoldsEnemyOf(const Unit& unit, const Tile& tile) {
    return tile.GroundUnit && AreOwnersAtWar(unit, *tile.GroundUnit);
}

// Where the unit's enemies stand, on the average, seen from its own hex.
QPointF WayToEnemies(const UnitGO& unitGO) {
    QPointF sum;
    int count = 0;
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, 3)) {
        if (!HoldsEnemyOf(*unitGO.unit, *tile)) continue;
        sum += WayBetween(*unitGO.tileGO, *tile->tileGO);
        ++count;
    }
    // With no enemy within three hexes the sum is still the zero vector. SafetyOf then measures
    // plain distance from the unit's own hex.
    return count ? sum / count : sum;
}

// The score is the distance from the average enemy position, less 10 for each enemy on the hex or
// next to it. With the enemies at (2, 0), a hex at (-1, 0) scores 3, and one enemy beside it
// brings that down to -7.
float SafetyOf(const UnitGO& unitGO, const TileGO& hex, QPointF enemies) {
    const QPointF way = WayBetween(*unitGO.tileGO, hex) - enemies;
    const auto& neighbours = hex.tile->neighbours;
    const auto beside = std::count_if(neighbours.begin(), neighbours.end(),
                                      [&](const Tile* tile) { return HoldsEnemyOf(*unitGO.unit, *tile); });
    const auto enemyCount = beside + (HoldsEnemyOf(*unitGO.unit, *hex.tile) ? 1 : 0);
    return float(std::hypot(way.x(), way.y())) - 10.0f * float(enemyCount);
}

// The safest hex among the nearest that the unit can reach.
TileGO* FindRefuge(const UnitGO& unitGO) {
    // This list has to be fresh: Retreat fills it through FindPotentialTiles and strips the enemy
    // towns from it before FallBack gets here.
    const std::vector<TileGO*>& reach = unitGO.listOfpotentialTiles;
    const QPointF enemies = WayToEnemies(unitGO);
    // The search widens one step at a time and stops at the first radius that holds a reachable
    // hex. A safer hex further out is therefore not considered once a nearer one is found.
    for (int radius = 1; radius <= unitGO.unit->MaxMP; ++radius) {
        TileGO* best = nullptr;
        float safety = 0;
        for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, radius)) {
            if (std::find(reach.begin(), reach.end(), tile->tileGO) == reach.end()) continue;
            const float value = SafetyOf(unitGO, *tile->tileGO, enemies);
            // The test of best lets the first candidate in even when its score is negative. On a
            // tie the earlier hex stays.
            if (best && value <= safety) continue;
            best = tile->tileGO;
            safety = value;
        }
        if (best) return best;
    }
    return nullptr;
}

// The unit can move as if its turn had just begun.
void BeginTurnAnew(Unit& unit) {
    // A count of 3 comes down to 1, while 0 stays 0. Action points work the other way round: they
    // are raised to 1 if there are none, and otherwise kept.
    unit.NumberOfTimesTheUnitMoved = std::min<int16_t>(unit.NumberOfTimesTheUnitMoved, 1);
    unit.ActionPoints = std::max<uint8_t>(unit.ActionPoints, 1);
    unit.CurrMP = unit.MaxMP;
    unit.HasMoved = false;
}

void FallBack(UnitGO& unitGO, UnitGO& attacker) {
    TileGO* const refuge = FindRefuge(unitGO);
    Pacing::Queue(0);
    unitGO.unit->AddMorale(-15);
    if (!attacker.tileGO->isInFogOfWar() || !unitGO.tileGO->isInFogOfWar()) {
        ShowWord(*unitGO.tileGO, "action-retreat");
    }
    attacker.canOverrun = true;
    ClearTargetedUnits();
    unitGO.isRetreating = true;  // until its walk is over
    if (refuge) MoveUnitToTile(unitGO, *refuge);
    // If there was no refuge, or the walk didn't start, nothing later would end the retreat, so
    // the flag is cleared here.
    if (!unitGO.isMoving) unitGO.isRetreating = false;
}

// Retreat drops these hexes from the reach, so that a beaten unit doesn't fall back into a town it
// would have to capture. A unit without an owner has no enemy towns.
bool IsTownOfEnemy(const Unit& unit, const Tile& tile) {
    return tile.IsVictoryPoint && tile.Capturable && unit.OwnerPlayer &&
           unit.OwnerPlayer->IsAtWarWith(tile.ownerPlayer);
}

// Whether only an ally's unit on the hex keeps this unit from falling back there.
bool IsHeldByFriend(const UnitGO& unitGO, const Tile& tile) {
    // The hex must be one the unit could afford with full movement points and could stand on by
    // the passage rules, so a friend on impassable ground doesn't help.
    const Unit& unit = *unitGO.unit;
    return tile.GroundUnit && tile.MPCost <= unit.MaxMP && AreOwnersAllied(unit, *tile.GroundUnit) &&
           Passage(unit, Passage::For::Stand).IsOpen(tile);
}

// The new owner gets the unit without its past. The number in its name stays until the old owner has been
// told.
void LayDownArms(Unit& unit) {
    unit.XP = 0;
    unit.Lvl = 1;
    // Retreat and Support both turn away a unit without HP, so one that has given up neither walks
    // nor fires in support from here on.
    unit.CurrHP = 0;
    unit.CustomName = QString();
    unit.TurnToProduce = 1;
    unit.EntrenchmentLevel = 0;
}

}  // namespace

// The guards need only share the faction, not the owner, so those of an allied nation in the same
// faction count too. Only ground units on the neighbouring hexes are looked at, and a unit without
// an owner has no guards.
bool Utils::HasNKVDAround(const Tile& tile, const Unit& unit) {
    static const WordTest kGuards("NKVD", WordTest::AsWritten);
    return unit.OwnerPlayer &&
           std::any_of(tile.neighbours.begin(), tile.neighbours.end(), [&](const Tile* neighbour) {
               const Unit* other = neighbour->GroundUnit.get();
               return other && other->OwnerPlayer && kGuards(other->Name) &&
                      other->OwnerPlayer->Faction == unit.OwnerPlayer->Faction;
           });
}

bool CanRetreat(const UnitGO& defender, const UnitGO& attacker) {
    const Unit& d = *defender.unit;
    const Unit& a = *attacker.unit;
    if (d.MaxMP == 0 || a.FinalDamage < 1 || a.Type == UnitTypes::Plane ||
        a.FilterType == UnitFilters::Boat || OwnerHas(d, Policies::Type::No_step_back) ||
        Utils::HasNKVDAround(*defender.tileGO->tile, d)) {
        return false;
    }
    // Artillery fire doesn't drive a unit back, except from a tank that is filed under artillery
    // but has a range of at most 1.
    return a.FilterType != UnitFilters::Artillery || (a.Type == UnitTypes::Tank && a.Range <= 1);
}

// Retaliate compares the share of HP lost with this value, so a higher threshold means a steadier
// unit. The order of the steps matters: morale may double the base, the political bonus and the
// level bonus, but not what is added for the place. A political unit of level 3 starts at the base
// plus 0.15, and morale 80 makes that twice the base plus 0.3.
float GetRetreatThreshold(const UnitGO& defender) {
    const Unit& unit = *defender.unit;
    float threshold = Unit::RETREAT_THRESHOLD + (unit.IsPoliticalUnit ? 0.05f : 0.0f) + ShareByLevel(unit);
    // The morale from before the hit counts, so the attack that is being judged doesn't lower the
    // threshold by itself.
    threshold = WithMorale(threshold, defender.moraleBackupRetaliation);
    const bool isGun = unit.Type == UnitTypes::Artillery &&
                       (unit.FilterType == UnitFilters::Artillery || unit.FilterType == UnitFilters::AA);
    if (isGun) threshold -= 0.5f * Unit::RETREAT_THRESHOLD;
    threshold += ShareByPlace(*defender.tileGO->tile);
    return IsEasilyShaken(unit) ? threshold - 0.05f : threshold;
}

void Retreat(UnitGO& unitGO, UnitGO& attacker) {
    Unit& unit = *unitGO.unit;
    if (unitGO.HasEnded() || unit.CurrHP < 1 || unit.IsDead || unitGO.isMoving ||
        unit.FilterType == UnitFilters::Building || unit.Type == UnitTypes::Plane || unit.IsOnBoat ||
        unit.IsArmouredTrain || unit.IsTrain) {
        return;
    }
    Pacing::Queue(0);
    // The movement points must be restored before the reach is worked out, or a unit that has
    // spent them in its own turn would seem to be surrounded.
    BeginTurnAnew(unit);
    unitGO.isRetreating = true;  // so that its reach also counts enemies that its owner doesn't see
    FindPotentialTiles(unitGO);
    unitGO.isRetreating = false;
    // This runs before the test for an empty list: a unit whose only way out leads into enemy
    // towns counts as having none.
    std::erase_if(unitGO.listOfpotentialTiles,
                  [&unit](const TileGO* hex) { return IsTownOfEnemy(unit, *hex->tile); });
    if (!unitGO.listOfpotentialTiles.empty()) return FallBack(unitGO, attacker);
    const auto& neighbours = unitGO.tileGO->tile->neighbours;
    const bool hasFriend = std::any_of(neighbours.begin(), neighbours.end(),
                                       [&](const Tile* tile) { return IsHeldByFriend(unitGO, *tile); });
    if (hasFriend) {
        // An ally next to it saves the unit from surrender, but there is no room to move, so it
        // holds its hex.
        unit.NumberOfTimesTheUnitMoved = kStaysThisTurn;
    } else if (!attacker.HasEnded()) {  // no unit surrenders to an enemy that its own answer has destroyed
        Surrender(unitGO, attacker);
    }
}

void Surrender(UnitGO& unitGO, UnitGO& toUnitGO) {
    Unit& unit = *unitGO.unit;
    ShowSurrender(unitGO);
    unitGO.surrendered = true;
    if (!unit.NoCapture) {
        unitGO.captured = true;
        LayDownArms(unit);
    }
    // The place is noted while the unit still stands on the map, because DestroyUnit comes before
    // the end of this method.
    const QString place = PlaceOf(unitGO);
    unit.AddToHistory("history-surrendered", {}, place);
    if (const UnitGO* captor = Selection::now().selectedUnitGO)
        captor->unit->AddToHistory("history-captured", unit.Name, place);
    DestroyUnit(unitGO, false);
    // A surrender counts as a destroyed unit for the winner, but it brings no experience and
    // leaves SafariKillCount alone, unlike a kill in shot.cpp. An attacker without an owner scores
    // nothing.
    if (Player* winner = toUnitGO.unit->OwnerPlayer) {
        ++winner->TotalUnitsDestroyed;
        ++winner->TurnUnitsDestroyed;
    }
}
