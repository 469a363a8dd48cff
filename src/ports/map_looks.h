// What the battle scene asks of the drawings and layers on its map.
#pragma once

#include "ports/port.h"

class LineObject;
struct Player;

namespace MapLooks {

inline Port<void(LineObject& line)> EraseLine{"MapLooks::EraseLine"};  // one that a player drew

}  // namespace MapLooks

namespace DrawingManager {

inline Port<bool()> IsErasingOrDrawing{
    "DrawingManager::IsErasingOrDrawing"};  // the player holds pen or eraser

}  // namespace DrawingManager

// Shows how well a player's units are supplied.
namespace SupplyMapOverlay {

inline Port<bool()> IsVisible{"SupplyMapOverlay::IsVisible"};
inline Port<void(Player* player)> RefreshOverlay{"SupplyMapOverlay::RefreshOverlay"};
inline Port<void(Player* player)> ToggleSupplyMap{"SupplyMapOverlay::ToggleSupplyMap"};

}  // namespace SupplyMapOverlay
