// Turns a refusal of the service into a line of the log and a message for the player.
#pragma once

#include "online/records/account_records.h"
#include "online/records/web_message.h"

namespace ServerErrorHandler {

void HandleErrorResponse(const WebReply* reply, const QByteArray& method, const QString& path);
QString Localize(const QString& key);  // a key that no table knows comes back, as plain text
bool LooksLikeJson(const QString& text);
std::optional<ServerDTOs::ProblemDetails> TryParseProblemDetails(const QByteArray& json);
bool IsTransientGateway(int status);

}  // namespace ServerErrorHandler
