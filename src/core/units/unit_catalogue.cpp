/*
 * Finds classes of units in one index over the shipped catalogue and the lists of the active mods.
 * GetAllUnits, GetUnitsOf and FindUnitClass go through UnitIndex::now(), which first compares its
 * list with the catalogues and rebuilds itself if they differ. They hand out the catalogue's own
 * records, which PatchUnit resets first, while GenerateNewUnit clones such a record into a
 * separate unit. Shipped classes stand before those of mods, so they are tried first when a
 * country and name occur twice.
 */
#include "core/units/unit_catalogue.h"

#include "base/log.h"
#include "base/symbol_pair.h"
#include "core/content/mod_base.h"
#include "core/content/official_catalogues.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/figures.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/world/map.h"

#include <algorithm>
#include <unordered_map>

static OfBattle<UnitClasses> theClasses;

UnitClasses& UnitClasses::now() {
    return *theClasses;
}

namespace {

using UnitList = std::vector<std::shared_ptr<Unit>>;

// Calls the function with each list of classes, shipped ones first.
template <typename Visit>
void VisitLists(Visit visit) {
    // Without a shipped catalogue only the mods' lists are visited. The order here becomes the
    // order of the index.
    if (const auto& units = OfficialUnits::GetInstance().Units) visit(*units);
    for (const auto& mod : ModBase::activeMods) visit(mod->CustomUnits.ListOfCustomUnits);
}

// Finds a class by its country and name. The index renews itself when the catalogues hold other records than
// before.
class UnitIndex {
  public:
    static UnitIndex& now() {
        static UnitIndex index;
        // Checked on each call, so nobody has to report a change of mods. A pointer from find() is
        // not an owner: after a rebuild, its record may be gone.
        index.refresh();
        return index;
    }

    const UnitList& units() const { return units_; }

    // The test can turn down a record of the right name, for instance one that nobody can buy, and
    // the search then goes on behind it. A name that the index doesn't know costs a pass over the
    // whole list.
    template <typename Test>
    Unit* find(Symbol name, Symbol country, Test test) const {
        const auto matches = [&](const Unit& unit) { return unit.Name == name && unit.Country == country; };
        const auto known = places_.find({country, name});
        // An editor may have renamed a record in its place: then look at each.
        size_t at = known != places_.end() && matches(*units_[known->second]) ? known->second : 0;
        for (; at < units_.size(); ++at) {
            if (matches(*units_[at]) && test(*units_[at])) return units_[at].get();
        }
        return nullptr;
    }

  private:
    void refresh() {
        size_t at = 0;
        bool isSame = true;
        VisitLists([&](const UnitList& list) {
            // The size is checked before std::equal, which would otherwise read past the end of
            // units_. Pointers are compared, not contents, so an edit within a record causes no
            // rebuild.
            isSame = isSame && at + list.size() <= units_.size() &&
                     std::equal(list.begin(), list.end(), units_.begin() + ptrdiff_t(at));
            at += list.size();
        });
        // Shortened catalogues still match as far as they go: with 5 records indexed and 3 left,
        // isSame holds but `at` is 3. Hence the second condition.
        if (isSame && at == units_.size()) return;

        units_.clear();
        VisitLists([&](const UnitList& list) { units_.insert(units_.end(), list.begin(), list.end()); });
        places_.clear();
        // try_emplace keeps the first place of a repeated country and name, from where find() can
        // still reach the later ones.
        for (size_t i = 0; i < units_.size(); ++i)
            places_.try_emplace({units_[i]->Country, units_[i]->Name}, i);
        Utils::PatchUnits(units_);
    }

    UnitList units_;  // keeps the records alive, so that a new one never stands at an old one's address
    std::unordered_map<SymbolPair, size_t, SymbolPairHash> places_;
};

}  // namespace

std::vector<std::shared_ptr<Unit>> Utils::GetAllUnits(bool includeRemovedUnits) {
    UnitList units = UnitIndex::now().units();
    PatchUnits(units);
    if (!includeRemovedUnits) {
        // Only this copy of the list shrinks; the index keeps its removed classes.
        std::erase_if(units, [](const std::shared_ptr<Unit>& unit) { return !unit->IsAvailable(nullptr); });
    }
    return units;
}

