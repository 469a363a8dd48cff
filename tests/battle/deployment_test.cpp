/*
 * Checks where a reserve unit may enter the map, which reason is read where it may not, and what
 * its entry changes. FindDeploymentZone() works out the hexes for a kind of unit, and SpawnUnit()
 * accepts only a hex of the zone it is handed. The fixture draws a small map around the town T;
 * zone() and room() show the zone as a picture or a number, and reserve() gives Finland a unit for
 * SpawnUnit() to bring in.
 */
#include "battle/moves/deployment.h"

#include "battle/deployment_zone.h"
#include "battle/nation/holdings.h"
#include "core/content/official_catalogues.h"
#include "core/players/turn.h"
#include "core/world/towns.h"
#include "i18n/translate.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>

namespace {

// T is a Finnish place far from everything else.
class Deployment : public testing::Test {
  protected:
    Deployment() {
        field.war("Finland", "Soviet Union");
        field.alliance("Finland", "Sweden");
        field.nation("Norway");
        field.nation("Finland").town("Lahti", place.PosX, place.PosY);
        place.Name = "City";
        place.NumberOfTurnsSinceVPGotCaptured = 255;
        Turn::now().currPlayer = &finland;
    }
    // Sets OwnerName as well as OwnerPlayer and enters the unit in the player's list. Each one
    // gets ID 77, so two reserves can't be told apart by it.
    std::shared_ptr<Unit> reserve(const Unit& kind) {
        auto unit = std::make_shared<Unit>(kind);
        unit->ID = 77;
        unit->IsReserve = true;
        unit->OwnerName = "Finland";
        unit->OwnerPlayer = &finland;
        finland.ListOfUnits.push_back(unit);
        return unit;
    }
    Drawing zone(const Unit& kind) {
        const DeploymentZone found = FindDeploymentZone(kind);
        return field.draw({found.hexes.begin(), found.hexes.end()});
    }
    size_t room(const Unit& kind) { return FindDeploymentZone(kind).hexes.size(); }

    // Letters name hexes. Numbered rows count upwards from the last string, so (3, 0) lies just
    // below R and (2, 1) beside it. T has six neighbours: A, R, the '~', the '^' and the two hexes
    // beside R.
    DrawnField field{{".......", "..NA...", "..~T^..", "...R...", "......."}};
    Tile& place = field.hex('T');
    // The comma runs nation() first, so that player() finds Finland. Both references need field to
    // be declared above them.
    Player& finland = (field.nation("Finland"), field.player("Finland"));
};

Unit With(Unit unit, std::initializer_list<bool Unit::*> traits) {
    for (bool Unit::*trait : traits) unit.*trait = true;
    return unit;
}
Unit Named(Unit unit, const char* name) {
    unit.Name = name;
    return unit;
}

}  // namespace

TEST_F(Deployment, ZoneLiesAroundTowns) {
    // Of T and its six neighbours, R is taken, infantry can't start on '~' or '^', and four hexes
    // remain. A neutral owner of A makes them three, an enemy one leaves four, and marines add the
    // sea for five.
    field.put("Finland", Kinds::Infantry(), 'R');
    EXPECT_EQ(zone(Kinds::Infantry()), (Drawing{".......", "...*...", "...*...", "..*.*..", "......."}));
    field.hex('A').terrainOwner = &field.player("Norway");  // no unit marches through neutral land
    EXPECT_EQ(room(Kinds::Infantry()), 3u);
    field.hex('A').terrainOwner = &field.player("Soviet Union");
    EXPECT_EQ(room(Kinds::Infantry()), 4u);
    EXPECT_EQ(room(Kinds::Ship()), 0u);
    EXPECT_EQ(room(Kinds::Plane()), 0u);
    EXPECT_EQ(room(Named(Kinds::Infantry(), "Marines")), 5u);  // marines may start at sea

    Rules::now().productionTakesTime = true;
    Unit unit = Kinds::Infantry();
    unit.TurnToProduce = 1;
    EXPECT_EQ(room(unit), 0u);
}

