// What the battle scene asks of the drawings and layers on its map.
#pragma once

#include "host/assets.h"
#include "ports/port.h"

class LineObject;
class TileGO;
struct Player;

namespace MapLooks {

inline Port<void(LineObject& line)> EraseLine{"MapLooks::EraseLine"};          // one that a player drew
inline Port<void(const Player* player)> ShowLinesOf{"MapLooks::ShowLinesOf"};  // now it has the turn
inline Port<void(TileGO& hex, const Sprite& before)> FadeTile{"MapLooks::FadeTile"};  // from how it looked

inline Port<bool()> IsErasingOrDrawing{"MapLooks::IsErasingOrDrawing"};  // the player holds pen or eraser

// How well a player's units are supplied
inline Port<bool()> IsSupplyMapShown{"MapLooks::IsSupplyMapShown"};
inline Port<void(Player* player)> RefreshSupplyMap{"MapLooks::RefreshSupplyMap"};
inline Port<void(Player* player)> ToggleSupplyMap{"MapLooks::ToggleSupplyMap"};

}  // namespace MapLooks
