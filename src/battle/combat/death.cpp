/*
 * Takes a unit out of the battle, whether it was destroyed, has surrendered, was captured or has
 * reached its goal. DestroyUnit leads the other functions through a fixed order: the loss is
 * counted, the unit fades from the map, peers are told, the owner loses it and hears of it, and a
 * captor may receive it. The flags on the UnitGO decide which of these steps apply. Scenario
 * events that wait for the unit's end run last, when its new state is settled.
 */
#include "battle/combat/death.h"

#include "base/numbers.h"
#include "battle/combat/battle_motion.h"
#include "battle/combat/fight.h"
#include "battle/nation/holdings.h"
#include "battle/purchase/purchase.h"
#include "battle/selection.h"
#include "battle/sight/vision.h"
#include "battle/turn/deed.h"
#include "battle/victory.h"
#include "board/counters.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "ports/readouts.h"
#include "ports/turns.h"

namespace {

constexpr float kFadeSeconds = 0.75f;

// Buildings and convoys that have arrived don't count as lost units. The partisan count and the
// kill goals below don't make these exceptions.
void CountLoss(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    Player* owner = unit.OwnerPlayer;
    if (owner && unit.FilterType != UnitFilters::Building && !unitGO.convoyArrived) {
        ++owner->TotalUnitsLost;
        ++owner->TurnUnitsLost;
    }
    if (owner && unit.IsPartisans) AddTo(owner->NumberOfPartisansLost, 1);
    if (!unit.IsKillGoal) return;
    // DestroyUnit sets IsDead only later, so this entry is what records the kill before the end of
    // the scenario is checked. A captured unit is entered as well.
    GameData::Instance().map->listOfUnitsThatNeedToBeKilled[unitGO.unit] = true;
    CheckIfEndOfScenario();
}

void FadeFromMap(UnitGO& unitGO) {
    const Player* owner = unitGO.unit->OwnerPlayer;
    if (Selection::now().selectedUnitGO == &unitGO && owner && !owner->IsComputer) {
        RemoveFogOfWarAroundUnit(unitGO);
    }
    LeaveMap(*unitGO.unit, kFadeSeconds);
}

// Some of a lost unit's men come home, unless they were taken prisoner or their plane fell for lack of fuel.
int32_t ManpowerSavedFrom(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    // Only under the realisticPlanes rule does an empty tank count as a crash; otherwise the
    // crew's share is saved.
    const bool hasCrashed =
        Rules::now().realisticPlanes && unit.Type == UnitTypes::Plane && unit.CurrAutonomy == 0;
    if (unitGO.surrendered || unitGO.captured || hasCrashed) return 0;
    // The fraction is dropped: a cost of 25 gives 7.5, so 7 come home.
    return Truncate<int32_t>(float(unit.manpowerCost) * 0.3f);
}

// Does nothing for a unit without an owner. The scope lasts to the end of the function, so it
// covers the returned manpower as well as the removal.
void LeaveOwner(const UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    Player* owner = unit.OwnerPlayer;
    if (!owner) return;
    if (unit.MaxPurchaseTime > 0 && !unit.PermanentDeath) UncountPurchase(*owner, unit.Name);
    const Peers::Scope scope(Peers::Doing::EachByItself);  // peers remove the unit by themselves
    RemoveUnit(*owner, unit);
    AddManpower(*owner, ManpowerSavedFrom(unitGO));
}

// The order matters: surrender is tested first, so a plane or ship that gives up is reported as
// surrendered and not as shot down or sunk.
NotificationTypes NewsOf(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (unitGO.surrendered) return NotificationTypes::UNIT_SURRENDERED;
    if (unit.Type == UnitTypes::Plane) return NotificationTypes::UNIT_SHOT_DOWN;
    if (unit.Type == UnitTypes::Boat) {
        return unit.IsMine ? NotificationTypes::UNIT_BLEW_UP : NotificationTypes::UNIT_SUNK;
    }
    return unit.FilterType == UnitFilters::Building ? NotificationTypes::UNIT_DESTROYED
                                                    : NotificationTypes::UNIT_KILLED;
}

// Returns its own list of shared pointers, so CheckEventTrigger can go on even if an event it runs
// changes the map's list or drops an event from it.
std::vector<std::shared_ptr<Event>> FindEventsOf(const Unit& unit) {
    std::vector<std::shared_ptr<Event>> events;
    std::ranges::copy_if(
        GameData::Instance().map->Events, std::back_inserter(events), [&](const auto& event) {
            return event->CheckType == CheckTypes::UNIT_DESTROYED && event->CheckUnitID == unit.ID;
        });
    return events;
}

// In a campaign the captor may keep the unit for the next scenarios.
void JoinCaptor(const std::shared_ptr<Unit>& unit, Player& captor) {
    unit->IsReserve = true;
    unit->IsPoliticalUnit = false;
    unit->ResetForCapture();
    // Cleared first, so the unit is a core unit again only if it passes the test below.
    unit->HasAttacked = unit->IsCoreUnit = false;
    unit->ActionPoints = 0;
    AddUnit(captor, unit);
    // There must still be a free place: a human captor whose core units have reached the maximum
    // gets the unit as an ordinary one.
    if (GameData::Instance().map->IsCampaign && !captor.IsComputer &&
        captor.CountCurrCoreUnits() < Utils::GetMaxCoreUnitsNumber(captor)) {
        unit->IsCoreUnit = true;
    }
}

}  // namespace

// A second call for a unit that has ended returns at once, so callers needn't check this
// themselves.
void DestroyUnit(UnitGO& unitGO, bool playAnimation) {
    if (unitGO.HasEnded()) return;
    Unit& unit = *unitGO.unit;
    std::optional<Deed> deed;
    // Made only if an event waits for this unit. It stays alive to the end of the function and so
    // spans the events that CheckEventTrigger runs there.
    if (!FindEventsOf(unit).empty()) deed.emplace();
    Readouts::CloseHoverUnit();
    CountLoss(unitGO);
    FadeFromMap(unitGO);
    // A unit that is already marked dead still fades from the map, but it isn't refunded, reported
    // or sent to peers again.
    if (!unit.IsDead) {
        // Sent before LeaveOwner and JoinCaptor, while the unit still belongs to the player who
        // loses it.
        Peers::Tell(Calls::KillUnit{unit.ID, unit.OwnerName, playAnimation, unitGO.surrendered});
        if (playAnimation) ShowExplosion(unitGO);
        const QString name = unit.WriteName();  // with its number, which LeaveOwner takes away
        LeaveOwner(unitGO);
        // A convoy or missile that has reached its goal leaves without news. A surrender is
        // reported in any case.
        if (unitGO.surrendered || (!unitGO.convoyArrived && !unitGO.missileArrived)) {
            TellOwner(unitGO, NewsOf(unitGO), name, unit.IsCoreUnit, unit.ID);
        }
        Player* const captor = unitGO.captured ? Turn::now().currPlayer : nullptr;
        // A captured unit lives on with the player whose turn it is. Without a current player
        // there is no captor, and it counts as dead.
        unit.IsDead = !captor;
        if (captor) JoinCaptor(unitGO.unit, *captor);
        CheckEventTrigger(unitGO);
    }
}

void CheckEventTrigger(const UnitGO& unitGO) {
    for (const std::shared_ptr<Event>& event : FindEventsOf(*unitGO.unit))
        Turns::ProcessSingleEvent(*event, nullptr, nullptr);
}
