/*
 * Makes raw sounds and shapes them, value by value. The methods of Wave work in place and return
 * the same object, so calls chain and their order is heard: distorting a filtered sound differs
 * from filtering a distorted one. Some only scale values, others make the sound longer or shorter.
 * Whatever needs chance draws from one shared source, so an added or moved call changes the draws
 * of all that follow until the next seeding.
 */
#include "wave.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float kPi = std::numbers::pi_v<float>;

size_t Frames(float seconds) {
    return size_t(std::max(0.0f, seconds) * Wave::kRate);
}

// Glides by equal ratios, as the ear hears pitch: halfway from 900 to 120 is about 329, not 510. A
// target of 0 means no glide.
float Glide(float from, float to, float share) {
    return to <= 0 ? from : from * std::pow(to / from, share);
}

// A delay line whose echoes come back again and again, darker each time.
struct Comb {
    std::vector<float> line;
    float feedback, dull;
    size_t at = 0;
    float last = 0;

    float operator()(float in) {
        const float out = line[at];
        // Smooths only what is fed back, so the first echo is as bright as the sound and each
        // later one darker. The nearer `dull` is to 1, the darker.
        last = out + (last - out) * dull;
        line[at] = in + last * feedback;
        at = (at + 1) % line.size();
        return out;
    }
};
// Spreads one pulse into several: a pulse of 1 comes out as -0.5 at once, then as 1, 0.5, 0.25 and
// so on, a line's length apart.
struct AllPass {
    std::vector<float> line;
    size_t at = 0;

    float operator()(float in) {
        const float old = line[at];
        const float out = old - in * 0.5f;
        line[at] = in + old * 0.5f;
        at = (at + 1) % line.size();
        return out;
    }
};

}  // namespace

Random& Dice() {
    static Random dice(1);
    return dice;
}
float Between(float from, float to) {
    return Dice().range(from, to);
}

Wave& Wave::Gain(float gain) {
    for (float& value : values) value *= gain;
    return *this;
}
Wave& Wave::Die(float seconds) {
    // The factor for one value, chosen so that seconds * kRate of them multiply to 0.001. The
    // first value keeps its full loudness, and the fall goes on past that time.
    const float step = std::pow(0.001f, 1 / (seconds * kRate));
    float gain = 1;
    for (float& value : values) value *= std::exchange(gain, gain * step);
    return *this;
}
Wave& Wave::Rise(float seconds) {
    const size_t count = std::min(Frames(seconds), values.size());
    // Half a cosine wave, flat at both ends, so neither the start nor the end of the rise clicks.
    for (size_t i = 0; i < count; ++i) values[i] *= 0.5f - 0.5f * std::cos(kPi * float(i) / float(count));
    return *this;
}
Wave& Wave::Fall(float seconds) {
    std::reverse(values.begin(), values.end());
    Rise(seconds);
    std::reverse(values.begin(), values.end());
    return *this;
}
Wave& Wave::Swell(float peak, float sharpness) {
    for (size_t i = 0; i < values.size(); ++i) {
        // With a sharpness of 2 the sound is at half its strength half a second before and after
        // the peak.
        const float away = (float(i) / kRate - peak) * sharpness;
        values[i] /= 1 + away * away;
    }
    return *this;
}
Wave& Wave::Tremble(float depth, float hertz) {
    // Noise filtered twice leaves only slow movement. Divided by its greatest value it lies
    // between -1 and 1, so a depth of 0.4 gives gains from 0.6 to 1.
    Wave wind = Noise(seconds());
    wind.LowPass(hertz).LowPass(hertz);
    wind.values.resize(values.size());  // seconds round down
    float most = 1e-9f;
    for (const float value : wind.values) most = std::max(most, std::abs(value));
    for (size_t i = 0; i < values.size(); ++i) values[i] *= 1 - depth * (0.5f + 0.5f * wind.values[i] / most);
    return *this;
}

// A state-variable filter, which stays stable while its frequency moves.
template <typename Out>
Wave& Wave::Filter(float from, float to, float sharpness, Out out) {
    const float k = 1 / sharpness;
    float first = 0, second = 0, a1 = 0, a2 = 0, a3 = 0;
    for (size_t i = 0; i < values.size(); ++i) {
        // The tangent is costly, so a moving frequency is renewed only every 32 values and a fixed
        // one is set once.
        if (i == 0 || (to > 0 && i % 32 == 0)) {
            const float hertz = Glide(from, to, float(i) / float(values.size()));
            // The tangent runs to infinity at half the sample rate, hence the limit below it.
            const float g = std::tan(kPi * std::min(hertz, 0.45f * kRate) / kRate);
            a1 = 1 / (1 + g * (g + k));
            a2 = g * a1;
            a3 = g * a2;
        }
        const float in = values[i];
        const float rest = in - second;
        const float band = a1 * first + a2 * rest;
        const float low = second + a2 * first + a3 * rest;
        first = 2 * band - first;
        second = 2 * low - second;
        // Scaled by k the band has a gain of 1 at its centre, and input less low less band is just
        // the high part. HighPass and Peak rely on this.
        values[i] = out(in, low, band * k);
    }
    return *this;
}
Wave& Wave::LowPass(float from, float to) {
    return Filter(from, to, 0.707f, [](float, float low, float) { return low; });
}
Wave& Wave::HighPass(float from, float to) {
    return Filter(from, to, 0.707f, [](float in, float low, float band) { return in - low - band; });
}
Wave& Wave::BandPass(float from, float to, float sharpness) {
    return Filter(from, to, sharpness, [](float, float, float band) { return band; });
}
Wave& Wave::Peak(float hertz, float sharpness, float gain) {
    return Filter(hertz, 0, sharpness, [gain](float in, float, float band) { return in + band * gain; });
}
Wave& Wave::Drive(float amount) {
    // Quiet values grow by nearly the whole amount while loud ones flatten towards 1: with 3, 0.1
    // becomes 0.29 and 1 becomes 0.995.
    for (float& value : values) value = std::tanh(value * amount);
    return *this;
}

