// The state that rules read everywhere while a game runs. A test makes it, uses it and drops it with one
// reset.
#pragma once

#include <vector>

struct Player;
struct Tile;
struct Unit;
class TileGO;
class UnitGO;

struct Session {
    Player* currPlayer = nullptr;   // whose turn it is
    Player* humanPlayer = nullptr;  // the human the screen shows
    bool isBadWeather = false;      // this round's weather
    UnitGO* selectedUnitGO = nullptr;
    std::vector<TileGO*> victoryPoints;  // income is counted over them, in this order
    std::vector<UnitGO*> listOfAllGeneralsOnTheMap;
    std::vector<TileGO*> listOfTargetedUnit;
    // The computer player redeploys this nation's army at once
    Player* playerNeedsToRedeployItsUnitsNow = nullptr;
    bool IsAIOnly = false;         // no human player
    bool isEditor = false;         // the map editor is running
    Tile* selectedTile = nullptr;  // the terrain that the map editor paints
    bool isLoadedGame = false;     // the game came from a save or a peer; cleared at the battle's first frame
    bool isUIOpen = false;         // a panel or dialog holds the input
    bool isNATO = false;           // counters show staff-map symbols
    bool showAirUnit = false;      // of two units on a hex the air one is shown

    static Session& now() {
        static Session session;
        return session;
    }
    static void reset() { now() = Session(); }
};
