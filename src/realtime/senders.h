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
// Of whoever plays here, in his turn or about his nation: he may tell it whoever leads the room.
bool IsOwnOrder(const QByteArray& kind, const Peers::Arguments& values);
