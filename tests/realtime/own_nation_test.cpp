/*
 * Plays a shared war over several evenings, with the rooms kept in memory, and checks which nation
 * falls to whom in the lobby, in the running battle and after a save is loaded. Mika sits at this
 * device and acts through the rows of the menu and `client`, while his friends are guests who
 * speak to the service with `Say`. Most tests seat people with "Nm" and "Rdy", start the battle,
 * let somebody come or go, and then read who leads each player. Every such step needs a `Wait()`
 * or a run of the host before its check, since the answers arrive only then.
 */
#include "battle/saving.h"
#include "battle/turn/turn_manager.h"
#include "calls/tell.h"
#include "core/persistence/save_files.h"
#include "core/players/absent_friend.h"
#include "core/players/leader.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "core/world/unread_message.h"
#include "i18n/translate.h"
#include "menus/open_battle.h"
#include "menus/scenario_rows.h"
#include "realtime/evenings.h"
#include "realtime/room_game.h"
#include "realtime/shared_war.h"
#include "ui/battle/story/briefing.h"
#include "ui/dialogs.h"

#include <QFile>

using OwnNation = Evenings;

// Anna's room is created with war 7 and she sits down in Finland before Mika comes. He goes on
// with the same number, so he lands in her room and finds his seat taken. He must then be asked to
// choose, not be put into another nation silently.
TEST_F(OwnNation, WhoseNationAFriendLeadsForAnEveningReadsSo) {
    Hall::Guest anna(*hall, "Anna");
    HostRoom(anna, "Anna2", OfWar(7));
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Finland"}}}});
    Wait();
    menu.meeting().GoOnWith(7);
    Host::RunFor(0.5);
    EXPECT_TRUE(told().contains("Anna is playing your nation"));
    EXPECT_EQ(menu.hint.text(), Translate("info-room choose nation"));
}

// On the second evening Olga comes late, and Anna leads her Sweden.
TEST_F(OwnNation, EachFindsHisOwnNationWhoeverHasLedItMeanwhile) {
    // What each of them must find on the next evening. Olga's entry is Sweden although Anna leads
    // it when the first evening begins.
    std::map<QString, QString> nations{{"Anna", "Soviet Union"}, {"Mika", "Finland"}, {"Olga", "Sweden"}};
    {
        // The block ends the lives of both guests, because further down the same people log in at
        // this device.
        Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
        HostWarOfThree(anna);
        // With Anna in Sweden nobody sits in the Soviet Union, so the computer gets it when the
        // battle starts.
        anna.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
        Row("Finland").ready_toggle.Click();
        Wait();
        StartBattle();
        // This reference is read again after Olga has joined. That works only while her coming
        // changes the players in place and doesn't load another game.
        const Player& left = *GameData::Instance().TryFindPlayerByName("Soviet Union");
        EXPECT_TRUE(left.IsComputer);
        // One join moves two people: Olga gets Sweden, and Anna, who held it, goes back to the
        // Soviet Union, which stops being the computer's.
        olga.Say("join", {{"room", client.room()->name}});
        Wait();
        EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Sweden")->UserId, Hall::IdOf("Olga"));
        EXPECT_FALSE(left.IsComputer);
        EXPECT_EQ(left.UserId, Hall::IdOf("Anna"));
        olga.Say("leave", {});
        GoHome(anna);
    }
    const QFileInfo save = SharedWar::FindSave().value();
    // The names must start in sorted order. `next_permutation` reports false once it wraps round
    // to that order, so the loop plays 3! = 6 evenings, one for each order of arrival.
    std::vector<QString> order{"Anna", "Mika", "Olga"};
    do {
        SCOPED_TRACE(order[0].toStdString() + ", " + order[1].toStdString());
        // The guests of one order go when its pass ends, so the next order starts without them.
        std::vector<std::unique_ptr<Hall::Guest>> here;
        for (const QString& who : order) {
            // One device plays all three people in turn, so the line of the last one is hung up
            // before the next logs in and the menu is opened for him.
            client.HangUp();
            hall->LogIn(who);
            OpenMenu();
            On<MultiplayerGamesMenu>().GoOnWithFriends(7);
            Host::RunFor(1);
            Wait();
            ASSERT_TRUE(client.room());
            EXPECT_TRUE(Row(nations[who]).stopPlayingAs_button.visible()) << who.toStdString();
            // This friend stays in the room, while the next one sits down at this device.
            const QJsonObject properties = client.room()->properties;
            // The properties have been copied by now, since the client has no room to read them
            // from once it has left.
            client.LeaveRoom();
            Wait();
            here.push_back(std::make_unique<Hall::Guest>(*hall, who.toUtf8().constData()));
            // The first guest founds "Third" with the properties of the room that this device has
            // just left, and the later ones join it. So only the first person goes on from the
            // save alone, and the others meet a friend's room of the same war.
            here.size() == 1
                ? here[0]->Say("create", {{"room", "Third"}, {"most", 2}, {"inside", properties}})
                : here.back()->Say("join", {{"room", "Third"}});
            // The guest takes the nation that was found for him, so that the next person meets a
            // room in which it is occupied.
            here.back()->Say("set", {{"me", QJsonObject{{"Nm", nations[who]}}}});
            Wait();
        }
    } while (std::ranges::next_permutation(order).found);
}

