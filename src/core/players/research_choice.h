// What a nation can research: what the research panel, the computer player and peers share. A research point
// is the place for one research under way; the turn cycle moves the work on.
#pragma once

#include "base/symbol.h"
#include "core/refusal.h"

#include <memory>
#include <vector>

struct Player;
struct Unit;

bool HasResearched(const Player& player, Symbol unitName);

// Classes of the nation that lie on the way to this one, are older, and aren't known yet.
std::vector<const Unit*> FindMissingPrerequisites(const Player& player, const Unit& unitClass);

Refusal AskResearch(const Player& player, const Unit& unitClass);
bool StartResearch(Player& player, const Unit& unitClass);   // false: refused, nothing changed
void CancelResearch(Player& player, const Unit& unitClass);  // the point comes back, the progress is lost

int GetResearchTurns(const Player& player, const Unit& unitClass);  // until it is known, at today's pace
