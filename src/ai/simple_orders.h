// What a computer player's units do until it learns to plan: they attack what they can hurt, and march on the
// nearest enemy town.
#pragma once

#include "host/routine.h"

class UnitGO;
struct Player;

void DeployReserves(Player& player);
bool AttackBestTarget(UnitGO& attacker);  // false when no attack is worth it
bool MoveTowardsEnemy(UnitGO& unitGO);    // false when it stays
