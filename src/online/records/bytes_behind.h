// How far the other end of a line lags behind.
#pragma once

#include <QSslSocket>

// What was written and the network hasn't taken yet. TLS passes it on at once, to a buffer of its own.
inline qint64 BytesBehind(const QTcpSocket& socket) {
    const auto* tls = qobject_cast<const QSslSocket*>(&socket);
    return socket.bytesToWrite() + (tls ? tls->encryptedBytesToWrite() : 0);
}
