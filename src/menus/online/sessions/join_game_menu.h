// Games that wait for players.
#pragma once

#include "menus/online/sessions/session_list_menu.h"

class GameSessionContentMenu;
class SessionPasswordMenu;

class JoinGameMenu : public SessionListMenu {
    Q_OBJECT

  public:
    JoinGameMenu(GameSessionContentMenu& content, SessionPasswordMenu& password);

    void RefreshGamesListing() override;
    // Fetches the list and the game anew; the password is sent with the request for the game.
    void FetchAndOpenSession(QUuid id, QString password);
    void LookForNews();  // others host games and take seats

  protected:
    void OnShow() override;
    void OnHide() override;
    void OnGameSlotClicked(const ServerDTOs::GameSessionDetails& session) override;

  private:
    // Closes the password sheet and the seats, and clears the chosen row.
    void CloseSession();

    // Neither sheet is owned here; both must live as long as this menu.
    GameSessionContentMenu& gameSessionContentMenu_;
    SessionPasswordMenu& sessionPasswordMenu_;
};
