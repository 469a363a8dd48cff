// Who sits at this screen, whom the game waits for, and to whom its end is told. Everybody may ask; only
// seats.cpp changes it, when somebody tells it what happens.
#pragma once

#include "core/opening.h"

class QString;
struct GameData;
struct Player;

class Seats {
  public:
    static Seats& now();

    // Whose side the screen shows. In a game by turns it is a person of this account, in a room the player of
    // this device; none where only computers play.
    Player* here() const { return here_; }
    Player* viewer() const;  // likewise, but there whoever has the turn
    Player* next() const;    // the first person from the nation on whose turn it is, or none
    Player* reader() const;  // to whom the end is told, whose victory or defeat it is
    bool onlyComputersPlay() const { return isWatched_; }
    bool isComputersTurn() const;  // and somebody waits for his own
    bool isHandOverDue() const;    // whoever sat here plays no more: BeginHere
    bool isSheetOpen() const;      // the next person at this device has yet to confirm

    void Open(Opening opening);    // a battle's nations take their seats
    void SitDown(Player* person);  // at the screen; none: only computers play
    void BeginHere();              // a battle has opened, or people have left it: the next confirms first
    void PassTurn();               // to the next nation
    void HandOver();               // at the end of a change of turns: to the next person
    bool Confirm(const QString&);  // by his password, which the first time sets; false for a wrong one
    void SwitchPeople();           // a nation went to the computer, or came back from it
    void PlayOn();                 // after the end
    static void Dissolve(GameData& game);  // it isn't played by several people at one device any more

  private:
    Player* FindHere() const;
    Player* FindViewer() const;
    void Show(Player* person);

    Player* here_ = nullptr;
    // Who has sat down. While turns change, and once the war is over, he is another than the one whose side
    // is shown.
    Player* seated_ = nullptr;
    bool isWatched_ = false;
};
