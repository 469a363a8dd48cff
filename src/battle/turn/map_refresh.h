// Keeps the map and the notifications in step with whose turn it is and who is whose friend.
#pragma once

#include "core/opening.h"

struct Player;

// At the start of a turn, or where a reopened game goes on with it
void ManageNotifications(Opening turn);  // marks the news that the current player reads
void DoMapFogOfWar(Opening turn);        // fog, territory and borders

void DiplomacyChanged(bool refreshBorders);
void TownsChanged();  // towns have come or gone: goals and the land around them follow
void ResetRadarSpottings();
void RedrawNation(const Player& player);  // the nation has become another country, with other colours
