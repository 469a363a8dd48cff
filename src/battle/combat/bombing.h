// A bomber strikes what stands on the ground itself.
#pragma once

class TileGO;
class UnitGO;

// A bridge or a victory point among the marked targets; others stay as they are. A missile survives it, so
// that it can hit the unit there too.
bool BombHex(UnitGO& attacker, TileGO& hex);
