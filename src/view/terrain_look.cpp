/*
 * Gives a hex one flat colour for the distant view and sorts hexes into water and countryside.
 * DistantColour settles water, rivers and settled types first and leaves the rest to ColourOf,
 * which searches the table by name, then by type, then for "Plain", and picks the season's column.
 */
#include "view/terrain_look.h"

#include "core/world/tile.h"

#include <QHash>
#include <QSet>

namespace TerrainLook {
namespace {

struct Look {
    QRgb summer, winter, desert;
};

// By the tile's name where that decides, else by its type.
const QHash<Symbol, Look>& Looks() {
    static const QHash<Symbol, Look> looks = {
        {"Plain", {0xffc2c190, 0xffe3e6e6, 0xffddc58f}},
        {"ThickForest", {0xff56703f, 0xff9aa5a1, 0xff8f8c50}},
        {"ThinForest", {0xff94a068, 0xffc2c9c6, 0xffb8aa6d}},
        {"Bocage", {0xffaab06c, 0xffd3d9d7, 0xffc4b57b}},
        {"HillForest", {0xff6f7a4c, 0xffa9b1ae, 0xff9d9155}},
        {"Jungle", {0xff3f6337, 0xff8fa08e, 0xff6f7d44}},
        {"Hill jungle", {0xff5a7145, 0xff95a393, 0xff7c814a}},
        {"Hill", {0xffb9ab7b, 0xffd2d5d4, 0xffcbaa73}},
        {"Mountain", {0xff9c8f78, 0xffd9dcde, 0xffb48c5e}},
        {"Marsh", {0xff96a583, 0xffc5d0d0, 0xffa19f71}},
        {"Beach", {0xffdccfa2, 0xffe4e2da, 0xffe8d5a5}},
        {"Sea", {0xff456a80, 0xff456a80, 0xff456a80}},
        {"City", {0xffa08468, 0xffb5afa6, 0xffc2a878}},
    };
    return looks;
}

QRgb ColourOf(const Tile& tile) {
    const auto& looks = Looks();
    auto look = looks.constFind(tile.Name);
    if (look == looks.constEnd()) look = looks.constFind(tile.Type);
    // "Plain" must stay in the table: the line below dereferences the result without another
    // check.
    if (look == looks.constEnd()) look = looks.constFind("Plain");
    return tile.Season == "Winter" ? look->winter : tile.Season == "Desert" ? look->desert : look->summer;
}

}  // namespace

bool IsWater(const Tile& tile) {
    return tile.Type == "Sea";
}

bool IsCountryside(const Tile& tile) {
    // Goes by the name alone, unlike IsWater: a tile of a listed type but with another name
    // doesn't count as countryside.
    static const QSet<Symbol> names = {"Plain",  "Hill",        "Mountain", "Marsh",
                                       "Beach",  "ThickForest", "Bocage",   "ThinForest",
                                       "Jungle", "Hill jungle", "Dunes",    "HillForest"};
    return names.contains(tile.Name);
}

QRgb DistantColour(const Tile& tile) {
    if (IsWater(tile)) return tile.isFrozen ? 0xffc9d9e1 : 0xff456a80;
    if (tile.Type == "River") return tile.Season == "Winter" ? 0xff9db4bf : 0xff86a08f;
    static const Symbol settled[] = {"Factory", "Refinery", "Airport", "Harbour"};
    for (Symbol type : settled) {
        if (tile.Type == type) {
            Tile city;
            city.Name = city.Type = "City";
            city.Season = tile.Season;
            return ColourOf(city);
        }
    }
    return ColourOf(tile);
}

}  // namespace TerrainLook
