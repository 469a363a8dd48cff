// The map's lists of events and notifications.
#include "battle/events/event_processing.h"
#include "battle/session.h"
#include "battle/turn/map_refresh.h"
#include "battle/victory.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "ports/dialogs.h"
#include "realtime/calls/places.h"

namespace {

// The master's events have shown theirs on his screen alone. An event that has left the list is done.
void ShowMessages(const Event& before, const Event* now) {
    if (!IsMeantFor(before, GameData::Instance().TryFindPlayerByCountry(before.MasterPlayer))) return;
    for (size_t i = 0; i < before.EventActions.size(); ++i) {
        const EventAction& action = *before.EventActions[i];
        const bool isDone = !now || (i < now->EventActions.size() && now->EventActions[i]->Processed);
        if (action.Type != ActionTypes::SHOW_MESSAGE || action.Processed || !isDone) continue;
        if (IsLeftOut(before, i)) continue;
        const Player* reader = GameData::Instance().TryFindPlayerByName(action.TargetPlayerName1);
        if (!reader || reader->IsLocalClientPlayer()) Dialogs::ShowEventMessageWindow(action.MessageText);
    }
}

}  // namespace

static const ReceivedCall<Calls::EventsRun> kRun([](Calls::EventsRun& call) {
    Session::now().awaitsEvents = !call.areOver;
    if (!call.areOver || !Session::now().currPlayer) return;
    DoMapFogOfWar(Opening::Resumed);  // towns may have new owners, with all the land around them
    RecountCapturedMajorVPs();
    CheckIfEndOfScenario();
});
static const ReceivedCall<Calls::SyncNotifications> kNotifications([](Calls::SyncNotifications& call) {
    GameData::Instance().map->Notifications = std::move(call.notifications);
});
static const ReceivedCall<Calls::SyncEvents> kEvents([](Calls::SyncEvents& call) {
    const auto before = std::exchange(GameData::Instance().map->Events, std::move(call.events));
    const auto& events = GameData::Instance().map->Events;
    for (const std::shared_ptr<Event>& event : before) {
        const auto now =
            std::find_if(events.begin(), events.end(), [&](auto& one) { return one->ID == event->ID; });
        ShowMessages(*event, now == events.end() ? nullptr : now->get());
    }
});
