// Which colours a nation's vehicles, guns, planes and ships wore at their time.
#pragma once

#include "core/units/unit.h"

#include <QColor>

namespace art {

struct Coat {
    QColor paint, blotches;  // without blotches: not valid
};
// `paint` is the nation's usual one.
Coat CoatOf(const Unit& unit, const QColor& paint);

}  // namespace art
