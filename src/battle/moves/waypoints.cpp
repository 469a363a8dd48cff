#include "battle/moves/waypoints.h"

#include "battle/moves/closed_way.h"
#include "battle/moves/journey.h"
#include "battle/moves/kept_ports.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/mover.h"
#include "battle/moves/reach.h"
#include "battle/moves/swap.h"
#include "battle/moves/walk.h"
#include "battle/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/kept_words.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "i18n/translate.h"

#include <ranges>

namespace {

// The hex at which the unit would freeze to death: it rests before that hex until it is well.
auto FindEndByWinter(const Unit& unit, auto& path) {
    return std::ranges::find_if(path, [&unit, health = unit.CurrHP](const TileGO* hex) mutable {
        health -= GetWinterLoss(unit, *hex->tile);
        return health <= 0;
    });
}

// Cuts the path after the last hex with room for the unit that this turn's movement pays for. Hexes count
// with their plain costs, for planes with one point each. Beside an enemy the walk ends.
void ShortenToThisTurn(const Unit& unit, std::vector<TileGO*>& path) {
    const Mover mover(unit, Mover::Search::Way, {.isBoat = unit.FilterType == UnitFilters::Boat});
    int32_t left = unit.CurrMP;
    auto end = std::ranges::find_if(path, [&](const TileGO* hex) {
        left -= mover.kind == Mover::Kind::Aircraft ? 1 : hex->tile->MPCost;
        const bool isTooFar = left < 0;
        if (mover.IsHindered(*hex->tile, 0)) left = 0;
        return isTooFar;
    });
    end = std::min(end, FindEndByWinter(unit, path));
    while (end != path.begin() && FindHolder(unit, *(*std::prev(end))->tile)) --end;
    path.erase(end, path.end());
}

std::vector<TileGO*> FindReach(UnitGO& unitGO) {
    std::vector<TileGO*> shown = std::move(unitGO.listOfpotentialTiles);
    FindPotentialTiles(unitGO);
    return std::exchange(unitGO.listOfpotentialTiles, std::move(shown));
}

// The path up to the first free hex that the unit can really reach. Fast troops pay less on open land than
// the plain costs, and so get past friends behind whom ShortenToThisTurn lets them stay.
std::vector<TileGO*> FindWayPastFriends(UnitGO& unitGO, std::vector<TileGO*> path) {
    const Unit& unit = *unitGO.unit;
    const Unit* const first = FindHolder(unit, *path.front()->tile);
    if (first && !AreOwnersAllied(unit, *first)) return {};
    const std::vector<TileGO*> reach = FindReach(unitGO);
    const auto room = std::ranges::find_if(path, [&](TileGO* hex) {
        return !FindHolder(unit, *hex->tile) && std::ranges::count(reach, hex) > 0;
    });
    if (room >= FindEndByWinter(unit, path)) return {};
    path.erase(std::next(room), path.end());
    return path;
}

// A way to a free hex beside the friends who fill the way ahead, if that brings the unit nearer to the
// target.
std::vector<TileGO*> FindWayBesideFriends(UnitGO& unitGO, const std::vector<TileGO*>& way, Tile& target) {
    const Unit* const first = FindHolder(*unitGO.unit, *way.front()->tile);
    if (!first || !AreOwnersAllied(*unitGO.unit, *first)) return {};
    std::vector<TileGO*> steps = FindJourney(unitGO, target, true).path;
    ShortenToThisTurn(*unitGO.unit, steps);
    const auto distanceFrom = [&target](const TileGO& hex) {
        return Utils::GetHeuristicDistance(*hex.tile, target);
    };
    if (!steps.empty() && distanceFrom(*steps.back()) >= distanceFrom(*unitGO.tileGO)) steps.clear();
    return steps;
}

// This turn's share of the way; none when the unit has to wait.
std::vector<TileGO*> FindStepsOfToday(UnitGO& unitGO, const std::vector<TileGO*>& way, Tile& target) {
    std::vector<TileGO*> steps = way;
    ShortenToThisTurn(*unitGO.unit, steps);
    if (steps.empty()) steps = FindWayPastFriends(unitGO, way);
    return steps.empty() ? FindWayBesideFriends(unitGO, way, target) : steps;
}

bool IsInCrowdAround(const Tile& town, const UnitGO& unitGO) {
    return Utils::GetHeuristicDistance(*unitGO.tileGO->tile, town) <= kCrowdAroundTown;
}

// The friend ahead with whom the unit can change places on a narrow way. The change must bring that friend
// nearer to his own goal, too: else he would come back.
UnitGO* FindOncomingFriend(const UnitGO& unitGO, const TileGO& ahead) {
    const Unit* const other = FindHolder(*unitGO.unit, *ahead.tile);
    if (!other || !GoesOn(*other) || !CanSwapUnits(unitGO, other->unitGO)) return nullptr;
    const Tile* const target = FindFirstWaypoint(*other);
    if (!target) return nullptr;
    const Journey journey = FindJourney(*other->unitGO, *target);
    const auto distanceFrom = [target](const TileGO& hex) {
        return Utils::GetHeuristicDistance(*hex.tile, *target);
    };
    const bool comesNearer = journey.end == Journey::End::FullTarget
                                 ? distanceFrom(*unitGO.tileGO) < distanceFrom(ahead)
                                 : !journey.path.empty() && journey.path.front() == unitGO.tileGO;
    return comesNearer ? other->unitGO : nullptr;
}

}  // namespace

