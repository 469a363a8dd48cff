#include "battle/moves/journey_map.h"

#include "battle/moves/kept_waypoints.h"
#include "core/persistence/game_data.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"

constexpr int32_t kBeachhead = 2;  // hexes around a friend's place that count as his country

// Whether it is enough to come to the side of the friend who holds the target: he stays there, or the unit
// has another waypoint after this one.
static bool IsReachedBeside(const Unit& holder, const Unit& unit, const Tile& target) {
    const bool goesOn = FindFirstWaypoint(unit) == &target && FindWaypoint(unit, 1);
    return goesOn || !holder.IsOnJourney();
}

JourneyMap::JourneyMap(Memory& memory, const Unit& unit, const Tile& start, const Tile& target,
                       std::vector<Coordinates>& met, Order order)
    : hexes_(memory.hexes),
      links_(GameData::Instance().map->links),
      mover_(unit, Mover::Search::Way,
             {.isBoat = unit.FilterType == UnitFilters::Boat,
              .hasRested = true,
              .fightsItsWay = true,
              .remembered = &memory.met}),
      known_(mover_, memory.met, met),
      pace_(mover_),
      target_(target),
      isInHurry_(order.isInHurry),
      passesPort_(order.sailsOn && unit.IsOnBoat) {
    hexes_.begin(links_.size());
    const Unit* const holder = known_.SeenOn(target);
    const bool isHeldByFriend = holder && mover_.IsAllied(holder->OwnerPlayer);
    // Troops ashore who want to sail on have to reach the port itself, whoever holds it.
    isFriends_ = order.sailsOn ? passesPort_ : isHeldByFriend && IsReachedBeside(*holder, unit, target);
    isEnemys_ = known_.IsHeldByEnemy(target);
    const bool isAtSea = mover_.kind == Mover::Kind::Embarked;
    if (isAtSea && target.enumType != TileTypes::SEA && !passesPort_) pace_.PlanToLand(memory.met);
    const Tile* const port = FindPortLeft(unit);
    const auto canMarch = [this](const Tile& tile) { return pace_.march().IsOpen(tile); };
    leavesCoast_ = pace_.isLanding() && port && CountSteps(*port, target, canMarch);
    isAmongEnemies_ = !pace_.isLanding() && known_.IsBesideEnemy(start);
}

void JourneyMap::LookAt(int32_t index, Hex& hex) {
    const Tile& tile = links_.tile(index);
    hex.isKnown = true;
    hex.isSea = Pace::IsSea(tile);
    hex.distance = Utils::GetHeuristicDistance(target_, tile);
    hex.isEnemys = mover_.IsEnemy(tile.terrainOwner) && (isEnemys_ || hex.distance > kBeachhead);
    hex.holder = FindHolderOf(tile);
    hex.step = pace_.GetStep(tile, index == target_.index);
    const bool mayLand = pace_.isLanding() && !hex.isSea;  // also where troops can't march
    const bool isClosed = hex.step.cost == Mover::kClosed && !mayLand;
    if (!isClosed || mover_.IsBlocked(tile)) known_.Remember(tile);
    if (isClosed) return;
    if (hex.step.isHindered) {
        for (const Tile* near : tile.neighbours) known_.Remember(*near);
    }
    // Troops who march wait beside a port rather than in it: others go aboard there.
    const bool isPort = tile.enumType == TileTypes::HARBOUR && mover_.kind == Mover::Kind::Land;
    const bool isFree = hex.holder == Holder::Nobody && !isPort;
    hex.penalty = uint8_t(isFree ? mover_.GetPenalty(tile) : kMostPenalty);
}

JourneyMap::Holder JourneyMap::FindHolderOf(const Tile& tile) const {
    if (passesPort_ && &tile == &target_) return Holder::Staying;
    const Unit* const holder = known_.SeenOn(tile);
    if (!holder) return Holder::Nobody;
    if (known_.IsEnemy(holder)) return Holder::Enemy;
    // A friend who took a step in his last turn will soon go on.
    const bool goesOn = holder->IsOnJourney() || holder->NumberOfTimesTheUnitMoved > 0;
    return goesOn && !isInHurry_ ? Holder::Passing : Holder::Staying;
}

// A friend on the march will have made room by then, but not close to the target, where he is about to rest.
// A unit rests beside enemies only where it is sent against one, or sets out from among them.
bool JourneyMap::HasRoom(int32_t index) {
    const Hex& hex = At(index);
    if (hex.holder == Holder::Passing ? hex.distance <= 2 : hex.holder != Holder::Nobody) return false;
    return isEnemys_ || isAmongEnemies_ || !known_.IsBesideEnemy(links_.tile(index));
}

const JourneyMap::Hex& JourneyMap::LookAtBeach(int32_t index) {
    Hex& hex = hexes_[index];
    if (hex.landing != kUnknown) return hex;
    const Tile& tile = links_.tile(index);
    hex.landing = pace_.isLanding() ? pace_.GetLandingStep(tile) : Mover::kClosed;
    const bool isRisky = !HasRoom(index) || (!isEnemys_ && hex.isEnemys);
    hex.daysToAvoid = isRisky ? 2 : 0;
    return hex;
}

bool JourneyMap::IsClosed() {
    return At(target_.index).step.cost == Mover::kClosed &&
           LookAtBeach(target_.index).landing == Mover::kClosed;
}

std::optional<JourneyMap::Stage> JourneyMap::GoOn(const Stage& from, int32_t to, Others others) {
    const Hex& hex = At(to);
    const bool isTarget = to == target_.index, lands = from.isAfloat && !hex.isSea;
    const bool hasLanded = mover_.kind == Mover::Kind::Embarked && !from.isAfloat;
    if (hasLanded && hex.isSea) return {};  // troops go aboard again only in a port
    Pace::Step step = hex.step;
    if (lands) step.cost = LookAtBeach(to).landing;
    if (step.cost == Mover::kClosed) return {};

    Stage next{.hex = to,
               .time = pace_.GetEnd(from.time, step, lands && !isTarget),
               .penalty = from.penalty + hex.penalty,
               .isAfloat = from.isAfloat && hex.isSea};
    if (lands && !isTarget) next.time += hex.daysToAvoid * pace_.day();
    // In an enemy's country they have to fight their way: a hex beside his units takes them a day longer.
    if (hasLanded && hex.isEnemys) next.time += step.isHindered ? pace_.day() : step.cost;
    // They have taken a ship to be spared this march, so it counts twice.
    if (hasLanded && leavesCoast_) next.time += step.cost;
    if (others == Others::Ignored) return next;

    const bool isFriends = hex.holder == Holder::Staying;
    // Troops who land go for the target even if an enemy holds it: how near they get they find out ashore.
    const bool isEnemys = hex.holder == Holder::Enemy && !(hasLanded && isTarget);
    if (isEnemys || (isFriends && lands) || from.sinceRoom + step.cost > pace_.day()) return {};
    if (isFriends) next.sinceRoom = step.isHindered ? pace_.day() : from.sinceRoom + step.cost;
    return next;
}
