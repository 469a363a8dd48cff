/*
 * Follows a room through departures, lost lines and returns, and checks who leads the room and its
 * nations, whose turn it is and what the player reads meanwhile. After HostARoom this game leads
 * and Anna is the guest; after OpenRoom Anna leads and sends her game, and this one follows until
 * she is gone. Say, Send and SendCall speak for Anna, and Lose takes her line away. Time passes by
 * running frames, or for the hall alone by moving its clock and calling Tick. Calls need frames to
 * take effect, so the tests run the host before they look.
 */
#include "realtime/multiplayer_manager.h"

#include "battle/diplomacy/treaties.h"
#include "battle/session.h"
#include "battle/turn/turn_manager.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/players/absent_friend.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "realtime/received_call.h"
#include "realtime/room_battle.h"
#include "realtime/room_game.h"
#include "ui/battle/news/notification_manager.h"
#include "ui/battle/story/end_panel.h"
#include "ui/battle/units/command_bar.h"
#include "view/camera_go.h"

TEST_F(TransferTest, WhoeverLeavesForGoodWasNotAwayForLong) {
    HostARoom();
    Start(SmallWar());
    PortRecorder recorder;
    Say("leave", {});
    Host::RunFor(0.1);
    EXPECT_TRUE(GameData::Instance().listOfPlayers[1]->IsComputer);
    const QStringList told = recorder.take();
    EXPECT_EQ(told.filter(Translate("info-left the game")).size(), 1);
    EXPECT_TRUE(told.filter("Dialogs::ShowConfirmationWindow").empty());
}

// The war is over before the player quits, so Anna hears that he is gone. During a war, as in the
// next test, she hears instead how long his place is kept.
TEST_F(TransferTest, NoPlaceWaitsForWhoeverQuitsWhenTheWarHasEnded) {
    HostARoom();
    Start(SmallWar());
    Session::now().isOver = true;
    Host::Quit();
    Host::Frame(0.01);
    EXPECT_TRUE(anna.texts.contains("gone"));
}

TEST_F(TransferTest, FriendsWaitAMinuteForWhoeverQuits) {
    HostARoom();
    Start(SmallWar());
    Host::Quit();
    Host::Frame(0.01);
    EXPECT_EQ(anna.texts["member"]["waits"].toInt(), 60);
}

TEST_F(TransferTest, TheComputerLeadsWhoeverHasSurrenderedUntilHeComesBack) {
    const auto earlier = SmallWar();
    HostARoom();
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", "Mika7"}});
    Start(SmallWar());
    const Player& sweden = *GameData::Instance().listOfPlayers[1];
    ASSERT_EQ(Turn::now().currPlayer, &sweden);
    const auto surrender = [&] {
        SendBytes(Called(Calls::Surrender{sweden.Name}));
        Say("leave", {{"stay", true}});
        Host::Frame(0.01);
        EXPECT_TRUE(sweden.IsComputer);
    };
    const auto comeBack = [&] {
        Say("join", {{"room", "Mika7"}, {"game", QJsonObject{{"battle", 1}, {"heard", 0}}}});
        Host::RunFor(0.1);
    };
    PortRecorder recorder;
    surrender();
    EXPECT_EQ(recorder.take().filter("relationship-surrendered").size(), 1);
    EXPECT_FALSE(StandsInForFriend(sweden)) << "she has given the war up";
    EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer != &sweden; }));
    RoomGame::Adopt(*earlier, GameData::Instance(), *rooms->room());
    EXPECT_FALSE(IsPersons(*earlier->listOfPlayers[1])) << "nobody waits for her when he loads a save";
    comeBack();
    EXPECT_FALSE(sweden.IsComputer);

    // Olga leads the room when she comes, but doesn't answer any more.
    surrender();
    hall->CutLines();
    olga.Say("play", {{"battle", 1}, {"heard", 0}});
    hall->rooms.HearBytes(olga, "\xFF\xFF\1a");
    Host::RunFor(0.1);
    MultiplayerManager::Instance->Reconnect();
    Host::RunFor(1);
    // Somebody else must lead at this point, and she is silent. Anna's return can then take effect
    // only when Olga has left and this game leads again, which the checks below ask for.
    ASSERT_TRUE(rooms->room() && !rooms->isMaster());
    comeBack();
    olga.Say("leave", {});
    Host::RunFor(0.1);
    EXPECT_TRUE(rooms->isMaster());
    EXPECT_FALSE(sweden.IsComputer);
    Say("leave", {});
    Host::RunFor(0.1);
    EXPECT_TRUE(StandsInForFriend(sweden)) << "this time she is only away";
}

