// How a session changes: it is read, changed in memory and saved whole, or tried again when somebody else was
// faster. Whenever its seats or its game have changed, the game tells who plays next.
#pragma once

#include "service/routes/call.h"

struct SessionChange {
    StoredSession session;
    std::optional<StoredGame> game = {};  // if it changes too
    std::vector<Tally> tallies = {};

    ServerDTOs::GameSessionDetails& details() { return session.details; }
    std::vector<StoredSeat*> SeatsOf(const QUuid& account);  // without those that the account has given up
};

// The nations that an account plays, by Player::Name.
std::vector<QString> PeopleIn(const StoredSession& session);

// `work` returns false when there is nothing to save, also after it has removed the session. If the removal
// fails, since somebody else has changed the session, `work` returns true. Then saving fails too, and `work`
// is called again with the changed session. The reply has no body.
WebReply ChangeSession(Call& call, const QUuid& id, const std::function<bool(SessionChange&)>& work);

void Finish(SessionChange& change, const std::vector<QUuid>& winners);
// After seats have changed in an ongoing session: finds who plays next, or ends it if a single account is
// left, which has won. False when the game can't be read: then the seats tell who is next.
bool SettleTurn(Call& call, SessionChange& change);
void TakeTurnOrder(SessionChange& change, const TurnOrder& order);

// Gives all seats of an ongoing session that the account holds to the computer.
void GiveUpSeats(const std::vector<StoredSeat*>& seats);
void LeaveAllSessions(Call& call);
