// Plays every scenario several times, each game in a process of its own, and prints who wins how often.
#pragma once

#include <QString>

int SimulateAll(const QString& words,
                int games);  // scenarios whose names hold the words; gives the exit code
// Wars of the scenario generator in lands of every sort, each once; the words are settings for all of them.
int SimulateGenerated(const QString& words, int games);
