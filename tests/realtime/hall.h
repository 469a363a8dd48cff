// The service's own rooms and chat, in memory: every RoomClient and ChatClient that connects sits in them.
#pragma once

#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "online/client/server.h"
#include "online/records/room_bytes.h"
#include "online/records/room_properties.h"
#include "online/records/utc.h"
#include "realtime/game_slices.h"
#include "realtime/room_client.h"
#include "service/realtime/chat.h"
#include "service/realtime/rooms.h"
#include "support/wish.h"

#include <QScopedValueRollback>

// Another player in the rooms, who keeps what he hears.
struct Neighbour : Link {
    // The account is computed from the name, as in Hall::IdOf(), so two links with one name are
    // one person. A guest called "Mika" is therefore the player himself at another device.
    explicit Neighbour(const char* who) {
        name = who;
        account = QUuid::createUuidV5(QUuid(), name);
        version = ServiceLine::kVersion;
    }
    void SendText(const QByteArray& json) override {
        // The key of the first entry is the kind: {"left": {"why": ...}} is kept as texts["left"],
        // over any earlier one. The message must have an entry, since begin() is read unchecked.
        const QJsonObject message = QJsonDocument::fromJson(json).object();
        texts[message.begin().key()] = message.begin()->toObject();
    }
    void SendBytes(const QByteArray& bytes) override { heard.push_back(bytes.mid(SentFrom::kSize)); }
    void Close() override {}

    std::map<QString, QJsonObject> texts;  // the last of each kind
    std::vector<QByteArray> heard;
};

// Skips one byte and the kind's name, then reads the rest as the slice's arguments. The caller has
// to check the kind first, as GameSentTo() does.
inline GameSlice ReadSlice(const QByteArray& heard) {
    const auto values = Utils::BlobToObject(heard.mid(1 + qstrlen(GameSlice::kKind)));
    return Peers::Read<GameSlice>(values.to<Peers::Arguments>());
}

// The last game that has reached the neighbour whole.
inline std::shared_ptr<GameData> GameSentTo(const Neighbour& who) {
    std::optional<SlicedGame> game;
    for (const QByteArray& heard : who.heard) {
        const QByteArray kind = GameSlice::kKind;
        if (heard.mid(1, kind.size()) != kind) continue;
        const GameSlice slice = ReadSlice(heard);
        // Index 0 starts a game afresh and drops what was gathered, and slices before the first
        // such one are passed over. So a last game that is incomplete gives null, even if an
        // earlier one was whole.
        if (slice.index == 0) game.emplace(slice);
        if (game) game->Add(slice);
    }
    if (!game || !game->isWhole()) return nullptr;
    return Utils::ConvertByteArrayToObject(game->game()).to<std::shared_ptr<GameData>>();
}

// Takes the place of the network by installing its own Sockets::Open: a client that connects gets
// a Wire, while a Guest talks to the rooms and the chat directly. Both hold a reference to the
// hall, which must outlive them.
class Hall {
  public:
    Hall() {
        if (!Server::Instance) Scenes::Program().Add<Server>();
        ports_.Install(Sockets::Open,
                       [this](const QString& address, const QByteArray&,
                              const Sockets::Ears& ears) -> std::unique_ptr<Socket> {
                           // Looked at only when a line is opened, so lines that are already open
                           // go on working after it turns false.
                           if (isReachable)
                               return std::make_unique<Wire>(*this, address.contains("/chat?"), ears);
                           ears.closed("HostNotFound");
                           return nullptr;
                       });
    }

    // Clients that connect from now on are this player's.
    void LogIn(const QString& name) {
        PlayerSettings::Instance().Username = name;
        PlayerSettings::Instance().UserId = IdOf(name);
        Server::Instance->ApplyToken({.Value = name, .ExpirationUtc = UtcNow().addSeconds(3600)});
    }
    static QUuid IdOf(const QString& name) { return QUuid::createUuidV5(QUuid(), name); }

    // Lets through what was held back while `isSlow`.
    void Deliver() {
        // The flag falls first, so answers that these deliveries set off go straight through.
        isSlow = false;
        for (const auto& [wire, deliver] : std::exchange(late_, {})) deliver();
    }

    void CutLines() {
        // Walks over a copy, because the client may drop its wire or open another as soon as it
        // hears of the cut, and both change wires_.
        for (Wire* wire : std::set(wires_)) wire->Cut();
    }

