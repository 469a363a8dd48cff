/*
 * Marks a port as valid for computer players if one of its seas has towns of more than one nation.
 * A first pass over the towns notes this for each sea, and a second reads it for each port.
 */
#include "battle/harbours.h"

#include "core/world/tile.h"
#include "core/world/towns.h"

#include <unordered_map>

namespace {

// The nations that have towns on one sea.
struct Shore {
    Symbol owner;
    bool hasOthers = false;
};

template <typename Visit>
void ForEachSeaOf(const Tile& town, Visit visit) {
    if (town.seaAreaIndex) visit(*town.seaAreaIndex);
    for (const Tile* tile : town.neighbours) {
        if (tile->seaAreaIndex && tile->seaAreaIndex != town.seaAreaIndex) visit(*tile->seaAreaIndex);
    }
}

}  // namespace

void InitializeAIHarboursValidity() {
    std::unordered_map<int16_t, Shore> shores;
    const auto& towns = Towns::now().victoryPoints;
    for (const Tile* town : towns) {
        const Symbol owner = town->OwnerName;
        ForEachSeaOf(*town, [&](int16_t sea) {
            // The first town on a sea sets the owner and later ones only compare: owners A, A, B
            // set hasOthers at the third.
            Shore& shore = shores.try_emplace(sea, Shore{owner}).first->second;
            shore.hasOthers |= shore.owner != owner;
        });
    }
    for (Tile* town : towns) {
        town->isValidHarbourForAI = false;
        if (town->enumType != TileTypes::HARBOUR && !town->IsReinforcementTile) continue;
        ForEachSeaOf(*town, [&](int16_t sea) { town->isValidHarbourForAI |= shores[sea].hasOthers; });
    }
}
