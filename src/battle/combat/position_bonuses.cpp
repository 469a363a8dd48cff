/*
 * Works out what a unit's surroundings are worth in a fight: generals, supporting arms, scouts and
 * enemies around it. The first three come back as fractions, such as 0.15 for 15 percent, and
 * encirclement as a number of enemies. Everything is read from the map at the moment of the call
 * and nothing is changed, so the results hold only until units move.
 */
#include "battle/combat/position_bonuses.h"

#include "base/numbers.h"
#include "battle/on_the_map.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/turn.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

const Unit* GroundUnitOn(const Tile& tile) {
    return tile.tileGO ? UnitOf(tile.tileGO->groundUnitGO) : nullptr;
}
const Unit* AirUnitOn(const Tile& tile) {
    return tile.tileGO ? UnitOf(tile.tileGO->airUnitGO) : nullptr;
}

template <typename Visit>
void VisitWithNeighbours(const Tile& center, Visit visit) {
    visit(center);
    for (const Tile* tile : center.neighbours) visit(*tile);
}

bool Touches(const Tile& tile, const Tile* other) {
    return std::find(tile.neighbours.begin(), tile.neighbours.end(), other) != tile.neighbours.end();
}

// The commander's own attack value counts as a percentage, less as it loses health.
float BonusOf(const Unit& commander, DamageTypes type) {
    const int value = type == DamageTypes::SOFT   ? commander.SoftDamage
                      : type == DamageTypes::HARD ? commander.HardDamage
                      : type == DamageTypes::AIR  ? commander.AirDamage
                                                  : 0;
    // With GetHPPercent at 0.5, an attack value of 20 gives a bonus of 0.1. A value below 1 gives
    // none.
    return value < 1 ? 0.0f : commander.GetHPPercent(false) * float(value) / 100.0f;
}

// The unit's filter name is searched for within the commander's target text. A tank that can move
// also matches through the Tank entry, whatever its own filter is.
bool IsLedBy(const Unit& unit, const Unit& commander) {
    const QString& targets = commander.CommanderTargets;
    if (!commander.IsCommander || targets.isEmpty() || !AreOwnersAllied(unit, commander)) return false;
    return targets.contains(unit.FilterType.text()) ||
           (unit.Type == UnitTypes::Tank && unit.MaxMP > 0 && targets.contains(UnitFilters::Tank.text()));
}

int CommandRadius(const Unit& commander) {
    const int range = commander.Range;
    // A range of 3 grows by 0.9, rounded to 1, and becomes 4. A range of 1 gains only 0.3, which
    // rounds to nothing.
    return OwnerHas(commander, Policies::Type::Improved_HQ) ? range + RoundHalfEven<int>(float(range) * 0.3f)
                                                            : range;
}

// Whether the unit is at sea, or on a train without guns.
bool IsInCombatIncapableTransport(const Unit& unit) {
    return unit.IsOnBoat || (unit.IsTrain && !unit.IsArmouredTrain);
}

}  // namespace

// Only the best general counts, and bonuses aren't added up: with 0.1 and 0.15 in reach, the
// result is 0.15.
float ApplyCommandersBonuses(const UnitGO& unitGO, DamageTypes damageType) {
    float best = 0;
    if (!unitGO.tileGO) return best;
    for (const UnitGO* general : OnTheMap::now().generals) {
        const Unit* commander = UnitOf(general);
        if (!commander || !general->tileGO || !IsLedBy(*unitGO.unit, *commander)) continue;
        const float bonus = BonusOf(*commander, damageType);
        // The distance is tested only for a general who would improve on the best so far.
        if (bonus > best && Utils::IsTileInsideRadiusSimplified(*general->tileGO->tile, *unitGO.tileGO->tile,
                                                                CommandRadius(*commander))) {
            best = bonus;
        }
    }
    return best;
}

