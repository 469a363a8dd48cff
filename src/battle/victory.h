// Who has won. Everything that can end a scenario asks here afterwards.
#pragma once

#include <cstdint>

enum class GameOutcomes : int32_t;

// Victory and defeat are those of the person who plays, else of the side whose turn it is.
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
GameOutcomes ConvertGameStateInGameResult(GameStates state);
void RecountCapturedMajorVPs();
void TownsChanged();  // some have come or gone: what they decide and whose the land is follows