// Mika hosts the war. In the lobby, and then in the battle, he leads Sweden until Olga comes.
TEST_F(OwnNation, WhoeverStandsInForAFriendGoesBackToHisOwnNation) {
    Hall::Guest anna(*hall, "Anna");
    HostWarOfThree(anna);
    // Used twice, before Olga's first visit and after it, to show that a visit leaves nothing
    // behind that would keep Mika from standing in again.
    const auto standIn = [this] {
        Row("Sweden").playAs_button.Click();
        Wait();
        EXPECT_TRUE(Row("Sweden").stopPlayingAs_button.visible());
        EXPECT_EQ(Row("Finland").username_text.text(), "AI") << "nobody is awaited there";
    };
    standIn();
    {
        Hall::Guest olga(*hall, "Olga");
        Enter(olga);
        // Mika holds Sweden at this moment. Her choice isn't refused, but sends him back to
        // Finland, as the two checks below show.
        olga.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}}}});
        Wait();
        EXPECT_EQ(Row("Sweden").username_text.text(), "Olga");
        EXPECT_TRUE(Row("Finland").stopPlayingAs_button.visible());
        olga.Say("leave", {});
        Wait();
    }
    standIn();
    // Sweden has to move first, so that it is Mika's own turn there when Olga comes and takes it
    // over.
    Row("Sweden").playing_first_toggle.Click();
    Row("Sweden").ready_toggle.Click();
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    StartBattle();
    ASSERT_EQ(Seats::now().here()->Name, "Sweden");
    ASSERT_TRUE(BriefingPanel::instance->shown()) << "he has never led it";
    BriefingPanel::instance->Start();
    // This save still has Mika in Sweden. It is loaded at the end, when Olga is already in the
    // room, and the seats have to be sorted out again.
    SaveBattle("Evening");
    // The question that this raises stays open while Olga joins. Mika says yes to it only after
    // the nation has become hers, and by then his answer mustn't end her turn.
    TurnManager::instance->ButtonNextTurn();
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", client.room()->name}});
    Wait();
    // Checks both sides of the exchange, since giving Sweden to Olga isn't enough: this device has
    // to move to Finland, and Finland mustn't stay with the computer.
    const auto expectEachOnHisOwn = [] {
        EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Sweden")->UserId, Hall::IdOf("Olga"));
        EXPECT_EQ(Seats::now().here()->Name, "Finland");
        EXPECT_FALSE(Seats::now().here()->IsComputer);
    };
    expectEachOnHisOwn();
    EXPECT_TRUE(GameData::Instance().map->Notifications.empty()) << "he has given no orders in her turn";
    EXPECT_TRUE(told().contains("You are now playing as Finland"));
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(1);
    EXPECT_EQ(Turn::now().currPlayer->Name, "Sweden") << "she ends her turn herself";

    OpenSave(QFileInfo(Utils::PathOfSave(GameData::Instance(), "Evening")));  // from before Olga came
    Host::RunFor(2);
    EXPECT_EQ(Turn::now().currPlayer->Name, "Sweden");
    expectEachOnHisOwn();
}

