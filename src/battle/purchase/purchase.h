// Units that a nation gets, and what it pays for them.
#pragma once

#include <memory>

struct Player;
struct Unit;

void PurchaseUnit(Player& player, const std::shared_ptr<Unit>& unit);
void ReceiveUnit(Player& player, const std::shared_ptr<Unit>& unit);  // as bought, but for nothing

// A nation hears who buys a unit that it makes. None when that is the buyer's own, or its country doesn't
// play.
Player* TellProducer(const Unit& unit, const Player& buyer);
