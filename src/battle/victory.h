// Who has won. Everything that can end a scenario asks here afterwards.
#pragma once

#include <cstdint>

struct Player;
enum class GameOutcomes : int32_t;

// What a condition tells the reader (seats.h).
enum class GameStates : int32_t {
    NOT_SETUP = 0,
    ONGOING = 1,
    TURN_LIMIT_REACHED = 2,
    VICTORY = 3,
    DEFEAT = 4
};

// One condition each; NOT_SETUP when the scenario doesn't have it
GameStates CheckEndOfScenarioHoldingAllVPs();
GameStates CheckEndOfScenarioHoldingAllMajorVPs();
GameStates HasReachedTurnLimit();
GameStates CheckEndOfScenarioHoldingVPs();  // listed ones, when the turns are over
GameStates CheckEndOfScenarioTargetsUnits();
GameStates HasReachedMaxDamageToDeal();
GameStates HasReachedMaxTilesToBomb();

void CheckIfEndOfScenario();
bool HasWonByConditions(const Player& player);  // as the war stands now; nobody has while it goes on

// While one lives, an event is coming to pass or a town changes hands: only afterwards is the end looked for.
class Unsettled {
  public:
    Unsettled();
    ~Unsettled();
    Unsettled(const Unsettled&) = delete;
    Unsettled& operator=(const Unsettled&) = delete;

    static void TellPeers();  // that they will hear of an event, which is over when the first of these ends
};

GameOutcomes ConvertGameStateInGameResult(GameStates state);
void RecountCapturedMajorVPs();
void TownsChanged();  // some have come or gone: what they decide and whose the land is follows
