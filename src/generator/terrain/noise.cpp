#include "generator/terrain/noise.h"

#include "core/world/tile.h"
#include "generator/context.h"
#include "generator/scores.h"

#include <cmath>

namespace {

// Every corner of the lattice has a slope of its own. The seed takes part, so that neighbouring seeds have
// nothing in common.
float Slope(uint32_t seed, int32_t column, int32_t row, float x, float y) {
    uint32_t hash = seed * 0x9E37'79B1u ^ static_cast<uint32_t>(column) * 0x85EB'CA77u;
    hash = (hash ^ (hash >> 15)) * 0xC2B2'AE3Du ^ static_cast<uint32_t>(row) * 0x27D4'EB2Fu;
    hash = (hash ^ (hash >> 15)) * 0x1656'67B1u;
    hash ^= hash >> 16;
    const auto half = [](uint32_t bits) { return static_cast<float>(bits & 0xFFFF) / 32768 - 1; };
    return Dot({half(hash), half(hash >> 16)}, {x, y});
}

float Fade(float t) {
    return t * t * t * (t * (t * 6 - 15) + 10);
}

// The lattice is turned, or woods would end along columns and rows.
float Perlin(uint32_t seed, float x, float y) {
    const float across = 0.8f * x - 0.6f * y, along = 0.6f * x + 0.8f * y;
    const float column = std::floor(across), row = std::floor(along);
    const auto c = static_cast<int32_t>(column), r = static_cast<int32_t>(row);
    const float east = across - column, north = along - row;
    const auto mix = [](float from, float to, float share) { return from + (to - from) * share; };
    const float south =
        mix(Slope(seed, c, r, east, north), Slope(seed, c + 1, r, east - 1, north), Fade(east));
    const float top = mix(Slope(seed, c, r + 1, east, north - 1),
                          Slope(seed, c + 1, r + 1, east - 1, north - 1), Fade(east));
    return mix(south, top, Fade(north));
}

}  // namespace

float SampleSeedNoise(int32_t seed, int32_t x, int32_t y, float scale, float offset) {
    const auto bits = static_cast<uint32_t>(seed);
    const auto low = static_cast<float>(bits % 65536), high = static_cast<float>(bits / 65536);
    const float column = (low * 0.001f + offset + static_cast<float>(x)) * scale;
    const float row = (high * 0.001f + offset * 1.618f + static_cast<float>(y)) * scale;
    // Ripples on the waves, or shores and the edges of woods would look drawn with a ruler. The factor is
    // large enough for lively coasts, and the curve never flat at the top.
    const float noise = 6 * (Perlin(bits, column, row) + 0.25f * Perlin(bits + 1, 4 * column, 4 * row));
    return 0.5f + 0.5f * noise / std::sqrt(1 + noise * noise);
}

float SampleNoise(const ScenarioGenerationContext& context, const Tile& tile, float scale, float offset) {
    return SampleSeedNoise(context.Request.RuntimeSeed, tile.PosX, tile.PosY, scale, offset);
}
