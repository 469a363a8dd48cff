#include "battle/moves/journey.h"

#include "base/priority_queue.h"
#include "battle/moves/journey_map.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/places_around.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/settings/rules.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

namespace {

using Stage = JourneyMap::Stage;
using Others = JourneyMap::Others;

constexpr int32_t kStart = 0, kNone = -1;  // stages
constexpr int32_t kNever = Journey::kNever;

// The best stage on a hex. The search goes on from there again only with less time since room than it has
// passed with.
struct Reached {
    int32_t time = kNever;
    int32_t penalty = 0;
    int32_t sinceRoom = kNever;
    int32_t passed = kNever;
};

struct Memory {
    JourneyMap::Memory map;
    TileNotes<Reached> reached;
    std::vector<Stage> stages;
    PriorityQueue<int32_t> open;
};

// For each kind of target a rule chooses between the way past all others, the direct one, which ends before
// whoever bars it, and one to a free place near the target. A way is the number of the stage at its end.
class JourneySearch {
  public:
    JourneySearch(Memory& memory, const Unit& unit, const Tile& start, const Tile& target,
                  std::vector<Coordinates>& met, bool isInHurry)
        : map_(memory.map, unit, start, target, met, isInHurry),
          reached_(memory.reached),
          stages_(memory.stages),
          open_(memory.open),
          links_(GameData::Instance().map->links),
          target_(target),
          isLanding_(map_.pace().isLanding()),
          weight_(1.0f / float(JourneyMap::kMostPenalty * int32_t(links_.size()) + 1)) {
        stages_.assign(1, {.hex = start.index, .isAfloat = Is(Mover::Kind::Embarked)});
    }

    Journey Run() {
        if (map_.IsClosed() && !IsWorthSiege()) return {};
        if (isLanding_) return GoAshore();
        if (map_.isFriends()) return GoToFriend();
        return map_.isEnemys() ? GoToEnemy() : GoThere();
    }

    // As if nobody stood in the way
    Journey RunPastOthers() { return EndAt(FindDirectWay()); }
    int32_t CountDays(int32_t time) const {
        return time == kNever ? kNever : (time + map_.pace().day() - 1) / map_.pace().day();
    }
    int32_t day() const { return map_.pace().day(); }
    bool isOnFoot() const { return Is(Mover::Kind::Land); }  // or on wheels
    // Where troops go aboard who are bound for the target, and when they are there
    std::pair<const Tile*, int32_t> FindPort() {
        const int32_t way = Find(Others::Ignored, [this](int32_t stage) {
            const Tile& tile = TileOf(stage);
            return tile.enumType == TileTypes::HARBOUR && map_.mover().IsAllied(tile.ownerPlayer);
        });
        if (way == kNone) return {};
        return {&TileOf(way), stages_[size_t(way)].time};
    }

  private:
    // For each kind of target

    // Nobody stays there.
    Journey GoThere() {
        const int32_t way = FindWayPastOthers();
        return EndAt(way == kNone ? FindDirectWay() : way);
    }

    // Troops at sea sail round a front, or ships in a strait, but not for more than twice as long. Where
    // others bar all ways to the target, they land near it if they can, and else wait in their boats. Who
    // rests in these beside the target doesn't leave for a long way by land.
    Journey GoAshore() {
        const int32_t way = FindWayPastOthers();
        if (way != kNone && !RestsAtSea() && !TakesTwiceAsLong(way)) return EndAt(way);
        const int32_t direct = FindDirectWay();
        if (direct == kNone) return {};
        const int32_t room = FindNearestRoom(direct);
        const bool isNear = room != kStart && DistanceOf(room) <= kCrowdAroundTown;
        return EndAt(isNear && !LieSeasBetween(TileOf(room), target_) ? room : direct);
    }

    // Any room near him will do.
    Journey GoToFriend() {
        if (DistanceOf(kStart) <= 1) return {.time = 0, .isOver = true};
        const int32_t direct = FindDirectWay();
        if (direct == kNone) return {};
        const int32_t room = FindNearestRoom(direct);
        if (DistanceOf(room) > kCrowdAroundTown) return EndAt(direct);
        Journey journey = EndAt(room);
        journey.isOver = room == kStart;
        return journey;
    }

    // His empty land is taken. Else an army gathers before him.
    Journey GoToEnemy() {
        const bool isAshore = IsAshore(map_.mover().unit);
        const int32_t direct = FindDirectWay();
        if (direct == kNone && (map_.IsClosed() || !isAshore)) return {};
        const int32_t room = FindNearestRoom(direct);
        // What is near as the crow flies may be far away by land. Whoever starts there has to go to sea.
        const bool isFar = direct != kNone && DistanceOf(room) > kCrowdAroundTown;
        const bool isOverseas =
            isAshore && !isFar && DistanceOf(room) > 1 && LieSeasBetween(TileOf(room), target_);
        if (isOverseas && (direct == kNone || LieSeasBetween(TileOf(kStart), target_))) return {};
        Journey journey = EndAt(isFar || isOverseas ? direct : room);
        journey.isBeforeEnemy = direct != kNone;
        return journey;
    }

