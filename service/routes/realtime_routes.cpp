// The way to rooms and chat: who may come in goes on by WebSocket (realtime/web_sockets.h).
#include "service/routes/call.h"

#include <QUrlQuery>

namespace {

WebReply Admit(Call& call, const char* place) {
    const bool isWebSocket =
        call.request.headers.value("Upgrade").compare("websocket", Qt::CaseInsensitive) == 0;
    if (!isWebSocket) throw Problem{400, "invalid_request"};
    WebReply reply{.status = 101};
    reply.headers.set("X-Place", place);
    reply.headers.set("X-Account", call.caller.id.toByteArray());
    reply.headers.set("X-Token", call.token.toLatin1());
    reply.headers.set("X-Name", call.caller.name.toUtf8());
    reply.headers.set("X-Version", QUrlQuery(call.query).queryItemValue("version").left(20).toUtf8());
    return reply;
}

WebReply EnterRooms(Call& call) {
    return Admit(call, "rooms");
}
WebReply EnterChat(Call& call) {
    return Admit(call, "chat");
}

constexpr Route kRealtimeRoutes[] = {
    {"GET", "/rooms", EnterRooms},
    {"GET", "/chat", EnterChat},
};

}  // namespace

std::span<const Route> RealtimeRoutes() {
    return kRealtimeRoutes;
}
