// What a nation does with the units that it has, on the map or in its reserve: lists them, sells them, calls
// them back, gives them away. Panels, the computer player and peers share it.
#pragma once

#include "base/symbol.h"
#include "core/refusal.h"

#include <cstdint>
#include <memory>
#include <vector>

struct Player;
struct Unit;

// How lists sort a nation's units. The army itself stays in its own order, front by front, which the
// next-unit command follows; equal units keep it too.
enum class ArmyOrders {
    Production,  // ready ones first
    Standing,    // commanders, then the dearest, then the most experienced
    Health,      // the worst hurt first
    Upkeep,      // the dearest to keep first
    Cores        // the dearest, then the greenest
};
std::vector<std::shared_ptr<Unit>> SortedUnits(const Player& player, ArmyOrders order);
float GetHealth(const Unit& unit);  // 0 to 1; a unit that can't be hurt is whole
// The unit is awake, not on a journey without an enemy in range, and hasn't moved this turn: the next-unit
// command stops at it.
bool HasSomethingToDo(const Unit& unit);

// What a nation could still do this turn.
struct OrdersLeft {
    int idle = 0;               // units that could act and have not moved yet
    bool canAnyoneAct = false;  // an idle unit, or one that has moved and has an enemy in range
};
OrdersLeft CountOrdersLeft(const Player& player);

bool IsInProduction(const Unit& unit);  // waits in the reserve, and can't be deployed yet

// False once the unit was sold or given away: a panel may still show it.
bool IsInItsArmy(const Unit& unit);

void RemoveBought(const std::shared_ptr<Unit>& unit);  // from its army, and the nation may buy another

// What comes back when the unit is disbanded now: what was paid for it, or half once it has been fielded.
struct Refund {
    int32_t money = 0;
    int32_t men = 0;
};
Refund GetRefund(const Unit& unit);
// For units of the reserve; DisbandUnit (battle/unit_orders.h) disbands those on the map.
Refusal AskDisbandReserve(const Unit& unit);
Refusal DisbandReserve(std::shared_ptr<Unit> unit);
// Removes the unit without a refund. Nobody has to destroy it to win any more.
void StrikeFromReserve(std::shared_ptr<Unit> unit);

// Puts the unit into the reserve for so many turns. Checks no rule and tells no peer.
void GoToReserve(Unit& unit, uint8_t turns);
// The unit goes from the map back into the reserve, for a fee.
Refusal AskRedeploy(const Unit& unit);
Refusal Redeploy(Unit& unit);
// As Redeploy, but checks no rule. The caller calls KeepBooks afterwards, once for all units.
void RedeployUnit(Unit& unit, bool removeMoney);

// A unit can be given to any nation with which its owner isn't at war. Allies take a unit over where it
// stands, others find it in their reserve.
std::vector<Player*> FindReceivers(const Player& giver);
Refusal AskTransfer(const Unit& unit, const Player& receiver);
Refusal TransferUnit(std::shared_ptr<Unit> unit, Player& receiver);

// Sets whether units heal and resupply by themselves. An empty family means all units, those in reserve too;
// new ones follow the nation's last choice.
void SetAutoSupplies(Player& player, Symbol family, bool isOn);

// The nation's army leaves the map for good; the player taking over, if any, captures some of the units.
void DestroyAndResetAllUnits(Player& player, Player* playerTakingOver);
