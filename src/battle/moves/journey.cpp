#include "battle/moves/journey.h"

#include "base/priority_queue.h"
#include "battle/moves/mover.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile_notes.h"

namespace {

// Turns of a way round that one takes
constexpr int32_t kRoundStayingFriend = 30;
constexpr int32_t kRoundMarchingFriend = 2;
constexpr int32_t kToStandNearer = 3;  // to a full town

constexpr int32_t kNone = std::numeric_limits<int32_t>::max();

struct HexNote {
    int32_t distance = 0;  // to the target
    int32_t cost = kNone;  // of the best way so far
    int32_t penalty = 0;
    int32_t stretch = kNone;  // as on that way
    int32_t passed = kNone;   // the shortest stretch with which the search has gone on from here
    int16_t step = 0;
    uint8_t ownPenalty = 0;
    uint8_t wait = 0;  // the turns that it is worth not to wait until somebody has left it
    bool isKnown = false;
    bool isHindered = false;
    bool isMarching = false;  // whoever stands there
};

struct Stage {
    int32_t hex = 0;
    int32_t before = 0;  // the stage that leads here
    int32_t cost = 0;
    int32_t penalty = 0;
    int32_t stretch = 0;    // cost since the last hex where the unit can spend the night
    int32_t waited = 0;     // turns, until friends on the way have gone on
    bool isBarred = false;  // by a friend who stays, unless he leaves
};

struct Memory {
    TileNotes<HexNote> notes;
    std::vector<Stage> stages;
    PriorityQueue<int32_t> open;  // of stages
};

// Whoever is awake gets an order before long, though less likely the longer he has dug in. Nobody puts the
// garrisons of computer players to sleep.
int32_t TurnsUntilGone(const Unit& unit) {
    if (unit.IsOnJourney()) return kRoundMarchingFriend;
    const bool isComputers = unit.OwnerPlayer && unit.OwnerPlayer->IsComputer;
    const bool stays = unit.HasWaypoints() || unit.AsleepState == AsleepStates::SLEEP || unit.MaxMP == 0 ||
                       unit.CurrAutonomy <= 0 ||
                       (isComputers && unit.EntrenchmentLevel >= unit.GetMaxEntrenchmentLevel());
    return stays ? kRoundStayingFriend : kRoundMarchingFriend + unit.EntrenchmentLevel;
}

// What a way costs doesn't depend on where the unit stands today, nor on the movement that it has left: else
// it would change its mind on the way, and walk to and fro.
class JourneySearch {
  public:
    JourneySearch(Memory& memory, const UnitGO& unitGO, Tile& target)
        : notes_(memory.notes),
          stages_(memory.stages),
          open_(memory.open),
          mover_(*unitGO.unit, Mover::Search::Way,
                 {.isBoat = unitGO.unit->FilterType == UnitFilters::Boat, .hasRested = true}),
          map_(*GameData::Instance().map),
          target_(target),
          weight_(1.0f / float(2 * map_.SizeX * map_.SizeY + 1)) {
        notes_.begin(map_.links.size());
        open_.Clear();
        stages_.assign(1, {.hex = unitGO.tileGO->tile->index});
    }

    Journey Run() {
        const HexNote& goal = Look(target_.index);
        const bool isClosed = goal.step == Mover::kClosed, isEnemys = IsHeldByEnemy(target_);
        // There is nobody to fight, and no ground to take.
        const bool isBarren =
            mover_.kind == Mover::Kind::Land && IsFree(target_) && !mover_.passage.IsOpen(target_);
        if (isClosed && (!isEnemys || isBarren)) return {};
        isFriends_ = goal.wait > 0 && !goal.isMarching && mover_.IsAllied(HolderOf(target_)->OwnerPlayer);
        landsBeside_ =
            isFriends_ && mover_.kind == Mover::Kind::Embarked && target_.enumType != TileTypes::SEA;
        int32_t nearest = 0, awaited = 0;  // who marches on makes room there
        int32_t least = GetRemoteness(TileOf(0)), furthest = kNone;
        open_.Enqueue(0, 0);
        while (open_.Count() > 0) {
            const int32_t index = open_.Dequeue();
            const Stage stage = stages_[size_t(index)];
            HexNote& note = notes_[stage.hex];
            if (stage.stretch >= note.passed) continue;
            note.passed = stage.stretch;
            const Tile& tile = TileOf(index);
            if (&tile == &target_) {
                if (!isFriends_) return {Collect(index)};
                furthest = std::min(furthest, stage.cost + kToStandNearer * mover_.MP);
            }
            if (stage.cost + note.distance > furthest) break;
            if ((isEnemys || isFriends_) && index != 0 && !stage.isBarred && GetRemoteness(tile) < least) {
                if (CanRestOn(tile)) {
                    nearest = index;
                    least = GetRemoteness(tile);
                } else if (awaited == 0 && note.isMarching) {
                    awaited = index;
                }
            }
            if ((isClosed || isFriends_) && least <= 1) break;
            if (index != 0 && mover_.kind == Mover::Kind::Embarked && tile.enumType != TileTypes::SEA)
                continue;
            for (const int32_t to : map_.links.of(stage.hex)) Examine(index, to);
        }
        if (isFriends_ && least > 1 && furthest == kNone) return {};
        const int32_t end = nearest != 0 ? nearest : awaited;
        // Nobody gathers on the shore before what only ships reach.
        const bool isAshore = mover_.kind == Mover::Kind::Land || mover_.kind == Mover::Kind::Train;
        if (isEnemys && least > 1 && isAshore && LieSeasBetween(TileOf(end), target_)) return {};
        return {Collect(end), isFriends_ && !landsBeside_ && end == 0};
    }

