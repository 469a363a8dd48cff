/*
 * Checks when a player is told that orders of his are lost or void, and which save counts as his
 * latest. A save carries a note of how far it has come, and a room lists the evenings of its war
 * under "Evngs"; the tests set one against the other, then read the messages. Reading told() also
 * empties it, so a bare call before a step drops what came earlier. Where a test loops, both sides
 * leave at the end of a round so that the next can start afresh.
 */
#include "battle/events/event_processing.h"
#include "battle/nation/holdings.h"
#include "battle/saving.h"
#include "core/persistence/save_files.h"
#include "core/players/turn.h"
#include "i18n/translate.h"
#include "menus/saves_menu.h"
#include "ports/shell.h"
#include "realtime/battle_calls.h"
#include "realtime/evenings.h"
#include "realtime/last_room.h"
#include "realtime/shared_war.h"

#include <QFile>
#include <QJsonArray>

using LostOrders = Evenings;

TEST_F(LostOrders, TheLatestSaveIsToldByWhatItsRoomHasHeard) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    for (const char* name : {"Former", "Latest", "Damaged"}) {
        SaveBattle(name);
        // Money is added after each save, so each later one has heard more: Former least, Damaged
        // most. Damaged would win if it could be read, which leaves Latest.
        AddMoney(*Turn::now().currPlayer, 1);
    }
    const QDir folder = QFileInfo(Utils::PathOfSave(GameData::Instance(), "Former")).dir();
    QFile former(folder.filePath("Former.sav")), damaged(folder.filePath("Damaged.sav"));
    ASSERT_TRUE(former.open(QFile::ReadWrite) && damaged.open(QFile::ReadWrite));
    // The clock was wrong when this save was written: HowFar tells the latest, not the time.
    former.setFileTime(QDateTime::currentDateTime().addSecs(3600), QFile::FileModificationTime);
    damaged.seek(damaged.size() / 3);
    damaged.write("xxxx");
    // Closing writes the changed bytes out before FindSave reads the file.
    damaged.close();
    folder.mkdir("Karelia with Anna");  // a player may sort his saves into folders
    ASSERT_TRUE(
        QFile::rename(folder.filePath("Latest.sav"), folder.filePath("Karelia with Anna/Latest.sav")));
    errors.Expect("its check sum differs");
    EXPECT_EQ(SharedWar::FindSave()->completeBaseName(), "Latest");

    // Going home saves once more, and that save also holds the money added after Damaged, so it is
    // now the furthest.
    GoHome(anna);
    EXPECT_EQ(SharedWar::FindSave()->completeBaseName(), "Autosave - Multiplayer - Karelia")
        << "as he left it";
}

// Each case: the evening's room, how many calls Mika had heard there, and the number of his last order.
TEST_F(LostOrders, WhoeverLosesOrdersReadsSo) {
    const auto reached = [](const char* evening, int heard, int ordered) {
        const QString room = QString("2026-12-%1T18:00:00.000Z").arg(evening);
        return HowFar{.room = room, .battle = 1, .heard = heard, .ordered = ordered}.Write();
    };
    struct Case {
        const char* what;
        QString own;
        std::vector<QString> evenings;
        bool loses;
    };
    const QString hers = reached("30", 50, 50);
    // What counts is the last entry for the room of his own save: he loses orders if it has heard
    // fewer than his last order's number. With 50 heard, order 40 is kept and order 55 is lost.
    // Begun twice, the room has entries with 10 and 50, and the 50 saves order 40. If the room of
    // his save isn't listed at all, as after going back, his orders are lost even with number 1.
    const Case cases[] = {
        {"she has heard his last order", reached("30", 60, 40), {hers}, false},
        {"she hasn't", reached("30", 60, 55), {hers}, true},
        {"they have played since", reached("29", 60, 55), {reached("29", 60, 1), hers}, false},
        {"they have gone back", reached("30", 60, 1), {reached("29", 60, 1)}, true},
        {"they have begun twice there", reached("30", 60, 40), {reached("30", 10, 1), hers}, false},
        {"both saves are of before", reached("30", 60, 1).chopped(10), {hers.chopped(10)}, false},
    };
    Hall::Guest anna(*hall, "Anna");
    for (const Case& one : cases) {
        SaveWarOfThree(one.own);
        QJsonObject inside = OfWar(7);
        QStringList evenings(one.evenings.begin(), one.evenings.end());
        // The list runs from old to new and ends with the evening now hosted, "2100", which is
        // later than any save in the cases.
        inside["Evngs"] = QJsonArray::fromStringList(evenings << "2100");
        HostRoom(anna, "Anna2", inside, "2100");
        told();
        menu.JoinRoom("Anna2");
        Wait();
        EXPECT_EQ(told().contains(Translate("info-orders lost")), one.loses) << one.what;
        client.LeaveRoom();
        anna.Say("leave", {});
        Wait();
    }
}

