// What the packer makes of a scenario's source, on a small map of two nations.
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "countries.h"
#include "folders.h"
#include "make_game.h"
#include "unit_table.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

// Column 0 is water, columns 1 to 4 are French and 5 to 7 German in each row, so the tests can
// pick land, sea or a side by the column alone. Havre with its port and factory makes three tiles,
// Paris with its airfield two.
const char* const kRhineMap = R"(title Rhine
columns 8
rows 5
[terrain]
~.......
~.......
~.......
~.......
~.......
[towns]
1,2 | 2 | Havre | France | city, port, factory
3,2 | 1 | Paris | France | city, airfield
6,2 | 1 | Cologne | Nazi Germany | city
[owner 1940-01-01] F France, G Nazi Germany, ~ water
~FFFFGGG
~FFFFGGG
~FFFFGGG
~FFFFGGG
~FFFFGGG
)";
const char* const kRhineScenario = R"(name Rhine
date 1940-05-10
owners 1940-01-01
[nations]
Nazi Germany | Axis | 500 | first
France | Allies | 400 | income 20 | fixed income 30
[wars]
Nazi Germany against France
)";

class Packer : public testing::Test {
  protected:
    // Opening for writing truncates the file, so a test may pack several times under the same
    // name. The check is an EXPECT because an ASSERT returns without a value and wouldn't compile
    // in a function that returns a QString.
    QString write(const char* name, const QString& text) const {
        QFile file(folder_.filePath(name));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(text.toUtf8());
        return file.fileName();
    }
    // Goes through files, as the readers take paths. A SourceError passes through to the caller,
    // which the test of the error lines relies on.
    std::unique_ptr<GameData> pack(const QString& more) const {
        // Static, so the tables are read once for the whole run and not again for each pack.
        static const auto table = ReadTileTable(SOURCE_FOLDER "/content/terrain/tiles.csv");
        static const auto classes = ReadUnitTable(SOURCE_FOLDER "/content/units", Countries());
        const BaseMap map = BaseMap::read(write("rhine.map", kRhineMap));
        return MakeGame(Scenario::read(write("rhine.scenario", kRhineScenario + more)), map, table, classes);
    }
    // Each test has a fixture of its own and so a fresh folder, which is deleted along with it.
    QTemporaryDir folder_;
};

// A town covers as many tiles as it has works, and they share its CityName. The pointers belong to
// the game, which has to outlive the list.
QList<const Tile*> TilesOf(const GameData& game, const QString& town) {
    QList<const Tile*> tiles;
    for (const auto& tile : game.map->TilesTable) {
        if (tile->CityName == town) tiles << tile.get();
    }
    return tiles;
}

}  // namespace

TEST_F(Packer, NamesTheLineThatItCantFollow) {
    // Each pair holds the appended text and the exact message. The entry at 3,2 fails because
    // Paris stands there.
    const std::pair<const char*, const char*> cases[] = {
        {"[armys]", "unknown section [armys]"},
        {"[armies]\nFrance | Paris | 1 Panzer II", "France has no Panzer II"},
        {"[armies]\nFrance | Lyon | 1 Garrison", "no place Lyon"},
        {"[holders]\nItaly | Paris", "Italy doesn't play"},
        {"[entries]\nFrance | 3,2", "something else stands at 3,2"},
        {"[goals]\nAxis | Lyon", "no town Lyon"},
        {"[goals]\nAxis | Paris | Harbour", "Paris has no Harbour"},
        {"[events]\nsoon | France capitulates", "nothing begins with soon"},
        {"[events]\nturn 2 | France sleeps", "nobody can France sleeps"},
        {"[events]\nturn 2 | France capitulates | perhaps", "unknown condition perhaps"},
        {"[events]\nturn 2 | France capitulates | from France",
         "only what is for computers only spares France"},
    };
    for (const auto& [lines, reason] : cases) {
        try {
            pack(lines);
            // Reached when pack has accepted the text, so a missing error is reported along with
            // the lines that caused none.
            ADD_FAILURE() << lines;
        } catch (const SourceError& error) {
            EXPECT_STREQ(error.what(), reason);
            // The mistake is in the last line of each text. "[armys]" has no line break and gives
            // 9; "[armies]" with one line below it gives 10.
            EXPECT_EQ(error.line, 9 + QString(lines).count('\n'));
        }
    }
}

