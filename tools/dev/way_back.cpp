/*
 * Plays on in the online menus by clicking their own buttons, one step at a time. Begin sets the
 * moment of the first step and clears both deadlines. GoOn then runs in each frame and picks the
 * step from what the menus and the room client show right now: confirm, take a seat, wait for a
 * room to open, or look for the game. No step is remembered, so a click that had no effect is made
 * again at the next one.
 */
#include "way_back.h"

#include "host/clock.h"
#include "menus/main_menu.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/online/realtime/realtime_multiplayer_menu.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "realtime/room_game.h"
#include "realtime/shared_war.h"
#include "ui/dialogs.h"

static constexpr float kPress = 0.7f;    // seconds between two
static constexpr float kLookAgain = 20;  // until he looks for them anew
static constexpr float kGathering = 12;  // for which a host waits

template <typename Screen>
static Screen& On() {
    return *MultiplayerMenuManager::Instance->Find<Screen>();
}

void WayBack::Begin(float seconds) {
    next_ = Clock::RealTimeIn(seconds);
    tries_ = starts_ = 0;
}

void WayBack::GoOn() {
    if (Clock::RealTime() < next_) return;
    next_ = Clock::RealTimeIn(kPress);
    const RoomClient& rooms = *RoomClient::Instance;
    if (ConfirmationWindowGO::active) return void(ConfirmationWindowGO::active->yes_button.Click());
    if (rooms.room()) return TakeSeat();
    starts_ = 0;
    if (rooms.isEntering()) return;
    // The search gets 20 seconds to succeed, and the steps in between may enter a listed room
    // instead. Begin leaves tries_ at 0, so the first search is not held up.
    if (Clock::RealTime() < tries_) return EnterOther();
    tries_ = Clock::RealTimeIn(kLookAgain);
    PressContinue();
}

void WayBack::PressContinue() {
    MultiplayerMenuManager& hub = *MultiplayerMenuManager::Instance;
    logIn_();
    hub.Hide();
    MainMenu::instance->CheckContinueButton();
    for (MenuRow& row : MainMenu::instance->entries) {
        if (row.entry.text() != "Continue") continue;
        row.entry.Click();
        return hub.ShowMultiplayerGames();
    }
    hub.Open();
    hub.ShowMultiplayerGames();
    On<MultiplayerGamesMenu>().ShowRealtimeMultiplayerMenu();
}

// At a device that knows nothing of their war he takes the room that he sees: there is no other.
void WayBack::EnterOther() const {
    auto& list = On<RealtimeMultiplayerMenu>().rooms;
    if (!SharedWar::FindSave() && !list.IsEmpty()) list[0].slotButton.Click();
}

void WayBack::TakeSeat() {
    const RoomClient& rooms = *RoomClient::Instance;
    if (RoomGame::IsRunning(*rooms.room())) return;
    if (nation_.isEmpty()) return RoomClient::Instance->LeaveRoom();  // they would wait for him
    auto& screen = On<RealtimeMultiplayerMenu>();
    for (RealtimePlayerSlot& row : screen.players) {
        if (row.objectName() != nation_) continue;
        if (row.playAs_button.visible()) return void(row.playAs_button.Click());
        if (row.ready_toggle.interactable() && !row.ready_toggle.value())
            return void(row.ready_toggle.Click());
    }
    if (!rooms.isMaster()) return;
    // Set once and left alone, since moving it on at each step would make the wait endless. GoOn
    // clears it outside a room, so another room gets its full 12 seconds.
    if (starts_ == 0) starts_ = Clock::RealTimeIn(kGathering);
    if (Clock::RealTime() > starts_ && screen.start_button.visible() && screen.start_button.interactable())
        screen.start_button.Click();
}
