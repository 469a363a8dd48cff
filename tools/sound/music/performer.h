// Plays an arrangement as people would: never quite on the beat, with swells, and slower where a phrase ends.
#pragma once

#include "arranger.h"

#include <QByteArray>

// A standard MIDI file with a thousand ticks a second.
QByteArray Perform(const Arrangement& music);
