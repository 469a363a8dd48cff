// What a buyer can add to a unit: training, transport and what planes carry.
#pragma once

#include "battle/purchase/customer.h"
#include "core/refusal.h"

constexpr uint8_t kLevelOfVeterans = 3;

enum class Loadout {
    Veteran,
    Winter,
    Mountaineer,
    Political,
    Horse,  // of the three transports a unit has one at most
    Motorized,
    Mechanized,
    DropTank,  // a plane carries two of these at most
    Bombs,
    Rockets,
    Torpedo,
    AtomBomb,
    Core,
};

bool HasLoadout(const Unit& unit, Loadout loadout);
uint32_t GetLoadouts(const Unit& unit);  // a bit for each that it has
bool IsLoadoutOffered(const Customer& customer, const Unit& unit, Loadout loadout);  // to this kind of unit

// Whether men alone drag the gun along the roads, though it could have a transport.
bool LacksTeam(const Customer& customer, const Unit& unit);

Refusal AskToggleLoadout(const Customer& customer, const Unit& unit, Loadout loadout);
// Adds the loadout, in place of another transport, or takes it off; the offer is priced anew. False: refused.
bool ToggleLoadout(const Customer& customer, Unit& unit, Loadout loadout);