TEST_F(TransferTest, WhoeverComesBackInHisTurnReadsThatTheComputerHasBegunIt) {
    HostARoom();
    Start(SmallWar());
    const Player& sweden = *Turn::now().currPlayer;
    ASSERT_EQ(sweden.Name, "Sweden");
    const auto& news = GameData::Instance().map->Notifications;
    // Without a frame between leaving and joining the computer has done nothing, and there is no
    // news. With one it has begun the turn, and there is one notification. The size is compared
    // with the flag itself, which counts as 0 or 1.
    for (const bool hasBegun : {false, true}) {
        Say("leave", {});
        if (hasBegun) Host::Frame(0.01);
        Say("join", {{"room", "Mika7"}});
        Host::Frame(0.01);
        ASSERT_FALSE(sweden.IsComputer);
        EXPECT_EQ(news.size(), hasBegun);
    }
    EXPECT_EQ(news[0]->Type, NotificationTypes::PLAYED_BY_COMPUTER);
    EXPECT_TRUE(news[0]->HasBeenShown);
}

// In Anna's turn Mika has yet to close the window that tells him of his surrender.
TEST_F(TransferTest, WhoeverHasSurrenderedDoesNotSeeWhatOthersDo) {
    HostARoom();
    Start(SmallWar());
    ASSERT_EQ(Turn::now().currPlayer->Name, "Sweden");
    Notification::Add({.Type = NotificationTypes::VP_LOST, .OwnerName = "Sweden", .HasBeenShown = true});
    // A jump to some piece of news would move the camera, so an unchanged place shows that none
    // was presented.
    const QPointF place = CameraGO::instance->position;
    EndPanel::instance->Forfeit();
    Host::RunFor(1);
    ASSERT_FALSE(rooms->room());
    EXPECT_TRUE(Scenes::Root().Find<NotificationManager>()->notifications.IsEmpty());
    EXPECT_EQ(CameraGO::instance->position, place);
}

TEST_F(TransferTest, TheNextHostTellsThatTheComputerLeadsForTheOneBefore) {
    const auto game = SmallWar();
    game->listOfPlayers[0]->UserId = Hall::IdOf("Mika");
    game->listOfPlayers[1]->UserId = Hall::IdOf("Anna");
    OpenRoom();
    Send(Utils::ConvertObjectToByteArray(game));
    Host::RunFor(1);
    // Olga joins as a third member just to listen. What the new host tells can be read from the
    // calls that reach her, not from the game here.
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", "Anna1"}});
    olga.Say("play", {{"battle", 1}, {"heard", 0}});
    Say("leave", {});
    Host::RunFor(0.1);
    EXPECT_TRUE(std::ranges::any_of(
        olga.heard, [](const QByteArray& call) { return call.contains(Calls::LeadNation::kName); }));
}

// Both have lost the line, Anna for good: nobody has led the computers, nor hers, until Mika is back.
TEST_F(TransferTest, WhoeverComesBackFirstLeadsTheRoom) {
    HostARoom();
    Start(SmallWar());
    const auto& nations = GameData::Instance().listOfPlayers;
    ASSERT_EQ(Turn::now().currPlayer, nations[1].get());
    hall->rooms.Lose(anna);
    hall->now += 200'000;
    hall->CutLines();
    Host::RunFor(0.1);
    hall->now += 200'000;
    hall->rooms.Tick();
    MultiplayerManager::Instance->Reconnect();
    Host::RunFor(1);
    ASSERT_TRUE(rooms->isMaster());
    EXPECT_EQ(Turn::now().currPlayer, nations[1].get()) << "he waits for her as long as he hasn't yet";
    // Mika was there for the first 200,000 that Anna was away, but not for the second, which
    // therefore don't count. Another 100,000 bring his own waiting to 300,000, and the turn goes
    // on.
    hall->now += 100'000;
    hall->rooms.Tick();
    EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == nations[0].get(); }));
}

// Anna may have played Norway's turn, and her own after it, before she notices that her line is lost.
TEST_F(TransferTest, NobodyPlaysAgainWhatAHostMayHavePlayedForWhomAllWait) {
    const auto game = SmallWar();
    // After the swap the order is Finland, Norway, Sweden, so a computer's turn lies between
    // Mika's and Anna's.
    std::swap(game->listOfPlayers[1], game->listOfPlayers[2]);
    game->listOfPlayers[0]->UserId = Hall::IdOf("Mika");
    game->listOfPlayers[0]->IsPlaying = true;
    game->listOfPlayers[2]->UserId = Hall::IdOf("Anna");
    OpenRoom();
    Send(Utils::ConvertObjectToByteArray(game));
    Host::RunFor(1);
    SendCall(Called(Calls::EndTurn::kName, {}));
    hall->rooms.Lose(anna);  // Mika hears of both at once
    Host::RunFor(5);
    ASSERT_TRUE(rooms->isMaster());
    EXPECT_EQ(Turn::now().currPlayer->Name, "Norway");

    hall->rooms.Enter(anna);
    // She joins without a game of her own, so nothing that she may have played is left to wait
    // for. Mika can now play Norway's turn, and the next one is Sweden's.
    Say("join", {{"room", "Anna1"}});  // Anna's program had ended
    Host::RunFor(5);
    ASSERT_TRUE(rooms->isMaster());
    EXPECT_EQ(Turn::now().currPlayer->Name, "Sweden");
}

