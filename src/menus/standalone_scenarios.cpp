/*
 * Lets the player pick a scenario, hand its nations to people or computers, and start the game.
 * MapChoice loads a file in a routine; the sheet then owns the view of that game, and the nation
 * rows write their choices into its players. RefreshStart follows a change of who leads, and
 * decides which buttons are there and whether starting is refused. An empty selectedMap_ means
 * that nothing can be started, and hasDecidedOnTurns_ keeps suggestions from overruling the
 * player's own choice about taking turns.
 */
#include "menus/standalone_scenarios.h"

#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/players/whose_turn.h"
#include "core/world/map.h"
#include "host/desktop.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/file_order.h"
#include "menus/folder_watch.h"
#include "menus/menu_entry.h"
#include "menus/open_battle.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

#include <QDir>

static const InScene<StandaloneScenariosMenu> kStandaloneScenariosMenuInScene({Scene::MainMenu},
                                                                              {.isHidden = true});
// The panel is given as a function because instance is set only in OnCreate, long after this entry
// has been built.
static const MenuEntry kScenariosEntry({.section = MenuSection::Play,
                                        .place = 20,
                                        .icon = "map",
                                        .caption = "btn-standalone scenarios",
                                        .panel = [] { return StandaloneScenariosMenu::instance; }});

void StandaloneScenariosMenu::OnCreate() {
    instance = this;
    mapSearch_inputfield.onValueChanged = [this](const QString&) { RefreshListOfMaps(); };
    LocalizeTooltip(browse, "txt-tag maps");
    browse.onClick = WithClick([] { Desktop::OpenFolder(Utils::MapsFolder()); });
    // This assigns the listener, which replaces what was there, so prepare has to run before
    // further listeners are added with += below.
    const auto prepare = [](Toggle& toggle, const char* tooltip) {
        LocalizeTooltip(toggle, tooltip);
        toggle.onValueChanged = [](bool) { Sounds::PlayUISound("Click"); };
    };
    prepare(FFAToggle, "tooltip-ffa");
    prepare(lockFileToggle, "tooltip-lock file");
    prepare(offlineMultiplayerToggle, "tooltip-offline multiplayer");
    FFAToggle.onValueChanged += [this](bool) { SuggestTurns(); };
    offlineMultiplayerToggle.onValueChanged += [this](bool takeTurns) {
        // Set before RefreshStart, which calls SuggestTurns and would otherwise put the switch
        // back. Suggestions are set without notifying and so don't end up here.
        hasDecidedOnTurns_ = true;
        if (!takeTurns) LeadOneNation();
        RefreshStart();
    };
    Localize(startButton, "btn-start game");
    startButton.onClick = [this] { Start2PlayersGame(); };
    Localize(watchButton, "btn-watch computers");
    watchButton.onClick = [this] { Start2PlayersGame(); };
    loadingScenarioPanel.SetVisible(false);
    ShowChoice(false);
}

void StandaloneScenariosMenu::OnShow() {
    MenuPanel::OnShow();
    selectedMap_.reset();
    hasDecidedOnTurns_ = false;
    ShowChoice(false);
    FFAToggle.SetText(Translate("txt-free for all"));
    lockFileToggle.SetText(Translate("txt-lock file"));
    offlineMultiplayerToggle.SetText(Translate("txt-hot seat"));
    mapSearch_inputfield.SetValueWithoutNotify("");
    StartRoutine(CR_CheckFiles());
}

void StandaloneScenariosMenu::ShowTakingTurns() {
    // Show comes first, since OnShow forgets any decision about taking turns. Marking it as
    // decided keeps the switch on when a scenario is loaded and nobody leads a nation yet.
    Show();
    offlineMultiplayerToggle.SetValueWithoutNotify(true);
    hasDecidedOnTurns_ = true;
}

Routine StandaloneScenariosMenu::CR_CheckFiles() {
    FolderWatch maps(Utils::MapsFolder());
    while (shown()) {
        if (maps.HasChanged()) RefreshListOfMaps();
        co_await RealSeconds(0.3f);
    }
}

