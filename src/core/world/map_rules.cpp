/*
 * Gives a new map its default rules and answers questions about its tiles and its date. The tile
 * questions either walk the whole table or, for the size of a region, follow the links from hex to
 * hex. The winter flag is derived from Date and has to be set again after the date changes.
 */
#include "base/log.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"

Map::Map(int32_t columns, int32_t rows) : SizeX(columns), SizeY(rows), TilesTable(columns, rows) {
    Date = ::Date(1939, 9, 1);
    GenerateDefaultWeatherTable();
    DamageToWinFaction = TilesToBombFaction = "Both";
    XPPerScenario = 5;
    XPperSecondaryVP = 3;
    BaseCoreUnitValue = 5;
    NumberOfNewCoreUnitPerRank = 2;
    OverlayOpacity = 1;
}

Tile* Map::FindTile(int32_t posX, int32_t posY) const {
    return TilesTable.contains(posX, posY) ? TilesTable.at(posX, posY).get() : nullptr;
}

// Counts the connected hexes of the tile's own type, itself included. The region list is also the
// queue of the search, so its final length is the result. The marks are shared between calls, so
// two searches must not overlap.
int32_t Map::GetFloodFillSize(const Tile& tile) const {
    static TileMarks marks;
    marks.begin(links.size());
    marks.mark(tile.index);
    std::vector<int32_t> region{tile.index};
    // Goes by index because push_back may move the list while it is being read.
    for (size_t next = 0; next < region.size(); ++next) {
        for (const int32_t neighbour : links.of(region[next])) {
            if (links.tile(neighbour).enumType == tile.enumType && marks.mark(neighbour)) {
                region.push_back(neighbour);
            }
        }
    }
    return static_cast<int32_t>(region.size());
}

OrderedMap<int16_t, int32_t> Map::GetWaterBodiesSize() const {
    OrderedMap<int16_t, int32_t> sizes;
    for (const std::shared_ptr<Tile>& tile : TilesTable) {
        if (tile->seaAreaIndex) ++sizes[*tile->seaAreaIndex];
    }
    return sizes;
}

bool Map::IsPlayerOnTheMap(const Player* player) const {
    if (!player) {
        Log::Warning("Player is null.");
        return false;
    }
    return std::any_of(TilesTable.begin(), TilesTable.end(), [player](const std::shared_ptr<Tile>& tile) {
        return tile->IsVictoryPoint && tile->OwnerName == player->Name;
    });
}

// Month and day become one number: 15 November is 1115 and 14 March is 314, both still winter. The
// span crosses the new year, hence the "or": 10 January gives 110 and passes, 1 April gives 401
// and fails.
bool Map::IsDateWinter(::Date date) {
    const int day = date.month() * 100 + date.day();
    return day >= 1115 || day <= 314;
}

void Map::SetIsWinterBasedOnCurrentDate() {
    IsWinter = IsDateWinter(Date);
}
