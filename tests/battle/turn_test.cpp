/*
 * Passes turns from nation to nation and checks what changes on the way: time, money, supplies,
 * research, messages, and who sits at the screen. A turn ends in one of two ways. endTurn() hands
 * it over at once, while NextTurnConfirmation() first lets units arrive and follow their waypoints
 * over several frames, so the tests run the host until the current player has changed. Where two
 * nations play, two turns make a round, and the round counter rises when Finland is due again.
 * Turn, Seats, Session, Rules and PlayerSettings are shared state that the tests write directly.
 */
#include "core/players/turn.h"

#include "base/files.h"
#include "battle/combat/attack.h"
#include "battle/events/unread_messages.h"
#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "battle/nation/technology.h"
#include "battle/pointer/click.h"
#include "battle/saving.h"
#include "battle/selection.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/nations.h"
#include "battle/turn/new_turn.h"
#include "battle/turn/partisans.h"
#include "battle/turn/seating.h"
#include "battle/turn/turn_manager.h"
#include "battle/turn/unit_upkeep.h"
#include "battle/turn/weather_change.h"
#include "battle/unit_orders.h"
#include "board/counters.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/seats.h"
#include "core/players/whose_turn.h"
#include "core/units/unit_catalogue.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "ports/dialogs.h"
#include "ports/map_camera.h"
#include "ports/shell.h"
#include "ports/turns.h"
#include "support/drawn_field.h"
#include "support/errors.h"

#include <QThread>

#include <gtest/gtest.h>

namespace {

// Two nations at war that take turns; Finland opens the rounds.
class TurnTest : public testing::Test {
  protected:
    // Finland is both the nation that plays and the one that opens the rounds; the two flags are
    // separate, and tests change them one by one. Weather is off so that it can't disturb fuel,
    // movement or morale.
    TurnTest() {
        field.war("Finland", "Soviet Union");
        finland().IsPlaying = finland().IsPlayingFirst = true;
        TakeTurn(finland());
        field.map().turnCount = 1;
        field.map().NumberOfDaysThatGoesByPerTurn = 2;
        field.map().DisableWeather = true;
    }
    Player& finland() { return field.player("Finland"); }
    Player& soviets() { return field.player("Soviet Union"); }
    void endTurn() { TurnManager::instance->NextTurn(); }
    // Adds an event that fires once, without fail, when the turn count is 2, which takes two turn
    // ends from the start. The caller fills in the returned action afterwards; the reference stays
    // valid because the map shares ownership of the event.
    EventAction& inRoundTwo(ActionTypes type) {
        auto event = std::make_shared<Event>();
        event->CheckType = CheckTypes::TURN_COUNT;
        event->CheckTurnCount = 2;
        event->Chance = 100;
        event->ExecutionsLeft = 1;
        event->EventActions = {std::make_shared<EventAction>()};
        event->EventActions[0]->Type = type;
        field.map().Events.push_back(event);
        return *event->EventActions[0];
    }

    // Declared before the field, so it is there before the field is built and outlives it.
    ErrorWatch errors;
    // Five columns by four rows, so x runs from 0 to 4 and y from 0 to 3. Letters name hexes:
    // at('A') gives the hex's object on the board, hex('A') its Tile, and at(x, y) the Tile as
    // well.
    DrawnField field{{".....", ".A~B.", ".....", "....."}};
};

}  // namespace

// The first turn end leaves the round at 1; the second closes it, which moves the date on by two
// days and pays Finland. The count of turns since the town's capture stands at 254 and must not
// rise further.
TEST_F(TurnTest, TheTurnGoesRoundAndTheRoundBringsTimeAndMoney) {
    field.nation("Finland").town("Turku", 0, 0);
    Tile& town = field.at(0, 0);
    town.MoneyProductionPerTurn = 50;
    town.NumberOfTurnsSinceVPGotCaptured = 254;
    soviets().IsComputer = true;

    endTurn();
    EXPECT_EQ(Turn::now().currPlayer, &soviets());
    EXPECT_TRUE(ComputersTurn::now().startAITurn);
    EXPECT_EQ(Seats::now().here(), &finland()) << "the screen stays with the person";
    EXPECT_EQ(field.map().turnCount, 1);

    // Emptied between the turns, so that the money found below can only come from the new round.
    finland().MoneyAmount = 0;
    endTurn();
    EXPECT_EQ(Turn::now().currPlayer, &finland());
    EXPECT_FALSE(ComputersTurn::now().startAITurn);
    EXPECT_EQ(field.map().turnCount, 2);
    EXPECT_EQ(field.map().Date, Date(1941, 6, 24));
    EXPECT_GT(finland().MoneyAmount, 0);
    EXPECT_EQ(town.NumberOfTurnsSinceVPGotCaptured, 254);
}

// The second call is the telling one: Finland's town yields 50 and a new round is due, yet the
// listener still finds round 1 and no money. So the port has to be called before the round is
// counted and paid.
TEST_F(TurnTest, WhoeverWatchesHearsOfATurnBeforeAnythingOfItHappens) {
    field.nation("Finland").town("Turku", 0, 0);
    field.at(0, 0).MoneyProductionPerTurn = 50;
    QStringList heard;
    PortInstallations ports;
    ports.Install(Turns::HasPassed, [&](const Player& from, const Player& to) {
        heard << QString("%1 to %2, round %3, money %4")
                     .arg(from.Name.text(), to.Name.text())
                     .arg(field.map().turnCount)
                     .arg(to.MoneyAmount);
    });
    endTurn();
    endTurn();
    EXPECT_EQ(heard, QStringList({"Finland to Soviet Union, round 1, money 0",
                                  "Soviet Union to Finland, round 1, money 0"}));
}

