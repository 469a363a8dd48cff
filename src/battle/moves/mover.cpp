#include "battle/moves/mover.h"

#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "units/unit_words.h"

namespace {

Mover::Kind KindOf(const Unit& unit, bool isBoat) {
    if (unit.Type == UnitTypes::Plane) return Mover::Kind::Aircraft;
    if (isBoat) return Mover::Kind::Boat;
    if (unit.IsOnBoat) return Mover::Kind::Embarked;
    return unit.IsTrain || unit.IsArmouredTrain ? Mover::Kind::Train : Mover::Kind::Land;
}

}  // namespace

Mover::Mover(const Unit& unit, bool isBoat, bool seesEverything)
    : unit(unit),
      kind(KindOf(unit, isBoat)),
      MP(unit.CurrMP),
      canMoveOnRivers(unit.CanMoveOnRivers()),
      canMoveOverMountains(unit.CanMoveOverMountains()),
      canMoveOnMarshes(unit.CanMoveOnMarshes()),
      seesEverything_(seesEverything),
      heedsZoneOfControl_(PlayerSettings::Instance().ZoneOfControl && kind != Kind::Aircraft &&
                          kind != Kind::Embarked) {}

void Mover::LookUp(const Player* player) const {
    lastPlayer_ = player;
    const Player* const owner = unit.OwnerPlayer;
    lastStanding_ = {owner && owner->IsAlliedWith(player), owner && owner->IsAtWarWith(player)};
}

bool Mover::IsBlocked(const Tile& tile) const {
    const Unit* const other = kind == Kind::Aircraft ? tile.AirUnit.get() : tile.GroundUnit.get();
    return other && Sees(tile) && (kind == Kind::Aircraft || !other->IsMine) && !IsAllied(other->OwnerPlayer);
}

bool Mover::HasAlliedPontoon(const Tile& tile) const {
    return tile.GroundUnit && tile.GroundUnit->IsPontoonBridge && IsAllied(tile.GroundUnit->OwnerPlayer);
}

bool Mover::CanSail(const Tile& tile) const {
    if (tile.enumType == TileTypes::SEA) return true;
    const bool isOpen = !tile.ownerPlayer || IsAllied(tile.ownerPlayer);
    if (!unit.IsPatrolBoat) return tile.enumType == TileTypes::HARBOUR && isOpen;
    return tile.enumType == TileTypes::RIVER || tile.Bridge ||
           ((tile.enumType == TileTypes::CITY || tile.enumType == TileTypes::HARBOUR) && isOpen);
}

bool Mover::HasTracks(const Tile& tile) const {
    return tile.Railroad || (tile.enumType >= TileTypes::CITY && tile.enumType <= TileTypes::TRENCH);
}

bool Mover::IsTooRough(const Tile& tile) const {
    return (tile.enumType == TileTypes::MOUNTAIN && !canMoveOverMountains) ||
           (tile.enumType == TileTypes::MARSH && !canMoveOnMarshes);
}

bool Mover::IsHindered(const Tile& tile, int32_t step) const {
    if (!heedsZoneOfControl_ || (kind == Kind::Boat ? MP == 0 : step >= MP)) return false;
    return std::any_of(tile.neighbours.begin(), tile.neighbours.end(), [this](const Tile* near) {
        return near->GroundUnit && near->isVisible && near->GroundUnit->CanApplyZoneOfControl(unit);
    });
}

int32_t GetTerrainCost(const Unit& unit, const Tile& tile) {
    const bool isFast = tile.isRoadOrPlain && (unit.Type == UnitTypes::Tank || unit.IsMechanized);
    return isFast ? std::max(tile.MPCost >> 1, 1) : tile.MPCost;
}
