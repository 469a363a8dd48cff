/*
 * Checks the damage forecast, the rules on who may fire at whom, and the loss of ammunition and
 * fuel. Duel puts two enemies on neighbouring hexes of a small field, and a test bends the units,
 * the terrain or the rules before it asks for a shot. The shot keeps its breakdown, so both the
 * total and the share of a single modifier can be compared. The two big tests walk through tables
 * and build a new Duel for each row. Most numbers start from a plain infantry shot of 20.
 */
#include "battle/combat/attack_rules.h"
#include "battle/combat/attrition.h"
#include "battle/combat/damage_breakdown.h"
#include "battle/combat/front.h"
#include "core/players/turn.h"
#include "core/units/hero.h"
#include "core/world/tile.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

// The attacker stands south of the target, alone, in fine weather.
class Duel {
  public:
    Duel(const Unit& attacker, const Unit& target) {
        field.war("Finland", "Soviet Union");
        a = &field.put("Finland", attacker, 2, 1);
        t = &field.put("Soviet Union", target, 2, 2);
    }
    // Forecasts a hit without carrying out an attack, so a test may change the field and ask
    // again. The breakdown is that of the latest call, so it has to be read after shot().
    int shot(Fire fire = Fire::Attack) {
        damage = GetPotentialDamage(*a, t->unitGO, fire);
        return damage.FinalDamage;
    }
    // With isRetaliation the question is whether the same unit may answer fire, not whether it may
    // open it.
    bool canAttack(bool isRetaliation = false) { return CanAttackUnit(*a, t->unitGO, isRetaliation); }
    // The modificator works as a percentage taken from the shot: 30 takes 6 of 20, and -10 adds 2.
    // A 2 would take just 0.4, yet costs a whole point. SetRuntimeOptimizations comes last, after
    // the fields it works from have their new values.
    void paint(Tile& tile, const char* type, int16_t modificator) {
        tile.Name = tile.Type = type;
        tile.FilterType = tile.Type == "Forest" ? "FilterForest" : "FilterTerrain";
        tile.DamageModificator = modificator;
        tile.SetRuntimeOptimizations();
    }

    Battlefield field{5, 5};
    // Both point to units that the field holds, so they are good only as long as this Duel.
    Unit* a;
    Unit* t;
    PotentialDamage damage;  // of the last shot
};

}  // namespace

