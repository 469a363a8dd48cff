// Where a ship can bring troops, by a plain flood over the sea, to judge their voyages by.
#pragma once

struct Tile;
struct Unit;

// Whether the port's sea leads to a coast that spares the unit half of the march to the place
bool LeadsShip(const Unit& unit, const Tile& port, const Tile& place);
// The free hex, not far round by sea, from which the unit has the shortest march to the place. None when no
// march is shorter than that from `port`, if given: there the unit went aboard.
const Tile* FindLanding(const Unit& unit, const Tile& ship, const Tile& place, const Tile* port);
