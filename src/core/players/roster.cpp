// A nation's units: which ones belong to it, their numbers, and how many it may have.
#include "core/players/roster.h"

#include "base/enum_names.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"

void Player::CheckForMissingUnitsCategories() {
    for (const auto& [name, number] : NamesOf(UnitCategories()).values) {
        UnitCategoriesQuantity.insert(UnitCategories(number), {});
    }
}

// Gives the lowest free number of the category: with 1, 2 and 4 taken it is 3. Numbers that were
// given back are used again.
void Player::AssignUnitCategoryID(Unit& unit) {
    // One below the largest int16_t, so that the count can step past it without overflowing.
    constexpr int16_t kLast = 32766;
    OrderedSet<int16_t>& taken = UnitCategoriesQuantity[unit.GetUnitCategory()];
    int16_t number = 1;
    while (number <= kLast && taken.contains(number)) ++number;
    // 0 means no number, and is never entered as taken.
    unit.CategoryID = number <= kLast ? number : 0;
    if (unit.CategoryID != 0) taken.insert(number);
}

bool TakeNumber(Player& owner, Unit& unit, int16_t number) {
    // Zero and negative numbers are turned down before the set is touched. On refusal the unit
    // keeps the CategoryID it had.
    if (number <= 0 || !owner.UnitCategoriesQuantity[unit.GetUnitCategory()].insert(number)) return false;
    unit.CategoryID = number;
    return true;
}

// Goes through the units twice, so that a new unit early in the list can't take a veteran's
// number. If a new unit comes before a veteran with number 1, the veteran keeps 1 and the new one
// gets 2. Numbers already entered as taken count against veterans too.
void NumberUnits(Player& owner) {
    std::vector<Unit*> others;
    for (const auto& unit : owner.ListOfUnits) {
        const bool isKnown = unit->IsCoreUnit && TakeNumber(owner, *unit, unit->CategoryID);
        if (!isKnown) others.push_back(unit.get());
    }
    for (Unit* unit : others) owner.AssignUnitCategoryID(*unit);
}

// The unit must still be in the category in which it got its number, and the number has to leave
// the set before it is cleared.
void Player::RemoveUnitCategoryID(Unit& unit) {
    if (auto* taken = UnitCategoriesQuantity.find(unit.GetUnitCategory())) taken->remove(unit.CategoryID);
    unit.CategoryID = 0;
}

std::shared_ptr<Unit> FindUnit(const Player& owner, int32_t id) {
    const auto& units = owner.ListOfUnits;
    const auto found = std::ranges::find(units, id, &Unit::ID);
    return found == units.end() ? nullptr : *found;
}

std::shared_ptr<Unit> FindUnit(int32_t id) {
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        if (const auto unit = FindUnit(*player, id)) return unit;
    }
    return nullptr;
}

int32_t Player::CountCurrCoreUnits() const {
    return static_cast<int32_t>(std::count_if(ListOfUnits.begin(), ListOfUnits.end(),
                                              [](const auto& unit) { return unit->IsCoreUnit; }));
}

bool Player::AreThereUnitsReadyForDeployment() const {
    const bool takesTime = Rules::now().productionTakesTime;
    // Without production time, the turns left on a reserve unit are ignored.
    return std::any_of(ListOfUnits.begin(), ListOfUnits.end(), [takesTime](const auto& unit) {
        return unit->IsReserve && (!takesTime || unit->TurnToProduce == 0);
    });
}

// Goes by purchases recorded under the name, not by units still held. No record means the limit
// isn't reached.
bool Player::HasReachedMaxPurchaseLimit(const Unit& unit) const {
    const int32_t* purchases = PurchasedUnits.find(unit.Name);
    return purchases && *purchases >= unit.MaxPurchaseTime;
}

// Counts the units held now, so losing one makes room again. A limit below 1 means no cap.
bool Player::HasReachedUnitLimitCap(const Unit& unit) const {
    if (unit.MaxPurchaseTime < 1) return false;
    return std::count_if(ListOfUnits.begin(), ListOfUnits.end(), [&unit](const auto& own) {
               return own->MaxPurchaseTime >= 1 && own->Name == unit.Name;
           }) >= unit.MaxPurchaseTime;
}
