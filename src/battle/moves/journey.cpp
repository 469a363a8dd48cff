#include "battle/moves/journey.h"

#include "base/priority_queue.h"
#include "battle/moves/encounters.h"
#include "battle/moves/mover.h"
#include "battle/moves/pace.h"
#include "battle/places_around.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/settings/rules.h"
#include "core/units/unit_words.h"
#include "core/world/coordinates.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile_notes.h"

namespace {

constexpr int32_t kNone = std::numeric_limits<int32_t>::max();
constexpr int32_t kLastResort = 1'000'000;  // makes a way longer than any without it, however far round

struct HexNote {
    int32_t distance = 0;  // to the target
    int32_t cost = kNone;  // of the best way so far
    int32_t penalty = 0;
    int32_t stretch = kNone;  // as on that way
    int32_t passed = kNone;   // the shortest stretch with which the search has gone on from here
    Pace::Step step;
    uint8_t ownPenalty = 0;
    bool isKnown = false;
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
    TileMarks remembered;
    std::vector<Stage> stages;
    PriorityQueue<int32_t> open;  // of stages
};

// What a way costs doesn't depend on where the unit stands today, nor on the movement that it has left: else
// it would change its mind on the way, and walk to and fro. Only among ways that cost the same does it count
// where this day ends.
class JourneySearch {
  public:
    JourneySearch(Memory& memory, const UnitGO& unitGO, Tile& target, std::vector<Coordinates>& enemies,
                  bool isInHurry)
        : notes_(memory.notes),
          stages_(memory.stages),
          open_(memory.open),
          marks_(memory.remembered),
          mover_(*unitGO.unit, Mover::Search::Way,
                 {.isBoat = unitGO.unit->FilterType == UnitFilters::Boat,
                  .hasRested = true,
                  .fightsItsWay = true,
                  .remembered = &marks_}),
          known_(mover_, marks_, enemies),
          pace_(mover_),
          map_(*GameData::Instance().map),
          target_(target),
          isInHurry_(isInHurry),
          weight_(1.0f / float(2 * map_.SizeX * map_.SizeY + 1)) {
        notes_.begin(map_.links.size());
        open_.Clear();
        stages_.assign(1, {.hex = unitGO.tileGO->tile->index});
    }

    Journey Run() {
        const Unit* const holder = known_.SeenOn(target_);
        isFriends_ = holder && !holder->IsOnJourney() && mover_.IsAllied(holder->OwnerPlayer);
        isEnemys_ = known_.IsHeldByEnemy(target_);
        if (IsAtSea() && target_.enumType != TileTypes::SEA) pace_.PlanToLand(marks_);
        // There is nobody to fight, and no ground to take.
        const bool isBarren = mover_.kind == Mover::Kind::Land && !holder && !mover_.passage.IsOpen(target_);
        if (IsClosed() && (!isEnemys_ || isBarren)) return {};
        open_.Enqueue(0, 0);
        isAmongEnemies_ = !pace_.isLanding() && known_.IsBesideEnemy(TileOf(0));
        least_ = GetRemoteness(TileOf(0));
        if (pace_.isLanding() || (!isFriends_ && !isEnemys_)) return GoThere();
        return isFriends_ ? GoToFriend() : GoToEnemy();
    }

  private:
    // For each kind of target

    // Nobody stays there. For troops at sea it doesn't matter: how near they get they find out ashore.
    Journey GoThere() {
        while (TakeNextHex() && !(pace_.isLanding() && IsFarRound())) {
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
        // Nor do ships before what lies at another sea, unless their guns reach it from here.
        if (mover_.kind == Mover::Kind::Boat && least_ > std::max<int32_t>(mover_.unit.Range, 1) &&
            !IsAtThisSea())
            return {};
        return EndAt(nearest_);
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
            // Troops at sea lose a day as they land, and may have to sail round a front on their way to
            // friends.
            const int32_t way = pace_.isLanding() && !isEnemys_ ? 2 * stage.cost : stage.cost;
            furthest_ = std::min(furthest_, way + pace_.day() * (pace_.isLanding() ? 2 : 1));
            return true;
        }
        return false;
    }

