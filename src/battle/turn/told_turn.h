// Keeps a turn the same on all devices of a room. The device that has played it tells at its end what has
// changed.
#pragma once

struct Player;

bool HasTurnHere(const Player& player);  // this device will tell peers of that player's turn
// In a room: others play, or the master has yet to tell with what this player's own turn begins. Whatever the
// player did until then would be undone.
bool MustAwaitPeers();

void AgreeOnTurn();  // peers know the game as it is now
// Peers know the hexes, nothing else for sure: some have loaded the game, which works some things out anew.
// The device that ends the turn tells all the rest.
void AgreeOnHexes();
void AgreeOnNextTurn();  // as the next turn begins: calls whichever of the two is true
// Somebody else leads a nation. A person begins his turn otherwise than a computer, and the device that ends
// this turn may hear too late who leads the next nation. So at the end of both turns everything is told.
void NoteNewLeader();
void TellTurn(const Player& player);  // as that player's turn ends
// Peers hear now what they would hear at the end of the turn, if it is played on this device.
void TellOrders();
