/*
 * Finds a unit's way to a goal and stores it in AIpathToVP. WaySearch::Find first rejects goals by
 * cheap tests, then runs BestFirst, which weighs each step by terrain, visible units and warships.
 * A search that drags on asks IsReachable, which answers from lasting rules and keeps what it
 * learns for later goals. If a walker's turn would end on a friend, a second run looks for a short
 * way around. The finished way also marks the pontoons it crosses, and a failed one may call for
 * engineers.
 */
#include "ai/orders/way_to_goal.h"

#include "ai/orders/traveller.h"
#include "ai/surroundings.h"
#include "battle/moves/mover.h"
#include "battle/sight/vision.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"

namespace {

// Zero is a real cost, for example over a pontoon, so closed steps need a negative mark. It has to
// be tested before adding: -1 plus 5 would pass for a cheap step.
constexpr int32_t kClosed = -1;
// Limits three things alike: the straight distance to the goal, the rings that IsWithinVoyage
// spreads, and the hexes of a finished voyage.
constexpr size_t kLongestVoyage = 100;
constexpr size_t kLongestDetour = 3;
// Hexes looked at before the search asks whether there is a way: near goals are mostly found before.
constexpr int kHexesBeforeDoubt = 200;
constexpr int32_t kWayAroundWarship = 20;  // hexes that troops sail at most to keep out of a warship's reach

bool IsOpenRiver(const Tile& tile) {
    return tile.enumType == TileTypes::RIVER && !tile.isFrozen;
}

// Whether lands and waters join at all

bool AreInOneArea(const Traveller& traveller, const Tile& from, const Tile& goal) {
    // A quick no that spares the search. Yes only means that a way isn't ruled out: ice at either
    // end may join separate lands, so for land units it lets the search decide. Ships get a no
    // there.
    if (traveller.isPlane) return true;
    if (!traveller.isShip) {
        return traveller.canLand || (traveller.isAfloat && IsOwnLand(goal)) || from.isFrozen ||
               goal.isFrozen || from.landAreaIndex == goal.landAreaIndex;
    }
    if (from.isFrozen || goal.isFrozen) return false;
    const bool byRiver = traveller.unit.IsPatrolBoat && from.riverAreaIndex == goal.riverAreaIndex;
    return byRiver || from.seaAreaIndex == goal.seaAreaIndex;
}

// The best way

class BestFirst {
  public:
    BestFirst(const Traveller& traveller, SearchMemory& memory, const Tile& start, const Tile& goal,
              bool avoidsCrowds)
        : traveller_(traveller),
          links_(GameData::Instance().map->links),
          start_(start),
          goal_(goal),
          crowdCost_(avoidsCrowds ? 10 : 0),
          lent_(memory.ways),
          notes_(lent_->notes),
          open_(lent_->open) {}

    // A search without a way would look at everything: when it goes on for long, it asks `isReachable`.
    template <typename IsReachable>
    bool Run(IsReachable isReachable) {
        if (traveller_.isPlane && GetStepInTheAir(goal_) == kClosed) return false;  // on every side
        int passed = 0;
        notes_.begin(links_.size());
        open_.Clear();
        notes_[start_.index].cost = 0;
        open_.Enqueue(start_.index, 0);
        while (open_.Count() > 0) {
            const int32_t from = open_.Dequeue();
            if (from == goal_.index) return true;
            WayNote& note = notes_[from];
            // A hex is queued again whenever a cheaper way to it turns up. The first entry taken
            // out does the work, and the older ones find the note already expanded.
            if (std::exchange(note.isExpanded, true)) continue;
            // The equality makes the search ask once, at the 200th hex. A yes lets it run on to
            // the end.
            if (++passed == kHexesBeforeDoubt && !isReachable()) return false;
            const int32_t cost = note.cost;
            for (const int32_t to : links_.of(from)) Examine(from, cost, to);
        }
        return false;
    }

