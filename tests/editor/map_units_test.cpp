// What an author does with units and towns of the map under edit.
#include "battle/purchase/purchase.h"
#include "battle/selection.h"
#include "board/board.h"
#include "core/world/scenario_events.h"
#include "editor/map/units/garrisons.h"
#include "editor/map/units/start_options.h"
#include "editor/map/units/unit_places.h"
#include "editor/map/units/victory_points.h"
#include "support/host.h"
#include "support/own_catalogue.h"
#include "support/world.h"

namespace {

// The fixture offers a 4 by 4 world with its board, and helpers that give a nation a unit in
// reserve or set one down. The tests work on tiles and units directly, without panels.
class MapUnits : public HostTest {
  protected:
    TileGO& hex(int column, int row) { return *world.at(column, row).tileGO; }
    // The unit gets level 1, 10 hit points and an ID of its own. All units share the name Alpha,
    // so the purchases counted by name add up over the whole test.
    std::shared_ptr<Unit> inReserve(const char* owner, const char* type = "Infantry") {
        auto unit = std::make_shared<Unit>();
        unit->ID = ++lastID_;
        unit->Name = "Alpha";
        unit->Type = unit->BaseType = type;
        unit->Lvl = 1;
        unit->MaxHP = unit->CurrHP = unit->BaseMaxHP = 10;
        unit->IsReserve = true;
        unit->MaxPurchaseTime = 3;
        world.nation(owner);
        ReceiveUnit(world.player(owner), unit);
        return unit;
    }
    // The unit takes the usual way from the reserve to the map, and a refusal counts as a failure
    // at once.
    std::shared_ptr<Unit> placed(const char* owner, int column, int row, const char* type = "Infantry") {
        const auto unit = inReserve(owner, type);
        EXPECT_FALSE(PlaceUnit(unit, hex(column, row)).isGiven());
        return unit;
    }

    World world{4, 4};
    Board board{world.map()};

  private:
    int lastID_ = 100;
};

}  // namespace

TEST_F(MapUnits, StandWhereTheyCan) {
    world.terrain("Sea", 0, 0).terrain("River", 0, 1);
    struct Case {
        const char* type;
        int row;
        void (*change)(Unit&);
        const char* refusal;
    };
    // The cases build on each other, since nothing is removed between them: the boat placed in row
    // 0 makes the next one find the hex busy, while a plane still fits above it. On the river in
    // row 1 only a patrol boat is let in.
    const Case cases[] = {
        {"Boat", 2, nullptr, "error-invalid spawn tile ship"},
        {"Boat", 1, nullptr, "error-invalid spawn tile ship"},
        {"Boat", 1, [](Unit& unit) { unit.IsPatrolBoat = true; }, nullptr},
        {"Boat", 0, nullptr, nullptr},
        {"Boat", 0, nullptr, "error-invalid spawn tile busy"},
        {"Plane", 0, nullptr, nullptr},
        {"Infantry", 2, [](Unit& unit) { unit.IsArmouredTrain = true; }, "error-invalid spawn tile train"},
        {"Infantry", 2, [](Unit& unit) { unit.TileBuilding = true; }, "error-invalid spawn unit type"},
    };
    for (const Case& one : cases) {
        const auto unit = inReserve("Finland", one.type);
        if (one.change) one.change(*unit);
        // Two null pointers count as equal here, so a null refusal stands for success. The printed
        // number is the index of the case.
        EXPECT_STREQ(PlaceUnit(unit, hex(0, one.row)).reason, one.refusal) << &one - cases;
        // A refused unit must be left as it was, in reserve and without a figure on the board.
        EXPECT_EQ(unit->IsReserve, one.refusal != nullptr);
        EXPECT_EQ(unit->unitGO == nullptr, one.refusal != nullptr);
    }
}

