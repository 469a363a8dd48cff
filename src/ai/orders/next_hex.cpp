#include "ai/orders/movement.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "battle/moves/mover.h"
#include "battle/moves/reach.h"
#include "battle/places_around.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit_words.h"

namespace {

bool IsShipInNeed(const Unit& unit) {
    return unit.Type == UnitTypes::Boat &&
           (unit.GetHPPercent(false) < 0.9f || (unit.MaxAmmo >= 1 && unit.CurrAmmo == 0) ||
            float(unit.CurrAutonomy) < 0.15f * float(unit.MaxAutonomy));
}

int32_t GetCost(const Unit& unit, const Tile& tile) {
    if (unit.Type == UnitTypes::Plane) return 1;
    return unit.IsOnBoat && tile.enumType != TileTypes::SEA ? unit.CurrMP : GetTerrainCost(unit, tile);
}

// Planes and ships pass ports, where troops wait for a ship.
bool AreTroops(const Unit& unit) {
    return unit.Type != UnitTypes::Plane && unit.Type != UnitTypes::Boat;
}

struct TurnOfWay {
    size_t length = 0;  // hexes of the way that the unit can reach this turn
    bool isToEmbark = false;
    TileGO* harbour = nullptr;
};

TurnOfWay GetTurnOfWay(const UnitGO& unitGO) {
    const Neighbours& around = unitGO.tileGO->tile->neighbours;
    TurnOfWay turn;
    int32_t cost = 0;
    TileGO* before = nullptr;
    for (TileGO* hex : unitGO.AIpathToVP) {
        const Tile& tile = *hex->tile;
        const bool isFromPort = before && before->tile->enumType == TileTypes::HARBOUR;
        if (isFromPort && tile.enumType == TileTypes::SEA && AreTroops(*unitGO.unit)) {
            turn.isToEmbark = true;
            if (std::find(around.begin(), around.end(), before->tile) != around.end()) turn.harbour = before;
        }
        cost += GetCost(*unitGO.unit, tile);
        if (cost > unitGO.unit->CurrMP) break;
        ++turn.length;
        before = hex;
        // The engineers mend the bridge before they go on.
        if (unitGO.unit->IsEngineers && tile.IsBridgeDestroyed) break;
    }
    return turn;
}

struct Candidate {
    TileGO* hex;
    float score;        // the lowest is the best
    size_t perils = 0;  // warships that would find troops there at sea
};

std::vector<Candidate> RateHexes(const UnitGO& unitGO, TurnOfWay& turn, const TileGO* objective,
                                 bool mayLand) {
    const auto begin = unitGO.AIpathToVP.begin(), end = begin + ptrdiff_t(turn.length);
    const TileGO& reachEnd = *end[-1];
    std::optional<WarshipsInSight> warships;
    if (unitGO.unit->IsOnBoat) warships.emplace();
    std::vector<Candidate> candidates;
    candidates.reserve(unitGO.listOfpotentialTiles.size());
    for (TileGO* hex : unitGO.listOfpotentialTiles) {
        if (unitGO.unit->IsOnBoat &&
            IsLandingOnDifferentLandmass(*hex->tile, objective ? objective->tile : nullptr)) {
            continue;
        }
        const bool isShore = hex->tile->enumType != TileTypes::SEA && !IsOwnLand(*hex->tile);
        if (unitGO.unit->IsOnBoat && !mayLand && isShore) continue;
        const auto onWay = std::find(begin, end, hex);
        const bool isAtSea = warships && hex->tile->enumType == TileTypes::SEA;
        candidates.push_back({hex, onWay != end ? -float(onWay - begin) : GetDistance(*hex, reachEnd),
                              isAtSea ? warships->CountInReachOf(*hex->tile) : 0});
        if (turn.isToEmbark && hex->tile->enumType == TileTypes::HARBOUR) {
            turn.harbour = hex;
            break;
        }
    }
    return candidates;
}

bool IsUnseenEnemyTown(const Tile& tile) {
    return tile.IsVictoryPoint && !tile.isVisible() && tile.ownerPlayer &&
           tile.ownerPlayer->isAtWarWithCurrentPlayer;
}

bool IsFragile(const Unit& unit) {
    return unit.IsCarrier || unit.IsCommander || unit.FilterType == UnitFilters::AA ||
           (unit.FilterType == UnitFilters::Artillery && unit.Range > 1);
}

bool IsSafe(const Unit& unit, const TileGO& hex) {
    const Tile& tile = *hex.tile;
    if (unit.IsCarrier) return WarshipsInSight().CountInReachOf(tile) == 0;
    if (!tile.isVisible() && unit.Type != UnitTypes::Tank) return false;
    if (IsUnseenEnemyTown(tile) || std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                                               [](const Tile* near) { return IsUnseenEnemyTown(*near); })) {
        return false;
    }
    return unit.FilterType == UnitFilters::AA || !AreThereEnemiesAround(hex, 1, false, false);
}

