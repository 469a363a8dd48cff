// The map table that lies under the menus: a staff map with the plan of an attack.
#pragma once

#include <QImage>

namespace art {

QImage DrawTable(QSize size);
// Green: where the table's arrows lie; red: how far along its way an attack is at that place.
QImage DrawAttacks(QSize size);

}  // namespace art
