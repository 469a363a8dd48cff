/*
 * Fills the sheet of one game under way and runs what the player can do there: play the turn,
 * leave, forfeit or delete. OpenForGameSession copies the record into session_, writes the labels
 * and seat rows from it and then decides which buttons refuse a click. The clicks come later and
 * read the id from session_. The four actions share the flag isPerformingAction_; those other than
 * playing a turn go through Act, which closes the sheet and refreshes the list once the service
 * reports success.
 */
#include "menus/online/sessions/game_session_actions_menu.h"

#include "host/controls/refill.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/loading_screen.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "online/client/server.h"
#include "online/records/utc.h"
#include "ports/dialogs.h"

#include <set>

using ServerDTOs::GameSessionDetails;

namespace {

// Nobody has played for two days, so a player who waits may leave. The host and the active player don't wait.
bool IsStale(const GameSessionDetails& session) {
    const Date twoDaysAgo = UtcNow().addDays(-2);
    // Either time is enough: a game last played three days ago is stale even if its record was
    // updated today. Without LastPlayedAtUtc only UpdatedAtUtc counts, and exactly two days is
    // already stale.
    return !session.IsHost() && !session.IsActivePlayer() &&
           ((session.LastPlayedAtUtc && *session.LastPlayedAtUtc <= twoDaysAgo) ||
            session.UpdatedAtUtc <= twoDaysAgo);
}

// The war is over once a single person is left in it.
const char* AskForfeit(const GameSessionDetails& session) {
    // A set, so that a person with several seats counts once; seats without a user id are skipped.
    // Users A, A, B and one such seat give 2 people, so the plain question is asked. A, B and C
    // give 3, and the war goes on among the others.
    std::set<QUuid> people;
    for (const auto& seat : session.PlayerSlots) {
        if (seat.userId) people.insert(*seat.userId);
    }
    return people.size() > 2 ? "txt-confirmation surrender among others" : "txt-confirmation surrender";
}

void OfferIf(Button& button, bool isOffered, const char* otherwise) {
    button.Refuse(isOffered ? QString() : Translate(otherwise));
}

}  // namespace

// The handlers are set once and look at session_ when clicked, so they serve whichever game the
// sheet shows by then.
void GameSessionActionsMenu::OnCreate() {
    close_button.onClick = WithClick([this] { Close(); });
    Localize(playTurn_button, "btn-play turn");
    Localize(leave_button, "btn-leave game");
    Localize(forfeit_button, "btn-forfeit");
    Localize(deleteGame_button, "btn-delete game");
    playTurn_button.onClick =
        WithClick([this] { Begin(isPerformingAction_, [this] { return PlayTurn(); }); });
    leave_button.onClick = WithClick(
        [this] { Act([](QUuid session) { return Server::GameService().LeaveGame(session, -1); }); });
    const auto actIfSure = [this](Button& button, const char* (*question)(const GameSessionDetails&),
                                  Later<bool> (*action)(QUuid session)) {
        button.onClick = WithClick([this, question, action] {
            // The question is chosen at the click, because its wording may depend on the people in
            // the game. The answer comes later, when this screen may be gone, hence the Handle and
            // the check before Act.
            Dialogs::AskToDestroy(Translate(question(session_)), [self = Handle(this), action] {
                if (self) self->Act(action);
            });
        });
    };
    actIfSure(forfeit_button, AskForfeit,
              [](QUuid session) { return Server::GameService().Forfeit(session); });
    actIfSure(
        deleteGame_button, [](const GameSessionDetails&) { return "info-confirm game deletion"; },
        [](QUuid session) { return Server::GameService().DeleteGame(session, GameSessionStates::ONGOING); });
}

void GameSessionActionsMenu::OnHide() {
    OnlineScreen::OnHide();
    // The null id makes the next opening count as another game, so the seat list then begins at
    // its top. Only a call for the same game while the sheet is still open leaves the rows
    // uncleared.
    session_ = {};
}

void GameSessionActionsMenu::OpenForGameSession(const GameSessionDetails& session) {
    Open();
    if (session.Id != session_.Id) seats.Clear();  // the list of another game begins at its top
    session_ = session;
    scenario_text = Markup::Escape(LocalizedScenario(session.Name));
    description_text = Markup::Escape(session.Description);
    turn_text = Translate("txt-turn") + ' ' + QString::number(session.TurnNumber);
    // No actions are passed to Setup, so the rows show the seats without buttons to join, leave or
    // kick.
    Refill(seats, session.PlayerSlots,
           [&](GameContentSlotUI& row, const auto& seat) { row.Setup(session, seat); });
    RefreshButtonsInteractivity(session);
}

// Leaving and forfeiting exclude each other: a participant may leave a stale game and forfeit one
// that isn't stale. At turn 0 of a game that isn't stale neither is offered. The host and the
// active player never find the game stale, so for them leaving stays refused.
void GameSessionActionsMenu::RefreshButtonsInteractivity(const GameSessionDetails& session) {
    const bool isStale = IsStale(session);
    const bool isIn = session.IsParticipant();
    OfferIf(playTurn_button, session.IsActivePlayer(), "server.problems.not_your_turn");
    playTurn_button.SetWanted(session.IsActivePlayer());
    OfferIf(deleteGame_button, session.IsHost(), "server.problems.host_only_action");
    // The reasons are tried in order: not in the game, then stale. What remains when the button is
    // refused can only be a game still at turn 0. For an offered button the chosen text is ignored
    // by OfferIf.
    OfferIf(forfeit_button, isIn && session.TurnNumber > 0 && !isStale,
            !isIn     ? "server.problems.not_in_game_session"
            : isStale ? "info-leave stale game"
                      : "info-forfeit after first turn");
    OfferIf(leave_button, isIn && isStale,
            !isIn ? "server.problems.not_in_game_session" : "info-leave when stale");
}

Later<void> GameSessionActionsMenu::PlayTurn() {
    // The loading screen goes however this ends, unless the battle opens.
    struct Loading {
        // Made before the request, so the cover is up while the service answers. As a local of the
        // coroutine it also lifts the cover when the wait ends in an exception.
        Loading() { LoadingScreen::Cover(true); }
        ~Loading() {
            if (!isOpening) LoadingScreen::Cover(false);
        }
        bool isOpening = false;
    } loading;
    Later<bool> played = Server::GameService().PlayTurn(session_.Id);
    loading.isOpening = co_await played;
    if (!loading.isOpening)
        MultiplayerGamesMenu::instance->RefreshGamesListing();  // it may be somebody else's turn by now
}

// The action gets the id from session_ when the work begins. If the answer is false, the sheet
// stays open with its record, and the player can try again.
void GameSessionActionsMenu::Act(std::function<Later<bool>(QUuid session)> action) {
    Begin(isPerformingAction_, [this, action]() -> Later<void> {
        Later<bool> done = action(session_.Id);
        if (co_await done) OnActionPerformed();
    });
}

void GameSessionActionsMenu::OnActionPerformed() {
    Close();
    MultiplayerGamesMenu::instance->RefreshGamesListing();
}
