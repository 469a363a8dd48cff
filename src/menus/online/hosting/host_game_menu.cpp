/*
 * Lists maps, campaign scenarios and saves, loads the chosen one into the sheet and lets the
 * player set up its nations before it is hosted. Choosing a file starts a routine that loads it,
 * lists the nations and then frees the start buttons. The rows of nations change the players of
 * the loaded game directly, so that game is what gets hosted. Every change that matters to the
 * start ends in RefreshStartGameButtonState, which gives the reason why hosting is refused. A game
 * by turns is uploaded from here, while a real-time one is handed to MultiplayerGamesMenu.
 */
#include "menus/online/hosting/host_game_menu.h"

#include "battle/scene_start.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "host/desktop.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/file_order.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "menus/saves_folder.h"
#include "online/client/server.h"
#include "online/client/server_utils.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "realtime/room_game.h"
#include "realtime/shared_war.h"

#include <QDir>

namespace {

// Never null: the service would refuse an absent description.
QString Written(const TextField& field) {
    return field.value().isNull() ? QString("") : field.value();
}

// People lead all nations of a scenario, and the one that its author chose begins.
void PrepareNations(const GameData& scenario) {
    const auto& players = scenario.listOfPlayers;
    // Looked up before the loop, which overwrites the flags. If two nations are marked, the
    // earlier one begins: 0, 1, 1 becomes 0, 1, 0.
    const auto first =
        std::ranges::find_if(players, [](const auto& player) { return player->IsPlayingFirst; });
    for (const auto& player : players) {
        player->UserId.reset();
        player->LocalPassword = QString();
        player->IsComputer = false;
        player->IsPlaying = player->IsPlayingFirst = player == *first;  // Repair makes sure of one
        player->SetDefaultIncomeModifier();
    }
}

}  // namespace

void HostGameMenu::OnCreate() {
    Localize(description_inputfield, "txt-description");
    description_inputfield.SetLimit(ServerUtils::SESSION_DESCRIPTION_MAX_LENGTH);
    Localize(password_inputfield, "input-game password");
    Localize(hostPBEMgame_button, "btn-host pbem");
    LocalizeTooltip(hostPBEMgame_button, "tooltip-pbem games");
    Localize(hostRealtimeGame_button, "btn-host real time");
    LocalizeTooltip(hostRealtimeGame_button, "tooltip-real time mp");
    hostRealtimeGame_button.onClick = WithClick([this] {
        // There is a game by now: the button is refused until CR_LoadMap has set selectedMap_,
        // which it does only after a successful load.
        MultiplayerGamesMenu::instance->OpenRoom(*sheet.game(), description_inputfield.value(),
                                                 password_inputfield.value());
    });
    LocalizeTooltip(browse, "txt-tag maps");
    browse.onClick = WithClick([] { Desktop::OpenFolder(Utils::MapsFolder()); });
    search_inputfield.onValueChanged = [this](const QString&) { RefreshScenariosList(); };
    hostPBEMgame_button.onClick =
        WithClick([this] { Begin(isHostingGame_, [this] { return UploadGameData(); }); });
}

void HostGameMenu::OnShow() {
    OnlineScreen::OnShow();
    PrepareForm();
    RefreshScenariosList();
}

void HostGameMenu::OnHide() {
    OnlineScreen::OnHide();
    // A load still waiting for its frames must not choose a game for a menu that is closed.
    CR_loadingMap_.Stop();
}

void HostGameMenu::PrepareForm() {
    for (TextField* field : std::initializer_list<TextField*>{&search_inputfield, &description_inputfield,
                                                              &password_inputfield}) {
        // Without notice, since the search field would otherwise rebuild the list, which OnShow
        // does once afterwards.
        field->SetValueWithoutNotify("");
    }
    selectedMap_.reset();
    scenarioLoadingIndicator.SetVisible(false);
    sheet.Clear();
    nations.Clear();
    RefreshStartGameButtonState();
}

// --- What can be hosted

