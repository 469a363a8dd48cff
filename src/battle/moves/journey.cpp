#include "battle/moves/journey.h"

#include "base/priority_queue.h"
#include "battle/moves/mover.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit_words.h"
#include "core/world/coordinates.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile_notes.h"

namespace {

constexpr int32_t kNone = std::numeric_limits<int32_t>::max();

struct HexNote {
    int32_t distance = 0;  // to the target
    int32_t cost = kNone;  // of the best way so far
    int32_t penalty = 0;
    int32_t stretch = kNone;  // as on that way
    int32_t passed = kNone;   // the shortest stretch with which the search has gone on from here
    int16_t step = 0;
    uint8_t ownPenalty = 0;
    bool isKnown = false;
    bool isHindered = false;
    bool isTaken = false;  // by a friend who stays
    bool isEnemys = false;
};

struct Stage {
    int32_t hex = 0;
    int32_t before = 0;  // the stage that leads here
    int32_t cost = 0;
    int32_t penalty = 0;
    int32_t stretch = 0;    // cost since the last hex with room for the night; once too long, it stays so
    bool isFought = false;  // it leads through enemies
};

struct Memory {
    TileNotes<HexNote> notes;
    TileMarks remembered, beaches;
    std::vector<Stage> stages;
    PriorityQueue<int32_t> open;  // of stages
};

// What a way costs doesn't depend on where the unit stands today, nor on the movement that it has left: else
// it would change its mind on the way, and walk to and fro.
class JourneySearch {
  public:
    JourneySearch(Memory& memory, const UnitGO& unitGO, Tile& target, std::vector<Coordinates>& enemies,
                  bool isInHurry)
        : notes_(memory.notes),
          stages_(memory.stages),
          open_(memory.open),
          remembered_(memory.remembered),
          beaches_(memory.beaches),
          enemies_(enemies),
          mover_(*unitGO.unit, Mover::Search::Way,
                 {.isBoat = unitGO.unit->FilterType == UnitFilters::Boat,
                  .hasRested = true,
                  .fightsItsWay = true,
                  .remembered = &memory.remembered}),
          map_(*GameData::Instance().map),
          target_(target),
          isInHurry_(isInHurry),
          weight_(1.0f / float(2 * map_.SizeX * map_.SizeY + 1)) {
        notes_.begin(map_.links.size());
        open_.Clear();
        stages_.assign(1, {.hex = unitGO.tileGO->tile->index});
        remembered_.begin(map_.links.size());
        std::erase_if(enemies_, [this](const Coordinates& place) {
            const Tile* const tile = map_.FindTile(place.posX, place.posY);
            return !tile || !IsForeign(HolderOf(*tile)) || !remembered_.mark(tile->index);
        });
    }

    Journey Run() {
        const Unit* const holder = SeenOn(target_);
        isFriends_ = holder && !holder->IsOnJourney() && mover_.IsAllied(holder->OwnerPlayer);
        isEnemys_ = IsHeldByEnemy(target_);
        isLanding_ = IsAtSea() && !IsSea(target_) && !IsEnemy(holder);
        isFreePort_ = isLanding_ && !isFriends_ &&
                      std::ranges::any_of(target_.neighbours, [](const Tile* near) { return IsSea(*near); });
        if (IsAtSea() && !IsSea(target_) && !FindBeaches()) return {};
        // There is nobody to fight, and no ground to take.
        const bool isBarren = mover_.kind == Mover::Kind::Land && !holder && !mover_.passage.IsOpen(target_);
        if (IsClosed() && (!isEnemys_ || isBarren)) return {};
        open_.Enqueue(0, 0);
        least_ = GetRemoteness(TileOf(0));
        if (!isFriends_ && !isEnemys_) return GoToFreeHex();
        if (isLanding_) return Land();
        return isFriends_ ? GoToFriend() : GoToEnemy();
    }

  private:
    // For each kind of target

    // On which nobody stays
    Journey GoToFreeHex() {
        while (TakeNextHex()) {
            if (IsThere() && !IsBarred()) return EndAt(here_);
        }
        return EndAt(barred_);
    }

