/*
 * Brings new units to a nation and takes what they cost. RaiseUnit makes a copy of a class in the
 * nation's name and PrepareForDelivery trains and fills it. PurchaseUnit then adds the unit and
 * has PayFor charge the Cost and manpowerCost stored in it, so these must be set beforehand.
 * ReceiveUnit adds it without payment, yet counts it among the nation's purchases all the same.
 */
#include "battle/purchase/purchase.h"

#include "base/numbers.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/holdings.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/figures.h"
#include "core/units/unit.h"
#include "core/units/unit_expenses.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/notification.h"

std::shared_ptr<Unit> RaiseUnit(Player& nation, const Unit& unitClass) {
    const std::shared_ptr<Unit> unit = unitClass.Clone(false);
    unit->OwnerPlayer = &nation;
    unit->OwnerName = nation.Name;
    unit->XP = 0;
    unit->Lvl = 1;
    unit->IsReserve = true;
    unit->CustomName.clear();
    return unit;
}

void PrepareForDelivery(Unit& unit) {
    const bool learns =
        OwnerHas(unit, Policies::Type::Army_training) && unit.FilterType != UnitFilters::Building;
    while (learns && unit.Lvl < 2) unit.AddXP(1);
    unit.IsDropable = unit.IsParatrooper;
    // Stands between training and filling up, so that Replenish and the full CurrHP go by the
    // final figures.
    WorkOutFigures(unit);
    Replenish(unit);
    unit.CurrHP = unit.MaxHP;
    unit.Morale = unit.IsEliteUnit ? Unit::MORALE_ELITE : Unit::MORALE_DEFAULT;
}

Player* TellProducer(const Unit& unit, const Player& buyer) {
    if (unit.Country == buyer.Country) return nullptr;
    Player* const producer = GameData::Instance().TryFindPlayerByCountry(unit.Country);
    if (!producer) return nullptr;
    Notification::Add({.Type = NotificationTypes::UNIT_PURCHASE,
                       .OwnerName = producer->Name,
                       .SenderName = buyer.Name,
                       .Description = unit.Name,
                       .IsImportant = true});
    return producer;
}

void CountPurchase(Player& nation, Symbol unitClass) {
    AddTo(nation.PurchasedUnits[unitClass], 1);
}

void UncountPurchase(Player& nation, Symbol unitClass) {
    // Uses find, so a class never bought gets no entry, and the count stops at zero.
    if (int32_t* bought = nation.PurchasedUnits.find(unitClass); bought && *bought > 0) --*bought;
}

namespace {

void AddBought(Player& player, const std::shared_ptr<Unit>& unit) {
    AddUnit(player, unit);
    CountPurchase(player, unit->Name);
}

void PayFor(Player& player, Unit& unit) {
    RemoveManpower(player, unit.manpowerCost);
    const bool isPaidWithPoints = IsPaidWithPoints(unit);
    isPaidWithPoints ? RemoveHQPoints(player, unit.Cost) : RemoveMoney(player, unit.Cost);
    // Only money is noted and shared with the producer. A unit paid with points has a PricePaid of
    // 0 and brings its producer a share of 0.
    const int32_t money = isPaidWithPoints ? 0 : unit.Cost;
    unit.PricePaid = money;
    Player* const producer = TellProducer(unit, player);
    if (!producer) return;
    // Taken from the whole price and cut to a whole number: if the modifier were 0.25, a price of
    // 125 would give the producer 31.
    const auto share = Truncate<int32_t>(float(money) * Player::UNIT_LEND_LEASE_COST_MODIFIER);
    AddMoney(*producer, share);
    unit.NotePayment(-share);
}

}  // namespace

void ReceiveUnit(Player& player, const std::shared_ptr<Unit>& unit) {
    if (Rules::now().productionTakesTime) unit->TurnToProduce = unit->GetUsualProductionTime();
    AddBought(player, unit);
}

void PurchaseUnit(Player& player, const std::shared_ptr<Unit>& unit) {
    if (Rules::now().productionTakesTime) unit->SetDefaultProductionTime();
    {
        const Peers::Scope scope(Peers::Doing::EachByItself);  // peers hear of the purchase as a whole
        AddBought(player, unit);
        PayFor(player, *unit);
    }
    // The block above has ended the scope, so this message goes out after it, with the amounts
    // that were charged.
    Peers::Tell(Calls::PurchaseUnit{player.Name, unit, unit->Cost, unit->manpowerCost});
}