TEST_F(MapUnits, LeaveTheMapAndCanBeBoughtAgain) {
    const auto tank = placed("Finland", 1, 1), plane = placed("Finland", 1, 1, "Plane");
    const auto waiting = inReserve("Finland");
    Player& finland = world.player("Finland");
    // The switch works on the whole hex and so marks the tank and the plane together.
    StartOptions::SwitchKillGoal(hex(1, 1));
    EXPECT_EQ(world.map().listOfUnitsThatNeedToBeKilled.size(), 2u);

    // Going to the reserve clears both layers of the hex, but all three units still belong to the
    // nation.
    SendToReserve(hex(1, 1));
    EXPECT_TRUE(tank->IsReserve && plane->IsReserve && !hex(1, 1).groundUnitGO && !world.at(1, 1).AirUnit);
    EXPECT_EQ(finland.ListOfUnits.size(), 3u);

    PlaceUnit(tank, hex(1, 1));
    // Removal is final: the tank leaves its nation, its goal is dropped and its purchase is given
    // back, so 3 becomes 2. The plane's goal outlasts its stay in reserve.
    RemoveUnits(hex(1, 1));
    EXPECT_EQ(finland.ListOfUnits.size(), 2u);
    EXPECT_EQ(finland.PurchasedUnits.value("Alpha"), 2);
    EXPECT_EQ(world.map().listOfUnitsThatNeedToBeKilled.size(), 1u);

    // The plane stands on open ground, so clearing the towns must pass it by.
    PlaceUnit(plane, hex(2, 2));
    RemoveUnitsFromTowns();
    EXPECT_EQ(finland.ListOfUnits.size(), 2u);
    // The local pointer keeps this unit alive, so the selection can only come out empty if
    // RemoveAllUnits clears it.
    Selection::now().unitToDeploy = waiting;
    RemoveAllUnits();
    EXPECT_TRUE(Selection::now().unitToDeploy.expired()) << "a click would place a unit of nobody";
    EXPECT_TRUE(finland.ListOfUnits.empty() && world.map().listOfUnitsThatNeedToBeKilled.empty());
    EXPECT_EQ(finland.PurchasedUnits.value("Alpha"), 0);
}

TEST_F(MapUnits, HowTheyStart) {
    const auto unit = placed("Finland", 1, 1);
    // This mimics a number field: the setter runs only if the text gives a value under the rule,
    // and otherwise the unit keeps what it had.
    const auto write = [&](const NumberRule& rule, auto set, const char* text) {
        if (const auto value = ReadNumber(rule, text).value) set(*unit, *value);
    };
    using namespace StartOptions;
    EXPECT_EQ(GetHealth(*unit), 100);
    // The rows follow on each other. 250 is cut to 100 and 40 is taken, and the last three texts
    // leave the 40 as it is.
    for (const auto& [text, percent] :
         {std::pair("250", 100), {"40", 40}, {"-5", 40}, {"abc", 40}, {"", 40}}) {
        write(kHealth, SetHealth, text);
        EXPECT_EQ(GetHealth(*unit), percent) << text;
    }
    // Levels are held between 1 and 5, so 9 gives 5 and 0 gives 1. Letters change nothing, but an
    // empty text goes back to level 1, unlike with health.
    for (const auto& [text, level] : {std::pair("9", 5), {"0", 1}, {"3", 3}, {"x", 3}, {"", 1}}) {
        write(kLevel, SetLevel, text);
        EXPECT_EQ(unit->Lvl, level) << text;
    }
    EXPECT_EQ(unit->XP, 0);
    write(kEntrenchment, SetEntrenchment, "12");
    EXPECT_EQ(unit->EntrenchmentLevelOnStart, 10);
    // Here an empty text takes the setting away altogether, which differs from a level of 0.
    write(kEntrenchment, SetEntrenchment, "");
    EXPECT_FALSE(unit->EntrenchmentLevelOnStart);

    // The unit is at level 1 again after the empty text, so a step down does nothing and reports
    // nothing. The step up leads to level 2, where the 10 hit points have become 20.
    EXPECT_TRUE(StepLevel(hex(1, 1), -1).isEmpty());
    EXPECT_FALSE(StepLevel(hex(1, 1), 1).isEmpty());
    EXPECT_EQ(unit->Lvl, 2);
    EXPECT_EQ(unit->CurrHP, 20);
}

TEST_F(MapUnits, ParatroopersBoardTheirPlanes) {
    const auto men = placed("Finland", 1, 1);
    // Ordinary infantry cannot board, and the empty answer says that nothing changed.
    EXPECT_TRUE(StartOptions::SwitchParatroopers(hex(1, 1)).isEmpty());
    men->IsParatrooper = true;
    StartOptions::SwitchParatroopers(hex(1, 1));
    // The same unit moves from the ground layer to the air layer, and its figure moves with it.
    // The ground is free for the unit placed next, which then bars the way back.
    EXPECT_TRUE(world.at(1, 1).AirUnit == men && !world.at(1, 1).GroundUnit && men->IsDropable);
    EXPECT_TRUE(hex(1, 1).airUnitGO == men->unitGO && !hex(1, 1).groundUnitGO);
    placed("Finland", 1, 1);
    EXPECT_TRUE(StartOptions::SwitchParatroopers(hex(1, 1)).isEmpty()) << "the ground is taken";
}