void HostGameMenu::ShowSave(const QFileInfo& save) {
    // Narrows the list to this save's name. OnShow empties the search and the choice, so this has
    // to be called after the menu is shown. The list is rebuilt before the choice, which marks a
    // row in it.
    search_inputfield.SetValueWithoutNotify(Utils::GetFileNameWithoutExtension(save));
    RefreshScenariosList();
    SelectScenario(save);
}

void HostGameMenu::RefreshScenariosList() {
    scenarios.Clear();
    const ScenarioListing maps{.search = search_inputfield.value(),
                               .heading = GroupOf,
                               .title = TitleOf,
                               .choose = [this](const QFileInfo& file) { SelectScenario(file); }};
    auto files = Utils::GetAllCustomUserMadeMaps();
    SortByTitle(files.begin(), files.end(), maps.heading, TitleOf);
    AddScenarios(scenarios, files, maps);

    ScenarioListing ofCampaigns = maps;
    ofCampaigns.heading = [](const QFileInfo&) { return Translate("txt-campaign scenarios"); };
    files = Utils::GetAllCampaignMaps();
    // SidesOf looks at the whole list once, and the rows share its result. It therefore has to
    // follow the line that fetches the campaign maps.
    ofCampaigns.note = [sideOf = SidesOf(files)](const QFileInfo& file) { return " - " + sideOf(file); };
    SortByTitle(files.begin(), files.end(), ofCampaigns.heading, TitleOf);
    AddScenarios(scenarios, files, ofCampaigns);

    AddSaves();
    // The rows are new, so the mark of the chosen game has to be set again.
    MarkChosen(scenarios, selectedMap_);
}

// The player has named the saves himself: upper and lower case count in the search.
void HostGameMenu::AddSaves() {
    // Empty at first, so that even saves without a folder get a heading. Saves of one folder have
    // to follow each other, or their heading would appear twice.
    std::optional<QString> last;
    for (const SavedGame& save : ListSaves()) {
        if (save.folder != last) {
            last = save.folder;
            scenarios.Add([&](ScenarioRow& row) {
                row.heading =
                    Markup::Escape(save.folder.isEmpty() ? Translate("txt-save files") : save.folder);
            });
        }
        const QFileInfo file(save.path);
        // Comes after the heading, so a folder keeps its heading even when none of its saves
        // match. An empty search matches every name.
        if (!file.fileName().contains(search_inputfield.value())) continue;
        scenarios.Add([&](ScenarioRow& row) {
            row.Offer(file, save.name);
            row.extent = Markup::Escape(BattleOf(save.path));  // autosaves are told apart by their turn
            row.choose.onClick = [this, file] { SelectScenario(file); };
        });
    }
}

// --- The chosen game

void HostGameMenu::SelectScenario(const QFileInfo& file) {
    Sounds::PlayUISound("Click");
    // The earlier load ends before the next begins, because both would fill the same sheet and the
    // same rows.
    CR_loadingMap_.Stop();
    MarkChosen(scenarios, file);
    CR_loadingMap_ = StartRoutine(CR_LoadMap(file));
}

Routine HostGameMenu::CR_LoadMap(QFileInfo file) {
    // From here until the load has succeeded nothing counts as chosen, so the start buttons are
    // refused.
    selectedMap_.reset();
    nations.Clear();
    RefreshStartGameButtonState();
    scenarioLoadingIndicator.SetVisible(true);
    co_await NextFrame();
    co_await NextFrame();  // now the loading sign has been drawn
    const auto note = FileNote::Read(file.filePath());
    bool isThere = sheet.Load(file);
    const bool goesOn = isThere && note && sheet.game()->map->HasBegun();  // a scenario begins a new war
    const auto latest = goesOn ? SharedWar::FindSave(note->war) : std::nullopt;
    // A player who wants to go back loads the older save in the battle, where all see it.
    if (latest && *latest != file) {
        // Also replaces file, so that the newest save is what is loaded and remembered as the
        // choice below.
        MarkChosen(scenarios, file = *latest);
        isThere = sheet.Load(file);
        Dialogs::ShowMessage(Translate("info-newest save chosen"), Dialogs::kUntilRead);
    }
    scenarioLoadingIndicator.SetVisible(false);
    // A failed load leaves selectedMap_ empty and the start buttons refused.
    if (!isThere) co_return;
    selectedMap_ = file;
    MarkChosen(scenarios, selectedMap_);
    // Only for a war that has begun and whose newest save was found.
    if (latest) RoomGame::FreeNations(*sheet.game());
    // The button state is counted from these rows, so they have to be listed first.
    ListNations();
    RefreshStartGameButtonState();
}

