#include "view/terrain_look.h"

#include "core/world/tile.h"

#include <QHash>

namespace TerrainLook {
namespace {

struct Colours {
    QRgb ground, distant;
};
struct Look {
    Colours summer, winter, desert;
};

// By the tile's name where that decides, else by its type.
const QHash<Symbol, Look>& Looks() {
    static const QHash<Symbol, Look> looks = {
        {"Plain", {{0xffc8c79a, 0xffc2c190}, {0xffe6e9e9, 0xffe3e6e6}, {0xffe2cb96, 0xffddc58f}}},
        {"ThickForest", {{0xffa3ab78, 0xff56703f}, {0xffc9d0cd, 0xff9aa5a1}, {0xffc4b77c, 0xff8f8c50}}},
        {"ThinForest", {{0xffb5ba88, 0xff94a068}, {0xffd9dedc, 0xffc2c9c6}, {0xffd4c18a, 0xffb8aa6d}}},
        {"Bocage", {{0xffb5ba7e, 0xffaab06c}, {0xffe0e5e4, 0xffd3d9d7}, {0xffd4c18a, 0xffc4b57b}}},
        {"HillForest", {{0xffadab7c, 0xff6f7a4c}, {0xffcdd2d0, 0xffa9b1ae}, {0xffcbb47b, 0xff9d9155}}},
        {"Jungle", {{0xff86985f, 0xff3f6337}, {0xffb5c0b4, 0xff8fa08e}, {0xffa5a56a, 0xff6f7d44}}},
        {"Hill jungle", {{0xff949a66, 0xff5a7145}, {0xffb5c0b4, 0xff95a393}, {0xffaaa56b, 0xff7c814a}}},
        {"Hill", {{0xffc6ba8c, 0xffb9ab7b}, {0xffdcdfde, 0xffd2d5d4}, {0xffd8bb84, 0xffcbaa73}}},
        {"Mountain", {{0xffb5a88e, 0xff9c8f78}, {0xffd5d7d8, 0xffd9dcde}, {0xffcfa878, 0xffb48c5e}}},
        {"Marsh", {{0xffb0b98f, 0xff96a583}, {0xffd3dcda, 0xffc5d0d0}, {0xffb9b483, 0xffa19f71}}},
        {"Beach", {{0xffdccfa2, 0xffdccfa2}, {0xffe4e2da, 0xffe4e2da}, {0xffe8d5a5, 0xffe8d5a5}}},
        {"Sea", {{0xffc8c79a, 0xff456a80}, {0xffe6e9e9, 0xff456a80}, {0xffe2cb96, 0xff456a80}}},
        {"City", {{0xffc4bb93, 0xffa08468}, {0xffdfe1e0, 0xffb5afa6}, {0xffdcc492, 0xffc2a878}}},
    };
    return looks;
}

const Colours& ColoursOf(const Tile& tile) {
    const auto& looks = Looks();
    auto look = looks.constFind(tile.Name);
    if (look == looks.constEnd()) look = looks.constFind(tile.Type);
    if (look == looks.constEnd()) look = looks.constFind("Plain");
    return tile.Season == "Winter" ? look->winter : tile.Season == "Desert" ? look->desert : look->summer;
}

}  // namespace

bool IsWater(const Tile& tile) {
    return tile.Type == "Sea";
}

QRgb GroundColour(const Tile& tile) {
    return ColoursOf(tile).ground;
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
            return ColoursOf(city).distant;
        }
    }
    return ColoursOf(tile).distant;
}

}  // namespace TerrainLook
