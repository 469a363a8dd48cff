#include "battle/moves/capture.h"

#include "battle/events/event_actions.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "ports/turns.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>

namespace {

class Capture : public testing::Test {
  protected:
    Capture() {
        field.war("Finland", "Soviet Union");
        field.war("Sweden", "Soviet Union");
        field.alliance("Finland", "Sweden");
        field.nation("Soviet Union").town("Viipuri", town.PosX, town.PosY);
        town.MoneyReward = 50;
        town.NumberOfTurnsSinceVPGotCaptured = 9;
        Session::now().currPlayer = &finland;
    }
    bool take(const Unit& kind) {
        const Unit& unit = field.put("Finland", kind, 'U');
        return TryCaptureTile(*unit.unitGO, town);
    }

    DrawnField field{{".......", "...T...", "...U...", "......."}};
    Tile& town = field.hex('T');
    Player& finland = (field.nation("Finland"), field.player("Finland"));
};

Unit WithTrait(Unit unit, bool Unit::*trait) {
    unit.*trait = true;
    return unit;
}

}  // namespace

TEST_F(Capture, GivesTownRewardAndLand) {
    town.SecondaryObjective = true;
    PlayerSettings::Instance().Policies = true;
    PortRecorder recorder;
    EXPECT_TRUE(take(Kinds::Infantry()));
    EXPECT_EQ(town.ownerPlayer, &finland);
    EXPECT_EQ(field.hex('U').terrainOwner, &finland);
    EXPECT_TRUE(field.hex('U').isOccupied);
    EXPECT_EQ(finland.MoneyAmount, 50);
    EXPECT_EQ(finland.HighCommandPoints, 2);
    EXPECT_EQ(finland.NumberOfVPEverConquered, 1);
    EXPECT_EQ(field.hex('U').GroundUnit->Morale, 65);
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_EQ(field.map().Notifications[0]->OwnerName, "Soviet Union");
    EXPECT_EQ(recorder.take().filter("RPC_CaptureVP").size(), 1);

    // Taken back at once, it pays nothing.
    Player& russia = field.player("Soviet Union");
    const Unit& tank = field.put("Soviet Union", Kinds::Tank(), 'T');
    EXPECT_TRUE(TryCaptureTile(*tank.unitGO, town));
    EXPECT_EQ(russia.MoneyAmount, 0);
    EXPECT_FALSE(town.isOccupied);
    EXPECT_EQ(field.hex('U').terrainOwner, &russia);
    EXPECT_FALSE(field.hex('U').isOccupied);
}

TEST_F(Capture, ReturnsWhatAnAllyHeldFirst) {
    town.OriginalCountryOwner = "Sweden";
    EXPECT_TRUE(take(Kinds::Infantry()));
    EXPECT_EQ(town.OwnerName, "Sweden");
    EXPECT_EQ(finland.MoneyAmount, 50);
}

TEST_F(Capture, GivesNothingToAnAllyThatHasCapitulated) {
    field.player("Sweden").Country = town.OriginalCountryOwner = "Neutral";
    EXPECT_TRUE(take(Kinds::Infantry()));
    EXPECT_EQ(town.OwnerName, "Finland");
}

TEST_F(Capture, DefenderLeavesScorchedEarth) {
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
    convoy.HardDamage = convoy.BaseHardDamage = 0;
    EXPECT_FALSE(take(convoy));
    town.ownerPlayer = &field.player("Sweden");
    EXPECT_FALSE(take(Kinds::Infantry()));
    town.ownerPlayer = nullptr;
    EXPECT_FALSE(take(Kinds::Infantry()));
    EXPECT_TRUE(field.map().Notifications.empty());
}

// An event of that town takes its new owner out of the game.
TEST_F(Capture, NobodyHoldsATownAfterHisEnd) {
    field.map().Events = {std::make_shared<Event>()};
    Event& event = *field.map().Events.front();
    event.CheckType = CheckTypes::VP_LOSS;
    event.CheckTileCoordinateX = town.PosX;
    event.CheckTileCoordinateY = town.PosY;
    PortInstallations ports;
    ports.Install(Turns::ProcessSingleEvent, [&](Event&, Player*, Player*) { RemovePlayer(finland); });
    take(Kinds::Infantry());
    EXPECT_EQ(town.ownerPlayer, &field.player("Soviet Union"));
}
