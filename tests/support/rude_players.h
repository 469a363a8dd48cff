// Players who do at random what no player's program does: they lie, break off in the middle of a word, come
// back at once and on several devices, and end rooms while others enter. The seed tells what they do; what
// comes of it depends on the service's speed too.
#pragma once

#include "base/random.h"
#include "online/records/room_bytes.h"
#include "online/records/room_messages.h"
#include "service/realtime/rooms.h"
#include "support/accounts.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QtEndian>

#include <array>
#include <thread>
#include <vector>

class RudePlayers {
  public:
    RudePlayers(quint16 port, unsigned seed) : port_(port), dice_(seed) {
        Caller caller(port);
        for (int i = 0; i < 12; i++) {
            const QString name = QString("Rude%1").arg(i);
            tokens_.push_back(Register(caller, name).accessToken.toLatin1());
        }
    }
    ~RudePlayers() {
        for (Line& line : lines_) Break(line);
    }

    void Act() {
        Line& line = lines_[size_t(Below(int(lines_.size())))];
        if (line.socket < 0) Open(line);
        for (int i = Below(4); i >= 0; i--) Say(line);
        if (Percent(80)) Listen(line);
        if (Percent(8)) Break(line);
    }
    // All accounts together, each in a room of its own, until the service has heard the last word.
    static constexpr int kMostWords = 100'000;  // that it takes from one at once
    void SayMuchAtOnce(int words) const {
        std::vector<std::thread> speakers;
        for (const QByteArray& token : tokens_) speakers.emplace_back([&] { SayMuch(token, words); });
        for (std::thread& speaker : speakers) speaker.join();
    }

  private:
    static constexpr int kText = 0x81, kBytes = 0x82;

    struct Line {
        int socket = -1;
        bool isChat = false;
    };

    int Below(int end) { return dice_.range(0, end); }
    bool Percent(int chance) { return Below(100) < chance; }

