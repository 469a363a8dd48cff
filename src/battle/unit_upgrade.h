// Turning a unit that a player owns into another class of its family, or bringing it up to the present state
// of its own. The offer is that class as the store prepares it for the unit: priced, with the options that
// were chosen.
#pragma once

#include "core/refusal.h"

#include <cstdint>
#include <memory>

struct Unit;

struct UpgradeCost {
    int32_t money = 0;  // below 0: the owner gets it back
    int32_t men = 0;    // likewise
};
UpgradeCost GetUpgradeCost(const Unit& unit, const Unit& offer);
// Turns in the reserve; 0 when the unit stays where it is.
uint8_t GetUpgradeTime(const Unit& unit, const Unit& offer);
// A copy of the unit, as it would be afterwards.
std::shared_ptr<Unit> PreviewUpgrade(const Unit& unit, const Unit& offer);

// Whether the unit is in a place to be upgraded at all, and to which offer
Refusal AskForUpgrades(const Unit& unit);
Refusal AskPlaceForUpgrades(const Unit& unit);  // for another class of its own kind
Refusal AskUpgrade(const Unit& unit, const Unit* offer);
// The unit keeps its identity. If it becomes another class, it leaves the map for the reserve.
bool UpgradeUnit(const std::shared_ptr<Unit>& unit, const Unit& offer);  // false: refused, nothing changed
