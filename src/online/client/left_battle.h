// How the last battle with others was left: the menu goes on from there.
#pragma once

#include <QString>

struct LeftBattle {
    bool hasEndedTurn = false;  // of a game by turns
    bool mustLogIn = false;     // to send that turn
    bool wasInRoom = false;
    QString newsOfTurn;      // the key of a text; shown by the next scene, even if it is a battle
    QString whyRoomWasLost;  // likewise, in the menu
    int war = 0;             // the war in which the player goes on with his friends

    static LeftBattle& last() {
        static LeftBattle left;
        return left;
    }
};
