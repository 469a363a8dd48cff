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
    // as "Japan Yamato". Nobody's without words.
    explicit Decisions(const QString& words);
    ~Decisions();
    Decisions(const Decisions&) = delete;
    Decisions& operator=(const Decisions&) = delete;

    void Print() const;

  private:
    struct Count {
        int moves = 0;       // of units that could go somewhere
        int withoutWay = 0;  // to the goal that they had
        int withoutGoal = 0;
    };
    void NoteMove(const Unit& unit, const TileGO* hex);
    void NoteAttack(const Unit& unit, const TileGO* hex);
    bool IsFollowed(const Unit& unit);

    const QString words_;
    int32_t followed_ = 0;  // its number
    OrderedMap<Symbol, Count> families_;
};
