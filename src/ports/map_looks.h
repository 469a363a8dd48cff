// What the battle scene asks of the drawings and layers on its map.
#pragma once

#include "ports/port.h"

class LineObject;
struct Player;

namespace MapLooks {

inline Port<void(LineObject& line)> EraseLine{"MapLooks::EraseLine"};  // one that a player drew
// The player's turn begins, or its drawings have changed: the map shows them, as far as they are for this
// device.
inline Port<void(const Player* player)> ShowLinesOf{"MapLooks::ShowLinesOf"};

inline Port<bool()> IsErasingOrDrawing{"MapLooks::IsErasingOrDrawing"};  // the player holds pen or eraser

// How well a player's units are supplied
inline Port<bool()> IsSupplyMapShown{"MapLooks::IsSupplyMapShown"};
inline Port<void()> ToggleSupplyMap{"MapLooks::ToggleSupplyMap"};

}  // namespace MapLooks