TEST_F(TurnTest, ALossIsToldInOneSummaryOnly) {
    soviets().IsComputer = true;
    // What a reader is told is the sum of a kept and a running count. One loss in the enemy's turn
    // makes 1, another in his own turn makes 2; a round later the first is gone and the second
    // remains, so no loss is told in two summaries.
    const auto told = [&] { return finland().TurnUnitsLostBackup + finland().TurnUnitsLost; };
    endTurn();
    ++finland().TurnUnitsLost;  // while the enemy plays
    endTurn();
    EXPECT_EQ(told(), 1);
    ++finland().TurnUnitsLost;
    ++soviets().TurnUnitsLost;
    EXPECT_EQ(told(), 2);
    endTurn();
    endTurn();
    EXPECT_EQ(told(), 1);
    EXPECT_EQ(soviets().TurnUnitsLostBackup + soviets().TurnUnitsLost, 1);
}

TEST_F(TurnTest, EachOfTwoPeopleIsToldOfLossesAndReinforcementsOnce) {
    // The same sum for losses and purchases, now with a person on both sides. Finland's pair stays
    // (1, 2) while the enemy plays and becomes (0, 0) only when its own next turn opens.
    const auto told = [&] {
        const Player& reader = finland();
        return std::pair(reader.TurnUnitsLostBackup + reader.TurnUnitsLost,
                         reader.TurnUnitsBoughtBackup + reader.TurnUnitsBought);
    };
    endTurn();
    ++finland().TurnUnitsLost;  // in the enemy's turn
    finland().TurnUnitsBought += 2;
    endTurn();
    EXPECT_EQ(told(), std::pair(1, 2));
    endTurn();
    EXPECT_EQ(told(), std::pair(1, 2)) << "the enemy reads in his next turn what happened in his last";
    endTurn();
    EXPECT_EQ(told(), std::pair(0, 0));
}

TEST_F(TurnTest, WhoIsChosenToOpenTheRoundsHasTheFirstTurnAlone) {
    finland().IsPlayingFirst = false;  // the scenario's author had it play first
    soviets().IsPlayingFirst = true;
    // Finland still carries IsPlaying from the constructor, but in a new game IsPlayingFirst
    // decides.
    Seating::Open(Opening::New);
    EXPECT_EQ(Turn::now().currPlayer, &soviets());
    endTurn();
    EXPECT_EQ(Turn::now().currPlayer, &finland());
}

// The nations stand in the order Finland, Soviet Union, Sweden. If the last to play was Finland,
// the Soviet Union follows; if it was Sweden, the search wraps round to Finland. A nation marked
// as playing goes before that, except in a new game, where Sweden's mark is ignored.
TEST_F(TurnTest, ASaveThatForgotWhoseTurnItIsGoesOnBehindTheLast) {
    field.nation("Sweden");
    struct Case {
        const char *playing, *last, *owner;
        Opening opening = Opening::Resumed;
    };
    for (const Case& one : {Case{"Sweden", "Finland", "Sweden"},
                            {"", "Finland", "Soviet Union"},
                            {"", "Sweden", "Finland"},
                            {"", "", "Finland"},
                            {"Sweden", "Sweden", "Finland", Opening::New}}) {
        for (const auto& player : field.game.listOfPlayers) player->IsPlaying = player->Name == one.playing;
        field.map().BackUpPlayerPlaying = one.last;
        EXPECT_EQ(FindTurnOwner(field.game, one.opening)->Name, one.owner) << one.playing << one.last;
    }
}

// The gun answers an attack with a delay, so right after it the ammunition is still 10. Writing
// the game and ending the turn both have to bring the shot forward, to 9 and then 8, and the
// delayed shot must not come again later.
TEST_F(TurnTest, SupportFireIsOverBeforeTheTurnEndsOrTheGameIsWritten) {
    Unit& attacker = field.put("Finland", Kinds::Infantry(), 1, 0);
    const Unit& target = field.put("Soviet Union", Kinds::Infantry(), 2, 0);
    const Unit& gun = field.put("Soviet Union", Kinds::Gun(), 3, 0);
    const auto attack = [&] { AttackUnit(*attacker.unitGO, target.unitGO); };
    attack();
    ASSERT_EQ(gun.CurrAmmo, 10) << "one waits to see it";
    PutOnRecord();
    EXPECT_EQ(gun.CurrAmmo, 9);
    attacker.HasAttacked = false;
    attack();
    endTurn();
    EXPECT_EQ(gun.CurrAmmo, 8);
    Host::RunFor(2);
    EXPECT_EQ(gun.CurrAmmo, 8) << "it comes once";
}

TEST_F(TurnTest, AMoveIsTakenBackOnlyUntilOthersFollow) {
    PlayerSettings::Instance().IsQuickMovement = true;
    Unit& scout = field.put("Finland", Kinds::Infantry(), 'A');
    Unit& other = field.put("Finland", Kinds::Infantry(), 0, 0);
    // AskUndo() gives a reason against taking the move back, so none given means that it is
    // allowed. Quick movement lets the unit arrive within the call. An ASSERT that fails in here
    // leaves the lambda, not the test.
    const auto move = [&] {
        SelectUnit(*scout.unitGO, false);
        ASSERT_TRUE(MoveUnitToTile(*scout.unitGO, *field.at(0, 1).tileGO));
        ASSERT_FALSE(AskUndo(*scout.unitGO).isGiven());
    };
    move();
    UndoMove(*scout.unitGO);
    EXPECT_EQ(scout.unitGO->tileGO, &field.at('A'));
    move();
    SelectUnit(*other.unitGO, true);
    EXPECT_TRUE(AskUndo(*scout.unitGO).isGiven());

    scout.NextTurn();
    SelectUnit(*scout.unitGO, false);
    scout.unitGO->canUndo = other.unitGO->canUndo = true;  // as after a walk by waypoints
    // The selection holds this unit by a weak pointer. Without an owner here it would be gone by
    // itself, and the last check would prove nothing.
    const auto picked = std::make_shared<Unit>(Kinds::Infantry());
    Selection::now().unitToDeploy = picked;
    // With time standing still, the selection has to be cleared by the turn's end itself.
    Clock::SetTimeScale(0);
    endTurn();
    Clock::SetTimeScale(1);
    EXPECT_FALSE(scout.unitGO->canUndo || other.unitGO->canUndo);
    EXPECT_FALSE(Selection::now().selectedUnitGO || Selection::now().unitToDeploy.lock());
}

