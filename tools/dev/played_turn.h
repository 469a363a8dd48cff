// How somebody at a table (table.h) plays: he gives orders by chance, and after each a unit a name. The
// others know of the order when they know of that.
#pragma once

#include "host/routine.h"

#include <QString>

class Person;

// Says what has become of his names, and of the wars that he has declared (seat.h).
void ListenForOrders(const QString& name);

// The last order is often an attack, after which he ends his turn at once. `pause`: seconds between two.
Routine CR_PlayTurn(Person& person, QString name, int orders, float pause = 0.1f);

// Of the names that a unit had, the later counts. Whoever plans something gives one without a time.
inline qint64 TimeOfOrder(const QString& name) {
    return name.section(' ', -1).toLongLong();
}
inline constexpr char kNameOfPlans[] = "Old friends";
