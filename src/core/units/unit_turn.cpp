// A unit's own state: the step at its owner's turn, transport, entrenchment, where and whether it can move.
#include "base/log.h"
#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/units/figures.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/database.h"
#include "core/world/map.h"

namespace {

// Carries a unit's state from turn to turn, through transport, capture and the next scenario. A
// ride is a flag on the unit: boarding puts its own movement and fuel aside in TampMP and
// TampAutonomy, WorkOutFigures works out the figures anew, and leaving brings them back. NextTurn
// reads what happened in the last turn before it clears the counters and flags that CanMove
// depends on. The questions about movement, entrenchment and morale change nothing.
constexpr uint8_t kActionPoints = 2;
constexpr int16_t kHasRetreated = std::numeric_limits<int16_t>::max();  // in NumberOfTimesTheUnitMoved

// The unit regains no more movement than its fuel allows.
void RegainMovement(Unit& unit) {
    if (unit.CurrMP >= unit.MaxMP) return;
    unit.CurrAutonomy = std::max<int16_t>(unit.CurrAutonomy, 0);
    const int regained = std::min<int>(unit.MaxMP, unit.CurrAutonomy);
    // Fuel limits what is regained but takes nothing away. With at most 6 points and fuel for 4, a
    // unit at 1 rises to 4, while one at 5 stays there.
    unit.CurrMP = std::max(unit.CurrMP, Saturate<uint8_t>(regained));
}

using Carrier = bool Unit::*;

void Leave(Unit& unit, Carrier carrier) {
    unit.*carrier = false;
    // The flag must be cleared first, so that the limits below are those of the unit without its
    // carrier.
    WorkOutFigures(unit);
    unit.CurrMP = std::min(unit.TampMP, unit.MaxMP);
    unit.CurrAutonomy = std::min(unit.TampAutonomy, unit.MaxAutonomy);
    // Moves made while riding count: the unit can't get off and move again as if it were fresh.
    if (unit.NumberOfTimesTheUnitMoved >= 1) unit.HasMoved = true;
}

// Boarding after a single move gives the unit some movement with its new carrier.
void Board(Unit& unit, Carrier carrier, uint8_t movementAfterOneMove) {
    // Otherwise the train's movement and fuel would be put aside as the unit's own and come back
    // when it leaves the new carrier.
    if (unit.IsTrain) Leave(unit, &Unit::IsTrain);
    // Has to happen before the new figures overwrite both values.
    unit.TampMP = unit.CurrMP;
    unit.TampAutonomy = unit.CurrAutonomy;
    unit.*carrier = true;
    WorkOutFigures(unit);
    unit.CurrMP = unit.MaxMP;
    unit.CurrAutonomy = unit.MaxAutonomy;
    if (!unit.HasMoved || unit.NumberOfTimesTheUnitMoved != 1) return;
    unit.HasMoved = false;
    // The points are 10 by train, 2 by boat and 1 by plane. A carrier without movement gives none.
    if (unit.MaxMP != 0) unit.CurrMP = movementAfterOneMove;
}

void BoardOrLeave(Unit& unit, Carrier carrier, uint8_t movementAfterOneMove) {
    // Boards or leaves depending on the flag, so callers must know the present state. Either way
    // the unit loses its entrenchment.
    unit.*carrier ? Leave(unit, carrier) : Board(unit, carrier, movementAfterOneMove);
    unit.EntrenchmentLevel = 0;
}

}  // namespace

