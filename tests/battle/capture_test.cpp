/*
 * Captures of a town are played out here on a small drawn map where Finland and Sweden fight the
 * Soviet Union. A test changes the town, a policy or an event, sends a fresh Finnish unit beside
 * the town through TryCaptureTile, then reads owner, land, money and notifications. Events tied to
 * the loss of the town run inside that same call, so the owner is checked after they have had
 * their say. The tests share the fixture's town, and those that capture it repeatedly must first
 * hand it back to the Soviet Union.
 */
#include "battle/moves/capture.h"

#include "battle/turn/nations.h"
#include "core/players/turn.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "ports/turns.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>

namespace {

class Capture : public testing::Test {
  protected:
    // The war and alliance calls come before the town is given away, and the current player is set
    // last. Rows of the drawing count from the bottom: T stands in the second of four rows and is
    // reported as 3:2.
    Capture() {
        field.war("Finland", "Soviet Union");
        field.war("Sweden", "Soviet Union");
        field.alliance("Finland", "Sweden");
        field.nation("Soviet Union").town("Viipuri", town.PosX, town.PosY);
        town.MoneyReward = 50;
        // The town must look long held, or the first capture would pay no reward; a recapture in
        // the same turn shows that case.
        town.NumberOfTurnsSinceVPGotCaptured = 9;
        Turn::now().currPlayer = &finland;
    }
    bool take(const Unit& kind) {
        // Each call puts another unit on U, so a test can try several kinds in a row.
        const Unit& unit = field.put("Finland", kind, 'U');
        return TryCaptureTile(*unit.unitGO, town);
    }
    // An event that the loss of the town sets off
    Event& fall() {
        // Replaces the whole event list, so an event from an earlier call is gone. The returned
        // reference stays good as long as the map keeps this list.
        field.map().Events = {std::make_shared<Event>()};
        Event& event = *field.map().Events.front();
        event.CheckType = CheckTypes::VP_LOSS;
        event.CheckTileCoordinateX = town.PosX;
        event.CheckTileCoordinateY = town.PosY;
        event.Chance = 100;
        return event;
    }

    DrawnField field{{".......", "...T...", "...U...", "......."}};
    Tile& town = field.hex('T');
    // The comma expression runs nation() first and binds to the result of player(). Members are
    // initialised in order of declaration, so this happens after the field exists and before the
    // constructor body uses finland.
    Player& finland = (field.nation("Finland"), field.player("Finland"));
};

// Works on its own copy, and the member pointer lets one helper set whichever bool field the
// caller names.
Unit WithTrait(Unit unit, bool Unit::*trait) {
    unit.*trait = true;
    return unit;
}

}  // namespace

TEST_F(Capture, GivesTownRewardAndLand) {
    town.SecondaryObjective = true;
    Rules::now().policies = true;
    // The recorder has to exist before the capture to catch the call it sends.
    PortRecorder recorder;
    EXPECT_TRUE(take(Kinds::Infantry()));
    EXPECT_EQ(town.ownerPlayer, &finland);
    // The land beside the town changes hands along with it. isOccupied is set while Finland holds
    // the tile and cleared once the Soviet Union has it back.
    EXPECT_EQ(field.hex('U').terrainOwner, &finland);
    EXPECT_TRUE(field.hex('U').isOccupied);
    EXPECT_EQ(finland.MoneyAmount, 50);
    EXPECT_EQ(finland.HighCommandPoints, 2);
    EXPECT_EQ(finland.NumberOfVPEverConquered, 1);
    EXPECT_EQ(field.hex('U').GroundUnit->Morale, 65);
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_EQ(field.map().Notifications[0]->OwnerName, "Soviet Union");
    EXPECT_EQ(recorder.take().filter("RPC_CaptureVP").size(), 1);

    // Taken back at once, the town pays nothing.
    Player& russia = field.player("Soviet Union");
    // The tank stands on the town itself while the Finnish infantry is still on U, and the land
    // under that infantry changes hands all the same.
    const Unit& tank = field.put("Soviet Union", Kinds::Tank(), 'T');
    EXPECT_TRUE(TryCaptureTile(*tank.unitGO, town));
    EXPECT_EQ(russia.MoneyAmount, 0);
    EXPECT_FALSE(town.isOccupied);
    EXPECT_EQ(field.hex('U').terrainOwner, &russia);
    EXPECT_FALSE(field.hex('U').isOccupied);
}

