/*
 * Decides which unit classes a nation may research, starts and cancels the work, and reckons how
 * long it takes. AskResearch holds the conditions, and both StartResearch and CanStartResearch go
 * through it, so what is offered and what is accepted agree. The Player methods of the same names
 * then make the change without checking. The timeline and the turns need a loaded map.
 */
#include "core/players/research_choice.h"

#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/map.h"

// The first span that covers the year wins. A year in none of them, such as 1900, falls back to
// 1936 to 1946.
ResearchAge ResearchAge::Of(int year) {
    constexpr ResearchAge ages[] = {
        {1790, 1820, 1}, {1861, 1865, 1}, {1913, 1919, 1}, {1947, 1991, 3}, {2000, 2030, 3}};
    const auto found = std::find_if(std::begin(ages), std::end(ages),
                                    [=](const ResearchAge& age) { return age.Covers(year); });
    return found == std::end(ages) ? ResearchAge{1936, 1946, 1} : *found;
}

bool IsInTimeline(const Player& player, const Unit& unitClass) {
    const ResearchAge age = ResearchAge::Of(GameData::Instance().map->Date.year());
    return unitClass.Country == player.Country && !unitClass.IsCommander &&
           !(unitClass.IsPrototype && PlayerSettings::Instance().PrototypesDisabled) &&
           age.ColumnOf(unitClass.ProductionYear) < age.columns();
}

bool HasResearched(const Player& player, Symbol unitName) {
    const auto& known = player.ListOfUnitsResearched;
    return std::find(known.begin(), known.end(), unitName) != known.end();
}

// Only a strictly earlier production year counts, so classes of one year never wait for each
// other. The pointers belong to the catalogue of classes.
std::vector<const Unit*> FindMissingPrerequisites(const Player& player, const Unit& unitClass) {
    std::vector<const Unit*> missing;
    for (const auto& other : UnitClasses::now().listOfAllUnits) {
        const bool isOnTheWay =
            !other->IsCommander && !other->IsPrototype && other->Country == player.Country &&
            other->FilterType == unitClass.FilterType && other->ProductionYear < unitClass.ProductionYear;
        if (isOnTheWay && !HasResearched(player, other->Name)) missing.push_back(other.get());
    }
    return missing;
}

// The order decides which reason is given: a known class is reported as known even when no point
// is left. An empty refusal means yes.
Refusal AskResearch(const Player& player, const Unit& unitClass) {
    if (HasResearched(player, unitClass.Name)) return {"refusal.researched"};
    if (player.IsResearching(unitClass.Name)) return {"refusal.being researched"};
    if (player.NumberOfAvailableResearchPoints < 1) return {"refusal.no research point"};
    if (!FindMissingPrerequisites(player, unitClass).empty()) return {"error-need research all previous"};
    return {};
}

bool CanStartResearch(const Player& player) {
    const auto& units = UnitClasses::now().listOfAllUnits;
    return PlayerSettings::Instance().TechTree && std::any_of(units.begin(), units.end(), [&](auto& unit) {
               return IsInTimeline(player, *unit) && !AskResearch(player, *unit).isGiven();
           });
}

bool StartResearch(Player& player, const Unit& unitClass) {
    if (AskResearch(player, unitClass).isGiven()) return false;
    player.StartResearch(&unitClass);
    return true;
}

// The test keeps a second call from giving back a second point.
void CancelResearch(Player& player, const Unit& unitClass) {
    if (player.IsResearching(unitClass.Name)) player.CancelResearch(&unitClass);
}

int GetResearchTurns(const Player& player, const Unit& unitClass) {
    const Map& map = *GameData::Instance().map;
    float done = player.CurrentUnitsResearch ? player.CurrentUnitsResearch->value(unitClass.Name) : 0;
    int turns = 0;
    // Each turn is reckoned at its own date, so the pace can quicken as production draws near. The
    // test of turns makes the answer at least 1, even for finished work.
    for (Date date = map.Date; done < 1 || turns == 0;
         date = date.addDays(map.NumberOfDaysThatGoesByPerTurn)) {
        done += GetResearchRate(&player, &unitClass, date);
        ++turns;
    }
    return turns;
}
