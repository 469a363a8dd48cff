// One nation in the game.
#pragma once

#include "base/ordered.h"
#include "base/symbol.h"
#include "core/players/drawings.h"
#include "core/players/policy.h"
#include "core/world/tile.h"
#include "units/unit_enums.h"

#include <QString>
#include <QUuid>

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

class RecordType;
struct EnumNames;
struct Policy;
struct Statistic;
struct Unit;

enum class GameOutcomes : int32_t { NONE = 0, VICTORY = 1, DEFEAT = 2 };
const EnumNames& NamesOf(GameOutcomes);

// A nation with its treasury, army, relations and statistics. Its name is its identity.
struct Player {
    static const RecordType& record();

    // Policies: none counts while the player's switch for them is off
    bool HasPolicy(Policies::Type type) const;

    // Relations: a player is its own ally
    bool IsAtWarWith(const Player* player) const;
    bool IsAlliedWith(const Player* player) const;

    // Treasury and manpower
    void AddMoney(int32_t amount, bool sendRPC);
    void RemoveMoney(int32_t amount, bool sendRPC);
    void RemoveManpower(int32_t amount, bool sendRPC);

    // The person who plays
    bool IsLocalClientPlayer() const;
    void StoreLocalPassword(const QString& entered);  // keeps a hash; a blank text takes the password away
    bool VerifyLocalPassword(const QString& entered) const;
    bool HasHashedLocalPassword() const;  // older saves hold it in the clear

    void SetupIdeology();  // by country, unless there is one

    // Income and upkeep a turn; the results stay in the fields of that name
    int32_t CalculateTurnIncome();
    int32_t CalculateTotalUnitsUpkeep(bool applyReserveModifier);

