/*
 * Plays both ends of a game's way from the master of a room to its guests and checks what each
 * side ends up with. The program under test acts as Mika, while Anna and Olga are played through a
 * simulated hall whose lines can be cut, slowed or blocked. In the first tests Mika hosts and
 * sends; in the late ones the room is Anna's, and he takes her slices and may inherit the lead.
 * Host::RunFor and Host::Frame let time pass between steps, so the order of cuts, calls and runs
 * decides which situation a test meets.
 */
#include "base/random.h"
#include "battle/combat/pending_fire.h"
#include "battle/events/event_processing.h"
#include "battle/nation/holdings.h"
#include "board/board.h"
#include "board/counters.h"
#include "board/unit_go.h"
#include "calls/masters_events.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "i18n/translate.h"
#include "ports/shell.h"
#include "realtime/game_transfer.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/room_battle.h"
#include "ui/battle/story/briefing.h"

#include <QJsonArray>

TEST_F(TransferTest, TheMasterSendsTheGameAndOpensTheBattleForAll) {
    HostARoom();
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", "Mika7"}});
    // Emptied after Olga's joining, so that whatever Anna has heard below comes from the start of
    // the game.
    anna.heard.clear();
    const auto game = SmallWar();
    Start(game);
    EXPECT_FALSE(anna.heard.empty());
    EXPECT_EQ(rooms->room()->properties["Scene"].toString(), "Game");
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    const auto& nations = GameData::Instance().listOfPlayers;
    EXPECT_EQ(nations[0]->UserId, Hall::IdOf("Mika"));
    EXPECT_EQ(nations[1]->UserId, Hall::IdOf("Anna"));
    EXPECT_EQ(Turn::now().currPlayer, nations[1].get());
    EXPECT_EQ(Seats::now().here(), nations[0].get());
    EXPECT_TRUE(nations[2]->IsComputer);

    // Anna is gone for good: the computer plays for her, and others hear so.
    olga.Say("play", {{"battle", 1}, {"heard", 0}});
    hall->rooms.Lose(anna);
    // The hall's clock is moved by hand and Tick makes the hall act on it, so the long absence
    // costs no real waiting. The recorder is set up before the next run, because the message about
    // Anna appears during it.
    hall->now += 301'000;
    hall->rooms.Tick();
    PortRecorder recorder;
    Host::RunFor(0.1);
    EXPECT_TRUE(nations[1]->IsComputer);
    EXPECT_TRUE(recorder.take().join('\n').contains("Anna is still away"));
    EXPECT_TRUE(std::ranges::any_of(
        olga.heard, [](const QByteArray& call) { return call.contains(Calls::LeadNation::kName); }));
}

// The parameter is true when Anna's line breaks in the middle of the start and false when it
// holds.
struct AtAStart : TransferTest, testing::WithParamInterface<bool> {};

TEST_P(AtAStart, EverybodyGetsTheGameOnce) {
    const bool losesLine = GetParam();
    HostARoom();
    anna.heard.clear();
    const auto game = SmallWar();
    game->map->timePlayed = 5;  // it was saved
    // Random bytes can't be packed below their own size, so each nation adds at least 20,000 bytes
    // to the game, written as 40,000 hex digits.
    for (const auto& nation : game->listOfPlayers)
        nation->ScenarioDescription = QString::fromLatin1(SecureBytes(20'000).toHex());
    transfer->StartGame(game);
    while (anna.heard.empty()) Host::Frame(0.01);
    if (losesLine) {
        hall->rooms.Lose(anna);
        hall->rooms.Enter(anna);
        Say("join", {{"room", "Mika7"}});
    }
    Host::RunFor(2);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    if (losesLine) Say("play", {});
    Host::RunFor(1);
    // Every call that Anna got since the start is searched, including those from before the break.
    const auto slices = std::count_if(anna.heard.begin(), anna.heard.end(),
                                      [](auto& call) { return call.contains("event 99"); });
    const auto size = Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance())).size();
    // Rounds up, since a last slice that is partly filled counts too: a game of exactly CHUNK_SIZE
    // bytes makes one slice, and one byte more makes two.
    const auto once = (size + GameSlice::CHUNK_SIZE - 1) / GameSlice::CHUNK_SIZE;
    // After a break the whole set is due a second time. A transfer that went on where it had
    // stopped would give fewer than 2 * once, and a needless third sending would give more.
    EXPECT_EQ(slices, losesLine ? 2 * once : once);
}
INSTANTIATE_TEST_SUITE_P(WithALineThat, AtAStart, testing::Bool(),
                         [](const auto& breaks) { return breaks.param ? "Breaks" : "Holds"; });

