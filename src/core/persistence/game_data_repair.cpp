// Installing a game that comes from a file or a peer: first it is checked and repaired, then it takes the
// place of the running one.
#include "base/log.h"
#include "base/random.h"
#include "core/persistence/boxed.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "ports/peers.h"
#include "units/unit_catalogue.h"

#include <limits>

namespace {

// What makes the game unplayable, or nothing.
const char* FaultOf(const GameData& game) {
    if (!game.map) return "Loaded GameData has a null map.";
    const Map& map = *game.map;
    if (game.listOfPlayers.empty()) return "Loaded GameData has no players.";
    const auto& tiles = map.TilesTable;
    const bool isWholeGrid = map.SizeX > 0 && map.SizeY > 0 && tiles.columns() == map.SizeX &&
                             tiles.rows() == map.SizeY &&
                             std::find(tiles.begin(), tiles.end(), nullptr) == tiles.end();
    if (!isWholeGrid || map.SizeX > std::numeric_limits<int16_t>::max() ||
        map.SizeY > std::numeric_limits<int16_t>::max()) {
        return "Loaded GameData has a map with missing hexes.";
    }
    return nullptr;
}

void MigratePlayerResearchData(Player& player) {
    std::vector<Symbol> researched;
    for (const Symbol name : player.ListOfUnitsResearched) {
        const Symbol current = Utils::GetUpdatedUnitName(name, player.Country);
        if (std::find(researched.begin(), researched.end(), current) == researched.end()) {
            researched.push_back(current);
        }
    }
    player.ListOfUnitsResearched = std::move(researched);
    OrderedMap<Symbol, float> underResearch;
    for (const auto& [name, progress] : player.CurrentUnitsResearch) {
        const Symbol current = Utils::GetUpdatedUnitName(name, player.Country);
        if (!underResearch.insert(current, progress)) {
            underResearch[current] = std::max(underResearch[current], progress);
        }
    }
    player.CurrentUnitsResearch = std::move(underResearch);
}

void SanitizePlayer(Player& player) {
    if (player.Faction.text().trimmed().isEmpty()) {
        Log::Warning("Player '" + player.Name.text() + "' has no faction. Defaulting to Neutral.");
        player.Faction = "Neutral";
    }
    // Older saves keep the password of a hot-seat player in the clear.
    if (!player.LocalPassword.trimmed().isEmpty() && !player.HasHashedLocalPassword()) {
        player.StoreLocalPassword(player.LocalPassword);
    }
    MigratePlayerResearchData(player);
}

void SanitizeData(GameData& game) {
    Map& map = *game.map;
    if (map.turnCount == 0) map.turnCount = 1;
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) SanitizePlayer(*player);
    if (map.WeatherChanceTable.size() != 12) map.GenerateDefaultWeatherTable();
    // In a room everyone keeps the seed received, so that forecasts agree.
    if (!(map.timePlayed > 0) && !Peers::IsRealtimeMultiplayer()) {
        using Limits = std::numeric_limits<int32_t>;
        map.WeatherSeed = Random::rules().range(Limits::min(), Limits::max());
    }
    map.CheckIncorrectEvents();
}

}  // namespace

void GameData::SetData(GameData&& game) {
    if (const char* fault = FaultOf(game)) {
        Log::Error(fault);
        throw StoredDataError(QString(fault));
    }
    SanitizeData(game);
    game.isFromMapEditor = false;
    Replace(std::move(game));
}
