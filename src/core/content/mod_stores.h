// What a mod adds to the catalogues or changes in them.
#pragma once

#include "base/ordered.h"
#include "base/symbol.h"

#include <QString>

#include <memory>
#include <vector>

class RecordType;
struct Hero;
struct Tile;
struct Unit;

// Unit classes that a mod adds.
struct CustomUnits {
    static const RecordType& record();

    std::vector<std::shared_ptr<Unit>> ListOfCustomUnits;
    std::vector<std::shared_ptr<Unit>> _itemsFromCSV;
};

// Terrain that a mod adds.
struct CustomTiles {
    static const RecordType& record();

    std::vector<std::shared_ptr<Tile>> ListOfCustomTiles;
    std::vector<std::shared_ptr<Tile>> _itemsFromCSV;
};

// Countries that a mod adds.
struct CustomCountries {
    static const RecordType& record();

    std::vector<Symbol> ListOfCustomCountries;
    std::vector<Symbol> _itemsFromCSV;
};

// Changes of a mod to shipped unit classes.
struct ModifiedBaseUnits {
    static const RecordType& record();

    std::vector<std::shared_ptr<Unit>> Units;
    OrderedMap<QString, std::shared_ptr<Unit>> units;
};

// Changes of a mod to shipped terrain.
struct ModifiedBaseTiles {
    static const RecordType& record();

    OrderedMap<QString, std::shared_ptr<Tile>> tiles;
};

// Heroes that a mod adds.
struct ModdedHeroes {
    static const RecordType& record();

    std::vector<std::shared_ptr<Hero>> heroes;
    std::vector<std::shared_ptr<Hero>> _itemsFromCSV;
};
