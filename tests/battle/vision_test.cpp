/*
 * Checks what a unit uncovers when RemoveFogOfWarAroundUnit runs for it: the hexes it sees, the
 * contacts of radar and sonar, and what a discovery does to sleep and undo. Tile visibility serves
 * the rules and the fog on a TileGO serves the screen, so the tests read them separately. Units
 * mostly stand at column 8, row 3, and look along the column. Contacts, Turn, Seats and Selection
 * are shared through now(), and hide() puts fog, visibility and contacts back to nothing. The last
 * test asks which of two counters on one hex is shown.
 */
#include "battle/sight/vision.h"

#include "battle/selection.h"
#include "board/counter_view.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/hero.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

// Everything lies in the fog; Finland is at the screen and has its turn.
class Vision : public testing::Test {
  protected:
    Vision() {
        field.war("Finland", "Soviet Union");
        field.alliance("Finland", "Sweden");
        TakeTurn(field.player("Finland"));
        // This comes last, so that anything uncovered while the sides and the turn were set up is
        // covered again.
        hide();
    }
    void hide() {
        for (TileGO& hex : Board::instance->hexes()) {
            hex.SetFogOfWar();
            hex.tile->SetVisible(false);
        }
        Contacts::now().radarDetections.clear();
        Contacts::now().sonarDetections.clear();
    }
    // How far north of its place the unit sees.
    int radiusOf(const Unit& unit) {
        // Sight left over from an earlier call would be counted as well. The unit has to stand at
        // column 8, row 3: with rows 4 and 5 visible and row 6 not, the result is 2, and with row
        // 4 hidden it is 0.
        hide();
        RemoveFogOfWarAroundUnit(*unit.unitGO);
        int radius = 0;
        while (field.at(8, 3 + radius + 1).isVisible()) ++radius;
        return radius;
    }
    TileGO& hex(int column, int row) { return *field.at(column, row).tileGO; }

    Battlefield field{17, 17};
};

// The unit is taken by value, so the kind passed in stays as it was. Visibility and its base are
// set together to keep the two in agreement.
Unit Seeing(Unit unit, std::initializer_list<bool Unit::*> traits, uint8_t visibility = 2) {
    for (bool Unit::*trait : traits) unit.*trait = true;
    unit.Visibility = unit.BaseVisibility = visibility;
    return unit;
}

}  // namespace

TEST_F(Vision, ReachesAsFarAsUnitWeatherAndGroundLet) {
    struct {
        const char* what;
        Unit unit;
        const char* ground;
        // Bad weather takes one from infantry but leaves a sight of 1 alone. The hill adds one in
        // good weather only, and nothing to a blind unit. Planes, and paratroopers in theirs, see
        // nothing in bad weather, while a submerged or embarked unit is held to 1 even with a
        // visibility of 4.
        int inGoodWeather, inBadWeather;
    } const cases[] = {
        {"infantry", Kinds::Infantry(), "Plain", 2, 1},
        {"with the least sight", Seeing(Kinds::Infantry(), {}, 1), "Plain", 1, 1},
        {"on a hill", Kinds::Infantry(), "Hill", 3, 1},
        {"blind on a hill", Seeing(Kinds::Infantry(), {}, 0), "Hill", 0, 0},
        {"scouts on a mountain", Seeing(Kinds::Tank(), {&Unit::IsRecon}), "Mountain", 2, 1},
        {"plane over a hill", Kinds::Plane(), "Hill", 2, 0},
        {"paratroopers in their planes", Seeing(Kinds::Infantry(), {&Unit::IsDropable}), "Plain", 2, 0},
        {"submerged", Seeing(Kinds::Ship(), {&Unit::IsSubmerged}, 4), "Plain", 1, 1},
        {"embarked", Seeing(Kinds::Infantry(), {&Unit::IsOnBoat}, 4), "Plain", 1, 1},
    };
    for (const auto& one : cases) {
        field.terrain(one.ground, 8, 3);
        const Unit& unit = field.put("Finland", one.unit, 8, 3);
        Turn::now().isBadWeather = false;
        EXPECT_EQ(radiusOf(unit), one.inGoodWeather) << one.what;
        Turn::now().isBadWeather = true;
        EXPECT_EQ(radiusOf(unit), one.inBadWeather) << one.what;
        // Some cases fly and others stand on the ground, so both places are emptied, on the hex
        // and on the tile, before the next unit arrives.
        hex(8, 3).airUnitGO = hex(8, 3).groundUnitGO = nullptr;
        field.at(8, 3).AirUnit = field.at(8, 3).GroundUnit = nullptr;
    }
    Unit& led = field.put("Finland", Kinds::Infantry(), 8, 3);
    led.Hero = std::make_shared<Hero>();
    led.Hero->VisibilityBonus = 2;
    field.terrain("Plain", 8, 3);
    // The loop left the weather bad, so infantry sees 1 here and the hero's 2 make it 3.
    EXPECT_EQ(radiusOf(led), 3);
}

