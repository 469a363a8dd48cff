// Whether a save keeps all of the running game.
#pragma once

#include <QString>

QString DigestOfGame();  // the same for the same game
void Reopen();           // saves and loads the running game, and prints what isn't as it was