void Unit::NextTurn() {
    // Bad weather takes one movement point, which is no move.
    const bool hasStayed = CurrMP == MaxMP || (Turn::now().isBadWeather && CurrMP + 1 == MaxMP);
    // Must come before RegainMovement, after which a unit that has moved could look as if it had
    // stayed.
    if (hasStayed && CanGetEntrenched()) IncrementEntrenchment();
    const uint8_t hadMovement = CurrMP;
    RegainMovement(*this);
    // A unit that bad weather has slowed stays on its journey, unless it stood still before.
    const bool wasSlowed = CurrMP > hadMovement;
    // Still needs last turn's count of moves, which is cleared below. A unit that did move is
    // never held up.
    IsHeldUp = NumberOfTimesTheUnitMoved == 0 && (wasSlowed ? IsHeldUp : HasWaypoints());
    if (!HasWaypoints()) EnemiesSeen.reset();
    if (AsleepState == AsleepStates::SKIP) AsleepState = AsleepStates::NONE;
    NumberOfTurnsUnderWater = IsSubmerged ? Saturate<uint8_t>(NumberOfTurnsUnderWater + 1) : 0;
    // The mark sits in the counter of moves, so it has to be read before that is set to 0.
    const bool hasRetreated = NumberOfTimesTheUnitMoved == kHasRetreated;

    AttackedAmountThisTurn = 0;
    NumberOfTimesTheUnitMoved = 0;
    NumberOfTilesMovedDuringCurrentTurn = 0;
    HasOverrun = hasBeenAttackedThisTurn = false;
    ActionPoints = kActionPoints;
    HasMoved = HasAttacked = HasBuilt = HasResuppliedAmmo = HasResuppliedFuel = false;
    swapeeUnitID = 0;
    shouldMoveOutNow = shouldPerformDirectSwap = false;
    willReplaceUnitMovingOut1 = willReplaceUnitMovingOut2 = false;

    AddMorale(5);
    // Comes after the general reset, which would otherwise undo it: a unit that retreated begins
    // with one action point and its attack spent.
    if (hasRetreated) {
        ActionPoints = 1;
        HasAttacked = true;
    }
}

void Unit::AddRemoveActionPoints(int value) {
    // Adding in 64 bits keeps a large value from overflowing before the clamp. One point plus 5
    // gives 2, and one minus 5 gives 0.
    ActionPoints = static_cast<uint8_t>(std::clamp<int64_t>(int64_t(ActionPoints) + value, 0, kActionPoints));
}

// BaseType answers when it is set, except for paratroopers whose BaseType is Plane. For them, and
// for carried units without a BaseType, the class is worked out from FilterType and armour.
Symbol Unit::GetTypeOnLand() const {
    const bool isSoldInPlanes = IsParatrooper && BaseType == UnitTypes::Plane;
    if (!BaseType.isEmpty() && !isSoldInPlanes) return BaseType;
    if (!IsOnBoat && !IsDropable && !isSoldInPlanes) return Type;
    // An armoured gun that isn't mechanized counts as driving itself: artillery with armour 2 is a
    // Tank on land, without armour it is Artillery.
    const bool drives = Armour >= 1 && !IsMechanized;
    if (FilterType == UnitFilters::Infantry) return UnitTypes::Infantry;
    if (FilterType == UnitFilters::AA) return drives ? UnitTypes::Tank : UnitTypes::AA;
    if (FilterType == UnitFilters::Artillery || FilterType == UnitFilters::Antitank) {
        return drives ? UnitTypes::Tank : UnitTypes::Artillery;
    }
    if (FilterType == UnitFilters::Tank) return UnitTypes::Tank;
    if (FilterType == UnitFilters::Boat) return UnitTypes::Boat;
    return Type;
}

void Unit::EmbarkDisembarkTrain() {
    BoardOrLeave(*this, &Unit::IsTrain, 10);
}

void Unit::EmbarkDisembarkBoat() {
    BoardOrLeave(*this, &Unit::IsOnBoat, 2);
}

void Unit::EmbarkDisembarkPlane() {
    BoardOrLeave(*this, &Unit::IsDropable, 1);
}

void Unit::ComeHome() {
    // The calls below switch between boarding and leaving, so each may be made only while its flag
    // is set.
    if (IsTrain) {
        EmbarkDisembarkTrain();
    } else if (IsOnBoat) {
        EmbarkDisembarkBoat();
    }
    IsSubmerged = false;
    EntrenchmentLevel = 0;
    if (MaxMP > 0) AsleepState = AsleepStates::NONE;  // buildings sleep from the first day
    ForgetWaypoints();
}