TEST_F(Packer, PlacesFollowTheirTownAndTroopsTheirKind) {
    const auto game = pack(
        "[holders]\nNazi Germany | Havre\n[entries]\nFrance | 0,4 7,0\n[reserves]\nFrance | 2 Garrison\n"
        "[armies]\nFrance | Paris | 1 Garrison, 1 Morane-Saulnier M.S.406\nFrance | 0,1 | 1 Garrison\n"
        "Nazi Germany | 0,0 | 1 Scharnhorst class battleship, 1 Ju 87 B Stuka\n"
        "Nazi Germany | Havre | 3 Medium coastal battery\n");
    const auto havre = TilesOf(*game, "Havre");
    ASSERT_EQ(havre.size(), 3);  // the town, its port and its works
    // One line in [holders] has to hand over all three tiles, not just the city.
    for (const Tile* tile : havre) {
        EXPECT_EQ(tile->OwnerName, "Nazi Germany") << tile->Name.text().toStdString();
        EXPECT_FALSE(tile->Type == "Harbour" && tile->GroundUnit) << "a battery would close it to all ships";
    }
    for (const Tile* tile : TilesOf(*game, "Paris")) {
        // The fighter listed under Paris goes to the airfield by itself, and the city gets no
        // aircraft.
        EXPECT_EQ(tile->AirUnit != nullptr, tile->Type == "Airport");
        if (tile->Type == "Airport") continue;
        // The 20 is the income from France's line in the scenario. It shows on Paris's city tile,
        // the one city left to France once Havre is handed over.
        EXPECT_EQ(tile->EditorOverwrite_income, 20) << "twice what a city pays";
    }
    // The same kind of entry is named by its ground: 0,4 lies in the water column, 7,0 on land.
    EXPECT_EQ(game->map->FindTile(0, 4)->Name, "Sea reinforcement");
    EXPECT_EQ(game->map->FindTile(7, 0)->Name, "Reinforcement");
    EXPECT_TRUE(game->map->FindTile(0, 1)->GroundUnit) << "on ships";
    EXPECT_TRUE(game->map->FindTile(0, 0)->AirUnit) << "above its fleet";
    const auto france = game->TryFindPlayerByName("France");
    // The factor 2 counts the troops in the field, here the units under [armies].
    EXPECT_EQ(france->BonusManpower, 2 * france->GetFieldedManpower());
    EXPECT_EQ(france->FixedIncome, 30);
    const auto& units = france->ListOfUnits;
    // The reserves stand in the same list as the fielded units and differ by their flag, so they
    // have to be counted by it.
    EXPECT_EQ(std::count_if(units.begin(), units.end(), [](const auto& unit) { return unit->IsReserve; }), 2);
}

// Without a third field the goal is the city tile. With one, it is the tile of that type in the
// same town.
TEST_F(Packer, AGoalIsATownOrWhatBelongsToIt) {
    const auto game = pack("[goals]\nAxis | Havre\nAxis | Paris | Airport\n");
    QStringList goals;
    for (const auto& [tile, faction] : game->map->listOfVPThatNeedsToBeHeld)
        goals << tile->CityName + ", " + tile->Type.text();
    EXPECT_EQ(goals, QStringList({"Havre, City", "Paris, Airport"}));
}