    // Follows the notes back from the goal, so it makes sense only after Run has returned true.
    // The start is left out and the goal included; if they are the same hex, the way is empty.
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
        // On equal cost the earlier way stays, which also keeps the search from walking in circles
        // over free steps.
        if (costSoFar + step >= note.cost) return;
        // The distance to the goal doesn't change during a search, so it is measured once per hex;
        // a negative value means not yet.
        if (note.distance < 0) note.distance = GetDistance(*tile.tileGO, *goal_.tileGO);
        note.cost = costSoFar + step;
        note.previous = from;
        // A hex that was already expanded is opened again, so that the saving reaches the hexes
        // behind it.
        note.isExpanded = false;
        // Cost so far plus the distance left: a hex at cost 12 and distance 30 is queued at 42,
        // ahead of one at 20 and 25.
        open_.Enqueue(to, float(note.cost) + note.distance);
    }

    int32_t GetStep(const Tile& from, const Tile& to) {
        if (traveller_.isPlane) return GetStepInTheAir(to);
        const bool leavesPort = traveller_.canLand && IsOwnPort(from) && to.enumType == TileTypes::SEA;
        const bool isOnIce = from.isFrozen && !traveller_.isAfloat;
        // A bridge or ice lets a unit walk over a sea hex. Units that are afloat don't count the
        // ice as land and go on by the rules of the sea.
        const bool isOnLand = from.enumType != TileTypes::SEA || from.Bridge || isOnIce;
        if (traveller_.isShip || !isOnLand || leavesPort) return GetStepBySea(from, to, leavesPort);
        return traveller_.isRailBound ? GetStepByRail(to) : GetStepOverLand(to);
    }

    static int32_t GetStepInTheAir(const Tile& to) {
        // A hidden hex costs 1 even if a plane is there, so that the search doesn't know more than
        // the player; only a radar contact raises it to 11. A visible enemy costs 6 in all.
        if (!to.isVisible()) return Contacts::now().radarDetections.contains(to.tileGO) ? 11 : 1;
        if (!to.AirUnit || IsFriend(to.AirUnit.get())) return 1;
        return IsEnemy(to.AirUnit.get()) ? 6 : kClosed;
    }

    // The cost that a visible unit on the hex adds; units of strangers close the hex.
    static int32_t AddForUnitOn(const Tile& to, int32_t ifEnemy, int32_t ifFriend) {
        const Unit* const other = to.isVisible() ? to.GroundUnit.get() : nullptr;
        if (!other) return 0;
        if (IsEnemy(other)) return ifEnemy;
        return IsFriend(other) ? ifFriend : kClosed;
    }

    static int32_t GetStepByRail(const Tile& to) {
        const int32_t extra = AddForUnitOn(to, 10, 1);
        if (to.IsBridgeDestroyed || extra == kClosed) return kClosed;
        // Without tracks a hex costs as much as a hundred track hexes of cost 1, so the train
        // accepts long detours by rail but the search still finds a way where the line is
        // interrupted.
        return extra + (HasTracks(to) ? to.MPCost : 100);
    }

    int32_t GetStepOverLand(const Tile& to) {
        const Passage::Ground ground = Passage::GroundOf(to);
        const bool isRiver = ground == Passage::Ground::River;
        const bool isBridged = HasAlliedPontoon(to);
        if (!traveller_.onFoot.IsOpen(to) && !isBridged) {
            // Only notes that a river or broken bridge stood in the way. Find calls for engineers
            // if the search then fails although the goal could be reached.
            needsEngineers_ |= isRiver || ground == Passage::Ground::BrokenBridge;
            return kClosed;
        }
        if (traveller_.IsTooRough(to)) return kClosed;
        int32_t step = GetTerrainCost(traveller_.unit, to);
        if (ground == Passage::Ground::FrozenSea && traveller_.isFastOnRoads) step += 15;
        if (isRiver) step = GetStepIntoRiver(to, step);
        // Returns before the crowd is counted; otherwise the pontoon itself would be charged as a
        // friend in the way.
        if (isBridged && !isRiver) return 0;  // over a pontoon in the place of a bridge
        const int32_t extra = step == kClosed ? kClosed : AddForCrowd(to);
        return extra == kClosed ? kClosed : step + extra;
    }

    int32_t GetStepIntoRiver(const Tile& to, int32_t step) const {
        if (!traveller_.canMoveOnRivers) return 0;  // over a pontoon
        // Entering an empty river uses up what is left of the turn: with 4 movement points left,
        // the step costs 4.
        if (!to.GroundUnit) return traveller_.unit.CurrMP;
        if (IsEnemy(to.GroundUnit.get())) return step + 5;
        // AddForCrowd charges for the same unit again if it is visible. On a first run a step of 2
        // onto a friend becomes 3 here and 4 in the end.
        return IsFriend(to.GroundUnit.get()) ? step + 1 : kClosed;
    }