  private:
    const Tile& TileOf(int32_t stage) const { return map_.links.tile(stages_[size_t(stage)].hex); }

    HexNote& Look(int32_t index) {
        HexNote& note = notes_[index];
        if (std::exchange(note.isKnown, true)) return note;
        const Tile& tile = map_.links.tile(index);
        note.distance = Utils::GetHeuristicDistance(target_, tile);
        const int32_t step = mover_.GetStep(tile, note.distance <= (landsBeside_ ? 1 : 0));
        note.step = int16_t(step > mover_.MP ? Mover::kClosed : step);  // no turn is long enough for it
        if (note.step == Mover::kClosed) return note;
        note.isHindered = mover_.IsHindered(tile, step);
        const Unit* const holder = HolderOf(tile);
        if (holder && !IsFree(tile)) {
            note.isMarching = holder->IsOnJourney();
            note.wait = uint8_t(TurnsUntilGone(*holder));
        }
        note.ownPenalty = uint8_t(mover_.GetPenalty(tile));
        return note;
    }

    void Examine(int32_t from, int32_t to) {
        HexNote& note = Look(to);
        if (note.step == Mover::kClosed) return;
        const Stage& before = stages_[size_t(from)];
        Stage stage{.hex = to,
                    .before = from,
                    .cost = before.cost + (note.isHindered ? mover_.MP : note.step),
                    .penalty = before.penalty + note.ownPenalty,
                    .stretch = before.stretch + note.step,
                    .waited = before.waited,
                    .isBarred = before.isBarred};
        if (stage.stretch > mover_.MP) {
            Wait(stage, notes_[before.hex].wait);
            stage.stretch = note.step;
        }
        if (note.isHindered) stage.stretch = mover_.MP;
        if (note.wait == 0) stage.stretch = 0;
        const bool isBetter = std::tie(stage.cost, stage.penalty) < std::tie(note.cost, note.penalty);
        if (!isBetter && stage.stretch >= note.stretch) return;
        if (isBetter) {
            note.cost = stage.cost;
            note.penalty = stage.penalty;
            note.stretch = stage.stretch;
        }
        open_.Enqueue(int32_t(stages_.size()),
                      weight_ * float(stage.penalty) + float(stage.cost + note.distance));
        stages_.push_back(stage);
    }

    void Wait(Stage& stage, int32_t turns) const {
        if (turns == kRoundStayingFriend) {
            stage.isBarred = true;
            stage.cost += turns * mover_.MP;
        } else if (turns > stage.waited) {  // all who go on do so in the same turns
            stage.cost += (turns - stage.waited) * mover_.MP;
            stage.waited = turns;
        }
    }

    const Unit* HolderOf(const Tile& tile) const {
        return (mover_.kind == Mover::Kind::Aircraft ? tile.AirUnit : tile.GroundUnit).get();
    }

    // Of those that the unit sees, nobody stands there.
    bool IsFree(const Tile& tile) const { return !HolderOf(tile) || !mover_.Sees(tile); }

    // His land, or where he is seen
    bool IsHeldByEnemy(const Tile& tile) const {
        const Unit* const holder = HolderOf(tile);
        return mover_.IsEnemy(tile.terrainOwner) ||
               (holder && mover_.Sees(tile) && mover_.IsEnemy(holder->OwnerPlayer));
    }

    // An army gathers before an enemy, but whoever rests beside a friend does so behind the front.
    bool CanRestOn(const Tile& tile) const {
        return IsFree(tile) && !(isFriends_ && std::ranges::any_of(tile.neighbours, [this](const Tile* next) {
                                     return IsHeldByEnemy(*next);
                                 }));
    }

    // Troops at sea aren't there before they have landed.
    int32_t GetRemoteness(const Tile& tile) const {
        return Utils::GetHeuristicDistance(target_, tile) +
               (landsBeside_ && tile.enumType == TileTypes::SEA ? 1 : 0);
    }

    // The hexes from the start, which is left out, to that stage.
    std::vector<TileGO*> Collect(int32_t stage) const {
        std::vector<TileGO*> path;
        for (; stage != 0; stage = stages_[size_t(stage)].before) path.push_back(TileOf(stage).tileGO);
        std::ranges::reverse(path);
        return path;
    }

    TileNotes<HexNote>& notes_;
    std::vector<Stage>& stages_;
    PriorityQueue<int32_t>& open_;
    const Mover mover_;
    const Map& map_;
    const Tile& target_;
    const float weight_;      // keeps all penalties together below one movement point
    bool isFriends_ = false;  // one stays on the target
    bool landsBeside_ = false;
};

}  // namespace

Journey FindJourney(const UnitGO& unitGO, Tile& target) {
    if (!unitGO.tileGO) return {};
    static Memory memory;
    return JourneySearch(memory, unitGO, target).Run();
}
