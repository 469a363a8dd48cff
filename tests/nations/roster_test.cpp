/*
 * Checks the list of units that a nation keeps: how units are numbered, found and removed, which
 * limits hold for buying them, what a capitulation does to them and how the statistics count them.
 * The tests change a player through AddUnit, RemoveUnit and DestroyAndResetAllUnits or place units
 * with the battlefield, then read the lists and counters back. Where a unit must also leave the
 * map or the selection, those shared places are read as well.
 */
#include "battle/army.h"
#include "battle/nation/holdings.h"
#include "battle/on_the_map.h"
#include "battle/selection.h"
#include "core/players/statistic.h"
#include "ports/port.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

// Copies the kind, so a test may change its unit without changing the kind for others.
std::shared_ptr<Unit> Make(const Unit& kind, int32_t id = 0) {
    auto unit = std::make_shared<Unit>(kind);
    unit->ID = id;
    return unit;
}

}  // namespace

TEST(Roster, ANewNation) {
    const Player player("Finland");
    EXPECT_EQ(player.Faction, "Neutral");
    EXPECT_EQ(player.IncomeModifier, 10);
    EXPECT_EQ(player.Rank, 1);
    EXPECT_EQ(player.UnitCategoriesQuantity.size(), 43u);
    EXPECT_FALSE(player.PlayersAtWar || player.AlliedPlayers);
    EXPECT_TRUE(player.Truces);
}

TEST(Roster, UnitsTakeTheLowestFreeNumber) {
    const Battlefield field(2, 2);
    Player player("Finland");
    const auto first = Make(Kinds::Infantry(), 1), second = Make(Kinds::Infantry(), 2),
               third = Make(Kinds::Infantry(), 3);
    AddUnit(player, first);
    AddUnit(player, second);
    EXPECT_EQ(second->CategoryID, 2);
    // Numbers shown or not: the unit is known by its ID.
    PlayerSettings::Instance().UnitSuffix = true;
    // Now two units answer to ID 1, and the wrong one stands first in the list. A search by ID
    // alone would take it, so the removal has to look for the same object first.
    third->ID = first->ID;
    player.ListOfUnits.insert(player.ListOfUnits.begin(), third);
    RemoveUnit(player, *first);
    EXPECT_EQ(player.ListOfUnits, (std::vector{third, second})) << "the very unit, before its namesake";
    player.ListOfUnits[0] = first;
    // This object was never in the list, so it can be found by its ID alone. The number 9 fits no
    // unit there and must not matter.
    Unit copy = *first;
    copy.CategoryID = 9;
    PortRecorder recorder;
    RemoveUnit(player, copy);
    // The second removal finds nothing and must stay silent: two removals, one message.
    RemoveUnit(player, copy);
    EXPECT_EQ(recorder.take().filter("RPC_SyncPlayerData").size(), 1);
    EXPECT_EQ(player.ListOfUnits, std::vector{second});
    // Only number 2 is in use now, so the gap at 1 is filled and the count doesn't go on to 3.
    AddUnit(player, third);
    EXPECT_EQ(third->CategoryID, 1);
    EXPECT_EQ(third->OwnerPlayer, &player);
}

TEST(Roster, Limits) {
    const Battlefield field(2, 2);
    Player player("Finland");
    const auto unit = Make(Kinds::Tank());
    unit->MaxPurchaseTime = 2;
    EXPECT_FALSE(player.HasReachedMaxPurchaseLimit(*unit));
    // Two purchases of two allowed: the limit is reached at the number itself, not beyond it.
    player.PurchasedUnits["Alpha"] = 2;
    EXPECT_TRUE(player.HasReachedMaxPurchaseLimit(*unit));
    AddUnit(player, unit);
    EXPECT_FALSE(player.HasReachedUnitLimitCap(*unit));
    AddUnit(player, Make(*unit));
    EXPECT_TRUE(player.HasReachedUnitLimitCap(*unit));

    EXPECT_FALSE(player.AreThereUnitsReadyForDeployment());
    unit->IsReserve = true;
    // A turn that is still to be produced holds a reserve back only while ProductionTakesTime is
    // on, as the two checks show.
    unit->TurnToProduce = 1;
    EXPECT_TRUE(player.AreThereUnitsReadyForDeployment());
    PlayerSettings::Instance().ProductionTakesTime = true;
    EXPECT_FALSE(player.AreThereUnitsReadyForDeployment());
}

