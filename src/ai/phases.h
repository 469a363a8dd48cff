// The phases of a computer nation's turn, besides the play of its units (orders/). AI lists their order.
#pragma once

#include "base/symbol.h"
#include "host/routine.h"

class AI;
struct Situation;

// The survey
void ReadScenarioName(Situation& situation);  // once a battle
// Germany's small allies hand what they have conquered over to it.
void TransferVPs(Situation& situation);
void CountOwnUnits(Situation& situation);
void CountEnemyUnits(Situation& situation);
void SurveyTerrain(Situation& situation);  // once a round
void CalculateIncomeForAllPlayers(Situation& situation);
void GatherEnemyVictoryPoints(Situation& situation);
void ListOwnShores(Situation& situation);
void CheckWinningWar(Situation& situation);

// The reserve enters the map; in peace it guards the borders.
void DeployUnits(Situation& situation, bool forBorderGuarding);

// National decisions
void GoToWar(Situation& situation);
bool ShouldWeAttackPlayer(const Situation& situation, Symbol country);
void UpgradeDowngradeUnits(Situation& situation);  // garrisons and line infantry become each other
void PerformPurchases(Situation& situation, bool forBorderGuarding);
void InvitePlayersToFaction(Situation& situation);
void SendMoneyToAllies(Situation& situation);
void PickPolicies(Situation& situation);
void ResearchTechnologies(Situation& situation);

// Walks the guards of a nation without a faction to its borders.
Routine CR_GuardBorders(AI& ai);