// Each row compares the total and one line of the breakdown. Other lines may be at work too: a
// tank firing into woods ends at 11, of which the row names just the last 3, as the cover itself
// has already taken 6 of 20.
TEST(Damage, EachModifierChangesTheShotAndItsLineOfTheBreakdown) {
    const auto infantry = Kinds::Infantry();
    const struct {
        const char* what;
        Unit attacker;
        Unit target;
        // Left empty where the two units alone make the case.
        std::function<void(Duel&)> setUp;
        int damage;
        // A pointer to a member, so that each row can name the line it is about.
        PotentialDamage::Line line;
        int share;
    } cases[] = {
        {"an even fight", infantry, infantry, {}, 20, &PotentialDamage::baseDamageBreakdown, 20},
        {"half health", infantry, infantry, [](Duel& d) { d.a->CurrHP = 50; }, 10,
         &PotentialDamage::HPbreakdown, -10},
        {"a veteran", infantry, infantry, [](Duel& d) { d.a->Lvl = 3; }, 22,
         &PotentialDamage::veterancyBreakdown, 2},
        {"a full tie goes to the even number", infantry, infantry,
         [](Duel& d) {
             // Half of 5 is 2.5, and the loss is rounded to the even 2, which leaves 3. Rounding
             // ties away from zero would leave 2.
             d.a->SoftDamage = 5;
             d.a->CurrHP = 50;
         },
         3, &PotentialDamage::HPbreakdown, -2},
        {"armour against a tank gun", Kinds::Tank(), Kinds::Tank(), [](Duel& d) { d.t->Armour = 12; }, 8,
         &PotentialDamage::armourBreakdown, -12},
        {"a tank against infantry has its full attack",
         Kinds::Tank(),
         infantry,
         {},
         20,
         &PotentialDamage::armourBreakdown,
         0},
        {"carriers don't stop a tank gun", Kinds::Tank(), infantry,
         [](Duel& d) {
             // The armour takes 10 of the 20, and the line for others gives the same 10 back.
             d.t->IsMechanized = true;
             d.t->Armour = 10;
         },
         20, &PotentialDamage::othersBreakdown, 10},
        {"a unit on a train", infantry, infantry, [](Duel& d) { d.t->IsTrain = true; }, 40,
         &PotentialDamage::othersBreakdown, 20},
        {"a dive bomber against a ship counts double and gains from double",
         With(Kinds::Any("Plane", "FilterCAS"),
              [](Unit& u) {
                  // The doubled shot is 40, and the political bonus of 6 is taken from that: 40 +
                  // 6 = 46. Taken from the single 20 it would be 3.
                  u.CanAttackShips = true;
                  u.IsPoliticalUnit = true;
              }),
         Kinds::Ship(), [](Duel& d) { d.field.player("Finland").Ideology = "Democracy"; }, 46,
         &PotentialDamage::politicalUnitsBreakdown, 6},
        {"bad weather", infantry, infantry, [](Duel&) { Turn::now().isBadWeather = true; }, 18,
         &PotentialDamage::weatherBreakdown, -2},
        {"low morale", infantry, infantry,
         [](Duel& d) {
             // Low morale costs something only with its rule switched on: 3 of 20, which leaves
             // 17.
             Rules::now().morale = true;
             d.a->Morale = 10;
         },
         17, &PotentialDamage::moraleBreakdown, -3},
        {"a torpedo",
         With(Kinds::Ship(), [](Unit& u) { u.HasTorpedo = true; }),
         Kinds::Ship(),
         {},
         55,
         &PotentialDamage::torpedoBreakdown,
         35},
        {"a flamethrower in a town", With(infantry, [](Unit& u) { u.HasFlamethrower = true; }), infantry,
         [](Duel& d) { d.paint(d.field.at(2, 2), "City", 0); }, 27, &PotentialDamage::flamethrowerBreakdown,
         7},
        {"marines landing",
         With(infantry,
              [](Unit& u) {
                  // A unit at sea needs both the flag and the type, as in the table of who may
                  // fire further down.
                  u.Name = "Royal marines";
                  u.IsOnBoat = true;
                  u.Type = "Boat";
              }),
         infantry,
         {},
         23,
         &PotentialDamage::landingBreakdown,
         3},
        {"the ice breaks under a tank", infantry, Kinds::Tank(),
         [](Duel& d) { d.field.at(2, 2).isFrozen = true; }, 40, &PotentialDamage::terrainArmouredBreakdown,
         20},
        {"three levels of entrenchment count from what armour left", infantry, infantry,
         [](Duel& d) {
             // The order matters. Armour first leaves 10 of 20, and entrenchment then takes 4 of
             // those 10, which leaves 6. The same share of the full 20 would be 8.
             d.t->EntrenchmentLevel = 3;
             d.t->Armour = 10;
         },
         6, &PotentialDamage::entrenchmentBreakdown, -4},
        {"woods", infantry, infantry, [](Duel& d) { d.paint(d.field.at(2, 2), "Forest", 30); }, 14,
         &PotentialDamage::terrainBreakdown, -6},
        {"cover for less than a point takes one", infantry, infantry,
         [](Duel& d) { d.paint(d.field.at(2, 2), "Plain", 2); }, 19, &PotentialDamage::terrainBreakdown, -1},
        {"open ground helps the attacker", infantry, infantry,
         [](Duel& d) { d.paint(d.field.at(2, 2), "Plain", -10); }, 22, &PotentialDamage::terrainBreakdown, 2},
        {"infantry against tanks finds cover itself", infantry, Kinds::Tank(),
         [](Duel& d) { d.paint(d.field.at(2, 2), "Forest", 30); }, 20, &PotentialDamage::terrainBreakdown, 0},
        {"tanks in woods lose twice", Kinds::Tank(), infantry,
         [](Duel& d) { d.paint(d.field.at(2, 2), "Forest", 30); }, 11,
         &PotentialDamage::terrainArmouredBreakdown, -3},
        {"a ship against land",
         With(Kinds::Ship(), [](Unit& u) { u.Name = "Light cruiser"; }),
         infantry,
         {},
         7,
         &PotentialDamage::othersBreakdown,
         -13},
        {"a second barrage", Kinds::Gun(), infantry,
         [](Duel& d) {
             // The rule has to be on, and the count speaks of attacks on the target, not of shots
             // by the gun. Half of the 20 is lost.
             Rules::now().damageReductionRepeatedAttacks = true;
             d.t->AttackedAmountThisTurn = 2;
         },
         10, &PotentialDamage::repeatedAttacksBreakdown, -10},
        {"policies for other fights", infantry, infantry,
         [](Duel& d) {
             using enum Policies::Type;
             // None of these fits infantry against infantry on open ground in fine weather, so
             // eleven policies together must add nothing.
             for (const auto policy : {Air_supremacy, Artillery_barrage, Superior_bombing_protection,
                                       Urban_tactics, Forest_tactics, Winter_soldiers, Desert_rats,
                                       Magnetic_grenades, Landing_expert, Highlands_experts, Fleet_in_being})
                 d.field.policy("Finland", policy);
         },
         20, &PotentialDamage::policyBreakdown, 0},
        {"engineers clear an obstacle whole",
         With(infantry, [](Unit& u) { u.IsEngineers = true; }),
         With(Kinds::Any("Tank", "FilterBuilding"), [](Unit& u) { u.IsArmourObstacle = true; }),
         {},
         100,
         &PotentialDamage::othersBreakdown,
         0},
    };
    // A new Duel for each row keeps the units and terrain of one case out of the next.
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        Duel duel(row.attacker, row.target);
        // Calling an empty std::function would throw.
        if (row.setUp) row.setUp(duel);
        EXPECT_EQ(duel.shot(), row.damage);
        EXPECT_EQ(duel.damage.*row.line, row.share);
    }
}

