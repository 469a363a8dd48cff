#include "service/realtime/web_sockets.h"

#include <QDateTime>
#include <QTcpSocket>
#include <QWebSocket>

namespace {

constexpr quint64 kMostMessage = 1024 * 1024;
constexpr qint64 kMostBehind = 32 * 1024 * 1024;  // of what a client should have read
constexpr qint64 kSilence = 60'000;               // milliseconds, then the line is dead

qint64 Now() {
    return QDateTime::currentMSecsSinceEpoch();
}
QString EndOf(const QHostAddress& address, quint16 port) {
    return address.toString() + ' ' + QString::number(port);
}

}  // namespace

class WebSockets::Line : public Link {
  public:
    explicit Line(QWebSocket* socket) : socket(socket) {}
    ~Line() override { socket->deleteLater(); }

    void SendText(const QByteArray& json) override {
        if (CanSend()) socket->sendTextMessage(QString::fromUtf8(json));
    }
    void SendBytes(const QByteArray& bytes) override {
        if (CanSend()) socket->sendBinaryMessage(bytes);
    }
    void Close() override { socket->close(); }

    QWebSocket* const socket;
    bool isChat = false;
    qint64 heardAt = Now();

  private:
    bool CanSend() {
        if (socket->bytesToWrite() <= kMostBehind) return socket->isValid();
        QMetaObject::invokeMethod(socket, &QWebSocket::abort, Qt::QueuedConnection);
        return false;
    }
};

WebSockets::WebSockets(const QString& folder)
    : rooms_(Now),
      chat_(folder, Now, [this](auto& account, auto& room) { return rooms_.IsMember(account, room); }),
      server_("Vardenhold", QWebSocketServer::NonSecureMode) {
    connect(&server_, &QWebSocketServer::newConnection, this, &WebSockets::Accept);
    connect(&clock_, &QTimer::timeout, this, &WebSockets::Tick);
    clock_.start(1000);
}

WebSockets::~WebSockets() {
    for (Line* line : lines_) {
        line->socket->disconnect(this);
        delete line;
    }
}

void WebSockets::Take(QTcpSocket* socket, const WebReply& admission) {
    const QString end = EndOf(socket->peerAddress(), socket->peerPort());
    admitted_[end] = admission;
    connect(socket, &QObject::destroyed, this, [this, end] { admitted_.remove(end); });
    constexpr int kHandshake = 10'000;
    QTimer::singleShot(kHandshake, socket, [this, socket, end] {
        if (admitted_.contains(end)) socket->deleteLater();  // it never became a WebSocket
    });
    server_.handleConnection(socket);
}

void WebSockets::Accept() {
    while (QWebSocket* socket = server_.nextPendingConnection()) {
        const WebReply admission = admitted_.take(EndOf(socket->peerAddress(), socket->peerPort()));
        auto* line = new Line(socket);
        lines_.insert(line);
        line->account = QUuid::fromString(QString::fromLatin1(admission.headers.value("X-Account")));
        line->name = QString::fromUtf8(admission.headers.value("X-Name"));
        line->version = QString::fromUtf8(admission.headers.value("X-Version"));
        line->isChat = admission.headers.value("X-Place") == "chat";
        socket->setMaxAllowedIncomingFrameSize(kMostMessage);
        socket->setMaxAllowedIncomingMessageSize(kMostMessage);
        connect(socket, &QWebSocket::pong, this, [line] { line->heardAt = Now(); });
        connect(socket, &QWebSocket::textMessageReceived, this, [this, line](const QString& text) {
            line->heardAt = Now();
            line->isChat ? chat_.Hear(*line, text.toUtf8()) : rooms_.Hear(*line, text.toUtf8());
        });
        connect(socket, &QWebSocket::binaryMessageReceived, this, [this, line](const QByteArray& bytes) {
            line->heardAt = Now();
            if (!line->isChat) rooms_.HearBytes(*line, bytes);
        });
        connect(socket, &QWebSocket::disconnected, this, [this, line] {
            line->isChat ? chat_.Lose(*line) : rooms_.Lose(*line);
            lines_.erase(line);
            delete line;
        });
        line->isChat ? chat_.Enter(*line) : rooms_.Enter(*line);
    }
}

void WebSockets::Tick() {
    rooms_.Tick();
    chat_.Tick();
    for (Line* line : std::set(lines_)) {
        const qint64 silence = Now() - line->heardAt;
        if (silence > kSilence) {
            line->socket->abort();
        } else if (silence > kSilence / 4) {
            line->socket->ping();
        }
    }
}
