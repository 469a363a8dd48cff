// The service's door: listens, reads requests within limits, has them answered in a few threads and sends the
// replies. Sockets live in the thread that makes the front.
#pragma once

#include "service/front/admission.h"
#include "service/steady_time.h"

#include <QHostAddress>
#include <QSslConfiguration>
#include <QTcpServer>
#include <QTimer>

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

class Connection;

struct FrontLimits {
    uint32_t header = 16 * 1024;
    qint64 smallBody = 16 * 1024;  // bytes that anybody may send without being asked who it is
    qint64 body = 12 * 1024 * 1024;
    qint64 allBodies = 1024LL * 1024 * 1024;  // of requests that are read or answered
    qint64 allReplies = 256LL * 1024 * 1024;  // of replies that are being sent: an account can ask for many
    int largeBodiesAnAccount = 4;             // at a time
    int seconds = 30;                         // for a request to come in, or for the next piece
    int idleSeconds = 75;                     // between two requests
    int connections = 10'000;
    int connectionsAnAddress = 1000;
    int piece = 256 * 1024;  // bytes of a large body or a reply, for each of which a client has `seconds`
};

class WebFront : public QObject {
  public:
    // A request with a large body is answered twice. At first only its head is there, with "Expect:
    // 100-continue": status 100 admits the body, anything else refuses it.
    using Answer = std::function<FrontReply(const WebRequest& request, const QString& address)>;
    // Called once in each thread: threads share no answer, and so no database connection.
    using MakeAnswer = std::function<Answer()>;
    // Slow requests get half of the threads at most, so that quick ones needn't wait for them.
    using IsSlow = std::function<bool(const WebRequest& request)>;

    using Clock = std::function<qint64()>;  // milliseconds

    WebFront(const FrontLimits& limits, int threads, MakeAnswer makeAnswer, IsSlow isSlow,
             Clock now = SteadyNow);
    ~WebFront() override;

    // With a certificate, clients can connect by TLS only. False when the port is taken.
    bool Listen(const QHostAddress& address, quint16 port,
                const std::optional<QSslConfiguration>& certificate = {});
    quint16 port() const;
    void Tick();  // closes late connections; a timer calls it each second
    // Takes no more requests, and calls back when those that are complete have been answered.
    void Finish(std::function<void()> isDone);

    // Takes the socket of a client whose request was answered with status 101. The request is still to be
    // read from it, as QWebSocketServer::handleConnection wants it.
    std::function<void(QTcpSocket* socket, const Admission& admission)> onUpgrade;

  private:
    friend class Connection;
    struct Job {
        quint64 connection;
        WebRequest request;
        QString address;
        QUuid account = {};  // of the client, if it sends a large body
    };

    void Accept();
    void MakeRoom();
    void Close(Connection& connection);
    void Queue(Job job);
    void Work();
    bool AdmitBody(const QUuid& account);
    void ForgetBody(const QUuid& account, qint64 size);
    void MakeRoomForReplies();

    const FrontLimits limits_;
    const Clock now_;
    const MakeAnswer makeAnswer_;
    const IsSlow isSlow_;
    std::unique_ptr<QTcpServer> server_;
    QTimer clock_;
    std::unordered_map<quint64, Connection*> connections_;
    QHash<QString, int> byAddress_;
    quint64 lastConnection_ = 0;
    qint64 bodies_ = 0;
    qint64 replies_ = 0;
    quint64 lastReply_ = 0;
    QHash<QUuid, int> largeBodies_;  // by account
    std::function<void()> isDone_;   // what Finish calls back

    std::mutex mutex_;
    std::condition_variable hasJobs_, hasRoom_;
    qint64 handedOver_ = 0;  // bytes of replies that wait to be sent: threads don't run ahead of the sockets
    std::deque<Job> jobs_, slowJobs_;
    size_t slowThreads_ = 0, mostSlowThreads_;  // threads for slow requests
    bool isEnding_ = false;
    std::vector<std::thread> threads_;
};
