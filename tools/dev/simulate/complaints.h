// What a player would hold against a scenario, found while it is played: arms that never take part, nations
// that run out of something before the war has begun in earnest.
#pragma once

#include "base/ordered.h"

#include <QString>
#include <QStringList>

#include <cstdint>

class Player;

class Complaints {
  public:
    explicit Complaints(int rounds) : early_(rounds / 3) {}

    void NoteStart();  // notes nations that can't win or lose from the first day on
    void Note();       // after each round
    QStringList List() const;

  private:
    struct Record {
        QString arm;  // "planes of the Axis"
        int16_t experience = 0;
        bool hasFought = false;
    };
    void NoteFights(const Player& player);
    void NoteShortages(const Player& player);

    QStringList starts_;
    const int early_;  // rounds in which nobody may lack anything
    OrderedMap<int32_t, Record> units_;
    OrderedMap<QString, int> shortages_;  // each with the number of its rounds
};
