// The map table that lies under the menus: a staff map with the plan of an attack.
#pragma once

#include <QImage>

namespace art {

QImage DrawTable(QSize size);

}  // namespace art
