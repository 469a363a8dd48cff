/*
 * Checks in which order the priority queue gives up its items, which hexes a unit can reach, and
 * which route it takes to a hex. Maps are drawn as rows of letters, one for each hex, and the
 * answers are compared as drawings or strings of the same kind. Reach and Path both run a search
 * that leaves its result on the unit's unitGO, then turn that result into text. Several tests
 * change one field step by step, so their expectations hold only in the order in which they stand.
 */
#include "base/priority_queue.h"
#include "battle/moves/path_search.h"
#include "battle/moves/reach.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>

namespace {

// The text leaves out the hex where the unit stands and ends with the target: "FB" leads from A
// over F to B. It is empty when no route was found.
std::string Path(DrawnField& field, Unit& unit, char target, bool waypointPath = false) {
    GetPathToTile(*unit.unitGO, field.hex(target), waypointPath);
    return field.letters(unit.unitGO->currentPath);
}

// A star marks a hex where the unit may end its move, so a hex that it can only pass stays a dot.
Drawing Reach(const DrawnField& field, Unit& unit) {
    FindPotentialTiles(*unit.unitGO);
    return field.draw(unit.unitGO->listOfpotentialTiles);
}

// Works on a copy, so a kind can be altered and stored as const in a single expression.
Unit Changed(Unit unit, const std::function<void(Unit&)>& change) {
    change(unit);
    return unit;
}

}  // namespace

// Routes depend on which of two equal priorities comes first.
TEST(PriorityQueue, LowestFirstAndEqualOnesByTheStepsOfTheHeap) {
    // The same queue serves all the drains. Each one empties it, which is why the last line can
    // expect Dequeue to throw.
    PriorityQueue<char> queue;
    const auto drain = [&](const std::vector<std::pair<char, float>>& items) {
        for (const auto& [item, priority] : items) queue.Enqueue(item, priority);
        std::string order;
        while (queue.Count() > 0) order += queue.Dequeue();
        return order;
    };
    EXPECT_EQ(drain({{'c', 3}, {'a', -1}, {'b', 0}}), "abc");
    // Once P is out, the last item, R, moves to the root. Q isn't lower than R, so nothing is
    // swapped and R leaves before Q.
    EXPECT_EQ(drain({{'P', 1}, {'Q', 1}, {'R', 1}}), "PRQ");
    // An item queued twice is kept twice: x leaves at 2, y at 4, and x again at 5.
    EXPECT_EQ(drain({{'x', 5}, {'y', 4}, {'x', 2}}), "xyx");
    EXPECT_EQ(drain({{'a', 2}, {'b', 2}, {'c', 1}, {'d', 2}, {'e', 1}, {'f', 2}}), "cebdaf");
    EXPECT_THROW(queue.Dequeue(), std::out_of_range);
}

