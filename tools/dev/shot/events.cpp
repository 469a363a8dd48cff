// The events of a map, as its author writes them.
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/world/map.h"
#include "editor/map/events/event_panel.h"
#include "editor/map/map_files.h"
#include "host/host.h"
#include "open_scenario.h"
#include "shot.h"

namespace {

// Adds an event with that trigger, and with one action of each of these types.
void Write(EventPanelGO& panel, CheckTypes trigger, std::initializer_list<ActionTypes> actions) {
    panel.AddEvent_Button();
    const auto& events = GameData::Instance().map->Events;
    // The button hands nothing back, so the new event is found as the one with the highest ID: of
    // 3, 9 and 5 it is 9. This holds only while a new event gets an ID above those of the others.
    panel.SelectEvent(
        *std::max_element(events.begin(), events.end(), [](auto& a, auto& b) { return a->ID < b->ID; }));
    // The enum's number serves as the place in the dropdown, so the options must stand in the
    // order of CheckTypes. The same goes for ActionTypes below.
    panel.form.checkType_dropdown.list().Choose(int(trigger));
    for (const ActionTypes action : actions) {
        panel.addAction_button.Click();
        // The row that was just added is the last one, and its type is set before the next row
        // comes.
        panel.actions[panel.actions.size() - 1].actionType_dropdown.list().Choose(int(action));
    }
}

// Picks the event with the most actions, and the first of them on a tie. The map must have at
// least one event.
void ShowLoss(EventPanelGO& panel) {
    const auto& events = GameData::Instance().map->Events;
    const auto most = std::max_element(events.begin(), events.end(), [](auto& a, auto& b) {
        return a->EventActions.size() < b->EventActions.size();
    });
    panel.SelectEvent(*most);
}
void ShowNew(EventPanelGO& panel) {
    Write(panel, CheckTypes::VPS_LOSSES, {ActionTypes::SPAWN_UNIT, ActionTypes::SET_TILE});
}
void ShowAll(EventPanelGO& panel) {
    Write(panel, CheckTypes::DATE,
          {ActionTypes::ADD_MONEY, ActionTypes::CHANGE_VP_OWNERSHIP, ActionTypes::SHOW_MESSAGE,
           ActionTypes::MAKE_PEACE_FACTION, ActionTypes::SET_TILE_NAME, ActionTypes::ADD_PLAYER});
}

void ShowStore(EventPanelGO& panel) {
    Write(panel, CheckTypes::TURN_COUNT, {ActionTypes::SPAWN_UNIT});
    // Write has just added an action, so there is a row 0 to work on.
    panel.actions[0].playerTarget1_dropdown.list().Choose(3);
    panel.actions[0].unit_button.Click();
}

const QMap<QString, void (*)(EventPanelGO&)> kEventSubjects{
    {"loss", ShowLoss}, {"new", ShowNew}, {"all", ShowAll}, {"store", ShowStore}, {"none", [](EventPanelGO&) {
                                                                                   }}};

int ShowEvents(GameWindow&, const QStringList& words, const std::function<int()>& take) {
    WriteAllFilesToDisk();
    OpenMainMenu();
    MapFiles::Open(QFileInfo(FindScenario("Europe 1939")));
    Host::RunFor(0.5);
    EventPanelGO& panel = *EventPanelGO::instance;
    panel.Open();
    // A missing or unknown word shows the loss event. That is why "none" has an entry of its own
    // with an empty function: it leaves the panel as it opens.
    kEventSubjects.value(words.value(0), ShowLoss)(panel);
    Host::RunFor(0.1);
    return take();
}

const ShotSubject events("events", "the events of a map, as its author writes them", ShowEvents,
                         kEventSubjects.keys());

}  // namespace
