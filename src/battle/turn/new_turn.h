// What a new turn brings the nation whose turn it is.
#pragma once

#include "base/date.h"
#include "core/opening.h"

struct Player;
struct Unit;

void ManageMoneyAndDestroyedTiles(Opening turn);  // points, manpower, money; ruins are cleared
void ProcessPlayerResearch(Player& player);
float GetResearchRate(const Player* player, const Unit* unit);  // of the whole, a turn
float GetResearchRate(const Player* player, const Unit* unit, Date date);
void ProcessTruces();  // of all nations, once a round
