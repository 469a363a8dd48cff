// Units that ./dev journeys sends through a war, a round at a time, by land or by sea.
#pragma once

#include <functional>

struct Player;
struct Tile;
struct Unit;

Tile* PlaceOf(const Unit& unit);     // no hex once the unit has left the map
Tile* FindSeaFor(const Unit& unit);  // a free hex of the sea near the unit
void PutToSea(Unit& unit, Tile& sea);

// Plays a round, a turn for each player. `inMorning` is called before a person's turn ends, `inEvening` after
// every turn, the computer's too.
void LetAllPlay(const std::function<void(const Player&)>& inMorning,
                const std::function<void(const Player&)>& inEvening = {});