void Unit::NextScenario() {
    HPmodifierOnScenarioStart.reset();
    NoAmmoTurn1 = NoEntrenchmentTurn1 = IsKillGoal = false;
    IsOnBoat = IsTrain = false;
    IsDropable = IsParatrooper;  // paratroopers begin every scenario in their planes
    // Needs the transport flags as set above, and CurrHP needs the MaxHP that results.
    WorkOutFigures(*this);
    Replenish(*this);
    CurrHP = MaxHP;
    HasOverrun = HasMoved = HasAttacked = HasBuilt = HasResuppliedAmmo = HasResuppliedFuel = false;
    ActionPoints = kActionPoints;
    NumberOfTimesTheUnitMoved = 0;
    NumberOfTurnsUnderWater = AttackedAmountThisTurn = TurnToProduce = EntrenchmentLevel = 0;
    AsleepState = AsleepStates::NONE;
    Morale = MORALE_DEFAULT;
    // A new list instead of emptying the old one, so that whoever else holds the shared pointer
    // keeps the route.
    Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
}

namespace {

// The capture counts as the unit's destruction for the enemies who had to destroy it; its captor has nothing
// to defend in it.
void EndAsGoal(Unit& unit) {
    // Reads the flag and clears it in one step, so a second capture finds no goal to end.
    if (!std::exchange(unit.IsKillGoal, false)) return;
    auto& goals = GameData::Instance().map->listOfUnitsThatNeedToBeKilled;
    // The unit itself leaves the list, and a dead copy that still bears the goal takes its place.
    // This needs a loaded map.
    goals.removeIf([&](const auto& goal) { return goal.first.get() == &unit; });
    const std::shared_ptr<Unit> remains = unit.Clone(false);
    remains->IsDead = remains->IsKillGoal = true;
    goals[remains] = true;
}

}  // namespace

void Unit::ResetForCapture() {
    // Comes first, so that the copy is taken before the hero, experience and hit points are reset.
    EndAsGoal(*this);
    if (BaseMaxHP < 1) {
        Log::Error("Base max HP is 0 for captured unit " + Name.text() + " (" + Country.text() +
                   "), restoring it from the database");
        // The base has to be whole again before the figures are worked out from it below.
        SetBaseFromClass(Utils::FindUnitClass(Name, Country));
    }
    ComeHome();
    Hero = nullptr;
    XP = 0;
    Lvl = 1;
    WorkOutFigures(*this);
    // At least one hit point is left, however small the maximum is.
    CurrHP = std::max(1, RoundHalfEven<int32_t>(CAPTURED_HP_RATIO * float(MaxHP)));
    PricePaid = RoundHalfEven<int32_t>(CAPTURED_HP_RATIO * float(GetPricePaid()));
}

bool Unit::CanGetEntrenched() const {
    return unitGO && Type != UnitTypes::Boat && Type != UnitTypes::Plane && !IsOnBoat && !IsTrain &&
           !IsArmouredTrain && FilterType != UnitFilters::Building;
}

uint8_t Unit::GetMaxEntrenchmentLevel() const {
    return OwnerHas(*this, Policies::Type::Dug_deep) ? 5 : Database::maxEntrenchmentLevel;
}

void Unit::IncrementEntrenchment() {
    const bool digsSlowly =
        OwnerHas(*this, Policies::Type::Organized_defenses) || OwnerHas(*this, Policies::Type::Dug_deep);
    const Map* map = GameData::Instance().map.get();
    // Slow diggers gain a level only when the turn count is even. Without a map nobody rests.
    const bool rests = digsSlowly && map && map->turnCount % 2 != 0;
    // The limit also lowers a level that is already above it, as when the owner no longer has
    // Dug_deep and the usual maximum is smaller.
    EntrenchmentLevel =
        std::min(Saturate<uint8_t>(EntrenchmentLevel + (rests ? 0 : 1)), GetMaxEntrenchmentLevel());
}