void StandaloneScenariosMenu::ShowChoice(bool isThere) {
    startButton.SetVisible(isThere);
    watchButton.SetVisible(isThere);
    ironman.SetVisible(isThere);
    for (Toggle* toggle : {&FFAToggle, &lockFileToggle, &offlineMultiplayerToggle})
        toggle->SetVisible(isThere);
    if (isThere) return;
    // The nation rows point to players of the sheet's game, so the two are emptied together.
    sheet.Clear();
    nations.Clear();
}

// The scenario that is being set up stays as it is.
void StandaloneScenariosMenu::RefreshListOfMaps() {
    scenarios.Clear();
    const ScenarioListing maps{.search = mapSearch_inputfield.value().trimmed(),
                               .heading = GroupOf,
                               .title = TitleOf,
                               .choose = [this](const QFileInfo& file) { MapChoice(file); }};
    auto files = Utils::GetAllCustomUserMadeMaps();
    // Files with a place among the first battles move to the front, and others marks the border.
    // The front is then sorted by place, the rest by title under its own headings.
    const auto others = std::stable_partition(files.begin(), files.end(), Utils::PlaceAmongFirstBattles);
    std::stable_sort(files.begin(), others, [](const QFileInfo& one, const QFileInfo& other) {
        return Utils::PlaceAmongFirstBattles(one) < Utils::PlaceAmongFirstBattles(other);
    });
    ScenarioListing firstBattles = maps;
    firstBattles.heading = [](const QFileInfo&) { return Translate("txt-first battles"); };
    AddScenarios(scenarios, {files.begin(), others}, firstBattles);
    SortByTitle(others, files.end(), GroupOf, TitleOf);
    AddScenarios(scenarios, {others, files.end()}, maps);

    ScenarioListing ofCampaigns = maps;
    ofCampaigns.heading = [](const QFileInfo&) { return Translate("txt-campaign scenarios"); };
    auto campaigns = Utils::GetAllCampaignMaps();
    // The side is added so that scenarios with the same title can be told apart. The sort below
    // compares the titles without it, and being stable it leaves equal titles in the order in
    // which they came.
    ofCampaigns.title = [sideOf = SidesOf(campaigns)](const QFileInfo& file) {
        return TitleOf(file) + " - " + sideOf(file);
    };
    std::stable_sort(campaigns.begin(), campaigns.end(), [](const QFileInfo& one, const QFileInfo& other) {
        return ComesBefore(TitleOf(one), TitleOf(other));
    });
    AddScenarios(scenarios, campaigns, ofCampaigns);
    MarkChosen(scenarios, selectedMap_);
}

void StandaloneScenariosMenu::MapChoice(const QFileInfo& file) {
    Sounds::PlayUISound("Click");
    // A second click may come while the first scenario is still waiting to load; two routines
    // would then fill the same sheet and rows.
    CR_loadingMap_.Stop();
    MarkChosen(scenarios, file);
    CR_loadingMap_ = StartRoutine(CR_LoadMap(file));
}

// The file is taken by value, since the routine goes on after the caller's reference may be gone.
Routine StandaloneScenariosMenu::CR_LoadMap(QFileInfo file) {
    selectedMap_.reset();
    ShowChoice(false);
    loadingScenarioPanel.SetVisible(true);
    co_await NextFrame();
    co_await NextFrame();  // now the loading sign has been drawn
    const bool isThere = sheet.Load(file);
    loadingScenarioPanel.SetVisible(false);
    if (!isThere) co_return;
    selectedMap_ = file;
    // CR_CheckFiles may have rebuilt the list during the two frames above, when selectedMap_ was
    // empty, and the mark would be lost.
    MarkChosen(scenarios, selectedMap_);
    ListNations();
    ShowChoice(true);
    // Comes after ShowChoice, which shows both buttons; this hides the one for watching again if
    // somebody leads a nation.
    RefreshStart();
}

