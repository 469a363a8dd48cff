// Looks for faults in a score: what a teacher of harmony would mark, and what would tire listeners.
#pragma once

#include "arranger.h"

QStringList CheckMusic(const Arrangement& music);
// Checks the sound of the finished recording.
QStringList CheckRecording(const std::vector<float>& frames);
