// What the change of turns does to units in the field and in reserve.
#pragma once

void SpendFuelOfParkedPlanes();           // of the player whose turn ends
void ManageAutoResupply(bool endOfTurn);  // at its end units heal too
void RefreshUnitsOfNewPlayer();           // production, their own turn, ice, foreign land
void SufferBadWeather();
