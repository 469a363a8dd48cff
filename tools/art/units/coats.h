// Which colours a nation's vehicles, guns, planes and ships had in each year.
#pragma once

#include "core/units/unit.h"

#include <QColor>

namespace art {

struct Coat {
    QColor paint, blotches;  // `blotches` isn't valid for a plain coat
};
// `paint` is the nation's usual colour.
Coat CoatOf(const Unit& unit, const QColor& paint);

}  // namespace art
