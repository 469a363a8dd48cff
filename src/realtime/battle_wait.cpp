#include "realtime/battle_wait.h"

#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "realtime/game_transfer.h"
#include "realtime/room_game.h"

static constexpr float kSilence = 20;  // seconds without a word of the battle

void BattleWait::OnCreate() {
    RoomClient::Instance->onLeft += [this](const QString&) { hasEnteredAnew_ = false; };
}

bool BattleWait::isOn() const {
    using enum GameTransfer::Phase;
    const GameTransfer::Phase phase = GameTransfer::Instance->phase();
    return phase != None && phase != Starting && Scenes::Active() != Scene::Game && !Scenes::IsLoading();
}

void BattleWait::BeginAnew() {
    until_ = Clock::RealTimeIn(kSilence);
}

void BattleWait::OnFrame() {
    RoomClient& rooms = *RoomClient::Instance;
    if (Scenes::Active() == Scene::Game) hasEnteredAnew_ = false;  // it has come
    if (!isOn() || !rooms.room() || rooms.isMaster() || Clock::RealTime() < until_) return;
    BeginAnew();
    GameTransfer& transfer = *GameTransfer::Instance;
    const bool isRunning = RoomGame::IsRunning(*rooms.room());
    if (isRunning && !std::exchange(hasEnteredAnew_, true)) {
        rooms.Disconnect();
        transfer.Forget();
        rooms.Rejoin();
        return;
    }
    transfer.onLoading(false);
    transfer.GiveUp();
    if (isRunning) rooms.LeaveRoom(true);  // his seat waits a little longer
    TellItsEnd();
}

void BattleWait::ComeBack() {
    if (!RoomClient::Instance->Rejoin()) return;
    Dialogs::ShowMessage(LocalizationManager::Translate("info-multiplayer reconnecting"), 2);
}

void BattleWait::TellItsEnd() {
    Dialogs::ShowMessage(LocalizationManager::Translate("error-game did not come"), Dialogs::kUntilRead);
}