// Paris has two tiles that are victory points, the city and the airfield. Of the four units the
// first in the list takes the city and the garrison the airfield, which leaves two heavy infantry
// to stand outside.
TEST_F(Packer, OneUnitHoldsTheTownWhileTheArmyCampsOutside) {
    const auto game = pack("[armies]\nFrance | Paris | 3 Heavy infantry, 1 Garrison | asleep, waits\n");
    std::map<QString, Symbol> holders;
    int inTheOpen = 0;
    for (const auto& tile : game->map->TilesTable) {
        if (!tile->GroundUnit) continue;
        // The words after the troops hold for the whole line, so the units camping outside are
        // asleep and waiting too.
        EXPECT_EQ(tile->GroundUnit->AsleepState, AsleepStates::SLEEP);
        EXPECT_TRUE(tile->GroundUnit->IsDefensive);
        if (tile->IsVictoryPoint) holders[tile->Type.text()] = tile->GroundUnit->Name;
        inTheOpen += !tile->IsVictoryPoint;
    }
    EXPECT_EQ(holders["City"], "Heavy infantry");
    EXPECT_EQ(holders["Airport"], "Garrison");
    EXPECT_EQ(inTheOpen, 2);
}

// The source jumps between two groups, 2,0 and 2,1 on one side, 4,3 and 4,4 on the other. The
// nation's list has to bring neighbours together: 2,0 then 2,1 then 4,3 then 4,4.
TEST_F(Packer, NeighboursFollowEachOther) {
    const auto game = pack(
        "[armies]\nFrance | 2,0 | 1 Garrison | ahead\nFrance | 4,4 | 1 Light infantry | ahead\n"
        "France | 2,1 | 1 Heavy infantry | ahead\nFrance | 4,3 | 1 Foreign Legion | ahead\n");
    QStringList names;
    for (const auto& unit : game->TryFindPlayerByName("France")->ListOfUnits) names << unit->Name.text();
    EXPECT_EQ(names, QStringList({"Garrison", "Heavy infantry", "Foreign Legion", "Light infantry"}));
}

TEST_F(Packer, EventsSayWhatTheSourceSays) {
    const auto game = pack(R"([events]
date 1940-06-14 | Nazi Germany takes Havre; France capitulates; message The end. | historical, unless conquered
lost all of Paris, Havre | France makes peace with Axis; France joins Neutral | computers only, not before turn 3
turn 4 | France deploys 2 Garrison at Paris; France gets 50 income; Italy enters Axis | chance 40, times 2
war France against Nazi Germany | France receives 1 Garrison, 1 Canon de 75 mle 1897 | people too
date 1940-06-17 | Nazi Germany takes Paris; France reads The king enters the palace. | computers only, from France
turn 5 | Axis reads The coast is ours.
)");
    const auto& events = game->map->Events;
    // An ASSERT, because the checks below index the list up to 5.
    ASSERT_EQ(events.size(), 6u);
    const auto types = [](const Event& event) {
        QList<ActionTypes> types;
        for (const auto& action : event.EventActions) types << action->Type;
        return types;
    };
    using enum ActionTypes;

    const Event& fall = *events[0];
    EXPECT_EQ(fall.CheckType, CheckTypes::DATE);
    EXPECT_EQ(fall.CheckDate, Date(1940, 6, 14));
    EXPECT_TRUE(fall.HistoricalFocusOnly);
    // One "takes Havre" becomes three actions, one for each tile of the town, so the capitulation
    // is at index 3 and the message at index 4.
    EXPECT_EQ(types(fall), QList({CHANGE_VP_OWNERSHIP, CHANGE_VP_OWNERSHIP, CHANGE_VP_OWNERSHIP, CAPITULATION,
                                  SHOW_MESSAGE}));
    // This is what "unless conquered" turns into.
    EXPECT_TRUE(fall.EventActions[0]->OriginalOwnerOnly);
    EXPECT_EQ(fall.EventActions[4]->MessageText, "The end.");

    const Event& peace = *events[1];
    EXPECT_EQ(peace.CheckType, CheckTypes::VPS_LOSSES);
    // Here a town counts once, however many tiles it has: Paris and Havre make 2.
    EXPECT_EQ(peace.VPsToBeLost.size(), 2u);
    EXPECT_EQ(types(peace), QList({MAKE_PEACE_FACTION, FACTION_CHANGE}));
    EXPECT_TRUE(peace.AIonly);
    // The source line has no "from", so the nation comes from the rest of the event.
    EXPECT_EQ(peace.MasterPlayer, "France");
    EXPECT_EQ(peace.DontCheckBeforeTurnCount, 3);

    const Event& relief = *events[2];
    EXPECT_EQ(relief.CheckTurnCount, 4);
    EXPECT_EQ(relief.Chance, 40);
    EXPECT_EQ(relief.MaxExecutions, 2);
    // "2 Garrison" becomes two actions with one unit each, and the check of hexOf makes sure that
    // they don't land on the same hex.
    EXPECT_EQ(types(relief), QList({SPAWN_UNIT, SPAWN_UNIT, ADD_FIXED_INCOME, FACTION_CHANGE}));
    const auto hexOf = [&](int i) {
        return QPoint(relief.EventActions[i]->PosX, relief.EventActions[i]->PosY);
    };
    EXPECT_NE(hexOf(0), hexOf(1));
    EXPECT_TRUE(game->TryFindPlayerByName("Italy")) << "who enters later plays from the start";

    EXPECT_EQ(events[3]->CheckType, CheckTypes::WAR_DECLARATION);
    EXPECT_TRUE(events[3]->ForceHumanApplyEvent);
    EXPECT_EQ(events[3]->EventActions[0]->UnitName, "Garrison");
    // The garrison is carried by its name, but the gun by a unit of its own, which has to arrive
    // horsed and with 3 movement points.
    const auto& gun = events[3]->EventActions[1]->Unit;
    ASSERT_TRUE(gun);
    EXPECT_TRUE(gun->IsHorsed);
    EXPECT_EQ(gun->MaxMP, 3);

    // "from France" decides here, although the first action of the event belongs to Nazi Germany.
    EXPECT_EQ(events[4]->MasterPlayer, "France") << "who loses by it";
    // Taken from the back, as Paris with its airfield puts more than one action before it.
    const EventAction& news = *events[4]->EventActions.back();
    EXPECT_EQ(news.TargetPlayerName1, "France");
    EXPECT_EQ(news.MessageText, "The king enters the palace.");

    EXPECT_EQ(events[5]->EventActions[0]->TargetPlayerName1, "Nazi Germany") << "of the side, who plays now";
}

