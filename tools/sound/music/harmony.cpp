/*
 * Chooses four voices for each chord so that the piece as a whole costs least. SlotsOf() lines up
 * the chords with the tune above them, VoicingsOf() lists the ways to set one chord, CostOf()
 * judges a setting by itself and CostOfMove() the step between two. LeadVoices() joins these by
 * dynamic programming, because the cheapest setting of one chord may force a bad move later. Costs
 * are weights and not bans: a parallel is accepted where the other ways cost more.
 */
#include "harmony.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <set>

namespace {

constexpr std::array<std::array<int, 2>, 4> kRanges{{{36, 52}, {48, 64}, {55, 71}, {60, 78}}};
constexpr std::array<int, 4> kMiddles{43, 55, 62, 68};

bool Has(const std::vector<int>& tones, int pitch) {
    return std::find(tones.begin(), tones.end(), pitch % 12) != tones.end();
}

std::vector<int> Pitches(const std::vector<int>& tones, const std::array<int, 2>& range) {
    std::vector<int> pitches;
    for (int pitch = range[0]; pitch <= range[1]; ++pitch) {
        if (Has(tones, pitch)) pitches.push_back(pitch);
    }
    return pitches;
}

// Whether all tones of the chord sound: only the fifth may be missing, from a chord of four tones.
bool IsWhole(const Voices& voices, const Chord& chord) {
    for (size_t i = 0; i < chord.tones.size(); ++i) {
        // Index 2 is the fifth, so tones must stand in the order root, third, fifth, seventh.
        // CostOf() and CostOfMove() rely on the same order.
        if (i == 2 && chord.tones.size() > 3) continue;
        if (std::none_of(voices.begin(), voices.end(), [&](int one) { return one % 12 == chord.tones[i]; })) {
            return false;
        }
    }
    return true;
}

double CostOf(const Voices& voices, const Slot& slot) {
    double cost = 0;
    for (size_t i = 0; i < 4; ++i) cost += 0.12 * std::abs(voices[i] - kMiddles[i]);
    const int third = slot.chord.tones[1];
    const auto thirds =
        std::count_if(voices.begin(), voices.end(), [&](int one) { return one % 12 == third; });
    // The third of a dominant is the leading note, so doubling it costs far more than doubling
    // another third.
    if (thirds > 1) cost += slot.chord.isDominant ? 40 : 3;
    // Under a high tune the other voices stay below it.
    if (slot.tuneFirst >= 65 && voices[3] >= slot.tuneFirst) cost += 4;
    return cost;
}

std::vector<Voices> VoicingsOf(const Slot& slot) {
    std::vector<Voices> all;
    for (const int bass : Pitches({slot.chord.bass}, kRanges[0])) {
        for (const int tenor : Pitches(slot.chord.tones, kRanges[1])) {
            for (const int alto : Pitches(slot.chord.tones, kRanges[2])) {
                for (const int soprano : Pitches(slot.chord.tones, kRanges[3])) {
                    // Neighbours among the upper three voices stay within an octave; the bass may
                    // lie further below the tenor.
                    const bool isSpread = bass < tenor && tenor < alto && alto < soprano &&
                                          alto - tenor <= 12 && soprano - alto <= 12;
                    const Voices voices{bass, tenor, alto, soprano};
                    if (isSpread && IsWhole(voices, slot.chord)) all.push_back(voices);
                }
            }
        }
    }
    return all;
}

double CostOfMove(const Slot& from, const Voices& before, const Slot& to, const Voices& after) {
    double cost = 0;
    for (size_t i = 0; i < 4; ++i) {
        const int leap = std::abs(after[i] - before[i]);
        // A leap of 7 semitones costs an upper voice 7 + 6 = 13, but the bass just 0.35 * 7 =
        // 2.45, so the bass is free to jump from root to root.
        cost += i ? leap + (leap > 5 ? 6 : 0) : 0.35 * leap + (leap > 9 ? 6 : 0);
        for (size_t j = i + 1; j < 4; ++j) {
            if (AreParallel(before[i], before[j], after[i], after[j])) cost += 100;
        }
        if (from.tuneLast && to.tuneFirst && AreParallel(before[i], from.tuneLast, after[i], to.tuneFirst)) {
            cost += 60;
        }
        // After a dominant, its third should rise by a semitone and its seventh fall by a step;
        // staying put costs nothing. tones[3] is read without a check, so a chord marked
        // isDominant must have four tones.
        if (!from.chord.isDominant) continue;
        if (i && before[i] % 12 == from.chord.tones[1] && after[i] != before[i] + 1 && leap) cost += 5;
        if (before[i] % 12 == from.chord.tones[3] && (after[i] > before[i] || leap > 2)) cost += 7;
    }
    return cost;
}

std::vector<Slot> SlotsOf(const Score& score) {
    std::vector<Slot> slots;
    for (const ScorePassage& passage : score.passages) {
        for (const Chord& chord : passage.chords) {
            Slot slot{chord};
            for (const Note& note : passage.tuneNotes) {
                if (passage.tune.isEmpty()) break;
                const bool sounds =
                    note.at < chord.at + chord.length - 0.01 && note.at + note.length > chord.at + 0.01;
                // The first note found stays in tuneFirst while tuneLast is overwritten, which
                // relies on notes in order of time.
                if (sounds && !slot.tuneFirst) slot.tuneFirst = note.pitch;
                if (sounds) slot.tuneLast = note.pitch;
            }
            slots.push_back(slot);
        }
    }
    return slots;
}

}  // namespace

bool AreParallel(int lower, int upper, int nextLower, int nextUpper) {
    // Whole octaves drop out: 43 and 62 are 19 apart, which counts as a fifth just as 7 does, and
    // a unison counts as an octave. The direction of the moves plays no part.
    const int before = std::abs(upper - lower) % 12, after = std::abs(nextUpper - nextLower) % 12;
    return before == after && (before == 0 || before == 7) && lower != nextLower && upper != nextUpper;
}

// The cheapest way through all chords: for each voicing of a chord the best one of the chord before.
std::vector<Slot> LeadVoices(const Score& score) {
    std::vector<Slot> slots = SlotsOf(score);
    struct Step {
        Voices voices;
        double cost;
        size_t before;
    };
    std::vector<std::vector<Step>> steps;
    for (size_t i = 0; i < slots.size(); ++i) {
        std::vector<Step> now;
        for (const Voices& voices : VoicingsOf(slots[i])) {
            Step best{voices, i ? std::numeric_limits<double>::max() : 0, 0};
            // steps.back() is still the chord before, since now is added after this loop. The
            // first chord has no predecessor and starts from a cost of 0.
            for (size_t j = 0; i && j < steps.back().size(); ++j) {
                const Step& step = steps.back()[j];
                const double cost = step.cost + CostOfMove(slots[i - 1], step.voices, slots[i], voices);
                if (cost < best.cost) best.cost = cost, best.before = j;
            }
            best.cost += CostOf(voices, slots[i]);
            now.push_back(best);
        }
        if (now.empty()) throw ScoreError("no voices for " + slots[i].chord.name.toStdString());
        steps.push_back(std::move(now));
    }
    const auto cheaper = [](const Step& a, const Step& b) { return a.cost < b.cost; };
    size_t at =
        size_t(std::min_element(steps.back().begin(), steps.back().end(), cheaper) - steps.back().begin());
    // Each step knows just the index of its best predecessor, so the path is read from the end.
    // The score must have at least one chord, or there is no last step to begin with.
    for (size_t i = slots.size(); i-- > 0;) {
        slots[i].voices = steps[i][at].voices;
        at = steps[i][at].before;
    }
    return slots;
}
