// The classes of units as rules see them: the shipped ones, then those of the active mods.
#pragma once

#include "base/symbol.h"
#include "core/opening.h"

#include <cstdint>
#include <memory>
#include <vector>

struct Hero;
struct Player;
struct Unit;

struct UnitClasses {
    std::vector<std::shared_ptr<Unit>> listOfAllUnits;  // those of this battle, the cheapest first

    static UnitClasses& now();
};

namespace Utils {

// The catalogue's own records, after PatchUnit. Clone one before you change it.
std::vector<std::shared_ptr<Unit>> GetAllUnits(bool includeRemovedUnits);
std::vector<std::shared_ptr<Unit>> GetUnitsOf(Symbol country);  // that a player can buy
void PatchUnits(const std::vector<std::shared_ptr<Unit>>& units);
void PatchUnit(Unit& unit);  // turns the record into a class: fresh, full and without a past

// The first class of that name that a player can buy, or null. Answered from an index.
Unit* FindUnitClass(Symbol name, Symbol country);
std::shared_ptr<Unit> GenerateNewUnit(Symbol name, Symbol country);  // an empty one for an unknown class
bool IsUnitRegistered(const Unit& unit, bool officialOnly);
std::vector<std::shared_ptr<Unit>> GetModdedUnits();
std::vector<std::shared_ptr<Hero>> GetAllHeroes();  // of the mods

// Names that older scenarios still use
Symbol GetUpdatedUnitName(Symbol name, Symbol country);
void ReplaceOutdatedUnit(Unit& unit);

// Brings a unit of a scenario or save up to date with its class.
void UpdateUnitStatsOnTurnOne(Unit& unit, Opening opening);
// The unit keeps its options; its health, fuel and ammunition stay as they are.
void TurnInto(Unit& unit, const Unit& unitClass);

int32_t GetMaxCoreUnitsNumber(const Player& player);
int32_t RoundUp(int32_t number);  // to a multiple of 5

}  // namespace Utils
