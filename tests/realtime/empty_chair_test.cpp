/*
 * Lets time pass without any touch by Mika and checks when his program gives up his place in a
 * room, and when it must not. Host::Frame passes a long time in a single frame, and Host::RunFor
 * lets the program run on for a while. The idle times of the two add up, and are counted in
 * seconds. Guests of the pretend hall supply what the decision hangs on: who is there, who is
 * ready and whose turn it is. Where Mika has been sent away, the window that is left open offers
 * him the way back.
 */
#include "battle/turn/turn_manager.h"
#include "calls/tell.h"
#include "core/persistence/object_blob.h"
#include "core/players/turn.h"
#include "host/input.h"
#include "i18n/translate.h"
#include "realtime/evenings.h"
#include "ui/battle/units/command_bar.h"
#include "ui/dialogs.h"

using EmptyChair = Evenings;

// Mika has gone to bed with the battle open, in his turn.
TEST_F(EmptyChair, AProgramThatWasLeftOpenGivesWayToWhoeverWaits) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    Host::Frame(590);
    Host::RunFor(1);
    EXPECT_TRUE(client.room()) << "he may be reading";
    // By now 691 seconds have passed, more than the 600 allowed, but with Anna gone there is
    // nobody for whom to make room. Her return below is what sets the departure going.
    anna.Say("leave", {{"stay", true}});
    Host::Frame(100);
    Host::RunFor(1);
    EXPECT_TRUE(client.room()) << "nobody waits";
    anna.Say("join", {{"room", room}});
    hall->behind = 18;  // his program asks again and again whether the line is there
    Host::RunFor(31);
    EXPECT_FALSE(client.room());
    EXPECT_EQ(anna.texts["member"]["waits"].toInt(), 60) << "then the computer plays";
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();  // the next morning
    Host::RunFor(1);
    EXPECT_TRUE(client.room());
}

TEST_F(EmptyChair, WhoeverTouchesNothingInHisTurnIsAwaitedByHisFriends) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    // Read from the last news of a member that Anna got, so it shows what the others are told, not
    // what Mika's own program believes.
    const auto minutes = [&anna] { return anna.texts["member"]["properties"].toObject()["Aw"].toInt(); };
    Host::Frame(110);
    Host::RunFor(0.1);
    EXPECT_EQ(minutes(), 0) << "he may be reading";
    // That makes 120 seconds without a touch, from which on the others see a countdown. Another 60
    // seconds take it from 9 to 8, and a mere scroll puts it back to 0.
    Host::Frame(10);
    Host::RunFor(0.1);
    EXPECT_EQ(minutes(), 9);
    Host::Frame(60);
    Host::RunFor(0.1);
    EXPECT_EQ(minutes(), 8);
    Input::Scroll(1);
    Host::RunFor(0.1);
    EXPECT_EQ(minutes(), 0);

    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    TurnManager::instance->NextTurn();
    Host::RunFor(1);
    // Now the other way round: Anna announces 9 minutes, and Mika's command bar counts down by
    // itself from 9:00.
    anna.Say("set", {{"me", QJsonObject{{"Aw", 9}}}});
    Host::RunFor(0.1);
    EXPECT_EQ(CommandBar::instance->playing.text(), "Waiting for Anna 8:59");
}

// Mika has read a book in Anna's turn, and she is back after her seat has waited in vain.
TEST_F(EmptyChair, NobodyIsSentAwayAsHisTurnBegins) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    TurnManager::instance->NextTurn();
    Host::Frame(700);
    hall->rooms.Lose(anna);
    // In milliseconds: just over five minutes, after which Tick() gives up her seat and she has to
    // join anew.
    hall->now += 301'000;
    hall->rooms.Tick();
    hall->rooms.Enter(anna);
    anna.Say("join", {{"room", room}});
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    Host::RunFor(1);
    // Anna has no program here, so her call is put together by hand: whom it is for, the length of
    // the name in one byte, the name and the packed arguments.
    const QByteArray ends = Calls::EndTurn::kName;
    hall->rooms.HearBytes(anna, SentTo::Write(SentTo::kAll) + char(ends.size()) + ends +
                                    Utils::ConvertObjectToByteArray(Peers::Arguments{}));
    ASSERT_TRUE(Host::RunUntil([] { return Turn::now().currPlayer->IsLocalClientPlayer(); }));
    // The 700 seconds that he sat through in Anna's turn don't count. Only 40 + 561 = 601 seconds
    // of his own turn send him away.
    Host::RunFor(40);
    EXPECT_TRUE(client.room());
    Host::RunFor(561);
    EXPECT_FALSE(client.room());
}

