// Generated lands with what nations find on them, made with the shipped kinds of terrain.
#include "base/random.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/database.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "generator/cut_off_nations.h"
#include "generator/request.h"
#include "generator/scenario_generator.h"
#include "generator/settlements/founding.h"
#include "generator/stages.h"
#include "generator/terrain/border_side.h"
#include "generator/terrain/inlets.h"
#include "support/official_content.h"
#include "support/world.h"

#include <QCryptographicHash>

#include <gtest/gtest.h>

namespace {

// Gives the tests a land made from a request. The kinds of terrain are loaded once for the whole
// suite and cleared after it, while the game is reset after each test.
class GeneratedLand : public testing::Test {
  protected:
    static void SetUpTestSuite() { LoadOfficial<OfficialTiles>(); }
    static void TearDownTestSuite() { OfficialTiles::GetInstance().Tiles->clear(); }
    ~GeneratedLand() override { GameData::Instance().ResetData(); }

    // A middling request that the tests bend to their needs. At 50 by 50 it has 2500 tiles, so one
    // per cent is 25 tiles.
    static ScenarioGenerationRequest usual(int32_t seed) {
        ScenarioGenerationRequest request;
        request.SizeX = request.SizeY = 50;
        request.PlayersAmount = 2;
        request.Season = "Summer";
        request.IncomeMultiplier = request.ManpowerMultiplier = 3;
        request.WaterAmount = 30;
        request.ThickForestAmount = request.ThinForestAmount = request.CitiesAmount = 25;
        request.HillsAmount = 10;
        request.MarshAmount = 5;
        request.MountainAmount = 15;
        request.GenerateAirfields = request.GenerateFactories = true;
        request.RuntimeSeed = seed;
        return request;
    }
    // The map belongs to the current game, and the next call puts another in its place. Finish
    // with one land before asking for the next.
    static const Map& generate(const ScenarioGenerationRequest& request) {
        std::vector<std::shared_ptr<Player>> players;
        for (int32_t i = 1; i <= request.PlayersAmount; ++i) {
            players.push_back(std::make_shared<Player>());
            // The tests look nations up by these names, Player1 and so on, counted from 1.
            players.back()->Name = players.back()->Country = QString("Player%1").arg(i);
        }
        GameData::ResetForScenarioCreation(players);
        GameData::Instance().map = std::make_shared<Map>(request.SizeX, request.SizeY);
        RuntimeScenarioGenerator::Generate(GameData::Instance(), request);
        // Works on the finished map, so it must come after Generate.
        ScenarioTerrainStage::FinalizeBiomesAfterRivers(*GameData::Instance().map, request);
        return *GameData::Instance().map;
    }
    // Sums up the name and owner of the tiles in table order and keeps the first eight hex digits.
    // Other members, such as income, do not enter, so a change in them goes unnoticed here.
    static QByteArray digest(const Map& map) {
        QCryptographicHash digest(QCryptographicHash::Md5);
        for (const auto& tile : map.TilesTable) {
            digest.addData((tile->Name + "," + tile->OwnerName + ";").toUtf8());
        }
        return digest.result().toHex().left(8);
    }
    // Finds out by trial: the harbour becomes a city for a moment, and if some nation then lacks a
    // harbour, this one was needed. Tiles that are not harbours give false at once.
    static bool isNeededPort(const Map& map, Tile& tile) {
        if (tile.enumType != TileTypes::HARBOUR) return false;
        tile.enumType = TileTypes::CITY;
        const auto& nations = GameData::Instance().listOfPlayers;
        const bool isNeeded = std::ranges::any_of(
            nations, [&](const auto& nation) { return !FindLackingHarbours(map, nation->Name).empty(); });
        // Must be put back before returning, because the caller goes on to compare the same tile
        // with other settlements.
        tile.enumType = TileTypes::HARBOUR;
        return isNeeded;
    }
    // Gives a fraction from 0 to 1 and needs a map with at least one tile.
    template <typename Condition>
    static double share(const Map& map, Condition isCounted) {
        const auto count = std::count_if(map.TilesTable.begin(), map.TilesTable.end(),
                                         [&](const auto& tile) { return isCounted(*tile); });
        return double(count) / double(map.TilesTable.size());
    }
};

// Settings of every kind, extremes among them.
ScenarioGenerationRequest AnyRequest(ScenarioGenerationRequest request, Random& dice) {
    // The draws follow one another from the same dice, so adding, dropping or moving one changes
    // the requests that come after it.
    request.SizeX = dice.range(5, 60);
    request.SizeY = dice.range(5, 60);
    request.PlayersAmount = dice.range(2, 9);
    request.Season = Database::seasons[size_t(dice.range(0, 3))];
    // Pointers to members let one loop fill ten settings.
    for (int32_t ScenarioGenerationRequest::*amount :
         {&ScenarioGenerationRequest::WaterAmount, &ScenarioGenerationRequest::ThickForestAmount,
          &ScenarioGenerationRequest::ThinForestAmount, &ScenarioGenerationRequest::HillsAmount,
          &ScenarioGenerationRequest::CitiesAmount, &ScenarioGenerationRequest::DunesAmount,
          &ScenarioGenerationRequest::DesertRockAmount, &ScenarioGenerationRequest::BocageAmount,
          &ScenarioGenerationRequest::MarshAmount, &ScenarioGenerationRequest::MountainAmount}) {
        // Draws beyond either end are cut off, so the extremes come up often: -12 becomes 0 and
        // 117 becomes 100.
        request.*amount = std::clamp(dice.range(-30, 131), 0, 100);
    }
    request.GenerateAirfields = dice.range(0, 2) == 1;
    request.GenerateFactories = dice.range(0, 2) == 1;
    request.GenerateSeas = dice.range(0, 2) == 1;
    return request;
}

bool IsEdge(const Map& map, const Tile& tile) {
    return tile.PosX == 0 || tile.PosY == 0 || tile.PosX == map.SizeX - 1 || tile.PosY == map.SizeY - 1;
}

}  // namespace

