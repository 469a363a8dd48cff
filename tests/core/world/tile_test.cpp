/*
 * Covers what a single hex works out about itself: its terrain kind, ruin, shown name, supply and
 * price. Cached values such as enumType follow from the hex's words only when
 * SetRuntimeOptimizations runs, so tests call it after each change. Destruction also goes out to
 * other players, which a PortRecorder catches. Most tests change one property at a time on the
 * same hex, so later expectations include the earlier changes.
 */
#include "battle/combat/bombing.h"
#include "core/content/mod_pictures.h"
#include "core/persistence/boxed.h"
#include "core/players/relations_of.h"
#include "ports/peers.h"
#include "support/world.h"

#include <gtest/gtest.h>

TEST(Tile, KindFollowsFromItsWords) {
    struct Case {
        const char *type, *filterType;
        TileTypes kind;
    };
    // The filter counts only for a Plain, which becomes forest; a Sea with the same filter stays
    // sea. Words are compared with their case, so "sea" has no kind.
    for (const Case& c : {Case{"Road", "FilterRoad", TileTypes::PLAIN},
                          {"Bridge", "", TileTypes::PLAIN},
                          {"Plain", "FilterForest", TileTypes::FOREST},
                          {"Sea", "FilterForest", TileTypes::SEA},
                          {"Trench", "", TileTypes::TRENCH},
                          {"Beach", "", TileTypes::NONE},
                          {"sea", "", TileTypes::NONE}}) {
        Tile tile;
        tile.Type = c.type;
        tile.FilterType = c.filterType;
        tile.SetRuntimeOptimizations();
        EXPECT_EQ(tile.enumType, c.kind) << c.type;
    }
    Tile tile;
    tile.Type = "Sea";
    tile.Name = "Lake";
    tile.SetRuntimeOptimizations();
    EXPECT_TRUE(tile.isLakeTile);
    tile.Name = "Coast4";
    // The second call must also clear the lake flag that the first one set.
    tile.SetRuntimeOptimizations();
    EXPECT_FALSE(tile.isLakeTile);
}

TEST(Tile, DestructionHappensOnceAndReachesPeers) {
    World world(3, 3);
    struct Case {
        const char* type;
        bool isBridge;
        int turns;
    };
    for (const Case& c : {Case{"City", false, 4}, {"Airport", false, 3}, {"Road", true, 5}}) {
        Tile& tile = world.terrain(c.type, 1, 1).at(1, 1);
        tile.Bridge = c.isBridge;
        // Made after the terrain is set, so it records only what the destruction sends.
        PortRecorder ports;
        DestroyTile(tile);
        EXPECT_EQ(tile.NumberOfTurnsAtLowProd, c.turns) << c.type;
        EXPECT_EQ(tile.IsBridgeDestroyed, c.isBridge);
        EXPECT_EQ(tile.Name, QString(c.type) + " destroyed");
        EXPECT_EQ(ports.take().filter("RPC_SyncTile").size(), 1);
        // A value that differs from the starting count shows that a second strike neither restarts
        // the count nor sends anything.
        tile.NumberOfTurnsAtLowProd = 1;
        DestroyTile(tile);
        EXPECT_EQ(tile.NumberOfTurnsAtLowProd, 1);
        EXPECT_TRUE(ports.take().isEmpty());
    }
}

TEST(Tile, OnlyWhatHasARuinCanBeDestroyed) {
    World world(3, 3);
    Tile& tile = world.nation("Finland").town("Viipuri", 1, 1).at(1, 1);
    tile.Name = "Hamlet";
    tile.Season = "Summer";
    // The ruin's picture is found by season, name and " destroyed". It alone is not enough: the
    // hex must also belong to the group FilterVP.
    ModContent::moddedTilesGraphics = {{"Summer Hamlet destroyed", "ruin.png", {}}};
    EXPECT_FALSE(IsDestroyable(tile)) << "no settlement by its catalogue group";
    tile.FilterType = "FilterVP";
    EXPECT_TRUE(IsDestroyable(tile));
    // This shows that the group alone isn't enough either, and it empties the shared list for
    // later tests.
    ModContent::moddedTilesGraphics.clear();
    EXPECT_FALSE(IsDestroyable(tile));
    EXPECT_FALSE(IsDestroyable(world.at(0, 0)));
}

