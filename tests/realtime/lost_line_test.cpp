/*
 * Cuts a player's line during a shared battle and checks how he gets back: by the device's own
 * attempts, by his Reconnect, or not at all. Time passes through Host::RunFor, so every
 * expectation depends on how long the test has waited before it. The hall plays the service, which
 * can cut lines, be out of reach or hold messages back.
 */
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/room_battle.h"
#include "ui/battle/units/command_bar.h"

TEST_F(LateTransferTest, ADeviceThatComesBackByItselfLeavesHimWhereHePlays) {
    SendGame();
    hall->CutLines();
    Hall::Guest other(*hall, "Mika");
    other.Say("join", {{"room", "Anna1"}});
    // A wait of 70 is enough for a device to come back by itself, as the 50 + 20 in
    // NobodyIsAskedToComeBackWhenHeIs show. So the missing room means that this device held back
    // for the other one.
    Host::RunFor(70);
    EXPECT_FALSE(rooms->room());
    EXPECT_TRUE(Dialogs::IsConfirmationWindowOpen()) << "he may want to go on here";
    MultiplayerManager::Instance->Reconnect();
    EXPECT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
}

// Mika has asked this device to reconnect, but the service was out of reach. So he went to another one.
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

TEST_F(LateTransferTest, WhoseNationAFriendLeadsBeforeHeIsBackSitsDownAnew) {
    SendGame();
    hall->CutLines();
    for (const char* leader : {"Mika", "Olga"})  // the computer stood in for Mika at first
        SendCall(Called(Calls::LeadNation{"Finland", leader == QString("Mika"), Hall::IdOf(leader)}));
    // Emptied so that "wanted" can only stem from the return.
    anna.texts.clear();
    ComeBack();
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::Awaited);
    EXPECT_TRUE(anna.texts.contains("wanted")) << "the game in which he leads another";
}

// Mika has led Olga's nation until she came: by now he leads Sweden again.
TEST_F(LateTransferTest, WhoeverLeadsAFriendsNationSitsDownAnewWhenSheComes) {
    SendGame();
    PortRecorder recorder;
    SendCall(Called(Calls::LeadNation{"Finland", false, Hall::IdOf("Olga")}));
    Host::RunFor(0.1);
    EXPECT_EQ(transfer->phase(), GameTransfer::Phase::Awaited);
    EXPECT_TRUE(recorder.take().join('\n').contains("You are now playing as Sweden"));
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
    // This window asks something else, so his return must leave it open, unlike the question about
    // the lost line above.
    Dialogs::ShowConfirmationWindow("Leave without a save?", {});
    Host::RunFor(20);
    EXPECT_TRUE(rooms->room() && Dialogs::IsConfirmationWindowOpen());
}

TEST_F(TransferTest, WhoeverHasDeclinedIsAskedAgainWhenAllWaitForHim) {
    HostARoom();
    Start(SmallWar());
    hall->CutLines();
    Host::RunFor(1);
    // His no holds for the next 100, while the command bar tells of the lost server. By 1 + 100 +
    // 30 = 131 he is asked again.
    Dialogs::Withdraw(Translate("error-disconnected from multiplayer"));  // Mika says no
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
    Host::RunFor(4);  // by then the device asks again
    // All that was held back arrives at once, after the second request. Neither answer may take
    // him out of the battle.
    hall->Deliver();
    Host::RunFor(1);
    EXPECT_TRUE(rooms->room());
    EXPECT_EQ(Scenes::Active(), Scene::Game);
}
