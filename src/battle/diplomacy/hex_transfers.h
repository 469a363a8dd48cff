// Towns change hands without a fight: given, asked for, or made part of the country for good.
#pragma once

#include "battle/diplomacy/diplomacy.h"

class TileGO;
struct Tile;

// Whether a nation can deal with a hex at all: with its own and those of its allies.
Terms AskToManage(const Tile& tile, const Player& player);

// To anybody who isn't an enemy.
Terms AskTransfer(const Tile& tile, const Player& receiver);
Terms TransferTile(TileGO& hex, Player& receiver);

// From an ally whom the computer plays; it becomes part of one's country.
Terms AskRequest(const Tile& tile, const Player& player);
Terms RequestTile(TileGO& hex, Player& player);

// Deletes what would make a nation give up for the loss of this town: its holder gives it away.
void CheckForCapitulationEvents(const Tile& tile);

// A town of one's own that belonged to another country.
Terms AskAnnexation(const Tile& tile, const Player& player);
Terms AnnexTile(TileGO& hex, Player& player);
