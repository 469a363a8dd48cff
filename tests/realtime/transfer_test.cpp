#include "base/random.h"
#include "battle/combat/pending_fire.h"
#include "battle/diplomacy/treaties.h"
#include "battle/events/event_processing.h"
#include "battle/nation/holdings.h"
#include "battle/session.h"
#include "battle/turn/turn_manager.h"
#include "board/board.h"
#include "board/counters.h"
#include "board/unit_go.h"
#include "calls/scope.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "host/before_next_scene.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "realtime/battle_calls.h"
#include "realtime/game_transfer.h"
#include "realtime/hall.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/received_call.h"
#include "realtime/room_game.h"
#include "support/host.h"
#include "support/world.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/units/command_bar.h"

#include <QJsonArray>

namespace {

std::shared_ptr<GameData> SmallWar() {
    World world(12, 12);
    world.nation("Finland").nation("Sweden").nation("Norway");
    for (const auto& player : GameData::Instance().listOfPlayers) player->IsComputer = false;
    GameData::Instance().listOfPlayers[2]->IsComputer = true;
    const auto blob = Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance()));
    return Utils::ConvertByteArrayToObject(blob).to<std::shared_ptr<GameData>>();
}

struct TransferTest : HostTest {
    TransferTest() : hall(std::make_unique<Hall>()) {
        rooms = &Scenes::Program().Add<RoomClient>();
        Scenes::Program().Add<BattleCalls>();
        transfer = &Scenes::Program().Add<GameTransfer>();
        hall->rooms.Enter(anna);
        hall->LogIn("Mika");
        rooms->Connect("EU");
        transfer->onLoading += [this](bool isOn) { isLoading = isOn; };
        Host::RunFor(0.1);
    }
    ~TransferTest() override { Host::Reset(); }
    void Say(const char* what, const QJsonObject& wish) { hall->rooms.Hear(anna, Wish(what, wish)); }
    void SendBytes(const QByteArray& bytes) { hall->rooms.HearBytes(anna, QByteArray(2, 0) + bytes); }
    void SendCall(const QByteArray& call) { hall->rooms.HearBytes(anna, "\xFF\xFF" + call); }
    static QByteArray Called(const QByteArray& kind, const QByteArray& content) {
        return char(kind.size()) + kind + content;
    }
    static QByteArray Called(const auto& call) {
        return Called(call.kName, Utils::ConvertObjectToByteArray(Peers::ValuesOf(call)));
    }
    void Pay(int32_t amount) {  // to Finland, by Anna
        SendCall(Called(Calls::AddMoney{"Finland", amount}));
    }

    // By Anna, as the master of a room that Mika has entered.
    void OpenRoom(bool hasBattle = true) {
        Say("create", {{"room", "Anna1"}, {"most", 3}});
        Say("set", {{"keep", 300}});
        if (hasBattle) Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
        rooms->JoinRoom("Anna1");
        Host::RunFor(0.1);
    }
    void Send(const QByteArray& game, bool isStart = false) {
        GameSlice slice(game);
        slice.isStart = isStart;
        for (; slice.index < slice.count; ++slice.index) {
            slice.TakeBytes(game);
            SendSlice(slice);
        }
    }
    void SendSlice(GameSlice slice) {
        slice.battle = rooms->room()->battle;
        SendBytes(Called(GameSlice::kKind, Utils::ObjectToBlob(Peers::ValuesOf(slice))));
    }

    // Mika is the master, Anna plays Sweden.
    void HostARoom() {
        rooms->CreateRoom({.name = "Mika7", .most = 3, .inside = {{"Frst", "Sweden"}}});
        Host::RunFor(0.1);
        Say("join", {{"room", "Mika7"}});
        Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}}}});
        rooms->SetMyProperties({{"Nm", "Finland"}});
        Host::RunFor(0.1);
    }
    void Start(const std::shared_ptr<GameData>& game) {
        transfer->StartGame(game);
        Host::RunFor(2);
        Say("play", {{"battle", 1}, {"heard", 0}});
    }

    std::unique_ptr<Hall> hall;
    Neighbour anna{"Anna"};
    RoomClient* rooms;
    GameTransfer* transfer;
    bool isLoading = false;
};

}  // namespace

