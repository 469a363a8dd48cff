/*
 * Turns a score into one list of timed notes per instrument. Arrange() first has LeadVoices() fix
 * four voices for each chord, then goes through the passages and lets each named texture add notes
 * by way of an Arranger, which sees just the chords of its own passage. Tunes and counter melodies
 * follow through PlayTune(), which doesn't fold them into an instrument's range. All notes gather
 * in out.parts, so an instrument with both a texture and a tune has them in one list. Merge() has
 * to run last, when these lists are complete.
 */
#include "arranger.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>

namespace {

enum { kBass, kTenor, kAlto, kSoprano };

class Arranger {
  public:
    explicit Arranger(Arrangement& out, const ScorePassage& passage) : out_(out), passage_(passage) {
        for (const Slot& slot : out.slots) {
            const double at = slot.chord.at;
            if (at > passage.at - 0.01 && at < passage.at + passage.beats - 0.01) slots_.push_back(&slot);
        }
    }

    // An instrument that can't reach a note plays it an octave away; a tune stays as it is written.
    void Play(const QString& player, double at, double length, int pitch, double loud = 1) {
        // An unknown name throws a ScoreError here. The two loops end within the range because
        // each range in the orchestra's table spans more than an octave: for the tuba, 26 to 53, a
        // 60 comes down to 48.
        const Instrument& instrument = FindInstrument(player);
        while (pitch < instrument.lowest) pitch += 12;
        while (pitch > instrument.highest) pitch -= 12;
        PlayAsWritten(player, at, length, pitch, loud);
    }
    void PlayAsWritten(const QString& player, double at, double length, int pitch, double loud) {
        out_.parts[player].push_back({{at, length, pitch}, loud * passage_.LevelAt(at)});
    }
    const std::vector<const Slot*>& slots() const { return slots_; }
    int meter() const { return out_.score.meter; }
    double end() const { return passage_.at + passage_.beats; }
    double level(double at) const { return passage_.LevelAt(at); }

    // One of the four voices from chord to chord. A note that stays is held, at most for two bars; where a
    // third lies between two notes, or the chord is long, the voice takes the note between on its way.
    void Sing(const QString& player, size_t voice, int octaves = 0, double loud = 1, bool walks = false) {
        for (size_t i = 0; i < slots_.size();) {
            const int pitch = slots_[i]->voices[voice];
            const double at = slots_[i]->chord.at;
            double length = slots_[i]->chord.length;
            size_t next = i + 1;
            // With four beats to the bar and three chords of 4 beats on one pitch, two of them
            // make 8 and the third would make 12, so the voice holds 8 beats and strikes again for
            // the last 4. A single chord longer than two bars stays whole.
            while (next < slots_.size() && slots_[next]->voices[voice] == pitch &&
                   length + slots_[next]->chord.length <= 2 * meter()) {
                length += slots_[next++]->chord.length;
            }
            const int then = next < slots_.size() ? slots_[next]->voices[voice] : pitch;
            // The note between takes the last beat, hence the 2 beats at least. From 60 to 64 over
            // 4 beats, with 62 in the scale but not 61, 60 sounds for 3 beats and 62 for 1. After
            // the last chord, then equals pitch and nothing is added.
            const int between = walks && length >= 2 ? NoteBetween(pitch, then) : 0;
            Play(player, at, between ? length - 1 : length, pitch + 12 * octaves, loud);
            if (between) Play(player, at + length - 1, 1, between + 12 * octaves, loud * 0.92);
            i = next;
        }
    }

