// Real-time rooms of the online service: how long a call takes from one member to the others, also while
// others are rude.
#include "service/realtime/rooms.h"

#include "base/log.h"
#include "command.h"
#include "measurement.h"
#include "online/records/room_bytes.h"
#include "online/records/room_messages.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/senders.h"
#include "support/accounts.h"
#include "support/rude_calls.h"
#include "support/rude_players.h"
#include "support/served.h"

#include <QElapsedTimer>
#include <QEventLoop>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTemporaryDir>
#include <QTimer>
#include <QWebSocket>

#include <atomic>
#include <ctime>
#include <mutex>
#include <sys/resource.h>
#include <thread>

namespace {

// Fills rooms of the service with members over real web sockets, lets them call at a steady pace
// and measures how long each call takes to reach every member. A Crowd enters its rooms first and
// talks afterwards; the time of sending travels inside the call, so the receiver can work out the
// delay. Heard gathers the delays of the crowds and prints them. One measurement runs four crowds
// in parallel, and a command runs a single crowd while rude players disturb the same service.
constexpr int kMembers = 4;
constexpr int kSeats = 5;          // rooms in which an account sits at once
constexpr int kCallsASecond = 10;  // calls that each room sends
constexpr int kSlices = 20;        // moments between two calls of a room, at which the rooms take turns
// Bytes of a call after its header. The first eight hold the time of sending, so it can't be
// smaller than that.
constexpr qsizetype kCall = 1800;

// The members of some rooms, in a thread of their own.
class Crowd {
  public:
    // Create a crowd in the thread that uses it, since its event loop and sockets belong to that
    // thread. The clock is only referred to and has to outlive the crowd; crowds in several
    // threads may share it because they only read it.
    Crowd(quint16 port, int number, int rooms, int seconds, const QElapsedTimer& clock)
        : port_(port), number_(number), rooms_(rooms), seconds_(seconds), clock_(clock) {}

    void EnterRooms() {
        Caller caller(port_);
        std::vector<QString> tokens;
        // Each account sits in five rooms: 125 rooms need 25 * 4 = 100 accounts for 500 members.
        // The number of rooms should be a multiple of kSeats; with fewer than five there would be
        // no account at all.
        for (int i = 0; i < rooms_ / kSeats * kMembers; i++)
            tokens.push_back(Register(caller, QString("Player%1-%2").arg(number_).arg(i)).accessToken);
        // Members 7, 107, 207 and so on share account 7. The number of accounts is a multiple of
        // four, so these are always in different rooms.
        for (int i = 0; i < rooms_ * kMembers; i++) Connect(i, tokens[size_t(i) % tokens.size()]);
        // Ends as soon as all have joined, after a minute at the latest.
        Wait(60);
    }

    // Members of a room send calls in turn. The rooms do so at different moments.
    void Talk() {
        QTimer timer;
        timer.setTimerType(Qt::PreciseTimer);
        int tick = 0;
        QObject::connect(&timer, &QTimer::timeout, [&] {
            // For 5 seconds this is tick 1,000. By then each room has sent 50 calls.
            if (tick == kSlices * kCallsASecond * seconds_) {
                timer.stop();
                QTimer::singleShot(2000, &loop_, &QEventLoop::quit);  // until the last calls have arrived
                return;
            }
            // The speaker changes every 20 ticks, which is 100 ms. At tick 45 member 2 speaks in
            // the rooms 5, 25, 45 and so on, so each room has one call in every 100 ms.
            const int speaker = tick / kSlices % kMembers;
            for (int room = tick % kSlices; room < rooms_; room += kSlices)
                Call(*sockets_[size_t(room * kMembers + speaker)]);
            ++tick;
        });
        // 1000 / 10 / 20 gives a tick of 5 ms.
        timer.start(1000 / kCallsASecond / kSlices);
        // Normally the timer above ends this. The limit is longer than the talk, for a machine
        // that can't keep the pace.
        Wait(seconds_ * 2 + 2);
        // The handlers write to delays_, which is destroyed before sockets_. A call that arrives
        // late mustn't reach them any more.
        for (const auto& socket : sockets_) socket->disconnect();
    }

