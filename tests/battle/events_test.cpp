/*
 * Checks what scenario events do to nations, towns and units, and what news people read of it.
 * event() puts an event with its own copies of the given actions on the map; run() carries one
 * action out at once, while ProcessEvents() goes through the map's events whose check holds.
 * read() takes a reader's turn and closes his messages, so what he has read doesn't come back. The
 * fixture starts in turn 5 with Finland playing and its nations led by computers; tests that need
 * people change IsComputer first.
 */
#include "battle/diplomacy/diplomacy.h"
#include "battle/diplomacy/relation_news.h"
#include "battle/diplomacy/treaties.h"
#include "battle/events/event_processing.h"
#include "battle/events/unread_messages.h"
#include "battle/moves/deployment.h"
#include "battle/nation/technology.h"
#include "battle/victory.h"
#include "core/persistence/mod_property_bag.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/kept_words.h"
#include "core/units/unit_catalogue.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "core/world/towns.h"
#include "i18n/localization_manager.h"
#include "ports/shell.h"
#include "support/drawn_field.h"
#include "support/errors.h"
#include "support/own_catalogue.h"

#include <gtest/gtest.h>

namespace {

class EventsTest : public testing::Test {
  protected:
    EventsTest() {
        field.nation("Finland").town("Turku", 0, 0).nation("Sweden").town("Lund", 4, 0).nation("Norway");
        finland().IsPlaying = finland().IsPlayingFirst = true;
        Turn::now().currPlayer = &finland();
        for (const auto& player : field.game.listOfPlayers) player->IsComputer = true;
        field.map().turnCount = 5;
    }
    Player& finland() { return field.player("Finland"); }
    Player& sweden() { return field.player("Sweden"); }

    // Each action is copied into the event. One EventAction can therefore be changed and used
    // again for the next event, and Processed has to be read from the event's copy, as run() does.
    std::shared_ptr<Event> event(CheckTypes type, std::vector<EventAction> actions) {
        const auto made = Event::New(field.map().GetNewEventID());
        made->SetCheckType(type);
        made->ExecutionsLeft = 1;
        for (const EventAction& action : actions) {
            made->EventActions.push_back(std::make_shared<EventAction>(action));
        }
        field.map().Events.push_back(made);
        return made;
    }
    EventAction action(ActionTypes type, const char* player = "Finland", const char* other = "") {
        // Copies a fresh action, so fields that aren't set here, such as PosX and PosY, keep their
        // defaults. Tests that set only PosX rely on 0 for the other.
        EventAction made = *EventAction::New();
        made.Type = type;
        made.TargetPlayerName1 = player;
        made.TargetPlayerName2 = other;
        return made;
    }
    EventAction reinforcement(ActionTypes type, const char* unit) {
        EventAction made = action(type);
        made.UnitName = unit;
        made.UnitCountry = "Finland";
        return made;
    }
    // Runs one action of a turn's event and tells whether it was carried out.
    bool run(EventAction made, CheckTypes trigger = CheckTypes::WAR_DECLARATION) {
        const auto one = event(trigger, {made});
        // Called directly, the event runs without its check being asked: money is paid under
        // WAR_DECLARATION though nobody has declared war.
        ProcessSingleEvent(*one, nullptr, nullptr);
        return one->EventActions.front()->Processed;
    }

    // What the reader is told as his turn begins; then Finland's turn goes on.
    QString read(Player& reader) {
        TakeTurn(reader);
        QString news;
        while (const auto message = FindUnreadMessage()) {
            // The parts are joined by spaces even where country or other is empty, which is why
            // some expected texts have a double space or one at the end. Messages follow each
            // other without a break, so comparing the whole text also shows that nothing else was
            // told.
            news += QStringList{message->country, ReadWords(message->text), message->other}.join(' ');
            // Without this the same message would be found again and the loop wouldn't end.
            CloseMessage(*message);
        }
        TakeTurn(finland());
        return news;
    }

    ErrorWatch errors;
    DrawnField field{{".....", ".A~B.", ".....", "....."}};
};

}  // namespace

TEST_F(EventsTest, RunsAreSpentActionsRetriedAndSpentEventsRemoved) {
    EventAction money = action(ActionTypes::ADD_MONEY);
    money.MoneyAmount = 10;
    const auto thrice = event(CheckTypes::TURN_COUNT, {money});
    // The map stands at turn 5, so this event fits at once and runs in each of the three rounds.
    // Three times 10 make the 30 below, and with no run left it is removed.
    thrice->CheckTurnCount = 5;
    thrice->ExecutionsLeft = 3;
    // "Nobody" isn't a player, so the action can't be carried out and the event stays to try
    // again.
    const auto waiting = event(CheckTypes::TURN_COUNT, {action(ActionTypes::ADD_MONEY, "Nobody")});
    const auto early = event(CheckTypes::TURN_COUNT, {money});
    early->DontCheckBeforeTurnCount = 9;
    const auto unlucky = event(CheckTypes::TURN_COUNT, {money});
    unlucky->Chance = 0;
    for (int round = 0; round < 3; ++round) ProcessEvents();
    EXPECT_EQ(finland().EventMoneyToProcess, 30) << "paid with the next income";
    EXPECT_EQ(unlucky->ExecutionsLeft, 0) << "a failed roll spends the run";
    EXPECT_EQ(early->ExecutionsLeft, 1);
    // The unlucky event is still listed although its run is spent: its action was never carried
    // out.
    EXPECT_EQ(field.map().Events, (std::vector{waiting, early, unlucky}));
}

TEST_F(EventsTest, FiltersTellPeopleFromComputers) {
    EventAction money = action(ActionTypes::ADD_MONEY);
    money.MoneyAmount = 10;
    const auto one = event(CheckTypes::ALLIANCE_MADE, {money});
    one->ExecutionsLeft = 5;
    one->HumansOnly = true;
    ProcessSingleEvent(*one, nullptr, nullptr);
    EXPECT_EQ(finland().MoneyAmount, 0);
    finland().IsComputer = false;
    ProcessSingleEvent(*one, nullptr, nullptr);
    EXPECT_EQ(finland().MoneyAmount, 10);
    // A MasterPlayer takes the place of the action's target in the filter. Sweden is a computer,
    // so Finland gets nothing more, though it is now led by a person.
    one->MasterPlayer = "Sweden";
    ProcessSingleEvent(*one, nullptr, nullptr);
    EXPECT_EQ(finland().MoneyAmount, 10);
}

