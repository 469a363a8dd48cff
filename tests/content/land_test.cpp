// The shipped kinds of terrain and the scenarios made of them.
#include "battle/combat/bombing.h"
#include "battle/session.h"
#include "board/sprites.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/database.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/way_pieces.h"
#include "editor/map/players/readiness.h"
#include "folders.h"
#include "support/official_content.h"

#include <QDir>
#include <QDirIterator>
#include <QSet>
#include <queue>

#include <gtest/gtest.h>

namespace {

// The tests ask the catalogues directly or load shipped scenarios into the one shared game and
// walk over its hexes.
class Land : public testing::Test {
  protected:
    static void SetUpTestSuite() { LoadOfficial<OfficialTiles, OfficialUnits>(); }
    // The loaded game and the session are shared by the whole program, so they are emptied after
    // each test and the next one starts without a map.
    ~Land() override {
        GameData::Instance().ResetData();
        Session::reset();
    }
    // The name must match exactly and in that very season; the same name in another season doesn't
    // count.
    static bool knows(const QString& name, Symbol season) {
        const auto& tiles = *OfficialTiles::GetInstance().Tiles;
        return std::any_of(tiles.begin(), tiles.end(),
                           [&](const auto& tile) { return tile->Name == name && tile->Season == season; });
    }
};

// Where a column of troops can walk: not over water, rivers without a bridge or mountains.
bool IsOpen(const Tile& tile) {
    return tile.Type != "Sea" && tile.Type != "Mountain" && (tile.Type != "River" || tile.Bridge);
}

// Spreads from the start over neighbours that pass the test, nearest first. The start itself
// belongs to the result without being tested, so a town on closed ground still has its
// surroundings searched. The neighbours of the hexes must have been filled in before.
QSet<const Tile*> Within(const Tile& start, bool (*open)(const Tile&)) {
    QSet<const Tile*> found{&start};
    std::queue<const Tile*> ways({&start});
    for (; !ways.empty(); ways.pop()) {
        for (const Tile* next : ways.front()->neighbours) {
            if (!open(*next) || found.contains(next)) continue;
            // Marked when it joins the queue and not when it leaves it, so a hex reached from
            // several sides is queued once and rings of hexes come to an end.
            found.insert(next);
            ways.push(next);
        }
    }
    return found;
}

// Nations without a town wait for an event that brings them in.
void ExpectArmiesOfTheTime(const GameData& game) {
    QSet<QString> holders;
    for (const auto& tile : game.map->TilesTable) {
        if (!tile->CityName.isEmpty()) holders.insert(tile->OwnerName);
    }
    for (const auto& player : game.listOfPlayers) {
        const std::string name = player->Name.text().toStdString();
        // Fails only for a player who holds a named town and has no unit at all.
        EXPECT_TRUE(!player->ListOfUnits.empty() || !holders.contains(player->Name))
            << name << " has no army";
        for (const auto& unit : player->ListOfUnits) {
            const auto shipped = Database::TryGetUnit(unit->Name, unit->Country);
            // The lines below read the shipped unit, so an unknown name has to end this check. It
            // leaves only this function; the caller goes on with the next check.
            ASSERT_TRUE(shipped) << unit->Name.text().toStdString();
            // A unit counts as available from the first day of its month: one of June 1941 may
            // stand on a map of 1 June 1941, but not on one of 31 May.
            EXPECT_LE(Date(shipped->ProductionYear, shipped->ProductionMonth, 1), game.map->Date)
                << name << " can't have " << unit->Name.text().toStdString() << " yet";
        }
    }
}

// A railway that breaks off in a field is the first fault that players see on a map.
void ExpectUnbrokenWays(const Map& map) {
    for (const auto& tile : map.TilesTable) {
        if (tile->Name.text().startsWith("RailroadCross")) continue;  // it may end in a siding
        // Pointers to the two fields let one loop check roads and railways alike. Each field is a
        // mask with one bit for each of the six sides.
        for (const auto way : {&WayPieces::Sides::road, &WayPieces::Sides::railroad}) {
            for (int side = 0; side < 6; ++side) {
                // Bit number side tells whether the way leaves there. A mask of 9, binary 001001,
                // is a straight piece through sides 0 and 3.
                if (!(WayPieces::SidesOf(tile->Name).*way >> side & 1)) continue;
                const Tile* next = Utils::FindNeighbour(map, tile->PosX, tile->PosY, side);
                // The neighbour must have the way on its opposite side, three further round: side
                // 4 here meets side (4 + 3) % 6 = 1 there. The map's edge, victory points and
                // forts take a way from any side.
                const bool goesOn = !next || next->IsVictoryPoint || next->Name == "Fort" ||
                                    (WayPieces::SidesOf(next->Name).*way >> (side + 3) % 6 & 1);
                // The message is built only on failure, and that needs a neighbour, since the
                // map's edge passes. So next isn't null here.
                EXPECT_TRUE(goesOn) << tile->Name.text().toStdString() << " ends at " << next->PosX << ','
                                    << next->PosY << ", " << next->Name.text().toStdString();
            }
        }
    }
}

// Towns on one mainland must be joined by ground that troops can cross.
void ExpectReachableTowns(const Map& map) {
    std::vector<const Tile*> towns;
    for (const auto& tile : map.TilesTable) {
        if (tile->IsVictoryPoint && tile->Type != "Sea") towns.push_back(tile.get());
    }
    // Hexes of the mainlands already searched, so that one town starts the search for each
    // mainland.
    QSet<const Tile*> seen;
    for (const Tile* town : towns) {
        if (seen.contains(town)) continue;
        const QSet<const Tile*> walked = Within(*town, IsOpen);
        // The same spread with only the sea as a barrier, which gives the whole mainland.
        const QSet<const Tile*> land = Within(*town, [](const Tile& tile) { return tile.Type != "Sea"; });
        seen += land;
        for (const Tile* other : towns) {
            // A town on this land that the walk missed is cut off by mountains or by rivers
            // without a bridge. Towns across the sea aren't on this land and aren't blamed.
            if (land.contains(other) && !walked.contains(other))
                ADD_FAILURE() << other->CityName.toStdString() << " can't be reached from "
                              << town->CityName.toStdString();
        }
    }
}

// In woods and marshes a gun may stand on a hex from which its team can't pull it away.
void ExpectGunsCanLeave(const Map& map) {
    for (const auto& tile : map.TilesTable) {
        const auto& gun = tile->GroundUnit;
        // Guns that can't move at all and those on a sea hex have no way out to check.
        if (!gun || gun->Type != "Artillery" || gun->MaxMP == 0 || tile->Type == "Sea") continue;
        const auto& around = tile->neighbours;
        // The cost of the hex is held against the gun's full movement: with 2 points it can enter
        // a hex that costs 2, but not one that costs 3.
        const auto takesIt = [&gun](const Tile* next) {
            return IsOpen(*next) && next->Type != "Marsh" && next->MPCost <= gun->MaxMP;
        };
        // A gun with nothing but sea around it is excused, as no hex next to it could be open.
        const bool isIslet =
            std::all_of(around.begin(), around.end(), [](const Tile* next) { return next->Type == "Sea"; });
        EXPECT_TRUE(isIslet || std::any_of(around.begin(), around.end(), takesIt))
            << gun->Name.text().toStdString() << " at " << tile->PosX << ',' << tile->PosY;
    }
}

// A campaign's battles, each of which may last until its last turn.
class CampaignCalendar {
  public:
    // Keeps the start of this battle and a link to each that may follow it. Both use the same form
    // of key, the campaigns' folder and the bare file name, so battles in different subfolders
    // find each other: for a/b/c/d.sav the last three parts are cut off and the key is a/d.
    void Note(const Map& map, const QString& file) {
        const QString campaigns = file.section('/', 0, -4) + '/';  // the folder of that nation's campaigns
        begins_[campaigns + QFileInfo(file).completeBaseName()] = map.Date;
        // The latest day on which the battle can end: 10 turns of 7 days put it 70 days after the
        // start.
        const Date end = map.Date.addDays(map.NumberOfTurnsToWin * map.NumberOfDaysThatGoesByPerTurn);
        // The next battle may depend on how this one ends, so there are up to four names; an empty
        // one leads nowhere.
        for (const QString& next : {map.NextMap, map.NextMap2, map.NextMapDefeat, map.NextMap2Defeat}) {
            if (!next.isEmpty()) links_.push_back({file, campaigns + next, end});
        }
    }
    // Call it after the last Note, because a battle may lead to one whose file is read later.
    void ExpectTimeToPass() const {
        for (const Link& link : links_) {
            SCOPED_TRACE(link.from.toStdString() + " leads to " + link.next.toStdString());
            // Looking up a missing key would give an empty date, so a link to an unknown battle
            // stops the check here.
            ASSERT_TRUE(begins_.contains(link.next));
            // The next battle may begin on the very day the one before it ends.
            EXPECT_GE(begins_[link.next], link.end);
        }
    }

