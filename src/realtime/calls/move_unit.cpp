#include "base/log.h"
#include "battle/moves/quick_movement.h"
#include "battle/sight/vision.h"
#include "board/counter_view.h"
#include "board/counters.h"
#include "board/facing.h"
#include "core/players/turn.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "host/routine.h"
#include "ports/sounds.h"
#include "realtime/calls/places.h"

#include <algorithm>

namespace {

constexpr float kSpeed = 25;  // units of the map a second

Routine CR_Step(UnitGO& unitGO, const TileGO& from, const TileGO& to) {
    const QVector2D start(from.position()), end(to.position());
    const float length = start.distanceToPoint(end);
    const double since = Clock::Time();
    for (float way = 0; way < 1;) {
        RotateUnit(unitGO, from, to);
        way = float(Clock::Time() - since) * kSpeed / length;
        unitGO.position = start + (end - start) * std::min(way, 1.0f);
        co_await NextFrame();
    }
}

// If the game was saved while the unit walked, its counter has come as far as the unit was then, and goes on
// from there (PutWalkersOnTheMap). A unit that has taken a town on its way stands in that town already, but
// its counter hasn't set out yet: it walks the whole way.
void SkipWayThatItHasGone(std::vector<Tile::Coordinates>& path, const UnitGO& unitGO) {
    if (QVector2D(FindHex(path.front().X, path.front().Y).position()) == unitGO.position) return;
    const auto isHere = [&](Tile::Coordinates place) { return &FindHex(place.X, place.Y) == unitGO.tileGO; };
    const auto here = std::ranges::find_if(path, isHere);
    if (here != path.end()) path.erase(path.begin(), here);
}

// The player's own turn may begin while a friend's unit still walks: then the camera doesn't follow it.
bool IsOwnTurn() {
    const Player* const playing = Turn::now().currPlayer;
    return playing && playing->IsLocalClientPlayer();
}

// The unit stands already where it arrives; its counter walks there.
Routine CR_MoveUnitToTile(UnitGO& unitGO, std::vector<Tile::Coordinates> path) {
    const Map& map = *GameData::Instance().map;
    bool isHeard = false;
    for (size_t i = 1; i < path.size(); ++i) {
        const TileGO &from = FindHex(path[i - 1].X, path[i - 1].Y), &to = FindHex(path[i].X, path[i].Y);
        if (!isHeard && (!from.isInFogOfWar() || !to.isInFogOfWar())) {
            Sounds::PlayMovementSound(unitGO.unit->GetMovementSound());
            isHeard = true;
        }
        if (!IsOwnTurn()) Follow(to, unitGO.unit->OwnerPlayer);
        const bool jumps = &from == &to || Utils::IsCrossingMapSeam(map, *from.tile, *to.tile);
        if (QuickMovement::IsOn()) {
            unitGO.position = QVector2D(to.position());
            co_await NextFrame();
        } else if (jumps) {
            unitGO.position = QVector2D(to.position());
        } else {
            co_await CR_Step(unitGO, from, to);
        }
    }
}

const ReceivedCall<Calls::MoveUnit> kMoveUnit([](Calls::MoveUnit& call) {
    const auto unit = FindUnit(call.unit);
    if (!unit) return;
    if (call.path.empty()) throw StoredDataError("a way without hexes");
    for (const Tile::Coordinates place : call.path) FindHex(place.X, place.Y);
    if (UnitGO* const unitGO = unit->unitGO) LeaveHex(*unitGO);  // while its type is still the old one
    unit->SyncFromNetwork(*call.unit);
    UnitGO* const unitGO = unit->unitGO;
    if (!unitGO) return Log::Warning("UnitGO is null.");
    unitGO->UpdateCounter();

    const bool isWalk = call.path.size() > 1;
    SkipWayThatItHasGone(call.path, *unitGO);
    TileGO& departure = FindHex(call.path.front().X, call.path.front().Y);
    TileGO& arrival = FindHex(call.path.back().X, call.path.back().Y);
    unitGO->tileGO = &arrival;
    TakeSlot(*unitGO, arrival);
    CounterView::now().showAirUnit = unit->Type == UnitTypes::Plane;
    ShowAbove(*unitGO);
    for (UnitGO* left : {departure.groundUnitGO, departure.airUnitGO}) {
        if (left && left != unitGO) RemoveFogOfWarAroundUnit(*left);
    }
    RemoveFogOfWarAroundUnit(*unitGO);
    if (!isWalk) return Log::Warning("Invalid network path for unit to move (null or < 2)");
    if (call.path.size() < 2) return;
    unitGO->StopRoutines();
    unitGO->StartRoutine(CR_MoveUnitToTile(*unitGO, call.path));
});

}  // namespace
