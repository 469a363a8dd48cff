/*
 * Plays out how friends take up a shared war again after its room has ended. One real client with
 * its menus stands for Mika, while Hall::Guest objects play his friends by sending plain messages
 * to the same simulated hall. A typical case first gets a save, either written by SaveWarOfThree
 * or left behind by a battle from StartKarelia. It then hosts with HostAgain or presses Continue,
 * and checks which room he is in, who leads it and which game is played. Wait and Host::RunFor let
 * messages and frames pass, so a check placed before them would see the state from before the last
 * message.
 */
#include "base/hash.h"
#include "battle/events/event_processing.h"
#include "battle/nation/holdings.h"
#include "battle/saving.h"
#include "battle/turn/turn_manager.h"
#include "calls/masters_events.h"
#include "calls/tell.h"
#include "core/persistence/save_files.h"
#include "core/players/turn.h"
#include "core/world/scenario_events.h"
#include "i18n/translate.h"
#include "menus/main_menu.h"
#include "menus/online/hosting/host_game_menu.h"
#include "menus/saves_menu.h"
#include "menus/scenario_rows.h"
#include "ports/mods.h"
#include "ports/shell.h"
#include "realtime/battle_calls.h"
#include "realtime/evenings.h"
#include "realtime/game_transfer.h"
#include "realtime/reunion.h"
#include "realtime/shared_war.h"
#include "ui/dialogs.h"

#include <QFile>
#include <QJsonArray>

using NextEvening = Evenings;

// Mika loses his room in the middle of a battle and says no to the question twice, which silences
// it for that turn. In the next turn he says yes while the hall can't be reached. His answer has
// to outlast that time, and then turn into hosting once he learns that the room is gone.
TEST_F(NextEvening, ABattleWhoseRoomIsGoneCanBeHostedAgain) {
    SaveWarOfThree("2099");  // another war, in a room that was made later
    auto anna = std::make_unique<Hall::Guest>(*hall, "Anna");
    StartKarelia(*anna);
    // The seed of the map is the number by which rooms and saves know a war. It is read here
    // because the battle is left before the check that needs it.
    const int war = GameData::Instance().map->WeatherSeed;

    // Anna is held by a pointer so that she can vanish in the middle of the test. With her gone
    // and the line cut, nobody is left to keep the room.
    anna.reset();
    hall->CutLines();
    // The hall's clock jumps and Tick makes the rooms notice it. Without this the room would still
    // be there to go back to, and the later message that it is gone could not come.
    hall->now += 301'000;
    hall->rooms.Tick();
    Host::RunFor(0.1);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->no_button.Click();
    Host::RunFor(0.1);
    EXPECT_FALSE(ConfirmationWindowGO::active);
    // Any order will do here: the question returns because Mika acts while nobody is connected to
    // him.
    AddMoney(*Turn::now().currPlayer, 1);
    Host::RunFor(0.1);
    ASSERT_TRUE(ConfirmationWindowGO::active) << "nobody hears his orders";
    ConfirmationWindowGO::active->no_button.Click();
    Host::RunFor(0.1);
    AddMoney(*Turn::now().currPlayer, 1);
    Host::RunFor(0.1);
    EXPECT_FALSE(ConfirmationWindowGO::active) << "he has declined for this turn";
    // A refusal holds for one turn. The count is raised by hand, so the same order asks again, and
    // the room hosted at the end is expected to tell of turn 2.
    ++GameData::Instance().map->turnCount;
    AddMoney(*Turn::now().currPlayer, 1);
    Host::RunFor(0.1);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    hall->isReachable = false;
    ConfirmationWindowGO::active->yes_button.Click();  // Mika wants to go back
    // He has said yes, so the long wait without a line must not bring the question back.
    Host::RunFor(7);
    EXPECT_FALSE(ConfirmationWindowGO::active) << "he has answered";
    hall->isReachable = true;
    Host::RunFor(4);
    ASSERT_EQ(Scenes::Active(), Scene::MainMenu) << "nobody plays on in a copy of his own";
    EXPECT_TRUE(told().contains(Translate("info-room is gone")));
    Host::RunFor(1);
    ASSERT_TRUE(client.isMaster()) << "he waits for the others";
    // Leading a room is not proof enough, as the save from the start of the test bears a later
    // mark. Comparing the war shows that he hosts the one he has just left.
    EXPECT_EQ(client.room()->war, war);
    EXPECT_EQ(client.room()->properties["Turn"], 2);
}

// On the next evening each friend has a save of the war, and any of them may be the first who comes.
TEST_F(NextEvening, FriendsMeetInTheRoomThatOneOfThemHasHostedAgain) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    // Taken while the battle still runs. It describes a room of the same war, so that Anna's later
    // rooms count as a continuation of it.
    const QJsonObject battle = OfWar(GameData::Instance().map->WeatherSeed);
    Shell::LeaveBattle();
    Host::RunFor(1);
    anna.Say("leave", {});
    // Both have left, and the clock moves on until the room of the first evening is gone.
    // Otherwise Continue could lead back into that one.
    hall->now += 301'000;
    Wait();
    // Tells whether Mika has ended up in the given room, then empties it. Because both leave, it
    // has to be the last step of a case, and the next one starts with nobody in a room.
    const auto isWithAnna = [&](const char* room) {
        Host::RunFor(1);
        Wait();
        const bool isThere = client.room() && client.room()->name == room;
        client.LeaveRoom();
        anna.Say("leave", {});
        Wait();
        return isThere;
    };

    HostRoom(anna, "Anna2", battle);
    ASSERT_TRUE(PressContinue());
    EXPECT_TRUE(isWithAnna("Anna2")) << "she was the first";

    // Now nobody has a room, so Continue makes Mika the host. Anna's attempt to create one for the
    // same war is answered with the name of his room.
    ASSERT_TRUE(PressContinue());
    Host::RunFor(1);
    ASSERT_TRUE(client.isMaster());
    anna.Say("create", {{"room", "Anna3"}, {"inside", battle}});
    EXPECT_EQ(anna.texts["friends"]["room"], client.room()->name) << "he was";
    client.LeaveRoom();
    Wait();

    // A slow hall holds messages back until Deliver, so both requests are on their way before
    // either is answered. They still have to end in one room, here Anna's.
    hall->isSlow = true;
    ASSERT_TRUE(PressContinue());
    anna.Say("create", {{"room", "Anna4"}, {"inside", battle}});  // both at once
    hall->Deliver();
    EXPECT_TRUE(isWithAnna("Anna4"));

    ASSERT_TRUE(PressContinue());
    // This room differs from the earlier ones by its MdSg. That is enough to keep Mika out,
    // although it is the same war and Anna was there first.
    const QJsonObject listed{{"MdSg", "Winter#12"}};
    client.LeaveRoom();
    Wait();
    anna.Say("create", {{"room", "Anna5"}, {"listed", listed}, {"inside", battle}});
    ASSERT_TRUE(PressContinue());
    EXPECT_FALSE(isWithAnna("Anna5"));
}

