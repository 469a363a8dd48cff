// What all decisions of diplomacy have in common.
#pragma once

#include "battle/diplomacy/diplomacy.h"

#include <memory>

// The game's nations as they are now: events of a new war or alliance may change the list.
std::vector<std::shared_ptr<Player>> NationsNow();

Terms AtPrice(const Player& payer, int32_t price, const char* refusal);  // a refusal names the price
void Pay(Player& payer, Player& receiver, int32_t amount);
void ShowNewRelations(bool refreshBorders);  // on the map and in the readouts
// Changes the player's faction, and tells people which wars begin and end by that.
void ChangeFactionWithNews(Player& player, Symbol faction, bool takesOverWars = true);

// The faction of a nation that declares war: a neutral one takes a side. SideAgainst gives the side that a
// neutral nation takes against `attackers`, as its ideology bids; empty when that names none.
Symbol SideAfterWar(const Player& attacker, const Player& attacked);
Symbol SideAgainst(Symbol attackers, const Player& neutral);
