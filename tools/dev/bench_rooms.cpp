// Real-time rooms of the online service: how long a call takes from one member to the others.
#include "measurement.h"
#include "online/records/room_properties.h"
#include "service/accounts.h"
#include "service/realtime/rooms.h"
#include "service/served.h"

#include <QElapsedTimer>
#include <QEventLoop>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTemporaryDir>
#include <QTimer>
#include <QWebSocket>

#include <mutex>
#include <sys/resource.h>
#include <thread>

namespace {

// Measures how long calls take through a local service with 500 rooms of four members. Each of
// four threads runs a Crowd, which first registers its accounts and seats the members, then lets
// them speak by a timer; a call carries the time of its sending, and each receipt yields one
// delay. The threads share one clock and add their delays to a common list under a lock, which is
// sorted once all have ended.
constexpr int kThreads = 4, kRooms = 125, kMembers = 4;  // rooms in each thread
constexpr int kSeats = 5;                                // of an account
constexpr int kCallsASecond = 10, kSeconds = 5;          // of each room
// The timer ticks every 1000 / 10 / 20 = 5 ms, and each tick serves every twentieth room, 6 or 7
// of the 125, so that the rooms don't all speak at once.
constexpr int kSlices = 20;                              // in which rooms take turns between two calls
constexpr qsizetype kCall = 1800;

// The members of some rooms, in a thread of their own.
class Crowd {
  public:
    Crowd(quint16 port, int number, const QElapsedTimer& clock)
        : port_(port), number_(number), clock_(clock) {}

    // 125 / 5 * 4 = 100 accounts fill 500 places. Member i takes account i % 100, so the four of a
    // room are four accounts, and account 0 sits in rooms 0, 25, 50, 75 and 100.
    void EnterRooms() {
        Caller caller(port_);
        std::vector<QString> tokens;
        for (int i = 0; i < kRooms / kSeats * kMembers; i++)
            tokens.push_back(Register(caller, QString("Player%1-%2").arg(number_).arg(i)).accessToken);
        for (int i = 0; i < kRooms * kMembers; i++) Connect(i, tokens[size_t(i) % tokens.size()]);
        Wait(60);
    }

    // Everybody speaks in turn, each room at a moment of its own.
    void Talk() {
        QTimer timer;
        timer.setTimerType(Qt::PreciseTimer);
        int tick = 0;
        QObject::connect(&timer, &QTimer::timeout, [&] {
            // After 1,000 ticks, 50 calls for each room, the timer stops; the wait of 12 seconds
            // leaves time for late ticks and calls.
            if (tick == kSlices * kCallsASecond * kSeconds) return timer.stop();
            const int speaker = tick / kSlices % kMembers;
            for (int room = tick % kSlices; room < kRooms; room += kSlices)
                Call(*sockets_[size_t(room * kMembers + speaker)]);
            ++tick;
        });
        timer.start(1000 / kCallsASecond / kSlices);
        Wait(kSeconds * 2 + 2);
        // delays_ is destroyed before sockets_, so no handler may run from here on.
        for (const auto& socket : sockets_) socket->disconnect();
    }

    const std::vector<double>& delays() const { return delays_; }  // of the calls that arrived, in ms
    // The speaker hears his own call too, so each call is expected four times.
    int missing() const { return sent_ * kMembers - int(delays_.size()); }

  private:
    // The first of a room makes it.
    void Connect(int member, const QString& token) {
        QWebSocket* const socket = sockets_.emplace_back(std::make_unique<QWebSocket>()).get();
        const QJsonObject wish{{"protocol", RoomMessages::kProtocol},
                               {"room", QString("Room%1-%2").arg(number_).arg(member / kMembers)},
                               {"most", kMembers}};
        const bool isFirst = member % kMembers == 0;
        QObject::connect(socket, &QWebSocket::connected, [=] {
            // The others ask two seconds later, so that the room is there to join.
            QTimer::singleShot(isFirst ? 0 : 2000, socket, [=] {
                const QJsonObject message{{isFirst ? "create" : "join", wish}};
                socket->sendTextMessage(
                    QString::fromUtf8(QJsonDocument(message).toJson(QJsonDocument::Compact)));
            });
        });
        QObject::connect(socket, &QWebSocket::textMessageReceived, [this](const QString& text) {
            // The last one to be seated ends the wait of EnterRooms early.
            if (text.startsWith("{\"joined\"") && ++joined_ == kRooms * kMembers) loop_.quit();
        });
        QObject::connect(socket, &QWebSocket::binaryMessageReceived, [this](const QByteArray& bytes) {
            qint64 at;
            std::memcpy(&at, bytes.constData() + Rooms::kFront, sizeof at);
            delays_.push_back(double(clock_.nsecsElapsed() - at) / 1e6);
        });
        QNetworkRequest request(QUrl(QString("ws://127.0.0.1:%1/v1/rooms").arg(port_)));
        request.setRawHeader("Authorization", "Bearer " + token.toLatin1());
        socket->open(request);
    }
    void Call(QWebSocket& socket) {
        QByteArray call(2 + kCall, '\xFF');  // to all, which the service keeps
        const qint64 now = clock_.nsecsElapsed();
        std::memcpy(call.data() + 2, &now, sizeof now);
        socket.sendBinaryMessage(call);
        ++sent_;
    }
    void Wait(int mostSeconds) {
        QTimer::singleShot(mostSeconds * 1000, &loop_, &QEventLoop::quit);
        loop_.exec();
    }

    const quint16 port_;
    const int number_;
    const QElapsedTimer& clock_;
    QEventLoop loop_;
    std::vector<std::unique_ptr<QWebSocket>> sockets_;
    std::vector<double> delays_;
    int joined_ = 0, sent_ = 0;
};

// Each socket takes a file descriptor, and 2,000 members can exceed the usual soft limit; a
// process may raise it up to the hard one.
void AllowManyLines() {
    rlimit files;
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

const Measurement rooms("rooms", "500 real-time rooms of 4 with 10 calls a second", [](Report& report) {
    AllowManyLines();
    const QTemporaryDir folder;
    const Served served(folder.path());
    QElapsedTimer clock;
    clock.start();
    std::mutex mutex;
    std::vector<double> delays;
    int missing = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < kThreads; i++) {
        threads.emplace_back([&, i] {
            // Made in the thread that uses it: Qt's sockets and timers work in the thread they
            // belong to.
            Crowd crowd(served.port, i, clock);
            crowd.EnterRooms();
            crowd.Talk();
            const std::lock_guard lock(mutex);
            delays.insert(delays.end(), crowd.delays().begin(), crowd.delays().end());
            missing += crowd.missing();
        });
    }
    for (std::thread& thread : threads) thread.join();

    std::sort(delays.begin(), delays.end());
    // Keeps the lookups below within the list, with a value far beyond the aim.
    if (delays.empty()) delays = {1e9};
    report.value("calls that arrived", double(delays.size()), "");
    report.value("half of them within", delays[delays.size() / 2], "ms");
    report.value("99 % of them within", delays[delays.size() * 99 / 100], "ms", 30);
    // The number is whole, so an aim of 0.5 lets none be lost.
    report.value("calls that were lost", missing, "", 0.5);
});

}  // namespace
