// What a war looks like from afar: does the front move, does everybody take part, who dies.
#pragma once

#include "base/ordered.h"
#include "base/symbol.h"

#include <QString>

#include <cstdint>

int64_t CountFielded();  // units of all nations

class WarDiary {
  public:
    WarDiary() { Remember(); }

    // Since the last call.
    struct Round {
        int townsTaken = 0;
        int percentActive = 0;  // of the units at war that can move: they moved, fired or were hit
    };
    Round Note();

    const OrderedMap<Symbol, int>& losses() const { return losses_; }  // by family, since the beginning

    static void DrawMap(const QString& file);  // land, nations, and a dot for each unit

  private:
    struct State {
        Symbol family;
        uint16_t distance = 0;
        int16_t ammo = 0;
        int32_t health = 0;
        bool counts = false;
    };
    void Remember();

    OrderedMap<int32_t, State> units_;
    OrderedMap<const void*, Symbol> owners_;  // of towns
    OrderedMap<Symbol, int> losses_;
};
