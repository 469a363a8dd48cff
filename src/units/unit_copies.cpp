// A unit's identity, its copies, and what arrives from a peer.
#include "base/copy_members.h"
#include "base/random.h"
#include "board/unit_go.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"
#include "units/unit_modification.h"

namespace {

// The unit of the running game with this identifier for which the test holds, or none.
template <typename Test>
Unit* FindUnit(int32_t id, Test test) {
    // Only units in some player's list are found, whether on the map or in reserve. The pointer
    // returned is not an owning one: the unit lives as long as the shared pointers to it.
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) {
            if (unit->ID == id && test(*unit)) return unit.get();
        }
    }
    return nullptr;
}

}  // namespace

// Draws from the rules generator until the number is neither 0, the ID of a unit that has none
// yet, nor in use. Each try advances that generator. The number is not set aside: it counts as
// taken only once a unit bearing it is in a player's list.
int32_t Unit::GetNewID32() {
    const auto any = [](const Unit&) { return true; };
    int32_t id = 0;
    do {
        id = static_cast<int32_t>(Random::rules().next());
    } while (id == 0 || FindUnit(id, any));
    return id;
}

// The old ID is overwritten, so a search by it no longer finds this unit.
int32_t Unit::GenerateNewID() {
    ID = GetNewID32();
    return ID;
}

// Copies the whole record, then puts the members listed below back to the values of a fresh Unit.
// A field added to Unit is therefore carried into copies unless it is added to that list too.
std::shared_ptr<Unit> Unit::Clone(bool generateNewID) const {
    // The copy constructor copies the shared pointers and not what they point to, so a hero
    // changed through one unit changes for the other as well.
    auto copy = std::make_shared<Unit>(*this);
    // Without a new ID the copy answers to the same number as its source, and a search by ID
    // cannot tell the two apart.
    if (generateNewID) copy->GenerateNewID();
    // What belongs to this unit alone
    CopyMembers<&Unit::HPmodifierOnScenarioStart, &Unit::EntrenchmentLevelOnStart, &Unit::FacingRotation,
                &Unit::IsRemoved, &Unit::NoEntrenchmentTurn1, &Unit::CategoryID, &Unit::HasMoved,
                &Unit::HasAttacked, &Unit::HasBuilt, &Unit::HasResuppliedAmmo, &Unit::HasResuppliedFuel,
                &Unit::NumberOfTilesMovedDuringCurrentTurn, &Unit::IsSubmerged, &Unit::HasOverrun,
                &Unit::IsDead, &Unit::IsDefensive, &Unit::TotalKill, &Unit::TotalDistance,
                &Unit::NumberOfTimesTheUnitMoved, &Unit::TankKill, &Unit::AntitankKill, &Unit::ArtilleryKill,
                &Unit::InfantryKill, &Unit::FighterKill, &Unit::CASKill, &Unit::HeavyBomberKill,
                &Unit::AAKill, &Unit::BoatKill, &Unit::AttackedAmountThisTurn, &Unit::hasBeenAttackedThisTurn,
                &Unit::OthersNeedUsAsBridge, &Unit::OthersNeedUsAsBridgeNotArtificially, &Unit::baseUnitCost,
                &Unit::veterancyOptionCost, &Unit::swapeeUnitID, &Unit::shouldMoveOutNow,
                &Unit::shouldPerformDirectSwap, &Unit::willReplaceUnitMovingOut1,
                &Unit::willReplaceUnitMovingOut2, &Unit::unitGO, &Unit::SupplyPercentage, &Unit::FinalDamage>(
        *copy, Unit());
    // Health, ammunition, level, experience and entrenchment are not in the list, so the copy
    // keeps them. It has no scene object and is in no player's list yet.
    return copy;
}

