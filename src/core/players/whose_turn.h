// Whose turn it is in a game: the running one, or one that somebody has sent.
#pragma once

#include "core/opening.h"

#include <algorithm>

struct GameData;
struct Player;

// Turns go round a list: the first from the current one on that passes the test, or the list's end.
template <typename List, typename Current, typename Test>
auto FindFromTurnOn(List& list, Current isCurrent, Test test) {
    const auto found = std::find_if(std::find_if(list.begin(), list.end(), isCurrent), list.end(), test);
    return found != list.end() ? found : std::find_if(list.begin(), list.end(), test);
}

Player* FindTurnOwner(const GameData& game, Opening opening);  // when the game's battle opens
Player* FindNextNation(const GameData& game);                  // after the one that plays now
// The next nation that a person plays, from the one on whose turn it is: he plays the computers before him.
// Null where only computers play.
Player* FindNextPerson(const GameData& game, const Player* turnOwner);
int CountPeople(const GameData& game);
// An event or its defeat has taken the nation out of the game.
bool HasLeft(const GameData& game, const Player* player);