    int32_t AddForCrowd(const Tile& to) const {
        const int32_t ifEnemy = 5, ifFriend = 1;
        if (IsOpenSea(to)) return AddForUnitOn(to, ifEnemy, ifFriend);
        // A friendly obstacle costs an armoured unit nothing extra, even in the run that avoids
        // crowds.
        if (to.GroundUnit && to.GroundUnit->IsArmourObstacle && traveller_.isArmoured)
            return AddForUnitOn(to, ifEnemy, 0);
        if (IsOpenRiver(to) && !traveller_.canMoveOnRivers) return AddForUnitOn(to, 0, 0);
        // In the first run an enemy adds 5 and a friend 1; in the run that avoids crowds both add
        // 10.
        return AddForUnitOn(to, std::max(ifEnemy, crowdCost_), std::max(ifFriend, crowdCost_));
    }

    int32_t AddForWarships(const Tile& to) {
        // The warships are gathered at the first sea step that needs them, so searches over land
        // never pay for it. Two warships in reach of a hex add 40.
        if (!warships_) warships_.emplace();
        return kWayAroundWarship * int32_t(warships_->CountInReachOf(to));
    }

    int32_t GetStepBySea(const Tile& from, const Tile& to, bool leavesPort) {
        const bool canEnter = traveller_.isShip ? CanSail(traveller_.unit, to)
                                                : to.enumType == TileTypes::SEA || traveller_.CanGoAshore(to);
        if (!canEnter || Contacts::now().sonarDetections.contains(to.tileGO)) return kClosed;
        const int32_t wholeTurn = traveller_.unit.MaxMP;
        const bool goesAshore = from.enumType == TileTypes::SEA && to.enumType != TileTypes::SEA;
        // With a whole turn of 6, a friend in the way costs a ship 5, troops at sea 6, and troops
        // going ashore 12.
        const int32_t ifFriend = traveller_.isShip ? 5 : goesAshore ? 2 * wholeTurn : wholeTurn;
        const int32_t extra = AddForUnitOn(to, 10, ifFriend);
        if (extra == kClosed) return kClosed;
        int32_t step = to.MPCost + extra;
        if (!traveller_.isShip && to.enumType == TileTypes::SEA) step += AddForWarships(to);
        if (leavesPort && !traveller_.isShip) {
            // Troops embarking pay 50, which makes them prefer a fair way by land. Another unit in
            // the port adds two turns more; the traveller itself, standing there, doesn't count.
            const bool isCrowded = from.GroundUnit && from.GroundUnit.get() != &traveller_.unit;
            step += 50 + (isCrowded ? 2 * wholeTurn : 0);
        }
        return step;
    }

    const Traveller& traveller_;
    const HexLinks& links_;
    const Tile& start_;
    const Tile& goal_;
    const int32_t crowdCost_;  // at least so much for a hex with a unit on it
    bool needsEngineers_ = false;
    std::optional<WarshipsInSight> warships_;

    // Has to stay above the two references, which are bound to what it lends: members are
    // initialised in this order.
    const Lent<WayMemory> lent_;
    TileNotes<WayNote>& notes_;
    PriorityQueue<int32_t>& open_;
};

// This turn's part of the way would end on a friend, who won't make room.
bool EndsTurnOnFriend(const Traveller& traveller, const UnitGO& unitGO) {
    int32_t cost = 0;
    const Tile* end = unitGO.tileGO->tile;
    for (const TileGO* hex : unitGO.AIpathToVP) {
        const Tile& next = *hex->tile;
        cost += GetTerrainCost(traveller.unit, next);
        // With 5 movement points and steps of 2 each, the third would bring 6, so the turn ends on
        // the second hex.
        if (cost > traveller.unit.CurrMP) break;
        // Embarking is taken as the end of the turn's march, so no friend further on matters.
        if (end->enumType == TileTypes::HARBOUR && IsOpenSea(next)) return false;
        end = &next;
    }
    return end != unitGO.tileGO->tile && IsFriend(end->GroundUnit.get());
}

