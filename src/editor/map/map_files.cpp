/*
 * Moves scenarios between files, the editor and the test battle. To open or create a map, it hands
 * a callback to Scenes::BeforeNext that fills GameData::Instance() and EditedMap, and then loads
 * the scene. EditedMap::selectedMap is the file under edit: a new map has none until Write first
 * succeeds, and Write then makes the saved file the one under edit. Saving, copying, converting
 * and play-testing all reach Write through ReplaceWithConsent, so what depends on the author's
 * consent stands in the callback. A play-test reads the saved file back for the battle, and
 * ReturnFromPlaytest opens that file in the editor again.
 */
#include "editor/map/map_files.h"

#include "base/files.h"
#include "base/log.h"
#include "battle/scene_start.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "editor/map/editor_button.h"
#include "editor/map/editor_notice.h"
#include "editor/map/hand.h"
#include "editor/map/players/readiness.h"
#include "editor/map/units/unit_places.h"
#include "editor/map/unsaved_work.h"
#include "host/assets.h"
#include "host/before_next_scene.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "menus/loading_screen.h"
#include "menus/scenario_sheet.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "ports/sounds.h"
#include "ui/value_row.h"
#include "view/camera_go.h"
#include "view/map_overlay_manager.h"
#include "view/scenario_picture.h"

#include <QRegularExpression>