TEST_F(Vision, ServesRulesAndScreenApart) {
    struct {
        // The rules follow the side whose turn it is, the screen follows the human at it. Without
        // a human the screen goes with the current player too, as the last two rows show.
        const char *looker, *current, *human;
        bool forRules, onScreen;
    } const cases[] = {
        {"Finland", "Finland", "Finland", true, true},
        {"Sweden", "Finland", "Finland", true, true},
        {"Soviet Union", "Finland", "Finland", false, false},
        {"Soviet Union", "Soviet Union", "Finland", true, false},
        {"Finland", "Soviet Union", "Finland", false, true},
        {"Soviet Union", "Soviet Union", nullptr, true, true},
        {"Finland", "Soviet Union", nullptr, false, false},
    };
    for (const auto& one : cases) {
        Turn::now().currPlayer = &field.player(one.current);
        Seats::now().SitDown(one.human ? &field.player(one.human) : nullptr);
        const Unit& unit = field.put(one.looker, Kinds::Infantry(), 8, 3);
        // radiusOf does the uncovering, so it has to run before the fog is read.
        EXPECT_EQ(radiusOf(unit) > 0, one.forRules) << one.looker << one.current;
        EXPECT_EQ(!hex(8, 4).isInFogOfWar(), one.onScreen) << one.looker << one.current;
        hex(8, 3).groundUnitGO = nullptr;
        field.at(8, 3).GroundUnit = nullptr;
    }
}

TEST_F(Vision, HearsPlanesAndShips) {
    // With a visibility of 0 the ship sees no hex by itself, so what turns up below was heard.
    Unit ship = Seeing(Kinds::Ship(), {&Unit::IsRADAR, &Unit::HasSonar}, 0);
    const Unit& listener = field.put("Finland", ship, 8, 3);
    for (int row = 4; row < 14; ++row) {
        field.terrain("Sea", 8, row);
        field.put("Soviet Union", Kinds::Plane(), 8, row);
        const bool isMine = row == 4, isSubmerged = row == 5;
        Unit& other = field.put("Soviet Union", Kinds::Ship(), 8, row);
        other.IsMine = isMine;
        other.IsSubmerged = isSubmerged;
    }
    field.put("Sweden", Kinds::Plane(), 9, 3);
    RemoveFogOfWarAroundUnit(*listener.unitGO);
    // Radar reaches three hexes, rows 4 to 6, and leaves out the allied plane at column 9. In the
    // sonar's set the mine in row 4 and the submerged ship in row 5 are missing, though row 5 is
    // marked by spottedUnit.
    EXPECT_EQ(Contacts::now().radarDetections, (OrderedSet<TileGO*>{&hex(8, 4), &hex(8, 5), &hex(8, 6)}));
    EXPECT_EQ(Contacts::now().sonarDetections, (OrderedSet<TileGO*>{&hex(8, 6)}));
    EXPECT_TRUE(hex(8, 5).extras()->spottedUnit);

    field.policy("Finland", Policies::Type::Improved_radars);
    RemoveFogOfWarAroundUnit(*listener.unitGO);
    // The policy adds two hexes: radar has rows 4 to 8, sonar rows 6 to 8. The contacts aren't
    // cleared in between, but a set holds each hex once. A carrier then hears three further, up to
    // row 11.
    EXPECT_EQ(Contacts::now().radarDetections.size(), 5u);
    EXPECT_EQ(Contacts::now().sonarDetections.size(), 3u);
    listener.unitGO->unit->IsCarrier = true;
    RemoveFogOfWarAroundUnit(*listener.unitGO);
    EXPECT_EQ(Contacts::now().radarDetections.size(), 8u);

    // A hex that is seen stops being a contact, so the scout beside row 5 removes its entry and
    // its mark.
    const Unit& scout = field.put("Finland", Kinds::Tank(), 9, 5);
    RemoveFogOfWarAroundUnit(*scout.unitGO);
    EXPECT_FALSE(Contacts::now().radarDetections.contains(&hex(8, 5)));
    EXPECT_FALSE(hex(8, 5).extras()->spottedUnit);
}

