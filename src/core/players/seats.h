// Which person sits at this screen, which one the game waits for, and whom it tells its end. Everybody may
// ask; people change places in battle/turn/seating.h.
#pragma once

struct Player;

class Seats {
  public:
    static Seats& now();

    // The nation whose side the screen shows. In a game by turns it is played by a person of this account, in
    // a room by the player of this device; null where only computers play.
    Player* here() const { return here_; }
    Player* viewer() const;  // the same, or the nation whose turn it is when only computers play
    // The first nation played by a person, from the one on whose turn it is; null without one.
    Player* next() const;
    Player* reader() const;  // the nation whose victory or defeat the screen tells at the end
    bool onlyComputersPlay() const { return isWatched_; }
    bool isComputersTurn() const;  // a computer plays while a person waits for his turn
    bool isHandOverDue() const;    // the person who sat here has lost his nation: Seating::BeginHere
    bool isSheetOpen() const;      // the next person at this device has yet to confirm
    // Whether the screen shows what the nation sees. While computers play between the turns of two people, it
    // shows only what both may see.
    bool shows(const Player& nation) const;

    void Show(Player* person);  // shows this nation's side on the screen; null: only computers play
    // The person whose side the screen shows sits down; gives the one who sat there before.
    const Player* TakeSeat();
    void SitDown(Player* person);  // Show and TakeSeat

  private:
    Player* here_ = nullptr;
    // The nation of the person who has sat down. While turns change, and once the war is over, it is another
    // than the one whose side is shown.
    Player* seated_ = nullptr;
    bool isWatched_ = false;
};

// Sets the flags in which each player knows how it stands to the person at the screen and to the nation whose
// turn it is. Treaties call this; so must all other code that changes relations or one of these two.
void RefreshAlliancesAndWarsForCurrentPlayers();
