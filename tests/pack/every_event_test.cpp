// A scenario whose events fire each trigger and each action once, from its source to the last round.
#include "base/enum_names.h"
#include "battle/combat/death.h"
#include "battle/moves/capture.h"
#include "battle/session.h"
#include "battle/turn/turn_manager.h"
#include "board/unit_go.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "countries.h"
#include "folders.h"
#include "host/scenes.h"
#include "make_game.h"
#include "ports/dialogs.h"
#include "support/host.h"
#include "tile_table.h"
#include "unit_table.h"

#include <gtest/gtest.h>
#include <map>

namespace {

// The grids are written top down, while a town's second coordinate counts from the bottom. Havre
// at 1,4 falls on the second row of the owner grid, column 1, an F for France; Madrid at 1,1 falls
// on the last row but one, an S for Spain. Move a town and its letter has to move with it.
const char* const kEuropeMap = R"(title Test Europe
columns 10
rows 6
[terrain]
~.........
~.........
~.........
~.........
~.........
~.........
[towns]
1,4 | 1 | Havre | France | city
3,4 | 1 | Paris | France | city
5,4 | 1 | Metz | France | city
7,4 | 1 | Cologne | Nazi Germany | city
9,4 | 2 | Oslo | Norway | city
1,1 | 2 | Madrid | Spain | city
3,1 | 2 | Lisbon | Portugal | city
5,1 | 1 | Rome | Italy | city
7,1 | 2 | Brussels | Belgium | city
9,1 | 2 | Stockholm | Sweden | city
[owner 1940-01-01] F France, G Nazi Germany, I Italy, S Spain, P Portugal, B Belgium, N Norway, W Sweden
~FFFFFGGNN
~FFFFFGGNN
~FFFFFGGNN
~SPPIIBBWW
~SPPIIBBWW
~SPPIIBBWW
)";

// The events form a chain. Turn 2 brings the war and the alliance that two other events wait for;
// the test then takes Havre and Metz and destroys Stockholm's garrison to set off the rest. Order
// within a line counts: Sweden first has 100 income and then 150% of it, which makes the 150
// tested below.
const char* const kEventsScenario = R"(name Every event
date 1940-05-10
owners 1940-01-01
without purchases, research, upkeep, manpower, weather
[nations]
Nazi Germany | Axis | 500 | first
France | Allies | 400
Italy | Neutral | 100
Spain | Neutral | 100
Portugal | Neutral | 100
Belgium | Allies | 100
Norway | Neutral | 100
Sweden | Neutral | 100
[wars]
Nazi Germany against France, Belgium, Sweden
[armies]
Nazi Germany | Cologne | 1 Garrison
Sweden | Stockholm | 1 Garrison
[events]
turn 2 | message It begins.; Italy declares war on France; Spain allies with Portugal
date 1940-05-11 | destroy Madrid; land 5,3 Hill; name 5,3 Monte Rosa; Sweden founds 8,0; Portugal gives up Lisbon
war Italy against France | Sweden has 100 income; Sweden has 150% of its income; Italy gets 5 income
alliance Spain with Portugal | Norway has 50% of what its land pays; Portugal becomes Brazil
lost Havre | Italy makes peace with France; Italy gets 300 money; Italy gets 2 headquarters points; Spain loses its money
lost all of Havre, Metz | Belgium capitulates
lost one of Metz, Paris | Italy receives 1 Garrison; Italy deploys 1 Garrison at Rome; Italy takes Oslo
destroyed Stockholm | Spain joins Axis; Sweden makes peace with Axis; Estonia rises in Allies; Norway leaves
)";

// Takes the long way of a real game: the sources are packed, saved to a file and loaded into the
// one GameData, and the battle scene is started on top of it.
class EveryEvent : public HostTest {
  protected:
    EveryEvent() {
        // The QFile closes as the lambda returns, so the text is on disk before the reader gets
        // the name.
        const auto write = [&](const char* name, const char* text) {
            QFile file(dataFolder.filePath(name));
            EXPECT_TRUE(file.open(QIODevice::WriteOnly));
            file.write(text);
            return file.fileName();
        };
        *tiles = ReadTileTable(SOURCE_FOLDER "/content/terrain/tiles.csv");
        *units = ReadUnitTable(SOURCE_FOLDER "/content/units", Countries());
        const auto packed = MakeGame(Scenario::read(write("test.scenario", kEventsScenario)),
                                     BaseMap::read(write("test.map", kEuropeMap)), *tiles, *units);
        packed->SaveData(dataFolder.filePath("test.sav"));
        Session::reset();
        game.Load(dataFolder.filePath("test.sav"));
        // No nation waits for a person, so playRound can drive the turns by itself.
        for (const auto& player : game.listOfPlayers) player->IsComputer = true;
        Scenes::Load(Scene::Game);
        Host::Frame(0);
    }
    // The game data and the catalogues outlive the test as singletons and have to be emptied here.
    // The host is reset first, while the data behind its scene still exist.
    ~EveryEvent() override {
        Host::Reset();
        Session::reset();
        game.ResetData();
        tiles->clear();
        units->clear();
    }

    Player& nation(const char* name) { return *game.TryFindPlayerByName(name); }
    // The first tile with the name will do, since this map gives its towns nothing but a city. A
    // misspelt name throws instead of handing on a null.
    Tile& town(const char* name) {
        for (const auto& tile : game.map->TilesTable) {
            if (tile->CityName == name) return *tile;
        }
        throw std::out_of_range(name);
    }
    // NextTurn is repeated until turnCount changes, because one round takes the turns of several
    // nations.
    void playRound() {
        const int round = game.map->turnCount;
        while (game.map->turnCount == round) TurnManager::instance->NextTurn();
    }