// A seed that players have shared stays good: change the expected lands only on purpose.
TEST_F(GeneratedLand, IsTheSameForASeedEverywhere) {
    // A second land with other settings: seas around it, five nations and a negative seed.
    ScenarioGenerationRequest island = usual(-7);
    island.GenerateSeas = true;
    island.PlayersAmount = 5;
    EXPECT_EQ(digest(generate(usual(1))), "f975de90");
    EXPECT_EQ(digest(generate(island)), "bd50551e");
    // Asked again after the island, to show that nothing of an earlier land finds its way into the
    // next.
    EXPECT_EQ(digest(generate(usual(1))), "f975de90");
}

TEST_F(GeneratedLand, HoldsTogetherWhateverIsAskedFor) {
    // Made once outside the loop, so that the seeds meet different settings.
    Random dice(26);
    for (int32_t seed = 0; seed < 60; ++seed) {
        SCOPED_TRACE(seed);
        const ScenarioGenerationRequest request = AnyRequest(usual(seed), dice);
        const Map& map = generate(request);
        std::vector<Tile*> settlements;
        for (const auto& tile : map.TilesTable) {
            ASSERT_TRUE(Database::TryGetTile(tile->Name, tile->Season)) << qPrintable(tile->Name.text());
            // Reads as a condition: if seas were asked for and the tile lies on the edge, it must
            // be sea. Otherwise the line holds by itself.
            ASSERT_TRUE(!request.GenerateSeas || !IsEdge(map, *tile) || tile->Type == "Sea");
            // Holds both ways: no victory point without an owner, and no owner on other tiles.
            ASSERT_EQ(tile->IsVictoryPoint, !tile->OwnerName.isNull());
            if (tile->Type == "City" || tile->Type == "Harbour") settlements.push_back(tile.get());
        }
        // The sea may swallow a strip of land whole.
        EXPECT_TRUE(!settlements.empty() || std::min(request.SizeX, request.SizeY) < 15);
        // Only a port without which some nation could not come to a town may lie nearer to others.
        for (Tile* a : settlements) {
            for (Tile* b : settlements) {
                // Settlements four or more steps apart need no excuse. At three or fewer, at least
                // one of the two must be a port that some nation can't do without.
                if (a == b || Utils::GetHeuristicDistance(*a, *b) > 3) continue;
                EXPECT_TRUE(isNeededPort(map, *a) || isNeededPort(map, *b));
            }
        }
    }
}

