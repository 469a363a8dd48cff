// What scenario events and new wars tell the people of a game by turns, and whoever waits for computers to
// play. The game carries it until each has read it in a turn of his own, also at another device.
#pragma once

#include <QString>

struct Player;

bool IsPlayedByTurns();  // by several people, one after the other
// For that person, or else for all. False when there is nobody to read it.
bool KeepMessage(const QString& text, const Player* only);
// A box about two nations. Whoever sits at this device knows it already: nothing is kept for him.
void KeepRelationshipChange(const Player& only, const QString& country, const QString& other,
                            const QString& text);
// To the person whose turn it is, or whose end, unless the map is covered.
void ShowUnreadMessages();
