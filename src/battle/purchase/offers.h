// What a nation can buy now and at which price. The store, the upgrade of units and the computer player ask
// here. Looking changes nothing: offers are copies, aside from the game.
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
    // Whoever writes a scenario takes what it likes: any country's units, without limits and at no cost.
    bool paysNothing = false;
};

// The countries whose units it can buy, in the order of the game's players, its own first.
std::vector<Symbol> GetProducers(const Customer& customer);

// All of one family ("FilterTank") that this country sells: commanders last, the cheapest first. Each is
// ready to be bought: priced, with its manpower and its time of production. In an upgrade the unit's own
// class is always among them.
std::vector<std::shared_ptr<Unit>> FindOffers(const Customer& customer, Symbol family, Symbol producer);

// Sets the cost that the customer pays: money, or headquarters points for commanders while policies hold.
void SetOfferPrice(const Customer& customer, Unit& unit);
void RefreshOffer(const Customer& customer, Unit& unit);  // likewise manpower and time of production
bool IsPaidWithPoints(const Unit& unit);
// The part of a price that a nation pays on top for another country's unit.
int32_t GetImportSurcharge(const Player& nation, const Unit& unit, int32_t price);

int CountInBasket(const Basket* basket, Symbol unitName);
int CountBought(const Player& nation, Symbol unitName);
bool HasProductionDate(const Unit& unit);  // else it is sold from the start of this year
