#include "menus/open_battle.h"

#include "battle/campaign.h"
#include "battle/scene_start.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "menus/loading_screen.h"
#include "menus/scenario_sheet.h"
#include "online/client/left_battle.h"
#include "online/client/left_turns.h"
#include "online/client/server.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "realtime/game_transfer.h"
#include "realtime/hosted_room.h"
#include "realtime/room_game.h"
#include "ui/battle/game/save_when_left.h"

#include <QUuid>

namespace {

using Step = std::function<void()>;

struct NextGame {
    Step exchange;    // which must wait until no battle shows the present one
    QString leftAs;   // the save in which the present game was left
    FileNote turn{};  // which turn of the online service is played there, if any
    QString news{};   // the key of a text that the player reads in the battle
};

// In a room the service opens the scene for all members. Without the line it never does, so the present
// battle stays.
Routine StayWithoutLine() {
    co_await Until([] { return !Peers::IsMasterClient(); });
    Scenes::BeforeNext({});
    LoadingScreen::Cover(false);
}

// The player may have ended the turn at another device. If the service takes long to tell, he reads so in the
// battle.
Routine CheckTurn(NextGame& next) {
    constexpr float kPatience = 2;  // seconds
    if (next.turn.Session().isEmpty() || Utils::HasTurnEnded(next.turn)) co_return;
    const auto isKnown = std::make_shared<std::optional<bool>>();
    Server::Instance->errands.Run([turn = next.turn, isKnown]() -> Later<void> {
        Later<bool> asked = Server::Turns().AskForEnd(turn);
        *isKnown = co_await asked;
    });
    const double end = Clock::RealTimeIn(kPatience);
    co_await Until([&isKnown, end] { return isKnown->has_value() || Clock::RealTime() >= end; });
    if (!isKnown->value_or(false)) next.news = "info-turn not checked";
}

void Enter(const Step& exchange) {
    LoadingScreen::Cover(true);
    Scenes::BeforeNext([exchange] {
        if (Scenes::Active() != Scene::Game) return;  // he has left before the service answered
        exchange();
        GameData& game = GameData::Instance();
        if (game.gameSettings.saveLocked) Rules::Impose(game.gameSettings);  // they decide on iron man
        std::vector<InvalidIronManReasons> reasons;
        game.SetIronManMode(game.IsIronManModeON(reasons));
    });
    if (Scenes::Active() != Scene::Game || !Peers::IsRealtimeMultiplayer())
        return void(Scenes::Load(Scene::Game));
    GameTransfer::Instance->OpenForAll();
    Scenes::Root().StartRoutine(StayWithoutLine());
}

// Shows the loading screen before the work begins. `prepare` may throw.
Routine Open(std::function<NextGame()> prepare, Step otherwise = {}) {
    LoadingScreen::Cover(true);
    co_await NextFrame();
    co_await NextFrame();
    try {
        NextGame next = prepare();
        co_await CheckTurn(next);
        if (Utils::HasTurnEnded(next.turn)) {
            if (otherwise) {
                LoadingScreen::Cover(false);
                otherwise();
                // If the whole war is over, the player has just read so.
                if (!LeftTurns::HasWarEnded(QUuid::fromString(next.turn.Session())))
                    Dialogs::ShowMessage(Translate("info-turn was there"), Dialogs::kUntilRead);
                co_return;
            }
            next.news = "info-save of ended turn";
        }
        SaveWhenLeft::Leave(
            [next] {
                Enter(next.exchange);
                if (!next.news.isEmpty()) LeftBattle::last().newsOfTurn = next.news;
            },
            next.leftAs);
        if (Dialogs::IsConfirmationWindowOpen()) LoadingScreen::Cover(false);
    } catch (const std::exception& error) {
        LoadingScreen::Cover(false);
        Dialogs::ShowMessage(Translate("error-game not opened") + '\n' + ReasonOf(error),
                             Dialogs::kUntilRead);
    }
}

NextGame TakeOver(std::shared_ptr<GameData> game, Opening opening) {
    const QString leftAs = game->leftAs;
    const bool isForRoom = Scenes::Active() == Scene::Game && Peers::IsMasterClient();
    const auto exchange = [game = std::move(game), opening, isForRoom] {
        const RoomClient::Room* room = isForRoom ? RoomClient::Instance->room() : nullptr;
        if (room) RoomGame::Adopt(*game, GameData::Instance(), *room);
        GameData::Instance().SetData(std::move(*game), opening);
        if (room) HostedRoom::DescribeAnew(GameData::Instance());
    };
    return {exchange, leftAs};
}

Player* FirstPerson(const GameData& game) {
    const auto& players = game.listOfPlayers;
    const auto found =
        std::find_if(players.begin(), players.end(), [](auto& player) { return !player->IsComputer; });
    return found == players.end() ? nullptr : found->get();
}

}  // namespace