// Norway stands with the Soviet Union, and Sweden with its enemy.
TEST_F(Capture, IsReadByTheLosersFriendsWhereTheTownDecidesTheWar) {
    field.nation("Norway").town("Oslo", 0, 0);
    field.alliance("Norway", "Soviet Union");
    Tile& other = field.at(0, 3);
    field.nation("Soviet Union").town("Sortavala", other.PosX, other.PosY);
    for (Tile* one : {&town, &other}) one->PrimaryObjective = true;
    // The separator tells notices apart: a comma stands between two notifications, while a
    // semicolon is part of the text of one. So the loser gets two notices, and its friend Norway
    // gets one that grows with the second town.
    const auto told = [&](Symbol nation) {
        QStringList places;
        for (const auto& news : field.map().Notifications) {
            if (news->OwnerName == nation) places << news->Description;
        }
        return places.join(", ");
    };
    EXPECT_TRUE(take(Kinds::Infantry()));
    // The infantry never leaves U. The tile is passed in, so the second town needs no march.
    EXPECT_TRUE(TryCaptureTile(*field.hex('U').GroundUnit->unitGO, other));
    EXPECT_EQ(told("Soviet Union"), "3:2, 0:3");
    EXPECT_EQ(told("Norway"), "3:2;0:3") << "in one line";
    EXPECT_EQ(told("Sweden"), "");

    field.map().Notifications.clear();
    // With Oslo listed as a place that must be held, the loss of the other towns no longer
    // concerns Norway. The notices are cleared first, so that the old ones don't count.
    field.map().listOfVPThatNeedsToBeHeld.insert(field.map().TilesTable.at(0, 0), "Axis");
    for (Tile* one : {&town, &other}) one->ownerPlayer = &field.player("Soviet Union");
    EXPECT_TRUE(TryCaptureTile(*field.hex('U').GroundUnit->unitGO, town));
    EXPECT_EQ(told("Norway"), "") << "Oslo decides it";
}

TEST_F(Capture, ReturnsWhatAnAllyHeldFirst) {
    // The town goes to the ally that held it first, yet the reward of 50 stays with the captor.
    town.OriginalCountryOwner = "Sweden";
    EXPECT_TRUE(take(Kinds::Infantry()));
    EXPECT_EQ(town.OwnerName, "Sweden");
    EXPECT_EQ(finland.MoneyAmount, 50);
}

TEST_F(Capture, GivesNothingToAnAllyThatHasCapitulated) {
    // Sweden and the town's first owner get the same country name, so the two still match. The
    // town must stay with Finland in spite of that.
    field.player("Sweden").Country = town.OriginalCountryOwner = "Neutral";
    EXPECT_TRUE(take(Kinds::Infantry()));
    EXPECT_EQ(town.OwnerName, "Finland");
}

TEST_F(Capture, DefenderLeavesScorchedEarth) {
    // The policy belongs to the loser: the captor gets 0 instead of 50, and the town produces
    // little for 3 turns.
    field.policy("Soviet Union", Policies::Type::Scorched_earth);
    EXPECT_TRUE(take(Kinds::Infantry()));
    EXPECT_EQ(finland.MoneyAmount, 0);
    EXPECT_EQ(town.NumberOfTurnsAtLowProd, 3);
}

TEST_F(Capture, IsForGroundForcesAtWar) {
    EXPECT_FALSE(take(Kinds::Plane()));
    EXPECT_FALSE(take(WithTrait(Kinds::Infantry(), &Unit::IsTrain)));
    EXPECT_FALSE(take(WithTrait(Kinds::Infantry(), &Unit::IsOnBoat)));
    EXPECT_FALSE(take(Kinds::Any("Infantry", "FilterBuilding")));
    Unit convoy = WithTrait(Kinds::Ship(), &Unit::IsConvoy);
    // A convoy can still carry damage of its own, so both the current and the base value are
    // cleared here.
    convoy.HardDamage = convoy.BaseHardDamage = 0;
    EXPECT_FALSE(take(convoy));
    // From here on the owner is the obstacle, not the unit: the same infantry takes the town in
    // other tests, but not from an ally and not when nobody owns it.
    town.ownerPlayer = &field.player("Sweden");
    EXPECT_FALSE(take(Kinds::Infantry()));
    town.ownerPlayer = nullptr;
    EXPECT_FALSE(take(Kinds::Infantry()));
    EXPECT_TRUE(field.map().Notifications.empty());
}

