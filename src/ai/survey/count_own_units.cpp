/*
 * Counts the nation's living units by kind, from its own list and from scratch each time. Every
 * unit first goes through the special roles and then down one of two ways, as a ship or as a land
 * or air unit. One unit may raise several counts, so they don't add up to the size of the army.
 * The ratio of planes to ground units comes last because it needs the finished counts.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

void CountSpecialists(OwnForces& own, const Unit& unit) {
    if (unit.IsCommander) ++own.commanders;
    if (unit.IsRADAR) ++own.radars;
    if (unit.IsEngineers) ++own.engineers;
    if (!unit.IsLaunchSite) return;
    ++own.launchSites;
    // Deployed means out of the reserve and present on the board.
    if (!unit.IsReserve && unit.unitGO) ++own.deployedLaunchSites;
}

void CountShip(OwnForces& own, const Unit& unit) {
    // Carriers stay out of the ship count and so out of the ground units in the final ratio.
    if (unit.IsCarrier) {
        ++own.carriers;
        return;
    }
    ++own.ships;
    if (unit.IsDestroyer) ++own.destroyers;
    if (unit.IsSubmarine) ++own.submarines;
}

// A unit that holds a town can't be used elsewhere.
bool IsOutsideTowns(const Unit& unit) {
    // A unit without a board object, as may be the case in reserve, gives false; callers test
    // IsReserve themselves.
    return unit.unitGO && !unit.unitGO->tileGO->tile->IsVictoryPoint;
}

void CountInfantry(OwnForces& own, const Unit& unit) {
    if (unit.IsCommander || UnitWords::HasGarrison(unit.Name)) return;
    if (unit.IsReserve || IsOutsideTowns(unit)) ++own.infantry;
    // Holding a town doesn't matter here: such a unit in a town raises ATinfantry but not
    // infantry.
    if ((unit.IsReserve || unit.unitGO) && unit.Name.text().contains("AT infantry")) ++own.ATinfantry;
}

// The family decides, and each unit lands in one branch at most. Recon planes fall through all of
// them.
void CountArm(OwnForces& own, const Unit& unit) {
    const Symbol family = unit.FilterType;
    if (family == UnitFilters::Infantry) {
        CountInfantry(own, unit);
    } else if (family == UnitFilters::Fighter && !unit.IsRecon) {
        ++own.fighters;
    } else if ((family == UnitFilters::CAS || family == UnitFilters::Bomber) && !unit.IsRecon) {
        ++own.bombers;
    } else if (family == UnitFilters::Artillery) {
        ++own.artillery;
    } else if (family == UnitFilters::AA) {
        ++own.AA;
        if (!unit.IsReserve && IsOutsideTowns(unit)) ++own.activeAA;
    } else if (family == UnitFilters::Antitank) {
        ++own.antitanks;
    }
}

void CountLandAndAir(OwnForces& own, const Unit& unit) {
    CountArm(own, unit);
    if (unit.MaxMP > 0) {
        if (unit.FilterType == UnitFilters::Tank) ++own.tanks;
        // Goes by type and not by family, so recon planes that can move are included and planes
        // may exceed fighters and bombers together.
        if (unit.Type == UnitTypes::Plane && !unit.IsDropable) ++own.planes;
    }
    if (unit.IsOnBoat) ++own.landingCrafts;
    if (unit.IsArmouredTrain) ++own.armouredTrains;
}

}  // namespace

void CountOwnUnits(Situation& s) {
    OwnForces& own = s.own = {};
    for (const std::shared_ptr<Unit>& unit : s.player->ListOfUnits) {
        if (unit->IsDead || unit->CurrHP == 0) continue;
        CountSpecialists(own, *unit);
        if (unit->FilterType == UnitFilters::Boat) {
            CountShip(own, *unit);
        } else {
            CountLandAndAir(own, *unit);
        }
    }
    const int32_t groundUnits = own.infantry + own.tanks + own.artillery + own.ships + own.AA + own.antitanks;
    const auto planes = float(own.planes);
    // 6 planes and 12 ground units give 0.5. Without ground units the planes are divided by
    // themselves: 4 planes give 1, and none give 0 / 0, which is not a number.
    own.planesToGroundUnits = planes / (groundUnits > 0 ? float(groundUnits) : planes);
}
