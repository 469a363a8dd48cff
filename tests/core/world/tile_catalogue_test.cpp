/*
 * Checks how map hexes draw their properties from the catalogue of terrain kinds, and how sea
 * hexes choose a coast picture. The fixture fills the shared official catalogue with just the
 * kinds a test needs, and tests that need mods add theirs on top. Tests change hexes by hand and
 * then call the update or coast function, which reads the neighbours' current terrain.
 */
#include "core/world/tile_catalogue.h"

#include "battle/combat/bombing.h"
#include "core/content/official_catalogues.h"
#include "support/active_mods.h"
#include "support/world.h"

#include <gtest/gtest.h>

namespace {

class TerrainCatalogue : public testing::Test {
  protected:
    // The catalogue is a singleton that outlives the test, so kinds left in it would show up in
    // the next one.
    ~TerrainCatalogue() override { OfficialTiles::GetInstance().Tiles->clear(); }
    std::shared_ptr<Tile> kind(const char* name, const char* season, const char* type, int16_t income = 0) {
        auto tile = std::make_shared<Tile>();
        tile->Name = name;
        tile->Season = season;
        tile->Type = type;
        tile->MoneyProductionPerTurn = income;
        return tile;
    }
    void official(const char* name, const char* season, const char* type, int16_t income = 0) {
        OfficialTiles::GetInstance().Tiles->push_back(kind(name, season, type, income));
    }
    World world{4, 4};
};

}  // namespace

TEST_F(TerrainCatalogue, MapTakesItsPropertiesFromShippedThenModdedKinds) {
    official("City", "Summer", "City", 3);
    ActiveMods mods;
    // The mod's City has the name and season of the shipped one, so its income of 99 must not win.
    // Geyser is in both mods, and there the second decides.
    mods.add().CustomTiles.ListOfCustomTiles = {kind("City", "Summer", "Marsh", 99),
                                                kind("Geyser", "Summer", "Hill", 1)};
    mods.add().CustomTiles.ListOfCustomTiles = {kind("Geyser", "Summer", "Mountain", 2)};
    Tile& city = world.terrain("City", 0, 0).at(0, 0);
    city.EditorOverwrite_income = 7;
    Tile& ruin = world.terrain("City", 0, 1).at(0, 1);
    DestroyTile(ruin);
    Tile& geyser = world.at(1, 0);
    geyser.Name = "Geyser";
    Tile& unknown = world.at(1, 1);
    unknown.Name = "Crater";
    // With true the income written in the map editor (7) goes over the catalogue's 3. With false
    // the catalogue's value returns, but the overwrite itself stays stored.
    Utils::UpdateTilesData(*GameData::Instance().map, true);
    EXPECT_EQ(city.MoneyProductionPerTurn, 7);
    // The ruin is looked up by its name without " destroyed", so it keeps the City's income and
    // still finds the shipped record below.
    EXPECT_EQ(ruin.MoneyProductionPerTurn, 3);
    EXPECT_EQ(ruin.Name, "City destroyed");
    EXPECT_EQ(geyser.enumType, TileTypes::MOUNTAIN) << "a later mod wins";
    EXPECT_EQ(unknown.Type, "Plain");
    Utils::UpdateTilesData(*GameData::Instance().map, false);
    EXPECT_EQ(city.MoneyProductionPerTurn, 3);
    EXPECT_EQ(city.EditorOverwrite_income, 7);

    EXPECT_EQ(&Utils::GetOriginalTile(ruin), OfficialTiles::GetInstance().Tiles->front().get());
    EXPECT_EQ(&Utils::GetOriginalTile(unknown), &unknown);
    // One shipped kind and three modded ones; kinds with equal names are not merged.
    EXPECT_EQ(Utils::GetAllTiles().size(), 4u);
}

