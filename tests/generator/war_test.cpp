// Whole wars of the generator, with the shipped units and kinds of terrain.
#include "base/files.h"
#include "base/log.h"
#include "base/random.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/scenario_generator_data.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "generator/cut_off_nations.h"
#include "generator/pipeline.h"
#include "support/official_content.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

// The game lives in one global GameData::Instance(), which each Make() fills anew. The destructor
// resets it after each test, also one that stopped at an ASSERT, so no war leaks into the next
// test.
class GeneratedWar : public testing::Test {
  protected:
    static void SetUpTestSuite() {
        LoadOfficial<OfficialTiles, OfficialUnits>();
        Log::SetThreshold(Log::Level::Warning);
    }
    static void TearDownTestSuite() {
        OfficialTiles::GetInstance().Tiles->clear();
        OfficialUnits::GetInstance().Units->clear();
        Log::SetThreshold(Log::Level::Info);
    }
    ~GeneratedWar() override { GameData::Instance().ResetData(); }

    // The result is a reference to the global game, not a copy: the next Make() changes what an
    // earlier reference shows. Compare two wars through Describe(), which copies strings out. The
    // parameter is a plain function pointer, so a lambda passed here can't capture.
    static const GameData& Make(void (*change)(ScenarioGeneratorData&) = nullptr) {
        ScenarioGeneratorData settings = ScenarioGeneratorData::CreateDefault();
        settings.seed = 12345;
        if (change) change(settings);
        GenerateScenario(settings);
        return GameData::Instance();
    }
    // One line for each hex in table order, then the weather's seed. Two descriptions are equal if
    // name, owner and ground unit agree at each place; roads and rivers show through the hex's
    // name.
    static QStringList Describe(const GameData& game) {
        QStringList hexes;
        for (const auto& tile : game.map->TilesTable) {
            const QString unit = tile->GroundUnit ? tile->GroundUnit->Name.text() : QString();
            hexes << QStringList{tile->Name, tile->OwnerName, unit}.join(',');
        }
        return hexes << QString::number(game.map->WeatherSeed);
    }
};

}  // namespace

TEST_F(GeneratedWar, FollowsFromItsSeed) {
    const QStringList one = Describe(Make());
    EXPECT_EQ(Describe(Make()), one);
    EXPECT_NE(Describe(Make([](auto& settings) { settings.seed = 7; })), one);
}

TEST_F(GeneratedWar, IsMadeBesideTheRunningGameToo) {
    const QTemporaryDir folder;
    Files::SetDataFolder(folder.path());
    const QStringList one = Describe(Make());
    ScenarioGeneratorData settings = ScenarioGeneratorData::CreateDefault();
    settings.seed = 7;
    // The address is kept because generation in steps must leave the running game's map in place
    // until Open().
    const Map* const before = GameData::Instance().map.get();
    ScenarioInTheMaking scenario(settings);
    double done = 0;
    while (scenario.GoOn()) {
        EXPECT_EQ(GameData::Instance().map.get(), before);
        // std::exchange returns the former progress while storing the present one, so this fails
        // if progress ever falls.
        EXPECT_GE(scenario.steps().done(), std::exchange(done, scenario.steps().done()));
        Random::rules().next();  // draws by other code change nothing
    }
    EXPECT_EQ(Describe(GameData::Instance()), one);
    scenario.Open();
    const QStringList made = Describe(GameData::Instance());
    // Seed 7 made in one go must equal seed 7 made in steps with foreign draws between them, so
    // the scenario can't depend on Random::rules() being left alone.
    EXPECT_EQ(made, Describe(Make([](auto& same) { same.seed = 7; })));
    Files::SetDataFolder({});
}

TEST_F(GeneratedWar, OnlyLacksRiversThatCloseTheWayToATown) {
    Map& map = *Make([](auto& settings) {
                    settings.seed = 17;
                    settings.generateRoads = settings.generateRailroads = settings.spawnUnits = false;
                }).map;
    Utils::GetAllTilesNeighbours(map);
    EXPECT_EQ(CountTownsOutOfReach(map), 0u);
    const auto isRiver = [](const auto& tile) { return tile->Type == "River"; };
    // Without this lower bound a map with hardly a river would pass the count of towns above for
    // nothing.
    EXPECT_GT(std::ranges::count_if(map.TilesTable, isRiver), 100);
}

TEST_F(GeneratedWar, BeginsWithMoneyAndGarrisons) {
    const GameData& game = Make([](auto& settings) { settings.daysPerTurn = 3; });
    EXPECT_EQ(game.map->turnCount, 1);
    EXPECT_EQ(game.map->NumberOfDaysThatGoesByPerTurn, 3);
    EXPECT_NE(game.listOfPlayers[0]->Faction, game.listOfPlayers[1]->Faction) << "they are at war";
    for (const auto& player : game.listOfPlayers) {
        int income = 0;
        for (const auto& tile : game.map->TilesTable) {
            if (!tile->IsVictoryPoint || tile->OwnerName != player->Name) continue;
            income += tile->MoneyProductionPerTurn;
            // ASSERT rather than EXPECT, since the next line dereferences the unit.
            ASSERT_TRUE(tile->GroundUnit);
            const Unit& unit = *tile->GroundUnit;
            const bool isWork = tile->Type == "Airport" || tile->Type == "Factory";
            // Airports and factories get anti-aircraft units, other victory points infantry.
            EXPECT_EQ(unit.FilterType, isWork ? "FilterAA" : "FilterInfantry");
            EXPECT_TRUE(unit.IsDefensive && unit.Country == player->Country && unit.ProductionYear <= 1941);
        }
        // With an income of 0 the next check would pass as 0 = 5 * 0.
        EXPECT_GT(income, 0);
        // The starting money is five times the income of the player's victory points: an income of
        // 40 gives 200.
        EXPECT_EQ(player->MoneyAmount, 5 * income);
    }
}

TEST_F(GeneratedWar, NeedsATownForEachNation) {
    // Four nations beyond the default ones share 6 x 6 = 36 hexes. The generator must throw
    // instead of starting a war in which one has no town.
    const auto crowd = [](auto& settings) {
        settings.sizeX = settings.sizeY = 6;
        for (const char* country : {"France", "Italy", "Poland", "Finland"})
            settings.playersData.push_back({country, "Allies"});
    };
    EXPECT_THROW(Make(crowd), std::runtime_error);
}

TEST_F(GeneratedWar, LeavesOutWhatIsSwitchedOff) {
    // The search respects case, so "Railroad" doesn't count as "Road" and the words are tested
    // independently.
    const auto has = [](const GameData& game, const char* word) {
        return std::ranges::any_of(game.map->TilesTable,
                                   [&](const auto& tile) { return tile->Name.text().contains(word); });
    };
    const GameData& all = Make();
    // This has to be checked before the next Make(), because all and bare refer to the same game.
    EXPECT_TRUE(has(all, "Road") && has(all, "Railroad") && has(all, "River"));
    const GameData& bare = Make([](auto& settings) {
        settings.generateRoads = settings.generateRivers = settings.spawnUnits = false;
        settings.year = 1899;
    });
    EXPECT_FALSE(has(bare, "Road") || has(bare, "Railroad") || has(bare, "River"));
    EXPECT_TRUE(bare.listOfPlayers.front()->ListOfUnits.empty());
}