// Piles up modifiers from both sides, since each line is a whole number and the rounding must not
// make the sum drift from the total.
TEST(Damage, BreakdownAddsUpToTheDamage) {
    Duel duel(Kinds::Tank(), Kinds::Tank());
    duel.a->Hero = std::make_shared<Hero>();
    // The target is a tank, so it is the bonus on hard damage that counts.
    duel.a->Hero->HardDamageBonus = 5;
    duel.a->Lvl = 2;
    duel.t->Armour = 3;
    duel.t->EntrenchmentLevel = 1;
    duel.paint(duel.field.at(2, 2), "Forest", 20);
    duel.field.policy("Finland", Policies::Type::Blitzkrieg);
    duel.field.policy("Soviet Union", Policies::Type::Camouflage);
    const int damage = duel.shot();
    int sum = 0;
    for (const auto line : kBreakdownLines) sum += duel.damage.*line;
    EXPECT_EQ(sum, damage);
    EXPECT_EQ(duel.damage.heroBreakdown, 5);
    EXPECT_EQ(duel.damage.policyBreakdown, 2);  // a fifth of 20 more, a tenth less
}

// An attacker with 1 health and a target with 200 armour would each ruin an ordinary shot, and
// still the full 300 comes out.
TEST(Damage, AtomicBombIgnoresEverythingButPlanes) {
    Duel duel(With(Kinds::Any("Plane", "FilterBomber"), [](Unit& u) { u.HasABomb = true; }), Kinds::Tank());
    duel.a->CurrHP = 1;
    duel.t->Armour = 200;
    EXPECT_EQ(duel.shot(), 300);
}

// With a maximum of zero there is no such thing as a share of health left, and the forecast must
// still come out as 0.
TEST(Damage, UnitWithoutHealthDoesNone) {
    Duel duel(Kinds::Infantry(), Kinds::Infantry());
    duel.a->BaseMaxHP = duel.a->MaxHP = duel.a->CurrHP = 0;
    EXPECT_EQ(duel.shot(), 0);
}

// The target itself is the first enemy beside the attacker and costs nothing. A second one at (2,
// 0) takes 3 of 20.
TEST(Damage, EncircledAttackerLosesFromTheSecondEnemyOn) {
    Duel duel(Kinds::Infantry(), Kinds::Infantry());
    EXPECT_EQ(duel.shot(), 20);
    duel.field.put("Soviet Union", Kinds::Infantry(), 2, 0);
    EXPECT_EQ(duel.shot(), 17);
    EXPECT_EQ(duel.damage.encirclementBreakdown, -3);
}

