// Units that a nation gets, and what it pays for them.
#pragma once

#include "base/symbol.h"

#include <memory>

struct Player;
struct Unit;

std::shared_ptr<Unit> RaiseUnit(Player& nation, const Unit& unitClass);  // a green unit for its reserve
void PrepareForDelivery(Unit& unit);  // trains it, makes it whole, fuels and loads it

void PurchaseUnit(Player& player, const std::shared_ptr<Unit>& unit);
void ReceiveUnit(Player& player, const std::shared_ptr<Unit>& unit);  // as bought, but for nothing

// Of some classes a nation may buy only so many.
void CountPurchase(Player& nation, Symbol unitClass);
void UncountPurchase(Player& nation, Symbol unitClass);  // the nation may buy another

// Tells the nation that makes the unit who buys it. Returns the nation that makes it; none when that is the
// buyer itself, or doesn't play.
Player* TellProducer(const Unit& unit, const Player& buyer);
