#include "menus/online/sessions/session_list_menu.h"

#include "i18n/translate.h"
#include "online/client/server.h"

using ServerDTOs::GameSessionDetails;

void SessionListMenu::OnShow() {
    OnlineScreen::OnShow();
    empty = QString();
    Choose({});
    FetchGames();
}

void SessionListMenu::FetchGames() {
    Begin(isFetchingGames_, [this]() -> Later<void> {
        ServerDTOs::FetchGamesRequest request;
        request.states = {kind_.state};
        request.iAmIn = kind_.iAmIn;
        Later<std::optional<std::vector<GameSessionDetails>>> asked =
            Server::GameService().FetchGames(std::move(request));
        auto found = co_await asked;
        const bool isKnown = found.has_value();
        PopulateGameList(std::move(found).value_or(std::vector<GameSessionDetails>()));
        if (!isKnown) empty = QString();
    });
}

void SessionListMenu::PopulateGameList(std::vector<GameSessionDetails> found) {
    std::sort(found.begin(), found.end(),
              [this](const GameSessionDetails& one, const GameSessionDetails& other) {
                  return one.*kind_.time > other.*kind_.time;
              });
    sessions.Clear();
    for (const GameSessionDetails& session : found) {
        sessions.Add([&](GameSlotUI& row) {
            row.Setup(session);
            row.slotButton.onClick = WithClick([this, &row] { OnGameSlotClicked(row.session); });
        });
    }
    empty = found.empty() ? Translate(kind_.hint) : QString();
}

void SessionListMenu::Choose(const QUuid& session) {
    chosen_ = session.isNull() ? QString() : session.toString(QUuid::WithoutBraces);
    Q_EMIT chosenChanged();
}
