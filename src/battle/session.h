// What belongs to one battle, or to one map under edit, and to nothing else. It begins anew with every scene:
// what outlives that has a home elsewhere.
#pragma once

#include "base/ordered.h"
#include "battle/turn/seats.h"
#include "host/clock.h"
#include "host/controls/listeners.h"
#include "host/living.h"

#include <memory>
#include <vector>

struct Player;
struct Tile;
struct Unit;
class TileGO;
class UnitGO;

struct Session {
    Player* currPlayer = nullptr;  // whose turn it is
    Seats seats;                   // who sits at this screen
    bool isBadWeather = false;     // this round's weather
    Handle<UnitGO> selectedUnitGO;
    std::vector<TileGO*> victoryPoints;  // income is counted over them, in this order
    std::vector<Handle<UnitGO>> listOfAllGeneralsOnTheMap;
    std::vector<Handle<UnitGO>> supplyDepotsOnTheMap;
    std::vector<TileGO*> listOfTargetedUnit;               // hexes that the selected unit may attack
    std::vector<TileGO*> listOfPotentialTilesAboveTheMap;  // hexes that the map covers with colour
    std::weak_ptr<Unit> unitToDeploy;                      // picked in the reserve panel
    OrderedSet<TileGO*> radarDetections;                   // hexes where planes were heard this turn
    OrderedSet<TileGO*> sonarDetections;                   // likewise ships
    // The computer player redeploys this nation's army at once
    Player* playerNeedsToRedeployItsUnitsNow = nullptr;
    bool startAITurn = false;            // the computer player has the turn and hasn't begun it
    bool needToRefreshEnemyVPs = false;  // the computer player's list of towns to take is out of date
    bool supplyDepotNeeded = false;      // a unit of a computer player turned out to be short of supplies

    // The scenario
    std::vector<std::shared_ptr<Unit>> listOfAllUnits;  // all classes, the cheapest first
    std::vector<TileGO*> currentPlayerVPs;
    int majorVPsAmount = 0;
    int numberOfCapturedMajorVPByFaction = 0;  // by the faction of the current player
    bool isOver = false;

    // Who opened the round has left the game in his own turn: the next nation goes on with it.
    bool isRoundHandedOn = false;
    std::vector<TileGO*> listOfAllBridgesOnTheMap;
    std::vector<std::shared_ptr<Player>>
        departedPlayers;                    // out of the game, but what goes on may still point at them
    Stopwatch timeElapsedSinceGameStarted;  // or since the last round began

    bool awaitsEvents = false;  // a guest's device in a room: the master's events are still to come

    bool isNATO = false;       // counters show staff-map symbols
    bool showAirUnit = false;  // of two units on a hex the air one is shown

    static Session& now() {
        static Session session;
        return session;
    }
    static void reset();
    static inline Listeners<> onReset;
};

// What a single file knows of a battle. It begins anew with the session, too:
//     static OfBattle<Agreement> agreed;
template <typename T>
class OfBattle {
  public:
    OfBattle() {
        Session::onReset += [this] { value_ = T(); };
    }
    OfBattle(const OfBattle&) = delete;
    OfBattle& operator=(const OfBattle&) = delete;

    T& operator*() { return value_; }
    T* operator->() { return &value_; }

  private:
    T value_{};
};
