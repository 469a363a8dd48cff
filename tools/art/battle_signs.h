// Signs of the battle's map: badges on counters, ranks, targets, the frame of the selected unit, explosions.
#pragma once

#include <QImage>
#include <QStringList>

namespace art {

QStringList BattleSignNames();  // "Options/Horse", "Ranks/Outline/3", "Marks/Target" …
QImage DrawBattleSign(const QString& name);

}  // namespace art