// The unit has stood in the town without marching in, so no move has taken it. The confirmation
// has to do that before the turn passes; Leningrad, where nobody stands, keeps its owner.
TEST_F(TurnTest, WhoStandsInTheTownOfAFormerFriendTakesItBeforeTheTurnEnds) {
    Tile& town = field.hex('A');
    field.nation("Soviet Union").town("Viipuri", town.PosX, town.PosY).town("Leningrad", 4, 0);
    field.put("Finland", Kinds::Infantry(), 'A');
    TurnManager::instance->NextTurnConfirmation();
    EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 10));
    EXPECT_EQ(town.ownerPlayer, &finland());
    EXPECT_EQ(field.at(4, 0).ownerPlayer, &soviets());
}

// The unit that moves belongs to the nation whose turn it isn't. The turn must wait for it all the
// same, and pass soon after it has arrived.
TEST_F(TurnTest, ATurnEndsWhenWhoeverFallsBackHasArrived) {
    Unit& beaten = field.put("Soviet Union", Kinds::Infantry(), 'A');
    beaten.unitGO->isMoving = true;
    TurnManager::instance->NextTurnConfirmation();
    Host::RunFor(1);
    EXPECT_EQ(Turn::now().currPlayer, &finland());
    beaten.unitGO->isMoving = false;
    Host::RunFor(0.1);
    EXPECT_EQ(Turn::now().currPlayer, &soviets());
}

TEST_F(TurnTest, WhoeverClicksWhileHisTurnEndsGivesNoOrder) {
    PortInstallations screen;
    // The slow answer stretches the search for ways over more than one frame. That opens the gap
    // this test needs: the turn is being ended, but Finland is still the current player, and a
    // click could reach its idle unit.
    screen.Install(MapCamera::IsWatched, [] {
        QThread::msleep(31);  // a big army looks for its ways
        return true;
    });
    field.put("Finland", Kinds::Infantry(), 0, 0).Waypoints =
        std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{4, 0}});
    const Unit& idle = field.put("Finland", Kinds::Infantry(), 0, 2);
    TurnManager::instance->NextTurnConfirmation();
    ASSERT_EQ(Turn::now().currPlayer, &finland());
    SelectUnit(*idle.unitGO, false);
    Obey({*field.at(1, 2).tileGO, nullptr});
    EXPECT_EQ(idle.NumberOfTimesTheUnitMoved, 0);
}

// The walker is on its way by hand to (2, 0) and has a waypoint at (4, 0). Ending the turn waits
// for its arrival but must not send it on, or it would march twice in one turn.
TEST_F(TurnTest, WhoeverStillWalksAtTheEndOfTheTurnSetsOutOnlyOnce) {
    Unit& walker = field.put("Finland", Kinds::Infantry(), 0, 0);
    walker.Waypoints =
        std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{4, 0}});
    SelectUnit(*walker.unitGO, false);
    ASSERT_TRUE(MoveUnitToTile(*walker.unitGO, *field.at(2, 0).tileGO));
    ASSERT_TRUE(walker.unitGO->isMoving);
    TurnManager::instance->NextTurnConfirmation();
    ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
    EXPECT_EQ(walker.unitGO->tileGO->tile, &field.at(2, 0));
}

// Both states have to outlast the end of the turn, and the waypoint must not draw the unit away.
// The last call of the loop gives the turn back to Finland for the second state.
TEST_F(TurnTest, WhoeverSleepsOrSkipsTheTurnLeavesForNoWaypoint) {
    Unit& garrison = field.put("Finland", Kinds::Infantry(), 'A');
    garrison.Waypoints =
        std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{4, 0}});
    for (const auto state : {AsleepStates::SKIP, AsleepStates::SLEEP}) {
        garrison.AsleepState = state;
        TurnManager::instance->NextTurnConfirmation();
        ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
        EXPECT_EQ(garrison.unitGO->tileGO, &field.at('A'));
        EXPECT_EQ(garrison.AsleepState, state);
        endTurn();
    }
}

// The gun holds the waypoint (2, 0). The walker has a further goal, so it stops beside the gun,
// keeps both waypoints and reaches (4, 0) in the next round. For the last unit (2, 0) is the final
// goal: it already stands beside it, so it stays and its list is emptied.
TEST_F(TurnTest, AWaypointWhereAFriendStaysIsReachedAtHisSide) {
    const auto march = [](Unit& unit, std::vector<std::vector<int32_t>> way) {
        unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(std::move(way));
    };
    Unit& garrison = field.put("Finland", Kinds::Gun(), 2, 0);
    Unit& walker = field.put("Finland", Kinds::Infantry(), 0, 0);
    Unit& last = field.put("Finland", Kinds::Infantry(), 2, 1);
    const auto round = [&] {
        TurnManager::instance->NextTurnConfirmation();
        ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
        endTurn();
    };
    march(walker, {{2, 0}, {4, 0}});
    round();
    EXPECT_EQ(Utils::GetHeuristicDistance(*walker.unitGO->tileGO->tile, field.at(2, 0)), 1);
    EXPECT_EQ(walker.Waypoints->size(), 2u) << "the gun may leave in the meantime";
    march(last, {{2, 0}});
    round();
    EXPECT_EQ(walker.unitGO->tileGO->tile, &field.at(4, 0));
    EXPECT_TRUE(last.Waypoints->empty());
    EXPECT_EQ(last.unitGO->tileGO->tile, &field.at(2, 1));
    EXPECT_TRUE(garrison.unitGO->tileGO->tile == &field.at(2, 0));
}

