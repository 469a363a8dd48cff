#include "battle/nation/holdings.h"
#include "battle/turn/turn_manager.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/players/turn.h"
#include "core/world/unread_message.h"
#include "realtime/game_transfer.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/room_battle.h"
#include "ui/battle/story/briefing.h"
#include "ui/dialogs.h"

// Mika can't know yet that Anna is back and leads. By the time that his decision comes, his own nation may
// have the turn.
TEST_F(LateTransferTest, WhatAHostDecidesOnceAnotherLeadsIsNoOrderOfHis) {
    SendGame();
    GameData::Instance().listOfPlayers[2]->UserId.reset();
    hall->rooms.Lose(anna);
    Host::RunFor(0.1);
    ASSERT_TRUE(rooms->isMaster());
    rooms->isHeldBack = true;
    hall->rooms.Enter(anna);
    Say("join", {{"room", "Anna1"}, {"game", QJsonObject{{"battle", 1}, {"heard", 0}}}});
    anna.heard.clear();
    Turn::now().currPlayer->IsComputer = true;
    TurnManager::instance->NextTurn();
    EXPECT_TRUE(anna.heard.empty());
    rooms->isHeldBack = false;
    Host::RunFor(0.1);
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::Awaited);
}

// Anna had decided something as the host, and led no longer when it reached the service.
TEST_F(LateTransferTest, AGameWithWhatTheRoomHasNeverHeardIsNotTheRooms) {
    for (GameSlice& slice : slices) slice.ahead = 1;
    SendGame();
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::Awaited);
    for (GameSlice& slice : slices) slice.ahead = 0;
    SendGame();
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::None);
}

// Whether or not anybody has saved the game meanwhile: by how far it has come, saves of friends are compared.
TEST_F(LateTransferTest, AGameHasComeAsFarAsItsRoomUntilItIsThrownOut) {
    SendGame();
    const HowFar begun = BattleCalls::Instance->reached();
    Pay(1);
    Host::RunFor(0.1);
    Say("kick", {{"member", rooms->room()->me}});
    Host::RunFor(0.1);
    ASSERT_FALSE(rooms->room());
    EXPECT_GT(BattleCalls::Instance->reached(), begun);
}

// Each has left with a save: Anna, who had heard all of the room's calls, and Mika, whose line lags or is
// lost.
TEST_F(TransferTest, WhoPlaysTheTurnHasTheLatestSaveUnlessTheOthersHavePlayedOn) {
    struct Call {
        QByteArray kind;
        uint16_t to;
    };
    const std::map<char, Call> calls{{'o', {Calls::SyncUnit::kName, SentTo::kAll}},
                                     {'e', {Calls::EndTurn::kName, SentTo::kAll}},
                                     {'d', {Calls::ChangeDrawings::kName, SentTo::kAside}},
                                     {'c', {Calls::SyncUnit::kName, SentTo::kDecision}},
                                     {'E', {Calls::EndTurn::kName, SentTo::kDecision}}};
    const auto reachedWith = [&](const char* heard, const char* unheard) {
        BattleCalls::Instance->Begin({.battle = 1, .heard = 0}, {});
        for (const char* one = heard; *one; ++one) {
            const auto& [kind, to] = calls.at(*one);
            const auto number = uint32_t(one - heard + 1);
            rooms->onMessage({{.number = number, .isAside = to == SentTo::kAside}, kind, {}});
        }
        for (; *unheard; ++unheard) {
            const auto& [kind, to] = calls.at(*unheard);
            BattleCalls::Instance->Send(to, kind, {});
        }
        return BattleCalls::Instance->reached();
    };
    struct Case {
        const char *annas, *heard, *unheard;
        bool isMikasLater;
        const char* why;
    };
    for (const auto& [annas, heard, unheard, isMikasLater, why] : std::initializer_list<Case>{
             {"eoo", "e", "ooo", true, "his last order was on its way"},
             {"eoo", "e", "oo", false, "she knows all that he has done"},
             {"eooddd", "e", "ooo", true, "nobody has played by her drawings"},
             {"eooo", "e", "oooe", true, "he has ended his turn"},
             {"e", "e", "cEo", true, "he led a computer, then his own turn, and she has heard nothing since"},
             {"eccEo", "e", "ooooo", false, "the computer has played for him, and she after it"},
             {"eco", "e", "cccEoooooo", false, "a friend is back, whose turn he gave to the computer"},
             {"eoecco", "e", "oecccEoooooo", false, "he led computers, and then his next turn, alone"}}) {
        EXPECT_EQ(reachedWith(heard, unheard) > reachedWith(annas, ""), isMikasLater) << why;
    }
}

