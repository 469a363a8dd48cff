#include "service/service.h"

#include "base/log.h"
#include "online/records/routes.h"
#include "service/realtime/chat.h"
#include "service/routes/call.h"
#include "service/store/passwords.h"

#include <QUrl>

Service::Service(const ServiceSettings& settings, GameReader readGame)
    : settings(settings), readGame(std::move(readGame)), letters(this->settings) {}

Store& Service::store() {
    if (!store_) store_ = std::make_unique<Store>(settings);
    return *store_;
}

namespace {

WebReply Refuse(const Problem& problem, const QString& path) {
    const ServerDTOs::ProblemDetails details{.type = "about:blank",
                                             .title = QString("server.problems.") + problem.name,
                                             .status = problem.status,
                                             .detail = "",
                                             .instance = path};
    WebReply reply = JsonReply(details, problem.status);
    reply.headers.set("Content-Type", "application/problem+json");
    return reply;
}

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

}  // namespace

WebReply Service::Answer(const WebRequest& request, const QString& address) {
    const QString path = request.path.section('?', 0, 0);
    try {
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
                  .query = request.path.section('?', 1)};
        if (found.route->rights == Route::SignedIn) Authorize(call);
        return found.route->answer(call);
    } catch (const Problem& problem) {
        return Refuse(problem, path);
    } catch (const StoreError& error) {
        store_.reset();
        Log::Error("The database failed: " + QString::fromUtf8(error.what()));
    } catch (const std::exception& error) {
        Log::Error(QString("A request failed: ") + error.what());
    }
    return Refuse({500, "internal_server_error"}, path);
}
