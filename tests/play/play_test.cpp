// The game as a player meets it: from the main menu through settings and a scenario to its end, with a save
// on the way, and on to the next scenario.
#include "battle/selection.h"
#include "board/board.h"
#include "core/players/turn.h"
#include "i18n/translate.h"
#include "menus/main_menu.h"
#include "menus/settings_menu.h"
#include "menus/standalone_scenarios.h"
#include "player.h"
#include "support/battlefield.h"
#include "support/host.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/story/end_panel.h"
#include "ui/battle/top_bar.h"
#include "ui/battle/units/command_bar.h"
#include "ui/dialogs.h"

namespace {

// The turn counter at which the player stops ending turns and saves.
constexpr int kRounds = 10;

// Finland stands before the gates of Leningrad.
void WriteScenario(const QString& path, const char* next) {
    // The unit on column 4 stands next to Leningrad on column 5 of the same row, so a single order
    // can take the town and end the battle.
    World world(10, 6);
    world.nation("Finland").town("Viipuri", 2, 2).nation("Soviet Union").town("Leningrad", 5, 2);
    for (const char* country : {"Finland", "Soviet Union"}) world.player(country).Faction = country;
    // Each player keeps a set of enemies of its own, so the war is entered on both sides.
    world.player("Finland").PlayersAtWar.emplace().insert("Soviet Union");
    world.player("Soviet Union").PlayersAtWar.emplace().insert("Finland");
    world.nation("Finland").unit("Jäger", 4, 2);
    Unit& unit = world.unitAt(4, 2);
    const int id = unit.ID;
    const Symbol owner = unit.OwnerName, country = unit.Country;
    // The assignment replaces the whole unit on the map, also its number, owner and country. These
    // three are kept from before and put back, or the map's unit would no longer be Finland's.
    unit = Kinds::Infantry();
    unit.ID = id;
    unit.OwnerName = owner;
    unit.Country = country;
    world.map().Date = Date(1941, 6, 25);
    world.map().NumberOfDaysThatGoesByPerTurn = 1;
    world.map().IsCampaign = true;
    world.map().NextMap = next;
    world.game.SaveData(path);
}

class Play : public HostTest {
  protected:
    Play() {
        // Both files are written before the menu loads, so that they exist when scenarios are
        // looked for, and the first can lead to the second.
        WriteScenario(dataFolder.filePath("Maps/First.sav"), "Second");
        WriteScenario(dataFolder.filePath("Maps/Second.sav"), "");
        Scenes::Load(Scene::MainMenu);
        player.WaitForMenu();
    }
    // GameData is shared by the whole process, so the battle must not stay in it for the next
    // test.
    ~Play() override { GameData::Instance().ResetData(); }

    void WaitForBattle() {
        // The scene can be active before its command bar exists, and the bar is used right after
        // this.
        player.WaitFor("the battle", [] { return Scenes::Active() == Scene::Game && CommandBar::instance; });
    }
    static int Round() { return GameData::Instance().map->turnCount; }

    GameWindow window{QSize(1280, 720)};
    PlayerAtWindow player{window};
};

}  // namespace

TEST_F(Play, FromTheMenuToTheNextScenario) {
    player.Choose("btn-settings");
    SettingsMenu& settings = *SettingsMenu::instance;
    player.Press(settings.search, "the search for settings");
    player.Write("fast ai");
    // The rows shrink as the search takes effect. Two remain, so the right one is told by its
    // translated name and not by its place.
    player.WaitFor("the setting", [&] { return settings.rows.size() == 2; });
    for (SettingRow& row : settings.rows) {
        if (row.name.text() == Translate("tggl-fast AI")) player.Press(row.toggle(), "the computer's pace");
    }
    EXPECT_TRUE(PlayerSettings::Instance().FastAI);
    player.Key(Qt::Key_Escape);

    player.Choose("btn-play");
    player.Choose("btn-standalone scenarios");
    StandaloneScenariosMenu& scenarios = *StandaloneScenariosMenu::instance;
    player.Press(scenarios.mapSearch_inputfield, "the search for scenarios");
    player.Write("first");
    player.WaitFor("the scenario", [&] { return scenarios.scenarios.size() == 2; });
    player.Press(scenarios.scenarios[1].choose, "the scenario");
    player.WaitFor("its nations", [&] { return scenarios.nations.size() == 2; });
    player.Press(scenarios.nations[0].choose, "Finland");
    player.Press(scenarios.startButton, "the start");

    WaitForBattle();
    player.Press(BriefingPanel::instance->startResumeButton, "the briefing's end");
    // With the counter at 3, the press ends the turn, and the wait lasts until it is at least 4
    // and a person has the turn again. Waiting for the counter alone could press the button during
    // a computer's turn.
    while (Round() < kRounds) {
        const int round = Round();
        player.Press(CommandBar::instance->endTurn, "the end of the turn");
        player.WaitFor("the computer's turn", [&] {
            // The question whether to end the turn may or may not come, so it is answered from
            // within the wait whenever it is open.
            if (ConfirmationWindowGO::active) player.Press(ConfirmationWindowGO::active->yes_button, "yes");
            return Round() > round && !Turn::now().currPlayer->IsComputer;
        });
    }

    player.Press(Scenes::Root().Find<TopBar>()->menu, "the menu's button");
    player.Press(GameMenu::instance->quicksave, "the quick save");
    player.Press(GameMenu::instance->mainMenu, "the way to the menu");
    player.WaitFor("the question", [] { return bool(ConfirmationWindowGO::active); });
    player.Press(ConfirmationWindowGO::active->yes_button, "yes");
    player.WaitFor("the menu", [] { return Scenes::Active() == Scene::MainMenu && MainMenu::instance; });
    player.Choose("btn-continue");
    WaitForBattle();
    // The saved game must go on in the round in which it was left, not at the scenario's start.
    EXPECT_EQ(Round(), kRounds);
    // Asked first, because Press waits for a control that can be used and would throw if no
    // briefing came.
    if (BriefingPanel::instance->shown())
        player.Press(BriefingPanel::instance->startResumeButton, "the briefing's end");

    // Looks up the map on each call, since loading the save may have put another one in place.
    const auto hex = [](int column) { return GameData::Instance().map->FindTile(column, 2)->tileGO; };
    player.Press(*hex(4));
    // The second press is an order only if a unit is selected, so the selection must have arrived
    // before it.
    player.WaitFor("the unit", [] { return bool(Selection::now().selectedUnitGO); });
    player.Press(*hex(5));
    player.WaitFor("the victory", [] { return EndPanel::instance->shown(); });
    // Its end first keeps presses that were meant for the map from choosing the next battle.
    player.WaitFor("the next scenario", [&] {
        // The condition also acts: until the second map is there, it presses the choice again on
        // each pass, but not while a scene loads. The answer was taken before the press, so
        // success shows on a later pass.
        const bool isNext = GameData::Instance().map->FileName == "Second";
        if (!isNext && !Scenes::IsLoading())
            player.Press(EndPanel::instance->nextScenarioChoice1_Button, "the next scenario");
        return isNext;
    });
}
