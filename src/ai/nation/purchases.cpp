/*
 * Runs a computer nation's shopping and then deploys its units. PerformPurchases takes stock of
 * units, upkeep and manpower, sets a budget and calls PurchaseUnit once per unit of it. Such a
 * call makes attempts until one settles: check men and upkeep, pick a family, choose a class from
 * the catalogue, fit out a copy, pay. Shopping carries the attempts, the last roll and what was
 * bought from step to step, and Buy updates the situation so that the next attempt reckons with
 * the new unit.
 */
#include "ai/nation/market.h"
#include "ai/phases.h"
#include "ai/situation.h"
#include "base/random.h"
#include "battle/purchase/purchase.h"
#include "battle/turn/computers_turn.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "host/curve.h"

namespace {

// A lone class with a chance of one in 100 is thus found in about 40 of 100 searches. The limit
// also ends the search when nothing in the family can be bought.
constexpr int kPasses = 50;  // over the catalogue, until the chance of some class comes up

// Purchases a turn by the number of hexes, for each level of difficulty.
const Curve kPurchases{{{0, 1}, {3'000, 2}, {20'000, 4}, {70'000, 7}}};

int32_t GetBudget(const Situation& situation, bool isForBorderGuarding) {
    if (isForBorderGuarding) {
        const int32_t guards = situation.numberOfBorderGuardsNeeded;
        return guards == 0 ? 0 : std::max(guards / 2, 1);
    }
    const Map& map = *GameData::Instance().map;
    const float level = float(Rules::now().difficulty);
    return int32_t(kPurchases.At(float(map.SizeX * map.SizeY)) * level);
}

bool HasMenToSpare(const Situation& situation, Player& player) {
    const Rules& rules = Rules::now();
    const int32_t available = situation.currentAvailableManpower;
    if (!rules.manpower) return true;
    if (available < 1) return false;
    if (!rules.finiteManpower) return true;
    const int32_t growth = player.GetManpowerGrowth();
    if (growth >= available) return false;
    // A small reserve compared with the men in the field stops the buying, unless the nation is
    // large, has money and grows by less than half its reserve. With 90,000 free and 1,000,000
    // fielded the share is 0.09, so growth must stay under 45,000.
    const float share = float(available) / float(player.GetFieldedManpower());
    if (!(share < 0.15f)) return true;
    return player.ManpowerMax >= 1'000'000 && 2 * int64_t(growth) < available &&
           player.MoneyAmount >= player.baseIncome;
}

bool CanKeepMore(const Situation& situation, const Player& player) {
    // The negation matters when base income and upkeep are both 0: the ratio is then not a number,
    // the comparison fails and the nation may buy.
    return !Rules::now().upkeep ||
           !(GetUpkeepThresholdForAcceptingNewUnits(player) <= GetUpkeepToBaseIncomeRatio(situation, player));
}

bool HasDepotToBuild(const Player& player) {
    return std::any_of(player.ListOfUnits.begin(), player.ListOfUnits.end(), [](const auto& unit) {
        return unit->IsSupplyDepot && unit->IsReserve && !unit->IsDead;
    });
}

template <typename Test>
const Unit* FindFirst(const Shopping& shopping, Test test) {
    // The catalogue runs from dear to cheap, so this finds the dearest match, whether or not the
    // nation can pay. The catalogue keeps owning the unit.
    const auto found = std::find_if(shopping.catalogue.begin(), shopping.catalogue.end(),
                                    [&](const auto& unit) { return test(*unit); });
    return found == shopping.catalogue.end() ? nullptr : found->get();
}

bool MayConsider(const Shopping& shopping, const Unit& unit, Symbol category) {
    const bool isTaken =
        (unit.IsCommander && shopping.boughtCommander) ||
        (unit.IsArmouredTrain && shopping.boughtArmouredTrain) ||
        (unit.IsSupplyDepot && (shopping.boughtSupplyDepot || !ComputersTurn::now().supplyDepotNeeded));
    return shopping.player.MoneyAmount >= unit.Cost && !isTaken && unit.FilterType == category;
}

bool HasEscort(const Situation& s) {
    // The division drops the remainder and counts the carrier to be bought: with 1 carrier, 9
    // ships give 4 and fail, 10 give 5 and pass.
    return s.own.carriers < 1 || s.own.ships / (s.own.carriers + 1) >= 5;
}

const Unit* ChooseByChance(Shopping& shopping, Symbol category) {
    for (int pass = 0; pass < kPasses; ++pass) {
        for (const std::shared_ptr<Unit>& unit : shopping.catalogue) {
            if (!MayConsider(shopping, *unit, category)) continue;
            shopping.lastRoll = -1;
            const int32_t chance = GetChance(shopping, *unit);
            if (chance == kNever) continue;
            const bool isChosen = shopping.DrawAndNote(chance) == 0;
            if (isChosen && (!unit->IsCarrier || HasEscort(shopping.situation))) return unit.get();
        }
    }
    return nullptr;
}

bool NeedsEngineers(const Situation& s) {
    // The first engineers don't depend on infantry, but later ones do: a nation with 1 needs 20
    // infantry before it gets a second.
    return s.engineersNeeded && s.offers.engineers &&
           (s.own.engineers == 0 || s.own.infantry / 10 >= s.own.engineers + 1);
}

// Engineers and supply depots come before all wishes.
const Unit* Choose(Shopping& shopping, Symbol category) {
    Situation& s = shopping.situation;
    const bool isDepotNeeded = ComputersTurn::now().supplyDepotNeeded && s.offers.supplyDepots;
    // Depots wait for engineers, so the need is noted in the situation and stays there after this
    // attempt; Buy clears it.
    if (isDepotNeeded && s.own.engineers == 0) s.engineersNeeded = true;
    if (NeedsEngineers(s)) return FindFirst(shopping, [](const Unit& unit) { return unit.IsEngineers; });
    if (isDepotNeeded && s.own.engineers > 0 && !shopping.boughtSupplyDepot)
        return FindFirst(shopping, [](const Unit& unit) { return unit.IsSupplyDepot; });
    return ChooseByChance(shopping, category);
}

void Buy(Shopping& shopping, const std::shared_ptr<Unit>& unit) {
    Situation& s = shopping.situation;
    shopping.boughtCommander |= unit->IsCommander;
    shopping.boughtArmouredTrain |= unit->IsArmouredTrain;
    shopping.boughtSupplyDepot |= unit->IsSupplyDepot;
    if (unit->IsEngineers) s.engineersNeeded = false;
    // Kept up by hand, as CanKeepMore and HasMenToSpare read these sums on the next attempt and
    // PerformPurchases takes them only once, before the shopping.
    s.currentUpkeepCost += unit->GetUpkeepCost(false);
    s.currentAvailableManpower -= unit->manpowerCost;
    PurchaseUnit(shopping.player, unit);
    CountOwnUnits(s);
}

// One attempt to buy a unit, and another one for each choice that comes to nothing.
void PurchaseUnit(Shopping& shopping) {
    Symbol forced;
    // The count of attempts runs on across calls, so a budget of 3 allows 6 attempts in the whole
    // round, not 6 per unit.
    while (++shopping.attempts <= 2 * shopping.budget) {
        if (!HasMenToSpare(shopping.situation, shopping.player) ||
            !CanKeepMore(shopping.situation, shopping.player)) {
            return;
        }
        if (shopping.catalogue.empty()) return;
        const int32_t roll = shopping.DrawAndNote(100);
        const Symbol category = forced.isNull() ? ChooseCategory(shopping, roll) : forced;
        const Unit* const choice = Choose(shopping, category);
        forced = Symbol();
        if (!choice) {
            if (category == UnitFilters::AA && shopping.lastRoll != 0) forced = category;
            continue;
        }
        const std::shared_ptr<Unit> unit = FitOut(shopping, *choice);
        if (!unit) continue;
        // The options may have raised the price above the one that MayConsider checked, and
        // FindFirst checks none.
        if (shopping.player.MoneyAmount >= unit->Cost) Buy(shopping, unit);
        return;
    }
}

}  // namespace

int32_t Shopping::Draw(int32_t sides) {
    return Random::rules().range(0, sides);
}

int32_t Shopping::DrawAndNote(int32_t sides) {
    return lastRoll = Draw(sides);
}

float GetUpkeepToBaseIncomeRatio(const Situation& situation, const Player& player) {
    const auto upkeep = float(situation.currentUpkeepCost);
    // Without income the upkeep is divided by itself, which gives 1 and lies above all the
    // thresholds.
    return upkeep / (player.baseIncome == 0 ? upkeep : float(player.baseIncome));
}

float GetUpkeepThresholdForAcceptingNewUnits(const Player& player) {
    constexpr std::pair<float, float> kByIncomes[] = {{10.0f, 0.95f}, {5.0f, 0.90f}, {4.0f, 0.85f},
                                                      {3.0f, 0.80f},  {2.0f, 0.75f}, {1.5f, 0.70f}};
    const auto money = float(player.MoneyAmount), income = float(player.baseIncome);
    // The rows must run from the most incomes down, as the first that fits wins: 3,200 in hand on
    // an income of 1,000 gives 0.80.
    for (const auto& [incomes, threshold] : kByIncomes) {
        if (money >= incomes * income) return threshold;
    }
    return money > income ? 0.65f : 0.60f;
}

void PerformPurchases(Situation& situation, bool forBorderGuarding) {
    Player& player = *situation.player;
    if (player.MoneyAmount < 1) return;
    player.CalculateTurnIncome();
    const bool isPointless =
        !player.IsAtWar() || situation.enemiesProduction == 0 || Turn::now().townsAtStart.empty();
    if (!forBorderGuarding && isPointless) return;
    CountOwnUnits(situation);
    CountEnemyUnits(situation);
    situation.currentUpkeepCost = player.CalculateTotalUnitsUpkeep(false);
    situation.currentAvailableManpower = player.GetAvailableManpower();
    if (!GameData::Instance().map->DisablePurchases) {
        Shopping shopping{situation, player, forBorderGuarding, GetBudget(situation, forBorderGuarding)};
        shopping.boughtSupplyDepot = HasDepotToBuild(player);
        if (shopping.budget > 0) FillCatalogue(shopping);
        // Once the attempts are used up, the remaining calls return at once.
        for (int32_t i = 0; i < shopping.budget; ++i) PurchaseUnit(shopping);
    }
    DeployUnits(situation, forBorderGuarding);
}