// Troops at sea rather wait before a fleet than sail into its guns, or to and fro. If they lie safe, they
// come no nearer than the fleet could follow in a turn. `candidates` are sorted.
bool WaitsForSafeSeas(const UnitGO& unitGO, const std::vector<Candidate>& candidates, float ownScore) {
    const Tile& here = *unitGO.tileGO->tile;
    if (!unitGO.unit->IsOnBoat || here.enumType != TileTypes::SEA || candidates.back().perils == 0)
        return false;
    const WarshipsInSight warships;
    const size_t perils = warships.CountInReachOf(here);
    const Candidate& best = candidates.front();
    const Tile& next = *best.hex->tile;
    const bool isNoBetter = best.perils == perils && best.score >= ownScore;
    const bool comesNearer = perils == 0 && next.enumType == TileTypes::SEA &&
                             warships.CountInReachOf(next, 1) > warships.CountInReachOf(here, 1);
    return perils < best.perils || comesNearer || (isNoBetter && perils < candidates.back().perils);
}

// Where the way is crowded no unit steps back only to move: if it can't get nearer than `ownScore`, it stays.
// Troops aboard make room, or the port stays blocked, and keep clear of warships before they get nearer.
TileGO* PickBest(const UnitGO& unitGO, std::vector<Candidate>& candidates, float ownScore) {
    const Unit& unit = *unitGO.unit;
    const bool isShip = unit.FilterType == UnitFilters::Boat;
    const bool isFragile = IsFragile(unit);
    const bool canStay = !unit.IsOnBoat && (!isFragile || IsSafe(unit, *unitGO.tileGO));
    SortLowestFirst(candidates, [](const Candidate& candidate) { return candidate.score; });
    SortLowestFirst(candidates, [](const Candidate& candidate) { return candidate.perils; });
    if (WaitsForSafeSeas(unitGO, candidates, ownScore)) return nullptr;
    for (const Candidate& candidate : candidates) {
        if (canStay && candidate.score >= ownScore) return nullptr;
        const bool isBadForShip = isShip && candidate.hex->tile->enumType == TileTypes::HARBOUR;
        if (!isBadForShip && (!isFragile || IsSafe(unit, *candidate.hex))) return candidate.hex;
    }
    return nullptr;
}

// The unit's reach knows shorter ways than the plan, which keeps clear of enemies.
TileGO* FindOpenTownInReach(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (!AreTroops(unit)) return nullptr;
    const auto& way = unitGO.AIpathToVP;
    const auto town = std::find_if(way.begin(), way.end(), [&](const TileGO* hex) {
        const Tile& tile = *hex->tile;
        const bool isOpen = tile.IsVictoryPoint && tile.Capturable && tile.isVisible() && !tile.GroundUnit;
        return isOpen && tile.ownerPlayer && tile.ownerPlayer->isAtWarWithCurrentPlayer &&
               IsInReach(unitGO, hex) && (!IsFragile(unit) || IsSafe(unit, *hex));
    });
    return town == way.end() ? nullptr : *town;
}

// Troops wait in a port that nobody else guards, or whose waters are full: if they stepped aside, they would
// only come back.
bool WaitsForItsShip(const UnitGO& unitGO, const std::vector<Candidate>& candidates) {
    const bool isInPort = unitGO.tileGO->tile->enumType == TileTypes::HARBOUR;
    return isInPort && AreTroops(*unitGO.unit) &&
           unitGO.AIpathToVP.front()->tile->enumType == TileTypes::SEA &&
           std::none_of(candidates.begin(), candidates.end(),
                        [](const Candidate& candidate) { return candidate.score <= 0; });
}

}  // namespace

TileGO* GetClickedTile(const UnitGO& unitGO, const TileGO* objective, bool mayLand) {
    const Unit& unit = *unitGO.unit;
    if (IsShipInNeed(unit) && IsThereACertainTileAround(*unitGO.tileGO->tile, Places::Harbour))
        return nullptr;
    if (TileGO* const town = FindOpenTownInReach(unitGO)) return town;
    TurnOfWay turn = GetTurnOfWay(unitGO);
    if (turn.length == 0) return nullptr;
    std::vector<Candidate> candidates = RateHexes(unitGO, turn, objective, mayLand);
    if (candidates.empty()) return nullptr;
    if (turn.isToEmbark && !unit.IsOnBoat && turn.harbour) return turn.harbour;
    if (WaitsForItsShip(unitGO, candidates)) return nullptr;
    const TileGO& reachEnd = *unitGO.AIpathToVP[turn.length - 1];
    return PickBest(unitGO, candidates, GetDistance(*unitGO.tileGO, reachEnd));
}
