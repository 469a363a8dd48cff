/*
 * Checks whom a unit may fire at, what a fight is foretold to do, and which reason is read when it
 * can't take place. FindTargets() leaves its result in the shared Selection, from where of()
 * copies it. PreviewBattle() and WhyNoBattle() also depend on the attacker's listOfpotentialTiles,
 * which FindPotentialTiles() or the test itself has to fill first. The later tests change one
 * condition at a time on the same units, so the order of their steps decides which reason comes
 * up.
 */
#include "battle/combat/targets.h"

#include "battle/combat/battle_preview.h"
#include "battle/moves/reach.h"
#include "battle/selection.h"
#include "core/players/turn.h"
#include "front.h"

namespace {

// The kinds build on each other: kDiver copies kSubmarine and so has both flags. Constants of one
// file are set up from top to bottom, so kSubmarine has to stay above it.
const Unit kSubmarine = With(Kinds::Ship(), [](Unit& u) { u.IsSubmarine = true; });
const Unit kDiver = With(kSubmarine, [](Unit& u) { u.IsSubmerged = true; });
const Unit kDestroyer = With(Kinds::Ship(), [](Unit& u) { u.IsDestroyer = true; });
const Unit kLandingCraft = With(Kinds::Infantry(), [](Unit& u) {
    u.IsOnBoat = true;
    u.Type = "Boat";
});
const Unit kFlak = Kinds::Any("AA", "FilterAA");
const Unit kBomber = Kinds::Any("Plane", "FilterBomber");

class Targets : public Front {
  protected:
    // Returns a copy, so a result keeps its hexes when the next call fills the shared list anew.
    std::vector<TileGO*> of(Unit& unit) {
        FindTargets(*unit.unitGO);
        return Selection::now().listOfTargetedUnit;
    }
};

}  // namespace

TEST_F(Targets, DependOnKindDepthAndYear) {
    const struct {
        const char* what;
        Unit attacker;
        Unit target;
        bool isTarget;
        // Rows that leave the year out get 1941. Only one row sets another, 1950, and with it the
        // same pair of boats turns from no target into a target.
        int year = 1941;
    } cases[] = {
        {"infantry", Kinds::Infantry(), Kinds::Infantry(), true},
        {"a mine", Kinds::Infantry(), With(Kinds::Infantry(), [](Unit& u) { u.IsMine = true; }), false},
        {"a ship for infantry", Kinds::Infantry(), Kinds::Ship(), false},
        {"landing craft at sea", Kinds::Infantry(), kLandingCraft, false},
        {"landing craft for a ship", Kinds::Ship(), kLandingCraft, true},
        {"a diver for a ship", Kinds::Ship(), kDiver, false},
        {"a diver for a destroyer", kDestroyer, kDiver, true},
        {"a diver for a submarine", kSubmarine, kDiver, false},
        {"a diver for a submarine of 1950", kSubmarine, kDiver, true, 1950},
        {"a ship for a diver", kDiver, Kinds::Ship(), false},
        {"a plane for infantry", Kinds::Infantry(), Kinds::Plane(), false},
        {"a plane for flak", kFlak, Kinds::Plane(), true},
        {"a plane for a fighter", Kinds::Plane(), Kinds::Plane(), true},
        {"a plane for a bomber", kBomber, Kinds::Plane(), false},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        Battlefield place(3, 3);
        place.war("Finland", "Soviet Union");
        place.map().Date = Date(row.year, 1, 1);
        Unit& attacker = place.put("Finland", row.attacker, 1, 1);
        place.put("Soviet Union", row.target, 1, 2);
        // Seen and next to the attacker, the target can only be left out for its kind, its depth
        // or the year.
        place.at(1, 2).SetVisible(true);
        FindTargets(*attacker.unitGO);
        EXPECT_EQ(Selection::now().listOfTargetedUnit.size(), row.isTarget ? 1u : 0u);
    }
}

TEST_F(Targets, AreSeenInReachAndNeverForNeutrals) {
    // With a range of 2 from (4, 4), the unit at (4, 6) is just in reach and the one at (4, 7) is
    // one hex too far. The one at (4, 5) is near enough but hidden, which leaves a single target.
    Unit& gun = ours(With(Kinds::Gun(), [](Unit& u) { u.Range = 2; }), 4, 4);
    theirs(Kinds::Infantry(), 4, 6);
    theirs(Kinds::Infantry(), 4, 7);
    theirs(Kinds::Infantry(), 4, 5);
    field.at(4, 5).SetVisible(false);
    EXPECT_EQ(of(gun), std::vector<TileGO*>{field.at(4, 6).tileGO});
    finland.Faction = Player::DEFAULT_FACTION;
    EXPECT_TRUE(of(gun).empty());
}

