/*
 * Gives a computer nation's research points to new unit classes, the oldest first.
 * ResearchTechnologies keeps the classes of the nation's own country that are neither researched
 * nor in progress, sorts them by production date and takes them up until points or candidates run
 * out.
 */
#include "ai/phases.h"
#include "ai/ranking.h"
#include "ai/situation.h"
#include "battle/nation/technology.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"

namespace {

bool IsWorthResearch(const Player& player, const Unit& unit) {
    const Rules& rules = Rules::now();
    // Either rule alone is enough to shut out prototypes.
    const bool isFancy = unit.IsPrototype && (rules.historicalFocus || rules.prototypesDisabled);
    return !unit.IsCommander && unit.Country == player.Country && !isFancy &&
           !HasResearched(player, unit.Name) && !player.IsResearching(unit.Name);
}

}  // namespace

// Takes every second class by date, so that the nation's kinds of arms don't wait for each other.
void ResearchTechnologies(Situation& situation) {
    Player& player = *situation.player;
    if (!Rules::now().research || player.NumberOfAvailableResearchPoints <= 0) return;
    std::vector<const Unit*> candidates;
    for (const std::shared_ptr<Unit>& unit : UnitClasses::now().listOfAllUnits) {
        if (IsWorthResearch(player, *unit)) candidates.push_back(unit.get());
    }
    // The key counts months, so December 1940 (23,292) and January 1941 (23,293) are neighbours.
    SortLowestFirst(candidates,
                    [](const Unit* unit) { return unit->ProductionYear * 12 + unit->ProductionMonth; });
    for (size_t i = 0; i < candidates.size() && player.NumberOfAvailableResearchPoints > 0; i += 2) {
        TakeUpResearch(player, *candidates[i]);
    }
}
