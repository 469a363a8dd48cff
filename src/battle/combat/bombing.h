// Attacks on a hex itself: its bridge, or what stands in its town.
#pragma once

struct Tile;
class TileGO;
class UnitGO;

// Bombs a bridge or a victory point among the marked targets, and no other hex. BombHex doesn't use up a
// missile, which can then hit the unit on the hex too.
bool BombHex(UnitGO& attacker, TileGO& hex);
void AttackTile(UnitGO& attacker, TileGO& hex);  // the order to bomb a hex, which costs a missile

// A hex can be destroyed if there is a picture of its ruin. DestroyTile doesn't ask for one, and tells peers.
bool IsDestroyable(const Tile& tile);
void DestroyTile(Tile& tile);
