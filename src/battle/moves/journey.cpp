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
#include "core/world/hex_grid.h"
#include "core/world/map.h"

namespace {

using Stage = JourneyMap::Stage;
using Others = JourneyMap::Others;

constexpr int32_t kStart = 0, kNone = -1;  // stages
constexpr int32_t kNever = Journey::kNever;

// The best stage on a hex. The search goes on from a hex once more only if the unit gets there with less time
// since it could last rest.
struct Reached {
    int32_t stage = kNone;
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

bool IsLand(const Tile& tile) {
    return Passage::GroundOf(tile) != Passage::Ground::Sea;
}

// Whether a sea lies between the two, or a bay round which it is far: more than 20 hexes, and more than four
// times the distance.
bool IsAcrossSea(const Tile& one, const Tile& other) {
    const int32_t furthest = std::max(4 * Utils::GetHeuristicDistance(one, other), 20);
    return !IsLand(other) || !CountSteps(one, other, IsLand, furthest);
}

// For each kind of target a rule chooses between the way past all others, the direct one, which ends before
// whoever bars it, and one to a free place near the target. A way is the number of the stage at its end.
class JourneySearch {
  public:
    JourneySearch(Memory& memory, const Unit& unit, const Tile& start, const Tile& target,
                  std::vector<Coordinates>& met, JourneyMap::Order order)
        : map_(memory.map, unit, start, target, met, order),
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

    Journey RunAsIfAlone() { return EndAt(FindDirectWay()); }
    int32_t CountDays(int32_t time) const {
        return time == kNever ? kNever : (time + map_.pace().day() - 1) / map_.pace().day();
    }
    int32_t day() const { return map_.pace().day(); }
    bool isOnFoot() const { return Is(Mover::Kind::Land); }  // or on wheels
    // The port where the unit goes aboard to sail to the target, and the time until it is in that port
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

    // A target on which nobody stays
    Journey GoThere() {
        const int32_t way = FindWayPastOthers();
        return EndAt(way == kNone ? FindDirectWay() : way);
    }

    // Troops at sea sail round a front, or ships in a strait, but not for more than twice as long. Where
    // somebody holds the target, or it is far round others, they land near it if they can. Else they wait off
    // it in their boats, or go on if they have another waypoint.
    Journey GoAshore() {
        const bool isHeld = map_.isFriends() || map_.At(target_.index).holder == JourneyMap::Holder::Enemy;
        const int32_t way = isHeld || RestsAtSea() ? kNone : FindWayPastOthers();
        if (way != kNone && !TakesLonger(way, 1)) return EndAt(way);
        const bool isWorthIt = way != kNone && !TakesLonger(way, 2);
        if (isWorthIt && map_.isEnemys()) return EndAt(way);
        const int32_t direct = FindDirectWay();
        if (direct == kNone) return {};
        const int32_t landing = FindLanding(direct);
        if (landing > kStart || isWorthIt) return EndAt(landing > kStart ? landing : way);
        if (landing == kStart && !map_.isEnemys()) return {.end = Journey::End::Friends};
        if (map_.isFriends() && DistanceOf(kStart) == 1 && HasNextWaypoint())
            return {.end = Journey::End::FullTarget, .time = 0};
        const Journey journey = EndAt(direct);
        const int32_t off = journey.end == Journey::End::Enemy ? FindWayToSeaOff(direct) : kNone;
        return off > kStart && !TakesLonger(off, 2) ? EndAt(off) : journey;
    }

    // A target that a friend holds: the way ends at any room near him.
    Journey GoToFriend() {
        if (DistanceOf(kStart) <= 1) return {.end = Journey::End::FullTarget, .time = 0};
        const int32_t direct = FindDirectWay();
        if (direct == kNone) return {};
        const int32_t room = FindNearestRoom(direct);
        if (DistanceOf(room) > kCrowdAroundTown) return EndAt(direct);
        Journey journey = EndAt(room);
        if (room == kStart) journey.end = Journey::End::FullTarget;
        return journey;
    }

    // An enemy's land: the unit takes it if it is empty. Else an army gathers before the enemy.
    Journey GoToEnemy() {
        const bool isAshore = IsAshore(map_.mover().unit);
        const int32_t direct = FindDirectWay();
        if (direct == kNone && (map_.IsClosed() || !isAshore)) return {};
        const int32_t room = FindNearestRoom(direct);
        // Room near the target may lie across a sea from it. A unit that starts across that sea needs a ship.
        const bool isFar = direct != kNone && DistanceOf(room) > kCrowdAroundTown;
        const bool isOverseas =
            isAshore && !isFar && DistanceOf(room) > 1 && IsAcrossSea(TileOf(room), target_);
        if (isOverseas && (direct == kNone || IsAcrossSea(TileOf(kStart), target_))) return {};
        Journey journey = EndAt(isFar || isOverseas ? direct : room);
        journey.end = direct == kNone ? Journey::End::Nowhere : Journey::End::Enemy;
        return journey;
    }

