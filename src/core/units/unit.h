// One military unit.
#pragma once

#include "base/symbol.h"
#include "core/units/unit_enums.h"
#include "core/world/coordinates.h"

#include <QString>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

class RecordType;
class UnitModification;
struct Hero;
struct Player;
class TileGO;
class UnitGO;

// The whole record of a unit: a class of the catalogue, a unit in the field or in reserve, or a copy from a
// peer.
struct Unit {
    static const RecordType& record();

    static constexpr uint8_t MAX_LEVEL = 5;
    static constexpr int16_t XP_OF_LEVEL[MAX_LEVEL] = {0, 15, 40, 75, 120};
    static constexpr uint8_t NEW_HP_MAX_PER_LEVEL = 10;
    static constexpr uint8_t MORALE_ELITE = 100;  // of veterans and political units when bought or placed
    static constexpr uint8_t MORALE_DEFAULT = 80;
    static constexpr float RETREAT_THRESHOLD = 0.3f;   // share of health below which a unit falls back
    static constexpr float CAPTURED_HP_RATIO = 0.25f;  // of its class's health that a captured unit keeps

    // Identity and copies
    static bool IsIDTaken(int32_t id);  // by a unit of the running game
    static int32_t GetNewID32();        // one that isn't
    int32_t GenerateNewID();
    // The copy shares the hero, the path and the history; it starts the turn and its record of kills anew.
    std::shared_ptr<Unit> Clone(bool generateNewID) const;
    void ApplyModdedUnitModifications(const Unit& source);  // a mod's definition over this catalogue entry
    void PatchOnNetworkReceived();             // after receipt: catalogue values, owner and scene object
    void SyncFromNetwork(const Unit& source);  // a peer's copy over this unit
    bool IsModded() const;
    void ApplyModification(const UnitModification& modification);
    void RevertModification(const UnitModification& modification);
    // Takes the base figures of the class; without one, when the class is gone, guesses them from the unit's
    // own.
    void SetBaseFromClass(const Unit* unitClass);

    // Names and categories
    const QString& GetNameToLower() const { return Name.lower(); }
    QString GetUnitName() const;  // what the player sees
    void SetUnitCustomName();
    // The name as news keeps it: each player reads it as he would see it on his own map.
    QString WriteName() const;
    static QString ReadName(const QString& written);  // or the name of a class
    static QString TryTranslateUnitName(const QString& name);
    QString GetSuffix() const;              // the ordinal mark of the unit's number: "th"
    QString GetCounterDisplayName() const;  // of ships: "DD - ALPHA"
    UnitCategories GetUnitCategory() const;
    bool IsSpecialUnit() const;
    void SetDefaultAuthorizedRotation();
    static QString GetAuthorizedRotationLocalizationKey(AllowedRotations allowedRotation);
    static QString GetAvailabilityOptionLocalizationKey(AvailabilityOptions availabilityOption);

    // Turn, transport and campaign
    void NextTurn();
    void AddRemoveActionPoints(int value);
    void EmbarkDisembarkTrain();
    void EmbarkDisembarkBoat();
    void EmbarkDisembarkPlane();
    void ComeHome();               // off train and ship, out of its trenches, awake, on its way nowhere
    Symbol GetTypeOnLand() const;  // the movement class without a ship or plane that carries the unit
    void NextScenario();
    void ResetForCapture();

    // Entrenchment
    bool CanGetEntrenched() const;
    void IncrementEntrenchment();
    uint8_t GetMaxEntrenchmentLevel() const;
    bool CanRemoveEntrenchment() const;
    int32_t GetEntrenchmentRemoval(const Unit* targetUnit) const;

    // What the unit can do now
    bool CanMoveOnRivers() const;
    bool CanMoveOnMarshes() const;
    bool CanMoveOverMountains() const;
    bool CanMove() const;
    bool HasWaypoints() const;
    bool IsOnJourney() const;  // the unit goes on by itself at the end of each turn
    void ForgetWaypoints();
    MoraleStates GetMoraleState() const;
    float GetHPPercent(bool forDamagePurposes) const;  // for damage, levels count too
    int16_t GetArmour() const { return Armour; }
    Symbol GetMovementSound() const;

