/*
 * Works out what percentage of its supplies reaches a unit. Under the complex rules, a land unit
 * other than a train gets a search that spreads from its hex towards the nearest sources, weighing
 * the cost of the way against the danger on it; other units get a share that depends on their
 * place and the enemies around them. Find chooses between the two and changes no unit, while
 * Calculate also notes the share and the line with the unit, where DrawSupplyLine picks them up.
 * The searches share one static working memory, so they must run one after another.
 */
#include "battle/supply/supply_routes.h"

#include "base/numbers.h"
#include "battle/on_the_map.h"
#include "battle/places_around.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile_notes.h"
#include "core/world/towns.h"
#include "ports/tutorial.h"

#include <bitset>

namespace {

// SearchRoute keeps its bound at 99 or less, so a single hex with this penalty already puts a way
// out of reach.
constexpr int32_t kImpassable = 100;
// Limits how many sources a search looks at, which matters on maps with many towns and depots.
constexpr size_t kMostSources = 30;

// A unit that cuts roads: one that fights where it stands.
bool IsHostileForce(const RelationsOf& nation, const Unit* unit) {
    return unit && !unit->IsCommander && !unit->IsTrain && !unit->IsOnBoat && unit->MaxMP > 0 &&
           nation.IsAtWar(unit->OwnerPlayer);
}

// A foreign unit closes a hex only while the hex is visible. The search may thus lead through a
// hidden one without giving it away; SearchRoute then sets the share to 0.
bool IsOpenToSupplies(const RelationsOf& nation, const Tile& tile) {
    const Unit* holder = tile.GroundUnit.get();
    const bool isForeign = holder && !nation.IsAllied(holder->OwnerPlayer);
    // An allied pontoon unit stands in for a destroyed bridge.
    const bool isBridged = holder && holder->IsPontoonBridge && !isForeign;
    if ((tile.IsBridgeDestroyed && !isBridged) || tile.enumType == TileTypes::MOUNTAIN) return false;
    if (tile.enumType == TileTypes::SEA && !tile.Bridge && !tile.isFrozen) return false;
    // A unit that stands in a river bridges it.
    if (tile.enumType == TileTypes::RIVER && !tile.isFrozen && (!holder || (tile.isVisible() && isForeign))) {
        return false;
    }
    return !isForeign || !tile.isVisible();
}

int32_t TilePenalty(const RelationsOf& nation, const Tile& tile, const Unit& unit) {
    // A victory point of a nation that isn't allied stays closed, even to a nation at war with its
    // owner: it must be taken first.
    if (tile.IsVictoryPoint && tile.ownerPlayer && !nation.IsAllied(tile.ownerPlayer)) return kImpassable;
    int32_t penalty = tile.GetTileSuppliesPenalty(unit);
    if (const Player* land = tile.terrainOwner) {
        if (nation.IsAtWar(land)) {
            // Enemy land costs double: a penalty of 3 becomes 6. Doubling wouldn't touch a free
            // hex, so that one costs its MPCost instead.
            penalty = penalty == 0 ? tile.MPCost : penalty * 2;
        } else if (!nation.IsAllied(land)) {
            return kImpassable;
        }
    }
    // Above 98 the hex is out of reach anyway, so the check for openness is saved.
    return penalty > 98 || IsOpenToSupplies(nation, tile) ? penalty : kImpassable;
}

// Makes the search prefer detours to exposed hexes. An unseen hex of enemy land with two hostile
// units beside it scores 3 + 20 = 23. The score steers the choice of the way but is kept out of
// supplyCost.
int32_t DangerScore(const RelationsOf& nation, const Tile& tile) {
    const bool isEnemyLand = nation.IsAtWar(tile.terrainOwner);
    int32_t score = !isEnemyLand ? 0 : tile.isVisible() ? 1 : 3;
    for (const Tile* neighbour : tile.neighbours) {
        if (IsHostileForce(nation, neighbour->GroundUnit.get())) score += 10;
    }
    return score;
}

// What the search knows of a hex
struct Node {
    // A hex not reached yet counts as dearer than any real way. Half the range leaves room for
    // additions without overflow.
    int32_t cost = INT32_MAX / 2;  // with the danger on the way
    int32_t supplyCost = INT32_MAX / 2;
    // Stays -1 at the unit's own hex, which is where the walks back from a source end.
    int32_t parent = -1;
};

// Lives on between searches, so that the buckets keep the room they have grown to.
struct SupplyMemory {
    TileNotes<Node> nodes;
    std::vector<std::vector<int32_t>> buckets;  // hexes by the cost of their way

