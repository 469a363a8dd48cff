// Keeps the map and the notifications in step with whose turn it is and who is whose friend.
#pragma once

void ManageNotifications();  // the strip of the current player
void DoMapFogOfWar();        // fog, territory and borders, at the start of a turn
void DiplomacyChanged(bool refreshBorders);
void ResetRadarSpottings();