TEST_F(EventsTest, MoneyAndPoints) {
    finland().MoneyAmount = 300;
    finland().FixedIncome = 33;
    EventAction change = action(ActionTypes::ADD_MONEY);
    // 300 less 500 stops at 0 instead of going into debt. Here the money changes at once; under
    // TURN_COUNT it waits in EventMoneyToProcess.
    change.MoneyAmount = -500;
    EXPECT_TRUE(run(change));
    EXPECT_EQ(finland().MoneyAmount, 0);
    change = action(ActionTypes::SET_FIXED_INCOME_PERCENT);
    // 150 percent of 33 is 49.5, cut to 49. The next action reads the same field as an amount and
    // adds 150 to make 199.
    change.MoneyAmount = 150;
    EXPECT_TRUE(run(change));
    EXPECT_EQ(finland().FixedIncome, 49);
    change.Type = ActionTypes::ADD_FIXED_INCOME;
    EXPECT_TRUE(run(change));
    EXPECT_EQ(finland().FixedIncome, 199);
    change = action(ActionTypes::ADD_HQ_POINTS);
    change.HQPointsAmount = 7;
    EXPECT_TRUE(run(change));
    EXPECT_EQ(finland().HighCommandPoints, 7);
}

TEST_F(EventsTest, RelationsChangeOnlyForThoseWhoMayBeDecidedFor) {
    EXPECT_TRUE(run(action(ActionTypes::DECLARE_WAR, "Finland", "Sweden")));
    EXPECT_TRUE(finland().IsAtWarWith(&sweden()));
    // An event doesn't make peace for a person unless ForceHumanApplyEvent is set, so this is
    // refused until Finland is a computer again.
    finland().IsComputer = false;
    EXPECT_FALSE(run(action(ActionTypes::MAKE_PEACE, "Finland", "Sweden")));
    finland().IsComputer = true;
    EXPECT_TRUE(run(action(ActionTypes::MAKE_PEACE, "Finland", "Sweden")));
    EXPECT_FALSE(finland().IsAtWarWith(&sweden()));
    EXPECT_TRUE(run(action(ActionTypes::MAKE_ALLIANCE, "Finland", "Sweden")));
    EXPECT_TRUE(finland().IsAlliedWith(&sweden()));
    EventAction join = action(ActionTypes::FACTION_CHANGE);
    join.TargetFactionName = "Axis";
    EXPECT_TRUE(run(join));
    EXPECT_EQ(finland().Faction, "Axis");
    EXPECT_FALSE(run(join)) << "it is there already";
}

TEST_F(EventsTest, AWarGivesBothASide) {
    const Symbol neutral = Player::DEFAULT_FACTION;
    // Finland attacks Sweden in each row. The ideology of the attacked points to its side, unless
    // the attacker is on it: a Fascist nation attacked by the Axis joins the Allies, and a
    // Communist one attacked by the Communists makes a side of its own, named after itself.
    const struct {
        Symbol attackers, ideology, side;
    } cases[] = {{"Axis", "Fascism", "Allies"},         {neutral, "National Socialism", "Axis"},
                 {neutral, "Communism", "Communists"},  {neutral, "None", "Sweden"},
                 {"Communists", "Communism", "Sweden"}, {"Communists", "Neutral", "Allies"}};
    for (const auto& [attackers, ideology, side] : cases) {
        finland().Faction = attackers;
        sweden().Faction = neutral;
        sweden().Ideology = ideology;
        // The war of the first row isn't ended, yet in the later rows the action must still
        // succeed and give out sides anew.
        EXPECT_TRUE(run(action(ActionTypes::DECLARE_WAR, "Finland", "Sweden")));
        EXPECT_EQ(finland().Faction, attackers == neutral ? Symbol("Finland") : attackers);
        EXPECT_EQ(sweden().Faction, side);
    }
    EXPECT_FALSE(run(action(ActionTypes::DECLARE_WAR, "Norway", "Norway")));
    EXPECT_FALSE(field.player("Norway").IsAtWar());
}

// Three people at one device
TEST_F(EventsTest, EachReadsOfHisNewWarsInHisTurn) {
    field.nation("Denmark");
    for (const auto& player : field.game.listOfPlayers) player->IsComputer = player->Name == "Denmark";
    field.game.offlinePBEM = true;
    TakeTurn(finland());
    Player &norway = field.player("Norway"), &denmark = field.player("Denmark");
    const auto force = [&](EventAction made) {
        const auto one = event(CheckTypes::WAR_DECLARATION, {made});
        // Finland, Sweden and Norway are led by people here, and an event settles their relations
        // only when it is forced to.
        one->ForceHumanApplyEvent = true;
        ProcessSingleEvent(*one, nullptr, nullptr);
    };
    force(action(ActionTypes::DECLARE_WAR, "Finland", "Sweden"));
    EXPECT_TRUE(read(sweden()).contains("declared war"));
    EXPECT_EQ(read(sweden()), "") << "once";
    EXPECT_TRUE(read(finland()).contains("declared war"));
    EXPECT_EQ(read(norway), "");

    // As Finland's friend Denmark fights Sweden, too. A person hears of all his enemies.
    finland().Faction = "Axis";
    // Joining Finland's side brings Denmark into the war with Sweden. Sweden hears of a new enemy,
    // Norway only that Denmark has joined.
    EventAction join = action(ActionTypes::FACTION_CHANGE, "Denmark");
    join.TargetFactionName = "Axis";
    force(join);
    EXPECT_TRUE(denmark.IsAtWarWith(&sweden()));
    EXPECT_TRUE(read(sweden()).contains("Denmark has declared war on"));
    EXPECT_EQ(read(norway), "Denmark  joined : Axis ");
    field.war("Finland", "Iceland");
    join.TargetPlayerName1 = "Norway";
    force(join);
    EXPECT_TRUE(read(norway).contains("at war with: Sweden and Iceland"));
}

TEST_F(EventsTest, AllPeopleReadInTheirTurnsThatANationHasGivenUp) {
    for (const auto& player : field.game.listOfPlayers) player->IsComputer = false;
    field.game.offlinePBEM = true;
    TakeTurn(finland());
    // Unlike peace, a capitulation is carried out for a person without being forced.
    EXPECT_TRUE(run(action(ActionTypes::CAPITULATION, "Sweden")));
    for (const auto& player : field.game.listOfPlayers)
        EXPECT_TRUE(read(*player).contains("Sweden capitulated"));
}

