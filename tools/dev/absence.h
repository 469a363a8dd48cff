// What a player finds changed after the computer has played for him.
#pragma once

#include <QString>

// The player leads that country in a room of friends, and is away for so many rounds.
void PlayForAbsentFriend(const QString& scenario, const QString& country, int rounds);