namespace {

// The players of such a game have agreed on its rules, or mustn't see each other's armies.
bool IsLocked(const GameData& game) {
    return game.gameSettings.saveLocked || game.isPBEM || game.offlinePBEM;
}

// Two frames go by before the file is read, so that the loading screen is drawn.
Routine CR_Open(QFileInfo file, std::function<void()> prepare) {
    // The cover has to be lifted on each path that stays in the present scene, which are the
    // locked file and the failed reading. On success it stays on for the change of scene.
    LoadingScreen::Cover(true);
    co_await NextFrame();
    co_await NextFrame();
    try {
        const std::shared_ptr<GameData> game = Utils::ReadGame(file.filePath());
        if (IsLocked(*game)) {
            LoadingScreen::Cover(false);
            Dialogs::ShowMessage(Translate("error-locked file"), Dialogs::kUntilRead);
            co_return;
        }
        // The running game is replaced only in this callback, so a file that can't be read or is
        // locked leaves it as it was. The game is held by a shared_ptr because std::function needs
        // captures that can be copied; its content is moved out, so the callback is good for one
        // run.
        Scenes::BeforeNext([file, prepare, game] {
            GameData::Instance().SetData(std::move(*game));
            EditedMap::selectedMap = file;
            EditedMap::mapName = file.completeBaseName();
            // Tells MapEditorGO::CreateTheMap to keep the tiles instead of filling the map with
            // plains.
            EditedMap::isLoadedMapEditor = true;
            EditedMap::view.reset();
            // Runs last, so that it can override what was just set: ReturnFromPlaytest puts back
            // the view that the line above has cleared.
            if (prepare) prepare();
        });
        Scenes::Load(Scene::MapEditor);
    } catch (const std::exception& error) {
        LoadingScreen::Cover(false);
        Dialogs::ShowMessage(Translate("error-map not opened") + '\n' + ReasonOf(error), Dialogs::kUntilRead);
    }
}

// Empty once all events are finished: then the notice closes.
QString TellWhatForbidsSaving() {
    const QStringList events = NameUnfinishedEvents();
    return events.isEmpty() ? QString() : (Translate("error-map not saved") + '\n' + events.join('\n'));
}

bool AreEventsReady() {
    LeaveOpenField();  // the author may be writing what an event lacks
    if (NameUnfinishedEvents().isEmpty()) return true;
    UnsavedWork::instance->Hold();
    // Passes the function and not its text, so that the notice can ask again while the author
    // finishes the events.
    EditorNotice::instance->TellProblem(TellWhatForbidsSaving);
    return false;
}

// The file to which the map is saved: a map that came with the program is copied.
QFileInfo Target() {
    const auto& opened = EditedMap::selectedMap;
    // A new map and a packaged one both go to the maps folder under EditedMap::mapName. After the
    // first save selectedMap is the author's own file, and later saves go straight to it.
    return opened && !MapFiles::IsPackaged(*opened) ? *opened : MapFiles::OwnFile(EditedMap::mapName);
}

// The title of a copy begins with the name of its shipped war, then follows the author's own.
const QRegularExpression kColon("\\s*[:\uFF1A]\\s*");
// Takes the part before the first colon, of the usual or the full-width kind. "War: My map" gives
// "War" if that is a known scenario, and a title without a colon is tested as a whole.
QString ShippedWarIn(const QString& title) {
    const QString first = title.section(kColon, 0, 0);
    return IsKnownScenario(first) ? first : QString();
}

// False when the file can't be written; the author has been told then.
bool Write(const QFileInfo& file) {
    // Closes the field in which the author may still be typing, so that its text reaches the
    // records before they are saved.
    LeaveOpenField();
    GameData& game = GameData::Instance();
    const auto& opened = EditedMap::selectedMap;
    // Has to be asked before selectedMap is changed below, since the new file no longer tells
    // where the map came from.
    if (opened && MapFiles::IsPackaged(*opened)) game.map->IsOfficial = false;
    game.map->FileName = file.completeBaseName();  // lists show the map's title until the file is renamed
    // EditedMap changes only after Save has succeeded. After a failure the next attempt therefore
    // aims at the same file.
    try {
        game.Save(file);
    } catch (const std::exception& error) {
        UnsavedWork::instance->Hold();  // a copy beside the map may still be possible
        EditorNotice::instance->TellProblem(
            JoinSentences({Translate("error-map not saved"), ReasonOf(error)}));
        return false;
    }
    EditedMap::selectedMap = QFileInfo(file.filePath());  // read anew, it knows when the file was written
    EditedMap::mapName = file.completeBaseName();
    UnsavedWork::instance->NoteSaved();
    ScenarioPicture(*EditedMap::selectedMap, *game.map);  // draws it for the lists
    return true;
}

// Takes from a nation what it gathered in play and leaves the rest of its record. A new running
// total in Player has to be added here, or it would be carried into the converted map.
void StartOver(Player& player) {
    ForgetRelations(player);
    player.CurrentUnitsResearch.emplace();
    player.Stats = {};
    player.PurchasedUnits = {};
    player.ListActivePolicies.clear();
    player.NumberOfVPEverConquered = 0;
    // No nation is marked as first after this, and PlaytestMap refuses until one is.
    player.IsPlaying = player.IsPlayingFirst = player.IsEndTurnPanel = false;
    for (int32_t Player::*total :
         {&Player::TotalUnitsBought, &Player::TotalUnitsLost, &Player::TotalUnitsDestroyed,
          &Player::TotalMoneySpent, &Player::TotalMoneyEarned, &Player::TurnUnitsBought,
          &Player::TurnUnitsDestroyed, &Player::TurnUnitsLost, &Player::TurnMoneySpent,
          &Player::TurnMoneyEarned, &Player::SafariKillCount})
        player.*total = 0;
    player.TotalDamageDealt = player.TotalTilesBombed = 0;
    player.Rank = 1;
    player.XP = 0;
}

// Changes the game in memory and can't be taken back, so it is called only after the author has
// agreed to the replacement.
void Convert(GameData& game) {
    game.isPBEM = game.offlinePBEM = game.violatedIronmanRule = false;
    game.sessionID = QUuid();
    Map& map = *game.map;
    map.XPAwarded = false;
    map.WeatherSeed = 0;
    map.turnCount = 0;
    map.timePlayed = 0;
    map.BackUpPlayerPlaying = Symbol();
    map.Notifications.clear();
    game.unreadMessages.clear();
    ListKillGoals(game);  // without units that have fallen
    game.GenerateGameSettings(false);
    // Each nation starts over after the settings have been generated, so what StartOver sets is
    // what gets saved.
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) StartOver(*player);
}

// Lives outside the scenes, because the editor and its camera are gone while the battle runs.
std::optional<std::pair<QPointF, float>> viewBeforePlaytest;

// The battle is read from the saved file, so that it is the one that others will play.
void OpenBattle(const QFileInfo& file) {
    try {
        // ReadScenario runs here, when the callback is made, and not when it is called. A file
        // that can't be read therefore throws inside this try, and the editor stays open with a
        // notice.
        Scenes::BeforeNext([game = ReadScenario(file)] {
            GameData& running = GameData::Instance();
            // Must come before the two marks below, which would otherwise be set on the game that
            // is being replaced.
            running.SetData(std::move(*game));
            running.map->IsCampaign = false;
            running.isFromMapEditor = true;
        });
        Shell::ReturnToMapEditor.install(MapFiles::ReturnFromPlaytest);
        // Taken before the scene changes, while the editor's camera still exists.
        viewBeforePlaytest.emplace(CameraGO::instance->position, CameraGO::instance->orthographicSize);
        Scenes::Load(Scene::Game);
    } catch (const std::exception& error) {
        EditorNotice::instance->TellProblem(
            JoinSentences({Translate("error-map not opened"), ReasonOf(error)}));
    }
}