TEST(Tile, ThePlayerReadsWhatItIs) {
    const auto shown = [](const char* name, const char* type, auto change) {
        Tile tile;
        tile.Name = name;
        tile.Type = type;
        change(tile);
        return tile.GetLocalizedDisplayName();
    };
    const auto as = [](const Tile&) {};
    EXPECT_EQ(shown("Town destroyed", "City", as), "Town");
    // The ruin's suffix and the picture's number both go before the name is looked up. A name that
    // is not known, such as Dunes, is shown as written.
    EXPECT_EQ(shown("SmallHarbour3 destroyed", "Harbour", as), "Small harbour");
    EXPECT_EQ(shown("Lake", "Sea", as), "Lake");
    EXPECT_EQ(shown("Dunes", "Plain", as), "Dunes");
    EXPECT_EQ(shown("Trenches", "Trench", as), "Fortifications");
    EXPECT_EQ(shown("River1BridgeRailroad", "Bridge", [](Tile& t) { t.Bridge = t.Railroad = true; }),
              "Bridge");
    // The reinforcement mark goes before the name of the town.
    EXPECT_EQ(shown("Town", "City", [](Tile& t) { t.IsReinforcementTile = true; }), "Reinf. tile");
}

TEST(Tile, SupplyOfTownsAndTheWayThere) {
    World world(3, 3);
    world.nation("Finland").town("Viipuri", 1, 1).nation("Sweden");
    Tile& town = world.at(1, 1);
    const RelationsOf sweden(world.player("Sweden")), finland(world.player("Finland"));
    EXPECT_FALSE(town.IsValidSupplySource(sweden));
    EXPECT_TRUE(town.IsValidSupplySource(finland));
    EXPECT_EQ(town.GetSuppliesOutput(finland), 1);
    town.OriginalCountryOwner = "Sweden";
    town.NumberOfTurnsAtLowProd = 2;
    // 0.1875 is 0.75 for a town that was another country's, times 0.25 for the turns of low
    // production. The village below keeps the 0.25, as its turns still run, and starts from 0.3.
    EXPECT_EQ(town.GetSuppliesOutput(finland), 0.1875f);
    town.Name = "Village";
    town.OriginalCountryOwner = "";
    EXPECT_FLOAT_EQ(town.GetSuppliesOutput(finland), 0.3f * 0.25f);

    // Finland is named again because Sweden was the last nation chosen and would get the unit.
    Unit& depot = world.nation("Finland").unit("Depot", 2, 2).unitAt(2, 2);
    depot.IsSupplyDepot = true;
    EXPECT_TRUE(world.at(2, 2).IsValidSupplySource(finland));
    EXPECT_EQ(world.at(2, 2).GetSuppliesOutput(finland), 1);

    Unit climber, walker;
    climber.IsMountaineer = true;
    Tile& hill = world.terrain("Hill", 0, 0).at(0, 0);
    hill.MPCost = 3;
    // The penalty grows faster than the cost of movement: 3 gives 9 on foot and 4 for
    // mountaineers. A railway brings it to 0.
    EXPECT_EQ(hill.GetTileSuppliesPenalty(walker), 9);
    EXPECT_EQ(hill.GetTileSuppliesPenalty(climber), 4);
    hill.Railroad = true;
    EXPECT_EQ(hill.GetTileSuppliesPenalty(walker), 0);
}

TEST(Tile, PricesAndOccupancy) {
    World world(3, 3);
    Tile& town = world.nation("Finland").town("Viipuri", 1, 1).nation("Sweden").at(1, 1);
    const Player& sweden = world.player("Sweden");
    EXPECT_EQ(town.GetAnnexTileCost(sweden), 750);
    town.MoneyProductionPerTurn = 12;
    // An income of 12 gives 600, or 50 for each point. A request costs double for land that was
    // the holder's from the start, the plain price for a third country's, and 0.3 of it (180) for
    // land that was once the buyer's own.
    EXPECT_EQ(town.GetAnnexTileCost(sweden), 600);
    EXPECT_EQ(town.GetRequestOwnershipCost(sweden), 1200) << "the holder's own";
    town.OriginalCountryOwner = "Norway";
    EXPECT_EQ(town.GetRequestOwnershipCost(sweden), 600);
    town.OriginalCountryOwner = "Sweden";
    EXPECT_EQ(town.GetRequestOwnershipCost(sweden), 180);
    // The word is found anywhere in the name, whatever its case.
    for (const auto& [name, rounds] :
         {std::pair{"Small TOWN", 3}, {"Capital", 3}, {"Big city", 5}, {"Village", 2}}) {
        town.Name = name;
        EXPECT_EQ(town.GetMinimumOccupancyForWork(), rounds) << name;
    }
}
