/*
 * Checks what wars, alliances, truces and changes of side do to the relations between nations, and
 * what it costs to change sides or to win an ally. The treaty functions keep both players in step,
 * so a test may call them for one and look at the other. Events are only counted here, through a
 * function put into the port that would run them.
 */
#include "battle/diplomacy/diplomacy.h"

#include "battle/diplomacy/treaties.h"
#include "battle/turn/computers_turn.h"
#include "core/world/scenario_events.h"
#include "ports/port.h"
#include "ports/turns.h"
#include "support/battlefield.h"
#include "support/friends_room.h"

#include <gtest/gtest.h>

namespace {

class Diplomacy : public testing::Test {
  protected:
    // A test may leave a function in this port that counts into one of its local variables, so the
    // port is emptied before the next test.
    ~Diplomacy() override { Turns::ProcessSingleEvent.install({}); }
    // Makes the nation if need be and gives its player. Asked again for the same name it gives the
    // same player, which the test on factions relies on.
    Player& of(const char* name) { return field.nation(name).player(name); }
    void event(CheckTypes check, const char* one, const char* other) {
        auto event = std::make_shared<Event>();
        event->CheckType = check;
        event->Player1Check = one;
        event->Player2Check = other;
        field.map().Events.push_back(event);
    }
    Battlefield field{4, 3};
};

}  // namespace

TEST_F(Diplomacy, WarEndsAllianceAndTruceAndMobilisesOnce) {
    Rules::now().finiteManpower = true;
    field.nation("Finland").town("Turku", 0, 0).nation("Sweden").town("Lund", 1, 0);
    field.at(0, 0).Manpower = field.at(1, 0).Manpower = 100;
    Player& finland = of("Finland");
    Player& sweden = of("Sweden");
    AddAllianceWith(finland, sweden);
    AddTruceWith(finland, sweden);
    for (const char* enemy : {"Sweden", "Norway"}) event(CheckTypes::WAR_DECLARATION, "Finland", enemy);
    int events = 0;
    // Only the event that names Sweden may run in the first war. The war with Norway passes false
    // and so runs none, though an event for it is waiting.
    Turns::ProcessSingleEvent.install([&](Event&, Player*, Player*) { ++events; });

    PortRecorder recorder;
    AddWarWith(finland, sweden, true);
    // Drops the calls of the first war, so that those counted below belong to Norway's.
    recorder.take();
    EXPECT_TRUE(sweden.IsAtWarWith(&finland));
    EXPECT_FALSE(sweden.IsAlliedWith(&finland) || finland.HasTruceWith(sweden));
    EXPECT_EQ(finland.ManpowerAvailable, 100);
    EXPECT_EQ(sweden.ManpowerAvailable, 100);
    EXPECT_EQ(events, 1);

    finland.ManpowerAvailable = 0;
    AddWarWith(finland, of("Norway"), false);
    EXPECT_EQ(finland.ManpowerAvailable, 0) << "only the first war mobilises";
    EXPECT_EQ(recorder.take().filter("RPC_SyncPlayerData").size(), 3)
        << "Norway's war is told before the men that it calls up";
    AddWarWith(finland, finland, true);
    EXPECT_FALSE(finland.PlayersAtWar->contains("Finland"));
    EXPECT_EQ(events, 1) << "nobody has declared war on Norway";
}

TEST_F(Diplomacy, APersonsFrontStaysWhenTheSovietUnionGoesToWar) {
    Player& soviets = of("Soviet Union");
    // The pointer starts empty, so the person comes first. The computer's pass leaves it set, and
    // it is cleared by hand afterwards.
    for (const bool isComputer : {false, true}) {
        soviets.IsComputer = isComputer;
        AddWarWith(soviets, of("Nazi Germany"), true);
        EXPECT_EQ(ComputersTurn::now().playerNeedsToRedeployItsUnitsNow == &soviets, isComputer);
    }
    ComputersTurn::now().playerNeedsToRedeployItsUnitsNow = nullptr;
    const FriendsRoom room;
    FriendsRoom::LeadForFriend(soviets);
    AddWarWith(soviets, of("Nazi Germany"), true);
    EXPECT_FALSE(ComputersTurn::now().playerNeedsToRedeployItsUnitsNow);
}

