#pragma once

struct Unit;

// For a deed: the player sees what the unit learns from it, and the best may find a leader.
void GainExperience(Unit& unit, int amount);
