/*
 * Keeps one socket line to a service and turns what comes in into calls at a fixed point of the
 * frame. The socket's callbacks only put entries into a queue, and OnFrame hands them on in the
 * order of their arrival. Each connection gets a queue of its own, which separates a new line from
 * what an old one still delivers.
 */
#include "realtime/service_line.h"

#include "base/log.h"
#include "core/settings/player_settings.h"
#include "online/client/online_settings.h"
#include "online/client/server.h"
#include "online/records/routes.h"

#include <QUrl>

std::vector<QString> ServiceLine::Regions() {
    std::vector<QString> names;
    for (const OnlineSettings::Region& region : OnlineSettings::Instance().regions)
        names.push_back(region.name);
    return names;
}

QString ServiceLine::PreferredRegion() {
    const std::vector<QString> offered = Regions();
    const QString& own = PlayerSettings::Instance().DefaultServerRegion;
    const bool isOffered = std::find(offered.begin(), offered.end(), own) != offered.end();
    // The player's own choice also stands when no regions are known at all; front() would fail on
    // an empty list.
    return isOffered || offered.empty() ? own : offered.front();
}

// "https://host/way" becomes "wss://host/way/v1/rooms?version=8.5.0".
static QString AddressOf(const QString& region, const QString& place) {
    for (const OnlineSettings::Region& one : OnlineSettings::Instance().regions) {
        if (one.name != region) continue;
        const QString service = one.service.isEmpty() ? OnlineSettings::Instance().service : one.service;
        if (!service.startsWith("http")) return {};
        return "ws" + Routes::Join(service.mid(4), "v1/" + place) + "?version=" + ServiceLine::kVersion;
    }
    return {};
}

bool ServiceLine::Connect(const QString& region) {
    // An existing line is kept whatever region is asked for; to change it, call Disconnect first.
    if (socket_) return true;
    const QString address = AddressOf(region, place_);
    if (address.isEmpty() || !Server::IsUserAuthenticated()) return false;
    region_ = region;
    heard_ = std::make_shared<std::deque<Heard>>();  // what a former line still says goes nowhere
    const auto hear = [heard = heard_](Heard::Kind kind) {
        return [heard, kind](const auto&... content) { heard->push_back({kind, QByteArray(content...)}); };
    };
    const AccessToken& token = *Server::Instance->token();
    socket_ = Sockets::Open(address + more_, (token.Type + ' ' + token.Value).toUtf8(),
                            {.opened = hear(Heard::Opened),
                             .text = hear(Heard::Text),
                             .bytes = hear(Heard::Bytes),
                             .closed = [heard = heard_](const QString& cause) {
                                 heard->push_back({Heard::Closed, cause.toUtf8()});
                             }});
    return socket_ != nullptr;
}

void ServiceLine::Disconnect() {
    socket_.reset();
    heard_ = std::make_shared<std::deque<Heard>>();
    isOpen_ = false;
    Forget();
}

void ServiceLine::SayBytes(const QByteArray& bytes) {
    // Bytes said before the line has opened are dropped, not kept for later.
    if (isOpen_) socket_->SendBytes(bytes);
}

void ServiceLine::OnFrame() {
    const auto heard = heard_;  // a listener may disconnect
    // Disconnect replaces heard_, which ends the loop. If MayHear refuses, the rest waits for a
    // later frame.
    while (heard == heard_ && !heard->empty() && MayHear()) {
        const Heard one = std::move(heard->front());
        heard->pop_front();
        switch (one.kind) {
            case Heard::Opened:
                isOpen_ = true;
                onConnected();
                break;
            case Heard::Text:
                Hear(LineMessage(one.content));
                break;
            case Heard::Bytes:
                HearBytes(one.content);
                break;
            case Heard::Closed:
                Log::Warning("The line to the " + place_ + " has ended: " + QString::fromUtf8(one.content));
                // Comes before the listeners are told, so that one of them can connect again at
                // once: Connect does nothing while a socket is left.
                Disconnect();
                onDisconnected(one.content == Sockets::kHungUp ? LineEnd::HungUp : LineEnd::Lost);
                break;
        }
    }
}
