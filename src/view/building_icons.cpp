/*
 * Turns a tile's state into the name of a picture and looks that up among the assets. A bridge
 * takes precedence over whatever else stands on the tile.
 */
#include "view/building_icons.h"

#include "core/world/tile.h"

namespace {

QString NameOf(const Tile& tile) {
    if (tile.Bridge) return tile.IsBridgeDestroyed ? "Bridge destroyed" : "Bridge";
    if (tile.enumType == TileTypes::CITY) return tile.Name.text();
    const bool isSmall = tile.Name.text().contains("small", Qt::CaseInsensitive);
    const QString kind = tile.enumType != TileTypes::HARBOUR ? tile.Type.text()
                         : isSmall                           ? "Small Harbour"
                                                             : "Big Harbour";
    return tile.NumberOfTurnsAtLowProd > 0 ? kind + " destroyed" : kind;
}

}  // namespace

bool HasBuildingIcon(const Tile& tile) {
    // Relies on the order of TileTypes: whatever lies between CITY and REFINERY counts as a town.
    const bool isTown = tile.enumType >= TileTypes::CITY && tile.enumType <= TileTypes::REFINERY;
    return tile.Bridge || (tile.IsVictoryPoint && isTown);
}

Sprite GetBuildingIcon(const Tile& tile) {
    const Sprite own = Assets::FindSprite("UI/Buildings/" + NameOf(tile));
    // Only cities fall back to a common picture.
    return own || tile.enumType != TileTypes::CITY ? own : Assets::FindSprite("UI/Buildings/City");
}
