// Friends who play a war in a room: while one of them is away, the computer leads his nation.
#pragma once

struct Player;

// The computer leads the nation until its player is back. It moves, fights and buys for him, but takes no
// decision that he couldn't take back: ask this before any such decision of computer players.
bool StandsInForFriend(const Player& nation);
// Another friend leads the nation this evening, in the place of the absent one whose own it is.
bool IsLedForFriend(const Player& nation);
// A person leads the nation, or is only away: he decides himself what rules and other nations decide for a
// computer's.
bool IsPersons(const Player& nation);
