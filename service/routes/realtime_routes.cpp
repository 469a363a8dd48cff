// The way to rooms and chat. A client that may come in goes on by WebSocket (realtime/web_sockets.h).
#include "service/routes/call.h"

#include <QUrlQuery>

namespace {

// Opens no connection itself. It leaves in the call who may come in and where, and the status 101
// tells that the protocol changes.
WebReply Admit(Call& call, Admission::Place place) {
    const bool isWebSocket =
        call.request.headers.value("Upgrade").compare("websocket", Qt::CaseInsensitive) == 0;
    if (!isWebSocket) throw Problem{400, "invalid_request"};
    // Both texts come from the client, so they are cut to 20 characters before they are passed on.
    const auto item = [query = QUrlQuery(call.query)](const char* name) {
        return query.queryItemValue(name).left(20);
    };
    call.admission = {.account = call.caller.id,
                      .place = place,
                      .name = call.caller.name,
                      .version = item("version"),
                      .calls = item("calls"),
                      .token = call.token};
    return {.status = 101};
}

WebReply EnterRooms(Call& call) {
    return Admit(call, Admission::Rooms);
}
WebReply EnterChat(Call& call) {
    return Admit(call, Admission::Chat);
}

// Neither names its rights, so both need a signed-in caller. Admit relies on that for the account,
// name and token.
constexpr Route kRealtimeRoutes[] = {
    {"GET", "/rooms", EnterRooms},
    {"GET", "/chat", EnterChat},
};

}  // namespace

std::span<const Route> RealtimeRoutes() {
    return kRealtimeRoutes;
}
