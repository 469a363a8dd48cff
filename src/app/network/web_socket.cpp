/*
 * Runs one WebSocket line and passes what happens on it to the Ears its owner gave. Signals of the
 * QWebSocket become calls for opening, text and bytes, and both a failed and a lost connection end
 * in Close, which reports the end once. A timer pings the other side and gives the line up when
 * nothing has come back for too long.
 */
#include "app/network/web_socket.h"

#include "online/records/bytes_behind.h"

#include <QNetworkRequest>
#include <QTimer>
#include <QWebSocket>

namespace {

constexpr quint64 kMostMessage = 2 * 1024 * 1024;
// Milliseconds between two pings, and without an answer until the line counts as dead.
constexpr int kAskEvery = 5'000, kSilence = 30'000;

class WebSocket : public Socket {
  public:
    // The handlers are connected and the clock runs before the socket opens, so a connection that
    // never comes about is noticed as well.
    WebSocket(const QString& address, const QByteArray& authorization, const Sockets::Ears& ears)
        : ears_(ears) {
        socket_.setMaxAllowedIncomingFrameSize(kMostMessage);
        socket_.setMaxAllowedIncomingMessageSize(kMostMessage);
        QObject::connect(&socket_, &QWebSocket::connected, &socket_, [this] { ears_.opened(); });
        QObject::connect(&socket_, &QWebSocket::textMessageReceived, &socket_, [this](const QString& text) {
            isAlive_ = true;
            ears_.text(text.toUtf8());
        });
        QObject::connect(&socket_, &QWebSocket::binaryMessageReceived, &socket_,
                         [this](const QByteArray& bytes) {
                             isAlive_ = true;
                             ears_.bytes(bytes);
                         });
        QObject::connect(&socket_, &QWebSocket::pong, &socket_, [this] { isAlive_ = true; });
        QObject::connect(&socket_, &QWebSocket::stateChanged, &socket_,
                         [this](QAbstractSocket::SocketState state) {
                             // This state follows a refused connection as well as the end of an
                             // open one.
                             if (state == QAbstractSocket::UnconnectedState) Close(WhyClosed());
                         });
        QObject::connect(&clock_, &QTimer::timeout, &socket_, [this] { LookAfter(); });
        clock_.start(kAskEvery);

        QNetworkRequest request((QUrl(address)));
        request.setRawHeader("Authorization", authorization);
        socket_.open(request);
    }
    ~WebSocket() override {
        // Closing changes the state, which would call the owner's ears in the middle of
        // destruction. The flag and the disconnect each keep that from happening.
        isClosed_ = true;
        socket_.disconnect(&socket_);
        socket_.close();
    }

    void SendText(const QByteArray& json) override { socket_.sendTextMessage(QString::fromUtf8(json)); }
    void SendBytes(const QByteArray& bytes) override { socket_.sendBinaryMessage(bytes); }
    qint64 BytesToWrite() const override {
        // QWebSocket's own TCP socket holds the bytes that wait; where none is found, nothing
        // waits.
        const auto* wire = socket_.findChild<QTcpSocket*>();
        return wire ? BytesBehind(*wire) : 0;
    }

  private:
    void Close(const QString& cause) {
        if (!std::exchange(isClosed_, true)) ears_.closed(cause);
    }
    // "Going away" is what a service says that shuts down; it may soon be back.
    QString WhyClosed() const {
        if (socket_.closeCode() == QWebSocketProtocol::CloseCodeGoingAway) return socket_.closeReason();
        // UnknownSocketError is also what a socket without an error reports, so it counts as a
        // plain hang-up.
        const bool isLost = socket_.error() != QAbstractSocket::UnknownSocketError;
        return isLost ? socket_.errorString() : Sockets::kHungUp;
    }
    void LookAfter() {
        // Messages and pongs set the flag, and each tick takes it back. The flag starts as true,
        // so the first tick, at 5 s, gives 0; with nothing heard, six more add 5,000 each, and the
        // line is given up at 30,000, 35 s after the start.
        silence_ = std::exchange(isAlive_, false) ? 0 : silence_ + kAskEvery;
        if (silence_ >= kSilence) return Close("TimeoutDisconnect");
        if (socket_.isValid()) socket_.ping();
    }

    const Sockets::Ears ears_;
    QWebSocket socket_;
    QTimer clock_;
    bool isAlive_ = true, isClosed_ = false;
    int silence_ = 0;
};

}  // namespace

std::unique_ptr<Socket> OpenWebSocket(const QString& address, const QByteArray& authorization,
                                      const Sockets::Ears& ears) {
    return std::make_unique<WebSocket>(address, authorization, ears);
}
