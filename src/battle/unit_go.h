// A unit in the battle scene: its place and the state of its moves and fights.
#pragma once

struct Unit;
class TileGO;

class UnitGO {
  public:
    Unit* unit = nullptr;
    TileGO* tileGO = nullptr;
    UnitGO* targetedUnitGO = nullptr;  // whom it is attacking; every caller of an attack sets it first
};