// These buttons are made at program start, so a press that needs an instance looks it up inside a
// lambda, at the moment of the press.
const EditorButton kButtons[] = {
    EditorButton({.group = EditorButton::File,
                  .place = 10,
                  .icon = "menu",
                  .tooltip = "btn-quit main menu",
                  .press = MapFiles::QuitToMainMenu}),
    EditorButton({.group = EditorButton::File,
                  .place = 20,
                  .icon = "save",
                  .caption = "btn-save",
                  .tooltip = "tooltip-save map",
                  .press = MapFiles::SaveTheMap}),
    EditorButton({.group = EditorButton::File,
                  .place = 50,
                  .icon = "picture",
                  .explain = MapOverlayManager::Tooltip,
                  .press = [] { MapOverlayManager::instance->OpenFileManager(); }}),
    EditorButton({.group = EditorButton::Play,
                  .place = 10,
                  .icon = "play",
                  .caption = "btn-play scenario",
                  .tooltip = "tooltip-playtest",
                  .press = MapFiles::PlaytestMap}),
};

}  // namespace

// Only builds the path: the file need not exist, and callers leave the question of replacing it to
// ReplaceWithConsent.
QFileInfo MapFiles::OwnFile(const QString& name) {
    return QFileInfo(Utils::MapsFolder() + '/' + Files::SafeName(name) + GameData::EXTENSION_NAME);
}

bool MapFiles::IsPackaged(const QFileInfo& file) {
    // Both paths are made absolute, so that they can be compared as text. The closing slash keeps
    // out neighbours that share the beginning: with the folder /app/Content, the file
    // /app/Content2/a isn't packaged.
    return file.absoluteFilePath().startsWith(QFileInfo(Assets::ContentFolder()).absoluteFilePath() + '/');
}

// An empty answer means that the name will do. "a.b" passes, while "a/b" and "a..b" are refused,
// because such a name could lead out of the maps folder.
QString MapFiles::NameProblem(const QString& name) {
    if (name.trimmed().isEmpty()) return Translate("info-name map first");
    const bool canLeadElsewhere = name.contains('/') || name.contains('\\') || name.contains("..");
    return canLeadElsewhere ? Translate("info-map name signs") : QString();
}

QString MapFiles::NameOf(const Map& map) {
    const QString& title = map.ScenarioName;
    // Cuts off a shipped war and keeps all that follows the first colon: "War: North: 2" gives
    // "North: 2". If nothing follows, or the map is untitled, the file's name is used instead.
    const QString name = ShippedWarIn(title).isEmpty() ? title : title.section(kColon, 1);
    return map.IsTitled() && !name.isEmpty() ? name : EditedMap::mapName;
}

void MapFiles::NameCopy(Map& map, const QString& name) {
    const QString war = ShippedWarIn(map.ScenarioName);
    // With the title "War: Old" and the name "New", the copy is captioned with both "War" and
    // "New"; a name that already contains "War" is taken as it is. Without a shipped war the text
    // sought is empty, which contains() finds in any name, so the name stands alone.
    map.ScenarioName = name.contains(war) ? name : Captioned(war, name);
}

void MapFiles::ReplaceWithConsent(const QFileInfo& file, std::function<void()> write) {
    // The file under edit is overwritten without a question. Otherwise write runs only after
    // consent, perhaps long after this call has returned, so it must hold copies of what it needs
    // and do all that depends on the answer.
    if (!file.exists() || file == EditedMap::selectedMap) return write();
    Dialogs::AskToDestroy(Translate("txt-map replacement confirmation"), std::move(write));
}

void MapFiles::Open(const QFileInfo& file, std::function<void()> prepare) {
    // The routine runs on the root and not on the menu or panel that asked. The call returns
    // before the file is read, and failures are told in a dialog.
    Scenes::Root().StartRoutine(CR_Open(file, std::move(prepare)));
}

