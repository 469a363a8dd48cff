#include "ai/orders/way_to_goal.h"

#include "ai/situation.h"
#include "ai/surroundings.h"
#include "base/priority_queue.h"
#include "battle/moves/mover.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile_notes.h"
#include "units/unit_words.h"

namespace {

constexpr int32_t kClosed = -1;
constexpr size_t kLongestVoyage = 100;
constexpr size_t kLongestDetour = 3;
constexpr int kHexesBeforeDoubt = 200;  // near goals are mostly found before

// What all searches ask of the unit.
struct Traveller {
    Traveller(const Situation& situation, const UnitGO& unitGO)
        : unit(*unitGO.unit),
          isPlane(unit.Type == UnitTypes::Plane),
          isAfloat(unit.Type == UnitTypes::Boat),
          isShip(unit.FilterType == UnitFilters::Boat),
          isRailBound(unit.IsArmouredTrain || unit.IsTrain),
          isFastOnRoads(unit.Type == UnitTypes::Tank || unit.IsMechanized),
          isArmoured(isFastOnRoads || unit.IsMotorized),
          canMoveOnRivers(unit.CanMoveOnRivers()),
          onFoot(unit, Passage::For::Plan),
          ashore(unit, Passage::For::Stand),
          canLand(situation.canPerformLandings),
          canGoBySea(isAfloat || (!isPlane && canLand)) {}

    const Unit& unit;
    const bool isPlane;
    const bool isAfloat;  // a ship, or carried by one
    const bool isShip;
    const bool isRailBound;
    const bool isFastOnRoads;
    const bool isArmoured;
    const bool canMoveOnRivers;
    const Passage onFoot;
    const Passage ashore;  // from a ship
    const bool canLand;
    const bool canGoBySea;
};

bool IsOpenSea(const Tile& tile) {
    return tile.enumType == TileTypes::SEA && !tile.isFrozen;
}
bool IsOpenRiver(const Tile& tile) {
    return tile.enumType == TileTypes::RIVER && !tile.isFrozen;
}
bool HasAlliedPontoon(const Tile& tile) {
    return Passage::IsGap(tile) && tile.GroundUnit && tile.GroundUnit->IsPontoonBridge &&
           IsFriend(tile.GroundUnit.get());
}

// Where one step costs more than a whole turn's march nobody ever gets in.
bool IsTooRough(const Unit& unit, const Tile& tile) {
    return !Passage::IsGap(tile) && GetTerrainCost(unit, tile) > unit.MaxMP;  // gaps have costs of their own
}

// Whether lands and waters join at all

bool AreInOneArea(const Traveller& traveller, const Tile& from, const Tile& goal) {
    if (traveller.isPlane) return true;
    if (!traveller.isShip) {
        return traveller.canLand || (traveller.isAfloat && IsOwnLand(goal)) || from.isFrozen ||
               goal.isFrozen || from.landAreaIndex == goal.landAreaIndex;
    }
    if (from.isFrozen || goal.isFrozen) return false;
    const bool byRiver = traveller.unit.IsPatrolBoat && from.riverAreaIndex == goal.riverAreaIndex;
    return byRiver || from.seaAreaIndex == goal.seaAreaIndex;
}

bool CanPutToSea(const Traveller& traveller, const Tile& from) {
    return traveller.canGoBySea &&
           (from.enumType == TileTypes::SEA || (from.enumType == TileTypes::HARBOUR && IsOwnLand(from)) ||
            (from.enumType == TileTypes::RIVER && traveller.canMoveOnRivers));
}

// Who is aboard while no shore may be landed on leaves his ship on his own side's land only.
bool CanGoAshore(const Traveller& traveller, const Tile& to) {
    return (traveller.canLand || IsOwnLand(to)) && traveller.ashore.IsOpen(to);
}

bool CanEverEnter(const Traveller& traveller, const Tile& from, const Tile& to) {
    if (IsNeutralLand(to)) return false;
    if (traveller.isPlane) return true;
    if (traveller.isShip) return CanSail(traveller.unit, to);
    if (traveller.isAfloat && IsOpenSea(from))
        return to.enumType == TileTypes::SEA || CanGoAshore(traveller, to);
    const bool isOpen = traveller.onFoot.IsOpen(to) && !IsTooRough(traveller.unit, to);
    if (isOpen || HasAlliedPontoon(to)) return true;
    if (to.enumType == TileTypes::SEA) return CanPutToSea(traveller, from);
    return traveller.isAfloat && traveller.ashore.IsOpen(to);
}

// The best way

struct WayNote {
    int32_t cost = std::numeric_limits<int32_t>::max();
    int32_t previous = -1;
    float distance = -1;      // to the goal
    bool isExpanded = false;  // with this cost
};

class BestFirst {
  public:
    BestFirst(const Traveller& traveller, const Tile& start, const Tile& goal, bool avoidsCrowds)
        : traveller_(traveller),
          links_(GameData::Instance().map->links),
          start_(start),
          goal_(goal),
          crowdCost_(avoidsCrowds ? 10 : 0) {}