// Mika is still reading Sweden's briefing when Olga comes. That of Finland he knows.
TEST_F(OwnNation, WhoeverGoesBackToHisOwnNationReadsNoBriefing) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    HostWarOfThree(anna);
    Row("Sweden").playAs_button.Click();
    Wait();
    Row("Sweden").ready_toggle.Click();
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    StartBattle();
    const BriefingPanel& briefing = *BriefingPanel::instance;
    // The flag shows that the open briefing is Sweden's. Without that check the panel might be
    // Finland's, and its closing would prove nothing.
    ASSERT_TRUE(briefing.shown() && briefing.flag.path() == "Flags/Sweden");
    olga.Say("join", {{"room", client.room()->name}});
    Wait();
    EXPECT_FALSE(briefing.shown());
}

// Jonas has joined them while Mika was away, and led his Finland. Now he is the first who comes.
TEST_F(OwnNation, WhoeverHasOnlyLedAFriendsNationLeavesItToHim) {
    WarOfThree war;
    RoomGame::RememberLeaders(war.game);
    // Added after RememberLeaders, so Finland has two leaders in the list, with Mika before Jonas.
    // The nation must go on waiting for Mika.
    war.game.leaders.push_back(std::make_shared<Leader>(Leader{Hall::IdOf("Jonas"), "Jonas", "Finland"}));
    client.HangUp();
    hall->LogIn("Jonas");
    OpenMenu();
    On<MultiplayerGamesMenu>().OpenRoom(war.game, "", {});
    Wait();
    EXPECT_EQ(Row("Finland").username_text.text(), "Waiting for Mika");
    EXPECT_EQ(menu.hint.text(), Translate("info-room choose nation"));
    // Jonas is alone in the room, so member 1 is he. He counts among the people of the war even
    // while he has no nation.
    EXPECT_TRUE(client.room()->people.contains(client.room()->members.at(1).id));
}

// Jonas has stood in for Olga once. Tonight both come late, Jonas first.
TEST_F(OwnNation, WhoeverHasNoneLeadsWhatNobodyHasLedBeforeAFriendsNation) {
    Hall::Guest anna(*hall, "Anna"), jonas(*hall, "Jonas"), olga(*hall, "Olga");
    WarOfThree war;
    war.nation("Norway").town("Oslo", 3, 3).player("Norway").IsComputer = true;
    RoomGame::RememberLeaders(war.game);
    war.game.leaders.push_back(std::make_shared<Leader>(Leader{Hall::IdOf("Jonas"), "Jonas", "Sweden"}));
    war.game.evenings = {"2026"};
    On<MultiplayerGamesMenu>().OpenRoom(war.game, "", {});
    Wait();
    Enter(anna);
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Row("Finland").ready_toggle.Click();
    Wait();
    StartBattle();
    const RoomClient::Member late{.id = Hall::IdOf("Jonas")};
    Tile& oslo = *GameData::Instance().map->FindTile(3, 3);
    // The order matters. While Oslo is Finland's, Norway has no town and Jonas is offered Sweden,
    // which he has led once. Once Oslo is Norway's, he is offered Norway, and Sweden stays free
    // for Olga. The loop ends in that second state, on which the joins below depend.
    for (const char* left : {"Sweden", "Norway"}) {
        oslo.OwnerName = left == QString("Norway") ? "Norway" : "Finland";
        EXPECT_EQ(RoomGame::FindSeat(late, GameData::Instance(), *client.room())->Name, left);
    }
    for (Hall::Guest* guest : {&jonas, &olga}) {
        guest->Say("join", {{"room", client.room()->name}});
        Wait();
    }
    EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Norway")->UserId, Hall::IdOf("Jonas"));
    EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Sweden")->UserId, Hall::IdOf("Olga"));
}

