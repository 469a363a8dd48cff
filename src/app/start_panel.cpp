/*
 * Fills the opening panel and starts a game from it. List shows either the packaged scenarios or
 * the player's saves, and a click on a row leads to Choose, which loads the file into GameData. A
 * save then goes straight to the game scene, while a scenario first shows its nations, and PlayAs
 * starts the game with the one clicked.
 */
#include "app/start_panel.h"

#include "base/files.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/assets.h"
#include "host/host.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"

#include <QDir>

static const InScene<StartPanel> kInScene({Scene::MainMenu});

void StartPanel::OnCreate() {
    Localize(quit_button, "btn-quit");
    quit_button.onClick = [] { Host::Quit(); };
    // A failure here is shown in the panel and doesn't keep the scenarios from being listed below.
    try {
        PlayerSettings::Load();
        WriteAllFilesToDisk();
    } catch (const std::exception& error) {
        problem = Markup::Escape(QString::fromUtf8(error.what()));
    }
    savesOrScenarios.onClick = [this] {
        listsSaves_ = !listsSaves_;
        List(listsSaves_ ? Files::DataFolder() + "/Saves" : Assets::ContentFolder() + "/Standalone Scenarios",
             listsSaves_);
    };
    List(Assets::ContentFolder() + "/Standalone Scenarios", false);
}

void StartPanel::List(const QString& folder, bool areSaves) {
    // The button names the list it would switch to, not the one shown.
    Localize(savesOrScenarios, areSaves ? "btn-standalone scenarios" : "btn-load save");
    scenarios.Clear();
    // By time, QDir puts the newest save first.
    const QDir::SortFlags order = areSaves ? QDir::Time : QDir::Name;
    for (const QFileInfo& file : QDir(folder).entryInfoList({"*.sav"}, QDir::Files, order)) {
        scenarios.Add([&](ScenarioRow& row) {
            const QString name =
                areSaves ? file.completeBaseName() : LocalizationManager::GetLocalizedScenario(file);
            row.play.SetText(Markup::Escape(name));
            row.play.onClick = [this, areSaves, path = file.filePath()] { Choose(path, areSaves); };
        });
    }
}

void StartPanel::Choose(const QString& file, bool isSave) {
    GameData& game = GameData::Instance();
    // The nation buttons hold references to players of the loaded game, so they go before another
    // file is loaded.
    nations.Clear();
    for (Label* label : {&scenarioName, &description, &problem}) *label = QString();
    try {
        game.Load(file);
    } catch (const std::exception& error) {
        problem = Markup::Escape(QString::fromUtf8(error.what()));
        return;
    }
    Session::now().isLoadedGame = isSave;
    if (isSave) {
        Scenes::Load(Scene::Game);
        return;
    }
    game.map->FileName = Utils::GetFileNameWithoutExtension(QFileInfo(file));
    scenarioName = Markup::Escape(LocalizationManager::GetLocalizedScenario(game.map->ScenarioName));
    description = Markup::Escape(game.map->ScenarioDescription);
    for (const auto& player : game.listOfPlayers) {
        nations.Add([&](NationRow& row) {
            row.flag.SetPath("Flags/" + player->Country.text());
            row.play.SetText(
                Markup::Escape(LocalizationManager::GetLocalizedCountry(player->Country.text())));
            row.play.onClick = [this, &nation = *player] { PlayAs(nation); };
        });
    }
}

// Players are compared by address, so the chosen one must come from GameData's own list; a copy
// would leave every nation to the computer.
void StartPanel::PlayAs(const Player& chosen) {
    for (const auto& player : GameData::Instance().listOfPlayers)
        player->IsComputer = player.get() != &chosen;
    Scenes::Load(Scene::Game);
}
