// A service within reach, and players who talk to it.
#pragma once

#include "base/files.h"
#include "online/records/json.h"
#include "online/records/routes.h"
#include "service/service.h"
#include "support/application.h"
#include "support/patience.h"
#include "support/wars.h"

#include <QTemporaryDir>
#include <QThreadPool>

#include <gtest/gtest.h>

// Runs the service inside the test's own process, without a network. The order of the members
// matters: settings needs the folder, and service needs the settings. The clock reads now through
// this at each call, so a test moves time by assigning to now.
struct Office {
    const bool hasApplication = (NeedApplication(), true);  // before the service
    QTemporaryDir folder;
    Date now = Date(2026, 3, 1, 12);
    ServiceSettings settings{.folder = folder.path(),
                             .address = "http://127.0.0.1:1",
                             .loginsAMinute = 1000,
                             .registrationsAnHour = 1000,
                             .now = [this] { return now; }};
    std::unique_ptr<Service> service = std::make_unique<Service>(settings);

    // From now on mails are sent. The service starts anew, with the present settings.
    void SendMails() {
        // tee -a appends each mail that it gets on its input to one file in the folder.
        settings.mailCommand = "tee -a " + folder.filePath("mails");
        // The new service is made before the old one is destroyed, so for a moment both use the
        // folder. Guests hold the Office and not the service, so they can go on asking.
        service = std::make_unique<Service>(settings);
    }
    QByteArray ReadMails() const {
        // Mails are sent from the global thread pool. Reading before it is done could miss the
        // last ones.
        EXPECT_TRUE(QThreadPool::globalInstance()->waitForDone(kPatience));
        return Files::Read(folder.filePath("mails"));
    }
};

// Says what a reply is: "204", or "403 not_your_turn".
inline std::string Say(const WebReply& reply) {
    ServerDTOs::ProblemDetails problem;
    const std::string status = std::to_string(reply.status);
    if (reply.isSuccess() || !FromJson(reply.body, problem)) return status;
    return status + ' ' + problem.title.section('.', 2).toStdString();
}

// A player who hands his requests straight to the service's Answer. He keeps a reference to the
// Office, which therefore has to outlive him. Most calls return what Say makes of the reply, so a
// test can compare them with a short text.
class Guest {
  public:
    // Without a name the guest isn't logged in.
    explicit Guest(Office& office, const QString& name = {}) : office_(office), name(name) {
        if (name.isEmpty()) return;
        const QString email = name + "@example.org";
        // Registering comes first, as Login needs the account. Only Login sets the token and the
        // id.
        EXPECT_EQ(Say(Post(Routes::Auth::Register, ServerDTOs::RegisterRequest{name, password, email, "EN"})),
                  "201");
        Login();
    }

    WebReply Ask(const char* method, const QString& route, const QByteArray& body = {}) const {
        WebRequest request{.method = method, .path = Routes::Api(route), .body = body};
        if (!token.isEmpty()) request.headers.set("authorization", "Bearer " + token.toLatin1());
        // home goes along as the place the request comes from; a test can change it to ask from
        // elsewhere.
        return office_.service->Answer(request, home);
    }
    template <typename Record>
    WebReply Post(const QString& route, const Record& record) const {
        return Ask("POST", route, ToJson(record));
    }
    // If the login fails, the old token and id stay as they were, and the reply tells the test
    // why.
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
        // The result isn't checked: if the reply can't be read, the profile comes back with its
        // default values. See, in contrast, reports a failure.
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
    QString home = "127.0.0.1";
    // Used for both registering and logging in. A test that changes it afterwards makes the next
    // Login send the new one.
    QString password = "secret-12";
    QString token;
    QUuid id;
};

// Returns the whole reply, from which IdIn can take the id of the new session.
inline WebReply Guest::Host(const QByteArray& game, const QString& sessionPassword) const {
    return Post(Routes::Games::Host, MakeHostRequest(game, sessionPassword));
}

inline std::string Guest::Upload(const QUuid& session, const QByteArray& game) const {
    // The game is opened just for its turn count, so it has to be one that Open can read. The hash
    // is taken from the same bytes that are sent, so the two agree.
    const int turn = Open(game)->map->turnCount;
    return Say(Post(Routes::Format(Routes::Games::Turns::End, session),
                    ServerDTOs::EndTurnRequest{session, game, HashOf(game), turn}));
}

// If the body holds no id, the test is marked as failed but goes on, with the null id unless
// parsing changed it.
inline QUuid IdIn(const WebReply& reply) {
    QUuid id;
    EXPECT_TRUE(FromJson(reply.body, id)) << reply.body.toStdString();
    return id;
}