    // `Guest anna(hall, "Anna"); anna.Say("join", {{"room", "Mika7"}});`
    struct Guest : Neighbour {
        Guest(Hall& hall, const char* who) : Neighbour(who), hall(hall) {
            hall.rooms.Enter(*this);
            hall.chat.Enter(*this);
        }
        // The line is lost, which is not the same as saying "leave": a seat in a room may go on
        // waiting for the guest.
        ~Guest() override {
            hall.rooms.Lose(*this);
            hall.chat.Lose(*this);
        }
        void Say(const char* message, const QJsonObject& content) {
            hall.rooms.Hear(*this, Wish(message, content));
        }
        void Chat(const char* message, const QJsonObject& content) {
            hall.chat.Hear(*this, WriteByHand(message, content));
        }

        Hall& hall;
    };

    // The clock of both services. Nothing in the hall moves it, so a test adds to it to let
    // waiting times run out.
    qint64 now = 0;
    Rooms rooms{[this] { return now; }};
    Chat chat{"", [this] { return now; },
              [this](const Link& link, const QString& room) { return rooms.FindRoomOf(link, room); }};
    int behind = 0;  // bytes that the network hasn't taken
    bool isReachable = true;
    bool isSlow = false;   // answers come later
    // Concerns bytes alone; SendText() still gets through.
    bool isDeaf = false;   // what members say is lost on the way
    bool isOlder = false;  // an older service, which doesn't tell its protocol

  private:
    struct Wire : Socket {
        Wire(Hall& hall, bool isChat, const Sockets::Ears& ears)
            : hall(hall), isChat(isChat), ears(ears), far(*this) {
            far.name = PlayerSettings::Instance().Username;
            far.account = PlayerSettings::Instance().UserId;
            far.version = ServiceLine::kVersion;
            hall.wires_.insert(this);
            ears.opened();
            // Marks what the service says on entering as an answer too, so that isSlow holds back
            // the greeting as well.
            const QScopedValueRollback entering(isSending, true);
            isChat ? hall.chat.Enter(far) : hall.rooms.Enter(far);
        }
        ~Wire() override {
            Lose();
            // Held-back deliveries point into this wire, so they have to go with it.
            std::erase_if(hall.late_, [this](const auto& late) { return late.first == this; });
            hall.wires_.erase(this);
        }
        void Lose() { isChat ? hall.chat.Lose(far) : hall.rooms.Lose(far); }
        void Cut() {
            // The service loses the line before the client hears of it, so a client that
            // reconnects at once doesn't meet its own old line.
            Lose();
            ears.closed("ServerTimeout");
        }
        void SendText(const QByteArray& json) override {
            const QScopedValueRollback sending(isSending, true);
            isChat ? hall.chat.Hear(far, json) : hall.rooms.Hear(far, json);
        }
        void SendBytes(const QByteArray& bytes) override {
            const QScopedValueRollback sending(isSending, true);
            if (!hall.isDeaf) hall.rooms.HearBytes(far, bytes);
        }
        qint64 BytesToWrite() const override { return hall.behind; }

        struct Far : Link {
            explicit Far(Wire& wire) : wire(wire) {}
            void SendText(const QByteArray& json) override {
                Deliver([this, text = wire.hall.isOlder ? AsBefore(json) : json] { wire.ears.text(text); });
            }
            static QByteArray AsBefore(const QByteArray& json) {
                // Any other kind of message has no "joined" object and passes unchanged.
                QJsonObject joined = QJsonDocument::fromJson(json)["joined"].toObject();
                if (joined.isEmpty()) return json;
                joined.remove("protocol");
                return WriteByHand("joined", joined);
            }
            void SendBytes(const QByteArray& bytes) override {
                Deliver([this, bytes] { wire.ears.bytes(bytes); });
            }
            void Deliver(const std::function<void()>& deliver) {
                // Just the answers to this wire's own sending wait. What a guest sets off
                // meanwhile arrives at once, even while isSlow.
                const bool isLate = wire.isSending && wire.hall.isSlow;
                isLate ? wire.hall.late_.push_back({&wire, deliver}) : deliver();
            }
            void Close() override { wire.ears.closed(Sockets::kHungUp); }
            Wire& wire;
        };
        Hall& hall;
        const bool isChat;
        const Sockets::Ears ears;
        Far far;
        bool isSending = false;
    };

    std::set<Wire*> wires_;
    std::vector<std::pair<Wire*, std::function<void()>>> late_;
    PortInstallations ports_;
};
