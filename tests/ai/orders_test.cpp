/*
 * Plays small battles on maps drawn as text and checks what the computer player decides. In most
 * tests an Opponent builds the map, letters name its hexes, units and towns are placed by letter,
 * and one order function is then called or a whole turn is run. Tests of single orders call
 * functions such as ChooseMove directly and compare the hex or flag that comes back. Tests of
 * whole turns set startAITurn and let the host run until currPlayer is somebody else. Clock,
 * settings, seats and camera ports are shared state, so a test sets those it depends on before it
 * starts a routine.
 */
#include "ai/opponent.h"
#include "ai/orders/hand_over.h"
#include "ai/orders/movement.h"
#include "ai/orders/play_order.h"
#include "ai/orders/supplies.h"
#include "battle/diplomacy/treaties.h"
#include "battle/landing_history.h"
#include "battle/moves/reach.h"
#include "battle/pacing.h"
#include "battle/turn/computers_turn.h"
#include "battle/unit_orders.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/unit_words.h"
#include "host/clock.h"
#include "ports/map_camera.h"
#include "support/errors.h"
#include "support/fresh_settings.h"

// Type and IsOnBoat are changed together, so the movement tests get a land unit that is at sea at
// the moment. The callers turn the hex below it into sea themselves.
static auto InfantryAboard() {
    return With(Kinds::Infantry(), [](Unit& unit) {
        unit.Type = "Boat";
        unit.IsOnBoat = true;
    });
}

// The unit in B stands next to an own town in A. With 4 rounds it buys more, with 6 it does not.
// The last case has a single round, fewer than the first, so its refusal can only come from the
// action points.
TEST(Supplies, EachKindHasItsNeeds) {
    const auto infantry = [](int16_t ammo) {
        return With(Kinds::Infantry(), [ammo](Unit& unit) { unit.CurrAmmo = ammo; });
    };
    const struct {
        const char* what;
        Unit unit;
        bool buysAmmo;
    } cases[] = {{"less than half", infantry(4), true},
                 {"more than half", infantry(6), false},
                 {"no action left", With(infantry(1), [](Unit& unit) { unit.ActionPoints = 1; }), false}};
    for (const auto& one : cases) {
        Opponent field({"AB"});
        field.town('A', field.us());
        Unit& unit = field.ours(one.unit, 'B');
        DoResupply(field.situation(), *unit.unitGO, true);
        // The table entry is const and still holds the ammunition from before the order, so it
        // serves as the measure for the unit on the map.
        EXPECT_EQ(unit.CurrAmmo > one.unit.CurrAmmo, one.buysAmmo) << one.what;
    }
}

// Whose land the bridge lies on decides what is done: engineers mend a destroyed one on Soviet
// land, and partisans destroy a whole one on Finnish land but leave a Soviet one alone. The
// remaining case makes sure that engineers don't touch a bridge that is whole.
TEST(Supplies, EngineersRepairBridgesAndPartisansBlowThemUp) {
    const Unit engineers = With(Kinds::Infantry(), [](Unit& unit) { unit.IsEngineers = true; });
    const Unit partisans = With(Kinds::Infantry(), [](Unit& unit) { unit.IsPartisans = true; });
    const struct {
        const char* what;
        Unit unit;
        bool isDestroyed;
        const char* landOf;
        bool changes;
    } cases[] = {{"engineers repair", engineers, true, "Soviet Union", true},
                 {"engineers leave it whole", engineers, false, "Finland", false},
                 {"partisans blow it up", partisans, false, "Finland", true},
                 {"partisans spare friends", partisans, false, "Soviet Union", false}};
    for (const auto& one : cases) {
        Opponent field({"A"});
        Tile& tile = field.hex('A');
        tile.Bridge = true;
        // The starting state differs from case to case, so the check below asks whether the flag
        // has changed and not which value it has.
        tile.IsBridgeDestroyed = one.isDestroyed;
        tile.terrainOwner = &field.player(one.landOf);
        Unit& unit = field.ours(one.unit, 'A');
        RepairOrBlowupBridge(*unit.unitGO);
        EXPECT_EQ(tile.IsBridgeDestroyed != one.isDestroyed, one.changes) << one.what;
        // Work on a bridge uses up the unit's attack. An order that changes nothing has to leave
        // the attack free.
        EXPECT_EQ(unit.HasAttacked, one.changes) << one.what;
    }
}

