#include "ai/goals/goal.h"
#include "ai/opponent.h"
#include "battle/selection_overlays.h"

namespace {

// The letter of the goal; "-" when the unit stays.
std::string Choose(Opponent& field, Unit& unit) {
    ShowPotentialPaths(*unit.unitGO);
    GoalSearch search(field.situation(), *unit.unitGO);
    const Goal goal = ChooseGoal(search);
    return goal.hex ? std::string(1, field.letterAt(*goal.hex->tile)) : "-";
}

Unit Infantry(const std::function<void(Unit&)>& change = {}) {
    Unit unit = Kinds::Infantry();
    if (change) change(unit);
    return unit;
}

}  // namespace

TEST(GoalsOnTheGround, EachUnitGoesWhereItIsNeeded) {
    const auto town = [](char place, bool isOurs) {
        return [=](Opponent& field) { field.town(place, isOurs ? field.us() : field.enemy()); };
    };
    const auto enemy = [](char place, int32_t health = 100) {
        return [=](Opponent& field) {
            field.theirs(Infantry([health](Unit& unit) { unit.CurrHP = health; }), place);
        };
    };
    using Changes = std::vector<std::function<void(Opponent&)>>;
    const struct {
        const char* what;
        Unit unit;
        Drawing ground;
        Changes changes;
        const char* goal;
    } cases[] = {
        {"takes a free town", Infantry(), {"A..B"}, {town('B', false)}, "B"},
        {"holds its own town", Infantry(), {"A.....B"}, {town('A', true), town('B', false)}, "-"},
        {"tanks don't sit in quiet towns",
         Kinds::Tank(),
         {"A.....B"},
         {town('A', true), town('B', false)},
         "B"},
        {"goes beside who can be killed", Infantry(), {"A.CE"}, {enemy('E', 1)}, "C"},
        {"stays beside who can be killed", Infantry(), {"AE"}, {enemy('E', 1)}, "-"},
        {"marches on a far town", Infantry(), {"A.......B"}, {town('B', false)}, "B"},
        {"stops before a held town", Infantry(), {"A......CB"}, {town('B', false), enemy('B')}, "C"},
        {"hurt units fall back",
         Infantry([](Unit& unit) { unit.CurrHP = 50; }),
         {"C...AE"},
         {enemy('E')},
         "C"},
        {"who must survive flees",
         Infantry([](Unit& unit) { unit.IsKillGoal = true; }),
         {"C...A..E"},
         {enemy('E')},
         "C"},
        {"has nothing to do", Infantry(), {"A..."}, {}, "-"},
    };
    for (const auto& one : cases) {
        Opponent field(one.ground);
        field.situation().areWeWinning = true;
        Unit& unit = field.ours(one.unit, 'A');
        for (const auto& change : one.changes) change(field);
        EXPECT_EQ(Choose(field, unit), one.goal) << one.what;
    }
}

TEST(GoalsOnTheGround, WhoIsOutOfAmmunitionStillSeesTargetsAndKeepsNoRound) {
    Opponent field({"A.CE"});
    field.theirs(Infantry([](Unit& unit) { unit.CurrHP = 1; }), 'E');
    Unit& unit = field.ours(Infantry([](Unit& unit) { unit.CurrAmmo = 0; }), 'A');
    EXPECT_EQ(Choose(field, unit), "C");
    EXPECT_EQ(unit.CurrAmmo, 0);
}

TEST(GoalsOnTheGround, TheOutnumberedTakeCover) {
    Opponent field({"CA..E", "....F"});
    field.hex('C').DamageModificator = 30;
    field.theirs(Kinds::Infantry(), 'E');
    field.theirs(Kinds::Infantry(), 'F');
    field.situation().areWeWinning = false;
    Unit& unit = field.ours(Infantry([](Unit& unit) { unit.CurrMP = 1; }), 'A');
    EXPECT_EQ(Choose(field, unit), "C");
    field.situation().areWeWinning = true;
    EXPECT_EQ(Choose(field, unit), "-");
}

