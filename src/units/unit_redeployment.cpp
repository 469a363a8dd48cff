// The way from the map back to the reserve.
#include "base/log.h"
#include "base/numbers.h"
#include "battle/army.h"
#include "board/counters.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "ports/tutorial.h"
#include "units/unit_owner.h"
#include "units/unit_words.h"

// Takes a tenth of Cost, rounded to a whole number: a Cost of 120 gives 12.
int32_t Unit::GetRedeployCost() const {
    return RoundHalfEven<int32_t>(float(Cost) * 0.1f);
}

bool Unit::CanBeRedeployed() const {
    return !AskRedeploy(*this).isGiven();
}

uint8_t Unit::GetRedeploymentTime() const {
    if (FilterType == UnitFilters::Fighter) return 1;
    if (FilterType == UnitFilters::CAS || FilterType == UnitFilters::Bomber) return 2;
    return FilterType == UnitFilters::Boat ? 4 : 3;
}

void Unit::ComeHome() {
    if (IsTrain) {
        EmbarkDisembarkTrain();
    } else if (IsOnBoat) {
        EmbarkDisembarkBoat();
    }
    IsSubmerged = false;
    // A new list replaces the old one instead of clearing it, so whoever else holds the old shared
    // pointer keeps its contents.
    if (HasWaypoints()) Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
}

// Many may go at once: whoever sends them keeps the books afterwards.
void Unit::RedeployUnit(bool removeMoney) {
    if (!unitGO) {
        Log::Error("Trying to redeploy a unit with no unitGO");
        return;
    }
    // Transport, diving and waypoints are undone first, while the unit has not yet been taken off
    // by LeaveMap.
    ComeHome();
    LeaveMap(*this);
    // Charges nothing if the caller keeps the books or the unit has no owner.
    if (removeMoney && OwnerPlayer) OwnerPlayer->RemoveMoney(GetRedeployCost());

    IsReserve = true;
    Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
    hasBeenAttackedThisTurn = false;
    NextTurn();
    SetRedeploymentTime();
    EntrenchmentLevel = 0;

    if (OwnerPlayer && !OwnerPlayer->IsComputer) Tutorial::PerformAction(TutorialActions::REDEPLOY_UNIT);
    // Told last, so that the unit lent to the call already carries its reserve state.
    Peers::Tell(Calls::RedeployUnit{Calls::Lend(*this)});
}
