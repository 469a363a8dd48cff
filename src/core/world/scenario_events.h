// Scripted events of a scenario, as saves hold them.
#pragma once

#include "base/date.h"
#include "base/symbol.h"
#include "core/world/coordinates.h"

#include <QString>

#include <cstdint>
#include <memory>
#include <vector>

class RecordType;
struct EnumNames;
struct Map;
struct Player;
struct Tile;
struct Unit;

enum class CheckTypes : int32_t {
    NONE = 0,
    TURN_COUNT = 1,
    DATE = 2,
    VP_LOSS = 3,
    VPS_LOSSES = 4,
    WAR_DECLARATION = 5,
    ALLIANCE_MADE = 6,
    VPS_LOSSES_ONE_OF = 7,
    UNIT_DESTROYED = 8
};
const EnumNames& NamesOf(CheckTypes);

enum class ActionTypes : int32_t {
    NONE = 0,
    ADD_MONEY = 1,
    ADD_HQ_POINTS = 2,
    CAPITULATION = 3,
    SPAWN_UNIT = 4,
    MAKE_PEACE = 5,
    MAKE_ALLIANCE = 6,
    FACTION_CHANGE = 7,
    DECLARE_WAR = 8,
    ADD_UNIT_RESERVE = 9,
    CHANGE_VP_OWNERSHIP = 10,
    SHOW_MESSAGE = 11,
    MAKE_PEACE_FACTION = 12,
    DESTROY_TILE = 13,
    COUNTRY_CHANGE = 14,
    RESET_INCOME = 15,
    SET_FIXED_INCOME = 16,
    SET_FIXED_INCOME_PERCENT = 17,
    SET_FIXED_INCOME_FROM_BASE_INCOME_PERCENT = 18,
    ADD_FIXED_INCOME = 19,
    SET_TILE = 20,
    ADD_VP = 21,
    REMOVE_VP = 22,
    SET_TILE_NAME = 23,
    ADD_PLAYER = 100,
    REMOVE_PLAYER = 101
};
const EnumNames& NamesOf(ActionTypes);

// One effect of a scenario event.
struct EventAction {
    static const RecordType& record();
    static std::shared_ptr<EventAction> New();  // as the map editor adds one

    void Process() { Processed = true; }
    void ResetProcess() { Processed = false; }
    std::shared_ptr<EventAction> Clone() const;  // not processed; its unit is another one
    bool IsActionSetup() const;                  // nothing is missing for its type
    static QString TranslateEventAction(ActionTypes type);

    ActionTypes Type{};          // what the action does
    bool Processed = false;      // the action has been applied
    QString MessageText;         // text of a SHOW_MESSAGE action
    Symbol TargetPlayerName1;    // first player the action concerns
    Symbol TargetPlayerName2;    // second player (peace, alliance, war)
    Symbol TargetFactionName;    // faction of a faction or player action
    Symbol TargetCountryName;    // country of a country or player action
    Symbol TargetIdeology;       // ideology of a player action
    int32_t MoneyAmount = 0;     // money of the money and income actions
    int16_t HQPointsAmount = 0;  // headquarters points of ADD_HQ_POINTS
    int32_t PosX = 0;            // column of the tile of a tile action
    int32_t PosY = 0;            // row of that tile
    // the tile action applies only to tiles still held by their original owner
    bool OriginalOwnerOnly = false;
    QString CityName;   // city name of a tile action
    Symbol TileName;    // tile kind name set by SET_TILE
    Symbol TileSeason;  // tile season set by SET_TILE
    // template unit of SPAWN_UNIT and ADD_UNIT_RESERVE (a copy is cloned with the action)
    std::shared_ptr<::Unit> Unit;
    Symbol UnitName;          // name of the unit to spawn when no template is held
    Symbol UnitCountry;       // country of that unit
    uint8_t UnitLevel = 0;    // level of the spawned unit
    uint8_t PlayerIndex = 0;  // turn-order position of the player added by ADD_PLAYER
};

// What happens when its trigger comes true.
struct Event {
    static const RecordType& record();
    static std::shared_ptr<Event> New(int32_t id);  // as the map editor adds one

    void SetDefaultName();
    void SetCheckType(CheckTypes type);
    void RemoveExecution() { ExecutionsLeft = ExecutionsLeft > 0 ? ExecutionsLeft - 1 : 0; }
    bool FullyProcessed() const;                     // no run left, and nothing left to do
    std::shared_ptr<Event> Clone() const;            // a new one with the same trigger and actions
    bool IsEventReady(bool includingActions) const;  // completely set up
    // A will has no trigger. It names towns of a nation and the player who gets them when the nation
    // capitulates (Player2Check), or the towns without which the nation gives up.
    bool IsWill() const;
    static QString TranslateEventCheck(CheckTypes type);

    bool IsValidForLossTrigger(const Tile& tile) const;  // one of the hexes to be lost
    // Every hex to be lost is out of its country's hands once the capture of this one is counted.
    bool AreAllVPsOccupied(const Map& map, const Tile& captured, const Player& capturing) const;

    int32_t ID = 0;  // identifier, taken from the map's event counter EventIDs when the event is created
    QString Name;    // display name
    QString Group;   // grouping label, "None" for a new event
    // country of the player whose human or computer control the HumansOnly and AIonly filters test
    Symbol MasterPlayer;
    CheckTypes CheckType{};                                  // trigger kind
    std::vector<std::shared_ptr<EventAction>> EventActions;  // the effects, applied in list order
    int32_t Chance = 0;                                      // percent chance of firing when triggered
    int32_t MaxExecutions = 0;                               // how often the event may fire
    int32_t ExecutionsLeft = 0;                              // executions remaining
    bool TurnBasedEvent = false;                             // true exactly when CheckType is TURN_COUNT
    bool HistoricalFocusOnly = false;                        // fires only with the historical-focus rule on
    // the diplomatic actions (peace, alliance, war, faction change) also apply to a human target
    // player
    bool ForceHumanApplyEvent = false;
    bool AIonly = false;                   // fires only when the master player is computer-controlled
    bool HumansOnly = false;               // fires only when the master player is human
    int16_t CheckTileCoordinateX = 0;      // column of the victory-point tile of a VP_LOSS trigger
    int16_t CheckTileCoordinateY = 0;      // row of that tile
    int16_t CheckTurnCount = 0;            // turn of a TURN_COUNT trigger
    int16_t DontCheckBeforeTurnCount = 0;  // earliest turn at which the trigger is tested
    int32_t CheckUnitID = 0;               // identifier of the unit of a UNIT_DESTROYED trigger
    ::Date CheckDate;                      // date of a DATE trigger
    ::Date DontCheckBeforeDate;            // earliest date at which the trigger is tested
    // the victory-point tiles of the VPS_LOSSES and VPS_LOSSES_ONE_OF triggers
    std::vector<Coordinates> VPsToBeLost;
    Symbol Player1Check;  // first player name of a WAR_DECLARATION or ALLIANCE_MADE trigger
    Symbol Player2Check;  // second player name of such a trigger
};