// The sea leaves two land hexes in column 2, and six units are sent through (2, 0) to (4, 2). If
// each had to stand on (2, 0) itself they would queue there; a waypoint on the way has to count as
// passed for the army to be across in two rounds.
TEST_F(TurnTest, NobodyQueuesForAPlaceThatAllOnlyPass) {
    for (const int y : {2, 3}) field.terrain("Sea", 2, y);
    std::vector<Unit*> army;
    for (const auto& [x, y] : {std::pair(0, 0), {1, 0}, {0, 1}, {1, 1}, {0, 2}, {1, 2}}) {
        army.push_back(&field.put("Finland", Kinds::Infantry(), x, y));
        army.back()->Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
            std::vector<std::vector<int32_t>>{{2, 0}, {4, 2}});
    }
    const auto hasPassed = [](const Unit* unit) { return unit->unitGO->tileGO->tile->PosX > 2; };
    for (int round = 0; round < 2; ++round) {
        TurnManager::instance->NextTurnConfirmation();
        ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
        endTurn();
    }
    EXPECT_TRUE(std::ranges::all_of(army, hasPassed));
}

// Column 3 is sea from edge to edge, so the way to (4, 0) leads by boat from the harbour. This
// unit has boarded before the turn ends, so its one piece of news is the arrival and not a request
// to embark.
TEST_F(TurnTest, WhoeverHasGoneAboardIsNotToldTo) {
    for (int y = 0; y < 4; ++y) field.terrain("Sea", 3, y);
    field.terrain("Harbour", 2, 0);
    Unit& unit = field.put("Finland", Kinds::Infantry(), 1, 0);
    unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
        std::vector<std::vector<int32_t>>{{2, 0}, {4, 0}});
    // Nobody has selected the unit, so its reach is worked out by hand before it is ordered to
    // move.
    FindPotentialTiles(*unit.unitGO);
    ASSERT_TRUE(MoveUnitToTile(*unit.unitGO, *field.at(2, 0).tileGO));
    ASSERT_TRUE(Host::RunUntil([&] { return !unit.unitGO->isMoving; }));
    EXPECT_EQ(unit.Waypoints->size(), 2u);
    unit.EmbarkDisembarkBoat();
    TurnManager::instance->NextTurnConfirmation();
    ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
    endTurn();
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_REACHED_DESTINATION);
}

// The march ends in the harbour, where the person has to give the order to board. The news has to
// come at once, and the unit must no longer count as travelling, or it would not be offered to
// him.
TEST_F(TurnTest, WhoeverComesToAPortToSailReadsSoInTimeToBoard) {
    for (int y = 0; y < 4; ++y) field.terrain("Sea", 3, y);
    field.terrain("Harbour", 2, 0);
    Unit& unit = field.put("Finland", Kinds::Infantry(), 0, 0);
    unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
        std::vector<std::vector<int32_t>>{{2, 0}, {4, 0}});
    const auto round = [&] {
        TurnManager::instance->NextTurnConfirmation();
        ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
        endTurn();
    };
    round();
    EXPECT_EQ(unit.unitGO->tileGO->tile, &field.at(2, 0));
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_CANNOT_FIND_PATH);
    EXPECT_FALSE(unit.IsOnJourney()) << "it is offered as the next unit";
    unit.EmbarkDisembarkBoat();
    round();
    EXPECT_EQ(unit.unitGO->tileGO->tile, &field.at(4, 0));
}

// The gun blocks the harbour in both rounds. The notifications are cleared before each, so the
// sizes 1 and 0 show that the wait is told once and not again, while both waypoints are kept.
TEST_F(TurnTest, WhoeverWaitsForAPortThatAFriendKeepsReadsSoOnce) {
    for (int y = 0; y < 4; ++y) field.terrain("Sea", 3, y);
    field.terrain("Harbour", 2, 0);
    field.put("Finland", Kinds::Gun(), 2, 0);
    Unit& unit = field.put("Finland", Kinds::Infantry(), 1, 0);
    unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
        std::vector<std::vector<int32_t>>{{2, 0}, {4, 0}});
    unit.IsHeldUp = true;  // on its way there, while the port was still free
    for (const size_t news : {1, 0}) {
        field.map().Notifications.clear();
        TurnManager::instance->NextTurnConfirmation();
        ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
        endTurn();
        EXPECT_EQ(field.map().Notifications.size(), news);
        EXPECT_EQ(unit.Waypoints->size(), 2u);
    }
}

// Both units have the same waypoint, but only the sailor needs to stop there. The marcher goes on
// to (0, 1) in the same turn and must leave the harbour free, though it was placed first.
TEST_F(TurnTest, WhoeverOnlyPassesAPortLeavesItToThoseWhoSail) {
    for (int y = 0; y < 4; ++y) field.terrain("Sea", 3, y);
    field.terrain("Harbour", 2, 0);
    Unit& marcher = field.put("Finland", Kinds::Infantry(), 1, 0);
    Unit& sailor = field.put("Finland", Kinds::Infantry(), 2, 1);
    const auto sendByPort = [](Unit& unit, int x, int y) {
        unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
            std::vector<std::vector<int32_t>>{{2, 0}, {x, y}});
    };
    sendByPort(marcher, 0, 1);
    sendByPort(sailor, 4, 0);
    TurnManager::instance->NextTurnConfirmation();
    ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
    EXPECT_EQ(sailor.unitGO->tileGO->tile, &field.at(2, 0));
    EXPECT_EQ(marcher.unitGO->tileGO->tile, &field.at(0, 1));
}

