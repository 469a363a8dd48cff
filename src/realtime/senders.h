// Who may send what to the other members of a room.
#pragma once

#include "calls/tell.h"

#include <QUuid>

struct Sender {
    QUuid account;
    bool isMaster = false;
};
// False for kinds that nobody knows, too.
bool MaySend(const Sender& sender, const QByteArray& kind, const Peers::Arguments& values);
// As what this device sends a call to all: kAll for an order by its player, in his turn or about his nation,
// whether or not he is the room's master. kAside if it is a drawing, or news that he has read: nobody has
// played by that. Anything else he decides as the master.
uint16_t HearersOf(const QByteArray& kind, const Peers::Arguments& values);