TEST_F(GeneratedLand, HasAsMuchOfEverythingAsIsAskedFor) {
    ScenarioGenerationRequest request = usual(3);
    // With these at zero, no water, mountains, towns or marsh are asked for that could take room
    // from the hills and forests measured below.
    request.WaterAmount = request.MountainAmount = request.CitiesAmount = request.MarshAmount = 0;
    request.HillsAmount = 30;
    const Map& green = generate(request);
    EXPECT_EQ(share(green, [](const Tile& tile) { return tile.Type == "Sea" || tile.Type == "Mountain"; }),
              0);
    // 30 asked for means 750 of the 2500 tiles, give or take 25.
    EXPECT_NEAR(share(green, [](const Tile& tile) { return tile.Type == "Hill"; }), 0.3, 0.01);
    // Forest on hills counts towards the thick forest; the two names together must make up the 25
    // that were asked for.
    EXPECT_NEAR(share(green, [](const Tile& t) { return t.Name == "ThickForest" || t.Name == "HillForest"; }),
                0.25, 0.01);
    EXPECT_NEAR(share(green, [](const Tile& tile) { return tile.Name == "ThinForest"; }), 0.25, 0.01);

    request.Season = "Desert";
    // Changes the request it refers to and makes a new land with each call, so the green one above
    // must not be read from here on.
    const auto dunes = [&request](int32_t amount) {
        request.DunesAmount = amount;
        return share(generate(request), [](const Tile& tile) { return tile.Name == "Dunes"; });
    };
    EXPECT_EQ(dunes(0), 0);
    // For dunes just the order is tested, that more asked for gives more, and not the exact share.
    EXPECT_LT(dunes(50), dunes(100));
}

TEST_F(GeneratedLand, GivesEveryNationACapitalAndAFairIncome) {
    for (int32_t seed = 1; seed <= 10; ++seed) {
        SCOPED_TRACE(seed);
        ScenarioGenerationRequest request = usual(seed);
        // Even seeds get seas, odd ones don't, so five of the ten lands have a coast all round.
        request.GenerateSeas = seed % 2 == 0;
        request.PlayersAmount = 4;
        const Map& map = generate(request);
        std::map<QString, int> income, cities, harbours;
        for (const auto& tile : map.TilesTable) {
            if (!tile->IsVictoryPoint) continue;
            income[tile->OwnerName] += tile->MoneyProductionPerTurn;
            // Adds 1 or 0. Adding 0 still makes an entry, so a nation with nothing but villages
            // appears with a count of 0 and fails below.
            cities[tile->OwnerName] += tile->Name == "City" || tile->Type == "Harbour";
            harbours[tile->OwnerName] += tile->Type == "Harbour";
        }
        // Stops the test if a nation has no victory point, and ensures that the largest and
        // smallest below exist.
        ASSERT_EQ(income.size(), 4u);
        // The entries are pairs of name and income; without this they would be compared by name
        // first.
        const auto poorer = [](const auto& a, const auto& b) { return a.second < b.second; };
        const int most = std::max_element(income.begin(), income.end(), poorer)->second;
        const int least = std::min_element(income.begin(), income.end(), poorer)->second;
        // The allowed gap is a tenth of the largest income plus 1, but at least 15. With 100 the
        // limit is 15, as 11 is less; with 200 it is 21.
        EXPECT_LE(most - least, std::max(15, most / 10 + 1));
        for (const auto& [name, count] : cities) EXPECT_GT(count, 0) << qPrintable(name);
        // Without seas a nation may well have no harbour, so the last check is left out for odd
        // seeds.
        if (!request.GenerateSeas) continue;
        for (const auto& [name, count] : harbours) EXPECT_GT(count, 0) << qPrintable(name);
    }
}

// Nations of villages can't raise an army.
TEST_F(GeneratedLand, HasCapitalsAlsoWhereNoAirfieldFindsRoom) {
    ScenarioGenerationRequest request = usual(1);
    request.HillsAmount = 100;
    const Map& map = generate(request);
    // Only a tile named City counts here, so a nation that has just villages fails.
    for (const char* name : {"Player1", "Player2"}) {
        EXPECT_TRUE(std::ranges::any_of(map.TilesTable, [&](const auto& tile) {
            return tile->OwnerName == name && tile->Name == "City";
        })) << name;
    }
}

TEST_F(GeneratedLand, GivesWhoeverCanOnlySailAHarbour) {
    int islanders = 0;
    for (int32_t seed = 1; seed <= 30; ++seed) {
        SCOPED_TRACE(seed);
        ScenarioGenerationRequest request = usual(seed);
        // As much water and marsh as can be asked for, on a long narrow map with six nations, so
        // that some get cut off.
        request.WaterAmount = request.MarshAmount = 100;
        request.SizeX = 70;
        request.SizeY = 22;
        request.PlayersAmount = 6;
        const Map& map = generate(request);
        for (const Symbol nation : FindCutOffNations(map)) {
            ++islanders;
            EXPECT_TRUE(std::ranges::any_of(map.TilesTable, [&](const auto& tile) {
                return tile->OwnerName == nation && tile->Type == "Harbour";
            })) << qPrintable(nation.text());
        }
    }
    // If no nation had been cut off in the thirty lands, the loop above would have checked nothing
    // and passed.
    EXPECT_GT(islanders, 0);
}

