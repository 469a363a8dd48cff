// The round's weather, and the seasons that pass over the map.
#pragma once

#include "host/routine.h"

void ManageWeather();
Routine CR_ChangeSeason();  // repaints the hexes whose season is another
