// The reserve and the order of battle as a person uses them.
#include "battle/army.h"
#include "battle/deployment_zone.h"
#include "battle/moves/deployment.h"
#include "battle/selection.h"
#include "core/units/unit_words.h"
#include "core/world/scenario_events.h"
#include "i18n/translate.h"
#include "support/battlefield.h"
#include "support/own_catalogue.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/units/order_of_battle.h"
#include "ui/battle/units/transfer_panel.h"
#include "ui/dialogs.h"
#include "view/camera_go.h"

#include <gtest/gtest.h>

namespace {

// Sets up Finland, with 100 to spend and the turn, beside Sweden, which can receive units. Both
// lists create rows only for the places passed to Look, so a test opens a list and then calls Look
// before it touches a row.
class UnitLists : public testing::Test {
  protected:
    UnitLists() {
        field.nation("Finland").nation("Sweden");
        finland().MoneyAmount = 100;
        finland().IsPlaying = true;
        TakeTurn(finland());
    }
    Player& finland() { return field.player("Finland"); }
    Unit& put(const char* name, int price, int column, int row) {
        Unit kind = Kinds::Tank();
        kind.Name = name;
        kind.Cost = price;
        return field.put("Finland", kind, column, row);
    }
    QStringList names() {
        QStringList shown;
        for (int place = 0; place < army._activeSlots.length(); ++place) {
            // Places out of sight have no row and give null. The result therefore holds the names
            // in sight and not the whole list.
            auto* row = static_cast<UnitRow*>(army._activeSlots.Find(place));
            if (row) shown << row->unitName_text.text();
        }
        return shown;
    }
    UnitOrderOfBattleSlotGO& row(int place) {
        // The place must lie within the range last given to Look, as the result is used without a
        // check.
        return static_cast<UnitOrderOfBattleSlotGO&>(*army._activeSlots.Find(place));
    }

    Battlefield field{12, 12};
    OrderOfBattleGO& army = *OrderOfBattleGO::instance;
    ReservePanelGO& reserve = *ReservePanelGO::instance;
};

}  // namespace

TEST_F(UnitLists, OnlyRowsInSightExistAndActForTheUnitThatTheyShow) {
    // Prices fall from 1000 to 901, and the list starts with the dearest. Row 62 therefore shows
    // the 63rd unit created, which the comparison with ListOfUnits relies on. The tanks fill ten
    // columns in ten rows, one to a tile.
    for (int i = 0; i < 100; ++i) put("Tank", 1000 - i, i % 10, i / 10);
    army.ManageOOB();
    army._activeSlots.Look(0, 7);
    EXPECT_EQ(army._activeSlots.size(), 8);
    // Scrolling by one place and then leaping to 60 must both leave eight rows. Place 8, in sight
    // a moment ago, has no row after the leap.
    army._activeSlots.Look(1, 8);
    army._activeSlots.Look(60, 67);
    EXPECT_EQ(army._activeSlots.size(), 8);
    EXPECT_FALSE(army._activeSlots.Find(8));
    // Taken after the leap: the row has to show and select the unit of its new place, not one that
    // it may have shown before.
    const int id = row(62).unitID();
    EXPECT_EQ(finland().ListOfUnits[62]->ID, id);
    row(62).slot_button.Click();
    ASSERT_TRUE(Selection::now().selectedUnitGO);
    EXPECT_EQ(Selection::now().selectedUnitGO->unit->ID, id);
    // A second press on the same button does not count as consent; only the yes of the window
    // sells.
    row(62).delete_button.Click();
    row(62).delete_button.Click();
    EXPECT_EQ(finland().ListOfUnits.size(), 100u) << "a slip sells nobody";
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(1);
    EXPECT_EQ(finland().ListOfUnits.size(), 99u);
    // The row at this place now belongs to another unit.
    EXPECT_NE(row(62).unitID(), id);
}

