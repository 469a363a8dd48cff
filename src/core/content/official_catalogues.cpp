/*
 * Holds the catalogues of shipped units and terrain, each in a working and an ORIGINAL form, and
 * moves them between memory and the data folder. Load fills the one instance of its class, Save
 * writes what that instance holds, and ResetFromOriginal reads the ORIGINAL file and hands its
 * list to the working catalogue. Loading the working units also refills the set of keys that
 * IsOfficialUnit asks, so that question makes sense only after a load.
 */
#include "core/content/official_catalogues.h"

#include "base/files.h"
#include "base/log.h"
#include "base/symbol_pair.h"
#include "core/persistence/object_blob.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

#include <QFileInfo>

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
std::unordered_set<SymbolPair, SymbolPairHash>& unitKeys() {
    static std::unordered_set<SymbolPair, SymbolPairHash> keys;
    return keys;
}

// Keeps the lists of the catalogues from being null, as the loop in OfficialUnits::Load goes
// through one without a check.
template <typename List>
std::shared_ptr<List> OrEmpty(std::shared_ptr<List> list) {
    return list ? list : std::make_shared<List>();
}

// The root of a catalogue file; pristine files hold the working class too.
template <typename Catalogue>
std::shared_ptr<Catalogue> ReadCatalogue(const QByteArray& file) {
    Boxed root;
    try {
        root = Utils::BlobToObject(file);
    } catch (const StoredDataError& error) {
        // Logged here and thrown on: the caller still has to deal with the failure.
        Log::Error("Save file is corrupted or incompatible: " + error.text());
        throw;
    }
    auto catalogue = root.to<std::shared_ptr<Catalogue>>();
    // The Load methods reach through this pointer at once, so a null root has to stop here.
    if (!catalogue) throw StoredDataError("The catalogue file is empty.");
    return catalogue;
}

QByteArray ReadCatalogueFile(const QString& path) {
    // A folder of that name is refused here as well, not only a missing file.
    if (!QFileInfo(path).isFile()) throw FileError("File not found.", path);
    try {
        return Files::Read(path);
    } catch (const FileError& error) {
        Log::Error("Could not read save file: " + error.message);
        throw;
    }
}

// The class given decides both the path and the content, so the four Save methods differ only in
// it.
template <typename Catalogue>
void WriteCatalogue() {
    Files::Write(Catalogue::filePath(), Utils::ObjectToBlob(Boxed::borrow(Catalogue::GetInstance())));
}

}  // namespace

// decltype(Units)() is a null pointer of the member's type, which OrEmpty turns into an empty
// list. The catalogue can thus be used before its first Load.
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

// A null unit isn't official. Only country and name are compared, so another record with the same
// pair, such as a copy, counts as official too.
bool OfficialUnits::IsOfficialUnit(const Unit* unit) {
    return unit && IsOfficialUnit(unit->Country, unit->Name);
}
bool OfficialUnits::IsOfficialUnit(Symbol country, Symbol name) {
    return unitKeys().contains({country, name});
}

void OfficialUnits::Load() {
    Load(ReadCatalogueFile(filePath()));
}
void OfficialUnits::Load(const QByteArray& file) {
    // The file is read and converted before anything is assigned: if that throws, the old list and
    // its keys stay as they were.
    GetInstance().Units = OrEmpty(ReadCatalogue<OfficialUnits>(file)->Units);
    // Without this, units that the new file no longer has would go on counting as official.
    unitKeys().clear();
    for (const std::shared_ptr<Unit>& unit : *GetInstance().Units)
        unitKeys().emplace(unit->Country, unit->Name);
}
void OfficialTiles::Load() {
    Load(ReadCatalogueFile(filePath()));
}
// Terrain has no set of keys, so replacing the list is all there is to do.
void OfficialTiles::Load(const QByteArray& file) {
    GetInstance().Tiles = OrEmpty(ReadCatalogue<OfficialTiles>(file)->Tiles);
}
// Reads the root as OfficialUnits and takes over only its list. The keys aren't touched, so
// loading pristine units doesn't change what IsOfficialUnit says.
void OfficialUnitsORIGINAL::Load() {
    GetInstance().Units = OrEmpty(ReadCatalogue<OfficialUnits>(ReadCatalogueFile(filePath()))->Units);
}
void OfficialTilesORIGINAL::Load() {
    GetInstance().Tiles = OrEmpty(ReadCatalogue<OfficialTiles>(ReadCatalogueFile(filePath()))->Tiles);
}

void OfficialUnits::Save() {
    WriteCatalogue<OfficialUnits>();
}
void OfficialTiles::Save() {
    WriteCatalogue<OfficialTiles>();
}
void OfficialUnitsORIGINAL::Save() {
    WriteCatalogue<OfficialUnitsORIGINAL>();
}
void OfficialTilesORIGINAL::Save() {
    WriteCatalogue<OfficialTilesORIGINAL>();
}

void OfficialUnits::ResetFromOriginal() {
    // Reads the file each time, so changes made to the ORIGINAL list in memory don't get into the
    // reset. If it throws, the working list is left as it was.
    OfficialUnitsORIGINAL::Load();
    // Hands over the pointer and not a copy: both catalogues hold the same list until one of them
    // gets another. The working file changes only with the next Save.
    GetInstance().Units = OfficialUnitsORIGINAL::GetInstance().Units;
}
// Works like the reset of units, with the same shared list afterwards.
void OfficialTiles::ResetFromOriginal() {
    OfficialTilesORIGINAL::Load();
    GetInstance().Tiles = OfficialTilesORIGINAL::GetInstance().Tiles;
}
