// How hexes take their properties from the catalogues of terrain, and how the sea takes the shape of its
// coast.
#pragma once

#include "base/symbol_pair.h"

#include <memory>
#include <unordered_map>
#include <vector>

struct Map;
struct Tile;

// The kinds of terrain by name and season, shipped ones first, as the catalogues hold them at its creation.
// Make one for a pass over many hexes.
class TileCatalogue {
  public:
    enum Precedence { EarlierMod, LaterMod };  // whose kind counts when two mods add one of the same name
    explicit TileCatalogue(Precedence precedence = EarlierMod);

    const Tile* find(Symbol name, Symbol season) const;
    const Tile& originalOf(const Tile& tile) const;  // the hex itself when no catalogue knows it

  private:
    std::unordered_map<SymbolPair, std::shared_ptr<Tile>, SymbolPairHash> kinds_;
};

namespace Utils {

// The catalogue's own records: the shipped ones, then those of the active mods.
std::vector<std::shared_ptr<Tile>> GetAllTiles();
const Tile& GetOriginalTile(const Tile& tile);  // for a single hex; see TileCatalogue

// `nonDestructive` keeps the income and manpower that the map editor set.
void UpdateTileProperties(Tile& target, const Tile& source, bool nonDestructive);
void UpdateTilesData(Map& map, bool nonDestructive);  // the whole map, with the winter's ice
void RenameDesertKind(Tile& tile);                    // older scenarios name the desert's terrain apart

// The shape of a sea hex with land on these sides: the sum of 1 north, 2 south, 4 north-west, 8 north-east,
// 16 south-west and 32 south-east.
Symbol CoastWith(uint8_t landSides);
// Gives a sea hex that shape and the season of its land, and returns its kind: "Sea" also for an open victory
// point, which keeps its name; none when the hex takes no coast.
Symbol SetAutoCoasts(Tile& tile);

}  // namespace Utils