    // What these rules ask

    bool Is(Mover::Kind kind) const { return map_.mover().kind == kind; }
    const Tile& TileOf(int32_t stage) const { return links_.tile(stages_[size_t(stage)].hex); }
    int32_t DistanceOf(int32_t stage) { return map_.At(stages_[size_t(stage)].hex).distance; }

    // Whether the unit goes to the side of a target that it can't enter: only if that is an enemy's. An army
    // doesn't if the ground there is closed to it and nobody stands on it.
    bool IsWorthSiege() {
        const bool isBarren = Is(Mover::Kind::Land) && !map_.mover().passage.IsOpen(target_) &&
                              map_.At(target_.index).holder == JourneyMap::Holder::Nobody;
        return map_.isEnemys() && !isLanding_ && !isBarren;
    }

    bool HasNextWaypoint() const {
        const Unit& unit = map_.mover().unit;
        return FindFirstWaypoint(unit) == &target_ && FindWaypoint(unit, 1);
    }

    // Whether troops stay in their boats beside the target: a town that they have attacked today, or that a
    // friend has taken lately. If they have waypoints behind it, they may land further away.
    bool RestsAtSea() {
        if (!isLanding_ || DistanceOf(kStart) != 1) return false;
        const Unit& troops = map_.mover().unit;
        if (map_.isEnemys()) return troops.HasAttacked;
        const bool isLatelyTaken = target_.IsVictoryPoint && target_.NumberOfTurnsSinceVPGotCaptured <= 3;
        const bool isHeld = map_.At(target_.index).holder != JourneyMap::Holder::Nobody;
        return isHeld && isLatelyTaken && !HasNextWaypoint();
    }

    int32_t FindWayPastOthers() {
        return Find(Others::Heeded, [this](int32_t stage) { return DistanceOf(stage) == 0; });
    }

    // As if nobody stood in the way. Closed ground is reached beside it, or where a ship's guns reach it.
    int32_t FindDirectWay() {
        const int32_t range = Is(Mover::Kind::Boat) ? std::max<int32_t>(map_.mover().unit.Range, 1) : 1;
        const int32_t reach = map_.IsClosed() || map_.passesPort() ? range : 0;
        return Find(Others::Ignored, [&](int32_t stage) { return DistanceOf(stage) <= reach; });
    }

    // So many times as long as the direct way with a day more, which the landing takes
    bool TakesLonger(int32_t way, int32_t times) {
        const int32_t time = stages_[size_t(way)].time;
        const auto isLong = [&](int32_t direct) { return time > times * (direct + map_.pace().day()); };
        return isLong(map_.GetLeastTime(stages_[kStart])) && isLong(stages_[size_t(FindDirectWay())].time);
    }

    // The free hex nearest to the target; the start when none is nearer. The unit makes no detour of more
    // than a day to stand nearer in a crowd of friends, or to get past an enemy who bars the way to his town.
    int32_t FindNearestRoom(int32_t direct) {
        const int32_t longest = direct == kNone ? kNever : stages_[size_t(direct)].time + map_.pace().day();
        const bool isTaken = map_.IsClosed() || map_.At(target_.index).holder != JourneyMap::Holder::Nobody;
        int32_t nearest = kStart, best = DistanceOf(kStart);
        Find(Others::Heeded, [&](int32_t stage) {
            if (DistanceOf(stage) < best && map_.HasRoom(stages_[size_t(stage)].hex)) {
                nearest = stage;
                best = DistanceOf(stage);
            }
            const bool isFarRound = map_.GetLeastTime(stages_[size_t(stage)]) > longest;
            return best <= isTaken || (isFarRound && (map_.isEnemys() || best <= kCrowdAroundTown));
        });
        return nearest;
    }

