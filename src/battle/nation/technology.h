// What a nation can research: what the research panel, the computer player and peers share. A research point
// is the place for one research under way; the turn cycle moves the work on.
#pragma once

#include "base/date.h"
#include "base/symbol.h"
#include "core/refusal.h"

#include <memory>
#include <vector>

struct Player;
struct Unit;

// The columns of the timeline in which a nation finds what it can research. The end year has none.
struct ResearchAge {
    int firstYear, endYear, step;

    static ResearchAge Of(int year);
    bool Covers(int year) const { return firstYear <= year && year <= endYear; }
    // Older units stand in the first column.
    int ColumnOf(int year) const { return year <= firstYear ? 0 : (year - firstYear + step - 1) / step; }
    int columns() const { return (endYear - firstYear + step - 1) / step; }
};
bool IsInTimeline(const Player& player, const Unit& unitClass);

// The nation gets to know its classes whose date has come. `isOnlyCommanders`: while other
// classes have to be researched, commanders still become known by their date.
void LearnWhatIsInProduction(Player& player, const std::vector<std::shared_ptr<Unit>>& gameUnits,
                             bool isOnlyCommanders = false);
// What a nation begins with: the classes already in production, and research points by the size of its
// catalogue.
void SetDefaultResearchPoints(Player& player, const std::vector<std::shared_ptr<Unit>>& gameUnits);
// After the nation has taken another country's name: it knows what that one produces, and its places for
// research on what that one lacks are free.
void TakeOverResearch(Player& player);
bool HasResearched(const Player& player, Symbol unitName);

// Classes of the nation that lie on the way to this one, are older, and aren't known yet.
std::vector<const Unit*> FindMissingPrerequisites(const Player& player, const Unit& unitClass);

Refusal AskResearch(const Player& player, const Unit& unitClass);
bool CanStartResearch(const Player& player);                 // of anything
bool StartResearch(Player& player, const Unit& unitClass);   // false: refused, nothing changed
void TakeUpResearch(Player& player, const Unit& unitClass);  // asks no rule: computer players may skip a step
void CancelResearch(Player& player, const Unit& unitClass);  // the point comes back, the progress is lost

float GetResearchRate(const Player& player, const Unit& unitClass);  // share of the work done in a turn
float GetResearchRate(const Player& player, const Unit& unitClass, Date date);
// Turns until the class is known: the pace quickens on the way.
int GetResearchTurns(const Player& player, const Unit& unitClass);