    bool IsClosed() {
        return Look(target_.index).step.cost == Mover::kClosed &&
               (!pace_.isLanding() || pace_.GetLandingStep(target_) == Mover::kClosed);
    }
    bool IsThere() const { return stages_[size_t(here_)].hex == target_.index; }
    // By enemies, or friends who stay
    bool IsBarred() const { return stages_[size_t(here_)].stretch > pace_.day(); }
    // It takes at least a day more than the direct way.
    bool IsFarRound() const {
        const Stage& stage = stages_[size_t(here_)];
        return stage.cost + notes_[stage.hex].distance * pace_.perHex() > furthest_;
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
    // Ships come to the target's side: it lies neither inland nor at a lake, nor behind straits that are
    // closed.
    bool IsAtThisSea() const {
        static TileMarks marks;
        marks.begin(map_.links.size());
        std::vector<int32_t> reached{target_.index};
        for (size_t next = 0; next < reached.size(); ++next) {
            for (const int32_t to : map_.links.of(reached[next])) {
                if (to == stages_[0].hex) return true;
                const Tile& tile = map_.links.tile(to);
                if (mover_.GetStep(tile, false) != Mover::kClosed && marks.mark(to)) reached.push_back(to);
            }
        }
        return false;
    }

    HexNote& Look(int32_t index) {
        HexNote& note = notes_[index];
        if (std::exchange(note.isKnown, true)) return note;
        const Tile& tile = map_.links.tile(index);
        note.distance = Utils::GetHeuristicDistance(target_, tile);
        note.step = pace_.GetStep(tile, index == target_.index);
        const bool mayLand = pace_.isLanding() && !Pace::IsSea(tile);  // also where troops can't march
        const bool isClosed = note.step.cost == Mover::kClosed && !mayLand;
        if (!isClosed || mover_.IsBlocked(tile)) known_.Remember(tile);
        if (isClosed) return note;
        const Unit* const holder = known_.SeenOn(tile);
        note.isEnemys = known_.IsEnemy(holder);
        note.isTaken = holder && !note.isEnemys && Stays(*holder);
        if (note.step.isHindered) {
            for (const Tile* near : tile.neighbours) known_.Remember(*near);
        }
        note.ownPenalty = uint8_t(mover_.GetPenalty(tile));
        return note;
    }

    // Who took a step in his last turn soon goes on.
    bool Stays(const Unit& unit) const {
        return isInHurry_ || (unit.NumberOfTimesTheUnitMoved == 0 && !unit.IsOnJourney());
    }

    // The hex as the next one after that stage
    void Examine(int32_t from, int32_t to) {
        const HexNote& note = Look(to);
        const Tile& tile = map_.links.tile(to);
        const bool isSea = Pace::IsSea(tile), isTarget = &tile == &target_;
        const bool isAfloat = IsAtSea() && (from == 0 || Pace::IsSea(TileOf(from)));
        const bool lands = isAfloat && !isSea, marches = IsAtSea() && !isAfloat;
        if (marches && isSea) return;  // ships wait only in port
        Pace::Step step = note.step;
        if (lands && pace_.isLanding()) step.cost = pace_.GetLandingStep(tile);
        if (step.cost == Mover::kClosed) return;
        const Stage& before = stages_[size_t(from)];
        Stage stage{.hex = to,
                    .before = from,
                    .cost = pace_.GetEnd(before.cost, step, lands && !isTarget),
                    .penalty = before.penalty + note.ownPenalty,
                    .stretch = GetStretch(before.stretch, step, note.isTaken),
                    .isFought = before.isFought || (note.isEnemys && !(marches && isTarget))};
        if (stage.isFought || (lands && note.isTaken)) stage.stretch = pace_.day() + 1;
        if (IsLastResort(tile, lands) && stage.cost < kLastResort) stage.cost += kLastResort;
        // The sea is wide: there is room beside whoever lies where the day will end.
        if (stage.cost == pace_.today() && isSea && known_.SeenOn(tile)) stage.penalty += map_.SizeX;
        Open(stage);
    }

    int32_t GetStretch(int32_t before, Pace::Step step, bool isTaken) const {
        const int32_t day = pace_.day();
        if (before + step.cost > day) return day + 1;
        if (!isTaken) return 0;
        return step.isHindered ? day : before + step.cost;
    }

    // Unless a way that is as good has led there, with as much room on it.
    void Open(const Stage& stage) {
        HexNote& note = notes_[stage.hex];
        const bool isBetter = std::tie(stage.cost, stage.penalty) < std::tie(note.cost, note.penalty);
        if (!isBetter && stage.stretch >= note.stretch) return;
        if (isBetter) {
            note.cost = stage.cost;
            note.penalty = stage.penalty;
            note.stretch = stage.stretch;
        }
        open_.Enqueue(int32_t(stages_.size()),
                      weight_ * float(stage.penalty) + float(stage.cost + note.distance * pace_.perHex()));
        stages_.push_back(stage);
    }

    // Troops at sea go round enemies however far that is. They land on the way where there is room for them,
    // and among enemies only to take their land.
    bool IsLastResort(const Tile& tile, bool lands) const {
        if (!IsAtSea() || &tile == &target_) return false;
        if (Pace::IsSea(tile)) return notes_[tile.index].isEnemys;
        return lands && (!CanRestOn(tile) || (!isEnemys_ && mover_.IsEnemy(tile.terrainOwner)));
    }

    // Who marches makes room, but not close to the target, where he is about to rest. An army gathers before
    // an enemy, but whoever rests beside a friend keeps away from enemies, if he isn't among them already.
    bool CanRestOn(const Tile& tile) const {
        const HexNote& note = notes_[tile.index];
        if (known_.SeenOn(tile) && (note.isTaken || note.distance <= 2)) return false;
        return isEnemys_ || isAmongEnemies_ || !known_.IsBesideEnemy(tile);
    }

    int32_t GetRemoteness(const Tile& tile) const { return Utils::GetHeuristicDistance(target_, tile); }

    Journey EndAt(int32_t stage) const {
        return {.path = Collect(stage), .isBeforeEnemy = HasEnemyAhead() || stages_[size_t(stage)].isFought};
    }

    // Also mountains or neutral land may keep an army from his land.
    bool HasEnemyAhead() const {
        const auto isReached = [this](const Tile* tile) { return notes_[tile->index].passed != kNone; };
        return isEnemys_ && !pace_.isLanding() &&
               (IsAtSea() || std::ranges::any_of(target_.neighbours, isReached));
    }

    // The hexes from the start, which is left out, to that stage or the first enemy before it.
    std::vector<TileGO*> Collect(int32_t stage) const {
        std::vector<TileGO*> path;
        while (stages_[size_t(stage)].isFought) stage = stages_[size_t(stage)].before;
        for (; stage != 0; stage = stages_[size_t(stage)].before) path.push_back(TileOf(stage).tileGO);
        std::ranges::reverse(path);
        // Once ashore it goes on as others do.
        const auto beach =
            std::ranges::find_if(path, [](const TileGO* hex) { return !Pace::IsSea(*hex->tile); });
        if (IsAtSea() && beach != path.end()) path.erase(std::next(beach), path.end());
        return path;
    }

    TileNotes<HexNote>& notes_;
    std::vector<Stage>& stages_;
    PriorityQueue<int32_t>& open_;
    TileMarks& marks_;  // where others have been met
    const Mover mover_;
    Encounters known_;
    Pace pace_;
    const Map& map_;
    const Tile& target_;
    const bool isInHurry_;
    const float weight_;      // keeps all penalties together below one part of a day
    bool isFriends_ = false;  // one stays on the target
    bool isEnemys_ = false;
    bool isAmongEnemies_ = false;  // where it starts
    int32_t here_ = kNone;         // the stage that was taken last
    int32_t barred_ = 0;           // the one on the target, where others bar the way to it
    int32_t furthest_ = kNone;
    int32_t nearest_ = 0;  // to the target, with room for the unit
    int32_t least_ = 0;    // how far that is from it
};

}  // namespace

// Paratroopers and missiles don't come back, and a seaplane's ship may follow it. Planes fall only where a
// day's movement ends: whoever comes home before that may run dry.
static bool WouldFall(const Unit& unit, const std::vector<TileGO*>& path) {
    const Rules& rules = Rules::now();
    const bool canFall = unit.Type == UnitTypes::Plane && rules.realisticPlanes && !rules.infiniteAmmoAndFuel;
    if (!canFall || path.empty()) return false;
    const auto way = int64_t(path.size());
    const int64_t toFuel = GetWayToFuel(*path.back()->tile, FindRefuellingPoints(unit));
    if (toFuel <= 1 && way < unit.MaxMP) return false;
    const bool returns = !unit.IsDropable && !unit.IsMissile && !unit.IsCatapultPlane;
    return unit.CurrAutonomy < way + (returns ? toFuel : 1);
}

Journey FindJourney(const UnitGO& unitGO, Tile& target, bool isInHurry) {
    if (!unitGO.tileGO) return {};
    static Memory memory;
    const auto& known = unitGO.unit->EnemiesSeen;
    const auto enemies = std::make_shared<std::vector<Coordinates>>();
    if (known) *enemies = *known;
    Journey journey = JourneySearch(memory, unitGO, target, *enemies, isInHurry).Run();
    journey.enemiesSeen = enemies;
    journey.lacksFuel = WouldFall(*unitGO.unit, journey.path);
    if (journey.lacksFuel) journey.path.clear();
    return journey;
}
