// The player's games that are under way.
#pragma once

#include "menus/online/sessions/session_list_menu.h"

class GameSessionActionsMenu;

// Lists the games where the player already has a seat and opens the actions sheet from a row.
class ContinueGameMenu : public SessionListMenu {
    Q_OBJECT

  public:
    explicit ContinueGameMenu(GameSessionActionsMenu& actions);

  protected:
    void OnHide() override;
    void PopulateGameList(std::vector<ServerDTOs::GameSessionDetails> found) override;
    void OnGameSlotClicked(const ServerDTOs::GameSessionDetails& session) override;

  private:
    Later<void> LookForFreeSeats();
    Later<void> Renew(ServerDTOs::GameSessionDetails known);

    // Not owned: MultiplayerGamesMenu adds it to its panels before this menu, and it must live as
    // long as this menu.
    GameSessionActionsMenu& gameSessionActionsMenu_;
};
