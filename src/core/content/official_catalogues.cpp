#include "core/content/official_catalogues.h"

#include "base/files.h"
#include "core/persistence/record.h"
#include "core/world/tile.h"
#include "units/unit.h"

#include <unordered_set>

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

namespace {

// The official (country, name) pairs, as the working file held them when it was last read.
using UnitKey = std::pair<Symbol, Symbol>;
struct UnitKeyHash {
    size_t operator()(const UnitKey& key) const {
        return std::hash<Symbol>()(key.first) * 31 + std::hash<Symbol>()(key.second);
    }
};
std::unordered_set<UnitKey, UnitKeyHash>& unitKeys() {
    static std::unordered_set<UnitKey, UnitKeyHash> keys;
    return keys;
}

template <typename List>
std::shared_ptr<List> OrEmpty(std::shared_ptr<List> list) {
    return list ? list : std::make_shared<List>();
}

}  // namespace

OfficialUnits& OfficialUnits::GetInstance() {
    static OfficialUnits catalogue{OrEmpty(decltype(Units)())};
    return catalogue;
}
OfficialTiles& OfficialTiles::GetInstance() {
    static OfficialTiles catalogue{OrEmpty(decltype(Tiles)())};
    return catalogue;
}
OfficialUnitsORIGINAL& OfficialUnitsORIGINAL::GetInstance() {
    static OfficialUnitsORIGINAL catalogue{OrEmpty(decltype(Units)())};
    return catalogue;
}
OfficialTilesORIGINAL& OfficialTilesORIGINAL::GetInstance() {
    static OfficialTilesORIGINAL catalogue{OrEmpty(decltype(Tiles)())};
    return catalogue;
}

QString OfficialUnits::filePath() {
    return Files::DataFolder() + "/Official units.txt";
}
QString OfficialTiles::filePath() {
    return Files::DataFolder() + "/Official tiles.txt";
}
QString OfficialUnitsORIGINAL::filePath() {
    return Files::DataFolder() + "/Official units ORIGINAL.txt";
}
QString OfficialTilesORIGINAL::filePath() {
    return Files::DataFolder() + "/Official tiles ORIGINAL.txt";
}

bool OfficialUnits::IsOfficialUnit(const Unit* unit) {
    return unit && IsOfficialUnit(unit->Country, unit->Name);
}
bool OfficialUnits::IsOfficialUnit(Symbol country, Symbol name) {
    return unitKeys().contains({country, name});
}