// The turn works through the units over many frames, so a unit can vanish while the routine is
// waiting with it. The turn must then still come to its end, and the other unit must keep its
// unitGO.
TEST(Turn, GoesOnWithoutAUnitThatIsDisbandedMeanwhile) {
    ErrorWatch errors;
    Opponent field({"A...", "...B"});
    field.us().IsPlaying = field.us().IsPlayingFirst = true;
    Unit& gone = field.ours(Kinds::Infantry(), 'A');
    Unit& next = field.ours(Kinds::Infantry(), 'B');
    ComputersTurn::now().startAITurn = true;
    // With the time scale at 0 the host still runs frames but game time stands still, so the
    // routine cannot get past its wait with the first unit before that unit is disbanded.
    Clock::SetTimeScale(0);
    Host::RunFor(0.1);  // the computer waits with the first unit
    DisbandUnit(*gone.unitGO);
    // Time has to flow again, or the wait would never end and RunUntil would give up at its limit.
    Clock::SetTimeScale(1);
    EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer != &field.us(); }, 1000));
    EXPECT_TRUE(next.unitGO);
}

// The person at the screen is the enemy, and both ends of the walk from A to C are hidden from him
// while B in the middle is not. In slow mode the passage through B is enough to keep the full
// pace; otherwise the move is hurried and costs no time.
TEST(Turn, SlowComputersShowAllThatHappensInSight) {
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    screen.Install(MapCamera::IsWithinFOV, [](QPointF) { return true; });
    for (const bool isSlow : {false, true}) {
        Opponent field({"A.B.C"});
        UnitGO& walker = *field.ours(Kinds::Infantry(), 'A').unitGO;
        field.enemy().IsComputer = false;
        // What is in sight is judged for whoever sits at the screen, so the enemy has to be a
        // person and seated before the routine starts.
        Seats::now().SitDown(&field.enemy());
        PlayerSettings::Instance().IsAISlowMode = isSlow;
        field.hide('A');
        field.hide('C');
        // The reachable hexes are worked out before the routine asks about the walk to C.
        FindPotentialTiles(walker);
        // The routine sets this by reference, so the test has to wait for it below before the
        // variable goes out of scope.
        bool isOver = false;
        AI::instance->StartRoutine([&]() -> Routine {
            co_await AI::instance->CR_Focus(walker, field.at('C'));
            EXPECT_EQ(!AI::instance->HurryUnseen(walker, field.at('C')), isSlow) << "it passes by";
            // Fifty shots of 2 seconds make 100 seconds of things to show. CR_Watch waits for all
            // of them in slow mode and for none otherwise, hence the expected 100 or 0.
            for (int shot = 0; shot < 50; ++shot) Pacing::Queue(2);
            co_await AI::instance->CR_Watch();
            isOver = true;
        });
        const double start = Clock::Time();
        EXPECT_TRUE(Host::RunUntil([&] { return isOver; }, 1000));
        EXPECT_NEAR(Clock::Time() - start, isSlow ? 100 : 0, 1);
    }
}

// The same 1.5 seconds are queued in both rounds. When B is a town of the person who watches, they
// are shown in full; in the open field the hit is cut down to about 0.4 seconds.
TEST(Turn, APersonSeesHisTownStormedAndEachLightHit) {
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    screen.Install(MapCamera::IsWithinFOV, [](QPointF) { return true; });
    for (const bool isTown : {false, true}) {
        Opponent field({"AB.."});
        UnitGO& attacker = *field.ours(Kinds::Infantry(), 'A').unitGO;
        field.theirs(Kinds::Infantry(), 'B');
        if (isTown) field.town('B', field.enemy());
        field.enemy().IsComputer = false;
        Seats::now().SitDown(&field.enemy());
        bool isOver = false;
        AI::instance->StartRoutine([&]() -> Routine {
            co_await AI::instance->CR_Focus(attacker, field.at('B'));
            Pacing::Queue(1.5f);
            co_await AI::instance->CR_Watch();
            isOver = true;
        });
        const double start = Clock::Time();
        EXPECT_TRUE(Host::RunUntil([&] { return isOver; }, 1000));
        EXPECT_NEAR(Clock::Time() - start, isTown ? 1.5 : 0.4, 0.1);
    }
}