// Each of two friends has gone on with another of their wars. Both may go to the other at the same time.
TEST_F(NextEvening, FriendsWhoWaitForEachOtherInTwoWarsMeetWithOnePress) {
    SaveWarOfThree();
    Hall::Guest anna(*hall, "Anna");
    // In the first pass only Mika moves, and ends in Anna's room. In the second Anna is already
    // joining his room when he presses, so he has to stay where he is. Otherwise they would swap
    // places and wait for each other again.
    for (const bool doBothGo : {false, true}) {
        HostAgain(*SharedWar::FindSave());
        ASSERT_TRUE(client.isMaster());
        // Kept by value, since client.room() is another room once he has moved.
        const QString own = client.room()->name;
        EXPECT_FALSE(menu.joinFriend_button.visible());
        HostRoom(anna, "Anna7", OfWar(8));
        EXPECT_TRUE(menu.joinFriend_button.visible());
        // The button follows the list of rooms while the menu is open: it comes with her room and
        // goes with it.
        anna.Say("leave", {});
        Wait();
        EXPECT_FALSE(menu.joinFriend_button.visible()) << "she has gone home";
        HostRoom(anna, "Anna8", OfWar(8));
        EXPECT_TRUE(menu.hint.text().contains("Anna is in another")) << menu.hint.text().toStdString();
        // Drops what has been told so far, so that the empty text expected below speaks for the
        // press alone.
        told();
        if (doBothGo) anna.Say("join", {{"room", own}});
        menu.joinFriend_button.Click();
        Wait();
        ASSERT_TRUE(client.room());
        EXPECT_EQ(client.room()->name, doBothGo ? own : "Anna8");
        // Two members in either pass mean that they have met, whoever of them has moved.
        EXPECT_EQ(client.room()->members.size(), 2u);
        EXPECT_FALSE(menu.joinFriend_button.visible());
        EXPECT_EQ(told().toStdString(), "");
        anna.Say("leave", {});
        client.LeaveRoom();
        Wait();
    }
}

// Anna goes on with a war of theirs, while Mika begins a new one, which doesn't await her.
TEST_F(NextEvening, WhoeverSitsWithAFriendIsNotCalledAwayToAnother) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    HostRoom(anna, "Anna8", OfWar(8));
    HostKarelia();
    EXPECT_TRUE(menu.joinFriend_button.visible());
    Enter(olga);
    // Company takes the button away, as leaving would now desert Olga. The hint may still tell
    // where Anna is, once the nations are chosen.
    EXPECT_FALSE(menu.joinFriend_button.visible());
    ChooseNations(olga);
    EXPECT_TRUE(menu.hint.text().contains("Anna is in another")) << menu.hint.text().toStdString();
}

// Anna may come after Mika, and hosts a war that he doesn't know. He shares another one with her.
TEST_F(NextEvening, WhoeverWaitsReadsThatHisFriendIsInAWarOfOthers) {
    SaveWarOfThree();
    HostAgain(*SharedWar::FindSave());
    // With his own nation ready, nothing is left for Mika to do, and the hint comes down to the
    // lack of people. The later hints are measured against this one.
    Row("Finland").ready_toggle.Click();
    Wait();
    EXPECT_EQ(menu.hint.text(), Translate("info-room needs people"));
    Hall::Guest anna(*hall, "Anna"), peter(*hall, "Peter");
    QJsonObject inside = OfWar(8);
    // Mika is missing from these people, which makes it a war of others. He can read about it, but
    // gets no button to go there.
    inside["Ppl"] = PeopleOf({{"Anna", "Soviet Union"}, {"Ben", "Finland"}});
    HostRoom(anna, "Anna8", inside);
    EXPECT_TRUE(menu.hint.text().contains("Anna is in a battle that isn't yours"))
        << menu.hint.text().toStdString();
    EXPECT_FALSE(menu.joinFriend_button.visible());
    // Two friends are elsewhere now, and the hint has room for one. Peter wins, because his war is
    // one that Mika can join.
    HostRoom(peter, "Peter9", OfWar(9));
    EXPECT_TRUE(menu.hint.text().contains("Peter is in another")) << "where he may go himself";
    EXPECT_TRUE(menu.joinFriend_button.visible());
    Hall::Guest olga(*hall, "Olga");
    peter.Say("leave", {});
    // Olga comes and goes so that Mika has had company in between. Peter has left too, so the hint
    // has to fall back on Anna instead of keeping an outdated text.
    Enter(olga);
    olga.Say("leave", {});
    Wait();
    EXPECT_TRUE(menu.hint.text().contains("Anna is in a battle that isn't yours")) << "he is alone again";
    Enter(olga);
    for (Hall::Guest* one : {&anna, &olga}) one->Say("leave", {});
    Wait();
    EXPECT_EQ(menu.hint.text(), Translate("info-room needs people")) << "nobody is anywhere any more";
}

// A capitulated nation has the Country of another, here Neutral, while its Name stays. The row has
// to show the name, or the player of Sweden could not find his seat.
TEST_F(NextEvening, ANationThatHasCapitulatedKeepsItsNameInTheLobby) {
    WarOfThree war;
    war.player("Sweden").Country = "Neutral";
    menu.CreateRoom(war.game, "", {});
    Wait();
    EXPECT_EQ(Row("Sweden").nation_text.text(), "Sweden");
}

