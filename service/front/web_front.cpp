#include "service/front/web_front.h"

#include "base/log.h"
#include "service/front/connection.h"

#include <QSslServer>

WebFront::WebFront(const FrontLimits& limits, int threads, MakeAnswer makeAnswer)
    : limits_(limits), makeAnswer_(std::move(makeAnswer)) {
    http_parser_set_max_header_size(limits.header);
    connect(&clock_, &QTimer::timeout, this, &WebFront::Tick);
    clock_.start(1000);
    for (int i = 0; i < threads; i++) threads_.emplace_back([this] { Work(); });
}

WebFront::~WebFront() {
    {
        const std::lock_guard lock(mutex_);
        isEnding_ = true;
    }
    hasJobs_.notify_all();
    for (std::thread& thread : threads_) thread.join();
    // They give back what they hold.
    const QObjectList children = this->children();
    for (QObject* child : children) delete dynamic_cast<Connection*>(child);
}

bool WebFront::Listen(const QHostAddress& address, quint16 port,
                      const std::optional<QSslConfiguration>& certificate) {
    if (!certificate) {
        server_ = std::make_unique<QTcpServer>();
    } else {
        auto server = std::make_unique<QSslServer>();
        server->setSslConfiguration(*certificate);
        server_ = std::move(server);
    }
    constexpr int kWaiting = 1024;
    server_->setListenBacklogSize(kWaiting);
    server_->setMaxPendingConnections(kWaiting);
    connect(server_.get(), &QTcpServer::pendingConnectionAvailable, this, &WebFront::Accept);
    // Out of files, say: Qt stops listening for good then.
    connect(server_.get(), &QTcpServer::acceptError, this, [this] {
        Log::Warning("A connection was lost: " + server_->errorString());
        QTimer::singleShot(1000, server_.get(), &QTcpServer::resumeAccepting);
    });
    return server_->listen(address, port);
}

quint16 WebFront::port() const {
    return server_->serverPort();
}

void WebFront::Accept() {
    while (QTcpSocket* socket = server_->nextPendingConnection()) {
        const QString address = socket->peerAddress().toString();
        const int count = byAddress_.value(address);
        const bool isGreedy = count >= limits_.connectionsAnAddress && !socket->peerAddress().isLoopback();
        if (isGreedy || int(connections_.size()) >= limits_.connections) {
            socket->abort();
            socket->deleteLater();
            continue;
        }
        ++byAddress_[address];
        const quint64 number = ++lastConnection_;
        connections_[number] = new Connection(*this, number, socket);
    }
}

void WebFront::Close(Connection& connection) {
    if (!connections_.erase(connection.number())) return;
    int& count = byAddress_[connection.address()];
    if (--count == 0) byAddress_.remove(connection.address());
    connection.deleteLater();
}

void WebFront::Tick() {
    std::vector<Connection*> late;
    for (const auto& [number, connection] : connections_) {
        if (connection->IsLate()) late.push_back(connection);
    }
    for (Connection* connection : late) Close(*connection);
}

void WebFront::Queue(Job job) {
    {
        const std::lock_guard lock(mutex_);
        jobs_.push_back(std::move(job));
    }
    hasJobs_.notify_one();
}

void WebFront::Work() {
    const Answer answer = makeAnswer_();
    std::unique_lock lock(mutex_);
    while (true) {
        hasJobs_.wait(lock, [this] { return isEnding_ || !jobs_.empty(); });
        if (isEnding_) return;
        const Job job = std::move(jobs_.front());
        jobs_.pop_front();
        lock.unlock();
        WebReply reply = answer(job.request, job.address);
        QMetaObject::invokeMethod(
            this,
            [this, number = job.connection, size = job.request.body.size(), reply = std::move(reply)] {
                bodies_ -= size;
                const auto found = connections_.find(number);
                if (found != connections_.end()) found->second->Send(reply);
            },
            Qt::QueuedConnection);
        lock.lock();
    }
}
