// The client of the online service with answers that the test gives, at once or when it likes.
#pragma once

#include "core/settings/player_settings.h"
#include "host/device.h"
#include "host/scenes.h"
#include "online/client/server.h"
#include "online/records/json.h"
#include "online/records/utc.h"
#include "ports/dialogs.h"
#include "support/captions.h"
#include "support/host.h"

// Plays the online service for tests of the client, with no network behind it. A request that the
// client sends is copied into sent and its callback is kept in waiting_, until the test answers
// with Reply, Refuse or Lose. One callback is held at a time, so a further request takes the place
// of the one still waiting. Ask starts a call whose result fills in when its last request has been
// answered.
class OnlineTest : public HostTest {
  protected:
    OnlineTest() {
        Scenes::Program().Add<Server>();
        ports_.Install(Web::Send, [this](const WebRequest& request, Web::Answered answered) {
            sent.push_back(request);
            waiting_ = std::move(answered);
            return std::function<void()>([this] { abandoned++; });
        });
    }
    ~OnlineTest() override { Host::Reset(); }

    void LogIn(const QString& userName = "Mika") {
        PlayerSettings::Instance().Username = userName;
        Server::Instance->ApplyToken({.Value = "token", .ExpirationUtc = In(3600)});
    }
    static Date In(int seconds) { return UtcNow().addSeconds(seconds); }

    // Runs a call; the result is there once it has been answered.
    template <typename T>
    std::shared_ptr<std::optional<T>> Ask(Later<T> call) {
        auto result = std::make_shared<std::optional<T>>();
        Server::Instance->errands.Run([&] { return Store(std::move(call), result); });
        return result;
    }
    void Reply(int status, const QByteArray& body = {}, WebHeaders headers = {}) {
        ASSERT_TRUE(waiting_) << "nothing was asked";
        // The callback is moved out before it runs, because it may resume a call that sends its
        // next request at once and fills waiting_ again. Emptying it afterwards would lose that
        // request.
        std::exchange(waiting_, {})({WebReply{status, ReasonOf(status), std::move(headers), body}, {}});
    }
    void Lose() { std::exchange(waiting_, {})({{}, "error-cannot reach server"}); }
    // A refusal as the service words it.
    void Refuse(int status, const QString& problem) {
        Reply(status,
              ToJson(ServerDTOs::ProblemDetails{.title = "server.problems." + problem, .status = status}));
    }
    QString said() { return recorder_.take().filter("Dialogs::").join('\n'); }

    std::vector<WebRequest> sent;
    int abandoned = 0;

  private:
    // Call and result are taken by value so that they live in the coroutine's own frame while it
    // waits for the answer.
    template <typename T>
    static Later<void> Store(Later<T> call, std::shared_ptr<std::optional<T>> result) {
        *result = co_await call;
    }

    Web::Answered waiting_;
    PortInstallations ports_;
    PortRecorder recorder_;
};
