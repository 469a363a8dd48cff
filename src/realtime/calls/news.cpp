// The map's lists of events and notifications, and what the scenario tells.
#include "battle/events/unread_messages.h"
#include "battle/turn/map_refresh.h"
#include "battle/victory.h"
#include "calls/scope.h"
#include "core/players/turn.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "realtime/calls/places.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/senders.h"

#include <QDataStream>

static const ReceivedCall<Calls::EventsRun> kRun([](Calls::EventsRun& news) {
    const Unsettled unsettled;  // nobody looks for the end of the war before all of it has happened
    const QByteArray told(reinterpret_cast<const char*>(news.calls.data()), qsizetype(news.calls.size()));
    QDataStream calls(told);
    while (!calls.atEnd() && calls.status() == QDataStream::Ok) {
        QByteArray kind, content;
        calls >> kind >> content;
        if (kind != news.kName) MultiplayerManager::Apply(kind, content, {.isMaster = true});
    }
    if (!news.areOver) return;
    Peers::MastersEvents::now().awaited.clear();
    if (!Turn::now().currPlayer) return;
    // Towns may have new owners, with all the land around them.
    if (!news.calls.empty()) DoMapFogOfWar(Opening::Resumed);
    RecountCapturedMajorVPs();
    CheckIfEndOfScenario();
});
static const ReceivedCall<Calls::SyncNotifications> kNotifications([](Calls::SyncNotifications& call) {
    GameData::Instance().map->Notifications = std::move(call.notifications);
});
static const ReceivedCall<Calls::SyncEvents> kEvents([](Calls::SyncEvents& call) {
    GameData::Instance().map->Events = std::move(call.events);
});
static const ReceivedCall<Calls::ShowMessage> kMessage([](Calls::ShowMessage& call) {
    TellStory(call.text, call.reader);
});
static const ReceivedCall<Calls::CloseMessage> kClosed([](Calls::CloseMessage& call) {
    if (const Player* reader = GameData::Instance().TryFindPlayerByName(call.player))
        StrikeReader(*reader, call.text);
});
