// Notes that rules leave for the computer player, who reads them in his turn.
#pragma once

struct Player;

struct ComputersTurn {
    bool startAITurn = false;                            // he has the turn and hasn't begun it
    Player* playerNeedsToRedeployItsUnitsNow = nullptr;  // he redeploys this nation's army at once
    bool needToRefreshEnemyVPs = false;                  // his list of towns to take is out of date
    bool supplyDepotNeeded = false;                      // a unit of his turned out to be short of supplies

    static ComputersTurn& now();
};
