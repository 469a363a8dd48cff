// What all journeys share: units that a tool sends through a war, a round at a time.
#pragma once

#include <functional>

struct Player;
struct Tile;
struct Unit;

Tile* PlaceOf(const Unit& unit);     // none once it has left the map
Tile* FindSeaFor(const Unit& unit);  // near it, and free
void PutToSea(Unit& unit, Tile& sea);

// Everybody takes his turn of a round: `inMorning` comes before a person ends his, `inEvening` after each.
void LetAllPlay(const std::function<void(const Player&)>& inMorning,
                const std::function<void(const Player&)>& inEvening = {});