    std::vector<int32_t>& bucket(int32_t cost) {
        // Growing can move the buckets, so a reference from an earlier call doesn't outlast the
        // next one. Advance therefore fetches its bucket anew each time.
        if (size_t(cost) >= buckets.size()) buckets.resize(size_t(cost) + 64);
        return buckets[size_t(cost)];
    }
};

// Spreads from the unit's hex in the order of growing cost, one cost at a time.
class SupplySearch {
  public:
    SupplySearch(SupplyMemory& memory, const RelationsOf& nation, const Unit& unit, const Tile& start,
                 int32_t bound)
        : memory_(memory),
          nation_(nation),
          unit_(unit),
          links_(GameData::Instance().map->links),
          bound_(bound) {
        memory_.nodes.begin(links_.size());
        // A search may stop early and leave hexes behind, which would otherwise turn up in this
        // one.
        for (auto& bucket : memory_.buckets) bucket.clear();
        const int32_t cost = TilePenalty(nation, start, unit);
        // The unit's own hex counts towards the way. If it is closed, nothing is entered and the
        // first Advance returns false.
        if (cost < bound) Enter(start.index, {cost, cost, -1});
        next_ = cost;
    }

    // All hexes of the next cost, each with its final way; false at the end.
    bool Advance() {
        while (pending_ > 0 && memory_.bucket(next_).empty()) ++next_;
        if (pending_ == 0) return false;
        // Relax may add hexes to this same bucket when a step costs nothing, so the size is read
        // again on each round.
        for (size_t at = 0; at < memory_.bucket(next_).size(); ++at) {
            const int32_t index = memory_.bucket(next_)[at];
            --pending_;
            // A hex that was reached more cheaply later still lies in its old bucket. If it was
            // entered at 12 and then at 9, its cost of 9 shows in bucket 12 that it is done.
            if (node(index).cost >= next_) Relax(index);
        }
        ++next_;
        return true;
    }
    // Advance has already moved on to the next cost when it returns, hence the 1.
    int32_t settledCost() const { return next_ - 1; }
    const Node& node(int32_t index) const { return memory_.nodes[index]; }

  private:
    void Relax(int32_t index) {
        const Node from = node(index);
        for (const int32_t neighbour : links_.of(index)) {
            const Tile& tile = links_.tile(neighbour);
            const int32_t penalty = TilePenalty(nation_, tile, unit_);
            const int32_t supplyCost = from.supplyCost + penalty;
            const Node& known = node(neighbour);
            // Danger is never negative, so a way that is too dear without it can be dropped before
            // the neighbours are scanned. The bound applies to the supply cost alone: danger
            // doesn't use up supplies.
            if (supplyCost >= bound_ || from.cost + penalty > known.cost) continue;
            const int32_t cost = from.cost + penalty + DangerScore(nation_, tile);
            // Of two ways with equal cost, the one that loses fewer supplies wins.
            if (cost < known.cost || (cost == known.cost && supplyCost < known.supplyCost)) {
                Enter(neighbour, {cost, supplyCost, index});
            }
        }
    }
    void Enter(int32_t index, const Node& node) {
        memory_.nodes[index] = node;
        memory_.bucket(node.cost).push_back(index);
        ++pending_;
    }