    // History and experience
    // A text's key, the class or hero that it names, and the place. Each player reads it in his own language.
    void AddToHistory(const char* text, const QString& name = {}, const QString& place = {});
    static QString TranslateHistory(const QString& line);
    void SetCommissionDate();  // opens the history
    void AddToKillCount(const Unit& unitKilled);
    void GetLevelAndXPToNext(int32_t& level, int32_t& xpToNextLevel) const;
    int32_t AddXP(int amount);  // gives how much the unit has learnt from that
    void AddMorale(int amount);

    // What healing and supplies cost the unit's owner
    int32_t GetHealCost() const;
    int32_t GetHealAmount() const;
    int32_t GetResupplyManpowerCost(int hpAmount) const;
    int32_t GetResupplyAmmoCost() const;
    int32_t GetResupplyFuelCost() const;
    int32_t GetResupplyAmmoAndFuelCost() const;
    bool IsBlitzkriegDoctrineApplicable() const;

    // Prices, production and upkeep
    void CalculateAndSetUnitPrice();
    int32_t GetPricePaid() const { return PricePaid.value_or(Cost); }
    void NotePayment(int32_t price) { PricePaid = std::max(GetPricePaid() + price, 0); }
    void CalculateAndSetManpowerCost();
    uint8_t GetProductionTime() const;
    uint8_t GetUsualProductionTime() const;  // without its owner's policies
    void SetDefaultProductionTime();
    uint8_t GetUpgradeProductionTime(const Unit& fromUnit, uint8_t currentProductionTime) const;
    void CalculateAndSetUpkeepValue();
    int32_t GetUpkeepCost(bool getReserveCost);
    int32_t GetVeterancyOptionCost() const;
    void SetVeterancyOptionCost(int32_t cost) { veterancyOptionCost = cost; }
    bool CanApplyZoneOfControl(const Unit& unit) const;  // hinders the movement of a unit beside it

    // Redeployment and purchase
    int32_t GetRedeployCost() const;
    uint8_t GetRedeploymentTime() const;
    bool CanBeHorseTowed() const;
    bool CanBeMotorized() const;
    bool CanBeMechanized() const;
    bool IsConsideredHeavyEquipment() const;
    bool IsAvailable(const Player* player) const;  // without a player: to anyone
    QString GetDeploymentRule() const;
    QString GetInformationRules() const;
    QString GetFormattedManpowerCost() const;

    // A member with "Base" before its name is the class's own value, from which options, transport and
    // experience start.

    // Identity
    int32_t ID = 0;
    Symbol Name;                   // of its class; players see GetUnitName()
    Symbol Country;                // of its class, in English: "Nazi Germany"
    std::shared_ptr<::Hero> Hero;  // or null
    Symbol Type;                   // how the unit moves now: a tank at sea is a "Boat"
    Symbol BaseType;
    Symbol FilterType;  // the unit's family, which transport doesn't change: "FilterTank"
    Symbol AttackSound;
    Symbol MovementSound;

    // When its class can be bought
    int16_t ProductionYear = 0;
    uint8_t ProductionMonth = 0;  // 1 to 12
    int16_t EndUseYear = 0;

    // Strength
    int16_t Armour = 0;
    int16_t BaseArmour = 0;
    int32_t MaxHP = 0;  // grows with the unit's level
    int32_t CurrHP = 0;
    int32_t BaseMaxHP = 0;
    uint8_t MaxMP = 0;  // movement points a turn
    uint8_t CurrMP = 0;
    uint8_t BaseMaxMP = 0;   // 0: the unit never moves
    int16_t SoftDamage = 0;  // attack on people and guns
    int16_t BaseSoftDamage = 0;
    int16_t HardDamage = 0;  // on armour, ships and buildings
    int16_t BaseHardDamage = 0;
    int16_t AirDamage = 0;  // on planes
    int16_t BaseAirDamage = 0;
    uint8_t Visibility = 0;  // how many hexes far the unit sees
    uint8_t BaseVisibility = 0;
    uint8_t Range = 0;  // how many hexes far the unit attacks, or a commander helps
    uint8_t BaseRange = 0;
    int16_t MaxAmmo = 0;
    int16_t CurrAmmo = 0;
    int16_t BaseMaxAmmo = 0;
    int16_t MaxAutonomy = 0;  // fuel
    int16_t CurrAutonomy = 0;
    int16_t BaseMaxAutonomy = 0;