TEST_F(TransferTest, TheMasterSendsTheGameAndOpensTheBattleForAll) {
    HostARoom();
    anna.heard.clear();
    const auto game = SmallWar();
    Start(game);
    EXPECT_FALSE(anna.heard.empty());
    EXPECT_EQ(anna.texts["room"].value("properties")["Scene"].toString(), "Game");
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    const auto& nations = GameData::Instance().listOfPlayers;
    EXPECT_EQ(nations[0]->UserId, Hall::IdOf("Mika"));
    EXPECT_EQ(nations[1]->UserId, Hall::IdOf("Anna"));
    EXPECT_EQ(Turn::now().currPlayer, nations[1].get());
    EXPECT_EQ(Seats::now().here(), nations[0].get());
    EXPECT_TRUE(nations[2]->IsComputer);

    // She is gone for good: the computer plays for her, and others hear so.
    Hall::Guest olga(*hall, "Olga");
    rooms->SetOpen(true);
    Host::RunFor(0.1);
    olga.Say("join", {{"room", "Mika7"}});
    olga.Say("play", {{"battle", 1}, {"heard", 0}});
    hall->rooms.Lose(anna);
    hall->now += 301'000;
    hall->rooms.Tick();
    PortRecorder recorder;
    Host::RunFor(0.1);
    EXPECT_TRUE(nations[1]->IsComputer);
    const QString howSheComesBack = Translate("info-room place lost").section("{0}", 1);
    EXPECT_TRUE(recorder.take().join('\n').contains(howSheComesBack));
    EXPECT_TRUE(std::ranges::any_of(
        olga.heard, [](const QByteArray& call) { return call.contains(Calls::LeadNation::kName); }));
}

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

TEST_F(TransferTest, NoPlaceWaitsForWhoeverQuitsWhenTheWarHasEnded) {
    HostARoom();
    Start(SmallWar());
    Session::now().isOver = true;
    Host::Quit();
    Host::Frame(0.01);
    EXPECT_TRUE(anna.texts.contains("gone"));
}

TEST_F(TransferTest, WhoeverOpensItInsteadSendsItToThoseWhoCameMeanwhile) {
    OpenRoom(false);
    Send(Utils::ConvertObjectToByteArray(SmallWar()), true);
    Host::RunFor(0.1);
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::Here);
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", "Anna1"}});
    hall->rooms.Lose(anna);
    Host::RunFor(0.1);
    ASSERT_TRUE(rooms->isMaster());
    rooms->LoadSceneForAll("Game");
    olga.Say("play", {});
    Host::RunFor(1);
    EXPECT_TRUE(GameSentTo(olga));
}

TEST_F(TransferTest, AtAStartEverybodyGetsTheGameOnce) {
    const std::shared_ptr<GameData> games[] = {SmallWar(), SmallWar()};
    for (const bool losesLine : {false, true}) {
        HostARoom();
        anna.heard.clear();
        const auto game = games[losesLine];
        game->map->timePlayed = 5;  // it was saved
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
        const auto slices = std::count_if(anna.heard.begin(), anna.heard.end(),
                                          [](auto& call) { return call.contains("event 99"); });
        const auto size = Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance())).size();
        const auto once = (size + GameSlice::CHUNK_SIZE - 1) / GameSlice::CHUNK_SIZE;
        EXPECT_EQ(slices, losesLine ? 2 * once : once);
        Say("leave", {});
        rooms->LeaveRoom();
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(0.1);
    }
}

TEST_F(TransferTest, AStartThatFailsOpensTheRoomAgain) {
    HostARoom();
    errors.Expect("Timeout while sending chunks");
    hall->behind = 10'000'000;  // the network takes nothing
    transfer->StartGame(SmallWar());
    Host::RunFor(5);
    EXPECT_TRUE(isLoading);
    Host::RunFor(8);
    EXPECT_FALSE(isLoading);
    EXPECT_EQ(Scenes::Active(), Scene::None);
    hall->rooms.Tick();
    Neighbour olga("Olga");
    hall->rooms.Enter(olga);
    EXPECT_EQ(olga.texts["lobby"]["rooms"].toArray().size(), 1);
}

