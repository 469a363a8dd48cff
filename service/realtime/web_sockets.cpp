#include "service/realtime/web_sockets.h"

#include "base/log.h"
#include "online/records/bytes_behind.h"
#include "service/store/store.h"

#include <QWebSocket>
#include <QWebSocketServer>

#include <deque>

namespace {

constexpr quint64 kMostMessage = 1024 * 1024;
constexpr qint64 kMostBehind = 32 * 1024 * 1024;  // bytes that an account has yet to read
// A line that is silent for so many milliseconds is dead. Programs ping the service every five seconds, also
// while they take in a game by a slow line, behind which the service's own pings wait.
constexpr qint64 kSilence = 60'000;
constexpr qint64 kRest = 15'000, kRestInRoom = 3000;  // until a silent client is asked whether it is there
constexpr qint64 kAnswerTakes = 3000;
constexpr qint64 kAskEvery = 5000;  // the database, who may stay
constexpr size_t kMostLines = 20;   // of one account
constexpr double kFrameCost = 200;  // bytes that a frame counts beyond its own
constexpr int kMostInARow = 50;     // messages of one line, then the others have their turn

}  // namespace

class WebSockets::Line : public QObject, public Link {
  public:
    Line(WebSockets& all, QTcpSocket* wire, const Admission& who)
        : QObject(wire), wire(wire), token(who.token), isChat(who.place == Admission::Chat), all_(all) {
        account = who.account;
        name = who.name;
        version = who.version;
        calls = who.calls;
        heardAt = all.now_();
        rest_.setSingleShot(true);
        connect(&rest_, &QTimer::timeout, this, &Line::TakeTurn);
    }

    // Qt tells what a client says, or that its line breaks, even while the service is sending to a room. So
    // each step waits until that is done. The lines take turns: who says much at once keeps nobody waiting.
    void Later(std::function<void()> step) {
        steps_.push_back(std::move(step));
        if (!std::exchange(awaitsTurn_, true))
            QMetaObject::invokeMethod(this, &Line::TakeTurn, Qt::QueuedConnection);
    }

    void SendText(const QByteArray& json) override {
        if (CanSend()) socket->sendTextMessage(QString::fromUtf8(json));
    }
    // Flushed at once: else the bytes would wait until Qt has asked the system about all lines.
    void SendBytes(const QByteArray& bytes) override {
        if (!CanSend()) return;
        socket->sendBinaryMessage(bytes);
        socket->flush();
    }
    void Close() override {
        isOver = true;
        socket->close();
    }

    qint64 behind() const { return isCut ? 0 : BytesBehind(*wire); }

    QTcpSocket* const wire;
    QWebSocket* socket = nullptr;  // above the wire, after the handshake
    const QString token;
    const bool isChat;
    FrameCount frames;
    bool isEarly = false;  // the client has spoken before the handshake was answered, as no program does
    bool isOver = false;   // what the client still says is ignored
    bool isCut = false;
    qint64 heardAt = 0;

    void Cut(const char* why) {
        isOver = true;
        if (std::exchange(isCut, true)) return;
        QMetaObject::invokeMethod(socket, &QWebSocket::abort, Qt::QueuedConnection);
        if (!all_.warnings_.Spend(account, 1, all_.now_())) return;
        Log::Warning(
            QString("The line of %1 from %2 is cut: %3").arg(name, socket->peerAddress().toString(), why));
    }

  private:
    void TakeTurn() {
        for (int left = kMostInARow; left > 0 && !steps_.empty(); --left) {
            const auto step = std::move(steps_.front());
            steps_.pop_front();
            step();
        }
        awaitsTurn_ = !steps_.empty();
        if (awaitsTurn_) rest_.start(0);  // a timer fires after the other lines are read, an event before
    }
    bool CanSend() {
        if (behind() > 0) all_.CheckReading(account);
        return !isCut && socket->isValid();
    }

    WebSockets& all_;
    std::deque<std::function<void()>> steps_;
    bool awaitsTurn_ = false;
    QTimer rest_;
};

WebSockets::WebSockets(const ServiceSettings& settings, Rooms::Clock roomTime, int tick, Rooms::Clock now)
    : settings_(settings),
      now_(std::move(now)),
      rooms_(std::move(roomTime)),
      chat_(settings.folder, now_,
            [this](const Link& link, const QString& room) { return rooms_.FindRoomOf(link, room); }) {
    connect(&clock_, &QTimer::timeout, this, &WebSockets::Tick);
    clock_.start(tick);
}

WebSockets::~WebSockets() {
    asking_.waitForDone();
    qDeleteAll(lines_);
}

// Each line has a QWebSocketServer of its own. A common one couldn't tell whose handshake is done: a line
// that has broken meanwhile has no address left.
void WebSockets::Take(QTcpSocket* wire, const Admission& who) {
    auto* const line = new Line(*this, wire, who);
    auto* const server = new QWebSocketServer("Vardenhold", QWebSocketServer::NonSecureMode, line);
    connect(server, &QWebSocketServer::newConnection, line, [this, line, server] {
        server->setMaxPendingConnections(0);  // a client that sends a second request is cut off
        Accept(*line, server->nextPendingConnection());
    });
    constexpr int kHandshake = 10'000;
    QTimer::singleShot(kHandshake, line, [line] {
        if (!line->socket) line->wire->deleteLater();
    });
    server->handleConnection(wire);
    // Connected here, Count is called before the WebSocket reads.
    connect(wire, &QTcpSocket::readyRead, line, [this, line] { Count(*line); });
}

