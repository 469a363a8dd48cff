/*
 * Checks what a unit gains or suffers from those standing around it: commanders, other arms,
 * scouts and encircling enemies. The fixture sets a Finnish tank beside a Soviet unit with Sweden
 * as Finland's ally, and the tests add units and ask the same question again. Bonuses come back as
 * fractions, 0.12 for twelve per cent, and encirclement as a count.
 */
#include "battle/combat/position_bonuses.h"

#include "core/players/turn.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

// An attacker at (2, 1) with its enemy north of it; (1, 1) and (3, 1) touch both.
class Position : public testing::Test {
  protected:
    Position() {
        field.war("Finland", "Soviet Union");
        field.alliance("Finland", "Sweden");
    }
    // SoftDamage serves as the bonus in per cent, so 12 gives 0.12. CommanderTargets holds two
    // filter names joined together, for infantry and tanks.
    Unit commander(int16_t value, int column, int row) {
        Unit unit = Kinds::Infantry();
        unit.IsCommander = true;
        unit.SoftDamage = value;
        unit.Range = 3;
        unit.CommanderTargets = "FilterInfantryFilterTank";
        return field.put("Sweden", unit, column, row);
    }
    Battlefield field{9, 9};
    // Members are set up before the constructor's body runs, so both units already stand here when
    // war is declared.
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 1);
    Unit& enemy = field.put("Soviet Union", Kinds::Infantry(), 2, 2);
    const TileGO& target = *enemy.unitGO->tileGO;
};

}  // namespace

// The best commander counts and they don't add up: 8 and 12 give 0.12, not 0.2.
TEST_F(Position, BestCommanderInReachCounts) {
    commander(8, 2, 3);
    commander(12, 4, 1);
    EXPECT_FLOAT_EQ(ApplyCommandersBonuses(*tank.unitGO, DamageTypes::SOFT), 0.12f);
    commander(30, 6, 3);  // four steps away
    EXPECT_FLOAT_EQ(ApplyCommandersBonuses(*tank.unitGO, DamageTypes::SOFT), 0.12f);
    // The policy belongs to Sweden, which owns the commanders, and extends their reach past 3.
    field.policy("Sweden", Policies::Type::Improved_HQ);
    EXPECT_FLOAT_EQ(ApplyCommandersBonuses(*tank.unitGO, DamageTypes::SOFT), 0.3f);
    EXPECT_EQ(ApplyCommandersBonuses(*tank.unitGO, DamageTypes::NONE), 0);
}

// An antitank gun isn't among the commander's targets by its own filter. It counts while it can
// move and drops out once MaxMP is 0.
TEST_F(Position, CommanderOfTanksHelpsGunsThatDrive) {
    tank.FilterType = "FilterAntitank";
    commander(10, 2, 3);
    EXPECT_FLOAT_EQ(ApplyCommandersBonuses(*tank.unitGO, DamageTypes::SOFT), 0.1f);
    tank.MaxMP = 0;
    EXPECT_EQ(ApplyCommandersBonuses(*tank.unitGO, DamageTypes::SOFT), 0);
}

// The gun and the infantry bring 0.05 each, and an ally's gun counts like one's own.
TEST_F(Position, ArmsCombine) {
    const auto bonus = [&] { return ApplyCombinedArmsBonus(*tank.unitGO, target); };
    EXPECT_EQ(bonus(), 0);
    field.put("Sweden", Kinds::Gun(), 2, 0);
    EXPECT_FLOAT_EQ(bonus(), 0.05f);
    Unit& infantry = field.put("Finland", Kinds::Infantry(), 3, 2);
    EXPECT_FLOAT_EQ(bonus(), 0.1f);
    infantry.CurrAmmo = 0;
    EXPECT_FLOAT_EQ(bonus(), 0.05f);
    // Ammunition comes back first, so that the boat alone explains the loss of the bonus.
    infantry.CurrAmmo = 1;
    infantry.IsOnBoat = true;
    EXPECT_FLOAT_EQ(bonus(), 0.05f);
}

// Ground and air scouts add up to 0.3, and bad weather leaves 0.15 of it. The plane can share the
// enemy's hex because air and ground units have separate places.
TEST_F(Position, ScoutsHelpFromGroundAndAir) {
    const auto bonus = [&] { return ApplyReconAttackBonus(*tank.unitGO, target); };
    Unit plane = Kinds::Plane();
    plane.IsRecon = true;
    field.put("Sweden", plane, 2, 2);
    EXPECT_FLOAT_EQ(bonus(), 0.15f);
    Unit scout = Kinds::Infantry();
    scout.IsRecon = true;
    field.put("Finland", scout, 2, 3);
    EXPECT_FLOAT_EQ(bonus(), 0.3f);
    Turn::now().isBadWeather = true;
    EXPECT_FLOAT_EQ(bonus(), 0.15f);
}

// The one counted is the enemy at (2, 2). The train and the bunker also touch the tank but leave
// the count at 1.
TEST_F(Position, TrainsAndImmobileUnitsEncircleNobody) {
    EXPECT_EQ(CalculateEncirclement(*tank.unitGO), 1);
    Unit train = Kinds::Infantry();
    train.IsArmouredTrain = true;
    field.put("Soviet Union", train, 2, 0);
    Unit bunker = Kinds::Infantry();
    bunker.MaxMP = 0;
    field.put("Soviet Union", bunker, 1, 1);
    EXPECT_EQ(CalculateEncirclement(*tank.unitGO), 1);
}
