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
// An order by this device's player, in his turn or about his nation: he may send it whether or not he is the
// room's master.
bool IsOwnOrder(const QByteArray& kind, const Peers::Arguments& values);
// Of his own nation, in anybody's turn: a drawing, news that he has read. Nobody has played by that.
bool IsAside(const QByteArray& kind, const Peers::Arguments& values);