TEST_F(UnitLists, TheArmyIsFilteredAndSorted) {
    put("Panzer", 10, 1, 1).CurrHP = 10;
    put("Light tank", 30, 3, 3);
    put("Rifles", 20, 5, 5).FilterType = "FilterInfantry";
    army.ManageOOB();
    army._activeSlots.Look(0, 7);
    EXPECT_EQ(names().size(), 3);
    EXPECT_EQ(names().front(), "Light tank");
    army.sortByLowHealth_toggle.Click();
    EXPECT_EQ(names().front(), "Panzer");
    // Leaves the infantry, as the other two are of the same kind; choice 0 shows everyone again.
    army.filter_dropdown.Choose(1);
    EXPECT_EQ(names().size(), 1);
    army.filter_dropdown.Choose(0);
    // Matches a part of the name and ignores case, so "pANZ" finds "Panzer".
    army.unitName_inputfield.Type("pANZ");
    EXPECT_EQ(names().size(), 1);
    army.unitName_inputfield.Type("?");
    EXPECT_TRUE(army.empty.visible());
    // The first press closes the list and the second opens it, which must drop the search that
    // matched nobody.
    for (int press = 0; press < 2; ++press) army.ManageOOB();
    EXPECT_EQ(army._activeSlots.length(), 3) << "opened again, it shows all";
}

TEST_F(UnitLists, CallingBackAsksAgainAtYes) {
    Unit& unit = put("Tank", 100, 5, 5);
    army.ManageOOB();
    army._activeSlots.Look(0, 7);
    // ASSERT_TRUE leaves only this lambda when it fails, not the whole test.
    const auto answer = [&] {
        row(0).redeploy_button.Click();
        ASSERT_TRUE(ConfirmationWindowGO::active);
    };
    answer();
    // The unit moves while the question is still open. Its state must be checked again at yes, or
    // a unit that has moved would be called back.
    unit.HasMoved = true;
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_FALSE(unit.IsReserve);
    unit.HasMoved = false;
    answer();
    // Finland owns no town here. The window warns of that but does not forbid the step.
    EXPECT_TRUE(
        ConfirmationWindowGO::active->description_text.text().contains(Translate("txt-nowhere to deploy")))
        << "there is no town that could send it back";
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_TRUE(unit.IsReserve);
    // Calling back costs 10, which leaves 90 of the 100, and the unit leaves the list of those in
    // the field.
    EXPECT_EQ(finland().MoneyAmount, 90);
    EXPECT_EQ(army._activeSlots.length(), 0);
}

TEST_F(UnitLists, ReserveUnitsAreGivenAwayAndSold) {
    Rules::now().productionTakesTime = true;
    for (const int column : {1, 4, 7}) RedeployUnit(put("Tank", 50, column, 4), false);
    // The second of three is made ready, so the reserve has to move it up to the first place.
    finland().ListOfUnits[1]->TurnToProduce = 0;
    const int ready = finland().ListOfUnits[1]->ID;
    reserve.ManageReserveMenu();
    reserve._deploySlotGOs.Look(0, 7);
    ASSERT_EQ(reserve._deploySlotGOs.length(), 3);
    EXPECT_EQ(reserve._deploySlotGOs[0].unitID(), ready) << "what is ready comes first";
    EXPECT_TRUE(reserve._deploySlotGOs[1].productionTime_text.visible());

    reserve._deploySlotGOs[0].slot_button.Click();
    EXPECT_EQ(reserve.selectedID(), ready);
    reserve._deploySlotGOs[0].transfer_button.Click();
    // Sweden is the only other nation and so the only receiver.
    ASSERT_EQ(TransferPanel::instance->receivers.size(), 1);
    TransferPanel::instance->receivers[0].button.Click();
    // The given unit was also the one picked for deployment, so the choice has to be cleared along
    // with it.
    EXPECT_EQ(field.player("Sweden").ListOfUnits.size(), 1u);
    EXPECT_EQ(reserve.selectedID(), 0) << "nobody deploys what he gave away";
    reserve.SelectNextUnitToDeploy();
    reserve._deploySlotGOs[0].slot_button.Click();
    EXPECT_EQ(reserve.selectedID(), 0) << "while a unit is picked the map takes no other orders";

    reserve._deploySlotGOs[0].delete_button.Click();
    ConfirmationWindowGO::active->yes_button.Click();
    Host::Frame(0.02);
    // Of the three units one was given away and one sold. The sale brings 50 / 2 = 25 on top of an
    // untouched 100, so calling the units back by RedeployUnit has cost nothing here.
    EXPECT_EQ(reserve._deploySlotGOs.length(), 1);
    EXPECT_EQ(finland().MoneyAmount, 125) << "half of it, since it has been fielded";

    army.ManageOOB();
    EXPECT_FALSE(reserve.shown()) << "both lie in the same place";
}

