// What the actions of scenario events do.
#pragma once

#include "core/world/scenario_events.h"

#include <utility>

// One run of an event. The players are those of a capture, or none.
struct EventRun {
    const Event& event;
    Player* capturing = nullptr;
    Player* losing = nullptr;

    // Its money comes with the nation's next income.
    bool isTimed() const {
        return event.CheckType == CheckTypes::TURN_COUNT || event.CheckType == CheckTypes::DATE;
    }
};

// Completed actions are carried out again in each further run. One that could not act stays unprocessed and
// is tried again when its event next triggers.
enum class Ending { Completes, PassedOver, EndsRun };
Ending CarryOut(EventAction& action, const EventRun& run);

// Shared by captures and capitulations
void HandOverTile(Tile& tile, Player& owner);  // with its flag
void StrikeTown(Tile& tile);                   // the hex is no victory point any more
void TellPeersOfTile(Tile& tile, ActionTypes reason);

// The town whose capture sets off events: its captor holds it then, unless one of them says who does.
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
