// Ports from which troops can't sail, since an allied computer player keeps them.
#pragma once

struct Player;
class UnitGO;

// Sends all whom the player has ordered to sail from such a port on to the one from where they arrive
// soonest, as soon as the first of them comes near. He reads which port they take. Where all others are far
// round by sea, or lead past more enemies, they wait.
void LeaveKeptPorts(const Player& player);
bool WillLeaveKeptPort(const UnitGO& unitGO);  // when its owner ends the turn
