// The catalogues that come with the program.
#pragma once

#include <QString>

// Loads the catalogues and copies them into the player's data folder. A copy that fails is thrown; the
// catalogues are loaded all the same.
void WriteAllFilesToDisk();

const QString& HashOfShippedCatalogues();  // the same for players whose units have the same figures
