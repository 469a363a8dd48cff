/*
 * Draws numbers from a xoshiro256** state that SplitMix fills from a single seed. The two shared
 * streams start from the system's generator, and so do secure bytes, unless MakeRepeatable has put
 * seeded streams in their place.
 */
#include "base/random.h"

#include <QRandomGenerator>

#include <bit>

namespace {

uint64_t SplitMix(uint64_t& state) {
    uint64_t z = (state += 0x9E37'79B9'7F4A'7C15);
    z = (z ^ (z >> 30)) * 0xBF58'476D'1CE4'E5B9;
    z = (z ^ (z >> 27)) * 0x94D0'49BB'1331'11EB;
    return z ^ (z >> 31);
}

uint64_t Advance(uint64_t (&s)[4]) {  // xoshiro256**
    const uint64_t result = std::rotl(s[1] * 5, 7) * 9;
    const uint64_t t = s[1] << 17;
    s[2] ^= s[0];
    s[3] ^= s[1];
    s[1] ^= s[2];
    s[0] ^= s[3];
    s[2] ^= t;
    s[3] = std::rotl(s[3], 45);
    return result;
}

// While this is set, SecureByte draws from it and not from the system.
std::optional<Random> foretold;

}  // namespace

void Random::MakeRepeatable(uint64_t seed) {
    rules().seed(seed);
    looks().seed(seed + 1);
    foretold.emplace(seed + 2);
}

Random::Random(uint64_t start) {
    seed(start);
}

void Random::seed(uint64_t start) {
    // SplitMix moves `start` on with each call, so the four parts differ and can't all be zero, a
    // state that xoshiro would never leave.
    for (uint64_t& part : state_) part = SplitMix(start);
}

uint32_t Random::next() {
    return static_cast<uint32_t>(Advance(state_) >> 32);
}

int Random::range(int from, int below) {
    if (below <= from) return from;
    // Widened first, because the distance between two ints can exceed an int.
    const uint64_t span = static_cast<uint64_t>(int64_t(below) - from);
    // Scales 32 bits to the span without a division: for range(1, 7), a draw of 0x80000000 gives 1
    // + 3 = 4.
    return static_cast<int>(from + static_cast<int64_t>((next() * span) >> 32));
}

float Random::range(float from, float to) {
    // 24 bits fit a float exactly, and dividing by the largest such number lets the share reach 1.
    const float share = static_cast<float>(next() >> 8) / 16'777'215.0f;
    return from + (to - from) * share;
}

double Random::unitDouble() {
    return static_cast<double>(Advance(state_) >> 11) * 0x1.0p-53;
}

Random& Random::rules() {
    static Random stream(QRandomGenerator::system()->generate64());
    return stream;
}

Random& Random::looks() {
    static Random stream(QRandomGenerator::system()->generate64());
    return stream;
}

QByteArray SecureBytes(int count) {
    QByteArray bytes(count, Qt::Uninitialized);
    for (char& byte : bytes) byte = static_cast<char>(SecureByte());
    return bytes;
}

uint8_t SecureByte() {
    if (foretold) return static_cast<uint8_t>(foretold->next());
    return static_cast<uint8_t>(QRandomGenerator::system()->generate());
}