    // What they ask

    bool Is(Mover::Kind kind) const { return map_.mover().kind == kind; }
    const Tile& TileOf(int32_t stage) const { return links_.tile(stages_[size_t(stage)].hex); }
    int32_t DistanceOf(int32_t stage) { return map_.At(stages_[size_t(stage)].hex).distance; }

    // Closed ground, for an enemy on it. Where nobody is to be fought, an army also has no ground to take.
    bool IsWorthSiege() {
        const bool isBarren = Is(Mover::Kind::Land) && !map_.mover().passage.IsOpen(target_) &&
                              map_.At(target_.index).holder == JourneyMap::Holder::Nobody;
        return map_.isEnemys() && !isLanding_ && !isBarren;
    }

    // Beside a town that they have attacked today, or that a friend has taken lately. Whoever only passes him
    // there may land further away.
    bool RestsAtSea() {
        const Unit& troops = map_.mover().unit;
        const bool isLatelyTaken = target_.IsVictoryPoint && target_.NumberOfTurnsSinceVPGotCaptured <= 3;
        const bool isFoughtFor = map_.isFriends() ? isLatelyTaken && !FindWaypoint(troops, 1)
                                                  : map_.isEnemys() && troops.HasAttacked;
        return isLanding_ && isFoughtFor && DistanceOf(kStart) == 1;
    }

    int32_t FindWayPastOthers() {
        return Find(Others::Heeded, [this](int32_t stage) { return DistanceOf(stage) == 0; });
    }

    // As if nobody stood in the way. Closed ground is reached beside it, or where a ship's guns reach it.
    int32_t FindDirectWay() {
        const int32_t range = Is(Mover::Kind::Boat) ? std::max<int32_t>(map_.mover().unit.Range, 1) : 1;
        const int32_t reach = map_.IsClosed() ? range : 0;
        return Find(Others::Ignored, [&](int32_t stage) { return DistanceOf(stage) <= reach; });
    }

    // And two days more, since landing takes one.
    bool TakesTwiceAsLong(int32_t way) {
        const int32_t time = stages_[size_t(way)].time;
        const auto isLong = [&](int32_t direct) { return time > 2 * (direct + map_.pace().day()); };
        return isLong(map_.GetLeastTime(stages_[kStart])) && isLong(stages_[size_t(FindDirectWay())].time);
    }

    // Of two places to rest the one with less is better: the distance, and at equal ones ashore.
    std::pair<int32_t, bool> RankOf(int32_t stage) {
        const bool isAtSea = isLanding_ && stages_[size_t(stage)].isAfloat;
        return {isAtSea && !(stage == kStart && RestsAtSea()) ? kNever : DistanceOf(stage), isAtSea};
    }

    // The start when there is none better. Nobody goes more than a day round to stand nearer in the crowd, or
    // past an enemy who bars the way to his town. A landing takes one more, unless it ends a rest at sea.
    int32_t FindNearestRoom(int32_t direct) {
        const int32_t days = isLanding_ && !RestsAtSea() ? 2 : 1;
        const int32_t longest =
            direct == kNone ? kNever : stages_[size_t(direct)].time + days * map_.pace().day();
        const bool isTaken = map_.IsClosed() || map_.At(target_.index).holder != JourneyMap::Holder::Nobody;
        const std::pair<int32_t, bool> ideal(isTaken, false);
        int32_t nearest = kStart;
        auto best = RankOf(kStart);
        Find(Others::Heeded, [&](int32_t number) {
            const Stage& stage = stages_[size_t(number)];
            if (const auto rank = RankOf(number); rank < best && map_.HasRoom(stage.hex)) {
                nearest = number;
                best = rank;
            }
            const bool isFarRound = map_.GetLeastTime(stage) > longest;
            return best <= ideal ||
                   (isFarRound && (isLanding_ || map_.isEnemys() || best.first <= kCrowdAroundTown));
        });
        return nearest;
    }

    // The search, the same for all

    // Takes the most promising stages first, until one is enough.
    template <std::predicate<int32_t> Test>
    int32_t Find(Others others, const Test& isEnough) {
        reached_.begin(links_.size());
        open_.Clear();
        open_.Enqueue(kStart, 0);
        while (open_.Count() > 0) {
            const int32_t here = open_.Dequeue();
            const Stage stage = stages_[size_t(here)];
            int32_t& passed = reached_[stage.hex].passed;
            if (stage.sinceRoom >= passed) continue;
            passed = stage.sinceRoom;
            if (isEnough(here)) return here;
            for (const int32_t to : links_.of(stage.hex)) {
                // Most have been reached sooner, with room there.
                const Reached& there = reached_[to];
                if (there.sinceRoom == 0 && there.time < stage.time + map_.pace().perHex()) continue;
                std::optional<Stage> next = map_.GoOn(stage, to, others);
                if (!next) continue;
                next->before = here;
                Open(*next);
            }
        }
        return kNone;
    }