// The fake camera has a million units to go and covers a share of the rest with each call, so
// CR_Focus takes a measurable time. After many such trips the same way must take less than half as
// long, except in slow mode, where the pace must not drop that far.
TEST(Turn, TheCameraHurriesForWhoeverHasWatchedForLong) {
    // Declared before the ports and therefore destroyed after them, because the MoveTowards port
    // refers to it.
    float way = 0;
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    for (const bool isSlow : {false, true}) {
        Opponent field({"AB"});
        // Returns the way that is still left. A share of 0.25, for example, turns 1000 into 750.
        screen.Install(MapCamera::MoveTowards, [&](QPointF, float share) { return way *= 1 - share; });
        UnitGO& attacker = *field.ours(Kinds::Infantry(), 'A').unitGO;
        field.theirs(Kinds::Infantry(), 'B');
        field.town('B', field.enemy());
        field.enemy().IsComputer = false;
        Seats::now().SitDown(&field.enemy());
        PlayerSettings::Instance().FollowAIMoves = true;
        PlayerSettings::Instance().IsAISlowMode = isSlow;
        const auto timeWay = [&] {
            // Each trip starts from the same distance, so the times can be compared with each
            // other.
            way = 1'000'000;
            const double start = Clock::Time();
            const auto focus = AI::instance->StartRoutine(AI::instance->CR_Focus(attacker, field.at('B')));
            EXPECT_TRUE(Host::RunUntil([&] { return !focus.IsRunning(); }, 1000));
            return Clock::Time() - start;
        };
        const double first = timeWay();
        // The first trip must take a noticeable time, or half of it would be too short to tell
        // anything.
        EXPECT_GT(first, 2);
        // Together with the first this makes 21 trips before the one that is compared.
        for (int i = 0; i < 20; ++i) timeWay();
        EXPECT_EQ(timeWay() < first / 2, !isSlow);
    }
}

// The viewer is Sweden, while the town under attack belongs to its ally. Only when the friends
// share one device does the storm count as something to watch and to feel.
TEST(Turn, FriendsAtOneDeviceSeeEachOthersTownsStormed) {
    Opponent field({"AB"});
    UnitGO& attacker = *field.ours(Kinds::Infantry(), 'A').unitGO;
    field.theirs(Kinds::Infantry(), 'B');
    field.town('B', field.enemy());
    Player& last = field.nation("Sweden").player("Sweden");  // at peace with everybody
    // Sweden is in no alliance at first, so without this line the town would belong to a stranger
    // and not to a friend.
    AddAllianceWith(last, field.enemy());
    last.IsComputer = field.enemy().IsComputer = false;
    Seats::now().SitDown(&last);
    for (const bool isOneDevice : {false, true}) {
        field.game.offlinePBEM = isOneDevice;
        EXPECT_EQ(Pacing::IsWorthWatching(attacker, field.at('B')), isOneDevice);
        EXPECT_EQ(Pacing::IsFelt(attacker, field.at('B')), isOneDevice);
    }
}

// A plane without soft damage cannot storm the town, so even the town's owner at the screen needs
// neither to watch the flight nor to feel it.
TEST(Turn, APlaneThatFliesAboveATownStormsNothing) {
    Opponent field({"A...B"});
    const UnitGO& scout = *field.ours(With(Kinds::Plane(), [](Unit& u) { u.SoftDamage = 0; }), 'A').unitGO;
    field.theirs(Kinds::Infantry(), 'B');
    field.town('B', field.enemy());
    field.enemy().IsComputer = false;
    Seats::now().SitDown(&field.enemy());
    EXPECT_FALSE(Pacing::IsWorthWatching(scout, field.at('B')));
    EXPECT_FALSE(Pacing::IsFelt(scout, field.at('B')));
}