    // A search without a way would look at everything: when it goes on for long, it asks whether there is
    // one.
    template <typename IsReachable>
    bool Run(IsReachable isReachable) {
        if (traveller_.isPlane && GetStepInTheAir(goal_) == kClosed) return false;  // from whichever side
        int passed = 0;
        notes_.begin(links_.size());
        open_.Clear();
        notes_[start_.index].cost = 0;
        open_.Enqueue(start_.index, 0);
        while (open_.Count() > 0) {
            const int32_t from = open_.Dequeue();
            if (from == goal_.index) return true;
            WayNote& note = notes_[from];
            if (std::exchange(note.isExpanded, true)) continue;
            if (++passed == kHexesBeforeDoubt && !isReachable()) return false;
            const int32_t cost = note.cost;
            for (const int32_t to : links_.of(from)) Examine(from, cost, to);
        }
        return false;
    }

    std::vector<TileGO*> Path() const {
        std::vector<TileGO*> path;
        for (int32_t index = goal_.index; index != start_.index; index = notes_[index].previous) {
            path.push_back(links_.tile(index).tileGO);
        }
        std::reverse(path.begin(), path.end());
        return path;
    }

    bool needsEngineers() const { return needsEngineers_; }

  private:
    void Examine(int32_t from, int32_t costSoFar, int32_t to) {
        const Tile& tile = links_.tile(to);
        if (IsNeutralLand(tile)) return;
        const int32_t step = GetStep(links_.tile(from), tile);
        if (step == kClosed) return;
        WayNote& note = notes_[to];
        if (costSoFar + step >= note.cost) return;
        if (note.distance < 0) note.distance = GetDistance(*tile.tileGO, *goal_.tileGO);
        note.cost = costSoFar + step;
        note.previous = from;
        note.isExpanded = false;
        open_.Enqueue(to, float(note.cost) + note.distance);
    }

    int32_t GetStep(const Tile& from, const Tile& to) {
        if (traveller_.isPlane) return GetStepInTheAir(to);
        const bool leavesPort = traveller_.canLand && IsOwnPort(from) && to.enumType == TileTypes::SEA;
        const bool isOnIce = from.isFrozen && !traveller_.isAfloat;
        const bool isOnLand = from.enumType != TileTypes::SEA || from.Bridge || isOnIce;
        if (traveller_.isShip || !isOnLand || leavesPort) return GetStepBySea(from, to, leavesPort);
        return traveller_.isRailBound ? GetStepByRail(to) : GetStepOverLand(to);
    }

    static int32_t GetStepInTheAir(const Tile& to) {
        const Session& session = Session::now();
        if (!to.isVisible()) return session.radarDetections.contains(to.tileGO) ? 11 : 1;
        if (!to.AirUnit || IsFriend(to.AirUnit.get())) return 1;
        return IsEnemy(to.AirUnit.get()) ? 6 : kClosed;
    }

    // What a unit that is seen there adds; strangers close the hex.
    static int32_t AddForUnitOn(const Tile& to, int32_t ifEnemy, int32_t ifFriend) {
        const Unit* const other = to.isVisible() ? to.GroundUnit.get() : nullptr;
        if (!other) return 0;
        if (IsEnemy(other)) return ifEnemy;
        return IsFriend(other) ? ifFriend : kClosed;
    }

    static int32_t GetStepByRail(const Tile& to) {
        const int32_t extra = AddForUnitOn(to, 10, 1);
        if (to.IsBridgeDestroyed || extra == kClosed) return kClosed;
        return extra + (HasTracks(to) ? to.MPCost : 100);
    }

