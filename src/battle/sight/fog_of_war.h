// The fog over the whole map and whose land is whose. `Tile::isVisible` is what the side sees whose turn it
// is, for rules; `TileGO::isInFogOfWar` is what the person at the screen sees.
#pragma once

void PlaceFogOfWarEverywhere();
void RemoveFogOfWarAroundVictoryPoints();
void ProcessFogOfWar(bool refreshTerrainOwnershipOnly);  // territory spreads, and shows what lies in it
void RemoveFogOfWarAroundUnits();
void RemovePlayerSavedFOW();  // after a load: shows again what the current player had seen this turn
