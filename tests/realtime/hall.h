// The service's own rooms, in memory: every RoomClient that connects sits in them.
#pragma once

#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "online/client/server.h"
#include "online/records/utc.h"
#include "realtime/room_client.h"
#include "service/realtime/rooms.h"

// Somebody else in the rooms, who keeps what he hears.
struct Neighbour : Link {
    explicit Neighbour(const char* who) {
        name = who;
        account = QUuid::createUuidV5(QUuid(), name);
        version = ServiceLine::kVersion;
    }
    void SendText(const QByteArray& json) override {
        const QJsonObject message = QJsonDocument::fromJson(json).object();
        texts[message.begin().key()] = message.begin()->toObject();
    }
    void SendBytes(const QByteArray& bytes) override { heard.push_back(bytes.mid(kFront)); }
    void Close() override {}

    static constexpr qsizetype kFront = 6;  // sender and number
    std::map<QString, QJsonObject> texts;   // the last of each kind
    std::vector<QByteArray> heard;
};

class Hall {
  public:
    Hall() {
        Scenes::Program().Add<Server>();
        ports_.Install(Sockets::Open,
                       [this](const QString&, const QByteArray& authorization, const Sockets::Ears& ears) {
                           return std::make_unique<Wire>(*this, authorization, ears);
                       });
    }

    // Who connects from now on.
    void LogIn(const QString& name) {
        PlayerSettings::Instance().Username = name;
        PlayerSettings::Instance().UserId = IdOf(name);
        Server::Instance->ApplyToken({.Value = name, .ExpirationUtc = UtcNow().addSeconds(3600)});
    }
    static QUuid IdOf(const QString& name) { return QUuid::createUuidV5(QUuid(), name); }

    void CutLines() {
        for (Wire* wire : std::set(wires_)) wire->Cut();
    }

    qint64 now = 0;
    Rooms rooms{[this] { return now; }};
    int behind = 0;  // bytes that the network hasn't taken

  private:
    struct Wire : Socket {
        Wire(Hall& hall, const QByteArray& authorization, const Sockets::Ears& ears)
            : hall(hall), ears(ears), far(*this) {
            far.name = QString::fromUtf8(authorization).section(' ', 1);
            far.account = IdOf(far.name);
            far.version = ServiceLine::kVersion;
            hall.wires_.insert(this);
            ears.opened();
            hall.rooms.Enter(far);
        }
        ~Wire() override {
            hall.rooms.Lose(far);
            hall.wires_.erase(this);
        }
        void Cut() {
            hall.rooms.Lose(far);
            ears.closed("ServerTimeout");
        }
        void SendText(const QByteArray& json) override { hall.rooms.Hear(far, json); }
        void SendBytes(const QByteArray& bytes) override { hall.rooms.HearBytes(far, bytes); }
        qint64 BytesToWrite() const override { return hall.behind; }

        struct Far : Link {
            explicit Far(Wire& wire) : wire(wire) {}
            void SendText(const QByteArray& json) override { wire.ears.text(json); }
            void SendBytes(const QByteArray& bytes) override { wire.ears.bytes(bytes); }
            void Close() override { wire.ears.closed("DisconnectByServerLogic"); }
            Wire& wire;
        };
        Hall& hall;
        const Sockets::Ears ears;
        Far far;
    };

    std::set<Wire*> wires_;
    PortInstallations ports_;
};
