/*
 * Prices a single step for one unit, and tells who bars or hinders it there. GetStep first shuts
 * neutral land and blocked hexes, then hands over to the rule for the unit's kind, which is
 * settled once on construction. Reach prices what this turn allows, while Way is laxer, as a
 * journey may last several turns. The free functions below hold rules that need no search.
 */
#include "battle/moves/mover.h"

#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"

namespace {

// The order decides: a plane is Aircraft whatever else is set, and the caller's `isBoat` goes
// before the unit's own IsOnBoat.
Mover::Kind KindOf(const Unit& unit, bool isBoat) {
    if (unit.Type == UnitTypes::Plane) return Mover::Kind::Aircraft;
    if (isBoat) return Mover::Kind::Boat;
    if (unit.IsOnBoat) return Mover::Kind::Embarked;
    return unit.IsTrain || unit.IsArmouredTrain ? Mover::Kind::Train : Mover::Kind::Land;
}

}  // namespace

Mover::Mover(const Unit& unit, Search search, Options options)
    : unit(unit),
      kind(KindOf(unit, options.isBoat)),
      MP(options.hasRested ? std::max(unit.CurrMP, unit.MaxMP) : unit.CurrMP),
      passage(unit, search == Search::Reach ? Passage::For::Reach : Passage::For::Way),
      isReach_(search == Search::Reach),
      seesEverything_(options.seesEverything),
      fightsItsWay_(options.fightsItsWay),
      heedsZoneOfControl_(HeedsZonesOfControl(unit)),
      remembered_(options.remembered) {}

// Remembers one player only, so neighbouring hexes with the same owner cost no second lookup. A
// change of alliance or war goes unnoticed until another player is asked about, so a Mover
// shouldn't outlive such a change.
void Mover::LookUp(const Player* player) const {
    lastPlayer_ = player;
    const Player* const owner = unit.OwnerPlayer;
    lastStanding_ = {owner && owner->IsAlliedWith(player), owner && owner->IsAtWarWith(player)};
}

bool Mover::IsBlocked(const Tile& tile) const {
    const Unit* const other = kind == Kind::Aircraft ? tile.AirUnit.get() : tile.GroundUnit.get();
    // A mine doesn't stop a ground unit or ship here, even when its hex is seen.
    if (!other || !Sees(tile) || (kind != Kind::Aircraft && other->IsMine)) return false;
    return fightsItsWay_ ? IsNeutral(other->OwnerPlayer) : !IsAllied(other->OwnerPlayer);
}

bool Mover::HasAlliedPontoon(const Tile& tile) const {
    return tile.GroundUnit && tile.GroundUnit->IsPontoonBridge && IsAllied(tile.GroundUnit->OwnerPlayer);
}

bool Mover::IsClosedPort(const Tile& tile) const {
    const bool isPort = tile.enumType == TileTypes::HARBOUR || tile.enumType == TileTypes::CITY;
    return isPort && tile.ownerPlayer && !IsAllied(tile.ownerPlayer);
}

// Frozen hexes are closed to troops in boats, even as a landing place. In a Reach search going
// ashore takes all movement points; in a Way search it costs only the terrain.
int32_t Mover::GetStepFromBoat(const Tile& tile, bool canLand) const {
    if (tile.isFrozen) return kClosed;
    if (tile.enumType == TileTypes::SEA) return tile.MPCost;
    if (!canLand || !Passage(unit, Passage::For::Stand).IsOpen(tile)) return kClosed;
    return isReach_ ? MP : tile.MPCost;
}

int32_t Mover::GetStepByRail(const Tile& tile) const {
    if (tile.IsBridgeDestroyed || !HasTracks(tile)) return kClosed;
    // Only a way of several turns may lead through foreign land: it may be conquered by then.
    const bool isForeign = tile.terrainOwner && !IsAllied(tile.terrainOwner);
    return isReach_ && isForeign && !unit.IsArmouredTrain ? kClosed : tile.MPCost;
}

int32_t Mover::GetStepOverLand(const Tile& tile) const {
    const Passage::Ground ground = Passage::GroundOf(tile);
    const bool isBridged = Passage::IsGap(tile) && HasAlliedPontoon(tile);
    if (!isBridged && !passage.IsOpen(tile)) return kClosed;
    const int32_t step = GetTerrainCost(unit, tile);
    // Over a pontoon the step is free, except in a Reach search for a unit that could enter the
    // gap unaided: it pays for the terrain.
    if (isBridged) return isReach_ && passage.IsOpen(tile) ? step : 0;
    if (ground == Passage::Ground::River) return MP;
    // Whoever climbs over a broken bridge keeps one point: with 5 points the step costs 4. With 0
    // or 1 point it costs nothing, as the price can't fall below 0.
    const bool isClimbing = ground == Passage::Ground::BrokenBridge && !unit.IsAmphibious;
    return isClimbing ? std::max(MP - 1, 0) : step;
}

