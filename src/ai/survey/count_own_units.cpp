#include "ai/phases.h"
#include "ai/situation.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/world/tile.h"
#include "units/unit.h"
#include "units/unit_words.h"

namespace {

void ResetOwnForces(Situation& s) {
    for (int32_t* number : {&s.numberOfOurCommanders,
                            &s.numberOfOurRadars,
                            &s.numberOfOurLaunchSites,
                            &s.numberOfOurDeployedLaunchSites,
                            &s.numberOfOurEngineers,
                            &s.numberOfOurShips,
                            &s.numberOfOurCarriers,
                            &s.numberOfOurDestroyers,
                            &s.numberOfOurSubmarines,
                            &s.numberOfOurFighters,
                            &s.numberOfOurBombers,
                            &s.numberOfOurArtillery,
                            &s.numberOfOurAA,
                            &s.numberOfOurActiveAA,
                            &s.numberOfOurAntitanks,
                            &s.numberOfOurInfantry,
                            &s.numberOfOurATinfantry,
                            &s.numberOfOurTanks,
                            &s.numberOfOurPlanes,
                            &s.numberOfOurLandingCrafts,
                            &s.numberOfOurArmouredTrains}) {
        *number = 0;
    }
}

void CountSpecialists(Situation& s, const Unit& unit) {
    if (unit.IsCommander) ++s.numberOfOurCommanders;
    if (unit.IsRADAR) ++s.numberOfOurRadars;
    if (unit.IsEngineers) ++s.numberOfOurEngineers;
    if (!unit.IsLaunchSite) return;
    ++s.numberOfOurLaunchSites;
    if (!unit.IsReserve && unit.unitGO) ++s.numberOfOurDeployedLaunchSites;
}

void CountShip(Situation& s, const Unit& unit) {
    if (unit.IsCarrier) {
        ++s.numberOfOurCarriers;
        return;
    }
    ++s.numberOfOurShips;
    if (unit.IsDestroyer) ++s.numberOfOurDestroyers;
    if (unit.IsSubmarine) ++s.numberOfOurSubmarines;
}

// Who holds a town is spoken for.
bool IsOutsideTowns(const Unit& unit) {
    return unit.unitGO && !unit.unitGO->tileGO->tile->IsVictoryPoint;
}

void CountInfantry(Situation& s, const Unit& unit) {
    if (unit.IsCommander || UnitWords::HasGarrison(unit.Name)) return;
    if (unit.IsReserve || IsOutsideTowns(unit)) ++s.numberOfOurInfantry;
    if ((unit.IsReserve || unit.unitGO) && unit.Name.text().contains("AT infantry"))
        ++s.numberOfOurATinfantry;
}

void CountArm(Situation& s, const Unit& unit) {
    const Symbol family = unit.FilterType;
    if (family == UnitFilters::Infantry) {
        CountInfantry(s, unit);
    } else if (family == UnitFilters::Fighter && !unit.IsRecon) {
        ++s.numberOfOurFighters;
    } else if ((family == UnitFilters::CAS || family == UnitFilters::Bomber) && !unit.IsRecon) {
        ++s.numberOfOurBombers;
    } else if (family == UnitFilters::Artillery) {
        ++s.numberOfOurArtillery;
    } else if (family == UnitFilters::AA) {
        ++s.numberOfOurAA;
        if (!unit.IsReserve && IsOutsideTowns(unit)) ++s.numberOfOurActiveAA;
    } else if (family == UnitFilters::Antitank) {
        ++s.numberOfOurAntitanks;
    }
}

void CountLandAndAir(Situation& s, const Unit& unit) {
    CountArm(s, unit);
    if (unit.MaxMP > 0) {
        if (unit.FilterType == UnitFilters::Tank) ++s.numberOfOurTanks;
        if (unit.Type == UnitTypes::Plane && !unit.IsDropable) ++s.numberOfOurPlanes;
    }
    if (unit.IsOnBoat) ++s.numberOfOurLandingCrafts;
    if (unit.IsArmouredTrain) ++s.numberOfOurArmouredTrains;
}

}  // namespace

void CountOwnUnits(Situation& s) {
    ResetOwnForces(s);
    for (const std::shared_ptr<Unit>& unit : s.player->ListOfUnits) {
        if (unit->IsDead || unit->CurrHP == 0) continue;
        CountSpecialists(s, *unit);
        if (unit->FilterType == UnitFilters::Boat) {
            CountShip(s, *unit);
        } else {
            CountLandAndAir(s, *unit);
        }
    }
    const int32_t groundUnits = s.numberOfOurInfantry + s.numberOfOurTanks + s.numberOfOurArtillery +
                                s.numberOfOurShips + s.numberOfOurAA + s.numberOfOurAntitanks;
    const auto planes = float(s.numberOfOurPlanes);
    s.ourPlanesToGroundUnitsRatio = planes / (groundUnits > 0 ? float(groundUnits) : planes);
}
