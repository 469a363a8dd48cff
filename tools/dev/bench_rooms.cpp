// Real-time rooms of the online service: how long a call takes from one member to the others.
#include "measurement.h"
#include "service/accounts.h"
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

constexpr int kThreads = 4, kRooms = 125, kMembers = 4;  // rooms in each thread
constexpr int kSeats = 5;                                // of an account
constexpr int kCalls = 10, kSeconds = 5;                 // a second in each room
constexpr qsizetype kCall = 1800;

QByteArray WriteWish(const char* what, const QJsonObject& wish) {
    return QJsonDocument(QJsonObject{{what, wish}}).toJson(QJsonDocument::Compact);
}

const Measurement rooms("rooms", "500 real-time rooms of 4 with 10 calls a second", [](Report& report) {
    rlimit files;
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);

    const QTemporaryDir folder;
    const Served served(folder.path());
    QElapsedTimer clock;
    clock.start();
    std::mutex mutex;
    std::vector<double> delays;
    int missing = 0;

    const auto work = [&](int thread) {
        std::vector<QString> tokens;
        Caller caller(served.port);
        for (int i = 0; i < kRooms / kSeats * kMembers; i++) {
            tokens.push_back(Register(caller, QString("Player%1-%2").arg(thread).arg(i)).accessToken);
        }

        QEventLoop loop;
        std::vector<std::unique_ptr<QWebSocket>> sockets;
        std::vector<double> mine;
        int joined = 0, sent = 0;
        for (int i = 0; i < kRooms * kMembers; i++) {
            sockets.push_back(std::make_unique<QWebSocket>());
            QWebSocket* socket = sockets.back().get();
            const QString room = QString("Room%1-%2").arg(thread).arg(i / kMembers);
            QObject::connect(socket, &QWebSocket::connected, [=] {
                const bool isFirst = i % kMembers == 0;
                const auto enter = [=] {
                    socket->sendTextMessage(QString::fromUtf8(
                        WriteWish(isFirst ? "create" : "join", {{"room", room}, {"most", kMembers}})));
                };
                isFirst ? enter() : QTimer::singleShot(2000, socket, enter);
            });
            QObject::connect(socket, &QWebSocket::textMessageReceived, [&](const QString& text) {
                if (text.startsWith("{\"joined\"") && ++joined == kRooms * kMembers) loop.quit();
            });
            QObject::connect(socket, &QWebSocket::binaryMessageReceived, [&](const QByteArray& bytes) {
                qint64 at;
                std::memcpy(&at, bytes.constData() + 6, sizeof at);
                mine.push_back(double(clock.nsecsElapsed() - at) / 1e6);
            });
            QNetworkRequest request(QUrl(QString("ws://127.0.0.1:%1/v1/rooms").arg(served.port)));
            request.setRawHeader("Authorization", "Bearer " + tokens[size_t(i) % tokens.size()].toLatin1());
            socket->open(request);
        }
        QTimer::singleShot(60'000, &loop, &QEventLoop::quit);
        loop.exec();

        // Everybody speaks in turn, each room at a moment of its own.
        QTimer timer;
        timer.setTimerType(Qt::PreciseTimer);
        int tick = 0;
        QObject::connect(&timer, &QTimer::timeout, [&] {
            constexpr int kSlices = 20;
            if (tick == kSlices * kCalls * kSeconds) return timer.stop();
            for (int room = tick % kSlices; room < kRooms; room += kSlices) {
                const int speaker = tick / kSlices % kMembers;
                QByteArray call(2 + kCall, '\0');
                const qint64 now = clock.nsecsElapsed();
                std::memcpy(call.data() + 2, &now, sizeof now);
                sockets[size_t(room * kMembers + speaker)]->sendBinaryMessage(call);
                ++sent;
            }
            ++tick;
        });
        timer.start(1000 / kCalls / 20);
        QTimer::singleShot((kSeconds * 2 + 2) * 1000, &loop, &QEventLoop::quit);
        loop.exec();
        const std::lock_guard lock(mutex);
        delays.insert(delays.end(), mine.begin(), mine.end());
        missing += sent * (kMembers - 1) - int(mine.size());
        for (const auto& socket : sockets) socket->disconnect();
    };
    std::vector<std::thread> threads;
    for (int i = 0; i < kThreads; i++) threads.emplace_back(work, i);
    for (std::thread& thread : threads) thread.join();

    std::sort(delays.begin(), delays.end());
    if (delays.empty()) delays = {1e9};
    report.value("calls that arrived", double(delays.size()), "");
    report.value("half of them within", delays[delays.size() / 2], "ms");
    report.value("99 % of them within", delays[delays.size() * 99 / 100], "ms", 30);
    report.value("calls that were lost", missing, "", 0.5);
});

}  // namespace