    // Broken chords: which voice sounds on each half of a beat, -1 for none.
    void Break(const QString& player, const std::vector<int>& pattern, double step, int octaves,
               double loud) {
        for (const Slot* slot : slots_) {
            const int count = int(std::lround(slot->chord.length / step));
            for (int i = 0; i < count; ++i) {
                const double at = slot->chord.at + i * step;
                // The place counts from the bar line, not from the chord, so a chord that enters
                // in mid-bar joins the pattern there. With steps of 0.5 and four beats to the bar,
                // beat 9.5 gives 1.5 / 0.5 = place 3.
                const auto place = size_t(std::lround(std::fmod(at, meter()) / step)) % pattern.size();
                // The first step of a chord is the bass whatever the pattern says, so a pattern
                // that begins with rests still marks the change of harmony.
                const int voice = i == 0 ? kBass : pattern[place];
                if (voice < 0) continue;
                const int up = voice >= 4 ? 12 : 0;  // 4 to 7 are the voices an octave higher
                const double length = std::min(double(count - i) * step, 2.0);
                Play(player, at, length, slot->voices[size_t(voice % 4)] + 12 * octaves + up,
                     loud * (i == 0 ? 1 : 0.78));
            }
        }
    }

    // Strokes on a drum: places in the bar, and how hard.
    void Beat(int drum, const std::vector<std::pair<double, double>>& strokes, int everyBars = 1) {
        const int bars = int(std::lround(passage_.beats / meter()));
        for (int bar = 0; bar < bars; bar += everyBars) {
            for (const auto& [place, loud] : strokes) {
                if (place < meter() * everyBars)
                    Play("drums", passage_.at + bar * meter() + place, 0.5, drum, loud);
            }
        }
    }

  private:
    // Looks from pitch towards then and takes the first note of the scale, if the two lie three or
    // four semitones apart. 0 means there is none, and Sing() tests it as false.
    int NoteBetween(int pitch, int then) const {
        const int way = std::abs(then - pitch);
        if (way != 3 && way != 4) return 0;
        for (int step = 1; step < way; ++step) {
            const int between = pitch + (then > pitch ? step : -step);
            if (out_.score.IsInScale(between, passage_.by)) return between;
        }
        return 0;
    }

