// Who buys units, and what he pays for one.
#pragma once

#include "base/symbol.h"

#include <cstdint>
#include <memory>
#include <vector>

struct Player;
struct Unit;

using Basket = std::vector<std::shared_ptr<Unit>>;  // chosen, not yet paid; basket.h fills and buys it

// Who buys, and what counts in prices besides the unit itself.
struct Customer {
    Customer(Player& buyer, const Basket* chosen = nullptr, const Unit* replaced = nullptr)
        : nation(buyer), basket(chosen), toUpgrade(replaced) {}

    Player& nation;
    const Basket* basket;
    const Unit* toUpgrade;  // the unit that the offer would replace; none when new ones are bought
    // The author of a scenario takes any country's units, without limits and at no cost.
    bool paysNothing = false;
};

// Sets the cost that the customer pays: money, or headquarters points for commanders while the rule of
// policies is on.
void SetOfferPrice(const Customer& customer, Unit& unit);
void RefreshOffer(const Customer& customer, Unit& unit);  // likewise manpower and time of production
// The part of a price that a nation pays on top for another country's unit.
int32_t GetImportSurcharge(const Player& nation, const Unit& unit, int32_t price);

// Whether there is room for one more of a campaign's core units, besides those in the basket.
bool HasCorePlace(const Customer& customer);

int CountInBasket(const Basket* basket, Symbol unitName);
int CountBought(const Player& nation, Symbol unitName);
