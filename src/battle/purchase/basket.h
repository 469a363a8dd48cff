// Units that a nation has chosen in the store, and their purchase.
#pragma once

#include "battle/purchase/offers.h"
#include "core/refusal.h"

struct BasketCost {
    int32_t money = 0;
    int32_t points = 0;  // of the headquarters, for commanders
    int32_t men = 0;
};
BasketCost GetBasketCost(const Basket& basket);

Refusal AskAddToBasket(const Customer& customer, const Basket& basket, const Unit& offer);
// A copy of the offer goes in, trained, fuelled and loaded as it will be delivered. None: refused.
std::shared_ptr<Unit> AddToBasket(const Customer& customer, Basket& basket, const Unit& offer);
// Another one of a unit that lies in the basket, at the price of the next.
std::shared_ptr<Unit> DuplicateInBasket(const Customer& customer, Basket& basket, const Unit& unit);

Refusal AskBuyBasket(const Customer& customer, const Basket& basket);
// Buys nothing if the nation can't pay for all, and leaves the basket as it is. Else the basket is empty
// afterwards; units over a limit, or no longer sold to the nation, aren't bought: their reasons are returned.
std::vector<Refusal> BuyBasket(const Customer& customer, Basket& basket);
