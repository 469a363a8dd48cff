// What a unit learns from a deed.
#pragma once

struct Unit;

void GainExperience(Unit& unit, int amount);  // the player sees it; one of the highest level may get a hero
