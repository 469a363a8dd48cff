#include "editor/map/map_files.h"

#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/controls/markup.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "menus/loading_screen.h"
#include "ports/dialogs.h"

namespace {

void ShowLoading(bool isShown) {
    if (LoadingScreen::instance) LoadingScreen::instance->SetShown(isShown);
}

// The wheel that tells to wait is drawn first.
Routine Open(QFileInfo file) {
    ShowLoading(true);
    co_await NextFrame();
    co_await NextFrame();
    try {
        Scenes::BeforeNext([file, game = Utils::ReadGame(file.filePath())] {
            GameData::Instance().SetData(std::move(*game));
            EditedMap::selectedMap = file;
            EditedMap::mapName = Utils::GetFileNameWithoutExtension(file);
            EditedMap::isLoadedMapEditor = true;
        });
        Scenes::Load(Scene::MapEditor);
    } catch (const std::exception& error) {
        ShowLoading(false);
        const QString reason = Markup::Escape(QString::fromUtf8(error.what()));
        Dialogs::ShowMessage(LocalizationManager::Translate("error-map not opened") + '\n' + reason, 2);
    }
}

}  // namespace

void OpenInEditor(const QFileInfo& file) {
    Scenes::Root().StartRoutine(Open(file));
}

void OpenNewMap(const QString& name, int columns, int rows) {
    ShowLoading(true);
    Scenes::BeforeNext([=] {
        GameData::ResetForScenarioCreation(
            {std::make_shared<Player>("Player1"), std::make_shared<Player>("Player2")});
        GameData::Instance().map = std::make_shared<Map>(columns, rows);
        EditedMap::selectedMap.reset();
        EditedMap::mapName = name;
        EditedMap::isLoadedMapEditor = false;
    });
    Scenes::Load(Scene::MapEditor);
}

void ReturnToEditor() {
    if (EditedMap::selectedMap) OpenInEditor(*EditedMap::selectedMap);
}

void LeaveForMainMenu() {
    Scenes::Load(Scene::MainMenu);
}
