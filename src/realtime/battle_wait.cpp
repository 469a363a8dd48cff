/*
 * Ends a wait for a battle that doesn't arrive. Each frame OnFrame works out whether this device
 * is waiting and how long the transfer has been silent. The first silence in a running battle
 * leads to a second entry into the room, the next one to giving up; hasEnteredAnew_ tells them
 * apart.
 */
#include "realtime/battle_wait.h"

#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "realtime/game_transfer.h"
#include "realtime/room_game.h"

static constexpr float kSilence = 20;  // seconds without a word of the battle

// The first menu brings all that outlives it.
static const auto kBegin = Scenes::onChanged.Add([](Scene, Scene to) {
    // GameTransfer stands for the whole set, so later visits to the menu add nothing. RoomClient
    // has to come before BattleWait, whose OnCreate subscribes to it.
    if (to != Scene::MainMenu || GameTransfer::Instance) return;
    if (!RoomClient::Instance) Scenes::Program().Add<RoomClient>();
    Scenes::Program().Add<GameTransfer>();
    Scenes::Program().Add<BattleWait>();
});

void BattleWait::OnCreate() {
    RoomClient::Instance->onLeft += [this](const QString&) { hasEnteredAnew_ = false; };
    RoomClient::Instance->onDisconnected += [this](const QString&) {
        if (isOn_) ComeBack();
    };
}

void BattleWait::OnFrame() {
    using enum GameTransfer::Phase;
    GameTransfer& transfer = *GameTransfer::Instance;
    RoomClient& rooms = *RoomClient::Instance;
    const bool isInBattle = Scenes::Active() == Scene::Game;
    isOn_ = transfer.phase() != None && transfer.phase() != Starting && !isInBattle && !Scenes::IsLoading();
    if (isInBattle) hasEnteredAnew_ = false;  // it has come
    // With the last news at 100, the silence counts from 120 on.
    const bool isSilent = Clock::RealTime() >= transfer.lastNews() + kSilence;
    if (!isOn_ || !isSilent || !rooms.room() || rooms.isMaster()) return;
    const bool isRunning = RoomGame::IsRunning(*rooms.room());
    // The exchange is reached only while the battle runs. It yields false once, which enters anew,
    // and then true, which falls through to giving up.
    if (isRunning && !std::exchange(hasEnteredAnew_, true)) {
        rooms.Disconnect();
        transfer.Forget();
        rooms.Rejoin(RoomClient::Return::ByItself);
        return;
    }
    transfer.Forget();
    if (isRunning) rooms.LeaveRoom(true);  // his seat waits a little longer
    GameTransfer::TellThatNoneCame();
}

void BattleWait::ComeBack() {
    if (!RoomClient::Instance->Rejoin(RoomClient::Return::ByItself)) return;
    Dialogs::ShowMessage(Translate("info-multiplayer reconnecting"), 2);
}