  private:
    struct Link {
        QString from, next;
        Date end;
    };
    QMap<QString, Date> begins_;
    std::vector<Link> links_;
};

}  // namespace

// Gathers the names first, then asks for each of them in all three seasons, and at last for the
// pictures of the whole catalogue.
TEST_F(Land, EveryKindThatTheRulesNameExistsWithItsPicture) {
    QStringList names = {"Plain",
                         "Hill",
                         "Mountain",
                         "Marsh",
                         "Beach",
                         "ThickForest",
                         "Bocage",
                         "ThinForest",
                         "HillForest",
                         "Jungle",
                         "Hill jungle",
                         "Sea",
                         "Lake",
                         "Road",
                         "Village",
                         "Town",
                         "City",
                         "Factory",
                         "Airport",
                         "Refinery",
                         "Reinforcement",
                         "Trenches",
                         "Naval convoy route",
                         "Sea reinforcement"};
    for (int side = 1; side <= 6; ++side) {
        names << QString("Harbour%1").arg(side) << QString("SmallHarbour%1").arg(side);
    }
    for (int coast = 1; coast <= 63; ++coast) {
        if (coast != 31) names << QString("Coast%1").arg(coast);  // land on all sides makes a lake
    }
    // These names come from the tables of way pieces themselves, so a piece added there is
    // demanded here without a change to this test.
    for (const auto* pieces : {&WayPieces::kRoads, &WayPieces::kRailroads, &WayPieces::kRivers}) {
        for (const WayPiece& piece : *pieces) names << piece.name;
    }
    for (const auto* crossings : {&WayPieces::kBridges, &WayPieces::kRailroadBridges,
                                  &WayPieces::kIntersections, &WayPieces::kRailroadCrossings}) {
        for (const WayCrossing& crossing : *crossings) names << crossing.name;
    }
    for (const Symbol season : {"Summer", "Winter", "Desert"}) {
        for (const QString& name : names)
            EXPECT_TRUE(knows(name, season)) << season.text().toStdString() << ": " << name.toStdString();
    }
    // These two are asked for in the desert season only.
    for (const char* name : {"Dunes", "Desert rocks"}) EXPECT_TRUE(knows(name, "Desert")) << name;

    for (const auto& tile : *OfficialTiles::GetInstance().Tiles) {
        for (const int look : {1, 2, 3}) {
            EXPECT_TRUE(Utils::GetTileSprite(*tile, look))
                << tile->Season.text().toStdString() << ": " << tile->Name.text().toStdString();
        }
    }
}

