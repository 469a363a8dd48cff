/*
 * Sorts and counts a nation's units, and takes them out of the reserve, off the map or over to
 * another nation. The Ask functions only judge; DisbandReserve, Redeploy and TransferUnit call
 * them first and change nothing when refused. Once the change is made, these three call KeepBooks,
 * which RedeployUnit leaves to its caller. A transfer builds on the redeployment: a unit on the
 * map that goes to a nation outside the alliance is first called home without a fee, and only then
 * changes armies.
 */
#include "battle/army.h"

#include "base/log.h"
#include "base/numbers.h"
#include "base/random.h"
#include "battle/combat/targets.h"
#include "battle/moves/reach.h"
#include "battle/nation/holdings.h"
#include "battle/purchase/purchase.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "board/counters.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_expenses.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "ports/tutorial.h"

namespace {

// Works out each unit's key once. The smallest comes first.
template <typename Key>
std::vector<std::shared_ptr<Unit>> SortBy(std::vector<std::shared_ptr<Unit>> units, const Key& key) {
    // The key's type is worked out without running `key`, so an empty army is no problem here.
    std::vector<std::pair<decltype(key(*units.front())), std::shared_ptr<Unit>>> ranked;
    ranked.reserve(units.size());
    // The pointer is moved only inside emplace_back, after `key` has read the unit, whichever
    // argument is worked out first.
    for (std::shared_ptr<Unit>& unit : units) ranked.emplace_back(key(*unit), std::move(unit));
    // Compares the keys alone: comparing whole pairs would settle ties by the address of the unit
    // instead of by the order of the army.
    std::stable_sort(ranked.begin(), ranked.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    std::transform(ranked.begin(), ranked.end(), units.begin(),
                   [](auto& one) { return std::move(one.second); });
    return units;
}

}  // namespace

std::vector<std::shared_ptr<Unit>> SortedUnits(const Player& player, ArmyOrders order) {
    const auto& units = player.ListOfUnits;
    switch (order) {
        case ArmyOrders::Production:
            return SortBy(units, [](Unit& unit) { return unit.TurnToProduce; });
        case ArmyOrders::Standing:
            // Tuples compare from left to right and false comes before true, so a commander who
            // costs 50 stands before another unit that costs 200. The minus signs put the larger
            // cost and experience first.
            return SortBy(units,
                          [](Unit& unit) { return std::tuple(!unit.IsCommander, -unit.Cost, -unit.XP); });
        case ArmyOrders::Health:
            return SortBy(units, [](Unit& unit) { return GetHealth(unit); });
        case ArmyOrders::Upkeep:
            return SortBy(units, [](const Unit& unit) { return -ReadUpkeep(unit, false); });
        case ArmyOrders::Cores:
            return SortBy(units, [](Unit& unit) { return std::tuple(-unit.Cost, unit.XP); });
    }
    return units;
}

float GetHealth(const Unit& unit) {
    // The casts keep the fraction: 3 of 10 points give 0.3, where whole numbers would give 0.
    return unit.MaxHP > 0 ? float(unit.CurrHP) / float(unit.MaxHP) : 1;
}

// Whoever goes on by himself takes orders once he meets an enemy.
static bool TakesOrders(const Unit& unit) {
    // Leaves HasMoved out on purpose of the count: HasSomethingToDo adds that test, while
    // CountOrdersLeft also needs units that have moved but can still act.
    return !unit.IsReserve && unit.AsleepState == AsleepStates::NONE && unit.ActionPoints > 0 &&
           !unit.IsMine && !unit.IsSupplyDepot && !unit.IsArmourObstacle &&
           (!unit.IsOnJourney() || (unit.unitGO && HasTarget(*unit.unitGO)));
}

bool HasSomethingToDo(const Unit& unit) {
    return TakesOrders(unit) && !unit.HasMoved;
}

OrdersLeft CountOrdersLeft(const Player& player) {
    OrdersLeft left;
    for (const auto& unit : player.ListOfUnits) {
        // The test for unitGO comes first because HasTarget is given what it points to. A unit
        // that has moved and still has a target sets canAnyoneAct but doesn't count as idle.
        if (!unit->unitGO || !TakesOrders(*unit) || !(unit->CanMove() || HasTarget(*unit->unitGO))) continue;
        left.canAnyoneAct = true;
        if (!unit->HasMoved) ++left.idle;
    }
    return left;
}

bool IsInProduction(const Unit& unit) {
    // With productionTakesTime off, a unit in the reserve counts as ready whatever its
    // TurnToProduce says.
    return unit.IsReserve && unit.TurnToProduce != 0 && Rules::now().productionTakesTime;
}

bool IsInItsArmy(const Unit& unit) {
    if (!unit.OwnerPlayer) return false;
    const auto& units = unit.OwnerPlayer->ListOfUnits;
    return std::any_of(units.begin(), units.end(), [&](const auto& one) { return one.get() == &unit; });
}

// Older saves don't say whether a unit was fielded: the distance and experience of the unit tell.
static bool HasBeenFielded(const Unit& unit) {
    // Experience counts as a trace of service only at level 1, and the whole record matters only
    // where PricePaid is unset.
    const bool hasRecord = unit.TotalDistance > 0 || (unit.XP > 0 && unit.Lvl == 1);
    return unit.WasFielded || !unit.IsReserve || (!unit.PricePaid && hasRecord);
}

Refund GetRefund(const Unit& unit) {
    const float health = GetHealth(unit);
    const float share = HasBeenFielded(unit) ? 0.5f : 1.0f;
    // Only the money is halved for a fielded unit. At 5 of 10 health, with 200 paid and a
    // manpowerCost of 40, it brings 0.5 * 0.5 * 200 = 50 money and 0.5 * 40 = 20 men.
    return {RoundHalfAway<int32_t>(health * share * float(unit.GetPricePaid())),
            RoundHalfAway<int32_t>(health * float(unit.manpowerCost))};
}

namespace {

// The player no longer picks the hex where the unit enters the map.
void StopDeploying(const std::shared_ptr<Unit>& unit) {
    if (Selection::now().unitToDeploy.lock() != unit) return;
    Selection::now().unitToDeploy.reset();
    DestroyPotentialTilesAboveMap();
}

}  // namespace

// Needs a unit with an owner. Pass a pointer that doesn't live in the army's own list, since the
// unit is used again after RemoveUnit.
void RemoveBought(const std::shared_ptr<Unit>& unit) {
    Player& owner = *unit->OwnerPlayer;
    UncountPurchase(owner, unit->Name);
    RemoveUnit(owner, *unit);
    StopDeploying(unit);
}

void StrikeFromReserve(std::shared_ptr<Unit> unit) {
    GameData::Instance().map->listOfUnitsThatNeedToBeKilled.remove(unit);
    RemoveBought(unit);
}

Refusal AskDisbandReserve(const Unit& unit) {
    // IsInItsArmy also makes sure that there is an owner, on which DisbandReserve relies when it
    // pays the refund.
    if (!unit.IsReserve || !IsInItsArmy(unit)) return {"refusal.not here"};
    return unit.IsKillGoal ? Refusal{"error-cannot delete kill goal"} : Refusal();
}

Refusal DisbandReserve(std::shared_ptr<Unit> unit) {
    if (const Refusal refusal = AskDisbandReserve(*unit); refusal.isGiven()) return refusal;
    Player& owner = *unit->OwnerPlayer;
    const Refund refund = GetRefund(*unit);
    AddManpower(owner, refund.men);
    AddMoney(owner, refund.money);
    RemoveBought(unit);
    KeepBooks();
    Tutorial::PerformAction(TutorialActions::DISBAND_UNIT);
    return {};
}

namespace {

bool IsHeldByEnemyOf(const Unit& unit, const Tile& tile) {
    return (tile.GroundUnit && AreOwnersAtWar(unit, *tile.GroundUnit)) ||
           (tile.AirUnit && AreOwnersAtWar(unit, *tile.AirUnit));
}

}  // namespace

Refusal AskRedeploy(const Unit& unit) {
    if (unit.IsKillGoal) return {"error-cannot delete kill goal"};
    // Besides refusing, these tests guard the lines below, which follow OwnerPlayer, unitGO and
    // tileGO without asking again.
    if (unit.IsReserve || unit.FilterType == UnitFilters::Building || !unit.OwnerPlayer || !unit.unitGO ||
        !unit.unitGO->tileGO) {
        return {"refusal.not here"};
    }
    if (unit.HasAttacked || unit.HasMoved || unit.unitGO->isMoving) return TellWhatItDid(unit);
    if (unit.OwnerPlayer->MoneyAmount < unit.GetRedeployCost()) return {"refusal.no funds"};
    Tile& place = *unit.unitGO->tileGO->tile;
    if (unit.OwnerPlayer->IsAtWarWith(place.ownerPlayer)) return {"error-redeploy unit enemy territory"};
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(place, 2);
    // One enemy within two hexes is enough, on the ground or in the air.
    const bool isWatched = std::any_of(around.begin(), around.end(),
                                       [&](const Tile* tile) { return IsHeldByEnemyOf(unit, *tile); });
    return isWatched ? Refusal{"error-redeploy unit enemies around"} : Refusal();
}

Refusal Redeploy(Unit& unit) {
    const Refusal refusal = AskRedeploy(unit);
    if (refusal.isGiven()) return refusal;
    RedeployUnit(unit, true);
    KeepBooks();
    return {};
}

void GoToReserve(Unit& unit, uint8_t turns) {
    LeaveMap(unit);
    unit.ComeHome();
    unit.IsReserve = true;
    unit.TurnToProduce = turns;
}

void RedeployUnit(Unit& unit, bool removeMoney) {
    if (!unit.unitGO) {
        Log::Error("Trying to redeploy a unit with no unitGO");
        return;
    }
    GoToReserve(unit, unit.GetRedeploymentTime());
    // Saves tell an empty list from none
    unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
    unit.NextTurn();
    // A transfer passes false, so a unit that is sent home because it changes nations costs its
    // old owner no fee.
    if (removeMoney && unit.OwnerPlayer) RemoveMoney(*unit.OwnerPlayer, unit.GetRedeployCost());
    if (unit.OwnerPlayer && !unit.OwnerPlayer->IsComputer)
        Tutorial::PerformAction(TutorialActions::REDEPLOY_UNIT);
    Peers::Tell(Calls::RedeployUnit{Calls::Lend(unit)});
}

std::vector<Player*> FindReceivers(const Player& giver) {
    std::vector<Player*> receivers;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (player->Name != giver.Name && !giver.IsAtWarWith(player.get())) receivers.push_back(player.get());
    }
    return receivers;
}

