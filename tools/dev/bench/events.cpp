// An author writes the events of a large war.
#include "core/persistence/game_data.h"
#include "core/world/map.h"
#include "editor/map/events/event_panel.h"
#include "editor/map/map_files.h"
#include "host/host.h"
#include "host/scenes.h"
#include "measurement.h"
#include "open_scenario.h"

namespace {

void MeasureEvents(Report& report) {
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    MapFiles::Open(QFileInfo(FindScenario("Europe 1939")));
    Host::RunFor(0.5);
    EventPanelGO& panel = *EventPanelGO::instance;
    const auto& events = GameData::Instance().map->Events;
    // Needs a scenario with at least one event, as the result is used without a check.
    const auto longest = *std::max_element(events.begin(), events.end(), [](auto& a, auto& b) {
        return a->EventActions.size() < b->EventActions.size();
    });
    report.value("events", double(events.size()), "");
    report.time("the window opens", 16, [&] {
        // The window has to be closed again for each run, so the time includes hiding it.
        panel.Hide();
        panel.Open();
    });
    panel.list.Look(0, 20);
    report.value("actions of the longest event", double(longest->EventActions.size()), "");
    // The longest event stands for the worst case, with the most actions to show. The typing below
    // goes into the form of the event chosen here, so it has to stay after this.
    report.time("it is chosen", 16, [&] { panel.SelectEvent(longest); });
    int key = 0;
    report.time("a key typed in its name", 4, [&] {
        // The growing number makes each run a real change of the name.
        panel.form.eventName_inputfield.written().SetValue("Name " + QString::number(++key));
    });
}

const Measurement kEvents("events", "the map editor's window for events", MeasureEvents);

}  // namespace