bool Unit::CanRemoveEntrenchment() const {
    if (HasFlamethrower || FilterType == UnitFilters::Artillery || FilterType == UnitFilters::Bomber ||
        FilterType == UnitFilters::CAS) {
        return true;
    }
    // Among buildings only coastal batteries do, and among ships those that none of the exclusions
    // below names.
    if (FilterType == UnitFilters::Building) return CoastalBattery;
    return FilterType == UnitFilters::Boat && !IsPatrolBoat && !IsCarrier && !IsSubmarine && !IsMine &&
           !IsDestroyer && !UnitWords::HasLight(Name);
}

// Any attacker gets at least 1 here when there is a target, so whether it may remove entrenchment
// at all is for CanRemoveEntrenchment to say. Artillery goes by its base soft damage: 25 removes 2
// levels.
int32_t Unit::GetEntrenchmentRemoval(const Unit* targetUnit) const {
    if (!targetUnit) return 0;
    if (FilterType == UnitFilters::Artillery) return BaseSoftDamage >= 30 ? 3 : BaseSoftDamage >= 20 ? 2 : 1;
    if (FilterType == UnitFilters::Bomber && !HasTorpedo) return IsRecon ? 1 : 2;
    return 1;
}

bool Unit::CanMoveOnRivers() const {
    return IsAmphibious || IsPatrolBoat || IsPontoonBridge || Type == UnitTypes::Plane;
}

bool Unit::CanMoveOnMarshes() const {
    if (Type == UnitTypes::Plane) return true;
    return FilterType == UnitFilters::Infantry && Type != UnitTypes::Tank && !IsHorsed && !IsMotorized &&
           !IsMechanized;
}

bool Unit::CanMoveOverMountains() const {
    return IsMountaineer || Type == UnitTypes::Plane;
}

bool Unit::CanMove() const {
    const int moves = NumberOfTimesTheUnitMoved;
    // More than one move ends the turn for every unit, and the mark of a retreat, being a huge
    // count, does so too.
    if (ActionPoints == 0 || MaxMP == 0 || CurrMP == 0 || moves > 1) return false;
    // Recon units may move a second time, but not while on a boat or train.
    if (IsRecon) return moves < 1 || (!IsOnBoat && !IsTrain);
    // Board clears HasMoved after a single move, which is what lets a unit go on with its carrier.
    return !HasMoved || OwnerHas(*this, Policies::Type::Careful_planning);
}

bool Unit::HasWaypoints() const {
    return Waypoints && !Waypoints->empty();
}

bool Unit::IsOnJourney() const {
    return HasWaypoints() && !IsHeldUp && AsleepState == AsleepStates::NONE;
}

void Unit::ForgetWaypoints() {
    // Replaces the list instead of emptying it, as others may share the pointer.
    if (HasWaypoints()) Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
}

MoraleStates Unit::GetMoraleState() const {
    return Morale >= 85   ? MoraleStates::EXCELLENT
           : Morale >= 60 ? MoraleStates::GOOD
           : Morale >= 41 ? MoraleStates::NORMAL
           : Morale >= 21 ? MoraleStates::BAD
                          : MoraleStates::AWFUL;
}

float Unit::GetHPPercent(bool forDamagePurposes) const {
    const int32_t most = forDamagePurposes ? BaseMaxHP : MaxHP;
    if (most == 0) return 0;
    const float share = std::clamp(float(CurrHP) / float(most), 0.0f, 1.0f);
    // The bonus comes after the clamp, so the result may exceed 1. Half health at level 3 gives
    // 0.5 + 2 * 0.05 = 0.6, and full health 1.1.
    return forDamagePurposes ? share + float(Lvl - 1) * 0.05f : share;
}

Symbol Unit::GetMovementSound() const {
    // Carriers are asked before the unit's own transport, so a motorized unit on a train sounds
    // like the train.
    if (IsTrain) return "Train";
    if (IsDropable) return "Heavy plane";
    if (IsOnBoat) return "Small boat";
    if (IsHorsed) return "Horse";
    if (IsMotorized) return "Motorized";
    return IsMechanized ? Symbol("Mechanized") : MovementSound;
}
