// How the computer players' units decide: one unit's diary, and how often each family finds no way.
#pragma once

#include "base/ordered.h"
#include "base/symbol.h"

#include <QString>

#include <cstdint>

class TileGO;
struct Unit;

class Decisions {
  public:
    // Writes down what one unit does: the first that acts whose nation, name and number hold the words, such
    // as "Japan Yamato". Without words no unit is followed.
    explicit Decisions(const QString& words);
    ~Decisions();
    Decisions(const Decisions&) = delete;
    Decisions& operator=(const Decisions&) = delete;

    void Print() const;

  private:
    struct Count {
        int moves = 0;       // decisions of units that could move
        int withoutWay = 0;  // no way led to the unit's goal
        int withoutGoal = 0;
    };
    void NoteMove(const Unit& unit, const TileGO* hex);
    void NoteAttack(const Unit& unit, const TileGO* hex);
    bool IsFollowed(const Unit& unit);

    const QString words_;
    int32_t followed_ = 0;  // number of the unit that is written down
    OrderedMap<Symbol, Count> families_;
};
