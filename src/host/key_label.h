// A key as the player knows it: "[", "U", "Left Control", "Keypad 0".
#pragma once

#include "host/key_code.h"

QString KeyLabel(KeyCode key);
