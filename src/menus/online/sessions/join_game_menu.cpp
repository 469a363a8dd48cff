/*
 * Lists open games, the latest created first, and leads from a row to the sheet of its seats, by
 * way of the password sheet where one is needed. Hiding or refreshing the list closes both sheets
 * and clears the chosen row. LookForNews brings in changes without a click and passes them to the
 * seats only if the list has changed as well.
 */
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
}

void JoinGameMenu::OnHide() {
    SessionListMenu::OnHide();
    CloseSession();
}

void JoinGameMenu::LookForNews() {
    if (!shown()) return;
    errands_.Run([this]() -> Later<void> {
        Later<std::optional<std::vector<ServerDTOs::GameSessionDetails>>> asked =
            Server::Turns().FetchUnasked({.states = {GameSessionStates::OPEN}});
        try {
            const auto games = co_await asked;
            // ShowNews is true only if the list is in view and has changed, so news without a
            // change doesn't fill the seats again.
            if (games && ShowNews(*games)) gameSessionContentMenu_.ShowNews(*games);
        } catch (const WebFailure&) {  // the open list tells of it
        }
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
    // Has to come first, because it closes the sheet that the next line opens.
    RefreshGamesListing();
    gameSessionContentMenu_.OpenWithSessionId(id, password);
}

void JoinGameMenu::OnGameSlotClicked(const ServerDTOs::GameSessionDetails& session) {
    // This also clears the choice, so the new row is chosen after it.
    CloseSession();
    Choose(session.Id);
    // The host and those already seated aren't asked for a password. The record from the row is
    // handed over, which spares another fetch.
    if (!session.IsPasswordProtected || session.IsHost() || session.IsParticipant()) {
        return gameSessionContentMenu_.OpenWithSessionId(session.Id, {}, session);
    }
    sessionPasswordMenu_.OpenForSession(session.Id, [this](QUuid id, const QString& password,
                                                           const ServerDTOs::GameSessionDetails& verified) {
        gameSessionContentMenu_.OpenWithSessionId(id, password, verified);
    });
}