TEST(GoalsOnTheGround, TheWesternAlliesFollowTheCalendar) {
    Opponent field({"A..B"});
    field.town('B', field.enemy());
    field.hex('B').OriginalCountryOwner = "France";
    field.us().Country = "USA";
    field.situation().isEuropeScenario = field.situation().canPerformLandings = true;
    Rules::now().historicalFocus = true;
    Unit& unit = field.ours(Kinds::Infantry(), 'A');
    field.map().Date = Date(1943, 8, 1);
    EXPECT_EQ(Choose(field, unit), "-");
    field.hex('B').OriginalCountryOwner = "Italy";
    EXPECT_EQ(Choose(field, unit), "B");
    field.hex('B').OriginalCountryOwner = "France";
    field.map().Date = Date(1944, 6, 1);
    EXPECT_EQ(Choose(field, unit), "B");
}

TEST(GoalsInTheAir, PlanesHuntCoverAndComeHome) {
    const Unit bomber = Kinds::Any("Plane", "FilterBomber");
    const auto hurt = [](Unit unit) { return With(unit, [](Unit& plane) { plane.CurrHP = 40; }); };
    const auto enemy = [](const Unit& kind, char place) {
        return [=](Opponent& field) { field.theirs(kind, place); };
    };
    const auto airport = [](Opponent& field) {
        field.town('P', field.us());
        field.hex('P').enumType = TileTypes::AIRPORT;
    };
    const struct {
        const char* what;
        Unit unit;
        Drawing ground;
        std::vector<std::function<void(Opponent&)>> changes;
        const char* goal;
    } cases[] = {
        {"a hurt plane goes home", hurt(Kinds::Plane()), {"A..P"}, {airport}, "P"},
        {"a fighter goes beside a bomber", Kinds::Plane(), {"A.CB"}, {enemy(bomber, 'B')}, "C"},
        {"a bomber goes over its target", bomber, {"A.B."}, {enemy(Kinds::Infantry(), 'B')}, "B"},
        {"nobody is there", bomber, {"A..."}, {}, "-"},
    };
    for (const auto& one : cases) {
        Opponent field(one.ground);
        Unit& unit = field.ours(one.unit, 'A');
        for (const auto& change : one.changes) change(field);
        EXPECT_EQ(Choose(field, unit), one.goal) << one.what;
    }
}

TEST(GoalsAtSea, ShipsHuntAndGoHome) {
    Opponent field({"A~~~~B"});
    for (const auto& tile : field.map().TilesTable) field.terrain("Sea", tile->PosX, tile->PosY);
    Unit& ship = field.ours(Kinds::Ship(), 'A');
    EXPECT_EQ(Choose(field, ship), "-");
    field.theirs(Kinds::Ship(), 'B');
    EXPECT_EQ(Choose(field, ship), "~") << "a hex from which its guns reach";
    ship.CurrHP = 30;
    field.terrain("Harbour", 0, 0);
    field.town('A', field.us());
    EXPECT_EQ(Choose(field, ship), "~") << "beside its harbour";
}

TEST(GoalsAtSea, LandingForcesDontTurnBackForFuel) {
    Opponent field({"P~A~~~~~~~~~~~~B"});
    for (int column = 1; column < 15; ++column) field.terrain("Sea", column, 0);
    field.hex('P').enumType = TileTypes::HARBOUR;
    field.town('P', field.us());
    field.town('B', field.enemy());
    field.situation().canPerformLandings = true;
    Unit& unit = field.ours(With(Kinds::Infantry(),
                                 [](Unit& unit) {
                                     unit.Type = "Boat";
                                     unit.IsOnBoat = true;
                                     unit.CurrAutonomy = 8;
                                 }),
                            'A');
    EXPECT_EQ(Choose(field, unit), "B");
    unit.CurrHP = 30;
    EXPECT_EQ(Choose(field, unit), "~") << "beside the port";
}
