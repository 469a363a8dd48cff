#include "menus/online/sessions/continue_game_menu.h"

#include "i18n/translate.h"
#include "menus/online/realtime/lobby_chat_menu.h"
#include "menus/online/sessions/game_session_actions_menu.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "menus/saves_folder.h"
#include "online/client/server.h"
#include "realtime/shared_war.h"

ContinueGameMenu::ContinueGameMenu(GameSessionActionsMenu& actions)
    : SessionListMenu({GameSessionStates::ONGOING, true, &ServerDTOs::GameSessionDetails::UpdatedAtUtc,
                       "txt-no ongoing games"}),
      gameSessionActionsMenu_(actions) {}

void ContinueGameMenu::OnHide() {
    SessionListMenu::OnHide();
    gameSessionActionsMenu_.Close();
}

// The open sheet of a game is renewed with the list: it may be the player's turn by now.
void ContinueGameMenu::PopulateGameList(std::vector<ServerDTOs::GameSessionDetails> found) {
    const auto known = sessions.size();
    MultiplayerGamesMenu::instance->HearOf(found);
    SessionListMenu::PopulateGameList(std::move(found));
    if (sessions.size() < known) Server::Instance->errands.Run([] { return Server::Turns().LookForEnds(); });
    if (sessions.IsEmpty()) {
        if (const auto save = SharedWar::FindSave())  // a war with friends, which goes on in another tab
            empty = Markup::Escape(BattleOf(save->filePath()));
        errands_.Run([this] { return LookForFreeSeats(); });
    }
    if (chosen().isEmpty()) {
        auto& games = *MultiplayerGamesMenu::instance;
        if (games.Find<LobbyChatMenu>()->shown()) return;  // the sheet would cover it
        const QUuid newWar = games.TakeNewWar();
        Choose(sessions.size() == 1 ? sessions[0].session.Id : newWar);
    } else if (!gameSessionActionsMenu_.shown()) {
        return;
    }
    for (const GameSlotUI& row : sessions) {
        if (row.objectName() == chosen()) return gameSessionActionsMenu_.OpenForGameSession(row.session);
    }
    gameSessionActionsMenu_.Close();
}

// The player may have taken a seat in a game that hasn't begun yet: then he reads that it needs people.
Later<void> ContinueGameMenu::LookForFreeSeats() {
    ServerDTOs::FetchGamesRequest request;
    request.states = {GameSessionStates::OPEN};
    request.iAmIn = true;
    Later<std::optional<std::vector<ServerDTOs::GameSessionDetails>>> asked =
        Server::GameService().FetchGames(std::move(request));
    const auto open = co_await asked;
    if (open && !open->empty() && sessions.IsEmpty()) empty = Translate("info-room needs people");
}

void ContinueGameMenu::OnGameSlotClicked(const ServerDTOs::GameSessionDetails& session) {
    SessionListMenu::OnGameSlotClicked(session);
    gameSessionActionsMenu_.OpenForGameSession(session);
    errands_.Run([this, known = session] { return Renew(known); });
}

// Fetches the game anew, since the list may be older than its last turn.
Later<void> ContinueGameMenu::Renew(ServerDTOs::GameSessionDetails known) {
    Later<std::optional<ServerDTOs::GameSessionDetails>> asked =
        Server::GameService().GetGameSessionDetails(known.Id);
    const auto now = co_await asked;
    if (!now || now->State != GameSessionStates::ONGOING) co_return FetchGames();
    if (now->UpdatedAtUtc == known.UpdatedAtUtc) co_return;
    std::vector<ServerDTOs::GameSessionDetails> games;
    for (const GameSlotUI& row : sessions) games.push_back(row.session.Id == now->Id ? *now : row.session);
    PopulateGameList(std::move(games));
}
