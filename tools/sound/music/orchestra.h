// The instruments: what they can play, where they sit, how soon they sound.
#pragma once

#include <QString>

struct Instrument {
    const char* name;
    int program;  // of General MIDI; -1 for drums
    int lowest, highest;
    int volume;        // 0 to 127
    int place;         // 0 left, 127 right
    int hall = 60;     // how much of the room is heard, 0 to 127
    double early = 0;  // seconds by which the player must begin earlier to be in time
};

const Instrument& FindInstrument(const QString& name);  // a ScoreError when there is none
