#include "board/board.h"
#include "board/country_colour.h"
#include "board/sprites.h"
#include "core/content/mod_pictures.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "ports/map_looks.h"

#include <bit>
#include <unordered_map>

QColor CountryColour(Symbol country) {
    for (const Sprite& modded : ModContent::moddedUnitsGraphics) {
        if (modded.name.contains(country.text()) && modded.name.contains("Counter full square")) {
            return Utils::MiddleOf(modded, Qt::white);
        }
    }
    const QString packaged = "Units/" + country.text() + "/Counter full square";
    return Utils::MiddleOf(Assets::FindSprite(packaged), Qt::white);
}

namespace {

constexpr unsigned kSides = 6;
constexpr unsigned kAllSides = (1u << kSides) - 1;
// The outline inside a hex, clockwise from the north-west corner: side k runs from corner k to the next.
constexpr QPointF kCorners[kSides] = {{-1.33, 2.31}, {1.33, 2.31},   {2.65, 0},
                                      {1.33, -2.31}, {-1.33, -2.31}, {-2.65, 0}};

// The sides behind which another nation's land lies, as bits.
unsigned ForeignSides(const Tile& tile, const Map& map) {
    const auto isForeign = [&](const Tile* other) {
        return other && other->terrainOwner && other->terrainOwner != tile.terrainOwner;
    };
    unsigned sides = 0;
    for (unsigned side = 0; side < kSides; ++side) {
        if (isForeign(Utils::FindNeighbour(map, tile.PosX, tile.PosY, int(side)))) sides |= 1u << side;
    }
    return sides;
}

// Sides that follow each other make one line; what has gaps between makes none.
void TraceSides(unsigned sides, BorderLine& line) {
    const auto length = unsigned(std::popcount(sides));
    line.loop = sides == kAllSides;
    line.isShown = line.loop;
    if (line.loop) {
        std::copy(std::begin(kCorners), std::end(kCorners), line.points.begin());
        return;
    }
    const auto has = [sides](unsigned side) { return (sides >> (side % kSides) & 1) != 0; };
    for (unsigned first = 0; first < kSides; ++first) {
        unsigned run = 0;
        while (has(first + run)) ++run;
        if (run != length || has(first + kSides - 1)) continue;
        for (unsigned point = 0; point < kSides; ++point) {
            line.points[point] = kCorners[(first + std::min(point, length)) % kSides];
        }
        line.isShown = true;
    }
}

}  // namespace

void Board::DrawBordersOnMap() {
    std::unordered_map<const Player*, QColor> colors;
    const bool showBorders = PlayerSettings::Instance().ShowBorders;
    for (TileGO* hex : std::exchange(borderHexes_, {})) hex->RemoveBorder();
    for (const Tile* tile : showBorders ? map_.territory.Frontier(map_) : std::vector<Tile*>()) {
        TileGO& hex = hexes_[size_t(tile->index)];
        BorderLine& line = hex.GetOrCreateBorder();
        const Player* owner = tile->terrainOwner;
        const auto [color, isNew] = colors.try_emplace(owner);
        if (isNew) color->second = CountryColour(owner->Country);
        line.color = color->second;
        TraceSides(ForeignSides(*tile, map_), line);
        borderHexes_.push_back(&hex);
    }
    RefreshPoliticalMap(false);
    MapLooks::RefreshSupplyMap(Session::now().currPlayer);
}
