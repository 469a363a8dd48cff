#include "battle/moves/path_search.h"

#include "base/priority_queue.h"
#include "battle/moves/mover.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile_notes.h"

namespace {

struct PathNote {
    int32_t cost = std::numeric_limits<int32_t>::max();  // of the best way so far
    int32_t penalty = 0;
    int32_t previous = -1;
    int32_t distance = 0;  // to the target
    int16_t step = 0;
    uint8_t ownPenalty = 0;
    bool isKnown = false;     // the hex has been looked at
    bool isExpanded = false;  // with this cost and penalty
    bool isHindered = false;
    bool hasRoom = false;  // on this way is a free hex that the unit reaches this turn
    bool hasLookedForEnemies = false;
};

struct PathMemory {
    TileNotes<PathNote> notes;
    PriorityQueue<int32_t> open;
};

class PathSearch {
  public:
    PathSearch(PathMemory& memory, const UnitGO& unitGO, Tile& target, bool waypointPath)
        : notes_(memory.notes),
          open_(memory.open),
          mover_(*unitGO.unit, Mover::Search::Way, {.isBoat = unitGO.unit->FilterType == UnitFilters::Boat}),
          map_(*GameData::Instance().map),
          target_(target),
          start_(unitGO.tileGO->tile->index),
          waypointPath_(waypointPath),
          weight_(1.0f / float(2 * map_.SizeX * map_.SizeY + 1)) {
        notes_.begin(map_.links.size());
        open_.Clear();
    }

    // The hexes from the start, which is left out, to the target.
    std::vector<TileGO*> Run() {
        if (mover_.GetStep(target_, true) == Mover::kClosed) return {};
        PathNote& start = notes_[start_];
        start.cost = 0;
        open_.Enqueue(start_, 0);
        while (open_.Count() > 0) {
            const int32_t from = open_.Dequeue();
            if (from == target_.index) return Collect(from);
            PathNote& note = notes_[from];
            if (std::exchange(note.isExpanded, true)) continue;  // nothing can have become better since
            for (const int32_t to : map_.links.of(from)) Examine(from, note, to);
        }
        return {};
    }

  private:
    PathNote& Look(int32_t index) {
        PathNote& note = notes_[index];
        if (std::exchange(note.isKnown, true)) return note;
        const Tile& tile = map_.links.tile(index);
        note.step = int16_t(mover_.GetStep(tile, &tile == &target_));
        if (note.step == Mover::kClosed) return note;
        note.ownPenalty = uint8_t(mover_.GetPenalty(tile));
        note.distance = Utils::GetHeuristicDistance(target_, tile);
        return note;
    }

    void Examine(int32_t from, const PathNote& before, int32_t to) {
        PathNote& note = Look(to);
        if (note.step == Mover::kClosed) return;
        int32_t cost = before.cost + note.step;
        if (cost < mover_.MP && IsHindered(note, to)) cost = mover_.MP;
        const int32_t penalty = before.penalty + note.ownPenalty;
        const bool hasRoom = waypointPath_ && (before.hasRoom || CanHaltOn(map_.links.tile(to), cost));
        if (std::tuple(cost, !hasRoom, penalty) >= std::tuple(note.cost, !note.hasRoom, note.penalty)) return;
        if (mover_.kind != Mover::Kind::Aircraft && IsTaken(from, to, cost)) return;
        note.cost = cost;
        note.penalty = penalty;
        note.hasRoom = hasRoom;
        if (cost > mover_.MP && !waypointPath_) return;
        note.previous = from;
        note.isExpanded = false;
        open_.Enqueue(to, weight_ * float(penalty) + float(cost + note.distance));
    }

    bool IsHindered(PathNote& note, int32_t index) const {
        if (!std::exchange(note.hasLookedForEnemies, true)) {
            note.isHindered = mover_.IsHindered(map_.links.tile(index), note.step);
        }
        return note.isHindered;
    }

    // Whether the unit's turn would end on `to`, on top of a friendly unit.
    bool IsTaken(int32_t from, int32_t to, int32_t cost) const {
        const Tile& tile = map_.links.tile(to);
        const Unit* const unit = tile.GroundUnit.get();
        if (!unit || &tile == &target_) return false;
        // On its way to a waypoint the unit halts before friends whom it can't pass today: tomorrow they may
        // be gone.
        if (waypointPath_ && (cost > mover_.MP || notes_[from].hasRoom)) return false;
        if (cost >= mover_.MP && !unit->IsMine && mover_.IsAllied(unit->OwnerPlayer)) return true;
        return waypointPath_ && to != start_ && !CanGoOn(from, tile, cost);
    }

    bool CanGoOn(int32_t from, const Tile& tile, int32_t cost) const {
        return std::any_of(tile.neighbours.begin(), tile.neighbours.end(), [&](const Tile* next) {
            return next->index != from && cost + next->MPCost <= mover_.MP && mover_.passage.IsOpen(*next);
        });
    }

    // Whether the unit can stand on the hex at the end of this turn
    bool CanHaltOn(const Tile& tile, int32_t cost) const {
        return cost > 0 && cost <= mover_.MP && IsFree(tile);
    }

    // Whether the unit sees nobody in its place on the hex.
    bool IsFree(const Tile& tile) const {
        return !(mover_.kind == Mover::Kind::Aircraft ? tile.AirUnit : tile.GroundUnit) || !mover_.Sees(tile);
    }

    std::vector<TileGO*> Collect(int32_t end) {
        std::vector<TileGO*> path;
        for (int32_t index = end; index != start_; index = notes_[index].previous) {
            path.push_back(map_.links.tile(index).tileGO);
        }
        std::reverse(path.begin(), path.end());
        return path;
    }

    TileNotes<PathNote>& notes_;
    PriorityQueue<int32_t>& open_;
    const Mover mover_;
    const Map& map_;
    const Tile& target_;
    const int32_t start_;
    const bool waypointPath_;
    const float weight_;  // keeps all penalties together below one movement point
};

}  // namespace

void GetPathToTile(UnitGO& unitGO, Tile& target, bool waypointPath) {
    unitGO.currentPath.clear();
    static PathMemory memory;
    if (unitGO.tileGO) unitGO.currentPath = PathSearch(memory, unitGO, target, waypointPath).Run();
}
