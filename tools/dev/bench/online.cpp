// The online service as a program of its own, with many clients on this machine. Some are rude.
#include "core/persistence/save_files.h"
#include "measurement.h"
#include "online/records/account_records.h"
#include "online/records/routes.h"
#include "open_scenario.h"
#include "support/accounts.h"
#include "support/served.h"
#include "support/wars.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <atomic>
#include <thread>

using namespace ServerDTOs;

namespace {

// Starts the service, registers pairs of players and times simple requests, logins and the sending
// of whole turns. One war is played in advance, and its turns are the uploads of every pair, so no
// time for playing falls into the measurement. Tokens and sessions are kept by pair: registration
// fills the first, hosting the second, and the later steps need both. While the turns are sent,
// rude clients disturb the service. At the end each pair's last turn is fetched and compared with
// what was sent.
constexpr int kPairs = 16;      // pairs of players who play against each other
constexpr int kSentTurns = 20;  // turns that each pair sends
constexpr int kRude = 30;

// Runs `work` in so many threads, gives the seconds until all are done.
double InThreads(int count, const std::function<void(int)>& work) {
    QElapsedTimer watch;
    watch.start();
    std::vector<std::thread> threads;
    for (int i = 0; i < count; i++) threads.emplace_back(work, i);
    for (std::thread& thread : threads) thread.join();
    return double(watch.nsecsElapsed()) / 1e9;
}

// A long war between two people, turn by turn.
std::vector<QByteArray> PlayWar() {
    const auto war = Utils::ReadGame(FindScenario("Europe 1939"));
    war->Repair();  // as clients do before they play it
    int people = 0;
    for (const auto& player : war->listOfPlayers) {
        // The first player begins. The first two are people and all others computers: people is 0,
        // 1, 2 and so on, and the comparison uses it before it is raised.
        player->IsPlaying = player->IsPlayingFirst = people == 0;
        player->IsComputer = people++ >= 2;
    }
    // Entry 0 is the war before anybody has played, and entry i the state after i turns. With 20
    // turns to send there are 21 entries.
    std::vector<QByteArray> turns = {Utils::ConvertObjectToByteArray(war)};
    while (turns.size() <= kSentTurns) turns.push_back(PlayTurn(turns.back()));
    return turns;
}

// Opens a new connection in each round, does one kind of mischief and holds the line for up to
// half a second. The pause is cut into 50 ms pieces, so that the thread soon notices the end.
void BeRude(quint16 port, int kind, const std::atomic<bool>& isOver, const QString& token,
            const QString& game) {
    while (!isOver) {
        Caller caller(port);
        switch (kind % 4) {
            case 0:
                // Promises 9,000,000 bytes and sends only a few, so the request stays incomplete.
                caller.Send("POST /v1/games/fetch HTTP/1.1\r\nContent-Length: 9000000\r\n\r\nhalf of it");
                break;
            case 1:
                caller.Send(QByteArray(5000, '\x7F'));
                break;
            case 2:  // asks for games and never reads them
                for (int i = 0; i < 20; i++) {
                    caller.Send("GET " + game.toLatin1() + " HTTP/1.1\r\nAuthorization: Bearer " +
                                token.toLatin1() + "\r\n\r\n");
                }
                break;
            default:
                // Stops in the middle of the first line of a request.
                caller.Send("GET / HT");
        }
        for (int i = 0; i < 10 && !isOver; i++) std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
}

const Measurement kOnline("online", "the service, with many clients on this machine", [](Report& report) {
    const QTemporaryDir folder;
    const Served served(folder.path());
    const quint16 port = served.port;

    // Each thread writes only the row of its own pair, and the arrays have a fixed size, so no
    // lock is needed.
    std::array<std::array<QString, 2>, kPairs> tokens;
    std::array<QUuid, kPairs> sessions;
    InThreads(kPairs, [&](int pair) {
        Caller caller(port);
        for (int i = 0; i < 2; i++) {
            const QString name = QString("Player%1-%2").arg(pair).arg(i);
            tokens[size_t(pair)][size_t(i)] = Register(caller, name).accessToken;
        }
    });

    constexpr int kSimple = 2000, kLogins = 10;
    std::atomic<int> failures = 0;
    double seconds = InThreads(kPairs, [&](int pair) {
        Caller caller(port);
        caller.token = tokens[size_t(pair)][0];
        for (int i = 0; i < kSimple; i++) {
            failures += caller.Ask("GET", "/v1/users/profile/Player0-0").status != 200;
        }
    });
    // Scaled to the number in the label: 16 pairs with 2,000 requests each make 32,000, so 3.2 s
    // are reported as 1 s.
    report.value("10,000 simple requests", seconds * 10'000 / (kPairs * kSimple), "s", 1);
    seconds = InThreads(kPairs, [&](int pair) {
        Caller caller(port);
        for (int i = 0; i < kLogins; i++) {
            failures += LogIn(caller, QString("Player%1-1").arg(pair)).accessToken.isEmpty();
        }
    });
    report.value("50 logins", seconds * 50 / (kPairs * kLogins), "s", 1);

    const std::vector<QByteArray> turns = PlayWar();
    std::vector<QByteArray> uploads;
    for (const QByteArray& turn : turns) {
        // Keeps the numbering of the turns. Upload 0 is never sent as a turn, since the host
        // request already carries that state.
        uploads.push_back(ToJson(EndTurnRequest{{}, turn, HashOf(turn), Open(turn)->map->turnCount}));
    }
    report.value("a turn", double(turns.front().size()) / 1e6, "MB");
    const QByteArray host = ToJson(MakeHostRequest(turns.front()));
    InThreads(kPairs, [&](int pair) {
        Caller caller(port);
        auto& id = sessions[size_t(pair)];
        caller.token = tokens[size_t(pair)][0];
        // The service's answer gives the id of the game, which both players need to join and which
        // all later routes contain.
        FromJson(caller.Ask("POST", Routes::Api(Routes::Games::Host), host).body, id);
        for (int i = 0; i < 2; i++) {
            caller.token = tokens[size_t(pair)][size_t(i)];
            const WebReply reply =
                caller.Ask("POST", Routes::Api(Routes::Games::Join), ToJson(JoinGameRequest{id, i, ""}));
            failures += reply.status != 204;
        }
    });

    std::atomic<bool> isOver = false;
    // Has its own thread because InThreads returns only when all rude clients have finished, and
    // they go on until isOver is set.
    std::thread rude([&] {
        const QString game = Routes::Api(Routes::Format(Routes::Games::Turns::Start, sessions[0]));
        InThreads(kRude, [&](int i) { BeRude(port, i, isOver, tokens[0][0], game); });
    });
    seconds = InThreads(kPairs, [&](int pair) {
        Caller caller(port);
        const QString route = Routes::Api(Routes::Format(Routes::Games::Turns::End, sessions[size_t(pair)]));
        for (int i = 1; i <= kSentTurns; i++) {
            // The players alternate: turn 1 is sent with the token of player 0, turn 2 with that
            // of player 1.
            caller.token = tokens[size_t(pair)][size_t(i - 1) % 2];
            failures += caller.Ask("POST", route, uploads[size_t(i)]).status != 204;
        }
    });
    // Must come before the join, which would otherwise wait forever.
    isOver = true;
    rude.join();
    report.value("100 turns", seconds * 100 / (kPairs * kSentTurns), "s", 1);

    int lost = 0;
    for (size_t pair = 0; pair < kPairs; pair++) {
        Caller caller(port);
        // Whoever is next asks for the game: after 20 turns that is player 0 again.
        caller.token = tokens[pair][kSentTurns % 2];
        const QString route = Routes::Api(Routes::Format(Routes::Games::Turns::Start, sessions[pair]));
        lost += caller.Ask("GET", route).body != turns.back();
    }
    // The count is whole, so an aim of 0.5 lets none pass and is missed by the first failure. An
    // aim of 0 would mean that there is none.
    report.value("requests that failed", failures, "", 0.5);
    report.value("wars that lost a turn", lost, "", 0.5);
});

}  // namespace
