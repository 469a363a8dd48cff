// A line from a player's program to the service on this machine. It can be slowed, held up or cut.
#pragma once

#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

#include <algorithm>
#include <functional>
#include <vector>

class Cable {
  public:
    struct Pace {
        int every;    // milliseconds between two beats; 0: all bytes pass at once
        qint64 most;  // bytes that pass in a beat, each way
    };
    static constexpr qint64 kAll = 1 << 30;
    static constexpr Pace kFree{0, kAll}, kHangs{1000, 0}, kTrickles{100, 400}, kLags{1000, kAll};

    explicit Cable(quint16 to) : to_(to) {
        server_.listen(QHostAddress::LocalHost);
        QObject::connect(&server_, &QTcpServer::newConnection, [this] {
            while (QTcpSocket* near = server_.nextPendingConnection()) Join(*near);
        });
        QObject::connect(&clock_, &QTimer::timeout, [this] { PassAll(); });
    }
    quint16 port() const { return server_.serverPort(); }
    bool isFree() const { return !clock_.isActive(); }

    void Slow(const Pace& pace) {
        pace_ = pace;
        pace.every ? clock_.start(pace.every) : clock_.stop();
        if (isFree()) PassAll();
    }
    void Break() {
        for (QTcpSocket* socket : server_.findChildren<QTcpSocket*>()) socket->abort();
    }

  private:
    void Join(QTcpSocket& near) {
        auto* far = new QTcpSocket(&near);
        far->connectToHost(QHostAddress::LocalHost, to_);
        const auto lead = [this](QTcpSocket* from, QTcpSocket* to) {
            const auto pass = [this, from = QPointer<QTcpSocket>(from), to = QPointer<QTcpSocket>(to)] {
                if (!from || !to || !from->isOpen() || !to->isOpen()) return;
                to->write(from->read(std::min<qint64>(pace_.most, from->bytesAvailable())));
            };
            passes_.push_back(pass);
            QObject::connect(from, &QTcpSocket::readyRead, [this, pass] {
                if (isFree()) pass();
            });
            QObject::connect(from, &QTcpSocket::disconnected, to, &QTcpSocket::disconnectFromHost);
        };
        lead(&near, far);
        lead(far, &near);
    }
    void PassAll() {
        for (const auto& pass : passes_) pass();
    }

    const quint16 to_;
    QTcpServer server_;
    QTimer clock_;
    Pace pace_ = kFree;
    std::vector<std::function<void()>> passes_;
};