TEST_F(TransferTest, AStartThatFailsOpensTheRoomAgain) {
    HostARoom();
    errors.Expect("Timeout while sending chunks");
    hall->behind = 10'000'000;  // the network takes nothing
    transfer->StartGame(SmallWar());
    // The two runs bracket the moment of giving up: after 5 seconds the start is still being
    // tried, and after 13 in all it must have ended without a battle.
    Host::RunFor(5);
    EXPECT_TRUE(isLoading);
    Host::RunFor(8);
    EXPECT_FALSE(isLoading);
    EXPECT_EQ(Scenes::Active(), Scene::None);
    hall->rooms.Tick();
    // Olga enters only now, so the lobby she is shown reflects the room after the failure. It must
    // list the room again.
    Neighbour olga("Olga");
    hall->rooms.Enter(olga);
    EXPECT_EQ(olga.texts["lobby"]["rooms"].toArray().size(), 1);
}

TEST_F(TransferTest, AShotThatWaitsHasFallenInTheGameThatIsSent) {
    HostARoom();
    Start(SmallWar());
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    UnitGO& gun = PutCounterOn(Board::instance->hexes().front(), std::make_shared<Unit>());
    // The gun is both the one that fires and the target, since all that matters is whether the
    // lambda has run. It leaves a 7 behind as proof.
    PendingFire::Add(gun, gun, [](UnitGO& one, UnitGO&) { one.unit->CurrAmmo = 7; });
    transfer->SendRunningGame();
    Host::Frame(0.01);
    EXPECT_EQ(gun.unit->CurrAmmo, 7);
}

TEST_F(LateTransferTest, WhoeverEntersLaterGetsTheGameAndWhatHasHappenedSince) {
    ASSERT_GE(slices.size(), 3u);
    Pay(1000);  // it has happened in the game that Anna sends, but hadn't come back to her
    // Tells the receiver that one event is already part of the game, namely the payment of 1000.
    // Were it replayed, the sum at the end would be 1000 too high.
    for (GameSlice& slice : slices) slice.ahead = 1;
    std::reverse(slices.begin(), slices.end());
    slices.insert(slices.begin(), slices.front());  // one that comes twice counts once
    for (const GameSlice& slice : slices) {         // by a slow line
        // Each payment comes while slices are still on their way, so it has to be kept and applied
        // once the game is there. With at least three slices and the repeated one, the loop lasts
        // no less than the whole SYNC_EXPIRE_TIME.
        SendSlice(slice);
        Pay(1);
        Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME / 4);
    }
    Pay(10);
    PortRecorder recorder;
    Host::RunFor(1);
    EXPECT_EQ(recorder.take().filter("sync error").join(' ').toStdString(), "");
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    ASSERT_EQ(GameData::Instance().listOfPlayers.size(), 3u);
    // Finland begins with 100 and gets 10 at the end and 1 for each slice sent, the repeated one
    // included. Three slices make four sendings, thus 100 + 4 + 10 = 114.
    EXPECT_EQ(finland().MoneyAmount, 110 + int(slices.size()));
}

// Olga and Mika are back, while the line of Anna, who leads, still hangs.
TEST_F(LateTransferTest, WhoeverLeadsNextSendsHisGameToThoseWhoWereBackBeforeHim) {
    SendGame();
    Pay(50);
    Host::RunFor(0.1);
    hall->CutLines();
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", "Anna1"}});
    Host::RunFor(0.1);
    // Olga is in the room before Mika returns, and he gets the lead only once Anna is lost. His
    // game therefore can't be sent on the occasion of Olga's joining; taking the lead has to bring
    // it about.
    MultiplayerManager::Instance->Reconnect();
    ASSERT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
    hall->rooms.Lose(anna);
    Host::RunFor(1);
    ASSERT_TRUE(rooms->isMaster());
    olga.Say("play", {});
    Host::RunFor(1);
    const auto sent = GameSentTo(olga);
    ASSERT_TRUE(sent);
    // 100 from the start and the 50 paid before the cut: it is Mika's current game that goes out,
    // not the one he once got from Anna.
    EXPECT_EQ(sent->listOfPlayers[0]->MoneyAmount, 150);
}

