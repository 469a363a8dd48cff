/*
 * Checks the search for a way from a unit to its goal on maps drawn as text. WaySearch is made for
 * one unit, and Find tells whether a goal can be reached and leaves the way in the unit's
 * AIpathToVP. The tests compare that way letter by letter, or its length, or just the answer.
 * Besides terrain and enemies they cover crowded roads, several goals put to one search, and the
 * longest way a ship will take.
 */
#include "ai/opponent.h"
#include "ai/orders/movement.h"
#include "ai/orders/way_to_goal.h"
#include "core/players/seats.h"

namespace {

// The letters on the way from A to B; "-" when there is none.
std::string FindWay(Opponent& field, Unit& unit) {
    // Each call makes a search of its own, so nothing learnt about an earlier goal can influence
    // the answer. The letters leave out the start: on the map "ACB" the way is "CB".
    WaySearch ways(field.situation(), *unit.unitGO);
    return ways.Find(field.at('B')) ? field.letters(unit.unitGO->AIpathToVP) : "-";
}

}  // namespace

// Each case draws a map, changes it if need be, and names the expected way. Cases often come in
// pairs that differ in one thing only, such as the same broken bridge for infantry and for
// engineers.
TEST(WayToGoal, KeepsClearOfEnemiesAndKnowsWhatCannotBeReached) {
    const Unit infantry = Kinds::Infantry();
    const Unit engineers = With(infantry, [](Unit& unit) { unit.IsEngineers = true; });
    const auto withEnemy = [](Opponent& field) { field.theirs(Kinds::Infantry(), 'E'); };
    const auto withPort = [](Opponent& field) {
        field.hex('A').enumType = TileTypes::HARBOUR;
        field.town('A', field.us());
    };
    // Builds on withPort, so the two landing cases differ in nothing but the permission to land.
    const auto withLandings = [=](Opponent& field) {
        withPort(field);
        field.situation().canPerformLandings = true;
    };
    const auto withBrokenBridge = [](Opponent& field) {
        field.hex('C').Bridge = field.hex('C').IsBridgeDestroyed = true;
    };
    const auto withNeutral = [](Opponent& field) {
        field.nation("Sweden");
        // Sweden joins after the map was set up, so relations are worked out anew before its land
        // is tested.
        RefreshAlliancesAndWarsForCurrentPlayers();
        field.hex('C').terrainOwner = &field.player("Sweden");
    };
    const auto withIce = [](Opponent& field) {
        field.terrain("Sea", 0, 0);
        field.terrain("Sea", 1, 0);
        // Start and middle are frozen sea, so the infantry walks over the ice and steps ashore in
        // B.
        field.hex('A').isFrozen = field.hex('C').isFrozen = true;
    };
    const auto withThicket = [](Opponent& field) { field.hex('C').MPCost = 5; };
    const auto withIceAndPort = [](Opponent& field) {
        field.terrain("Sea", 0, 0);
        // Only A is frozen. The sea hex next to it stays open, and the unit cannot board a ship
        // from the ice even though B is an own port.
        field.hex('A').isFrozen = true;
        field.hex('B').enumType = TileTypes::HARBOUR;
        field.town('B', field.us());
    };
    Drawing island(25, std::string(25, '.'));  // large enough to ask whether there is a way at all
    island[0][0] = 'A';
    // Three rows of five hexes, with B in the middle, close the goal off by river on all sides.
    island[20].replace(18, 5, "=====");
    island[21].replace(18, 5, "==B==");
    island[22].replace(18, 5, "=====");
    const struct {
        const char* what;
        Unit unit;
        Drawing ground;
        std::function<void(Opponent&)> change;
        const char* way;
    } cases[] = {
        {"straight on", infantry, {"ACB"}, {}, "CB"},
        {"around an enemy", infantry, {"CDF", "AEB"}, withEnemy, "DB"},
        {"no landing", infantry, {"A~~B"}, withPort, "-"},
        {"a landing", infantry, {"A~~B"}, withLandings, "~~B"},
        {"a plane", Kinds::Plane(), {"A~~B"}, {}, "~~B"},
        {"a broken bridge", infantry, {"ACB"}, withBrokenBridge, "-"},
        {"who can mend it", engineers, {"ACB"}, withBrokenBridge, "CB"},
        {"a river", infantry, {"A=B"}, {}, "-"},
        {"strangers' land", infantry, {"ACB"}, withNeutral, "-"},
        {"ashore from the ice", infantry, {"ACB"}, withIce, "CB"},
        {"around what nobody can enter", infantry, {".D.", "ACB"}, withThicket, "DB"},
        {"no way through it", infantry, {"ACB"}, withThicket, "-"},
        {"no ship at the edge of the ice", infantry, {"A~B"}, withIceAndPort, "-"},
        {"a far island", infantry, island, {}, "-"},
    };
    for (const auto& one : cases) {
        Opponent field(one.ground);
        Unit& unit = field.ours(one.unit, 'A');
        // An empty std::function must not be called, as it would throw. Cases without a change
        // leave the map as drawn.
        if (one.change) one.change(field);
        EXPECT_EQ(FindWay(field, unit), one.way) << one.what;
    }
}

// On the first map "YDWB" is as long as the straight way, four hexes, and avoids two of the three
// friends. On the second the river forces any detour up to the top row, so the unit keeps to the
// road behind its friends.
TEST(WayToGoal, WaitsBehindFriendsRatherThanMarchAroundHalfTheFront) {
    for (const auto& [ground, way] : {std::pair(Drawing{"XYZW.", "ACDEB"}, "YDWB"),
                                      std::pair(Drawing{".......", ".=====.", "ACDEB.."}, "CDEB")}) {
        Opponent field(ground);
        for (const char friendly : {'C', 'D', 'E'}) field.ours(Kinds::Infantry(), friendly);
        Unit& unit = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.CurrMP = 1; }), 'A');
        EXPECT_EQ(FindWay(field, unit), way);
    }
}

// The rivers cut off the right side with B and C, and separately the corner with F, while a gap in
// the fourth row joins A to D and E. All goals are put to one search, so a failure for B must not
// spoil the answer for E or D, and asking for B again must give the same result.
TEST(WayToGoal, OneGoalWithoutAWayTellsNothingOfOthers) {
    Opponent field({"A......=C", ".......=.", ".......=B", "======.==", "D......=.", "E......=F"});
    Unit& unit = field.ours(Kinds::Infantry(), 'A');
    WaySearch ways(field.situation(), *unit.unitGO);
    std::string found;
    for (const char goal : {'B', 'C', 'E', 'F', 'D', 'B'}) found += ways.Find(field.at(goal)) ? goal : '-';
    EXPECT_EQ(found, "--E-D-");
}

// The goal lies exactly as many hexes from A as the length says. 100 steps are still allowed and
// give a way of 100 hexes, goal included; 101 give none, and the way stays empty.
TEST(WayToGoal, ShipsDontSailForEver) {
    for (const int length : {100, 101}) {
        Opponent field({'A' + std::string(size_t(length) - 1, '~') + 'B'});
        for (const auto& tile : field.map().TilesTable) field.terrain("Sea", tile->PosX, tile->PosY);
        Unit& ship = field.ours(Kinds::Ship(), 'A');
        EXPECT_EQ(WaySearch(field.situation(), *ship.unitGO).Find(field.at('B')), length <= 100);
        EXPECT_EQ(ship.unitGO->AIpathToVP.size(), size_t(length <= 100 ? length : 0));
    }
}
