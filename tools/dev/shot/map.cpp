// A place of a scenario's map, as the player sees it.
#include "core/world/map.h"

#include "app/game_window.h"
#include "battle/selection.h"
#include "battle/turn/weather_change.h"
#include "board/board.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "host/host.h"
#include "open_scenario.h"
#include "ports/map_looks.h"
#include "shot.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/units/unit_cycle.h"
#include "view/camera_go.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QMouseEvent>

namespace {

// Summer and winter come where the scenario lets them; a desert is laid over all the map.
void ChangeSeason(const QString& season) {
    for (TileGO& hex : Board::instance->hexes()) {
        Tile& tile = *hex.tile;
        if (season != "Desert" && (tile.SeasonNeverChanges || tile.Season == "Desert")) continue;
        tile.Season = season;
        tile.isFrozen = season == "Winter" && tile.CanFreezeInWinter;
        tile.SetTileSeason();
    }
    for (TileGO& hex : Board::instance->hexes()) {
        Utils::SetAutoCoasts(*hex.tile);
        hex.SetSprite();
    }
}

// Snow as far as it has come after some seconds, in the middle of a step.
void BringWinter(GameWindow& window, float seconds) {
    window.Shot();  // only what has been seen fades
    Map& map = *GameData::Instance().map;
    map.AllowSnowInWinter = true;
    map.Date = Date(map.Date.year(), 12, 1);
    ManageWeather();
    Host::RunFor(seconds);
    window.Shot();
    Host::RunFor(0.4);
}

void ChangeWeather(const QString& weather) {
    Turn::now().isBadWeather = weather != "clear";
    GameData::Instance().map->IsWinter = weather == "snow";
    Host::RunFor(5);  // until the weather has come
}

// Each unit has a different share of its ammunition left, so that all colours of the supply map are seen.
void SpendSupplies() {
    int left = 0;
    for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
        unit->CurrAmmo = int16_t(unit->MaxAmmo * (left++ % 5) / 4);
    }
}

void Select(const QStringList& place) {
    if (place[0] == "next") return NextUnit();
    Tile* tile = GameData::Instance().map->FindTile(place.value(0).toInt(), place.value(1).toInt());
    TileGO* hex = tile ? tile->tileGO : nullptr;
    UnitGO* unitGO = !hex ? nullptr : hex->groundUnitGO ? hex->groundUnitGO : hex->airUnitGO;
    if (unitGO) SelectUnit(*unitGO, false);
}

// Rests the pointer at a place, given in pixels of the window.
void Point(GameWindow& window, const QStringList& place) {
    const QPointF at(place.value(0).toInt(), place.value(1).toInt());
    QMouseEvent move(QEvent::MouseMove, at, at, Qt::NoButton, Qt::NoButton, Qt::NoModifier);
    QCoreApplication::sendEvent(&window, &move);
    for (QElapsedTimer time; !time.isValid() || time.elapsed() < 900;) {  // until tooltips have come
        if (!time.isValid()) time.start();
        QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    }
}

int ShowMap(GameWindow& window, const QStringList& words, const std::function<int()>& take) {
    const auto& options = ShotSubject::options;
    PlayerSettings::Reset();
    SpeakLanguage();
    PlayerSettings::Instance().UseNATObyDefault = options.value("layer") == "staff";
    WriteAllFilesToDisk();
    OpenScenario(words.value(0), options.value("nation"));
    Host::RunFor(0.1);
    if (!options.contains("briefing")) BriefingPanel::instance->Start();
    if (options.contains("season")) ChangeSeason(options["season"]);
    if (options.contains("weather")) ChangeWeather(options["weather"]);
    if (options.value("layer") == "political") Board::instance->TogglePoliticalMap();
    if (options.value("layer") == "supplies") SpendSupplies();
    if (options.value("layer") == "supplies") MapLooks::ToggleSupplyMap();
    Host::RunFor(2);
    CameraGO& camera = *CameraGO::instance;
    const QStringList at = options.value("at").split(',');
    if (at.size() == 2) camera.position = HexLayout::Centre(at[0].toInt(), at[1].toInt());
    if (options.contains("zoom")) camera.SetZoom(options["zoom"].toFloat());
    if (options.contains("turning")) BringWinter(window, options["turning"].toFloat());
    if (options.contains("select")) {
        Select(options["select"].split(','));
        Host::RunFor(0.6);
    }
    if (const auto open = ShotPanel::all().value(options.value("open"))) {
        open();
        Host::RunFor(0.1);
    }
    if (options.contains("point")) {
        window.Shot();  // only drawing lays things out
        Point(window, options["point"].split(','));
    }
    Host::RunFor(0.02);
    return take();
}

const ShotSubject scenario("SCENARIO", "a map as the player sees it, by the scenario's name or a save's path",
                           ShowMap);

}  // namespace
