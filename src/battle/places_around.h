// Allied places beside a hex: where ships repair, planes refuel and units get supplies.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <vector>

struct Player;
struct Tile;
struct Unit;
class UnitGO;

enum class Places {
    Harbour,
    BigHarbour,
    SmallHarbour,
    City,
    Town,
    Village,
    Factory,
    Airport,
    Reinforcement,
    Railroad  // whoever owns it
};

// Whether the hex or one that touches it is such a place, undamaged and held by the player or an ally.
// Without a player the one whose turn it is counts.
bool IsThereACertainTileAround(const Tile& tile, Places place, const Player* player = nullptr);
bool IsBeside(const UnitGO& unitGO, std::initializer_list<Places> places);  // any of them, of its own side
// Turns until such a place beside the unit, which was damaged or just taken, is of use again. 0 if there is
// none.
int32_t CountTurnsToWait(const UnitGO& unitGO, Places place);

// For a plane: airfields, reinforcement hexes and carriers of its side.
std::vector<const Tile*> FindRefuellingPoints(const Unit& plane);
int64_t GetWayToFuel(const Tile& from, const std::vector<const Tile*>& refuellingPoints);  // to the nearest