TEST_F(EmptyChair, AProgramThatWasLeftOpenInTheLobbyLeavesItToHisFriends) {
    Hall::Guest anna(*hall, "Anna");
    HostWarOfThree(anna);
    Input::Scroll(1);  // the last touch: he hosts it anew
    Wait();
    anna.Say("leave", {});
    HostWarOfThree(anna);
    Host::Frame(700);
    Host::RunFor(1);
    EXPECT_TRUE(client.room()) << "she waits for somebody else, too";
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    Host::Frame(601);
    EXPECT_TRUE(client.room()) << "she can't play alone";
    Hall::Guest olga(*hall, "Olga");
    Enter(olga);
    olga.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
    Wait();
    // Leaving must work without an answer from the service. The hall finds out by itself and hands
    // the room to another host.
    hall->isReachable = false;  // his laptop wakes, and has yet to find the network
    Host::Frame(601);
    EXPECT_FALSE(client.room());
    EXPECT_EQ(anna.texts["room"]["master"].toInt(), 3);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();
    // He agrees to return while there is still no network, so one failed attempt may not be the
    // end of it.
    Host::RunFor(1);
    hall->isReachable = true;
    Host::RunFor(5);
    EXPECT_TRUE(client.room());
}

// Mika has hosted the war, and reads until somebody comes.
TEST_F(EmptyChair, WhoeverWaitsInHisLobbyStaysThere) {
    menu.CreateRoom(WarOfThree().game, "", {});
    Wait();
    Host::Frame(700);
    Hall::Guest anna(*hall, "Anna");
    Enter(anna);
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    // The 700 seconds passed before anybody had come, and may not be held against him as soon as
    // Anna is ready.
    Host::RunFor(40);
    EXPECT_TRUE(client.room());
}

// Mika is ready. Anna, who hosts the war, may wait for somebody else.
TEST_F(EmptyChair, NobodyWaitsForAGuestWhoIsReady) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    HostRoom(anna, "Anna1", OfWar(7));
    client.JoinRoom("Anna1");
    Wait();
    client.SetMyProperties({{"Rdy", true}});
    olga.Say("join", {{"room", "Anna1"}});
    for (Hall::Guest* guest : {&anna, &olga}) guest->Say("set", {{"me", QJsonObject{{"Rdy", true}}}});
    Wait();
    Host::Frame(700);
    Host::RunFor(1);
    EXPECT_TRUE(client.room());
}

// The others are ready. Mika hosts the war, and Olga is late.
TEST_F(EmptyChair, NobodyIsSentAwayAtOnceWhoWaitsForAFriend) {
    Hall::Guest anna(*hall, "Anna"), peter(*hall, "Peter");
    HostWarOfThree(anna);
    Enter(peter);
    for (Hall::Guest* guest : {&anna, &peter}) guest->Say("set", {{"me", QJsonObject{{"Rdy", true}}}});
    Wait();
    // Olga is still missing, so Mika has the full 600 seconds: 591 are too few, 601 enough.
    Host::Frame(590);
    Host::RunFor(1);
    EXPECT_TRUE(client.room());
    Host::RunFor(10);
    EXPECT_FALSE(client.room()) << "they could begin";
}

TEST_F(EmptyChair, NobodyWaitsForAFriendWhoHasSurrendered) {
    Hall::Guest anna(*hall, "Anna"), peter(*hall, "Peter");
    WarOfThree war;
    // A beaten nation needs no player, although its row still says that one is awaited. With Anna
    // and Peter ready nobody is missing, and the time allowed shrinks from 600 seconds to 120: he
    // is there after 111 and gone after 121.
    war.player("Sweden").GameOutcome = GameOutcomes::DEFEAT;  // Olga's nation
    menu.CreateRoom(war.game, "", {});
    Wait();
    EXPECT_EQ(Row("Sweden").username_text.text(), Translate("txt-waiting for human player"));
    for (Hall::Guest* guest : {&anna, &peter}) {
        Enter(*guest);
        guest->Say("set", {{"me", QJsonObject{{"Rdy", true}}}});
    }
    Wait();
    Host::Frame(110);
    Host::RunFor(1);
    EXPECT_TRUE(client.room());
    Host::RunFor(10);
    EXPECT_FALSE(client.room()) << "they could begin";
}
