#include "menus/open_battle.h"

#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/controls/markup.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "menus/loading_screen.h"
#include "menus/scenario_sheet.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/room.h"

namespace {

void ShowLoading(bool isShown) {
    if (LoadingScreen::instance) LoadingScreen::instance->SetShown(isShown);
}

// By the rules under which the game will run, whatever was played before.
bool IsIronMan(const GameData& game) {
    PlayerSettings::DropGameSettings();
    if (game.gameSettings.saveLocked) PlayerSettings::ApplyGameSettings(game.gameSettings);
    std::vector<InvalidIronManReasons> reasons;
    return game.IsIronManModeON(reasons);
}

using Step = std::function<void()>;

// The wheel that tells to wait is drawn first. `prepare` may fail; the step that it gives exchanges the game,
// which must wait until no battle shows it.
Routine Open(std::function<Step()> prepare) {
    ShowLoading(true);
    co_await NextFrame();
    co_await NextFrame();
    try {
        Scenes::BeforeNext([exchange = prepare()] {
            exchange();
            GameData& game = GameData::Instance();
            game.SetIronManMode(IsIronMan(game));
        });
        Peers::IsRealtimeMultiplayer() ? Room::LoadScene("Game") : void(Scenes::Load(Scene::Game));
    } catch (const std::exception& error) {
        ShowLoading(false);
        const QString reason = Markup::Escape(QString::fromUtf8(error.what()));
        Dialogs::ShowMessage(LocalizationManager::Translate("error-game not opened") + '\n' + reason, 2);
    }
}

void Start(Step prepare) {
    Scenes::Root().StartRoutine(Open([prepare = std::move(prepare)]() -> Step {
        prepare();
        return [] { Session::now().isLoadedGame = false; };
    }));
}

Player* FirstPerson() {
    const auto& players = GameData::Instance().listOfPlayers;
    const auto found =
        std::find_if(players.begin(), players.end(), [](auto& player) { return !player->IsComputer; });
    return found == players.end() ? nullptr : found->get();
}

}  // namespace

void OpenSave(const QFileInfo& save) {
    Scenes::Root().StartRoutine(Open([save]() -> Step {
        return [game = Utils::ReadGame(save.filePath())] {
            GameData::Instance().SetData(std::move(*game));
            Session::now().isLoadedGame = true;
        };
    }));
}

static void SetUp(const StandaloneOptions& options) {
    GameData& game = GameData::Instance();
    Map& map = *game.map;
    const Player* leader = FirstPerson();
    if (map.IsCampaign && leader) map.OriginalCampaignCountry = leader->Country;
    if (options.isFreeForAll) {
        for (const auto& player : game.listOfPlayers) player->Faction = player->Country;
    }
    game.offlinePBEM = options.isHotSeat;
    game.GenerateGameSettings(options.locksRules);
    if (map.IsOfficial) map.IsCampaign = false;  // one scenario of a campaign, for itself
}

void StartStandalone(const StandaloneOptions& options) {
    Start([options] { SetUp(options); });
}

void StartNewScenario(std::function<void()> make) {
    Start(std::move(make));
}

void OpenTutorial(const QFileInfo& scenario) {
    Start([scenario] {
        LoadScenario(scenario);
        Player& first = *GameData::Instance().listOfPlayers.front();
        first.IsComputer = false;
        first.IsPlayingFirst = true;
        SetUp({});
    });
}

void StartCampaign(const QString& country) {
    Start([country] {
        GameData& game = GameData::Instance();
        game.map->OriginalCampaignCountry = country;
        const int32_t difficulty = PlayerSettings::Instance().DifficultyLevel;
        const uint8_t least = difficulty == 4 ? 30 : difficulty == 3 ? 20 : 0;
        for (const auto& player : game.listOfPlayers) {
            if (player->IsComputer) player->IncomeModifier = std::max(player->IncomeModifier, least);
        }
    });
}
