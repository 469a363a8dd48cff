#include "battle/town_owners.h"

#include "battle/turn/map_refresh.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"

void HandOverTile(Tile& tile, Player& owner) {
    tile.OwnerName = owner.Name;
    tile.ownerPlayer = &owner;
    tile.tileGO->SetVPFlag();
}

void StrikeTown(Tile& tile) {
    tile.ownerPlayer = nullptr;
    tile.OwnerName = {};
    tile.IsVictoryPoint = tile.PrimaryObjective = tile.SecondaryObjective = false;
    Map& map = *GameData::Instance().map;
    auto& goals = map.listOfVPThatNeedsToBeHeld;
    // The last one stays, so that the war still ends at its limit: nobody has held it.
    if (goals.size() > 1) goals.remove(map.TilesTable.at(tile.PosX, tile.PosY));
    tile.tileGO->RemoveVPFlag();
    TownsChanged();
}

void TownAtStake::Award(const Tile& town) {
    for (TownAtStake* one = innermost_; one; one = one->outer_) one->isAwarded_ |= &one->town_ == &town;
}
