#include "core/content/shipped_files.h"

#include "base/files.h"
#include "core/content/official_catalogues.h"
#include "host/assets.h"

void WriteAllFilesToDisk() {
    const auto lay = [](const char* shipped, const QString& working, const QString& pristine) {
        const QByteArray bytes = Assets::ReadData(QString("catalogues/") + shipped);
        Files::Write(pristine, bytes);
        Files::Write(working, bytes);
    };
    lay("Official units", OfficialUnits::filePath(), OfficialUnitsORIGINAL::filePath());
    OfficialUnits::Load();
    OfficialUnits::ResetFromOriginal();
    lay("Official tiles", OfficialTiles::filePath(), OfficialTilesORIGINAL::filePath());
    OfficialTiles::Load();
    OfficialTiles::ResetFromOriginal();
}
