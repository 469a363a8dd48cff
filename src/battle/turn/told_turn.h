// Keeps a turn the same on all devices of a room. The device that has played it tells at its end what has
// changed.
#pragma once

struct Player;

bool HasTurnHere(const Player& player);  // this device will tell peers of that player's turn
// Whether the player at this device of a room must wait: others play, or the master has yet to tell with what
// this player's turn begins. Whatever the player did until then would be undone.
bool MustAwaitPeers();

void AgreeOnTurn();  // peers know the game as it is now
// Peers surely know only the hexes: some have loaded the game, which works some things out anew. The device
// that ends the turn tells them all the rest.
void AgreeOnlyOnHexes();
void AgreeOnNextTurn();  // as the next turn begins: on the turn if peers surely know it, else on hexes
// Call this when somebody else takes over a nation: then peers are told everything at the end of this turn
// and the next. A person begins a turn otherwise than a computer, and the device that ends this turn may hear
// too late who leads the next nation.
void NoteNewLeader();
void TellTurn(const Player& player);  // as that player's turn ends
// Peers hear now what they would hear at the end of the turn, if it is played on this device.
void TellOrders();
