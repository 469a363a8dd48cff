// The map editor with a scenario in work, or an empty map.
#include "editor/map/map_editor.h"

#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/editor_notice.h"
#include "editor/map/hand.h"
#include "editor/map/map_editor_menu.h"
#include "editor/map/map_files.h"
#include "editor/map/palette.h"
#include "editor/map/save_as_panel.h"
#include "editor/map/tools_panel.h"
#include "host/host.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "open_scenario.h"
#include "shot.h"
#include "view/camera_go.h"

namespace {

// Opens the map editor in the state that the words ask for and takes its picture. The first word
// is "menu", a panel from kEditorPanels or else a scenario, and without a word a new map is
// opened. Once the map is there, Look moves the camera and selects a tile as the options say, and
// the panel opens last, over that view.
void PickGround(const char* filter, int place) {
    PalettePanel::instance->SetFilter(filter);
    PalettePanel::instance->tileChoiceContainer.Choose(place);
}

const QMap<QString, void (*)()> kEditorPanels = {
    {"land", [] { PickGround("FilterTerrain", 2); }},
    {"roads", [] { PickGround("FilterRoad", 3); }},
    {"tools", [] { Scenes::Root().Find<ToolsPanel>()->Show(); }},
    {"saveas", [] { Scenes::Root().Find<SaveAsPanel>()->Show(); }},
    {"notice",
     [] {
         EditorNotice::instance->TellProblem(InQuotes("Winter offensive") +
                                             Translate("error-event not properly set up"));
     }},
};

void Look() {
    const auto& options = ShotSubject::options;
    // An option that is not given splits into one empty part, so the tests for two parts below
    // fail and nothing moves. "12,7" gives the two numbers 12 and 7.
    const auto place = [&](const char* option) { return options.value(option).split(','); };
    if (const QStringList at = place("at"); at.size() == 2)
        CameraGO::instance->position = HexLayout::Centre(at[0].toInt(), at[1].toInt());
    if (options.contains("zoom")) CameraGO::instance->SetZoom(options["zoom"].toFloat());
    if (const QStringList at = place("select"); at.size() == 2) {
        const Tile* tile = Board::instance->map().FindTile(at[0].toInt(), at[1].toInt());
        // A place without a tile leaves the selection as it was.
        if (tile) Hand::now().selectedPlacedTile = tile->tileGO;
    }
}

int ShowMapEditor(GameWindow&, const QStringList& words, const std::function<int()>& take) {
    OpenMainMenu();
    const QString panel = words.value(0);
    if (panel == "menu") {
        MapEditorMenu::instance->Show();
    } else {
        // After a panel's name the second word is the scenario: "tools" alone opens Poland 1939.
        // Any other first word is itself the scenario.
        const QString scenario = kEditorPanels.contains(panel) ? words.value(1, "Poland 1939") : panel;
        panel.isEmpty() ? MapFiles::OpenNew(Translate("btn-new map"), 40, 30)
                        : MapFiles::Open(QFileInfo(FindScenario(scenario)));
        Host::RunFor(0.5);
        // Without an editor there is nothing to look at, so the run ends with 1 and no picture is
        // taken.
        if (!MapEditorGO::instance) return 1;
        Look();
        // For a scenario's name the map gives a null pointer, and no panel opens.
        if (const auto open = kEditorPanels.value(panel)) open();
    }
    Host::RunFor(0.3);
    return take();
}

// "menu" is added by hand because ShowMapEditor handles it before it looks into kEditorPanels.
const ShotSubject mapEditor("mapeditor",
                            "[SCENARIO, or a map's path]: the map editor, without a word with an empty map",
                            ShowMapEditor, kEditorPanels.keys() << "menu");

}  // namespace
