/*
 * Tells a travelling unit where others stand, as far as it knows. The constructor cleans the list
 * of remembered places and marks those that remain; Remember adds to list and marks together, so
 * the two stay in step. The questions about danger build on SeenOn, which asks the mover what it
 * sees.
 */
#include "battle/moves/encounters.h"

#include "battle/moves/mover.h"
#include "core/persistence/game_data.h"
#include "core/world/map.h"

Encounters::Encounters(const Mover& mover, TileMarks& marks, std::vector<Coordinates>& places)
    : mover_(mover), marks_(marks), places_(places) {
    const Map& map = *GameData::Instance().map;
    marks_.begin(map.links.size());
    std::erase_if(places_, [&](const Coordinates& place) {
        const Tile* const tile = map.FindTile(place.posX, place.posY);
        // Marking comes last, so only places that stay are marked. It fails for a hex marked
        // before, which removes duplicates.
        return !tile || !IsForeign(FindHolder(mover_.unit, *tile)) || !marks_.mark(tile->index);
    });
}

void Encounters::Remember(const Tile& tile) {
    if (IsForeign(SeenOn(tile)) && marks_.mark(tile.index))
        places_.push_back({int16_t(tile.PosX), int16_t(tile.PosY)});
}

const Unit* Encounters::SeenOn(const Tile& tile) const {
    const Unit* const holder = FindHolder(mover_.unit, tile);
    return holder && mover_.Sees(tile) ? holder : nullptr;
}

bool Encounters::IsEnemy(const Unit* unit) const {
    // Mines are no enemies here, though IsForeign makes no such exception.
    return unit && !unit->IsMine && mover_.IsEnemy(unit->OwnerPlayer);
}

bool Encounters::IsForeign(const Unit* unit) const {
    return unit && !mover_.IsAllied(unit->OwnerPlayer);
}

bool Encounters::IsHeldByEnemy(const Tile& tile) const {
    return mover_.IsEnemy(tile.terrainOwner) || IsEnemy(SeenOn(tile));
}

bool Encounters::IsBesideEnemy(const Tile& tile) const {
    return std::ranges::any_of(tile.neighbours, [this](const Tile* next) {
        // Guns on the ground are a danger for planes, too.
        return IsEnemy(SeenOn(*next)) || (mover_.Sees(*next) && IsEnemy(next->GroundUnit.get()));
    });
}
