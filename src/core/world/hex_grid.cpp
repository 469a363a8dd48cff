#include "core/world/hex_grid.h"

#include "core/persistence/game_data.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"

#include <algorithm>
#include <cstdlib>

namespace {

Map& currentMap() {
    return *GameData::Instance().map;
}

void FindNeighbours(Map& map, int x, int y) {
    Tile& tile = *map.TilesTable.at(x, y);
    tile.PosX = static_cast<int16_t>(x);
    tile.PosY = static_cast<int16_t>(y);
    tile.index = x * map.SizeY + y;
    tile.neighbours.clear();
    for (const int side : {0, 3, 5, 1, 4, 2}) {
        if (Tile* neighbour = Utils::FindNeighbour(map, x, y, side)) tile.neighbours.push_back(neighbour);
    }
    tile.amountOfNeighbours = tile.neighbours.size();
}

bool JoinsArea(const Tile& tile, Utils::FloodFillTypes type) {
    const TileTypes kind = tile.enumType;
    const bool isWater = kind == TileTypes::SEA || kind == TileTypes::HARBOUR;
    switch (type) {
        case Utils::FloodFillTypes::LAND:
            return kind != TileTypes::SEA || tile.Bridge;
        case Utils::FloodFillTypes::SEA:
            return isWater;
        case Utils::FloodFillTypes::RIVER:
            return isWater || kind == TileTypes::RIVER || kind == TileTypes::CITY || tile.Bridge;
    }
    return false;
}

std::optional<int16_t>& AreaOf(Tile& tile, Utils::FloodFillTypes type) {
    if (type == Utils::FloodFillTypes::LAND) return tile.landAreaIndex;
    return type == Utils::FloodFillTypes::SEA ? tile.seaAreaIndex : tile.riverAreaIndex;
}

}  // namespace

void HexLinks::add(Tile& tile) {
    Row row;
    for (const Tile* neighbour : tile.neighbours) {
        row.neighbours[static_cast<size_t>(row.count++)] = neighbour->index;
    }
    rows_.push_back(row);
    tiles_.push_back(&tile);
}

namespace Utils {

Tile* FindNeighbour(const Map& map, int32_t posX, int32_t posY, int side) {
    QPoint place = HexLayout::Neighbour(posX, posY, side);
    if (map.CircularMap) {
        // Across the seam the column to the east is an even one, whatever the last column is.
        if (place.x() == map.SizeX) place.setY(posY - (side == 2 ? 1 : 0));
        place.setX((place.x() + map.SizeX) % map.SizeX);
    }
    return map.FindTile(place.x(), place.y());
}

void GetAllTilesNeighbours(Map& map) {
    for (int x = 0; x < map.SizeX; ++x) {
        for (int y = 0; y < map.SizeY; ++y) FindNeighbours(map, x, y);
    }
    map.links.clear();
    map.territory = {};
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) map.links.add(*tile);
}

int32_t GetAxialDistance(Axial a, Axial b) {
    return (std::abs(a.q + a.r - b.q - b.r) + std::abs(a.q - b.q) + std::abs(a.r - b.r)) / 2;
}

int32_t GetHeuristicDistance(const Map& map, const Tile& a, const Tile& b) {
    const Axial from = ConvertToAxial(a.PosX, a.PosY);
    const Axial to = ConvertToAxial(b.PosX, b.PosY);
    const int32_t direct = GetAxialDistance(from, to);
    if (!map.CircularMap) return direct;
    const int32_t width = map.SizeX, half = width / 2;
    return std::min({direct, GetAxialDistance(from, {to.q - width, to.r + half}),
                     GetAxialDistance(from, {to.q + width, to.r - half})});
}

int32_t GetHeuristicDistance(const Tile& a, const Tile& b) {
    return GetHeuristicDistance(currentMap(), a, b);
}

bool IsTileInsideRadiusSimplified(const Tile& center, const Tile& checked, int32_t radius) {
    return GetHeuristicDistance(center, checked) <= radius;
}

bool IsCrossingMapSeam(const Map& map, const Tile& from, const Tile& to) {
    return map.CircularMap && std::abs(from.PosX - to.PosX) > 1;
}

void GetAllTilesInRadiusAround(const Map& map, Tile& center, int32_t radius, std::vector<Tile*>& tiles) {
    static TileMarks marks;
    static std::vector<int32_t> found;
    const HexLinks& links = map.links;
    marks.begin(links.size());
    marks.mark(center.index);
    found.assign(1, center.index);
    size_t next = 0;
    for (int32_t depth = 0; depth < radius && next < found.size(); ++depth) {
        for (const size_t ring = found.size(); next < ring; ++next) {
            for (const int32_t neighbour : links.of(found[next])) {
                if (marks.mark(neighbour)) found.push_back(neighbour);
            }
        }
    }
    tiles.clear();
    tiles.reserve(found.size());
    for (const int32_t index : found) tiles.push_back(&links.tile(index));
}

std::vector<Tile*> GetAllTilesInRadiusAround(const Map& map, Tile& center, int32_t radius) {
    std::vector<Tile*> tiles;
    GetAllTilesInRadiusAround(map, center, radius, tiles);
    return tiles;
}

void GetAllTilesInRadiusAround(Tile& center, int32_t radius, std::vector<Tile*>& tiles) {
    GetAllTilesInRadiusAround(currentMap(), center, radius, tiles);
}
std::vector<Tile*> GetAllTilesInRadiusAround(Tile& center, int32_t radius) {
    return GetAllTilesInRadiusAround(currentMap(), center, radius);
}

void FloodFill(Tile& start, int16_t index, FloodFillTypes type) {
    AreaOf(start, type) = index;
    std::vector<Tile*> open{&start};
    while (!open.empty()) {
        const Tile& tile = *open.back();
        open.pop_back();
        for (Tile* neighbour : tile.neighbours) {
            std::optional<int16_t>& area = AreaOf(*neighbour, type);
            if (area || !JoinsArea(*neighbour, type)) continue;
            area = index;
            open.push_back(neighbour);
        }
    }
}

void AssignGeographicalAreas(Map& map) {
    int16_t land = 0, sea = 0, river = 0;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        if (tile->enumType == TileTypes::RIVER) {
            if (!tile->riverAreaIndex) FloodFill(*tile, river++, FloodFillTypes::RIVER);
        } else if (tile->enumType == TileTypes::SEA) {
            if (!tile->seaAreaIndex) FloodFill(*tile, sea++, FloodFillTypes::SEA);
        } else if (!tile->landAreaIndex) {
            FloodFill(*tile, land++, FloodFillTypes::LAND);
        }
    }
}

}  // namespace Utils