// A friend holds the goal and others fill the hexes ahead, so the walker can get no nearer. Being
// stuck after a move by hand must not pass for having arrived, or the waypoint would be lost.
TEST_F(TurnTest, WhoeverHasMovedByHandKeepsHisWaypointForTomorrow) {
    field.put("Finland", Kinds::Gun(), 4, 0);
    Unit& walker = field.put("Finland", Kinds::Infantry(), 0, 0);
    for (const Tile* ahead : field.at(0, 0).neighbours) {
        if (ahead->PosX == 1) field.put("Finland", Kinds::Gun(), ahead->PosX, ahead->PosY);
    }
    walker.HasMoved = true;
    walker.CurrMP = 1;
    walker.Waypoints =
        std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{4, 0}});
    TurnManager::instance->NextTurnConfirmation();
    ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
    EXPECT_TRUE(walker.HasWaypoints());
}

// The unit at the back is placed first and finds the hexes ahead taken by friends who are about to
// leave them. It has to get another chance once they have moved, instead of being left behind.
TEST_F(TurnTest, AColumnGoesOnAsAWholeWhoeverIsAskedFirst) {
    Unit& last = field.put("Finland", Kinds::Infantry(), 0, 0);
    std::vector<Unit*> column{&last};
    for (const Tile* ahead : field.at(0, 0).neighbours) {
        if (ahead->PosX == 1) column.push_back(&field.put("Finland", Kinds::Infantry(), 1, ahead->PosY));
    }
    for (Unit* unit : column) {
        unit->MaxMP = unit->CurrMP = 1;
        unit->Waypoints =
            std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{4, 0}});
    }
    TurnManager::instance->NextTurnConfirmation();
    ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
    EXPECT_NE(last.unitGO->tileGO->tile, &field.at(0, 0));
}

// The gun keeps the goal, and a hex in the corner has at most three neighbours for seven units.
// Those behind must count as arrived too, or they would keep their waypoint for good.
TEST_F(TurnTest, AnArmyThatIsSentToOneTownComesToRestAroundIt) {
    field.put("Finland", Kinds::Gun(), 0, 0);
    std::vector<Unit*> army;
    for (const auto& [column, row] : {std::pair(4, 3), {3, 3}, {2, 3}, {1, 3}, {0, 3}, {4, 2}, {4, 1}}) {
        army.push_back(&field.put("Finland", Kinds::Infantry(), column, row));
        army.back()->Waypoints =
            std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{0, 0}});
    }
    for (int round = 0; round < 6; ++round) {
        TurnManager::instance->NextTurnConfirmation();
        ASSERT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == &soviets(); }, 1000));
        endTurn();
    }
    EXPECT_TRUE(std::ranges::all_of(army, [](const Unit* unit) { return unit->Waypoints->empty(); }));
}

// The first Confirm() sets the Soviet player's password, and two turn ends lead back to him, so
// "vodka" fails and "sauna" fits. By then three panels have been shown. The turn end after the
// game is over adds none, the first PlayOn() makes up for it, and the second adds nothing.
TEST_F(TurnTest, HotSeatCoversTheMapUntilTheNextPersonConfirms) {
    field.game.offlinePBEM = true;
    int panels = 0;
    Shell::ShowEndTurnPanel.install([&] { ++panels; });
    endTurn();
    EXPECT_EQ(panels, 1);
    EXPECT_TRUE(field.game.endOfTurnPanelOpen);
    EXPECT_TRUE(Seating::Confirm("sauna")) << "the first time sets the password";
    EXPECT_FALSE(field.game.endOfTurnPanelOpen);
    endTurn();
    endTurn();
    EXPECT_FALSE(Seating::Confirm("vodka"));
    EXPECT_TRUE(Seating::Confirm("sauna"));
    Session::now().isOver = true;
    endTurn();
    EXPECT_EQ(panels, 3) << "nothing is handed over after the end";
    TurnManager::instance->PlayOn();
    TurnManager::instance->PlayOn();
    EXPECT_EQ(panels, 4) << "but once they play on";
    // Installed by hand with a reference to a local variable, so it has to be removed before the
    // test ends.
    Shell::ShowEndTurnPanel.install({});
}

TEST_F(TurnTest, EachPersonReadsWhatEventsTellWhenHisTurnOpens) {
    field.game.offlinePBEM = true;
    const auto tell = [&](const char* text, const char* reader) {
        EventAction& action = inRoundTwo(ActionTypes::SHOW_MESSAGE);
        action.MessageText = text;
        action.TargetPlayerName1 = reader;
    };
    tell("Winter has come.", "");
    tell("The ice carries.", "Soviet Union");
    // Ends a turn, uncovers the map and reads until nothing is left. Closing each message is what
    // ends the loop, since an unread one would be found again. The second call opens round two, so
    // Finland reads first and the Soviet Union one turn later.
    const auto openTurn = [&] {
        endTurn();
        EXPECT_FALSE(FindUnreadMessage()) << "the map is covered";
        Seating::Confirm("");
        QStringList read;
        while (const auto message = FindUnreadMessage()) {
            read << message->text;
            CloseMessage(*message);
        }
        return read;
    };
    EXPECT_EQ(openTurn(), QStringList());
    EXPECT_EQ(openTurn(), QStringList("Winter has come."));
    // Online the game travels to the next one's device.
    const QByteArray sent = Utils::ConvertObjectToByteArray(Boxed::borrow(field.game));
    // Just the messages are taken from the copy: who has read what must survive the journey, or
    // Finland would get its message again.
    const auto arrived = Utils::ConvertByteArrayToObject(sent).to<std::shared_ptr<GameData>>();
    field.game.unreadMessages = arrived->unreadMessages;
    EXPECT_EQ(openTurn(), (QStringList{"Winter has come.", "The ice carries."}));
    EXPECT_EQ(openTurn(), QStringList());
    EXPECT_TRUE(field.game.unreadMessages.empty());
}