int32_t Mover::GetStep(const Tile& tile, bool canLand) const {
    // The owner is tested for null first, because the remembered standing starts with a null
    // player who is neither ally nor enemy, and IsNeutral would shut unowned land.
    if ((tile.terrainOwner && IsNeutral(tile.terrainOwner)) || IsBlocked(tile)) return kClosed;
    switch (kind) {
        case Kind::Aircraft:
            return 1;
        case Kind::Boat:
            return CanSail(unit, tile) && !IsClosedPort(tile) ? tile.MPCost : kClosed;
        case Kind::Embarked:
            return GetStepFromBoat(tile, canLand);
        case Kind::Train:
            return GetStepByRail(tile);
        case Kind::Land:
            return GetStepOverLand(tile);
    }
    return kClosed;
}

bool Mover::IsHindered(const Tile& tile, int32_t step) const {
    // A step that uses up the movement leaves nothing for an enemy to take, so the neighbours
    // needn't be searched. For boats this shortcut holds only when they have no points at all.
    if (!heedsZoneOfControl_ || (kind == Kind::Boat ? MP == 0 : step >= MP)) return false;
    return std::any_of(tile.neighbours.begin(), tile.neighbours.end(), [this](const Tile* near) {
        return near->GroundUnit && Knows(*near) && near->GroundUnit->CanApplyZoneOfControl(unit);
    });
}

// A mine of the unit's own side or its allies does count as holder. Null means either an empty
// place or a hidden foreign mine.
const Unit* FindHolder(const Unit& unit, const Tile& tile) {
    const Unit* const holder = (unit.Type == UnitTypes::Plane ? tile.AirUnit : tile.GroundUnit).get();
    return holder && holder->IsMine && !AreOwnersAllied(unit, *holder) ? nullptr : holder;
}

bool IsAshore(const Unit& unit) {
    return unit.Type != UnitTypes::Boat && unit.Type != UnitTypes::Plane && !unit.IsOnBoat;
}

bool CanTakeShip(const Unit& unit) {
    return IsAshore(unit) && !unit.IsArmouredTrain;
}

bool HeedsZonesOfControl(const Unit& unit) {
    return Rules::now().zoneOfControl && unit.Type != UnitTypes::Plane && !unit.IsOnBoat;
}

int32_t GetTerrainCost(const Unit& unit, const Tile& tile) {
    // Halving rounds down but never below 1: a cost of 3 becomes 1, and a cost of 1 stays 1.
    const bool isFast = tile.isRoadOrPlain && (unit.Type == UnitTypes::Tank || unit.IsMechanized);
    return isFast ? std::max(tile.MPCost >> 1, 1) : tile.MPCost;
}

static bool IsHurtByWinter(const Unit& unit) {
    return !unit.IsWinterSpecialized && !unit.ImmuneToWinterDamage &&
           !OwnerHas(unit, Policies::Type::Winter_trained) && IsAshore(unit) && !unit.IsTrain &&
           !unit.IsDropable;
}

int32_t GetWinterLoss(const Unit& unit, const Tile& tile) {
    // A negative setting counts as 0, so winter never heals. With a setting of 2, a hex of cost 3
    // takes 6 health.
    const int32_t harshness = std::max<int32_t>(Rules::now().winterDamage, 0);
    return tile.enumSeason == TileSeason::WINTER && IsHurtByWinter(unit) ? harshness * tile.MPCost : 0;
}

// Movement points or fuel that would fall below 0 or rise above the unit's maximum become 0.
void PayForStep(Unit& unit, int32_t cost) {
    const auto left = [cost](int32_t has, int32_t most) {
        // The test comes before the narrowing casts below, so that a shortfall can't wrap round: 3
        // points less a cost of 5 leave 0. The second half catches negative costs that would lift
        // the unit above its maximum.
        return has < cost || has - cost > most ? 0 : has - cost;
    };
    unit.CurrMP = uint8_t(left(unit.CurrMP, unit.MaxMP));
    // Movement points are already paid here: the rule spares fuel alone.
    if (Rules::now().infiniteAmmoAndFuel) return;
    unit.CurrAutonomy = int16_t(left(unit.CurrAutonomy, unit.MaxAutonomy));
}
