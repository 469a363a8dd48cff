/*
 * Links the hexes of a map to each other and answers questions of distance, radius and connected
 * area. GetAllTilesNeighbours has to run first: it gives every tile its index and neighbours and
 * copies these into map.links. Radius searches work on bare indices, taken from a precomputed disc
 * or, near the edges, from a ring-by-ring walk over map.links, and are turned into tiles at the
 * end. Area numbering walks over the tiles' own neighbour lists instead.
 */
#include "core/world/hex_grid.h"

#include "core/persistence/game_data.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"

#include <algorithm>
#include <cstdlib>
#include <span>

namespace {

// The order in which a hex lists its neighbours: north, south, north-west, north-east, south-west, south-east
constexpr int kSidesInOrder[] = {0, 3, 5, 1, 4, 2};

Map& currentMap() {
    return *GameData::Instance().map;
}

void FindNeighbours(Map& map, int x, int y) {
    Tile& tile = *map.TilesTable.at(x, y);
    tile.PosX = static_cast<int16_t>(x);
    tile.PosY = static_cast<int16_t>(y);
    // With 220 rows, column 2, row 5 gets 2 x 220 + 5 = 445. The disc offsets in GetHexesAround
    // and the rows of map.links depend on this numbering.
    tile.index = x * map.SizeY + y;
    tile.neighbours.clear();
    for (const int side : kSidesInOrder) {
        if (Tile* neighbour = Utils::FindNeighbour(map, x, y, side)) tile.neighbours.push_back(neighbour);
    }
    tile.amountOfNeighbours = tile.neighbours.size();
}

// Areas overlap: a harbour counts as land and as water, and a bridge over sea joins land on both
// shores.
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

// The hexes around any hex of a column, nearest first, as far as no edge is in the way. Searches ask for them
// so often that they are worked out only once.
class Disc {
  public:
    static constexpr int32_t kRadius = 12;

    explicit Disc(int column) {
        // Found in the middle of a field that is large enough; the column keeps its parity.
        const QPoint center(2 * kRadius + column % 2, 2 * kRadius);
        std::vector<QPoint> found{center};
        // The list is its own queue, so hexes are found ring by ring. The loop ends exactly when
        // ring 12 is full, since ring 13 could only grow from hexes of ring 12.
        for (size_t next = 0; found.size() < SizeOf(kRadius); ++next) {
            for (const int side : kSidesInOrder) {
                const QPoint place = HexLayout::Neighbour(found[next].x(), found[next].y(), side);
                if (std::ranges::find(found, place) == found.end()) found.push_back(place);
            }
        }
        for (const QPoint place : found) steps_.push_back(place - center);
    }
    // The centre plus rings of 6, 12, 18 and so on: radius 2 gives 1 + 3 x 2 x 3 = 19.
    static size_t SizeOf(int32_t radius) { return size_t(1 + 3 * radius * (radius + 1)); }
    // Steps are sorted by distance, so a smaller disc is simply the front of the list. The radius
    // must lie between 0 and kRadius.
    std::span<const QPoint> Within(int32_t radius) const { return {steps_.data(), SizeOf(radius)}; }

  private:
    std::vector<QPoint> steps_;
};

bool IsFarFromEdges(const Map& map, const Tile& tile, int32_t distance) {
    return tile.PosX >= distance && tile.PosX + distance < map.SizeX && tile.PosY >= distance &&
           tile.PosY + distance < map.SizeY;
}

// An empty value means that the hex has no number of this type yet.
std::optional<int16_t>& AreaOf(Tile& tile, Utils::FloodFillTypes type) {
    if (type == Utils::FloodFillTypes::LAND) return tile.landAreaIndex;
    return type == Utils::FloodFillTypes::SEA ? tile.seaAreaIndex : tile.riverAreaIndex;
}

}  // namespace

// Reads the neighbours' indices, so these must already be set for the whole map. A hex has at most
// six neighbours, which fit into the seven places of a row.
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
        // The width is added first because % keeps the sign: of 300 columns, -1 becomes 299 and
        // 300 becomes 0.
        place.setX((place.x() + map.SizeX) % map.SizeX);
    }
    return map.FindTile(place.x(), place.y());
}