// The event fires while Finland's turn opens, so its news is marked as shown in that same turn and
// is gone after the next turn end.
TEST_F(TurnTest, WhoOpensTheRoundHearsAtOnceWhatItsEventsDid) {
    EventAction& change = inRoundTwo(ActionTypes::COUNTRY_CHANGE);
    change.TargetPlayerName1 = "Finland";
    change.TargetCountryName = "Karelia";
    endTurn();
    endTurn();
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_TRUE(field.map().Notifications[0]->HasBeenShown) << "a turn late nobody knows what it is about";
    endTurn();
    EXPECT_TRUE(field.map().Notifications.empty());
}

// Finland can't pay for the three policies in the new turn. Total_mobilization is dropped, and the
// news of it must not wait for a later turn.
TEST_F(TurnTest, WhatThePointsOfANewTurnDontPayForIsToldAtOnce) {
    using Type = Policies::Type;
    for (const Type type : {Type::Mutual_Support_Pact, Type::Resistance_suppresion, Type::Total_mobilization})
        field.policy("Finland", type);
    endTurn();
    endTurn();
    EXPECT_FALSE(finland().HasPolicy(Type::Total_mobilization));
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_TRUE(field.map().Notifications[0]->HasBeenShown);
}

// Until the user's id agrees with that of the current player, the turn counts as somebody else's
// and is uploaded. Once they agree, the count stays at 1. The id is shared by later tests, so it
// is reset at the end.
TEST_F(TurnTest, ASavedOnlineTurnOfSomebodyElseIsSentAndNotPlayed) {
    field.game.isPBEM = true;
    int sent = 0;
    PortInstallations ports;
    ports.Install(Shell::UploadTurn, [&] { ++sent; });
    Seating::BeginHere();
    EXPECT_EQ(sent, 1);
    EXPECT_FALSE(field.game.endOfTurnPanelOpen) << "the next one begins at once";
    PlayerSettings::Instance().UserId = QUuid::createUuid();
    Turn::now().currPlayer->UserId = PlayerSettings::Instance().UserId;
    Seating::BeginHere();
    EXPECT_EQ(sent, 1);
    PlayerSettings::Instance().UserId = QUuid();
}

// The reader is noted inside the callback, because the question is who sits there at the moment
// the end is told. The turn has been ended, but it must still be Finland.
TEST_F(TurnTest, WhoeverIsThereIsToldHisOwnEnd) {
    field.game.offlinePBEM = true;
    finland().Faction = "Axis";
    soviets().Faction = "Communists";
    field.nation("Finland").town("Turku", 0, 0);
    Player* reader = nullptr;
    std::vector<GameOutcomes> ends;
    PortInstallations ports;
    ports.Install(Shell::EndTheGame, [&](GameOutcomes outcome) {
        ends.push_back(outcome);
        reader = Seats::now().reader();
        Session::now().isOver = true;
    });
    endTurn();
    EXPECT_EQ(reader, &finland()) << "the next person hasn't sat down yet";
    EXPECT_EQ(ends, std::vector{GameOutcomes::VICTORY});
}

// The nation that plays has been removed after the game was over. PlayOn() and one frame have to
// find the next person and show him the sheet.
TEST_F(TurnTest, WhoeverPlaysOnWithoutHisNationHandsOverToTheNext) {
    field.game.offlinePBEM = true;
    field.nation("Sweden");
    Session::now().isOver = true;
    RemovePlayer(finland());
    TurnManager::instance->PlayOn();
    Host::Frame(0.01);
    EXPECT_EQ(Seats::now().here(), &soviets());
    EXPECT_FALSE(Seats::now().onlyComputersPlay()) << "who is asked no more and sees all";
    EXPECT_TRUE(Seats::now().isSheetOpen());
}

// The removed nation was the one to play. A frame later the turn belongs to the other person and
// has been sent to him once.
TEST_F(TurnTest, TheLastPersonOfAnOnlineGameGetsHisTurnWhenAnEventRemovesTheOther) {
    field.game.isPBEM = true;
    int sent = 0;
    PortInstallations ports;
    ports.Install(Shell::UploadTurn, [&] { ++sent; });
    RemovePlayer(finland());
    Host::Frame(0.01);
    EXPECT_EQ(Turn::now().currPlayer, &soviets());
    EXPECT_EQ(sent, 1);
}

// Sweden is neither friend nor enemy, so the guest can't stay on its land, and the ship can't stay
// on a hex that freezes. Who stands on enemy or own ground remains. The guest also loses its train
// and its waypoints on the way, and both returns are told in one notification.
TEST_F(TurnTest, UnitsWithoutGroundOrWelcomeReturnToTheReserve) {
    Unit& guest = field.put("Finland", Kinds::Infantry(), 0, 0);
    Unit& invader = field.put("Finland", Kinds::Infantry(), 1, 0);
    Unit& ship = field.put("Finland", Kinds::Ship(), 2, 2);
    Unit& home = field.put("Finland", Kinds::Infantry(), 3, 0);
    field.nation("Sweden");
    field.at(0, 0).terrainOwner = &field.player("Sweden");
    field.at(1, 0).terrainOwner = &soviets();
    field.at(2, 2).CanFreezeInWinter = true;
    field.map().IsWinter = true;
    field.at(3, 0).terrainOwner = &finland();
    guest.EmbarkDisembarkTrain();
    guest.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(1, std::vector{1, 1});
    RefreshUnitsOfNewPlayer();
    EXPECT_TRUE(guest.IsReserve && ship.IsReserve);
    EXPECT_FALSE(guest.IsTrain || !guest.Waypoints->empty());
    EXPECT_EQ(guest.MaxMP, 4);
    EXPECT_EQ(guest.TurnToProduce, 2);
    EXPECT_EQ(guest.unitGO, nullptr);
    EXPECT_EQ(field.at(0, 0).GroundUnit, nullptr);
    EXPECT_FALSE(invader.IsReserve || home.IsReserve);
    EXPECT_EQ(finland().ListOfUnits.size(), 4u) << "none vanishes";
    const auto& news = field.map().Notifications;
    ASSERT_EQ(news.size(), 1u);
    EXPECT_EQ(news[0]->Description, guest.WriteName() + ship.WriteName());
    // While unread, a notification takes in further names. Once shown it goes with the turn, so
    // the next return needs a new one.
    news[0]->HasBeenShown = true;
    ReturnToReserve(home, "an event has given its town away");
    EXPECT_EQ(news.size(), 2u) << "what its owner has read already goes with the turn";
}

