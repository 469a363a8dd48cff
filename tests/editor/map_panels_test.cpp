// An author at the panels for nations and armies.
#include "battle/selection.h"
#include "board/board.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/database.h"
#include "core/world/map.h"
#include "editor/map/editor_bar.h"
#include "editor/map/hand.h"
#include "editor/map/land_tools.h"
#include "editor/map/map_files.h"
#include "editor/map/placement.h"
#include "editor/map/players/nation_list.h"
#include "editor/map/players/nation_strip.h"
#include "editor/map/players/scenario_settings.h"
#include "editor/map/strokes.h"
#include "editor/map/tools_panel.h"
#include "editor/map/units/owner_tab.h"
#include "editor/map/units/units_tab.h"
#include "editor/map/units/victory_points.h"
#include "host/scenes.h"
#include "menus/menu.h"
#include "support/captions.h"
#include "support/press_key.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/store/store.h"
#include "ui/battle/units/disbanding.h"
#include "ui/dialogs.h"

namespace {

// The fixture builds on MenuTest and starts each test in the editor with a new 6 by 5 map that
// already has two nations. Tests then press the buttons of the panels and read the outcome from
// the panels or from the game data.
class MapPanels : public MenuTest {
  protected:
    MapPanels() {
        Open();
        MapFiles::OpenNew("Alpine", 6, 5);
        // The test bodies take panels from static instance pointers and from the scene root, so
        // the host runs for a moment after the map is opened and before any body begins.
        Host::RunFor(0.2);
    }
    // The selected map is static and would outlive the fixture, so it is given up here and the
    // next test does not inherit it.
    ~MapPanels() override { EditedMap::selectedMap.reset(); }

    // A dropdown is chosen by index, so the value is first looked up in the list. A value that is
    // not in the list yields the list's size, one past the last named entry, and not an error.
    static void Choose(Dropdown& list, const std::vector<Symbol>& values, Symbol value) {
        list.Choose(int(std::find(values.begin(), values.end(), value) - values.begin()));
    }

    // The reference to the game data stays the same for the whole test, while game.map is read
    // afresh at each use and so follows a second OpenNew.
    const GameData& game = GameData::Instance();
};

}  // namespace

TEST_F(MapPanels, NationsComeAndGo) {
    ScenarioSettings& settings = *ScenarioSettings::instance;
    settings.Show();
    settings.isMapReady.Click();
    EXPECT_EQ(settings.error_Description.text(), "Player1 has no country set.");
    settings.listOfPlayers[0].playerSelection_button.Click();
    Choose(settings.nation.country_dropdown, Database::Countries(), "Norway");
    // Nobody has pressed the ready button again. Choosing a country for the first nation is enough
    // to move the complaint on to the second.
    EXPECT_EQ(settings.error_Description.text(), "Player2 has no country set.") << "it is checked anew";
    settings.listOfPlayers[1].playerSelection_button.Click();
    // Clicking a row makes its nation the current one. The list holds pointers, so this reference
    // stays good when the play order changes further down.
    Player& second = *Turn::now().currPlayer;
    Choose(settings.nation.country_dropdown, Database::Countries(), "Finland");
    Choose(settings.nation.faction_dropdown, Database::factions, "Axis");
    EXPECT_TRUE(second.Country == "Finland" && second.Faction == "Axis");
    // Index size() is one past the named factions, an extra entry that makes the nation's own
    // country its faction, here Finland.
    settings.nation.faction_dropdown.Choose(int(Database::factions.size()));
    EXPECT_EQ(second.Faction, "Finland") << "a faction of its own";
    // A number that is too high is refused, not cut to the limit: the field reports a problem and
    // the points stay at 0.
    settings.nation.startHQpoints_inputfield.written().SetValue("40000");
    EXPECT_FALSE(settings.nation.startHQpoints_inputfield.written().problem().isEmpty());
    EXPECT_EQ(second.HighCommandPoints, 0);
    // Play order 0 moves Finland to the head of the list, so list positions mean other nations
    // from here on.
    settings.nation.playOrder_inputfield.written().SetValue("0");
    EXPECT_EQ(game.listOfPlayers.front().get(), &second);

    settings.addPlayer.Click();
    EXPECT_EQ(game.listOfPlayers.size(), 3u);
    // No row was clicked, yet the country stands at entry 0: the panel has turned to the added
    // nation, and the removal that follows concerns that one.
    EXPECT_EQ(settings.nation.country_dropdown.value(), 0);
    settings.nation.removePlayer_button.Click();
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_EQ(game.listOfPlayers.size(), 2u);
    EXPECT_FALSE(settings.showsNation());
    // With two nations left the button neither removes nor asks. The last check looks at shown()
    // as well, because the earlier window may still be the active one although it is closed.
    settings.listOfPlayers[0].playerSelection_button.Click();
    settings.nation.removePlayer_button.Click();
    EXPECT_EQ(game.listOfPlayers.size(), 2u);
    EXPECT_FALSE(ConfirmationWindowGO::active && ConfirmationWindowGO::active->shown());
}