TEST_F(EventsTest, PeopleHearOfTheWarsThatOthersBringThemByHand) {
    Player &norway = field.player("Norway"), &denmark = field.nation("Denmark").player("Denmark");
    for (const auto& player : field.game.listOfPlayers) player->IsComputer = false;
    field.game.offlinePBEM = true;
    TakeTurn(finland());
    DeclareWar(finland(), sweden());
    EXPECT_EQ(read(sweden()), "Finland has declared war on Sweden");
    // Norway answers in its own turn. Joining Finland makes it an enemy of Sweden, and both of
    // them hear of that.
    TakeTurn(norway);
    AcceptInvitation(norway, finland());
    for (Player* one : {&sweden(), &norway}) EXPECT_EQ(read(*one), "Norway has declared war on Sweden");
    // Norway is now bound to Finland, so this war becomes its own. Denmark reads of Finland's
    // declaration and nothing more, while Norway reads about itself.
    DeclareWar(finland(), denmark);
    EXPECT_EQ(read(denmark), "Finland has declared war on Denmark");
    EXPECT_TRUE(norway.IsAtWarWith(&denmark)) << "beside its friend";
    EXPECT_EQ(read(norway), "Norway has declared war on Denmark");
}

TEST_F(EventsTest, PeopleReadWhomTheirFriendsHaveWonOver) {
    Player& denmark = field.nation("Denmark").player("Denmark");
    field.alliance("Finland", "Denmark");
    for (const auto& player : field.game.listOfPlayers) player->IsComputer = false;
    field.game.offlinePBEM = true;
    TakeTurn(field.player("Norway"));
    AcceptInvitation(field.player("Norway"), finland());
    EXPECT_EQ(read(denmark), "Norway has joined the alliance of Finland");
    EXPECT_EQ(read(finland()), "") << "he has his answer";
}

// Others make peace by hand, by an event, or by leaving the side on which they fought.
TEST_F(EventsTest, WhoeverIsLeftToFightAloneReadsOfTheOthersPeace) {
    Player &norway = field.player("Norway"), &denmark = field.nation("Denmark").player("Denmark");
    for (const auto& player : field.game.listOfPlayers) player->IsComputer = false;
    field.game.offlinePBEM = true;
    EventAction byEvent = action(ActionTypes::MAKE_PEACE, "Finland", "Sweden");
    const std::function<void()> ways[] = {
        [&] { ASSERT_FALSE(SignPeace(finland(), sweden()).areRefused()); },
        [&] {
            const auto one = event(CheckTypes::WAR_DECLARATION, {byEvent});
            one->ForceHumanApplyEvent = true;
            ProcessSingleEvent(*one, nullptr, nullptr);
        },
        [&] { ASSERT_FALSE(BuyFactionChange(finland(), Player::DEFAULT_FACTION).areRefused()); }};
    for (const auto& makePeace : ways) {
        // Each way starts from the same state: Finland and Norway on one side and at war with
        // Sweden, and enough money for the last way, which has to be paid for.
        finland().Faction = norway.Faction = "Allies";
        AddAllianceWith(finland(), norway);
        field.war("Finland", "Sweden");
        field.war("Norway", "Sweden");
        finland().MoneyAmount = 1000;
        TakeTurn(finland());
        makePeace();
        EXPECT_FALSE(finland().IsAtWarWith(&sweden()));
        // simplified() takes out extra spaces, so that the three ways can be held to one text.
        for (Player* one : {&sweden(), &norway})
            EXPECT_EQ(read(*one).simplified(), "Finland made peace with Sweden");
        EXPECT_EQ(read(denmark), "") << "he fights neither";
    }
}

TEST_F(EventsTest, WhoLeadsTwoNationsReadsOfOthersPeaceOnce) {
    Player& norway = field.player("Norway");
    for (const auto& player : field.game.listOfPlayers) player->IsComputer = false;
    field.game.isPBEM = true;
    finland().UserId = QUuid::createUuid();
    // Sweden and Norway get the UserId that PlayerSettings holds, so one person leads both;
    // Finland has another. What he has read as Sweden must not come again as Norway.
    sweden().UserId = norway.UserId = PlayerSettings::Instance().UserId = QUuid::createUuid();
    field.war("Finland", "Sweden");
    field.war("Norway", "Sweden");
    finland().MoneyAmount = 1000;
    ASSERT_FALSE(SignPeace(finland(), sweden()).areRefused());
    EXPECT_TRUE(read(sweden()).contains("made peace"));
    EXPECT_EQ(read(norway), "");
}

TEST_F(EventsTest, WhoIsBetrayedReadsWhichOtherWarsEndInHisLanguage) {
    Player& denmark = field.nation("Denmark").player("Denmark");
    for (const auto& player : field.game.listOfPlayers) player->IsComputer = false;
    field.game.offlinePBEM = true;
    finland().Faction = sweden().Faction = "Axis";
    AddAllianceWith(finland(), sweden());
    field.war("Sweden", "Norway");
    field.war("Sweden", "Denmark");
    TakeTurn(finland());
    DeclareWar(finland(), sweden());
    EXPECT_FALSE(sweden().IsAtWarWith(&denmark));
    // The language changes only after the message was made, so its words have to be kept in a form
    // that is turned into text when it is read. English is back before Denmark reads, whose text
    // is expected in it.
    LocalizationManager::SetLanguage(GameLanguages::DE);
    const QString news = read(sweden());
    LocalizationManager::SetLanguage(GameLanguages::EN);
    EXPECT_TRUE(news.contains("nicht mehr im Krieg gegen: Norwegen und Dänemark")) << qPrintable(news);
    EXPECT_TRUE(read(denmark).contains("no longer at war with: Norway and Denmark"));
}

TEST_F(EventsTest, WhatAnOlderSaveHasKeptIsStillRead) {
    finland().IsComputer = false;
    field.map().Date = Date(1940, 6, 22);
    // The older form kept the messages in the property bag as JSON, with no day. Repair() moves
    // them into unreadMessages, gives them the map's date and empties the bag; nations lists who
    // is to read them.
    field.game.ModDataBag().TrySet(
        "Unread messages",
        QString(
            R"([{"country":"France","nations":["Finland"],"other":"","text":"relationship-capitulated\nFrance"}])"));
    field.game.Repair();
    ASSERT_EQ(field.game.unreadMessages.size(), 1u);
    EXPECT_EQ(ReadWords(field.game.unreadMessages[0]->day), "22 June 1940") << "it didn't say when it came";
    EXPECT_EQ(read(finland()), "France France capitulated ");
    EXPECT_TRUE(field.game.ModDataBag().IsEmpty());
}

