// Chance. The same seed gives the same numbers on every platform.
#pragma once

#include <QByteArray>

#include <cstdint>

class Random {
  public:
    explicit Random(uint64_t seed);

    uint32_t next();                    // 32 fresh bits
    int range(int from, int below);     // from <= n < below; `from` when the range is empty
    float range(float from, float to);  // from <= x <= to
    float unit() { return range(0.0f, 1.0f); }
    double unitDouble();  // 0 <= x < 1, 53 bits
    void seed(uint64_t seed);

    // The streams of the running game: rules draw from one, looks from the other, so that a hidden animation
    // never changes a battle.
    static Random& rules();
    static Random& looks();
    // For simulations: all streams and SecureBytes follow from the seed. Never in a program that players run.
    static void MakeRepeatable(uint64_t seed);

  private:
    uint64_t state_[4];
};

// From the system's secure generator: for salts, identifiers and dice that nobody may predict.
QByteArray SecureBytes(int count);
uint8_t SecureByte();
