// What the author of a scenario tells its players before the battle.
#pragma once

class QString;
struct Map;
struct Player;

// The editor writes it in the author's place.
inline constexpr const char* kNoDescription = "Empty description.";

// For whoever leads the nation: its own, or that for everybody. Empty while the author has written none.
QString DescriptionFor(const Player* nation, const Map& map);
