// ./dev monkey: a player who presses everything, by a seed. Where it stumbles, a person would have.
#pragma once

#include <QStringList>

#include <functional>

struct GameData;
struct Map;

// Plays through the models of the controls, and calls `look` after each press.
void PlayAround(unsigned seed, double minutes, const std::function<void()>& look);

// Other ways to play; they give the exit code of the program.
int PlayDamagedFiles(const QString& file, unsigned seed, double minutes);
int PlayLoads(unsigned seed, double minutes);

QStringList FindFaults(const GameData& game);  // what is wrong in a game that was read from a save
QString FindUnitOnTwoHexes(const Map& map);    // works in the running game, too; empty without such a unit
