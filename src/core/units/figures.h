// What a unit can do: armour, attack, movement, sight, health, what it holds, and how it moves.
#pragma once

struct Unit;

// Works out all figures from the unit's class, experience, options, hero and carrier. Call it after changing
// one of these, and never add a bonus by yourself: so a unit is the same in battle, on its card and after the
// next load.
void WorkOutFigures(Unit& unit);

// Gives the unit all the movement, ammunition and fuel that it can have, also for when it leaves its carrier.
void Replenish(Unit& unit);