// Both kinds start in an own town with an enemy town seven hexes away. Infantry stays in A and
// goes on the defensive; engineers leave A and don't dig in.
TEST(Turn, InfantrySettlesInATownAndEngineersMoveOn) {
    for (const bool isEngineers : {false, true}) {
        Opponent field({"A......B"});
        field.us().IsPlaying = field.us().IsPlayingFirst = true;
        field.town('A', field.us());
        field.town('B', field.enemy());
        Unit& unit =
            field.ours(With(Kinds::Infantry(), [=](Unit& unit) { unit.IsEngineers = isEngineers; }), 'A');
        ComputersTurn::now().startAITurn = true;
        // currPlayer changes only when the whole turn is over, so the checks below see the unit
        // after all of its orders.
        EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer != &field.us(); }, 1000));
        EXPECT_EQ(unit.IsDefensive, !isEngineers);
        EXPECT_EQ(unit.unitGO->tileGO != &field.at('A'), isEngineers);
    }
}

// The enemy town in C is two hexes from the unit and nobody holds it. At 97 health the unit takes
// the town and gains no health; at 50 it rests, recovers and leaves the town alone. Each round
// checks both halves, so a unit that did both or neither would fail.
TEST(Turn, NobodyRestsBeforeAnOpenTown) {
    for (const int32_t health : {97, 50}) {
        Opponent field({"AB.C"});
        field.us().IsPlaying = field.us().IsPlayingFirst = true;
        field.town('A', field.us());
        field.town('C', field.enemy());
        Unit& unit = field.ours(With(Kinds::Infantry(), [=](Unit& unit) { unit.CurrHP = health; }), 'B');
        ComputersTurn::now().startAITurn = true;
        EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer != &field.us(); }, 1000));
        EXPECT_EQ(field.hex('C').ownerPlayer == &field.us(), health == 97) << "else it can hardly walk";
        EXPECT_EQ(unit.CurrHP > health, health == 50);
    }
}

// The unit already stands in a town that belongs to an enemy, without having marched in. One turn
// must make A ours, while B, seven hexes away, keeps its owner.
TEST(Turn, WhoStandsInTheTownOfAFormerFriendTakesIt) {
    Opponent field({"A......B"});
    field.us().IsPlaying = field.us().IsPlayingFirst = true;
    field.town('A', field.enemy());
    field.town('B', field.enemy());
    field.ours(Kinds::Infantry(), 'A');
    ComputersTurn::now().startAITurn = true;
    EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer != &field.us(); }, 1000));
    EXPECT_EQ(field.hex('A').ownerPlayer, &field.us());
    EXPECT_EQ(field.hex('B').ownerPlayer, &field.enemy());
}

// With 2 movement points the unit gets from A to C, though the goal B is five hexes away. Once it
// has moved it stays, unless the country's policy is Careful_planning. ChooseMove just names the
// hex and leaves the unit in A, so the three calls can follow one another.
TEST(Movement, WalksAsFarAsItGetsAndStaysWhenItHasMoved) {
    Opponent field({"A.CD.B"});
    field.town('B', field.enemy());
    Unit& unit = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.CurrMP = 2; }), 'A');
    bool ignoreOrder = false;
    EXPECT_EQ(ChooseMove(field.situation(), *unit.unitGO, ignoreOrder), &field.at('C'));
    unit.NumberOfTimesTheUnitMoved = 1;
    EXPECT_EQ(ChooseMove(field.situation(), *unit.unitGO, ignoreOrder), nullptr);
    field.policy("Soviet Union", Policies::Type::Careful_planning);
    EXPECT_EQ(ChooseMove(field.situation(), *unit.unitGO, ignoreOrder), &field.at('C'));
}

// With 2 movement points each unit could reach the sea hex behind the port. Infantry stops in P
// all the same, while planes and ships go on to '~'.
TEST(Movement, OnlyTroopsStopAtAPortOnTheirWay) {
    const struct {
        Unit kind;
        char place;
    } cases[] = {{Kinds::Infantry(), 'P'}, {Kinds::Plane(), '~'}, {Kinds::Ship(), '~'}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.kind.Type.text().toStdString());
        Opponent field({"AP~B"});
        field.hex('P').enumType = TileTypes::HARBOUR;
        // A ship has to start on water, whereas the drawing makes A land.
        if (one.kind.Type == UnitTypes::Boat) field.terrain("Sea", field.hex('A').PosX, field.hex('A').PosY);
        field.town('B', field.enemy());
        Unit& unit = field.ours(With(one.kind, [](Unit& kind) { kind.CurrMP = 2; }), 'A');
        FindPotentialTiles(*unit.unitGO);
        // The way is written by hand, so the test covers the choice of the hex on it and not the
        // search. It leaves out the start and ends with the goal.
        unit.unitGO->AIpathToVP = {&field.at('P'), &field.at('~'), &field.at('B')};
        EXPECT_EQ(GetClickedTile(*unit.unitGO, &field.at('B'), false), &field.at(one.place));
    }
}

