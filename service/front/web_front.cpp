/*
 * Accepts clients in the front's own thread and has their requests answered in worker threads. A
 * connection calls Queue; Work takes the job, computes the answer without the lock and posts the
 * reply to the front's thread. There the connection is looked up by its number, since it may have
 * been closed meanwhile. Connections and the counts of bodies and replies belong to the front's
 * thread and need no lock, while mutex_ guards the queues, slowThreads_, handedOver_ and
 * isEnding_.
 */
#include "service/front/web_front.h"

#include "base/log.h"
#include "service/front/connection.h"

#include <QSslSocket>

namespace {

// Gives connections to the front before their TLS handshake, which may never come, so that the front's limits
// and patience hold for them too.
class TlsServer : public QTcpServer {
  public:
    explicit TlsServer(const QSslConfiguration& certificate) : certificate_(certificate) {}

  protected:
    // QTcpServer would make a plain socket here. startServerEncryption only begins the handshake,
    // so the socket is passed on without waiting for the client.
    void incomingConnection(qintptr descriptor) override {
        auto* socket = new QSslSocket(this);
        if (!socket->setSocketDescriptor(descriptor)) return delete socket;
        socket->setSslConfiguration(certificate_);
        socket->startServerEncryption();
        addPendingConnection(socket);
    }

  private:
    const QSslConfiguration certificate_;
};

}  // namespace

WebFront::WebFront(const FrontLimits& limits, int threads, MakeAnswer makeAnswer, IsSlow isSlow, Clock now)
    : limits_(limits),
      now_(std::move(now)),
      makeAnswer_(std::move(makeAnswer)),
      isSlow_(std::move(isSlow)),
      mostSlowThreads_(size_t(std::max(1, threads / 2))) {
    // http_parser keeps this limit in a global variable: it holds for the whole process, not for
    // one front.
    http_parser_set_max_header_size(limits.header);
    connect(&clock_, &QTimer::timeout, this, &WebFront::Tick);
    clock_.start(1000);
    for (int i = 0; i < threads; i++) threads_.emplace_back([this] { Work(); });
}

WebFront::~WebFront() {
    {
        const std::lock_guard lock(mutex_);
        // Set under the lock, or a thread that has just found no job could fall asleep after the
        // notification. Threads that wait for room are woken too, since this thread is about to
        // block in join and can't make any.
        isEnding_ = true;
    }
    hasJobs_.notify_all();
    hasRoom_.notify_all();
    for (std::thread& thread : threads_) thread.join();
    // Connections give back what they hold of the front as they are destroyed.
    const QObjectList children = this->children();
    // QObject's own destructor would delete them only after the front's members are gone.
    // Connections that Close has left to deleteLater are still children and go here too.
    for (QObject* child : children) delete dynamic_cast<Connection*>(child);
}

bool WebFront::Listen(const QHostAddress& address, quint16 port,
                      const std::optional<QSslConfiguration>& certificate) {
    server_ = certificate ? std::make_unique<TlsServer>(*certificate) : std::make_unique<QTcpServer>();
    constexpr int kWaiting = 1024;
    server_->setListenBacklogSize(kWaiting);
    server_->setMaxPendingConnections(kWaiting);
    connect(server_.get(), &QTcpServer::pendingConnectionAvailable, this, &WebFront::Accept);
    // After an error, as when the system is out of files, Qt stops listening for good.
    connect(server_.get(), &QTcpServer::acceptError, this, [this] {
        Log::Warning("A connection was lost: " + server_->errorString());
        // Trying again at once would probably fail in the same way. With the server as context,
        // the timer does nothing once the server is gone.
        QTimer::singleShot(1000, server_.get(), &QTcpServer::resumeAccepting);
    });
    return server_->listen(address, port);
}

quint16 WebFront::port() const {
    return server_->serverPort();
}

void WebFront::Accept() {
    while (QTcpSocket* socket = server_->nextPendingConnection()) {
        const QString address = HomeOf(socket->peerAddress());
        const bool hasGone = socket->peerAddress().isNull();
        const int count = byAddress_.value(address);
        if (hasGone || (count >= limits_.connectionsAnAddress && !socket->peerAddress().isLoopback())) {
            socket->abort();
            socket->deleteLater();
            continue;
        }
        // Runs before the new connection is added, so that it can't be chosen itself.
        if (int(connections_.size()) >= limits_.connections) MakeRoom();
        ++byAddress_[address];
        const quint64 number = ++lastConnection_;
        connections_[number] = new Connection(*this, number, socket);
    }
}

// All places are taken: the households that hold most of them lose those that have been silent for longest.
void WebFront::MakeRoom() {
    std::vector<Connection*> all;
    for (const auto& [number, connection] : connections_) all.push_back(connection);
    std::ranges::sort(all, std::greater(), &Connection::movedAt);
    QHash<QString, int> held;
    // Each connection, with the number of its household's connections that were heard later.
    std::vector<std::pair<int, Connection*>> shares;
    for (Connection* connection : all) {
        // The latest heard comes first and gets the lowest share. Of three connections from a
        // network with one home the shares are 0, 1 and 2; with two homes they are 0, 0 and 1. The
        // widest network in proportion decides.
        int share = 0;
        for (const Network& network : connection->networks())
            share = std::max(share, held[network.name]++ / network.homes);
        shares.emplace_back(share, connection);
    }
    // Closes several at once, since it takes a while to find them.
    const auto some = shares.begin() + std::max(1, limits_.connections / 20);
    std::ranges::partial_sort(shares, some, std::greater(), &std::pair<int, Connection*>::first);
    std::for_each(shares.begin(), some, [this](const auto& one) { Close(*one.second); });
}

