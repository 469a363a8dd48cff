// Who may send what to the other members of a room.
#pragma once

#include "calls/tell.h"

#include <QUuid>

struct Sender {
    QUuid account;
    bool isMaster = false;
};
// False for unknown kinds, too.
bool MaySend(const Sender& sender, const QByteArray& kind, const Peers::Arguments& values);
// How this device marks a call that goes to all members (SentTo). An order by its player, in his turn or
// about his nation, is kAll, whether or not he is the room's master. What changes nothing in the war is
// kAside: a drawing, or that he has read some news. Anything else is kDecision: only the master may take it.
uint16_t HearersOf(const QByteArray& kind, const Peers::Arguments& values);
