/*
 * Draws the borders between nations and finds the colour of a country from its counter.
 * DrawBordersOnMap() starts afresh each time: it clears the hexes it marked before, then gives
 * those on the frontier a line and remembers them for the next call. The political map is
 * refreshed afterwards, even when no borders are shown.
 */
#include "board/board.h"
#include "board/country_colour.h"
#include "board/sprites.h"
#include "core/content/mod_pictures.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"

#include <unordered_map>

QColor CountryColour(Symbol country, const QColor& otherwise) {
    // The country's very own counter: "Free Poland" is another country than "Poland".
    const Sprite modded = ModContent::moddedUnitsGraphics.find(country.text() + " Counter full square");
    // The packaged picture is only a fallback for a missing modded one.
    const QString packaged = "Units/" + country.text() + "/Counter full square";
    return Utils::MiddleOf(modded ? modded : Assets::FindSprite(packaged), otherwise);
}

namespace {

// The sides behind which another nation's land lies, as bits.
uint8_t ForeignSides(const Tile& tile, const Map& map) {
    const auto isForeign = [&](const Tile* other) {
        return other && other->terrainOwner && other->terrainOwner != tile.terrainOwner;
    };
    // Foreign land behind sides 0 and 3 gives 1 + 8 = 9. The map's edge and land without an owner
    // leave their bits clear.
    uint8_t sides = 0;
    for (unsigned side = 0; side < std::size(BorderLine::kCorners); ++side) {
        if (isForeign(Utils::FindNeighbour(map, tile.PosX, tile.PosY, int(side))))
            sides |= uint8_t(1u << side);
    }
    return sides;
}

}  // namespace

void Board::DrawBordersOnMap() {
    std::unordered_map<const Player*, QColor> colors;
    const bool showBorders = needsBorders || PlayerSettings::Instance().ShowBorders;
    for (TileGO* hex : std::exchange(borderHexes_, {})) hex->RemoveBorder();
    for (const Tile* tile : showBorders ? map_.territory.Frontier(map_) : std::vector<Tile*>()) {
        TileGO& hex = hexes_[size_t(tile->index)];
        BorderLine& line = hex.GetOrCreateBorder();
        const Player* owner = tile->terrainOwner;
        const auto [color, isNew] = colors.try_emplace(owner);
        // Looked up once per owner and reused for its other hexes. Frontier() must give owned
        // tiles only, as `owner` is dereferenced.
        if (isNew) color->second = CountryColour(owner->Country);
        line.color = color->second;
        line.sides = ForeignSides(*tile, map_);
        borderHexes_.push_back(&hex);
    }
    RefreshPoliticalMap(false);
}
