// The store as a person uses it: the basket, the nation for which it is, and the units after buying.
#include "ui/battle/store/store.h"

#include "core/players/turn.h"
#include "support/battlefield.h"
#include "support/own_catalogue.h"
#include "ui/battle/store/reserve_panel.h"

#include <gtest/gtest.h>

namespace {

// Puts two kinds of infantry on the shelf, Rifles as offer 0 and Guards as offer 1, both at 100.
// Finland and Sweden have 1000 each, and each test starts with the store open for Finland. The
// catalogue is a base class, so it exists before the battlefield is built.
class StorePanel : public testing::Test, public OwnCatalogue {
  protected:
    StorePanel() {
        for (const char* name : {"Rifles", "Guards"}) {
            Unit kind = Kinds::Infantry();
            kind.ProductionYear = 1930;
            kind.EndUseYear = 1950;
            kind.CustomCost = 100;
            // Only Guards grow dearer with the number taken, by 20 each time; Rifles keep their
            // price.
            add(kind, name).ProgressiveCost = QString(name) == "Guards" ? 20 : 0;
        }
        for (const char* name : {"Finland", "Sweden"}) field.nation(name).player(name).MoneyAmount = 1000;
        Open("Finland");
    }
    void Open(const char* name) {
        // The store is a shared instance that may still be open for another nation, so it is
        // closed before the current player changes.
        store.Hide();
        Turn::now().currPlayer = &field.player(name);
        store.OpenPanelInPurchaseMode();
    }

    Battlefield field{3, 3};
    StoreGO& store = *StoreGO::instance;
};

}  // namespace

TEST_F(StorePanel, TheBasketWaitsForTheNationThatFilledIt) {
    store.offers[0].buy_button.Click();
    Open("Finland");
    // Reopening for the same nation keeps the basket, and what is left is counted as if it were
    // paid: 1000 - 100 = 900. Opening it for another nation empties the basket for good, so
    // Finland finds nothing on its return.
    EXPECT_EQ(store.unitsBasket().size(), 1u);
    EXPECT_EQ(store.accounts[0].left.text(), "900");
    Open("Sweden");
    EXPECT_TRUE(store.unitsBasket().empty());
    Open("Finland");
    EXPECT_TRUE(store.unitsBasket().empty());
}

TEST_F(StorePanel, PricesOnTheShelfFollowTheBasketAndLoadoutsStay) {
    UnitStoreSlotGO& rifles = store.offers[0];
    UnitStoreSlotGO& guards = store.offers[1];
    // Motorized raises Rifles from 100 to 200. That price must survive the redrawing of the shelf
    // when something else is bought.
    store.SetOptionUnit(rifles, Loadout::Motorized);
    guards.buy_button.Click();
    EXPECT_EQ(store.selectedSlot(), &guards) << "the card tells of what one buys";
    EXPECT_EQ(guards.price_text.text(), "120");
    EXPECT_EQ(rifles.price_text.text(), "200");
    // The copy is charged as the second of its kind, at 100 + 20 = 120. Once one of the two is
    // removed a single Guards remains, so the shelf again asks 120.
    store.basketSlots[0].duplicate.Click();
    EXPECT_EQ(store.basketSlots[1].price_text.text(), "120");
    store.basketSlots[0].remove.Click();
    EXPECT_EQ(guards.price_text.text(), "120");
    // With the basket empty Guards fall back to 100, which 150 can pay, while motorized Rifles at
    // 200 are out of reach.
    field.player("Finland").MoneyAmount = 150;
    store.basketSlots[0].remove.Click();
    EXPECT_FALSE(rifles.buy_button.interactable());
    EXPECT_TRUE(guards.buy_button.interactable());
}

TEST_F(StorePanel, AnEmptyShelfOffersNothing) {
    // The catalogue holds infantry only, so this filter matches nothing and no earlier choice may
    // stay selected.
    store.SelectFilter("FilterBoat");
    EXPECT_TRUE(store.offers.IsEmpty());
    EXPECT_FALSE(store.add.visible() || store.selectedSlot());
}

TEST_F(StorePanel, WhatIsBoughtWaitsInTheReserve) {
    store.offers[0].buy_button.Click();
    // The unit joins the nation and the money is taken at this button, not when the offer is put
    // into the basket.
    store.buy_button.Click();
    EXPECT_FALSE(store.shown());
    EXPECT_TRUE(ReservePanelGO::instance->shown());
    EXPECT_EQ(field.player("Finland").ListOfUnits.size(), 1u);
    EXPECT_EQ(field.player("Finland").MoneyAmount, 900);
}

TEST_F(StorePanel, AnEventTakesOneUnitAndLeavesTheBasketEmpty) {
    store.Hide();
    std::shared_ptr<Unit> picked;
    store.OpenPanelInEventMode(field.player("Finland"), [&](const auto& unit) { picked = unit; });
    // In this mode a click on an offer hands the unit to the callback and closes the store,
    // without the store's own buy button.
    store.offers[1].buy_button.Click();
    // Has to stop the test on failure, because the next line would go through a null pointer.
    ASSERT_TRUE(picked);
    EXPECT_EQ(picked->Name, "Guards");
    EXPECT_FALSE(store.shown());
    EXPECT_TRUE(store.unitsBasket().empty());
}
