#include "battle/harbours.h"

#include "battle/session.h"
#include "battle/towns.h"
#include "board/tile_go.h"
#include "core/world/land_fact.h"
#include "core/world/tile.h"

#include <unordered_map>

namespace {

// Of a sea: who has towns on it.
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

static OfBattle<uint64_t> markedAt;  // LandChanges::count()

void InitializeAIHarboursValidity() {
    if (std::exchange(*markedAt, LandChanges::count()) == LandChanges::count()) return;
    std::unordered_map<int16_t, Shore> shores;
    const auto& towns = Towns::now().victoryPoints;
    for (const TileGO* town : towns) {
        const Symbol owner = town->tile->OwnerName;
        ForEachSeaOf(*town->tile, [&](int16_t sea) {
            Shore& shore = shores.try_emplace(sea, Shore{owner}).first->second;
            shore.hasOthers |= shore.owner != owner;
        });
    }
    for (const TileGO* town : towns) {
        Tile& tile = *town->tile;
        tile.isValidHarbourForAI = false;
        if (tile.enumType != TileTypes::HARBOUR && !tile.IsReinforcementTile) continue;
        ForEachSeaOf(tile, [&](int16_t sea) { tile.isValidHarbourForAI |= shores[sea].hasOthers; });
    }
}
