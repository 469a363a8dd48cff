/*
 * Fetches, sorts and shows the games for the menus that derive from it; kind_ holds the state to
 * ask for, the time to sort by and the hint for an empty list. FetchGames asks the service itself,
 * while ShowNews takes records that somebody else has fetched. Both hand them to the virtual
 * PopulateGameList, which matches them to the rows by id.
 */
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
        const auto found = co_await asked;
        if (found) co_return PopulateGameList(*found);
        // No answer isn't the same as no games, so the list is emptied without the hint.
        sessions.Clear();
        empty = QString();
    });
}

bool SessionListMenu::ShowNews(std::vector<GameSessionDetails> found) {
    Date latest, known;
    for (const GameSessionDetails& session : found) latest = std::max(latest, session.UpdatedAtUtc);
    for (const GameSlotUI& row : sessions) known = std::max(known, row.session.UpdatedAtUtc);
    // The latest update and the number of games stand for the whole list. Two rows whose latest
    // update equals that of two found games count as unchanged.
    if (!shown() || (latest == known && found.size() == size_t(sessions.size()))) return false;
    PopulateGameList(std::move(found));
    return true;
}

void SessionListMenu::PopulateGameList(std::vector<GameSessionDetails> found) {
    // The latest time comes first; games with equal times keep the order in which they came.
    std::stable_sort(found.begin(), found.end(),
                     [this](const GameSessionDetails& one, const GameSessionDetails& other) {
                         return one.*kind_.time > other.*kind_.time;
                     });
    // Each game keeps its row: whoever reads further down stays there when new ones come first.
    int place = 0;
    // Rows before place are settled. With rows A, B, C and the sorted games D, A, C, D is inserted
    // at 0, A stays at 1 and C moves from 3 to 2. B is left at the end and removed.
    for (const GameSessionDetails& session : found) {
        int known = place;
        while (known < sessions.size() && sessions[known].session.Id != session.Id) ++known;
        if (known < sessions.size()) {
            sessions.Move(known, place);
            sessions[place].Setup(session);
        } else {
            sessions.InsertAt(place, [&](GameSlotUI& row) {
                row.Setup(session);
                // Set only when the row is made: it reads row.session at the click, so a later
                // Setup needs no new handler.
                row.slotButton.onClick = WithClick([this, &row] { OnGameSlotClicked(row.session); });
            });
        }
        ++place;
    }
    while (sessions.size() > place) sessions.RemoveAt(place);
    empty = found.empty() ? Translate(kind_.hint) : QString();
}

void SessionListMenu::Choose(const QUuid& session) {
    // A null id becomes an empty string, which means that no row is chosen.
    chosen_ = session.isNull() ? QString() : session.toString(QUuid::WithoutBraces);
    Q_EMIT chosenChanged();
}