TEST_F(TransferTest, AShotThatWaitsHasFallenInTheGameThatIsSent) {
    HostARoom();
    Start(SmallWar());
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    UnitGO& gun = PutCounterOn(Board::instance->hexes().front(), std::make_shared<Unit>());
    PendingFire::Add(gun, gun, [](UnitGO& one, UnitGO&) { one.unit->CurrAmmo = 7; });
    transfer->SendRunningGame();
    Host::Frame(0.01);
    EXPECT_EQ(gun.unit->CurrAmmo, 7);
}

// Mika has entered Anna's room, whose war reaches him in several slices: the bytes that a master has sent.
struct LateTransferTest : TransferTest {
    LateTransferTest() {
        const auto game = SmallWar();
        game->map->WeatherSeed = 7;
        for (const auto& player : game->listOfPlayers) {
            player->MoneyAmount = 100;
            player->UserId = Hall::IdOf("Mika");
            player->ScenarioDescription = QString::fromLatin1(SecureBytes(20'000).toHex());
        }
        const QByteArray blob = Utils::ConvertObjectToByteArray(game);
        for (GameSlice slice(blob); slice.index < slice.count; ++slice.index) {
            slice.TakeBytes(blob);
            slices.push_back(slice);
        }
        GameData::Instance().ResetData();
        OpenRoom();
    }
    void SendGame() {
        for (const GameSlice& slice : slices) SendSlice(slice);
        Host::RunFor(1);
    }
    // He sits down there in the middle of his turn, when this one has lost its line.
    void PlayElsewhere() {
        Hall::Guest other(*hall, "Mika");
        other.Say("join", {{"room", "Anna1"}});
        other.Say("play", {{"battle", 1}, {"heard", 0}});
        hall->rooms.HearBytes(other, "\xFF\xFF" + Called(Calls::AddMoney{"Finland", 1000}));
    }
    void ComeBack() {
        Host::RunFor(0.1);
        MultiplayerManager::Instance->Reconnect();
        ASSERT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
        Host::RunFor(0.1);
    }
    void OpenAnotherBattle() {
        Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
        Host::RunFor(0.1);
    }
    static Player& finland() { return *GameData::Instance().listOfPlayers[0]; }

    std::vector<GameSlice> slices;
};

TEST_F(LateTransferTest, WhoeverEntersLaterGetsTheGameAndWhatHasHappenedSince) {
    ASSERT_GE(slices.size(), 3u);
    Pay(1000);  // it is in her game, though she hadn't heard it when she took that down
    for (GameSlice& slice : slices) slice.ahead = 1;
    std::reverse(slices.begin(), slices.end());
    slices.insert(slices.begin(), slices.front());  // twice is once
    for (const GameSlice& slice : slices) {         // by a slow line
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
    MultiplayerManager::Instance->Reconnect();
    ASSERT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
    hall->rooms.Lose(anna);
    Host::RunFor(1);
    ASSERT_TRUE(rooms->isMaster());
    olga.Say("play", {});
    Host::RunFor(1);
    const auto sent = GameSentTo(olga);
    ASSERT_TRUE(sent);
    EXPECT_EQ(sent->listOfPlayers[0]->MoneyAmount, 150);
}

// Until Anna notices that her line hangs she may have played on.
TEST_F(LateTransferTest, WhoeverOnlyDrawsMeanwhileLeavesTheLeadToTheHost) {
    SendGame();
    GameData::Instance().listOfPlayers[2]->UserId.reset();
    hall->rooms.Lose(anna);
    Host::RunFor(0.1);
    ASSERT_TRUE(rooms->isMaster());
    AddLineData(finland(), std::make_shared<LineData>());
    Host::RunFor(0.1);
    hall->rooms.Enter(anna);
    Say("join", {{"room", "Anna1"}, {"battle", 1}, {"heard", 0}});
    Host::RunFor(0.1);
    EXPECT_FALSE(rooms->isMaster());
}

TEST_F(LateTransferTest, NoBattleOpensForWhoeverHasJustLeft) {
    for (const GameSlice& slice : slices) SendSlice(slice);
    rooms->LeaveRoom(true);
    Host::RunFor(1);
    EXPECT_NE(Scenes::Active(), Scene::Game);
}

// A line that hangs is noticed after half a minute.
TEST_F(LateTransferTest, WhatAGuestHasOrderedWithoutTheLineHappensOnceForAll) {
    SendGame();
    ASSERT_EQ(Turn::now().currPlayer, &finland());
    hall->isSlow = true;
    AddMoney(finland(), 1);  // she hears it, he doesn't hear that it has come
    hall->CutLines();
    hall->isSlow = false;
    AddMoney(finland(), 10);
    Host::RunFor(0.1);
    AddMoney(finland(), 100);
    TurnManager::instance->NextTurn();
    const QString next = Turn::now().currPlayer->Name.text();
    anna.heard.clear();
    MultiplayerManager::Instance->Reconnect();
    ASSERT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
    const auto isPay = [](const QByteArray& call) { return call.contains(Calls::AddMoney::kName); };
    EXPECT_EQ(std::ranges::count_if(anna.heard, isPay), 2);
    SendGame();
    EXPECT_EQ(finland().MoneyAmount, 211);
    EXPECT_EQ(Turn::now().currPlayer->Name.text(), next);
}

TEST_F(LateTransferTest, ADeviceThatComesBackByItselfLeavesHimWhereHePlays) {
    SendGame();
    hall->CutLines();
    Hall::Guest other(*hall, "Mika");
    other.Say("join", {{"room", "Anna1"}});
    Host::RunFor(70);
    EXPECT_FALSE(rooms->room());
    EXPECT_TRUE(Dialogs::IsConfirmationWindowOpen()) << "he may want to go on here";
    MultiplayerManager::Instance->Reconnect();
    EXPECT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
}

// He has asked this one for his place, but its line stayed away.
TEST_F(LateTransferTest, NobodyIsCalledBackToTheDeviceThatHeHasGivenUp) {
    SendGame();
    hall->isReachable = false;
    hall->CutLines();
    Host::RunFor(1);
    MultiplayerManager::Instance->Reconnect();
    Host::RunFor(30);
    Hall::Guest other(*hall, "Mika");
    other.Say("join", {{"room", "Anna1"}});
    hall->isReachable = true;
    Host::RunFor(10);
    EXPECT_FALSE(rooms->room());
}

TEST_F(LateTransferTest, WhoeverWasAwayHearsWhatHasHappened) {
    SendGame();
    Pay(1);
    Host::RunFor(0.1);
    hall->CutLines();
    Pay(10);
    PlayElsewhere();
    ComeBack();
    Pay(100);
    Host::RunFor(0.1);
    EXPECT_EQ(finland().MoneyAmount, 1211);
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::None) << "he needs no game";
}

// Nobody has heard what he has done here. It stands as long as he hasn't played on there.
TEST_F(LateTransferTest, WhatHeHasDoneAtAnotherDeviceStands) {
    SendGame();
    for (const bool hasPlayedThere : {false, true}) {
        hall->CutLines();
        AddMoney(finland(), 1);
        if (hasPlayedThere) PlayElsewhere();
        anna.heard.clear();
        ComeBack();
        AddMoney(finland(), 1);  // he doesn't wait for the game
        EXPECT_EQ(anna.heard.empty(), hasPlayedThere) << "she hears how it was before";
        EXPECT_EQ(transfer->phase() == GameTransfer::Phase::Awaited, hasPlayedThere);
    }
    SendGame();
    EXPECT_EQ(finland().MoneyAmount, 1102);
}

TEST_F(LateTransferTest, NobodyGoesOnInAGameThatNobodyKnows) {
    SendGame();
    hall->CutLines();
    AddMoney(finland(), 1);
    PlayElsewhere();
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME / 2);
    ComeBack();
    int left = 0;
    PortInstallations ports;
    ports.Install(Shell::LeaveBattle, [&] { ++left; });  // he may be asked, since it can't be saved
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME - 5);
    EXPECT_EQ(left, 0);
    Host::RunFor(10);
    EXPECT_EQ(left, 1);
}