    // Who stays there, so any room near him will do. Nobody goes far round to stand nearer in the crowd.
    Journey GoToFriend() {
        while (least_ > 1 && TakeNextHex()) {
            if ((isEnemys_ || least_ <= kCrowdAroundTown) && IsFarRound()) break;
            LookForRoom();
        }
        if (least_ > 1 && furthest_ == kNone) return {};
        if (IsKeptFarAway()) return EndAt(barred_);
        Journey journey = EndAt(nearest_);
        journey.isOver = nearest_ == 0;
        return journey;
    }

    // His empty land is taken. Else an army gathers before him, and goes far round nobody who bars its way.
    Journey GoToEnemy() {
        while (TakeNextHex()) {
            if (IsThere() && !IsBarred()) return EndAt(here_);
            if (IsFarRound()) break;
            LookForRoom();
            if (least_ <= 1 && IsClosed()) break;
        }
        if (IsKeptFarAway()) return EndAt(barred_);
        // Nobody gathers on the shore before what only ships reach.
        const bool isAshore = mover_.kind == Mover::Kind::Land || mover_.kind == Mover::Kind::Train;
        if (least_ > 1 && isAshore && LieSeasBetween(TileOf(nearest_), target_))
            return LieSeasBetween(TileOf(0), target_) ? Journey() : EndAt(barred_);
        return EndAt(nearest_);
    }

    // From the sea onto land that a friend or an enemy holds: there or, where it is full, near it
    Journey Land() {
        while (TakeNextHex() && !IsFarRound()) {
            if (IsThere() && !IsBarred() && !isFriends_) return EndAt(here_);
            LookForRoom();
            if (least_ <= 1 && isFriends_) return EndAt(nearest_);
        }
        return furthest_ == kNone ? Journey() : EndAt(nearest_);
    }

    // The search, the same for all

    // The most promising one first. False when all have been taken.
    bool TakeNextHex() {
        if (here_ != kNone) {
            for (const int32_t to : map_.links.of(stages_[size_t(here_)].hex)) Examine(here_, to);
        }
        while (open_.Count() > 0) {
            here_ = open_.Dequeue();
            const Stage& stage = stages_[size_t(here_)];
            int32_t& passed = notes_[stage.hex].passed;
            if (stage.stretch >= passed || (IsBarred() && barred_ != 0)) continue;
            passed = stage.stretch;
            if (!IsThere()) return true;
            if (IsBarred()) barred_ = here_;
            furthest_ = std::min(furthest_, stage.cost + mover_.MP);
            return true;
        }
        return false;
    }

    bool IsClosed() { return Look(target_.index).step == Mover::kClosed; }
    bool IsThere() const { return stages_[size_t(here_)].hex == target_.index; }
    // By enemies, or friends who stay
    bool IsBarred() const { return stages_[size_t(here_)].stretch > mover_.MP; }
    // It costs a day more than the target does.
    bool IsFarRound() const {
        const Stage& stage = stages_[size_t(here_)];
        return stage.cost + notes_[stage.hex].distance > furthest_;
    }
    // From far away what is nearer as the crow flies may be a long way off, and not on the way.
    bool IsKeptFarAway() const { return barred_ != 0 && least_ > kCrowdAroundTown; }

    void LookForRoom() {
        const Tile& tile = TileOf(here_);
        if (here_ == 0 || IsBarred() || GetRemoteness(tile) >= least_ || !CanRestOn(tile)) return;
        nearest_ = here_;
        least_ = GetRemoteness(tile);
    }

    const Tile& TileOf(int32_t stage) const { return map_.links.tile(stages_[size_t(stage)].hex); }
    bool IsAtSea() const { return mover_.kind == Mover::Kind::Embarked; }
    static bool IsSea(const Tile& tile) { return tile.enumType == TileTypes::SEA; }

