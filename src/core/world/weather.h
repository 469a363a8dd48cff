// The weather of the rounds, which follows from the map's seed, its table of chances and the calendar.
#pragma once

#include "base/date.h"

#include <cstdint>

enum class WeatherType : int32_t { CLEAR = 0, BAD = 1 };
enum class ForecastType : int32_t { CURRENT = 0, NEXT = 1, FULL = 2 };

// One round's weather and what the forecast says of it.
struct WeatherPredictionData {
    int32_t turnNumber = 0;
    Date date;
    WeatherType actualWeather{};
    WeatherType predictedWeather{};
    float predictionAccuracy = 0;  // in percent
};
