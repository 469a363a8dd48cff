// What the change of turns does to units in the field and in reserve.
#pragma once

struct Unit;

void SpendFuelOfParkedPlanes();           // of the player whose turn ends
void ManageAutoResupply(bool endOfTurn);  // at its end units heal too
void RefreshUnitsOfNewPlayer();           // units may act again; some must leave the map, as when ice melts
void SufferBadWeather();
void CheckPlaneFuel();  // planes that ran dry in the field may limp home

void ReturnToReserve(Unit& unit, const char* reason);  // for two turns; the log tells why