// Mika has joined the war on an evening that Olga, its host, has missed. Or the others had removed him by
// then, and he has gone on alone, before or after their last evening.
TEST_F(NextEvening, WhoeverHasJoinedTheWarSinceItsHostHasPlayedItFindsHerRoom) {
    // The save is marked later than the first two rooms below and earlier than the third. It knows
    // of one evening, the first of the three, which decides whether Olga's room counts as the same
    // course of the war.
    SaveWarOfThree("2026-12-30", {"2026-12-27"});
    Hall::Guest olga(*hall, "Olga");
    QJsonObject inside = OfWar(7);
    // Mika is left out, as Olga's save dates from before he joined or after he was removed. The
    // list of people alone would therefore not lead him to her.
    inside["Ppl"] = PeopleOf({{"Anna", "Soviet Union"}, {"Olga", "Sweden"}});
    for (const char* hers : {"2026-12-27", "2026-12-29", "2026-12-31"}) {
        for (const bool isInList : {false, true}) {
            inside["Evngs"] = QJsonArray{hers};
            HostRoom(olga, "Olga1", inside, hers);
            // Picking a room from the list is an explicit wish and holds even when the evening is
            // unknown to his save. Continue may take him there only if the evening is known.
            isInList ? menu.JoinRoom("Olga1") : void(PressContinue());
            Wait();
            ASSERT_TRUE(client.room());
            const bool isKnown = hers == QString("2026-12-27");
            // For the second mark, Continue leaves him in a room of his own, while picking Olga1
            // puts him there. For the first mark both ways end in Olga1.
            EXPECT_EQ(client.room()->name == "Olga1", isKnown || isInList) << hers;
            // In a room whose evening he knows, his later save makes him the host. Where he has
            // picked a room of unknown evening, Olga goes on leading, even when her mark is the
            // earlier one.
            EXPECT_EQ(Reunion::FindHost(*client.room())->name == "Mika", isKnown || !isInList)
                << "his game is the latest there";
            client.LeaveRoom();
            olga.Say("leave", {});
            Wait();
        }
    }
}

// Mika has played the war at this device, where Jonas logs in now.
TEST_F(NextEvening, WhoeverHasOnlyAnothersSaveOfAWarStaysInTheRoomThatHePicks) {
    SaveWarOfThree("2026-12-30", {"2026-12-27"});
    Hall::Guest anna(*hall, "Anna");
    QJsonObject inside = OfWar(7);
    inside["Evngs"] = QJsonArray{"2026-12-27"};
    HostRoom(anna, "Anna1", inside, "2026-12-27");
    // The program and its files stay, and only the player changes. For Mika this later save with a
    // known evening would count in Anna's room; for Jonas it must not draw him out of it.
    client.Disconnect();
    hall->LogIn("Jonas");
    Host::RunFor(4);
    menu.JoinRoom("Anna1");
    Wait();
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, "Anna1");
}

// The list has told Mika that the room is gone before the service refuses him.
TEST_F(NextEvening, WhoeverGoesOnAsHisFriendsRoomEndsHostsTheWar) {
    SaveWarOfThree();
    Hall::Guest anna(*hall, "Anna");
    HostRoom(anna, "Anna1", OfWar(7));
    anna.Say("leave", {});
    // From here on messages wait, so Mika acts on a list that still shows Anna1. He asks for a
    // room that no longer exists.
    hall->isSlow = true;
    On<MultiplayerGamesMenu>().GoOnWithFriends(7);
    // Shows that he really is on his way to Anna. Without it the test would also pass if he had
    // hosted at once.
    ASSERT_TRUE(client.isEntering());
    Wait();
    hall->Deliver();
    Wait();
    EXPECT_TRUE(client.isMaster());
}

TEST_F(NextEvening, WhoeverHasOtherModsThanHisFriendsReadsSoBeforeHeHostsTheWar) {
    {
        // The save is written while the port answers with a mod. The block ends before he hosts,
        // so the save and the program then differ in their mods.
        PortInstallations mods;
        mods.Install(Mods::GetGameplayModSignatures, [] { return std::vector<QString>{"Skis#1"}; });
        SaveWarOfThree();
    }
    told();
    HostAgain(*SharedWar::FindSave());
    // The first press gives a warning instead of a room. The button stays usable, so a second
    // press can host in spite of it.
    EXPECT_FALSE(client.room());
    EXPECT_TRUE(On<HostGameMenu>().hostRealtimeGame_button.interactable()) << "he may, all the same";
    EXPECT_TRUE(told().contains("gameplay mods"));
}

// All have left a minute ago, and one who has missed that evening begins the next.
TEST_F(NextEvening, AWarHasOneRoomAlsoWhileNobodyIsThere) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    SaveWarOfThree();
    HostWarOfThree(anna);
    const QString room = client.room()->name;
    Row("Finland").ready_toggle.Click();
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    StartBattle();
    // She leaves with stay, and Mika leaves his battle, yet the room has to outlive them both for
    // the next lines to find it.
    anna.Say("leave", {{"stay", true}});
    Shell::LeaveBattle();
    Host::RunFor(1);
    // Creating a second room for war 7 is refused with a pointer to the first one, although nobody
    // sits in it. Two rooms would split the friends and their saves.
    olga.Say("create", {{"room", "Olga1"}, {"inside", OfWar(7)}});
    EXPECT_EQ(olga.texts["friends"]["room"], room);
    olga.Say("join", {{"room", room}});
    ASSERT_TRUE(PressContinue());
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, room);
    EXPECT_EQ(Scenes::Active(), Scene::Game) << "he still has it, and she gets it";
}

// The guest named Mika is the same player on a second device, leading a closed room whose game is
// running. Continue has to recognise it as a room of his war, although the one who leads it is
// himself.
TEST_F(NextEvening, WhoeverChangesDevicesFindsTheRoomThatHisOtherOneLeads) {
    SaveWarOfThree();
    Hall::Guest laptop(*hall, "Mika"), anna(*hall, "Anna");
    QJsonObject inside = OfWar(7);
    inside["Ppl"] = PeopleOf({{"Mika", "Finland"}, {"Anna", "Soviet Union"}});
    laptop.Say("create", {{"room", "Mika1"}, {"device", 5}, {"inside", inside}});
    laptop.Say("set", {{"open", false}, {"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    // Anna is inside as well, so the room is not just a leftover of his own.
    anna.Say("join", {{"room", "Mika1"}});
    Wait();
    ASSERT_TRUE(PressContinue());
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, "Mika1");
}

// The list of rooms tells of Anna's only a second later.
TEST_F(NextEvening, WhoeverHostsTheWarWhenAFriendIsJustBackInItGoesOnWithHer) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    Shell::LeaveBattle();
    Host::RunFor(1);
    anna.Say("leave", {{"stay", true}});
    Wait();
    // The menu is opened before Anna returns, so its list doesn't yet show her there.
    OpenMenu();
    // No Wait stands between her joining and his hosting. With one, the list could catch up, and
    // the press would no longer have to find out about the room by itself.
    anna.Say("join", {{"room", room}, {"game", QJsonObject{{"battle", 1}, {"heard", 0}}}});
    HostAgain(*SharedWar::FindSave());
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, room);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    // Being in the game is not enough: his calls must also agree with those of the battle that
    // Anna has rejoined.
    EXPECT_EQ(BattleCalls::Instance->state(), BattleCalls::State::InStep);
}

