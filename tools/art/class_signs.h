// The signs of the kinds of units that panels show: rifles crossed, a tank, a gun, a ship.
#pragma once

#include <QImage>
#include <QStringList>

namespace art {

QStringList ClassSignNames();  // "FilterInfantry" … and "Mine"
QImage DrawClassSign(const QString& name);

}  // namespace art
