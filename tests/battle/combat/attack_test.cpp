/*
 * A whole attack is played through here, from the exchange of fire to what follows a death:
 * counts, notices, events, surrender and supporting fire. Most tests place units through Front,
 * call attack and compare health, ammunition and news. The attack and its answer are settled
 * within the call, while support from neighbours waits for Host::RunFor. Scenario events can run
 * in the middle of an attack and remove units or whole nations, so several tests keep a shared
 * pointer to a unit that may lose its counter.
 */
#include "battle/army.h"
#include "battle/combat/death.h"
#include "battle/combat/reactions.h"
#include "battle/combat/targets.h"
#include "battle/moves/closed_way.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "front.h"
#include "ports/turns.h"

namespace {

using Attacks = Front;
using enum NotificationTypes;

}  // namespace

TEST_F(Attacks, BothSidesFireWithTheStrengthTheyHad) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    Unit& enemy = theirs(Kinds::Tank(), 4, 5);
    // The policy keeps the target from falling back, so that it stands and answers.
    field.policy("Soviet Union", Policies::Type::No_step_back);
    attack(tank, enemy);
    EXPECT_EQ(enemy.CurrHP, 80);
    // Both lose 20. If the answer were reckoned from the 80 health the enemy has left, the tank
    // would be hurt less.
    EXPECT_EQ(tank.CurrHP, 80);
    EXPECT_EQ(tank.CurrAmmo, 9);
    EXPECT_EQ(enemy.CurrAmmo, 9);
    EXPECT_EQ(tank.ActionPoints, 1);
    EXPECT_EQ(enemy.ActionPoints, 2) << "an answer is no action";
    EXPECT_TRUE(tank.HasAttacked);
    EXPECT_FALSE(enemy.HasAttacked);
    EXPECT_EQ(tank.XP, 2);
    EXPECT_EQ(finland.TotalDamageDealt, 20);
}

TEST_F(Attacks, KillIsCountedOnceAndTheBeatenStillFire) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    Unit& kept = theirs(Kinds::Infantry(), 4, 5);
    // Holds the unit itself, since the kill takes it out of its player's list and off the map.
    const auto enemy = kept.unitGO->unit;
    enemy->CurrHP = 5;
    enemy->manpowerCost = 1000;
    enemy->MaxPurchaseTime = 3;
    russia.PurchasedUnits["Alpha"] = 2;
    Rules::now().manpower = Rules::now().finiteManpower = true;
    attack(tank, *enemy);
    EXPECT_TRUE(enemy->IsDead);
    EXPECT_EQ(enemy->unitGO, nullptr);
    EXPECT_EQ(field.at(4, 5).GroundUnit, nullptr);
    EXPECT_TRUE(russia.ListOfUnits.empty());
    // The enemy had 5 health and died, yet its answer still lands.
    EXPECT_LT(tank.CurrHP, 100);
    EXPECT_EQ(tank.TotalKill, 1);
    EXPECT_EQ(finland.TotalUnitsDestroyed, 1);
    EXPECT_EQ(russia.TotalUnitsLost, 1);
    // A loss lowers the count of purchases from 2 to 1.
    EXPECT_EQ(russia.PurchasedUnits["Alpha"], 1);
    EXPECT_EQ(news(), std::vector{UNIT_KILLED});
}

TEST_F(Attacks, TheLostNoLongerAskForOrdersOrSupplies) {
    Unit &lost = theirs(Kinds::Tank(), 4, 4), &kept = theirs(Kinds::Tank(), 4, 5);
    // One name is the beginning of the other, so a search for part of a text would wrongly remove
    // the notices of the second unit too.
    lost.ForcedCustomName = "Wolf 1";
    kept.ForcedCustomName = "Wolf 10";
    for (const Unit* unit : {&lost, &kept}) TellOfHalt(*unit, "halt.enemy");
    Notification::Add(
        {.Type = UNIT_NO_SUPPLIES, .OwnerName = lost.OwnerName, .Description = lost.WriteName()});
    DestroyUnit(*lost.unitGO, false);
    // Of three notices the two of the lost unit go, the one of the survivor stays, and the kill is
    // added at the end.
    EXPECT_EQ(news(), std::vector({UNIT_CANNOT_FIND_PATH, UNIT_KILLED}));
    EXPECT_EQ(field.map().Notifications[0]->Description, kept.WriteName());
    DestroyUnit(*kept.unitGO, false);
    EXPECT_EQ(news(), std::vector({UNIT_KILLED, UNIT_KILLED}));
}