// The one who leaves last has played on after the others had gone.
TEST_F(NextEvening, TheLatestSaveIsPlayedWhoeverHostsTheBattleAgain) {
    auto anna = std::make_unique<Hall::Guest>(*hall, "Anna");
    StartKarelia(*anna);
    AddMoney(*Turn::now().currPlayer, 777);
    // Read after the payment. The last check of the test finds this sum again only if the battle
    // starts from the save that has it.
    const int money = Turn::now().currPlayer->MoneyAmount;
    GoHome(*anna);
    HostAgain(*SharedWar::FindSave());
    ASSERT_TRUE(client.isMaster());

    // Mika is member 1, and this is how far his save reaches, in the written form that guests send
    // as Rchd.
    const QString reached = client.room()->members.at(1).reached.Write();
    // Lets a guest claim a save and tells whether Mika still leads afterwards. A false result
    // means that the lead has gone to someone with a later save.
    const auto leadsAfter = [&](Hall::Guest& guest, const QString& save) {
        guest.Say("set", {{"me", QJsonObject{{"Rchd", save}}}});
        Wait();
        return client.isMaster();
    };
    {
        Hall::Guest olga(*hall, "Olga");
        Enter(olga);
        // The claim is later than his, but Olga has no part in this war, so it doesn't count.
        EXPECT_TRUE(leadsAfter(olga, "2100")) << "she has never played it";
        olga.Say("leave", {});
    }
    Enter(*anna);
    // An equal save changes nothing, and a later one takes the lead. Without the rule for equals
    // the lead would move each time a friend with the same save came in.
    EXPECT_TRUE(leadsAfter(*anna, reached));
    EXPECT_FALSE(leadsAfter(*anna, "2100"));
    EXPECT_TRUE(client.room()) << "only its host has changed";

    // Anna gives up her claim and passes the lead back in one message. If the claim stayed, it
    // would still speak for her as the host.
    anna->Say("set", {{"me", QJsonObject{{"Rchd", ""}}}, {"lead", 1}});
    Wait();
    ASSERT_TRUE(client.isMaster());
    client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
    anna->Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    On<RealtimeMultiplayerMenu>().start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(Turn::now().currPlayer->MoneyAmount, money);
}

// The friend has waited among the rooms, and enters before the service has told what Mika has.
TEST_F(NextEvening, WhoeverHostsTheWarReadsNothingOfAFriendWhoHasWaited) {
    SaveWarOfThree();
    Hall::Guest anna(*hall, "Anna");
    told();
    menu.CreateRoom(WarOfThree().game, "", {});
    hall->isSlow = true;
    // Runs the moment Mika is in his room, before he has told how far his own save reaches. Anna's
    // report arrives first and, for that moment, stands alone. It must neither take the lead nor
    // cause a message.
    client.onJoined += [&] {
        anna.Say("join", {{"room", client.room()->name}});
        anna.Say("set", {{"me", QJsonObject{{"Rchd", "2026-12-30"}}}});
    };
    Wait();
    hall->Deliver();
    Wait();
    EXPECT_TRUE(client.isMaster());
    EXPECT_EQ(told().toStdString(), "");
}

// By mistake, as Mika hosts the war. It must not become a new one, in which his friends' saves don't count.
TEST_F(NextEvening, WhoeverGivesHisNationAwayAndTakesItBackHostsTheSameWar) {
    SaveWarOfThree();
    HostGameMenu& form = ChooseToHost(*SharedWar::FindSave());
    for (NationRow& nation : form.nations) {
        // Each nation is given away and taken back, Mika's own among them. Only Sweden stays
        // without a person, so a true change is mixed with changes that cancel out.
        nation.isPerson.SetValue(false);
        nation.isPerson.SetValue(nation.player->Name != "Sweden");
    }
    form.hostRealtimeGame_button.Click();
    Wait();
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->war, 7);
    // Of the five nations only the third, Sweden, is played by the program. The others have their
    // people back.
    EXPECT_EQ(client.room()->properties["AIs"], (QJsonArray{false, false, true, false, false}))
        << "Olga has left them";
}

TEST_F(NextEvening, AWarKeepsItsRulesAndDescriptionWhoeverHostsItAgain) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    // Read while the room exists, as GoHome ends it.
    const QJsonValue rules = client.room()->properties["Sttgs"];
    GoHome(anna);
    // Flipping works whatever the setting was, so his own rules now differ from those of the war
    // in any case. If hosting took the rules from his settings, the comparison below would fail.
    PlayerSettings::Instance().ownRules.fogOfWar ^= true;  // a friend may play by other rules
    HostAgain(*SharedWar::FindSave());
    EXPECT_EQ(client.room()->properties["Sttgs"], rules);
    EXPECT_EQ(client.room()->properties["Desc"], "<b>Short</b>");
}

