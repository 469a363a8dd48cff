// The colour by which a country is known on borders and charts: that of its counters.
#pragma once

#include "base/symbol.h"

#include <QColor>

QColor CountryColour(Symbol country);