    GameData& game = GameData::Instance();
    // These are the shared catalogues themselves, not copies: the constructor fills them in place
    // and the destructor clears them for the next test.
    std::shared_ptr<TileTable> tiles = OfficialTiles::GetInstance().Tiles;
    std::shared_ptr<std::vector<std::shared_ptr<Unit>>> units = OfficialUnits::GetInstance().Units;
};

}  // namespace

TEST_F(EveryEvent, ChangesWhatItSays) {
    std::map<ActionTypes, int> written;
    std::map<CheckTypes, int> triggers;
    for (const auto& event : game.map->Events) {
        ++triggers[event->CheckType];
        for (const auto& action : event->EventActions) ++written[action->Type];
    }
    // Value 0 is left out. An enumerator added later without an event in the scenario above fails
    // here by name.
    for (const auto& [name, type] : NamesOf(ActionTypes()).values)
        EXPECT_TRUE(type == 0 || written.contains(ActionTypes(type))) << "no event has " << name;
    for (const auto& [name, type] : NamesOf(CheckTypes()).values)
        EXPECT_TRUE(type == 0 || triggers.contains(CheckTypes(type))) << "no event waits for " << name;
    QStringList messages;
    // Collects the texts instead of showing them. The hook holds a local by reference, so it has
    // to be taken out again before the test ends.
    Dialogs::ShowEventMessageWindow.install([&](const QString& text) { messages << text; });
    Player &italy = nation("Italy"), &spain = nation("Spain"), &sweden = nation("Sweden");
    Player &portugal = nation("Portugal"), &france = nation("France"), &germany = nation("Nazi Germany");
    // Index 6 is Norway's place in [nations], counted from 0.
    const auto norway = game.listOfPlayers[6];  // outlives the nation's part in the game
    Tile &oslo = town("Oslo"), &lisbon = town("Lisbon"), &hill = *game.map->FindTile(5, 3);
    const int headquarters = italy.HighCommandPoints;
    const auto countUnits = [](const Player& player, bool inReserve) {
        const auto& units = player.ListOfUnits;
        return std::count_if(units.begin(), units.end(),
                             [=](auto& unit) { return unit->IsReserve == inReserve; });
    };

    // The second round's declaration of war and alliance set off further events.
    playRound();
    // Noted now, because the fall of Havre ends the first war and the loss of Stockholm's garrison
    // the second.
    const bool wereAtWar = italy.IsAtWarWith(&france) && sweden.IsAtWarWith(&germany);
    const bool wereAllied = spain.IsAlliedWith(&portugal);  // until Spain joins a faction
    // Read after the round, so that the 300 of the event are compared without what the round
    // itself brought.
    const int money = italy.MoneyAmount;
    UnitGO& conqueror = *town("Cologne").GroundUnit->unitGO;
    // Havre sets off its own event. Metz then completes the pair Havre and Metz, and also meets
    // the trigger that asks for one of Metz and Paris.
    for (const char* name : {"Havre", "Metz"}) EXPECT_TRUE(TryCaptureTile(conqueror, town(name)));
    DestroyUnit(*town("Stockholm").GroundUnit->unitGO, false);

    using enum ActionTypes;
    const std::map<ActionTypes, bool> changed = {
        {ADD_MONEY, italy.MoneyAmount == money + 300},
        {ADD_HQ_POINTS, italy.HighCommandPoints == headquarters + 2},
        {CAPITULATION, town("Brussels").ownerPlayer == &germany},
        {SPAWN_UNIT, countUnits(italy, false) == 1},
        {MAKE_PEACE, wereAtWar && !italy.IsAtWarWith(&france)},
        {MAKE_ALLIANCE, wereAllied},
        {FACTION_CHANGE, spain.Faction == "Axis"},
        {DECLARE_WAR, wereAtWar},
        {ADD_UNIT_RESERVE, countUnits(italy, true) == 1},
        {CHANGE_VP_OWNERSHIP, oslo.ownerPlayer == &italy},
        {SHOW_MESSAGE, messages == QStringList("It begins.")},
        {MAKE_PEACE_FACTION, wereAtWar && !sweden.IsAtWarWith(&germany)},
        {DESTROY_TILE, town("Madrid").Name == "City destroyed"},
        {COUNTRY_CHANGE, portugal.Country == "Brazil"},
        {RESET_INCOME, spain.MoneyAmount == 0},
        {SET_FIXED_INCOME, sweden.FixedIncome == 150},
        {SET_FIXED_INCOME_PERCENT, sweden.FixedIncome == 150},
        {SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT, norway->FixedIncome == oslo.MoneyProductionPerTurn / 2},
        {ADD_FIXED_INCOME, italy.FixedIncome == 5},
        {SET_TILE, hill.Name == "Hill" && hill.enumType == TileTypes::HILL},
        {ADD_VP, game.map->FindTile(8, 0)->IsVictoryPoint},
        {REMOVE_VP, !lisbon.IsVictoryPoint && !lisbon.ownerPlayer},
        {SET_TILE_NAME, hill.CityName == "Monte Rosa"},
        {ADD_PLAYER, game.listOfPlayers.back()->Country == "Estonia"},
        {REMOVE_PLAYER, !game.TryFindPlayerByName("Norway")},
    };
    // An action type that is written in the scenario but has no check in the map shows up as a
    // difference in size.
    EXPECT_EQ(changed.size(), written.size());
    for (const auto& [type, hasChanged] : changed) EXPECT_TRUE(hasChanged) << int(type);
    playRound();
    // Events that have run out leave the list, so whatever is still in it after another round
    // counts as a failure.
    for (const auto& event : game.map->Events) ADD_FAILURE() << qPrintable(event->Name) << " isn't over";
    Dialogs::ShowEventMessageWindow.install({});
}