// Anna leads Olga's nation, and Jonas, who is new, hers.
TEST_F(OwnNation, WhoeverComesLateLeadsWhatIsLeft) {
    Hall::Guest anna(*hall, "Anna"), jonas(*hall, "Jonas"), olga(*hall, "Olga");
    SaveWarOfThree();
    HostAgain(*SharedWar::FindSave());
    for (Hall::Guest* guest : {&anna, &jonas}) Enter(*guest);
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
    jonas.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Row("Finland").ready_toggle.Click();
    Wait();
    StartBattle();
    // Anna can't make room for Olga this time by going back to the Soviet Union, because Jonas
    // leads it. So Olga gets Norway, which the computer has led until now.
    olga.Say("join", {{"room", client.room()->name}});
    Wait();
    const Player& norway = *GameData::Instance().TryFindPlayerByName("Norway");
    EXPECT_EQ(norway.UserId, Hall::IdOf("Olga"));
    EXPECT_EQ(norway.IncomeModifier, 10) << "a person's";
    const auto& unread = GameData::Instance().unreadMessages;
    // A briefing is known by its empty text and by Norway as its only reader. There has to be
    // exactly one, for with none Olga would start without it, and with two she would read it
    // twice.
    const auto isBriefing = [](const auto& one) {
        return one->text.isEmpty() && one->readers == std::vector<Symbol>{"Norway"};
    };
    EXPECT_EQ(std::ranges::count_if(unread, isBriefing), 1) << "her device shows it";
}

// Jonas has led Olga's Sweden, and goes home. Whoever of them comes first has it.
TEST_F(OwnNation, WhoseNationAFriendHasLedGetsItBackOnceHeIsGone) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    HostWarOfThree(anna);
    const QString room = client.room()->name;
    // Looks the player up anew at each call, so that no check reads one from a game that has been
    // replaced meanwhile.
    const auto sweden = [] { return GameData::Instance().listOfPlayers[2]; };
    {
        // Jonas goes when the block ends, without saying "leave". That is why his place still
        // waits afterwards and Sweden isn't the computer's yet.
        Hall::Guest jonas(*hall, "Jonas");
        Enter(jonas);
        anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
        jonas.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
        Row("Finland").ready_toggle.Click();
        Wait();
        StartBattle();
        anna.Say("play", {{"battle", 1}, {"heard", 0}});
    }
    Wait();
    ASSERT_EQ(sweden()->UserId, Hall::IdOf("Jonas")) << "his place waits";
    // Emptied here so that the LeadNation call found below can only come from Olga's arrival.
    // Anna's device needs that call, or its game would still have Jonas in Sweden.
    anna.heard.clear();
    olga.Say("join", {{"room", room}});
    Wait();
    EXPECT_FALSE(sweden()->IsComputer);
    EXPECT_EQ(sweden()->UserId, Hall::IdOf("Olga"));
    EXPECT_TRUE(std::ranges::any_of(
        anna.heard, [](const QByteArray& call) { return call.contains(Calls::LeadNation::kName); }));
}

// On the next evening nobody else has the nation.
TEST_F(OwnNation, WhoeverMissesAnEveningKeepsHisNation) {
    Hall::Guest anna(*hall, "Anna");
    HostWarOfThree(anna);
    EXPECT_EQ(Row("Sweden").username_text.text(), "Waiting for Olga");
    EXPECT_TRUE(Row("Finland").stopPlayingAs_button.visible()) << "he has his nation again";
    Row("Finland").ready_toggle.Click();
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    EXPECT_TRUE(menu.hint.text().startsWith("Not here yet: Olga."));
    // Starting is allowed although Olga is awaited. The computer leads Sweden until she comes.
    StartBattle();
    EXPECT_FALSE(BriefingPanel::instance->shown()) << "they know it";
    const auto sweden = [] { return GameData::Instance().listOfPlayers[2]; };
    ASSERT_TRUE(sweden()->IsComputer);
    {
        Hall::Guest olga(*hall, "Olga");  // late
        olga.Say("join", {{"room", client.room()->name}});
        Host::RunFor(1);
        EXPECT_FALSE(sweden()->IsComputer);
        EXPECT_TRUE(GameSentTo(olga));
    }
    Wait();
    EXPECT_FALSE(sweden()->IsComputer) << "nobody waits for her yet";
    GoHome(anna);
    HostAgain(*SharedWar::FindSave());
    EXPECT_EQ(Row("Sweden").username_text.text(), "Waiting for Olga");
}

