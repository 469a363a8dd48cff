// What the map editor and the turn cycle do with the records of scenario events.
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "i18n/localization_manager.h"
#include "units/unit.h"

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
    Name = LocalizationManager::Translate("txt-new event");
}

void Event::SetCheckType(CheckTypes type) {
    CheckType = type;
    TurnBasedEvent = type == CheckTypes::TURN_COUNT;
    if (type != CheckTypes::TURN_COUNT && type != CheckTypes::DATE) return;
    DontCheckBeforeTurnCount = 0;
    DontCheckBeforeDate = ::Date(1900, 1, 1);
}

bool Event::FullyProcessed() const {
    return ExecutionsLeft == 0 && std::all_of(EventActions.begin(), EventActions.end(),
                                              [](const auto& action) { return action->Processed; });
}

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
    const auto index = size_t(type);
    return LocalizationManager::Translate(kKeys[index < std::size(kKeys) ? index : 0]);
}

bool Event::IsWill() const {
    return CheckType == CheckTypes::NONE && EventActions.empty() && !Player1Check.isEmpty() &&
           !VPsToBeLost.empty();
}

bool Event::IsEventReady(bool includingActions) const {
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
    if (Unit) action->Unit = Unit->Clone(true);
    return action;
}

QString EventAction::TranslateEventAction(ActionTypes type) {
    static const std::unordered_map<ActionTypes, const char*> kKeys = {
        {ActionTypes::ADD_MONEY, "eventaction-add money"},
        {ActionTypes::ADD_HQ_POINTS, "eventaction-add hq points"},
        {ActionTypes::CAPITULATION, "eventaction-capitulation"},
        {ActionTypes::SPAWN_UNIT, "eventaction-spawn unit"},
        {ActionTypes::MAKE_PEACE, "eventaction-make peace"},
        {ActionTypes::MAKE_ALLIANCE, "eventaction-make alliance"},
        {ActionTypes::FACTION_CHANGE, "eventaction-faction change"},
        {ActionTypes::DECLARE_WAR, "eventaction-declare war"},
        {ActionTypes::ADD_UNIT_RESERVE, "eventaction-add unit reserve"},
        {ActionTypes::CHANGE_VP_OWNERSHIP, "eventaction-change vp owner"},
        {ActionTypes::SHOW_MESSAGE, "eventaction-show message"},
        {ActionTypes::MAKE_PEACE_FACTION, "eventaction-faction peace"},
        {ActionTypes::DESTROY_TILE, "eventaction-destroy tile"},
        {ActionTypes::COUNTRY_CHANGE, "eventaction-country change"},
        {ActionTypes::RESET_INCOME, "eventaction-reset income"},
        {ActionTypes::SET_FIXED_INCOME, "eventaction-set fixed income"},
        {ActionTypes::SET_FIXED_INCOME_PERCENT, "eventaction-multiply fixed income"},
        {ActionTypes::SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT,
         "eventaction-set fixed income from base income"},
        {ActionTypes::ADD_FIXED_INCOME, "eventaction-add fixed income"},
        {ActionTypes::SET_TILE, "eventaction-update tile"},
        {ActionTypes::ADD_VP, "eventaction-add vp"},
        {ActionTypes::REMOVE_VP, "eventaction-remove vp"},
        {ActionTypes::SET_TILE_NAME, "eventaction-set tile name"},
        {ActionTypes::ADD_PLAYER, "eventaction-add player"},
        {ActionTypes::REMOVE_PLAYER, "eventaction-remove player"},
    };
    const auto found = kKeys.find(type);
    return LocalizationManager::Translate(found == kKeys.end() ? "eventaction-no action" : found->second);
}

bool EventAction::IsActionSetup() const {
    const bool hasPlayer = !TargetPlayerName1.isEmpty();
    switch (Type) {
        case ActionTypes::NONE:
            return false;
        case ActionTypes::ADD_MONEY:
        case ActionTypes::ADD_HQ_POINTS:
        case ActionTypes::CAPITULATION:
        case ActionTypes::CHANGE_VP_OWNERSHIP:
        case ActionTypes::ADD_VP:
        case ActionTypes::REMOVE_VP:
        case ActionTypes::REMOVE_PLAYER:
            return hasPlayer;
        case ActionTypes::SPAWN_UNIT:
        case ActionTypes::ADD_UNIT_RESERVE:
            return Unit || (hasPlayer && !UnitName.isEmpty() && !UnitCountry.isEmpty());
        case ActionTypes::MAKE_PEACE:
        case ActionTypes::MAKE_ALLIANCE:
        case ActionTypes::DECLARE_WAR:
            return hasPlayer && !TargetPlayerName2.isEmpty();
        case ActionTypes::FACTION_CHANGE:
        case ActionTypes::MAKE_PEACE_FACTION:
            return !TargetFactionName.isEmpty();
        case ActionTypes::COUNTRY_CHANGE:
            return !TargetCountryName.isEmpty();
        case ActionTypes::SET_TILE:
            return !TileName.isEmpty() && !TileSeason.isEmpty() && TileName != "Null" && TileSeason != "Null";
        case ActionTypes::SET_TILE_NAME:
            return !CityName.isEmpty();
        case ActionTypes::ADD_PLAYER:
            return !TargetCountryName.isEmpty() && !TargetFactionName.isEmpty() &&
                   PlayerIndex <= GameData::Instance().listOfPlayers.size();
        default:
            return true;
    }
}
