/*
 * Settles the weather and the winter flag of the map, then repaints the hexes that show the wrong
 * season. ManageWeather sets Map::IsWinter first, because both the repainting and the choice
 * between snow and rain read it. The repainting runs as a routine over many frames, while the
 * weather is stored at once in Turn::now().isBadWeather for the rules that ask for it.
 */
#include "battle/turn/weather_change.h"

#include "base/random.h"
#include "board/board.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/settings/rules.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "host/memory_manager.h"
#include "ports/map_camera.h"
#include "ports/peers.h"
#include "ports/sounds.h"

static Routine CR_ChangeSeason();  // repaints the hexes whose season is another
static OfBattle<RunningRoutine> season;

static bool IsWeatherBad() {
    const Map& map = *GameData::Instance().map;
    return Rules::now().weather && !map.DisableWeather &&
           map.GetCurrentTurnWeatherPredictionData().actualWeather == WeatherType::BAD;
}

void ManageWeather() {
    Map& map = *GameData::Instance().map;
    if (map.AllowSnowInWinter) {
        map.SetIsWinterBasedOnCurrentDate();
        // The former routine must end first: its list of hexes was drawn up for the earlier state
        // of the map, and two routines would repaint side by side.
        season->Stop();
        *season = Board::instance->StartRoutine(CR_ChangeSeason());
    } else {
        map.IsWinter = false;
    }
    const bool isBad = IsWeatherBad();
    Turn::now().isBadWeather = isBad;
    isBad ? Sounds::PlayWeather(map.IsWinter ? "Snow" : "Rain") : Sounds::StopWeather();
}

namespace {

constexpr float kFadeZoom = 150;  // the camera is near enough for hexes to fade from one season to the next

bool KeepsItsSeason(const Tile& tile) {
    return tile.SeasonNeverChanges || tile.isJungleTile || tile.enumSeason == TileSeason::DESERT;
}

std::vector<Tile*> FindHexesToChange(const Map& map) {
    std::vector<Tile*> hexes;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        // A hex that already shows the map's season is left out, so a call without a change of
        // season finds nothing to do.
        if (KeepsItsSeason(*tile) || (tile->enumSeason == TileSeason::WINTER) == map.IsWinter) continue;
        const auto& around = tile->neighbours;
        // Coast beside a hex that keeps its season keeps its own too, so that the two still match.
        if (tile->isCoastLineTile &&
            std::any_of(around.begin(), around.end(), [](const Tile* one) { return KeepsItsSeason(*one); })) {
            continue;
        }
        hexes.push_back(tile.get());
    }
    return hexes;
}

void ChangeSeasonOf(Tile& tile, const TileCatalogue& catalogue, bool isWinter, bool fades) {
    tile.Season = isWinter ? "Winter" : "Summer";
    // Both season fields are set before the properties and the sprite are worked out anew.
    tile.isFrozen = isWinter && tile.CanFreezeInWinter;
    Utils::UpdateTileProperties(tile, catalogue.originalOf(tile), true);
    tile.tileGO->SetSprite(fades);
}

bool IsNearCamera(const Tile& tile) {
    const float zoom = MapCamera::OrthographicSize();
    return zoom > 0 && zoom < kFadeZoom && MapCamera::IsWithinFOV(tile.tileGO->position());
}

}  // namespace

static Routine CR_ChangeSeason() {
    const Map& map = *GameData::Instance().map;
    std::vector<Tile*> hexes = FindHexesToChange(map);
    if (hexes.empty()) co_return;
    const TileCatalogue catalogue;
    // In a room all hexes change at once, since rules must find the same seasons on every device.
    if (PlayerSettings::Instance().InstantSeasonChange || Peers::IsRealtimeMultiplayer()) {
        for (Tile* tile : hexes) ChangeSeasonOf(*tile, catalogue, map.IsWinter, false);
        // Leaves nothing for the loop below, which is then skipped.
        hexes.clear();
    }
    // Larger maps change more hexes in a frame: 100 by 90 gives 9000 / 1500 = 6. Small maps still
    // get 1, and 50 is the most.
    const int batch = std::clamp(map.SizeX * map.SizeY / 1500, 1, 50);
    while (!hexes.empty()) {
        co_await NextFrame();
        for (int i = 0; i < batch && !hexes.empty(); ++i) {
            // Hexes change in random order. The last one fills the gap of the one drawn, which is
            // cheap, as the order of the list does not matter.
            Tile*& drawn = hexes[size_t(Random::looks().range(0, int(hexes.size())))];
            ChangeSeasonOf(*drawn, catalogue, map.IsWinter, IsNearCamera(*drawn));
            drawn = hexes.back();
            hexes.pop_back();
        }
    }
    co_await Seconds(2);
    MemoryManager::ReleaseUnusedMemory();
}
