#include "core/content/shipped_files.h"

#include "base/files.h"
#include "core/content/official_catalogues.h"
#include "host/assets.h"

#include <QFileInfo>

// Most often the file is there already, and a disk may take long to write.
static void Lay(const QString& path, const QByteArray& bytes) {
    if (!QFileInfo(path).isFile() || Files::Read(path) != bytes) Files::Write(path, bytes);
}

void WriteAllFilesToDisk() {
    const auto lay = [](const char* shipped, const QString& working, const QString& pristine) {
        const QByteArray bytes = Assets::ReadData(QString("catalogues/") + shipped);
        Lay(pristine, bytes);
        Lay(working, bytes);
    };
    lay("Official units", OfficialUnits::filePath(), OfficialUnitsORIGINAL::filePath());
    OfficialUnits::Load();
    OfficialUnitsORIGINAL::GetInstance().Units = OfficialUnits::GetInstance().Units;  // the same bytes
    lay("Official tiles", OfficialTiles::filePath(), OfficialTilesORIGINAL::filePath());
    OfficialTiles::Load();
    OfficialTilesORIGINAL::GetInstance().Tiles = OfficialTiles::GetInstance().Tiles;
}