    const std::vector<double>& delays() const { return delays_; }  // of the calls that arrived, in ms
    // The speaker hears its own call too, so each call should arrive kMembers times.
    int missing() const { return sent_ * kMembers - int(delays_.size()); }

  private:
    // Connects a member: the first of a room creates the room, the others join.
    void Connect(int member, const QString& token) {
        // The vector owns the socket through a pointer, so this address stays valid when the
        // vector grows.
        QWebSocket* const socket = sockets_.emplace_back(std::make_unique<QWebSocket>()).get();
        const QJsonObject wish{{"protocol", RoomMessages::kProtocol},
                               {"room", QString("Room%1-%2").arg(number_).arg(member / kMembers)},
                               {"most", kMembers}};
        const bool isFirst = member % kMembers == 0;
        QObject::connect(socket, &QWebSocket::connected, [=] {
            // The others wait two seconds after connecting, so that the room exists when they ask
            // to join it.
            QTimer::singleShot(isFirst ? 0 : 2000, socket, [=] {
                const QJsonObject message{{isFirst ? "create" : "join", wish}};
                socket->sendTextMessage(
                    QString::fromUtf8(QJsonDocument(message).toJson(QJsonDocument::Compact)));
            });
        });
        QObject::connect(socket, &QWebSocket::textMessageReceived, [this](const QString& text) {
            // The creator of a room is counted as well. The last answer ends the wait in
            // EnterRooms.
            if (text.startsWith("{\"joined\"") && ++joined_ == rooms_ * kMembers) loop_.quit();
        });
        QObject::connect(socket, &QWebSocket::binaryMessageReceived, [this](const QByteArray& bytes) {
            qint64 at;
            // The service replaces the header SentTo by SentFrom, so the time stands behind a
            // header of another size than in Call. It is copied because the bytes needn't be
            // aligned for a qint64.
            std::memcpy(&at, bytes.constData() + SentFrom::kSize, sizeof at);
            delays_.push_back(double(clock_.nsecsElapsed() - at) / 1e6);
        });
        QNetworkRequest request(QUrl(QString("ws://127.0.0.1:%1/v1/rooms").arg(port_)));
        request.setRawHeader("Authorization", "Bearer " + token.toLatin1());
        socket->open(request);
    }
    void Call(QWebSocket& socket) {
        // The service keeps what a member says to all.
        QByteArray call = SentTo::Write(SentTo::kAll) + QByteArray(kCall, 'x');
        const qint64 now = clock_.nsecsElapsed();
        std::memcpy(call.data() + SentTo::kSize, &now, sizeof now);
        socket.sendBinaryMessage(call);
        ++sent_;
    }
    // Runs the event loop until a handler quits it or the time is up. The caller isn't told which
    // of the two it was.
    void Wait(int mostSeconds) {
        QTimer end;  // a new one: the timer of an earlier wait mustn't end this one
        QObject::connect(&end, &QTimer::timeout, &loop_, &QEventLoop::quit);
        end.start(mostSeconds * 1000);
        loop_.exec();
    }

