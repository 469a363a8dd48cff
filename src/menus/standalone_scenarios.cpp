#include "menus/standalone_scenarios.h"

#include "base/files.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/desktop.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "menus/file_order.h"
#include "menus/folder_watch.h"
#include "menus/menu_entry.h"
#include "menus/open_battle.h"
#include "menus/scenario_picture.h"
#include "ports/sounds.h"

#include <QDir>

static const InScene<StandaloneScenariosMenu> kStandaloneScenariosMenuInScene({Scene::MainMenu},
                                                                              {.isHidden = true});
static const MenuEntry kScenariosEntry({.section = MenuSection::Play,
                                        .place = 20,
                                        .icon = "map",
                                        .caption = "btn-standalone scenarios",
                                        .panel = [] { return StandaloneScenariosMenu::instance; }});

namespace {

using L = LocalizationManager;

constexpr float kLeastIncome = 1, kMostIncome = 30;  // tenths of what a nation earns

// "/Campaigns/Nazi Germany/Western/1940/…": the side that a campaign's scenario is made for
QString SideOf(const QFileInfo& file) {
    return L::GetLocalizedCampaignSide(file.path().section('/', -3, -3));
}

QString NameOf(const QFileInfo& file) {
    return L::GetLocalizedScenario(file).replace('_', ' ').trimmed();
}

bool IsFirstBattle(const QFileInfo& file) {
    const auto note = FileNote::Read(file.filePath());
    return note && note->isFirstBattle;
}

QString ExtentOf(const QFileInfo& file) {
    const auto note = FileNote::Read(file.filePath());
    if (!note) return {};
    const char* text = note->lastTurn > 0 ? "txt-scenario extent" : "txt-scenario units";
    return L::Translate(text)
        .replace("{0}", QString::number(note->lastTurn))
        .replace("{1}", L::GetCultureInfo().toString(note->units));
}

}  // namespace

void ScenarioRow::Offer(const QFileInfo& scenario, const QString& name) {
    file = scenario;
    choose.SetText(Markup::Escape(name));
    extent = ExtentOf(scenario);
    picture = KnownScenarioPicture(scenario);
    const auto& won = PlayerSettings::Instance().CompletedScenarioz;
    const QString* sides = won.find(Utils::GetFileNameWithoutExtension(scenario));
    wonAllies.SetVisible(sides && sides->contains("Allies"));
    wonAxis.SetVisible(sides && sides->contains("Axis"));
}

void ScenarioRow::SetChosen(bool isChosen) {
    if (std::exchange(isChosen_, isChosen) != isChosen) Q_EMIT chosenChanged();
}

void NationRow::Offer(Player& nation) {
    player = &nation;
    flag.SetPath("Flags/" + nation.Country.text());
    country = Markup::Escape(L::GetLocalizedCountry(nation.Country.text()));
    isPerson.SetValueWithoutNotify(!nation.IsComputer);
    playsFirst.SetValueWithoutNotify(nation.IsPlayingFirst);
    playsFirst.SetTooltip(L::Translate("txt-plays first"));
    income.SetRange(kLeastIncome, kMostIncome, true);
    income.SetTooltip(L::Translate("txt-income"));
    ShowIncome();
}

void NationRow::ShowIncome() {
    income.SetValueWithoutNotify(player->IncomeModifier);
    incomeText = Percent(QString::number(player->IncomeModifier * 10));
}

QString MapsFolder() {
    return Files::DataFolder() + "/Maps";
}

void StandaloneScenariosMenu::OnCreate() {
    instance = this;
    mapSearch_inputfield.onValueChanged = [this](const QString&) { RefreshListOfMaps(); };
    LocalizeTooltip(browse, "txt-tag maps");
    browse.onClick = [] {
        Sounds::PlayUISound("Click");
        Desktop::OpenFolder(MapsFolder());
    };
    const auto prepare = [](Toggle& toggle, const char* tooltip) {
        LocalizeTooltip(toggle, tooltip);
        toggle.onValueChanged = [](bool) { Sounds::PlayUISound("Click"); };
    };
    prepare(FFAToggle, "tooltip-ffa");
    prepare(lockFileToggle, "tooltip-lock file");
    prepare(offlineMultiplayerToggle, "tooltip-offline multiplayer");
    FFAToggle.onValueChanged += [this](bool) { SuggestTurns(); };
    offlineMultiplayerToggle.onValueChanged += [this](bool) { hasDecidedOnTurns_ = true; };
    Localize(startButton, "btn-start game");
    startButton.onClick = [this] { Start2PlayersGame(); };
    Localize(watchButton, "btn-watch computers");
    watchButton.onClick = [this] { Start2PlayersGame(); };
    loadingScenarioPanel.SetVisible(false);
    ShowChoice(false);
}

void StandaloneScenariosMenu::OnDestroy() {
    instance = nullptr;
}

void StandaloneScenariosMenu::OnShow() {
    MenuPanel::OnShow();
    selectedMap_.reset();
    ShowChoice(false);
    FFAToggle.SetText(L::Translate("txt-free for all"));
    lockFileToggle.SetText(L::Translate("txt-lock file"));
    offlineMultiplayerToggle.SetText(L::Translate("txt-hot seat"));
    mapSearch_inputfield.SetValueWithoutNotify("");
    StartRoutine(CR_CheckFiles());
}

Routine StandaloneScenariosMenu::CR_CheckFiles() {
    FolderWatch maps(MapsFolder());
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
    sheet.Clear();
    nations.Clear();
}