TEST_F(Vision, WhatComesIntoSightEndsSleepAndUndo) {
    Unit& unit = field.put("Finland", Kinds::Infantry(), 8, 3);
    unit.AsleepState = AsleepStates::SLEEP;
    unit.unitGO->canUndo = true;
    field.put("Sweden", Kinds::Infantry(), 8, 4);
    RemoveFogOfWarAroundUnit(*unit.unitGO);
    EXPECT_TRUE(unit.unitGO->canUndo);
    EXPECT_EQ(unit.AsleepState, AsleepStates::SLEEP);
    // All hexes within two of the unit: 1 + 6 + 12 = 19. The ally among them disturbs neither
    // sleep nor undo.
    EXPECT_EQ(unit.unitGO->listOfNewlyDiscoveredTiles.size(), 19u);
    EXPECT_EQ(field.player("Finland").ClearedFOW.size(), 19u);

    field.put("Soviet Union", Kinds::Infantry(), 8, 5);
    // Without new fog the enemy's hex would already be uncovered and nothing would come into
    // sight.
    hide();
    RemoveFogOfWarAroundUnit(*unit.unitGO);
    EXPECT_FALSE(unit.unitGO->canUndo);
    EXPECT_EQ(unit.AsleepState, AsleepStates::NONE);
    Unit radar = Kinds::Any("Infantry", "FilterBuilding");
    // With neither movement nor ammunition there is nothing to wake for.
    radar.MaxMP = radar.MaxAmmo = 0;
    radar.AsleepState = AsleepStates::SLEEP;
    const Unit& station = field.put("Finland", radar, 7, 4);
    RemoveFogOfWarAroundUnit(*station.unitGO);
    EXPECT_EQ(station.AsleepState, AsleepStates::SLEEP) << "it has nothing to do";

    unit.unitGO->canUndo = true;
    field.nation("Soviet Union").town("Viipuri", 7, 3);
    hide();
    // The infantry has to go, or it could end the undo in place of the town.
    hex(8, 5).groundUnitGO = nullptr;
    field.at(8, 5).GroundUnit = nullptr;
    RemoveFogOfWarAroundUnit(*unit.unitGO);
    EXPECT_FALSE(unit.unitGO->canUndo);
}

TEST_F(Vision, OneOfTwoCountersIsShown) {
    UnitGO& air = *field.put("Soviet Union", Kinds::Plane(), 8, 3).unitGO;
    UnitGO& ground = *field.put("Soviet Union", Kinds::Infantry(), 8, 3).unitGO;
    // The counters are captured by reference, so each call asks them anew after a change.
    const auto shown = [&] {
        return air.IsCounterShown() ? ground.IsCounterShown() ? "both" : "air" : "ground";
    };
    hex(8, 3).RemoveFogOfWar(false);
    EXPECT_STREQ(shown(), "ground");
    Selection::now().selectedUnitGO = &air;
    EXPECT_STREQ(shown(), "air");
    // The selection is dropped first, so that showAirUnit alone has to bring up the plane.
    Selection::now().selectedUnitGO = nullptr;
    CounterView::now().showAirUnit = true;
    EXPECT_STREQ(shown(), "air");
    ground.isMoving = true;
    EXPECT_STREQ(shown(), "both");
    // Both are reset, which would show the ground unit again; only the mine flag then turns the
    // choice to the plane.
    ground.isMoving = CounterView::now().showAirUnit = false;
    ground.unit->IsMine = true;  // to show a mine would give it away
    EXPECT_STREQ(shown(), "air");
}
