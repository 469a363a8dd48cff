// Whether a battle goes as it would have gone as the first one of the program.
#pragma once

#include <QStringList>

// Plays it in a program of its own. Tells the first round whose digest differs and gives false then.
bool IsPlayedAsAlone(const QStringList& simulate, const QStringList& digests);
