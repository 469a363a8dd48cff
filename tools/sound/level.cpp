#include "level.h"

#include "loudness.h"

#include <algorithm>
#include <cmath>
#include <deque>

namespace {

constexpr float kMost = 0.84f;           // a compressed file may come out a little louder
constexpr size_t kAhead = 220;           // 5 ms
constexpr float kRelease = 1 / 3500.0f;  // towards full gain, a frame

}  // namespace

void Limit(std::vector<float>& frames, int channels, float most) {
    const size_t count = frames.size() / size_t(channels);
    std::vector<float> needed(count + kAhead, 1);
    for (size_t i = 0; i < count; ++i) {
        float peak = 0;
        for (int c = 0; c < channels; ++c) {
            peak = std::max(peak, std::abs(frames[i * size_t(channels) + size_t(c)]));
        }
        if (peak > most) needed[i] = most / peak;
    }
    // The lowest gain of the next few frames, averaged over as many: so the gain is down in time, without a
    // corner.
    std::deque<size_t> lowest;
    std::deque<float> window(kAhead, 1);
    double sum = kAhead;
    float held = 1;
    for (size_t i = 0; i < kAhead; ++i) {
        while (!lowest.empty() && needed[lowest.back()] >= needed[i]) lowest.pop_back();
        lowest.push_back(i);
    }
    for (size_t i = 0; i < count; ++i) {
        const size_t next = i + kAhead;
        while (!lowest.empty() && (lowest.front() < i || needed[lowest.back()] >= needed[next])) {
            lowest.front() < i ? lowest.pop_front() : lowest.pop_back();
        }
        lowest.push_back(next);
        held = std::min(needed[lowest.front()], held + (1 - held) * kRelease);
        sum += held - window.front();
        window.pop_front();
        window.push_back(held);
        const float gain = std::min(float(sum / kAhead), needed[i]);
        for (int c = 0; c < channels; ++c) frames[i * size_t(channels) + size_t(c)] *= gain;
    }
}

void Level(std::vector<float>& frames, int channels, double loudness) {
    for (int pass = 0; pass < 4; ++pass) {  // the limiter makes the sound softer again
        const double is = MeasureLoudness(frames, channels).loudest;
        if (is < -90) return;
        const auto gain = float(std::pow(10, (loudness - is) / 20));
        for (float& value : frames) value *= gain;
        Limit(frames, channels, kMost);
    }
}
