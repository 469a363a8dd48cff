// What lies under and beside a unit's picture: the counter in its nation's colour, staff-map symbols, badges.
#pragma once

#include <QImage>
#include <QStringList>

namespace art {

QStringList CounterNames();  // "Counter ground" …
// The centre of the picture has exactly this colour.
QImage DrawCounter(const QString& name, const QColor& colour);

QStringList SymbolNames();  // as the rules name them: "Infantry", "Heavy tank" …
QImage DrawSymbol(const QString& name);

QStringList BadgeNames();  // "Hero icons/Axis", "Political units/Guards" …
QImage DrawBadge(const QString& name);

}  // namespace art
