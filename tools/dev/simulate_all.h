// Plays every scenario several times, each game in a process of its own, and prints who wins how often.
#pragma once

#include <QString>

// Scenarios whose names hold the words, with computer players of these levels; gives the exit code.
int SimulateAll(const QString& words, int games, uint64_t seed, const QString& levels);
// Wars of the scenario generator in lands of every sort, each once; the words are settings for all of them.
int SimulateGenerated(const QString& words, int games);
// Each war that the menu offers, played as that country's person, or as each one's. Prints what falls on him
// without an order of his and without a word.
int SimulatePlaces(const QString& words, const QString& country, int rounds);
// What each great power earns in these rounds when a person leads it, and whom that leaves without an army.
int SimulateIncomes(const QString& words, int rounds);
