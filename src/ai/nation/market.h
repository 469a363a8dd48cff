// What a computer nation may buy now, and what it wants.
#pragma once

#include "base/symbol.h"

#include <cstdint>
#include <memory>
#include <vector>

struct Player;
struct Situation;
struct Unit;

// One round of shopping. The nation buys at most `budget` units, in at most twice as many attempts.
struct Shopping {
    Situation& situation;
    Player& player;
    bool isForBorderGuarding = false;
    int32_t budget = 0;
    int32_t attempts = 0;
    // At most one of each
    bool boughtCommander = false;
    bool boughtArmouredTrain = false;
    bool boughtSupplyDepot = false;  // or a depot still waits in the reserve to be built
    int32_t lastRoll = 0;            // 0 makes a failed search for anti-air guns look for something else
    std::vector<std::shared_ptr<Unit>> catalogue;  // priced for the nation, the most expensive first

    int32_t Draw(int32_t sides);         // 0 to sides - 1
    int32_t DrawAndNote(int32_t sides);  // into `lastRoll` too
};

// Also notes the market's offers in the situation.
void FillCatalogue(Shopping& shopping);
bool IsUnitEligibleForPurchase(const Shopping& shopping, Unit& unit);  // prices the unit

// The family that the nation would like a unit of, by a roll of 0 to 99; none in some years.
Symbol ChooseCategory(Shopping& shopping, int32_t roll);
bool ShouldWeBuy(const Situation& situation, Symbol family);  // of planes
bool NeedsAntiAir(const Situation& situation);
bool HasInName(const Unit& unit, const char* word);  // in small letters

// The chance of a class is one in so many; kNever passes it over.
enum : int32_t { kNever = 0, kAtOnce = 1 };
int32_t GetChance(Shopping& shopping, const Unit& unit);

// A copy with the options that the nation can afford; null when the unit would be of no use.
std::shared_ptr<Unit> FitOut(Shopping& shopping, const Unit& unit);

float GetUpkeepToBaseIncomeRatio(const Situation& situation, const Player& player);
float GetUpkeepThresholdForAcceptingNewUnits(const Player& player);