void WebSockets::Accept(Line& line, QWebSocket* socket) {
    line.setParent(nullptr);
    line.socket = socket;
    socket->setParent(&line);
    // Frames are counted from here on. One that has begun already would put the count out of step.
    const bool hasSpoken = line.isEarly || line.wire->bytesAvailable() > 0;
    // If the line is broken already, nothing would tell the service of its end.
    if (!socket->isValid() || hasSpoken) return line.deleteLater();
    lines_.insert(&line);
    auto& his = byAccount_[line.account];
    his.insert(&line);
    if (his.size() > kMostLines) line.Cut("there are too many");
    connect(line.wire, &QTcpSocket::readyRead, &line, [&line] { line.frames.NoteUnread(*line.wire); });
    socket->setMaxAllowedIncomingFrameSize(kMostMessage);
    socket->setMaxAllowedIncomingMessageSize(kMostMessage);
    const auto hear = [this, &line](const QString& text) {
        if (!texts_.Spend(line.account, 1, now_())) line.Cut("it says too much");
        if (line.isOver) return;
        line.isChat ? chat_.Hear(line, text.toUtf8()) : rooms_.Hear(line, text.toUtf8());
    };
    const auto hearBytes = [this, &line](const QByteArray& bytes) {
        if (!line.isOver && !line.isChat) rooms_.HearBytes(line, bytes);
    };
    const auto lose = [this, &line] {
        line.isChat ? chat_.Lose(line) : rooms_.Lose(line);
        lines_.erase(&line);
        if (auto& his = byAccount_[line.account]; his.erase(&line) && his.empty())
            byAccount_.erase(line.account);
        line.deleteLater();
    };
    connect(socket, &QWebSocket::textMessageReceived, &line,
            [&line, hear](const QString& text) { line.Later([=] { hear(text); }); });
    connect(socket, &QWebSocket::binaryMessageReceived, &line,
            [&line, hearBytes](const QByteArray& bytes) { line.Later([=] { hearBytes(bytes); }); });
    connect(socket, &QWebSocket::disconnected, &line, [&line, lose] {
        line.isCut = true;  // nothing can be sent any more, though what has come is still to be heard
        line.Later(lose);
    });
    line.isChat ? chat_.Enter(line) : rooms_.Enter(line);
}

// A client that says too much is cut off before it takes the time of all, or slow readers fall behind.
void WebSockets::Count(Line& line) {
    line.isEarly |= !line.socket;
    if (!line.socket || !line.wire->isOpen()) return;
    line.heardAt = now_();
    const auto [frames, bytes] = line.frames.Count(*line.wire);
    if (!bytes_.Spend(line.account, bytes + kFrameCost * frames, line.heardAt)) line.Cut("it says too much");
    if (line.isCut) line.wire->readAll();
}

// A client that doesn't read would fill the memory, if only with the answers to its pings.
void WebSockets::CheckReading(const QUuid& account) {
    qint64 behind = 0;
    Line* slowest = nullptr;
    for (Line* line : byAccount_[account]) {
        behind += line->behind();
        if (!slowest || line->behind() > slowest->behind()) slowest = line;
    }
    if (behind > kMostBehind) slowest->Cut("its account reads too slowly");
}

// An account can be banned or deleted, or have a new password. The database may be slow: it is asked in a
// thread of its own.
void WebSockets::AskWhoMayStay() {
    const bool isDue = !lines_.empty() && asking_.activeThreadCount() == 0 && now_() >= askAt_;
    if (!isDue) return;
    askAt_ = now_() + kAskEvery;
    std::set<QString> tokens;
    for (const Line* line : lines_) tokens.insert(line->token);
    asking_.start([this, tokens = std::move(tokens)]() mutable {
        try {
            Store store(settings_);
            const std::set<QUuid> banned = store.FindBanned();
            // A token that was renewed is still known for a day, and counts until then.
            std::erase_if(tokens, [&](const QString& token) { return store.FindToken(token); });
            QMetaObject::invokeMethod(
                this, [this, banned, tokens] { SendAway(banned, tokens); }, Qt::QueuedConnection);
        } catch (const StoreError& error) {
            Log::Error(QString("Nobody knows who may stay: ") + error.what());
        }
    });
}

void WebSockets::SendAway(const std::set<QUuid>& banned, const std::set<QString>& endedTokens) {
    rooms_.Ban(banned);
    for (Line* line : lines_) {
        if (banned.contains(line->account) || endedTokens.contains(line->token)) line->Close();
    }
}

void WebSockets::Tick() {
    rooms_.Tick();
    chat_.Tick();
    bytes_.ForgetUntouched(now_());
    texts_.ForgetUntouched(now_());
    warnings_.ForgetUntouched(now_());
    AskWhoMayStay();
    for (Line* line : lines_) {
        CheckReading(line->account);
        const qint64 silence = now_() - line->heardAt;
        const qint64 rest = rooms_.IsAwaited(*line) ? kRestInRoom : kRest;
        line->isSilent = silence > rest + kAnswerTakes;
        if (silence > kSilence) {
            line->socket->abort();
        } else if (silence > rest) {
            line->socket->ping();
        }
    }
}