// What is being set up stays as it is.
void StandaloneScenariosMenu::RefreshListOfMaps() {
    scenarios.Clear();
    auto files = Utils::GetAllCustomUserMadeMaps();
    const auto others = std::stable_partition(files.begin(), files.end(), IsFirstBattle);
    std::stable_sort(files.begin(), others, [](const QFileInfo& one, const QFileInfo& other) {
        return FileNote::Read(one.filePath())->units < FileNote::Read(other.filePath())->units;
    });
    List(
        {files.begin(), others}, [](const QFileInfo&) { return L::Translate("txt-first battles"); }, NameOf);
    SortByTitle(others, files.end(), GroupOf, NameOf);
    List({others, files.end()}, GroupOf, NameOf);
    auto campaigns = Utils::GetAllCampaignMaps();
    std::stable_sort(campaigns.begin(), campaigns.end(), [](const QFileInfo& one, const QFileInfo& other) {
        return ComesBefore(NameOf(one), NameOf(other));
    });
    List(
        campaigns, [](const QFileInfo&) { return L::Translate("txt-campaign scenarios"); },
        [](const QFileInfo& file) { return NameOf(file) + " - " + SideOf(file); });
}

void StandaloneScenariosMenu::List(const std::vector<QFileInfo>& files,
                                   const std::function<QString(const QFileInfo&)>& group,
                                   const std::function<QString(const QFileInfo&)>& name) {
    const QLocale culture = L::GetCultureInfo();
    const QString wanted = culture.toLower(mapSearch_inputfield.value().trimmed());
    QString lastGroup;
    for (const QFileInfo& file : files) {
        const QString shownName = name(file);
        if (!culture.toLower(shownName).contains(wanted)) continue;
        if (const QString heading = group(file); heading != std::exchange(lastGroup, heading))
            scenarios.Add([&](ScenarioRow& row) { row.heading = Markup::Escape(heading); });
        scenarios.Add([&](ScenarioRow& row) {
            row.Offer(file, shownName);
            row.choose.onClick = [this, file] { MapChoice(file); };
            row.SetChosen(selectedMap_ == file);
        });
    }
}

void StandaloneScenariosMenu::MapChoice(const QFileInfo& file) {
    Sounds::PlayUISound("Click");
    CR_loadingMap_.Stop();
    for (ScenarioRow& row : scenarios) row.SetChosen(row.file == file);
    CR_loadingMap_ = StartRoutine(CR_LoadMap(file));
}

Routine StandaloneScenariosMenu::CR_LoadMap(QFileInfo file) {
    selectedMap_.reset();
    ShowChoice(false);
    loadingScenarioPanel.SetVisible(true);
    co_await NextFrame();
    co_await NextFrame();  // now it has been drawn
    const bool isThere = sheet.Load(file);
    loadingScenarioPanel.SetVisible(false);
    if (!isThere) co_return;
    selectedMap_ = file;
    ListNations();
    hasDecidedOnTurns_ = false;
    ShowChoice(true);
    RefreshStart();
}

void StandaloneScenariosMenu::ListNations() {
    const auto& players = sheet.game()->listOfPlayers;
    for (const auto& player : players) {
        player->IsPlayingFirst = player == players.front();
        player->IsComputer = true;
        player->SetDefaultIncomeModifier();
        nations.Add([&](NationRow& row) {
            row.Offer(*player);
            row.isPerson.onValueChanged = [this, &row](bool value) { ChangeConfiguration(row, value); };
            row.playsFirst.onValueChanged = [this, &row](bool) { SetPlaysFirst(*row.player); };
            row.income.onValueChanged = [this, &row](float value) { ChangePlayerIncome(row, value); };
        });
    }
}

void StandaloneScenariosMenu::ChangeConfiguration(NationRow& nation, bool isPerson) {
    Sounds::PlayUISound("Click");
    nation.player->IsComputer = !isPerson;
    nation.player->SetDefaultIncomeModifier();
    nation.ShowIncome();
    RefreshStart();
}

void StandaloneScenariosMenu::ChangePlayerIncome(NationRow& nation, float tenths) {
    nation.player->IncomeModifier = uint8_t(tenths);
    nation.ShowIncome();
    ironman.RefreshIronMan(*sheet.game());
}

void StandaloneScenariosMenu::SetPlaysFirst(const Player& first) {
    Sounds::PlayUISound("Click");
    for (NationRow& nation : nations) {
        nation.player->IsPlayingFirst = nation.player == &first;
        nation.playsFirst.SetValueWithoutNotify(nation.player->IsPlayingFirst);
    }
    ironman.RefreshIronMan(*sheet.game());
}

void StandaloneScenariosMenu::RefreshStart() {
    ironman.RefreshIronMan(*sheet.game());
    bool hasPerson = false;
    for (const NationRow& nation : nations) hasPerson |= !nation.player->IsComputer;
    startButton.Refuse(hasPerson ? QString() : L::Translate("txt-choose nation"));
    watchButton.SetVisible(!hasPerson);
    SuggestTurns();
}

// People of two sides mustn't see each other's map.
void StandaloneScenariosMenu::SuggestTurns() {
    if (hasDecidedOnTurns_) return;
    OrderedSet<Symbol> sides;
    for (const NationRow& nation : nations) {
        const Player& player = *nation.player;
        const bool isAlone = FFAToggle.value() || player.Faction == Player::DEFAULT_FACTION;
        if (!player.IsComputer) sides.insert(isAlone ? player.Name : player.Faction);
    }
    offlineMultiplayerToggle.SetValueWithoutNotify(sides.size() > 1);
}

void StandaloneScenariosMenu::Start2PlayersGame() {
    if (!selectedMap_) return;
    Sounds::PlayUISound("Click");
    StartStandalone(sheet.game(), {.isFreeForAll = FFAToggle.value(),
                                   .locksRules = lockFileToggle.value(),
                                   .isHotSeat = offlineMultiplayerToggle.value()});
}
