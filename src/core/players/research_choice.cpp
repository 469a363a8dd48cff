#include "core/players/research_choice.h"

#include "base/numbers.h"
#include "battle/turn/new_turn.h"
#include "core/players/player.h"
#include "core/session.h"
#include "units/unit.h"

bool HasResearched(const Player& player, Symbol unitName) {
    const auto& known = player.ListOfUnitsResearched;
    return std::find(known.begin(), known.end(), unitName) != known.end();
}

std::vector<const Unit*> FindMissingPrerequisites(const Player& player, const Unit& unitClass) {
    std::vector<const Unit*> missing;
    for (const auto& other : Session::now().listOfAllUnits) {
        const bool isOnTheWay =
            !other->IsCommander && !other->IsPrototype && other->Country == player.Country &&
            other->FilterType == unitClass.FilterType && other->ProductionYear < unitClass.ProductionYear;
        if (isOnTheWay && !HasResearched(player, other->Name)) missing.push_back(other.get());
    }
    return missing;
}

Refusal AskResearch(const Player& player, const Unit& unitClass) {
    if (HasResearched(player, unitClass.Name)) return {"refusal.researched"};
    if (player.IsResearching(unitClass.Name)) return {"refusal.being researched"};
    if (player.NumberOfAvailableResearchPoints < 1) return {"refusal.no research point"};
    if (!FindMissingPrerequisites(player, unitClass).empty()) return {"error-need research all previous"};
    return {};
}

bool StartResearch(Player& player, const Unit& unitClass) {
    if (AskResearch(player, unitClass).isGiven()) return false;
    player.StartResearch(&unitClass);
    return true;
}

void CancelResearch(Player& player, const Unit& unitClass) {
    if (player.IsResearching(unitClass.Name)) player.CancelResearch(&unitClass);
}

int GetResearchTurns(const Player& player, const Unit& unitClass) {
    const float done = player.CurrentUnitsResearch ? player.CurrentUnitsResearch->value(unitClass.Name) : 0;
    const float turns = (1 - done) / GetResearchRate(&player, &unitClass);
    return std::max(1, Truncate<int>(std::nearbyint(turns * 10) / 10));  // the pace quickens on the way
}