bool MoveToWayPoint(UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    if (unit.HasMoved && !unit.IsRecon && !OwnerHas(unit, Policies::Type::Careful_planning)) return true;
    if (WaitsForShip(unit)) return true;
    SelectUnit(unitGO, true);
    unitGO.listOfpotentialTiles.clear();
    // The player may have marked the hex where the unit stands.
    while (FindFirstWaypoint(unit) == unitGO.tileGO->tile) GiveUpWaypoint(*unitGO.unit);
    if (unit.Waypoints->empty()) return true;
    Tile* const target = FindFirstWaypoint(unit);
    const Journey journey = target ? FindJourney(unitGO, *target) : Journey();
    const bool hasArrived = journey.end == Journey::End::FullTarget && IsInCrowdAround(*target, unitGO);
    if (hasArrived && target->enumType == TileTypes::HARBOUR && unit.Waypoints->size() > 1) {
        GiveUpWaypoint(unit);  // whoever sails from the port has come there first
        return MoveToWayPoint(unitGO);
    }
    unit.EnemiesSeen = journey.enemiesSeen;
    unit.HasSetOut = !journey.path.empty();
    const bool hadNoWay = std::exchange(unit.HasNoWay, journey.path.empty() && !hasArrived);
    if (journey.path.empty()) {
        // The owner is told once. The unit's card says why as long as the unit stands there.
        const bool isKnown = std::exchange(unit.IsHeldUp, true) && hadNoWay;
        if (unit.HasNoWay && !isKnown) TellOfHalt(unit, WriteClosedWay(unitGO, *target));
        return true;
    }
    unitGO.currentPath = FindStepsOfToday(unitGO, journey.path, *target);
    if (unitGO.currentPath.empty()) {
        UnitGO* const friendGO = FindOncomingFriend(unitGO, *journey.path.front());
        if (friendGO) SwapUnits(unitGO, *friendGO);
        const Unit* const holder = FindHolder(unit, *target);
        const bool isKept = !friendGO && holder && !GoesOn(*holder);
        if (isKept && (unit.IsOnBoat || SailsOnFrom(*target, unit))) {
            const bool isKnown = std::exchange(unit.IsHeldUp, true) && hadNoWay;
            unit.HasNoWay = true;
            if (!isKnown) TellOfHalt(unit, WriteWords({"halt.friends"}));
        }
        return friendGO != nullptr;
    }
    unitGO.StartRoutine(CR_MoveUnitToAllTilesOfItsPath(unitGO, *target->tileGO));
    return true;
}

QString DescribeHalt(UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    Tile* const target = FindFirstWaypoint(unit);
    // What is visible goes by whose turn it is: in an enemy's turn the answer would betray what that enemy
    // sees.
    const Player* const current = Turn::now().currPlayer;
    if (!target || !current || !current->IsAlliedWith(unit.OwnerPlayer)) return {};
    if (target == unitGO.tileGO->tile)
        return WaitsForShip(unit) ? ReadWords(WriteNeedOfShip(*target)) : QString();
    if (unit.CurrAutonomy <= 0) return Translate("refusal.no fuel");
    if (!unit.CanMove() || WillLeaveKeptPort(unitGO)) return {};
    const std::vector<TileGO*> way = FindJourney(unitGO, *target).path;
    if (way.empty()) return DescribeClosedWay(unitGO, *target);
    if (!FindStepsOfToday(unitGO, way, *target).empty()) return {};
    if (FindEndByWinter(unit, way) == way.begin()) return Translate("halt.winter");
    const Tile& next = *way.front()->tile;
    if (const Unit* const holder = FindHolder(unit, next)) {
        const bool leavesFirst = !unit.IsHeldUp && GoesOn(*holder) && !WaitsForShip(*holder);
        return leavesFirst ? QString() : Translate("halt.friends");
    }
    if (unit.CurrAutonomy < next.MPCost) return Translate("refusal.no fuel");
    const bool isSlowed = Turn::now().isBadWeather && unit.NumberOfTimesTheUnitMoved == 0;
    return isSlowed ? Translate("refusal.bad weather") : QString();
}

bool IsAtTakenWaypoint(UnitGO& unitGO) {
    Tile* const target = FindFirstWaypoint(*unitGO.unit);
    return target && IsInCrowdAround(*target, unitGO) &&
           FindJourney(unitGO, *target).end == Journey::End::FullTarget;
}

void GiveUpWaypoint(Unit& unit) {
    unit.IsHeldUp = false;      // that was on the way to this waypoint
    constexpr int kBeside = 5;  // hexes from a full town: near enough to have arrived
    const Tile* const target = FindFirstWaypoint(unit);
    if (!target) return;
    const Tile& here = *unit.unitGO->tileGO->tile;
    if (Utils::GetHeuristicDistance(here, *target) <= kBeside || unit.Waypoints->size() > 1) {
        RemoveReachedWaypoint(unit, *target);
    } else {
        unit.Waypoints->erase(unit.Waypoints->begin());
        TellOfHalt(unit, WriteWords({"halt.friends"}));
    }
}