TEST_F(Packer, ASidesTextsGoToItsNationsWithoutTheirOwn) {
    // Packs afresh for each call and returns the text by value, since the game is gone when the
    // lambda ends.
    const auto victoryOf = [&](const QString& more) {
        const auto game = pack("[texts]\nAllies | Hold | Held | Lost\n" + more);
        // Nazi Germany is on the Axis side, so a text for the Allies must not reach it.
        EXPECT_TRUE(game->TryFindPlayerByName("Nazi Germany")->ScenarioVictoryText.isEmpty());
        return game->TryFindPlayerByName("France")->ScenarioVictoryText;
    };
    EXPECT_EQ(victoryOf(""), "Held");
    EXPECT_EQ(victoryOf("France | Hold | Free | Lost\n"), "Free");
}

TEST_F(Packer, ACampaignIsLedByItsNation) {
    const auto game = pack("[campaigns]\nFrance | Western | 1940 | Rhine, Ruhr | -\n");
    // Reads back the file that pack has just written, so the pack has to come first.
    JoinCampaign(*game, Scenario::read(folder_.filePath("rhine.scenario")).campaigns.first());
    // France is second in [nations]; joining the campaign has to move it to the front.
    const Player& leader = *game->listOfPlayers.front();
    EXPECT_EQ(leader.Country, "France");
    EXPECT_TRUE(leader.IsPlayingFirst && leader.IsPlaying && !leader.IsComputer);
    EXPECT_TRUE(game->listOfPlayers.back()->IsComputer);
    EXPECT_TRUE(game->map->IsCampaign);
    // The field "Rhine, Ruhr" names two maps, of which this is the second. The "-" after it stands
    // for no map on defeat.
    EXPECT_EQ(game->map->NextMap2, "Ruhr");
    EXPECT_TRUE(game->map->NextMapDefeat.isEmpty());
}
