/*
 * Loads a session, lets a caller's function change a copy, and saves session, game and tallies
 * together, starting over from fresh data when saving fails. Once seats have changed, the game is
 * read again to find who plays next, or the order of seats serves if it can't be read. A session
 * with fewer than two accounts left, or with nobody to play next, ends. The next player gets a
 * mail only after the change is saved.
 */
#include "service/routes/session_change.h"

#include "base/hash.h"
#include "base/log.h"
#include "core/players/whose_turn.h"

#include <set>

namespace {

// The accounts that hold a seat
std::set<QUuid> PlayersIn(const StoredSession& session) {
    // An account with two seats counts once here. SettleTurn needs that to see that a single
    // account is left.
    std::set<QUuid> players;
    for (const StoredSeat& seat : session.seats) {
        if (seat.userId && !seat.hasForfeited) players.insert(*seat.userId);
    }
    return players;
}

void TellNextPlayer(Call& call, const StoredSession& before, const StoredSession& now) {
    // Ending a session can leave the winner as the active account, but its state is then FINISHED,
    // so he gets no mail that it's his turn.
    const bool isNews = now.details.State == GameSessionStates::ONGOING && !now.active.isNull() &&
                        now.active != before.active && now.active != call.caller.id;
    if (!isNews || !call.service.letters.AreSent()) return;
    if (const auto account = call.store.FindAccount(now.active)) {
        call.service.letters.SendTurn(account->email, account->profile.username, now.details.Name);
    }
}

}  // namespace

// The pointers lead into this session's own seats, so they hold only while that vector is neither
// resized nor replaced.
std::vector<StoredSeat*> SessionChange::SeatsOf(const QUuid& account) {
    std::vector<StoredSeat*> seats;
    for (StoredSeat& seat : session.seats) {
        if (seat.userId == account && !seat.hasForfeited) seats.push_back(&seat);
    }
    return seats;
}

std::vector<QString> PeopleIn(const StoredSession& session) {
    std::vector<QString> people;
    for (const StoredSeat& seat : session.seats) {
        if (seat.userId && !seat.hasForfeited) people.push_back(seat.playerName);
    }
    return people;
}

WebReply ChangeSession(Call& call, const QUuid& id, const std::function<bool(SessionChange&)>& work) {
    // `work` may run up to eight times, each time on a newly read session, so whatever it sets
    // outside the change has to be set anew on each run.
    constexpr int kTries = 8;
    for (int i = 0; i < kTries; i++) {
        const std::optional<StoredSession> before = call.store.FindSession(id);
        if (!before) throw Problem{404, "game_not_found"};
        // A copy: the session as it was read is needed below to see whether the turn has moved.
        SessionChange change{*before};
        if (!work(change)) return {.status = 204};
        change.details().UpdatedAtUtc = call.now();
        if (!call.store.Save(change.session, change.game, change.tallies)) continue;
        TellNextPlayer(call, *before, change.session);
        return {.status = 204};
    }
    throw Problem{409, "concurrency_conflict"};
}

void Finish(SessionChange& change, const std::vector<QUuid>& winners) {
    // Tallies go only to accounts that still hold a seat. A winner who isn't among them is passed
    // over, and one who has forfeited gets no loss here. With no winners, all of them lose.
    const std::set<QUuid> players = PlayersIn(change.session);
    for (const QUuid& player : players) {
        const bool hasWon = std::find(winners.begin(), winners.end(), player) != winners.end();
        change.tallies.push_back({.account = player, .won = hasWon, .lost = !hasWon});
    }
    change.details().State = GameSessionStates::FINISHED;
    change.session.active = QUuid();
}

void TakeTurnOrder(SessionChange& change, const TurnOrder& order) {
    StoredSession& session = change.session;
    // Empty when the game stays as it is; then the stored one isn't written again.
    if (!order.changed.isEmpty()) {
        change.game = StoredGame{order.changed, QString::fromLatin1(Sha256(order.changed).toBase64())};
    }
    session.details.TurnNumber = order.turn;
    session.nation = order.current;
    const auto next = std::find_if(session.seats.begin(), session.seats.end(),
                                   [&](auto& seat) { return seat.playerName == order.next; });
    // Nobody is active if the next nation has no seat or its seat has no account. SettleTurn takes
    // that as the end of the war.
    session.active = next == session.seats.end() ? QUuid() : next->userId.value_or(QUuid());
}

// Finds who plays next when the game can't be read: the seats stand in the order in which its nations play.
static void PassTurn(StoredSession& session) {
    // Only seats held by an account match, so the one found surely has a user id to read below.
    const auto next = FindFromTurnOn(
        session.seats, [&](auto& seat) { return seat.playerName == session.nation; },
        [](auto& seat) { return seat.userId && !seat.hasForfeited; });
    session.active = next == session.seats.end() ? QUuid() : *next->userId;
}

bool SettleTurn(Call& call, SessionChange& change) {
    const std::set<QUuid> players = PlayersIn(change.session);
    // With accounts A and B, when B forfeits only A is left: A gets the win and becomes active.
    // Finish clears the active account, so it has to run first.
    if (players.size() < 2) {
        Finish(change, {players.begin(), players.end()});
        if (!players.empty())
            change.session.active = *players.begin();  // tells the winner's program that he has won
        return true;
    }
    const std::optional<StoredGame> game = call.store.FindGame(change.details().Id);
    // The reader is told which nations people still play, so seats given up just before must
    // already be changed in the session.
    const auto order = game ? call.service.readGame(game->data, PeopleIn(change.session)) : std::nullopt;
    order ? TakeTurnOrder(change, *order) : PassTurn(change.session);
    if (change.session.active.isNull()) Finish(change, {});  // the nations of all accounts are beaten
    return order.has_value();
}

// Unlike forfeiting, which only marks the seat, this takes the account off it. Afterwards neither
// SeatsOf nor the tallies of Finish find the player there.
void GiveUpSeats(const std::vector<StoredSeat*>& seats) {
    for (StoredSeat* seat : seats) {
        seat->userId.reset();
        seat->isAIcontrolled = true;
    }
}

static bool LeaveForGood(Call& call, SessionChange& change) {
    const auto seats = change.SeatsOf(call.caller.id);
    if (change.details().State == GameSessionStates::ONGOING) {
        // Somebody who has forfeited all his seats has nothing more to give up, so nothing is
        // saved.
        if (seats.empty()) return false;
        GiveUpSeats(seats);
        SettleTurn(call, change);
        return true;
    }
    // An open session goes with its host: nobody else could send players away, or end it.
    if (change.session.host == call.caller.id) return !call.store.RemoveSession(change.session);
    // Before a war begins the seat simply becomes free for another player and doesn't go to the
    // computer.
    for (StoredSeat* seat : seats) seat->userId.reset();
    return true;
}

void LeaveAllSessions(Call& call) {
    for (const QUuid& id : call.store.FindSessionsOf(call.caller.id)) {
        try {
            ChangeSession(call, id, [&](SessionChange& change) { return LeaveForGood(call, change); });
        } catch (const Problem& problem) {  // the other sessions are left all the same
            Log::Error(QString("%1 can't leave the game %2: %3")
                           .arg(call.caller.name, id.toString(QUuid::WithoutBraces), problem.name));
        }
    }
}