TEST_F(MapPanels, BordersAreDrawnThoughBattlesHideThemAlsoAtTowns) {
    PlayerSettings::Instance().ShowBorders = false;
    // The two towns are neighbours and get different owners, so a border runs between them. A
    // count of exactly 1 rules out both a hex without a border and one entered twice.
    TileGO* const towns[] = {game.map->FindTile(2, 2)->tileGO, game.map->FindTile(3, 2)->tileGO};
    for (const size_t i : {0, 1}) SwitchVictoryPoint(*towns[i], TownRank::Normal, *game.listOfPlayers[i]);
    for (TileGO* town : towns) EXPECT_EQ(std::ranges::count(Board::instance->borderHexes(), town), 1);
}

TEST_F(MapPanels, AFlagStandsForTheNationOfToday) {
    Turn::now().currPlayer = &Nations::Add();
    Host::RunFor(0.1);
    NationStrip& strip = *NationStrip::instance;
    // While the strip is hidden, one nation goes and another comes. Since both bear the same name
    // and stand in the same place, a strip that compared names or counts would notice nothing and
    // its flag would lead to the removed nation.
    strip.Hide();  // with the rest of the interface
    Nations::Remove(*Turn::now().currPlayer);
    Player& successor = Nations::Add();  // who gets the same name
    Turn::now().currPlayer = &successor;
    strip.Show();
    Host::RunFor(0.1);
    // The map starts with two nations, so index 2 is the added one. The pointer comparison proves
    // that the click leads to the living nation.
    strip.nations[2].button.Click();
    EXPECT_EQ(Turn::now().currPlayer, &successor);
}

TEST_F(MapPanels, AGeneratedRiverIsTakenBackAndNothingElse) {
    // The larger map replaces the fixture's and gives the river room to run.
    MapFiles::OpenNew("Alpine", 40, 30);
    Host::RunFor(0.2);
    const auto rivers = [&] {
        return std::ranges::count_if(game.map->TilesTable,
                                     [](auto& tile) { return tile->Name.text().startsWith("River"); });
    };
    LandTools& tools = *LandTools::instance;
    tools.Generate(LandTools::River);
    const auto length = rivers();
    ASSERT_GT(length, 3);
    const auto& tiles = game.map->TilesTable;
    // The outer star reaches the tile through the iterator and its shared pointer. The assertion
    // above guarantees that there is a river tile to find.
    Tile& painted = **std::ranges::find_if(tiles, [](auto& t) { return t->Name.text().startsWith("River"); });
    // One river tile is painted over after the river was made. At least four tiles were river, so
    // at least three still are, and undoing must tell them from this one.
    painted.Name = painted.Type = "City";
    RefreshLand({painted.tileGO});
    // Control stays down for the rest of the test, which turns both later presses of Z into undo.
    Input::Press(KeyCode::LeftControl);
    MapFiles::QuitToMainMenu();
    PressKey(KeyCode::Z);
    EXPECT_GT(rivers(), 0) << "a question comes first";
    // Closing the window without a yes keeps the editor open, and the same keys now reach it.
    ConfirmationWindowGO::active->Close();
    PressKey(KeyCode::Z);
    EXPECT_EQ(rivers(), 0);
    EXPECT_EQ(painted.Name, "City");
}

TEST_F(MapPanels, WhatCannotBeTakenBackIsAskedFirst) {
    // The helper notes whether a question is open before it says yes, since the answer may close
    // the window. It returns that note.
    const auto answer = [] {
        const bool isAsked = bool(ConfirmationWindowGO::active);
        if (isAsked) ConfirmationWindowGO::active->yes_button.Click();
        return isAsked;
    };
    ToolsPanel& tools = *Scenes::Root().Find<ToolsPanel>();
    // Each question gets a yes, so the tools really run, one after another on the same map.
    for (const char* tool :
         {"btn-randomize terrain", "btn-reset terrain", "btn-generate roads", "btn-spawn units in vps",
          "btn-spawn garrisons in vps", "btn-remove all units on vps only", "btn-remove all units"}) {
        ::Find(tools.tools, &MapToolRow::button, tool)->Click();
        EXPECT_TRUE(answer()) << tool;
    }

    Turn::now().currPlayer = game.listOfPlayers.front().get();
    Turn::now().currPlayer->Country = "Finland";
    Tile& town = *game.map->FindTile(2, 2);
    // The owner tab works on the tile in the hand, so the town is put there before its rank button
    // is pressed.
    Hand::now().selectedPlacedTile = town.tileGO;
    Host::RunFor(0.1);
    Button& rank = Scenes::Root().Find<OwnerTab>()->ranks[0].button;
    // The first click makes the town a victory point and the second takes it away. In the first
    // round this happens at once and without a question. In the second round the town is named in
    // a goal, so it stays until the yes.
    for (const bool isNamed : {false, true}) {
        rank.Click();
        ASSERT_TRUE(town.IsVictoryPoint);
        // The goals are keyed by the shared pointer from the tile table, so a plain reference to
        // the tile would not do as the key.
        if (isNamed) game.map->listOfVPThatNeedsToBeHeld[game.map->TilesTable.at(2, 2)] = "Axis";
        rank.Click();
        EXPECT_EQ(town.IsVictoryPoint, isNamed);
        EXPECT_EQ(answer(), isNamed);
        EXPECT_FALSE(town.IsVictoryPoint);
    }
}

