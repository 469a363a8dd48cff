// Where a unit walks this turn: it chooses a goal, finds the way, and goes as far as it gets.
#pragma once

#include <cstdint>

struct Situation;
struct Unit;
class TileGO;
class UnitGO;

// The hex to walk to, or null. Meanwhile the unit may board a ship or leave one, declare war on the owner of
// its goal, change places with a neighbour or return to the reserve, where it has no counter any more.
// `ignoreOrder` keeps, from one call to the next, that the unit needn't keep its distance from enemies.
TileGO* ChooseMove(Situation& situation, UnitGO& unitGO, bool& ignoreOrder);

// Removes the marks from goals that a unit has tried in vain.
void ForgetUnreachableGoals(Situation& situation);

// How far along `AIpathToVP` the unit gets. Troops that come by sea for `objective` land on no other shore,
// and in ports of their own side only when they may not land.
TileGO* GetClickedTile(const UnitGO& unitGO, const TileGO* objective, bool mayLand);

// Whether the way through the reserve is much shorter than the march to `goal`, if there is one.
struct RedeploymentCase {
    const TileGO* goal = nullptr;
    bool isGoingForRepair = false;
    bool hasTownsToTake = false;
};
bool ShouldSendUnitBackToReserve(const Situation& situation, UnitGO& unitGO, const RedeploymentCase& why);
int32_t GetTurnsForMPCost(int32_t cost, int32_t maxMP);

void DeclareWarOnCountry(const Situation& situation, const Unit& unit, const TileGO& hex);
