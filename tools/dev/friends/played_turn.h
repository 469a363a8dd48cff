// How a player at a table (table.h) plays: he gives orders by chance, and before each order a unit a new
// name. Devices that know the name know all earlier orders.
#pragma once

#include "host/routine.h"

#include <QString>

class Person;

// Tells the table when the room has sent back a unit's name or a declaration of war of this player (seat.h).
void ListenForOrders(const QString& name);

// Gives so many orders, then ends the turn at once, though the last order is often an attack.
// `pause`: seconds between two orders.
Routine CR_PlayTurn(Person& person, QString name, int orders, float pause = 0.1f);

// The time that a unit's name holds: it tells which of two names is newer. Names by plans hold none.
inline qint64 TimeOfOrder(const QString& name) {
    return name.section(' ', -1).toLongLong();
}
inline constexpr char kNameOfPlans[] = "Old friends";