TEST(Reach, EachKindHasItsGround) {
    const auto withRails = [](DrawnField& field) {
        for (const auto& tile : field.map().TilesTable) tile->Railroad = field.letterAt(*tile) == '-';
    };
    const auto withBrokenBridge = [](DrawnField& field) { field.hex('B').IsBridgeDestroyed = true; };
    // The pontoon is itself a unit on B, so others pass but can't halt there. The infantry's four
    // points still carry it four hexes beyond B, so the crossing itself takes none.
    const auto withPontoon = [](DrawnField& field) {
        field.hex('B').IsBridgeDestroyed = true;
        Unit pontoon = Kinds::Any("Infantry", "FilterBuilding");
        pontoon.IsPontoonBridge = true;
        field.put("Finland", pontoon, 'B');
    };
    const auto withRailsAndPontoon = [&](DrawnField& field) {
        withRails(field);
        withPontoon(field);
    };
    const Unit engineers = Changed(Kinds::Infantry(), [](Unit& unit) { unit.IsEngineers = true; });
    const Unit train = Changed(Kinds::Infantry(), [](Unit& unit) { unit.IsTrain = true; });
    const Unit landing = Changed(Kinds::Infantry(), [](Unit& unit) {
        unit.IsOnBoat = true;
        unit.Type = "Boat";
    });
    const Unit patrolBoat = Changed(Kinds::Ship(), [](Unit& unit) { unit.IsPatrolBoat = true; });
    const Unit amphibious = Changed(Kinds::Tank(), [](Unit& unit) { unit.IsAmphibious = true; });
    // The drawings in ground and reach match hex for hex. On open ground a hex takes one point, so
    // "A......" gives ".****..", while engineers get only two hexes far over a broken bridge.
    // Cases without a prepare leave it empty, which the loop checks before calling it.
    const struct {
        const char* what;
        Unit unit;
        const char* ground;
        const char* reach;
        std::function<void(DrawnField&)> prepare = {};
    } cases[] = {
        {"four movement points", Kinds::Infantry(), "A......", ".****.."},
        {"mountains stop infantry", Kinds::Infantry(), "A.^....", ".*....."},
        {"infantry wades through marshes", Kinds::Infantry(), "A.%.~..", ".***..."},
        {"tanks don't", Kinds::Tank(), "A.%.~..", ".*....."},
        {"a river costs amphibious tanks all", amphibious, "A=.....", ".*....."},
        {"engineers cross a broken bridge", engineers, "AB.....", ".**....", withBrokenBridge},
        {"so do swimming tanks, faster", amphibious, "AB.....", ".****..", withBrokenBridge},
        {"others don't", Kinds::Infantry(), "AB.....", ".......", withBrokenBridge},
        {"but a pontoon bridge takes its place", Kinds::Infantry(), "AB.....", "..****.", withPontoon},
        {"trains need tracks or a town", train, "A-#-.-.", ".***...", withRails},
        {"and a bridge of their own", train, "A-B-...", ".*.....", withRailsAndPontoon},
        {"ships stay at sea", Kinds::Ship(), "A~~.~~~", ".**...."},
        {"patrol boats enter rivers and open towns", patrolBoat, "A~=#.~~", ".***..."},
        {"troops at sea land beside their ship", landing, "A~~~...", ".***..."},
        {"and nowhere else", landing, "A...~~~", ".*....."},
        {"planes fly over all", Kinds::Plane(), "A~^=%..", ".****.."},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        DrawnField field({one.ground});
        if (one.prepare) one.prepare(field);
        Unit& unit = field.put("Finland", one.unit, 'A');
        EXPECT_EQ(Reach(field, unit), Drawing{one.reach});
        // The loop walks the unit's own list while routes are being searched, so GetPathToTile
        // must leave that list unchanged.
        for (const TileGO* hex : unit.unitGO->listOfpotentialTiles) {
            GetPathToTile(*unit.unitGO, *hex->tile, false);
            EXPECT_FALSE(unit.unitGO->currentPath.empty()) << "what is offered can be ordered";
        }
    }
}

TEST(Reach, EnemiesHinderAndStopWhomTheySee) {
    DrawnField field({"...E..",  //
                      "A....."});
    Unit& unit = field.put("Finland", Kinds::Infantry(), 'A');
    field.put("Soviet Union", Kinds::Infantry(), 'E');
    field.war("Finland", "Soviet Union");
    EXPECT_EQ(Reach(field, unit), Drawing({"***...", ".****."}));
    Rules::now().zoneOfControl = true;
    // The hexes next to E now end the move: the lower row shrinks from four hexes to two.
    EXPECT_EQ(Reach(field, unit), Drawing({"***...", ".**..."}));
    field.hide('E');
    // The zone is still switched on, but an unseen enemy has none, and even its own hex is offered
    // as free.
    EXPECT_EQ(Reach(field, unit), Drawing({"*****.", ".****."})) << "nobody knows of the enemy";
    unit.unitGO->isRetreating = true;
    EXPECT_EQ(Reach(field, unit), Drawing({"***...", ".****."})) << "who falls back has met them all";
}

