// What the war came to at the end of each turn on this device, for the table to compare with the others'.
#pragma once

#include <QString>

#include <deque>

class EndedTurns {
  public:
    explicit EndedTurns(QString player) : player_(std::move(player)) {}

    void Note();  // peers have just been told of one, or tell of it
    void Tell();  // those of which the room knows all that led to them (seat.h)
    void Forget() { turns_.clear(); }

  private:
    struct EndedTurn {
        int call;
        QString words;
    };

    const QString player_;
    std::deque<EndedTurn> turns_;
};
