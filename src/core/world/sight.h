// What can be seen of the map that is played. Each turn begins by hiding all of it, so the marks of its
// 60,000 hexes lie side by side, by their index, and not in the records: hiding them is one stroke.
// `Tile::isVisible` and `TileGO::isInFogOfWar` read them.
#pragma once

#include "core/of_battle.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

class Sight {
  public:
    static Sight& now() {  // inline, since rules ask it of thousands of hexes
        static OfBattle<Sight> sight;
        return *sight;
    }

    // The side whose turn it is, for which rules ask, and the person at the screen.
    struct Viewers {
        bool forRules = false;
        bool onScreen = false;
        bool isAny() const { return forRules || onScreen; }
    };

    void begin(size_t hexes) { marks_.assign(hexes, 0); }
    void hideAll() { std::ranges::fill(marks_, kFog); }
    void showAll() { std::ranges::fill(marks_, kVisible); }
    void show(int32_t index, Viewers viewers) {
        if (viewers.forRules) setVisible(index, true);
        if (viewers.onScreen) setFog(index, false);
    }
    // Whether all of these viewers see the hex.
    bool isKnown(int32_t index, Viewers viewers) const {
        const int asked = (viewers.forRules ? kVisible : 0) | (viewers.onScreen ? kFog : 0);
        return ((marks_[size_t(index)] ^ kVisible) & asked) == 0;
    }

    // A hex of another map, or of one that nobody plays, is neither visible nor in the fog.
    bool isVisible(int32_t index) const { return has(index, kVisible); }
    bool isInFog(int32_t index) const { return has(index, kFog); }
    void setVisible(int32_t index, bool isSet) { set(index, kVisible, isSet); }
    void setFog(int32_t index, bool isSet) { set(index, kFog, isSet); }

  private:
    static constexpr uint8_t kVisible = 1, kFog = 2;

    bool has(int32_t index, uint8_t mark) const {
        return size_t(index) < marks_.size() && (marks_[size_t(index)] & mark);
    }
    void set(int32_t index, uint8_t mark, bool isSet) {
        uint8_t& marks = marks_.at(size_t(index));
        marks = uint8_t(isSet ? marks | mark : marks & ~mark);
    }

    std::vector<uint8_t> marks_;
};
