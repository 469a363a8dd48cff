// Territory is worked out from a few members of the hexes. Each of these is a LandFact: whenever one changes,
// a counter goes up. As long as the counter stands still, the territory is up to date.
#pragma once

#include <QHashFunctions>

#include <atomic>
#include <cstdint>
#include <type_traits>

class LandChanges {
  public:
    static uint64_t count() { return count_.load(std::memory_order_relaxed); }
    static void note() { count_.fetch_add(1, std::memory_order_relaxed); }

  private:
    static inline std::atomic<uint64_t> count_ = 1;  // maps are read in several threads
};

// A LandFact<V> is read and written like a plain V.
template <typename V>
class LandFact {
  public:
    LandFact() = default;
    LandFact(std::nullptr_t) requires std::is_pointer_v<V> {}
    LandFact(const LandFact&) = default;
    LandFact& operator=(const LandFact& other) { return *this = other.value_; }
    LandFact& operator=(V value) {
        if (value_ != value) LandChanges::note();
        value_ = value;
        return *this;
    }

    operator V() const { return value_; }
    friend size_t qHash(const LandFact& fact, size_t seed = 0) { return ::qHash(fact.value_, seed); }
    V operator->() const requires std::is_pointer_v<V> { return value_; }

  private:
    V value_{};
};