    // account identifier of the person who plays this nation in an online game (asynchronous or real-
    // time)
    std::optional<QUuid> UserId;
    Symbol Name;            // the player's identity within the game
    QString LocalPassword;  // hot-seat password in its hashed form
    Symbol Country;    // the nation, as its English display name (such as "Nazi Germany", "Great Britain")
    Symbol Faction;    // the faction
    Symbol Ideology;   // "Democracy", "Fascism", "National Socialism", "Communism", "Neutral" or "None"
    int32_t Rank = 0;  // campaign rank of the human player
    int32_t XP = 0;    // campaign experience, awarded at the end of a scenario
    // experience still needed for the next rank, set at the end of a scenario
    int32_t XPNeededForNextRank = 0;
    QString ScenarioDescription;    // this player's scenario briefing, written in the map editor
    QString ScenarioVictoryText;    // text shown to this player when the scenario ends in its victory
    QString ScenarioDefeatText;     // text shown to this player on defeat
    int16_t HighCommandPoints = 0;  // headquarters points
    int32_t MoneyAmount = 0;        // treasury
    int32_t FixedIncome = 0;        // income added every turn whatever the player holds
    uint8_t IncomeModifier = 0;     // income multiplier in tenths
    int32_t BonusIncome = 0;        // extra income per turn set by the computer opponent's campaign balancing
    int32_t BonusManpower = 0;      // extra maximum manpower set by the same balancing
    int16_t NumberOfAvailableResearchPoints = 0;  // free research slots
    int16_t NumberOfPartisansLost = 0;            // partisan counter kept by the turn cycle
    int32_t NumberOfVPEverConquered = 0;  // number of victory-point tiles captured by the player's units
    bool IsPlaying = false;               // it is this player's turn
    bool IsPlayingFirst = false;          // this player opens every round
    // set while the computer opponent plays this nation's turn, cleared when that turn ends
    bool IsEndTurnPanel = false;
    bool IsComputer = false;  // the computer opponent plays this nation
    // the order-of-battle switch that resupplies the player's units automatically
    bool OOBautoSupplies = false;
    GameOutcomes GameOutcome{};                               // NONE 0, VICTORY 1, DEFEAT 2
    std::vector<std::shared_ptr<Policy>> ListActivePolicies;  // adopted policies
    // every unit the player owns, fielded and in reserve (Unit.IsReserve), in the order added
    std::vector<std::shared_ptr<Unit>> ListOfUnits;
    std::vector<Symbol> ListOfUnitsResearched;  // names of the units the player has researched
    // tiles whose fog of war this player has already lifted, kept across saves
    std::vector<Tile::Coordinates> ClearedFOW;
    OrderedMap<Symbol, float>
        CurrentUnitsResearch;         // units under research, by unit name, with their progress
    int32_t TotalUnitsBought = 0;     // scenario total of units deployed
    int32_t TotalUnitsLost = 0;       // scenario total of own units destroyed
    int32_t TotalUnitsDestroyed = 0;  // scenario total of enemy units destroyed
    int32_t TotalMoneySpent = 0;      // scenario total of money spent
    int32_t TotalMoneyEarned = 0;     // scenario total of money earned
    int32_t TurnUnitsBought = 0;      // units deployed in the current turn
    int32_t TurnUnitsDestroyed = 0;   // enemy units destroyed in the current turn
    int32_t TurnUnitsLost = 0;        // own units lost in the current turn
    int32_t TurnMoneySpent = 0;       // money spent in the current turn
    int32_t TurnMoneyEarned = 0;      // money earned in the current turn
    // number of enemy units whose name contains "Tiger", "Panther" or "Elefant" destroyed by this
    // player's units
    int32_t SafariKillCount = 0;
    float TotalDamageDealt = 0;            // sum of the final damage of the player's attacks
    float TotalTilesBombed = 0;            // number of tiles the player's units have bombed
    int32_t TurnUnitsBoughtBackup = 0;     // TurnUnitsBought of the player's previous turn
    int32_t TurnUnitsDestroyedBackup = 0;  // likewise for TurnUnitsDestroyed
    int32_t TurnUnitsLostBackup = 0;       // likewise for TurnUnitsLost
    int32_t TurnMoneySpentBackup = 0;      // likewise for TurnMoneySpent
    int32_t TurnMoneyEarnedBackup = 0;     // likewise for TurnMoneyEarned
    // money granted by scenario events triggered by turn number or date, paid with the player's next
    // income and then cleared
    int32_t EventMoneyToProcess = 0;
    std::vector<std::shared_ptr<LineData>> LineDatas;        // the player's drawings on the map
    OrderedMap<uint16_t, std::shared_ptr<Statistic>> Stats;  // one statistics record per round number
    std::optional<OrderedSet<Symbol>> PlayersAtWar;   // names of the players this player is at war with
    std::optional<OrderedSet<Symbol>> AlliedPlayers;  // names of this player's allies
    // truce partners by name, with the turns the truce still runs
    std::optional<OrderedMap<Symbol, int32_t>> Truces;
    OrderedMap<Symbol, int32_t> PurchasedUnits;  // number of purchases per unit name
    // the unit numbers in use in each category
    OrderedMap<UnitCategories, OrderedSet<int16_t>> UnitCategoriesQuantity;
    // tracing-image settings kept for this player when it is the local player of an online game
    OverlaySettings Overlay;
    bool canAIattackPlayer = false;  // scratch flag of the computer opponent
    float ratio = 0;  // enemy units destroyed per unit lost, filled by the end-of-game statistics
    // last computed income before the peace halving, upkeep and computer adjustment, with the
    // production lost to destroyed tiles counted in
    int32_t baseIncome = 0;
    int32_t turnIncome = 0;                    // last computed net income per turn
    int32_t upkeepCost = 0;                    // last computed upkeep of the army
    int32_t tilesDestroyedIncomeLoss = 0;      // income lost to destroyed victory-point tiles, last computed
    int32_t ManpowerMax = 0;                   // last computed maximum manpower
    int32_t ManpowerUsed = 0;                  // last computed manpower tied up in the player's units
    int32_t ManpowerAvailable = 0;             // manpower available for new units when manpower is finite
    int32_t GroundForces = 0;                  // part of ManpowerUsed in ground units
    int32_t AirForces = 0;                     // part of ManpowerUsed in planes
    int32_t NavalForces = 0;                   // part of ManpowerUsed in ships
    bool isAtWarWithCurrentPlayer = false;     // cached relation to TurnManager
    bool isAlliedWithCurrentPlayer = false;    // likewise
    bool noRelationWithCurrentPlayer = false;  // likewise
    bool isAtWarWithHumanPlayer = false;       // cached relation to TurnManager
    bool isAlliedWithHumanPlayer = false;      // likewise
    bool noRelationWithHumanPlayer = false;    // likewise
    bool isAtWarWithGivenPlayer = false;       // cached relation to a player chosen by the caller
    bool isAlliedWithGivenPlayer = false;      // likewise
    bool noRelationWithGivenPlayer = false;    // likewise
};
