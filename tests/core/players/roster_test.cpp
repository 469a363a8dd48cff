/*
 * Checks a player's starting values, the record kept of each round and the test for defeat. The
 * statistics are counted from the units and towns on the field and filed under the map's turn
 * count, after the round's losses have been moved to their backup.
 */
#include "core/players/statistic.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

TEST(Roster, ANewNation) {
    const Player player("Finland");
    EXPECT_EQ(player.Faction, "Neutral");
    EXPECT_EQ(player.IncomeModifier, 10);
    EXPECT_EQ(player.Rank, 1);
    EXPECT_EQ(player.UnitCategoriesQuantity.size(), 43u);
    // These two start as null and must be tested before use, whereas Truces can be used at once.
    EXPECT_FALSE(player.PlayersAtWar || player.AlliedPlayers);
    EXPECT_TRUE(player.Truces);
}

TEST(Roster, StatisticsCountWhatIsOnTheMap) {
    Battlefield field(3, 3);
    field.nation("Finland").town("Turku", 0, 0);
    Player& player = field.player("Finland");
    field.put("Finland", Kinds::Tank(), 0, 0);
    field.put("Finland", Kinds::Tank(), 1, 0).IsReserve = true;
    field.put("Finland", Kinds::Tank(), 2, 0).IsArmouredTrain = true;
    field.put("Finland", Kinds::Ship(), 0, 1).MaxMP = 0;
    field.put("Finland", Kinds::Infantry(), 1, 1);
    player.HighCommandPoints = -1;
    player.MoneyAmount = 5;
    player.TurnUnitsLost = 4;
    field.map().turnCount = 2;
    player.BackupTurnStatsAndReset();
    player.AddTurnStats();
    player.MoneyAmount = 6;
    player.AddTurnStats();
    const Statistic& stat = *player.Stats.value(2);
    EXPECT_EQ(stat.MoneyAmount, 5) << "the first record of a round stays";
    // Five units were put on the map. The flags keep one of them out of the total, two out of the
    // tanks and the immobile ship out of the ships.
    EXPECT_EQ(stat.NumberOfUnits, 4);
    EXPECT_EQ(stat.TanksNumber, 1);
    EXPECT_EQ(stat.ShipsNumber, 0);
    EXPECT_EQ(stat.InfantryNumber, 1);
    EXPECT_EQ(stat.VPsAmount, 1);
    // A debt of points is recorded as 0.
    EXPECT_EQ(stat.HQpointsAMount, 0);
    EXPECT_EQ(player.TurnUnitsLostBackup, 4);
    EXPECT_EQ(player.TurnUnitsLost, 0);
}

TEST(Roster, WhoHoldsNoTownIsDefeated) {
    Battlefield field(2, 2);
    field.nation("Italy");
    EXPECT_TRUE(field.player("Italy").IsDefeated());
    field.town("Rome", 0, 0);
    // The answer follows the map: one town is enough to end the defeat.
    EXPECT_FALSE(field.player("Italy").IsDefeated());
}