TEST_F(LateTransferTest, NoBattleOpensForWhoeverHasJustLeft) {
    for (const GameSlice& slice : slices) SendSlice(slice);
    // He leaves right after the last slice, with no run in between, so a battle that was about to
    // open must be dropped.
    rooms->LeaveRoom(true);
    Host::RunFor(1);
    EXPECT_NE(Scenes::Active(), Scene::Game);
}

TEST_F(LateTransferTest, NobodyGoesOnInAGameThatNobodyKnows) {
    SendGame();
    hall->CutLines();
    // This payment is made while the lines are cut, so Mika's game now holds something that the
    // others haven't heard of.
    AddMoney(finland(), 1);
    PlayElsewhere();
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME / 2);
    ComeBack();
    int left = 0;
    PortInstallations ports;
    ports.Install(Shell::LeaveBattle,
                  [&] { ++left; });  // the player may be asked first, since the battle can't be saved
    // The wait counts from his return: half of SYNC_EXPIRE_TIME has passed before it, and still he
    // isn't sent away 5 seconds before a full one ends. By 5 seconds after it he must have left,
    // and just once.
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME - 5);
    EXPECT_EQ(left, 0);
    Host::RunFor(10);
    EXPECT_EQ(left, 1);
}

TEST_F(LateTransferTest, UnlessNobodyElseIsThere) {
    SendGame();
    // In the first round Anna returns, takes the lead back and sends her game again. In the second
    // she stays away, so Mika keeps his own and it becomes battle 2 of the room.
    for (const bool isSheBack : {true, false}) {
        hall->CutLines();
        AddMoney(finland(), 1);
        PlayElsewhere();
        hall->rooms.Lose(anna);
        ComeBack();
        ASSERT_TRUE(rooms->isMaster());
        if (isSheBack) {
            hall->rooms.Enter(anna);
            Say("join", {{"room", "Anna1"}, {"game", QJsonObject{{"battle", 1}, {"heard", 1}}}});
            Host::RunFor(0.1);
            EXPECT_FALSE(rooms->isMaster());
            SendGame();
        }
    }
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME + 1);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(rooms->room()->battle, 2) << "she will get his";
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::None);
}

TEST_F(LateTransferTest, NobodyWaitsForAGameThatCanNotComeBack) {
    SendGame();
    hall->CutLines();
    AddMoney(finland(), 1);
    PlayElsewhere();
    // A leave is final, unlike a lost line. Mika then needn't wait for Anna's game, and 7 seconds
    // are enough for his own to become battle 2.
    Say("leave", {});
    ComeBack();
    Host::RunFor(7);
    EXPECT_EQ(rooms->room()->battle, 2) << "his own is the room's";
}

TEST_F(LateTransferTest, AnOlderServiceIsRefused) {
    rooms->LeaveRoom();
    Host::RunFor(0.1);
    // Switched after he has left, so that the new attempt to join is what meets the older service.
    hall->isOlder = true;
    QString why;
    rooms->onLeft += [&](const QString& text) { why = text; };
    rooms->JoinRoom("Anna1");
    Host::RunFor(0.1);
    EXPECT_EQ(why, "error-other catalogues");
    EXPECT_FALSE(rooms->room());
}

TEST_F(LateTransferTest, WhoeverLogsOutWaitsForNoGame) {
    rooms->HangUp();
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME + 1);
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::None);
}

// Anna opens another battle and loses the line. Mika is about to open his own when she is back.
TEST_F(LateTransferTest, WhoeverWouldOpenHisOwnBattleTakesTheRoomsWhenItIsBack) {
    SendGame();
    OpenAnotherBattle();
    hall->rooms.Lose(anna);
    Host::RunFor(40);
    rooms->isHeldBack = true;  // Mika's line hangs
    hall->rooms.Enter(anna);
    // Anna reports battle 2, which she opened before she was lost. Mika learns of it 20 seconds
    // later, when his line is released, and must then take her game instead of opening his own.
    Say("join", {{"room", "Anna1"}, {"game", QJsonObject{{"battle", 2}, {"heard", 0}}}});
    Host::RunFor(20);
    rooms->isHeldBack = false;
    Host::RunFor(1);
    SendGame();
    anna.heard.clear();
    AddMoney(finland(), 1);
    EXPECT_FALSE(anna.heard.empty());
}

