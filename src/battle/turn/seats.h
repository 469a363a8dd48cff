// Who sits at this screen, and whom a game by turns waits for.
#pragma once

struct Player;

// The first person from the nation on whose turn it is: he plays the computers before him. None where only
// computers play.
Player* FindNextPerson();

// Whom the screen shows from now on: in a room the player of this account, if he has a nation; in a game by
// turns too; else the next person.
Player* FindPersonHere();
