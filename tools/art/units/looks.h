// Which shape a unit has: from its class and statistics, and for the famous ones by name.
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

// Pictures that no class of the catalogue has: transports, and a kind of unit behind every missing picture.
// By folder and name, such as "Null/Fighter".
QList<std::pair<QString, Unit>> StandIns();

}  // namespace art
