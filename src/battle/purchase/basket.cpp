/*
 * Fills a basket with units, works out its cost and buys it. Adding an offer puts a clone with its
 * own ID and owner into the basket. Buying first checks the cost of the whole, then asks about
 * each unit again, because limits and treaties may have changed since it was chosen. The Ask
 * functions change nothing and answer with a Refusal, which is empty when the step is allowed.
 */
#include "battle/purchase/basket.h"

#include "base/numbers.h"
#include "base/random.h"
#include "battle/purchase/purchase.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/figures.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_expenses.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

#include <cstring>

namespace {

// A MaxPurchaseTime below 1 means that the unit may be bought without limit. A customer who pays
// nothing has no limit either.
bool HasLimit(const Customer& customer, const Unit& unit) {
    return unit.MaxPurchaseTime >= 1 && !customer.paysNothing;
}

Refusal LimitOf(const Unit& unit) {
    return {"error-unit purchase limit reached", unit.MaxPurchaseTime};
}

// An ID that no other device of a room gives to a unit. The shared dice won't do: a unit chosen now may be
// bought a turn later, and meanwhile the other devices draw IDs from the same dice.
int32_t DrawLastingID() {
    // Zero is never given out: it starts the loop and is drawn again if it comes up. All the bytes
    // are random, so an ID may be negative.
    int32_t id = 0;
    while (id == 0 || Unit::IsIDTaken(id)) std::memcpy(&id, SecureBytes(sizeof id).constData(), sizeof id);
    return id;
}

// A basket may outlive the treaties by which its units are sold.
bool IsStillDelivered(const Customer& customer, const Unit& unit) {
    const std::vector<Symbol> producers = GetProducers(customer);
    return std::find(producers.begin(), producers.end(), unit.Country) != producers.end();
}

// Why the unit would stay behind when the basket is bought.
Refusal AskBuyUnit(const Customer& customer, const Unit& unit) {
    const Player& nation = customer.nation;
    if (!IsStillDelivered(customer, unit)) return {"refusal.no producer"};
    // This customer is made of the nation alone, without a basket, so that the units waiting to be
    // bought don't take up the core places themselves.
    if (unit.IsCoreUnit && !HasCorePlace({customer.nation})) return {"error-exceeding core unit limit"};
    return HasLimit(customer, unit) && nation.HasReachedMaxPurchaseLimit(unit) ? LimitOf(unit) : Refusal();
}

}  // namespace

// A unit paid with points adds nothing to the money, but its men count all the same.
BasketCost GetBasketCost(const Basket& basket) {
    BasketCost cost;
    for (const std::shared_ptr<Unit>& unit : basket) {
        AddTo(IsPaidWithPoints(*unit) ? cost.points : cost.money, unit->Cost);
        AddTo(cost.men, unit->manpowerCost);
    }
    return cost;
}

Refusal AskAddToBasket(const Customer& customer, const Basket& basket, const Unit& offer) {
    const int chosen = CountInBasket(&basket, offer.Name);
    if (offer.IsCommander && chosen > 0) return {"error-unit already in basket"};
    if (offer.IsCoreUnit && !HasCorePlace(customer)) return {"error-exceeding core unit limit"};
    // Units bought and units in the basket count together. With a limit of 3, two bought and one
    // chosen, 3 >= 3 refuses another.
    const bool isSoldOut = HasLimit(customer, offer) &&
                           CountBought(customer.nation, offer.Name) + chosen >= offer.MaxPurchaseTime;
    return isSoldOut ? LimitOf(offer) : Refusal();
}

// Returns null and leaves the basket as it was if the offer is refused. Otherwise the caller and
// the basket share the new unit.
std::shared_ptr<Unit> AddToBasket(const Customer& customer, Basket& basket, const Unit& offer) {
    Player& nation = customer.nation;
    if (AskAddToBasket(customer, basket, offer).isGiven()) return nullptr;
    const std::shared_ptr<Unit> unit = offer.Clone(false);
    unit->ID = DrawLastingID();
    unit->OwnerPlayer = &nation;
    if (unit->IsCommander) unit->IsWinterSpecialized = true;
    PrepareForDelivery(*unit);
    if (unit->IsPoliticalUnit) unit->Morale = Unit::MORALE_ELITE;
    unit->AsleepState = unit->MaxMP == 0 ? AsleepStates::SLEEP : AsleepStates::NONE;
    basket.push_back(unit);
    return unit;
}

// Works on a clone, so the unit already in the basket keeps its price. A progressive price is set
// anew from the basket as it stands before the duplicate joins. AddToBasket then clones once more
// and draws a new ID.
std::shared_ptr<Unit> DuplicateInBasket(const Customer& customer, Basket& basket, const Unit& unit) {
    const std::shared_ptr<Unit> next = unit.Clone(false);
    if (next->ProgressiveCost != 0) {
        next->IsDropable = false;  // the price is that of the paratroopers, not of their planes
        WorkOutFigures(*next);
        SetOfferPrice({customer.nation, &basket}, *next);
    }
    return AddToBasket(customer, basket, *next);
}

// An empty basket is refused even to a customer who pays nothing; the checks of money, men and
// points are skipped for that one.
Refusal AskBuyBasket(const Customer& customer, const Basket& basket) {
    if (basket.empty()) return {"refusal.empty basket"};
    if (customer.paysNothing) return {};
    const Player& nation = customer.nation;
    if (GetBasketCost(basket).money > nation.MoneyAmount) return {"error-purchase not enough money"};
    // Without the manpower rule the bound is so high that the test below doesn't refuse.
    const int64_t available = Rules::now().manpower ? ReadManpower(nation).available : INT64_MAX;
    int64_t men = 0;
    int64_t points = 0;
    // The sums are tested after each unit, so the first shortage met decides the answer, men
    // before points. With 5 points, units for 3 and 4 are refused at the second, as 7 > 5.
    for (const std::shared_ptr<Unit>& unit : basket) {
        men += unit->manpowerCost;
        if (men > available) return {"error-purchase not enough manpower"};
        if (IsPaidWithPoints(*unit)) points += unit->Cost;
        if (points > nation.HighCommandPoints) return {"error-purchase not enough hq points"};
    }
    return {};
}

// An empty result means either that all units were bought or that the basket as a whole was
// refused. In the second case the basket keeps its units, and AskBuyBasket tells the reason.
std::vector<Refusal> BuyBasket(const Customer& customer, Basket& basket) {
    if (AskBuyBasket(customer, basket).isGiven()) return {};
    std::vector<Refusal> leftOut;
    // The basket is emptied before the first purchase, so units that are left out don't return to
    // it.
    for (const std::shared_ptr<Unit>& unit : std::exchange(basket, {})) {
        // Asked right before the unit is handed over, so that the answer takes in what this loop
        // has already bought.
        if (const Refusal refusal = AskBuyUnit(customer, *unit); refusal.isGiven()) {
            leftOut.push_back(refusal);
        } else if (customer.paysNothing) {
            ReceiveUnit(customer.nation, unit);
        } else {
            PurchaseUnit(customer.nation, unit);
        }
    }
    KeepBooks();
    return leftOut;
}
