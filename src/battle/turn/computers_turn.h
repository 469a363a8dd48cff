// Notes that rules leave for the computer player, who reads them in its turn.
#pragma once

struct Player;

struct ComputersTurn {
    bool startAITurn = false;                            // the computer has the turn and hasn't begun it
    Player* playerNeedsToRedeployItsUnitsNow = nullptr;  // the computer redeploys this nation's army at once
    bool needToRefreshEnemyVPs = false;  // the computer's list of towns to take is out of date
    bool supplyDepotNeeded = false;      // a unit of the computer is short of supplies

    static ComputersTurn& now();
};
