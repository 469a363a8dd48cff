// The map's lists of events and notifications, and what the scenario tells.
#include "base/deflate.h"
#include "battle/events/unread_messages.h"
#include "battle/selection.h"
#include "battle/turn/map_refresh.h"
#include "battle/victory.h"
#include "calls/masters_events.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "realtime/calls/places.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/senders.h"

#include <QDataStream>

namespace {

constexpr qsizetype kMostTold = 16 << 20, kLargestNews = 64 << 20;

OfBattle<QByteArray> told;  // the parts that have come of the message on what events have done

void HearAll(const QByteArray& news, int32_t question) {
    const auto unpacked = news.isEmpty() ? QByteArray() : Inflate(news, kLargestNews);
    if (!unpacked) throw StoredDataError("news that can't be unpacked");
    const Unsettled unsettled;  // whether the war has ended is asked once all of it has happened
    QDataStream calls(*unpacked);
    while (!calls.atEnd() && calls.status() == QDataStream::Ok) {
        QByteArray kind, content;
        calls >> kind >> content;
        if (kind != Calls::EventsRun::kName)
            MultiplayerManager::Apply(kind, content, {.isMaster = true}, true);
    }
    Peers::MastersEvents::now().HearAnswer(question);
    if (!Turn::now().currPlayer) return;
    // Towns may have new owners, with all the land around them.
    if (!news.isEmpty()) DoMapFogOfWar(Opening::Resumed);
    // A unit of this player that has taken a town has waited for this news, and may go on.
    if (UnitGO* const unitGO = FindUnitToCommand(); unitGO && !unitGO->isMoving) SelectUnit(*unitGO, false);
    RecountCapturedMajorVPs();
    CheckIfEndOfScenario();
}

const ReceivedCall<Calls::EventsRun> kRun([](Calls::EventsRun& part) {
    if (part.before == 0) told->clear();  // a former master may have gone in the middle of his message
    if (part.before != told->size() || part.before + std::ssize(part.calls) > kMostTold)
        throw StoredDataError("a part of news that doesn't fit");
    told->append(reinterpret_cast<const char*>(part.calls.data()), std::ssize(part.calls));
    if (part.areOver) HearAll(std::exchange(*told, {}), part.question);
});
const ReceivedCall<Calls::AskForEvents> kAskForEvents([](Calls::AskForEvents& call) {
    Peers::MastersEvents::now().HearQuestion(call.question);
});

}  // namespace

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
