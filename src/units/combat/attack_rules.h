// Who reaches whom.
#pragma once

struct Unit;

// Only destroyers hurt what has dived; from 1950 on submarines find each other below.
bool CanReachDepthOf(const Unit& attacker, const Unit& target);
bool IsArmedAgainst(const Unit& attacker, const Unit& target);
bool DoSubmarinesFightBelow();  // the year allows it
// Planes without training stay on the ground in a round of bad weather.
bool StaysGrounded(const Unit& unit);