TEST_F(Targets, OfPlanesLieBelowAndNotInBadWeather) {
    // A plane aims at its own hex. An empty one offers nothing, an enemy town counts while it
    // produces, and one with turns of low production left doesn't; an enemy unit there makes the
    // hex a target again.
    Unit& bomber = ours(kBomber, 4, 4);
    EXPECT_TRUE(of(bomber).empty());
    field.nation("Soviet Union").town("Viipuri", 4, 4);
    field.at(4, 4).MoneyProductionPerTurn = 10;
    EXPECT_EQ(of(bomber).size(), 1u);
    field.at(4, 4).NumberOfTurnsAtLowProd = 2;
    EXPECT_TRUE(of(bomber).empty());
    theirs(Kinds::Infantry(), 4, 4);
    EXPECT_EQ(of(bomber).size(), 1u);
    Turn::now().isBadWeather = true;
    EXPECT_TRUE(of(bomber).empty());
    field.policy("Finland", Policies::Type::All_weather);
    EXPECT_EQ(of(bomber).size(), 1u);
}

TEST_F(Targets, OfSupplyShipsAreFriendsInNeed) {
    Unit& ship = ours(With(Kinds::Ship(), [](Unit& u) { u.IsSupplyShip = true; }), 4, 4);
    Unit& friendly = ours(Kinds::Ship(), 4, 5);
    theirs(Kinds::Ship(), 4, 3);
    EXPECT_TRUE(of(ship).empty());
    friendly.CurrAmmo = 1;
    EXPECT_EQ(of(ship), std::vector<TileGO*>{field.at(4, 5).tileGO});
}

TEST_F(Targets, PreviewForetellsTheFightAndChangesNothing) {
    Unit& tank = ours(Kinds::Tank(), 4, 4);
    Unit& enemy = theirs(With(Kinds::Tank(), [](Unit& u) { u.Armour = 5; }), 4, 5);
    // The attack does 20 less 5 for Armour, which is 15 and all that the enemy has left. Even so
    // it answers, with 3.
    enemy.CurrHP = 15;
    const auto preview = PreviewBattle(*tank.unitGO, *enemy.unitGO);
    ASSERT_TRUE(preview);
    EXPECT_EQ(preview->attack.FinalDamage, 15);
    EXPECT_EQ(preview->answer.FinalDamage, 3) << "a weak unit answers weakly";
    EXPECT_EQ(tank.FinalDamage + enemy.FinalDamage, 0);
    const auto rows = RowsOf(preview->attack);
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].value, "20");
    EXPECT_EQ(rows[1].line, QString("Armour"));
    EXPECT_EQ(rows[1].value, "-5");

    // The real fight comes after the checks of the preview, since it changes both units. A tank
    // that starts at 100 ends at 97, by the 3 that was foretold.
    attack(tank, enemy);
    EXPECT_EQ(tank.CurrHP, 97);
    EXPECT_FALSE(PreviewBattle(*tank.unitGO, *tank.unitGO));
}

TEST_F(Targets, WhoCanGoBeneathAPlaneReadsNoRefusal) {
    const Unit& tank = ours(Kinds::Tank(), 4, 4);
    const Unit& plane = theirs(Kinds::Plane(), 4, 5);
    // Before its moves are known, the tank is told why it can't hit a plane. Once
    // FindPotentialTiles() has found that it can go there, pointing at the plane may mean a move,
    // and no reason is given.
    EXPECT_EQ(WhyNoBattle(*tank.unitGO, *plane.unitGO), "txt-battle defence");
    FindPotentialTiles(*tank.unitGO);
    EXPECT_EQ(WhyNoBattle(*tank.unitGO, *plane.unitGO), "");
    Unit& flak = ours(kFlak, 5, 5);
    flak.CurrAmmo = 0;
    FindPotentialTiles(*flak.unitGO);
    EXPECT_TRUE(IsInReach(*flak.unitGO, plane.unitGO->tileGO));
    EXPECT_EQ(WhyNoBattle(*flak.unitGO, *plane.unitGO), "txt-battle no ammunition");
}

TEST_F(Targets, AScoutReadsWhatItsMovesCost) {
    Unit& scout = ours(With(Kinds::Tank(), [](Unit& u) { u.IsRecon = true; }), 4, 4);
    const Unit& near = theirs(Kinds::Tank(), 4, 5);
    const Unit& far = theirs(Kinds::Tank(), 4, 1);
    FindPotentialTiles(*scout.unitGO);
    EXPECT_TRUE(PreviewBattle(*scout.unitGO, *far.unitGO)) << "it goes there first";
    // Going to the far enemy and fighting there takes more than one action point. With one left
    // the scout can still fight its neighbour, which needs no move, and with none not even that.
    scout.ActionPoints = 1;
    EXPECT_EQ(WhyNoBattle(*scout.unitGO, *far.unitGO), "txt-battle out of range")
        << "to go there is all it can do";
    EXPECT_TRUE(PreviewBattle(*scout.unitGO, *near.unitGO));
    scout.ActionPoints = 0;
    EXPECT_EQ(WhyNoBattle(*scout.unitGO, *near.unitGO), "refusal.no actions");
}

