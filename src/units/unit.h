// One military unit.
#pragma once

#include "base/symbol.h"
#include "units/unit_enums.h"

#include <QString>

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

class RecordType;
class UnitModification;
struct Hero;
struct Player;
struct Tile;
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
    static int32_t GetNewID32();  // one that no unit of the running game has
    int32_t GenerateNewID();
    // The copy shares the hero, the path and the history; it starts the turn and its record of kills anew.
    std::shared_ptr<Unit> Clone(bool generateNewID) const;
    void ApplyModdedUnitModifications(const Unit& source);  // a mod's definition over this catalogue entry
    void PatchOnNetworkReceived();  // after receipt: catalogue values, owner and scene object
    void SyncFromNetwork(const Unit& source, bool refreshGraphics);  // a peer's copy over this unit
    bool IsModded() const;
    void ApplyModification(const UnitModification& modification);
    void RevertModification(const UnitModification& modification);
    // What the class says of a unit; one whose class is gone takes it from its own record.
    void SetBaseFromClass(const Unit* unitClass);

    // Names and categories
    const QString& GetNameToLower() const { return Name.lower(); }
    QString GetUnitName() const;  // what the player sees
    void SetUnitCustomName();
    static QString TryTranslateUnitName(const QString& name);
    QString GetSuffix() const;              // the ordinal mark of its number: "th"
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
    Symbol GetTypeOnLand() const;  // its movement class when no ship or plane carries it
    void NextScenario();
    void ResetForCapture();

    // Entrenchment
    bool CanGetEntrenched() const;
    void IncrementEntrenchment();
    uint8_t GetMaxEntrenchmentLevel() const;
    bool CanRemoveEntrenchment() const;
    int32_t GetEntrenchmentRemoval(const Unit* targetUnit) const;

    // What it can do now
    bool CanMoveOnRivers() const;
    bool CanMoveOnMarshes() const;
    bool CanMoveOverMountains() const;
    bool CanMove() const;
    MoraleStates GetMoraleState() const;
    Symbol GetMovementSound() const;

    // History and experience
    void AddToHistory(const QString& text, bool sendRPC);  // the date goes in front
    void SetCommissionDate();                              // opens the history
    void AddToKillCount(const Unit& unitKilled);
    void GetLevelAndXPToNext(int32_t& level, int32_t& xpToNextLevel) const;
    void AddXP(int amount, bool canAddHero, bool showXPUI);
    void AddMorale(int amount);
    void AddHero();  // a leader from the tables of its owner's country, while a name is free
    void GenerateHerostats();

    // Healing and supplies, paid by the owner; refused in silence
    void Heal();
    int32_t GetHealCost() const;
    int32_t GetHealAmount() const;
    int32_t GetResupplyManpowerCost(int hpAmount) const;
    void ResupplyAmmo();
    int32_t GetResupplyAmmoCost() const;
    void ResupplyFuel();
    int32_t GetResupplyFuelCost() const;
    void ResupplyAmmoAndFuel();
    int32_t GetResupplyAmmoAndFuelCost() const;
    bool IsBlitzkriegDoctrineApplicable() const;

    // Prices, production and upkeep
    void CalculateAndSetUnitPrice();
    void CalculateAndSetManpowerCost();
    uint8_t GetProductionTime() const;
    void SetDefaultProductionTime();
    uint8_t GetUpgradeProductionTime(const Unit& fromUnit, uint8_t currentProductionTime) const;
    void CalculateAndSetUpkeepValue();
    int32_t GetUpkeepCost(bool getReserveCost);
    int32_t GetVeterancyOptionCost() const;
    void SetVeterancyOptionCost(int32_t cost) { veterancyOptionCost = cost; }
    bool CanApplyZoneOfControl(const Unit& unit) const;  // hinders the unit beside it

    // Redeployment, upgrades and purchase
    int32_t GetRedeployCost() const;
    bool CanBeRedeployed() const;
    void RedeployUnit(bool removeMoney, bool sendRPC);
    uint8_t GetRedeploymentTime() const;
    void SetRedeploymentTime() { TurnToProduce = GetRedeploymentTime(); }
    bool CanBeUpgraded() const;
    bool CanBeHorseTowed() const;
    bool CanBeMotorized() const;
    bool CanBeMechanized() const;
    bool IsConsideredHeavyEquipment() const;
    bool IsAvailable(const Player* player) const;  // with none: to anyone
    QString GetDeploymentRule() const;
    QString GetInformationRules() const;
    int32_t GetUnitDangerValue() const;
    QString GetFormattedManpowerCost() const;

    // Damage of one shot (combat/). The result and its breakdown stay in the attacker until its next shot.
    int32_t GetPotentialDamage(const UnitGO* targetUnitGO, bool isRetaliation, bool isSupportiveFire);
    void ResetBreakdownValues();
    bool CanAttackUnit(const UnitGO* targetUnitGO, bool isRetaliation, bool isSupportiveFire) const;
    DamageTypes GetDamageTypeAgainstUnit(const Unit* targetUnit) const;
    void SetBaseDamage(DamageTypes damageType, bool& isEarlyReturn);
    float GetHPPercent(bool forDamagePurposes) const;  // for damage, levels count too
    int16_t GetArmour() const { return Armour; }
    static bool IsRoughTerrainForArmour(const Tile* tile);
    int16_t GetAmmoAttrition(const Unit* targetUnit) const;  // what the target loses when hit
    int16_t GetFuelAttrition(const Unit* targetUnit) const;

    int32_t ID = 0;  // Identifier of the unit
    Symbol Name;     // Class name of the unit
    Symbol Country;  // Country of the catalogue entry, as its English display name (such as "Nazi Germany")
    std::shared_ptr<::Hero> Hero;  // Hero leading the unit, or absent
    Symbol Type;                   // Current movement class
    Symbol BaseType;               // Type of the catalogue entry
    Symbol FilterType;             // Family of the unit, never changed by transport
    Symbol AttackSound;            // Name of the sound played when the unit attacks
    Symbol MovementSound;          // Name of the sound played when the unit moves
    int16_t ProductionYear = 0;    // First year in which the class can be bought
    uint8_t ProductionMonth = 0;   // First month (1 to 12) in ProductionYear in which the class can be bought
    int16_t EndUseYear = 0;        // Last year in which the class can be bought
    int16_t Armour = 0;            // Current armour value
    int16_t BaseArmour = 0;        // Catalogue armour, before options and hero bonuses
    int32_t MaxHP = 0;             // Current maximum hit points
    int32_t CurrHP = 0;            // Current hit points
    int32_t BaseMaxHP = 0;         // Catalogue maximum hit points
    uint8_t MaxMP = 0;           // Current maximum movement points per turn (transport and options change it)
    uint8_t CurrMP = 0;          // Movement points left this turn
    uint8_t BaseMaxMP = 0;       // Catalogue maximum movement points
    int16_t SoftDamage = 0;      // Current attack value against soft targets
    int16_t BaseSoftDamage = 0;  // Catalogue soft attack value
    int16_t HardDamage = 0;      // Current attack value against armoured targets
    int16_t BaseHardDamage = 0;  // Catalogue hard attack value
    int16_t AirDamage = 0;       // Current attack value against aircraft
    int16_t BaseAirDamage = 0;   // Catalogue air attack value
    uint8_t Visibility = 0;      // Current sight radius in hexes
    uint8_t BaseVisibility = 0;  // Catalogue sight radius
    uint8_t Range = 0;           // Current attack range in hexes
    uint8_t BaseRange = 0;       // Catalogue attack range
    int16_t MaxAmmo = 0;         // Ammunition capacity
    int16_t CurrAmmo = 0;        // Ammunition left
    int16_t BaseMaxAmmo = 0;     // Catalogue ammunition capacity
    int16_t MaxAutonomy = 0;     // Fuel capacity
    int16_t CurrAutonomy = 0;    // Fuel left
    int16_t BaseMaxAutonomy = 0;  // Catalogue fuel capacity
    int32_t Cost = 0;             // Current money price of the unit
    int32_t CustomCost = 0;       // Price fixed by the unit's author
    // Extra price for each copy of this class the buying player already bought (the store adds bought
    // count × this value)
    int32_t ProgressiveCost = 0;
    // Author's override of the computer player's chance to buy the class
    int16_t AIPurchaseChanceOverride = 0;
    float UpkeepValue = 0;                             // Upkeep per turn in percent of Cost, recomputed
    float CustomUpkeepValue = 0;                       // Upkeep percentage fixed by the author
    int32_t CustomManpowerCost = 0;                    // Manpower cost fixed by the author
    uint8_t CustomTurnProduction = 0;                  // Production time in turns fixed by the author
    int16_t MaxPurchaseTime = 0;                       // Most copies of the class one player may buy
    std::optional<uint8_t> HPmodifierOnScenarioStart;  // Set in the map editor (0 to 100)
    std::optional<uint8_t> EntrenchmentLevelOnStart;   // Set in the map editor (at most 10)
    FacingRotations FacingRotation{};                  // Direction the counter faces
    AllowedRotations AllowedRotation{};                // How the counter may turn
    bool IsRemoved = false;                            // The class is withdrawn
    AvailabilityOptions AvailabilityOption{};          // Which players may buy the class
    // The unit is a commander (general) that boosts units around it and is paid in headquarters
    // points
    bool IsCommander = false;
    bool IsParatrooper = false;      // Infantry that can be carried by plane and dropped
    bool IsEngineers = false;        // Engineers
    bool IsSubmarine = false;        // The ship is a submarine (can dive)
    bool IsCatapultPlane = false;    // The plane can be launched from ships with a catapult
    bool CanCatapultPlanes = false;  // The ship carries a plane catapult
    bool IsCarrier = false;          // The ship is an aircraft carrier
    bool IsDestroyer = false;        // The ship is a destroyer (anti-submarine rules)
    bool CanLayMines = false;        // The unit can lay mines
    bool IsSupplyShip = false;       // Supply ship
    bool IsConvoy = false;           // Merchant convoy
    bool IsRADAR = false;            // Radar station
    bool HasSonar = false;           // The ship detects submarines
    bool IsSupplyDepot = false;      // Supply depot
    bool IsPartisans = false;        // Partisan unit
    bool IsMineFlail = false;        // Mine-clearing vehicle
    bool IsPatrolBoat = false;       // Patrol boat or gunboat
    // The unit ignores the defender's entrenchment bonus and can reduce entrenchment
    bool HasFlamethrower = false;
    bool CanCarryRockets = false;         // The rockets option may be bought
    bool HasRockets = false;              // The rockets option is fitted
    bool CanCarryBombs = false;           // The bombs option may be bought
    bool HasBombs = false;                // The bombs option is fitted
    bool CanCarryDropTank = false;        // The drop-tank option may be bought
    bool HasDropTank = false;             // The drop-tank option is fitted
    bool CanCarryTorpedo = false;         // The torpedo option may be bought
    bool HasTorpedo = false;              // The torpedo option is fitted
    bool CanCarryABomb = false;           // The atomic-bomb option may be bought
    bool HasABomb = false;                // The atomic-bomb option is fitted
    bool CanBeRefueledOnCarrier = false;  // The plane can be based on and refuelled by carriers
    bool IsPrototype = false;             // Prototype class (research and numbering rules)
    bool IsArmouredTrain = false;         // Armoured train
    bool IsRecon = false;                 // Reconnaissance unit
    bool IsMine = false;                  // Minefield (land or naval)
    bool IsMissile = false;               // Missile (V-weapon)
    bool IsLaunchSite = false;            // Missile launch site
    bool IsCavalry = false;               // Cavalry
    bool IsPoliticalUnit = false;         // Political-unit option
    bool NoAmmoTurn1 = false;             // Set in the map editor
    bool NoEntrenchmentTurn1 = false;     // Set in the map editor
    bool BuiltByEngineers = false;        // Building placed by engineers
    bool TileBuilding = false;  // Deploying the unit turns its hex into a tile kind instead of placing a unit
    bool CoastalBattery = false;    // Coastal battery
    bool IsPontoonBridge = false;   // Pontoon bridge
    bool IsArmourObstacle = false;  // Anti-tank obstacle
    bool IsAmphibious = false;      // The unit may move on rivers
    bool NoLendLease = false;       // The store offers the class only to players of its own Country
    bool NoCapture = false;  // A unit of this class that surrenders is destroyed instead of being captured
    // When a unit of a class with a purchase limit is destroyed, the owner does not get the purchase
    // back (otherwise the count of bought copies is lowered again)
    bool PermanentDeath = false;
    bool CanAttackShips = false;        // The unit may attack ships though its family normally cannot
    bool ImmuneToWinterDamage = false;  // The unit takes no winter attrition
    bool MoveOrAttack = false;          // The unit may not move and attack in the same turn
    QString CommanderTargets;           // For commanders
    uint8_t Lvl = 0;                    // Veterancy level, 1 to MAX_LEVEL
    int16_t XP = 0;                     // Experience points
    int16_t CategoryID = 0;             // Per-owner number of the unit within its UnitCategories class
    uint8_t Morale = 0;                 // Morale
    // Turns left before a reserve unit may be deployed (production or redeployment delay)
    uint8_t TurnToProduce = 0;
    uint8_t EntrenchmentLevel = 0;        // Current entrenchment level
    uint8_t TampMaxMP = 0;                // MaxMP saved while the unit is carried by train, ship or plane
    uint8_t TampMP = 0;                   // CurrMP saved while the unit is carried
    int16_t TampMaxAutonomy = 0;          // MaxAutonomy saved while the unit is carried
    int16_t TampAutonomy = 0;             // CurrAutonomy saved while the unit is carried
    uint8_t ActionPoints = 0;             // Actions left this turn, 0 to 2
    bool HasMoved = false;                // The unit moved this turn
    bool HasAttacked = false;             // The unit attacked this turn
    bool HasBuilt = false;                // The engineers built or repaired something this turn
    bool HasResuppliedAmmo = false;       // Ammunition was refilled this turn
    bool HasResuppliedFuel = false;       // Fuel was refilled this turn
    uint8_t NumberOfTurnsUnderWater = 0;  // Consecutive turns the submarine has been submerged
    uint8_t NumberOfTilesMovedDuringCurrentTurn = 0;  // Hexes moved this turn
    bool IsSubmerged = false;                         // The submarine is submerged
    bool HasOverrun = false;                          // The unit overran an enemy this turn
    bool IsHorsed = false;                            // Horse-towed option
    bool IsMotorized = false;                         // Motorised option
    bool IsMechanized = false;                        // Mechanised option
    bool IsEliteUnit = false;                         // Veteran option bought in the store
    bool IsMountaineer = false;                       // Mountaineer option
    bool IsReserve = false;                           // The unit is in its owner's reserve, not on the map
    bool IsOnBoat = false;                            // The land unit is carried by ship
    bool IsDropable = false;                          // The paratroopers are loaded in planes
    bool IsDead = false;                              // The unit was destroyed
    bool IsTrain = false;                             // The land unit is carried by rail
    bool IsDefensive = false;                         // Defensive stance
    bool IsCoreUnit = false;                          // Core-unit option of campaigns
    bool IsWinterSpecialized = false;                 // Winter-trained option
    bool IsKillGoal = false;                          // Destroying this unit is a victory condition
    bool AutoSupplies = false;                        // The unit is resupplied automatically at turn change
    uint16_t TotalKill = 0;                           // Enemy units destroyed by this unit
    uint16_t TotalDistance = 0;                       // Hexes moved in the unit's life
    int16_t NumberOfTimesTheUnitMoved = 0;            // Moves made this turn
    uint16_t TankKill = 0;                            // Tanks destroyed
    uint16_t AntitankKill = 0;                        // Anti-tank units destroyed
    uint16_t ArtilleryKill = 0;                       // Artillery destroyed
    uint16_t InfantryKill = 0;                        // Infantry destroyed
    uint16_t FighterKill = 0;                         // Fighters destroyed
    uint16_t CASKill = 0;                             // Close-support planes destroyed
    uint16_t HeavyBomberKill = 0;                     // Heavy bombers and loaded paratroopers destroyed
    uint16_t AAKill = 0;                              // Anti-aircraft units destroyed
    uint16_t BoatKill = 0;                            // Ships and embarked units destroyed
    uint8_t AttackedAmountThisTurn = 0;               // Times the unit has been attacked this turn
    AsleepStates AsleepState{};                       // SKIP
    QString CustomName;                               // Generated display name
    QString ForcedCustomName;                         // Name given by the player
    Symbol OwnerName;                                 // Name of the owning player
    std::shared_ptr<std::vector<std::vector<int32_t>>> Waypoints;  // Planned path
    // History lines, each the localised date followed by the text
    std::shared_ptr<std::vector<QString>> StuffThatHappened;
    bool hasBeenAttackedThisTurn = false;  // The unit was attacked during its owner's current turn
    bool OthersNeedUsAsBridge = false;     // Computer player
    bool OthersNeedUsAsBridgeNotArtificially = false;  // Computer player
    int32_t baseUnitCost = 0;                // Price before option surcharges, set by the price formula
    int32_t veterancyOptionCost = 0;         // Price of the veteran option last charged
    int32_t manpowerCost = 0;                // Manpower cost
    int32_t swapeeUnitID = 0;                // Computer player
    bool shouldMoveOutNow = false;           // Computer player
    bool shouldPerformDirectSwap = false;    // Computer player
    bool willReplaceUnitMovingOut1 = false;  // Computer player
    bool willReplaceUnitMovingOut2 = false;  // Computer player
    int32_t baseDamage = 0;                  // Damage computation scratch
    int32_t baseDamageMinusArmour = 0;       // Damage computation scratch
    int32_t FinalDamage = 0;                 // Result of the last damage computation, never negative
    UnitGO* unitGO = nullptr;                // Scene counterpart while the unit is on the map
    Player* OwnerPlayer = nullptr;  // Owning player, relinked from OwnerName after loading or receipt
    // Damage type a commander's bonus applies to in the current computation
    DamageTypes DamageDealingTypeForCommander{};
    float SupplyPercentage = 0;              // Supply level 0 to 100 from the last supply-route computation
    int32_t HPbreakdown = 0;                 // Damage breakdown
    int32_t baseDamageBreakdown = 0;         // Damage breakdown
    int32_t veterancyBreakdown = 0;          // Damage breakdown
    int32_t moraleBreakdown = 0;             // Damage breakdown
    int32_t heroBreakdown = 0;               // Damage breakdown
    int32_t generalBreakdown = 0;            // Damage breakdown
    int32_t entrenchmentBreakdown = 0;       // Damage breakdown
    int32_t reconBreakdown = 0;              // Damage breakdown
    int32_t combinedArmsBreakdown = 0;       // Damage breakdown
    int32_t encirclementBreakdown = 0;       // Damage breakdown
    int32_t flamethrowerBreakdown = 0;       // Damage breakdown
    int32_t riverBreakdown = 0;              // Damage breakdown
    int32_t terrainBreakdown = 0;            // Damage breakdown
    int32_t hillBreakdown = 0;               // Damage breakdown
    int32_t landingBreakdown = 0;            // Damage breakdown
    int32_t mountaineerBreakdown = 0;        // Damage breakdown
    int32_t subVSlandingCraftBreakdown = 0;  // Damage breakdown
    int32_t shipVSgroundUnitsBreakdown = 0;  // Damage breakdown
    int32_t heavyBomberVSshipsWithoutTorpedoBreakdown = 0;  // Damage breakdown
    int32_t torpedoBreakdown = 0;                           // Damage breakdown
    int32_t destroyerVSsubmergedSubBreakdown = 0;           // Damage breakdown
    int32_t armourBreakdown = 0;                            // Damage breakdown
    int32_t terrainArmouredBreakdown = 0;                   // Damage breakdown
    int32_t policyBreakdown = 0;                            // Damage breakdown
    int32_t politicalUnitsBreakdown = 0;                    // Damage breakdown
    int32_t biomeBreakdown = 0;                             // Damage breakdown
    int32_t repeatedAttacksBreakdown = 0;                   // Damage breakdown
    int32_t weatherBreakdown = 0;                           // Damage breakdown
    int32_t othersBreakdown = 0;                            // Damage breakdown
};
