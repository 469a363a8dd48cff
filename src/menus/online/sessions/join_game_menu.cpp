#include "menus/online/sessions/join_game_menu.h"

#include "menus/online/sessions/game_session_content_menu.h"
#include "menus/online/sessions/session_password_menu.h"
#include "online/client/server.h"

JoinGameMenu::JoinGameMenu(GameSessionContentMenu& content, SessionPasswordMenu& password)
    : SessionListMenu({GameSessionStates::OPEN, false, &ServerDTOs::GameSessionDetails::CreatedAtUtc,
                       "txt-no games hosted"}),
      gameSessionContentMenu_(content),
      sessionPasswordMenu_(password) {}

void JoinGameMenu::OnShow() {
    sessions.Clear();
    SessionListMenu::OnShow();
    LookForNewsLater();
}

void JoinGameMenu::OnHide() {
    SessionListMenu::OnHide();
    CancelCall("LookForNews");
    CloseSession();
}

void JoinGameMenu::LookForNewsLater() {
    CallLater("LookForNews", 15, [this] {
        LookForNewsLater();
        errands_.Run([this]() -> Later<void> {
            Later<std::optional<std::vector<ServerDTOs::GameSessionDetails>>> asked =
                Server::Turns().FetchUnasked({.states = {GameSessionStates::OPEN}});
            try {
                auto games = co_await asked;
                if (games && ShowNews(std::move(*games)) && gameSessionContentMenu_.shown())
                    gameSessionContentMenu_.RenewSeats();
            } catch (const WebFailure&) {  // there is another try in 15 seconds
            }
        });
    });
}

void JoinGameMenu::CloseSession() {
    sessionPasswordMenu_.Close();
    gameSessionContentMenu_.Close();
    Choose({});
}

void JoinGameMenu::RefreshGamesListing() {
    CloseSession();
    FetchGames();
}

void JoinGameMenu::FetchAndOpenSession(QUuid id, QString password) {
    RefreshGamesListing();
    gameSessionContentMenu_.OpenWithSessionId(id, password);
}

void JoinGameMenu::OnGameSlotClicked(const ServerDTOs::GameSessionDetails& session) {
    CloseSession();
    Choose(session.Id);
    if (!session.IsPasswordProtected || session.IsHost() || session.IsParticipant()) {
        return gameSessionContentMenu_.OpenWithSessionId(session.Id, {}, session);
    }
    sessionPasswordMenu_.OpenForSession(session.Id, [this](QUuid id, const QString& password,
                                                           const ServerDTOs::GameSessionDetails& verified) {
        gameSessionContentMenu_.OpenWithSessionId(id, password, verified);
    });
}