TEST_F(EventsTest, NobodyRisesAfterACapitulationWhereNobodyDidBefore) {
    sweden().NumberOfPartisansLost = 1000;  // the number by which scenarios forbid partisans
    EXPECT_TRUE(run(action(ActionTypes::CAPITULATION, "Sweden")));
    EXPECT_EQ(sweden().NumberOfPartisansLost, 1000);
}

TEST_F(EventsTest, WhoHasCapitulatedTakesTheSideAgainstWhomHeAttacks) {
    EXPECT_TRUE(run(action(ActionTypes::CAPITULATION, "Sweden")));
    ASSERT_EQ(sweden().Country, "Neutral");
    // The fall leaves Sweden with the Country "Neutral". Put on no side as well, it takes the one
    // against its target: Finland is of the Axis, so Sweden joins the Allies.
    sweden().Faction = Player::DEFAULT_FACTION;
    finland().Faction = "Axis";
    EXPECT_TRUE(run(action(ActionTypes::DECLARE_WAR, "Sweden", "Finland")));
    EXPECT_EQ(sweden().Faction, "Allies");
    EXPECT_EQ(finland().Faction, "Axis");
}

TEST_F(EventsTest, WhoChangesSidesGoesOnWithHisWarAgainstAPersonWithoutFriendsThere) {
    Player& norway = field.player("Norway");
    norway.Faction = "Allies";
    sweden().IsComputer = false;
    EventAction join = action(ActionTypes::FACTION_CHANGE);
    join.TargetFactionName = "Allies";
    // The pass without a friend has to come first, since the alliance with Norway is not undone.
    // Only a friend among the Allies lets Sweden out of the war with a nation that joins them.
    for (const bool hasFriend : {false, true}) {
        // Puts Finland back on the other side and, with false, without its wars, so that both
        // passes begin alike.
        ChangeFaction(finland(), "Axis", false);
        field.war("Finland", "Sweden");
        if (hasFriend) AddAllianceWith(sweden(), norway);
        EXPECT_TRUE(run(join));
        EXPECT_TRUE(finland().IsAlliedWith(&norway));
        EXPECT_EQ(finland().IsAtWarWith(&sweden()), !hasFriend);
    }
}

TEST_F(EventsTest, TellsOfRelationsOnlyWhenTheyHaveChanged) {
    PortRecorder told;
    for (const ActionTypes type :
         {ActionTypes::DECLARE_WAR, ActionTypes::MAKE_PEACE, ActionTypes::MAKE_ALLIANCE}) {
        // Repeating an action succeeds each time, but the 9 runs give only 3 messages, one for
        // each kind of change.
        for (int i = 0; i < 3; ++i) EXPECT_TRUE(run(action(type, "Finland", "Sweden")));
    }
    EXPECT_EQ(told.calls().filter("ShowRelationshipChangeMessage").size(), 3);
}

TEST_F(EventsTest, PeaceByEventHoldsLikeASignedOne) {
    field.war("Finland", "Sweden");
    run(action(ActionTypes::MAKE_PEACE, "Finland", "Sweden"));
    run(action(ActionTypes::MAKE_PEACE, "Finland", "Norway"));
    EXPECT_TRUE(sweden().HasTruceWith(finland()));
    EXPECT_FALSE(finland().HasTruceWith(field.player("Norway"))) << "there was no war";
}

TEST_F(EventsTest, NewsReachesWhomItConcerns) {
    const auto news = [&](const char* text, const char* reader = "") {
        EventAction made = action(ActionTypes::SHOW_MESSAGE, reader);
        made.MessageText = text;
        return made;
    };
    // Hides the fixture's read(). The exchange takes the messages out and leaves the list empty,
    // so each call counts only its own.
    const auto read = [&](std::vector<EventAction> actions, bool isForComputers) {
        const auto one = event(CheckTypes::TURN_COUNT, actions);
        one->AIonly = isForComputers;
        ProcessEvents();
        EXPECT_TRUE(one->FullyProcessed());
        return int(std::exchange(field.game.unreadMessages, {}).size());
    };
    const EventAction finnish = action(ActionTypes::ADD_MONEY),
                      swedish = action(ActionTypes::ADD_MONEY, "Sweden");
    Seats::now().SitDown(&sweden());
    sweden().IsComputer = false;
    // A message shares the fate of the action before it. Finland's is carried out for a computer,
    // so both messages are shown; in the next event Sweden's is left out for a person, and the two
    // after it are dropped.
    EXPECT_EQ(read({finnish, news("Done"), news("And more")}, true), 2);
    EXPECT_EQ(read({finnish, swedish, news("Left out"), news("Too")}, true), 0);
    EXPECT_EQ(read({swedish, news("Done")}, false), 1);
    EXPECT_EQ(read({news("Ours", "Sweden")}, false), 1);
    EXPECT_EQ(read({news("Theirs", "Finland")}, false), 0) << "though it is Finland's turn";
    EXPECT_EQ(read({news("Theirs", "Estonia")}, false), 0) << "which has left the game";
    EXPECT_EQ(read({news("")}, false), 0);
}

TEST_F(EventsTest, LandChangesHandsAndShape) {
    const Unit &garrison = field.put("Sweden", Kinds::Infantry(), 4, 0),
               &plane = field.put("Finland", Kinds::Plane(), 4, 0);
    EventAction change = action(ActionTypes::CHANGE_VP_OWNERSHIP);
    change.PosX = 4;
    field.at(4, 0).PrimaryObjective = true;
    Towns::now().majorVPsAmount = 2;
    EXPECT_TRUE(run(change));
    EXPECT_EQ(field.at(4, 0).ownerPlayer, &finland());
    EXPECT_EQ(Turn::now().majorTownsHeld, 1) << "at once";
    // The old owner's unit goes back to the reserve with its link to the map cleared, while
    // Finland's plane on the same hex stays.
    EXPECT_TRUE(garrison.IsReserve && !garrison.unitGO && !field.at(4, 0).GroundUnit);
    EXPECT_EQ(field.map().Notifications.back()->Description, garrison.WriteName()) << "its owner reads so";
    EXPECT_TRUE(plane.unitGO) << "its new owner's army stays";
    const Unit& conqueror = field.put("Finland", Kinds::Infantry(), 4, 0);
    EXPECT_TRUE(run(change));
    EXPECT_TRUE(conqueror.unitGO) << "the town was Finland's already";
    field.at(0, 0).PrimaryObjective = true;
    // Turku goes to Sweden so that Lund is the only major town that Finland holds. When Lund stops
    // being a town, the total falls from 2 to 1 and Finland's count from 1 to 0.
    field.at(0, 0).ownerPlayer = &sweden();
    change.Type = ActionTypes::REMOVE_VP;
    EXPECT_TRUE(run(change));
    EXPECT_EQ(Towns::now().majorVPsAmount, 1) << "nobody has to hold it any more";
    EXPECT_EQ(Turn::now().majorTownsHeld, 0) << "nor does it count for anybody";
    field.at(0, 0).PrimaryObjective = false;
    EXPECT_FALSE(field.at(4, 0).IsVictoryPoint || field.at(4, 0).tileGO->extras()->flagGO);
    change.Type = ActionTypes::ADD_VP;
    change.PosX = 1;
    EXPECT_TRUE(run(change));
    EXPECT_EQ(Towns::now().victoryPoints.size(), 2u);
    change.Type = ActionTypes::SET_TILE_NAME;
    change.CityName = "Vaasa";
    EXPECT_TRUE(run(change));
    EXPECT_EQ(field.at(1, 0).tileGO->extras()->cityName, "Vaasa");
    change.PosX = 99;
    EXPECT_FALSE(run(change)) << "a hex that the map lacks";
}