TEST_F(LostOrders, WhoeverLosesOrdersByAnotherWarInTheLobbyReadsSo) {
    Hall::Guest anna(*hall, "Anna");
    SaveWarOfThree("2026-12-29");
    HostRoom(anna, "Anna2");
    menu.JoinRoom("Anna2");
    Wait();
    ASSERT_TRUE(client.room());
    QJsonObject inside = OfWar(7);
    inside["Evngs"] = QJsonArray{"2026-12-30"};
    // Hosting again changes the war while Mika already sits in the room. His evening, the 29th,
    // isn't in the new list, so he must be told without joining anew.
    HostRoom(anna, "Anna2", inside, "2026-12-30");
    EXPECT_TRUE(told().contains(Translate("info-orders lost")));
    // Any further change of the room reaches him as well, but must not repeat the message.
    anna.Say("set", {{"me", QJsonObject{{"Rdy", true}}}});
    Wait();
    EXPECT_EQ(told(), "") << "once";
}

TEST_F(LostOrders, WhoeverComesWithTheLatestSaveLosesNothing) {
    Hall::Guest anna(*hall, "Anna");
    // "2099" comes after the room's own evening, "2026-12-30". His evening is missing from the
    // list here too, but because he is ahead of it, not because the others went back.
    SaveWarOfThree("2099");
    QJsonObject inside = OfWar(7);
    inside["Evngs"] = QJsonArray{"2026-12-30"};
    HostRoom(anna, "Anna2", inside, "2026-12-30");
    told();
    menu.JoinRoom("Anna2");
    Wait();
    ASSERT_TRUE(client.room());
    EXPECT_FALSE(told().contains(Translate("info-orders lost")));
}

// Mika had lost the line, and the computer has played for him. Anna hosts what has come of that, though he is
// the first to come back.
TEST_F(LostOrders, WhoseLastOrdersNobodyKnowsReadsSoOnTheNextEvening) {
    Hall::Guest anna(*hall, "Anna");
    LeaveWithUnheardOrders(anna);
    const int war = LastRoom::Find()->war;
    anna.Say("leave", {});
    hall->now += 301'000;
    Wait();
    // The ten nines stand where the number of his last order isn't known. Her note differs from
    // his in this number only, so the first round must warn him, while the second, with his very
    // own note, must not. The copy is needed because replace changes the string it is called on.
    const QString own = SharedWar::FindReached(war).Write(),
                  hers = QString(own).replace("9999999999", "0000000001");
    for (const QString& played : {hers, own}) {
        QJsonObject inside = OfWar(war);
        inside["Evngs"] = QJsonArray{played, "2100"};
        HostRoom(anna, "Anna2", inside, "2100");
        told();
        ASSERT_TRUE(PressContinue());
        ASSERT_TRUE(client.room());
        EXPECT_EQ(told().contains(Translate("info-orders lost")), played != own) << "before they begin";
        client.LeaveRoom();
        anna.Say("leave", {});
        Wait();
    }
}

