#include "menus/online/sessions/continue_game_menu.h"

#include "menus/online/sessions/game_session_actions_menu.h"

ContinueGameMenu::ContinueGameMenu(GameSessionActionsMenu& actions)
    : SessionListMenu({GameSessionStates::ONGOING, true, &ServerDTOs::GameSessionDetails::UpdatedAtUtc,
                       "txt-no ongoing games"}),
      gameSessionActionsMenu_(actions) {}

void ContinueGameMenu::OnHide() {
    SessionListMenu::OnHide();
    gameSessionActionsMenu_.Close();
}

void ContinueGameMenu::OnGameSlotClicked(const ServerDTOs::GameSessionDetails& session) {
    SessionListMenu::OnGameSlotClicked(session);
    gameSessionActionsMenu_.OpenForGameSession(session);
}