TEST_F(EventsTest, ReinforcementsThatArriveAfterOthersWereReadOfAreNewsAgain) {
    OwnCatalogue catalogue;
    catalogue.add(Kinds::Infantry(), "Jaegers");
    const EventAction arrival = reinforcement(ActionTypes::ADD_UNIT_RESERVE, "Jaegers");
    const auto& news = field.map().Notifications;
    // Arrivals are gathered in one line, their names parted by a semicolon, for as long as it
    // hasn't been shown. After that a new line begins, or the third unit would go unnoticed.
    EXPECT_TRUE(run(arrival) && run(arrival));
    ASSERT_EQ(news.size(), 1u);
    EXPECT_EQ(news[0]->Description, "Jaegers;Jaegers");
    news[0]->HasBeenShown = true;
    EXPECT_TRUE(run(arrival));
    ASSERT_EQ(news.size(), 2u);
    EXPECT_EQ(news[1]->Description, "Jaegers");
}

TEST_F(EventsTest, ReinforcementsThatTheirOwnerHasDeployedAreNoNewsForHisNextTurn) {
    OwnCatalogue catalogue;
    catalogue.add(Kinds::Infantry(), "Jaegers");
    catalogue.add(Kinds::Plane(), "Fighters");
    for (const char* name : {"Jaegers", "Fighters", "Jaegers"})
        EXPECT_TRUE(run(reinforcement(ActionTypes::ADD_UNIT_RESERVE, name)));
    const auto& news = field.map().Notifications;
    const auto units = finland().ListOfUnits;
    ASSERT_EQ(units.size(), 3u);
    // What is left after the first and the second unit. Deploying one of the Jaegers strikes the
    // name once, not for both units that bear it, and after the third unit the empty line is
    // removed altogether.
    const QString left[] = {"Fighters;Jaegers", "Jaegers"};
    for (int column = 0; column < 3; ++column) {
        ASSERT_EQ(news.size(), 1u);
        if (column > 0) {
            EXPECT_EQ(news[0]->Description, left[column - 1]);
        }
        TileGO& hex = *field.at(column, 3).tileGO;
        ASSERT_TRUE(SpawnUnit(hex, units[size_t(column)], {.hexes = {&hex}}));
    }
    EXPECT_TRUE(news.empty());
}

TEST_F(EventsTest, ReinforcementsOnTheMapStayNewsWhateverTheirOwnerDeploys) {
    OwnCatalogue catalogue;
    catalogue.add(Kinds::Infantry(), "Jaegers");
    // SPAWN_UNIT puts the unit straight on the map, so its line isn't waiting for anything to be
    // deployed.
    EXPECT_TRUE(run(reinforcement(ActionTypes::SPAWN_UNIT, "Jaegers")));
    const auto bought = std::make_shared<Unit>(*finland().ListOfUnits.back());
    // The copy still points at the first unit's place on the map and has to be cut loose. With a
    // PricePaid it is a bought unit that merely shares the name, and the news isn't about it.
    bought->unitGO = nullptr;
    bought->IsReserve = true;
    bought->PricePaid = bought->Cost;
    TileGO& hex = *field.at(2, 3).tileGO;
    ASSERT_TRUE(SpawnUnit(hex, bought, {.hexes = {&hex}}));
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_EQ(field.map().Notifications[0]->Description, "Jaegers");
}

TEST_F(EventsTest, NewGroundHasNoneOfTheOldDamage) {
    Tile& bridge = field.at(2, 2);
    bridge.Bridge = bridge.IsBridgeDestroyed = true;
    bridge.NumberOfTurnsAtLowProd = 5;
    EventAction fill = action(ActionTypes::SET_TILE);
    fill.PosX = fill.PosY = 2;
    fill.TileName = "Plain";
    fill.TileSeason = "Summer";
    EXPECT_TRUE(run(fill));
    EXPECT_FALSE(bridge.Bridge || bridge.IsBridgeDestroyed || bridge.NumberOfTurnsAtLowProd);
}

TEST_F(EventsTest, TheLastTownToBeHeldStaysAGoalSoThatTheWarEnds) {
    auto& goals = field.map().listOfVPThatNeedsToBeHeld;
    // Finland has to hold both Turku and Lund. Striking the first takes it off the goals; the last
    // one stays, for an empty list would leave no town to judge the war by.
    for (const int column : {0, 4}) goals.insert(field.map().TilesTable.at(column, 0), "Finland");
    EventAction strike = action(ActionTypes::REMOVE_VP);
    EXPECT_TRUE(run(strike));
    ASSERT_EQ(goals.size(), 1u);
    EXPECT_EQ(goals.begin()->first->CityName, "Lund");
    strike.PosX = 4;
    EXPECT_TRUE(run(strike));
    EXPECT_EQ(goals.size(), 1u);
    // Turn 5 is past the limit of 4, so the goal is judged now.
    field.map().NumberOfTurnsToWin = 4;
    EXPECT_TRUE(HasLostByConditions(finland())) << "nobody has held it";
}

