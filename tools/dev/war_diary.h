// What a war looks like from afar: does the front move, does everybody take part, who dies.
#pragma once

#include "base/ordered.h"
#include "base/symbol.h"

#include <QString>

#include <cstdint>
#include <optional>

int64_t CountFielded();  // units of all nations

class WarDiary {
  public:
    WarDiary() { Remember(); }

    // What has happened between two calls of Note
    struct Round {
        int townsTaken = 0;
        int percentActive = 0;  // of the units at war that can move: they moved, fired or were hit
    };
    Round Note();

    const OrderedMap<Symbol, int>& losses() const { return losses_; }  // units, by family

    // A nation's troops that were carried over the sea
    struct Crossings {
        int landed = 0;  // on another land than the one they came from
        int lost = 0;    // on the way
    };
    const OrderedMap<Symbol, Crossings>& crossings() const { return crossings_; }

    static void DrawMap(const QString& file);  // land, nations, and a dot for each unit

  private:
    struct State {
        Symbol family;
        uint16_t distance = 0;
        int16_t ammo = 0;
        int32_t health = 0;
        bool counts = false;
        Symbol nation{};
        bool isAtSea = false;
        std::optional<int16_t> land{};  // the last one that the unit stood on
    };
    void Remember();

    OrderedMap<int32_t, State> units_;
    OrderedMap<const void*, Symbol> owners_;  // each town's nation
    OrderedMap<Symbol, int> losses_;
    OrderedMap<Symbol, Crossings> crossings_;
};