// Both answers are about the first unit of a row: whether it may attack the second, and whether it
// may fire back at it. They differ for a field gun, which attacks but doesn't answer, and for
// infantry facing a landing craft, which answers but doesn't attack.
TEST(Damage, OnlySomeMayFireAtOthers) {
    const auto onBoat = [](Unit& u) {
        u.IsOnBoat = true;
        u.Type = "Boat";
    };
    // With works on a copy, so the dived submarine in the table can be made from this one without
    // changing it.
    const auto submarine = With(Kinds::Ship(), [](Unit& u) { u.IsSubmarine = true; });
    const auto unarmedInTheAir = With(Kinds::Infantry(), [](Unit& u) { u.AirDamage = 0; });
    const struct {
        const char* what;
        Unit attacker;
        Unit target;
        bool attacks;
        bool answers;
    } cases[] = {
        {"infantry each other", Kinds::Infantry(), Kinds::Infantry(), true, true},
        {"a field gun never answers", Kinds::Gun(), Kinds::Infantry(), true, false},
        {"nobody answers artillery", Kinds::Infantry(), Kinds::Gun(), true, false},
        {"infantry landing craft at sea", Kinds::Infantry(), With(Kinds::Infantry(), onBoat), false, true},
        {"landing craft a ship", With(Kinds::Infantry(), onBoat), Kinds::Ship(), false, false},
        {"a gun from its ship", With(Kinds::Gun(), onBoat), Kinds::Infantry(), false, false},
        {"a submarine land units", submarine, Kinds::Infantry(), false, false},
        {"a submarine a ship", submarine, Kinds::Ship(), true, false},
        {"a dived submarine", Kinds::Ship(), With(submarine, [](Unit& u) { u.IsSubmerged = true; }), false,
         false},
        {"a plane that no gun reaches", unarmedInTheAir, Kinds::Plane(), false, false},
        {"bombers planes", Kinds::Any("Plane", "FilterBomber"), Kinds::Plane(), false, true},
        {"a train without guns", With(Kinds::Infantry(), [](Unit& u) { u.IsTrain = true; }),
         Kinds::Infantry(), false, false},
        {"an armoured train", With(Kinds::Tank(), [](Unit& u) { u.IsTrain = u.IsArmouredTrain = true; }),
         Kinds::Infantry(), true, true},
        {"without ammunition", With(Kinds::Infantry(), [](Unit& u) { u.CurrAmmo = 0; }), Kinds::Infantry(),
         false, false},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        Duel duel(row.attacker, row.target);
        EXPECT_EQ(duel.canAttack(), row.attacks);
        EXPECT_EQ(duel.canAttack(true), row.answers);
    }
}

// The same duel is asked before and after the policy, so nothing else can account for the change.
TEST(Damage, BadWeatherGroundsPlanesWithoutTheirPolicy) {
    Duel duel(Kinds::Plane(), Kinds::Infantry());
    Turn::now().isBadWeather = true;
    EXPECT_FALSE(duel.canAttack());
    duel.field.policy("Finland", Policies::Type::All_weather);
    EXPECT_TRUE(duel.canAttack());
    EXPECT_EQ(duel.shot(), 10);
}

TEST(Attrition, LeavesAFifth) {
    Unit gun = Kinds::Gun();
    gun.SoftDamage = 40;
    Unit target = Kinds::Infantry();
    // The subtraction is done in int, hence the cast back. A hundred hits would empty the unit if
    // the loss didn't stop by itself, and it stops at 2.
    for (int i = 0; i < 100; ++i) target.CurrAmmo = int16_t(target.CurrAmmo - GetAmmoAttrition(gun, target));
    EXPECT_EQ(target.CurrAmmo, 2);
    target.MaxAutonomy = target.CurrAutonomy = 100;
    // The loss varies by chance, so it is sampled and held to a range. It isn't subtracted, so
    // each sample starts from the full 100.
    for (int i = 0; i < 20; ++i) {
        const int lost = GetFuelAttrition(gun, target);
        EXPECT_GE(lost, 8);
        EXPECT_LE(lost, 12);
    }
    // Already below what attrition leaves, the unit must lose 0. A negative loss would hand
    // ammunition back.
    target.CurrAmmo = 1;
    EXPECT_EQ(GetAmmoAttrition(gun, target), 0);
}