    // The room from which troops at sea have the shortest march to the target; the start when they lie in a
    // port that is no further. It is at most a day's sailing from where they would land if they were alone,
    // and they get there no later than at the target itself: whoever waits off the target leaves it only for
    // a landing on the same day, and doesn't sail to and fro while rooms fill and become free. Troops who
    // fight for a town land only at its side, from where they lie.
    int32_t FindLanding(int32_t direct) {
        const bool rests = RestsAtSea();
        const int32_t furthest = rests ? 1 : kCrowdAroundTown;  // hexes to march
        const int32_t latest = CountDays(stages_[size_t(direct)].time) * day();
        const Tile& sea = SeaOff(direct);
        const auto canMarch = [this](const Tile& tile) { return CanMarchOn(tile); };
        Find(Others::Heeded, [&](int32_t number) {
            const Stage& stage = stages_[size_t(number)];
            const bool isBeside = !stage.isAfloat && DistanceOf(number) <= 1 && map_.HasRoom(stage.hex);
            return (isBeside && canMarch(TileOf(number))) ||
                   map_.GetLeastTime(stage) > latest + furthest * map_.pace().perHex();
        });
        const int32_t port = Pace::IsSea(TileOf(kStart)) ? kNone : stages_[kStart].hex;
        int32_t landing = kNone, soonest = latest + 1, march = 0;
        SpreadFrom(target_, canMarch, [&](const std::vector<int32_t>& ring) {
            if (std::ranges::count(ring, port) > 0) landing = kStart;
            if (landing == kStart || march++ > furthest) return true;
            for (const int32_t hex : ring) {
                const Reached& there = reached_[hex];
                if (there.time >= soonest || !canMarch(links_.tile(hex)) || !map_.HasRoom(hex)) continue;
                if (rests && stages_[size_t(there.stage)].before != kStart) continue;
                if (!CountSteps(SeaOff(there.stage), sea, Pace::IsSea, map_.mover().MP)) continue;
                landing = there.stage;
                soonest = there.time;
            }
            return landing != kNone;
        });
        return landing;
    }

    // Past others, to the sea as near to the target as where the direct way leads ashore
    int32_t FindWayToSeaOff(int32_t direct) {
        const int32_t distance = map_.At(SeaOff(direct).index).distance;
        return Find(Others::Heeded, [&](int32_t stage) {
            return stages_[size_t(stage)].isAfloat && DistanceOf(stage) <= distance;
        });
    }

    // The last hex at sea on that way
    const Tile& SeaOff(int32_t way) const {
        while (!stages_[size_t(way)].isAfloat) way = stages_[size_t(way)].before;
        return TileOf(way);
    }

