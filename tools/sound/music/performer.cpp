/*
 * Turns an arrangement into the bytes of a MIDI file. Perform() builds a Clockwork that maps beats
 * to seconds, gives each instrument a channel and has PlayPart() put its settings, swells and
 * notes on one shared Sheet. Sheet::Write() sorts the events by time, so the parts can be put
 * there one after another. Changes of pace lie in the times of the events, while the tempo in the
 * file stays constant. Random offsets in time and loudness make the playing uneven.
 */
#include "performer.h"

#include "wave.h"

#include <algorithm>
#include <cmath>

namespace {

// When each twelfth of a beat falls, in seconds.
class Clockwork {
  public:
    explicit Clockwork(const Score& score) {
        // The music begins a second into the file, which leaves room for players who must start
        // early.
        double second = 1;
        const ScorePassage& last = score.passages.back();
        for (const ScorePassage& passage : score.passages) {
            const int steps = int(std::lround(passage.beats * kSteps));
            for (int step = 0; step < steps; ++step) {
                const double left = double(steps - step) / kSteps / score.meter;  // bars
                double pace = passage.pace * (1 + 0.018 * std::sin(step * 0.0131 + passage.at));
                // A passage slows by up to 6% over its last bar, and the final one by up to 30%
                // more over its last two, so the pace nears 0.94 * 0.7 = 0.66 at the end. The
                // final passage is known by its address, so the loop must go by reference.
                if (left < 1) pace *= 1 - 0.06 * (1 - left);
                if (&passage == &last && left < 2) pace *= 1 - 0.3 * (1 - left / 2);
                seconds_.push_back(second);
                second += 60 / (score.tempo * pace) / kSteps;
            }
        }
        seconds_.push_back(second);
    }
    double operator()(double beat) const {
        const double step = std::clamp(beat * kSteps, 0.0, double(seconds_.size() - 1));
        // left stops one short of the last entry so that left + 1 exists. Between twelfths the
        // time is interpolated: beat 0.125 is step 1.5, halfway from entry 1 to entry 2.
        const size_t left = std::min(size_t(step), seconds_.size() - 2);
        return seconds_[left] + (seconds_[left + 1] - seconds_[left]) * (step - double(left));
    }

  private:
    static constexpr int kSteps = 12;
    std::vector<double> seconds_;
};

// A random value, mostly near the middle.
double Uneven(double seconds) {
    return seconds * double(Between(-1, 1) + Between(-1, 1) + Between(-1, 1)) / 1.7;
}

struct Event {
    int tick;
    int order;  // of events on the same tick: ends of notes first
    std::vector<int> bytes;
};

class Sheet {
  public:
    void Put(double second, int order, std::vector<int> bytes) {
        // A tick is a millisecond, which has to agree with the header and tempo that Write() puts
        // in the file.
        events_.push_back({std::max(0, int(std::lround(second * 1000))), order, std::move(bytes)});
    }
    QByteArray Write() {
        std::stable_sort(events_.begin(), events_.end(), [](const Event& a, const Event& b) {
            return std::tie(a.tick, a.order) < std::tie(b.tick, b.order);
        });
        QByteArray track("\x00\xff\x51\x03\x0f\x42\x40", 7);  // a quarter a second
        int tick = 0;
        for (const Event& event : events_) {
            const int delay = event.tick - std::exchange(tick, event.tick);
            // A delay is written seven bits to a byte, highest first, with the top bit set on all
            // bytes but the last: 200 becomes 0x81 0x48.
            for (int shift = 21; shift > 0; shift -= 7) {
                if (delay >> shift) track += char(0x80 | (delay >> shift & 0x7f));
            }
            track += char(delay & 0x7f);
            for (const int byte : event.bytes) track += char(byte);
        }
        track += QByteArray("\x8f\x50\xff\x2f\x00", 5);  // the room rings on for two seconds
        QByteArray file("MThd\0\0\0\6\0\0\0\1\x03\xe8MTrk", 18);
        for (int shift = 24; shift >= 0; shift -= 8) file += char(track.size() >> shift & 0xff);
        return file + track;
    }

