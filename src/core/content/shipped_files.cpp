#include "core/content/shipped_files.h"

#include "base/files.h"
#include "base/hash.h"
#include "core/content/official_catalogues.h"
#include "host/assets.h"

#include <QFileInfo>

// Writes only what differs: most often the file is there already, and a disk may take long to write.
static void Lay(const QString& path, const QByteArray& bytes) {
    if (!QFileInfo(path).isFile() || Files::Read(path) != bytes) Files::Write(path, bytes);
}

static QByteArray ReadUnits() {
    return Assets::ReadData("catalogues/Official units");
}
static QByteArray ReadTiles() {
    return Assets::ReadData("catalogues/Official tiles");
}

const QString& HashOfShippedCatalogues() {
    static const QString hash = QString::fromLatin1(Sha256(ReadUnits() + ReadTiles()).toBase64());
    return hash;
}

void WriteAllFilesToDisk() {
    const QByteArray units = ReadUnits();
    const QByteArray tiles = ReadTiles();
    // Loaded before they are written: a full or protected disk must not cost the game its catalogues.
    OfficialUnits::Load(units);
    OfficialTiles::Load(tiles);
    OfficialUnitsORIGINAL::GetInstance().Units = OfficialUnits::GetInstance().Units;
    OfficialTilesORIGINAL::GetInstance().Tiles = OfficialTiles::GetInstance().Tiles;
    Lay(OfficialUnitsORIGINAL::filePath(), units);
    Lay(OfficialUnits::filePath(), units);
    Lay(OfficialTilesORIGINAL::filePath(), tiles);
    Lay(OfficialTiles::filePath(), tiles);
}