TEST_F(LateTransferTest, UnlessNobodyElseIsThere) {
    SendGame();
    for (const bool isSheBack : {true, false}) {
        hall->CutLines();
        AddMoney(finland(), 1);
        PlayElsewhere();
        hall->rooms.Lose(anna);
        ComeBack();
        ASSERT_TRUE(rooms->isMaster());
        if (isSheBack) {
            hall->rooms.Enter(anna);
            Say("join", {{"room", "Anna1"}, {"battle", 1}, {"heard", 1}});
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
    Say("leave", {});
    ComeBack();
    Host::RunFor(7);
    EXPECT_EQ(rooms->room()->battle, 2) << "his own is the room's";
}

TEST_F(LateTransferTest, WhatAGuestHasOrderedIsNoPartOfTheWarThatWasOpenedSince) {
    SendGame();
    hall->CutLines();
    AddMoney(finland(), 10);
    OpenAnotherBattle();
    anna.heard.clear();
    MultiplayerManager::Instance->Reconnect();
    ASSERT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
    EXPECT_TRUE(anna.heard.empty());
}

TEST_F(LateTransferTest, AnOlderServiceIsRefused) {
    rooms->LeaveRoom();
    Host::RunFor(0.1);
    hall->isOlder = true;
    QString why;
    rooms->onLeft += [&](const QString& text) { why = text; };
    rooms->JoinRoom("Anna1");
    Host::RunFor(0.1);
    EXPECT_EQ(why, "error-other catalogues");
    EXPECT_FALSE(rooms->room());
}

TEST_F(TransferTest, AHostWhoHearsLateThatHisBattleOpensCountsEachCallOnce) {
    HostARoom();
    transfer->StartGame(SmallWar());
    while (!anna.texts["room"].value("properties").toObject().contains("Scene")) Host::Frame(0.01);
    ASSERT_EQ(rooms->room()->battle, 0);
    Say("play", {{"battle", 1}, {"heard", 0}});
    Pay(1000);
    Host::RunFor(1);
    const int before = GameData::Instance().listOfPlayers[0]->MoneyAmount;
    EXPECT_GE(before, 1000);
    EXPECT_LT(before, 2000);
}

TEST_F(LateTransferTest, WhoeverLogsOutWaitsForNoGame) {
    rooms->HangUp();
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME + 1);
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::None);
}