  private:
    std::vector<Event> events_;
};

double LevelAt(const Score& score, double beat) {
    for (const ScorePassage& passage : score.passages) {
        if (beat < passage.at + passage.beats) return passage.LevelAt(std::max(beat, passage.at));
    }
    return score.passages.back().levelTo;
}

// Lets a long note grow and fade, on instruments that can do so.
void Swell(Sheet& sheet, int channel, const Score& score, const std::vector<Played>& part,
           const Clockwork& seconds) {
    for (double beat = 0; beat < score.Beats(); beat += 0.25) {
        double swell = 0.9;
        for (const Played& note : part) {
            if (beat < note.at || beat >= note.at + note.length || note.length < 1.5) continue;
            // The factor 1.1 brings the peak at about 45% of the note and the return to 0.86 at
            // about 91%, where it then stays.
            swell = 0.86 + 0.14 * std::sin(3.1416 * std::min(1.0, (beat - note.at) / note.length * 1.1));
        }
        const double level = 0.45 + 0.55 * LevelAt(score, beat);
        sheet.Put(seconds(beat), 1, {0xb0 | channel, 11, int(std::clamp(127 * level * swell, 1.0, 127.0))});
    }
}

bool IsStruck(const QString& player) {
    static const QStringList struck = {"piano", "harp", "pizzicato", "timpani", "drums"};
    return struck.contains(player);
}

void PlayPart(Sheet& sheet, int channel, const QString& player, const Arrangement& music,
              const Clockwork& seconds) {
    const Instrument& instrument = FindInstrument(player);
    const std::vector<Played>& part = music.parts.at(player);
    const std::vector<std::pair<int, int>> settings = {
        {0, 0}, {7, instrument.volume}, {10, instrument.place}, {91, instrument.hall}};
    // Bank select, control 0, takes effect with the next program change, so the settings have
    // order 0 and the program order 1 on the same tick.
    for (const auto& [control, value] : settings) sheet.Put(0, 0, {0xb0 | channel, control, value});
    sheet.Put(0, 1, {0xc0 | channel, instrument.program < 0 ? 48 : instrument.program});
    if (!IsStruck(player)) Swell(sheet, channel, music.score, part, seconds);

    double drift = 0;  // nobody is early and late by turns: the player's timing drifts slowly
    for (const Played& note : part) {
        // Each note keeps 0.6 of the drift before it: after 0.010 seconds the next starts from
        // 0.006 plus its own offset.
        drift = 0.6 * drift + Uneven(IsStruck(player) ? 0.005 : 0.009);
        const double start = seconds(note.at) + drift - instrument.early;
        // Notes of wind and strings nearly touch; a piano's pedal and a harp let theirs ring on.
        const double ring = player == "harp" ? 1.2 : player == "piano" ? 0.25 : -0.012;
        // An early start doesn't bring the end forward, and even the shortest note lasts 0.08
        // seconds.
        const double end = std::max(start + 0.08, seconds(note.at + note.length) + drift + ring);
        const int loud = int(std::clamp(50 + 56 * note.loud + Uneven(4), 12.0, 122.0));
        sheet.Put(start, 2, {0x90 | channel, note.pitch, loud});
        sheet.Put(end, 0, {0x80 | channel, note.pitch, 0});
    }
}

}  // namespace

QByteArray Perform(const Arrangement& music) {
    constexpr int kDrums = 9;
    const Clockwork seconds(music.score);
    Sheet sheet;
    int channel = 0;
    for (const auto& [player, part] : music.parts) {
        if (player == "drums") {
            PlayPart(sheet, kDrums, player, music, seconds);
            continue;
        }
        // General MIDI keeps channel 9, counted from 0, for drums, so the other players skip it
        // and have fifteen channels left.
        if (channel == kDrums) ++channel;
        if (channel > 15) throw ScoreError("more than fifteen kinds of players");
        PlayPart(sheet, channel++, player, music, seconds);
    }
    return sheet.Write();
}
