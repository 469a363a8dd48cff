// What a nation can buy now and at which price. The store and the upgrade of units ask here; computer
// players have a market of their own. Looking changes nothing: offers are copies, aside from the game.
#pragma once

#include "battle/purchase/customer.h"

// The countries whose units the customer can buy, in the order of the game's players, its own first.
std::vector<Symbol> GetProducers(const Customer& customer);

// All units of one family ("FilterTank") that this country sells: commanders last, the cheapest first. Each
// is ready to be bought: priced, with its manpower and its time of production. In an upgrade the unit's own
// class is always among them.
std::vector<std::shared_ptr<Unit>> FindOffers(const Customer& customer, Symbol family, Symbol producer);

bool HasProductionDate(const Unit& unit);  // else the unit is sold from the start of this year