TEST_F(NextEvening, AWarsPasswordIsAskedOfStrangersOnEveryEvening) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    // Hashes the password with the salt of the current room, so it has to run while Mika is in it.
    // Old answers are cleared first; otherwise a joined from an earlier attempt would pass for a
    // success.
    const auto join = [this](Hall::Guest& guest, const char* password) {  // as a program does
        const auto salt = QByteArray::fromHex(client.room()->properties["Slt"].toString().toLatin1());
        guest.texts.clear();
        guest.Say("join", {{"room", client.room()->name}, {"password", HashedPassword(password, salt)}});
        guest.Say("set", {{"me", QJsonObject{{"Rdy", false}}}});
        Wait();
        return guest.texts.contains("joined");
    };
    HostKarelia("taiga");
    EXPECT_TRUE(join(anna, "taiga"));
    ChooseNations(anna);
    StartBattle();
    GoHome(anna);
    // Mika types no password this time. The one from the first evening has to come back with the
    // war, as the refusal of Olga shows.
    HostAgain(*SharedWar::FindSave());
    ASSERT_TRUE(client.room());
    EXPECT_FALSE(join(olga, ""));
    EXPECT_EQ(olga.texts["refused"]["why"], "error-invalid password");
    EXPECT_TRUE(join(olga, "taiga"));
    olga.Say("leave", {});
    Enter(anna);
    EXPECT_EQ(client.room()->members.size(), 2u);

    // Mika changes the password, then something else. Then the latest save is Anna's, and later his again.
    for (const char* typed : {"tundra", ""}) {
        // The first pass sets a new password and the second leaves the field empty. An empty field
        // means that the password stays, so tundra must still hold after the second press.
        HostGameMenu& form = ChooseToHost(*SharedWar::FindSave());
        form.password_inputfield.SetValue(typed);
        form.hostRealtimeGame_button.Click();
        Wait();
    }
    // The lead goes to Anna, member 2, and returns before she leaves. The password has to survive
    // both handovers, and the old one must not come back with them.
    client.PassLead(2);
    Wait();
    anna.Say("set", {{"lead", 1}});
    anna.Say("leave", {});
    Wait();
    ASSERT_TRUE(client.isMaster());
    EXPECT_FALSE(join(olga, "taiga"));
    EXPECT_TRUE(join(olga, "tundra"));
}

TEST_F(NextEvening, WhoseProgramIsKilledHostsHisAutosave) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    // The name is set as that of the battle's own save and used for it in the same step, so
    // FindSave has one to return.
    SaveBattle(GameData::Instance().leftAs = "Of the first evening");
    QFile left(SharedWar::FindSave()->filePath());
    ASSERT_TRUE(left.open(QFile::ReadWrite));
    // Both saves would otherwise be written within moments of each other, with file times too
    // close to tell them apart. A day between them makes the autosave clearly the newer one.
    ASSERT_TRUE(left.setFileTime(QDateTime::currentDateTime().addDays(-1), QFile::FileModificationTime));
    left.close();
    SaveBattle("Autosave");
    EXPECT_EQ(SharedWar::FindSave()->completeBaseName(), "Autosave");
}

TEST_F(NextEvening, WhoseProgramEndsWithoutTheLineStillHasHisFriendsWar) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    // The line goes first, so that the program ends while Mika is cut off from his room.
    hall->CutLines();
    Host::RunFor(0.1);
    Host::Quit();  // ended by the system, without a question whether to save
    // Quitting has one more frame to do its work. The body of the test asks for no save, so what
    // is found below has to come from playing or quitting.
    Host::Frame(0.02);
    EXPECT_TRUE(SharedWar::FindSave());
}

// A lobby may play another scenario than at first. All files of scenarios have the same number of a war.
TEST_F(NextEvening, WhateverIsHostedAnewIsAWarOfItsOwn) {
    Hall::Guest anna(*hall, "Anna");
    World karelia(4, 4);
    karelia.nation("Finland").nation("Soviet Union");
    // A fixed number in the scenario file itself. If a battle took it over, all battles begun from
    // such a file would seem to be the same war.
    karelia.game.map->WeatherSeed = 1939;
    const QString file = dataFolder.filePath("Maps/Karelia.sav");
    karelia.game.SaveData(file);
    HostKarelia();
    // The lobby already exists with another scenario and is changed to this file. The new number
    // is therefore needed when hosting from inside a room too.
    ChooseToHost(QFileInfo(file)).hostRealtimeGame_button.Click();
    Wait();
    Enter(anna);
    ChooseNations(anna);
    StartBattle();
    EXPECT_NE(FileNote::Of(GameData::Instance()).war, 1939);

    // Now the battle does bear the number of the file. After going home there is a save of war
    // 1939, which could be mistaken for a later state of the scenario.
    GameData::Instance().map->WeatherSeed = 1939;  // as in older saves
    GoHome(anna);
    ASSERT_TRUE(SharedWar::FindSave(1939));
    // Choosing the scenario has to open the scenario. The rule that the newest save of a war is
    // hosted must stop at a file whose battle hasn't begun.
    EXPECT_FALSE(ChooseToHost(QFileInfo(file)).sheet.game()->map->HasBegun());
}

// A player who wants to go back loads his older save in the battle, where all see it.
TEST_F(NextEvening, TheLatestSaveIsHostedWhicheverIsChosen) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    // The older save: the turn and the payment that follow are missing from it.
    SaveBattle("Before");
    TurnManager::instance->NextTurn();
    const int money = GameData::Instance().TryFindPlayerByName("Soviet Union")->MoneyAmount;
    Pay(anna, "Soviet Union", 1000);
    Host::RunFor(1);
    SaveBattle("By hand");
    GoHome(anna);
    const QDir folder = SharedWar::FindSave()->dir();
    // Writes the old state once more, outside the folder of the war. Its file is newer than the
    // others, but the battle in it isn't.
    Utils::ReadGame(folder.filePath("Before.sav"))
        ->SaveAsSaveFile("Alone");  // what the player has tried out alone
    // Whichever of the two is picked, the form holds the game with the 1000 paid later and says
    // that it has chosen for the player.
    for (const char* save : {"Before.sav", "../Alone.sav"}) {
        told();
        const GameData& hosted = *ChooseToHost(QFileInfo(folder.filePath(save))).sheet.game();
        EXPECT_TRUE(told().contains(Translate("info-newest save chosen")));
        EXPECT_EQ(hosted.TryFindPlayerByName("Soviet Union")->MoneyAmount, money + 1000) << save;
    }
    // The same rule through the load menu. The save made by hand has the last payment, so nothing
    // newer replaces it and no message comes; the earlier one is replaced, with a message.
    for (const char* save : {"By hand.sav", "Before.sav"}) {
        LoadMenu::instance->Show();
        LoadMenu::instance->SetSaveChoice(folder.filePath(save));
        LoadMenu::instance->Load();
        told();
        ConfirmationWindowGO::active->yes_button.Click();
        const bool isOlder = save == QString("Before.sav");
        EXPECT_EQ(told().contains(Translate("info-newest save chosen")), isOlder) << save;
    }
}