// What the host's events change would undo the guest's first orders.
TEST_F(TransferTest, AGuestsTurnOpensOnceHeKnowsWhatTheRoundBringsHim) {
    const auto game = SmallWar();
    game->listOfPlayers[0]->UserId = Hall::IdOf("Mika");
    game->listOfPlayers[0]->IsPlayingFirst = true;
    game->listOfPlayers[2]->IsPlaying = true;
    RoomGame::RememberLeaders(*game);
    OpenRoom();
    Send(Utils::ConvertObjectToByteArray(game));
    Host::RunFor(1);
    const auto isOpen = [] { return !TurnManager::instance->AskEndOfTurn().isRefused; };
    for (const bool isHostThere : {true, false}) {
        // The turn has to end at least once before the name is looked at: the second pass starts
        // in Finland's own turn, where a condition checked first would end the loop at once.
        do {
            SendCall(Called(Calls::EndTurn::kName, {}));
            Host::RunFor(0.1);
        } while (Turn::now().currPlayer->Name != "Finland");
        EXPECT_FALSE(isOpen());
        EXPECT_EQ(CommandBar::instance->playing.text(), "Waiting for Anna");
        isHostThere ? SendCall(Called(Calls::EventsRun{{}, true})) : hall->rooms.Lose(anna);
        Host::RunFor(0.1);
        EXPECT_TRUE(isOpen()) << isHostThere;
    }
}

// Both deeds are done as a guest, so the count here stays at 3. The host's EventsRun answers the
// first, and the second is still open when she is lost. This game then leads and runs the event
// for that one alone, which makes 2 and not 1.
TEST_F(TransferTest, WhoeverLeadsNextAnswersTheDeedsThatTheHostHasNot) {
    const auto game = SmallWar();
    game->listOfPlayers[0]->UserId = Hall::IdOf("Mika");
    const auto event = Event::New(900);
    event->CheckType = CheckTypes::WAR_DECLARATION;
    event->Player1Check = "Finland";
    event->Player2Check = "Norway";
    event->ExecutionsLeft = 3;
    game->map->Events = {event};
    OpenRoom();
    Send(Utils::ConvertObjectToByteArray(game));
    Host::RunFor(1);
    const auto declareWar = [] {
        const auto& nations = GameData::Instance().listOfPlayers;
        RunTreatyEvents(CheckTypes::WAR_DECLARATION, *nations[0], *nations[2]);
    };
    declareWar();
    SendCall(Called(Calls::EventsRun{{}, true}));
    Host::RunFor(0.1);
    declareWar();
    EXPECT_EQ(GameData::Instance().map->Events[0]->ExecutionsLeft, 3);
    hall->rooms.Lose(anna);
    Host::RunFor(0.1);
    EXPECT_EQ(GameData::Instance().map->Events[0]->ExecutionsLeft, 2);
}

TEST_F(TransferTest, WhoeverWaitsForAHostWhoseLineHangsReadsSo) {
    const auto game = SmallWar();
    game->listOfPlayers[0]->UserId = Hall::IdOf("Mika");
    game->listOfPlayers[2]->IsPlaying = true;
    OpenRoom();
    Send(Utils::ConvertObjectToByteArray(game));
    Host::RunFor(1);
    const auto read = [] { return CommandBar::instance->playing.text().toStdString(); };
    const std::string playing = "Norway is playing...", waiting = "Waiting for Anna";
    const Calls::ComputerProgress progress{0.5f};
    // Twice 15 seconds pass, but the progress in between shows that the host is alive, so the text
    // stays. After 25 seconds without a sign it changes. The limit thus counts from the last call
    // and lies between the two.
    for (int i = 0; i < 2; i++) {  // a long turn
        Host::RunFor(15);
        EXPECT_EQ(read(), playing);
        SendBytes(Called(Received::KindOfEvent(progress.kEvent),
                         Utils::ConvertObjectToByteArray(Peers::ValuesOf(progress))));
    }
    Host::RunFor(25);
    EXPECT_EQ(read(), waiting);
}

TEST_F(TransferTest, WhoeverWaitsForAnAbsentPlayerReadsForWhomAndHowLong) {
    HostARoom();
    Start(SmallWar());
    hall->rooms.Lose(anna);
    // The extra half second keeps the clock off the border between 4:00 and 3:59. What is left
    // fits a wait of five minutes that began when the line was lost.
    Host::RunFor(60.5);
    EXPECT_EQ(CommandBar::instance->playing.text().toStdString(), "Waiting for Anna 3:59");
}