TEST_F(GeneratedLand, LetsEverybodyComeToEveryTown) {
    int wars = 0;
    for (int32_t seed = 1; seed <= 60; ++seed) {
        SCOPED_TRACE(seed);
        ScenarioGenerationRequest request = usual(seed);
        request.WaterAmount = 70;
        const Map& map = generate(request);
        for (const char* nation : {"Player1", "Player2"})
            EXPECT_TRUE(FindLackingHarbours(map, nation).empty());
        for (const auto& tile : map.TilesTable) {  // to see that the harbours are needed
            // Done after the check above, as it spoils the map. The next seed makes a new one.
            if (tile->enumType == TileTypes::HARBOUR) tile->enumType = TileTypes::CITY;
        }
        // Adds 1 for a land in which Player1 would lack a harbour without those that were built.
        // The total must not stay at 0, or the first check would prove nothing.
        wars += !FindLackingHarbours(map, "Player1").empty();
    }
    EXPECT_GT(wars, 0);
}

// The coast may be so deep that an inlet begins on the sea.
TEST(Inlets, LeadInlandFromEverySide) {
    World world(40, 40);
    const ScenarioGenerationRequest request;
    ScenarioGenerationContext context(world.game, request);
    for (const auto& tile : context.Tiles) {
        // Distances 0 and 1 become sea, a coast two tiles deep, before the inlets are cut.
        if (context.GetDistanceToMapBorder(*tile) < 2) world.terrain("Sea", tile->PosX, tile->PosY);
    }
    CreateSeaInlets(context, 2, 4);
    for (const CoastlineBorderSide side : kBorderSides) {
        const auto isInland = [&](const auto& tile) {
            // The coast ends at distance 1, so sea at 4 or deeper must come from an inlet. The
            // inlet belongs to this side if no border is nearer to the tile than this one.
            const int32_t depth = context.GetDistanceToMapBorder(*tile);
            return tile->Type == "Sea" && depth >= 4 &&
                   GetDistanceFromBorderSide(world.map(), *tile, side) == depth;
        };
        EXPECT_TRUE(std::any_of(context.Tiles.begin(), context.Tiles.end(), isInland)) << int(side);
    }
}

// The picture of a harbour opens where the sea is.
TEST(Harbours, FaceTheSea) {
    // One bit for each side, clockwise from N, so that side 5 is 32. NW and N together are 33, and
    // the loop below turns sides 0 and 5 into sea.
    constexpr int N = 1, NE = 2, SE = 4, S = 8, SW = 16, NW = 32;
    // In an unbroken run of sea the middle side gives the number, N being 1 and NW 6. Of two
    // middle sides the later one clockwise counts: S and SW give 5. N with S is no such run and
    // gives 6. With no sea, or sea all round, there is no name.
    const std::map<int, const char*> names = {{0, nullptr},
                                              {N, "Harbour1"},
                                              {NW, "Harbour6"},
                                              {NW | N, "Harbour1"},
                                              {S | SW, "Harbour5"},
                                              {N | S, "Harbour6"},
                                              {NW | N | NE, "Harbour1"},
                                              {SE | S | SW, "Harbour4"},
                                              {SW | NW | N | NE, "Harbour1"},
                                              {SE | S | SW | NW, "Harbour5"},
                                              {N | NE | S | SW | NW, "Harbour6"},
                                              {N | NE | SE | S | SW, "Harbour3"},
                                              {63, nullptr}};
    for (const auto& [seaSides, name] : names) {
        // In a grid of hexes the neighbours of even and odd columns lie at different offsets, so
        // both are tried.
        for (const int column : {2, 3}) {
            SCOPED_TRACE(testing::Message() << "sides " << seaSides << ", column " << column);
            // A new world for each case, so no sea is left over from the last one. Row 3 in these
            // columns has six neighbours on the map, so the lookup below finds a tile on every
            // side.
            World world(6, 6);
            for (int side = 0; side < 6; ++side) {
                const Tile& next = *Utils::FindNeighbour(world.map(), column, 3, side);
                if (seaSides >> side & 1) world.terrain("Sea", next.PosX, next.PosY);
            }
            ScenarioGenerationRequest request;
            request.GenerateSeas = true;
            const ScenarioGenerationContext context(world.game, request);
            EXPECT_EQ(GetHarbourName(context, world.at(column, 3), ScenarioSettlementTier::Town),
                      Symbol(name));
        }
    }
}