    // Where troops at sea may go ashore: on the target and, unless enemies stand there, on all land from
    // which it isn't far. False when none of it lies at the sea.
    bool FindBeaches() {
        beaches_.begin(map_.links.size());
        beaches_.mark(target_.index);
        bool isAtCoast = false;
        std::vector<int32_t> ring{target_.index}, next;
        for (int32_t steps = 0; steps <= kCrowdAroundTown; ++steps, ring.swap(next)) {
            next.clear();
            for (const int32_t hex : ring) {
                for (const int32_t to : map_.links.of(hex)) {
                    const Tile& tile = map_.links.tile(to);
                    isAtCoast |= IsSea(tile);
                    const bool isNear =
                        steps < kCrowdAroundTown && !IsSea(tile) && mover_.passage.IsOpen(tile);
                    if (isNear && beaches_.mark(to)) next.push_back(to);
                }
            }
        }
        return isAtCoast;
    }

    void Remember(const Tile& tile) {
        if (IsForeign(SeenOn(tile)) && remembered_.mark(tile.index))
            enemies_.push_back({int16_t(tile.PosX), int16_t(tile.PosY)});
    }

    HexNote& Look(int32_t index) {
        HexNote& note = notes_[index];
        if (std::exchange(note.isKnown, true)) return note;
        const Tile& tile = map_.links.tile(index);
        note.distance = Utils::GetHeuristicDistance(target_, tile);
        const bool canLand = index == target_.index || (isLanding_ && beaches_.isMarked(index));
        const int32_t step = mover_.GetStep(tile, canLand);
        note.step = int16_t(step > mover_.MP ? Mover::kClosed : step);  // no turn is long enough for it
        if (mover_.IsBlocked(tile)) Remember(tile);
        if (note.step == Mover::kClosed) return note;
        note.isHindered = mover_.IsHindered(tile, step);
        const Unit* const holder = SeenOn(tile);
        note.isEnemys = IsEnemy(holder);
        note.isTaken = holder && !note.isEnemys && Stays(*holder);
        Remember(tile);
        if (note.isHindered) {
            for (const Tile* near : tile.neighbours) Remember(*near);
        }
        note.ownPenalty = uint8_t(mover_.GetPenalty(tile));
        return note;
    }

    // Who took a step in his last turn soon goes on.
    bool Stays(const Unit& unit) const {
        return isInHurry_ || (unit.NumberOfTimesTheUnitMoved == 0 && !unit.IsOnJourney());
    }

