// Towns change hands without a fight: given, asked for, or made part of the country for good.
#pragma once

#include "battle/diplomacy/diplomacy.h"

class TileGO;
struct Tile;

// Whether a nation can deal with a hex at all: with its own and those of its allies.
Terms AskToManage(const Tile& tile, const Player& player);

// A hex can be given to any nation that isn't an enemy.
Terms AskTransfer(const Tile& tile, const Player& receiver);
Terms TransferTile(TileGO& hex, Player& receiver);

// A hex can be bought from an ally whom the computer plays; it becomes part of the buyer's country.
Terms AskRequest(const Tile& tile, const Player& player);
Terms RequestTile(TileGO& hex, Player& player);

// Deletes the actions of events that would make the town's owner capitulate for its loss: the owner gives the
// town away willingly.
void CheckForCapitulationEvents(const Tile& tile);

// A nation can annex a town that it holds and that belonged to another country.
Terms AskAnnexation(const Tile& tile, const Player& player);
Terms AnnexTile(TileGO& hex, Player& player);