// Overwrites what defines the class and leaves the state of a single unit alone, such as ID,
// current health and owner. Of the catalogue values with the Base prefix, only BaseType is brought
// into line.
void Unit::ApplyModdedUnitModifications(const Unit& source) {
    CopyMembers<&Unit::Name, &Unit::Country, &Unit::ProductionYear, &Unit::ProductionMonth, &Unit::EndUseYear,
                &Unit::Type, &Unit::FilterType, &Unit::AttackSound, &Unit::MovementSound,
                &Unit::AllowedRotation, &Unit::AvailabilityOption, &Unit::MaxPurchaseTime, &Unit::CustomCost,
                &Unit::ProgressiveCost, &Unit::CustomManpowerCost, &Unit::CustomTurnProduction,
                &Unit::SoftDamage, &Unit::HardDamage, &Unit::AirDamage, &Unit::Armour, &Unit::Range,
                &Unit::Visibility, &Unit::MaxAmmo, &Unit::MaxHP, &Unit::MaxMP, &Unit::MaxAutonomy,
                &Unit::CanCarryDropTank, &Unit::CanCarryBombs, &Unit::CanCarryTorpedo, &Unit::CanCarryRockets,
                &Unit::CanCarryABomb, &Unit::IsCarrier, &Unit::CanBeRefueledOnCarrier, &Unit::IsSubmarine,
                &Unit::HasFlamethrower, &Unit::IsArmouredTrain, &Unit::IsParatrooper, &Unit::IsRecon,
                &Unit::IsDestroyer, &Unit::IsCatapultPlane, &Unit::IsCommander, &Unit::IsPrototype,
                &Unit::IsMissile, &Unit::IsLaunchSite, &Unit::IsCavalry, &Unit::IsSupplyShip, &Unit::IsConvoy,
                &Unit::IsRADAR, &Unit::HasSonar, &Unit::IsSupplyDepot, &Unit::IsPartisans, &Unit::IsMineFlail,
                &Unit::IsPatrolBoat, &Unit::IsEngineers, &Unit::BuiltByEngineers, &Unit::IsArmourObstacle,
                &Unit::IsPontoonBridge, &Unit::IsAmphibious, &Unit::CustomUpkeepValue, &Unit::NoCapture,
                &Unit::PermanentDeath, &Unit::AIPurchaseChanceOverride, &Unit::ImmuneToWinterDamage,
                &Unit::CanAttackShips, &Unit::CommanderTargets, &Unit::MoveOrAttack>(*this, source);
    BaseType = source.Type;
}

void Unit::SetBaseFromClass(const Unit* unitClass) {
    // Matters only when the class is gone: a carried unit's movement and fuel limits are then not
    // its own, and its real ones wait in the Tamp fields.
    const bool isCarried = !unitClass && (IsTrain || IsOnBoat || IsDropable);
    // Without a class this refers to the unit itself. The lines below read current values and
    // write Base ones, so reading and writing the same object does not mix them up.
    const Unit& from = unitClass ? *unitClass : *this;
    BaseType = unitClass ? unitClass->Type : GetTypeOnLand();
    // A class gives its health directly. Otherwise the gain of 10 per level above the first is
    // taken off: 70 at level 3 gives 70 - 2 * 10 = 50. Level 0 counts as level 1, and the result
    // never falls below 1.
    BaseMaxHP =
        unitClass ? from.MaxHP : std::max(1, MaxHP - (std::max<int>(Lvl, 1) - 1) * NEW_HP_MAX_PER_LEVEL);
    // A unit with 3 movement points riding a train that has 10 holds 3 in TampMaxMP, and that is
    // the value wanted here.
    BaseMaxMP = isCarried ? TampMaxMP : from.MaxMP;
    // Without a class, a fuel capacity already known is kept; the other Base values are written on
    // each call.
    if (unitClass || !BaseMaxAutonomy) BaseMaxAutonomy = isCarried ? TampMaxAutonomy : from.MaxAutonomy;
    // From here on, a unit without a class lends its current values as they stand; only health has
    // the share of its levels removed.
    BaseArmour = from.Armour;
    BaseSoftDamage = from.SoftDamage;
    BaseHardDamage = from.HardDamage;
    BaseAirDamage = from.AirDamage;
    BaseRange = from.Range;
    BaseVisibility = from.Visibility;
    BaseMaxAmmo = from.MaxAmmo;
}

void Unit::PatchOnNetworkReceived() {
    // Name and Country must be set by now, since they are the key to the class. A failed search is
    // allowed for: SetBaseFromClass then uses the unit's own record.
    SetBaseFromClass(Utils::FindUnitClass(Name, Country));
    CalculateAndSetManpowerCost();
    if (!OwnerPlayer && !OwnerName.isEmpty())
        OwnerPlayer = GameData::Instance().TryFindPlayerByName(OwnerName);
    // A unit in reserve has no place on the map, and one that already has its scene object needs
    // no search.
    if (unitGO || IsReserve) return;
    // The received record may be a separate object from the fielded unit with the same ID. This
    // unit's own unitGO is null here, so the test cannot pick this unit itself.
    const Unit* fielded = FindUnit(ID, [](const Unit& unit) { return unit.unitGO; });
    if (fielded) unitGO = fielded->unitGO;
}

