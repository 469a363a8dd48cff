// The towns that a unit may aim at, the nearest first, of equally near ones the objectives. Most units head
// for one of the first few: the list is sorted only as far as it is read.
#pragma once

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <vector>

class TileGO;

class TownsByDistance {
  public:
    struct Town {
        TileGO* hex;
        uint64_t rank;  // the distance's bits, then the order of equally near ones
    };
    class Iterator {
      public:
        Iterator(const TownsByDistance& towns, size_t at) : towns_(towns), at_(at) {}
        TileGO& operator*() const { return towns_[at_]; }
        Iterator& operator++() { return ++at_, *this; }
        bool operator!=(const Iterator& other) const { return at_ != other.at_; }

      private:
        const TownsByDistance& towns_;
        size_t at_;
    };

    // Of equal towns the one that was added first comes first.
    void add(TileGO& hex, float distance, bool isObjective) {
        const uint64_t place = towns_.size();
        towns_.push_back(
            {&hex, uint64_t(std::bit_cast<uint32_t>(distance)) << 32 | uint64_t(!isObjective) << 31 | place});
    }

    bool empty() const { return towns_.empty(); }
    size_t size() const { return towns_.size(); }
    TileGO& operator[](size_t at) const {
        if (at >= sorted_) SortBeyond(at);
        return *towns_[at].hex;
    }
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, size()}; }
    const std::vector<Town>& unsorted() const { return towns_; }

    template <typename Test>
    void removeIf(Test test) {
        const auto is = [&](const Town& town) { return test(*town.hex); };
        sorted_ -= size_t(std::count_if(towns_.begin(), towns_.begin() + ptrdiff_t(sorted_), is));
        std::erase_if(towns_, is);
    }
    // Towns that pass the test come first, each part in its order.
    template <typename Test>
    void putFirst(Test test) {
        SortBeyond(towns_.size());
        std::stable_partition(towns_.begin(), towns_.end(),
                              [&](const Town& town) { return test(*town.hex); });
    }

  private:
    void SortBeyond(size_t at) const {
        constexpr size_t kFirst = 8;
        const auto from = towns_.begin() + ptrdiff_t(sorted_);
        if (at < kFirst && towns_.size() > 4 * kFirst) {
            sorted_ = kFirst;
            std::ranges::partial_sort(from, towns_.begin() + kFirst, towns_.end(), {}, &Town::rank);
        } else {
            sorted_ = towns_.size();
            std::ranges::sort(from, towns_.end(), {}, &Town::rank);
        }
    }

    mutable std::vector<Town> towns_;
    mutable size_t sorted_ = 0;
};