// She opens another battle and falls. He is about to open his own when she is back.
TEST_F(LateTransferTest, WhoeverWouldOpenHisOwnBattleTakesTheRoomsWhenItIsBack) {
    SendGame();
    OpenAnotherBattle();
    hall->rooms.Lose(anna);
    Host::RunFor(40);
    rooms->isHeldBack = true;  // his line hangs
    hall->rooms.Enter(anna);
    Say("join", {{"room", "Anna1"}, {"battle", 2}, {"heard", 0}});
    Host::RunFor(20);
    rooms->isHeldBack = false;
    Host::RunFor(1);
    SendGame();
    anna.heard.clear();
    AddMoney(finland(), 1);
    EXPECT_FALSE(anna.heard.empty());
}

// A computer's turn that he had begun as the master may still go on here: the others refuse what it does.
TEST_F(LateTransferTest, AGuestWhoDecidesForComputersGetsTheMastersGame) {
    SendGame();
    Turn::now().currPlayer->IsComputer = true;
    anna.heard.clear();
    AddMoney(finland(), 1);
    EXPECT_TRUE(anna.heard.empty());
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::Awaited);
    SendGame();
    EXPECT_EQ(finland().MoneyAmount, 100);
}

// He has asked once more just before it came.
TEST_F(LateTransferTest, WhoeverGetsTheGameByASlowLineKeepsIt) {
    hall->isSlow = true;
    Host::RunFor(20);
    SendGame();
    hall->Deliver();
    Host::RunFor(1);
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::None);
    Pay(1);
    Host::RunFor(0.1);
    EXPECT_EQ(finland().MoneyAmount, 101);
}

