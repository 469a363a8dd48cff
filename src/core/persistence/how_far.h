// How far a room's battle has come at one device. Of several saves of a war the greatest is the latest:
// clocks differ, and an older save may have been played for longer.
#pragma once

#include <QString>

#include <compare>

struct HowFar {
    QString room;        // when the service has made it; empty for none
    qint64 battle = 0;   // of this room, from 1
    qint64 turns = 0;    // that have ended
    qint64 orders = 0;   // in the turn that goes on
    qint64 heard = 0;    // the number of the last call that the device has heard
    qint64 ordered = 0;  // and of its player's last order

    std::strong_ordering operator<=>(const HowFar&) const = default;
    bool isNone() const { return room.isEmpty(); }
    bool LacksOrdersOf(const HowFar& own) const;  // of two games of one room

    // The text by which saves, rooms and their members carry it
    static HowFar Read(const QString& text);
    QString Write() const;
};