bool CouldEverGo(const Traveller& traveller, const Tile& start, const std::vector<TileGO*>& path) {
    // Moves along the way in pairs: each hex is tested from the one before it, beginning with the
    // start.
    const Tile* from = &start;
    return std::ranges::all_of(path, [&](const TileGO* hex) {
        return traveller.CanEverEnter(*std::exchange(from, hex->tile), *hex->tile);
    });
}

}  // namespace

// What has been reached stays valid from goal to goal while the number of wars is the same. A
// change opens or closes land, so the spreading begins again from the unit's hex.
void WaySearch::BeginAnewInNewWar() {
    const size_t wars = CountWars(*situation_.player);
    if (wars_ == wars) return;
    wars_ = wars;
    passed_ = rings_ = 0;
    reached_.assign(1, unitGO_.tileGO->tile->index);
    isReached_->begin(GameData::Instance().map->links.size());
    isReached_->mark(reached_.front());
}

// Adds one more ring of hexes on all sides.
void WaySearch::Spread(const Traveller& traveller) {
    const HexLinks& links = GameData::Instance().map->links;
    // The end is fixed before the loop, because reached_ grows inside it. After the start, six new
    // neighbours wait at 1 to 6, and the next call passes just those.
    for (const size_t endOfRing = reached_.size(); passed_ < endOfRing; ++passed_) {
        const int32_t from = reached_[passed_];
        for (const int32_t to : links.of(from)) {
            if (isReached_->isMarked(to) || !traveller.CanEverEnter(links.tile(from), links.tile(to)))
                continue;
            isReached_->mark(to);
            reached_.push_back(to);
        }
    }
    ++rings_;
}

bool WaySearch::IsWithinVoyage(const Traveller& traveller, const Tile& goal) {
    BeginAnewInNewWar();
    // Stops at the goal, when nothing new can be reached, or after 100 rings. A later goal
    // continues from there or finds itself already marked.
    while (!isReached_->isMarked(goal.index) && passed_ < reached_.size() && rings_ < kLongestVoyage)
        Spread(traveller);
    return isReached_->isMarked(goal.index);
}

bool WaySearch::IsReachable(const Traveller& traveller, const Tile& goal) {
    // From now on Find asks this question before searching, since the answer has become cheap.
    hasDoubted_ = true;
    if (traveller.isAfloat) return IsWithinVoyage(traveller, goal);
    CommonGround& ground = CommonGround::For(traveller, situation_.memory->grounds);
    // Units that aren't afloat share their findings through the situation's memory instead of
    // spreading from their own hex.
    return ground.IsJoined(traveller, *unitGO_.tileGO->tile, goal);
}

bool WaySearch::Find(const TileGO& goalGO) {
    const Tile& start = *unitGO_.tileGO->tile;
    const Tile& goal = *goalGO.tile;
    const Traveller traveller(situation_, unitGO_);
    unitGO_.AIpathToVP.clear();
    if (goal.unreachable || !AreInOneArea(traveller, start, goal)) return false;
    if (traveller.isAfloat && Utils::GetHeuristicDistance(start, goal) > int32_t(kLongestVoyage))
        return false;
    if (hasDoubted_ && !IsReachable(traveller, goal))
        return false;  // what is known from another goal answers sooner
    const auto isReachable = [&] { return IsReachable(traveller, goal); };
    // The second run happens only if the first way ends this turn on a friend.
    for (const bool avoidsCrowds : {false, true}) {
        BestFirst search(traveller, *situation_.memory, start, goal, avoidsCrowds);
        if (!search.Run(isReachable)) {
            // The search's own failure comes first, so the question of reachability is asked only
            // when a river or broken bridge was met. Calls from other units are kept.
            situation_.engineersNeeded |= search.needsEngineers() && isReachable();
            return false;
        }
        std::vector<TileGO*> path = search.Path();
        // The search goes by what is seen now, the lasting rules may refuse one of its steps. Then
        // the way counts only if the goal can be reached at all.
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
            // Both flags are needed: MarkPontoon in the second pass clears the first one where the
            // other isn't set.
            pontoon.OthersNeedUsAsBridge = pontoon.OthersNeedUsAsBridgeNotArtificially = true;
        }
        const bool isOnFoot = !traveller.isPlane && !traveller.isAfloat && !traveller.isRailBound;
        // Planes, trains and units afloat keep their first way.
        if (!isOnFoot || !EndsTurnOnFriend(traveller, unitGO_)) break;
    }
    return true;
}