    SupplyMemory& memory_;
    const RelationsOf& nation_;
    const Unit& unit_;
    const HexLinks& links_;
    int32_t bound_;
    int32_t next_ = 0;
    // Counts entries in the buckets, not hexes, since a hex can be entered more than once. Advance
    // relies on it to know when to stop looking for a filled bucket.
    int32_t pending_ = 0;
};

struct Route {
    const Tile* source = nullptr;
    size_t rank = 0;  // of its source, the nearest first
    // Percentage points lost on the way; at 100 nothing arrives.
    float cost = 100;
    float score = std::numeric_limits<float>::max();
};

// Walks from the source back to the unit and rates the way. The search must have settled the
// source already, or its parents don't lead anywhere.
Route TraceRoute(const RelationsOf& nation, const SupplySearch& search, const Tile& source, float output,
                 const Tile& start) {
    const HexLinks& links = GameData::Instance().map->links;
    const int32_t way = search.node(source.index).supplyCost;
    // The entry into the source's own hex is taken off again. With an output of 80, a way of 25
    // and an MPCost of 2, the cost is 20 + 23 = 43, so 57 percent would arrive.
    Route route{.source = &source, .cost = 100 - output + float(std::clamp(way - source.MPCost, 0, way))};
    if (route.cost >= 100) return route;
    std::vector<const Unit*> enemies;
    int32_t length = 0, danger = 0;
    for (int32_t at = source.index; search.node(at).parent >= 0 && length < 100;
         at = search.node(at).parent) {
        const Tile& tile = links.tile(at);
        ++length;
        danger += DangerScore(nation, tile);
        for (const Tile* neighbour : tile.neighbours) {
            const Unit* unit = neighbour->GroundUnit.get();
            if (neighbour != &start && IsHostileForce(nation, unit) &&
                std::find(enemies.begin(), enemies.end(), unit) == enemies.end()) {
                enemies.push_back(unit);
            }
        }
    }
    // An enemy costs 10 points once, however many hexes of the way it touches. Two of them raise a
    // cost of 43 to 63.
    route.cost += 10 * float(enemies.size());
    // Decides between sources, less being better: length 6, cost 63 and danger 20 make 3 + 63 + 40
    // = 106. Routes that deliver nothing keep the highest score and can't win.
    if (route.cost < 100) route.score = 0.5f * float(length) + route.cost + 2 * float(danger);
    return route;
}

}  // namespace

bool HasSupplyShip(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (!unit.IsCatapultPlane && !unit.CanBeRefueledOnCarrier) return false;
    const auto helps = [&](const Tile& tile) {
        const Unit* ship = tile.enumType == TileTypes::SEA ? tile.GroundUnit.get() : nullptr;
        return ship && AreOwnersAllied(unit, *ship) &&
               (ship->IsCarrier || (ship->CanCatapultPlanes && unit.IsCatapultPlane));
    };
    const Tile& tile = *unitGO.tileGO->tile;
    return helps(tile) || std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                                      [&](const Tile* neighbour) { return helps(*neighbour); });
}

namespace {

// What reaches units that no road leads to, and all units while supplies are simple.
float LocalSupplies(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const bool isPlane = unit.Type == UnitTypes::Plane;
    // Find sends other land units to the search under these rules, so only boats and trains come
    // this way.
    if (Rules::now().complexSupplies && !isPlane) {
        if (unit.IsTrain) return 0;
        const bool isInPort = IsBeside(unitGO, {Places::Harbour, Places::Reinforcement}) ||
                              (unit.IsPatrolBoat && IsBeside(unitGO, {Places::City, Places::Town}));
        return isInPort ? 100 * CalculateSupplyEncirclement(unitGO) : 0;
    }
    if (isPlane && !HasSupplyShip(unitGO) && !IsBeside(unitGO, {Places::Airport, Places::Reinforcement})) {
        return 0;
    }
    return 100 * CalculateSupplyEncirclement(unitGO);
}

// Adds half: 60 becomes 90, and 80 becomes 120. The result may pass 100, so callers must clamp it.
float WithOrganizedLines(const Unit& unit, float percentage) {
    if (!OwnerHas(unit, Policies::Type::Organized_supplyLines)) return percentage;
    return percentage + RoundHalfEven(percentage * 0.5f);
}

bool IsOpenTo(const Unit& unit, const Tile& from, const Tile& tile) {
    if (unit.Type == UnitTypes::Plane) return true;
    if (unit.Type == UnitTypes::Boat) return tile.enumType == TileTypes::SEA;
    // From a harbour, open sea counts as a way in even when it isn't frozen.
    if (from.enumType == TileTypes::HARBOUR) {
        if (tile.enumType == TileTypes::RIVER || tile.enumType == TileTypes::MOUNTAIN) return false;
        return !tile.Bridge || tile.IsBridgeDestroyed;
    }
    if (tile.enumType == TileTypes::RIVER || tile.enumType == TileTypes::SEA) return tile.isFrozen;
    return tile.Bridge ? !tile.IsBridgeDestroyed : tile.enumType != TileTypes::MOUNTAIN;
}

// Only armed enemy fighters cut off a plane. For other units the tests match those of
// IsHostileForce, so the two should be changed together.
bool IsCutOffBy(const Unit& unit, const Tile& tile) {
    if (unit.Type != UnitTypes::Plane) {
        const Unit* other = tile.GroundUnit.get();
        return other && AreOwnersAtWar(unit, *other) && !other->IsCommander && !other->IsTrain &&
               !other->IsOnBoat && other->MaxMP > 0;
    }
    const Unit* other = tile.AirUnit.get();
    return other && AreOwnersAtWar(unit, *other) && other->AirDamage >= 1 &&
           other->FilterType == UnitFilters::Fighter;
}

}  // namespace

