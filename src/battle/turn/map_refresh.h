// Keeps the map and the notifications in step with whose turn it is and who is whose friend.
#pragma once

#include "core/opening.h"

struct Player;

// At the start of a turn, or where a reopened game goes on with it
void ManageNotifications(Opening turn);  // the strip of the current player
void DoMapFogOfWar(Opening turn);        // fog, territory and borders

void DiplomacyChanged(bool refreshBorders);
void TownsChanged();  // some have come or gone: goals and the land around follow
void ResetRadarSpottings();
void RedrawNation(const Player& player);  // in the colours of the country that it is now