    // Unless a way that is as good has led there, with as much room on it.
    void Open(const Stage& stage) {
        Reached& reached = reached_[stage.hex];
        const bool isBetter = std::tie(stage.time, stage.penalty) < std::tie(reached.time, reached.penalty);
        if (!isBetter && stage.sinceRoom >= reached.sinceRoom) return;
        if (isBetter) {
            reached.time = stage.time;
            reached.penalty = stage.penalty;
            reached.sinceRoom = stage.sinceRoom;
        }
        open_.Enqueue(int32_t(stages_.size()),
                      weight_ * float(stage.penalty) + float(map_.GetLeastTime(stage)));
        stages_.push_back(stage);
    }

    // Up to the first enemy. Troops at sea come to the beach, from where they go on as others do.
    Journey EndAt(int32_t way) {
        if (way == kNone) return {};
        Journey journey{.time = stages_[size_t(way)].time};
        std::vector<TileGO*>& path = journey.path;
        for (; way > kStart; way = stages_[size_t(way)].before) path.push_back(TileOf(way).tileGO);
        std::ranges::reverse(path);
        const bool isLong = int32_t(path.size()) * 4 > DistanceOf(kStart) * 7;
        const auto beach = std::ranges::find_if(
            path, [this](const TileGO* hex) { return !map_.At(hex->tile->index).isSea; });
        if (Is(Mover::Kind::Embarked) && beach != path.end()) path.erase(std::next(beach), path.end());
        const auto enemy = std::ranges::find_if(path, [this](const TileGO* hex) {
            return map_.At(hex->tile->index).holder == JourneyMap::Holder::Enemy;
        });
        journey.isBeforeEnemy = enemy != path.end();
        path.erase(enemy, path.end());
        journey.isFarRound = isLong && !path.empty();
        return journey;
    }

    JourneyMap map_;
    TileNotes<Reached>& reached_;
    std::vector<Stage>& stages_;
    PriorityQueue<int32_t>& open_;
    const HexLinks& links_;
    const Tile& target_;
    const bool isLanding_;
    const float weight_;  // keeps all penalties together below one part of a day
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

// With the way to the port, and a day to go aboard
static int32_t FindTimeByShip(JourneySearch& march, const Unit& unit, const Tile& target) {
    const auto [port, toPort] = march.FindPort();
    if (!port) return kNever;
    static Memory memory;  // of its own: the march is still asked about
    std::vector<Coordinates> met;
    Unit aboard = unit;
    aboard.EmbarkDisembarkBoat();
    JourneySearch voyage(memory, aboard, *port, target, met, false);
    const int32_t days = voyage.CountDays(voyage.Run().time);
    return days == kNever ? kNever : toPort + (1 + days) * march.day();
}

// Instead of a march far round a sea, if a ship takes at most half the time. Nearer to the target it gains
// more on what is left: all the same, whoever has set out goes on.
static Journey PreferShip(const Journey& march, JourneySearch& search, const Unit& unit, const Tile& target) {
    constexpr int32_t kLeastDays = 3;  // aboard, at sea and ashore
    const bool hasSetOut = unit.HasSetOut && FindFirstWaypoint(unit) == &target;
    const auto isSlow = [&](const Journey& way, int32_t daysByShip) {
        const bool isFar = way.time == kNever || way.isFarRound;
        return isFar && daysByShip <= search.CountDays(way.time) / (hasSetOut ? 4 : 2);
    };
    if (!isSlow(march, kLeastDays)) return march;
    const int32_t byShip = FindTimeByShip(search, unit, target);
    const int32_t days = std::max(search.CountDays(byShip), kLeastDays);
    if (!isSlow(march, days)) return march;
    // Past friends nobody needs a ship: he goes round them, or waits where that takes twice as long.
    const Journey direct = search.RunPastOthers();
    const bool areFriends = march.time != kNever && !direct.isBeforeEnemy && !isSlow(direct, days);
    if (!areFriends) return {.time = byShip, .needsShip = true};
    return march.time <= 2 * direct.time ? march : Journey{.time = direct.time, .isCrowded = true};
}

Journey FindJourneyFrom(const Tile& start, const Unit& unit, const Tile& target, bool isInHurry) {
    static Memory memory;
    const auto enemies = std::make_shared<std::vector<Coordinates>>();
    if (unit.EnemiesSeen) *enemies = *unit.EnemiesSeen;
    JourneySearch search(memory, unit, start, target, *enemies, isInHurry);
    Journey journey = search.Run();
    if (search.isOnFoot() && !isInHurry) journey = PreferShip(journey, search, unit, target);
    journey.enemiesSeen = enemies;
    journey.lacksFuel = WouldFall(unit, journey.path);
    if (journey.lacksFuel) journey.path.clear();
    return journey;
}

Journey FindJourney(const UnitGO& unitGO, const Tile& target, bool isInHurry) {
    return unitGO.tileGO ? FindJourneyFrom(*unitGO.tileGO->tile, *unitGO.unit, target, isInHurry) : Journey();
}
