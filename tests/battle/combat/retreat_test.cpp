/*
 * Checks what follows when a unit is beaten out of its hex: where it falls back to, and whether
 * the attacker moves in. The tests order an attack, let simulated time run and then look at who
 * stands where. A computer's tank follows by itself, while a person is asked first, so some tests
 * make Finland a computer and others catch the question through a port or press the button of the
 * real window.
 */
#include "battle/combat/reactions.h"
#include "board/selection.h"
#include "core/players/turn.h"
#include "core/world/hex_grid.h"
#include "front.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ui/dialogs.h"

namespace {

class Retreats : public Front {
  protected:
    // A hit that takes two thirds of the enemy's health.
    Retreats() {
        Rules::now().overrun = true;
        // Set for soft and hard targets alike, so the strength of the hit doesn't hang on the kind
        // of enemy.
        tank.HardDamage = tank.SoftDamage = 70;
    }
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    Unit& enemy = theirs(Kinds::Infantry(), 4, 5);
};

}  // namespace

TEST_F(Retreats, BeatenUnitFallsBackAndTheComputersTankFollows) {
    finland.IsComputer = true;
    attack(tank, enemy);
    Host::RunFor(5);
    EXPECT_EQ(enemy.OwnerPlayer, &russia);
    EXPECT_EQ(field.at(4, 5).GroundUnit.get(), &tank);
    // Two steps from the tank's old hex means that the loser went away from the attacker and not
    // round it.
    EXPECT_GE(Utils::GetHeuristicDistance(*enemy.unitGO->tileGO->tile, field.at(4, 4)), 2);
    EXPECT_EQ(enemy.unitGO->tileGO->groundUnitGO, enemy.unitGO);
    EXPECT_FALSE(enemy.unitGO->isRetreating);
    EXPECT_TRUE(tank.HasOverrun);
    // Following gives the tank its attack back. Where it can't follow, as with the mountains
    // below, HasAttacked stays true.
    EXPECT_FALSE(tank.HasAttacked);
}

TEST_F(Retreats, APersonIsAskedToFollowOnceHeHasSeenTheHit) {
    std::function<void()> yes;
    bool isAskedElse = false;
    PortInstallations ports;
    // Keeps the answer instead of giving it, so the test decides when the person says yes.
    ports.Install(Dialogs::ShowConfirmationWindow, [&](const QString&, auto action) { yes = action; });
    ports.Install(Dialogs::IsConfirmationWindowOpen, [&] { return isAskedElse; });
    attack(tank, enemy);
    const auto& signs = Board::instance->floatingTexts.objects();
    ASSERT_TRUE(Host::RunUntil([&] { return bool(yes); }, 1000));
    // When the question comes, no floating sign with a picture is left on the map, so the hit has
    // been shown to its end.
    EXPECT_TRUE(std::ranges::none_of(signs, [](const auto& sign) { return bool(sign->sprite); }));
    yes = {};
    isAskedElse = true;
    OfferOverrunLater(*tank.unitGO);
    Host::RunFor(5);
    EXPECT_FALSE(yes) << "it would take the place of another question";
    isAskedElse = false;
    // The offer was put off, not dropped: it appears once the other question is gone.
    ASSERT_TRUE(Host::RunUntil([&] { return bool(yes); }, 1000));
    // The hex was free when the question was asked. The answer has to look again, since it may
    // come much later.
    ours(Kinds::Infantry(), 4, 5);
    yes();
    EXPECT_FALSE(tank.HasOverrun) << "somebody else has taken the place";
}

TEST_F(Retreats, WhoCannotFollowHasSpentItsShot) {
    finland.IsComputer = true;
    // The target stands two hexes away and has 1 health, so it falls at once and leaves a hex that
    // the tank would have to drive to.
    tank.Range = 2;
    Unit& far = theirs(Kinds::Infantry(), 4, 6);
    far.CurrHP = 1;
    // Mountains all round keep the tank where it is.
    for (Tile* near : field.at(4, 4).neighbours) {
        near->Type = "Mountain";
        near->SetRuntimeOptimizations();
    }
    attack(tank, far);
    Host::RunFor(5);
    EXPECT_EQ(field.at(4, 6).GroundUnit, nullptr);
    EXPECT_EQ(field.at(4, 4).GroundUnit.get(), &tank);
    EXPECT_TRUE(tank.HasAttacked);
    EXPECT_FALSE(tank.HasOverrun || tank.unitGO->overrunning);
}