// Removing somebody has to last: through the start of the battle, and through the loading of a
// save from before it, in which Anna still leads the Soviet Union.
TEST_F(OwnNation, WhoeverIsRemovedIsNoLongerAwaited) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    SaveWarOfThree();
    const QFileInfo before = *SharedWar::FindSave();
    HostAgain(before);
    Enter(anna);
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}}}});
    Wait();
    Row("Soviet Union").kick_button.Click();
    ConfirmationWindowGO::active->yes_button.Click();
    Wait();
    // The row names nobody now. If Anna were still expected, it would read "Waiting for Anna".
    EXPECT_EQ(Row("Soviet Union").username_text.text(), "Waiting for a player...");
    Enter(olga);
    for (const bool isMikas : {true, false}) {
        const QJsonObject mine{{"Nm", isMikas ? "Finland" : "Sweden"}, {"Rdy", true}};
        isMikas ? client.SetMyProperties(mine) : olga.Say("set", {{"me", mine}});
    }
    Wait();
    StartBattle();
    EXPECT_FALSE(GameData::Instance().TryFindPlayerByName("Soviet Union")->UserId) << "nor the next evening";

    OpenSave(before);
    Host::RunFor(2);
    EXPECT_FALSE(StandsInForFriend(*GameData::Instance().TryFindPlayerByName("Soviet Union")));
    // The people are filed under their ids without braces. A key that isn't there would read as
    // undefined, which doesn't equal an empty object, so the check demands that Anna's entry is
    // kept with nothing in it.
    const QString hers = Hall::IdOf("Anna").toString(QUuid::WithoutBraces);
    EXPECT_EQ(client.room()->properties["Ppl"][hers], QJsonObject());
}

// Finland has lost its last town, so Mika goes on with Norway.
TEST_F(OwnNation, WhoseNationIsBeatenKeepsTheNextThatHeLeads) {
    Hall::Guest anna(*hall, "Anna");
    WarOfThree war;
    // Turku goes to the Soviet Union before the leaders are remembered, so Mika is noted as
    // Finland's leader although it has no town left.
    war.nation("Soviet Union").town("Turku", 0, 0);
    war.nation("Norway").town("Oslo", 3, 3).player("Norway").IsComputer = true;
    RoomGame::RememberLeaders(war.game);
    war.game.evenings = {"2026"};
    menu.CreateRoom(war.game, "", {});
    Wait();
    Enter(anna);
    Row("Norway").playAs_button.Click();
    Wait();
    Row("Norway").ready_toggle.Click();
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    StartBattle();
    GoHome(anna);
    HostAgain(*SharedWar::FindSave());
    // Finland is remembered as his as well, but it is beaten, so the nation he led last evening
    // has to win.
    EXPECT_TRUE(Row("Norway").stopPlayingAs_button.visible());
}

// For an evening Mika leads Olga's Sweden.
TEST_F(OwnNation, WhoseNationIsBeatenTakesNoneFromAFriend) {
    WarOfThree war;
    war.nation("Sweden").town("Lund", 0, 0);
    RoomGame::RememberLeaders(war.game);
    war.player("Sweden").UserId = Hall::IdOf("Mika");
    // The first call has noted Mika for Finland and Olga for Sweden, and this one sees Mika in
    // Sweden. Although Finland has no town left, Sweden mustn't become his own, because Olga was
    // there before him.
    RoomGame::RememberLeaders(war.game);
    EXPECT_EQ(FindOwnNation(war.game.leaders, Hall::IdOf("Mika")), "Finland")
        << "she gets hers back from him";
}
