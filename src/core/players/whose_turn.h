// Whose turn it is, in any game: one that is played here, and one that somebody has sent.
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

Player* FindTurnOwner(const GameData& game, Opening opening);  // when its battle opens
Player* FindNextNation(const GameData& game);                  // behind the one that plays now
// From the nation on whose turn it is: he plays the computers before him. None where only computers play.
Player* FindNextPerson(const GameData& game, const Player* turnOwner);
int CountPeople(const GameData& game);
bool HasLeft(const GameData& game, const Player* player);  // as events and defeats make nations do