// Olga comes late. Anna is there, and has a save of the war.
TEST_F(NextEvening, TheHostMayChangeWhatHeOffersWhileFriendsAreThere) {
    Hall::Guest anna(*hall, "Anna");
    SaveWarOfThree();
    HostAgain(*SharedWar::FindSave());
    Enter(anna);
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rchd", "2026-12-30"}}}});
    Wait();
    // The form is used while Mika already leads a room of this war. The press has to change that
    // room, and he has to keep the lead although Anna has a save as well.
    HostGameMenu& form = ChooseToHost(*SharedWar::FindSave());
    for (NationRow& nation : form.nations) {
        if (nation.player->Name == "Sweden") nation.isPerson.SetValue(false);
    }
    form.hostRealtimeGame_button.Click();
    Wait();
    ASSERT_TRUE(client.isMaster());
    EXPECT_EQ(client.room()->properties["AIs"], (QJsonArray{false, false, true, false, false}));
}

// Mika has a later save than Anna, the host, and plays by other rules. She has removed Olga, and offers
// Norway to a friend who is new.
TEST_F(NextEvening, ARoomStaysAsItsHostHasArrangedItWhenAnotherLeads) {
    SaveWarOfThree();
    Hall::Guest anna(*hall, "Anna");
    HostKarelia();
    // The rules as Mika's settings make them now. The flip that follows gives him others, so
    // writing his own into Anna's room would show.
    const QString rules = client.room()->properties["Sttgs"].toString();
    client.LeaveRoom();
    Wait();
    PlayerSettings::Instance().ownRules.fogOfWar ^= true;
    const QJsonArray nations{"Finland", "Soviet Union", "Sweden", "Germany", "Norway"};
    QJsonObject people = PeopleOf({{"Mika", "Finland"}, {"Anna", "Soviet Union"}});
    // An empty entry stands for someone who has been removed. It has to be passed on as it is; if
    // it were dropped, a new host could put Olga back from his own save.
    people[Hall::IdOf("Olga").toString(QUuid::WithoutBraces)] = QJsonObject();
    anna.Say("create", {{"room", "Anna2"},
                        {"most", 3},
                        {"listed", QJsonObject{{"Sttgs", rules}}},
                        {"inside", QJsonObject{{"War", 7},
                                               {"Plrs", nations},
                                               {"Ctrys", nations},
                                               {"AIs", QJsonArray{false, false, true, false, false}},
                                               {"Frst", "Norway"},
                                               {"Ppl", people}}}});
    // Her claim is later than his save, so she still leads when he enters. That way the properties
    // are recorded before he has had a chance to write them.
    anna.Say("set", {{"me", QJsonObject{{"Rdy", false}, {"Rchd", "2026-12-31"}}}});
    Wait();
    menu.JoinRoom("Anna2");
    Wait();
    ASSERT_TRUE(client.room());
    const QJsonObject before = client.room()->properties;
    anna.Say("set", {{"me", QJsonObject{{"Rchd", ""}}}});
    // Twice, because the second time he takes over a room that he has led and described before.
    // Anything that he changes on taking the lead would show against the recorded properties.
    for (const char* lead : {"first", "second"}) {
        client.PassLead(1);
        Wait();
        anna.Say("set", {{"lead", client.room()->me}});  // as her program does
        Wait();
        ASSERT_TRUE(client.isMaster());
        for (const char* kept : {"Sttgs", "AIs", "Frst", "Ppl"})
            EXPECT_EQ(client.room()->properties[kept], before[kept]) << kept << " at the " << lead;
    }

    Hall::Guest peter(*hall, "Peter");
    Enter(peter);
    client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    peter.Say("set", {{"me", QJsonObject{{"Nm", "Norway"}, {"Rdy", true}}}});
    Wait();
    StartBattle();
    // The arrangement has to reach the battle too, not just the lobby: Norway starts with the
    // modifier of a nation that a person plays.
    EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Norway")->IncomeModifier, 10) << "a person's";
}

// Mika's game is on its way to Anna. If it comes too late, Olga hosts the next try.
TEST_F(NextEvening, WhoeverComesWithALaterSaveWhileTheBattleStartsFindsItRunning) {
    SaveWarOfThree();
    // The pass in which the game comes too late logs this, and the test has to accept it.
    errors.Expect("Timeout while sending chunks");
    // The failed start comes first, since it ends in the lobby and can be cleared away. The other
    // pass ends in a running battle and needs no clearing, as nothing follows it.
    for (const bool isInTime : {false, true}) {
        Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
        HostAgain(*SharedWar::FindSave());
        Enter(anna);
        client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
        anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
        Wait();
        hall->behind = 10'000'000;  // a slow line
        menu.start_button.Click();
        Host::RunFor(1);
        // Olga has to arrive while the game is still under way. Once the transfer was over, her
        // later save would meet another situation.
        ASSERT_EQ(GameTransfer::Instance->phase(), GameTransfer::Phase::Starting);
        olga.Say("join", {{"room", client.room()->name}});
        olga.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", false}, {"Rchd", "2027"}}}});
        Wait();
        // Her save is the later one, but while a battle is starting the lead stays. A change now
        // would leave Anna with half a game from a host who no longer leads.
        EXPECT_TRUE(client.isMaster());
        // With the line free again, the rest arrives in time and the battle opens. If it stays
        // slow, the start fails, and then Olga's later save counts at last.
        if (isInTime) hall->behind = 0;
        Host::RunFor(15);
        EXPECT_EQ(client.isMaster(), isInTime);
        EXPECT_EQ(Scenes::Active(), isInTime ? Scene::Game : Scene::MainMenu);
        EXPECT_EQ(client.room()->properties["Evngs"], QJsonArray{"2026-12-30"});
        hall->behind = 0;
        if (isInTime) continue;
        client.LeaveRoom();
        for (Hall::Guest* guest : {&anna, &olga}) guest->Say("leave", {});
        Wait();
    }
}