TEST_F(UnitLists, TheReserveGoesOnBehindWhoeverWasDeployed) {
    field.nation("Finland").town("Lahti", 5, 8).at(5, 8).NumberOfTurnsSinceVPGotCaptured = 255;
    for (const int column : {1, 4, 7, 10}) RedeployUnit(put("Tank", 50, column, 4), false);
    for (const auto& unit : finland().ListOfUnits) unit->TurnToProduce = 0;
    reserve.ManageReserveMenu();
    reserve._deploySlotGOs.Look(0, 7);
    // The numbers are noted before anyone is deployed, because the places shift as rows disappear.
    const int upper = reserve._deploySlotGOs[1].unitID(), last = reserve._deploySlotGOs[3].unitID();
    reserve._deploySlotGOs[2].slot_button.Click();
    // The third of four goes first, and the one behind it is picked next. When that one is
    // deployed nobody is left behind, so the choice falls back to the row above, the second.
    for (const int next : {last, upper}) {
        // Fetched anew in each round, because the deployment has picked another unit in the
        // meantime.
        const auto unit = Selection::now().unitToDeploy.lock();
        const DeploymentZone zone = FindDeploymentZone(*unit);
        const auto& marked = Selection::now().listOfPotentialTilesAboveTheMap;
        // Dereferencing the start of an empty set would be undefined, so the test must stop here.
        ASSERT_FALSE(marked.empty());
        ASSERT_TRUE(SpawnUnit(**marked.begin(), unit, zone, {.selectNextUnitToDeploy = true}));
        EXPECT_EQ(reserve.selectedID(), next);
    }

    // The second unit is picked now and is row 1 of the two that are left. Its row has to show the
    // new equipment within a frame, without the list being opened again.
    Selection::now().unitToDeploy.lock()->HasBombs = true;
    Host::Frame(0.02);
    EXPECT_TRUE(reserve._deploySlotGOs[1].options.contains("UI/Options/Bombs")) << "nobody pays twice";
}

// The deployed unit takes a town whose loss brings another nation onto the map, which closes the list.
TEST_F(UnitLists, NobodyIsDeployedTwice) {
    OwnCatalogue catalogue;
    field.war("Finland", "Soviet Union");
    // Vyborg lies beside Lahti and will be taken. Leningrad still leaves the Soviet Union a town
    // afterwards.
    field.nation("Soviet Union").town("Vyborg", 6, 8).town("Leningrad", 11, 8);
    field.nation("Finland").town("Lahti", 5, 8).at(5, 8).NumberOfTurnsSinceVPGotCaptured = 255;
    const auto relief = std::make_shared<EventAction>();
    relief->Type = ActionTypes::SPAWN_UNIT;
    relief->TargetPlayerName1 = "Soviet Union";
    relief->Unit = std::make_shared<Unit>(catalogue.add(Kinds::Tank(), "Tank", "Soviet Union"));
    relief->PosX = relief->PosY = 10;
    const auto fall = std::make_shared<Event>();
    // The event waits for the loss of the town at (6, 8), and its chance of 100 makes it certain.
    fall->CheckType = CheckTypes::VP_LOSS;
    fall->CheckTileCoordinateX = 6;
    fall->CheckTileCoordinateY = 8;
    fall->Chance = 100;
    fall->EventActions = {relief};
    field.map().Events = {fall};

    for (const int column : {1, 4}) RedeployUnit(put("Tank", 50, column, 4), false);
    for (const auto& unit : finland().ListOfUnits) unit->TurnToProduce = 0;
    reserve.ManageReserveMenu();
    reserve._deploySlotGOs.Look(0, 7);
    reserve._deploySlotGOs[0].slot_button.Click();
    const auto unit = Selection::now().unitToDeploy.lock();
    const DeploymentZone zone = FindDeploymentZone(*unit);
    // One call sets off the whole chain: the unit lands in Vyborg, the town falls, the event puts
    // a tank at (10, 10), and only then is there a next unit to choose.
    ASSERT_TRUE(SpawnUnit(*field.at(6, 8).tileGO, unit, zone, {.selectNextUnitToDeploy = true}));
    // Proves that the event has run; without it the checks below would say nothing about this
    // case.
    ASSERT_TRUE(field.at(10, 10).GroundUnit);
    EXPECT_NE(reserve.selectedID(), unit->ID);
    // The unit, its zone and the tile are all still at hand, so the refusal has to come from the
    // unit being in the field already.
    EXPECT_FALSE(SpawnUnit(*field.at(5, 8).tileGO, unit, zone)) << "it would stand on two hexes";
}

