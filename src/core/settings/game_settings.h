// The rules that a game carries with it, as they are stored in its save.
#pragma once

#include "core/settings/rules.h"

class RecordType;

struct GameSettings : Rules {
    static const RecordType& record();

    bool isBackup = false;    // never set; older programs marked their copy of the player's rules with it
    bool saveLocked = false;  // the game is played by these rules, whatever the player's own are
};
