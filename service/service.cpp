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

struct Found {
    const Route* route = nullptr;
    QString argument;
};

Found FindRoute(const QByteArray& method, const QString& path) {
    bool isKnown = false;
    for (const auto routes : {SessionRoutes(), UserRoutes(), AccountRoutes(), RealtimeRoutes()}) {
        for (const Route& route : routes) {
            const auto argument = Match(path, route.path);
            if (argument && method == route.method) return {&route, *argument};
            isKnown |= argument.has_value();
        }
    }
    throw isKnown ? Problem{405, "invalid_request"} : Problem{404, "invalid_request"};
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

// Who has done or tried what, and from where. Paths that somebody without a login asks for may hold secrets.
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

// An account has one game read at a time.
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
WebReply AdmitBody(const Route& route, const Call& call) {
    if (route.rights == Route::Anybody) throw Problem{413, "game_data_too_large"};
    WebReply reply{.status = 100};
    reply.headers.set("X-Account", call.caller.id.toByteArray());
    reply.headers.set("X-Most", QByteArray::number(call.mostBody));
    return reply;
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
    const QString path = request.path.section('?', 0, 0);
    const auto isAsked = [&](const Route& route) {
        return route.kind != Route::Quick && request.method == route.method &&
               Match(path, Routes::Api(route.path));
    };
    const auto sessions = SessionRoutes(), users = UserRoutes();
    if (IsAnnouncement(request)) return false;
    return std::any_of(sessions.begin(), sessions.end(), isAsked) ||
           std::any_of(users.begin(), users.end(), isAsked);
}

WebReply Service::Answer(const WebRequest& request, const QString& address) {
    const QString path = request.path.section('?', 0, 0);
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

WebReply Service::AnswerOnce(const WebRequest& request, const QString& path, const QString& address) {
    if (path == Routes::Health) return {.status = 200, .body = "OK"};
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
    const Found found = FindRoute(request.method, path.mid(int(sizeof Routes::ApiPrefix) - 1));
    Call call{.service = *this,
              .store = store(),
              .request = request,
              .address = address,
              .argument = found.argument,
              .query = request.path.section('?', 1),
              .mostBody = found.route->mostBody()};
    return AnswerAndNote(*found.route, call);
}
