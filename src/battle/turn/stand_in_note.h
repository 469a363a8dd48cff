#pragma once

struct Player;

// As a turn ends that the computer has played for an absent friend, or another friend. He reads it when he is
// back: a line for all turns since he left, and one for the towns lost in them.
void NoteStandIn(const Player& nation);
// Before somebody gets his nation back: in the middle of such a turn he finds his units elsewhere.
void NoteBegunTurn(const Player& nation);
