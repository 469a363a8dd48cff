/*
 * Checks the tooltips that explain a sum of money: income with its upkeep, and the price of
 * resupplying a unit. Hovering is simulated with SetHovered on the label or button, after which
 * the tooltip is looked up in the scene and read. One test leaves the tooltips aside and reads the
 * forecast of income directly.
 */
#include "battle/army.h"
#include "battle/selection.h"
#include "core/players/ledger.h"
#include "support/battlefield.h"
#include "ui/battle/nations/economy_tooltips.h"
#include "ui/battle/top_bar.h"
#include "ui/battle/units/command_bar.h"
#include "ui/battle/units/resupply_cost.h"

#include <gtest/gtest.h>

namespace {

class Breakdowns : public testing::Test {
  protected:
    Breakdowns() {
        field.nation("Finland").town("Viipuri", 1, 1);
        finland = &field.player("Finland");
        TakeTurn(*finland);
    }
    template <typename T>
    static T& the() {
        // The result of the search is used without a check, so T must be present in the scene.
        return *Scenes::Root().Find<T>();
    }

    Battlefield field{6, 4};
    Player* finland = nullptr;
};

}  // namespace

TEST_F(Breakdowns, IncomeIsHalvedInPeaceAndUpkeepListedByClass) {
    finland->FixedIncome = 15;
    Rules::now().upkeep = true;
    field.put("Finland", Kinds::Tank(), 2, 2);
    Label& money = the<TopBar>().playerMoneyAmount_Text;
    auto& income = the<IncomeTooltipGO>();
    money.SetHovered(true);
    ASSERT_TRUE(income.shown());
    // Peace takes half of the base income, in whole numbers cut towards zero: a base of 15 would
    // give -7.
    EXPECT_EQ(income.noWar_text.text().toInt(), -income.baseIncome_text.text().toInt() / 2);
    // The list has ten rows although a single tank is in the field.
    EXPECT_EQ(income.upkeepByClass.size(), 10);
    EXPECT_FALSE(income.destroyedCost_text.visible() || income.suppliesCost_text.visible());
    money.SetHovered(false);
    EXPECT_FALSE(income.shown());
    finland->IsComputer = true;
    money.SetHovered(true);
    EXPECT_FALSE(income.shown()) << "nobody reads the books of another";
}

TEST_F(Breakdowns, WhoGetsReadyNextTurnCostsUpkeepThen) {
    Rules::now().upkeep = true;
    field.war("Finland", "Soviet Union");
    // Read before the tank exists. War is declared first, so both readings fall under the same
    // conditions.
    const int32_t before = ReadIncome(*finland).net;
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 2);
    // A high price makes the upkeep large enough to show in the net income.
    tank.Cost = tank.CustomCost = 1000;
    RedeployUnit(tank, false);
    // Ready in two turns, the tank is not yet in the forecast for the next one. With one turn left
    // it is, and the net income falls.
    tank.TurnToProduce = 2;
    EXPECT_EQ(ReadIncome(*finland).net, before);
    tank.TurnToProduce = 1;
    EXPECT_LT(ReadIncome(*finland).net, before);
}

TEST_F(Breakdowns, TheWayOfSuppliesIsDrawnWhileThePriceIsRead) {
    Rules::now().complexSupplies = true;
    Unit& tank = field.put("Finland", Kinds::Tank(), 3, 1);
    // The unit must be damaged, or there would be nothing to heal and no price to show.
    tank.CurrHP = 40;
    Button& heal = the<CommandBar>().resupplyHP_Button;
    auto& cost = the<ResupplyCostGO>();
    heal.SetHovered(true);
    EXPECT_FALSE(cost.shown()) << "no unit, no price";
    heal.SetHovered(false);
    SelectUnit(*tank.unitGO, false);
    heal.SetHovered(true);
    EXPECT_TRUE(cost.shown());
    EXPECT_EQ(cost.HP_text.text(), '+' + QString::number(tank.GetHealAmount()));
    EXPECT_FALSE(Board::instance->overlays.supplyLine.hexes.empty());
    Button& ammo = the<CommandBar>().resupplyAmmo_Button;
    ammo.SetHovered(true);  // the next button hears of the pointer before the last one
    // The late leave of the first button must not close what the second has just opened. A button
    // may therefore take down the tooltip and the supply line only while they are still its own.
    heal.SetHovered(false);
    EXPECT_TRUE(cost.shown());
    EXPECT_FALSE(Board::instance->overlays.supplyLine.hexes.empty());
    heal.SetHovered(true);
    ammo.SetHovered(false);
    // The pointer is still on the button, so the click itself has to clear both the price and the
    // line on the map.
    heal.Click();
    EXPECT_FALSE(cost.shown()) << "it is paid";
    EXPECT_TRUE(Board::instance->overlays.supplyLine.hexes.empty());
}