void HostGameMenu::ListNations() {
    const GameData& game = *sheet.game();
    // Comes before the rows are made, since PrepareNations changes the players that the rows are
    // given.
    game.map->HasBegun() ? WarnIfModsDifferFromSave(game) : PrepareNations(game);
    for (const auto& player : game.listOfPlayers) {
        nations.Add([&](NationRow& row) {
            row.Offer(*player);
            // A press on the row works the switch for a person, and so runs the same handler as
            // the switch itself.
            row.choose.onClick = [&row] { row.isPerson.Click(); };
            row.isPerson.onValueChanged = [this, &row](bool isPerson) { ChangeConfiguration(row, isPerson); };
            row.playsFirst.onValueChanged = [this, &row](bool) { SetPlaysFirst(*row.player); };
            row.income.onValueChanged = [this, &row](float tenths) { SetIncomeModifier(row, tenths); };
        });
    }
}

void HostGameMenu::ChangeConfiguration(NationRow& nation, bool isPerson) {
    Sounds::PlayUISound("Click");
    if (!isPerson) {
        // A nation that goes to the computer loses its password and its user, so neither remains
        // when a person takes it over again.
        nation.player->LocalPassword = QString();
        nation.player->UserId.reset();
    }
    nation.SetPerson(isPerson);
    RefreshStartGameButtonState();
}

void HostGameMenu::SetIncomeModifier(NationRow& nation, float tenths) {
    nation.SetIncome(tenths);
}

void HostGameMenu::SetPlaysFirst(const Player& first) {
    Sounds::PlayUISound("Click");
    for (NationRow& nation : nations) {
        // Exactly the given nation begins and is the one playing. Switching off the one that
        // already begins switches it on again, so the choice can move but not vanish.
        nation.player->IsPlaying = nation.player->IsPlayingFirst = nation.player == &first;
        nation.playsFirst.SetValueWithoutNotify(nation.player->IsPlayingFirst);
    }
    RefreshStartGameButtonState();
}

void HostGameMenu::RefreshStartGameButtonState() {
    int first = 0, people = 0;
    for (const NationRow& nation : nations) {
        first += nation.player->IsPlayingFirst;
        people += !nation.player->IsComputer;
    }
    // The first reason that applies is shown. With a game chosen, one person and no first nation,
    // the player reads about the missing people; the first nation is named once there are two.
    const char* reason = !selectedMap_ ? "info-choose game to host"
                         : people < 2  ? "error-not enough human players"
                         : first != 1  ? "error-invalid playing first player"
                                       : nullptr;
    for (Button* button : {&hostPBEMgame_button, &hostRealtimeGame_button})
        button->Refuse(reason ? Translate(reason) : QString());
}

Later<void> HostGameMenu::UploadGameData() {
    const std::shared_ptr<GameData> game = sheet.game();  // another may be chosen meanwhile
    // Set before HostGame is given the game, as are the settings below.
    game->isPBEM = true;
    if (!game->gameSettings.saveLocked) game->GenerateGameSettings(true);
    Later<std::optional<QUuid>> hosted =
        Server::GameService().HostGame(*game, Written(description_inputfield), Written(password_inputfield));
    const std::optional<QUuid> id = co_await hosted;
    // Without an id no session is opened, and the form stays as it was filled in.
    if (id) MultiplayerGamesMenu::instance->ShowSession(*id);
}
