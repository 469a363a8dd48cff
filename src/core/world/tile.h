// One hexagon of the map.
#pragma once

#include "base/symbol.h"
#include "core/world/land_fact.h"
#include "core/world/neighbours.h"
#include "core/world/sight.h"

#include <QString>

#include <cstdint>
#include <memory>
#include <optional>

class RecordType;
struct Player;
struct Unit;
class RelationsOf;
class TileGO;

enum class TileTypes : uint8_t {
    NONE = 0,
    SEA = 1,
    RIVER = 2,
    PLAIN = 3,
    ROAD = 4,
    MARSH = 5,
    MOUNTAIN = 6,
    HILL = 7,
    FOREST = 8,
    CITY = 9,
    HARBOUR = 10,
    AIRPORT = 11,
    FACTORY = 12,
    REFINERY = 13,
    TRENCH = 14
};
enum class TileSeason : uint8_t { SUMMER = 0, WINTER = 1, DESERT = 2 };

// Terrain, owner, worth and the units that stand there; also an entry of the catalogue of terrain.
struct Tile {
    static const RecordType& record();
    // A hex by column and row, as the players' cleared fog of war holds it.
    struct Coordinates {
        static const RecordType& record();
        friend bool operator==(const Coordinates&, const Coordinates&) = default;
        QString ToString() const;
        int16_t X = 0;
        int16_t Y = 0;
    };
    Coordinates GetCoord() const { return {PosX, PosY}; }

    // Derive the members that rules read from the stored words. Call the first after every load and every
    // change of the words.
    void SetRuntimeOptimizations();
    void SetTileType();
    void SetTileSeason();

    // Worth
    uint8_t GetMinimumOccupancyForWork() const;  // rounds to hold a captured victory point before it pays
    int32_t GetAnnexTileCost(const Player& requesting) const;
    int32_t GetRequestOwnershipCost(const Player& requesting) const;

    // Supply for a nation
    bool IsValidSupplySource(const RelationsOf& nation) const;
    float GetSuppliesOutput(const RelationsOf& nation) const;  // 0 to 1
    int32_t GetTileSuppliesPenalty(const Unit& unit) const;

    // Whether the side whose turn it is sees the hex
    bool isVisible() const { return Sight::now().isVisible(index); }
    void SetVisible(bool isVisible) { Sight::now().setVisible(index, isVisible); }

    QString GetNameKey() const;  // of the text that names its terrain
    QString GetLocalizedDisplayName() const;
    bool IsWW1TrenchTile() const;  // a trench outside the years 1914 to 1919

    // These members are read for thousands of hexes at a time. They lie together, which saves waiting for
    // memory.
    int32_t index = -1;            // place in the map's table: column x rows + row
    int16_t PosX = 0;              // column
    int16_t PosY = 0;              // row
    LandFact<TileTypes> enumType;  // the kind derived from Type and FilterType
    TileSeason enumSeason{};       // the season derived from Season
    LandFact<bool> IsVictoryPoint;
    LandFact<bool> isLakeTile;             // a SEA tile named "Lake"
    bool isOccupied = false;               // held by a country other than its home country
    uint8_t MPCost = 0;                    // movement points needed to enter the tile
    bool isRoadOrPlain = false;            // enumType is PLAIN or ROAD
    bool isFrozen = false;                 // frozen this winter
    bool Bridge = false;                   // the tile carries a bridge
    bool IsBridgeDestroyed = false;        // the bridge on this tile is destroyed
    bool Railroad = false;                 // the tile carries a railroad
    bool unreachable = false;              // the computer opponent's path search found no way to this tile
    std::optional<int16_t> landAreaIndex;  // land area number
    std::shared_ptr<Unit> AirUnit;         // the air unit on the tile, or none
    std::shared_ptr<Unit> GroundUnit;      // the ground or naval unit on the tile, or none
    LandFact<Player*> ownerPlayer;         // the player named by OwnerName, resolved by the battle scene
    LandFact<Player*> terrainOwner;        // whose territory it counts as (core/world/territory.h)
    TileGO* tileGO = nullptr;              // back-pointer to the tile's scene object
    Neighbours neighbours;                 // touching tiles in fixed order

    // What a town yields, and to whom
    Symbol OwnerName;                            // Name of the player who holds the tile
    Symbol OriginalCountryOwner;                 // the tile's home country
    Symbol Name;                                 // the kind's name
    int32_t EditorOverwrite_manpower = 0;        // manpower set for this tile in the map editor
    int32_t Manpower = 0;                        // manpower it gives its home country
    int32_t OccupiedManpower = 0;                // manpower it gives another country that holds it
    int16_t EditorOverwrite_income = 0;          // income set for this tile in the map editor
    int16_t MoneyProductionPerTurn = 0;          // income per turn in its home country's hands
    int16_t OccupiedMoneyProductionPerTurn = 0;  // income per turn when another country holds it
    uint8_t NumberOfTurnsAtLowProd = 0;  // turns of reduced production left after the tile was destroyed
    uint8_t NumberOfTurnsSinceVPGotCaptured = 0;  // rounds since the victory point last changed hands

    Symbol Type;  // the terrain class
    // the catalogue group, such as "FilterForest", "FilterCoast", "FilterVP", "FilterHarbour"
    Symbol FilterType;
    Symbol Season;                  // "Summer", "Winter" or "Desert"
    QString CityName;               // the place name shown for a victory point
    int16_t DamageModificator = 0;  // terrain damage modifier in percent
    // money paid to the capturer of the victory point once it has been held long enough
    // (GetMinimumOccupancyForWork)
    int16_t MoneyReward = 0;
    bool PrimaryObjective = false;    // a major victory point
    bool SecondaryObjective = false;  // a secondary victory point
    bool IsOfficial = false;          // the kind comes from the official catalogue
    bool IsReinforcementTile = false;
    bool Capturable = false;                // the victory point can be captured
    bool CanFreezeInWinter = false;         // the tile freezes in a snowy winter
    bool SeasonNeverChanges = false;        // the season changes of the turn cycle leave this tile alone
    std::optional<int16_t> seaAreaIndex;    // sea area number
    std::optional<int16_t> riverAreaIndex;  // river area number
    uint8_t amountOfNeighbours = 0;         // entries in neighbours
    bool isCoastLineTile = false;           // a SEA tile whose FilterType is "FilterCoast"
    bool isJungleTile = false;              // Name contains "jungle" in any letter case
    bool isNavalConvoyRoute = false;        // a capturable victory point at sea with income of at least 1
    bool isPartOfArea = false;              // scratch mark of the battle scene's placement of country labels
    bool isValidHarbourForAI = false;       // a harbour the computer opponent may use
    bool hasRoads = false;                  // scratch mark of the road generators
    bool hasBeenLinked = false;             // scratch mark of the road generators
};
