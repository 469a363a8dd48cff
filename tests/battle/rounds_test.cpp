/*
 * Plays turns on small fields and checks the books afterwards. A seeded game of four nations runs
 * for a hundred rounds; after a round money, points, treaties, policies and unit numbers must hold
 * together, and at the end the players are turned into bytes, so two runs can be compared as a
 * whole. The other tests call single steps of a turn by hand, so the order of those calls is part
 * of what they check.
 */
#include "battle/combat/bombing.h"
#include "battle/diplomacy/treaties.h"
#include "battle/turn/new_turn.h"
#include "core/persistence/object_blob.h"
#include "core/players/statistic.h"
#include "support/battlefield.h"
#include "support/statesmen.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* kNations[] = {"Finland", "Sweden", "Norway", "Denmark"};

// A hundred rounds; gives what all players hold at the end.
QByteArray PlayHundredRounds(uint64_t seed) {
    Battlefield field(4, 3);
    Rules& rules = Rules::now();
    rules.policies = rules.upkeep = rules.finiteManpower = rules.research = true;
    int column = 0;
    for (const char* name : kNations) {
        field.nation(name).town("Capital", column, 0);
        field.at(column, 0).MoneyProductionPerTurn = 100;
        field.at(column, 0).Manpower = 5000;
        // The column moves on only here, after the town and its tile have used it, so a nation's
        // tank stands right below its town.
        Unit& unit = field.put(name, Kinds::Tank(), column++, 1);
        unit.Cost = 150;
        unit.manpowerCost = 40;
        field.player(name).CheckForMissingUnitsCategories();
        field.player(name).ManpowerAvailable = 1000;
        field.player(name).SetupIdeology();
    }
    field.map().turnCount = 1;
    field.map().NumberOfDaysThatGoesByPerTurn = 7;
    Statesmen statesmen(seed);
    size_t relations = 0;
    for (int round = 0; round < 100; ++round) {
        statesmen.PlayRound();
        for (const char* name : kNations) {
            const Player& player = field.player(name);
            EXPECT_GE(player.MoneyAmount, 0);
            EXPECT_LE(player.HighCommandPoints, 200);
            for (const char* other : kNations) {
                const Player& neighbour = field.player(other);
                const bool isAtWar = player.IsAtWarWith(&neighbour);
                // Pairs are visited in both orders, so one war adds 2 in a round. The sum has to
                // end above zero, for without any war the checks of symmetry would prove little.
                relations += isAtWar;
                EXPECT_EQ(isAtWar, neighbour.IsAtWarWith(&player));
                EXPECT_EQ(player.IsAlliedWith(&neighbour), neighbour.IsAlliedWith(&player));
                EXPECT_EQ(player.HasTruceWith(neighbour), neighbour.HasTruceWith(player));
                EXPECT_FALSE(isAtWar && (player.IsAlliedWith(&neighbour) || player.HasTruceWith(neighbour)));
            }
            OrderedSet<Policies::Categories> categories;
            for (const auto& policy : player.ListActivePolicies) {
                EXPECT_TRUE(categories.insert(policy->Category)) << name;
            }
            OrderedSet<int16_t> numbers;
            // A number used twice is stored once and leaves the set smaller than the list.
            for (const auto& unit : player.ListOfUnits) numbers.insert(unit->CategoryID);
            EXPECT_EQ(numbers.size(), player.ListOfUnits.size());
        }
    }
    EXPECT_GT(relations, 0u);
    EXPECT_EQ(field.player("Finland").Stats.size(), 100u);
    return Utils::ObjectToBlob(field.game.listOfPlayers);
}

}  // namespace

TEST(Rounds, AHundredKeepTheBooksInOrderAndCanBeReplayed) {
    const QByteArray first = PlayHundredRounds(7);
    EXPECT_EQ(PlayHundredRounds(7), first);
    // Another seed has to give other bytes, or the equality above would also hold for a game that
    // ignores its seed.
    EXPECT_NE(PlayHundredRounds(8), first);
}

TEST(Rounds, ATurnPaysPoliciesFirst) {
    Battlefield field(2, 2);
    Player& finland = field.nation("Finland").town("Turku", 0, 0).player("Finland");
    const auto turn = [&] {
        // Starting from zero makes the result what this one turn brought, less what it took.
        finland.HighCommandPoints = 0;
        ReceiveNewTurn(finland);
        return finland.HighCommandPoints;
    };
    using Type = Policies::Type;
    EXPECT_EQ(turn(), 3);
    field.policy("Finland", Type::Mutual_Support_Pact);
    field.policy("Finland", Type::War_economy);
    EXPECT_EQ(turn(), 0);
    EXPECT_FALSE(finland.HasPolicy(Type::War_economy));
    EXPECT_TRUE(finland.HasPolicy(Type::Mutual_Support_Pact));
    field.war("Finland", "Sweden");
    field.policy("Finland", Type::Commanders_development_program);
    // The event money is paid once: the first turn brings 40, the second leaves the sum at 40.
    finland.EventMoneyToProcess = 40;
    EXPECT_EQ(turn(), 5);
    EXPECT_EQ(finland.MoneyAmount, 40);
    turn();
    EXPECT_EQ(finland.MoneyAmount, 40);
}

TEST(Rounds, TownsAreRepairedAndTrucesRunOut) {
    Battlefield field(2, 2);
    Player& finland = field.nation("Finland").town("Turku", 0, 0).player("Finland");
    Player& sweden = field.nation("Sweden").player("Sweden");
    Tile& town = field.at(0, 0);
    DestroyTile(town);
    town.NumberOfTurnsAtLowProd = 3;
    field.policy("Finland", Policies::Type::Efficient_workers);
    // Three turns of low production take two calls under this policy: the town is still destroyed
    // after the first and restored by the second.
    RepairDestroyedTiles(finland);
    EXPECT_EQ(town.Name, "City destroyed");
    RepairDestroyedTiles(finland);
    EXPECT_EQ(town.Name, "City");

    finland.Truces = sweden.Truces = OrderedMap<Symbol, int32_t>();
    // Both sides keep their own count under the other's name, so both are set and both counted
    // down: 2 becomes 1 and still binds, the next call ends it.
    finland.Truces->insert("Sweden", 2);
    sweden.Truces->insert("Finland", 2);
    for (Player* player : {&finland, &sweden}) CountDownTruces(*player);
    EXPECT_TRUE(sweden.HasTruceWith(finland));
    for (Player* player : {&finland, &sweden}) CountDownTruces(*player);
    EXPECT_FALSE(sweden.HasTruceWith(finland) || finland.HasTruceWith(sweden));
}
