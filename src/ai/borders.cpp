/*
 * Collects a nation's borders, one for each neighbour, from the frontier tiles of the map, and
 * rates how dangerous one nation is to another.
 */
#include "ai/borders.h"

#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/world/map.h"

std::vector<BorderData> GetBorders(const Player& player, Map& map, bool sortedByLongestFirst) {
    OrderedMap<Player*, BorderData> borders;
    for (Tile* tile : map.territory.Frontier(map)) {
        if (tile->terrainOwner != &player) continue;
        for (Tile* neighbour : tile->neighbours) {
            Player* other = neighbour->terrainOwner;
            if (!other || other == &player) continue;
            BorderData& border = borders[other];
            border.OtherPlayer = other;
            // Counts pairs of hexes: a tile that touches two hexes of the neighbour adds 2 here,
            // but stands in My once.
            ++border.EdgeCount;
            border.My.insert(tile);
            border.Their.insert(neighbour);
        }
    }
    std::vector<BorderData> result;
    for (auto& [other, border] : borders) result.push_back(std::move(border));
    if (sortedByLongestFirst) {
        // Stable, so borders of equal length stay in the order in which they were found.
        std::stable_sort(result.begin(), result.end(),
                         [](const BorderData& a, const BorderData& b) { return a.EdgeCount > b.EdgeCount; });
    }
    return result;
}

// Rates the first nation as a danger to the second. Without historical focus, or between natural
// allies, it is 0 to 2: one if the second is at war, one if the first is led by a person.
// Otherwise the first one's ideology decides, and an unlisted one gives 0.
int32_t GetDangerLevel(const Player& player, const Player& otherPlayer) {
    if (!Rules::now().historicalFocus || player.IsNaturalAllyOf(otherPlayer)) {
        return int32_t(otherPlayer.IsAtWar()) + int32_t(!player.IsComputer);
    }
    static const std::unordered_map<Symbol, int32_t> kDangers = {
        {"National Socialism", 4}, {"Fascism", 3}, {"Communism", 2}, {"Democracy", 1}};
    const auto danger = kDangers.find(player.Ideology);
    return danger == kDangers.end() ? 0 : danger->second;
}

bool ShouldGuardBorders(const Player& player) {
    return player.Faction == Player::DEFAULT_FACTION;
}