TEST_F(MapPanels, TheTownAtHandFollowsItsNationToAnotherCountry) {
    Player& nation = *game.listOfPlayers.front();
    nation.Country = "Finland";
    Turn::now().currPlayer = &nation;
    TileGO& town = *game.map->FindTile(2, 2)->tileGO;
    SwitchVictoryPoint(town, TownRank::Normal, nation);
    // The original owner is set as a country name apart from the owner, so both have to be carried
    // along when the nation changes its country.
    SetOriginalOwner(*town.tile, "Finland");
    RightClickOnTile(town);
    // The tab gets time to show Finland first. The later check therefore proves a refresh and not
    // merely a correct first display.
    Host::RunFor(0.1);
    Nations::SetCountry(nation, "Norway");
    Host::RunFor(0.1);
    const OwnerTab& tab = *Scenes::Root().Find<OwnerTab>();
    EXPECT_TRUE(tab.owner.text() == "Norway" && tab.originalOwnerCountry_inputfield.text() == "Norway");
}

TEST_F(MapPanels, OneWindowAtATimeIsOpen) {
    Turn::now().currPlayer = game.listOfPlayers.front().get();
    Turn::now().currPlayer->Country = "Finland";
    for (EditorBarButton& row : EditorBar::instance->buttons) {
        if (row.group() != EditorButton::Windows || row.icon() == "hide") continue;
        row.button.Click();
        Host::RunFor(0.1);
        int open = 0;
        // The sum runs over all buttons of the bar, other groups included. It is 1 only if the new
        // window is open and the one from the previous round has closed.
        for (const EditorBarButton& one : EditorBar::instance->buttons) open += one.isLit();
        EXPECT_EQ(open, 1) << row.icon().toStdString();
    }
}

TEST_F(MapPanels, BoughtUnitsAreSetDownByHand) {
    Player& nation = *game.listOfPlayers.front();
    nation.Country = "Finland";
    nation.IsComputer = true;  // an author works for anybody
    Turn::now().currPlayer = &nation;
    StoreGO& store = *StoreGO::instance;
    store.OpenPanelInPurchaseMode();
    game.listOfPlayers[1]->Country = "Sweden";
    store.AddToBasket(*store.offers[0].unit);
    store.SelectCountryFilter("Sweden");
    EXPECT_EQ(Turn::now().currPlayer->Country, "Sweden") << "who wants Swedes buys for Sweden";
    // The filter made Sweden the buyer. Going back to recipient 0 lets the purchase go to the
    // first nation, whose list is read below.
    store.recipient.Choose(0);
    store.AddToBasket(*store.offers[0].unit);
    store.BuyAll();
    Host::RunFor(0.1);
    ReservePanelGO& reserve = *ReservePanelGO::instance;
    // A purchase closes the store and brings up the reserve, from where the units are set down.
    ASSERT_TRUE(reserve.shown() && !store.shown());
    // This shared pointer keeps the unit alive to the end of the test, even once it is to be
    // disbanded.
    const std::shared_ptr<Unit> unit = nation.ListOfUnits.front();
    TileGO& hex = *game.map->FindTile(2, 2)->tileGO;
    reserve.GetUnit(unit);
    PerformClick(hex);
    Host::RunFor(0.1);
    EXPECT_EQ(hex.tile->GroundUnit, unit);
    // Taking a unit in hand sets a weak pointer in the selection. For a unit already on the map it
    // stays empty, so lock() yields null.
    reserve.GetUnit(unit);
    EXPECT_FALSE(Selection::now().unitToDeploy.lock()) << "it would stand on two hexes";

    UnitsTab& tab = *Scenes::Root().Find<UnitsTab>();
    ASSERT_TRUE(tab.shown());
    tab.customHealthForUnit_Inputfield.written().SetValue("60");
    EXPECT_EQ(unit->HPmodifierOnScenarioStart, 60);
    tab.setDefensiveButton.Click();
    EXPECT_TRUE(unit->IsDefensive);
    // Relocating is the way back: the unit is in reserve again, the hex is free and the tab shows
    // its empty state.
    tab.relocateUnitButton.Click();
    Host::RunFor(0.1);
    EXPECT_TRUE(unit->IsReserve && !hex.tile->GroundUnit && tab.empty.visible());
    AskToDisband(unit);
    reserve.GetUnit(unit);
    EXPECT_FALSE(Selection::now().unitToDeploy.lock()) << "it would stand there for nobody";
}
