// The player's games that are over.
#pragma once

#include "menus/online/sessions/session_list_menu.h"

// Asks the base for finished games, told by their last update, with a text for when there are
// none; clicking one does nothing.
class ArchivedGamesMenu : public SessionListMenu {
    Q_OBJECT

  public:
    ArchivedGamesMenu()
        : SessionListMenu({GameSessionStates::FINISHED, true, &ServerDTOs::GameSessionDetails::UpdatedAtUtc,
                           "txt-no finished games"}) {}

  protected:
    void OnGameSlotClicked(const ServerDTOs::GameSessionDetails&) override {}
};