// Mika closes the window while a unit of his walks. Anna hears of it, or has gone home just before.
TEST_F(LateTransferTest, WhoeverLeavesAsHeOrdersLosesOnlyWhatNobodyHasHeard) {
    SendGame();
    const HowFar before = BattleCalls::Instance->reached();
    AddMoney(finland(), 1);
    const HowFar left = BattleCalls::Instance->reached();
    Host::RunFor(0.1);
    EXPECT_FALSE(BattleCalls::Instance->reached().LacksOrdersOf(left));
    EXPECT_TRUE(before.LacksOrdersOf(left));
}

// Anna leads, and may have played on until she notices that her line hangs.
TEST_F(LateTransferTest, WhoeverOnlyDrawsMeanwhileLeavesTheLeadToTheHost) {
    SendGame();
    GameData::Instance().listOfPlayers[2]->UserId.reset();
    hall->rooms.Lose(anna);
    Host::RunFor(0.1);
    ASSERT_TRUE(rooms->isMaster());
    AddLineData(finland(), std::make_shared<LineData>());
    Host::RunFor(0.1);
    hall->rooms.Enter(anna);
    Say("join", {{"room", "Anna1"}, {"game", QJsonObject{{"battle", 1}, {"heard", 0}}}});
    Host::RunFor(0.1);
    EXPECT_FALSE(rooms->isMaster());
}

// A line that hangs is noticed after half a minute.
TEST_F(LateTransferTest, WhatAGuestHasOrderedWithoutTheLineHappensOnceForAll) {
    SendGame();
    ASSERT_EQ(Turn::now().currPlayer, &finland());
    hall->isSlow = true;
    AddMoney(finland(), 1);  // Anna hears it, Mika doesn't hear that it has come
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

// Nobody has heard what Mika has done at this device. It stands unless he has played on at the other one.
TEST_F(LateTransferTest, WhatHeHasDoneAtAnotherDeviceStands) {
    SendGame();
    for (const bool hasPlayedThere : {false, true}) {
        hall->CutLines();
        AddMoney(finland(), 1);
        if (hasPlayedThere) PlayElsewhere();
        anna.heard.clear();
        ComeBack();
        AddMoney(finland(), 1);  // before the game has come
        EXPECT_EQ(anna.heard.empty(), hasPlayedThere) << "she hears how it was before";
        EXPECT_EQ(transfer->phase() == GameTransfer::Phase::Awaited, hasPlayedThere);
    }
    SendGame();
    EXPECT_EQ(finland().MoneyAmount, 1102);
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

// A computer's turn that Mika had begun as the master may still go on here: the others refuse what it does.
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

// Also a member who was away meanwhile hears it, since it is one of the battle's calls.
TEST_F(LateTransferTest, AllHearFromTheMasterWhoLeadsANation) {
    SendGame();
    for (const bool isComputer : {true, false}) {
        hall->CutLines();
        const QUuid leader = Hall::IdOf(isComputer ? "Mika" : "Olga");
        SendCall(Called(Calls::LeadNation{"Sweden", isComputer, leader}));
        ComeBack();
        EXPECT_EQ(GameData::Instance().listOfPlayers[1]->IsComputer, isComputer);
        EXPECT_EQ(GameData::Instance().listOfPlayers[1]->UserId, leader);
    }
}

// A friend who is away would read of the surrender later. One who comes back hears at once that it is over.
TEST_F(LateTransferTest, NobodyReadsOfASurrenderOnceAPersonLeadsAgain) {
    SendGame();
    BriefingPanel::instance->Start();
    const auto& nations = GameData::Instance().listOfPlayers;
    nations[1]->UserId = Hall::IdOf("Anna");
    nations[2]->UserId = Hall::IdOf("Olga");
    nations[1]->AlliedPlayers.emplace().insert("Norway");
    const auto isTold = [] { return bool(Scenes::Root().Find<RelationshipMessage>()); };
    const auto isKept = [] {
        return std::ranges::any_of(GameData::Instance().unreadMessages,
                                   [](const auto& one) { return one->text == "relationship-surrendered"; });
    };
    for (const bool isAway : {false, true}) {
        if (isAway) hall->CutLines();
        SendCall(Called(Calls::Surrender{"Sweden"}));
        Host::RunFor(0.1);
        EXPECT_EQ(isTold() && isKept(), !isAway);
        SendCall(Called(Calls::LeadNation{"Sweden", false, Hall::IdOf("Anna")}));
        isAway ? ComeBack() : Host::RunFor(0.1);
        EXPECT_FALSE(isTold() || isKept());
    }
    EXPECT_EQ(nations[1]->GameOutcome, GameOutcomes::NONE);
}

// The computer takes Anna's nation only after what she did before she left.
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

// A line that hangs is noticed after half a minute.
TEST_F(TransferTest, TheHostKeepsWhatHeHasDoneWhileHisLineHung) {
    HostARoom();
    Start(SmallWar());
    Player& finland = *GameData::Instance().listOfPlayers[0];
    for (const bool hasAnnaPlayed : {false, true}) {
        hall->isSlow = true;
        AddMoney(finland, 1);  // Anna hears it, Mika doesn't hear that it has come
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
