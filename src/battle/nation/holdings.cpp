/*
 * Changes a nation's money, men, units and drawings in two steps: first the player's own fields,
 * then a message through Peers::Tell with which the others repeat the change. Messages carry the
 * amount asked for, not the clamped result, so each side does its own clamping. RemoveUnit alone
 * tells before it takes the unit from the list.
 */
#include "battle/nation/holdings.h"

#include "base/numbers.h"
#include "calls/tell.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "ports/map_looks.h"

namespace {

// Totals count the whole amount, also what an empty treasury couldn't pay.
void CountMoney(int32_t amount, int32_t& total, int32_t& ofTurn) {
    AddTo(total, amount);
    AddTo(ofTurn, amount);
}

int32_t Treasury(int64_t amount) {
    return Saturate<int32_t>(std::max<int64_t>(amount, 0));
}

// Cuts the sum to ManpowerMax, so callers must bring that field up to date first: with 980 of at
// most 1000 men, 50 more give 1000. With finiteManpower off the number still changes here, but
// peers aren't told.
void AddMen(Player& player, int32_t amount, bool isGrowth) {
    player.ManpowerAvailable =
        Saturate<int32_t>(std::min<int64_t>(player.ManpowerMax, int64_t(player.ManpowerAvailable) + amount));
    if (!Rules::now().finiteManpower) return;
    Peers::Tell(Calls::AddManpower{player.Name, amount, isGrowth});
}

}  // namespace

void AddMoney(Player& player, int32_t amount) {
    player.MoneyAmount = Treasury(int64_t(player.MoneyAmount) + amount);
    CountMoney(amount, player.TotalMoneyEarned, player.TurnMoneyEarned);
    Peers::Tell(Calls::AddMoney{player.Name, amount});
}

void RemoveMoney(Player& player, int32_t amount) {
    // With 30 in the treasury, removing 50 leaves 0 and still counts 50 as spent.
    player.MoneyAmount = Treasury(int64_t(player.MoneyAmount) - amount);
    CountMoney(amount, player.TotalMoneySpent, player.TurnMoneySpent);
    Peers::Tell(Calls::RemoveMoney{player.Name, amount});
}

void SetFixedIncome(Player& player, int32_t amount) {
    player.FixedIncome = amount;
    Peers::Tell(Calls::SetFixedIncome{player.Name, amount});
}

void AddManpower(Player& player, int32_t amount) {
    if (amount == 0 || !Rules::now().manpower) return;
    // The results aren't used: both calls run to refresh the player before AddMen reads
    // ManpowerMax.
    player.CalculateMaxManpower();
    player.GetFieldedManpower();
    AddMen(player, amount, false);
}

void GrowManpower(Player& player, int32_t amount) {
    if (amount == 0) return;
    // Men in the field count toward the maximum too: of 1000, with 700 fielded and 250 available,
    // 50 are left, so a growth of 80 adds 50.
    const int64_t room =
        int64_t(player.CalculateMaxManpower()) - player.GetFieldedManpower() - player.ManpowerAvailable;
    if (room >= 1) AddMen(player, static_cast<int32_t>(std::min<int64_t>(amount, room)), true);
}

// The men left may fall below 0: then nothing can be recruited until their number has grown back. While the
// rule is off men aren't counted, so that the rule can be switched on in the middle of a war.
void RemoveManpower(Player& player, int32_t amount) {
    if (amount == 0 || !Rules::now().manpower) return;
    AddTo(player.ManpowerAvailable, -int64_t(amount));
    if (!Rules::now().finiteManpower) return;
    Peers::Tell(Calls::RemoveManpower{player.Name, amount});
}

void AddUnit(Player& player, const std::shared_ptr<Unit>& unit) {
    unit->OwnerName = player.Name;
    // A plain pointer: the player must stay at this address as long as it owns the unit.
    unit->OwnerPlayer = &player;
    player.AssignUnitCategoryID(*unit);
    unit->SetUnitCustomName();
    player.ListOfUnits.push_back(unit);
    Peers::Tell(Calls::AddUnit{player.Name, unit});
}

void RemoveUnit(Player& player, const Unit& unit) {
    auto& units = player.ListOfUnits;
    auto found = std::ranges::find_if(units, [&](const auto& own) { return own.get() == &unit; });
    if (found == units.end()) found = std::ranges::find(units, unit.ID, &Unit::ID);
    if (found == units.end()) return;
    // Keeps the unit alive past the erase, even if the list held the last reference to it.
    const std::shared_ptr<Unit> own = *found;
    Peers::Tell(Calls::RemoveUnit{player.Name, own});
    player.RemoveUnitCategoryID(*own);
    units.erase(found);
}

void AddLineData(Player& player, const std::shared_ptr<LineData>& lineData) {
    player.LineDatas.push_back(lineData);
    Peers::Tell(Calls::ChangeDrawings{player.Name, player.LineDatas});
}

// By value: the argument may be an element of the list.
void RemoveLineData(Player& player, std::shared_ptr<LineData> lineData) {
    std::erase(player.LineDatas, lineData);
    if (LineObject* shown = std::exchange(lineData->lineObject, nullptr)) MapLooks::EraseLine(*shown);
    Peers::Tell(Calls::ChangeDrawings{player.Name, player.LineDatas});
}
