// How the last battle with others was left: the menu goes on from there.
#pragma once

#include <QString>

struct LeftBattle {
    bool hasEndedTurn = false;  // of a game by turns
    bool mustLogIn = false;     // to send that turn
    bool wasInRoom = false;
    QString whyRoomWasLost;  // the key of a text, when there is no way back into it
    QString newsOfTurn;      // likewise; shown by the next scene, even if it is a battle
    QString hostOfLostRoom;  // none if he led it himself
    QString saveOfFriends;   // he wants to go on with them in that war

    static LeftBattle& last() {
        static LeftBattle left;
        return left;
    }
};