TEST_F(Deployment, PlacesEquipWhatTheyCan) {
    Unit heavy = Kinds::Tank();
    heavy.Armour = 21;
    struct {
        const char *type, *name;
        bool infantry, militia, heavyTank, ship, plane;
    } const cases[] = {
        {"City", "City", true, true, true, false, false},
        {"City", "Town", true, true, false, false, false},
        {"City", "DesertVillage", false, true, false, false, false},
        {"Harbour", "Harbour", true, true, false, true, false},
        {"Harbour", "SmallHarbour", false, true, false, false, false},
        {"Factory", "Factory", false, false, true, false, false},
        {"Airport", "Airport", false, false, false, false, true},
        {"Plain", "Plain", false, false, false, false, false},
    };
    for (const auto& one : cases) {
        place.Type = one.type;
        place.Name = one.name;
        // Type and Name are written directly, so what the tile derives from them has to be worked
        // out again before the zone is asked for.
        place.SetRuntimeOptimizations();
        EXPECT_EQ(room(Kinds::Infantry()) > 0, one.infantry) << one.name;
        EXPECT_EQ(room(Named(Kinds::Infantry(), "Militia")) > 0, one.militia) << one.name;
        EXPECT_EQ(room(heavy) > 0, one.heavyTank) << one.name;
        EXPECT_EQ(room(Kinds::Ship()) > 0, one.ship) << one.name;
        EXPECT_EQ(room(Kinds::Plane()) > 0, one.plane) << one.name;
    }
    // The place is still the Plain of the last row, which let no kind in, so this flag alone opens
    // it to the four kinds below.
    place.IsReinforcementTile = true;
    for (const Unit& kind : {Kinds::Infantry(), heavy, Kinds::Ship(), Kinds::Plane()})
        EXPECT_GT(room(kind), 0u);
}

TEST_F(Deployment, WhoIsRefusedInASmallPlaceReadsWhoIsnt) {
    // Smallness is the reason only where a bigger place of the same type would take the unit. A
    // Harbour takes ships, so SmallHarbour is too small for them; a City doesn't, so a Village
    // refuses them for another reason.
    const QString small = Translate("txt-town too small");
    struct {
        const char *type, *name;
        Unit kind;
        bool isSmall;
    } const cases[] = {
        {"Harbour", "SmallHarbour", Named(Kinds::Infantry(), "Marines"), true},
        {"Harbour", "SmallHarbour", Kinds::Ship(), true},
        {"City", "Village", Kinds::Gun(), true},
        {"City", "Village", Kinds::Ship(), false},
        {"Harbour", "SmallHarbour", Kinds::Plane(), false},
        {"Factory", "Factory", Kinds::Infantry(), false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.name + one.kind.Type.text().toStdString());
        place.Type = one.type;
        place.Name = one.name;
        place.SetRuntimeOptimizations();
        for (const char hex : {'T', 'A'})
            EXPECT_EQ(WhyNotHere(one.kind, field.at(hex)) == small, one.isSmall) << hex;
        EXPECT_NE(WhyNotHere(one.kind, field.at('N')), small) << "far from it";
        EXPECT_EQ(AskDeploy(one.kind).text() == small, one.isSmall);
    }
}

TEST_F(Deployment, TakenDamagedAndBesiegedPlacesAreClosed) {
    place.NumberOfTurnsSinceVPGotCaptured = 2;
    place.NumberOfTurnsAtLowProd = 1;
    const DeploymentZone blocked = FindDeploymentZone(Kinds::Infantry());
    // A closed town adds no hexes. It is entered in countdowns instead, which tells how many turns
    // there are to wait.
    EXPECT_TRUE(blocked.hexes.empty());
    EXPECT_EQ(blocked.countdowns.value(place.tileGO), 3);
    EXPECT_STREQ(AskPlaceToDeploy(Kinds::Infantry()).reason, "txt-places to deploy blocked");
    place.NumberOfTurnsSinceVPGotCaptured = 255;
    place.NumberOfTurnsAtLowProd = 0;
    EXPECT_GT(room(Kinds::Infantry()), 0u);

    place.CityName = "Lahti*";
    EXPECT_EQ(room(Kinds::Infantry()), 0u);
    place.CityName = "Lahti";
    place.ownerPlayer = &field.player("Sweden");
    EXPECT_EQ(room(Kinds::Infantry()), 0u);
    // An ally's town opens only under this policy. The checks that follow build on it, with the
    // place still Sweden's.
    field.policy("Finland", Policies::Type::Mutual_Support_Pact);
    EXPECT_GT(room(Kinds::Infantry()), 0u);
    // The ways are A, R and the two hexes beside R. One enemy on them closes the whole town, even
    // to marines, who could otherwise start at sea.
    field.put("Soviet Union", Kinds::Infantry(), 'A');  // the enemy holds one of four ways
    EXPECT_EQ(room(Kinds::Infantry()), 0u);
    EXPECT_STREQ(FindDeploymentZone(Kinds::Infantry()).closed.value(place.tileGO).reason,
                 "txt-town besieged");
    EXPECT_EQ(room(Named(Kinds::Infantry(), "Marines")), 0u);
}

