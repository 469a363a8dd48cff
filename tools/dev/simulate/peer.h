// A war on two devices of a room, one after the other: the second device hears only what the first has told.
#pragma once

#include <QString>

struct PeerWishes {
    int rounds = 0;
    bool comparesTurns = false;  // after each turn, not only after each round
};
int PlayForPeer(const QString& file, const PeerWishes& wishes);  // 0 when both came to the same game