void OpenSave(const QFileInfo& save, std::function<void()> otherwise) {
    const auto note = FileNote::Read(save.filePath());
    const FileNote turn = note && !Peers::IsRealtimeMultiplayer() ? *note : FileNote();
    const auto prepare = [save, note, turn, hasOther = bool(otherwise)] {
        // The player may have logged in just now: then the service has told that the turn is over, and its
        // save is gone.
        if (hasOther && Utils::HasTurnEnded(turn)) return NextGame{{}, {}, turn};
        const std::shared_ptr<GameData> game = Utils::ReadGame(save.filePath());
        if (turn.IsOthersTurn())  // such a turn would end as soon as it opened
            throw std::runtime_error(
                Captioned(turn.TurnOwner(), Translate("server.problems.signin_required")).toStdString());
        if (note && note->isOfRoom) {  // friends who have played it, too, keep their own saves
            Peers::IsRealtimeMultiplayer() ? game->evenings.push_back(note->reached.Write())
                                           : RoomGame::PlayAlone(*game);
        }
        NextGame next = TakeOver(game, Opening::Resumed);
        next.turn = turn;
        return next;
    };
    Scenes::Root().StartRoutine(Open(prepare, std::move(otherwise)));
}

bool MustTakeTurns(const std::vector<std::shared_ptr<Player>>& nations, bool isFreeForAll) {
    OrderedSet<Symbol> sides;
    for (const auto& player : nations) {
        const bool isAlone = isFreeForAll || player->Faction == Player::DEFAULT_FACTION;
        if (!player->IsComputer) sides.insert(isAlone ? player->Name : player->Faction);
    }
    return sides.size() > 1;
}

static void SetUp(GameData& game, const StandaloneOptions& options) {
    Map& map = *game.map;
    const Player* leader = FirstPerson(game);
    if (map.IsCampaign && leader) map.OriginalCampaignCountry = leader->Country;
    if (options.isFreeForAll) {
        for (const auto& player : game.listOfPlayers) {
            player->Faction = player->Country;
            ForgetRelations(*player);
        }
    }
    game.offlinePBEM = options.isHotSeat;
    game.GenerateGameSettings(options.locksRules);
    if (map.IsOfficial || options.isHotSeat)
        map.IsCampaign = false;  // one scenario of a campaign is played for itself
}

void StartStandalone(std::shared_ptr<GameData> game, const StandaloneOptions& options) {
    Scenes::Root().StartRoutine(Open([game = std::move(game), options] {
        SetUp(*game, options);
        return TakeOver(game, Opening::New);
    }));
}

void StartNewScenario(std::function<void()> exchange) {
    const auto open = [exchange = std::move(exchange)] {
        exchange();
        GameData& game = GameData::Instance();
        game.offlinePBEM = MustTakeTurns(game.listOfPlayers, false);
    };
    Scenes::Root().StartRoutine(Open([open] { return NextGame{open, {}}; }));
}

void OpenFirstBattle(const QFileInfo& scenario) {
    Scenes::Root().StartRoutine(Open([scenario] {
        const std::shared_ptr<GameData> game = ReadScenario(scenario);
        Player& first = *game->listOfPlayers.front();
        first.IsComputer = false;
        first.IsPlayingFirst = true;
        SetUp(*game, {});
        return TakeOver(game, Opening::New);
    }));
}

void StartCampaign(std::shared_ptr<GameData> game, const QString& country) {
    Scenes::Root().StartRoutine(Open([game = std::move(game), country] {
        game->map->OriginalCampaignCountry = country;
        const int32_t difficulty = Rules::now().difficulty;
        const uint8_t least = difficulty == 4 ? 30 : difficulty == 3 ? 20 : 0;
        for (const auto& player : game->listOfPlayers) RaiseIncome(*player, least);
        return TakeOver(game, Opening::New);
    }));
}