// The others have begun without Mika, in the next room of their war. He still has his seat, as after a break.
TEST_F(NextEvening, WhoeverComesLateFindsHisFriends) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    const int war = GameData::Instance().map->WeatherSeed;
    // The number is looked for in the message below, and shows that it is read from Mika's save.
    GameData::Instance().map->turnCount = 13;
    Shell::LeaveBattle();
    Host::RunFor(1);
    anna.Say("leave", {});
    hall->now += 301'000;
    Wait();
    QJsonObject inside = OfWar(war);
    inside["Evngs"] = QJsonArray{"2000"};  // before that of his save
    // The room has a password, and Continue gives him no field for it. As one of the people of the
    // war he has to get in without being asked.
    anna.Say("create", {{"room", "Anna2"}, {"password", "taiga"}, {"inside", inside}});
    anna.Say("set", {{"open", false}, {"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    Wait();
    ASSERT_TRUE(PressContinue());
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, "Anna2");
    told();
    Send(anna, "1", false);
    Host::RunFor(1);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    // Taken once into a variable, as asking again would give what has been told since, while three
    // checks need the same text.
    const QString news = told();
    EXPECT_TRUE(news.contains("is playing your nation in this battle today")) << "so he has got another";
    EXPECT_TRUE(news.contains(Translate("info-orders lost"))) << "there, where he has time to read it";
    EXPECT_TRUE(news.contains("has the newest save of this battle, from turn 13."));
    // Telling Mika is half of it. Anna's program must hear of the later save too, so that the
    // friends can decide whether to go on with theirs.
    const auto tellsSo = [](const QByteArray& call) { return call.contains(Calls::LaterSave::kName); };
    EXPECT_TRUE(std::ranges::any_of(anna.heard, tellsSo));
}

// Anna has begun without Mika, from a save of the same round that lacks two turns.
TEST_F(NextEvening, WhoeverComesLateTellsOfTurnsThatHisFriendsHaveYetToPlay) {
    // Writes a mark that differs from the others by its number of turns alone, so the comparison
    // below depends on nothing else.
    const auto reached = [](int turns) { return HowFar{"2026-12-30Z", 1, turns, 0, turns, turns}.Write(); };
    SaveWarOfThree(reached(5));
    WarOfThree war;
    const QByteArray game = Utils::ConvertObjectToByteArray(Boxed::borrow(war.game));
    // Anna's battle began at 3 turns and Mika's save has 5. After one more turn she is at 4, and
    // his save is still ahead, so they are told. After two she is at 5, and his save has nothing
    // to add.
    for (const int played : {1, 2}) {
        Hall::Guest anna(*hall, "Anna");
        QJsonObject inside = OfWar(7);
        inside["Evngs"] = QJsonArray{reached(3)};
        anna.Say("create", {{"room", "Anna2"}, {"inside", inside}});
        anna.Say("set", {{"open", false}, {"room", QJsonObject{{"Scene", "Game"}}}});
        ASSERT_TRUE(PressContinue());
        ASSERT_TRUE(client.room());
        told();
        GameSlice slice(game);
        // Set before the loop, so every slice carries the same number of turns.
        slice.game.turns = played;
        for (; slice.index < slice.count; ++slice.index) {
            slice.TakeBytes(game);
            Send(anna, slice);
        }
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        EXPECT_EQ(told().contains("has the newest save of this battle"), played < 2) << played;
        // Each pass ends in a battle. Ending the program lets the next one press Continue from a
        // fresh start.
        KillProgram();
    }
}

TEST_F(NextEvening, FriendsStayTogetherWhenTheirHostLeavesTheLobby) {
    auto anna = std::make_unique<Hall::Guest>(*hall, "Anna");
    StartKarelia(*anna);
    const int war = GameData::Instance().map->WeatherSeed;
    Shell::LeaveBattle();
    Host::RunFor(1);
    anna->Say("leave", {});
    hall->now += 301'000;
    Wait();
    // Her mark is later than that of his save, so he enters as a guest and she is the host who
    // will leave.
    HostRoom(*anna, "Anna2", OfWar(war), "2100");
    ASSERT_TRUE(PressContinue());
    ASSERT_TRUE(client.room());
    EXPECT_FALSE(client.isMaster());
    anna->Say("set", {{"open", false}});
    anna->Say("leave", {});
    Wait();
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, "Anna2");
    EXPECT_EQ(On<RealtimeMultiplayerMenu>().hint.text(), Translate("info-room be ready"))
        << "he has a save of it";
    // She comes back to the room that she has left, and finds that Mika leads it now.
    Enter(*anna);
    EXPECT_EQ(anna->texts["joined"]["master"].toInt(), client.room()->me);
    client.LeaveRoom();
    anna->Say("leave", {});

    // This room names no war, so Mika has no save to go on with. When its host goes, it has to
    // close for him, in contrast to the one before.
    HostRoom(*anna, "Anna3");
    On<RealtimeMultiplayerMenu>().JoinRoom("Anna3");
    Wait();
    ASSERT_TRUE(client.room());
    anna->Say("leave", {});
    Wait();
    EXPECT_FALSE(client.room()) << "nobody else has what she hosts";
}

// Anna has the latest save, but no line.
TEST_F(NextEvening, NobodyStartsAnOlderGameWhileTheHostIsAway) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    SaveWarOfThree();
    HostAgain(*SharedWar::FindSave());
    Wait();
    ASSERT_TRUE(client.room());
    for (Hall::Guest* guest : {&anna, &olga}) Enter(*guest);
    client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
    olga.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
    // The late mark makes Anna the host. Mika has to be a guest first, or getting the lead by her
    // absence would not be tested.
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}, {"Rchd", "2099"}}}});
    Wait();
    ASSERT_FALSE(client.isMaster());
    // She loses her line without leaving the room. Mika leads in her place, but her later save is
    // out of reach, so he gets no start button and reads whom he is waiting for.
    hall->rooms.Lose(anna);
    Wait();
    ASSERT_TRUE(client.isMaster());
    EXPECT_FALSE(menu.start_button.visible());
    EXPECT_TRUE(menu.hint.text().contains("Anna")) << menu.hint.text().toStdString();
}

TEST_F(NextEvening, AHostWhoHasLostTheLineKeepsWhatHeHasArranged) {
    Hall::Guest anna(*hall, "Anna");
    SaveWarOfThree();
    const auto game = Utils::ReadGame(SharedWar::FindSave()->filePath());
    // Changed in memory and not written to the file. If the room were set up again from the save
    // after the break, the 15 would be lost.
    game->TryFindPlayerByName("Finland")->IncomeModifier = 15;
    menu.CreateRoom(*game, "", {});
    Wait();
    Enter(anna);
    hall->CutLines();
    Host::RunFor(5);
    Wait();
    // The lead has gone to Anna during the break. Mika has to get it back together with the game
    // that he has arranged.
    anna.Say("set", {{"lead", 1}});  // as her program does
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
    Wait();
    ASSERT_TRUE(menu.start_button.visible());
    menu.start_button.Click();
    ASSERT_TRUE(Host::RunUntil([] { return Scenes::Active() == Scene::Game; }));
    EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Finland")->IncomeModifier, 15);
}

