// What scenario events tell the people of a game by turns. The game carries it until each has read it in a
// turn of his own, also at another device.
#pragma once

#include <QString>

struct Player;

bool IsPlayedByTurns();                                     // by several people, one after the other
void KeepMessage(const QString& text, const Player* only);  // for that person, or else for all
void ShowUnreadMessages();  // to the person whose turn it is, unless the map is covered
