// How far a room's battle has come at one device. Of several saves of a war the greatest is the latest:
// clocks differ, and an older save may have been played for longer.
#pragma once

#include <QString>

#include <compare>

struct HowFar {
    QString room;        // the time at which the service made the room; empty for none
    qint64 battle = 0;   // number of the battle in this room, from 1
    qint64 turns = 0;    // turns that have ended
    qint64 orders = 0;   // orders in the turn that goes on
    qint64 heard = 0;    // the number of the last call that the device has heard
    qint64 ordered = 0;  // the number of the last order of the device's own player

    std::strong_ordering operator<=>(const HowFar&) const = default;
    bool isNone() const { return room.isEmpty(); }
    bool LacksOrdersOf(const HowFar& own) const;  // both are of one room's battle

    // As text: saves, rooms and their members carry it
    static HowFar Read(const QString& text);
    QString Write() const;
};
