// What a search notes of the hexes that it meets. Beginning anew costs nothing: a note counts only with the
// current stamp.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

template <typename Note>
class TileNotes {
  public:
    void begin(size_t hexes) {
        if (notes_.size() != hexes || ++stamp_ == 0) {
            notes_.assign(hexes, {});
            stamp_ = 1;
        }
    }
    // An empty note the first time since begin().
    Note& operator[](int32_t index) {
        Stamped& at = notes_[static_cast<size_t>(index)];
        if (at.stamp != stamp_) at = {stamp_, {}};
        return at.note;
    }

  private:
    struct Stamped {
        uint32_t stamp = 0;
        Note note;
    };
    std::vector<Stamped> notes_;
    uint32_t stamp_ = 0;
};
