#include "ai/orders/attack_choice.h"

#include "ai/opponent.h"
#include "ai/surroundings.h"
#include "battle/combat/damage_breakdown.h"

namespace {

Unit Weak(int32_t cost) {
    return With(Kinds::Infantry(), [cost](Unit& unit) {
        unit.CurrHP = 1;
        unit.Cost = cost;
    });
}

}  // namespace

TEST(AttackChoice, TheMostExpensiveKillWins) {
    Opponent field({".B.", "CAD", "..."});
    Unit& attacker = field.ours(Kinds::Infantry(), 'A');
    field.theirs(Weak(10), 'B');
    const Unit& prize = field.theirs(Weak(30), 'C');
    field.theirs(With(Kinds::Infantry(), [](Unit& unit) { unit.Cost = 90; }), 'D');
    const AttackOrder order = CheckForAttack(field.situation(), *attacker.unitGO);
    EXPECT_EQ(order.target, prize.unitGO);
    EXPECT_EQ(order.hex, &field.at('C'));
}

TEST(AttackChoice, SomeNeverAttack) {
    const auto spent = [](const std::function<void(Unit&)>& change) {
        return With(Kinds::Infantry(), change);
    };
    const struct {
        const char* what;
        Unit attacker;
    } cases[] = {{"has attacked", spent([](Unit& unit) { unit.HasAttacked = true; })},
                 {"has no ammunition", spent([](Unit& unit) { unit.CurrAmmo = 0; })},
                 {"has no action left", spent([](Unit& unit) { unit.ActionPoints = 0; })},
                 {"can't hurt anybody", spent([](Unit& unit) {
                      unit.SoftDamage = unit.BaseSoftDamage = unit.HardDamage = unit.BaseHardDamage = 0;
                  })}};
    for (const auto& one : cases) {
        Opponent field({"AB"});
        Unit& attacker = field.ours(one.attacker, 'A');
        field.theirs(Weak(10), 'B');
        EXPECT_EQ(CheckForAttack(field.situation(), *attacker.unitGO).hex, nullptr) << one.what;
    }
}

TEST(AttackChoice, WhoHoldsATownDoesNotRiskHisLife) {
    Opponent field({"AB"});
    Unit& attacker = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.CurrHP = 5; }), 'A');
    Unit& enemy = field.theirs(Kinds::Infantry(), 'B');
    ASSERT_GE(GetPotentialDamage(enemy, attacker.unitGO, Fire::Answer).FinalDamage, 5);
    EXPECT_NE(GetAttackRiskRewardRatio(field.situation(), *attacker.unitGO, *enemy.unitGO), -1);
    field.town('A', field.us());
    EXPECT_EQ(GetAttackRiskRewardRatio(field.situation(), *attacker.unitGO, *enemy.unitGO), -1);
    EXPECT_EQ(CheckForAttack(field.situation(), *attacker.unitGO).hex, nullptr);
}

TEST(AttackChoice, PlanesWeighTheGunsBelow) {
    const auto isSafe = [](int16_t airDamage) {
        Opponent field({"AB"});
        const Unit& plane =
            field.ours(With(Kinds::Plane(), [](Unit& unit) { unit.CurrHP = unit.MaxHP = 12; }), 'A');
        field.theirs(With(Kinds::Any("AA", "FilterAA"), [&](Unit& unit) { unit.AirDamage = airDamage; }),
                     'B');
        return CanPlaneAttackSafely(field.situation(), *plane.unitGO, field.hex('B'), 6);
    };
    EXPECT_TRUE(isSafe(3));    // 6 / 3 * 0.3 - 3 / 12 * 0.7 is above 0
    EXPECT_FALSE(isSafe(8));   // 6 / 8 * 0.3 - 8 / 12 * 0.7 isn't
    EXPECT_FALSE(isSafe(12));  // the plane might be shot down
}
