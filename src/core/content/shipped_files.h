// The catalogues that come with the program.
#pragma once

#include <QString>

// Loads them and lays them into the player's data folder. That may fail, which is thrown; they are loaded all
// the same.
void WriteAllFilesToDisk();

const QString& HashOfShippedCatalogues();  // the same for players whose units have the same figures