Wave& Wave::Room(float seconds, float share, float dull) {
    // Silence for the echoes to die away in; the loop below runs over it too.
    values.resize(values.size() + Frames(seconds * 0.8f));
    std::vector<Comb> combs;
    const float darkness = std::exp(-2 * kPi * dull / kRate);
    for (const float delay : {0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0533f, 0.0617f}) {
        // The loss per round is set so that every comb falls to a thousandth in the same time,
        // whatever its delay. For 1.5 seconds the shortest keeps about 0.87 a round.
        combs.push_back({std::vector<float>(Frames(delay)), std::pow(0.001f, delay / seconds), darkness});
    }
    std::vector<AllPass> scatter;
    for (const float delay : {0.0113f, 0.0051f, 0.0017f}) {
        scatter.push_back({std::vector<float>(Frames(delay))});
    }
    for (float& value : values) {
        float wet = 0;
        // The combs run side by side and are summed, then the scatterers follow one another. The
        // dry sound keeps its full strength.
        for (Comb& comb : combs) wet += comb(value);
        for (AllPass& one : scatter) wet = one(wet);
        value += wet * share * 0.35f;
    }
    return *this;
}
Wave& Wave::Echo(float delay, float gain, float dull) {
    // The filters work in place, so the echo needs its own copy or the sound itself would grow
    // dull.
    Wave far = *this;
    return Add(far.LowPass(dull).LowPass(dull), delay, gain);
}

Wave& Wave::Add(const Wave& other, float at, float gain) {
    const size_t start = Frames(at);
    values.resize(std::max(values.size(), start + other.values.size()));
    for (size_t i = 0; i < other.values.size(); ++i) values[start + i] += other.values[i] * gain;
    return *this;
}
Wave& Wave::Bend(float from, float to) {
    std::vector<float> bent;
    const float count = float(values.size());
    // Reads the source at a changing speed, blending two neighbours, so it stops while there is
    // still one to the right. Both speeds must be above 0 for the place to move on. A speed of 2
    // sounds an octave higher and takes half as long.
    for (double place = 0; size_t(place) + 1 < values.size();) {
        const auto left = size_t(place);
        const float share = float(place - double(left));
        bent.push_back(values[left] + (values[left + 1] - values[left]) * share);
        // The pitch changes while the source goes by, not evenly.
        const float passed = 1 / (1 + std::exp(-12 * (float(place) / count - 0.5f)));
        place += from + (to - from) * passed;
    }
    values = std::move(bent);
    return *this;
}
Wave& Wave::Loop(float overlap) {
    const size_t count = Frames(overlap);
    // The overlap must not be longer than the sound, since sizes can't go negative. Three seconds
    // with an overlap of 0.5 leave 2.5.
    const size_t length = values.size() - count;
    for (size_t i = 0; i < count; ++i) {
        const float share = float(i) / float(count);
        // The cut tail fades out under the beginning. The first value becomes the one that used to
        // follow the new last value, so the seam is smooth, and the roots keep the strength even
        // where the two parts are unlike.
        values[i] = values[i] * std::sqrt(share) + values[length + i] * std::sqrt(1 - share);
    }
    values.resize(length);
    return *this;
}

Wave Noise(float seconds) {
    Wave wave(seconds);
    for (float& value : wave.values) value = Between(-1, 1);
    return wave;
}
Wave Tone(float seconds, float from, float to) {
    Wave wave(seconds);
    double phase = 0;
    for (size_t i = 0; i < wave.values.size(); ++i) {
        wave.values[i] = float(std::sin(phase));
        // The phase is summed up step by step, so a glide changes the pitch without a jump in the
        // wave.
        phase += 2 * std::numbers::pi * Glide(from, to, float(i) / float(wave.values.size())) / Wave::kRate;
    }
    return wave;
}
Wave Buzz(float seconds, float from, float to) {
    Wave wave(seconds);
    // A chance start keeps several layered sounds from jumping together.
    double phase = Between(0, 1);
    for (size_t i = 0; i < wave.values.size(); ++i) {
        const double step = Glide(from, to, float(i) / float(wave.values.size())) / Wave::kRate;
        phase += step;
        if (phase >= 1) phase -= 1;
        double value = 2 * phase - 1;
        // Rounds the jump, which would ring with false tones.
        if (phase < step) {
            // At the jump the plain wave falls from 1 to -1. The corrections bring both sides to 0
            // there and fade out one step away.
            const double t = phase / step;
            value -= t + t - t * t - 1;
        } else if (phase > 1 - step) {
            const double t = (phase - 1) / step;
            value -= t * t + t + t + 1;
        }
        wave.values[i] = float(value);
    }
    return wave;
}
Wave Struck(float seconds, float hertz, const std::vector<float>& partials, float brightness) {
    Wave wave(seconds);
    float gain = 1, length = seconds;
    for (const float partial : partials) {
        // Softness and length go by the place in the list, not by frequency: with a brightness of
        // 0.6 the gains are 1, 0.6, 0.36.
        wave.Add(Tone(seconds, hertz * partial).Die(length), 0, gain);
        gain *= brightness;
        length *= 0.8f;
    }
    return wave.Rise(0.0015f);
}