TEST_F(EventsTest, ACountryThatTakesAnotherNameKeepsItsLand) {
    EventAction rename = action(ActionTypes::COUNTRY_CHANGE);
    rename.TargetCountryName = "Karelia";
    field.at(4, 0).OriginalCountryOwner = "Finland";  // a Finnish town that Sweden occupies
    // An event tied to Finland, to see that its MasterPlayer follows the new name; otherwise it
    // would go on naming a country that is gone.
    const auto later = event(CheckTypes::TURN_COUNT, {});
    later->MasterPlayer = "Finland";
    EXPECT_TRUE(run(rename));
    EXPECT_EQ(field.at(0, 0).OriginalCountryOwner, "Karelia");
    EXPECT_EQ(field.at(4, 0).OriginalCountryOwner, "Karelia");
    EXPECT_EQ(later->MasterPlayer, "Karelia");
}

TEST_F(EventsTest, ANationUnderAnotherFlagKnowsWhatThatCountryProduces) {
    OwnCatalogue catalogue;
    catalogue.add(Kinds::Infantry(), "Jaegers", "Karelia");
    // The catalogue knows only Karelia's Jaegers. Under the new flag Finland has them researched,
    // and the half-done research into Ski troops, which Karelia lacks, is given back as one whole
    // point.
    UnitClasses::now().listOfAllUnits = *catalogue.units;
    Rules::now().research = true;
    finland().CurrentUnitsResearch = OrderedMap<Symbol, float>{{"Ski troops", 0.5f}};
    finland().NumberOfAvailableResearchPoints = 0;
    EventAction rename = action(ActionTypes::COUNTRY_CHANGE);
    rename.TargetCountryName = "Karelia";
    EXPECT_TRUE(run(rename));
    EXPECT_TRUE(HasResearched(finland(), "Jaegers")) << "or its store is empty";
    EXPECT_EQ(finland().NumberOfAvailableResearchPoints, 1) << "there are no ski troops in Karelia";
}

TEST_F(EventsTest, ATownIsLostByWhoeverHoldsIt) {
    field.nation("Norway").town("Oslo", 0, 2);
    EventAction take = action(ActionTypes::CHANGE_VP_OWNERSHIP);
    take.PosY = 2;
    // The two players handed over belong to what set the event off, Finland taking from Sweden.
    // The action takes Oslo, so the loss has to be told to its holder, Norway.
    ProcessSingleEvent(*event(CheckTypes::VP_LOSS, {take}), &finland(), &sweden());  // Lund has fallen
    QStringList losers;
    for (const auto& note : field.map().Notifications) {
        if (note->Type == NotificationTypes::TERRITORY_LOSS) losers << note->OwnerName.text();
    }
    EXPECT_EQ(losers, QStringList("Norway"));
}

TEST_F(EventsTest, TownsThatAnEventGivesToANationShareALineOfItsNews) {
    field.nation("Norway").town("Oslo", 0, 2).town("Narvik", 2, 2);
    EventAction oslo = action(ActionTypes::CHANGE_VP_OWNERSHIP), narvik = oslo;
    oslo.PosY = narvik.PosY = narvik.PosX = 2;
    ProcessSingleEvent(*event(CheckTypes::TURN_COUNT, {oslo, narvik}), nullptr, nullptr);
    const auto& news = field.map().Notifications;
    ASSERT_EQ(news.size(), 2) << "one for Norway, one for the winner";
    for (const auto& line : news) EXPECT_EQ(line->Description, "0:2;2:2");
}

TEST_F(EventsTest, AnEventForComputersThatNamesWhoPaysSparesAllPeople) {
    EventAction change = action(ActionTypes::CHANGE_VP_OWNERSHIP);
    change.PosX = 4;
    sweden().IsComputer = false;
    // Norway comes first, since Finland's pass takes the town. With Norway as MasterPlayer, Lund
    // stays with Sweden, a person; with Finland, who gains by it, the town changes hands. Either
    // way the event counts as done.
    for (const char* payer : {"Norway", "Finland"}) {
        const auto one = event(CheckTypes::TURN_COUNT, {change});
        one->AIonly = true;
        one->MasterPlayer = payer;
        ProcessSingleEvent(*one, nullptr, nullptr);
        EXPECT_TRUE(one->FullyProcessed());
        EXPECT_EQ(field.at(4, 0).ownerPlayer == &sweden(), one->MasterPlayer == "Norway");
    }
}

TEST_F(EventsTest, NationsComeAndGoWithTheirTurn) {
    EventAction change = action(ActionTypes::ADD_PLAYER);
    change.TargetCountryName = "Estonia";
    change.TargetFactionName = "Allies";
    // An index beyond the end of the list puts the new nation last, which is where it is looked
    // for below.
    change.PlayerIndex = 200;
    EXPECT_TRUE(run(change));
    Player* estonia = field.game.listOfPlayers.back().get();
    EXPECT_EQ(estonia->Country, "Estonia");
    EXPECT_EQ(estonia->Faction, "Allies");
    for (const auto& player : field.game.listOfPlayers) player->IsComputer = false;  // computers would play
    field.game.gameFinishedButContinue = true;  // Sweden alone still holds a town
    sweden().MoneyAmount = 0;
    field.at(4, 0).MoneyProductionPerTurn = 50;
    field.at(4, 0).NumberOfTurnsSinceVPGotCaptured = 255;
    EXPECT_TRUE(run(action(ActionTypes::REMOVE_PLAYER)));
    EXPECT_EQ(field.game.TryFindPlayerByName("Finland"), nullptr);
    // Passing the turn on may take until the next frame, so one is run before looking.
    Host::Frame(0.01);
    EXPECT_EQ(Turn::now().currPlayer, &sweden());
    EXPECT_TRUE(sweden().IsPlaying && sweden().IsPlayingFirst);
    EXPECT_EQ(field.map().turnCount, 5) << "it goes on with the round that Finland opened";
    EXPECT_GT(sweden().MoneyAmount, 0) << "its turn begins like any other";
    // The inner assignment yields false, so Sweden stops playing and Norway starts. With Estonia
    // popped off, Norway is the last in the list, and after it the turn goes back to Sweden in
    // round 6.
    field.player("Norway").IsPlaying = !(sweden().IsPlaying = false);
    Turn::now().currPlayer = &field.player("Norway");
    field.game.listOfPlayers.pop_back();
    EXPECT_TRUE(run(action(ActionTypes::REMOVE_PLAYER, "Norway")));
    Host::Frame(0.01);
    EXPECT_EQ(Turn::now().currPlayer, &sweden());
    EXPECT_EQ(field.map().turnCount, 6) << "the last one gone, a new round begins";
}