    void SayMuch(const QByteArray& token, int words) const {
        const auto text = [room = QString(token.left(9))](const char* what) {
            const QJsonObject wish{{"protocol", RoomMessages::kProtocol}, {"room", room}};
            const QByteArray json = QJsonDocument(QJsonObject{{what, wish}}).toJson(QJsonDocument::Compact);
            return Frame(kText, quint64(json.size()), json);
        };
        const int line = Connect();
        const auto say = [line](const QByteArray& bytes) {
            return send(line, bytes.data(), size_t(bytes.size()), MSG_NOSIGNAL) == bytes.size();
        };
        QByteArray heard;
        const auto hear = [&](const char* word) {
            char more[65'536];
            while (!heard.contains(word)) {
                const ssize_t size = recv(line, more, sizeof more, 0);
                if (size <= 0) return false;
                heard = heard.right(20) + QByteArray(more, size);
            }
            return true;
        };
        say(Request("rooms", token)) && hear("lobby") && say(text("create")) &&
            say(Frame(kBytes, 2, "\xFF\xFF").repeated(words) + text("list")) && hear("whole");
        close(line);
    }

    int Connect(int buffer = 0) const {
        const int line = socket(AF_INET, SOCK_STREAM, 0);
        if (buffer > 0) setsockopt(line, SOL_SOCKET, SO_RCVBUF, &buffer, sizeof buffer);
        const timeval patience{.tv_sec = 10};
        setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        const sockaddr_in to{
            .sin_family = AF_INET, .sin_port = htons(port_), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        if (connect(line, reinterpret_cast<const sockaddr*>(&to), sizeof to) == 0) return line;
        close(line);
        return -1;
    }
    void Open(Line& line) {
        constexpr int kSlowReader = 1;
        line = {Connect(Percent(10) ? kSlowReader : 0), Percent(20)};
        if (line.socket < 0) return;
        const QByteArray place =
            QByteArray(line.isChat ? "chat" : "rooms") + (Percent(90) ? "" : "?version=7");
        const QByteArray request =
            Request(place, tokens_[size_t(Below(int(tokens_.size())))], Percent(98) ? "websocket" : "wheel");
        Write(line, Percent(95)   ? request
                    : Percent(50) ? request + request
                                  : request + Frame(kText, 1000, Wish(line.isChat)));
        if (Percent(90)) Listen(line, 0);  // the others don't wait for leave to speak
    }
    void Break(Line& line) {
        if (line.socket < 0) return;
        const linger atOnce{.l_onoff = 1, .l_linger = 0};
        if (Percent(70)) setsockopt(line.socket, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
        close(std::exchange(line.socket, -1));
    }
    // What the service isn't ready to take is lost, so that the rest makes no sense.
    void Write(const Line& line, const QByteArray& bytes) {
        send(line.socket, bytes.data(), size_t(bytes.size()), MSG_NOSIGNAL | MSG_DONTWAIT);
    }
    void Listen(Line& line, int how = MSG_DONTWAIT) {
        char heard[65'536];
        if (recv(line.socket, heard, sizeof heard, how) == 0) Break(line);
    }

    void Say(const Line& line) {
        if (Percent(75)) return Write(line, AnyFrame(kText, Wish(line.isChat)));
        const QByteArray said(Below(Percent(99) ? 2000 : 900'000), 'x');
        const uint16_t to[] = {SentTo::kAll,
                               SentTo::kAll,
                               SentTo::kAside,
                               SentTo::kDecision,
                               SentTo::kOthers,
                               SentTo::kLacking,
                               1,
                               2};
        const QByteArray call = SentTo::Write(to[Below(std::size(to))]) + said;
        if (Percent(80)) return Write(line, AnyFrame(kBytes, call));
        if (Percent(50)) return Write(line, AnyFrame(0x80 | Below(16), call.left(Below(200))));
        Write(line, AnyFrame(kBytes, call).left(Below(int(call.size()))));
    }
    QByteArray AnyFrame(int kind, const QByteArray& content) {
        const quint64 size = Percent(99) ? quint64(content.size()) : quint64(dice_.next()) << Below(33);
        return Frame(Percent(98) ? kind : kind & 0x7F, size, content);
    }
    // With a mask that changes nothing.
    static QByteArray Frame(int kind, quint64 size, const QByteArray& content) {
        QByteArray head(size > 0xFFFF ? 10 : size > 125 ? 4 : 2, char(kind));
        head[1] = char(0x80 | (size > 0xFFFF ? 127 : size > 125 ? 126 : size));
        if (size > 0xFFFF) qToBigEndian(size, head.data() + 2);
        if (size > 125 && size <= 0xFFFF) qToBigEndian(quint16(size), head.data() + 2);
        return head + QByteArray(4, 0) + content;
    }
    static QByteArray Request(const QByteArray& place, const QByteArray& token,
                              const QByteArray& upgrade = "websocket") {
        return "GET /v1/" + place + " HTTP/1.1\r\nHost: here\r\nUpgrade: " + upgrade +
               "\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13\r\nAuthorization: Bearer " + token +
               "\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n";
    }

    // All that any message may hold: each takes what it knows.
    QByteArray Wish(bool isChat) {
        static const QStringList kRooms = {"create", "join",  "join", "play", "set",
                                           "set",    "leave", "kick", "list"};
        static const QStringList kChat = {"enter", "leave", "say", "friends"};
        const QStringList& all = isChat ? kChat : kRooms;
        const QString what = all[Below(int(all.size()))];
        QJsonObject wish = {{"protocol", RoomMessages::kProtocol},
                            {"room", Name()},
                            {"most", Below(20)},
                            {"listed", QJsonObject{{"Scn", Any()}}},
                            {"inside", QJsonObject{{"Code", Any()}}},
                            {"device", Below(3)},
                            {"byItself", Percent(30)},
                            {"question", Below(10)},
                            {"battle", Below(4)},
                            {"heard", Below(50)},
                            {"game", QJsonObject{{"battle", Below(4)}, {"heard", Any()}}},
                            {"stay", Percent(50)},
                            {"me", QJsonObject{{"Ready", Any()}}},
                            {"open", Percent(90)},
                            {"keep", Below(5)},
                            {"member", Below(8)},
                            {"channel", Percent(50) ? "English" : Name()},
                            {"text", "hello"},
                            {"names", QJsonArray{Name(), Any()}}};
        if (what == "set") wish["room"] = QJsonObject{{Percent(40) ? "Scene" : "Scn", Any()}};
        if (Percent(40)) wish[wish.keys()[Below(int(wish.size()))]] = Any();
        const QByteArray text = QJsonDocument(QJsonObject{{what, wish}}).toJson(QJsonDocument::Compact);
        return Percent(97) ? text : text.left(Below(int(text.size())));
    }
    QString Name() { return QString("Rude%1").arg(Below(5)); }
    QJsonValue Any() {
        static const QJsonArray kOdd = {QJsonValue(), true,         -1,           0.5, 1e308,
                                        -0x1p63,      9.2e18,       4294967296.0, "",  QString(5000, 'x'),
                                        QJsonArray(), QJsonObject()};
        return Percent(20) ? QJsonArray{Any(), Any()} : kOdd[Below(int(kOdd.size()))];
    }

    const quint16 port_;
    Random dice_;
    std::vector<QByteArray> tokens_;
    std::array<Line, 40> lines_;
};
