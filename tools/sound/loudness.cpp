/*
 * Measures loudness as the ear judges it. Each channel runs through two filters, its energy is
 * gathered in tenths of a second, and means over sliding windows of these become decibels. Windows
 * of 0.4 seconds give the loudest moment and the whole, windows of 3 seconds the course; the peak
 * is taken from the unfiltered values.
 */
#include "loudness.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr double kRate = 44'100;

// Remembers the last two inputs and outputs, so each channel needs a fresh one and its values in
// order.
struct Biquad {
    double b0, b1, b2, a1, a2;
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;

    double operator()(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};

// What a listener's head and ear do: the head lifts high sounds by 4 decibels, the ear is dull for low ones.
Biquad Head() {
    const double k = std::tan(std::numbers::pi * 1681.974 / kRate), q = 0.7071752;
    const double high = std::pow(10, 3.99984 / 20), band = std::pow(high, 0.4996668);
    const double a0 = 1 + k / q + k * k;
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}
Biquad Ear() {
    const double k = std::tan(std::numbers::pi * 38.13547 / kRate), q = 0.5003270;
    const double a0 = 1 + k / q + k * k;
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// Silence gives -99, since its logarithm would be minus infinity.
double Decibels(double power) {
    return power > 0 ? 10 * std::log10(power) - 0.691 : -99;
}

// The energy of each tenth of a second.
std::vector<double> Energies(const std::vector<float>& frames, int channels) {
    const size_t block = size_t(kRate / 10), count = frames.size() / size_t(channels);
    // At least four blocks, so that even an empty sound yields one 0.4 second mean for max_element
    // to find.
    std::vector<double> energies(std::max<size_t>(4, (count + block - 1) / block));
    for (int channel = 0; channel < channels; ++channel) {
        Biquad head = Head(), ear = Ear();
        for (size_t i = 0; i < count; ++i) {
            const double value = ear(head(frames[i * size_t(channels) + size_t(channel)]));
            // A sound with one channel comes from both loudspeakers.
            energies[i / block] += value * value / double(block) * (channels == 1 ? 2 : 1);
        }
    }
    return energies;
}

std::vector<double> Means(const std::vector<double>& energies, size_t width) {
    std::vector<double> means;
    double sum = 0;
    for (size_t i = 0; i < energies.size(); ++i) {
        sum += energies[i];
        if (i >= width) sum -= energies[i - width];
        // Five blocks at a width of 4 give two means; fewer blocks than the width give none.
        // Rounding in the running sum could leave it just below zero, hence the max.
        if (i + 1 >= width) means.push_back(std::max(0.0, sum) / double(width));
    }
    return means;
}

double MeanAbove(const std::vector<double>& powers, double decibels) {
    double sum = 0;
    int count = 0;
    for (const double power : powers) {
        if (Decibels(power) <= decibels) continue;
        sum += power;
        ++count;
    }
    return count ? Decibels(sum / count) : -99;
}

}  // namespace

Loudness MeasureLoudness(const std::vector<float>& frames, int channels) {
    Loudness loudness;
    const std::vector<double> energies = Energies(frames, channels), moments = Means(energies, 4);
    loudness.loudest = Decibels(*std::max_element(moments.begin(), moments.end()));
    // Moments above -70 set a first mean, and only those less than 10 decibels below it count: for
    // a mean of -20, those above -30.
    loudness.whole = MeanAbove(moments, MeanAbove(moments, -70) - 10);
    for (const double power : Means(energies, 30)) loudness.course.push_back(Decibels(power));
    float peak = 0;
    for (const float value : frames) peak = std::max(peak, std::abs(value));
    if (peak > 0) loudness.peak = 20 * std::log10(double(peak));
    return loudness;
}
