// The map's lists of events and notifications.
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::SyncNotifications> kNotifications([](Calls::SyncNotifications& call) {
    GameData::Instance().map->Notifications = std::move(call.notifications);
});
static const ReceivedCall<Calls::SyncEvents> kEvents([](Calls::SyncEvents& call) {
    GameData::Instance().map->Events = std::move(call.events);
});
