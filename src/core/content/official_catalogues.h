// The catalogues of units and terrain that the game ships with. Each has one instance and one file in the
// data folder. Rules read the working catalogues, to which mods add their changes; the pristine ones take
// them back.
#pragma once

#include "base/symbol.h"

#include <QString>

#include <memory>
#include <vector>

class RecordType;
struct Tile;
struct Unit;

// The working catalogue of unit classes.
struct OfficialUnits {
    static const RecordType& record();
    static OfficialUnits& GetInstance();
    static QString filePath();
    static void Load();  // a failure is thrown and changes nothing
    static void Load(const QByteArray& file);
    static void Save();
    static void ResetFromOriginal();  // reads the pristine file anew and shares its list
    // Shipped with the game, as the last loaded file of this catalogue says.
    static bool IsOfficialUnit(const Unit* unit);
    static bool IsOfficialUnit(Symbol country, Symbol name);

    std::shared_ptr<std::vector<std::shared_ptr<Unit>>> Units;
};

// The working catalogue of terrain.
struct OfficialTiles {
    static const RecordType& record();
    static OfficialTiles& GetInstance();
    static QString filePath();
    static void Load();
    static void Load(const QByteArray& file);
    static void Save();
    static void ResetFromOriginal();

    std::shared_ptr<std::vector<std::shared_ptr<Tile>>> Tiles;
};

// The unit classes as shipped, before mods change them.
struct OfficialUnitsORIGINAL {
    static const RecordType& record();
    static OfficialUnitsORIGINAL& GetInstance();
    static QString filePath();
    static void Load();
    static void Save();

    std::shared_ptr<std::vector<std::shared_ptr<Unit>>> Units;
};

// The terrain as shipped, before mods change it.
struct OfficialTilesORIGINAL {
    static const RecordType& record();
    static OfficialTilesORIGINAL& GetInstance();
    static QString filePath();
    static void Load();
    static void Save();

    std::shared_ptr<std::vector<std::shared_ptr<Tile>>> Tiles;
};
