#include "core/content/mod_stores.h"

#include "core/persistence/record.h"
#include "core/world/tile.h"
#include "heroes/hero.h"
#include "units/unit.h"

const RecordType& CustomUnits::record() {
    static const RecordType type =
        RecordType::of<CustomUnits>("CustomUnits", RecordType::Class,
                                    {
                                        Property("ListOfCustomUnits", &CustomUnits::ListOfCustomUnits),
                                        Unstored("_itemsFromCSV", &CustomUnits::_itemsFromCSV),
                                    });
    return type;
}

const RecordType& CustomTiles::record() {
    static const RecordType type =
        RecordType::of<CustomTiles>("CustomTiles", RecordType::Class,
                                    {
                                        Property("ListOfCustomTiles", &CustomTiles::ListOfCustomTiles),
                                        Unstored("_itemsFromCSV", &CustomTiles::_itemsFromCSV),
                                    });
    return type;
}

const RecordType& CustomCountries::record() {
    static const RecordType type = RecordType::of<CustomCountries>(
        "CustomCountries", RecordType::Class,
        {
            Property("ListOfCustomCountries", &CustomCountries::ListOfCustomCountries),
            Unstored("_itemsFromCSV", &CustomCountries::_itemsFromCSV),
        });
    return type;
}

const RecordType& ModifiedBaseUnits::record() {
    static const RecordType type =
        RecordType::of<ModifiedBaseUnits>("ModifiedBaseUnits", RecordType::Class,
                                          {
                                              Property("Units", &ModifiedBaseUnits::Units),
                                              Property("units", &ModifiedBaseUnits::units),
                                          });
    return type;
}

const RecordType& ModifiedBaseTiles::record() {
    static const RecordType type =
        RecordType::of<ModifiedBaseTiles>("ModifiedBaseTiles", RecordType::Class,
                                          {
                                              Property("tiles", &ModifiedBaseTiles::tiles),
                                          });
    return type;
}

const RecordType& ModdedHeroes::record() {
    static const RecordType type =
        RecordType::of<ModdedHeroes>("ModdedHeroes", RecordType::Class,
                                     {
                                         Property("heroes", &ModdedHeroes::heroes),
                                         Unstored("_itemsFromCSV", &ModdedHeroes::_itemsFromCSV),
                                     });
    return type;
}
