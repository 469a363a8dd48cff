// What the stages of a generation share. It lives for one generation; what remains is what they wrote into
// hexes and players.
#pragma once

#include "base/random.h"
#include "generator/request.h"
#include "generator/tile_grid.h"

#include <cstdint>
#include <memory>
#include <vector>

struct GameData;
struct Map;
struct Player;

enum class ScenarioSettlementTier : int32_t { Village = 0, Town = 1, City = 2 };

struct ScenarioSettlementCluster {
    ScenarioSettlementTier Tier;
    Tile* CoreTile;
    int32_t OwnerIndex;  // index of the region that owns the settlement
    bool IsCapital;
    Tile* FactoryTile = nullptr;
    Tile* AirfieldTile = nullptr;
};

// One player's share of the land.
struct ScenarioPlayerRegion {
    ::Player* Player;
    int32_t Index;  // in the list of players
    // The hex around which the region lies; null on a map without land.
    Tile* AnchorTile = nullptr;
    std::vector<ScenarioSettlementCluster> Settlements;  // in the order of their founding, the capital first
};

// A place or a direction on the grid, in columns and rows.
struct GridPoint {
    float column = 0;
    float row = 0;
};

struct ScenarioGenerationContext {
    static constexpr int32_t UnassignedRegionIndex = -1;
    ScenarioGenerationContext(GameData& game, const ScenarioGenerationRequest& request);

    // The only dice of the stages. Each call draws once, also where there is nothing to choose: the order of
    // draws is part of the land.
    float NextFloat();                                            // 0 <= x < 1
    int32_t NextInt(int32_t minInclusive, int32_t maxExclusive);  // minInclusive when both are equal

    void SetRegionIndex(const Tile& tile, int32_t index);
    int32_t GetRegionIndex(const Tile& tile) const;
    int32_t GetDistanceToMapBorder(const Tile& tile) const;  // in columns or rows, 0 on the edge

    ::Map& Map;
    ScenarioGenerationRequest Request;
    const Grid<std::shared_ptr<Tile>>& Tiles;  // column by column, the order in which all searches look
    ::Random Random;
    TileGrid<float> Elevation;  // 0 to 1
    TileGrid<float> Moisture;
    TileGrid<int32_t> Regions;
    TileGrid<uint8_t> SiteGround;  // settlements/site_ground.h, while settlements are founded
    GridPoint Center;
    std::vector<ScenarioPlayerRegion> PlayerRegions;
};