TEST_F(Targets, AGunReadsWhyItStaysSilent) {
    Unit& gun = ours(With(Kinds::Gun(), [](Unit& u) { u.MoveOrAttack = true; }), 4, 4);
    const Unit& enemy = theirs(Kinds::Tank(), 4, 5);
    gun.NumberOfTimesTheUnitMoved = std::numeric_limits<int16_t>::max();  // the gun was driven back
    // The largest value outlasts one NextTurn(), so the gun stays silent for a turn; the second
    // call frees it.
    gun.NextTurn();
    EXPECT_EQ(WhyNoBattle(*gun.unitGO, *enemy.unitGO), "refusal.has acted");
    gun.NextTurn();
    EXPECT_TRUE(PreviewBattle(*gun.unitGO, *enemy.unitGO));
    gun.NumberOfTimesTheUnitMoved = 1;
    gun.HasMoved = gun.HasAttacked = true;
    EXPECT_EQ(WhyNoBattle(*gun.unitGO, *enemy.unitGO), "tooltip-move or attack");
}

TEST_F(Targets, AFightIsForetoldFromWhereTheUnitWouldAttack) {
    Unit& bomber = ours(kBomber, 1, 1);
    Unit& enemy = theirs(With(kFlak, [](Unit& u) { u.AirDamage = 20; }), 1, 5);
    EXPECT_FALSE(PreviewBattle(*bomber.unitGO, *enemy.unitGO));
    EXPECT_EQ(WhyNoBattle(*bomber.unitGO, *enemy.unitGO), "txt-battle out of range");

    const Unit& neighbour = theirs(Kinds::Tank(), 1, 2);
    const Unit& above = ours(Kinds::Plane(), 1, 2);
    FindPotentialTiles(*bomber.unitGO);
    for (const Unit* pointed : {&neighbour, &above})
        EXPECT_EQ(WhyNoBattle(*bomber.unitGO, *pointed->unitGO), "error-invalid spawn tile busy");
    const Unit& covered = theirs(Kinds::Tank(), 4, 4);
    ours(Kinds::Plane(), 4, 4);
    // The list is filled by hand with a hex next to the tank but not the one above it. That is
    // enough to count as in reach, so the reason is the friendly plane overhead; with an empty
    // list it is the distance.
    bomber.unitGO->listOfpotentialTiles = {field.at(4, 3).tileGO};
    EXPECT_EQ(WhyNoBattle(*bomber.unitGO, *covered.unitGO), "error-invalid spawn tile busy");
    bomber.unitGO->listOfpotentialTiles.clear();
    EXPECT_EQ(WhyNoBattle(*bomber.unitGO, *covered.unitGO), "txt-battle out of range");
    bomber.HasMoved = true;
    bomber.NumberOfTimesTheUnitMoved = 1;
    EXPECT_EQ(WhyNoBattle(*bomber.unitGO, *neighbour.unitGO), "refusal.has moved");
    bomber.HasMoved = false;

    // Of the two hexes the one over the target is taken, though it comes second in the list.
    bomber.unitGO->listOfpotentialTiles = {field.at(1, 4).tileGO, field.at(1, 5).tileGO};
    const auto preview = PreviewBattle(*bomber.unitGO, *enemy.unitGO);
    ASSERT_TRUE(preview);
    EXPECT_EQ(preview->from, field.at(1, 5).tileGO) << "above the target";
    EXPECT_GT(preview->answer.FinalDamage, 0);
    EXPECT_EQ(bomber.unitGO->tileGO, field.at(1, 1).tileGO);

    Unit& diver = ours(kDiver, 6, 1);
    const Unit& ship = theirs(Kinds::Ship(), 6, 3);
    EXPECT_EQ(WhyNoBattle(*diver.unitGO, *ship.unitGO), "txt-battle out of range") << "above the water too";
    // Range is looked at before depth, so the diver reads that it has dived only once the ship,
    // two hexes away, is within its range.
    diver.Range = 2;
    EXPECT_EQ(WhyNoBattle(*diver.unitGO, *ship.unitGO), "txt-battle dived");

    bomber.CurrAmmo = 0;
    EXPECT_EQ(WhyNoBattle(*bomber.unitGO, *enemy.unitGO), "txt-battle no ammunition");
    // The bomber still has no ammunition, so this shows that neutrality is told first.
    bomber.OwnerPlayer->Faction = Player::DEFAULT_FACTION;
    EXPECT_EQ(WhyNoBattle(*bomber.unitGO, *enemy.unitGO), "txt-battle neutral");
}