TEST_F(EventsTest, WhoFollowsTwoNationsThatLeaveAtOnceGoesOnWithTheirRound) {
    field.nation("Denmark");
    for (const auto& player : field.game.listOfPlayers) player->IsComputer = false;
    field.game.gameFinishedButContinue = true;
    // Both leave before a frame runs. Sweden, who would have followed Finland, is passed over, and
    // as Norway is still to play, the round stays the fifth.
    EXPECT_TRUE(run(action(ActionTypes::REMOVE_PLAYER)) && run(action(ActionTypes::REMOVE_PLAYER, "Sweden")));
    Host::Frame(0.01);
    EXPECT_EQ(Turn::now().currPlayer, &field.player("Norway"));
    EXPECT_EQ(field.map().turnCount, 5);
}

TEST_F(EventsTest, AWarIsLostWhenItsLastPersonIsOutOfTheGame) {
    std::vector<GameOutcomes> ends;
    PortInstallations ports;
    ports.Install(Shell::EndTheGame, [&](GameOutcomes outcome) {
        ends.push_back(outcome);
        Session::now().isOver = true;
    });
    finland().IsComputer = false;
    // Taken beforehand, because finland() looks the player up by name and may no longer find him
    // after the removal. The person at the screen has to stay the same one.
    Player& person = finland();
    Seats::now().SitDown(&person);
    EXPECT_TRUE(run(action(ActionTypes::REMOVE_PLAYER)));
    EXPECT_EQ(ends, std::vector{GameOutcomes::DEFEAT});
    EXPECT_EQ(Seats::now().reader(), &person);
}

TEST_F(EventsTest, EventsThatAnswerEachOtherComeToAnEnd) {
    // Makes an event for when one turns to Norway, in which other does the same. With Finland and
    // Sweden crossed over, each answer could set off the next.
    const auto answer = [&](CheckTypes trigger, ActionTypes type, const char* one, const char* other) {
        const auto made = event(trigger, {action(type, other, "Norway")});
        made->Player1Check = one;
        made->Player2Check = "Norway";
        made->ExecutionsLeft = 1000;
    };
    for (const auto& [trigger, type] : {std::pair(CheckTypes::WAR_DECLARATION, ActionTypes::DECLARE_WAR),
                                        std::pair(CheckTypes::ALLIANCE_MADE, ActionTypes::MAKE_ALLIANCE)}) {
        for (int i = 0; i < 10; ++i) {  // if each could answer each again, these would run millions of times
            answer(trigger, type, "Finland", "Sweden");
            answer(trigger, type, "Sweden", "Finland");
        }
        EXPECT_TRUE(run(action(type, "Finland", "Norway")));
    }
    // Only Finland was told to make the alliance, so Sweden has it from an answering event: the
    // chain ran, and it stopped.
    EXPECT_TRUE(sweden().IsAlliedWith(&field.player("Norway")));
}

TEST_F(EventsTest, TheEndIsLookedForOnceTheEventIsOver) {
    int ends = 0;
    PortInstallations ports;
    ports.Install(Shell::EndTheGame, [&](GameOutcomes) { ++ends; });
    finland().Faction = "Axis";
    sweden().Faction = field.player("Norway").Faction = "Allies";
    // After the first action Finland and Sweden are both of the Axis and hold both towns, which
    // would end the war. The second gives Lund to Norway of the Allies, so looking for the end
    // between the two would find one too early.
    EventAction join = action(ActionTypes::FACTION_CHANGE, "Sweden");
    join.TargetFactionName = "Axis";
    EventAction take = action(ActionTypes::CHANGE_VP_OWNERSHIP, "Norway");
    take.PosX = 4;
    ProcessSingleEvent(*event(CheckTypes::WAR_DECLARATION, {join, take}), nullptr, nullptr);
    EXPECT_EQ(ends, 0) << "Norway holds Lund";
    take.PosX = 0;
    ProcessSingleEvent(*event(CheckTypes::WAR_DECLARATION, {take}), nullptr, nullptr);
    EXPECT_EQ(ends, 1);
}

TEST_F(EventsTest, HistoryThatLeftSomebodyOutDoesntCatchUpWithWhoFollowsHim) {
    EventAction money = action(ActionTypes::ADD_MONEY);
    money.MoneyAmount = 10;
    // The first round passes Finland by, as a person leads it, and is the event's only one. When a
    // computer leads Finland in the next round, it must not be paid late.
    event(CheckTypes::TURN_COUNT, {money})->AIonly = true;
    finland().IsComputer = false;
    ProcessEvents();
    finland().IsComputer = true;
    ProcessEvents();
    EXPECT_EQ(finland().EventMoneyToProcess, 0);
}

TEST_F(EventsTest, WhoHasChangedSidesIsNotPutBackByWhatHasLongComeTrue) {
    EventAction join = action(ActionTypes::FACTION_CHANGE);
    join.TargetFactionName = "Axis";
    event(CheckTypes::TURN_COUNT, {join});
    // Finland is in the Axis already, so the first round has nothing to change but still settles
    // the event. Were it kept for another try, like the one for "Nobody" above, the second round
    // would undo the change of sides.
    finland().Faction = "Axis";
    ProcessEvents();
    finland().Faction = "Allies";
    ProcessEvents();
    EXPECT_EQ(finland().Faction, "Allies");
}

TEST_F(EventsTest, ANationThatLeavesTakesItsArmyAndPassesOnItsLand) {
    field.war("Finland", "Norway");
    // The land goes to an ally first, then to an enemy, then to nobody. Sweden gets Turku from
    // Finland, Norway gets it from Sweden, and when Norway goes, Denmark is neither friend nor
    // foe.
    AddAllianceWith(finland(), sweden());
    field.put("Finland", Kinds::Tank(), 3, 1);
    EXPECT_TRUE(run(action(ActionTypes::REMOVE_PLAYER)));
    EXPECT_EQ(field.at(3, 1).GroundUnit, nullptr);
    EXPECT_EQ(field.at(0, 0).OwnerName, "Sweden");
    EXPECT_EQ(field.at(0, 0).ownerPlayer, &sweden());
    EXPECT_FALSE(field.player("Norway").IsAtWar());
    field.nation("Denmark");
    field.war("Norway", "Sweden");
    EXPECT_TRUE(run(action(ActionTypes::REMOVE_PLAYER, "Sweden")));
    EXPECT_EQ(field.at(0, 0).OwnerName, "Norway") << "it had no ally, so an enemy moves in";
    EXPECT_TRUE(run(action(ActionTypes::REMOVE_PLAYER, "Norway")));
    EXPECT_TRUE(field.at(0, 0).OwnerName.isEmpty() && !field.at(0, 0).ownerPlayer) << "nor an enemy";
}

