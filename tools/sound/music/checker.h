// What a teacher of harmony would mark in a score, and what would tire those who hear it.
#pragma once

#include "arranger.h"

QStringList CheckMusic(const Arrangement& music);
// How the finished recording sounds as a whole.
QStringList CheckRecording(const std::vector<float>& frames);