    int32_t GetStepOverLand(const Tile& to) {
        const Passage::Ground ground = Passage::GroundOf(to);
        const bool isRiver = ground == Passage::Ground::River;
        const bool isBridged = HasAlliedPontoon(to);
        if (!traveller_.onFoot.IsOpen(to) && !isBridged) {
            needsEngineers_ |= isRiver || ground == Passage::Ground::BrokenBridge;
            return kClosed;
        }
        if (IsTooRough(traveller_.unit, to)) return kClosed;
        int32_t step = GetTerrainCost(traveller_.unit, to);
        if (ground == Passage::Ground::FrozenSea && traveller_.isFastOnRoads) step += 15;
        if (isRiver) step = GetStepIntoRiver(to, step);
        if (isBridged && !isRiver) return 0;  // in the place of a bridge
        const int32_t extra = step == kClosed ? kClosed : AddForCrowd(to);
        return extra == kClosed ? kClosed : step + extra;
    }

    int32_t GetStepIntoRiver(const Tile& to, int32_t step) const {
        if (!traveller_.canMoveOnRivers) return 0;  // over a pontoon
        if (!to.GroundUnit) return traveller_.unit.CurrMP;
        if (IsEnemy(to.GroundUnit.get())) return step + 5;
        return IsFriend(to.GroundUnit.get()) ? step + 1 : kClosed;
    }

    int32_t AddForCrowd(const Tile& to) const {
        const int32_t ifEnemy = 5, ifFriend = 1;
        if (IsOpenSea(to)) return AddForUnitOn(to, ifEnemy, ifFriend);
        if (to.GroundUnit && to.GroundUnit->IsArmourObstacle && traveller_.isArmoured)
            return AddForUnitOn(to, ifEnemy, 0);
        if (IsOpenRiver(to) && !traveller_.canMoveOnRivers) return AddForUnitOn(to, 0, 0);
        return AddForUnitOn(to, std::max(ifEnemy, crowdCost_), std::max(ifFriend, crowdCost_));
    }

    int32_t GetStepBySea(const Tile& from, const Tile& to, bool leavesPort) const {
        const bool canEnter = traveller_.isShip
                                  ? CanSail(traveller_.unit, to)
                                  : to.enumType == TileTypes::SEA || CanGoAshore(traveller_, to);
        if (!canEnter || Session::now().sonarDetections.contains(to.tileGO)) return kClosed;
        const int32_t wholeTurn = traveller_.unit.MaxMP;
        const bool goesAshore = from.enumType == TileTypes::SEA && to.enumType != TileTypes::SEA;
        const int32_t ifFriend = traveller_.isShip ? 5 : goesAshore ? 2 * wholeTurn : wholeTurn;
        const int32_t extra = AddForUnitOn(to, 10, ifFriend);
        if (extra == kClosed) return kClosed;
        int32_t step = to.MPCost + extra;
        if (leavesPort && !traveller_.isShip) {
            const bool isCrowded = from.GroundUnit && from.GroundUnit.get() != &traveller_.unit;
            step += 50 + (isCrowded ? 2 * wholeTurn : 0);
        }
        return step;
    }

    const Traveller& traveller_;
    const HexLinks& links_;
    const Tile& start_;
    const Tile& goal_;
    const int32_t crowdCost_;  // at least so much for a hex with somebody on it
    bool needsEngineers_ = false;

    static inline TileNotes<WayNote> notes_;
    static inline PriorityQueue<int32_t> open_;
};

// This turn's part of the way would end on a friend, who won't make room.
bool EndsTurnOnFriend(const Traveller& traveller, const UnitGO& unitGO) {
    int32_t cost = 0;
    const Tile* end = unitGO.tileGO->tile;
    for (const TileGO* hex : unitGO.AIpathToVP) {
        const Tile& next = *hex->tile;
        cost += GetTerrainCost(traveller.unit, next);
        if (cost > traveller.unit.CurrMP) break;
        if (end->enumType == TileTypes::HARBOUR && IsOpenSea(next)) return false;
        end = &next;
    }
    return end != unitGO.tileGO->tile && IsFriend(end->GroundUnit.get());
}

bool CouldEverGo(const Traveller& traveller, const Tile& start, const std::vector<TileGO*>& path) {
    const Tile* from = &start;
    return std::ranges::all_of(path, [&](const TileGO* hex) {
        return CanEverEnter(traveller, *std::exchange(from, hex->tile), *hex->tile);
    });
}

}  // namespace

void WaySearch::BeginAnewInNewWar() {
    const size_t wars = CountWars(*situation_.player);
    if (wars_ == wars) return;
    wars_ = wars;
    passed_ = endOfRing_ = rings_ = 0;
    reached_.assign(1, unitGO_.tileGO->tile->index);
    for (TileMarks* marks : {&isReached_, &isAroundGoal_})
        marks->begin(GameData::Instance().map->links.size());
    isReached_.mark(reached_.front());
}

