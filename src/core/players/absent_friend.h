// Friends who play a war in a room: while one of them is away, the computer leads his nation.
#pragma once

struct Player;

// Until he is back. The computer moves, fights and buys for him, but takes no decision that he couldn't take
// back: whoever writes one for computer players asks this first.
bool StandsInForFriend(const Player& nation);
// A friend leads it this evening in the place of another, who led it before him.
bool IsLedForFriend(const Player& nation);
// A person leads it, or is away: what rules and other nations do with a computer's, he decides himself.
bool IsPersons(const Player& nation);