// The device has asked for the game once more just before it came.
TEST_F(LateTransferTest, WhoeverGetsTheGameByASlowLineKeepsIt) {
    hall->isSlow = true;
    Host::RunFor(20);
    SendGame();
    hall->Deliver();
    Host::RunFor(1);
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::None);
    Pay(1);
    Host::RunFor(0.1);
    // 100 and the single payment: the game is neither replaced by a late second copy nor is the
    // payment lost or counted twice.
    EXPECT_EQ(finland().MoneyAmount, 101);
}

TEST_F(LateTransferTest, WhoeverHasTheGameLeavesItToOthers) {
    SendGame();
    ASSERT_TRUE(Turn::now().currPlayer->IsLocalClientPlayer());
    // The flag is set in Mika's copy alone and serves as a marker. If the second sending replaced
    // his game, the marker would be gone.
    Turn::now().currPlayer->OOBautoSupplies = true;
    SendGame();
    EXPECT_TRUE(Turn::now().currPlayer->OOBautoSupplies);
}

TEST_F(LateTransferTest, WhatIsDoneUntilAnotherWarArrivesIsNoPartOfIt) {
    SendGame();
    GameData::Instance().leftAs = "Evening";
    GameData::Instance().map->WeatherSeed = 8;  // wars are told apart by it
    OpenAnotherBattle();
    Turn::now().currPlayer->OOBautoSupplies = true;
    anna.heard.clear();
    PortRecorder recorder;
    AddMoney(*Turn::now().currPlayer, 500);
    EXPECT_TRUE(recorder.take().join(' ').contains(Translate("info-order is void")));
    SendGame();
    EXPECT_TRUE(recorder.take().join(' ').contains(Translate("info-order is void"))) << "in this battle, too";
    EXPECT_TRUE(anna.heard.empty());
    EXPECT_TRUE(GameData::Instance().leftAs.isEmpty()) << "it has a save of its own";
    EXPECT_TRUE(BriefingPanel::instance->shown()) << "he doesn't know it yet";
    EXPECT_FALSE(Turn::now().currPlayer->OOBautoSupplies);
    // The 500 paid while Anna was opening the other war are gone: 100, not 600.
    EXPECT_EQ(Turn::now().currPlayer->MoneyAmount, 100);
    AddMoney(*Turn::now().currPlayer, 1);
    EXPECT_FALSE(anna.heard.empty()) << "she hears him again";
}

TEST_F(LateTransferTest, WhoeverIsTakenBackReadsByWhom) {
    SendGame();
    // The weather seed is left alone here, so the game that arrives is the same war at an earlier
    // point. That calls for a message with her name and the turn, but no briefing.
    OpenAnotherBattle();
    PortRecorder recorder;
    SendGame();
    EXPECT_TRUE(recorder.take().join(' ').contains("Anna has gone back to turn 1"));
    EXPECT_FALSE(BriefingPanel::instance->shown()) << "he knows the battle";
}

TEST_F(LateTransferTest, OnlyTheMasterOpensAnotherBattle) {
    SendGame();
    // Called while Anna leads, this must change nothing. Had it opened another battle, his orders
    // would be void until a game came, as in the tests above.
    transfer->OpenForAll();  // Mika led the room when he was asked
    anna.heard.clear();
    AddMoney(*Turn::now().currPlayer, 1);
    EXPECT_FALSE(anna.heard.empty()) << "his orders are told as before";
}

TEST_F(LateTransferTest, HisBattleIsTheRoomsAgainWhenTheMasterFallsWhileSheOpensAnother) {
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", "Anna1"}});
    SendGame();
    OpenAnotherBattle();
    olga.heard.clear();
    AddMoney(*Turn::now().currPlayer, 1);
    // Olga must not hear the payment, since orders are void while the master opens another battle.
    // That is why she needs the full game at the end.
    EXPECT_TRUE(olga.heard.empty());
    ProcessEvents();  // Anna was to run them
    hall->rooms.Lose(anna);
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME - 1);  // Olga would give up
    ASSERT_TRUE(rooms->isMaster());
    EXPECT_TRUE(Peers::MastersEvents::now().areOver());
    olga.Say("play", {});
    Host::RunFor(1);
    EXPECT_TRUE(GameSentTo(olga)) << "she lacks what he has done since";
}