TEST_F(Deployment, ATownIsFullOnlyWhereSomebodyStandsInTheWay) {
    Unit train = Kinds::Infantry();
    train.IsArmouredTrain = true;
    EXPECT_EQ(WhyNotHere(train, *place.tileGO), "Deployment rule: At cities, towns, harbours") << "no tracks";
    // The train needs tracks, so A becomes its one hex, and Sweden's unit there then leaves none.
    // A town that is closed anyway tells the wait instead of the missing room.
    field.hex('A').Railroad = true;
    EXPECT_EQ(room(train), 1u);
    field.put("Sweden", Kinds::Infantry(), 'A');
    EXPECT_EQ(WhyNotHere(train, *place.tileGO), "No free tile");
    place.NumberOfTurnsAtLowProd = 3;
    EXPECT_EQ(WhyNotHere(train, field.at('A')), "Just taken or damaged. Turns to wait: 3")
        << "nobody makes room in vain";
}

TEST(NotesOfDeployment, CallNoTownFullWhileItsHarbourHasRoom) {
    // A and B stand side by side and C apart; the three share one name and are each occupied. A
    // has only B beside it, but B still has the free hex in column 2, so neither is noted. C has
    // nothing but sea beside it and is.
    DrawnField field{{"AB.~~C"}};
    field.nation("Finland");
    for (const int column : {0, 1, 5}) {
        field.town("Lahti", column, 0).at(column, 0).NumberOfTurnsSinceVPGotCaptured = 255;
        field.put("Finland", Kinds::Infantry(), column, 0);
    }
    TakeTurn(field.player("Finland"));
    PrepareSpawningZone(Kinds::Infantry());
    const auto& notes = Board::instance->overlays.townNotes;
    ASSERT_EQ(notes.size(), 1u);
    EXPECT_EQ(notes[0].first, &field.at('C'));
}

TEST_F(Deployment, ShipsAndEngineersOpenHexes) {
    // Without an owner the town gives no room, so the hexes found below come from a ship or from
    // engineers.
    place.ownerPlayer = nullptr;
    field.put("Finland", With(Kinds::Ship(), {&Unit::IsCarrier, &Unit::CanCatapultPlanes}), 'A');
    // Seven is the hex of the carrier and its six neighbours; a catapult plane gets a single hex.
    EXPECT_EQ(room(With(Kinds::Plane(), {&Unit::CanBeRefueledOnCarrier})), 7u);
    EXPECT_EQ(room(With(Kinds::Plane(), {&Unit::IsCatapultPlane})), 1u);

    Unit& engineers = field.put("Finland", With(Kinds::Infantry(), {&Unit::IsEngineers}), 'R');
    const auto bunker = reserve(Named(With(Kinds::Infantry(), {&Unit::BuiltByEngineers}), "Bunker"));
    TileGO& site = *field.World::at(3, 0).tileGO;
    EXPECT_TRUE(SpawnUnit(site, bunker, FindDeploymentZone(*bunker)));
    // Building uses up the engineers: the zone is empty until HasBuilt is cleared. Then an enemy
    // at (2, 1), next to them, stops the work for another reason.
    EXPECT_TRUE(engineers.HasBuilt);
    EXPECT_EQ(room(*bunker), 0u);
    EXPECT_FALSE(AskPlaceToDeploy(*bunker).isGiven()) << "the store counts on them for the next turns";
    engineers.HasBuilt = false;
    EXPECT_GT(room(*bunker), 0u);
    field.put("Soviet Union", Kinds::Infantry(), 2, 1);
    EXPECT_EQ(room(*bunker), 0u);
    EXPECT_STREQ(AskPlaceToDeploy(*bunker).reason, "txt-builders near enemy");
    EXPECT_EQ(WhyNotHere(*bunker, site), "No building next to enemies");
}

