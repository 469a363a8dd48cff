// One scenario: the grid of hexes with its texts, calendar, weather, rules and events.
#pragma once

#include "base/date.h"
#include "base/grid.h"
#include "base/ordered.h"
#include "base/symbol.h"
#include "core/world/hex_links.h"
#include "core/world/territory.h"
#include "core/world/weather.h"

#include <QString>

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

class RecordType;
struct Event;
struct Notification;
struct Player;
struct Tile;
struct Unit;

// The scenario being played, edited or generated.
struct Map {
    static const RecordType& record();
    Map() = default;                     // all empty, as the reader of saves wants it
    Map(int32_t columns, int32_t rows);  // a new scenario; its maker fills every cell

    static constexpr const char* UNTITLED = "Untitled scenario";
    bool IsTitled() const { return !ScenarioName.trimmed().isEmpty() && ScenarioName != UNTITLED; }

    // Hexes
    Tile* FindTile(int32_t posX, int32_t posY) const;  // null outside the grid
    int32_t GetFloodFillSize(const Tile& tile) const;  // tiles of the same kind that hang together with it
    OrderedMap<int16_t, int32_t> GetWaterBodiesSize() const;  // tiles by number of sea area
    bool IsPlayerOnTheMap(const Player* player) const;        // holds a victory point

    // Calendar and weather
    bool HasBegun() const { return timePlayed > 0; }  // false for a scenario that hasn't been played yet
    // The number by which saves and devices recognise this war. Its weather follows from it.
    int32_t WarNumber() const { return WeatherSeed; }
    static bool IsDateWinter(::Date date);
    void SetIsWinterBasedOnCurrentDate();
    void GenerateDefaultWeatherTable();
    std::vector<WeatherPredictionData> GetWeatherPredictionData(ForecastType type) const;
    WeatherPredictionData GetCurrentTurnWeatherPredictionData() const;
    std::optional<WeatherPredictionData> GetNextTurnWeatherPredictionData() const;

    // Events and notifications
    int32_t GetNewEventID() { return ++EventIDs; }
    void RemoveEvent(int32_t eventID);
    void CheckIncorrectEvents();  // after a load: no event shares its unit with anything else
    void EventTriggerVPLoss(Tile& tile, Player* capturing, Player* losing);
    void RemoveLowHealthNotificationForUnit(int32_t unitID, Symbol ownerName, const QString& description);

    bool IsTutorial = false;                    // the tutorial map
    int32_t SizeX = 0;                          // number of columns
    int32_t SizeY = 0;                          // number of rows
    Grid<std::shared_ptr<Tile>> TilesTable;     // the grid
    QString NextMap;                            // campaign: the next scenario's file after a victory
    QString NextMap2;                           // campaign: second choice after a victory
    QString NextMapDefeat;                      // campaign: the next scenario after a defeat
    QString NextMap2Defeat;                     // campaign: second choice after a defeat
    int32_t NumberOfDaysThatGoesByPerTurn = 0;  // days the date advances each round
    QString FileName;                           // the scenario's file name
    QString ScenarioName;                       // display name
    QString ScenarioDescription;                // briefing
    QString ScenarioVictoryText;                // text shown on victory
    QString ScenarioDefeatText;                 // text shown on defeat
    Symbol OriginalCampaignCountry;             // campaign: the country that the human plays
    // Name of the player whose turn ended last (written when the next player becomes current)
    Symbol BackUpPlayerPlaying;
    int32_t turnCount = 0;  // the current round, 1 in the first round
    int32_t WeatherSeed = 0;
    std::vector<uint8_t> WeatherChanceTable;         // chance of bad weather per month in percent
    uint8_t BaseWeatherPredictionAccuracy = 0;       // forecast accuracy for the next round in percent
    uint8_t MaxTurnsPrediction = 0;                  // rounds covered by the full forecast
    uint8_t DailyWeatherPredictionAccuracyLoss = 0;  // accuracy lost per day of look-ahead
    int32_t EventIDs = 0;                            // the last scenario-event identifier handed out
    bool CircularMap = false;                        // columns wrap east to west
    bool IsLastScenario = false;                     // no rule reads it
    bool AllowSnowInWinter = false;        // the calendar's winter may freeze tiles and brings winter seasons
    bool DisableWeather = false;           // the scenario has no weather
    bool IsOfficial = false;               // a scenario shipped with the game
    bool IsCampaign = false;               // a campaign scenario
    bool IsWinter = false;                 // the map's date lies in winter (SetIsWinterBasedOnCurrentDate)
    bool XPAwarded = false;                // the end-of-scenario experience was already awarded
    bool DisableManpower = false;          // the scenario turns the manpower rule off
    bool DisableResearch = false;          // the scenario turns research off
    bool DisableUpkeep = false;            // the scenario turns upkeep off
    bool DisablePurchases = false;         // the scenario forbids buying units
    bool InitializedManpower = false;      // the first round's manpower set-up has run
    int32_t NumberOfTurnsToWin = 0;        // the scenario's round limit, or 0
    int32_t NumberOfDamageToWin = 0;       // victory condition: damage to deal, or 0
    int32_t NumberOfTilesToBombToWin = 0;  // victory condition: tiles to bomb, or 0
    Symbol DamageToWinFaction;             // faction that must deal the damage, or "Both"
    Symbol TilesToBombFaction;             // faction that must bomb the tiles, or "Both"
    ::Date Date;                           // the current date
    int32_t XPPerScenario = 0;             // campaign experience for finishing the scenario
    int32_t XPperMajorVP = 0;              // campaign experience per major victory point
    // campaign experience per secondary victory point that the campaign country's faction holds at
    // the end of the scenario
    int32_t XPperSecondaryVP = 0;
    int32_t XPperNormalVP = 0;               // campaign experience per normal victory point
    int32_t BaseCoreUnitValue = 0;           // campaign: core units allowed at rank 1
    int32_t NumberOfNewCoreUnitPerRank = 0;  // campaign: further core units per rank above 1
    // victory condition: tiles to hold, each with its faction
    OrderedMap<std::shared_ptr<Tile>, Symbol> listOfVPThatNeedsToBeHeld;
    // victory condition: true once the unit is destroyed
    OrderedMap<std::shared_ptr<Unit>, bool> listOfUnitsThatNeedToBeKilled;
    float timePlayed = 0;         // play time in milliseconds
    float CreationTotalTime = 0;  // seconds spent on the map in the map editor
    float OverlayPosX = 0;        // the tracing image
    float OverlayPosY = 0;
    float OverlayScale = 0;
    float OverlayOpacity = 0;
    QString OverlayPath;
    std::vector<std::shared_ptr<Event>> Events;                // scenario events
    std::vector<std::shared_ptr<Notification>> Notifications;  // the notification strip's entries
    // major victory points per faction, counted by the battle scene
    OrderedMap<Symbol, int32_t> majorVPsPerFaction;
    HexLinks links;                              // the neighbours, for searches
    Territory territory;                         // whose land is whose
    OrderedSet<QString> generatedRailroadPairs;  // scratch of the railroad generator
};