// The friends sit in the lobby of last evening's war, and go on with an older one.
TEST_F(NextEvening, WhoHostsAnotherWarInTheLobbyKeepsTheLead) {
    Hall::Guest anna(*hall, "Anna");
    SaveWarOfThree("2026-12-30");
    HostAgain(*SharedWar::FindSave());
    Enter(anna);
    Wait();
    ASSERT_TRUE(client.room());
    Enter(anna);
    // Equal to his save, so the lead stays with him for now.
    anna.Say("set", {{"me", QJsonObject{{"Rchd", "2026-12-30"}}}});
    Wait();
    ASSERT_TRUE(client.isMaster());
    WarOfThree older;
    // Another number makes it another war. What Anna has reported still belongs to the war before,
    // and must not weigh against the save that he hosts now.
    older.game.map->WeatherSeed = 8;
    menu.CreateRoom(older.game, "", {});
    Wait();
    EXPECT_TRUE(client.isMaster());
}

// Anna has the later save, and hosts something else instead. When she leaves, nobody there has it.
TEST_F(NextEvening, AFormerHostDoesNotPlayHisWarByTheRulesOfAnother) {
    SaveWarOfThree();
    Hall::Guest anna(*hall, "Anna");
    HostAgain(*SharedWar::FindSave());
    Enter(anna);
    // Her later save takes the lead from Mika, and so makes him the former host of a war that he
    // has a save of.
    anna.Say("set", {{"me", QJsonObject{{"Rdy", false}, {"Rchd", "2026-12-31"}}}});
    Wait();
    ASSERT_FALSE(client.isMaster());
    anna.Say("create",
             {{"room", "Anna2"},
              {"most", 3},
              {"listed", QJsonObject{{"Scn", "Karelia"}, {"Sttgs", "{}"}}},
              {"inside", QJsonObject{{"Plrs", QJsonArray{"Finland"}}, {"AIs", QJsonArray{false}}}}});
    // Takes back her claim, which belonged to the war and not to Karelia.
    anna.Say("set", {{"me", QJsonObject{{"Rdy", false}, {"Rchd", "0"}}}});
    Wait();
    ASSERT_EQ(client.room()->properties["Scn"], "Karelia");
    told();
    anna.Say("leave", {});
    Wait();
    // He could lead war 7, but the room now has the nations and rules of Karelia. Going on there
    // would mix the two, so the room closes for him as for any guest.
    EXPECT_FALSE(client.room());
    EXPECT_TRUE(told().contains(Translate("info-host left game")));
}

// The service falls before Anna, the host, has told what her events have done. Or her line hangs, and Mika
// leads a room that waits for her.
TEST_F(NextEvening, ABattleThatIsHostedAnewHasTheEventsOfItsRound) {
    for (const bool isLeader : {false, true}) {
        Hall::Guest anna(*hall, "Anna");
        EnterBattle(anna);
        // An event that is due at once, runs one time and raises the fixed income of Finland by 5.
        // It changes a number that can be read back from the save.
        Event& payday = *GameData::Instance().map->Events.emplace_back(Event::New(7));
        payday.SetCheckType(CheckTypes::TURN_COUNT);
        payday.CheckTurnCount = 0;
        payday.ExecutionsLeft = 1;
        const auto pay = EventAction::New();
        pay->Type = ActionTypes::ADD_FIXED_INCOME;
        pay->TargetPlayerName1 = "Finland";
        pay->MoneyAmount = 5;
        payday.EventActions = {pay};
        const int income = GameData::Instance().listOfPlayers[0]->FixedIncome;
        ProcessEvents();
        // In this pass Mika takes the lead as Anna's line is lost; in the other she still leads
        // and hasn't told what her events have done.
        if (isLeader) hall->rooms.Lose(anna);
        Host::RunFor(0.1);
        EXPECT_EQ(client.isMaster(), isLeader);
        anna.heard.clear();
        Shell::LeaveBattle();
        Host::RunFor(1);
        const auto save = SharedWar::FindSave();
        ASSERT_TRUE(save);
        // Exactly 5 more in both passes: with 0 the round would be hosted anew without its event,
        // and with 10 it would have run twice.
        EXPECT_EQ(Utils::ReadGame(save->filePath())->listOfPlayers[0]->FixedIncome, income + 5) << isLeader;
        // Working out the events for his save is Mika's own matter. Had they been sent, Anna's
        // battle could get them a second time.
        EXPECT_TRUE(anna.heard.empty());
        if (isLeader) break;
        anna.Say("leave", {});
        hall->now += 301'000;
        Wait();
    }
}

// The host's events of the new round are still to come.
TEST_F(NextEvening, WhoeverIsSentOutOfABattleKeepsItAsThatOfHisFriends) {
    Hall::Guest anna(*hall, "Anna");
    EnterBattle(anna);
    // Makes the next turn the first of a new round, so that he is left waiting for the host's
    // events.
    GameData::Instance().listOfPlayers[1]->IsPlayingFirst = true;
    TurnManager::instance->NextTurn();
    ASSERT_FALSE(Peers::MastersEvents::now().areOver());
    anna.Say("kick", {{"member", client.room()->me}});
    // Stops between the two scenes, when the kick is already sending him out. Leaving now makes
    // two ways out of one battle overlap.
    ASSERT_TRUE(Host::RunUntil([] { return Scenes::IsLoading(); }));
    Shell::LeaveBattle();  // Mika presses "Leave" at the same moment
    ASSERT_TRUE(Host::RunUntil([] { return Scenes::Active() == Scene::MainMenu; }));
    // The save may still be being written when the menu appears, and the newest file is looked for
    // next.
    Utils::FinishSaves();
    const auto save = Utils::GetMostRecentSaveFile();
    ASSERT_TRUE(save);
    // The note in the file has to say that the battle belongs to a room. Otherwise the war would
    // go on as one that he plays alone, apart from his friends.
    EXPECT_TRUE(FileNote::Read(save->filePath())->isOfRoom) << save->fileName().toStdString();
}
