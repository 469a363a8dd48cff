// The way to the online service. Every request leaves through one port: the program installs the network,
// tests may answer by themselves, or let the service's own code do it.
#pragma once

#include "online/records/web_message.h"
#include "ports/port.h"

#include <stdexcept>

// Why there is no reply: no connection, or none in time.
class WebFailure : public std::runtime_error {
  public:
    explicit WebFailure(const QString& text) : std::runtime_error(text.toStdString()) {}
    void Tell() const;  // the player
};

namespace Web {

struct Outcome {
    std::optional<WebReply> reply;
    QString failure;  // without a reply: a text's key, or what the system says
};
using Answered = std::function<void(const Outcome&)>;

// Gives what abandons the request. The path is relative to the service's address.
inline Port<std::function<void()>(const WebRequest& request, Answered answered)> Send{
    "Web::Send", [](const WebRequest&, const Answered& answered) {
        answered({{}, "error-cannot reach server"});
        return std::function<void()>();
    }};

}  // namespace Web