    // Costs. Those with "Custom" are fixed by the author of the class; 0 leaves them to the rules.
    int32_t Cost = 0;
    int32_t CustomCost = 0;
    int32_t ProgressiveCost = 0;           // more for each copy that the player has bought
    int16_t AIPurchaseChanceOverride = 0;  // for computer players; 0 leaves the chance to them
    float UpkeepValue = 0;                 // a turn, in percent of the cost
    float CustomUpkeepValue = 0;
    int32_t CustomManpowerCost = 0;
    uint8_t CustomTurnProduction = 0;
    int16_t MaxPurchaseTime = 0;  // most copies for one player; 0 for no limit

    // At a scenario's start, set in the map editor
    std::optional<uint8_t> HPmodifierOnScenarioStart;  // percent
    std::optional<uint8_t> EntrenchmentLevelOnStart;

    FacingRotations FacingRotation{};
    AllowedRotations AllowedRotation{};
    bool IsRemoved = false;  // nobody can buy the class any more
    AvailabilityOptions AvailabilityOption{};

    // What the unit is and can do. Where its class has CanCarryBombs, a player may buy the option HasBombs.
    bool IsCommander = false;  // helps units around it
    bool IsParatrooper = false;
    bool IsEngineers = false;
    bool IsSubmarine = false;
    bool IsCatapultPlane = false;
    bool CanCatapultPlanes = false;
    bool IsCarrier = false;
    bool IsDestroyer = false;
    bool CanLayMines = false;
    bool IsSupplyShip = false;  // a supply plane in the family of bombers
    bool IsConvoy = false;
    bool IsRADAR = false;
    bool HasSonar = false;
    bool IsSupplyDepot = false;
    bool IsPartisans = false;
    bool IsMineFlail = false;
    bool IsPatrolBoat = false;
    bool HasFlamethrower = false;  // entrenchment doesn't help against the unit
    bool CanCarryRockets = false;
    bool HasRockets = false;
    bool CanCarryBombs = false;
    bool HasBombs = false;
    bool CanCarryDropTank = false;
    bool HasDropTank = false;
    bool CanCarryTorpedo = false;
    bool HasTorpedo = false;
    bool CanCarryABomb = false;
    bool HasABomb = false;
    bool CanBeRefueledOnCarrier = false;
    bool IsPrototype = false;
    bool IsArmouredTrain = false;
    bool IsRecon = false;
    bool IsMine = false;
    bool IsMissile = false;
    bool IsLaunchSite = false;
    bool IsCavalry = false;
    bool IsPoliticalUnit = false;
    bool NoAmmoTurn1 = false;          // in the scenario's first turn, set in the map editor
    bool NoEntrenchmentTurn1 = false;  // likewise
    bool BuiltByEngineers = false;
    bool TileBuilding = false;  // becomes terrain where it is deployed
    bool CoastalBattery = false;
    bool IsPontoonBridge = false;
    bool IsArmourObstacle = false;
    bool IsAmphibious = false;
    bool NoLendLease = false;     // only for players of its own country
    bool NoCapture = false;       // destroyed when it surrenders
    bool PermanentDeath = false;  // a lost one still counts for MaxPurchaseTime
    bool CanAttackShips = false;
    bool ImmuneToWinterDamage = false;
    bool MoveOrAttack = false;  // not both in one turn
    QString CommanderTargets;   // the families that a commander helps: "FilterTank FilterInfantry"

    // Experience and state
    uint8_t Lvl = 0;  // 1 to MAX_LEVEL
    int16_t XP = 0;
    int16_t CategoryID = 0;  // the number in the unit's name, one series for each category and player
    uint8_t Morale = 0;
    uint8_t TurnToProduce = 0;  // turns until it may be deployed
    uint8_t EntrenchmentLevel = 0;
    uint8_t TampMaxMP = 0;  // the values of the same name without "Tamp", kept while the unit is carried
    uint8_t TampMP = 0;
    int16_t TampMaxAutonomy = 0;
    int16_t TampAutonomy = 0;