TEST_F(LateTransferTest, WhoeverHasTheGameLeavesItToOthers) {
    SendGame();
    ASSERT_TRUE(Turn::now().currPlayer->IsLocalClientPlayer());
    Turn::now().currPlayer->OOBautoSupplies = true;
    SendGame();
    EXPECT_TRUE(Turn::now().currPlayer->OOBautoSupplies);
}

TEST_F(LateTransferTest, WhatIsDoneUntilAnotherWarArrivesIsNoPartOfIt) {
    SendGame();
    GameData::Instance().leftAs = "Evening";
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
    EXPECT_EQ(Turn::now().currPlayer->MoneyAmount, 100);
    AddMoney(*Turn::now().currPlayer, 1);
    EXPECT_FALSE(anna.heard.empty()) << "she hears him again";
}

TEST_F(LateTransferTest, OnlyTheMasterOpensAnotherBattle) {
    SendGame();
    transfer->OpenForAll();  // he led the room when he was asked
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
    EXPECT_TRUE(olga.heard.empty());
    ProcessEvents();  // Anna was to run them
    hall->rooms.Lose(anna);
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME - 1);  // Olga would give up
    ASSERT_TRUE(rooms->isMaster());
    EXPECT_TRUE(Peers::MastersEvents::now().awaited.empty());
    olga.Say("play", {});
    Host::RunFor(1);
    EXPECT_TRUE(GameSentTo(olga)) << "she lacks what he has done since";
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
        Say("join", {{"room", "Mika7"}, {"battle", 1}, {"heard", 0}});
        Host::RunFor(0.1);
    };
    PortRecorder recorder;
    surrender();
    EXPECT_EQ(recorder.take().filter("relationship-surrendered").size(), 1);
    EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer != &sweden; }));
    RoomGame::Adopt(*earlier, GameData::Instance(), *rooms->room());
    EXPECT_TRUE(earlier->listOfPlayers[1]->IsComputer) << "nobody waits for her when he loads a save";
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
    ASSERT_TRUE(rooms->room() && !rooms->isMaster());
    comeBack();
    olga.Say("leave", {});
    Host::RunFor(0.1);
    EXPECT_TRUE(rooms->isMaster());
    EXPECT_FALSE(sweden.IsComputer);
}

// Also whoever was away meanwhile: it is one of the battle's calls.
TEST_F(LateTransferTest, AllHearFromTheMasterWhoLeadsANation) {
    SendGame();
    for (const bool isComputer : {true, false}) {
        hall->CutLines();
        SendCall(Called(Calls::LeadNation{"Sweden", isComputer}));
        ComeBack();
        EXPECT_EQ(GameData::Instance().listOfPlayers[1]->IsComputer, isComputer);
    }
}

// The computer leads for her only after what she did before.
TEST_F(TransferTest, WhoeverEntersHearsWhatOthersDidBeforeTheyLeft) {
    const auto game = SmallWar();
    game->listOfPlayers[1]->UserId = Hall::IdOf("Olga");
    game->listOfPlayers[1]->IsPlaying = true;
    OpenRoom();
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", "Anna1"}});
    olga.Say("play", {{"battle", 1}, {"heard", 0}});
    hall->rooms.HearBytes(olga, "\xFF\xFF" + Called(Calls::AddMoney{"Sweden", 5}));
    olga.Say("leave", {});
    Send(Utils::ConvertObjectToByteArray(game));
    Host::RunFor(1);
    EXPECT_EQ(GameData::Instance().listOfPlayers[1]->MoneyAmount, 5);
}

