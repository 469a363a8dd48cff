// Makes a finished sound file of a score.
#pragma once

#include <QString>
#include <QStringList>

// Gives the faults of the score.
QStringList CheckScore(const QString& scorePath);

// Gives the faults of the recording. Throws when the synthesizer or its instruments are missing.
QStringList RecordMusic(const QString& scorePath, const QString& oggPath);
