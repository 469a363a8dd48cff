// What the computer player asks again and again about a hex. "Enemy" is a nation at war with the one that
// plays. A hex's own units count among those around it.
#pragma once

#include "base/symbol.h"

#include <cstdint>
#include <initializer_list>
#include <vector>

struct Player;
struct Situation;
struct Tile;
struct Unit;
class TileGO;
class UnitGO;

// From centre to centre on the map; hexes that touch lie 5.1 apart. Ranges and thresholds are given in this
// distance.
float GetDistance(const TileGO& a, const TileGO& b);
float GetSquaredDistance(const TileGO& a, const TileGO& b);
constexpr float kDistanceOfRange = 5.2f;   // a target is in reach up to Range times this
constexpr float kBeyondNeighbours = 6.0f;  // what lies further away doesn't touch

bool IsEnemy(const Unit* unit);        // null is no enemy
bool IsArmedEnemy(const Unit* unit);   // with ammunition
bool IsFriend(const Unit* unit);       // the nation's own or an ally's
bool IsNeutralLand(const Tile& tile);  // of a nation that is neither friend nor enemy: nobody enters it
bool IsOwnLand(const Tile& tile);      // or an ally's
bool IsOwnPort(const Tile& tile);      // likewise

bool AreThereEnemiesAround(const TileGO& hex, int32_t radius, bool includeAir, bool useFogOfWar);
bool IsEnemyOnTile(const Tile& tile);
bool IsTileFreeFor(const UnitGO& unitGO, const TileGO& hex);  // the slot that the unit would take

// The reachable hex that is furthest from all enemies within the radius; null when no enemy is near.
TileGO* GetFurthestWalkableTileFromEnemy(const UnitGO& unitGO, int32_t checkRadius);

// Whether a unit that lands there couldn't walk to its objective.
bool IsLandingOnDifferentLandmass(const Tile& landing, const Tile* objective);

// Whether the air defences over a hex leave a plane a fair chance for the damage it would deal.
bool CanPlaneAttackSafely(const Situation& situation, const UnitGO& plane, const Tile& tile,
                          int32_t ownDamageDealt);

// The enemy's warships that are seen now, submarines among them.
class WarshipsInSight {
  public:
    WarshipsInSight();
    // Ships that have the hex under their guns after sailing for so much of a turn. Troops that lie further
    // off than half a turn meet escorts and planes first.
    size_t CountInReachOf(const Tile& tile, float turns = 0.5f) const;

  private:
    struct Ship {
        const Tile* place;
        int32_t range, speed;
    };
    std::vector<Ship> ships_;
};

bool CanDealDamage(const UnitGO& unitGO);  // to an enemy that the unit sees, from where it stands

bool IsEasyGround(const Tile& tile);  // no water and no mountains
bool IsAnyOf(Symbol country, std::initializer_list<const char*> names);
size_t CountWars(const Player& player);
