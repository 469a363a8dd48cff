/*
 * Lets the computer play the same turn twice, once for a player who is present and once for one
 * led in his absence. The first run must exchange a unit, give money to an ally, adopt a policy
 * and be ready to attack Sweden; the second must do none of these. Everything else in the set-up
 * is equal, so isAway alone explains the difference.
 */
#include "ai/opponent.h"
#include "battle/turn/computers_turn.h"
#include "core/units/unit_catalogue.h"
#include "support/friends_room.h"

// What an absent friend couldn't take back he finds as he left it.
TEST(AbsentFriend, DecidesForGoodHimself) {
    for (const bool isAway : {false, true}) {
        const FriendsRoom room;
        Opponent field({"A.....E"});
        field.alliance("Soviet Union", "Mongolia");
        field.nation("Sweden");
        Player &us = field.us(), &ally = field.player("Mongolia");
        if (isAway) FriendsRoom::LeadForFriend(us);
        us.IsPlaying = us.IsPlayingFirst = true;
        us.BonusIncome = ally.BonusIncome = 100;
        us.BonusManpower = us.ManpowerAvailable = 1'000'000;
        us.HighCommandPoints = 200;
        field.map().turnCount = 2;
        field.map().DisablePurchases = true;
        Rules::now().manpower = Rules::now().policies = true;
        field.terrain("City", field.hex('A').PosX, field.hex('A').PosY);
        field.town('A', us);
        field.town('E', field.enemy());
        const auto garrison = std::make_shared<Unit>(Kinds::Infantry());
        garrison->Name = "Garrison";
        garrison->Country = us.Country;
        garrison->EndUseYear = 1960;
        garrison->CustomCost = 50;
        // The catalogue holds this one unit, so a new name for the rifles can only be "Garrison".
        UnitClasses::now().listOfAllUnits = {garrison};
        Unit& rifles =
            field.ours(With(Kinds::Infantry(), [](Unit& unit) { unit.Name = "Heavy infantry"; }), 'A');
        RefreshAlliancesAndWarsForCurrentPlayers();
        ComputersTurn::now().startAITurn = true;
        // The turn runs over many steps; the results count only once it has passed to another
        // player.
        EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer != &us; }, 1000));
        // Comparing with !isAway tests both directions: the change must happen in one run and must
        // not in the other.
        EXPECT_EQ(rifles.Name == "Garrison", !isAway);
        EXPECT_EQ(ally.MoneyAmount > 0, !isAway);
        EXPECT_EQ(us.ListActivePolicies.empty(), isAway);
        TakeTurn(us);
        EXPECT_EQ(ShouldWeAttackPlayer(field.situation(), "Sweden"), !isAway);
    }
}
