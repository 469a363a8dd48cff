#include "battle/events/event_processing.h"

#include "base/random.h"
#include "battle/events/event_actions.h"
#include "battle/turn/deed.h"
#include "battle/turn/partisans.h"
#include "calls/agreement.h"
#include "calls/masters_events.h"
#include "calls/scope.h"
#include "calls/shared_dice.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "ports/peers.h"

namespace {

bool HasAuthority() {
    return Peers::MastersEvents::now().areRunHere();
}

bool IsDue(const Event& event) {
    const Map& map = *GameData::Instance().map;
    if (event.HistoricalFocusOnly && !Rules::now().historicalFocus) return false;
    if (event.CheckType == CheckTypes::TURN_COUNT) return map.turnCount >= event.CheckTurnCount;
    return event.CheckType != CheckTypes::DATE || map.Date >= event.CheckDate;
}

// A chance of n is n + 1 in 101.
bool IsLucky(const Event& event) {
    if (event.Chance == 0 || event.Chance == 100) return event.Chance != 0;
    const int drawn = Random::rules().range(0, 101);
    return drawn != 0 && 100 - drawn <= event.Chance;
}

// Events can trigger each other: in all that one deed sets off, each event runs only once.
class Running {
  public:
    explicit Running(const Event& event) {
        ++depth_;
        events_.push_back(&event);
    }
    ~Running() {
        if (--depth_ == 0) events_.clear();
    }
    Running(const Running&) = delete;
    Running& operator=(const Running&) = delete;

    static bool Has(const Event& event) {
        return std::find(events_.begin(), events_.end(), &event) != events_.end();
    }

  private:
    static inline int depth_ = 0;
    static inline std::vector<const Event*> events_;
};

// Marks an action as done though the event left its nation out, once a timed event won't run again. Otherwise
// a person who takes the nation over later would live through years of history at once.
void PassBy(const Event& event, EventAction& action) {
    if (IsTimed(event) && event.ExecutionsLeft == 0) action.Process();
}

// No nation gives up for having taken its own town back: the event waits until the nation loses the town.
bool IsRescue(const Event& event, const Player* capturing) {
    return capturing && std::ranges::any_of(event.EventActions, [&](const auto& action) {
               return action->Type == ActionTypes::CAPITULATION && !action->Processed &&
                      action->TargetPlayerName1 == capturing->Name;
           });
}

// Some events are for people or for computers only.
bool IsMeantFor(const Event& event, const Player* player) {
    return !player || (IsPersons(*player) ? !event.AIonly : !event.HumansOnly);
}

// A message to all belongs to the action before it: if that action is left out, so is the message.
bool IsLeftOut(const Event& event, size_t at) {
    const auto& actions = event.EventActions;
    const auto isNews = [](const EventAction& action) {
        return action.Type == ActionTypes::SHOW_MESSAGE && action.TargetPlayerName1.isEmpty();
    };
    while (at > 0 && isNews(*actions[at])) --at;
    return !IsMeantFor(event, GameData::Instance().TryFindPlayerByName(actions[at]->TargetPlayerName1));
}

using Task = Peers::MastersEvents::Task;

void Await(const Event& event, const Player* capturing, const Player* losing) {
    const auto nameOf = [](const Player* player) { return player ? player->Name : Symbol(); };
    Peers::MastersEvents::now().Note({Task::Kind::Event, event.ID, nameOf(capturing), nameOf(losing)});
}

// An earlier task may have taken this task's nations out of the game.
void Do(const Task& task) {
    const GameData& game = GameData::Instance();
    Player* const nation = game.TryFindPlayerByName(task.nation);
    if (task.kind == Task::Kind::DueEvents) return ProcessEvents();
    if (task.kind == Task::Kind::Partisans) return nation ? SpawnPartisans(*nation) : void();
    const auto events = game.map->Events;
    const auto found = std::ranges::find(events, task.event, &Event::ID);
    if (found != events.end()) ProcessSingleEvent(**found, nation, game.TryFindPlayerByName(task.loser));
}

}  // namespace

void ProcessEvents() {
    if (!HasAuthority()) return Peers::MastersEvents::now().Note({Task::Kind::DueEvents});
    const Deed deed;
    const Peers::Scope scope(Peers::Doing::MasterDecides);
    Peers::EventsNews::Begin();
    const SharedDice dice{};  // what peers draw later doesn't depend on events
    Map& map = *GameData::Instance().map;
    const auto events = map.Events;  // an event may add others
    std::vector<int32_t> finished;
    for (const std::shared_ptr<Event>& event : events) {
        if (!event->FullyProcessed() && IsTimed(*event) && IsDue(*event)) {
            ProcessSingleEvent(*event, nullptr, nullptr);
        }
        if (event->FullyProcessed()) finished.push_back(event->ID);
    }
    for (const int32_t id : finished) map.RemoveEvent(id);
    Peers::Tell(Calls::SyncEvents{map.Events});
    Peers::Tell(Calls::SyncNotifications{map.Notifications});
}

void ProcessSingleEvent(Event& event, Player* capturing, Player* losing) {
    const GameData& game = GameData::Instance();
    if (!IsDue(event) || game.map->turnCount < event.DontCheckBeforeTurnCount) return;
    if (Running::Has(event) || IsRescue(event, capturing)) return;
    // Events of a captured town run before the town has its new owner.
    if (!HasAuthority() || (Peers::Scope::isHeard() && !capturing)) return Await(event, capturing, losing);
    const Running running(event);
    const Deed deed;
    const Peers::Scope scope(Peers::Doing::MasterDecides);
    Peers::EventsNews::Begin();
    const SharedDice dice{event.ID, event.ExecutionsLeft};
    const Agreement before = Agreement::OnNations();  // changes of hexes are told by themselves
    event.RemoveExecution();                          // a failed roll spends a use, too
    if (!IsLucky(event)) return before.TellChanges();
    if (!IsMeantFor(event, game.TryFindPlayerByCountry(event.MasterPlayer))) {
        for (const std::shared_ptr<EventAction>& action : event.EventActions) PassBy(event, *action);
        return before.TellChanges();
    }

    EventRun run{event, capturing, losing};
    for (size_t i = 0; i < event.EventActions.size(); ++i) {
        const std::shared_ptr<EventAction> action = event.EventActions[i];
        if (action->Processed) {
            if (event.ExecutionsLeft < 1) continue;  // done for good
            action->ResetProcess();
        }
        if (IsLeftOut(event, i)) {
            PassBy(event, *action);
            continue;
        }
        const Ending ending = CarryOut(*action, run);
        if (ending == Ending::EndsRun) break;
        if (ending == Ending::Completes && event.ExecutionsLeft >= 1) action->ResetProcess();
    }
    before.TellChanges();
}

void RunAwaited() {
    Peers::MastersEvents& events = Peers::MastersEvents::now();
    if (events.areOver()) return;
    const auto noted = events.TakeNoted();
    const Deed deed;
    Peers::EventsNews::Begin();  // guests wait for this news, too
    for (const Task& task : noted) Do(task);
}

void RunAwaitedAlone() {
    Peers::MastersEvents::now().GoOnAlone();
    RunAwaited();
}
