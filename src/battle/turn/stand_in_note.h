#pragma once

struct Player;

// Call this as a turn ends that the computer, or a friend, has played for an absent player. The absent player
// reads the note when he is back: a line for all turns since he left, and one for the towns lost in them.
void NoteStandIn(const Player& nation);
// Call this before an absent player gets his nation back. If that happens in the middle of its turn, he finds
// his units moved, and reads who moved them.
void NoteBegunTurn(const Player& nation);
