/*
 * Finds the hexes that a unit can enter with its movement points, and words the reasons why it
 * can't move. FindPotentialTiles and IsPlaceTaken both build a Mover, let FindHexes spread out
 * from the unit's hex, and ask CanStopOn whether a walk may end on a hex. The list kept in the
 * unit is a snapshot: IsInReach merely looks it up, so the list must be filled again after a
 * change that affects the way.
 */
#include "battle/moves/reach.h"

#include "battle/moves/mover.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile_notes.h"

namespace {

// Troops at sea land only beside the hex where they are.
bool CanLand(const Mover& mover, const Tile& tile, const Tile& start) {
    return mover.kind == Mover::Kind::Embarked &&
           std::find(start.neighbours.begin(), start.neighbours.end(), &tile) != start.neighbours.end();
}

bool CanStopOn(const Mover& mover, const Tile& tile) {
    if (mover.kind == Mover::Kind::Aircraft) return !tile.AirUnit || !mover.Sees(tile);
    if (!tile.GroundUnit) return true;
    // A mine blocks only when its owner is an ally. Another unit blocks only when the mover sees
    // it, so a hidden unit leaves its hex in the list.
    return tile.GroundUnit->IsMine ? !mover.IsAllied(tile.GroundUnit->OwnerPlayer) : !mover.Sees(tile);
}

struct ReachNote {
    int32_t cost = std::numeric_limits<int32_t>::max();
    int16_t step = 0;
    bool isKnown = false;  // step and hindrance are worked out
    bool isHindered = false;
};

// Hexes in the order in which they are first reached.
std::vector<int32_t> FindHexes(const Mover& mover, const Tile& start) {
    static TileNotes<ReachNote> notes;
    static std::vector<int32_t> queue;
    const HexLinks& links = GameData::Instance().map->links;
    notes.begin(links.size());
    notes[start.index].cost = 0;
    queue.assign(1, start.index);
    std::vector<int32_t> reached;
    // A hex is queued again when a cheaper way to it turns up, so that the hexes behind it are
    // corrected too. The loop counts by index because push_back may move the queue's memory.
    for (size_t next = 0; next < queue.size(); ++next) {
        const int32_t costHere = notes[queue[next]].cost;
        for (const int32_t index : links.of(queue[next])) {
            if (index == start.index) continue;
            ReachNote& note = notes[index];
            if (!std::exchange(note.isKnown, true)) {
                const Tile& tile = links.tile(index);
                note.step = int16_t(mover.GetStep(tile, CanLand(mover, tile, start)));
                note.isHindered = note.step != Mover::kClosed && mover.IsHindered(tile, note.step);
            }
            if (note.step == Mover::kClosed || costHere + note.step > mover.MP) continue;
            // A hindered hex uses up all points. With MP 4, a step of 1 from the start makes its
            // cost 4; a further step of 1 would need 5 and is refused.
            const int32_t cost = note.isHindered ? mover.MP : costHere + note.step;
            if (cost >= note.cost) continue;
            if (note.cost == std::numeric_limits<int32_t>::max()) reached.push_back(index);
            note.cost = cost;
            queue.push_back(index);
        }
    }
    return reached;
}

}  // namespace

Refusal AskMove(const Unit& unit) {
    if (unit.CurrAutonomy <= 0) return {"refusal.no fuel"};
    return unit.CanMove() ? Refusal() : TellWhatItDid(unit);
}

Refusal TellWhatItDid(const Unit& unit) {
    if (unit.ActionPoints == 0) return {"refusal.no actions"};
    return {unit.NumberOfTimesTheUnitMoved > 0 ? "refusal.has moved" : "refusal.has acted"};
}

static Mover MoverOf(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    // A unit in retreat sees everything, so units hidden from its owner block it too and it isn't
    // sent onto them.
    return {
        unit,
        Mover::Search::Reach,
        {.isBoat = !unit.IsOnBoat && unit.Type == UnitTypes::Boat, .seesEverything = unitGO.isRetreating}};
}

void FindPotentialTiles(UnitGO& unitGO) {
    unitGO.listOfpotentialTiles.clear();
    if (!unitGO.tileGO || unitGO.isMoving || !unitGO.unit->CanMove()) return;
    const Mover mover = MoverOf(unitGO);
    const HexLinks& links = GameData::Instance().map->links;
    for (const int32_t index : FindHexes(mover, *unitGO.tileGO->tile)) {
        const Tile& tile = links.tile(index);
        if (CanStopOn(mover, tile)) unitGO.listOfpotentialTiles.push_back(tile.tileGO);
    }
}

bool IsInReach(const UnitGO& unitGO, const TileGO* hex) {
    return std::ranges::find(unitGO.listOfpotentialTiles, hex) != unitGO.listOfpotentialTiles.end();
}

bool IsPlaceTaken(const UnitGO& unitGO, const TileGO& hex) {
    const Mover mover = MoverOf(unitGO);
    const Tile& place = *hex.tile;
    return !CanStopOn(mover, place) &&
           std::ranges::count(FindHexes(mover, *unitGO.tileGO->tile), place.index) > 0;
}
