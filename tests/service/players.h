// A service in memory's reach, players who talk to it, and a war of small nations that they play by hand.
#pragma once

#include "core/persistence/object_blob.h"
#include "online/records/json.h"
#include "online/records/routes.h"
#include "service/service.h"
#include "support/world.h"

#include <QCryptographicHash>
#include <QTemporaryDir>

#include <gtest/gtest.h>

struct Office {
    QTemporaryDir folder;
    Date now = Date(2026, 3, 1, 12);
    ServiceSettings settings{.folder = folder.path(),
                             .address = "http://127.0.0.1:1",
                             .loginsAMinute = 1000,
                             .registrationsAnHour = 1000,
                             .now = [this] { return now; }};
    std::unique_ptr<Service> service = std::make_unique<Service>(settings);
};

// Says what a reply is: "204", or "403 not_your_turn".
inline std::string Say(const WebReply& reply) {
    ServerDTOs::ProblemDetails problem;
    const std::string status = std::to_string(reply.status);
    if (reply.isSuccess() || !FromJson(reply.body, problem)) return status;
    return status + ' ' + problem.title.section('.', 2).toStdString();
}

class Guest {
  public:
    // Without a name nobody is logged in.
    explicit Guest(Office& office, const QString& name = {}) : office_(office), name(name) {
        if (name.isEmpty()) return;
        const QString email = name + "@example.org";
        EXPECT_EQ(Say(Post(Routes::Auth::Register, ServerDTOs::RegisterRequest{name, password, email, "EN"})),
                  "201");
        Login();
    }

    WebReply Ask(const char* method, const QString& route, const QByteArray& body = {}) const {
        WebRequest request{.method = method, .path = Routes::Api(route), .body = body};
        if (!token.isEmpty()) request.headers.set("authorization", "Bearer " + token.toLatin1());
        return office_.service->Answer(request, "127.0.0.1");
    }
    template <typename Record>
    WebReply Post(const QString& route, const Record& record) const {
        return Ask("POST", route, ToJson(record));
    }
    WebReply Login() {
        const WebReply reply = Post(Routes::Auth::Login, ServerDTOs::LoginRequest{name, password});
        ServerDTOs::LoginResponse login;
        if (reply.isSuccess() && FromJson(reply.body, login)) {
            token = login.accessToken;
            id = login.userId;
        }
        return reply;
    }
    ServerDTOs::UserProfileResponse Profile() const {
        ServerDTOs::UserProfileResponse profile;
        FromJson(Ask("GET", Routes::Format(Routes::Users::Profile, name)).body, profile);
        return profile;
    }

    // Games
    WebReply Host(const QByteArray& game, const QString& sessionPassword = "") const;
    std::string Join(const QUuid& session, int seat, const QString& sessionPassword = "") const {
        return Say(Post(Routes::Games::Join, ServerDTOs::JoinGameRequest{session, seat, sessionPassword}));
    }
    std::string Leave(const QUuid& session, int seat = -1) const {
        return Say(Post(Routes::Games::Leave, ServerDTOs::LeaveGameRequest{session, seat}));
    }
    std::string Forfeit(const QUuid& session) const {
        return Say(Post(Routes::Games::Forfeit, ServerDTOs::ForfeitRequest{session}));
    }
    WebReply Download(const QUuid& session) const {
        return Ask("GET", Routes::Format(Routes::Games::Turns::Start, session));
    }
    std::string Upload(const QUuid& session, const QByteArray& game) const;
    ServerDTOs::GameSessionDetails See(const QUuid& session) const {
        ServerDTOs::GameSessionDetails details;
        EXPECT_TRUE(FromJson(Ask("GET", Routes::Format(Routes::Games::Details, session)).body, details));
        return details;
    }

  private:
    Office& office_;

  public:
    QString name;
    QString password = "secret-12";
    QString token;
    QUuid id;
};

inline QString HashOf(const QByteArray& bytes) {
    return QString::fromLatin1(QCryptographicHash::hash(bytes, QCryptographicHash::Sha256).toBase64());
}
inline std::shared_ptr<GameData> Open(const QByteArray& game) {
    return Utils::ConvertByteArrayToObject(game).to<std::shared_ptr<GameData>>();
}

// A war that the first nation opens. A nation with "*" is the computer's.
inline QByteArray MakeWar(const QStringList& nations) {
    World world(3, 3);
    for (const QString& name : nations) {
        world.nation(qPrintable(QString(name).remove('*')));
        world.game.listOfPlayers.back()->IsComputer = name.endsWith('*');
    }
    world.game.listOfPlayers.front()->IsPlayingFirst = world.game.listOfPlayers.front()->IsPlaying = true;
    world.map().turnCount = 1;
    world.game.isPBEM = true;
    return Utils::ConvertObjectToByteArray(Boxed::borrow(world.game));
}

// What a player's device makes of it: his turn, and those of the computers around.
inline QByteArray PlayTurn(const QByteArray& game) {
    const auto played = Open(game);
    auto& players = played->listOfPlayers;
    size_t at = 0;
    while (!players[at]->IsPlaying) at++;
    const auto pass = [&] {
        players[at]->IsPlaying = false;
        at = (at + 1) % players.size();
        players[at]->IsPlaying = true;
        played->map->turnCount += players[at]->IsPlayingFirst;
    };
    while (players[at]->IsComputer) pass();
    do pass();
    while (players[at]->IsComputer);
    played->map->timePlayed += 1000;
    return Utils::ConvertObjectToByteArray(played);
}

inline WebReply Guest::Host(const QByteArray& game, const QString& sessionPassword) const {
    ServerDTOs::HostGameRequest request{.name = "Winter War",
                                        .description = "",
                                        .password = sessionPassword,
                                        .settings = "{}",
                                        .data = game,
                                        .dataHash = HashOf(game)};
    const auto war = Open(game);
    for (const auto& player : war->listOfPlayers) {
        request.playerSlots.push_back({.index = int32_t(request.playerSlots.size()),
                                       .nation = player->Country.text(),
                                       .playerName = player->Name.text(),
                                       .isPlayingFirst = player->IsPlayingFirst,
                                       .isAIcontrolled = player->IsComputer});
    }
    return Post(Routes::Games::Host, request);
}

inline std::string Guest::Upload(const QUuid& session, const QByteArray& game) const {
    const int turn = Open(game)->map->turnCount;
    return Say(Post(Routes::Format(Routes::Games::Turns::End, session),
                    ServerDTOs::EndTurnRequest{session, game, HashOf(game), turn}));
}

inline QUuid IdIn(const WebReply& reply) {
    QUuid id;
    EXPECT_TRUE(FromJson(reply.body, id)) << reply.body.toStdString();
    return id;
}
