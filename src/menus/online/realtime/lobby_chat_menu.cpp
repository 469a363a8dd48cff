/*
 * Shows the one shared chat and tells it whether the player has it in sight.
 */
#include "menus/online/realtime/lobby_chat_menu.h"

#include "ui/chat/multiplayer_chat.h"

void LobbyChatMenu::OnCreate() {
    close_button.onClick = WithClick([this] { Close(); });
}

QObject* LobbyChatMenu::chat() const {
    return MultiplayerChat::instance;
}

void LobbyChatMenu::OnShow() {
    OnlineScreen::OnShow();
    MultiplayerChat::instance->SetInSight(true);
}

void LobbyChatMenu::OnHide() {
    OnlineScreen::OnHide();
    // The chat may be gone before the screen hides, hence the check.
    if (MultiplayerChat::instance) MultiplayerChat::instance->SetInSight(false);
}