TEST_F(Retreats, AreTheSameWithoutAnimation) {
    finland.IsComputer = true;
    PlayerSettings::Instance().IsQuickMovement = true;
    attack(tank, enemy);
    Host::RunFor(5);
    EXPECT_EQ(field.at(4, 5).GroundUnit.get(), &tank);
    EXPECT_GE(Utils::GetHeuristicDistance(*enemy.unitGO->tileGO->tile, field.at(4, 4)), 2);
    // The sum would be lower if the hit or the answer to it were dealt twice when the animation is
    // skipped.
    EXPECT_EQ(tank.CurrHP + enemy.CurrHP, 110);
}

TEST_F(Retreats, NobodyConquersInFlight) {
    finland.IsComputer = true;
    const Tile* open = nullptr;
    for (Tile* near : field.at(4, 5).neighbours) {
        // Skips the tank's own hex. The free ones all become Finnish victory points, so falling
        // back onto one would be a conquest.
        if (near->GroundUnit) continue;
        open = near;
        near->IsVictoryPoint = near->Capturable = true;
        near->ownerPlayer = near->terrainOwner = &finland;
    }
    attack(tank, enemy);
    Host::RunFor(5);
    EXPECT_EQ(open->ownerPlayer, &finland);
    // A unit that is gone from the map passes too, as it can't have taken a point.
    EXPECT_FALSE(enemy.unitGO && enemy.unitGO->tileGO->tile->IsVictoryPoint);
}

TEST_F(Retreats, CostNothingOfTheNextTurnHoweverFar) {
    finland.IsComputer = true;
    // Fills the free hexes around the enemy with its own side, so the nearest place left is two
    // steps away.
    for (const Tile* near : field.at(4, 5).neighbours) {
        if (!near->GroundUnit) theirs(Kinds::Infantry(), near->PosX, near->PosY);
    }
    attack(tank, enemy);
    Host::RunFor(5);
    EXPECT_EQ(Utils::GetHeuristicDistance(*enemy.unitGO->tileGO->tile, field.at(4, 5)), 2);
    EXPECT_EQ(enemy.CurrMP, enemy.MaxMP) << "or it doesn't dig in";
}

TEST_F(Retreats, PeopleAreAskedWhetherToFollow) {
    attack(tank, enemy);
    Host::RunFor(5);
    // Until the person answers, the hex stays empty.
    EXPECT_EQ(field.at(4, 5).GroundUnit, nullptr);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(5);
    EXPECT_EQ(field.at(4, 5).GroundUnit.get(), &tank);
    EXPECT_FALSE(ConfirmationWindowGO::active) << "asked once";
}

TEST_F(Retreats, WhoHasFollowedAtOnceAimsAtTheNextEnemy) {
    PlayerSettings::Instance().IsQuickMovement = true;
    const Unit& next = theirs(Kinds::Infantry(), 4, 6);
    attack(tank, enemy);
    Host::RunFor(5);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(5);
    EXPECT_EQ(field.at(4, 5).GroundUnit.get(), &tank);
    const auto& targets = Selection::now().listOfTargetedUnit;
    // The list must already hold the next enemy, without the player selecting the tank again.
    EXPECT_NE(std::ranges::find(targets, next.unitGO->tileGO), targets.end());
}

TEST_F(Retreats, NobodyFollowsWhenTheTurnIsOver) {
    PortInstallations ports;
    std::function<void()> yes;
    ports.Install(Dialogs::ShowConfirmationWindow, [&](const QString&, const auto& answer) { yes = answer; });
    attack(tank, enemy);
    Host::RunFor(5);
    ASSERT_TRUE(yes);
    // The turn passes while the question is still open, so a late yes must leave the tank where it
    // stands.
    Turn::now().currPlayer = &russia;
    yes();
    Host::RunFor(5);
    EXPECT_EQ(field.at(4, 4).GroundUnit.get(), &tank);
}

TEST_F(Retreats, InARoomTheOthersUnitsFindTheirWayBackToo) {
    PortInstallations ports;
    ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    // Sharing the id makes Finland the player at this machine, so the beaten unit belongs to
    // somebody else in the room.
    finland.UserId = PlayerSettings::Instance().UserId = QUuid::createUuid();
    attack(tank, enemy);
    Host::RunFor(5);
    EXPECT_EQ(enemy.OwnerPlayer, &russia) << "it hasn't surrendered";
    EXPECT_EQ(field.at(4, 5).GroundUnit, nullptr);
}

TEST_F(Retreats, OrdersForbidThem) {
    // The policy is that of the defender. It holds its hex in spite of the hit, so there is no
    // room to follow into.
    field.policy("Soviet Union", Policies::Type::No_step_back);
    attack(tank, enemy);
    Host::RunFor(5);
    EXPECT_EQ(field.at(4, 5).GroundUnit.get(), &enemy);
}