// By the neighbours of one hex. Tells whether one of them lies around the goal.
template <typename CanEnter>
bool WaySearch::Spread(CanEnter canEnter) {
    const int32_t from = reached_[passed_++];
    bool hasMet = false;
    for (const int32_t to : GameData::Instance().map->links.of(from)) {
        if (isReached_.isMarked(to) || !canEnter(from, to)) continue;
        isReached_.mark(to);
        reached_.push_back(to);
        hasMet |= isAroundGoal_.isMarked(to);
    }
    return hasMet;
}

// Spreads from both ends: most goals that can't be reached lie in a small piece of land.
template <typename CanEnter>
bool WaySearch::Meets(int32_t goal, CanEnter canEnter) {
    const HexLinks& links = GameData::Instance().map->links;
    if (isReached_.isMarked(goal)) return true;
    if (!canEnter(goal, goal) || !isAroundGoal_.mark(goal)) return false;
    std::vector<int32_t> aroundGoal{goal};
    for (size_t next = 0; next < aroundGoal.size() && passed_ < reached_.size(); ++next) {
        const int32_t from = aroundGoal[next];
        bool hasMet = Spread(canEnter);
        for (const int32_t to : links.of(from)) {
            hasMet |= isReached_.isMarked(to);
            if (isAroundGoal_.isMarked(to) || !canEnter(from, to)) continue;
            isAroundGoal_.mark(to);
            aroundGoal.push_back(to);
        }
        if (!hasMet) continue;
        if (isReached_.mark(goal)) reached_.push_back(goal);
        isAroundGoal_.begin(links.size());
        return true;
    }
    return false;
}

bool WaySearch::IsReachable(const Tile& goal) {
    BeginAnewInNewWar();
    const Traveller traveller(situation_, unitGO_);
    const HexLinks& links = GameData::Instance().map->links;
    const auto canEnter = [&](int32_t from, int32_t to) {
        return CanEverEnter(traveller, links.tile(from), links.tile(to));
    };
    const bool isFromAllSides = !traveller.isShip && !traveller.canGoBySea;  // or from none
    if (isFromAllSides) return Meets(goal.index, canEnter);
    while (!isReached_.isMarked(goal.index) && passed_ < reached_.size()) {
        if (passed_ == endOfRing_) {
            if (traveller.isAfloat && rings_ == kLongestVoyage) break;
            ++rings_;
            endOfRing_ = reached_.size();
        }
        Spread(canEnter);
    }
    return isReached_.isMarked(goal.index);
}

bool WaySearch::Find(const TileGO& goalGO) {
    const Tile& start = *unitGO_.tileGO->tile;
    const Tile& goal = *goalGO.tile;
    const Traveller traveller(situation_, unitGO_);
    unitGO_.AIpathToVP.clear();
    if (goal.unreachable || !AreInOneArea(traveller, start, goal)) return false;
    if (traveller.isAfloat && Utils::GetHeuristicDistance(start, goal) > int32_t(kLongestVoyage))
        return false;
    if (wars_ && !IsReachable(goal)) return false;  // what is known from another goal tells it sooner
    const auto isReachable = [&] { return IsReachable(goal); };
    for (const bool avoidsCrowds : {false, true}) {
        BestFirst search(traveller, start, goal, avoidsCrowds);
        if (!search.Run(isReachable)) {
            situation_.engineersNeeded |= search.needsEngineers() && isReachable();
            return false;
        }
        std::vector<TileGO*> path = search.Path();
        if (!CouldEverGo(traveller, start, path) && !isReachable()) return false;
        // Better to wait behind a friend than to march around half the front.
        if (avoidsCrowds && path.size() > unitGO_.AIpathToVP.size() + kLongestDetour) break;
        unitGO_.AIpathToVP = std::move(path);
        if (traveller.isAfloat && unitGO_.AIpathToVP.size() > kLongestVoyage) {
            unitGO_.AIpathToVP.clear();
            return false;
        }
        for (const TileGO* hex : unitGO_.AIpathToVP) {
            if (!HasAlliedPontoon(*hex->tile)) continue;
            Unit& pontoon = *hex->tile->GroundUnit;
            pontoon.OthersNeedUsAsBridge = pontoon.OthersNeedUsAsBridgeNotArtificially = true;
        }
        const bool isOnFoot = !traveller.isPlane && !traveller.isAfloat && !traveller.isRailBound;
        if (!isOnFoot || !EndsTurnOnFriend(traveller, unitGO_)) break;
    }
    return true;
}