// With four open hexes and one enemy beside the unit, 0.75 gets through. Enemies on closed hexes
// count too, so there can be more of them than open hexes; the share then stops at 0. Without any
// open hex it is 0 as well, and nothing is divided.
float CalculateSupplyEncirclement(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const Tile& from = *unitGO.tileGO->tile;
    int open = 0, enemies = 0;
    for (const Tile* tile : from.neighbours) {
        open += IsOpenTo(unit, from, *tile);
        enemies += IsCutOffBy(unit, *tile);
    }
    return open == 0 ? 0 : std::max(0.0f, 1 - float(enemies) / float(open));
}

SupplyRoutes::SupplyRoutes(const Player& owner) : owner_(owner), relations_(owner) {}

void SupplyRoutes::FindSources() {
    // The flag is set even if no source turns up, so the lookup isn't repeated for the next unit.
    if (std::exchange(hasFoundSources_, true)) return;
    const auto add = [this](const Tile& tile) {
        const float output =
            tile.IsValidSupplySource(relations_) ? tile.GetSuppliesOutput(relations_) * 100 : 0;
        // TraceRoute charges 100 - output + way - MPCost, which stays below 100 only while the way
        // costs less than output + MPCost. With 60 and 2 the limit is 62: a way of 61 still
        // delivers 1 percent.
        if (output > 0) sources_.push_back({&tile, output, int32_t(std::ceil(float(tile.MPCost) + output))});
    };
    const auto isHeld = [this](const Tile& tile) {
        return tile.IsVictoryPoint && relations_.IsAllied(tile.ownerPlayer);
    };
    for (const Tile* town : Towns::now().victoryPoints) {
        if (isHeld(*town)) add(*town);
    }
    for (const UnitGO* depot : OnTheMap::now().supplyDepots) {
        // Depots in a held town are skipped, as the town has been tried already.
        if (depot && depot->tileGO && !isHeld(*depot->tileGO->tile)) add(*depot->tileGO->tile);
    }
}

std::vector<SupplyRoutes::Source> SupplyRoutes::NearestSources(const Tile& from) const {
    std::vector<std::pair<int32_t, size_t>> order;  // by distance, then as they were found
    order.reserve(sources_.size());
    for (const Source& source : sources_) {
        // The running number breaks ties between equal distances, so the order doesn't depend on
        // how partial_sort treats equals.
        order.emplace_back(Utils::GetHeuristicDistance(from, *source.tile), order.size());
    }
    const size_t count = std::min(order.size(), kMostSources);
    std::partial_sort(order.begin(), order.begin() + ptrdiff_t(count), order.end());
    std::vector<Source> nearest;
    for (size_t at = 0; at < count; ++at) nearest.push_back(sources_[order[at].second]);
    return nearest;
}

