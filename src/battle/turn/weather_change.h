// The round's weather, and the seasons that pass over the map.
#pragma once

void ManageWeather();
