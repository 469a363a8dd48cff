// Sound files that didn't come with the game.
#pragma once

#include "ports/port.h"

namespace SoundFiles {

inline Port<QString(const QString& file)> FaultOf{
    "SoundFiles::FaultOf"};  // why it can't be played; empty when it can

}  // namespace SoundFiles
