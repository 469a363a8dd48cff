// What somebody finds otherwise than he left it, after the computer has played for him.
#pragma once

#include <QString>

// He leads that country in a room of friends, and is away for so many rounds.
void PlayForAbsentFriend(const QString& scenario, const QString& country, int rounds);