// Three things must meet: a hex that can freeze, snow allowed on the map, and a winter date. The
// hex at 1,0 lacks the first and stays in summer.
TEST_F(TerrainCatalogue, WaterFreezesInASnowyWinterOnly) {
    Tile& tile = world.at(0, 0);
    tile.CanFreezeInWinter = true;
    world.map().AllowSnowInWinter = true;
    world.map().Date = Date(1940, 3, 20);
    Utils::UpdateTilesData(*GameData::Instance().map, true);
    EXPECT_FALSE(tile.isFrozen);
    world.map().Date = Date(1939, 11, 20);
    Utils::UpdateTilesData(*GameData::Instance().map, true);
    EXPECT_TRUE(tile.isFrozen);
    EXPECT_EQ(tile.enumSeason, TileSeason::WINTER);
    EXPECT_EQ(world.at(1, 0).enumSeason, TileSeason::SUMMER);
}

TEST_F(TerrainCatalogue, CoastsFollowTheLandAroundThem) {
    struct Case {
        std::vector<int> land;  // places in the list of neighbours: north, south, north-west, north-east, …
        const char* name;
    };
    const Case cases[] = {{{}, "Sea"},
                          {{0}, "Coast4"},
                          {{1}, "Coast1"},
                          {{2}, "Coast5"},
                          {{3}, "Coast3"},
                          {{4}, "Coast6"},
                          {{5}, "Coast2"},
                          {{0, 1}, "Coast59"},
                          {{0, 1, 2, 3, 4}, "Coast29"},
                          {{3, 4, 5}, "Coast39"},
                          {{0, 1, 2, 3, 4, 5}, "Lake"}};
    // Column 1 is odd and column 2 even, so their diagonal neighbours lie in different rows, yet
    // the same sides must give the same name.
    for (const int column : {1, 2}) {
        for (const Case& c : cases) {
            // Land from the case before would add sides, so the whole map goes back to sea first.
            for (const auto& tile : world.map().TilesTable) world.terrain("Sea", tile->PosX, tile->PosY);
            Tile& sea = world.at(column, 1);
            sea.IsOfficial = true;
            for (const int side : c.land) {
                const Tile& land = *sea.neighbours[size_t(side)];
                world.terrain("Plain", land.PosX, land.PosY);
            }
            Utils::SetAutoCoasts(sea);
            EXPECT_EQ(sea.Name, c.name) << "column " << column;
        }
    }
}

TEST_F(TerrainCatalogue, CoastsTakeTheSeasonOfTheLandAndLeaveHarboursOpen) {
    for (const auto& tile : world.map().TilesTable) world.terrain("Sea", tile->PosX, tile->PosY);
    Tile& sea = world.at(1, 1);
    sea.IsOfficial = true;
    world.terrain("Beach", 1, 2).terrain("Harbour", 1, 0);
    Utils::SetAutoCoasts(sea);
    EXPECT_EQ(sea.Name, "Sea");
    // Beach and harbour gave no coast. Now each becomes plain in turn: first winter land in the
    // north, then desert in the south. The winter land is still there on the second pass, and
    // desert wins.
    for (const auto& [row, season] : {std::pair{2, "Winter"}, {0, "Desert"}}) {
        world.at(1, row).Season = season;
        world.terrain("Plain", 1, row);
        Utils::SetAutoCoasts(sea);
        EXPECT_EQ(sea.Season, season);
    }
}

TEST_F(TerrainCatalogue, LandAcrossTheSeamGivesACoastNoShape) {
    World round(6, 3, true);
    for (const auto& tile : round.map().TilesTable) round.terrain("Sea", tile->PosX, tile->PosY);
    Tile& sea = round.at(0, 1);
    sea.IsOfficial = true;
    sea.Name = "Coast9";
    // From 0,1 the hex 5,1 is the south-western neighbour, reached only over the seam. On the flat
    // map that side gave Coast6; here the name stays as it was, while the season is still taken
    // over.
    round.terrain("Plain", 5, 1);
    round.at(5, 1).Season = "Winter";
    round.at(5, 1).SetRuntimeOptimizations();
    Utils::SetAutoCoasts(sea);
    EXPECT_EQ(sea.Name, "Coast9");
    EXPECT_EQ(sea.Season, "Winter");
}
