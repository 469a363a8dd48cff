// Attacks on a hex itself: its bridge, or what stands in its town.
#pragma once

struct Tile;
class TileGO;
class UnitGO;

// A bridge or a victory point among the marked targets; others stay as they are. A missile survives it, so
// that it can hit the unit there too.
bool BombHex(UnitGO& attacker, TileGO& hex);
void AttackTile(UnitGO& attacker, TileGO& hex);  // the order to do so, which costs the missile

// Whatever the reason; peers hear of it. Only what has a picture of its ruin can be destroyed.
bool IsDestroyable(const Tile& tile);
void DestroyTile(Tile& tile);
