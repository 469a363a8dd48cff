/*
 * Turns units towards the weighted middle of the foreign land around them. From each tile that
 * holds units a breadth-first walk spreads over the neighbours, and the ground and the air unit
 * each sum up the tiles that are foreign to their own owner. The marks and the queue are reused
 * from walk to walk.
 */
#include "battle/first_facing.h"

#include "board/facing.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"

namespace {

constexpr int kSightOfFront = 15;  // hexes

// The middle of the land around a unit that belongs neither to its owner nor to friends; near hexes weigh
// more.
struct Front {
    const Unit* unit;
    float weight = 0, x = 0, y = 0;

    void Count(const Tile& tile, int distance) {
        const Player* host = tile.terrainOwner;
        if (!unit || !unit->OwnerPlayer || !host || host == unit->OwnerPlayer ||
            unit->OwnerPlayer->IsAlliedWith(host)) {
            return;
        }
        // The tile next to the unit weighs 1/4, one at distance 3 only 1/16.
        const float share = 1.0f / float((distance + 1) * (distance + 1));
        const QPointF place = tile.tileGO->position();
        weight += share;
        x += share * float(place.x());
        y += share * float(place.y());
    }
    void TurnUnit(const Tile& from) const {
        // Without foreign land in sight the weight stays 0 and the unit keeps its facing; this
        // also prevents a division by zero.
        if (weight > 0 && unit->unitGO)
            Face(*unit->unitGO, QPointF(x / weight, y / weight) - from.tileGO->position());
    }
};

void FaceTheFront(Tile& start, TileMarks& marks, std::vector<std::pair<Tile*, int>>& queue) {
    Front ground{start.GroundUnit.get()}, air{start.AirUnit.get()};
    marks.begin(GameData::Instance().map->TilesTable.size());
    marks.mark(start.index);
    queue.assign(1, {&start, 0});
    for (size_t next = 0; next < queue.size(); ++next) {
        // A copy, not a reference: emplace_back below may move the queue's memory.
        const auto [tile, distance] = queue[next];
        if (distance > 0) {
            ground.Count(*tile, distance);
            air.Count(*tile, distance);
        }
        // Tiles at the limit still count, but the walk doesn't go on from them.
        if (distance == kSightOfFront) continue;
        for (Tile* neighbour : tile->neighbours) {
            if (marks.mark(neighbour->index)) queue.emplace_back(neighbour, distance + 1);
        }
    }
    ground.TurnUnit(start);
    air.TurnUnit(start);
}

}  // namespace

void MakeUnitsFaceRightDirection() {
    TileMarks marks;
    std::vector<std::pair<Tile*, int>> queue;
    for (const std::shared_ptr<Tile>& tile : GameData::Instance().map->TilesTable) {
        if (tile->GroundUnit || tile->AirUnit) FaceTheFront(*tile, marks, queue);
    }
}
