// A drawn field with a unit of Finland that is to walk.
#pragma once

#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "support/drawn_field.h"
#include "support/errors.h"

#include <gtest/gtest.h>

// Finland's turn, played by a person. Its infantry stands on A.
class WalkField : public DrawnField {
  public:
    explicit WalkField(const Drawing& rows, const Unit& kind = Kinds::Infantry())
        : DrawnField(rows), unit(put("Finland", kind, 'A')), unitGO(*unit.unitGO) {
        TakeTurn(player("Finland"));
        war("Finland", "Soviet Union");
    }
    bool order(char place) {
        FindPotentialTiles(unitGO);
        return MoveUnitToTile(unitGO, at(place));
    }
    char place() { return letterAt(*unitGO.tileGO->tile); }
    void finish() {
        const Handle<UnitGO> walker(&unitGO);  // it may leave the map
        Host::RunUntil([&] { return !walker || !walker->isMoving; }, 10'000);
    }
    bool isInSlotOf(char place) { return hex(place).GroundUnit.get() == &unit; }
    // Its next turns lead it there, from one place to the next.
    void send(Unit& traveller, std::initializer_list<char> places) {
        traveller.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
        for (const char place : places) traveller.Waypoints->push_back({hex(place).PosX, hex(place).PosY});
    }
    void send(char place) { send(unit, {place}); }
    // It lies at sea, in its boats.
    void embark() {
        const Tile& sea = hex('A');
        terrain("Sea", sea.PosX, sea.PosY);
        unit.EmbarkDisembarkBoat();
    }

    Unit& unit;
    UnitGO& unitGO;
    ErrorWatch errors;
};

// Who stays where he is, as garrisons do
inline Unit Asleep() {
    Unit gun = Kinds::Gun();
    gun.AsleepState = AsleepStates::SLEEP;
    return gun;
}