// Without a picture of its ruins a hex can't be bombed.
TEST_F(Land, WhatBombersStrikeHasRuins) {
    for (const auto& tile : *OfficialTiles::GetInstance().Tiles) {
        const bool isPlace = tile->FilterType == "FilterVP" || tile->FilterType == "FilterHarbour";
        // Bridges are checked wherever they are; of the places and harbours, those of the sea type
        // are left out.
        if (!tile->Bridge && (!isPlace || tile->Type == "Sea")) continue;
        tile->IsVictoryPoint = true;
        EXPECT_TRUE(IsDestroyable(*tile))
            << tile->Season.text().toStdString() << ": " << tile->Name.text().toStdString();
    }
}

// A building of engineers replaces the terrain of its hex.
TEST_F(Land, BuildingsOfEngineersAreKindsOfTerrain) {
    for (const auto& unit : *OfficialUnits::GetInstance().Units) {
        if (!unit->TileBuilding) continue;
        // The name of a building must also be the name of a kind of terrain. The airfield is the
        // exception, as its terrain is called Airport.
        EXPECT_TRUE(knows(unit->Name == "Airfield" ? "Airport" : unit->Name.text(), "Summer"))
            << unit->Name.text().toStdString();
    }
}

TEST_F(Land, WinterComesToColdLandsOnly) {
    GameData& game = GameData::Instance();
    game.Load(CONTENT_FOLDER "/Standalone Scenarios/Europe 1939.sav");
    // Points into the loaded map, so it's of use only until another game is loaded.
    QHash<QString, const Tile*> towns;
    int frozenRivers = 0;
    for (const auto& tile : game.map->TilesTable) {
        if (tile->IsVictoryPoint) towns.insert(tile->CityName, tile.get());
        frozenRivers += tile->Type == "River" && tile->CanFreezeInWinter;
        const bool isCoast = tile->Type == "Sea" && tile->Name.text().startsWith("Coast");
        // Holds both ways: a sea hex named as a coast must have the coast filter, and no other hex
        // may have it.
        EXPECT_EQ(isCoast, tile->FilterType == "FilterCoast") << tile->Name.text().toStdString();
    }
    EXPECT_GT(frozenRivers, 0);
    for (const char* cold : {"Moscow", "Berlin", "Helsinki"}) {
        // Reading a missing town from the table would yield a null pointer, which the next line
        // would follow.
        ASSERT_TRUE(towns.contains(cold)) << cold;
        EXPECT_FALSE(towns[cold]->SeasonNeverChanges) << cold;
    }
    for (const char* mild : {"Rome", "Athens", "Algiers", "Lisbon"}) {
        ASSERT_TRUE(towns.contains(mild)) << mild;
        EXPECT_TRUE(towns[mild]->SeasonNeverChanges) << mild;
    }
}