    void Examine(int32_t from, int32_t to) {
        HexNote& note = Look(to);
        if (note.step == Mover::kClosed) return;
        const Stage& before = stages_[size_t(from)];
        const bool crossesShore = IsAtSea() && IsSea(TileOf(from)) != IsSea(map_.links.tile(to));
        const bool lands = crossesShore && IsSea(TileOf(from));
        if (crossesShore && !lands && from != 0) return;  // only from port
        Stage stage{.hex = to,
                    .before = from,
                    .cost = before.cost + (note.isHindered ? mover_.MP : note.step),
                    .penalty = before.penalty + note.ownPenalty,
                    .stretch = std::min(before.stretch + note.step, mover_.MP + 1),
                    .isFought = before.isFought || note.isEnemys};
        if (stage.isFought || (lands && note.isTaken)) {
            stage.stretch = mover_.MP + 1;
        } else if (stage.stretch <= mover_.MP) {
            if (note.isHindered) stage.stretch = mover_.MP;
            if (!note.isTaken) stage.stretch = 0;
        }
        // Troops who land beside a free port lose a day and march slowly, on an enemy's land a hex a day.
        if (isFreePort_ && !IsSea(map_.links.tile(to)) && to != target_.index)
            stage.cost += lands || isEnemys_ ? mover_.MP : note.step;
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

    const Unit* HolderOf(const Tile& tile) const {
        return (mover_.kind == Mover::Kind::Aircraft ? tile.AirUnit : tile.GroundUnit).get();
    }

    const Unit* SeenOn(const Tile& tile) const {
        const Unit* const holder = HolderOf(tile);
        return holder && mover_.Sees(tile) ? holder : nullptr;
    }

    bool IsEnemy(const Unit* unit) const {
        return unit && !unit->IsMine && mover_.IsEnemy(unit->OwnerPlayer);
    }

    // Neutral ones bar the way, too.
    bool IsForeign(const Unit* unit) const {
        return unit && !unit->IsMine && !mover_.IsAllied(unit->OwnerPlayer);
    }

    // His land, or where he is seen
    bool IsHeldByEnemy(const Tile& tile) const {
        return mover_.IsEnemy(tile.terrainOwner) || IsEnemy(SeenOn(tile));
    }

    // Who marches makes room, but not close to the target, where he is about to rest. An army gathers before
    // an enemy, but whoever rests beside a friend keeps away from enemies. Their empty land is no danger.
    bool CanRestOn(const Tile& tile) const {
        const HexNote& note = notes_[tile.index];
        if (SeenOn(tile) && (note.isTaken || note.distance <= 2)) return false;
        const auto isDanger = [this](const Tile* next) {  // guns on the ground are one for planes, too
            return mover_.Sees(*next) && (IsEnemy(HolderOf(*next)) || IsEnemy(next->GroundUnit.get()));
        };
        return isEnemys_ || std::ranges::none_of(tile.neighbours, isDanger);
    }

    // Troops at sea aren't there before they have landed.
    int32_t GetRemoteness(const Tile& tile) const {
        return Utils::GetHeuristicDistance(target_, tile) +
               (isLanding_ && IsSea(tile) ? kCrowdAroundTown : 0);
    }

    Journey EndAt(int32_t stage) const {
        return {.path = Collect(stage), .isBeforeEnemy = HasEnemyAhead() || stages_[size_t(stage)].isFought};
    }

    // Also mountains or neutral land may keep an army from his land.
    bool HasEnemyAhead() const {
        const auto isReached = [this](const Tile* tile) { return notes_[tile->index].passed != kNone; };
        return isEnemys_ && (IsAtSea() || std::ranges::any_of(target_.neighbours, isReached));
    }

    // The hexes from the start, which is left out, to that stage or the first enemy before it.
    std::vector<TileGO*> Collect(int32_t stage) const {
        std::vector<TileGO*> path;
        while (stages_[size_t(stage)].isFought) stage = stages_[size_t(stage)].before;
        for (; stage != 0; stage = stages_[size_t(stage)].before) path.push_back(TileOf(stage).tileGO);
        std::ranges::reverse(path);
        // Once ashore it goes on as others do.
        const auto beach = std::ranges::find_if(path, [](const TileGO* hex) { return !IsSea(*hex->tile); });
        if (IsAtSea() && beach != path.end()) path.erase(std::next(beach), path.end());
        return path;
    }

    TileNotes<HexNote>& notes_;
    std::vector<Stage>& stages_;
    PriorityQueue<int32_t>& open_;
    // Whom the unit has met it reckons with also out of sight, as long as he stands there: else it would walk
    // to and fro.
    TileMarks& remembered_;
    TileMarks& beaches_;
    std::vector<Coordinates>& enemies_;
    const Mover mover_;
    const Map& map_;
    const Tile& target_;
    const bool isInHurry_;
    const float weight_;      // keeps all penalties together below one movement point
    bool isFriends_ = false;  // one stays on the target
    bool isEnemys_ = false;
    bool isLanding_ = false;  // from the sea, to go on by land
    bool isFreePort_ = false;
    int32_t here_ = kNone;  // the stage that was taken last
    int32_t barred_ = 0;    // the one on the target, where others bar the way to it
    int32_t furthest_ = kNone;
    int32_t nearest_ = 0;  // to the target, with room for the unit
    int32_t least_ = 0;    // how far that is from it
};

}  // namespace

Journey FindJourney(const UnitGO& unitGO, Tile& target, bool isInHurry) {
    if (!unitGO.tileGO) return {};
    static Memory memory;
    const auto& known = unitGO.unit->EnemiesSeen;
    const auto enemies = std::make_shared<std::vector<Coordinates>>();
    if (known) *enemies = *known;
    Journey journey = JourneySearch(memory, unitGO, target, *enemies, isInHurry).Run();
    journey.enemiesSeen = enemies;
    return journey;
}
