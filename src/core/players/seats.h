// Who sits at this screen, whom the game waits for, and to whom its end is told. Everybody may ask; people
// change places in battle/turn/seating.h.
#pragma once

struct Player;

class Seats {
  public:
    static Seats& now();

    // Whose side the screen shows. In a game by turns it is a person of this account, in a room the player of
    // this device; none where only computers play.
    Player* here() const { return here_; }
    Player* viewer() const;  // the same, or the nation whose turn it is when only computers play
    Player* next() const;    // the first person from the nation on whose turn it is, or none
    Player* reader() const;  // to whom the end is told, whose victory or defeat it is
    bool onlyComputersPlay() const { return isWatched_; }
    bool isComputersTurn() const;  // while a person waits for his turn
    bool isHandOverDue() const;    // the person who sat here has lost his nation: Seating::BeginHere
    bool isSheetOpen() const;      // the next person at this device has yet to confirm
    // Whether the screen shows what the nation sees. While computers play between the turns of two people,
    // both look at it.
    bool shows(const Player& nation) const;

    void Show(Player* person);     // his side on the screen; none: only computers play
    const Player* TakeSeat();      // whom the screen shows sits down; gives who sat there before
    void SitDown(Player* person);  // both

  private:
    Player* here_ = nullptr;
    // Who has sat down. While turns change, and once the war is over, he is another than the one whose side
    // is shown.
    Player* seated_ = nullptr;
    bool isWatched_ = false;
};

// In its flags each player knows how it stands to the person at the screen and to the nation whose turn it
// is. Treaties keep them true; whoever else changes relations, or one of these two, calls this.
void RefreshAlliancesAndWarsForCurrentPlayers();