TEST(Reach, LandOfNeutralsIsClosedAndFriendsMayBePassed) {
    DrawnField field({"AFB.S.."});
    Unit& unit = field.put("Finland", Kinds::Infantry(), 'A');
    field.put("Finland", Kinds::Gun(), 'F');
    field.nation("Sweden");
    field.hex('S').terrainOwner = &field.player("Sweden");
    // F can be passed but not halted on. The fourth point would reach S, but that hex belongs to
    // Sweden, with whom there is no war yet.
    EXPECT_EQ(Reach(field, unit), Drawing{"..**..."});
    EXPECT_EQ(Path(field, unit, 'B'), "FB");
    EXPECT_EQ(Path(field, unit, 'S', true), "");
    field.war("Finland", "Sweden");
    EXPECT_EQ(Path(field, unit, 'S'), "FB.S");
    // One point reaches no further than F, which is taken, so there is nowhere to end the turn.
    unit.CurrMP = 1;
    EXPECT_EQ(Reach(field, unit), Drawing{"......."}) << "the turn would end on a friend";
    EXPECT_EQ(Path(field, unit, 'S', true), "") << "so would the way to a waypoint";
}

TEST(PathSearch, TakesTheKnownOfTwoEqualWays) {
    DrawnField field({".N.",  //
                      "ASB"});
    Unit& unit = field.put("Finland", Kinds::Infantry(), 'A');
    field.hide('N');
    EXPECT_EQ(Path(field, unit, 'B'), "SB");
    field.hide('S');
    // Both ways are hidden by now, so only the ownership of N can decide between them.
    field.hex('N').terrainOwner = &field.player("Finland");
    EXPECT_EQ(Path(field, unit, 'B'), "NB") << "unseen, but at home";
}

TEST(PathSearch, CrossesTheSeamAndGoesFurtherThanATurnForWaypoints) {
    DrawnField round({"A.....BC"}, true);
    // Going left over the seam takes two steps, where the way along the row would take six.
    EXPECT_EQ(Path(round, round.put("Finland", Kinds::Infantry(), 'A'), 'B'), "CB");
    DrawnField field({"Abcdefgh.Z"});
    Unit& unit = field.put("Finland", Kinds::Infantry(), 'A');
    // Z lies nine hexes away and the unit has four points, so only a waypoint may be set there.
    EXPECT_EQ(Path(field, unit, 'Z'), "");
    EXPECT_EQ(Path(field, unit, 'Z', true), "bcdefgh.Z");
}

// What counts is whether the unit finds a free hex to halt on within this turn. If the friends in
// its way leave none, it takes the ten steps round them instead of six straight through, and gets
// no route where there is no way round.
TEST(PathSearch, FriendsOnTheWayToAWaypointBlockOnlyWhoFindsNoRoomBeforeThem) {
    const struct {
        const char* what;
        Drawing ground;  // friends are F, the unit has four movement points
        const char* path;
    } cases[] = {
        {"beyond this turn's reach", {"A....FFFZ"}, "....FFFZ"},
        {"behind a free hex", {"A.FFFFFFZ"}, ".FFFFFFZ"},
        {"nowhere to halt", {"AFFFFFFFZ"}, ""},
        {"but a way round them", {"AFFFFFZ", "b^^^^^c", ".defgh."}, "b.defgh.cZ"},
        {"a free hex on one of two equal ways", {".b^^^^", "AFFFFZ"}, "bFFFZ"},
        {"at the waypoint itself", {"AFFFZ"}, "FFFZ"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        DrawnField field(one.ground);
        Unit& unit = field.put("Finland", Kinds::Infantry(), 'A');
        for (const auto& tile : field.map().TilesTable) {
            const char letter = field.letterAt(*tile);
            // The last case is recognised by its address, so it has to stay last and the loop has
            // to take the cases by reference. Only there does a friend stand on Z.
            if (letter == 'F' || (letter == 'Z' && &one == std::end(cases) - 1)) {
                // Placed by coordinates, because F stands on several hexes and a letter couldn't
                // tell them apart.
                field.put("Finland", Kinds::Gun(), tile->PosX, tile->PosY);
            }
        }
        EXPECT_EQ(Path(field, unit, 'Z', true), one.path);
    }
}
