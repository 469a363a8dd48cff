// What all decisions of diplomacy have in common.
#pragma once

#include "battle/diplomacy/diplomacy.h"

#include <memory>

// The game's nations as they are now: events of a new war or alliance may change the list.
std::vector<std::shared_ptr<Player>> NationsNow();

QString Text(const char* key);
Terms AtPrice(const Player& payer, int32_t price, const char* refusal);  // which names the price
void Pay(Player& payer, Player& receiver, int32_t amount);
void ShowNewRelations(bool refreshBorders);  // on the map and in the readouts