    // This turn
    uint8_t ActionPoints = 0;
    bool HasMoved = false;
    bool HasAttacked = false;
    bool HasBuilt = false;
    bool HasResuppliedAmmo = false;
    bool HasResuppliedFuel = false;
    uint8_t NumberOfTurnsUnderWater = 0;  // without a break
    uint8_t NumberOfTilesMovedDuringCurrentTurn = 0;
    bool IsSubmerged = false;
    bool HasOverrun = false;

    // Options and transport
    bool IsHorsed = false;
    bool IsMotorized = false;
    bool IsMechanized = false;
    bool IsEliteUnit = false;
    bool IsMountaineer = false;
    bool IsReserve = false;  // not on the map
    bool IsOnBoat = false;
    bool IsDropable = false;  // paratroopers in their planes
    bool IsDead = false;
    bool IsTrain = false;      // carried by rail
    bool IsDefensive = false;  // a computer player keeps it where it is
    bool IsCoreUnit = false;   // comes along to the next scenario of a campaign
    bool IsWinterSpecialized = false;
    bool IsKillGoal = false;  // the unit's loss decides the game
    bool AutoSupplies = false;

    // The unit's record
    uint16_t TotalKill = 0;
    uint16_t TotalDistance = 0;
    int16_t NumberOfTimesTheUnitMoved = 0;  // this turn; the largest number after a retreat
    uint16_t TankKill = 0;
    uint16_t AntitankKill = 0;
    uint16_t ArtilleryKill = 0;
    uint16_t InfantryKill = 0;
    uint16_t FighterKill = 0;
    uint16_t CASKill = 0;
    uint16_t HeavyBomberKill = 0;  // loaded paratroopers too
    uint16_t AAKill = 0;
    uint16_t BoatKill = 0;               // whatever was at sea
    uint8_t AttackedAmountThisTurn = 0;  // how often others attacked it
    AsleepStates AsleepState{};
    QString CustomName;        // made by SetUnitCustomName()
    QString ForcedCustomName;  // given by the player
    Symbol OwnerName;
    std::shared_ptr<std::vector<std::vector<int32_t>>> Waypoints;  // column and row of each
    std::shared_ptr<std::vector<QString>> StuffThatHappened;       // each line begins with its date
    // Money that the unit's nation has paid, without a producer's share; none where nobody noted it.
    std::optional<int32_t> PricePaid;
    bool WasFielded = false;  // has ever stood on the map
    bool HasSetOut = false;   // by itself, towards its next waypoint
    bool IsHeldUp = false;    // last turn the unit took no step towards its waypoint
    bool HasNoWay = false;    // to its waypoint, as the player has been told
    std::shared_ptr<std::vector<Coordinates>> EnemiesSeen;  // on its way, which avoids them
    bool TakesWaypoint = false;           // an enemy held the next one when the unit was sent on there
    std::optional<Coordinates> PortLeft;  // where it went aboard its boats, or passed in them

    // From here on nothing is stored.
    bool hasBeenAttackedThisTurn = false;
    bool OthersNeedUsAsBridge = false;  // the way of a computer player's unit crosses this pontoon
    bool OthersNeedUsAsBridgeNotArtificially = false;
    int32_t baseUnitCost = 0;         // without options and policies
    int32_t veterancyOptionCost = 0;  // as last paid
    int32_t manpowerCost = 0;

    // How a computer player's units make way for each other
    int32_t swapeeUnitID = 0;
    bool shouldMoveOutNow = false;
    bool shouldPerformDirectSwap = false;
    bool willReplaceUnitMovingOut1 = false;
    bool willReplaceUnitMovingOut2 = false;

    int32_t FinalDamage = 0;   // of the unit's last shot
    UnitGO* unitGO = nullptr;  // the unit's counter on the map
    Player* OwnerPlayer = nullptr;
    float SupplyPercentage = 0;  // the share of supplies that reaches the unit, as last worked out
};
