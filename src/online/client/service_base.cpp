/*
 * Carries requests to the service and puts failures before the player. Ask goes through Send,
 * which completes route and headers, to SendRequest, which turns the callback of Web::Send into
 * something a coroutine can await. A reply with an error status is returned like any other, after
 * Ask has told the player; no reply at all throws WebFailure.
 */
#include "online/client/service_base.h"

#include "base/log.h"
#include "host/controls/markup.h"
#include "online/client/server_error_handler.h"
#include "online/records/routes.h"
#include "ports/dialogs.h"

void WebFailure::Tell() const {
    ShowText(QString::fromUtf8(what()));
}

void ShowText(const QString& key, const QString& addition) {
    // Only the addition is escaped, so characters in it can't act as markup.
    Dialogs::ShowMessage(ServerErrorHandler::Localize(key) + Markup::Escape(addition), 2);
}

// The first reason that holds wins, so callers list them by rank. All conditions are worked out
// before the call, even those after the winner. Line and text may be empty, which skips the log or
// the message, but not null, as their first character is read.
bool IsRefused(const char* call, std::initializer_list<Reason> reasons) {
    const auto reason =
        std::find_if(reasons.begin(), reasons.end(), [](const Reason& one) { return one.holds; });
    if (reason == reasons.end()) return false;
    if (*reason->line) Log::Write(reason->level, QString("[%1] %2").arg(call, reason->line));
    if (*reason->text) ShowText(reason->text);
    return true;
}

Later<WebReply> SendRequest(WebRequest request) {
    // Shared: a late reply still writes to it when nobody waits any more.
    const auto outcome = std::make_shared<Web::Outcome>();
    Answer answer;
    answer.start = [&](std::function<void()> done) {
        return Web::Send(request, [outcome, done = std::move(done)](const Web::Outcome& came) {
            *outcome = came;
            // Called after the outcome is stored, because the code after the wait reads it.
            done();
        });
    };
    co_await answer;
    if (!outcome->reply) throw WebFailure(outcome->failure);
    co_return std::move(*outcome->reply);
}

Later<WebReply> ServiceBase::Send(QByteArray method, QString route, QByteArray json, QByteArray accept) {
    WebRequest request{method, Routes::Api(route), headers_, json};
    // Null means no body; an empty array that isn't null still gets the content type.
    if (!json.isNull()) request.headers.set("Content-Type", "application/json; charset=utf-8");
    if (!accept.isNull()) request.headers.set("Accept", accept);
    Later<WebReply> reply = SendRequest(std::move(request));
    co_return co_await reply;
}

Later<WebReply> ServiceBase::Ask(QByteArray method, QString route, QByteArray json, QByteArray accept) {
    Later<WebReply> sent = Send(method, route, std::move(json), accept);
    WebReply reply = co_await sent;
    // The reply is returned all the same, so callers must still check its status, but needn't tell
    // the player again.
    if (!reply.isSuccess()) TellRefusal(reply, method, route);
    co_return reply;
}

void ServiceBase::TellRefusal(const WebReply& reply, const QByteArray& method, const QString& route) {
    ServerErrorHandler::HandleErrorResponse(&reply, method, Routes::Api(route));
}

QString ServiceBase::StatusText(const WebReply& reply) {
    return QString::number(reply.status) + ' ' + QString::fromLatin1(StatusName(reply.status));
}
QString ServiceBase::Outcome(const WebReply& reply) {
    const QString body = QString::fromUtf8(reply.body);
    return StatusText(reply) + (body.trimmed().isEmpty() ? QString() : " - " + body);
}

// Never returns normally. The log gets the size of the body, not its content.
void FailToRead(const WebReply& reply) {
    Log::Error("The service's reply can't be read (" + QString::number(reply.body.size()) + " bytes)");
    throw WebFailure("error-unexpected");
}