// Once to an earlier turn than that in which Mika has left.
TEST_F(LostOrders, WhoeverWasAwayReadsThatTheHostHasGoneBack) {
    Hall::Guest anna(*hall, "Anna");
    EnterBattle(anna);
    for (const int turn : {4, 8}) {
        // Set before he leaves, since the turn he left in is compared with the host's turn 5. From
        // 4 to 5 the battle has gone on; from 8 to 5 it has gone back.
        GameData::Instance().map->turnCount = turn;
        Shell::LeaveBattle();
        Host::RunFor(1);
        anna.Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
        Wait();
        told();
        client.JoinRoom("Anna1");
        Wait();
        Send(anna, QString::number(turn), false);
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        EXPECT_EQ(told().contains("Anna has gone back to turn 5"), turn == 8);
    }
}

TEST_F(LostOrders, WhoeverLosesOrdersByAnotherWarInTheBattleReadsSo) {
    Hall::Guest anna(*hall, "Anna");
    const QByteArray loaded = War();
    for (const bool hasPlayedIt : {false, true}) {
        if (hasPlayedIt) SaveWarOfThree();
        EnterBattle(anna);
        // The running battle gets another seed than the loaded one, which has 7. So the message
        // can't come from the battle he sits in, only from a save of the loaded war, which he has
        // in the second round alone.
        GameData::Instance().map->WeatherSeed = 8;  // wars are told apart by it
        anna.Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
        Host::RunFor(0.1);
        told();
        // The battle travels in slices, and each must be filled from the same bytes before it is
        // sent.
        for (GameSlice slice(loaded); slice.index < slice.count; ++slice.index) {
            slice.TakeBytes(loaded);
            Send(anna, slice);
        }
        Host::RunFor(1);
        EXPECT_EQ(GameData::Instance().map->WeatherSeed, 7);
        EXPECT_EQ(told().contains("Anna has gone back to turn 5"), hasPlayedIt);
        GoHome(anna);
    }
}

// A friend who has played that evening, too, and comes after it was loaded, has lost nothing.
TEST_F(LostOrders, AllKnowWhichEveningIsLoadedInTheBattle) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    SaveBattle("Evening");
    // Read before the load, so that the room's entry is compared with the note as it stood in the
    // file.
    const QString save = SharedWar::FindSave()->filePath(), reached = FileNote::Read(save)->reached.Write();
    SaveMenu::instance->Show();
    SaveMenu::instance->SetSaveChoice(save);
    SaveMenu::instance->Load();
    Host::RunFor(2);
    EXPECT_EQ(client.room()->properties["Evngs"], QJsonArray{reached});
}

// Some orders were on their way when the player looked at another window.
TEST_F(LostOrders, NobodyReadsThatHisOrdersAreVoidOnceTheyHaveBeenHeard) {
    Hall::Guest anna(*hall, "Anna");
    EnterBattle(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    Player& mikas = *GameData::Instance().listOfPlayers[1];
    Turn::now().currPlayer = &mikas;
    // The line must be slow before the order is given and stay so until the save is noted. That
    // way the save is written while the order is still unheard, and Deliver lets it be heard only
    // afterwards. On his return the order must count as heard, although the save was made too
    // early to know.
    hall->isSlow = true;
    AddMoney(mikas, 10);
    GameData::Instance().leftAs = "Left";
    SaveBattle("Left");
    BattleCalls::Instance->NoteSave(Utils::PathOfSave(GameData::Instance(), "Left"));
    hall->Deliver();
    Host::RunFor(0.1);
    ProcessEvents();
    Shell::LeaveBattle();
    Host::RunFor(1);
    told();
    ASSERT_TRUE(PressContinue());
    EXPECT_FALSE(told().contains(Translate("info-order is void")));
}

TEST_F(LostOrders, WhoeverHasLostHisSaveReadsThatHisLastOrdersAreVoid) {
    Hall::Guest anna(*hall, "Anna");
    LeaveWithUnheardOrders(anna);
    BattleCalls::Instance->Begin({}, {});  // another program comes back
    // The calls were begun afresh above, and now the save goes too, so neither memory nor disk can
    // give his last orders back. FindSave must still find one here, as its result is used
    // unchecked.
    QFile::remove(SharedWar::FindSave()->filePath());
    told();
    ASSERT_TRUE(PressContinue());
    EXPECT_TRUE(told().contains(Translate("info-order is void")));
}
