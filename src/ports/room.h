// What a real-time room does at all its members at once.
#pragma once

#include "ports/port.h"

namespace Room {

inline Port<void(const QString& name)> LoadScene{"Room::LoadScene"};  // here too

}  // namespace Room