    Arrangement& out_;
    const ScorePassage& passage_;
    std::vector<const Slot*> slots_;
};

void Strings(Arranger& play) {
    play.Sing("violins2", kSoprano, 0, 0.8);
    play.Sing("violas", kAlto, 0, 0.85, true);
    play.Sing("cellos", kTenor, 0, 0.9, true);
    play.Sing("basses", kBass, 0, 0.95);
}
// The basses double the cellos an octave lower where they can: a bass voice of 40 sounds as 28,
// but 36 would become 24, below their lowest note, so Play() lifts it back to 36.
void LowStrings(Arranger& play) {
    play.Sing("violas", kTenor, 0, 0.9, true);
    play.Sing("cellos", kBass, 0, 0.9);
    play.Sing("basses", kBass, -1, 0.7);
}
void HighStrings(Arranger& play) {  // thin ice
    play.Sing("violins", kSoprano, 1, 0.6);
    play.Sing("violins2", kAlto, 1, 0.55);
}
void Tremolo(Arranger& play) {
    for (const size_t voice : {kTenor, kAlto, kSoprano}) play.Sing("tremolo", voice, 0, 0.7);
}
void Horns(Arranger& play) {
    play.Sing("horn", kTenor, 0, 0.8);
    play.Sing("horn", kAlto, 0, 0.75);
}
void Trombones(Arranger& play) {
    for (const Slot* slot : play.slots()) {
        const int bass = slot->voices[kBass];
        play.Play("trombones", slot->chord.at, slot->chord.length, bass < 40 ? bass + 12 : bass, 0.85);
        play.Play("trombones", slot->chord.at, slot->chord.length, slot->voices[kTenor], 0.75);
    }
}
void Tuba(Arranger& play) {
    play.Sing("tuba", kBass, 0, 0.8);
}
void Choir(Arranger& play) {
    play.Sing("choir", kAlto, 0, 0.8);
    play.Sing("choir", kSoprano, 0, 0.8);
}
void Piano(Arranger& play) {
    play.meter() == 4 ? play.Break("piano", {0, 1, 2, 3, 2, 1, 2, 1}, 0.5, 0, 0.72)
                      : play.Break("piano", {0, 1, 2, 3, 2, 1}, play.meter() == 6 ? 1 : 0.5, 0, 0.72);
}
void PianoBells(Arranger& play) {  // single high notes, as of a clock
    play.Break("piano", {-1, -1, 7, -1, -1, -1, 6, -1}, 0.5, 0, 0.6);
}
void Harp(Arranger& play) {
    play.meter() == 6 ? play.Break("harp", {0, 2, 3, 6, 3, 2}, 1, 0, 0.75)
                      : play.Break("harp", {0, 1, 2, 3, 6, 7, -1, -1}, 0.5, 0, 0.75);
}
void Pulse(Arranger& play) {  // short notes low down: engines far off
    for (const Slot* slot : play.slots()) {
        for (double at = 0; at < slot->chord.length - 0.01; at += 0.5) {
            const bool isStrong = std::fmod(slot->chord.at + at, 1) < 0.01;
            const int pitch = slot->voices[kBass] + (slot->voices[kBass] < 43 ? 12 : 0);
            play.Play("cello", slot->chord.at + at, 0.34, pitch, isStrong ? 0.72 : 0.55);
        }
    }
}
void Plucked(Arranger& play) {
    for (const Slot* slot : play.slots()) {
        for (double at = 0; at < slot->chord.length - 0.01; at += 1) {
            const int beat = int(std::lround(slot->chord.at + at)) % play.meter();
            // In bars of four, a chord that fills the bar gives bass, chord, rest, chord; in bars
            // of three, bass, chord, chord. The bass falls on the chord's own start, even on an
            // odd beat.
            if (at == 0) {
                play.Play("pizzicato", slot->chord.at, 0.8, slot->voices[kBass], 0.9);
            } else if (beat % 2 == 1 || play.meter() == 3) {
                play.Play("pizzicato", slot->chord.at + at, 0.6, slot->voices[kTenor], 0.6);
                play.Play("pizzicato", slot->chord.at + at, 0.6, slot->voices[kAlto], 0.6);
            }
        }
    }
}
void Timpani(Arranger& play) {
    for (const Slot* slot : play.slots()) {
        const int pitch = slot->voices[kBass] + (slot->voices[kBass] < 40 ? 12 : 0);
        if (std::fmod(slot->chord.at, play.meter()) > 0.01) continue;
        play.Play("timpani", slot->chord.at, 1.5, pitch, 0.8);
        if (slot->chord.length >= play.meter()) {
            play.Play("timpani", slot->chord.at + play.meter() - 1, 0.5, pitch, 0.45);
            play.Play("timpani", slot->chord.at + play.meter() - 0.5, 0.5, pitch, 0.55);
        }
    }
}
void Roll(Arranger& play) {  // the kettledrums rise under the last bar
    // The passage must have at least one chord, as back() is called without a check.
    const int pitch = play.slots().back()->voices[kBass];
    for (double at = play.end() - play.meter(); at < play.end() - 0.01; at += 0.125) {
        const double share = 1 - (play.end() - at) / play.meter();
        play.Play("timpani", at, 0.2, pitch < 40 ? pitch + 12 : pitch, 0.25 + 0.5 * share);
    }
}
void FarDrums(Arranger& play) {
    constexpr int kBassDrum = 36;
    // In bars of four, the cycle of two bars has strokes at 0, 6.5 and 7. In bars of three the
    // last would fall on 6, the start of the next cycle, and Beat() drops it.
    play.Beat(kBassDrum, {{0, 0.75}, {play.meter() + 2.5, 0.4}, {play.meter() + 3.0, 0.55}}, 2);
}
void FarSnare(Arranger& play) {  // a column marches beyond the hills
    constexpr int kSnare = 38;
    play.Beat(kSnare,
              {{0, 0.34}, {1, 0.22}, {1.5, 0.2}, {2, 0.3}, {3, 0.2}, {3.25, 0.16}, {3.5, 0.2}, {3.75, 0.22}});
}

const QMap<QString, void (*)(Arranger&)> kTextures = {
    {"strings", Strings}, {"low", LowStrings},      {"high", HighStrings}, {"tremolo", Tremolo},
    {"horns", Horns},     {"trombones", Trombones}, {"tuba", Tuba},        {"choir", Choir},
    {"piano", Piano},     {"bells", PianoBells},    {"harp", Harp},        {"pulse", Pulse},
    {"plucked", Plucked}, {"timpani", Timpani},     {"roll", Roll},        {"drums", FarDrums},
    {"snare", FarSnare},
};

// Long notes and high ones are a little louder, and so is the first of the bar: as a singer would do it.
void PlayTune(Arranger& play, const Score& score, const std::vector<Note>& notes, const QString& player) {
    // A player may carry a shift in octaves: "violins+1" gives the name violins and 1, "cello-1"
    // gives cello and -1, and a bare name leaves an empty rest, which toInt() reads as 0.
    const QString name = player.section(QRegularExpression("[+-]"), 0, 0);
    const int octaves = player.mid(name.size()).toInt();
    // Called for its ScoreError alone: PlayAsWritten() doesn't check the name and would start a
    // new part for it.
    FindInstrument(name);
    double sum = 0;
    for (const Note& note : notes) sum += note.pitch;
    const double middle = notes.empty() ? 0 : sum / double(notes.size());
    for (const Note& note : notes) {
        // A note on a strong beat, 2 beats long and 5 semitones above the average, gets 0.05 +
        // 0.04 + 0.05 and so 1.2 times the passage's level. Length counts up to 3 beats, pitch up
        // to 8 semitones either way.
        const double accent = (score.IsStrong(note.at) ? 0.05 : 0) + std::min(0.06, 0.02 * note.length) +
                              std::clamp((note.pitch - middle) * 0.01, -0.08, 0.08);
        play.PlayAsWritten(name, note.at, note.length, note.pitch + 12 * octaves, 1.06 + accent);
    }
}

// Notes of the same pitch that overlap are played once.
void Merge(std::vector<Played>& part) {
    std::stable_sort(part.begin(), part.end(), [](const Played& a, const Played& b) {
        // With pitch as the first key, repeats of a pitch lie side by side, and comparing with the
        // last merged note is enough.
        return std::tie(a.pitch, a.at) < std::tie(b.pitch, b.at);
    });
    std::vector<Played> merged;
    for (const Played& note : part) {
        if (!merged.empty() && merged.back().pitch == note.pitch) {
            Played& last = merged.back();
            if (note.at < last.at + 0.05) {
                last.length = std::max(last.length, note.length);
                last.loud = std::max(last.loud, note.loud);
                continue;
            }
            // The earlier note ends 0.02 beats before its pitch is struck again: one from 0 for 4
            // beats is cut to 1.98 if the next begins at 2. Otherwise its end would fall into the
            // later note and stop that one on the shared channel.
            last.length = std::min(last.length, note.at - last.at - 0.02);
        }
        merged.push_back(note);
    }
    std::stable_sort(merged.begin(), merged.end(), [](auto& a, auto& b) { return a.at < b.at; });
    part = std::move(merged);
}

}  // namespace

Arrangement Arrange(const Score& score) {
    Arrangement out{score, LeadVoices(score), {}};
    for (const ScorePassage& passage : score.passages) {
        Arranger play(out, passage);
        for (const QString& texture : passage.with) {
            // On a const QMap, [] gives a default value for a missing key, here a null function
            // pointer, so the name has to be checked before the call.
            if (!kTextures.contains(texture)) throw ScoreError("no texture " + texture.toStdString());
            kTextures[texture](play);
        }
        for (const QString& player : passage.tune) PlayTune(play, score, passage.tuneNotes, player);
        for (const QString& player : passage.counter) PlayTune(play, score, passage.counterNotes, player);
    }
    for (auto& [player, part] : out.parts) Merge(part);
    return out;
}
