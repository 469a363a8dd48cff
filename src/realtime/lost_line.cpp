#include "realtime/lost_line.h"

#include "battle/session.h"
#include "battle/turn/told_turn.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "host/clock.h"
#include "i18n/translate.h"
#include "online/client/left_battle.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/shell.h"
#include "ports/sounds.h"

namespace {

constexpr float kAnswerTakes = 60;  // seconds until this device reconnects without the player's answer
constexpr float kLineTakes = 20;    // seconds that the player's wish counts; later he may play elsewhere

QString QuestionAfter(LineEnd why) {
    return Translate(why == LineEnd::Deserted ? "info-was away" : "error-disconnected from multiplayer");
}

}  // namespace

bool LostLine::IsLost() {
    return Peers::IsRealtimeMultiplayer() && RoomClient::Instance && !RoomClient::Instance->room();
}

void LostLine::OnCreate() {
    RoomClient& rooms = *RoomClient::Instance;
    listener_.Add(rooms.onDisconnected, [this](LineEnd why) { Tell(why); });
    listener_.Add(rooms.onRefused, [this](const RoomClient::Refusal& refusal) {
        LeaveRoom(refusal.why, refusal.isRoomGone());
    });
    listener_.Add(rooms.onLeft, [this](const QString& why) {
        if (!why.isEmpty()) LeaveRoom(why);
    });
}

void LostLine::OnFrame() {
    if (Dialogs::IsConfirmationWindowOpen()) return;
    CancelCall("Reconnect");  // the player has answered
    // The player has declined to reconnect, and then given an order, perhaps by the answer to another
    // question.
    if (!reconnecting_.IsRunning() && std::exchange(hasOrdered_, false) && IsLost()) Remind();
}

void LostLine::NoteOrder() {
    const Player* player = Turn::now().currPlayer;
    hasOrdered_ |= player && !player->IsComputer && IsLost();
}

void LostLine::Tell(LineEnd why) {
    if (why != LineEnd::Lost) reconnecting_.Stop();
    if (reconnecting_.IsRunning()) return;  // an attempt has failed: there will be others
    if (Session::now().isOver) return;      // the player looks at how the war has ended
    why_ = why;
    Ask();
    Dialogs::ShowMessage(Translate("error-realtime connexion"), 2);
    CancelCall("Reconnect");
    if (why != LineEnd::Lost) return;
    CallLater("Reconnect", kAnswerTakes, [this] {
        if (!IsLost()) return;
        Dialogs::Withdraw(QuestionAfter(why_));
        Reconnect(RoomClient::Return::ByItself);
    });
}

void LostLine::Ask() {
    Dialogs::ShowConfirmationWindow(QuestionAfter(why_), [self = Handle<LostLine>(this)] {
        if (self) self->Reconnect(RoomClient::Return::Asked);
    });
    AskAgainLater();
}

// A player who has declined to reconnect may look around in his own turn. In another player's turn he can
// only wait, so he is asked again.
void LostLine::AskAgainLater() {
    CancelCall("AskAgain");
    CallLater("AskAgain", 2 * kAnswerTakes, [this] {
        if (!IsLost()) return;
        const bool isBusy = !MustAwaitPeers() || reconnecting_.IsRunning();
        isBusy || Dialogs::IsConfirmationWindowOpen() ? AskAgainLater() : Ask();
    });
}

// Asks at most once a turn whether to reconnect: the player may want to look around in peace.
void LostLine::Remind() {
    const Player* player = Turn::now().currPlayer;
    const std::pair turn(GameData::Instance().map->turnCount, player ? player->Name : Symbol());
    if (std::exchange(remindedIn_, turn) != turn) Ask();
}

// Ends the battle at this device: without the room, the turns of the other members would fall to this player.
void LostLine::LeaveRoom(const QString& why, bool isRoomGone) {
    reconnecting_.Stop();
    if (Session::now().isOver) return Dialogs::ShowMessage(Translate(why), 2);
    LeftBattle::last().whyRoomWasLost = isRoomGone ? "info-room is gone" : why;
    if (isRoomGone) LeftBattle::last().war = GameData::Instance().map->WarNumber();
    Shell::LeaveBattle();
}

void LostLine::Reconnect(RoomClient::Return how) {
    Sounds::PlayUISound("Click");
    if (!reconnecting_.IsRunning()) reconnecting_ = StartRoutine(CR_ReconnectCoroutine(how));
}

Routine LostLine::CR_ReconnectCoroutine(RoomClient::Return how) {
    const double begun = Clock::RealTime();
    while (!RoomClient::Instance->room()) {
        if (!Peers::IsRealtimeMultiplayer()) co_return;  // the player has left the battle
        if (Clock::RealTime() > begun + kLineTakes) how = RoomClient::Return::ByItself;
        RoomClient::Instance->Rejoin(how);
        Dialogs::ShowMessage(Translate("info-multiplayer reconnecting"), 2);
        co_await RealSeconds(3);
    }
    Dialogs::ShowMessage(Translate("info-multiplayer reconnected"), 2);
}
