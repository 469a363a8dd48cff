// The steps of the goal choice, each in the file named after it. goal_choice.cpp tells which units ask which
// steps, in which order; a step still looks itself whether it concerns the unit.
#pragma once

#include "ai/goals/goal.h"

// All units
Goal FlyToRefuel(GoalSearch& search);
Goal SailToRepair(GoalSearch& search);
Goal ListEnemyVPs(GoalSearch& search);  // fills `enemyVPsByDistance`

// Warships
Goal AttackFromSea(GoalSearch& search);  // free towns in reach, kills, prey by kind, shore targets
Goal HuntSonarContacts(GoalSearch& search);
Goal EscortShips(GoalSearch& search);
Goal ApproachVPsBySea(GoalSearch& search);

// Fighters
Goal SurveyTheAir(GoalSearch& search);  // fills the lists that the other fighter steps read
Goal WithdrawFighter(GoalSearch& search);
Goal KillFromTheAir(GoalSearch& search);
Goal CoverBuildings(GoalSearch& search);
Goal InterceptAndEscort(GoalSearch& search);
Goal FollowRadarContacts(GoalSearch& search);
Goal SweepEnemyVPs(GoalSearch& search);

// Bombers and other planes
Goal SurveyBombTargets(GoalSearch& search);
Goal LandAfterAttack(GoalSearch& search);
Goal Bomb(GoalSearch& search);

// All planes
Goal PatrolAndScout(GoalSearch& search);

// Ground units
Goal FleeToSurvive(GoalSearch& search);
Goal DropParatroopers(GoalSearch& search);
Goal ReinforceTakeHold(GoalSearch& search);
Goal WithdrawFromEnemies(GoalSearch& search);
Goal ReturnHome(GoalSearch& search);
Goal LandBesideVP(GoalSearch& search);
Goal AttackToKill(GoalSearch& search);  // fills `unitsWeCanKill` and `damagePerUnit`
Goal HauntBridges(GoalSearch& search);
Goal CoverFromPlanes(GoalSearch& search);
Goal TakeDefensivePosition(GoalSearch& search);
Goal AttackToDamage(GoalSearch& search);
Goal LeaveDefensiveStance(GoalSearch& search);
Goal AdvanceOnEnemyVPs(GoalSearch& search);