TEST_F(Attacks, TheLostTakeNoNeedsOfTheirNamesakesAway) {
    Unit &lost = theirs(Kinds::Infantry(), 4, 4), &kept = theirs(Kinds::Infantry(), 4, 5);
    // As partisans both units bear the same name, so the text alone can't tell whose notice is
    // whose.
    lost.IsPartisans = kept.IsPartisans = true;
    for (const Unit* unit : {&lost, &kept}) TellOfHalt(*unit, "halt.enemy");
    TellOfHalt(kept, "halt.fuel");
    DestroyUnit(*lost.unitGO, false);
    // Three notices stood there, one for the lost unit and two for the other. Exactly one may go,
    // which leaves the survivor's two in front of the kill.
    for (const int number : {0, 1})
        EXPECT_EQ(field.map().Notifications[size_t(number)]->Description, kept.WriteName());
    DestroyUnit(*kept.unitGO, false);
    EXPECT_EQ(news(), std::vector({UNIT_KILLED, UNIT_KILLED}));
}

TEST_F(Attacks, ChanceStaysWithinItsLimits) {
    Rules::now().randomDamage = 10;
    OrderedSet<int> seen;
    for (int i = 0; i < 60; ++i) {
        Battlefield place(3, 3);
        // Set again after the new battlefield is built, so that nothing done while building it can
        // undo the rule.
        Rules::now().randomDamage = 10;
        place.war("Finland", "Soviet Union");
        Unit& gun = place.put("Finland", Kinds::Gun(), 1, 1);
        Unit& target = place.put("Soviet Union", Kinds::Infantry(), 1, 2);
        place.at(1, 2).SetVisible(true);
        // Without answer or support, the target's missing health is the damage of this one shot.
        AttackUnit(*gun.unitGO, target.unitGO, {.isRetaliationPossible = false, .isSupportPossible = false});
        seen.insert(100 - target.CurrHP);
    }
    // The gun does 20 damage, and 10 percent either way gives 18 to 22.
    for (const int damage : seen) EXPECT_TRUE(damage >= 18 && damage <= 22) << damage;
    // Of the five possible values at least four must turn up in 60 shots, which shows that chance
    // is at work without asking for a perfect spread.
    EXPECT_GE(seen.size(), 4u);
}

TEST_F(Attacks, FlyingBombHitsUnitAndDiesOnce) {
    const Unit bomb = With(Kinds::Any("Plane", "FilterBomber"), [](Unit& u) {
        u.Name = "V1";
        u.IsMissile = true;
    });
    // The missile is destroyed by its own attack, so it is held here to be looked at afterwards.
    const auto missile = ours(bomb, 4, 4).unitGO->unit;
    Unit& target = theirs(Kinds::Infantry(), 4, 4);
    attack(*missile, target);
    EXPECT_GE(target.CurrHP, 65);
    EXPECT_LE(target.CurrHP, 95);
    EXPECT_TRUE(missile->IsDead);
    // Exactly one loss is counted, though the missile both strikes and perishes in the same
    // attack.
    EXPECT_EQ(finland.TotalUnitsLost, 1);
    EXPECT_TRUE(news().empty()) << "it was meant to go";
}

TEST_F(Attacks, AtomicBombTakesTheNeighboursToo) {
    Unit& bomber = ours(With(Kinds::Any("Plane", "FilterBomber"), [](Unit& u) { u.HasABomb = true; }), 4, 4);
    Unit& target = theirs(Kinds::Infantry(), 4, 4);
    ours(Kinds::Infantry(), 4, 5);
    theirs(Kinds::Infantry(), 4, 3);
    theirs(Kinds::Infantry(), 4, 2);
    attack(bomber, target);
    // The whole load is gone after one drop, not just one round.
    EXPECT_EQ(bomber.CurrAmmo, 0);
    // The blast takes the target and both neighbours, friend and foe alike. Only the bomber and
    // the enemy two tiles away are left.
    EXPECT_EQ(finland.ListOfUnits.size(), 1u);
    EXPECT_EQ(russia.ListOfUnits.size(), 1u);
}

