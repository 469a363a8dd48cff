// One nation in the game.
#pragma once

#include "base/ordered.h"
#include "base/symbol.h"
#include "core/players/drawings.h"
#include "core/players/policy.h"
#include "core/units/unit_enums.h"
#include "core/world/tile.h"

#include <QString>
#include <QUuid>

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

class RecordType;
struct EnumNames;
struct Statistic;
struct Unit;

enum class GameOutcomes : int32_t { NONE = 0, VICTORY = 1, DEFEAT = 2 };
const EnumNames& NamesOf(GameOutcomes);

// A nation with its treasury, army, relations and statistics. Its name is its identity.
struct Player {
    static const RecordType& record();
    static constexpr float UNIT_LEND_LEASE_COST_MODIFIER = 0.35f;  // of its price the producing nation gets
    static constexpr const char* DEFAULT_FACTION = "Neutral";      // of nations that belong to none

    // An empty record, for readers of stored data; and a new nation, ready to play.
    Player() = default;
    explicit Player(Symbol name);

    // The person who plays
    bool IsLocalClientPlayer() const;
    void StoreLocalPassword(const QString& entered);  // keeps a hash; a blank text takes the password away
    bool VerifyLocalPassword(const QString& entered) const;
    bool HasHashedLocalPassword() const;  // older saves hold it in the clear
    bool CanControlUnitsOf(const Player* player) const { return player == this; }

    // Roster. Each unit has a number of its own within its category.
    void AssignUnitCategoryID(Unit& unit);
    void RemoveUnitCategoryID(Unit& unit);
    void CheckForMissingUnitsCategories();
    int32_t CountCurrCoreUnits() const;
    bool AreThereUnitsReadyForDeployment() const;
    bool HasReachedMaxPurchaseLimit(const Unit& unit) const;  // of purchases
    bool HasReachedUnitLimitCap(const Unit& unit) const;      // of units held at a time

    // The name that players know: a nation that has capitulated loses its flag, but keeps this name.
    Symbol FamiliarName() const;

    // Size of the nation; one in no class is of middle size
    bool IsMajor() const;
    bool IsMinor() const;
    bool IsNavalMajor() const;
    bool IsNavalMinor() const;

    // Income and upkeep a turn; the results stay in the fields of that name
    int32_t CalculateTurnIncome();
    int32_t CalculateTotalUnitsUpkeep(bool applyReserveModifier);
    void SetDefaultIncomeModifier();  // computers earn by difficulty

    // Manpower
    int32_t CalculateMaxManpower();
    int32_t GetFieldedManpower();  // of all units, those in reserve too
    int32_t GetAvailableManpower();
    int32_t GetManpowerGrowth();  // a turn
    void SetAvailableManpower(int32_t amount);

    // While the rule is off no policy counts as held.
    bool HasPolicy(Policies::Type type) const;
    bool HasPolicy(const Policy* policy) const;
    bool HasPolicy(Policies::Categories category) const;

    bool IsResearching(Symbol unitName) const;

    // Relations; battle/diplomacy changes them. A player is its own ally, at truce with itself.
    bool IsAtWarWith(const Player* player) const;
    bool IsAlliedWith(const Player* player) const;
    bool HasTruceWith(const Player& player) const;
    bool IsAtWar() const { return PlayersAtWar && !PlayersAtWar->empty(); }  // with anyone
    bool IsDefeated() const;                                                 // holds no victory point

    // What the diplomacy panel and the computer player reckon with
    void SetupIdeology();  // by country, unless there is one
    bool IsNaturalAllyOf(const Player& player) const;

    // Statistics of its turns
    void BackupTurnStatsAndReset();
    void AddTurnStats();
    int32_t CountOurUnits() const;
    int32_t CountOurVPs() const;
    void CountUnitTypesForStatistic(Statistic& stat) const;

    // account of the person who plays this nation in an online game, by turns or in a room
    std::optional<QUuid> UserId;
    Symbol Name;            // the player's identity within the game
    QString LocalPassword;  // hot-seat password in its hashed form
    Symbol Country;  // the nation, as its English display name (such as "Nazi Germany", "Great Britain")
    Symbol Faction;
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
    GameOutcomes GameOutcome{};
    std::vector<std::shared_ptr<Policy>> ListActivePolicies;  // adopted policies
    // every unit the player owns, fielded and in reserve (Unit.IsReserve), in the order added
    std::vector<std::shared_ptr<Unit>> ListOfUnits;
    std::vector<Symbol> ListOfUnitsResearched;  // names of the units the player has researched
    // tiles whose fog of war this player has already lifted, kept across saves
    std::vector<Tile::Coordinates> ClearedFOW;
    // units under research, by unit name, with their progress; none until research has been set up
    std::optional<OrderedMap<Symbol, float>> CurrentUnitsResearch;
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
    // How many of TurnUnitsDestroyed the player had read when his turn began.
    int32_t UnitsDestroyedTold = 0;
    int32_t UnitsLostTold = 0;    // likewise for TurnUnitsLost
    int32_t UnitsBoughtTold = 0;  // likewise for TurnUnitsBought
    QString UserName;             // name of the account `UserId`, for friends who miss him in a room
    int32_t ChatLinesRead = 0;    // lines of GameData::messages that the player has read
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
    bool isAtWarWithCurrentPlayer = false;     // with the nation whose turn it is. Treaties, turns
    bool isAlliedWithCurrentPlayer = false;    // and seats keep these six true, all through
    bool noRelationWithCurrentPlayer = false;  // RefreshAlliancesAndWarsForCurrentPlayers (seats.h)
    bool isAtWarWithHumanPlayer = false;       // with the person at the screen
    bool isAlliedWithHumanPlayer = false;      // likewise
    bool noRelationWithHumanPlayer = false;    // likewise
};
