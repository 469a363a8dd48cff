#include "core/content/official_catalogues.h"

#include "core/persistence/record.h"
#include "core/world/tile.h"
#include "units/unit.h"

const RecordType& OfficialUnits::record() {
    static const RecordType type = RecordType::of<OfficialUnits>("OfficialUnits", RecordType::Class,
                                                                 {
                                                                     Property("Units", &OfficialUnits::Units),
                                                                 });
    return type;
}

const RecordType& OfficialTiles::record() {
    static const RecordType type = RecordType::of<OfficialTiles>("OfficialTiles", RecordType::Class,
                                                                 {
                                                                     Property("Tiles", &OfficialTiles::Tiles),
                                                                 });
    return type;
}

const RecordType& OfficialUnitsORIGINAL::record() {
    static const RecordType type =
        RecordType::of<OfficialUnitsORIGINAL>("OfficialUnitsORIGINAL", RecordType::Class,
                                              {
                                                  Property("Units", &OfficialUnitsORIGINAL::Units),
                                              });
    return type;
}

const RecordType& OfficialTilesORIGINAL::record() {
    static const RecordType type =
        RecordType::of<OfficialTilesORIGINAL>("OfficialTilesORIGINAL", RecordType::Class,
                                              {
                                                  Property("Tiles", &OfficialTilesORIGINAL::Tiles),
                                              });
    return type;
}
