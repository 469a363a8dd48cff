// Victory points of the map under edit: whose they are, what they are worth and who must hold them.
#pragma once

#include "base/symbol.h"

#include <QColor>

struct Player;
struct Tile;
class TileGO;

enum class TownRank { Normal, Secondary, Major };
TownRank RankOf(const Tile& tile);

// Whether events or goals name the town: they forget it when it is no victory point any more.
bool IsNeeded(const Tile& town);

// Makes the hex a victory point of that rank for the nation. Once more takes it away again; another nation's
// passes to this one.
void SwitchVictoryPoint(TileGO& hex, TownRank rank, Player& nation);
bool TakesTownAway(const Tile& town, TownRank rank, const Player& nation);  // that switch
// Units, name, owner and what the author wrote of its worth are gone; the land stays.
void ResetHex(TileGO& hex);
// Towns that a faction has to hold. Without a nation only the mark can go: false.
bool SwitchMustBeHeld(TileGO& hex, const Player* nation);
QColor ColourOfHolder(Symbol faction);  // in which such a town is marked

void SetCityName(TileGO& hex, const QString& name);
void SetOriginalOwner(Tile& tile, const QString& country);  // of victory points only

void ForgetTown(const Tile& tile);
// Whose land is whose. After every change of terrain, of owners, of their countries.
void GenerateBorders();