TEST_F(TransferTest, TheNextHostTellsThatTheComputerLeadsForTheOneBefore) {
    const auto game = SmallWar();
    game->listOfPlayers[0]->UserId = Hall::IdOf("Mika");
    game->listOfPlayers[1]->UserId = Hall::IdOf("Anna");
    OpenRoom();
    Send(Utils::ConvertObjectToByteArray(game));
    Host::RunFor(1);
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", "Anna1"}});
    olga.Say("play", {{"battle", 1}, {"heard", 0}});
    Say("leave", {});
    Host::RunFor(0.1);
    EXPECT_TRUE(std::ranges::any_of(
        olga.heard, [](const QByteArray& call) { return call.contains(Calls::LeadNation::kName); }));
}

TEST_F(TransferTest, NobodyIsAskedToComeBackWhenHeIs) {
    HostARoom();
    Start(SmallWar());
    hall->CutLines();
    Host::RunFor(50);
    EXPECT_TRUE(Dialogs::IsConfirmationWindowOpen());
    Host::RunFor(20);
    ASSERT_TRUE(rooms->room());
    EXPECT_FALSE(Dialogs::IsConfirmationWindowOpen());

    hall->CutLines();
    Host::RunFor(50);
    Dialogs::ShowConfirmationWindow("Leave without a save?", {});
    Host::RunFor(20);
    EXPECT_TRUE(rooms->room() && Dialogs::IsConfirmationWindowOpen());
}

TEST_F(TransferTest, WhoeverHasDeclinedIsAskedAgainWhenAllWaitForHim) {
    HostARoom();
    Start(SmallWar());
    hall->CutLines();
    Host::RunFor(1);
    Dialogs::WithdrawQuestion(Translate("error-disconnected from multiplayer"));  // he says no
    Host::RunFor(100);
    EXPECT_FALSE(Dialogs::IsConfirmationWindowOpen());
    EXPECT_EQ(CommandBar::instance->playing.text(), Translate("error-cannot reach server"));
    Host::RunFor(30);
    EXPECT_TRUE(Dialogs::IsConfirmationWindowOpen() && !rooms->room());
}

TEST_F(TransferTest, WhoeverComesBackByASlowLineStaysInTheBattle) {
    HostARoom();
    Start(SmallWar());
    hall->CutLines();
    hall->isSlow = true;
    Host::RunFor(0.1);
    MultiplayerManager::Instance->Reconnect();
    Host::RunFor(4);  // by then he asks again
    hall->Deliver();
    Host::RunFor(1);
    EXPECT_TRUE(rooms->room());
    EXPECT_EQ(Scenes::Active(), Scene::Game);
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
    EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer == nations[0].get(); }));
}

// A line that hangs is noticed after half a minute.
TEST_F(TransferTest, TheHostKeepsWhatHeHasDoneWhileHisLineHung) {
    HostARoom();
    Start(SmallWar());
    Player& finland = *GameData::Instance().listOfPlayers[0];
    for (const bool hasAnnaPlayed : {false, true}) {
        hall->isSlow = true;
        AddMoney(finland, 1);  // she hears it, he doesn't hear that it has come
        hall->CutLines();
        hall->isSlow = false;
        AddMoney(finland, 1000);
        if (hasAnnaPlayed) SendCall("\1a");
        Host::RunFor(0.1);
        MultiplayerManager::Instance->Reconnect();
        ASSERT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
        EXPECT_EQ(rooms->isMaster(), !hasAnnaPlayed);
    }
}