// ID, OwnerPlayer and unitGO are not taken over, so this unit keeps its identity and its links to
// local objects. The Base values are not copied either but worked out again afterwards. A new
// field reaches this unit only if it is added to the list.
void Unit::SyncFromNetwork(const Unit& source, bool refreshGraphics) {
    CopyMembers<
        &Unit::Name, &Unit::Country, &Unit::CustomName, &Unit::ForcedCustomName, &Unit::OwnerName,
        &Unit::Type, &Unit::FilterType, &Unit::MaxHP, &Unit::CurrHP, &Unit::MaxMP, &Unit::CurrMP, &Unit::Cost,
        &Unit::CustomCost, &Unit::CustomUpkeepValue, &Unit::MaxPurchaseTime, &Unit::TampAutonomy,
        &Unit::TampMaxAutonomy, &Unit::TampMaxMP, &Unit::TampMP, &Unit::CurrAmmo, &Unit::MaxAmmo,
        &Unit::CurrAutonomy, &Unit::MaxAutonomy, &Unit::HasBuilt, &Unit::TotalKill, &Unit::TotalDistance,
        &Unit::XP, &Unit::Lvl, &Unit::Hero, &Unit::IsPoliticalUnit, &Unit::TileBuilding, &Unit::Range,
        &Unit::Armour, &Unit::Visibility, &Unit::SoftDamage, &Unit::HardDamage, &Unit::AirDamage,
        &Unit::IsReserve, &Unit::TurnToProduce, &Unit::HasMoved, &Unit::HasAttacked, &Unit::MoveOrAttack,
        &Unit::AttackedAmountThisTurn, &Unit::FacingRotation, &Unit::AllowedRotation, &Unit::IsRecon,
        &Unit::IsParatrooper, &Unit::IsCarrier, &Unit::IsCatapultPlane, &Unit::IsCavalry,
        &Unit::IsArmouredTrain, &Unit::CanLayMines, &Unit::IsWinterSpecialized, &Unit::IsPrototype,
        &Unit::IsMountaineer, &Unit::AsleepState, &Unit::IsLaunchSite, &Unit::IsMissile, &Unit::ActionPoints,
        &Unit::HasTorpedo, &Unit::HasRockets, &Unit::HasBombs, &Unit::HasABomb, &Unit::HasDropTank,
        &Unit::IsEliteUnit, &Unit::IsMechanized, &Unit::IsMotorized, &Unit::IsHorsed, &Unit::IsOnBoat,
        &Unit::IsTrain, &Unit::IsDestroyer, &Unit::CanBeRefueledOnCarrier, &Unit::IsConvoy, &Unit::IsRADAR,
        &Unit::HasSonar, &Unit::IsSupplyDepot, &Unit::IsPartisans, &Unit::IsMineFlail, &Unit::IsPatrolBoat,
        &Unit::HasFlamethrower, &Unit::BuiltByEngineers, &Unit::IsCommander, &Unit::EntrenchmentLevel,
        &Unit::Morale, &Unit::CanCarryABomb, &Unit::CanCarryBombs, &Unit::CanCarryDropTank,
        &Unit::CanCarryRockets, &Unit::CanCarryTorpedo, &Unit::CanCatapultPlanes, &Unit::IsEngineers,
        &Unit::ImmuneToWinterDamage, &Unit::AIPurchaseChanceOverride, &Unit::CoastalBattery,
        &Unit::IsPontoonBridge, &Unit::IsArmourObstacle, &Unit::IsAmphibious, &Unit::NoLendLease,
        &Unit::NoCapture, &Unit::PermanentDeath, &Unit::CanAttackShips, &Unit::IsDropable,
        &Unit::CommanderTargets, &Unit::BoatKill, &Unit::TankKill, &Unit::AntitankKill, &Unit::ArtilleryKill,
        &Unit::InfantryKill, &Unit::FighterKill, &Unit::CASKill, &Unit::HeavyBomberKill, &Unit::AAKill,
        &Unit::Waypoints, &Unit::StuffThatHappened>(*this, source);
    // Has to follow the copying, because it looks up the class by the new Name and Country and may
    // need the new level and health. It may also set unitGO, which the next line tests.
    PatchOnNetworkReceived();
    if (IsReserve || !unitGO) return;
    // SetSprite is called when the caller asks for fresh graphics; otherwise only the counter is
    // updated.
    refreshGraphics ? unitGO->SetSprite() : unitGO->UpdateCounter();
}

bool Unit::IsModded() const {
    // Whatever the official catalogue does not recognise counts as modded.
    return !OfficialUnits::IsOfficialUnit(this);
}

void Unit::ApplyModification(const UnitModification& modification) {
    // The modification holds the changes and makes them on this unit in place; RevertModification
    // hands the unit over in the same way.
    modification.Apply(*this);
}

void Unit::RevertModification(const UnitModification& modification) {
    modification.Revert(*this);
}
