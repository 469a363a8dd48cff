// How a unit gets its leader.
#pragma once

struct Unit;

// The hero has a free name of the unit's country and arm, and bonuses that fit the unit. None where all names
// are taken.
void AwardHero(Unit& unit);
