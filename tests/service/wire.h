// A client that says on the wire whatever it is told to.
#pragma once

#include "support/application.h"
#include "support/certificate.h"
#include "support/patience.h"

#include <QDeadlineTimer>
#include <QHostAddress>

class Wire {
  public:
    explicit Wire(quint16 port, bool isSecure = false, const QHostAddress& home = QHostAddress::LocalHost) {
        socket.setSslConfiguration(TestTls());
        socket.bind(home);
        if (isSecure) {
            socket.connectToHostEncrypted("127.0.0.1", port);
        } else {
            socket.connectToHost("127.0.0.1", port);
        }
        socket.waitForConnected(kPatience);
    }

    void Send(const QByteArray& bytes) { socket.write(bytes); }
    // Reads until the text has come, or the service hangs up.
    QByteArray Hear(const QByteArray& text = "\r\n\r\n") {
        const QDeadlineTimer deadline(kPatience);
        while (!heard.contains(text) && !deadline.hasExpired()) {
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 50);
            heard += socket.readAll();
            if (socket.state() == QAbstractSocket::UnconnectedState) break;
        }
        return std::exchange(heard, {});
    }
    bool IsClosed() {
        Hear("never said");
        return socket.state() == QAbstractSocket::UnconnectedState;
    }

    QSslSocket socket;
    QByteArray heard;
};