TEST_F(TurnTest, WhoReturnsToTheReserveLeavesHisTrenchesAwake) {
    Unit& guest = field.put("Finland", Kinds::Infantry(), 0, 0);
    field.nation("Sweden");
    field.at(0, 0).terrainOwner = &field.player("Sweden");
    guest.EntrenchmentLevel = 3;
    guest.AsleepState = AsleepStates::SLEEP;
    RefreshUnitsOfNewPlayer();
    EXPECT_TRUE(guest.IsReserve);
    EXPECT_EQ(guest.EntrenchmentLevel, 0);
    EXPECT_EQ(guest.AsleepState, AsleepStates::NONE) << "where he is sent next, he awaits orders";
}

TEST_F(TurnTest, ResearchGoesByTimeAheadAndSkipsNothing) {
    Rules::now().research = true;
    field.map().NumberOfDaysThatGoesByPerTurn = 7;
    auto& classes = UnitClasses::now().listOfAllUnits;
    classes.clear();
    auto& underResearch = finland().CurrentUnitsResearch.emplace();
    for (const char* name : {"Old", "New", "Far"}) {
        classes.push_back(std::make_shared<Unit>(Kinds::Tank()));
        classes.back()->Name = name;
        classes.back()->Country = "Finland";
        classes.back()->ProductionMonth = 8;
        classes.back()->ProductionYear = *name == 'F' ? 1960 : 1940;
        // Old and New are completed in one pass and taken out of this collection; removing one
        // must not make the pass skip the other.
        underResearch.insert(name, 0.8f);
    }
    EXPECT_FLOAT_EQ(GetResearchRate(finland(), *classes[0]), 0.3f);  // in production for ten months
    classes[1]->IsPrototype = true;
    classes[1]->FilterType = "FilterBoat";
    EXPECT_NEAR(GetResearchRate(finland(), *classes[1]), 0.3f / 2.25f, 1e-5f);
    classes[1]->IsPrototype = false;
    field.policy("Finland", Policies::Type::Better_scientists);
    // The policy raises the rate from 0.3 to 0.39. Old starts at 0.8 and so gets to 1.19, past the
    // 1 that completes it, while Far, decades ahead, stays unfinished.
    EXPECT_FLOAT_EQ(GetResearchRate(finland(), *classes[0]), 0.39f);
    ProcessPlayerResearch(finland());
    EXPECT_EQ(finland().ListOfUnitsResearched, (std::vector<Symbol>{"Old", "New"}));
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 2);
    EXPECT_EQ(underResearch.size(), 1u);
    EXPECT_EQ(field.map().Notifications.size(), 2u);
}

TEST_F(TurnTest, NothingIsKnownYearsAheadOfItsTime) {
    Rules::now().research = true;
    field.map().NumberOfDaysThatGoesByPerTurn = 7;
    field.map().Date = Date(1939, 9, 1);
    field.policy("Finland", Policies::Type::Better_scientists);
    const auto jet = std::make_shared<Unit>(Kinds::Plane());
    jet->Name = "Jet";
    jet->Country = "Finland";
    jet->ProductionYear = 1946;
    jet->ProductionMonth = 1;
    UnitClasses::now().listOfAllUnits = {jet};
    finland().CurrentUnitsResearch.emplace().insert("Jet", 0);
    // Taken before the loop, because it counts from the present date and progress, and both change
    // below.
    const int forecast = GetResearchTurns(finland(), *jet);
    int turns = 0;
    // The date has to be moved by hand, since this call handles research alone. The year 1945 lies
    // some 280 to 330 weeks ahead, so the limit of 1000 only stops a research that would never
    // end.
    for (; finland().ListOfUnitsResearched.empty() && turns < 1000; ++turns) {
        ProcessPlayerResearch(finland());
        field.map().Date = field.map().Date.addDays(7);
    }
    EXPECT_EQ(field.map().Date.year(), 1945);
    EXPECT_EQ(forecast, turns);
}

// With the rule off the date alone decides: nothing in January, the tank in February, and no
// second entry or point in March. The old progress is dropped by that. With the rule on, a class
// that nobody researches stays unknown, unless it is a commander.
TEST_F(TurnTest, WithoutResearchClassesAreKnownOnceTheirDateHasCome) {
    const auto tank = std::make_shared<Unit>(Kinds::Tank());
    tank->Country = "Finland";
    tank->ProductionYear = 1941;
    tank->ProductionMonth = 2;
    UnitClasses::now().listOfAllUnits = {tank};
    finland().CurrentUnitsResearch.emplace().insert(tank->Name, 0.5f);  // from before the rule was off
    for (const auto& [month, known] : {std::pair(1, 0u), std::pair(2, 1u), std::pair(3, 1u)}) {
        field.map().Date = Date(1941, month, 1);
        ProcessPlayerResearch(finland());
        EXPECT_EQ(finland().ListOfUnitsResearched.size(), known) << month;
        EXPECT_EQ(finland().IsResearching(tank->Name), known == 0);
        EXPECT_EQ(finland().NumberOfAvailableResearchPoints, int(known));
    }
    finland().ListOfUnitsResearched.clear();
    Rules::now().research = true;
    ProcessPlayerResearch(finland());
    EXPECT_TRUE(finland().ListOfUnitsResearched.empty());
    tank->IsCommander = true;
    ProcessPlayerResearch(finland());
    EXPECT_EQ(finland().ListOfUnitsResearched.size(), 1u) << "nobody researches commanders";
}

