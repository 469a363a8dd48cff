// A client that waits for each reply: for tests and measurements that talk to a service in another process.
// No event loop, so that many fit in threads. Speaks to this machine only.
#pragma once

#include "online/records/json.h"
#include "online/records/web_message.h"
#include "support/patience.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

class Caller {
  public:
    explicit Caller(quint16 port) : port_(port) {}
    ~Caller() { HangUp(); }
    Caller(const Caller&) = delete;
    Caller& operator=(const Caller&) = delete;

    // Status 0 when there is no line, or it broke.
    WebReply Ask(const char* method, const QString& path, const QByteArray& body = {}) {
        QByteArray text = QByteArray(method) + ' ' + path.toLatin1() +
                          " HTTP/1.1\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n";
        if (!token.isEmpty()) text += "Authorization: Bearer " + token.toLatin1() + "\r\n";
        return Send(text + "\r\n" + body) ? Hear() : WebReply();
    }
    bool Send(const QByteArray& text) {
        if (socket_ < 0 && !Connect()) return false;
        for (qsizetype sent = 0; sent < text.size();) {
            const ssize_t more = send(socket_, text.data() + sent, size_t(text.size() - sent), MSG_NOSIGNAL);
            if (more <= 0) return false;
            sent += more;
        }
        return true;
    }
    void HangUp() {
        if (socket_ >= 0) close(socket_);
        socket_ = -1;
    }

    QString token;

  private:
    bool Connect() {
        socket_ = socket(AF_INET, SOCK_STREAM, 0);
        const sockaddr_in to{
            .sin_family = AF_INET, .sin_port = htons(port_), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        const int on = 1;
        setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        const timeval patience{.tv_sec = kPatience / 1000};
        setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        if (connect(socket_, reinterpret_cast<const sockaddr*>(&to), sizeof to) == 0) return true;
        HangUp();
        return false;
    }
    WebReply Hear() {
        QByteArray heard;
        qsizetype end = -1, size = 0;
        WebReply reply;
        while (end < 0 || heard.size() < end + size) {
            char chunk[65'536];
            const ssize_t more = recv(socket_, chunk, sizeof chunk, 0);
            if (more <= 0) {
                HangUp();
                return {};
            }
            heard.append(chunk, more);
            if (end >= 0 || (end = heard.indexOf("\r\n\r\n")) < 0) continue;
            end += 4;
            const QList<QByteArray> lines = heard.left(end).trimmed().split('\n');
            reply.status = lines[0].split(' ').value(1).toInt();
            for (const QByteArray& line : lines.mid(1)) {
                const qsizetype colon = line.indexOf(':');
                reply.headers.set(line.left(colon).constData(), line.mid(colon + 1).trimmed());
            }
            size = reply.headers.value("Content-Length").toLongLong();
        }
        reply.body = heard.mid(end);
        return reply;
    }

    const quint16 port_;
    int socket_ = -1;
};
