// What happens before the main menu is shown, at the program's start and after every game.
#pragma once

#include <QStringList>

// Forgets the last game, reads the settings, and lays out folders and catalogues. The menu opens in any case:
// what went wrong is told.
QStringList StartUp();
