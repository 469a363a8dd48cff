// One walk, as its steps see it.
#pragma once

#include "board/unit_go.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

#include <memory>
#include <vector>

struct Walk {
    Walk(UnitGO& unitGO, TileGO& target);

    bool isPlane() const;
    // Captures run events, and somebody may have fired: after each of these the unit may be gone.
    bool isOver() const;
    void SendRPC();

    UnitGO& unitGO;
    const std::shared_ptr<Unit> record;  // lives on when the unit dies on its way
    Unit& unit;
    TileGO& target;  // where the unit was sent
    const std::vector<TileGO*> path;
    std::vector<Tile::Coordinates> networkPath;  // where the unit has been, for peers
    const bool isWeakToObstacles;
    const bool isOfPerson;  // as the walk began: the computer may lead the nation by now

    // What the unit will meet without knowing of it
    TileGO* obstacle = nullptr;
    TileGO* lastSafeHex;  // before the obstacle
    bool isStoppedByZoneOfControl = false;

    bool isStoppedByMine = false;
};

// What happens on the way (walk_hazards.cpp). Each tells whether the walk goes on.
enum class AfterStep { GoOn, Stop, Gone };
AfterStep SufferFromWinter(Walk& walk, const TileGO& hex);  // as the unit enters the hex
AfterStep EnterMinefield(Walk& walk, TileGO& hex);
AfterStep CheckFuelInTheAir(Walk& walk, TileGO& hex);
void DeliverConvoy(Walk& walk);
