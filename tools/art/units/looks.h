// Which shape a unit's picture has: by its class and statistics, and for famous types by name.
#pragma once

#include "core/units/unit.h"

#include <QColor>
#include <QImage>
#include <QList>
#include <QString>

namespace art {

QColor PaintOf(const QString& country, bool naval = false);
QColor BorderColour(const QString& country);  // of the nation on counters, borders and the political map
QImage DrawUnit(const Unit& unit);

// Pictures for units that are no class of the catalogue: transports, and one for each kind of unit that
// stands for missing pictures. By folder and name, such as "Null/Fighter".
QList<std::pair<QString, Unit>> StandIns();

}  // namespace art
