// What a new turn brings the nation whose turn it is.
#pragma once

#include "core/opening.h"

struct Player;

void ManageMoneyAndDestroyedTiles(Opening turn);  // points, manpower, money; ruins are cleared
void ReceiveNewTurn(Player& player);              // points less what policies cost, manpower, income
void RepairDestroyedTiles(const Player& player);  // those that the player holds
void ProcessPlayerResearch(Player& player);
void ProcessTruces();  // of all nations, once a round
