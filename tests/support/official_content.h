#pragma once

#include "base/files.h"
#include "core/content/official_catalogues.h"
#include "folders.h"

// The shipped catalogues, as the program loads them.
template <typename... Catalogues>
void LoadOfficial() {
    Files::SetDataFolder(CONTENT_FOLDER "/catalogues");
    (Catalogues::Load(), ...);
    Files::SetDataFolder({});
}
