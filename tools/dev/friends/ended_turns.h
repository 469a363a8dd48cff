// What the war came to at the end of each turn on this device, for the table to compare with the others'.
#pragma once

#include "realtime/room_client.h"

#include <deque>

class EndedTurns {
  public:
    explicit EndedTurns(QString player) : player_(std::move(player)) {}

    void Note();  // a turn has ended, at this device or another
    void Hear(const RoomClient::Message& call);
    void Tell();  // tells the table each turn once the room knows all that led to it (seat.h)
    void Forget() { turns_.clear(); }

  private:
    struct EndedTurn {
        int call;
        QString words;
    };

    const QString player_;
    std::deque<EndedTurn> turns_;
};