Refusal AskTransfer(const Unit& unit, const Player& receiver) {
    const Player* owner = unit.OwnerPlayer;
    // IsInItsArmy has to come first: it is false for a unit without an owner, and the rest of the
    // condition then never touches the null pointer.
    if (!IsInItsArmy(unit) || owner == &receiver || owner->IsAtWarWith(&receiver))
        return {"refusal.no receiver"};
    const bool hasActed = unit.ActionPoints < 2 || (unit.unitGO && unit.unitGO->isMoving);
    if (!unit.IsReserve && hasActed) return {"error-transfer unit no aps"};
    // A unit that is a kill goal may change nations only within its faction.
    if (unit.IsKillGoal && receiver.Faction != owner->Faction) return {"error-cannot delete kill goal"};
    const bool isCoreFull =
        unit.IsCoreUnit && receiver.CountCurrCoreUnits() >= Utils::GetMaxCoreUnitsNumber(receiver);
    return isCoreFull ? Refusal{"error-transfer core unit"} : Refusal();
}

namespace {

void TellReceiver(const Unit& unit, const Player& receiver) {
    Notification::Add({.Type = NotificationTypes::UNIT_TRANSFER,
                       .OwnerName = receiver.Name,
                       .SenderName = unit.OwnerPlayer->Name,
                       .Description = unit.Name,
                       .IsImportant = true},
                      unit.unitGO ? unit.unitGO->position.toPointF() : QPointF());
}

void MakeReady(Unit& unit, const Player& receiver) {
    if (unit.IsReserve) {
        // A longer wait stays as it is: 5 turns remain 5, while 0 or 1 become the redeployment
        // time, so the receiver can't field the unit at once.
        if (unit.TurnToProduce < 2) unit.TurnToProduce = unit.GetRedeploymentTime();
    } else if (!unit.OwnerPlayer->IsAlliedWith(&receiver)) {
        const Peers::Scope scope(Peers::Doing::EachByItself);  // peers hear of the transfer as a whole
        RedeployUnit(unit, false);
    }
    // Also reaches the unit that stays on the map with an ally, which thereby drops the route its
    // old owner gave it.
    unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
}

}  // namespace