void StandaloneScenariosMenu::ListNations() {
    const auto& players = sheet.game()->listOfPlayers;
    for (const auto& player : players) {
        // The first in the list begins until the player says otherwise, and all are computers, so
        // a fresh scenario can be watched but not yet played.
        player->IsPlayingFirst = player == players.front();
        player->IsComputer = true;
        player->SetDefaultIncomeModifier();
        nations.Add([&](NationRow& row) {
            row.Offer(*player);
            row.choose.onClick = [this, &row] { ChooseNation(row); };
            row.isPerson.onValueChanged = [this, &row](bool value) { ChangeConfiguration(row, value); };
            row.playsFirst.onValueChanged = [this, &row](bool) { SetPlaysFirst(*row.player); };
            row.income.onValueChanged = [this, &row](float value) { ChangePlayerIncome(row, value); };
        });
    }
}

// A player who leads one nation and presses another has changed his mind, unless people take turns.
void StandaloneScenariosMenu::ChooseNation(NationRow& nation) {
    std::vector<NationRow*> others;
    for (NationRow& row : nations) {
        if (&row != &nation && row.isPerson.value()) others.push_back(&row);
    }
    // Leading one nation and pressing another moves the player over. With two or more others led,
    // or with turns taken, nobody is displaced. Pressing a nation that is led already only gives
    // it back.
    if (others.size() == 1 && !nation.isPerson.value() && !offlineMultiplayerToggle.value())
        others[0]->SetPerson(false);
    nation.isPerson.Click();
}

// One person keeps a nation: nobody else is at the device any more.
void StandaloneScenariosMenu::LeadOneNation() {
    bool isLed = false;
    for (NationRow& row : nations) {
        // The exchange yields false for the first nation that is led and true from then on. Of
        // computer, person, person, the second row stays and the third goes to the computer.
        if (row.isPerson.value() && std::exchange(isLed, true)) row.SetPerson(false);
    }
}

void StandaloneScenariosMenu::ChangeConfiguration(NationRow& nation, bool isPerson) {
    Sounds::PlayUISound("Click");
    nation.SetPerson(isPerson);
    RefreshStart();
}

void StandaloneScenariosMenu::ChangePlayerIncome(NationRow& nation, float tenths) {
    nation.SetIncome(tenths);
    ironman.RefreshIronMan(*sheet.game());
}

void StandaloneScenariosMenu::SetPlaysFirst(const Player& first) {
    Sounds::PlayUISound("Click");
    // Pressing the nation that already begins turns its switch on again, so exactly one stays
    // first. Setting the switches with notification would call this method again.
    for (NationRow& nation : nations) {
        nation.player->IsPlayingFirst = nation.player == &first;
        nation.playsFirst.SetValueWithoutNotify(nation.player->IsPlayingFirst);
    }
    ironman.RefreshIronMan(*sheet.game());
}

void StandaloneScenariosMenu::RefreshStart() {
    ironman.RefreshIronMan(*sheet.game());
    // Must come before the switch is read below: with one person and the switch on, the start is
    // refused, since nobody is there to take turns with.
    SuggestTurns();
    const int people = CountPeople(*sheet.game());
    const bool isAlone = people == 1 && offlineMultiplayerToggle.value();
    startButton.Refuse(people == 0 ? Translate("txt-choose nation")
                       : isAlone   ? Translate("tooltip-offline multiplayer")
                                   : QString());
    watchButton.SetVisible(people == 0);
    const auto& players = sheet.game()->listOfPlayers;
    const auto led = std::ranges::find_if(players, [](const auto& player) { return !player->IsComputer; });
    sheet.Brief(led == players.end() ? nullptr : led->get());
}

void StandaloneScenariosMenu::SuggestTurns() {
    if (hasDecidedOnTurns_) return;
    const bool mustTakeTurns = MustTakeTurns(sheet.game()->listOfPlayers, FFAToggle.value());
    offlineMultiplayerToggle.SetValueWithoutNotify(mustTakeTurns);
}

void StandaloneScenariosMenu::Start2PlayersGame() {
    // Empty while a scenario is loading and after loading has failed.
    if (!selectedMap_) return;
    Sounds::PlayUISound("Click");
    // A player who watches the computers may take over from one of them later.
    const bool isHotSeat = offlineMultiplayerToggle.value() && CountPeople(*sheet.game()) > 1;
    StartStandalone(
        sheet.game(),
        {.isFreeForAll = FFAToggle.value(), .locksRules = lockFileToggle.value(), .isHotSeat = isHotSeat});
}
