#include "ai/deployment/reserve.h"
#include "ai/opponent.h"
#include "ai/orders/movement.h"
#include "support/friends_room.h"

namespace {

std::shared_ptr<Unit> InReserve(Player& owner, Unit kind) {
    const auto unit = std::make_shared<Unit>(std::move(kind));
    unit->GenerateNewID();
    unit->OwnerPlayer = &owner;
    unit->OwnerName = owner.Name;
    unit->IsReserve = true;
    owner.ListOfUnits.push_back(unit);
    return unit;
}

void Settle(Opponent& field, char place) {
    field.terrain("City", field.hex(place).PosX, field.hex(place).PosY);
    field.town(place, field.us());
    field.hex(place).OriginalCountryOwner = field.us().Country;
    field.hex(place).NumberOfTurnsSinceVPGotCaptured = 100;
}

}  // namespace

TEST(Deployment, WhatNobodyNeedsIsSoldButVeteransAndTargetsWait) {
    Opponent field({"A"});
    Settle(field, 'A');
    field.ours(Kinds::Infantry(), 'A');
    const auto recruit = InReserve(field.us(), Kinds::Infantry());
    const auto veteran = InReserve(field.us(), With(Kinds::Infantry(), [](Unit& unit) { unit.Lvl = 3; }));
    const auto hunted =
        InReserve(field.us(), With(Kinds::Infantry(), [](Unit& unit) { unit.IsKillGoal = true; }));
    const int32_t money = field.us().MoneyAmount;
    DeployUnits(field.situation(), false);
    const auto& army = field.us().ListOfUnits;
    EXPECT_EQ(std::count(army.begin(), army.end(), recruit), 0);
    EXPECT_EQ(std::count(army.begin(), army.end(), veteran), 1);
    EXPECT_EQ(std::count(army.begin(), army.end(), hunted), 1) << "the enemy has to destroy it";
    EXPECT_EQ(field.us().MoneyAmount, money + recruit->Cost);
}

TEST(Deployment, AFriendForWhomTheComputerStandsInFindsHisArmyAgain) {
    Opponent field({"A.B..."});
    Settle(field, 'A');
    UnitGO& sentry = *field.ours(Kinds::Infantry(), 'B').unitGO;
    const auto recruit = InReserve(field.us(), Kinds::Infantry());
    const FriendsRoom room;
    FriendsRoom::LeadForFriend(field.us());
    DeployUnits(field.situation(), false);
    EXPECT_EQ(std::ranges::count(field.us().ListOfUnits, recruit), 1);
    field.us().PlayersAtWar.reset();
    field.enemy().PlayersAtWar.reset();
    EXPECT_FALSE(ShouldSendUnitBackToReserve(field.situation(), sentry, {}));
    field.us().UserId.reset();
    EXPECT_TRUE(ShouldSendUnitBackToReserve(field.situation(), sentry, {})) << "his own army rests in peace";
}

TEST(Deployment, InPeaceGuardsStandAtTheBorder) {
    Opponent field({"A...BC"});
    Settle(field, 'A');
    field.us().PlayersAtWar.reset();
    field.enemy().PlayersAtWar.reset();
    field.us().Faction = Player::DEFAULT_FACTION;
    field.hex('C').terrainOwner = &field.enemy();
    const auto guard = InReserve(field.us(), Kinds::Infantry());
    DeployUnits(field.situation(), false);
    EXPECT_TRUE(guard->IsReserve);
    DeployUnits(field.situation(), true);
    ASSERT_TRUE(guard->unitGO);
    EXPECT_NE(guard->unitGO->tileGO, &field.at('A'));
}