// The map is a single row, so with a friend in C the only free hex within 1 movement point lies
// behind the unit. Standing still, told by nullptr, is better than going backwards.
TEST(Movement, NobodyStepsBackBecauseTheWayIsCrowded) {
    Opponent field({"..AC...B"});
    field.town('B', field.enemy());
    field.ours(Kinds::Infantry(), 'C');
    Unit& unit = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.CurrMP = 1; }), 'A');
    bool ignoreOrder = false;
    EXPECT_EQ(ChooseMove(field.situation(), *unit.unitGO, ignoreOrder), nullptr);
}

// The map has the shape of the one before, but the unit is at sea in A and the friend in C blocks
// the shore. Here any move will do, even one away from the goal, since it frees the hex for others
// that want to land.
TEST(Movement, ButWhoIsAboardMakesRoomForTheNext) {
    Opponent field({"~~AC...B"});
    field.terrain("Sea", 2, 0);
    field.town('B', field.enemy());
    field.situation().canPerformLandings = true;
    field.ours(Kinds::Infantry(), 'C');
    Unit& unit = field.ours(InfantryAboard(), 'A');
    bool ignoreOrder = false;
    EXPECT_NE(ChooseMove(field.situation(), *unit.unitGO, ignoreOrder), nullptr);
}

// The boat lies between enemy land in C and the shore in P. With landings allowed it goes to C,
// otherwise back to P.
TEST(Movement, WhoIsAboardLandsWhenHeMayAndElseComesHome) {
    for (const bool mayLand : {true, false}) {
        Opponent field({"BCAP"});
        field.terrain("Sea", 2, 0);
        field.town('B', field.enemy());
        field.hex('C').terrainOwner = &field.enemy();
        field.situation().canPerformLandings = mayLand;
        Unit& unit = field.ours(InfantryAboard(), 'A');
        // The shores have to be listed before ChooseMove, which needs them to find a way home.
        ListOwnShores(field.situation());
        bool ignoreOrder = false;
        EXPECT_EQ(ChooseMove(field.situation(), *unit.unitGO, ignoreOrder), &field.at(mayLand ? 'C' : 'P'));
    }
}

// B is exactly 3 hexes away and so within the ship's range. It could shell the town from A, but as
// nobody bars the lane it sails in.
TEST(Movement, GunShipsTakeAFreeSeaLaneInsteadOfShelling) {
    Opponent field({"A~~B~~"});
    for (const auto& tile : field.map().TilesTable) field.terrain("Sea", tile->PosX, tile->PosY);
    field.town('B', field.enemy());
    Unit& ship = field.ours(With(Kinds::Ship(), [](Unit& unit) { unit.Range = 3; }), 'A');
    bool ignoreOrder = false;
    EXPECT_EQ(ChooseMove(field.situation(), *ship.unitGO, ignoreOrder), &field.at('B'));
}

// The warship in C has a range of 2. If it is hidden, the carrier sails four hexes to F; if it is
// seen, the carrier stops one hex earlier in E, five hexes from the warship.
TEST(Movement, CarriersKeepAwayFromWarshipsInSight) {
    for (const bool isSeen : {true, false}) {
        Opponent field({"A..EF...C..........B"});
        for (const auto& tile : field.map().TilesTable) field.terrain("Sea", tile->PosX, tile->PosY);
        field.town('B', field.enemy());
        Unit& carrier = field.ours(Kinds::Ship(), 'A');
        carrier.IsCarrier = true;
        field.theirs(Kinds::Ship(), 'C').Range = 2;
        if (!isSeen) field.hide('C');
        bool ignoreOrder = false;
        EXPECT_EQ(ChooseMove(field.situation(), *carrier.unitGO, ignoreOrder), &field.at(isSeen ? 'E' : 'F'));
    }
}

