// The catalogues of units and terrain that the game ships with.
#pragma once

#include <memory>
#include <vector>

class RecordType;
struct Tile;
struct Unit;

// The working catalogue of unit classes.
struct OfficialUnits {
    static const RecordType& record();

    std::shared_ptr<std::vector<std::shared_ptr<Unit>>> Units;
};

// The working catalogue of terrain.
struct OfficialTiles {
    static const RecordType& record();

    std::shared_ptr<std::vector<std::shared_ptr<Tile>>> Tiles;
};

// The unit classes as shipped, before mods change them.
struct OfficialUnitsORIGINAL {
    static const RecordType& record();

    std::shared_ptr<std::vector<std::shared_ptr<Unit>>> Units;
};

// The terrain as shipped, before mods change it.
struct OfficialTilesORIGINAL {
    static const RecordType& record();

    std::shared_ptr<std::vector<std::shared_ptr<Tile>>> Tiles;
};