void MapFiles::OpenNew(const QString& name, int columns, int rows) {
    LoadingScreen::Cover(true);
    // Captures copies, as the arguments are gone by the time it runs. The sides aren't checked
    // here; the menu keeps them between 1 and kMostSide.
    Scenes::BeforeNext([=] {
        GameData::ResetForScenarioCreation(
            {std::make_shared<Player>("Player1"), std::make_shared<Player>("Player2")});
        GameData::Instance().map = std::make_shared<Map>(columns, rows);
        GameData::Instance().map->ScenarioName = name;
        // Without a file under edit, the first save goes to the maps folder under the given name,
        // and asks if a map of that name is already there.
        EditedMap::selectedMap.reset();
        EditedMap::mapName = name;
        EditedMap::isLoadedMapEditor = false;
        EditedMap::view.reset();
    });
    Scenes::Load(Scene::MapEditor);
}

void MapFiles::SaveTheMap() {
    Sounds::PlayUISound("Click");
    if (!AreEventsReady()) return;
    Hand::now().selectedTileGO.reset();
    GameData::Instance().ironManMode = false;
    const QFileInfo file = Target();
    ReplaceWithConsent(file, [file] {
        // Success is told only here; a failure has already been told by Write.
        if (Write(file)) EditorNotice::instance->TellSuccess(Translate("info-successful saving"));
    });
}

void MapFiles::SaveMapAs(const QString& name) {
    Sounds::PlayUISound("Click");
    if (!NameProblem(name).isEmpty() || !AreEventsReady()) return;
    Hand::now().selectedTileGO.reset();
    const QFileInfo file = OwnFile(name.trimmed());
    ReplaceWithConsent(file, [file, name] {
        // Changed inside the callback, so that declining the replacement leaves the map's title
        // and marks as they were.
        GameData::Instance().ironManMode = GameData::Instance().map->IsOfficial = false;
        NameCopy(*GameData::Instance().map, name.trimmed());
        if (Write(file)) EditorNotice::instance->TellSuccess(Translate("info-successful saving"));
    });
}

void MapFiles::ResetSaveToPlayableMap() {
    QString name = EditedMap::mapName;
    // Keeps the ending from being added twice: "Island" becomes "Island_converted", and
    // "Island_Converted" stays. A second conversion thus aims at the file under edit and replaces
    // it without a question.
    if (!name.endsWith("_converted", Qt::CaseInsensitive)) name += "_converted";
    const QFileInfo file = OwnFile(name);
    ReplaceWithConsent(file, [file, name] {
        Convert(GameData::Instance());
        NameCopy(*GameData::Instance().map, name);
        if (Write(file)) Dialogs::ShowMessage(Translate("info-successful conversion"), 2);
    });
}

void MapFiles::PlaytestMap() {
    Sounds::PlayUISound("Click");
    GameData& game = GameData::Instance();
    bool hasFirst = false;
    // Goes through all players even when the first one is found, since each needs its income
    // modifier set.
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        player->SetDefaultIncomeModifier();
        hasFirst |= player->IsPlayingFirst;
    }
    if (!hasFirst) return EditorNotice::instance->TellProblem(Translate("error-no playing first"));
    if (!AreEventsReady()) return;
    const QFileInfo file = Target();
    ReplaceWithConsent(file, [file] {
        GameData& tested = GameData::Instance();
        // The settings and the iron man mode are worked out before Write, because the battle is
        // read from the file and would not see later changes.
        tested.GenerateGameSettings(false);
        // The check fills this list, but only its yes or no is used here.
        std::vector<InvalidIronManReasons> reasons;
        tested.ironManMode = tested.IsIronManModeON(reasons);
        if (Write(file)) OpenBattle(file);
    });
}

void MapFiles::ReturnFromPlaytest() {
    // The view is handed over as the prepare step, because opening a map clears EditedMap::view;
    // set earlier, it would be lost. PlaceCamera then uses it.
    if (EditedMap::selectedMap) Open(*EditedMap::selectedMap, [] { EditedMap::view = viewBeforePlaytest; });
}

void MapFiles::QuitToMainMenu() {
    Sounds::PlayUISound("Click");
    // Both questions lead to the same confirmation, but unsaved work gets the one for destructive
    // steps.
    if (UnsavedWork::instance->IsThere()) {
        Dialogs::AskToDestroy(Translate("txt-leave map editor"), QuitToMainMenuConfirmation);
    } else {
        Dialogs::ShowConfirmationWindow(Translate("txt-leave saved map"), QuitToMainMenuConfirmation);
    }
}

void MapFiles::QuitToMainMenuConfirmation() {
    Scenes::Load(Scene::MainMenu);
}
