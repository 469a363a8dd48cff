/*
 * Reports what is wrong with an arrangement, or with its recording, as a list of sentences; an
 * empty list means that no check objected. CheckMusic() hands one list through the checks, which
 * read the music and append to it without changing the notes. Parallels are looked for again here
 * because LeadVoices() makes them expensive but doesn't rule them out. Times are in beats, and
 * comparisons allow about 0.01 for rounding.
 */
#include "checker.h"

#include "loudness.h"

#include <cmath>
#include <numeric>
#include <set>

namespace {

QString Place(const Arrangement& music, double beat) {
    // The 0.001 keeps a beat that rounding has put just short of a bar line from counting to the
    // bar before. Bars and beats run from 0 here and are printed from 1: beat 9.5 in bars of four
    // is bar 3, beat 2.5.
    const int bar = int(beat / music.score.meter + 0.001);
    for (const ScorePassage& passage : music.score.passages) {
        if (beat > passage.at + passage.beats - 0.01) continue;
        return QString("bar %1 (%2, line %3), beat %4")
            .arg(bar + 1)
            .arg(passage.theme)
            .arg(passage.line)
            .arg(beat - bar * music.score.meter + 1);
    }
    return "the end";
}

QString NameOf(int pitch) {
    static const char* names[] = {"C", "C#", "D", "Eb", "E", "F", "F#", "G", "Ab", "A", "Bb", "B"};
    return names[pitch % 12] + QString::number(pitch / 12 - 1);
}

// The last chord that has begun is the one that holds, which relies on the slots being in order of
// time. A beat before the first chord gets the first one. There must be at least one slot.
const Chord& ChordAt(const Arrangement& music, double beat) {
    const Chord* chord = &music.slots.front().chord;
    for (const Slot& slot : music.slots) {
        if (slot.chord.at < beat + 0.01) chord = &slot.chord;
    }
    return *chord;
}

void CheckParallels(const Arrangement& music, QStringList& faults) {
    static const char* names[] = {"bass", "tenor", "alto", "soprano"};
    for (size_t i = 1; i < music.slots.size(); ++i) {
        const Slot &from = music.slots[i - 1], &to = music.slots[i];
        for (size_t a = 0; a < 4; ++a) {
            for (size_t b = a + 1; b < 4; ++b) {
                if (AreParallel(from.voices[a], from.voices[b], to.voices[a], to.voices[b])) {
                    faults << Place(music, to.chord.at) +
                                  QString(": parallels of %1 and %2").arg(names[a], names[b]);
                }
            }
            // The tune's last note over the old chord and its first over the new one are the pair
            // that meets at the change. Either is 0 where no tune sounds, and then there is
            // nothing to compare.
            if (from.tuneLast && to.tuneFirst &&
                AreParallel(from.voices[a], from.tuneLast, to.voices[a], to.tuneFirst)) {
                faults << Place(music, to.chord.at) + QString(": parallels of %1 and tune").arg(names[a]);
            }
        }
    }
}

// Checks two tunes that sound together, where the chords change.
void CheckCounter(const Arrangement& music, const ScorePassage& passage, QStringList& faults) {
    const auto at = [](const std::vector<Note>& notes, double beat) {
        for (const Note& note : notes) {
            if (beat > note.at - 0.01 && beat < note.at + note.length - 0.01) return note.pitch;
        }
        return 0;
    };
    for (size_t i = 1; i < passage.chords.size(); ++i) {
        // 0.02 is more than the tolerance of 0.01 in at(), so a note that ends exactly on the
        // change is still found just before it, but no longer on it. A rest gives 0, and the
        // change is skipped.
        const double beat = passage.chords[i].at, before = beat - 0.02;
        const std::array<int, 4> pitches = {at(passage.counterNotes, before), at(passage.tuneNotes, before),
                                            at(passage.counterNotes, beat), at(passage.tuneNotes, beat)};
        if (std::count(pitches.begin(), pitches.end(), 0)) continue;
        if (AreParallel(pitches[0], pitches[1], pitches[2], pitches[3])) {
            faults << Place(music, beat) + ": parallels of the two tunes";
        }
    }
}

// A tone that is foreign to the chord on a strong beat must go on by a step, to one that belongs to it.
void CheckTune(const Arrangement& music, const std::vector<Note>& notes, QStringList& faults) {
    const auto isInChord = [&](double beat, int pitch) {
        const Chord& chord = ChordAt(music, beat);
        // The octave is taken off the note, so bass and tones have to be given as 0 to 11.
        return pitch % 12 == chord.bass ||
               std::find(chord.tones.begin(), chord.tones.end(), pitch % 12) != chord.tones.end();
    };
    for (size_t i = 0; i < notes.size(); ++i) {
        const Note& note = notes[i];
        const int next = i + 1 < notes.size() ? notes[i + 1].pitch : note.pitch;
        const int leap = next - note.pitch;
        const QString place = Place(music, note.at) + ": " + NameOf(note.pitch);
        if (!isInChord(note.at, note.pitch) && (music.score.IsStrong(note.at) || note.length >= 2)) {
            // A repeated note has a leap of 0 and resolves nothing, and the last note has no
            // successor to resolve to. Over a chord of C, E and G, a strong 65 that goes on to 64
            // passes; one that goes on to 69 does not.
            const bool resolves =
                i + 1 < notes.size() && leap && std::abs(leap) <= 2 && isInChord(notes[i + 1].at, next);
            if (!resolves)
                faults << place + " is foreign to " + ChordAt(music, note.at).name + " and stays so";
        }
        // A note that is held over a new chord must fit that one too, or fall.
        for (const Slot& slot : music.slots) {
            // Just the chords that begin while the note is already sounding matter here; the one
            // it starts with was judged above.
            if (slot.chord.at < note.at + 0.01 || slot.chord.at > note.at + note.length - 0.01) continue;
            if (!isInChord(slot.chord.at, note.pitch) && !(leap && std::abs(leap) <= 2)) {
                faults << place + " is held against " + slot.chord.name;
            }
        }
        if (std::abs(leap) > 12) faults << place + " leaps too far";
        if (std::abs(leap) == 6 || std::abs(leap) == 11 || std::abs(leap) == 10) {
            faults << place + " goes on by an interval that nobody sings, to " + NameOf(next);
        }
    }
}

void CheckRanges(const Arrangement& music, QStringList& faults) {
    for (const auto& [player, part] : music.parts) {
        const Instrument& instrument = FindInstrument(player);
        std::set<QString> told;
        for (const Played& note : part) {
            const QString line = QString("%1 can't play %2").arg(player, NameOf(note.pitch));
            if (note.pitch >= instrument.lowest && note.pitch <= instrument.highest) continue;
            // Arranger::Play() moves its notes into range, so it is the tunes that can fail here.
            // Each pitch is reported once per player, at its first place, since Merge() leaves a
            // part in order of time.
            if (told.insert(line).second) faults << Place(music, note.at) + ": " + line;
        }
    }
}

// No two neighbouring passages may be alike and no theme too frequent; loudness and keys have to change
// enough.
void CheckForm(const Arrangement& music, QStringList& faults) {
    std::map<QString, int> heard;
    double softest = 1, loudest = 0, peak = 0;
    for (size_t i = 0; i < music.score.passages.size(); ++i) {
        const ScorePassage& now = music.score.passages[i];
        softest = std::min({softest, now.levelFrom, now.levelTo});
        // With >=, the later of two equally loud passages counts as the climax. Its middle is what
        // is measured: 16 beats from beat 64 in a piece of 96 give 72 / 96 = 0.75.
        if (std::max(now.levelFrom, now.levelTo) >= loudest) {
            loudest = std::max(now.levelFrom, now.levelTo);
            peak = (now.at + now.beats / 2) / music.score.Beats();
        }
        const QString same = now.theme + now.tune.join(',') + now.with.join(',') + QString::number(now.by);
        // This compares with all earlier passages and spares those of up to four bars; the next
        // check compares with the passage just before and includes those of exactly four.
        if (++heard[same] > 1 && now.beats > 4 * music.score.meter) {
            faults << QString("line %1: the same again, played alike").arg(now.line);
        }
        if (i && now.tune == music.score.passages[i - 1].tune &&
            now.with == music.score.passages[i - 1].with && !now.tune.isEmpty() &&
            now.beats >= 4 * music.score.meter) {
            faults << QString("line %1: the orchestra does nothing new").arg(now.line);
        }
    }
    // A minor key's own dominant has one foreign tone; other chords with foreign tones belong to another key.
    const auto isForeign = [&](const Slot& slot) {
        return !slot.chord.isDominant &&
               std::any_of(slot.chord.tones.begin(), slot.chord.tones.end(),
                           [&](int tone) { return !music.score.IsInScale(tone, 0); });
    };
    const auto foreign = std::count_if(music.slots.begin(), music.slots.end(), isForeign);
    if (double(foreign) < 0.08 * double(music.slots.size())) faults << "it never leaves its key";
    if (loudest - softest < 0.3) faults << "it is as loud all the time";
    if (peak < 0.45 || peak > 0.92) faults << QString("the climax comes at %1 of the piece").arg(peak);
}

}  // namespace

