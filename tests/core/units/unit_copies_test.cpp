/*
 * Covers how a unit is duplicated, how it draws an ID and how a state received from a peer is
 * merged into the local one. Clone and SyncFromNetwork carry over part of the state and leave out
 * the rest, such as CategoryID.
 */
#include "base/random.h"
#include "ports/port.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

TEST(UnitClone, StartsItsOwnRecordAndSharesItsHistory) {
    Unit unit = Kinds::Infantry();
    unit.ID = 7;
    unit.CategoryID = 3;
    unit.HasMoved = true;
    unit.TotalKill = 5;
    unit.FinalDamage = 9;
    unit.AddToHistory(" : first");
    const auto copy = unit.Clone(false);
    EXPECT_EQ(copy->ID, 7);
    EXPECT_EQ(copy->MaxHP, 100);
    EXPECT_EQ(copy->CategoryID + copy->TotalKill + copy->FinalDamage, 0);
    EXPECT_FALSE(copy->HasMoved);
    // Both objects hold the same history, so an entry added through the copy shows up in the
    // original.
    copy->AddToHistory(" : second");
    EXPECT_EQ(unit.StuffThatHappened->size(), 2u);
    const auto other = unit.Clone(true);
    EXPECT_NE(other->ID, 7);
    EXPECT_NE(other->ID, 0);
}

TEST(UnitID, IsDrawnAgainWhileItIsTaken) {
    Battlefield field(3, 3);
    Unit& unit = field.put("Finland", Kinds::Infantry(), 1, 1);
    // The same seed yields the same first draw. As the unit on the field already holds that ID,
    // the second call has to draw again.
    Random::rules().seed(1);
    unit.ID = Unit::GetNewID32();
    Random::rules().seed(1);
    EXPECT_NE(Unit::GetNewID32(), unit.ID);
}

TEST(UnitFromPeer, ReplacesTheLocalOneAndFindsItsPlace) {
    Battlefield field(3, 3);
    Unit& local = field.put("Finland", Kinds::Infantry(), 1, 1);
    Unit received = local;
    received.unitGO = nullptr;
    received.OwnerPlayer = nullptr;
    received.CurrHP = 30;
    received.CurrMP = 1;
    received.TurnToProduce = 2;
    received.Lvl = 2;
    received.XP = 15;
    received.MaxHP = 110;
    // Level 2 accounts for 10 of the 110 health, so the missing base works out as 100.
    received.BaseMaxHP = 0;
    received.CategoryID = 99;

    local.SyncFromNetwork(received);
    EXPECT_EQ(local.CurrHP, 30);
    EXPECT_EQ(local.CurrMP, 1);
    EXPECT_EQ(local.TurnToProduce, 2);
    EXPECT_EQ(local.CategoryID, 0);
    EXPECT_EQ(local.BaseMaxHP, 100);  // no catalogue knows the class

    received.Name = "Jaegers";
    received.EndUseYear = 1945;
    local.SyncFromNetwork(received);
    EXPECT_EQ(local.EndUseYear, 1945) << "the peer has upgraded it";

    received.PatchOnNetworkReceived();
    EXPECT_EQ(received.OwnerPlayer, &field.player("Finland"));
    EXPECT_EQ(received.unitGO, local.unitGO);
}
