/*
 * Turns a refused request into one line of the log and one message on the screen.
 * HandleErrorResponse reads the body as problem details where it can, logs the status with the
 * best title it finds, and lets MessageFor choose the player's text by status and title. The texts
 * pass through Localize, so the service may send either a key of the translations or a plain
 * sentence.
 */
#include "online/client/server_error_handler.h"

#include "base/log.h"
#include "host/controls/markup.h"
#include "i18n/translate.h"
#include "online/records/json.h"
#include "ports/dialogs.h"

namespace {

// The first rule that applies: a proxy's trouble says more than what the service behind it may have answered.
QString MessageFor(int status, const std::optional<ServerDTOs::ProblemDetails>& problem) {
    using ServerErrorHandler::Localize;
    if (ServerErrorHandler::IsTransientGateway(status)) return Localize("error-server 500");
    if (status == 429) return Localize("error-server 429");
    // A title from the service goes before the general texts for 403 and 401, which only help when
    // it gave none.
    if (problem && !problem->title.trimmed().isEmpty()) return Localize(problem->title);
    if (status == 403) return Localize("error-server 403");
    if (status == 401) return Localize("error-server 401");
    const QString text = problem && !problem->title.isEmpty() ? problem->title : "error-unexpected";
    // The number gives the player something to report: status 500 without a title reads "[500] - "
    // and then the text for "error-unexpected".
    return '[' + QString::number(status) + "] - " + Localize(text);
}

}  // namespace

void ServerErrorHandler::HandleErrorResponse(const WebReply* reply, const QByteArray& method,
                                             const QString& path) {
    if (!reply) {
        Log::Error("[ServerError] There is no reply.");
        return Dialogs::ShowMessage(Localize("error-unexpected"), 2);
    }
    std::optional<ServerDTOs::ProblemDetails> problem;
    // A proxy often answers with a web page. The first character tells that apart, and the parser
    // isn't troubled with it.
    if (LooksLikeJson(QString::fromUtf8(reply->body))) problem = TryParseProblemDetails(reply->body);
    const QString reason = reply->reason.isEmpty() ? "Server error" : QString::fromUtf8(reply->reason);
    // The log takes the problem's title, else the reason of the status line, else "Server error".
    const QString title = problem && !problem->title.isEmpty() ? problem->title : reason;
    // Behind the question mark may stand a password.
    Log::Error(QString("[ServerError] %1 %2 @ [%3] %4 ")
                   .arg(QString::number(reply->status), title,
                        method.isEmpty() ? "?" : QString::fromLatin1(method),
                        path.isEmpty() ? "<unknown>" : path.section('?', 0, 0)));
    Dialogs::ShowMessage(MessageFor(reply->status, problem), 2);
}

QString ServerErrorHandler::Localize(const QString& key) {
    const QString text = Translate(key);
    // An unknown key may be a sentence from the service, so its characters are escaped and can't
    // act as markup. Translations come from the game's own tables and keep theirs.
    return text.isEmpty() || text == key ? Markup::Escape(key) : text;
}

bool ServerErrorHandler::LooksLikeJson(const QString& text) {
    // Leading blanks don't matter, and an empty body gives an empty beginning, which matches
    // neither bracket.
    const QString begin = text.trimmed().left(1);
    return begin == "{" || begin == "[";
}

std::optional<ServerDTOs::ProblemDetails> ServerErrorHandler::TryParseProblemDetails(const QByteArray& json) {
    ServerDTOs::ProblemDetails problem;
    if (!FromJson(json, problem)) return {};
    return problem;
}

bool ServerErrorHandler::IsTransientGateway(int status) {
    // Takes 502, 503 and 504. A 500 isn't among them, so the title that came with it is still
    // shown.
    return status >= 502 && status <= 504;
}
