// The colour by which a country is known on the map and on charts: that of its own counters.
#pragma once

#include "base/symbol.h"

#include <QColor>

QColor CountryColour(Symbol country, const QColor& otherwise = Qt::white);
