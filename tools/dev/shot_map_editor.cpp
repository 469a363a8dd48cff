// The map editor with a scenario in work.
#include "base/files.h"
#include "core/content/shipped_files.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/map_editor.h"
#include "editor/map/map_files.h"
#include "editor/map/palette.h"
#include "editor/map/tools_panel.h"
#include "host/assets.h"
#include "host/host.h"
#include "host/scenes.h"
#include "shot.h"
#include "view/camera_go.h"

#include <QFile>
#include <QTemporaryDir>

#include <cstdio>

namespace {

// Pictures the map editor with a new map or a given one, and registers its tools panel for
// `--open`. ShowMapEditor goes from the main menu into the editor, then applies the options for
// camera, selected hex, palette layer and panel, and takes the picture last. A word that is no
// existing path is taken as the name of a shipped scenario. Options that are absent or have the
// wrong number of parts change nothing, and without an editor the result is 1. The data folder is
// set back before the temporary one is deleted.
int ShowMapEditor(GameWindow&, const QStringList& words, const std::function<int()>& take) {
    const auto& options = ShotSubject::options;
    const QTemporaryDir folder;  // not the player's own maps
    Files::SetDataFolder(folder.path());
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    SpeakLanguage();
    QString file = words.value(0);
    if (!QFile::exists(file)) file = Assets::ContentFolder() + "/Standalone Scenarios/" + file + ".sav";
    words.isEmpty() ? MapFiles::OpenNew("New map", 40, 30) : MapFiles::Open(QFileInfo(file));
    Host::RunFor(0.5);
    if (!MapEditorGO::instance) return 1;
    const QStringList at = options.value("at").split(',');
    if (at.size() == 2) CameraGO::instance->position = HexLayout::Centre(at[0].toInt(), at[1].toInt());
    if (options.contains("zoom")) CameraGO::instance->SetZoom(options["zoom"].toFloat());
    const QStringList chosen = options.value("select").split(',');
    if (chosen.size() == 2) {
        const Map& map = Board::instance->map();
        // A hex outside the map gives no tile, and the selection stays as it was.
        if (const Tile* tile = map.FindTile(chosen[0].toInt(), chosen[1].toInt()))
            MapEditorGO::selectedPlacedTile = tile->tileGO;
    }
    if (options.contains("layer")) {
        PalettePanel::instance->SetFilter("Filter" + options["layer"]);
        PalettePanel::instance->tileChoiceContainer.Choose(3);
    }
    // An unknown or absent name yields a null function, so nothing is opened.
    if (const auto open = ShotPanel::all().value(options.value("open"))) open();
    Host::RunFor(0.3);
    const int result = take();
    Files::SetDataFolder({});
    return result;
}

void OpenTools() {
    Scenes::Root().Find<ToolsPanel>()->Show();
}
// Shares one table with the battle's panels, so its name must differ from theirs.
const ShotPanel tools("tools", OpenTools);

const ShotSubject subject(
    "mapeditor",
    "[SCENARIO, or a map's path] [--at COLUMN,ROW] [--zoom 5 to 100] [--select "
    "COLUMN,ROW of a hex] [--layer Road|River|Forest … of the palette] [--open PANEL]: the map editor",
    ShowMapEditor);

}  // namespace
