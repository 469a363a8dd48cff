#pragma once

#include "base/files.h"
#include "core/content/official_catalogues.h"
#include "folders.h"

// The shipped catalogues, as the program loads them.
inline void LoadOfficialContent() {
    Files::SetDataFolder(CONTENT_FOLDER "/catalogues");
    OfficialTiles::Load();
    OfficialUnits::Load();
    Files::SetDataFolder({});
}
