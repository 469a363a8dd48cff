// Waits that follow the animations, whoever acts; the computer player keeps to them.
#pragma once

#include "ports/port.h"

namespace Pacing {

inline Port<void(float seconds)> AIWaitInstruction{"Pacing::AIWaitInstruction"};  // 0 means one frame

}  // namespace Pacing