TEST(Roster, ACapitulationLosesTheArmyAndSomeOfItIsCaptured) {
    Battlefield field(10, 10);
    Player& taker = field.nation("Sweden").player("Sweden");
    // Fills each of the 100 tiles once: i = 37 is an infantry at column 7, row 3. The even numbers
    // make 50 tanks, all of level 4.
    for (int i = 0; i < 100; ++i) {
        field.put("Finland", i % 2 ? Kinds::Infantry() : Kinds::Tank(), i % 10, i / 10).Lvl = 4;
    }
    Player& loser = field.player("Finland");
    // This one stands in the list but on no tile, so the loss can't be worked out from the map
    // alone.
    AddUnit(loser, Make(Kinds::Tank(), 7));
    Unit general = Kinds::Infantry();
    general.IsCommander = true;
    // The selection points to an object that goes down with the army and must be let go as well.
    Selection::now().selectedUnitGO = field.put("Finland", general, 0, 0).unitGO;
    DestroyAndResetAllUnits(loser, &taker);
    EXPECT_EQ(Selection::now().selectedUnitGO, nullptr);
    EXPECT_TRUE(OnTheMap::now().listOfAllGeneralsOnTheMap.empty());  // no later shot asks one that is gone
    EXPECT_TRUE(loser.ListOfUnits.empty());
    EXPECT_EQ(field.at(0, 0).GroundUnit, nullptr);
    EXPECT_EQ(field.at(0, 0).tileGO->groundUnitGO, nullptr);
    EXPECT_EQ(loser.UnitCategoriesQuantity.size(), 43u);
    // The bounds leave the exact number of captured tanks open, but some must come over and many
    // must not.
    EXPECT_GT(taker.ListOfUnits.size(), 0u);
    EXPECT_LT(taker.ListOfUnits.size(), 40u);
    for (const auto& unit : taker.ListOfUnits) {
        EXPECT_EQ(unit->Type, "Tank");
        EXPECT_TRUE(unit->IsReserve && !unit->unitGO);
        EXPECT_EQ(unit->TurnToProduce, 3);
        EXPECT_EQ(unit->OwnerName, "Sweden");
        EXPECT_EQ(unit->Lvl, 1) << "its new crew knows nothing of it";
    }
}

TEST(Roster, StatisticsCountWhatIsOnTheMap) {
    Battlefield field(3, 3);
    field.nation("Finland").town("Turku", 0, 0);
    Player& player = field.player("Finland");
    field.put("Finland", Kinds::Tank(), 0, 0);
    // Stands on the map but counts nowhere: of the five units placed here, the record has four.
    field.put("Finland", Kinds::Tank(), 1, 0).IsReserve = true;
    // Counts as a unit but not as a tank, which leaves one tank of the three.
    field.put("Finland", Kinds::Tank(), 2, 0).IsArmouredTrain = true;
    // A ship that can't move is a unit too, but no ship in the record.
    field.put("Finland", Kinds::Ship(), 0, 1).MaxMP = 0;
    field.put("Finland", Kinds::Infantry(), 1, 1);
    // A debt of points is recorded as 0.
    player.HighCommandPoints = -1;
    player.MoneyAmount = 5;
    player.TurnUnitsLost = 4;
    field.map().turnCount = 2;
    // Moves the 4 lost units to the backup and sets the running count to 0.
    player.BackupTurnStatsAndReset();
    player.AddTurnStats();
    player.MoneyAmount = 6;
    player.AddTurnStats();
    const Statistic& stat = *player.Stats.value(2);
    EXPECT_EQ(stat.MoneyAmount, 5) << "the first record of a round stays";
    EXPECT_EQ(stat.NumberOfUnits, 4);
    EXPECT_EQ(stat.TanksNumber, 1);
    EXPECT_EQ(stat.ShipsNumber, 0);
    EXPECT_EQ(stat.InfantryNumber, 1);
    EXPECT_EQ(stat.VPsAmount, 1);
    EXPECT_EQ(stat.HQpointsAMount, 0);
    EXPECT_EQ(player.TurnUnitsLostBackup, 4);
    EXPECT_EQ(player.TurnUnitsLost, 0);
}
