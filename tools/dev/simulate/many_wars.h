// Plays every scenario several times, each game in a process of its own, and prints who wins how often.
#pragma once

#include <QString>

// Plays scenarios whose names hold the words, by computers of these levels. All four give the exit code.
int SimulateAll(const QString& words, int games, uint64_t seed, const QString& levels);
// Plays so many wars of the scenario generator, in lands of every sort; the words are settings for all.
int SimulateGenerated(const QString& words, int games);
// Plays each war that the menu offers as a person who leads that country, or "each" country in turn. Prints
// what happens to him without an order of his and without a message.
int SimulatePlaces(const QString& words, const QString& country, int rounds);
// Prints what each great power earns in these rounds when a person leads it, and which can't buy infantry.
int SimulateIncomes(const QString& words, int rounds);