// Loads each scenario in turn and runs the same checks on it; the dates of the campaigns are
// compared only after the last file.
TEST_F(Land, ScenariosCanBePlayed) {
    QStringList files;
    for (const char* folder : {"/Standalone Scenarios", "/Campaigns"}) {
        QDirIterator found(QString(CONTENT_FOLDER) + folder, {"*.sav"}, QDir::Files,
                           QDirIterator::Subdirectories);
        while (found.hasNext()) files << found.next();
    }
    // Without this a wrong folder would let the test pass with nothing checked.
    ASSERT_FALSE(files.isEmpty());
    CampaignCalendar calendar;
    QSet<QString> seen;  // several campaigns may hold the same battle
    for (const QString& file : files) {
        SCOPED_TRACE(file.toStdString());
        GameData& game = GameData::Instance();
        game.Load(file);
        // Noted before known battles are skipped: the same battle in another campaign has its own
        // key and links there.
        if (game.map->IsCampaign) calendar.Note(*game.map, file);
        const qsizetype known = seen.size();
        seen.insert(QFileInfo(file).fileName());
        // The set didn't grow, so a file of this name has already been checked.
        if (seen.size() == known) continue;
        // The searches for towns and guns below go from neighbour to neighbour and would find
        // nothing without this step.
        Utils::GetAllTilesNeighbours(*game.map);
        for (const auto& tile : game.map->TilesTable) tile->SetTileType();
        ExpectArmiesOfTheTime(game);
        ExpectUnbrokenWays(*game.map);
        ExpectReachableTowns(*game.map);
        ExpectGunsCanLeave(*game.map);
        EXPECT_EQ(FindFlaw(), QString()) << "as the map editor tells an author";
    }
    calendar.ExpectTimeToPass();
}