void GetAllTilesNeighbours(Map& map) {
    for (int x = 0; x < map.SizeX; ++x) {
        for (int y = 0; y < map.SizeY; ++y) FindNeighbours(map, x, y);
    }
    // A second pass, because add() needs the final index of every neighbour. The territory is
    // emptied along with the old links.
    map.links.clear();
    map.links.reserve(size_t(map.SizeX) * size_t(map.SizeY));
    map.territory = {};
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) map.links.add(*tile);
}

// Half the sum of the three cube differences: from (0, 0) to (2, -1) it is (1 + 2 + 1) / 2 = 2.
int32_t GetAxialDistance(Axial a, Axial b) {
    return (std::abs(a.q + a.r - b.q - b.r) + std::abs(a.q - b.q) + std::abs(a.r - b.r)) / 2;
}

int32_t GetHeuristicDistance(const Map& map, const Tile& a, const Tile& b) {
    const Axial from = ConvertToAxial(a.PosX, a.PosY);
    const Axial to = ConvertToAxial(b.PosX, b.PosY);
    const int32_t direct = GetAxialDistance(from, to);
    if (!map.CircularMap) return direct;
    const int32_t width = map.SizeX, half = width / 2;
    // Tries the target one map width to the west and to the east too; r shifts by half the width
    // because axial rows slant. With 10 columns, from (0, 0) to column 9, row 0 the direct way is
    // 9, but the western copy lies at q -1, r 0, one step away.
    return std::min({direct, GetAxialDistance(from, {to.q - width, to.r + half}),
                     GetAxialDistance(from, {to.q + width, to.r - half})});
}

int32_t GetHeuristicDistance(const Tile& a, const Tile& b) {
    return GetHeuristicDistance(currentMap(), a, b);
}

bool IsTileInsideRadiusSimplified(const Tile& center, const Tile& checked, int32_t radius) {
    return GetHeuristicDistance(center, checked) <= radius;
}

// Meaningful for adjacent hexes, whose columns differ by more than one only across the seam.
bool IsCrossingMapSeam(const Map& map, const Tile& from, const Tile& to) {
    return map.CircularMap && std::abs(from.PosX - to.PosX) > 1;
}

void GetHexesAround(const Map& map, const Tile& center, int32_t radius, std::vector<int32_t>& hexes) {
    static const Disc kDiscs[] = {Disc(0), Disc(1)};
    hexes.clear();
    // Far from the edges, no step can leave the grid or cross the seam, so fixed offsets suffice:
    // with 220 rows, the step (1, -1) adds 219 to the index.
    if (radius >= 0 && radius <= Disc::kRadius && IsFarFromEdges(map, center, radius)) {
        for (const QPoint step : kDiscs[center.PosX % 2].Within(radius)) {
            hexes.push_back(center.index + step.x() * map.SizeY + step.y());
        }
        return;
    }
    static TileMarks marks;
    marks.begin(map.links.size());
    marks.mark(center.index);
    hexes.push_back(center.index);
    size_t next = 0;
    for (int32_t depth = 0; depth < radius && next < hexes.size(); ++depth) {
        // ring is fixed before new hexes are appended, so each depth expands just the ring before
        // it. The outer loop also ends once no hexes are left, and a radius of 0 or less yields
        // the centre alone.
        for (const size_t ring = hexes.size(); next < ring; ++next) {
            for (const int32_t neighbour : map.links.of(hexes[next])) {
                if (marks.mark(neighbour)) hexes.push_back(neighbour);
            }
        }
    }
}

void GetAllTilesInRadiusAround(const Map& map, Tile& center, int32_t radius, std::vector<Tile*>& tiles) {
    static std::vector<int32_t> hexes;
    GetHexesAround(map, center, radius, hexes);
    tiles.clear();
    tiles.reserve(hexes.size());
    for (const int32_t index : hexes) tiles.push_back(&map.links.tile(index));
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
    // The start gets its number without a test of its kind. The number also marks a hex as
    // visited; it is set before the hex is pushed, so none enters the list twice.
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

// Each hex starts a fill only for its own kind, with everything but river and sea starting land.
// Harbours and cities thus get a sea or river number only when such a fill reaches them. Hexes
// already numbered are skipped, so a fresh numbering needs empty indices.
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
