// What the map editor and the turn cycle do with the records of scenario events.
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "i18n/translate.h"

// The caller supplies the ID, whereas Clone() draws a new one from the map's counter.
std::shared_ptr<Event> Event::New(int32_t id) {
    auto event = std::make_shared<Event>();
    event->ID = id;
    event->Group = "None";
    event->Chance = 100;
    event->MaxExecutions = 1;
    event->CheckDate = ::Date(1939, 9, 1);
    event->DontCheckBeforeDate = ::Date(1930, 1, 1);
    event->SetDefaultName();
    return event;
}

void Event::SetDefaultName() {
    Name = Translate("txt-new event");
}

// Keeps TurnBasedEvent in step with the type. Turn and date checks also have both lower limits
// reset; the other types return early and keep theirs.
void Event::SetCheckType(CheckTypes type) {
    CheckType = type;
    TurnBasedEvent = type == CheckTypes::TURN_COUNT;
    if (type != CheckTypes::TURN_COUNT && type != CheckTypes::DATE) return;
    DontCheckBeforeTurnCount = 0;
    DontCheckBeforeDate = ::Date(1900, 1, 1);
}

// all_of is true for an empty list, so an event without actions is done as soon as no executions
// are left.
bool Event::FullyProcessed() const {
    return ExecutionsLeft == 0 && std::all_of(EventActions.begin(), EventActions.end(),
                                              [](const auto& action) { return action->Processed; });
}

// Copying the record copies only the pointers to its actions, so each is replaced by a clone;
// otherwise both events would share their Processed flags. The ID comes from the map in GameData,
// which must exist by then.
std::shared_ptr<Event> Event::Clone() const {
    auto event = std::make_shared<Event>(*this);
    event->ID = GameData::Instance().map->GetNewEventID();
    event->ExecutionsLeft = 0;
    for (std::shared_ptr<EventAction>& action : event->EventActions) action = action->Clone();
    return event;
}

QString Event::TranslateEventCheck(CheckTypes type) {
    static constexpr const char* kKeys[] = {"None",
                                            "eventtype-on turn count reached",
                                            "eventtype-on date reached",
                                            "eventtype-on vp loss",
                                            "eventtype-on vps loss",
                                            "eventtype-on war declared",
                                            "eventtype-on alliance made",
                                            "eventtype-on one of VPs lost",
                                            "eventtype-on unit destroyed"};
    // The keys must stand in the order of CheckTypes. A value beyond the table falls back to
    // "None" instead of reading past its end.
    const auto index = size_t(type);
    return Translate(kKeys[index < std::size(kKeys) ? index : 0]);
}

bool Event::IsWill() const {
    return CheckType == CheckTypes::NONE && EventActions.empty() && !Player1Check.isEmpty() &&
           !VPsToBeLost.empty();
}

bool Event::IsEventReady(bool includingActions) const {
    // Has to come first: a will has neither check type nor actions, so the next line would refuse
    // it.
    if (IsWill()) return true;
    if (CheckType == CheckTypes::NONE || EventActions.empty()) return false;
    const GameData& game = GameData::Instance();
    if (CheckType == CheckTypes::VPS_LOSSES || CheckType == CheckTypes::VPS_LOSSES_ONE_OF) {
        if (VPsToBeLost.empty()) return false;
    } else if (CheckType == CheckTypes::WAR_DECLARATION || CheckType == CheckTypes::ALLIANCE_MADE) {
        if (!game.TryFindPlayerByName(Player1Check) || !game.TryFindPlayerByName(Player2Check)) return false;
    } else if (CheckType == CheckTypes::UNIT_DESTROYED && CheckUnitID == 0) {
        return false;
    }
    // With includingActions false, only the check itself has to be complete.
    return !includingActions || std::all_of(EventActions.begin(), EventActions.end(),
                                            [](const auto& action) { return action->IsActionSetup(); });
}

std::shared_ptr<EventAction> EventAction::New() {
    auto action = std::make_shared<EventAction>();
    action->UnitLevel = 1;
    return action;
}

std::shared_ptr<EventAction> EventAction::Clone() const {
    auto action = std::make_shared<EventAction>(*this);
    action->Processed = false;
    // Without a clone, both actions would point to the same unit.
    if (Unit) action->Unit = Unit->Clone(true);
    return action;
}