TEST_F(TurnTest, BadWeatherAndParkingCostFuel) {
    Unit& plane = field.put("Finland", Kinds::Plane(), 'A');
    Unit& tank = field.put("Finland", Kinds::Tank(), 'B');
    SpendFuelOfParkedPlanes();
    EXPECT_EQ(plane.CurrAutonomy, 39);
    field.terrain("Airport", 1, 3);
    field.at(1, 3).ownerPlayer = &finland();
    // Set by hand, as no turn has passed since the airfield got its owner.
    finland().isAlliedWithCurrentPlayer = true;
    SpendFuelOfParkedPlanes();
    EXPECT_EQ(plane.CurrAutonomy, 39) << "beside an airfield";
    Turn::now().isBadWeather = true;
    SufferBadWeather();
    EXPECT_EQ(tank.CurrAutonomy, 39);
    EXPECT_EQ(tank.CurrMP, 3);
    EXPECT_EQ(tank.Morale, 55);
}

// With realistic planes an empty tank stays empty. Without them the next round gives back 3 of 10
// movement points and as much fuel, but no ammunition.
TEST_F(TurnTest, PlanesWithoutFuelLimpHomeUnlessTheyCrash) {
    Unit& plane = field.put("Finland", Kinds::Plane(), 'A');
    plane.MaxMP = 10;
    plane.CurrMP = plane.CurrAutonomy = 0;
    Rules::now().realisticPlanes = true;
    CheckPlaneFuel();
    EXPECT_EQ(plane.CurrAutonomy, 0);
    Rules::now().realisticPlanes = false;
    endTurn();
    endTurn();
    EXPECT_EQ(plane.CurrAutonomy, 3);
    EXPECT_EQ(plane.CurrMP, 3);
    EXPECT_EQ(plane.CurrAmmo, 0);
}

// The plane reaches the carrier with its last fuel, in four combinations. It dies only if planes
// are realistic and it can't be refuelled there. A carrier plane is rearmed to 10; another one
// that survives has no ammunition left.
TEST_F(TurnTest, CarriersSaveWhoComesHomeWithTheLastFuel) {
    Unit carrier = Kinds::Ship();
    carrier.IsCarrier = true;
    field.put("Finland", carrier, 2, 2);
    for (const bool isCarrierPlane : {false, true}) {
        for (const bool isRealistic : {false, true}) {
            Rules::now().realisticPlanes = isRealistic;
            PlayerSettings::Instance().IsQuickMovement = true;
            Unit kind = Kinds::Plane();
            kind.CanBeRefueledOnCarrier = isCarrierPlane;
            kind.CurrMP = kind.MaxMP = kind.CurrAutonomy = 1;
            const auto plane = field.put("Finland", kind, 'A').unitGO->unit;
            plane->unitGO->listOfpotentialTiles = {field.at(2, 2).tileGO};
            ASSERT_TRUE(MoveUnitToTile(*plane->unitGO, *field.at(2, 2).tileGO));
            EXPECT_EQ(plane->IsDead, isRealistic && !isCarrierPlane);
            CheckPlaneFuel();
            if (plane->IsDead) continue;
            EXPECT_EQ(plane->CurrAmmo, isCarrierPlane ? 10 : 0);
            // Frees the hexes, since the next combination starts and lands on the same ones.
            LeaveMap(*plane);
        }
    }
}

TEST_F(TurnTest, AFailedAutosaveDoesNotStopTheTurn) {
    errors.Expect("A save by the way has failed");
    // Nothing can be created below a device file, so each write has to fail.
    Files::SetDataFolder("/dev/null");
    PlayerSettings::Instance().AutosavesAmount = PlayerSettings::Instance().AutosavesFrequency = 1;
    PortRecorder calls;
    endTurn();
    endTurn();
    // Saves may still be running when the turn is over. They have to finish first, and then the
    // host needs time to bring their failure to the player.
    Utils::FinishSaves();
    Host::RunFor(1);
    Files::SetDataFolder({});
    EXPECT_EQ(calls.calls().filter("Dialogs::ShowMessage").size(), 1) << "the player hears of it";
}

TEST_F(TurnTest, APlaytestLeavesTheAutosavesToOtherGames) {
    PlayerSettings& settings = PlayerSettings::Instance();
    settings.AutosavesAmount = settings.AutosavesFrequency = 1;
    // The test game comes first, because the counter is kept in the settings: after a real game it
    // would already stand at 1.
    for (const bool isTest : {true, false}) {
        GameData::Instance().isFromMapEditor = isTest;
        for (int turn = 1; turn <= 2; ++turn) endTurn();
        Utils::FinishSaves();
        EXPECT_EQ(settings.AutosavesCurrent, isTest ? 0 : 1);
    }
}

TEST_F(TurnTest, WinterComesOverTheWholeMapAndGoes) {
    Map& map = field.map();
    map.AllowSnowInWinter = true;
    map.Date = Date(1941, 12, 24);
    field.at(0, 0).SeasonNeverChanges = true;
    // The season follows the date although the weather is disabled. The change spreads over the
    // map in later frames, so the host has to run before the tiles are read.
    ManageWeather();
    Host::RunFor(1);
    EXPECT_EQ(field.at(1, 1).Season, "Winter");
    EXPECT_EQ(field.at(0, 0).Season, "Summer");
    map.Date = Date(1942, 5, 1);
    ManageWeather();
    Host::RunFor(1);
    EXPECT_EQ(field.at(1, 1).enumSeason, TileSeason::SUMMER);
}