Refusal TransferUnit(std::shared_ptr<Unit> unit, Player& receiver) {
    if (const Refusal refusal = AskTransfer(*unit, receiver); refusal.isGiven()) return refusal;
    if (unit->unitGO && Selection::now().selectedUnitGO == unit->unitGO) UnselectUnit();
    StopDeploying(unit);
    // Both this and MakeReady must run before the unit changes armies: they read OwnerPlayer as
    // the giver, one to name the sender, the other to ask whether the nations are allied. The
    // message also takes the unit's position, which has to be read before MakeReady may call the
    // unit home.
    TellReceiver(*unit, receiver);
    MakeReady(*unit, receiver);
    Peers::Tell(Calls::TransferUnit{unit, receiver.Name});
    {
        const Peers::Scope scope(Peers::Doing::EachByItself);
        RemoveUnit(*unit->OwnerPlayer, *unit);
        AddUnit(receiver, unit);
    }
    // Comes after AddUnit, so that the sprite is chosen when the unit already belongs to the
    // receiver.
    if (unit->unitGO) unit->unitGO->SetSprite();
    KeepBooks();
    Tutorial::PerformAction(TutorialActions::TRANSFER_UNIT);
    return {};
}

void SetAutoSupplies(Player& player, Symbol family, bool isOn) {
    player.OOBautoSupplies = isOn;
    for (const auto& unit : player.ListOfUnits) {
        if (family.isEmpty() || unit->FilterType == family) unit->AutoSupplies = isOn;
    }
    Peers::Tell(Calls::SetAutoSupplies{player.Name, isOn});
}

