// Allied places beside a hex: where ships repair, planes refuel and units get supplies.
#pragma once

struct Tile;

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

// The hex or one that touches it is such a place, undamaged and held by an ally of the current player, or of
// the player whose relations the players' "given player" flags hold.
bool IsThereACertainTileAround(const Tile& tile, Places place, bool compareToGivenPlayer = false);
