#include "service/service.h"

#include "base/log.h"
#include "online/records/routes.h"
#include "service/realtime/chat.h"
#include "service/routes/call.h"
#include "service/store/passwords.h"

#include <QScopeGuard>
#include <QUrl>

Service::Service(const ServiceSettings& settings, GameReader readGame)
    : settings(settings), readGame(std::move(readGame)), letters(this->settings) {}

Store& Service::store() {
    if (!store_) store_ = std::make_unique<Store>(settings);
    return *store_;
}

WebReply ReplyOf(const Problem& problem, const QString& path) {
    const ServerDTOs::ProblemDetails details{.type = "about:blank",
                                             .title = QString("server.problems.") + problem.name,
                                             .status = problem.status,
                                             .detail = "",
                                             .instance = path};
    WebReply reply = JsonReply(details, problem.status);
    reply.headers.set("Content-Type", "application/problem+json");
    return reply;
}

namespace {

// What stands in the route's placeholder; none when the path is another one.
std::optional<QString> Match(const QString& path, const QString& route) {
    const qsizetype placeholder = route.indexOf('{');
    if (placeholder < 0) return path == route ? std::optional(QString("")) : std::nullopt;
    const QString argument = path.mid(placeholder);
    if (!path.startsWith(route.left(placeholder)) || argument.isEmpty() || argument.contains('/')) return {};
    return QUrl::fromPercentEncoding(argument.toLatin1());
}

QString PathOf(const WebRequest& request) {
    return request.path.section('?', 0, 0);
}

struct Found {
    const Route* route = nullptr;  // none for another path, or another method
    QString argument;
    bool isPathKnown = false;
};

Found FindRoute(const WebRequest& request) {
    Found found;
    const QString path = PathOf(request), below = path.mid(int(sizeof Routes::ApiPrefix) - 1);
    if (!path.startsWith(Routes::ApiPrefix)) return found;
    for (const auto routes : {SessionRoutes(), UserRoutes(), AccountRoutes(), RealtimeRoutes()}) {
        for (const Route& route : routes) {
            const auto argument = Match(below, route.path);
            if (argument && request.method == route.method) return {&route, *argument, true};
            found.isPathKnown |= argument.has_value();
        }
    }
    return found;
}

void Authorize(Call& call) {
    constexpr char kScheme[] = "Bearer ";
    const QByteArray header = call.request.headers.value("Authorization");
    if (!header.startsWith(kScheme)) throw Problem{401, "signin_required"};
    call.token = Digest(QString::fromLatin1(header.mid(sizeof kScheme - 1).trimmed()));
    const std::optional<TokenHolder> caller = call.store.FindToken(call.token);
    if (!caller) throw Problem{401, "invalid_token"};
    if (caller->until <= call.now()) throw Problem{401, "token_expired"};
    if (caller->isBanned) throw Problem{403, "user_banned"};
    call.caller = *caller;
}

// Writes into the log who has done or tried what, and from where. Without a login the path isn't written: it
// may hold a secret.
void WriteDown(const Route& route, const Call& call, const QString& result) {
    constexpr int kMostLines = 300, kMinute = 60;
    const bool isNews =
        result != "200" || (call.request.method != "GET" && qstrcmp(route.path, Routes::Games::Fetch) != 0);
    if (!isNews || result == "100" || !call.CountHere("log", kMostLines, kMinute)) return;
    const QString path =
        route.rights == Route::Anybody ? Routes::Api(route.path) : call.request.path.section('?', 0, 0);
    const QString who = call.caller.name.isEmpty() ? "Somebody" : call.caller.name;
    Log::Info(QString("%1 from %2: %3 %4: %5")
                  .arg(who, call.address, QString::fromLatin1(call.request.method), path, result));
}

// Answers a call for which a game is read, unless another such call of the same account is still running.
WebReply AnswerOne(WebReply (*answer)(Call&), Call& call) {
    OneEach& senders = *call.settings().senders;
    const QUuid& sender = call.caller.id;
    if (!senders.Begin(sender)) throw Problem{429, "too_many_requests"};
    const auto end = qScopeGuard([&] { senders.End(sender); });
    return answer(call);
}

// A large body is about to come (front/web_front.h).
bool IsAnnouncement(const WebRequest& request) {
    return !request.headers.value("Expect").isEmpty();
}
WebReply AdmitBody(const Route& route, Call& call) {
    if (route.rights == Route::Anybody) throw Problem{413, "game_data_too_large"};
    call.admission = {.account = call.caller.id, .mostBody = call.mostBody};
    return {.status = 100};
}

WebReply AnswerAndNote(const Route& route, Call& call) {
    QString result = "500";
    const auto note = qScopeGuard([&] { WriteDown(route, call, result); });
    try {
        if (route.rights == Route::SignedIn) Authorize(call);
        WebReply reply = IsAnnouncement(call.request) ? AdmitBody(route, call)
                         : route.kind == Route::Quick ? route.answer(call)
                                                      : AnswerOne(route.answer, call);
        result = QString::number(reply.status);
        return reply;
    } catch (const StoreError&) {
        result = "the database failed";
        throw;
    } catch (const Problem& problem) {
        result = QString("%1 %2").arg(problem.status).arg(problem.name);
        throw;
    }
}

}  // namespace

bool Service::ReadsGame(const WebRequest& request) {
    const Route* const route = FindRoute(request).route;
    return route && route->kind != Route::Quick && !IsAnnouncement(request);
}

FrontReply Service::Answer(const WebRequest& request, const QString& address) {
    const QString path = PathOf(request);
    const int writes = store_ ? store_->writes() : 0;
    for (bool isRepeated = false;; isRepeated = true) {
        try {
            return AnswerOnce(request, path, address);
        } catch (const Problem& problem) {
            return ReplyOf(problem, path);
        } catch (const StoreError& error) {
            // The database may have been started anew since the last request.
            const bool mayRepeat = !isRepeated && store_ && store_->writes() == writes;
            store_.reset();
            Log::Error("The database failed: " + QString::fromUtf8(error.what()));
            if (mayRepeat) continue;
        } catch (const std::exception& error) {
            Log::Error(QString("A request failed: ") + error.what());
        }
        return ReplyOf({500, "internal_server_error"}, path);
    }
}

FrontReply Service::AnswerOnce(const WebRequest& request, const QString& path, const QString& address) {
    if (path == Routes::Health) return WebReply{.status = 200, .body = "OK"};
    if (path == "/chat-bans.json") {
        WebReply reply{.status = 200, .body = ChatBans(settings.folder).Read()};
        reply.headers.set("Content-Type", "application/json");
        return reply;
    }
    const QString version = path.section('/', 1, 1);
    if (version != Routes::Version) {
        const bool isOther = version.startsWith('v') && version.mid(1).toInt() > 0;
        throw isOther ? Problem{426, "unsupported_api_version"} : Problem{404, "invalid_request"};
    }
    const Found found = FindRoute(request);
    if (!found.route) throw Problem{found.isPathKnown ? 405 : 404, "invalid_request"};
    Call call{.service = *this,
              .store = store(),
              .request = request,
              .address = address,
              .argument = found.argument,
              .query = request.path.section('?', 1),
              .mostBody = found.route->mostBody()};
    WebReply reply = AnswerAndNote(*found.route, call);
    return {std::move(reply), std::move(call.admission)};
}
