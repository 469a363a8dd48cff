// The service's door: listens, reads requests within limits, has them answered in a few threads and sends the
// replies. Sockets live in the thread that makes the front.
#pragma once

#include "online/records/web_message.h"

#include <QHostAddress>
#include <QSslConfiguration>
#include <QTcpServer>
#include <QTimer>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

class Connection;

struct FrontLimits {
    uint32_t header = 16 * 1024;
    qint64 body = 12 * 1024 * 1024;
    qint64 allBodies = 1024LL * 1024 * 1024;  // that are read or answered at a time
    int seconds = 30;                         // for a request to come in, or for a reply to move on
    int idleSeconds = 75;                     // between two requests
    int connections = 10'000;
    int connectionsAnAddress = 1000;
};

class WebFront : public QObject {
  public:
    using Answer = std::function<WebReply(const WebRequest& request, const QString& address)>;
    // Called in each thread once, so that it can have what is its own.
    using MakeAnswer = std::function<Answer()>;
    // Slow requests wait for each other: half of the threads leave them alone.
    using IsSlow = std::function<bool(const WebRequest& request)>;

    WebFront(const FrontLimits& limits, int threads, MakeAnswer makeAnswer, IsSlow isSlow);
    ~WebFront() override;

    // With a certificate only by TLS. False when the port is taken.
    bool Listen(const QHostAddress& address, quint16 port,
                const std::optional<QSslConfiguration>& certificate = {});
    quint16 port() const;

    // Takes the socket of a client whose request was answered with status 101. The request is still to be
    // read from it, as QWebSocketServer::handleConnection wants it.
    std::function<void(QTcpSocket* socket, const WebReply& reply)> onUpgrade;

  private:
    friend class Connection;
    struct Job {
        quint64 connection;
        WebRequest request;
        QString address;
    };

    static QString SenderOf(const QTcpSocket& socket);
    void Accept();
    void Close(Connection& connection);
    void Queue(Job job);
    void Work();
    void Tick();

    const FrontLimits limits_;
    const MakeAnswer makeAnswer_;
    const IsSlow isSlow_;
    std::unique_ptr<QTcpServer> server_;
    QTimer clock_;
    std::unordered_map<quint64, Connection*> connections_;
    QHash<QString, int> byAddress_;
    quint64 lastConnection_ = 0;
    qint64 bodies_ = 0;

    std::mutex mutex_;
    std::condition_variable hasJobs_;
    std::deque<Job> jobs_, slowJobs_;
    size_t slowThreads_ = 0, mostSlowThreads_;  // that answer slow ones
    bool isEnding_ = false;
    std::vector<std::thread> threads_;
};