TEST_F(UnitLists, WhoIsChosenLeadsToTheNearestPlaceBesideThePanel) {
    field.nation("Finland").town("Hanko", 0, 6).town("Kotka", 9, 6).town("Lahti", 9, 2);
    for (const Tile* island : {&field.at(0, 6), &field.at(9, 6)}) {
        // Sea all round leaves a tank only the town's own hex in Hanko and in Kotka.
        for (const Tile* beach : island->neighbours) field.terrain("Sea", beach->PosX, beach->PosY);
    }
    for (Tile* town : {&field.at(0, 6), &field.at(9, 6), &field.at(9, 2)})
        town->NumberOfTurnsSinceVPGotCaptured = 255;
    RedeployUnit(put("Tank", 50, 4, 4), false);
    Rules::now().productionTakesTime = false;
    CameraGO& camera = *CameraGO::instance;
    camera.SetZoom(8);
    // From here Hanko is nearest, but it lies at the map's edge. Kotka is the next, and Lahti
    // offers more room farther away.
    camera.position = field.at(1, 10).tileGO->position();
    // The panel covers 0.3 of the view's width, so a place counts as seen only to the right of
    // that.
    reserve.covered = 0.3;
    reserve.ManageReserveMenu();
    reserve._deploySlotGOs.Look(0, 7);
    reserve._deploySlotGOs[0].slot_button.Click();
    Host::RunFor(0.5);
    // Lahti gives its own hex and six neighbours, the two islands one each: 7 + 1 + 1 = 9.
    EXPECT_EQ(Selection::now().listOfPotentialTilesAboveTheMap.size(), 9u);
    const QPointF kotka = camera.WorldToViewportPoint(field.at(9, 6).tileGO->position());
    // Viewport coordinates run from 0 to 1, so the town must lie to the right of the panel and
    // within the height of the view.
    EXPECT_TRUE(kotka.x() > 0.3 && kotka.x() < 1 && std::abs(kotka.y() - 0.5) < 0.5)
        << "neither to the map's edge nor to the town with more room";
}

TEST_F(UnitLists, WhoCanEnterNowhereIsNotOfferedAndSaysWhy) {
    field.nation("Finland").town("Lahti", 5, 5).at(5, 5).NumberOfTurnsSinceVPGotCaptured = 255;
    // The town lies inland and no sea has been laid, so a boat finds no tile to enter.
    put("Ship", 10, 1, 1).Type = UnitTypes::Boat;
    put("Tank", 10, 3, 3);
    for (const auto& unit : finland().ListOfUnits) RedeployUnit(*unit, false);
    Rules::now().productionTakesTime = false;
    // Two units are in reserve, but only the one that can be deployed is counted.
    EXPECT_EQ(reserve.GetBadge(), "1");
    reserve.ManageReserveMenu();
    reserve._deploySlotGOs.Look(0, 7);
    EXPECT_TRUE(reserve._deploySlotGOs[0].hasNoPlace);
    EXPECT_FALSE(reserve._deploySlotGOs[1].hasNoPlace);
    // The ship keeps its row, marked as having no place, yet the choice of the next unit skips it
    // and takes the tank.
    reserve.SelectNextUnitToDeploy();
    EXPECT_EQ(reserve.selectedID(), finland().ListOfUnits[1]->ID);
}