TEST_F(EventsTest, ACapitulationHandsTheNamedNationToItsConqueror) {
    field.war("Finland", "Sweden");
    field.put("Sweden", Kinds::Tank(), 3, 1);
    sweden().MoneyAmount = 500;
    // The action names Sweden, while the players handed over are Finland and Norway. Sweden falls,
    // Finland as the winner gets its town, and Norway keeps its Country.
    const auto end = event(CheckTypes::VP_LOSS, {action(ActionTypes::CAPITULATION, "Sweden")});
    ProcessSingleEvent(*end, &finland(), &field.player("Norway"));
    EXPECT_EQ(field.at(4, 0).ownerPlayer, &finland());
    EXPECT_EQ(sweden().MoneyAmount, 0);
    EXPECT_TRUE(sweden().ListOfUnits.empty());
    EXPECT_EQ(field.at(3, 1).GroundUnit, nullptr);
    EXPECT_EQ(field.player("Norway").Country, "Norway");
}

TEST_F(EventsTest, WhoHasLeftTheGameTakesNothingMore) {
    field.war("Finland", "Sweden");
    // Finland is removed by the first action and yet handed over as the winner. Sweden still
    // falls, but Lund stays with it.
    const auto end = event(CheckTypes::VP_LOSS, {action(ActionTypes::REMOVE_PLAYER, "Finland"),
                                                 action(ActionTypes::CAPITULATION, "Sweden")});
    ProcessSingleEvent(*end, &finland(), &sweden());
    EXPECT_EQ(field.at(4, 0).OwnerName, "Sweden");
    EXPECT_EQ(sweden().Country, "Neutral");
    EXPECT_EQ(sweden().FamiliarName(), "Sweden");
}

TEST_F(EventsTest, AFallenNationLeavesItsTownsToWhomTheScenarioNames) {
    field.nation("Yugoslavia").town("Zagreb", 0, 2).town("Belgrade", 2, 2);
    for (const int column : {0, 2}) field.at(column, 2).OriginalCountryOwner = "Yugoslavia";
    field.war("Finland", "Yugoslavia");
    field.war("Finland", "Sweden");
    finland().Faction = "Axis";
    Rules::now().historicalFocus = true;
    // This event has no check and no action; it serves as a will. It leaves the town at (0, 2) of
    // Player1Check to Player2Check, so Croatia comes into being with Zagreb, while Belgrade goes
    // to the conqueror.
    const auto will = event(CheckTypes::NONE, {});
    will->Player1Check = "Yugoslavia";
    will->Player2Check = "Croatia";
    will->VPsToBeLost = {{0, 2}};
    const auto end = event(CheckTypes::VP_LOSS, {action(ActionTypes::CAPITULATION, "Yugoslavia")});
    ProcessSingleEvent(*end, &finland(), &field.player("Yugoslavia"));
    const Player& croatia = *field.at(0, 2).ownerPlayer;
    EXPECT_EQ(croatia.Country, "Croatia");
    EXPECT_TRUE(croatia.IsAtWarWith(&sweden())) << "as its friends are";
    EXPECT_EQ(field.at(2, 2).ownerPlayer, &finland());
}

TEST_F(EventsTest, VictoryIsThatOfThePersonWhoPlays) {
    std::vector<GameOutcomes> ends;
    // The function holds a reference to a local vector, so it has to be taken out of the port
    // again on the last line.
    Shell::EndTheGame.install([&](GameOutcomes outcome) { ends.push_back(outcome); });
    finland().Faction = "Axis";
    sweden().Faction = "Allies";
    CheckIfEndOfScenario();
    EXPECT_TRUE(ends.empty());
    // Now one side holds both towns. The same state is a victory for Finland's side and, once
    // Sweden sits at the screen, a defeat.
    field.at(4, 0).ownerPlayer = &finland();
    CheckIfEndOfScenario();
    Seats::now().SitDown(&sweden());
    CheckIfEndOfScenario();
    EXPECT_EQ(ends, (std::vector{GameOutcomes::VICTORY, GameOutcomes::DEFEAT}));

    // The outcome is that of the person at the screen, whoever has the turn when the time is up.
    ends.clear();
    Map& map = field.map();
    field.at(4, 0).ownerPlayer = &sweden();
    // In turn 5 the time is not yet up; in turn 6 the Axis is judged. With 0 of 100 damage it has
    // failed, so Sweden wins; with 100 it has made it, so Sweden loses. With Lund as the goal
    // instead, Sweden wins because it holds the town.
    map.NumberOfTurnsToWin = 5;
    map.NumberOfDamageToWin = 100;
    map.DamageToWinFaction = "Axis";
    CheckIfEndOfScenario();
    EXPECT_TRUE(ends.empty());
    map.turnCount = 6;
    CheckIfEndOfScenario();
    finland().TotalDamageDealt = 100;
    CheckIfEndOfScenario();
    map.NumberOfDamageToWin = 0;
    map.listOfVPThatNeedsToBeHeld.insert(map.TilesTable.at(4, 0), "Axis");
    CheckIfEndOfScenario();
    EXPECT_EQ(ends, (std::vector{GameOutcomes::VICTORY, GameOutcomes::DEFEAT, GameOutcomes::VICTORY}));

    ends.clear();
    field.at(4, 0).ownerPlayer = &field.player("Norway");
    field.player("Norway").Faction = Player::DEFAULT_FACTION;
    CheckIfEndOfScenario();
    EXPECT_EQ(ends, (std::vector{GameOutcomes::VICTORY})) << "the Axis lost it, though not to the Allies";
    *map.listOfVPThatNeedsToBeHeld.find(map.TilesTable.at(4, 0)) = Player::DEFAULT_FACTION;
    CheckIfEndOfScenario();
    EXPECT_EQ(ends.back(), GameOutcomes::DEFEAT) << "who takes no side had to hold it, and did";

    ends.clear();
    map.listOfVPThatNeedsToBeHeld = {};
    field.put("Finland", Kinds::Tank(), 1, 1);
    // The tank is entered as not yet killed. The time is already up, so those who hunt it have
    // lost.
    map.listOfUnitsThatNeedToBeKilled[field.at(1, 1).GroundUnit] = false;
    CheckIfEndOfScenario();
    EXPECT_EQ(ends, (std::vector{GameOutcomes::DEFEAT})) << "the hunted are alive, whoever holds the towns";
    Shell::EndTheGame.install({});
}
