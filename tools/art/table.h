// The map table that lies under the menus: a staff map with the plan of an attack.
#pragma once

#include <QImage>

namespace art {

QImage DrawTable(QSize size);
// Where its arrows lie, in green; in red how far along its way an attack is there.
QImage DrawAttacks(QSize size);

}  // namespace art