    // Whether troops who have landed can march there on their way to the target. Only to an enemy's they
    // fight their way.
    bool CanMarchOn(const Tile& tile) {
        if (!map_.pace().march().IsOpen(tile)) return false;
        const JourneyMap::Hex& hex = map_.At(tile.index);
        return map_.isEnemys() || (!hex.isEnemys && hex.holder != JourneyMap::Holder::Enemy);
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
                // Most neighbours have been reached sooner, and the unit can rest there.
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

    // Puts the stage on the list, unless a way as good has led to its hex, with no more time since the unit
    // could last rest.
    void Open(const Stage& stage) {
        Reached& reached = reached_[stage.hex];
        const bool isBetter = std::tie(stage.time, stage.penalty) < std::tie(reached.time, reached.penalty);
        if (!isBetter && stage.sinceRoom >= reached.sinceRoom) return;
        if (isBetter) {
            reached.stage = int32_t(stages_.size());
            reached.time = stage.time;
            reached.penalty = stage.penalty;
            reached.sinceRoom = stage.sinceRoom;
        }
        open_.Enqueue(int32_t(stages_.size()),
                      weight_ * float(stage.penalty) + float(map_.GetLeastTime(stage)));
        stages_.push_back(stage);
    }

    // The way to that stage, up to the first enemy. That of troops at sea ends on the beach, from where they
    // go on as others do.
    Journey EndAt(int32_t way) {
        if (way == kNone) return {};
        Journey journey{.end = Journey::End::Target, .time = stages_[size_t(way)].time};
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
        if (enemy != path.end()) journey.end = Journey::End::Enemy;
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

// Whether the plane would crash for lack of fuel, on its way there or back. Paratroopers and missiles don't
// come back, and a seaplane's ship may follow it. Planes crash only where a day's movement ends: one that has
// come to a place with fuel by then may run dry on its way.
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

// The voyage of a unit in the port, where it takes a day to go aboard
static Voyage FindVoyageFrom(const Tile& port, const Unit& unit, const Tile& target) {
    static Memory memory;
    std::vector<Coordinates> met;
    Unit aboard = unit;
    aboard.EmbarkDisembarkBoat();
    NotePort(aboard, port);
    JourneySearch search(memory, aboard, port, target, met, {});
    Journey journey = search.Run();
    if (journey.time == kNever) return {};
    return {.atSea = 1 + search.CountDays(journey.time), .path = std::move(journey.path)};
}

// How long the unit takes to the target by ship, with the way to the port
static int32_t FindTimeByShip(JourneySearch& march, const Unit& unit, const Tile& target) {
    const auto [port, toPort] = march.FindPort();
    const int32_t days = port ? FindVoyageFrom(*port, unit, target).atSea : kNever;
    return days == kNever ? kNever : toPort + days * march.day();
}

// A unit takes a ship instead of a march far round a sea, if that takes at most half the time. Once it has
// set out on the march, the ship has to take at most a quarter: else the unit would change its mind on the
// way, since a ship often gains more on what is left.
static Journey PreferShip(const Journey& march, JourneySearch& search, const Unit& unit, const Tile& target) {
    constexpr int32_t kLeastDays = 3;  // aboard, at sea and ashore
    const bool hasSetOut = unit.HasSetOut && FindFirstWaypoint(unit) == &target;
    const auto isSlow = [&](const Journey& way, int32_t daysByShip) {
        const bool isFar = way.time == kNever || way.isFarRound;
        return isFar && daysByShip <= search.CountDays(way.time) / (hasSetOut ? 4 : 2);
    };
    const bool canMarch = search.day() > 0;  // unlike a coastal battery
    if (!canMarch || !isSlow(march, kLeastDays)) return march;
    const int32_t byShip = FindTimeByShip(search, unit, target);
    const int32_t days = std::max(search.CountDays(byShip), kLeastDays);
    if (!isSlow(march, days)) return march;
    // For friends in its way a unit needs no ship: it goes round them, or waits if that takes twice as long.
    const Journey direct = search.RunAsIfAlone();
    const bool areFriends =
        march.time != kNever && direct.end != Journey::End::Enemy && !isSlow(direct, days);
    if (!areFriends) return {.end = Journey::End::Sea, .time = byShip};
    const bool isCrowded = march.time > 2 * direct.time;
    return isCrowded ? Journey{.end = Journey::End::Friends, .time = direct.time} : march;
}

bool IsFarRoundSea(const Tile& port, const Unit& unit, const Tile& place) {
    static Memory memory;
    std::vector<Coordinates> met;
    JourneySearch search(memory, unit, port, place, met, {});
    return PreferShip(search.RunAsIfAlone(), search, unit, place).end == Journey::End::Sea;
}

Voyage FindVoyage(const UnitGO& unitGO, const Tile& port, const Tile& place) {
    static Memory memory;
    std::vector<Coordinates> met;
    const Unit& unit = *unitGO.unit;
    JourneySearch march(memory, unit, *unitGO.tileGO->tile, port, met, {.sailsOn = true});
    const Journey toPort = march.Run();
    if (toPort.end != Journey::End::Target) return {};
    Voyage voyage = FindVoyageFrom(port, unit, place);
    voyage.toPort = march.CountDays(toPort.time);
    return voyage;
}

Journey FindJourneyFrom(const Tile& start, const Unit& unit, const Tile& target, bool isInHurry) {
    static Memory memory;
    const auto enemies = std::make_shared<std::vector<Coordinates>>();
    if (unit.EnemiesSeen) *enemies = *unit.EnemiesSeen;
    JourneyMap::Order order{.isInHurry = isInHurry, .sailsOn = SailsOnFrom(target, unit)};
    std::optional<JourneySearch> search;
    const auto run = [&] { return search.emplace(memory, unit, start, target, *enemies, order).Run(); };
    Journey journey = run();
    // A port of another sea is reached by land.
    const bool isOtherSeas = unit.IsOnBoat && journey.end == Journey::End::Nowhere;
    if (isOtherSeas && std::exchange(order.sailsOn, false)) journey = run();
    if (search->isOnFoot() && !isInHurry) journey = PreferShip(journey, *search, unit, target);
    const bool hasNoWay = journey.path.empty() && journey.end == Journey::End::Nowhere;
    if (hasNoWay && CanTakeShip(unit) && IsAcrossSea(start, target)) journey.end = Journey::End::Sea;
    journey.enemiesSeen = enemies;
    if (WouldFall(unit, journey.path)) {
        journey.end = Journey::End::FuelsEnd;
        journey.path.clear();
    }
    return journey;
}

Journey FindJourney(const UnitGO& unitGO, const Tile& target, bool isInHurry) {
    return unitGO.tileGO ? FindJourneyFrom(*unitGO.tileGO->tile, *unitGO.unit, target, isInHurry) : Journey();
}
