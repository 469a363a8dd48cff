// The units that wait for their place on the map, and where each of them may enter it.
#pragma once

#include "base/ordered.h"

#include <cstdint>
#include <memory>
#include <vector>

struct Player;
struct DeploymentZone;
struct Situation;
struct Tile;
struct Unit;
class TileGO;

struct VPDangerData {
    TileGO* town = nullptr;
    int32_t dangerValue = 0;   // of the enemies seen near it
    int32_t enemyToMatch = 0;  // infantry and tanks among them
    int32_t matchingUnitsDeployed = 0;
};

class Reserve {
  public:
    explicit Reserve(Situation& situation);

    // The nation's towns, the most important and threatened first
    std::vector<VPDangerData>& towns() { return towns_; }
    // In the order in which they are placed. IsReady tells which of them still wait.
    const std::vector<std::shared_ptr<Unit>>& units() const { return units_; }
    bool isEmpty() const;
    bool CanEnter(const Unit& unit, const TileGO& hex) const;
    bool HasZone(const Unit& unit) const;
    void Place(const std::shared_ptr<Unit>& unit, TileGO& hex);

    Situation& situation;
    Player& player;

  private:
    std::vector<VPDangerData> towns_;
    std::vector<std::shared_ptr<Unit>> units_;
    OrderedMap<const Unit*, OrderedSet<TileGO*>> zones_;
};

bool IsReady(const Unit& unit);
void Spawn(Situation& situation, const std::shared_ptr<Unit>& unit, TileGO& hex, const DeploymentZone& zone);
bool MayDisbandUnit(const Unit& unit);  // veterans wait, and so do units that the enemy has to destroy
bool ShouldDisbandUnit(const Situation& situation, const Unit& unit);
void DisbandUnit(const std::shared_ptr<Unit>& unit);  // gives back all that the unit has cost

void ReinforceThreatenedTowns(Reserve& reserve);
void PlaceRemainingReserve(Reserve& reserve);
void DeployBorderGuards(Situation& situation);