// She may have played Norway's turn, and her own after it, before she notices that her line is lost.
TEST_F(TransferTest, NobodyPlaysAgainWhatAHostMayHavePlayedForWhomAllWait) {
    const auto game = SmallWar();
    std::swap(game->listOfPlayers[1], game->listOfPlayers[2]);
    game->listOfPlayers[0]->UserId = Hall::IdOf("Mika");
    game->listOfPlayers[1]->IsPlaying = true;
    game->listOfPlayers[2]->UserId = Hall::IdOf("Anna");
    OpenRoom();
    Send(Utils::ConvertObjectToByteArray(game));
    Host::RunFor(1);
    hall->rooms.Lose(anna);
    Host::RunFor(5);
    ASSERT_TRUE(rooms->isMaster());
    EXPECT_EQ(Turn::now().currPlayer->Name, "Norway");

    hall->rooms.Enter(anna);
    Say("join", {{"room", "Anna1"}});  // her program had ended
    Host::RunFor(5);
    ASSERT_TRUE(rooms->isMaster());
    EXPECT_EQ(Turn::now().currPlayer->Name, "Sweden");
}

// What the host's events change would undo his first orders.
TEST_F(TransferTest, AGuestsTurnOpensOnceHeKnowsWhatTheRoundBringsHim) {
    const auto game = SmallWar();
    game->listOfPlayers[0]->UserId = Hall::IdOf("Mika");
    game->listOfPlayers[0]->IsPlayingFirst = true;
    game->listOfPlayers[2]->IsPlaying = true;
    OpenRoom();
    Send(Utils::ConvertObjectToByteArray(game));
    Host::RunFor(1);
    const auto isOpen = [] { return !TurnManager::instance->AskEndOfTurn().isRefused; };
    for (const bool isHostThere : {true, false}) {
        do {
            SendCall(Called(Calls::EndTurn::kName, {}));
            Host::RunFor(0.1);
        } while (Turn::now().currPlayer->Name != "Finland");
        EXPECT_FALSE(isOpen());
        EXPECT_EQ(CommandBar::instance->playing.text(), Translate("txt-waiting for human player"));
        isHostThere ? SendCall(Called(Calls::EventsRun{{}, true})) : hall->rooms.Lose(anna);
        Host::RunFor(0.1);
        EXPECT_TRUE(isOpen()) << isHostThere;
    }
}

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
    const std::string playing = "Norway is playing...", waiting = "Waiting for a player...";
    const Calls::ComputerProgress progress{0.5f};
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
    Host::RunFor(60.5);
    EXPECT_EQ(CommandBar::instance->playing.text().toStdString(), "Waiting for a player... Anna 3:59");
}

// Norway's turn too was played while the host's line hung. Anna leads by then, and plays it anew.
TEST_F(TransferTest, OfAFormerHostOnlyHisOwnTurnIsToldAgain) {
    HostARoom();
    const auto game = SmallWar();
    std::swap(game->listOfPlayers[1], game->listOfPlayers[2]);
    Start(game);
    const auto sent = std::exchange(anna.heard, {});
    SendCall(Called(Calls::EndTurn::kName, {}));
    Host::RunFor(0.1);
    Player &finland = *GameData::Instance().listOfPlayers[0],
           &norway = *GameData::Instance().listOfPlayers[1];
    ASSERT_EQ(Turn::now().currPlayer, &finland);
    hall->CutLines();
    AddMoney(finland, 10);
    TurnManager::instance->NextTurn();
    ASSERT_EQ(Turn::now().currPlayer, &norway);
    AddMoney(norway, 10);
    while (Turn::now().currPlayer != &finland) TurnManager::instance->NextTurn();
    AddMoney(finland, 10);
    SendCall("\1a");
    anna.heard.clear();
    Host::RunFor(0.1);
    MultiplayerManager::Instance->Reconnect();
    ASSERT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
    ASSERT_FALSE(rooms->isMaster());
    const auto isPay = [](const QByteArray& call) { return call.contains(Calls::AddMoney::kName); };
    EXPECT_EQ(std::ranges::count_if(anna.heard, isPay), 1);
    EXPECT_TRUE(anna.heard.back().contains(Calls::EndTurn::kName));

    anna.heard.clear();
    for (const QByteArray& call : sent) {
        if (!call.contains(GameSlice::kKind)) continue;
        GameSlice slice = ReadSlice(call);
        slice.isStart = false;
        SendSlice(slice);
    }
    Host::RunFor(1);
    EXPECT_TRUE(anna.heard.empty()) << "he was alone in his next round";
}
