// A line to rooms or chat (service/realtime): texts and bytes both ways, in order. The program installs the
// network; tests may bring the service's own code, without one.
#pragma once

#include "ports/port.h"

#include <QByteArray>

#include <memory>

class Socket {
  public:
    virtual ~Socket() = default;  // hangs up; nothing is heard from then on
    virtual void SendText(const QByteArray& json) = 0;
    virtual void SendBytes(const QByteArray& bytes) = 0;
    virtual qint64 BytesToWrite() const = 0;  // what the network hasn't taken yet
};

namespace Sockets {

// The `cause` when the service has ended the line: it wasn't lost.
inline constexpr char kHungUp[] = "DisconnectByServerLogic";

struct Ears {
    std::function<void()> opened;
    std::function<void(const QByteArray& json)> text;
    std::function<void(const QByteArray& bytes)> bytes;
    std::function<void(const QString& cause)> closed;  // the line has ended, or never opened: the last call
};
// `authorization` is the header's value.
inline Port<std::unique_ptr<Socket>(const QString& address, const QByteArray& authorization,
                                    const Ears& ears)>
    Open{"Sockets::Open"};

}  // namespace Sockets
