// A town gets another owner: it is taken in war, by an event or by treaty.
#pragma once

#include <utility>

struct Player;
struct Tile;

void HandOverTile(Tile& tile, Player& owner);  // with its flag
void StrikeTown(Tile& tile);                   // the hex is no victory point any more
// If the town decides the war, the loser's allies are told too.
void TellFriendsOfLoss(const Tile& town, const Player& loser, const Player& taker);

// A town while its capture sets off events. Afterwards its captor gets it, unless one of them has awarded it.
class TownAtStake {
  public:
    explicit TownAtStake(const Tile& town) : town_(town), outer_(std::exchange(innermost_, this)) {}
    ~TownAtStake() { innermost_ = outer_; }
    TownAtStake(const TownAtStake&) = delete;
    TownAtStake& operator=(const TownAtStake&) = delete;

    static void Award(const Tile& town);
    bool isAwarded() const { return isAwarded_; }

  private:
    static inline TownAtStake* innermost_ = nullptr;
    const Tile& town_;
    TownAtStake* const outer_;  // an event may bring a unit that takes another town
    bool isAwarded_ = false;
};