namespace {

// The turns until the captor can field the unit; 0 for one that nobody captures.
uint8_t TurnsToTakeOver(const Unit& unit) {
    // A MaxMP of 0 decides before the kind of unit does: artillery with it gives 0, not 2.
    if (unit.MaxMP == 0) return 0;
    if (unit.FilterType == UnitFilters::Fighter || unit.FilterType == UnitFilters::CAS ||
        unit.FilterType == UnitFilters::Bomber) {
        return 3;
    }
    if (unit.Type == UnitTypes::Artillery || unit.Type == UnitTypes::AA) return 2;
    if (unit.Type == UnitTypes::Tank) return 3;
    return unit.FilterType == UnitFilters::Boat ? 5 : 0;
}

}  // namespace

void DestroyAndResetAllUnits(Player& player, Player* playerTakingOver) {
    // Empties the army first and walks through a list of its own, so nothing done to the player's
    // list in the loop can upset the walk. The list also keeps the units alive until the end.
    const auto army = std::exchange(player.ListOfUnits, {});
    for (const std::shared_ptr<Unit>& unit : army) {
        if (unit->IsKillGoal) GameData::Instance().map->listOfUnitsThatNeedToBeKilled[unit] = true;
        if (unit->unitGO) Peers::Tell(Calls::DespawnUnit{unit->ID, player.Name});
        Peers::Tell(Calls::RemoveUnit{player.Name, unit});
        // Units in the reserve end here: they are gone from the army and nobody can capture them.
        if (!unit->unitGO) continue;
        LeaveMap(*unit);
        player.RemoveUnitCategoryID(*unit);
        const uint8_t turns = playerTakingOver ? TurnsToTakeOver(*unit) : 0;
        if (turns == 0) continue;
        unit->TurnToProduce = turns;
        // Only a draw of 0 hands the unit over; after any other it belongs to no army. Nothing is
        // drawn for units that can't be captured.
        if (Random::rules().range(0, 6) != 0) continue;
        unit->IsReserve = true;
        unit->ResetForCapture();
        unit->AddToHistory("history-surrendered");
        AddUnit(*playerTakingOver, unit);
    }
    // The loop took only units on the map out of the categories, so what those in the reserve left
    // behind is cleared here.
    player.UnitCategoriesQuantity.clear();
    player.CheckForMissingUnitsCategories();
}