// Tanks look for infantry and infantry for tanks; other units get nothing. Artillery helps from
// any hex next to the attacker, but the partner must also stand next to the target. Each kind
// counts once, so the result is 0, 0.05 or 0.1.
float ApplyCombinedArmsBonus(const UnitGO& unitGO, const TileGO& tileOfUnitBeingAttacked) {
    const bool isTank = unitGO.unit->FilterType == UnitFilters::Tank;
    if (!unitGO.tileGO || (!isTank && unitGO.unit->FilterType != UnitFilters::Infantry)) return 0;
    const Symbol complementFilter = isTank ? UnitFilters::Infantry : UnitFilters::Tank;
    bool hasArtillery = false;
    bool hasComplement = false;
    VisitWithNeighbours(*unitGO.tileGO->tile, [&](const Tile& tile) {
        const Unit* other = GroundUnitOn(tile);
        // Helpers must be allied, have ammunition and be ready to fight. The unit itself is passed
        // over, since its own hex is visited too.
        if (!other || other == unitGO.unit.get() || other->CurrAmmo < 1 ||
            !AreOwnersAllied(*other, *unitGO.unit) || IsInCombatIncapableTransport(*other)) {
            return;
        }
        hasArtillery |= other->FilterType == UnitFilters::Artillery;
        hasComplement |= !other->IsRecon && other->FilterType == complementFilter &&
                         Touches(tile, tileOfUnitBeingAttacked.tile);
    });
    return (hasArtillery ? 0.05f : 0.0f) + (hasComplement ? 0.05f : 0.0f);
}

// Here the hexes around the target are searched, not those around the attacker. One scout on the
// ground or in the air gives 0.15 and both together 0.3; a second scout of the same kind adds
// nothing.
float ApplyReconAttackBonus(const UnitGO& unitGO, const TileGO& targetTileGO) {
    const auto isScout = [&unitGO](const Unit* other) {
        return other && other != unitGO.unit.get() && other->IsRecon && AreOwnersAllied(*other, *unitGO.unit);
    };
    bool isSeenFromGround = false;
    bool isSeenFromAir = false;
    VisitWithNeighbours(*targetTileGO.tile, [&](const Tile& tile) {
        const Unit* ground = GroundUnitOn(tile);
        // A submarine scouts only while surfaced, and only for attackers whose filter is Boat.
        isSeenFromGround |= isScout(ground) && !ground->IsSubmerged &&
                            (!ground->IsSubmarine || unitGO.unit->FilterType == UnitFilters::Boat);
        // In bad weather, scouts in the air see nothing for the attacker.
        isSeenFromAir |= !Turn::now().isBadWeather && isScout(AirUnitOn(tile));
    });
    return isSeenFromGround && isSeenFromAir ? 0.3f : isSeenFromGround || isSeenFromAir ? 0.15f : 0.0f;
}

// Planes are surrounded only by units in the air, all others only by units on the ground. A unit
// without a hex has no enemies around it.
int32_t CalculateEncirclement(const UnitGO& unitGO) {
    if (!unitGO.tileGO) return 0;
    const bool isPlane = unitGO.unit->Type == UnitTypes::Plane;
    int32_t count = 0;
    for (const Tile* tile : unitGO.tileGO->tile->neighbours) {
        const Unit* enemy = isPlane ? AirUnitOn(*tile) : GroundUnitOn(*tile);
        if (!enemy || !AreOwnersAtWar(*unitGO.unit, *enemy)) continue;
        // These enemies are next to the unit but don't hem it in: for planes, scouts, bombers and
        // missiles; on the ground, commanders, trains and whatever can't move.
        const bool isHarmless =
            isPlane ? enemy->IsRecon || enemy->FilterType == UnitFilters::Bomber || enemy->IsMissile
                    : enemy->IsCommander || enemy->IsTrain || enemy->IsArmouredTrain || enemy->MaxMP == 0;
        if (!isHarmless) ++count;
    }
    return count;
}
