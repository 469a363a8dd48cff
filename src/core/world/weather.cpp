/*
 * Derives each round's weather from the map's seed instead of storing it. Setting up the table
 * draws the seed and fits the forecast to the length of a round; each later question replays the
 * same sequence from round 1, so equal questions get equal answers. The readers for the current
 * and the next round take the first entry of such a replay.
 */
#include "core/world/weather.h"

#include "base/numbers.h"
#include "base/random.h"
#include "core/core_helpers.h"
#include "core/world/map.h"

#include <limits>

namespace {

// Percent of bad days by month, January first.
constexpr std::array<uint8_t, 12> kChances = {35, 30, 35, 40, 15, 8, 5, 15, 35, 50, 35, 40};

// How far a forecast reaches and how much accuracy it loses with each day, by the days of a round.
struct Window {
    int32_t fromDays;
    uint8_t rounds;
    uint8_t dailyLoss;
};
// Longest rounds first, since the first match wins: rounds of 10 days take the row from 7 and
// start at 100 - 10 * 4 = 60 percent.
constexpr Window kWindows[] = {{14, 3, 3}, {7, 4, 4}, {5, 5, 5}, {3, 6, 6}, {2, 7, 7}};
constexpr Window kShortestRounds = {0, 8, 10};

// Chance that follows from its seed alone. Each draw takes one step, whatever its range, so that the k-th
// step belongs to round k in every call.
class Sequence {
  public:
    explicit Sequence(int32_t seed) : random_(static_cast<uint32_t>(seed)) {}
    int32_t draw(int32_t from, int32_t below) {
        return from + static_cast<int32_t>(random_.unitDouble() * (below - from));
    }

  private:
    Random random_;
};

// Added as unsigned numbers, because a seed near the upper limit would overflow a signed sum.
int32_t SeedOfRound(int32_t seed, int32_t round) {
    return static_cast<int32_t>(static_cast<uint32_t>(seed) + static_cast<uint32_t>(round));
}

int32_t DaysInMonth(Date date) {
    const Date first(date.year(), date.month(), 1);
    // Counting to the next month's first day gets leap years right.
    return static_cast<int32_t>(first.daysTo(first.addMonths(1)));
}

}  // namespace

void Map::GenerateDefaultWeatherTable() {
    using Limits = std::numeric_limits<int32_t>;
    WeatherSeed = Random::rules().range(Limits::min(), Limits::max());
    WeatherChanceTable.assign(kChances.begin(), kChances.end());
    const auto* found = std::find_if(std::begin(kWindows), std::end(kWindows), [this](const Window& window) {
        return NumberOfDaysThatGoesByPerTurn >= window.fromDays;
    });
    const Window& window = found == std::end(kWindows) ? kShortestRounds : *found;
    MaxTurnsPrediction = window.rounds;
    DailyWeatherPredictionAccuracyLoss = window.dailyLoss;
    BaseWeatherPredictionAccuracy = static_cast<uint8_t>(
        std::clamp<int64_t>(100 - int64_t(NumberOfDaysThatGoesByPerTurn) * window.dailyLoss, 0, 100));
}

std::vector<WeatherPredictionData> Map::GetWeatherPredictionData(ForecastType type) const {
    std::vector<WeatherPredictionData> forecast;
    const bool isCurrent = type == ForecastType::CURRENT;
    const int32_t days = NumberOfDaysThatGoesByPerTurn;
    float accuracy = BaseWeatherPredictionAccuracy;
    Sequence weather(WeatherSeed);
    int64_t step = 1;
    const int32_t last = Saturate<int32_t>(int64_t(turnCount) + MaxTurnsPrediction);
    for (int32_t round = 1; round <= last; ++round) {
        if (round < turnCount || (!isCurrent && round == turnCount)) {
            // The draw is thrown away but must be made: without it, later rounds would get other
            // weather.
            weather.draw(0, 100);
            continue;
        }
        WeatherPredictionData entry;
        entry.turnNumber = round;
        entry.date = isCurrent ? Date : Date.addDays(step * days);
        const int32_t daysInMonth = DaysInMonth(entry.date);
        const int32_t day = weather.draw(1, daysInMonth + 1);
        const float chance = WeatherChanceTable[static_cast<size_t>(entry.date.month() - 1)];
        // Rounded down: 35 percent of 31 days is 10.85, so days 1 to 10 are bad.
        const auto badDays = Truncate<int32_t>(chance / 100.0f * static_cast<float>(daysInMonth));
        entry.actualWeather = day <= badDays ? WeatherType::BAD : WeatherType::CLEAR;

        const bool isCertain = accuracy > 99 || round == turnCount;
        // This draw has a sequence of its own, so it leaves the weather's steps alone and comes
        // out the same whenever the round is forecast. As accuracy rises with nearness, a right
        // forecast stays right.
        const bool isRight =
            isCertain ||
            static_cast<float>(Sequence(SeedOfRound(WeatherSeed, round)).draw(0, 101)) <= accuracy;
        const WeatherType other =
            entry.actualWeather == WeatherType::BAD ? WeatherType::CLEAR : WeatherType::BAD;
        entry.predictedWeather = isRight ? entry.actualWeather : other;
        entry.predictionAccuracy = Utils::Truncate(accuracy, 0);
        forecast.push_back(entry);
        if (type != ForecastType::FULL) break;
        ++step;
        // With rounds of 7 days and a loss of 4, accuracy runs 72, 44, 16 and then 0, not -12.
        accuracy = std::clamp(accuracy - static_cast<float>(days * DailyWeatherPredictionAccuracyLoss), 0.0f,
                              static_cast<float>(BaseWeatherPredictionAccuracy));
    }
    return forecast;
}

WeatherPredictionData Map::GetCurrentTurnWeatherPredictionData() const {
    // The first round isn't drawn: the fields left out make it clear weather.
    if (turnCount > 1) {
        const auto forecast = GetWeatherPredictionData(ForecastType::CURRENT);
        if (!forecast.empty()) return forecast.front();
    }
    return {.turnNumber = 1, .date = Date, .predictionAccuracy = 100};
}

std::optional<WeatherPredictionData> Map::GetNextTurnWeatherPredictionData() const {
    const auto forecast = GetWeatherPredictionData(ForecastType::NEXT);
    // Empty when the forecast reaches no further than the present round.
    if (forecast.empty()) return std::nullopt;
    return forecast.front();
}