std::vector<std::shared_ptr<Unit>> Utils::GetUnitsOf(Symbol country) {
    UnitList units;
    std::ranges::copy_if(UnitIndex::now().units(), std::back_inserter(units), [&](const auto& unit) {
        return unit->Country == country && unit->IsAvailable(nullptr);
    });
    PatchUnits(units);
    return units;
}

void Utils::PatchUnits(const std::vector<std::shared_ptr<Unit>>& units) {
    for (const std::shared_ptr<Unit>& unit : units) PatchUnit(*unit);
}

void Utils::PatchUnit(Unit& unit) {
    unit.Lvl = 1;
    unit.XP = 0;
    // Zero counts as not set here, and a month must be 1 to 12. Other values of the record stay.
    if (unit.Morale == 0) unit.Morale = 75;
    if (unit.ProductionMonth == 0) unit.ProductionMonth = 1;
    // The record is its own class, so its base figures come from itself. CurrHP is filled from
    // MaxHP only after this.
    unit.SetBaseFromClass(&unit);
    unit.CalculateAndSetManpowerCost();
    unit.CurrHP = unit.MaxHP;
    unit.TampMaxMP = 0;
    unit.TampMaxAutonomy = 0;
    Replenish(unit);
}

Unit* Utils::FindUnitClass(Symbol name, Symbol country) {
    Unit* unit =
        UnitIndex::now().find(name, country, [](const Unit& found) { return found.IsAvailable(nullptr); });
    if (unit) PatchUnit(*unit);
    return unit;
}

std::shared_ptr<Unit> Utils::GenerateNewUnit(Symbol name, Symbol country) {
    const Unit* unitClass = FindUnitClass(name, country);
    if (!unitClass) {
        Log::Warning("Could not find the unit to generate: " + name.text() + ' ' + country.text());
        // Callers get a unit in either case, never null. This one has the ID 0 and no name.
        return std::make_shared<Unit>();
    }
    std::shared_ptr<Unit> unit = unitClass->Clone(true);
    // Replaces the morale of the class, even where its record has a higher one.
    unit->Morale = 75;
    unit->ActionPoints = 2;
    unit->IsDropable = unit->IsParatrooper;
    WorkOutFigures(*unit);
    Replenish(*unit);
    unit->CustomName = QString();
    unit->CalculateAndSetUnitPrice();
    unit->CalculateAndSetUpkeepValue();
    return unit;
}

bool Utils::IsUnitRegistered(const Unit& unit, bool officialOnly) {
    if (!officialOnly) {
        // The test accepts everything, so classes that nobody can buy count as registered too.
        return UnitIndex::now().find(unit.Name, unit.Country, [](const Unit&) { return true; }) != nullptr;
    }
    const auto& units = OfficialUnits::GetInstance().Units;
    return units && std::any_of(units->begin(), units->end(), [&](const std::shared_ptr<Unit>& official) {
               return official->Name == unit.Name && official->Country == unit.Country;
           });
}

// Reads the mods directly, without the index, so the records are not patched here.
std::vector<std::shared_ptr<Unit>> Utils::GetModdedUnits() {
    UnitList units;
    for (const auto& mod : ModBase::activeMods) {
        const UnitList& ofMod = mod->CustomUnits.ListOfCustomUnits;
        units.insert(units.end(), ofMod.begin(), ofMod.end());
    }
    return units;
}

std::vector<std::shared_ptr<Hero>> Utils::GetAllHeroes() {
    std::vector<std::shared_ptr<Hero>> heroes;
    for (const auto& mod : ModBase::activeMods) {
        const auto& ofMod = mod->ModdedHeroes.heroes;
        heroes.insert(heroes.end(), ofMod.begin(), ofMod.end());
    }
    return heroes;
}

int32_t Utils::GetMaxCoreUnitsNumber(const Player& player) {
    const Map* map = GameData::Instance().map.get();
    // Rank 1 gets just the base value. With a base of 10 and 2 more per rank, rank 3 gives 10 + 2
    // * 2 = 14. Without a map the answer is 0.
    return map ? map->BaseCoreUnitValue + map->NumberOfNewCoreUnitPerRank * (player.Rank - 1) : 0;
}
