// Names that describe a unit, "Yamato class battleship" or "37mm anti-tank gun", in the player's language.
#pragma once

#include <QString>

QString TranslateDescription(const QString& name);  // a name that describes nothing stays as it is
