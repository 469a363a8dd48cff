// What the clients of rooms and of chat have in common: a line to the service, whose messages wait for the
// frame.
#pragma once

#include "host/component.h"
#include "online/records/line_message.h"
#include "realtime/socket.h"

#include <deque>

// Why a line has ended, or has never opened
enum class LineEnd {
    Lost,
    HungUp,   // by the service: the player may have gone on at another device
    Deserted  // by this device, which nobody has touched though others wait (EmptyChair)
};

class ServiceLine : public Component {
    Q_OBJECT

  public:
    static constexpr char kVersion[] = "8.5.0";  // only devices of the same version meet

    // Without a login, or with an unknown region, it does nothing and gives false.
    bool Connect(const QString& region);
    void Disconnect();  // onDisconnected isn't heard
    bool isConnected() const { return isOpen_; }
    bool isConnecting() const { return socket_ && !isOpen_; }
    const QString& region() const { return region_; }

    static std::vector<QString> Regions();  // "EU"
    // The one in the player's settings, or the first if the service doesn't offer that.
    static QString PreferredRegion();

    Listeners<> onConnected;
    Listeners<LineEnd> onDisconnected;

  protected:
    explicit ServiceLine(QString place, QString more = {})
        : place_(std::move(place)), more_(std::move(more)) {}
    template <typename M>
    void Say(const M& message) {
        if (isOpen_) socket_->SendText(LineMessage::Write(message));
    }
    void SayBytes(const QByteArray& bytes);
    qint64 bytesToWrite() const { return socket_ ? socket_->BytesToWrite() : 0; }

    virtual void Hear(const LineMessage&) {}
    virtual void HearBytes(const QByteArray& /*bytes*/) {}
    virtual bool MayHear() const { return true; }  // false: all that comes waits
    virtual void Forget() {}                       // the line has ended

    void OnFrame() override;

  private:
    struct Heard {
        enum Kind { Opened, Text, Bytes, Closed } kind;
        QByteArray content;
    };
    const QString place_;  // of the service: "rooms"
    const QString more_;   // the address ends with it: "&calls=1a2b3c4d"
    QString region_;
    std::unique_ptr<Socket> socket_;
    std::shared_ptr<std::deque<Heard>> heard_ = std::make_shared<std::deque<Heard>>();
    bool isOpen_ = false;
};
