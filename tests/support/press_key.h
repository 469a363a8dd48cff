#pragma once

#include "host/host.h"
#include "host/input.h"

// Down for a frame, then up again.
inline void PressKey(KeyCode key) {
    Input::Press(key);
    Host::Frame(0.02);
    Input::Release(key);
    Host::Frame(0.02);
}
