// The signs of national policies: what each is about, and what it does about it.
#pragma once

#include <QImage>
#include <QStringList>

namespace art {

QStringList PolicySignNames();                                     // "Blitzkrieg"
QImage DrawPolicySign(const QString& name, const QString& icons);  // the folder of the interface's icons

}  // namespace art
