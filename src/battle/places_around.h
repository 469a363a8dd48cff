// Allied places beside a hex: where ships repair, planes refuel and units get supplies.
#pragma once

#include <initializer_list>

struct Player;
struct Tile;
class UnitGO;

enum class Places {
    Harbour,
    BigHarbour,
    SmallHarbour,
    City,
    Town,
    Village,
    Factory,
    Airport,
    Reinforcement,
    Railroad  // whoever owns it
};

// The hex or one that touches it is such a place, undamaged and held by the player or an ally. With none
// named it is the current player.
bool IsThereACertainTileAround(const Tile& tile, Places place, const Player* player = nullptr);
bool IsBeside(const UnitGO& unitGO, std::initializer_list<Places> places);  // any of them, for its owner
