// A number that stands for what a record stores. Two records that store the same have the same number, on
// every device, wherever they lie and whatever they share with others.
#pragma once

#include "core/persistence/record.h"

#include <initializer_list>

// Faster numbers, valid only while the program runs: they tell which records have changed.
class Fingerprints {
  public:
    // For records of one type; members named in `without` don't count.
    template <typename R>
    static Fingerprints Of(std::initializer_list<const char*> without = {}) {
        return Fingerprints(R::record(), without);
    }
    uint64_t operator()(const void* record) const;

  private:
    Fingerprints(const RecordType& type, std::initializer_list<const char*> without);
    std::vector<Member> members_;
};

uint64_t FingerprintOf(const RecordType& type, const void* record);
template <typename R>
uint64_t FingerprintOf(const R& record) {
    return FingerprintOf(R::record(), &record);
}
