// Sessions: found, hosted, joined, played turn by turn, ended.
#include "base/hash.h"
#include "base/log.h"
#include "core/players/whose_turn.h"
#include "online/records/routes.h"
#include "service/routes/fields.h"
#include "service/routes/session_change.h"
#include "service/store/passwords.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QStorageInfo>

#include <ranges>

using namespace ServerDTOs;

namespace {

QUuid SessionOf(const Call& call) {
    const QUuid id = QUuid::fromString(call.argument);
    if (id.isNull()) throw Problem{400, "invalid_game_session_id"};
    return id;
}

void CheckState(const SessionChange& change, GameSessionStates state) {
    if (change.session.details.State != state) throw Problem{409, "invalid_session_state"};
}
void CheckHost(const Call& call, const StoredSession& session) {
    if (session.host != call.caller.id) throw Problem{403, "host_only_action"};
}

// The host and players with a seat need no password. The client's prompt cuts white space off.
void CheckSessionPassword(const Call& call, const StoredSession& session, const QString& password) {
    const auto& seats = session.seats;
    const bool isKnown =
        session.password.isEmpty() || session.host == call.caller.id ||
        std::any_of(seats.begin(), seats.end(), [&](auto& seat) { return seat.userId == call.caller.id; });
    if (isKnown) return;
    if (password.trimmed().isEmpty()) throw Problem{403, "password_required"};
    call.CountGuess("session", call.caller.id.toString());
    // Several friends may come from one address, but not any number: accounts are easily made.
    constexpr int kFriends = 4, kMinute = 60;
    call.Count("session", call.settings().loginsAMinute * kFriends, kMinute, session.details.Id.toString());
    if (!IsPassword(password.trimmed(), session.password)) throw Problem{403, "invalid_password"};
}

void CheckHash(const QByteArray& data, const QString& hash) {
    if (QString::fromLatin1(Sha256(data).toBase64()) != hash) throw Problem{400, "invalid_game_data_hash"};
}

// A game that can't be read keeps its reader busy for long. Honest players send none.
TurnOrder ReadSentGame(Call& call, const QByteArray& game,
                       const std::optional<std::vector<QString>>& people) {
    constexpr int kMostBroken = 5, kSeconds = 600;
    const QString sender = call.caller.id.toString();
    const auto& attempts = call.settings().attempts;
    if (!attempts->IsAllowed("broken game", sender, kMostBroken, kSeconds, call.now())) {
        throw Problem{429, "too_many_requests"};
    }
    std::optional<TurnOrder> order = call.service.readGame(game, people);
    if (order) return *std::move(order);
    attempts->Count("broken game", sender, kMostBroken, kSeconds, call.now());
    throw Problem{400, "invalid_game_data"};
}

// The session as the client sees it. A seat that was given up is the computer's until the session ends; the
// archive shows who had it.
GameSessionDetails Show(StoredSession session) {
    const bool isOver = session.details.State == GameSessionStates::FINISHED;
    for (StoredSeat& seat : session.seats) {
        if (seat.hasForfeited && !isOver) {
            seat.userId.reset();
            seat.username.clear();
            seat.isAIcontrolled = true;
        }
        session.details.PlayerSlots.push_back(seat);
    }
    return session.details;
}

WebReply Fetch(Call& call) {
    constexpr qsizetype kMostSearch = 300;  // no session has as much to say
    const auto request = call.Read<FetchGamesRequest>();
    std::vector<GameSessionDetails> shown;
    if (request.search.trimmed().size() > kMostSearch) return JsonReply(shown);
    for (StoredSession& session : call.store.FindSessions(request, call.caller.id)) {
        shown.push_back(Show(std::move(session)));
    }
    return JsonReply(shown);
}

WebReply GetDetails(Call& call) {
    const std::optional<StoredSession> session = call.store.FindSession(SessionOf(call));
    if (!session) throw Problem{404, "game_not_found"};
    CheckSessionPassword(call, *session, call.Addition("password"));
    return JsonReply(Show(*session));
}

// The seats are those of the game itself. What the client asks for has to agree with it.
std::vector<StoredSeat> MakeSeats(const HostGameRequest& request, const TurnOrder& order) {
    const auto& slots = request.playerSlots;
    std::vector<StoredSeat> seats;
    int people = 0, opening = 0;
    for (const TurnOrder::Nation& nation : order.nations) {
        StoredSeat seat;
        seat.index = int32_t(seats.size());
        seat.nation = nation.country;
        seat.playerName = nation.name;
        seat.isPlayingFirst = nation.opensRounds;
        seat.isAIcontrolled = nation.isComputer;
        people += !nation.isComputer;
        opening += nation.opensRounds;
        const bool isAsked = seats.size() < slots.size() && slots[seats.size()].playerName == nation.name &&
                             slots[seats.size()].isAIcontrolled == nation.isComputer;
        if (!isAsked) throw Problem{400, "invalid_game_configuration"};
        seats.push_back(std::move(seat));
    }
    if (people < 2 || opening != 1 || slots.size() != seats.size()) {
        throw Problem{400, "invalid_game_configuration"};
    }
    return seats;
}

// Bytes of a game. Each has its own limit, so that a player who joins one of a host's wars can't fill the
// space of the others. A large war has half a million, a large generated one more than two million. Games
// grow as they are played, and none may have to end for its size.
constexpr qsizetype kMostHosted = 4'000'000, kMostPlayed = 2 * kMostHosted;
void CheckSize(const QByteArray& game, qsizetype most) {
    if (game.size() > most) throw Problem{413, "game_data_too_large"};
}

// One account can fill neither the list of games nor the disk, whose last space is for games that run.
void CheckHosted(Call& call) {
    constexpr int kMostOpen = 10, kMost = 50;
    constexpr qint64 kLeastSpace = 500'000'000;
    const Store::Hosted hosted = call.store.CountHosted(call.caller.id);
    if (hosted.open >= kMostOpen || hosted.all >= kMost) throw Problem{409, "too_many_games"};
    const ServiceSettings& settings = call.settings();
    const QStorageInfo disk(settings.folder);  // not valid where the system doesn't list it, as in a chroot
    if (settings.database.isEmpty() && disk.isValid() && disk.bytesAvailable() < kLeastSpace) {
        Log::Error("The disk is nearly full: no game can be hosted.");
        throw Problem{500, "internal_server_error"};
    }
}

// A client chooses the session's id itself, so that it can ask again when the reply was lost.
WebReply Host(Call& call) {
    const auto request = call.Read<HostGameRequest>();
    const QUuid named = QUuid::fromString(call.Addition("id"));
    if (const auto known = call.store.FindSession(named)) {
        CheckHost(call, *known);
        return JsonReply(named, 201);
    }
    if (!Fields::IsSessionName(request.name)) throw Problem{400, "invalid_game_session_name"};
    if (!Fields::IsDescription(request.description)) throw Problem{400, "invalid_game_session_description"};
    if (!QJsonDocument::fromJson(request.settings.toUtf8()).isObject()) {
        throw Problem{400, "invalid_game_configuration"};
    }
    CheckSize(request.data, kMostHosted);
    CheckHosted(call);
    CheckHash(request.data, request.dataHash);
    const TurnOrder order = ReadSentGame(call, request.data, {});
    const std::vector<StoredSeat> seats = MakeSeats(request, order);
    StoredSession session{.details = {.Id = named.isNull() ? QUuid::createUuid() : named,
                                      .Name = request.name,
                                      .Description = request.description,
                                      .HostUsername = call.caller.name,
                                      .Settings = request.settings,
                                      .Mods = request.mods,
                                      .CreatedAtUtc = call.now(),
                                      .UpdatedAtUtc = call.now()},
                          .seats = seats,
                          .host = call.caller.id,
                          .nation = order.current};
    constexpr qsizetype kMostShown = 50'000;  // each list of games tells all of it
    if (ToJson(Show(session)).size() > kMostShown) throw Problem{400, "invalid_game_configuration"};
    const QString password = request.password.trimmed();
    if (!password.isEmpty()) session.password = HashPassword(password);
    call.store.AddSession(session, {request.data, request.dataHash});
    return JsonReply(session.details.Id, 201);
}

bool IsKicked(const StoredSession& session, const QUuid& account) {
    return std::ranges::find(session.kicked, account.toString()) != session.kicked.end();
}

WebReply Join(Call& call) {
    const auto request = call.Read<JoinGameRequest>();
    return ChangeSession(call, request.gameSessionId, [&](SessionChange& change) {
        auto& seats = change.session.seats;
        const auto seat = std::find_if(seats.begin(), seats.end(),
                                       [&](auto& one) { return one.index == request.slotIndex; });
        if (seat != seats.end() && seat->userId == call.caller.id) return false;  // the reply was lost
        CheckState(change, GameSessionStates::OPEN);
        if (IsKicked(change.session, call.caller.id)) throw Problem{403, "kicked_out"};
        CheckSessionPassword(call, change.session, request.password);
        if (seat == seats.end()) throw Problem{404, "player_slot_not_found"};
        if (seat->isAIcontrolled || seat->userId) throw Problem{409, "player_slot_taken"};
        seat->userId = call.caller.id;

        const auto isTaken = [](const StoredSeat& one) { return one.isAIcontrolled || one.userId; };
        const auto isMine = [&](const StoredSeat& one) {
            return one.isAIcontrolled || one.userId == call.caller.id;
        };
        if (std::all_of(seats.begin(), seats.end(), isMine)) throw Problem{409, "user_occupies_all_slots"};
        if (std::all_of(seats.begin(), seats.end(), isTaken)) {
            change.details().State = GameSessionStates::ONGOING;
            if (!SettleTurn(call, change)) throw Problem{500, "game_data_not_found"};
        }
        return true;
    });
}

// An ongoing session may be left only if somebody else has kept it waiting, as the client's buttons say.
bool IsStale(const Call& call, const StoredSession& session) {
    const Date limit = call.now().addDays(-2);
    const auto& details = session.details;
    return session.host != call.caller.id && session.active != call.caller.id &&
           (details.UpdatedAtUtc <= limit || (details.LastPlayedAtUtc && *details.LastPlayedAtUtc <= limit));
}

WebReply Leave(Call& call) {
    const auto request = call.Read<LeaveGameRequest>();
    return ChangeSession(call, request.gameSessionId, [&](SessionChange& change) {
        auto seats = change.SeatsOf(call.caller.id);
        if (request.slotIndex >= 0) {
            std::erase_if(seats, [&](StoredSeat* seat) { return seat->index != request.slotIndex; });
        }
        if (seats.empty()) throw Problem{403, "not_in_game_session"};
        if (change.details().State == GameSessionStates::OPEN) {
            for (StoredSeat* seat : seats) seat->userId.reset();
            return true;
        }
        CheckState(change, GameSessionStates::ONGOING);
        if (!IsStale(call, change.session)) throw Problem{409, "invalid_session_state"};
        GiveUpSeats(seats);
        SettleTurn(call, change);
        // The player who is left has won only because he kept the others waiting: that doesn't count.
        if (change.details().State == GameSessionStates::FINISHED) change.session.active = QUuid();
        change.tallies.clear();
        return true;
    });
}

WebReply Kick(Call& call) {
    const auto request = call.Read<KickPlayerRequest>();
    return ChangeSession(call, request.gameSessionId, [&](SessionChange& change) {
        CheckHost(call, change.session);
        CheckState(change, GameSessionStates::OPEN);
        for (StoredSeat& seat : change.session.seats) {
            if (seat.index != request.slotIndex) continue;
            // Another player may have taken the seat since the host has seen it.
            const QString meant = call.Addition("player");
            if (!meant.isEmpty() && seat.userId != QUuid::fromString(meant)) {
                if (IsKicked(change.session, QUuid::fromString(meant))) return false;  // the reply was lost
                throw Problem{409, "concurrency_conflict"};
            }
            if (seat.userId) change.session.kicked.push_back(seat.userId->toString());
            seat.userId.reset();
            return true;
        }
        throw Problem{404, "player_slot_not_found"};
    });
}

WebReply Forfeit(Call& call) {
    return ChangeSession(call, call.Read<ForfeitRequest>().gameSessionId, [&](SessionChange& change) {
        const auto seats = change.SeatsOf(call.caller.id);
        if (seats.empty()) {
            const auto& all = change.session.seats;
            const bool hasForfeited = std::any_of(all.begin(), all.end(),
                                                  [&](auto& seat) { return seat.userId == call.caller.id; });
            if (hasForfeited) return false;  // the reply was lost
            throw Problem{403, "not_in_game_session"};
        }
        CheckState(change, GameSessionStates::ONGOING);
        for (StoredSeat* seat : seats) seat->hasForfeited = true;
        change.tallies.push_back({.account = call.caller.id, .forfeited = 1});
        SettleTurn(call, change);
        return true;
    });
}

// The end of a war counts only once every player has sent a turn: else somebody could declare himself the
// winner of a war that never began.
bool HaveAllPlayed(const StoredSession& session) {
    return std::all_of(session.seats.begin(), session.seats.end(), [](const StoredSeat& seat) {
        return !seat.userId || seat.hasForfeited || seat.lastTurn >= 0;
    });
}

WebReply End(Call& call) {
    const auto request = call.Read<EndGameRequest>();
    return ChangeSession(call, SessionOf(call), [&](SessionChange& change) {
        if (change.SeatsOf(call.caller.id).empty()) throw Problem{403, "not_in_game_session"};
        if (change.details().State == GameSessionStates::FINISHED) return false;  // the reply was lost
        CheckState(change, GameSessionStates::ONGOING);
        if (change.session.active != call.caller.id) throw Problem{403, "not_your_turn"};
        const bool counts = HaveAllPlayed(change.session);
        Finish(change, request.winnerUserIds);
        if (!counts) change.tallies.clear();
        return true;
    });
}

WebReply Delete(Call& call) {
    return ChangeSession(call, SessionOf(call), [&](SessionChange& change) {
        CheckHost(call, change.session);
        if (change.details().State == GameSessionStates::FINISHED) throw Problem{409, "cannot_delete_game"};
        // Somebody may have taken the last seat since the host has seen the game.
        const bool wasOpen = call.Addition("state") == QString::number(int(GameSessionStates::OPEN));
        if (wasOpen && change.details().State != GameSessionStates::OPEN)
            throw Problem{409, "game_has_begun"};
        return !call.store.RemoveSession(change.session);
    });
}

WebReply StartTurn(Call& call) {
    const std::optional<StoredSession> session = call.store.FindSession(SessionOf(call));
    if (!session) throw Problem{404, "game_not_found"};
    SessionChange change{*session};
    if (change.SeatsOf(call.caller.id).empty()) throw Problem{403, "not_in_game_session"};
    CheckState(change, GameSessionStates::ONGOING);
    if (session->active != call.caller.id) throw Problem{403, "not_your_turn"};
    const std::optional<StoredGame> game = call.store.FindGame(session->details.Id);
    if (!game) throw Problem{404, "game_data_not_found"};
    WebReply reply{.status = 200, .body = game->data};
    reply.headers.set("Content-Type", "application/octet-stream");
    reply.headers.set("X-Data-Hash", game->hash.toLatin1());
    return reply;
}

// The computers' turns before the caller's own are played at his device. An event may end his last nation
// there: then he sends the game in the middle of a computer's turn, and no turn has ended.
bool IsOutOfGame(const std::vector<StoredSeat*>& seats, const TurnOrder& order) {
    return std::none_of(order.nations.begin(), order.nations.end(), [&](const auto& nation) {
        return std::any_of(seats.begin(), seats.end(),
                           [&](const auto* seat) { return seat->playerName == nation.name; });
    });
}

// The nations whose turns have ended since the stored game. The nation whose turn it was in that game may
// have left the war: then the turns are counted from the nation before it.
std::optional<std::vector<QString>> EndedSince(const StoredSession& session, const TurnOrder& order) {
    const int64_t turn = std::max(1, session.details.TurnNumber);  // scenarios tell 0, clients play round 1
    if (order.Has(session.nation)) return order.EndedSince(turn, session.nation);
    const std::vector<QString> gone = {session.nation};
    const auto isGone = [&](const StoredSeat& seat) { return seat.playerName == session.nation; };
    // An event had brought that nation into the war: its place in the order of turns is unknown.
    if (std::ranges::none_of(session.seats, isGone)) {
        return order.turn == turn || order.turn == turn + 1 ? std::optional(gone) : std::nullopt;
    }
    auto seats = std::views::reverse(session.seats);
    const auto before =
        FindFromTurnOn(seats, isGone, [&](const StoredSeat& seat) { return order.Has(seat.playerName); });
    if (before == seats.end()) return gone;
    for (const int64_t round : {turn, turn - 1}) {  // a round may have begun after that nation's turn
        auto ended = order.EndedSince(round, before->playerName);
        if (!ended || ended->empty()) continue;
        ended->front() = session.nation;
        return ended;
    }
    return {};
}

// The sender has played his own turn, and nobody else's.
bool IsHisTurn(const StoredSession& session, const std::vector<StoredSeat*>& his, const TurnOrder& order) {
    const auto ended = EndedSince(session, order);
    if (!ended || (ended->empty() && !IsOutOfGame(his, order))) return false;
    return std::none_of(session.seats.begin(), session.seats.end(), [&](const StoredSeat& seat) {
        const bool isOthers = seat.userId && !seat.hasForfeited && seat.userId != his.front()->userId;
        return isOthers && std::find(ended->begin(), ended->end(), seat.playerName) != ended->end();
    });
}

// A client that heard no reply sends its turn again, perhaps days later: what arrived once, or was overtaken,
// changes nothing.
WebReply EndTurn(Call& call) {
    const auto request = call.Read<EndTurnRequest>();
    CheckHash(request.data, request.dataHash);
    bool wasThere = false;
    WebReply reply = ChangeSession(call, SessionOf(call), [&](SessionChange& change) {
        StoredSession& session = change.session;
        const auto seats = change.SeatsOf(call.caller.id);
        if (seats.empty()) throw Problem{403, "not_in_game_session"};
        const bool isRepeated = std::any_of(seats.begin(), seats.end(),
                                            [&](auto* seat) { return request.turnNumber <= seat->lastTurn; });
        wasThere = isRepeated;
        if (session.active != call.caller.id && isRepeated) return false;
        CheckState(change, GameSessionStates::ONGOING);
        if (session.active != call.caller.id) throw Problem{403, "not_your_turn"};

        const TurnOrder order = ReadSentGame(call, request.data, PeopleIn(session));
        if (order.next.isEmpty()) throw Problem{400, "invalid_game_data"};
        if (order.turn != request.turnNumber) throw Problem{400, "invalid_turn_number"};
        if (!IsHisTurn(session, seats, order)) {
            if (isRepeated) return false;
            throw Problem{409, "invalid_turn_number"};
        }
        wasThere = false;
        CheckSize(request.data, kMostPlayed);
        change.game = StoredGame{request.data, request.dataHash};
        TakeTurnOrder(change, order);
        for (StoredSeat* seat : seats) seat->lastTurn = request.turnNumber;
        session.details.LastPlayedAtUtc = call.now();
        change.tallies = {{.account = call.caller.id, .turns = 1}};
        return true;
    });
    if (wasThere) reply.headers.set(Routes::Games::Turns::KnownHeader, "true");
    return reply;
}

constexpr Route kSessionRoutes[] = {
    {"POST", Routes::Games::Fetch, Fetch},
    {"GET", Routes::Games::Details, GetDetails},
    {"POST", Routes::Games::Host, Host, Route::SignedIn, Route::TakesGame},
    {"POST", Routes::Games::Join, Join, Route::SignedIn, Route::ReadsGame},
    {"POST", Routes::Games::Leave, Leave, Route::SignedIn, Route::ReadsGame},
    {"POST", Routes::Games::Kick, Kick},
    {"POST", Routes::Games::Forfeit, Forfeit, Route::SignedIn, Route::ReadsGame},
    {"POST", Routes::Games::End, End},
    {"DELETE", Routes::Games::Delete, Delete},
    {"GET", Routes::Games::Turns::Start, StartTurn},
    {"POST", Routes::Games::Turns::End, EndTurn, Route::SignedIn, Route::TakesGame},
};

}  // namespace

std::span<const Route> SessionRoutes() {
    return kSessionRoutes;
}
