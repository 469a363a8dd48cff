// How a unit gets its leader.
#pragma once

struct Unit;

// A free name of its country and arm, and bonuses that fit the unit; nothing where all are taken.
void AwardHero(Unit& unit);
