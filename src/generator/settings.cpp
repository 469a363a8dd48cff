/*
 * Replaces each stored setting that is out of range with the default one, and clamps the two
 * multipliers instead. Fewer than two players bring in the whole default list; otherwise
 * NormalizePlayersData mends the players one by one.
 */
#include "generator/settings.h"

#include "base/date.h"
#include "core/world/database.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kLeastSide = 5, kLastYear = 9999;

// Finite values are clamped, so 7 becomes 5 and -1 becomes 0. NaN and infinity take the usual
// value; std::clamp would let NaN through.
void Limit(float& multiplier, float usual) {
    constexpr float kMost = 5;
    multiplier = std::isfinite(multiplier) ? std::clamp(multiplier, 0.0f, kMost) : usual;
}

// Goes to the first of the next month and one day back: for February 2024, from 1 March to the
// 29th.
int DaysIn(int year, int month) {
    const Date first(year, month, 1);
    return first.addMonths(1).addDays(-1).day();
}

}  // namespace

std::vector<ScenarioGeneratorData::PlayerData> NormalizePlayersData(
    std::vector<ScenarioGeneratorData::PlayerData> players,
    const std::vector<ScenarioGeneratorData::PlayerData>& defaults) {
    // A stored country's mod may have been switched off.
    const std::vector<Symbol> known = Database::Countries();
    for (size_t i = 0; i < players.size(); ++i) {
        // Players beyond the defaults share the last one: with two defaults, the third player
        // takes the second. The defaults must not be empty, or the subtraction wraps around.
        const auto& usual = defaults[std::min(i, defaults.size() - 1)];
        if (std::ranges::find(known, players[i].country) == known.end()) players[i].country = usual.country;
        if (players[i].faction.isEmpty()) players[i].faction = usual.faction;
    }
    const auto playsFirst = [](const auto& player) { return player.isPlayingFirst; };
    // Needs at least one player, which the caller's check for two ensures.
    if (std::ranges::none_of(players, playsFirst)) players.front().isPlayingFirst = true;
    return players;
}

ScenarioGeneratorData NormalizeScenarioGeneratorData(ScenarioGeneratorData data) {
    const ScenarioGeneratorData usual = ScenarioGeneratorData::CreateDefault();
    if (!data.hasSeed) data.seed = usual.seed;
    data.hasSeed = true;
    data.playersData = data.playersData.size() < 2
                           ? usual.playersData
                           : NormalizePlayersData(data.playersData, usual.playersData);
    if (data.sizeX < kLeastSide) data.sizeX = usual.sizeX;
    if (data.sizeY < kLeastSide) data.sizeY = usual.sizeY;
    if (data.year < 1 || data.year > kLastYear) data.year = usual.year;
    if (data.month < 1 || data.month > 12) data.month = usual.month;
    // Checked after year and month, since DaysIn needs both to be valid.
    if (data.day < 1 || data.day > DaysIn(data.year, data.month)) data.day = usual.day;
    if (data.daysPerTurn < 0) data.daysPerTurn = usual.daysPerTurn;
    Limit(data.incomeMultiplier, usual.incomeMultiplier);
    Limit(data.manpowerMultiplier, usual.manpowerMultiplier);
    if (std::ranges::find(Database::seasons, data.season) == Database::seasons.end())
        data.season = usual.season;
    return data;
}