TEST_F(Attacks, RefuseFriendsAndTellOfTheWounded) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    Unit& comrade = ours(Kinds::Tank(), 4, 3);
    // The error has to be announced before the attack that reports it.
    errors.Expect("ATTACKING A UNIT WE ARE ALLIED WITH");
    attack(tank, comrade);
    EXPECT_EQ(comrade.CurrHP, 100);
    Unit& enemy = theirs(With(Kinds::Tank(), [](Unit& u) { u.CurrHP = 35; }), 4, 5);
    field.policy("Soviet Union", Policies::Type::No_step_back);
    attack(tank, enemy);
    // The hit of 20 brings 35 down to 15, low enough for a warning to its player.
    EXPECT_EQ(enemy.CurrHP, 15);
    EXPECT_EQ(news(), std::vector{UNIT_LOW_HEALTH});
}

TEST_F(Attacks, EndOfAUnitSetsOffItsEvents) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    Unit& enemy = theirs(With(Kinds::Tank(), [](Unit& u) { u.CurrHP = 1; }), 4, 5);
    const auto event = std::make_shared<Event>();
    event->CheckType = CheckTypes::UNIT_DESTROYED;
    event->CheckUnitID = enemy.ID;
    // The second event doesn't watch this unit and must stay quiet, so the handler runs once.
    field.map().Events = {event, std::make_shared<Event>()};
    // The attacker's nation leaves the game while its attack goes on.
    int runs = 0;
    Turns::ProcessSingleEvent.install([&](Event&, Player*, Player*) {
        ++runs;
        // Takes away the attacker, its counter and its player while AttackUnit is still on the
        // stack. The rest of the attack must not reach for any of them.
        DestroyAndResetAllUnits(finland, nullptr);
        field.game.listOfPlayers.clear();
    });
    attack(tank, enemy);
    // Takes the handler out before runs, which it holds by reference, goes out of scope.
    Turns::ProcessSingleEvent.install({});
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(field.at(4, 4).GroundUnit, nullptr);
}

TEST_F(Attacks, WhoIsSentAwayWhileItFiresBackHasNoCounterLeft) {
    Unit& tank = ours(With(Kinds::Tank(), [](Unit& u) { u.CurrHP = 1; }), 4, 4);
    Unit& enemy = theirs(Kinds::Tank(), 4, 5);
    field.policy("Soviet Union", Policies::Type::No_step_back);
    const auto event = std::make_shared<Event>();
    event->CheckType = CheckTypes::UNIT_DESTROYED;
    event->CheckUnitID = tank.ID;
    field.map().Events = {event};
    // The tank has 1 health, so the answer kills it and sets off the event. That event sends the
    // firing enemy to the reserve before its own shot is finished.
    Turns::ProcessSingleEvent.install([&](Event&, Player*, Player*) { RedeployUnit(enemy, false); });
    attack(tank, enemy);
    Turns::ProcessSingleEvent.install({});
    EXPECT_TRUE(enemy.IsReserve);
    EXPECT_EQ(enemy.unitGO, nullptr);
}

TEST_F(Attacks, CorneredUnitSurrendersAndChangesSides) {
    for (const auto& tile : field.map().TilesTable) tile->MPCost = 9;  // the target has nowhere to go
    Unit& tank = ours(With(Kinds::Tank(), [](Unit& u) { u.HardDamage = u.SoftDamage = 70; }), 4, 4);
    const Unit fresh = With(Kinds::Infantry(), [](Unit& u) {
        u.Lvl = 3;
        u.XP = 50;
        u.manpowerCost = 1000;
    });
    const auto enemy = theirs(fresh, 4, 5).unitGO->unit;
    // Gives the unit a number within its category, so that the test can see the number set free
    // after the change of sides.
    russia.AssignUnitCategoryID(*enemy);
    enemy->IsPoliticalUnit = true;
    enemy->Country = "Soviet Union";
    // Written down before the attack, because surrender resets the level and with it the name. The
    // notice must still carry the old one.
    const QString name = enemy->WriteName();
    attack(tank, *enemy);
    EXPECT_EQ(enemy->OwnerPlayer, &finland);
    EXPECT_TRUE(enemy->IsReserve);
    EXPECT_FALSE(enemy->IsDead);
    EXPECT_EQ(enemy->Lvl, 1);
    EXPECT_EQ(enemy->CurrHP, 20) << "a quarter of what its class has";
    EXPECT_TRUE(russia.UnitCategoriesQuantity[enemy->GetUnitCategory()].empty()) << "its number is free";
    // The tank and the captured unit.
    EXPECT_EQ(finland.ListOfUnits.size(), 2u);
    EXPECT_EQ(news(), std::vector{UNIT_SURRENDERED});
    EXPECT_TRUE(name.contains("\n1\nunit.guards"));
    EXPECT_EQ(field.map().Notifications.back()->Description, name) << "as its player knew it";
    EXPECT_FALSE(enemy->IsPoliticalUnit);
}

