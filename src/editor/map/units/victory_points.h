// Victory points of the map under edit: who owns them, what they are worth and who must hold them.
#pragma once

#include "base/symbol.h"

#include <QColor>

struct Player;
struct Tile;
class TileGO;

enum class TownRank { Normal, Secondary, Major };
TownRank RankOf(const Tile& tile);

// Whether events or goals name the town: they would lose it with its rank as a victory point.
bool IsNeeded(const Tile& town);

// Makes the hex a victory point of that rank for the nation. The same switch again takes the victory point
// away; one of another nation passes to this nation.
void SwitchVictoryPoint(TileGO& hex, TownRank rank, Player& nation);
// Whether that switch would take the victory point away.
bool TakesTownAway(const Tile& town, TownRank rank, const Player& nation);
// Removes the hex's units, name, owner and the author's values; the land stays.
void ResetHex(TileGO& hex);
// Marks a town that the nation's faction has to hold, or removes the mark. Without a nation a mark can only
// be removed: then it gives false for a town without one.
bool SwitchMustBeHeld(TileGO& hex, const Player* nation);
QColor ColourOfHolder(Symbol faction);  // the colour that marks towns which that faction must hold

void SetCityName(TileGO& hex, const QString& name);
void SetOriginalOwner(Tile& tile, const QString& country);  // of victory points only

void ForgetTown(const Tile& tile);
// Works out whose land each hex is. To be called after every change of terrain, owners or their countries.
void GenerateBorders();