TEST_F(Diplomacy, AlliancesAndTrucesEndWars) {
    Player& finland = of("Finland");
    Player& sweden = of("Sweden");
    field.war("Finland", "Sweden");
    field.map().NumberOfDaysThatGoesByPerTurn = 7;
    AddTruceWith(finland, sweden);
    EXPECT_FALSE(sweden.IsAtWarWith(&finland));
    // A turn of 7 days gives 26, while a turn of 0 days gives a new truce 30.
    EXPECT_EQ(sweden.Truces->value("Finland"), 26);
    field.map().NumberOfDaysThatGoesByPerTurn = 0;
    AddTruceWith(finland, sweden);
    EXPECT_EQ(sweden.Truces->value("Finland"), 26) << "a truce that holds keeps its time";
    AddTruceWith(finland, of("Norway"));
    EXPECT_EQ(finland.Truces->value("Norway"), 30);
    field.war("Finland", "Sweden");
    AddAllianceWith(sweden, finland);
    EXPECT_TRUE(finland.IsAlliedWith(&sweden) && !finland.IsAtWarWith(&sweden));
    EXPECT_TRUE(finland.HasTruceWith(sweden)) << "and the truce stays";
}

TEST_F(Diplomacy, AFactionBringsItsAlliesAndWars) {
    for (const char* name : {"Norway", "Finland", "Sweden", "Denmark", "Iceland"}) of(name).Faction = "Pact";
    Player& finland = of("Finland");
    finland.Faction = "Neutral";
    of("Iceland").Faction = "League";
    of("Denmark").Faction = "Neutral";
    field.war("Sweden", "Iceland");
    field.war("Sweden", "Finland");
    field.alliance("Finland", "Denmark");

    ChangeFaction(finland, "Pact", true);
    // Finland leaves its friend Denmark and its war with Sweden behind and takes over Sweden's war
    // with Iceland. Called with false for the side it is already on, ChangeFaction() ends that war
    // as well.
    EXPECT_EQ(finland.AlliedPlayers, (OrderedSet<Symbol>{"Norway", "Sweden"}));
    EXPECT_EQ(finland.PlayersAtWar, (OrderedSet<Symbol>{"Iceland"}));
    EXPECT_FALSE(of("Denmark").IsAlliedWith(&finland));

    ChangeFaction(finland, "Pact", false);
    EXPECT_TRUE(finland.PlayersAtWar->empty());
    ChangeFaction(finland, "Neutral", true);
    EXPECT_EQ(finland.AlliedPlayers, (OrderedSet<Symbol>{"Denmark"}));
}

TEST_F(Diplomacy, WhatChangingSidesCosts) {
    Player& finland = of("Finland");
    finland.baseIncome = 100;
    finland.Faction = "Neutral";
    EXPECT_EQ(GetFactionChangeCost(finland, "Axis"), 100);
    // Denmark has no town and Atlantis isn't a nation here, so two of the four enemies raise the
    // price.
    field.nation("Sweden").town("Lund", 1, 0).nation("Norway").town("Oslo", 2, 0).nation("Denmark");
    for (const char* enemy : {"Sweden", "Norway", "Denmark", "Atlantis"}) field.war("Finland", enemy);
    finland.Faction = "Axis";
    EXPECT_EQ(GetFactionChangeCost(finland, "Neutral"), 500) << "only enemies still on the map count";
    EXPECT_EQ(GetFactionChangeCost(finland, "Allies"), 700);
}

TEST_F(Diplomacy, WhatAnAllyCosts) {
    Player& finland = of("Finland");
    Player& sweden = of("Sweden");
    field.nation("Finland").town("Turku", 0, 0).nation("Sweden").town("Lund", 1, 0);
    field.at(0, 0).MoneyProductionPerTurn = 10;
    finland.FixedIncome = 30;
    sweden.BonusIncome = 61;
    const auto cost = [&](const char* own, const char* other) {
        finland.Ideology = own;
        sweden.Ideology = other;
        return GetAllianceInvitationCost(finland, sweden);
    };
    // Finland earns 10 + 30 = 40 and Sweden 61, together 101. In peace the related views of the
    // first pair cost half of it, cut to 50, and the others two or three times it: 202 and 303.
    EXPECT_EQ(cost("Fascism", "National Socialism"), 50);
    EXPECT_EQ(cost("Democracy", "Neutral"), 202);
    EXPECT_EQ(cost("Democracy", "Communism"), 303);
    finland.PlayersAtWar.emplace().insert("Atlantis");  // a nation that has left the game
    EXPECT_EQ(cost("Democracy", "Communism"), 303);
    field.war("Finland", "Norway");
    EXPECT_EQ(cost("None", "None"), 202);
    // At war, differing views count Finland's 40 once and Sweden's 61 several times: 40 + 366 =
    // 406 and 40 + 671 = 711. In a tutorial the price is a multiple of 101 again, four times.
    EXPECT_EQ(cost("Democracy", "Neutral"), 40 + 6 * 61);
    EXPECT_EQ(cost("Democracy", "Communism"), 40 + 11 * 61);
    field.map().IsTutorial = true;
    EXPECT_EQ(cost("Democracy", "Communism"), 404);
    field.policy("Finland", Policies::Type::Good_diplomats);
    EXPECT_EQ(cost("None", "None"), 35);
}