// In the first two cases only sight differs: troops that know of the warship stay where they are,
// others sail on to F. In the third they begin two hexes from it, within its range, and go back
// three hexes to E, which leaves five between them.
TEST(Movement, TroopsAtSeaKeepClearOfWarshipsInSight) {
    const struct {
        const char* sea;
        bool isSeen;
        char expected;
    } cases[] = {{"A...F...C..........B", true, 0},  // the troops wait before the warship's guns
                 {"A...F...C..........B", false, 'F'},
                 {"...E..A.C..........B", true, 'E'}};
    for (const auto& one : cases) {
        Opponent field({one.sea});
        for (const auto& tile : field.map().TilesTable) {
            // Everything but the goal becomes sea, so the troops have a shore to head for.
            if (field.letterAt(*tile) != 'B') field.terrain("Sea", tile->PosX, tile->PosY);
        }
        field.town('B', field.enemy());
        field.situation().canPerformLandings = true;
        Unit& troops = field.ours(InfantryAboard(), 'A');
        Unit& ship = field.theirs(Kinds::Ship(), 'C');
        ship.Range = 2;
        ship.IsSubmarine = true;
        if (!one.isSeen) field.hide('C');
        bool ignoreOrder = false;
        const TileGO* const hex = ChooseMove(field.situation(), *troops.unitGO, ignoreOrder);
        // No move comes back as nullptr, which is written as 0 here to fit into the table of
        // letters.
        EXPECT_EQ(hex ? field.letterAt(*hex->tile) : 0, one.expected) << one.sea;
    }
}

// The planned way leads over c and d although B is next to the unit. When the town is in sight the
// unit enters it at once; when it is hidden, the unit keeps to its way and goes to c.
TEST(Movement, EntersTheTownOnItsWayWhenAnotherWayIsShorter) {
    Opponent field({"cd...", "AB..."});
    field.town('B', field.enemy());
    Unit& unit = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.CurrMP = 1; }), 'A');
    FindPotentialTiles(*unit.unitGO);
    unit.unitGO->AIpathToVP = {&field.at('c'), &field.at('d'), &field.at('B')};
    EXPECT_EQ(GetClickedTile(*unit.unitGO, &field.at('B'), false), &field.at('B'));
    field.hide('B');
    EXPECT_EQ(GetClickedTile(*unit.unitGO, &field.at('B'), false), &field.at('c'));
}

// Engineers break off their march to B on the broken bridge, as they have to stand on its hex to
// mend it.
TEST(Movement, EngineersStopWhereABridgeIsToBeMended) {
    Opponent field({"ACD..B"});
    field.town('B', field.enemy());
    field.hex('C').Bridge = field.hex('C').IsBridgeDestroyed = true;
    Unit& unit = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.IsEngineers = true; }), 'A');
    bool ignoreOrder = false;
    EXPECT_EQ(ChooseMove(field.situation(), *unit.unitGO, ignoreOrder), &field.at('C'));
}

// B is nearer than C but lies behind a river. The failed search marks B as unreachable, and the
// same call then turns to C, so the unit steps to D. C must not be marked along with B.
TEST(Movement, TriesAnotherGoalWhenThereIsNoWayToTheFirst) {
    Opponent field({"B=AD..C"});
    field.town('B', field.enemy());
    field.town('C', field.enemy());
    Unit& unit = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.CurrMP = 1; }), 'A');
    bool ignoreOrder = false;
    EXPECT_EQ(ChooseMove(field.situation(), *unit.unitGO, ignoreOrder), &field.at('D'));
    EXPECT_TRUE(field.hex('B').unreachable);
    EXPECT_FALSE(field.hex('C').unreachable);
}

// A begun turn counts as a whole one: 9 points at 4 a turn take 3 turns, 8 take exactly 2. A unit
// without movement points gets 0 instead of a division by zero.
TEST(Movement, TurnsOfAMarch) {
    EXPECT_EQ(GetTurnsForMPCost(9, 4), 3);
    EXPECT_EQ(GetTurnsForMPCost(8, 4), 2);
    EXPECT_EQ(GetTurnsForMPCost(8, 0), 0);
}