void WebFront::Close(Connection& connection) {
    // One connection can be closed twice, as when it is aborted and then reports that it is
    // disconnected. Only the first call finds it in the map and lowers the count.
    if (!connections_.erase(connection.number())) return;
    int& count = byAddress_[connection.address()];
    if (--count == 0) byAddress_.remove(connection.address());
    connection.deleteLater();
    if (isDone_ && connections_.empty()) isDone_();
}

void WebFront::Finish(std::function<void()> isDone) {
    isDone_ = std::move(isDone);
    server_->close();
    if (connections_.empty()) return isDone_();
    // Goes through a copy, since Connection::Finish may call Close, which erases from
    // connections_.
    for (const auto& [number, connection] : std::unordered_map(connections_)) connection->Finish();
}

// An account sends a few large bodies at a time: it can't fill the memory of all.
bool WebFront::AdmitBody(const QUuid& account) {
    int& count = largeBodies_[account];
    // Counts only what it admits: with a limit of 4 the fifth body is refused and the count stays
    // 4. Each success needs one ForgetBody with the same account.
    return count < limits_.largeBodiesAnAccount && ++count > 0;
}

void WebFront::ForgetBody(const QUuid& account, qint64 size) {
    bodies_ -= size;
    if (!account.isNull() && --largeBodies_[account] == 0) largeBodies_.remove(account);
}

// The replies on their way take too much memory: of the address that has most, the oldest is broken off, and
// its client has to ask again.
void WebFront::MakeRoomForReplies() {
    while (replies_ > limits_.allReplies) {
        QHash<QString, qint64> sizes;
        for (const auto& [number, connection] : connections_) {
            sizes[connection->address()] += connection->reply().size;
        }
        const auto rank = [&](const Connection* one) {
            // Numbers grow with each reply, so the sign is turned to rank the oldest highest: of 7
            // and 9, -7 is greater.
            return std::pair(sizes[one->address()], -qint64(one->reply().number));
        };
        Connection* greediest = nullptr;
        for (const auto& [number, connection] : connections_) {
            const bool isGreedier = !greediest || rank(connection) > rank(greediest);
            if (connection->reply().size > 0 && isGreedier) greediest = connection;
        }
        if (!greediest) return;
        // Cut sets the size of this reply to 0, so each round lowers replies_ and the loop comes
        // to an end.
        greediest->Cut();
    }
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
        std::deque<Job>& jobs = isSlow_(job.request) ? slowJobs_ : jobs_;
        const std::lock_guard lock(mutex_);
        jobs.push_back(std::move(job));
    }
    hasJobs_.notify_one();
}

void WebFront::Work() {
    const Answer answer = makeAnswer_();
    std::unique_lock lock(mutex_);
    const auto mayBeSlow = [this] { return !slowJobs_.empty() && slowThreads_ < mostSlowThreads_; };
    while (true) {
        hasJobs_.wait(lock, [&] { return isEnding_ || !jobs_.empty() || mayBeSlow(); });
        if (isEnding_) return;
        // A slow job goes first while fewer than mostSlowThreads_ are at work on one. Of 8 threads
        // at most 4 do so, and the others keep to quick jobs.
        const bool isSlow = mayBeSlow();
        std::deque<Job>& jobs = isSlow ? slowJobs_ : jobs_;
        const Job job = std::move(jobs.front());
        jobs.pop_front();
        slowThreads_ += isSlow;
        lock.unlock();
        FrontReply reply = answer(job.request, job.address);
        lock.lock();
        // With 256 MB for all replies, threads wait here once 64 MB are on their way to the front.
        // A reply's size is added after the check, so a large one can exceed this but never blocks
        // itself.
        hasRoom_.wait(lock, [this] { return isEnding_ || handedOver_ < limits_.allReplies / 4; });
        handedOver_ += reply.body.size();
        lock.unlock();
        QMetaObject::invokeMethod(
            this,
            [this, number = job.connection, account = job.account, size = job.request.body.size(),
             reply = std::move(reply)] {
                // Comes before the search, because memory and place have to be given back even if
                // the connection is gone.
                ForgetBody(account, size);
                const auto found = connections_.find(number);
                if (found != connections_.end()) found->second->Send(reply);
                {
                    const std::lock_guard lock(mutex_);
                    handedOver_ -= reply.body.size();
                }
                hasRoom_.notify_all();
            },
            Qt::QueuedConnection);
        lock.lock();
        // The slow place is held until the reply is handed over. Nobody needs waking, since this
        // thread looks at both queues next.
        slowThreads_ -= isSlow;
    }
}
