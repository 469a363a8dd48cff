// How hexes look, as far as rules ask for it.
#pragma once

#include "ports/port.h"

class LineObject;
struct Tile;

namespace MapLooks {

// A picture for the hex's season, type and name exists. Without a screen every kind counts as drawn.
inline Port<bool(const Tile& tile)> HasTileSprite{"MapLooks::HasTileSprite",
                                                  [](const Tile&) { return true; }};
inline Port<void(const Tile& tile)> SetSprite{"MapLooks::SetSprite"};  // draws the hex anew
inline Port<void(LineObject& line)> EraseLine{"MapLooks::EraseLine"};  // one that a player drew

}  // namespace MapLooks
