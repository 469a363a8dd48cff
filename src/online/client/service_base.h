// What all parts that ask the service have in common.
#pragma once

#include "base/log.h"
#include "online/client/later.h"
#include "online/client/web.h"
#include "online/records/json.h"

void ShowText(const QString& key, const QString& addition = {});  // for two seconds; the addition isn't a key

// Why a call isn't even sent. The first reason that holds is written into the log, "[Login] Invalid
// username.", and told to the player when it has a text.
struct Reason {
    bool holds;
    const char* line;
    const char* text = "";
    Log::Level level = Log::Level::Error;
};
bool IsRefused(const char* call, std::initializer_list<Reason> reasons);

class ServiceBase {
  public:
    explicit ServiceBase(const WebHeaders& headers) : headers_(headers) {}

  protected:
    // Throws a WebFailure when there is no reply. The path is that of a route below "/v1".
    Later<WebReply> Send(QByteArray method, QString route, QByteArray json = {}, QByteArray accept = {});
    // The same; a refusal has been told to the player when it returns.
    Later<WebReply> Ask(QByteArray method, QString route, QByteArray json = {}, QByteArray accept = {});

    static void TellRefusal(const WebReply& reply, const QByteArray& method, const QString& route);
    static QString StatusText(const WebReply& reply);  // "200 OK"
    static QString Outcome(const WebReply& reply);     // "200 OK - body"

  private:
    const WebHeaders& headers_;
};

// To any path of the service.
Later<WebReply> SendRequest(WebRequest request);

[[noreturn]] void FailToRead(const WebReply& reply);

// What the reply holds.
template <typename R>
R ReadReply(const WebReply& reply) {
    R value{};
    if (!FromJson(reply.body, value)) FailToRead(reply);
    return value;
}
