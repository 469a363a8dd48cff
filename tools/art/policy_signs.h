// The signs of national policies: the subject of each, and what the policy does about it.
#pragma once

#include <QImage>
#include <QStringList>

namespace art {

QStringList PolicySignNames();  // "Blitzkrieg"
// `icons` is the folder of the interface's icons.
QImage DrawPolicySign(const QString& name, const QString& icons);

}  // namespace art
