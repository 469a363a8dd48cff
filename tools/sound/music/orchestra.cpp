/*
 * Holds the fixed table of instruments and finds one by its name, with a ScoreError for a name
 * that isn't in it.
 */
#include "orchestra.h"

#include "score.h"

namespace {

// The values follow the order of the fields in Instrument. A range must span at least an octave,
// or Arranger::Play() could shift a note right past it. The players with 0 as their last value are
// those that IsStruck() lists in performer.cpp.
constexpr Instrument kOrchestra[] = {
    {"violins", 48, 55, 91, 100, 34, 62, 0.05},     {"violins2", 48, 55, 84, 84, 48, 64, 0.05},
    {"violas", 48, 48, 76, 84, 74, 64, 0.05},       {"cellos", 48, 36, 67, 92, 86, 60, 0.05},
    {"basses", 43, 28, 55, 84, 96, 60, 0.03},       {"violin", 40, 55, 91, 78, 44, 66, 0.03},
    {"cello", 42, 36, 76, 96, 78, 62, 0.03},        {"tremolo", 44, 43, 84, 84, 56, 74, 0.04},
    {"pizzicato", 45, 28, 79, 88, 80, 60, 0},       {"harp", 46, 31, 96, 84, 30, 70, 0},
    {"piano", 0, 28, 100, 127, 58, 56, 0},          {"timpani", 47, 36, 57, 92, 66, 92, 0},
    {"flute", 73, 60, 91, 83, 54, 72, 0.02},        {"oboe", 68, 58, 86, 74, 60, 70, 0.02},
    {"english_horn", 69, 52, 77, 90, 62, 70, 0.02}, {"clarinet", 71, 50, 88, 63, 68, 70, 0.02},
    {"bassoon", 70, 34, 67, 78, 70, 68, 0.02},      {"horn", 60, 41, 77, 82, 38, 86, 0.03},
    {"trombones", 57, 40, 67, 70, 82, 88, 0.02},    {"tuba", 58, 26, 53, 70, 88, 84, 0.02},
    {"choir", 53, 48, 77, 78, 64, 92, 0.06},        {"drums", -1, 27, 87, 76, 60, 104, 0},
};

}  // namespace

// The reference points into the static table, so it stays valid and may be kept.
const Instrument& FindInstrument(const QString& name) {
    for (const Instrument& one : kOrchestra) {
        if (name == one.name) return one;
    }
    throw ScoreError("nobody plays the " + name.toStdString());
}