TEST_F(Deployment, UnitEntersAndHasHadItsTurn) {
    const auto unit = reserve(Named(Kinds::Infantry(), "Garrison"));
    // An empty zone refuses even a town that is open, so a caller must pass the zone it has found.
    EXPECT_FALSE(SpawnUnit(*place.tileGO, unit, {}));
    PortRecorder recorder;
    const DeploymentZone zone = FindDeploymentZone(*unit);
    ASSERT_TRUE(SpawnUnit(*place.tileGO, unit, zone, {.playSound = true, .selectNextUnitToDeploy = true}));
    EXPECT_EQ(place.GroundUnit, unit);
    EXPECT_EQ(unit->unitGO, place.tileGO->groundUnitGO);
    EXPECT_EQ(unit->AsleepState, AsleepStates::SLEEP);
    EXPECT_TRUE(unit->HasMoved && unit->HasAttacked && !unit->IsReserve);
    EXPECT_EQ(unit->ActionPoints, 0);
    EXPECT_EQ(finland.TurnUnitsBought, 1);
    const QStringList calls = recorder.take();
    EXPECT_EQ(calls.filter("PlayUISound(\"Deploy infantry\")").size(), 1);
    EXPECT_EQ(calls.filter("RPC_SpawnUnit").size(), 1);
    EXPECT_EQ(calls.filter("CloseReservePanel").size(), 1);
    // This zone was found before the first unit came and still lists the town, so SpawnUnit()
    // itself has to notice that the hex is taken.
    EXPECT_FALSE(SpawnUnit(*place.tileGO, reserve(Kinds::Infantry()), zone));

    const auto partisans = reserve(With(Kinds::Infantry(), {&Unit::IsPartisans}));
    ASSERT_TRUE(SpawnUnit(field.at('A'), partisans, zone));
    // Partisans don't lose their first turn: they arrive awake and with 2 points, where the
    // garrison above slept with 0.
    EXPECT_EQ(partisans->ActionPoints, 2);
    EXPECT_EQ(partisans->AsleepState, AsleepStates::NONE);
}

TEST_F(Deployment, LandUnitsEnterByShipAtSea) {
    TileGO& sea = *field.World::at(2, 2).tileGO;
    ASSERT_EQ(sea.tile->enumType, TileTypes::SEA);
    const auto unit = reserve(Kinds::Tank());
    unit->PortLeft = {0, 0};
    // The zone is written by hand, as the hex alone decides here: on SEA a land unit becomes a
    // "Boat", and the PortLeft set above is cleared.
    ASSERT_TRUE(SpawnUnit(sea, unit, {.hexes = {&sea}}));
    EXPECT_TRUE(unit->IsOnBoat);
    EXPECT_FALSE(unit->PortLeft);
    EXPECT_EQ(unit->Type, "Boat");
    EXPECT_EQ(unit->MaxMP, 5);
    EXPECT_EQ(unit->TampMaxMP, 4);
    EXPECT_EQ(unit->TampAutonomy, 40);
}

TEST_F(Deployment, BuildingBecomesTerrainAndLeavesItsOwner) {
    auto airport = std::make_shared<Tile>();
    airport->Name = airport->Type = "Airport";
    airport->FilterType = "FilterVP";
    airport->Capturable = true;
    // The list of tiles is shared beyond this test, so the shipped one is kept and put back on the
    // last line. The checks here are EXPECT_ ones, which go on after a failure and so don't skip
    // that line.
    const auto shipped = OfficialTiles::GetInstance().Tiles;
    OfficialTiles::GetInstance().Tiles = std::make_shared<std::vector<std::shared_ptr<Tile>>>(1, airport);
    Tile& site = field.hex('A');
    site.terrainOwner = &field.player("Sweden");
    const auto lost = reserve(Named(With(Kinds::Infantry(), {&Unit::TileBuilding}), "Terrain of a lost mod"));
    EXPECT_FALSE(SpawnUnit(*site.tileGO, lost, {.hexes = {site.tileGO}}));
    EXPECT_TRUE(lost->IsReserve) << "it can still be sold";
    RemoveUnit(finland, *lost);
    const auto unit = reserve(Named(With(Kinds::Infantry(), {&Unit::TileBuilding}), "Airfield"));
    Turn::now().currPlayer->IsComputer = true;  // as when an event builds
    EXPECT_TRUE(SpawnUnit(*site.tileGO, unit, {.hexes = {site.tileGO}}));
    EXPECT_EQ(site.enumType, TileTypes::AIRPORT);
    // The airport goes to whoever owned the ground, not to Finland, who built it. Lahti and the
    // airport make the two towns counted below.
    EXPECT_EQ(site.OwnerName, "Sweden");
    EXPECT_TRUE(finland.ListOfUnits.empty());
    EXPECT_EQ(Towns::now().victoryPoints.size(), 2u);
    finland.IsComputer = true;  // a computer player, whose command may end before its units play
    Tile& next = field.hex('R');
    EXPECT_TRUE(SpawnUnit(*next.tileGO, reserve(*unit), {.hexes = {next.tileGO}}));
    EXPECT_TRUE(finland.ListOfUnits.empty());
    OfficialTiles::GetInstance().Tiles = shipped;
}
