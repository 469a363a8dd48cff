// What the author of a scenario tells its players before the battle.
#pragma once

class QString;
struct Map;

// The editor writes it in the author's place.
inline constexpr const char* kNoDescription = "Empty description.";

QString DescriptionOf(const Map& map);  // empty while the author has written none
