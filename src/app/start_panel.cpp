#include "app/start_panel.h"

#include "base/log.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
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
    try {
        PlayerSettings::Load();
        WriteAllFilesToDisk();
    } catch (const std::exception& error) {
        problem = Markup::Escape(QString::fromUtf8(error.what()));
    }
    const QDir folder(Assets::ContentFolder() + "/Standalone Scenarios");
    for (const QFileInfo& file : folder.entryInfoList({"*.sav"}, QDir::Files, QDir::Name)) {
        scenarios.Add([&](ScenarioRow& row) {
            row.play.SetText(Markup::Escape(LocalizationManager::GetLocalizedScenario(file)));
            row.play.onClick = [this, path = file.filePath()] { Play(path); };
        });
    }
}

void StartPanel::Play(const QString& file) {
    try {
        GameData::Instance().Load(file);
    } catch (const std::exception& error) {
        problem = Markup::Escape(QString::fromUtf8(error.what()));
        return;
    }
    Session::now().isLoadedGame = false;
    const auto& players = GameData::Instance().listOfPlayers;
    const auto isPerson = [](const auto& player) { return !player->IsComputer; };
    if (!players.empty() && std::none_of(players.begin(), players.end(), isPerson))
        players.front()->IsComputer = false;
    Scenes::Load(Scene::Game);
}
