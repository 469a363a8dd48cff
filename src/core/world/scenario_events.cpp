/*
 * Describes scenario events to the persistence code: which name belongs to which trigger or action
 * number, and which members make up an event and its actions. An Event record holds its list of
 * EventAction records, and an action may in turn hold a unit, so describing one event reaches
 * everything it owns. Each description is a static local, built at the first call and handed out
 * by reference afterwards, so callers may keep the reference for the rest of the run. The strings
 * are independent of the C++ identifiers: renaming a member leaves its recorded name as it was,
 * while editing a string changes the recorded form.
 */
#include "core/world/scenario_events.h"

#include "core/persistence/record.h"
#include "core/units/unit.h"

// The parameter has no name because only its type matters: it picks this table over the one for
// ActionTypes. The numbers follow the order of the enum and not of related triggers, which is why
// VPS_LOSSES_ONE_OF has 7 while VPS_LOSSES has 4. Renumbering to group them would have to be done
// in the enum as well, and would change what a stored number means.
const EnumNames& NamesOf(CheckTypes) {
    static const EnumNames names{"CheckTypes",
                                 {{"NONE", 0},
                                  {"TURN_COUNT", 1},
                                  {"DATE", 2},
                                  {"VP_LOSS", 3},
                                  {"VPS_LOSSES", 4},
                                  {"WAR_DECLARATION", 5},
                                  {"ALLIANCE_MADE", 6},
                                  {"VPS_LOSSES_ONE_OF", 7},
                                  {"UNIT_DESTROYED", 8}}};
    return names;
}

// The numbers run without a gap from 0 to 23 and then jump to 100 and 101 for the player actions.
// A name therefore can't be found by using the number as a position: ADD_PLAYER is the 25th pair
// but has the number 100. A new action needs a number that is unused in the enum and the same pair
// in both places.
const EnumNames& NamesOf(ActionTypes) {
    static const EnumNames names{"ActionTypes",
                                 {{"NONE", 0},
                                  {"ADD_MONEY", 1},
                                  {"ADD_HQ_POINTS", 2},
                                  {"CAPITULATION", 3},
                                  {"SPAWN_UNIT", 4},
                                  {"MAKE_PEACE", 5},
                                  {"MAKE_ALLIANCE", 6},
                                  {"FACTION_CHANGE", 7},
                                  {"DECLARE_WAR", 8},
                                  {"ADD_UNIT_RESERVE", 9},
                                  {"CHANGE_VP_OWNERSHIP", 10},
                                  {"SHOW_MESSAGE", 11},
                                  {"MAKE_PEACE_FACTION", 12},
                                  {"DESTROY_TILE", 13},
                                  {"COUNTRY_CHANGE", 14},
                                  {"RESET_INCOME", 15},
                                  {"SET_FIXED_INCOME", 16},
                                  {"SET_FIXED_INCOME_PERCENT", 17},
                                  {"SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT", 18},
                                  {"ADD_FIXED_INCOME", 19},
                                  {"SET_TILE", 20},
                                  {"ADD_VP", 21},
                                  {"REMOVE_VP", 22},
                                  {"SET_TILE_NAME", 23},
                                  {"ADD_PLAYER", 100},
                                  {"REMOVE_PLAYER", 101}}};
    return names;
}

// One flat record serves all kinds of action, so an action carries members that its Type doesn't
// use, such as MoneyAmount in a SHOW_MESSAGE. Processed is recorded too, so an action that has
// been applied is still known as such when the event is read back. A new member of EventAction has
// to be listed here to be kept.
const RecordType& EventAction::record() {
    static const RecordType type =
        RecordType::of<EventAction>("EventAction", RecordType::Class,
                                    {
                                        Property("Type", &EventAction::Type),
                                        Property("Processed", &EventAction::Processed),
                                        Property("MessageText", &EventAction::MessageText),
                                        Property("TargetPlayerName1", &EventAction::TargetPlayerName1),
                                        Property("TargetPlayerName2", &EventAction::TargetPlayerName2),
                                        Property("TargetFactionName", &EventAction::TargetFactionName),
                                        Property("TargetCountryName", &EventAction::TargetCountryName),
                                        Property("TargetIdeology", &EventAction::TargetIdeology),
                                        Property("MoneyAmount", &EventAction::MoneyAmount),
                                        Property("HQPointsAmount", &EventAction::HQPointsAmount),
                                        Property("PosX", &EventAction::PosX),
                                        Property("PosY", &EventAction::PosY),
                                        Property("OriginalOwnerOnly", &EventAction::OriginalOwnerOnly),
                                        Property("CityName", &EventAction::CityName),
                                        Property("TileName", &EventAction::TileName),
                                        Property("TileSeason", &EventAction::TileSeason),
                                        Property("Unit", &EventAction::Unit),
                                        Property("UnitName", &EventAction::UnitName),
                                        Property("UnitCountry", &EventAction::UnitCountry),
                                        Property("UnitLevel", &EventAction::UnitLevel),
                                        Property("PlayerIndex", &EventAction::PlayerIndex),
                                    });
    return type;
}

// Both the setup and the progress of an event are recorded. With MaxExecutions 3 and two runs
// taken off by RemoveExecution, ExecutionsLeft is 1, and it is this number, not the maximum, that
// tells how many runs remain after loading. TurnBasedEvent repeats what CheckType says, so code
// that changes one must keep the other in step before the event is recorded. EventActions is a
// list whose order counts, since the effects are applied in that order.
const RecordType& Event::record() {
    static const RecordType type =
        RecordType::of<Event>("Event", RecordType::Class,
                              {
                                  Property("ID", &Event::ID),
                                  Property("Name", &Event::Name),
                                  Property("Group", &Event::Group),
                                  Property("MasterPlayer", &Event::MasterPlayer),
                                  Property("CheckType", &Event::CheckType),
                                  Property("EventActions", &Event::EventActions),
                                  Property("Chance", &Event::Chance),
                                  Property("MaxExecutions", &Event::MaxExecutions),
                                  Property("ExecutionsLeft", &Event::ExecutionsLeft),
                                  Property("TurnBasedEvent", &Event::TurnBasedEvent),
                                  Property("HistoricalFocusOnly", &Event::HistoricalFocusOnly),
                                  Property("ForceHumanApplyEvent", &Event::ForceHumanApplyEvent),
                                  Property("AIonly", &Event::AIonly),
                                  Property("HumansOnly", &Event::HumansOnly),
                                  Property("CheckTileCoordinateX", &Event::CheckTileCoordinateX),
                                  Property("CheckTileCoordinateY", &Event::CheckTileCoordinateY),
                                  Property("CheckTurnCount", &Event::CheckTurnCount),
                                  Property("DontCheckBeforeTurnCount", &Event::DontCheckBeforeTurnCount),
                                  Property("CheckUnitID", &Event::CheckUnitID),
                                  Property("CheckDate", &Event::CheckDate),
                                  Property("DontCheckBeforeDate", &Event::DontCheckBeforeDate),
                                  Property("VPsToBeLost", &Event::VPsToBeLost),
                                  Property("Player1Check", &Event::Player1Check),
                                  Property("Player2Check", &Event::Player2Check),
                              });
    return type;
}
