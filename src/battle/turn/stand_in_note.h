#pragma once

struct Player;

// Call it as a turn ends that the computer, or a friend, has played for an absent player. He reads it when he
// is back: a line for all turns since he left, and one for the towns lost in them.
void NoteStandIn(const Player& nation);
// Call it before an absent player gets his nation back. In the middle of such a turn he finds his units
// moved, and reads who did it.
void NoteBegunTurn(const Player& nation);