SupplyRoute SupplyRoutes::SearchRoute(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const Tile& start = *unitGO.tileGO->tile;
    FindSources();
    const std::vector<Source> sources = NearestSources(start);
    if (sources.empty()) return {};

    int32_t bound = 0;
    int32_t entry = 0;  // the most that a source's own hex adds to the cost of its way
    for (const Source& source : sources) {
        bound = std::max(bound, source.maxCost);
        entry = std::max<int32_t>(entry, source.tile->MPCost);
    }
    static SupplyMemory memory;
    // The cap at 99 keeps hexes with the penalty kImpassable out, however much the best source
    // puts out.
    SupplySearch search(memory, relations_, unit, start, std::min(99, bound));
    // Until a route is found its score is the highest float, so the search goes on. With a best
    // score of 40 and an entry of 3, it ends once cost 44 is settled.
    Route best;
    // A route costs at least what the way to its source does, so the search may end long before the map does.
    while (float(search.settledCost() - entry) <= best.score && search.Advance()) {
        for (size_t rank = 0; rank < sources.size(); ++rank) {
            const Source& source = sources[rank];
            const Node& node = search.node(source.tile->index);
            // A source is traced only in the round that settles its hex, when its way is final.
            if (node.cost != search.settledCost() || node.supplyCost >= source.maxCost) continue;
            Route route = TraceRoute(relations_, search, *source.tile, source.output, start);
            route.rank = rank;
            // Equal scores go to the nearer source, whichever was settled first.
            if (route.score < best.score || (route.score == best.score && rank < best.rank)) best = route;
        }
    }
    if (best.cost >= 100) return {};

    float percentage = std::clamp(100 - best.cost, 0.0f, 100.0f);
    SupplyRoute route;
    const Map& map = *GameData::Instance().map;
    for (int32_t at = best.source->index; at >= 0; at = search.node(at).parent) {
        const Tile& tile = map.links.tile(at);
        route.line.push_back(tile.tileGO);
        // This catches units that the search passed over because they were hidden. The line is
        // kept, but nothing arrives along it.
        if (tile.GroundUnit && !relations_.IsAllied(tile.GroundUnit->OwnerPlayer)) percentage = 0;
    }
    std::reverse(route.line.begin(), route.line.end());

    // Judged by the way alone, before enemies around the unit, the policy and the weather change
    // the share.
    route.isCostly = percentage < 50;
    percentage = WithOrganizedLines(unit, percentage * CalculateSupplyEncirclement(unitGO));
    // Weather comes after the policy and before the clamp, so a surplus can offset it: 80 raised
    // to 120 leaves 96 at a factor of 0.8.
    if (Turn::now().isBadWeather) percentage *= map.IsWinter && map.AllowSnowInWinter ? 0.7f : 0.8f;
    route.percentage = std::clamp(RoundHalfEven(percentage), 0.0f, 100.0f);
    return route;
}

SupplyRoute SupplyRoutes::Find(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const bool goesByLand = Rules::now().complexSupplies && !unit.IsTrain && unit.Type != UnitTypes::Plane &&
                            unit.Type != UnitTypes::Boat;
    if (goesByLand) return SearchRoute(unitGO);
    return {.percentage = std::clamp(WithOrganizedLines(unit, LocalSupplies(unitGO)), 0.0f, 100.0f)};
}

bool SupplyRoutes::Calculate(UnitGO& unitGO) {
    // Without a hex the unit keeps the share and line noted before.
    if (!unitGO.tileGO) return false;
    SupplyRoute route = Find(unitGO);
    unitGO.unit->SupplyPercentage = route.percentage;
    unitGO.supplyLine = std::move(route.line);
    return route.isCostly;
}

// The unit must have an owner and stand on a hex; neither is checked here, unlike in
// CalculateSupplyRoute.
SupplyRoute FindSupplyRoute(const UnitGO& unitGO) {
    return SupplyRoutes(*unitGO.unit->OwnerPlayer).Find(unitGO);
}

bool CalculateSupplyRoute(UnitGO& unitGO) {
    const Player* const owner = unitGO.unit->OwnerPlayer;
    return owner && SupplyRoutes(*owner).Calculate(unitGO);
}

// Shows what was last noted and calculates nothing, so CalculateSupplyRoute has to come first.
void DrawSupplyLine(const UnitGO& unitGO) {
    Board::instance->overlays.supplyLine = {unitGO.supplyLine, unitGO.unit->SupplyPercentage <= 0};
    Tutorial::PerformAction(TutorialActions::CHECK_SUPPLIES_STATUS);
}
