/*
 * Rebuilds the whole map of a game in a fixed order: plain hexes of the requested season, then
 * terrain, regions and settlements, laid by three stages that share one context. The work is a
 * coroutine that hands out its progress as a share of the whole, and Generate runs that same
 * coroutine to its end in one call.
 */
#include "generator/scenario_generator.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "generator/context.h"
#include "generator/stages.h"

namespace {

void InitializeTiles(Map& map, Symbol season) {
    static const Symbol kPlain = "Plain";
    for (int32_t x = 0; x < map.SizeX; ++x) {
        for (int32_t y = 0; y < map.SizeY; ++y) {
            auto tile = std::make_shared<Tile>();
            tile->Name = tile->Type = kPlain;
            tile->Season = season;
            tile->PosX = static_cast<int16_t>(x);
            tile->PosY = static_cast<int16_t>(y);
            map.TilesTable.at(x, y) = std::move(tile);
        }
    }
}

}  // namespace

// The game is held by reference and must outlive the steps; the request is copied into the
// coroutine, so the caller's own may go.
Steps RuntimeScenarioGenerator::MakeLand(GameData& game, ScenarioGenerationRequest request) {
    constexpr bool kKeepYields = true;
    Map& map = *game.map;
    ScenarioGenerationContext context(game, request);
    for (const auto& player : game.listOfPlayers) player->MoneyAmount = 0;
    InitializeTiles(map, request.Season);
    // Has to follow InitializeTiles, which puts a new object on every hex.
    Utils::GetAllTilesNeighbours(map);
    co_yield Steps::Until(0.45, ScenarioTerrainStage::Execute(context));
    Utils::UpdateTilesData(map, kKeepYields);
    co_yield Steps::Until(0.5, ScenarioRegionStage::Execute(context));
    co_yield Steps::Until(1, ScenarioSettlementStage::Execute(context), "txt-towns and works");
    Utils::UpdateTilesData(map, kKeepYields);
}

void RuntimeScenarioGenerator::Generate(GameData& game, const ScenarioGenerationRequest& request) {
    MakeLand(game, request).Finish();
}
