// Whether a save keeps all of the running game.
#pragma once

#include <QString>

QString DigestOfGame();  // the same when it is the same
void Reopen();           // saves and loads it, and names what isn't as it was