QStringList CheckMusic(const Arrangement& music) {
    QStringList faults;
    CheckParallels(music, faults);
    for (const ScorePassage& passage : music.score.passages) {
        if (!passage.tune.isEmpty()) CheckTune(music, passage.tuneNotes, faults);
        if (passage.counter.isEmpty()) continue;
        CheckTune(music, passage.counterNotes, faults);
        CheckCounter(music, passage, faults);
    }
    CheckRanges(music, faults);
    CheckForm(music, faults);
    return faults;
}

QStringList CheckRecording(const std::vector<float>& frames) {
    QStringList faults;
    const Loudness loudness = MeasureLoudness(frames, 2);
    // The samples of both channels lie in one list, hence the division by 2.
    const double seconds = double(frames.size()) / 2 / 44'100;
    if (seconds < 120 || seconds > 185) faults << QString("it lasts %1 seconds").arg(seconds);
    if (loudness.peak > -0.5) faults << "it clips";
    int silent = 0;
    double softest = 0, loudest = -99;
    for (const double one : loudness.course) {
        silent += one < -50;
        softest = std::min(softest, one);
        loudest = std::max(loudest, one);
    }
    if (silent > 15) faults << "it falls silent";
    double low = 0;  // in the middle of the piece, where nobody expects an end
    // The first 50 values and the last 80 are left out: of 200, those from 50 to 119 count. Adding
    // 80 to i avoids an unsigned subtraction, which would wrap for a short recording. With 130
    // values or fewer the loop doesn't run and low stays 0.
    for (size_t i = 50; i + 80 < loudness.course.size(); ++i) low = std::min(low, loudness.course[i]);
    if (loudest - low < 6) faults << QString("it has only %1 dB between soft and loud").arg(loudest - low);
    if (loudest - low > 18) faults << QString("it has %1 dB between soft and loud").arg(loudest - low);
    return faults;
}