// The weak unit faces the enemy in E. It gives way only when a stronger friend can take its place,
// and then the two are bound to each other: the friend by a flag, the weak unit by the friend's
// ID. The decision itself moves nobody.
TEST(HandOver, MakesRoomForAStrongerFriendAndGivesEverythingBack) {
    Opponent field({"EAB", "..."});
    field.theirs(Kinds::Infantry(), 'E');
    Unit& weak = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.SoftDamage = 3; }), 'A');
    EXPECT_FALSE(ShouldLeaveTileForSomeoneElse(*weak.unitGO, RunTimes::SECOND));
    Unit& strong = field.ours(Kinds::Infantry(), 'B');
    field.hex('B').neighbours.clear();  // the strong unit stands behind the front
    // Only B's own list is cut down to A. The neighbours of A stay as they were, so A still
    // touches the enemy.
    field.hex('B').neighbours.push_back(&field.hex('A'));
    EXPECT_TRUE(ShouldLeaveTileForSomeoneElse(*weak.unitGO, RunTimes::SECOND));
    EXPECT_TRUE(strong.willReplaceUnitMovingOut2);
    EXPECT_EQ(weak.swapeeUnitID, strong.ID);
    // The hex refers to its unit twice, through groundUnitGO and through GroundUnit. Both must
    // point to the weak unit again, or the map would contradict itself after the decision.
    EXPECT_EQ(field.at('A').groundUnitGO, weak.unitGO);
    EXPECT_EQ(field.hex('A').GroundUnit.get(), &weak);
    EXPECT_EQ(strong.unitGO->tileGO, &field.at('B'));
    EXPECT_FALSE(ShouldLeaveTileForSomeoneElse(*weak.unitGO, RunTimes::SECOND)) << "he is spoken for";
}

// The units join in the order staff, hurt, gun, scout, and the expected order is exactly the
// reverse. A list left unsorted would therefore fail.
TEST(PlayOrder, ScoutsLeadAndStaffsFollow) {
    Opponent field({"ABCDE"});
    const Unit& staff = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.IsCommander = true; }), 'A');
    const Unit& hurt = field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.CurrHP = 50; }), 'B');
    const Unit& gun = field.ours(Kinds::Gun(), 'C');
    const Unit& scout = field.ours(With(Kinds::Tank(), [](Unit& unit) { unit.IsRecon = true; }), 'D');
    field.town('E', field.enemy());
    SortUnitsForPlay(field.situation());
    std::vector<const Unit*> order;
    // Sorting moves the pointers in ListOfUnits and not the units, so the references taken above
    // remain valid and can be compared by address.
    for (const auto& unit : field.us().ListOfUnits) order.push_back(unit.get());
    EXPECT_EQ(order, (std::vector<const Unit*>{&scout, &gun, &hurt, &staff}));
}

// Several cases come as neighbouring days that pin down the turning point: Germany may land up to
// and including 1 November 1940, Great Britain from 1 July 1943. The scenario "Anywhere" is played
// without historical focus, which lifts the limit for Germany but not the one for ".France" before
// 1821.
TEST(LandingRules, FollowTheCalendarOfTheWar) {
    const FreshSettings freshSettings;
    const struct {
        const char* scenario;
        const char* country;
        Date date;
        bool mayLand;
    } cases[] = {{"Europe 1939", "Nazi Germany", {1940, 11, 1}, true},
                 {"Europe 1939", "Nazi Germany", {1940, 11, 2}, false},
                 {"Europe 1939", "Great Britain", {1943, 6, 30}, false},
                 {"Europe 1939", "Great Britain", {1943, 7, 1}, true},
                 {"World 1939", "Italy", {1940, 11, 1}, false},
                 {"World 1939", "Italy", {1942, 1, 1}, true},
                 {"Europe 1939", "Soviet Union", {1945, 1, 1}, false},
                 {"Anywhere", ".France", {1820, 12, 31}, false},
                 {"Anywhere", ".France", {1821, 1, 1}, true},
                 {"Anywhere", "Nazi Germany", {1939, 9, 1}, true}};
    for (const auto& one : cases) {
        // A single hex is enough, as the cases differ only in country, scenario name, date and the
        // historical focus.
        World world(1, 1);
        world.nation(one.country);
        world.map().ScenarioName = one.scenario;
        world.map().Date = one.date;
        // The std::string makes this a comparison of texts; two plain char pointers would be
        // compared by address.
        Rules::now().historicalFocus = one.scenario != std::string("Anywhere");
        EXPECT_EQ(LandingHistory::MayLand(world.player(one.country), false), one.mayLand)
            << one.scenario << one.country << one.date.toIsoText().toStdString();
    }
}