TEST_F(Attacks, SomeStandLongerThanOthers) {
    const struct {
        const char* what;
        std::function<void(Unit&, Tile&)> change;
        int morale;
        // The thresholds show the rules side by side: morale 10 instead of 55 lowers 0.3 to 0.2,
        // and a gun has half of the recruit's 0.3. The best unit reaches 1.6.
        float threshold;
    } cases[] = {
        {"a recruit", [](Unit&, Tile&) {}, 55, 0.3f},
        {"low morale", [](Unit&, Tile&) {}, 10, 0.2f},
        {"the best on the main objective",
         [](Unit& u, Tile& t) {
             u.Lvl = 5;
             t.IsVictoryPoint = t.PrimaryObjective = true;
         },
         80, 1.6f},
        {"a gun", [](Unit& u, Tile&) { u.Type = "Artillery", u.FilterType = "FilterArtillery"; }, 55, 0.15f},
        {"militia", [](Unit& u, Tile&) { u.Name = "Urban Militia"; }, 65, 0.3f},
    };
    Rules::now().morale = true;
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        // Unit, counter and tile are put together by hand, as the threshold needs no map. The
        // objects live for one row, so no change is carried into the next.
        Tile tile;
        TileGO hex;
        hex.tile = &tile;
        UnitGO counter;
        counter.unit = std::make_shared<Unit>(Kinds::Infantry());
        counter.tileGO = &hex;
        // The threshold reads the morale stored on the counter, not that of the unit.
        counter.moraleBackupRetaliation = uint8_t(row.morale);
        row.change(*counter.unit, tile);
        EXPECT_FLOAT_EQ(GetRetreatThreshold(counter), row.threshold);
    }
}

TEST_F(Attacks, NeighboursFireInSupportAWhileLater) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    Unit& enemy = theirs(Kinds::Infantry(), 4, 5);
    // With a range of 2 the gun just reaches the tank two tiles away.
    Unit& gun = theirs(With(Kinds::Gun(), [](Unit& u) { u.Range = 2; }), 4, 6);
    theirs(Kinds::Infantry(), 3, 5);
    field.policy("Soviet Union", Policies::Type::No_step_back);
    attack(tank, enemy);
    // Taken after the enemy's answer, so that a further loss can only come from the support that
    // is still waiting.
    const int afterAnswer = tank.CurrHP;
    EXPECT_EQ(gun.CurrAmmo, 10);
    Host::RunFor(1);
    EXPECT_LT(tank.CurrHP, afterAnswer);
    EXPECT_EQ(gun.CurrAmmo, 9);
    // Support costs a round but no action point.
    EXPECT_EQ(gun.ActionPoints, 2);

    // A gun that dies before its shot fires none.
    tank.HasAttacked = false;
    attack(tank, enemy);
    const auto lost = gun.unitGO->unit;
    DestroyUnit(*lost->unitGO, false);
    const int before = tank.CurrHP;
    Host::RunFor(1);
    EXPECT_EQ(tank.CurrHP, before);
}

TEST_F(Attacks, FliersMeetFlakButNotInAirFights) {
    Rules::now().noAAsupportDuringAirFight = true;
    Unit& flak = theirs(Kinds::Any("AA", "FilterAA"), 4, 5);
    Unit& infantry = theirs(Kinds::Infantry(), 4, 4);
    Unit& fighter = theirs(Kinds::Plane(), 3, 4);
    // 500 health, in both the current and the base maximum, lets the flier outlast two attacks and
    // the flak.
    Unit& attacker =
        ours(With(Kinds::Plane(), [](Unit& u) { u.CurrHP = u.MaxHP = u.BaseMaxHP = 500; }), 4, 4);
    attack(attacker, fighter);
    Host::RunFor(1);
    // The flak stands near enough to fire, as the next attack shows, but the rule keeps it out of
    // a fight between planes.
    EXPECT_EQ(flak.CurrAmmo, 10);
    attacker.HasAttacked = false;
    attack(attacker, infantry);
    Host::RunFor(1);
    EXPECT_EQ(flak.CurrAmmo, 9);
}
