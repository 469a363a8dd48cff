/*
 * Units that run into hidden enemies, mines or flak are tested here. An ambush has two steps:
 * CheckForAmbush says at once whether the unit is stopped, and the shot follows only when the
 * host's clock runs on. Tests therefore look at the answer first, call Host::RunFor, and then read
 * health and ammunition. Mines and flak against paratroopers take effect within the call itself.
 */
#include "battle/combat/ambush.h"

#include "battle/combat/death.h"
#include "front.h"

namespace {

class Ambushes : public Front {
  protected:
    // For a unit that only passes through, the destination is the far tile 8, 8 instead of the
    // next one.
    bool stops(Unit& unit, int column, int row, bool isDestination = true, bool isWeak = false) {
        TileGO& next = *field.at(column, row).tileGO;
        return CheckForAmbush(*unit.unitGO, next, isDestination ? next : *field.at(8, 8).tileGO, isWeak);
    }
    const Unit mine = With(Kinds::Infantry(), [](Unit& u) {
        u.IsMine = true;
        u.SoftDamage = 40;
        u.HardDamage = 10;
    });
};

}  // namespace

TEST_F(Ambushes, HiddenEnemyFiresFirst) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    Unit& enemy = theirs(Kinds::Tank(), 4, 5);
    // Even without action points the enemy can spring its ambush, and it ends up with 1.
    enemy.ActionPoints = 0;
    EXPECT_FALSE(stops(tank, 4, 3));
    EXPECT_TRUE(stops(tank, 4, 5));
    EXPECT_EQ(tank.CurrHP, 100);
    Host::RunFor(1);
    EXPECT_EQ(tank.CurrHP, 80);
    EXPECT_EQ(enemy.CurrHP, 100) << "nobody answers an ambush";
    EXPECT_EQ(enemy.ActionPoints, 1);
    // The ambush also uses up the victim's moves, so it can't simply march on.
    EXPECT_EQ(tank.NumberOfTimesTheUnitMoved, 2);
}

TEST_F(Ambushes, AmbusherThatIsGoneFiresNoShot) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    Unit& enemy = theirs(Kinds::Tank(), 4, 5);
    EXPECT_TRUE(stops(tank, 4, 5));
    // The ambusher dies between the stop and the shot, so the delayed shot has to check that it
    // still exists.
    DestroyUnit(*enemy.unitGO, false);
    Host::RunFor(1);
    EXPECT_EQ(tank.CurrHP, 100);
}

TEST_F(Ambushes, WhoCannotHurtTheOtherSavesItsShot) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    // Without hard damage the rifles can't harm a tank. The tank is halted all the same, but no
    // round is spent and no experience gained.
    Unit& rifles = theirs(With(Kinds::Infantry(), [](Unit& u) { u.HardDamage = 0; }), 4, 5);
    const int ammunition = rifles.CurrAmmo;
    EXPECT_TRUE(stops(tank, 4, 5));
    Host::RunFor(1);
    EXPECT_EQ(tank.NumberOfTimesTheUnitMoved, 2);
    EXPECT_EQ(rifles.CurrAmmo, ammunition);
    EXPECT_EQ(rifles.XP, 0);
}

TEST_F(Ambushes, GunsFireAtTroopsThatLandOnThem) {
    Unit& troops = ours(With(Kinds::Infantry(),
                             [](Unit& u) {
                                 u.IsOnBoat = true;
                                 u.Type = "Boat";
                             }),
                        4, 4);
    theirs(Kinds::Gun(), 4, 5);
    EXPECT_TRUE(stops(troops, 4, 5));
    Host::RunFor(1);
    EXPECT_LT(troops.CurrHP, 100) << "though guns aren't ordered to fire out to sea";
}

TEST_F(Ambushes, ObstaclesStopOnlySome) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    theirs(With(Kinds::Any("Tank", "FilterBuilding"), [](Unit& u) { u.IsArmourObstacle = true; }), 4, 5);
    // A strong tank passes the obstacle on its way elsewhere. It is stopped if it is weak or if
    // the obstacle's tile is its goal, and in no case is it hurt.
    EXPECT_FALSE(stops(tank, 4, 5, false));
    EXPECT_TRUE(stops(tank, 4, 5, false, true));
    EXPECT_TRUE(stops(tank, 4, 5, true));
    Host::RunFor(1);
    EXPECT_EQ(tank.CurrHP, 100);
}

TEST_F(Ambushes, MinesHurtEnemiesWhoLandOnThem) {
    theirs(mine, 4, 4);
    ours(mine, 5, 4);
    // Placed as a plane so that it can share the tile with the mine, and only then turned into
    // infantry.
    Unit& jumper = ours(Kinds::Plane(), 4, 4);
    jumper.Type = "Infantry";
    // Worked out before the drop, because the drop changes health and uses up the mine. The result
    // lies between the mine's hard damage of 10 and its soft damage of 40.
    const int expected = GetDeterministicMineDamage(*jumper.unitGO, 40, *jumper.unitGO->tileGO);
    EXPECT_TRUE(expected >= 10 && expected < 40);
    CheckLandmineDrop(*jumper.unitGO);
    EXPECT_EQ(jumper.CurrHP, 100 - expected);
    EXPECT_EQ(field.at(4, 4).GroundUnit, nullptr);
    // Only the counter's tile is changed, which is enough for the check. A mine of one's own side
    // does no harm and stays where it is.
    jumper.unitGO->tileGO = field.at(5, 4).tileGO;
    CheckLandmineDrop(*jumper.unitGO);
    EXPECT_EQ(jumper.CurrHP, 100 - expected);
    EXPECT_NE(field.at(5, 4).GroundUnit, nullptr);
}

TEST_F(Ambushes, FlakFiresAtParatroopersWhileTheyLive) {
    const Unit flak = With(Kinds::Any("AA", "FilterAA"), [](Unit& u) { u.Range = 2; });
    Unit& near = theirs(flak, 4, 5);
    Unit& next = theirs(flak, 4, 6);
    Unit& far = theirs(flak, 4, 8);
    // The shared pointer keeps the paratrooper readable after his death.
    const auto jumper = ours(With(Kinds::Infantry(), [](Unit& u) { u.CurrHP = 15; }), 4, 4).unitGO->unit;
    CheckAAattackDroppedParatroopers(*jumper->unitGO);
    EXPECT_TRUE(jumper->IsDead);
    // The first gun's single shot kills the man with 15 health, so the second one, also within
    // range 2, saves its round. The third is 4 tiles away and out of reach.
    EXPECT_EQ(near.CurrAmmo, 9);
    EXPECT_EQ(next.CurrAmmo, 10);
    EXPECT_EQ(far.CurrAmmo, 10);
}
