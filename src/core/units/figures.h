// What a unit can do: armour, attack, movement, sight, health, what it holds, and how it moves.
#pragma once

struct Unit;

// Works it out from the unit's class, experience, options, hero and carrier. Whoever changes one of these
// calls it, and nobody adds a bonus by himself: so a unit is the same in battle, on its card and after the
// next load.
void WorkOutFigures(Unit& unit);

// All the movement, ammunition and fuel that it can have, also for when it leaves its carrier.
void Replenish(Unit& unit);
