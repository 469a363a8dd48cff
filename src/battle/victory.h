// Who has won. Everything that can end a scenario asks here afterwards.
#pragma once

#include <cstdint>

struct Player;
enum class GameOutcomes : int32_t;

void CheckIfEndOfScenario();
bool HasWonByConditions(const Player& player);   // as the war stands now; nobody has while it goes on
bool HasLostByConditions(const Player& player);  // likewise; everybody loses by missing a common goal
// How the war would end for the player by that round, if nobody took or lost anything until then; NONE when
// it would still go on.
GameOutcomes ForetellOutcome(const Player& player, int32_t round);

// While an object of this class lives, more is about to happen: the check for the end of the war waits.
class Unsettled {
  public:
    Unsettled();
    ~Unsettled();
    Unsettled(const Unsettled&) = delete;
    Unsettled& operator=(const Unsettled&) = delete;
};

void RecountCapturedMajorVPs();