    const quint16 port_;
    const int number_, rooms_, seconds_;
    const QElapsedTimer& clock_;
    QEventLoop loop_;
    std::vector<std::unique_ptr<QWebSocket>> sockets_;
    std::vector<double> delays_;
    int joined_ = 0, sent_ = 0;
};

// Each socket takes a file descriptor, and 500 rooms need 2,000 on this side alone. A process may
// raise its soft limit up to the hard one by itself.
void AllowManyLines() {
    rlimit files;
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

// What polite players have heard.
struct Heard {
    std::vector<double> delays;  // in ms
    int missing = 0;

    void Add(const Crowd& crowd) {
        delays.insert(delays.end(), crowd.delays().begin(), crowd.delays().end());
        missing += crowd.missing();
    }
    void Print(Report& report) {
        // Without any call the indices below would have no element to point at. The huge delay
        // also makes the aims fail.
        if (delays.empty()) delays = {1e9};
        std::ranges::sort(delays);
        report.value("calls that arrived", double(delays.size()), "");
        report.value("half of them within", delays[delays.size() / 2], "ms");
        // The delays are sorted, so an index is a rank: of 100,000 delays it is number 99,000. The
        // division rounds down, so it stays inside the list.
        report.value("99 % of them within", delays[delays.size() * 99 / 100], "ms", 30);
        report.value("the last of them after", delays.back(), "ms", 1000);
        report.value("calls that were lost", missing, "", 0.5);
    }
};

const Measurement rooms("rooms", "500 real-time rooms of 4 with 10 calls a second", [](Report& report) {
    // Before the service starts, because a new process inherits the limits of the one that starts
    // it.
    AllowManyLines();
    const QTemporaryDir folder;
    const Served served(folder.path());
    QElapsedTimer clock;
    clock.start();
    std::mutex mutex;
    Heard heard;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; i++) {
        threads.emplace_back([&, i] {
            Crowd crowd(served.port, i, 125, 5, clock);
            crowd.EnterRooms();
            crowd.Talk();
            // Only the gathering is locked. The crowds enter and talk at the same time.
            const std::lock_guard lock(mutex);
            heard.Add(crowd);
        });
    }
    for (std::thread& thread : threads) thread.join();
    heard.Print(report);
});

// How long a rude call keeps the window of a player who hears it waiting.
void HearRudeCalls(unsigned seed, Report& report) {
    Log::SetThreshold(Log::Level(int(Log::Level::Error) + 1));  // each refused call would be logged
    RudeCalls calls(seed);
    double longest = 0;
    for (int i = 0; i < 500; i++) {
        const QByteArray call = calls.Make();
        // Processor time, so that other programs on a busy machine don't make a call look dear.
        const std::clock_t begun = std::clock();
        MultiplayerManager::Apply("RPC_MoveUnit", call, {.account = QUuid::createUuid()});
        longest = std::max(longest, double(std::clock() - begun) * 1000 / CLOCKS_PER_SEC);
    }
    report.value("the dearest call takes", longest, "ms", 100);
}

int FaceRudePlayers(const QCommandLineParser& given) {
    const QTemporaryDir folder;
    Served served(folder.path());
    QElapsedTimer clock;
    clock.start();
    // 20 rooms on 20 slices: each has a tick of its own. Parts of a minute count, so 0.5 gives 30
    // seconds.
    Crowd crowd(served.port, 0, 20, int(given.value("minutes").toDouble() * 60), clock);
    // Before the rude players begin, so that they disturb the talk and not the entering.
    crowd.EnterRooms();
    std::atomic<bool> isOver = false;
    std::thread rude([&] {
        RudePlayers players(served.port, given.value("seed").toUInt());
        players.SayMuchAtOnce(RudePlayers::kMostWords);
        while (!isOver) {
            players.Act();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    });
    crowd.Talk();
    isOver = true;
    rude.join();
    Report report;
    Heard heard;
    heard.Add(crowd);
    heard.Print(report);
    HearRudeCalls(given.value("seed").toUInt(), report);
    // Has to be read while the service still runs, thus before End.
    report.value("memory of the service", Report::ownMemory(QString::number(served.id())), "MB");
    const bool hasEndedWell = served.End();
    std::puts(hasEndedWell ? "the service has outlived them" : "the service has CRASHED");
    // Gives 0 only if every aim was met and the service ended well, otherwise 1.
    return report.missed() || !hasEndedWell;
}

const DevCommand kRudePlayers({.name = "rude",
                               .what = "players who do to the online service what no program of theirs would",
                               .options = {{"seed", "of what they do", "n", "1"},
                                           {"minutes", "that it takes", "n", "1"}},
                               .run = FaceRudePlayers});

}  // namespace