// Only what an event says of the town itself outranks its captor.
TEST_F(Capture, ATownGoesToWhomAnEventOfItsFallNames) {
    field.nation("Norway").town("Oslo", 0, 0);
    const struct {
        ActionTypes type;
        const char* nation;
        const char* holder;
    } cases[] = {{ActionTypes::CHANGE_VP_OWNERSHIP, "Norway", "Norway"},
                 {ActionTypes::CHANGE_VP_OWNERSHIP, "Soviet Union", "Soviet Union"},
                 {ActionTypes::CHANGE_VP_OWNERSHIP, "Finland", "Finland"},
                 {ActionTypes::REMOVE_VP, "Norway", ""},
                 {ActionTypes::ADD_MONEY, "Norway", "Finland"},
                 {ActionTypes::CAPITULATION, "Soviet Union", "Finland"}};
    for (const auto& [type, nation, holder] : cases) {
        // The round before has changed the owner, so the town is handed back before the next
        // capture.
        field.nation("Soviet Union").town("Viipuri", town.PosX, town.PosY);
        town.OriginalCountryOwner = "Norway";  // a capitulation would give the town back to Norway
        Event& event = fall();
        event.EventActions = {EventAction::New()};
        event.EventActions[0]->Type = type;
        event.EventActions[0]->TargetPlayerName1 = nation;
        event.EventActions[0]->PosX = town.PosX;
        event.EventActions[0]->PosY = town.PosY;
        EXPECT_TRUE(take(Kinds::Infantry()));
        // Proves that the event really ran; otherwise Finland would hold the town in the last two
        // rows for the wrong reason.
        EXPECT_TRUE(event.FullyProcessed()) << int(type);
        EXPECT_EQ(town.OwnerName.text(), holder) << int(type);
        EXPECT_EQ(town.ownerPlayer, field.game.TryFindPlayerByName(holder)) << int(type);
    }
}

TEST_F(Capture, NobodyCapitulatesForTakingHisOwnTownBack) {
    field.nation("Finland").town("Turku", 0, 0);
    Player& sweden = field.player("Sweden");
    // Finland goes first, because Sweden's round carries out Finland's capitulation.
    for (Player* taker : {&finland, &sweden}) {
        field.nation("Soviet Union").town("Viipuri", town.PosX, town.PosY);
        Event& event = fall();
        event.ExecutionsLeft = 1;
        event.EventActions = {EventAction::New()};
        event.EventActions[0]->Type = ActionTypes::CAPITULATION;
        event.EventActions[0]->TargetPlayerName1 = "Finland";
        const Unit& unit = field.put(taker == &sweden ? "Sweden" : "Finland", Kinds::Infantry(), 'U');
        EXPECT_TRUE(TryCaptureTile(*unit.unitGO, town));
        EXPECT_EQ(event.FullyProcessed(), taker == &sweden) << "an ally's army counts like any other";
        // The single execution is used up only in Sweden's round, so Finland's capture leaves the
        // event ready for a later loss.
        EXPECT_EQ(event.ExecutionsLeft, taker == &sweden ? 0 : 1);
    }
}

// An event of the captured town takes its new owner out of the game.
TEST_F(Capture, NobodyHoldsATownAfterHisEnd) {
    fall();
    PortInstallations ports;
    // The captor disappears in the middle of its own capture. The town must then go back to the
    // Soviet Union instead of pointing to a player who has been removed.
    ports.Install(Turns::ProcessSingleEvent, [&](Event&, Player*, Player*) { RemovePlayer(finland); });
    take(Kinds::Infantry());
    EXPECT_EQ(town.ownerPlayer, &field.player("Soviet Union"));
}
