// The concert: a score becomes a finished file.
#pragma once

#include <QString>
#include <QStringList>

// What the teacher finds wrong in the score.
QStringList CheckScore(const QString& scorePath);

// Gives what is wrong with the recording. Throws when the players or their instruments are missing.
QStringList RecordMusic(const QString& scorePath, const QString& oggPath);
