// The round's weather, and the seasons that pass over the map.
#pragma once

#include "core/world/weather.h"
#include "host/routine.h"

void ManageWeather();
WeatherPredictionData GetTurnWeather();  // clear where the rules or the scenario have none
Routine CR_ChangeSeason();               // repaints the hexes whose season is another
