/*
 * Works out what a unit costs one particular buyer. RefreshOffer writes the time of production,
 * price and manpower into the unit itself. SetOfferPrice sums the price in steps: the unit's own
 * cost, veterancy, surcharge, winter training and last the rise for copies. The order counts, as
 * the surcharge is a share of what was summed before it.
 */
#include "battle/purchase/customer.h"

#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_expenses.h"
#include "core/world/database.h"
#include "core/world/map.h"

int32_t GetImportSurcharge(const Player& nation, const Unit& unit, int32_t price) {
    const bool isImport = unit.Country != nation.Country && !IsPaidWithPoints(unit) &&
                          !nation.HasPolicy(Policies::Type::ImportFocus);
    return isImport ? RoundHalfEven<int32_t>(float(price) * Player::UNIT_LEND_LEASE_COST_MODIFIER) : 0;
}

void SetOfferPrice(const Customer& customer, Unit& unit) {
    const Player& nation = customer.nation;
    unit.CalculateAndSetUnitPrice();
    int64_t price = unit.Cost;
    if (unit.IsEliteUnit && !customer.toUpgrade) price += unit.GetVeterancyOptionCost();
    // An upgrade within the same class isn't an import, even if another country makes the unit.
    if (!customer.toUpgrade || unit.Name != customer.toUpgrade->Name) {
        price += GetImportSurcharge(nation, unit, Saturate<int32_t>(price));
    }
    const bool knowsWinter = nation.Country == Countries::SovietUnion || nation.Country == Countries::Finland;
    if (unit.IsWinterSpecialized && !knowsWinter) price += Database::winterCost;
    // With a ProgressiveCost of 10, two bought and one in the basket, the next costs 30 more. The
    // sum runs in 64 bits and is narrowed at the end.
    const int64_t copies = CountBought(nation, unit.Name) + CountInBasket(customer.basket, unit.Name);
    unit.Cost = Saturate<int32_t>(price + copies * unit.ProgressiveCost);
}

void RefreshOffer(const Customer& customer, Unit& unit) {
    unit.TurnToProduce = customer.paysNothing ? unit.GetUsualProductionTime() : unit.GetProductionTime();
    SetOfferPrice(customer, unit);
    unit.CalculateAndSetManpowerCost();
}

bool HasCorePlace(const Customer& customer) {
    if (customer.paysNothing || !GameData::Instance().map->IsCampaign) return true;
    int taken = customer.nation.CountCurrCoreUnits();
    for (const auto& chosen : customer.basket ? *customer.basket : Basket()) taken += chosen->IsCoreUnit;
    // A core unit gives up its own place when replaced: with 10 places, all taken, 9 < 10 still
    // lets it be upgraded.
    if (customer.toUpgrade) taken -= customer.toUpgrade->IsCoreUnit;
    return taken < Utils::GetMaxCoreUnitsNumber(customer.nation);
}

int CountInBasket(const Basket* basket, Symbol unitName) {
    if (!basket) return 0;
    return int(std::count_if(basket->begin(), basket->end(),
                             [&](const auto& chosen) { return chosen->Name == unitName; }));
}

int CountBought(const Player& nation, Symbol unitName) {
    const int32_t* bought = nation.PurchasedUnits.find(unitName);
    return bought ? *bought : 0;
}
