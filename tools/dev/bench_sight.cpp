// What the sides of a large battle see and what supplies reach them.
#include "battle/map_go.h"
#include "battle/sight/fog_of_war.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "host/assets.h"
#include "host/host.h"
#include "host/scenes.h"
#include "measurement.h"

namespace {

// Times the steps that work out what a side sees, first one by one and then as a whole, on a
// loaded battle. The whole begins by laying fog over everything, so each run starts from the same
// state; clearing around victory points is timed only as part of it.
const Measurement kSight("sight", "Europe 1939, 300 x 220 hexes", [](Report& report) {
    PlayerSettings::Reset();
    WriteAllFilesToDisk();
    GameData::Instance().Load(Assets::ContentFolder() + "/Standalone Scenarios/Europe 1939.sav");
    Scenes::Load(Scene::Game);
    Host::Frame(0.02);
    report.value("units on the map", double(MapGO::instance->units().objects().size()), "");
    report.time("fog over everything", 0, PlaceFogOfWarEverywhere);
    report.time("land shows what lies in it", 0, [] { ProcessFogOfWar(false); });
    // Starts from the fog that the two measures before it have left.
    report.time("all units look around", 0, RemoveFogOfWarAroundUnits);
    report.time("the whole sight of a side", 20, [] {
        PlaceFogOfWarEverywhere();
        RemoveFogOfWarAroundVictoryPoints();
        ProcessFogOfWar(false);
        RemoveFogOfWarAroundUnits();
    });
    Host::Reset();
});

}  // namespace
