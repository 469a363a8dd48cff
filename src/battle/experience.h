// What a unit learns from a deed.
#pragma once

struct Unit;

void GainExperience(Unit& unit, int amount);  // the player sees it, and the best may find a leader
