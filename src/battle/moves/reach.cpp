#include "battle/moves/reach.h"

#include "battle/combat/targets.h"
#include "battle/moves/mover.h"
#include "battle/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/world/map.h"
#include "core/world/tile_notes.h"
#include "ports/peers.h"
#include "units/unit_words.h"

namespace {

constexpr int32_t kClosed = -1;

int32_t GetStepOverLand(const Mover& mover, const Tile& tile) {
    const bool isSea = tile.enumType == TileTypes::SEA && !tile.Bridge && !tile.isFrozen;
    if (isSea || mover.IsTooRough(tile) || mover.IsBlocked(tile)) return kClosed;
    int32_t step = GetTerrainCost(mover.unit, tile);
    if (tile.isFrozen) return step;
    if (tile.enumType == TileTypes::RIVER) {
        if (!mover.HasAlliedPontoon(tile)) {
            if (!mover.canMoveOnRivers) return kClosed;
            step = mover.MP;
        } else if (!mover.canMoveOnRivers) {
            step = 0;
        }
    }
    if (!tile.IsBridgeDestroyed) return step;
    if (mover.unit.IsEngineers) return std::max(mover.MP - 1, 0);
    return mover.unit.IsAmphibious ? step : kClosed;
}

// Troops at sea land only beside the hex where they are.
int32_t GetStepFromBoat(const Mover& mover, const Tile& tile, const Tile& start) {
    const bool isDeepRiver = tile.enumType == TileTypes::RIVER && !mover.canMoveOnRivers;
    if (tile.isFrozen || mover.IsTooRough(tile) || isDeepRiver || mover.IsBlocked(tile)) return kClosed;
    if (tile.enumType == TileTypes::SEA) return tile.MPCost;
    const bool isNear =
        std::find(start.neighbours.begin(), start.neighbours.end(), &tile) != start.neighbours.end();
    return isNear ? mover.MP : kClosed;
}

int32_t GetStepByRail(const Mover& mover, const Tile& tile) {
    if (tile.IsBridgeDestroyed || !mover.HasTracks(tile) || mover.IsBlocked(tile)) return kClosed;
    const bool isForeign = tile.terrainOwner && !mover.IsAllied(tile.terrainOwner);
    return isForeign && !mover.unit.IsArmouredTrain ? kClosed : tile.MPCost;
}

int32_t GetStep(const Mover& mover, const Tile& tile, const Tile& start) {
    if (tile.terrainOwner && mover.IsNeutral(tile.terrainOwner)) return kClosed;
    switch (mover.kind) {
        case Mover::Kind::Aircraft:
            return mover.IsBlocked(tile) ? kClosed : 1;
        case Mover::Kind::Boat:
            return tile.isFrozen || !mover.CanSail(tile) || mover.IsBlocked(tile) ? kClosed : tile.MPCost;
        case Mover::Kind::Embarked:
            return GetStepFromBoat(mover, tile, start);
        case Mover::Kind::Train:
            return GetStepByRail(mover, tile);
        case Mover::Kind::Land:
            return GetStepOverLand(mover, tile);
    }
    return kClosed;
}

bool CanStopOn(const Mover& mover, const Tile& tile) {
    if (mover.kind == Mover::Kind::Aircraft) return !tile.AirUnit || !mover.Sees(tile);
    if (!tile.GroundUnit) return true;
    return tile.GroundUnit->IsMine ? !mover.IsAllied(tile.GroundUnit->OwnerPlayer) : !mover.Sees(tile);
}

struct Note {
    int32_t cost = std::numeric_limits<int32_t>::max();
    int16_t step = 0;
    bool isKnown = false;  // step and hindrance are worked out
    bool isHindered = false;
};

// Hexes in the order in which they are first reached.
std::vector<int32_t> FindHexes(const Mover& mover, const Tile& start) {
    static TileNotes<Note> notes;
    static std::vector<int32_t> queue;
    const HexLinks& links = GameData::Instance().map->links;
    notes.begin(links.size());
    notes[start.index].cost = 0;
    queue.assign(1, start.index);
    std::vector<int32_t> reached;
    for (size_t next = 0; next < queue.size(); ++next) {
        const int32_t costHere = notes[queue[next]].cost;
        for (const int32_t index : links.of(queue[next])) {
            if (index == start.index) continue;
            Note& note = notes[index];
            if (!std::exchange(note.isKnown, true)) {
                const Tile& tile = links.tile(index);
                note.step = int16_t(GetStep(mover, tile, start));
                note.isHindered = note.step != kClosed && mover.IsHindered(tile, note.step);
            }
            if (note.step == kClosed || costHere + note.step > mover.MP) continue;
            const int32_t cost = note.isHindered ? mover.MP : costHere + note.step;
            if (cost >= note.cost) continue;
            if (note.cost == std::numeric_limits<int32_t>::max()) reached.push_back(index);
            note.cost = cost;
            queue.push_back(index);
        }
    }
    return reached;
}

// In a room the units of the others are not for this player to move.
bool IsCommandedElsewhere(const Unit& unit) {
    const Player* const current = Session::now().currPlayer;
    return current && !current->IsComputer && Peers::IsRealtimeMultiplayer() && unit.OwnerPlayer &&
           !unit.OwnerPlayer->IsLocalClientPlayer();
}

}  // namespace

void FindPotentialTiles(UnitGO& unitGO) {
    unitGO.listOfpotentialTiles.clear();
    const Unit& unit = *unitGO.unit;
    if (!unitGO.tileGO || !unit.CanMove() || IsCommandedElsewhere(unit)) return;
    const Mover mover(unit, !unit.IsOnBoat && unit.Type == UnitTypes::Boat, unitGO.isRetreating);
    const HexLinks& links = GameData::Instance().map->links;
    for (const int32_t index : FindHexes(mover, *unitGO.tileGO->tile)) {
        const Tile& tile = links.tile(index);
        if (CanStopOn(mover, tile)) unitGO.listOfpotentialTiles.push_back(tile.tileGO);
    }
}

void ShowPotentialPaths(UnitGO& unitGO) {
    FindPotentialTiles(unitGO);
    if (IsCommandedElsewhere(*unitGO.unit)) return;
    DestroyPotentialTilesAboveMap();
    ShowPotentialTargets(unitGO);
    Session& session = Session::now();
    const auto isComputer = [](const Player* player) { return player && player->IsComputer; };
    if (isComputer(session.currPlayer) || isComputer(unitGO.unit->OwnerPlayer)) return;
    session.listOfPotentialTilesAboveTheMap = unitGO.listOfpotentialTiles;
    if (session.selectedUnitGO) ShowPotentialtileColor(false);
}
