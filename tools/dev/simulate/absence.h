// What a player finds changed after the computer has played for him.
#pragma once

#include <QString>

// Plays so many rounds of a friends' war while the player who leads the country is away. Prints what changed.
void PlayForAbsentFriend(const QString& scenario, const QString& country, int rounds);