TEST_F(MapUnits, VictoryPointsChangeRankAndOwner) {
    world.nation("Finland").nation("Sweden");
    Player &finland = world.player("Finland"), &sweden = world.player("Sweden");
    Tile& town = world.at(1, 1);
    // A press with another rank or nation changes the town, and only a press that repeats both
    // takes the victory point away. The presses below go through these cases in turn.
    const auto press = [&](TownRank rank, Player& nation) { SwitchVictoryPoint(hex(1, 1), rank, nation); };
    press(TownRank::Normal, finland);
    EXPECT_TRUE(town.IsVictoryPoint && town.ownerPlayer == &finland && hex(1, 1).extras()->flagGO);
    press(TownRank::Major, finland);
    EXPECT_TRUE(town.IsVictoryPoint && RankOf(town) == TownRank::Major);
    press(TownRank::Major, sweden);
    EXPECT_TRUE(town.IsVictoryPoint && town.OwnerName == "Sweden");

    auto event = std::make_shared<Event>();
    event->VPsToBeLost = {{1, 1}, {2, 1}};
    const auto waiting = std::make_shared<Event>();
    waiting->CheckType = CheckTypes::VP_LOSS;
    waiting->CheckTileCoordinateX = waiting->CheckTileCoordinateY = 1;
    world.map().Events = {waiting};
    // One event that watches this place for its loss is enough to make the town needed.
    EXPECT_TRUE(IsNeeded(town));
    world.map().Events = {waiting, event};
    // Without a nation there is nobody to hold the town, so the switch declines. With one, the
    // goal stores the country's name.
    EXPECT_FALSE(SwitchMustBeHeld(hex(1, 1), nullptr));
    EXPECT_TRUE(SwitchMustBeHeld(hex(1, 1), &sweden));
    EXPECT_EQ(world.map().listOfVPThatNeedsToBeHeld.begin()->second, "Sweden");
    // Rank and owner are repeated, so the town is given up along with everything that refers to
    // it. The event keeps its other place (2,1), and the waiting event loses its check.
    press(TownRank::Major, sweden);
    EXPECT_TRUE(!town.IsVictoryPoint && !town.PrimaryObjective && town.OwnerName.isEmpty());
    EXPECT_FALSE(hex(1, 1).extras()->flagGO);
    EXPECT_TRUE(world.map().listOfVPThatNeedsToBeHeld.empty());
    EXPECT_EQ(event->VPsToBeLost, std::vector({Coordinates{2, 1}}));
    EXPECT_EQ(waiting->CheckType, CheckTypes::NONE);
}

TEST_F(MapUnits, GarrisonsFillTheTowns) {
    OwnCatalogue catalogue;
    Unit kind;
    kind.FilterType = "FilterInfantry";
    kind.Type = "Infantry";
    kind.ProductionYear = 1930;
    kind.EndUseYear = 1950;
    kind.MaxHP = kind.BaseMaxHP = 10;
    for (const char* name : {"Heavy infantry", "Garrison", "Cavalry"}) catalogue.add(kind, name);
    kind.FilterType = "FilterAA";
    kind.Type = "AA";
    catalogue.add(kind, "Flak");
    kind.ProductionYear = 1949;
    catalogue.add(kind, "Late flak");
    // The date lies within 1930 to 1950, but before 1949, so the late flak is not yet to be had.
    world.map().Date = Date(1944, 6, 6);
    world.nation("Sweden").town("Malmo", 3, 3).nation("Finland").town("Oulu", 0, 0).town("Turku", 1, 0);
    world.terrain("Airport", 1, 0);
    // The names come in the order Oulu, Turku, Malmo, with a dash for a town without a ground
    // unit.
    const auto names = [&] {
        QStringList found;
        for (int column : {0, 1, 3}) {
            const auto& unit = world.at(column, column == 3 ? 3 : 0).GroundUnit;
            found << (unit ? unit->Name.text() : "-");
        }
        return found.join(' ');
    };
    // The airport gets flak and the other Finnish town a garrison, while the Swedish town stays
    // empty.
    FillTowns(Garrisons::OnlyGarrisons);
    EXPECT_EQ(names(), "Garrison Flak -");
    // Only Oulu is cleared, so the second filling shows that a held town is left alone: two units
    // in all, not three.
    RemoveUnits(hex(0, 0));
    FillTowns(Garrisons::AnyInfantry);
    EXPECT_EQ(names(), "Heavy infantry Flak -");
    EXPECT_TRUE(world.unitAt(0, 0).IsDefensive && world.unitAt(0, 0).unitGO);
    EXPECT_EQ(world.player("Finland").ListOfUnits.size(), 2u);
}
