/*
 * Plays out conversations between several players and the service's rooms, chat and web sockets,
 * and checks what each of them hears in answer. The tests of rooms and chat need no network: an
 * Ear is handed to Rooms or Chat as a line, speaks through Hear or HearBytes, and writes the
 * answers down, while time passes when a test raises `now` and calls Tick. The later tests use
 * real sockets: a Visitor connects to a service started by Served, and a SecureLine writes raw
 * frames to a front and lines that live in this process. An Ear enters before it speaks, and
 * take() empties what it has heard, so the order of calls decides what each expectation sees.
 */
#include "online/records/account_records.h"
#include "online/records/room_bytes.h"
#include "online/records/room_messages.h"
#include "online/records/routes.h"
#include "service/front/web_front.h"
#include "service/realtime/chat.h"
#include "service/realtime/rooms.h"
#include "service/realtime/web_sockets.h"
#include "service/store/store.h"
#include "support/accounts.h"
#include "support/rude_players.h"
#include "support/served.h"
#include "support/wish.h"
#include "wire.h"

#include <QDeadlineTimer>
#include <QFile>
#include <QJsonArray>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QWebSocket>
#include <QtEndian>

#include <gtest/gtest.h>

namespace {

// Puts the receiver in front of the content, the form in which HearBytes and the binary frames
// below expect bytes from a client. A plain number is the member who shall hear it; kOthers and
// kAll stand for groups.
QByteArray Pack(uint16_t to, const QByteArray& bytes) {
    return SentTo::Write(to) + bytes;
}

// A client's line that writes down what it hears: "member", and bytes as "1#5 hello", with sender and number.
// Bytes that it has sent itself have an exclamation mark.
struct Ear : Link {
    // The account is derived from the name, so two Ears with the same name are two lines of one
    // player. Tests of returning players and second devices rest on this.
    Ear(const char* who, const char* of = "8.5.0") {
        account = QUuid::createUuidV5(QUuid(), QString(who));
        name = who;
        version = of;
    }
    void SendText(const QByteArray& json) override {
        // A message is an object whose first key tells its kind and whose value is the content, so
        // it needs at least one key. `joined` and `room` keep the latest content of their kind
        // after other messages have replaced `last`.
        const QJsonObject message = QJsonDocument::fromJson(json).object();
        last = message.begin()->toObject();
        heard << message.begin().key();
        if (heard.last() == "joined") joined = last;
        if (heard.last() == "room") room = last;
        // Not each message names the master, so the last one that was named is kept.
        if (last.contains("master")) master = last["master"].toInt();
    }
    void SendBytes(const QByteArray& bytes) override {
        const SentFrom from = SentFrom::Read(bytes);
        heard << QString("%1#%2%3 %4")
                     .arg(from.member)
                     .arg(from.number)
                     .arg(from.isOwn ? "!" : "")
                     .arg(QString::fromUtf8(bytes.mid(SentFrom::kSize)));
    }
    // Closing is only written down. Rooms and Chat still have the line until the test calls Lose,
    // as a real line would end a little later.
    void Close() override { heard << "closed"; }
    // Hands over what was heard since the last call and begins an empty list. `last`, `joined`,
    // `room` and `master` stay as they are.
    std::string take() { return std::exchange(heard, {}).join(", ").toStdString(); }

    QStringList heard;
    QJsonObject last, joined, room;
    int master = 0;
};

struct RoomsTest : testing::Test {
    qint64 now = 0;
    // The rooms read the time from `now`, in milliseconds, while "keep" and "waits" are in
    // seconds: a keep of 300 ends when `now` has grown by 300'000. Nothing expires until Tick is
    // called.
    Rooms rooms{[this] { return now; }, 3'000'000};
    Ear mika{"Mika"}, anna{"Anna"}, olga{"Olga"};

    void SetUp() override {
        for (Ear* ear : {&mika, &anna, &olga}) rooms.Enter(*ear);
        // Mika becomes member 1 and master. With "most" at 2, one guest fills the room.
        Say(mika, "create",
            {{"room", "Mika7"},
             {"password", "tundra"},
             {"most", 2},
             {"listed", QJsonObject{{"Scn", "Winter"}}}});
    }
    void Say(Ear& ear, const char* what, const QJsonObject& wish) { rooms.Hear(ear, Wish(what, wish)); }
    void Join(Ear& ear, const char* password = "tundra") {
        Say(ear, "join", {{"room", "Mika7"}, {"password", password}});
    }
    // Empties `heard` as well, but reads the reason from `last`, which take() leaves alone. The
    // result is empty if the latest message gives no reason.
    static std::string Why(Ear& ear) {
        ear.take();
        return ear.last["why"].toString().toStdString();
    }
};

}  // namespace

// Also when the player comes late, or has lost his seat.
TEST_F(RoomsTest, WhoeverLeadsANationOfTheWarMayAlwaysEnter) {
    const QJsonObject people{{olga.account.toString(QUuid::WithoutBraces), QJsonObject()}};
    // The room is closed and in a battle, so even the right password doesn't let Anna in.
    Say(mika, "set", {{"open", false}, {"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    for (const bool isHis : {false, true}) {
        // The first pass runs without this, so Olga is refused like Anna. In the second pass "Ppl"
        // names her account, and she enters a closed room with no password.
        if (isHis) Say(mika, "set", {{"room", QJsonObject{{"Ppl", people}, {"War", 7}, {"Since", "9"}}}});
        rooms.Tick();
        Join(anna);
        EXPECT_EQ(Why(anna), "server.problems.game_not_found");
        Join(olga, "");
        EXPECT_EQ(!olga.joined.isEmpty(), isHis);
    }
    // Mika has sent "9" himself, yet Olga must not be given that value.
    EXPECT_NE(olga.joined["properties"].toObject()["Since"], "9") << "else his save stays the latest";
    Say(olga, "leave", {});
    olga.take();
    // Olga has left, but the list still shows her the room and marks that it waits.
    EXPECT_TRUE(olga.last["rooms"][0]["waits"].toBool());
    Say(mika, "leave", {{"stay", true}});
    // Forgets the earlier entry, which would otherwise satisfy the last expectation even if she
    // were refused now.
    olga.joined = {};
    Join(olga, "");
    EXPECT_FALSE(olga.joined.isEmpty()) << "she may be the first who is back";
}

// The room has two seats, held by Mika and Anna, yet Olga gets in as member 3 because "Ppl" names
// her. When Mika leaves, the lead passes over Anna, who has the lower number but isn't named, and
// goes to Olga.
TEST_F(RoomsTest, NoStrangerGetsTheLeadOfAWar) {
    const QJsonObject people{{olga.account.toString(QUuid::WithoutBraces), QJsonObject()}};
    Say(mika, "set", {{"room", QJsonObject{{"Ppl", people}, {"War", 7}}}});
    Join(anna);
    Join(olga);
    Say(mika, "leave", {});
    EXPECT_EQ(olga.master, 3);
}

// The last member who has the battle may be back while his seat waits. After that, the others begin anew.
TEST_F(RoomsTest, ABattleThatNobodyHasAnyMoreIsALobbyAgain) {
    // Anna joins but never says "play", so Mika alone has the battle. When his seat ends after 300
    // seconds, nobody is left who could go on with it.
    Join(anna);
    Say(mika, "set", {{"open", false}, {"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    rooms.Lose(mika);
    anna.take();
    now += 299'000;
    rooms.Tick();
    // At 299 seconds nothing may be said yet. The missing second is added below.
    EXPECT_EQ(anna.take(), "");
    now += 1000;
    rooms.Tick();
    EXPECT_EQ(anna.take(), "gone, room, lobby") << "alone, she hears of all rooms";
    EXPECT_TRUE(anna.room["properties"].toObject().contains("Scene"));
    // A member who knew the property is told null, which takes it away. Olga, who comes
    // afterwards, doesn't get the key at all.
    EXPECT_TRUE(anna.room["properties"].toObject().value("Scene").isNull());
    // Mika had closed the room, and a stranger can't enter a closed one. That Olga gets in shows
    // that it has opened again with the end of the battle.
    Join(olga);
    EXPECT_EQ(olga.joined["battle"], 1) << "the next is another";
    EXPECT_FALSE(olga.joined["properties"].toObject().contains("Scene"));
}

// Nobody waits for a member who is away in the turns of others.
TEST_F(RoomsTest, NobodysTimeRunsBeforeHisTurnHasCome) {
    Join(anna);
    // The room property "TrnOf" holds the account whose turn it is. Mika is the one who sets it,
    // since he is the master.
    const auto turnOf = [&](Ear& ear) {
        const QString account = ear.account.toString(QUuid::WithoutBraces);
        Say(mika, "set", {{"room", QJsonObject{{"TrnOf", account}}}});
    };
    Say(mika, "set", {{"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    turnOf(mika);
    Say(anna, "leave", {{"stay", true}});
    // A whole hour, twelve times the 300 seconds of "keep". Anna's seat outlives it because the
    // turn is Mika's.
    now += 3'600'000;
    rooms.Tick();
    mika.take();
    turnOf(anna);
    EXPECT_EQ(mika.take(), "room, member") << "he reads how long";
    // Once the turn is hers and Mika is there waiting, Anna has 60 seconds from now on, not the
    // 300 of "keep" and not less for the hour that has gone by.
    EXPECT_EQ(mika.last["waits"], 60);
    now += 60'000;
    rooms.Tick();
    EXPECT_EQ(mika.take(), "gone");
}

TEST_F(RoomsTest, WhoeverHasLeftReadsHowManyAreStillThere) {
    Say(mika, "set", {{"keep", 300}});
    Join(anna);
    // Anna leaves first, so she is in the lobby and reads the list both times: one person while
    // Mika is still there, then none. Seats that wait aren't counted as people.
    for (Ear* ear : {&anna, &mika}) {
        Say(*ear, "leave", {{"stay", true}});
        rooms.Tick();
        EXPECT_EQ(anna.last["rooms"][0]["people"].toInt(), ear == &anna ? 1 : 0);
    }
}

TEST_F(RoomsTest, FriendsWhoHostTheirWarAtTheSameTimeMeet) {
    // Creates a room for a war and returns the name of the room in which the player really is,
    // which may be another than the one asked for. "inside" gives properties from the start, and
    // "Ppl" names Olga in each of these rooms.
    const auto host = [&](Ear& ear, const char* room, int war) {
        const QJsonObject people{{olga.account.toString(QUuid::WithoutBraces), QJsonObject()}};
        Say(ear, "create", {{"room", room}, {"inside", QJsonObject{{"War", war}, {"Ppl", people}}}});
        ear.take();
        const QString name = ear.last["room"].toString();
        // Olga goes out again so that she can host the next one, while Anna stays and keeps Anna1
        // alive.
        if (&ear == &olga) Say(ear, "leave", {});
        return name;
    };
    EXPECT_EQ(host(anna, "Anna1", 7), "Anna1");
    rooms.Tick();
    // Olga leads a nation in Anna's war, so her list tells the war's number. Eve isn't named
    // there, and hers must not.
    EXPECT_EQ(olga.last["rooms"][0]["listed"]["War"].toInt(), 7);
    Ear eve("Eve");
    rooms.Enter(eve);
    EXPECT_FALSE(QJsonDocument(eve.last).toJson().contains("War")) << "she would call them to a room of hers";
    // War 7 already has a room that names Olga, so her wish for Olga1 takes her to Anna1. War 8
    // has none, so Olga2 is made.
    EXPECT_EQ(host(olga, "Olga1", 7), "Anna1");
    EXPECT_EQ(host(olga, "Olga2", 8), "Olga2");
    // Mika7 has no "War" at all, and a war of 0 must not be taken for a match with it or any other
    // room.
    EXPECT_EQ(host(olga, "Olga3", 0), "Olga3");
}

TEST_F(RoomsTest, FriendsWhoWaitInTwoLobbiesAndGoToEachOtherMeet) {
    Say(anna, "create", {{"room", "Anna1"}});
    // Mika gives up his own lobby, where he was alone, to go to Anna. So Mika7 no longer exists
    // when Anna's wish to go to him arrives. Her failed wish must leave her seat in Anna1
    // untouched, or the two would miss each other.
    Say(mika, "join", {{"room", "Anna1"}});
    Join(anna);
    EXPECT_EQ(Why(anna), "server.problems.game_not_found");
    EXPECT_TRUE(rooms.FindRoomOf(mika, "Anna1"));
    EXPECT_TRUE(rooms.FindRoomOf(anna, "Anna1"));

    // The same step from room to room is refused to Mika as soon as the scene is "Game".
    Say(anna, "set", {{"room", QJsonObject{{"Scene", "Game"}}}});
    Say(olga, "create", {{"room", "Olga1"}});
    Say(mika, "join", {{"room", "Olga1"}});
    EXPECT_EQ(Why(mika), "server.problems.invalid_request") << "nobody drops out of a battle so";
}

// The player who creates the room tells whose war is played there, which may be a lie.
TEST_F(RoomsTest, ARoomIsOpenToNoMorePeopleThanItHolds) {
    // These accounts are derived from the numbers 0 to 899 in the same way as Ear derives its own,
    // so each stranger below is one of the people named here.
    QJsonObject people;
    for (int i = 0; i < 900; i++)
        people[QUuid::createUuidV5(QUuid(), QString::number(i)).toString(QUuid::WithoutBraces)] = 1;
    // In a closed room, being named is the one thing that can show the room to a stranger, so the
    // number of lists with a room in them is the number of names that the service has heeded.
    Say(mika, "set", {{"open", false}, {"room", QJsonObject{{"Ppl", people}}}});
    int called = 0;
    for (int i = 0; i < 900; i++) {
        Ear stranger(qPrintable(QString::number(i)));
        rooms.Enter(stranger);
        called += !stranger.last["rooms"].toArray().isEmpty();
        // The stranger ends with this pass of the loop, and the rooms must not go on speaking to
        // an Ear that is gone.
        rooms.Lose(stranger);
    }
    EXPECT_EQ(called, Room::kMostPeople);
}

TEST_F(RoomsTest, PeopleFindRoomsInTheList) {
    // This list came when Anna entered, before Mika had created his room. The room follows with
    // the next Tick, and a Tick without news sends nothing.
    EXPECT_EQ(anna.take(), "lobby");
    EXPECT_TRUE(anna.last["all"].toBool());
    rooms.Tick();
    ASSERT_EQ(anna.take(), "lobby");
    EXPECT_EQ(anna.last["people"].toInt(), 3);
    const QJsonObject room = anna.last["rooms"][0].toObject();
    EXPECT_EQ(room["listed"]["Scn"].toString(), "Winter");
    EXPECT_TRUE(room["locked"].toBool());
    // The list may tell that a room is locked, but never with which password.
    EXPECT_FALSE(QJsonDocument(anna.last).toJson().contains("tundra"));
    rooms.Tick();
    EXPECT_EQ(anna.take(), "");  // nothing new

    Join(anna, "taiga");
    EXPECT_EQ(Why(anna), "error-invalid password");
    // LockOf gives the form in which a password is kept. Whoever has read that form must not be
    // able to enter with it.
    Join(anna, qPrintable(LockOf("tundra")));
    EXPECT_EQ(Why(anna), "error-invalid password") << "it stands in saves";
    Join(anna);
    EXPECT_EQ(anna.last["me"].toInt(), 2);
    EXPECT_EQ(anna.last["master"].toInt(), 1);
    EXPECT_EQ(anna.last["members"][0]["name"].toString(), "Mika");
    Join(olga);
    EXPECT_EQ(Why(olga), "error-room full");
    // Another version can't see the room, so even with the right password it reads that there is
    // none, not that it is full.
    Ear other("Other", "8.4.0");
    rooms.Enter(other);
    Join(other);
    EXPECT_EQ(Why(other), "server.problems.game_not_found");  // of another version

    olga.take();
    Say(mika, "set", {{"open", false}});
    rooms.Tick();
    // For Olga, who isn't a member, a closed room is the same as one that has ended. Anna is
    // inside and still finds it.
    EXPECT_EQ(olga.last["gone"][0].toString(), "Mika7");
    EXPECT_TRUE(rooms.FindRoomOf(anna, "Mika7"));
    EXPECT_FALSE(rooms.FindRoomOf(olga, "Mika7"));
}

TEST_F(RoomsTest, NobodyGuessesOrTakesAllRooms) {
    for (int i = 0; i < 10; i++) {
        Ear again("Anna");  // a new line each time
        rooms.Enter(again);
        Join(again, "guess");
        EXPECT_EQ(Why(again), "error-invalid password");
        rooms.Lose(again);
    }
    // The ten wrong guesses came over ten other lines of the same account. They count against Anna
    // here, although her line is new to guessing and the password is right. After a minute she may
    // try again.
    Join(anna);
    EXPECT_EQ(Why(anna), "server.problems.too_many_requests");
    now += 60'000;
    Join(anna);
    EXPECT_EQ(anna.last["me"].toInt(), 2);

    // However much a room tells of itself, the list of rooms comes in messages that clients take.
    for (int i = 0; i < 5; i++) {
        Ear host(qPrintable(QString("Host%1").arg(i)));
        rooms.Enter(host);
        // Each host leaves five rooms with a waiting seat, so 25 rooms stay in the list, each with
        // a text of 31'000 characters: 775'000 in all, far more than one message should hold.
        for (int room = 0; room < 5; room++) {
            Say(host, "create",
                {{"room", QString("%1-%2").arg(i).arg(room)},
                 {"listed", QJsonObject{{"Scn", QString(31'000, 'x')}}}});
            Say(host, "set", {{"keep", 600}});
            Say(host, "leave", {{"stay", true}});
        }
        rooms.Lose(host);
    }
    rooms.Tick();
    Ear newcomer("Newcomer");
    rooms.Enter(newcomer);
    // The list is split over four messages. "all" marks the one that begins a whole list, so that
    // the later parts aren't taken for a new one.
    EXPECT_EQ(newcomer.take(), "lobby, lobby, lobby, lobby");
    EXPECT_FALSE(newcomer.last["all"].toBool());  // only the first
    rooms.Lose(newcomer);

    // Seats that wait count too.
    for (int i = 0; i < 6; i++) {
        // Olga holds five waiting seats after five rounds, and the sixth room is refused. If only
        // present members counted, anyone could fill the service with rooms by leaving them.
        Say(olga, "create", {{"room", QString("Olga%1").arg(i)}, {"most", 2}});
        Say(olga, "set", {{"keep", 600}});
        if (i < 5) Say(olga, "leave", {{"stay", true}});
    }
    EXPECT_EQ(Why(olga), "server.problems.too_many_requests");
    EXPECT_TRUE(rooms.FindRoomOf(olga, "Olga4"));
    // She takes her waiting seat in Olga4 again and goes on to another room from there. With five
    // seats held this works, since the old one is given up.
    Say(olga, "join", {{"room", "Olga4"}});
    Say(olga, "join", {{"room", "0-0"}});
    EXPECT_TRUE(rooms.FindRoomOf(olga, "0-0")) << "she leaves a seat for it";
    // Anna sits in Mika7 at this moment. The ban takes her seat and sends her to the lobby, whose
    // message has no reason in it.
    rooms.Ban({olga.account, anna.account});
    EXPECT_FALSE(rooms.FindRoomOf(olga, "Olga4"));
    EXPECT_EQ(Why(anna), "");  // Anna sees the list of rooms
    EXPECT_FALSE(rooms.FindRoomOf(anna, "Mika7"));
}

TEST_F(RoomsTest, AllHearTheSameOrder) {
    Join(anna);
    // Takes away the messages about the joining, so that the lists below hold bytes alone.
    mika.take(), anna.take();
    rooms.HearBytes(mika, Pack(SentTo::kOthers, "a"));
    rooms.HearBytes(anna, Pack(SentTo::kAll, "b"));
    rooms.HearBytes(anna, Pack(1, "c"));
    rooms.HearBytes(olga, Pack(SentTo::kAll, "not in the room"));
    rooms.HearBytes(anna, "x");
    rooms.HearBytes(mika, Pack(SentTo::kAll, "d"));
    // Only bytes to all are numbered, and they come back to their sender too: "b" is 1 and "d" is
    // 2 for both players. "a" to the others and "c" to member 1 have the number 0. Nobody hears
    // Olga, who isn't in the room, nor "x", which has no receiver packed in front.
    EXPECT_EQ(mika.take(), "2#1 b, 2#0 c, 1#2! d");
    EXPECT_EQ(anna.take(), "1#0 a, 2#1! b, 1#2 d");

    // Only the master changes the room, and everybody only himself.
    Say(anna, "set", {{"room", QJsonObject{{"Frst", "Finland"}}}, {"me", QJsonObject{{"Rdy", true}}}});
    // Anna sent both a room property and one of her own. Mika hears of hers alone; the other was
    // dropped without a word.
    EXPECT_EQ(mika.take(), "member");
    EXPECT_TRUE(mika.last["properties"].toObject()["Rdy"].toBool());
    Say(mika, "set", {{"room", QJsonObject{{"Frst", "Finland"}}}});
    EXPECT_EQ(anna.take(), "member, room");
    Say(anna, "kick", {{"member", 1}});
    // This comes from Mika's own change. Anna's wish to kick him has no effect, or "left" would
    // stand here.
    EXPECT_EQ(mika.take(), "room");
    Say(mika, "kick", {{"member", 2}});
    EXPECT_EQ(anna.take(), "left, lobby");
    EXPECT_EQ(mika.take(), "gone");

    // A player who was sent out stays out, but not of the next room with that name.
    Join(anna);
    // The right password doesn't help her. The ban belongs to this room and not to its name, so it
    // ends with the room when Mika leaves it empty.
    EXPECT_EQ(Why(anna), "info-kicked out");
    Say(mika, "leave", {});
    Say(olga, "create", {{"room", "Mika7"}, {"most", 2}});
    Join(anna);
    EXPECT_EQ(anna.last["me"].toInt(), 2);
}

TEST_F(RoomsTest, OlderProgramsReadThatTheyAreOlder) {
    // WriteByHand leaves out what Wish adds to a message about the program's catalogues, so the
    // same words look like those of an older program.
    rooms.Hear(anna, WriteByHand("join", {{"room", "Mika7"}, {"password", "tundra"}}));
    EXPECT_EQ(Why(anna), "error-other catalogues");
    anna.take();
    rooms.Hear(anna, WriteByHand("create", {{"room", "Anna7"}}));
    // The room is made first and its host is then sent out of it, so a whole round of messages
    // arrives and no room remains.
    EXPECT_EQ(anna.take(), "room, joined, left, lobby");
    EXPECT_FALSE(rooms.FindRoomOf(anna, "Anna7"));
}

TEST_F(RoomsTest, AGuestWhoFloodsTheMasterIsSentAway) {
    Join(anna);
    const QByteArray flood(1'000'000, 'a');
    // The clock stands still during the whole test, so no passing time makes up for what was said.
    // Five million bytes at once must be allowed.
    for (int i = 0; i < 5; i++) rooms.HearBytes(anna, Pack(1, flood));
    EXPECT_FALSE(anna.heard.contains("closed")) << "a large turn has come to its end";
    for (int i = 0; i < 15; i++) {
        // Mika says as much as Anna in this loop. The guest is cut off for it and the master
        // isn't.
        for (Ear* ear : {&mika, &anna}) rooms.HearBytes(*ear, Pack(1, flood));
    }
    EXPECT_FALSE(mika.heard.contains("closed")) << "he sends games";
    EXPECT_TRUE(anna.heard.contains("closed"));
}

TEST_F(RoomsTest, ALostSeatWaits) {
    Join(anna);
    Say(mika, "set", {{"keep", 300}, {"open", false}});
    Say(mika, "set", {{"me", QJsonObject{{"Nm", "Finland"}}}});
    anna.take();
    rooms.Lose(mika);
    // "member" tells that Mika is away, and "room" that the lead has passed to Anna, who is member
    // 2.
    EXPECT_EQ(anna.take(), "member, room");
    EXPECT_EQ(anna.last["master"].toInt(), 2);

    Ear again("Mika");
    rooms.Enter(again);
    // A waiting seat belongs to the account. Neither the missing password nor the closed room
    // matters, and number and properties are those from before.
    Join(again, "");  // though the room is closed
    EXPECT_EQ(again.last["me"].toInt(), 1);
    EXPECT_EQ(again.last["master"].toInt(), 2);  // Mika doesn't know the game as it is now
    EXPECT_EQ(again.last["members"][0].toObject()["properties"].toObject()["Nm"].toString(), "Finland");

    // A line that seems alive is replaced too.
    Ear third("Mika");
    rooms.Enter(third);
    again.take(), anna.take();
    Join(third);
    EXPECT_EQ(again.take(), "closed");
    // The old line ends after the new one has taken the seat. Its end must not touch the seat, or
    // the player would be thrown out by his own former line.
    rooms.Lose(again);
    EXPECT_EQ(third.last["me"].toInt(), 1);
    EXPECT_EQ(anna.take(), "member, member") << "he was away, and has missed what was said";

    anna.take();
    rooms.Lose(third);
    now += 299'000;
    rooms.Tick();
    // This is the news that Mika is away, from Lose. The 300 seconds count from there and are full
    // one second later.
    EXPECT_EQ(anna.take(), "member");
    now += 1000;
    rooms.Tick();
    EXPECT_EQ(anna.take(), "gone, lobby");
    // Now no one is present. The room itself ends when the last waiting seat does.
    rooms.Lose(anna);
    now += 300'000;
    rooms.Tick();
    EXPECT_FALSE(rooms.FindRoomOf(anna, "Mika7"));
}

TEST_F(RoomsTest, FriendsWaitAMinuteForWhoeverHasGoneHome) {
    Join(anna);
    Say(mika, "set", {{"keep", 300}});
    mika.take();
    // Leaving with "stay" while a friend is there gives Anna 60 seconds, although "keep" is 300. A
    // line that was lost, as in the test before, gets the full 300.
    Say(anna, "leave", {{"stay", true}});
    now += 60'000;
    rooms.Tick();
    EXPECT_EQ(mika.take(), "member, gone, lobby");
    Say(mika, "leave", {{"stay", true}});
    // With Mika gone too, the short time no longer applies, and 299 seconds are still within the
    // 300 of "keep".
    now += 299'000;
    rooms.Tick();
    EXPECT_TRUE(rooms.FindRoomOf(mika, "Mika7")) << "nobody waits";
}

// All have gone home, or the last has closed his laptop.
TEST_F(RoomsTest, NobodysMinuteRunsWhileNobodyWaits) {
    for (const bool isAsleep : {false, true}) {
        Join(anna);
        Say(mika, "set", {{"keep", 300}});
        Say(anna, "leave", {{"stay", true}});
        if (isAsleep) {
            now += 6000;
            // The line is still there but says nothing. Such a member doesn't count as one who
            // waits, so the minute that follows doesn't cost Anna her seat.
            mika.isSilent = true;
            rooms.Tick();
            now += 60'000;
            rooms.Tick();
            rooms.Lose(mika);
            rooms.Enter(mika);
        } else {
            Say(mika, "leave", {{"stay", true}});
        }
        mika.isSilent = false;
        // With the 66 seconds of the sleeping case this makes 266, still less than the 300 of
        // "keep", so the seats are there when Mika returns.
        now += 200'000;
        rooms.Tick();
        Join(mika);
        mika.take();
        // Anna's minute begins anew with Mika's return: after 59 seconds her seat is still there,
        // and one more second ends it. What had run before he was away isn't added.
        now += 59'000;
        rooms.Tick();
        EXPECT_EQ(mika.take(), "");
        now += 1000;
        rooms.Tick();
        EXPECT_EQ(mika.take(), "gone, lobby");
    }
}

TEST_F(RoomsTest, WhoeverComesBackHearsWhatHeHasMissed) {
    Join(anna);
    Say(mika, "set", {{"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    // Anna hasn't yet said that she plays battle 1, so these bytes get no number in it: "a" below
    // is number 1.
    rooms.HearBytes(anna, Pack(SentTo::kAll, "of the battle before"));
    Say(anna, "play", {{"battle", 1}, {"heard", 0}});
    const auto call = [&](Ear& ear, const char* what) { rooms.HearBytes(ear, Pack(SentTo::kAll, what)); };
    call(anna, "a");
    call(mika, "b");
    rooms.Lose(anna);
    call(mika, "c");
    // Enters and joins with the number up to which the player has heard the battle. The service
    // answers with "joined", then whatever has a higher number, then "game" as the end of it.
    const auto comeBack = [&](Ear& ear, int heard) {
        rooms.Enter(ear);
        ear.take();
        Say(ear, "join",
            {{"room", "Mika7"},
             {"game", QJsonObject{{"battle", 1}, {"heard", heard}}},
             {"device", ear.device}});
        return ear.take();
    };
    // Anna has heard nothing, so she gets her own "a" back too, marked as hers, and "c", which was
    // said while she was away.
    EXPECT_EQ(comeBack(anna, 0), "joined, 2#1! a, 1#2 b, 1#3 c, game");
    call(mika, "d");
    EXPECT_EQ(anna.take(), "1#4 d");

    Ear other("Anna");
    other.device = 2;
    // A second device of the same player tells its own count. It has heard up to 3 and gets number
    // 4 alone.
    EXPECT_EQ(comeBack(other, 3), "joined, 1#4 d, game");
    call(other, "e");
    // The first device had heard up to 4, so it still needs what the other device has said in the
    // meantime.
    EXPECT_EQ(comeBack(anna, 4), "joined, 2#5 e, game");

    // A whole game has come from a peer.
    Say(anna, "play", {});
    call(mika, "f");
    // Without a battle in "play" Anna has no game, so she isn't given "f", which she couldn't use.
    // Mika is asked instead to send one to member 2.
    EXPECT_EQ(anna.take(), "game, wanted");
    EXPECT_EQ(mika.last["member"].toInt(), 2);
    // The game she got from Mika contains everything up to 5, so the service adds number 6.
    Say(anna, "play", {{"battle", 1}, {"heard", 5}});
    EXPECT_EQ(anna.take(), "1#6 f, game");
}

TEST_F(RoomsTest, WhoeverLacksWhatIsNoLongerKeptNeedsAWholeGame) {
    Join(anna);
    const auto needsGame = [&](int heard) {
        Say(anna, "play", {{"battle", 1}, {"heard", heard}});
        // `heard` isn't emptied between the calls, so only its last entry tells the answer to this
        // one.
        return anna.heard.back() == "wanted";
    };
    Say(mika, "set", {{"room", QJsonObject{{"Scene", "Game"}}}});
    for (int i = 0; i < 9; ++i) rooms.HearBytes(mika, Pack(SentTo::kAll, QByteArray(1'000'000, 'x')));
    // Of nine messages with a million bytes each, the first is no longer kept. Who has heard 0
    // needs it, and who has heard 1 can be given 2 to 9.
    EXPECT_TRUE(needsGame(0));
    EXPECT_FALSE(needsGame(1));
    rooms.Tick();  // all rooms have too much
    // The Tick holds all rooms together to the 3'000'000 bytes given in the fixture. Numbers 8 and
    // 9 remain, so whoever has heard 7 can still be served and whoever has heard 6 can't.
    EXPECT_TRUE(needsGame(6));
    EXPECT_FALSE(needsGame(7));
    // Only nine were ever told. A count beyond that can't be matched with this battle and must not
    // pass for being up to date.
    EXPECT_TRUE(needsGame(10)) << "nobody has told that";
}

TEST_F(RoomsTest, WhoeverLedLeadsAgainUnlessOthersHavePlayedSince) {
    Join(anna);
    Say(mika, "set", {{"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    Say(anna, "play", {{"battle", 1}, {"heard", 0}});
    // Breaks Mika's line and lets him return with his count, then tells who leads. An empty value
    // stands for a player who has lost his game.
    const auto comeBack = [&](const QJsonValue& heard) {
        rooms.Lose(mika);
        rooms.Enter(mika);
        Say(mika, "join", {{"room", "Mika7"}, {"game", QJsonObject{{"battle", 1}, {"heard", heard}}}});
        return mika.master;
    };
    // While he was away Anna led, but nothing was said, so his game is still the current one and
    // the lead is his again.
    EXPECT_EQ(comeBack(0), 1);
    EXPECT_EQ(comeBack({}), 2) << "he hasn't the game";
    Say(mika, "play", {{"battle", 1}, {"heard", 0}});
    EXPECT_EQ(comeBack(0), 1);
    rooms.Lose(mika);
    rooms.HearBytes(anna, Pack(SentTo::kAll, "a"));
    // Anna has played while he was away. His game is behind hers, and the lead stays with her.
    EXPECT_EQ(comeBack(0), 2);
}

TEST(ChatTest, TheServiceKnowsWhoSpeaks) {
    const QTemporaryDir folder;
    qint64 now = 0;
    Ear mika("Mika"), anna("Anna");
    Rooms rooms([&] { return now; });
    // Chat knows nothing of rooms itself. It asks this function whether a line has a seat in the
    // room that a channel is named after.
    Chat chat(
        folder.path(), [&] { return now; },
        [&](const Link& link, const QString& room) { return rooms.FindRoomOf(link, room); });
    const auto say = [&](Ear& ear, const char* what, const QJsonObject& wish) {
        chat.Hear(ear, Wish(what, wish));
        return ear.take();
    };
    // The text holds a sender of its own, written by the client. `as` may be another player than
    // `ear`, to see whether the service compares the two.
    const auto speak = [&](Ear& ear, const Ear& as, const QString& content, const char* device = "device") {
        const QJsonObject message = {{"senderNickname", as.name},
                                     {"content", content},
                                     {"hardwareID", device},
                                     {"userID", as.account.toString(QUuid::WithoutBraces)}};
        return say(ear, "say", {{"channel", "English"}, {"text", QString(QJsonDocument(message).toJson())}});
    };
    chat.Enter(mika);
    EXPECT_EQ(say(mika, "friends", {{"names", QJsonArray{"Anna"}}}), "friend");
    EXPECT_FALSE(mika.last["online"].toBool());
    chat.Enter(anna);
    // Mika asked about Anna before she came, and is told without asking again.
    EXPECT_EQ(mika.take(), "friend");
    EXPECT_TRUE(mika.last["online"].toBool());

    EXPECT_EQ(speak(mika, mika, "hello"), "refused");  // Mika isn't in the channel yet
    EXPECT_EQ(say(mika, "enter", {{"channel", "English"}}), "channel");
    EXPECT_EQ(speak(mika, mika, "hello"), "said");
    EXPECT_EQ(speak(mika, anna, "hello"), "refused");
    EXPECT_EQ(say(anna, "enter", {{"channel", "English"}}), "channel");
    // A newcomer reads what was said before. The two refused messages aren't among it.
    EXPECT_EQ(anna.last["said"].toArray().size(), 1);
    EXPECT_EQ(anna.last["people"].toArray().size(), 2);
    EXPECT_EQ(mika.take(), "people");

    QFile bans(folder.filePath("chat-bans.json"));
    ASSERT_TRUE(bans.open(QIODevice::WriteOnly));
    bans.write(R"({"bans":[{"hardwareID":"rude device","userID":"","reason":"rude"}]})");
    bans.close();
    // The file was written while the chat was running, and the ban holds for the very next
    // message. It goes by device: Anna may speak from her usual one.
    EXPECT_EQ(speak(anna, anna, "hello", "rude device"), "refused");
    EXPECT_EQ(speak(anna, anna, "hello"), "said");
    // `now` doesn't move, so all twenty are said in the same moment.
    for (int i = 0; i < 20; i++) speak(anna, anna, "again");
    EXPECT_EQ(anna.last["why"].toString(), "info-chat anti spam");

    mika.take();

    // A player with a second device there stays when the first one goes.
    Ear phone("Anna");
    chat.Enter(phone);
    EXPECT_EQ(say(phone, "enter", {{"channel", "English"}}), "channel");
    // Anna has two lines in the channel, but her name stands there once.
    EXPECT_EQ(phone.last["people"].toArray(), (QJsonArray{"Anna", "Mika"}));
    chat.Lose(phone);
    EXPECT_EQ(mika.take(), "");
    chat.Lose(anna);
    // Only with her last line does she leave the channel and go offline for her friends.
    EXPECT_EQ(mika.take(), "people, friend");
}

// The channel has the room's name. Other rooms may have the same name: before, later, or in another version.
TEST(ChatTest, ARoomTalksAmongItself) {
    const QTemporaryDir folder;
    qint64 now = 0;
    Rooms rooms([&] { return now; });
    Chat chat(
        folder.path(), [&] { return now; },
        [&](const Link& link, const QString& room) { return rooms.FindRoomOf(link, room); });
    Ear mika("Mika"), anna("Anna"), eve("Eve", "1.0");
    for (Ear* ear : {&mika, &anna, &eve}) {
        rooms.Enter(*ear);
        chat.Enter(*ear);
    }
    const auto ask = [&](Ear& ear, const char* what, const QJsonObject& wish) {
        rooms.Hear(ear, Wish(what, wish));
        ear.take();
    };
    // Chat takes messages written by hand, so older programs can still talk, while the same way of
    // writing is refused by the rooms.
    const auto enter = [&](Ear& ear) {
        chat.Hear(ear, WriteByHand("enter", {{"channel", "Mika7"}}));
        return ear.take();
    };
    const auto say = [&](Ear& ear) {
        const QJsonObject message = {{"senderNickname", ear.name},
                                     {"userID", ear.account.toString(QUuid::WithoutBraces)}};
        chat.Hear(ear, WriteByHand("say", {{"channel", "Mika7"},
                                           {"text", QString(QJsonDocument(message).toJson())}}));
        return ear.take();
    };
    ask(mika, "create", {{"room", "Mika7"}, {"password", "tundra"}, {"most", 3}});
    ask(mika, "set", {{"keep", 300}});
    ask(anna, "join", {{"room", "Mika7"}, {"password", "tundra"}});
    eve.take();
    // Eve's version differs, so Mika's room isn't there for her, and neither is its channel.
    EXPECT_EQ(enter(eve), "refused");
    ask(eve, "create", {{"room", "Mika7"}, {"most", 3}});
    mika.take();
    // Three players enter a channel of the same name, but Eve's belongs to her own room. What Mika
    // says below reaches Anna and not her.
    for (Ear* ear : {&mika, &anna, &eve}) EXPECT_EQ(enter(*ear), "channel");
    mika.take();
    EXPECT_EQ(say(mika), "said");
    EXPECT_EQ(anna.take(), "said");
    EXPECT_EQ(eve.take(), "");

    // A battle begins: all lines end, the seats wait, and what was said is still there.
    for (Ear* ear : {&mika, &anna}) {
        chat.Lose(*ear);
        ask(*ear, "leave", {{"stay", true}});
    }
    now += 60'000;
    for (Ear* ear : {&mika, &anna}) {
        chat.Enter(*ear);
        // The channel is entered before the room is joined again, so a waiting seat must be enough
        // to be let in.
        EXPECT_EQ(enter(*ear), "channel");
        EXPECT_EQ(ear->last["said"].toArray().size(), 1);
        ask(*ear, "join", {{"room", "Mika7"}});
    }
    ask(mika, "kick", {{"member", 2}});
    // ask() has emptied Mika's list, so "people" comes with his next words: the chat notices then
    // that Anna has no seat any more and takes her out before the message is passed on.
    EXPECT_EQ(say(mika), "people, said");
    EXPECT_EQ(anna.take(), "left, lobby");
    EXPECT_EQ(say(anna), "refused");

    // The next room of that name begins with an empty page.
    ask(mika, "leave", {});
    // Mika was the last in the old room, so it has ended. The name is the same, but the room is
    // another, and so is what was said.
    ask(anna, "create", {{"room", "Mika7"}, {"most", 3}});
    EXPECT_EQ(enter(anna), "channel");
    EXPECT_TRUE(anna.last["said"].toArray().isEmpty());
    EXPECT_EQ(say(anna), "said");
    EXPECT_EQ(mika.take(), "");
}

namespace {

// A line to the rooms of a service that runs.
struct Visitor {
    // Registers a new player by HTTP and opens the line with the token from there. `calls` names
    // the program's catalogue and is part of the address.
    Visitor(const Served& served, const QString& name, const QString& calls = {}) {
        Caller caller(served.port);
        Connect(served, Register(caller, name).accessToken, calls);
    }
    // A line with a token that nobody was given.
    Visitor(const Served& served) { Connect(served, "guess"); }

    void Connect(const Served& served, const QString& token, const QString& calls = {}) {
        QObject::connect(&socket, &QWebSocket::textMessageReceived,
                         [this](const QString& text) { heard << text; });
        QObject::connect(&socket, &QWebSocket::disconnected, [this] { isOver = true; });
#if QT_VERSION >= QT_VERSION_CHECK(6, 5, 0)
        // Qt has renamed this signal with 6.5, and the older name is overloaded, so its type has
        // to be chosen there.
        const auto failed = &QWebSocket::errorOccurred;
#else
        const auto failed = qOverload<QAbstractSocket::SocketError>(&QWebSocket::error);
#endif
        QObject::connect(&socket, failed, [this] { isOver = true; });
        const QString address = "ws://127.0.0.1:%1/v1/rooms?version=8.5.0&calls=%2";
        QNetworkRequest request(QUrl(address.arg(served.port).arg(calls)));
        request.setRawHeader("Authorization", "Bearer " + token.toLatin1());
        socket.open(request);
        // Returns with the first message or with the end of the line, so a refused visitor has an
        // empty `heard`.
        Await([this] { return !heard.isEmpty(); });
    }
    ~Visitor() {
        // Takes away all connections before the members are destroyed. `heard` and `isOver` go
        // before the socket, which may still signal its end while it is being destroyed.
        socket.disconnect();
    }

    // Waits until it is so, or the line has ended.
    void Await(const std::function<bool()>& isSo) {
        const QDeadlineTimer deadline(kPatience);
        // The sockets live in this thread and need its event loop to send and receive. Waking at
        // least each 50 milliseconds makes sure that the deadline is noticed when nothing arrives.
        while (!isSo() && !isOver && !deadline.hasExpired()) {
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 50);
        }
    }
    void Say(const char* what, const QJsonObject& wish) {
        // Emptied before sending, so that an old message doesn't count as the answer. Whatever
        // arrives next does, even news that has nothing to do with the wish.
        heard.clear();
        socket.sendTextMessage(QString::fromUtf8(Wish(what, wish)));
        Await([this] { return !heard.isEmpty(); });
    }

    QWebSocket socket;
    QStringList heard;
    bool isOver = false;
};

}  // namespace

TEST(WebSocketsTest, WhoMayStay) {
    NeedApplication();
    const QTemporaryDir folder;
    const Served served(folder.path());
    EXPECT_EQ(Caller(served.port).Ask("GET", "/chat-bans.json").body, "{\"bans\":[]}");
    EXPECT_TRUE(Visitor(served).heard.isEmpty());  // nobody has logged in
    Visitor mika(served, "Mika");
    EXPECT_EQ(mika.heard.value(0).toStdString(), R"({"lobby":{"people":1,"rooms":[],"gone":[],"all":true}})");
    mika.Say("create", {{"room", "Mika7"}, {"most", 3}});
    Visitor eve(served, "Eve"), anna(served, "Anna");
    for (Visitor* visitor : {&eve, &anna}) visitor->Say("join", {{"room", "Mika7"}});
    Visitor updated(served, "Updated", "1a2b3c4d");
    updated.Say("join", {{"room", "Mika7"}});
    const auto isRefused = [&] { return !updated.heard.filter("error-other catalogues").isEmpty(); };
    updated.Await(isRefused);  // the list has the room
    EXPECT_TRUE(isRefused()) << "they would misunderstand each other";

    // A player who says far too much is cut off, not those who hear him.
    for (int i = 0; i < 40; i++)
        eve.socket.sendBinaryMessage(Pack(SentTo::kOthers, QByteArray(1'000'000, 'x')));
    // A condition that is never true waits for the end of the line, and gives up after kPatience.
    eve.Await([] { return false; });
    EXPECT_TRUE(eve.isOver);
    EXPECT_FALSE(mika.isOver || anna.isOver);

    // The answer doesn't matter here. The request leaves a very long path for the log, which is
    // read at the end.
    Caller(served.port).Ask("GET", "/v1/users/profile/" + QString(10'000, 'x'));

    // A new password ends all former lines of its player, and another process may ban somebody.
    Visitor olga(served, "Olga");
    Caller owner(served.port);
    owner.token = LogIn(owner, "Olga").accessToken;
    EXPECT_EQ(owner
                  .Ask("POST", Routes::Api(Routes::Users::Me::Password),
                       ToJson(ServerDTOs::ChangePasswordRequest{"secret-12", "secret-34"}))
                  .status,
              204);
    QProcess ban;
    ban.start(served.program(), {"--data", folder.path(), "--ban", "anna"});
    // The ban is made by a second process that shares just the data folder with the service, so
    // the service has to notice it there. The name is given in small letters and still finds Anna.
    ASSERT_TRUE(ban.waitForFinished(kPatience));
    EXPECT_EQ(ban.readAll(), "Anna is banned.\n");
    anna.Await([] { return false; });
    olga.Await([] { return false; });
    EXPECT_TRUE(anna.isOver && olga.isOver);
    EXPECT_FALSE(mika.isOver);

    QFile log(folder.filePath("log"));
    ASSERT_TRUE(log.open(QIODevice::ReadOnly));
    const QString lines = log.readAll();
    EXPECT_TRUE(
        lines.contains(QRegularExpression("20\\d\\d-\\d\\d-\\d\\d \\d\\d:\\d\\d:\\d\\d info: Anna from "
                                          "127.0.0.1: POST /v1/auth/login: 200\n")));
    EXPECT_FALSE(lines.contains("secret-12"));
    EXPECT_TRUE(lines.contains("xxx: 401")) << "a long path was asked for";
    // The path had 10'000 of these letters. The log shows its end and the status, but shortened.
    EXPECT_FALSE(lines.contains(QString(400, 'x')));
}

TEST(WebSocketsTest, ALineThatBreaksWhileItIsToldWhatItHasMissedEndsAlone) {
    NeedApplication();
    const QTemporaryDir folder;
    const Served served(folder.path());
    Visitor mika(served, "Mika"), anna(served, "Anna");
    anna.Say("create", {{"room", "Anna7"}});
    anna.Say("set", {{"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    for (int i = 0; i < 50; i++) anna.socket.sendBinaryMessage(Pack(SentTo::kAll, "a"));
    anna.Say("list", {});
    // Asks for all 50 calls from the beginning, and the line is broken right after, while the
    // service may be answering.
    anna.socket.sendTextMessage(QString::fromUtf8(Wish("play", {{"battle", 1}, {"heard", 0}})));
    anna.socket.flush();
    mika.heard.clear();
    // Ends the connection without a farewell, so the service finds out by failing to write or
    // read.
    anna.socket.abort();
    mika.Await([&] { return !mika.heard.filter("\"people\":1").isEmpty(); });
    EXPECT_FALSE(mika.isOver);
}

// `./dev rude` tries it for longer.
TEST(WebSocketsTest, RudePlayersEndNothing) {
    NeedApplication();
    const QTemporaryDir folder;
    Served served(folder.path());
    Visitor mika(served, "Mika");
    RudePlayers rude(served.port, 1);
    rude.SayMuchAtOnce(2000);
    for (int i = 0; i < 1000; i++) rude.Act();
    mika.heard.clear();
    mika.socket.sendTextMessage(QString::fromUtf8(Wish("list", {})));
    // Any answer to "list" contains "whole". It shows that the service still serves others after
    // all that noise.
    mika.Await([&] { return !mika.heard.filter("whole").isEmpty(); });
    EXPECT_FALSE(mika.isOver);
    EXPECT_TRUE(served.End());
    // The service has been told to end, and it must say why it closes the line, so that programs
    // know to try again.
    mika.Await([] { return false; });
    EXPECT_EQ(mika.socket.closeCode(), QWebSocketProtocol::CloseCodeGoingAway) << "programs will come back";
}

namespace {

// The service's lines by TLS, in this program.
struct SecureLinesTest : testing::Test {
    SecureLinesTest() {
        // The front answers the HTTP request and hands the socket over. From then on the lines own
        // the conversation.
        front.onUpgrade = [this](QTcpSocket* socket, const Admission& who) { lines.Take(socket, who); };
        // Port 0 lets the system choose a free one, which SecureLine asks from the front.
        EXPECT_TRUE(front.Listen(QHostAddress::LocalHost, 0, TestTls()));
    }
    // Admits everybody. The header holds the account's id, which serves as the token as well, so
    // no login is needed.
    static FrontReply Admit(const WebRequest& request, const QString&) {
        const QString id = QString::fromLatin1(request.headers.value("Authorization"));
        return {{.status = 101}, {.account = QUuid::fromString(id), .token = id}};
    }

    const bool hasApplication = (NeedApplication(), true);  // before the lines
    // The members below are built in this order and destroyed in the opposite one: the settings
    // need the folder, the store and the lines need the settings, and the front goes first so that
    // it hands over no socket to lines that are gone.
    const QTemporaryDir folder;
    const ServiceSettings settings{.folder = folder.path()};
    Store store{settings};
    qint64 now = 0;
    // Two clocks: SteadyNow runs by itself, and `now` stands still until a test moves it, which
    // lets minutes of silence pass at once.
    WebSockets lines{settings, SteadyNow, 1000, [this] { return now; }};
    WebFront front{{}, 1, [] { return Admit; }, [](auto&) { return false; }};
};

// Says on the wire whatever it is told to.
struct SecureLine : Wire {
    explicit SecureLine(SecureLinesTest& test, const QUuid& id = QUuid::createUuid(),
                        const QByteArray& saidEarly = {})
        : Wire(test.front.port(), true) {
        // Olga opens two lines with one id, and her account and token must be added once.
        if (!test.store.FindAccount(id)) {
            test.store.AddAccount({.id = id, .email = id.toString(), .profile = {.username = id.toString()}});
            test.store.AddToken(id.toString(), id, UtcNow().addDays(1));
        }
        // `saidEarly` goes out in one piece with the request, so those bytes reach the service
        // before it has answered.
        Send(
            "GET / HTTP/1.1\r\nHost: here\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
            "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: "
            "dGhlIHNhbXBsZSBub25jZQ==\r\nAuthorization: " +
            id.toByteArray() + "\r\n\r\n" + saidEarly);
        // The first list shows that the line has been accepted, so whatever a test sends
        // afterwards comes from a player who has entered.
        Hear("lobby");
    }
    // With a mask that changes nothing. Only long ones tell their size in more bytes.
    static QByteArray Frame(char kind, const QByteArray& content) {
        const bool isLong = content.size() > 125;
        // Up to 125 bytes, the size stands in the one byte, together with the bit for a mask: 5
        // bytes give 0x85. Otherwise that byte is 0xFF for 127, and the eight after it are
        // overwritten with the size, highest byte first.
        QByteArray size(isLong ? 9 : 1, char(0x80 | (isLong ? 127 : content.size())));
        if (isLong) qToBigEndian(quint64(content.size()), size.data() + 1);
        // 0x80 marks a frame that is a whole message. The kinds used here are 1 for text, 2 for
        // bytes and 9 for a ping. The mask is four zeros, so the content goes out unchanged.
        return char(0x80 | kind) + size + QByteArray(4, 0) + content;
    }
    void Say(const char* what, const QJsonObject& wish) { Send(Frame(1, Wish(what, wish))); }
};

}  // namespace

// All that has come at once is read before the first message of it has gone out to everybody.
TEST_F(SecureLinesTest, WhatSomebodySaysAtOnceComesInItsOrder) {
    SecureLine mika(*this), anna(*this);
    mika.Say("create", {{"room", "Mika7"}, {"most", 3}});
    mika.Hear("joined");
    anna.Say("join", {{"room", "Mika7"}});
    anna.Hear("joined");
    QByteArray calls;
    constexpr int kCalls = 100;
    for (int i = 0; i < kCalls; i++)
        calls += SecureLine::Frame(
            2, Pack(SentTo::kAll, "<" + QByteArray::number(i) + ">" + QByteArray(100, ' ')));
    // All hundred frames go out in one piece, so that the service finds many messages waiting when
    // it reads.
    mika.Send(calls);
    QByteArray heard = anna.Hear("<99>");
    for (int i = 0; i < kCalls; i++) {
        // Each search begins where the last one ended, because all before it has been cut off. A
        // number that came too early is gone by then and isn't found. The brackets keep 1 from
        // being found in 10.
        const qsizetype at = heard.indexOf('<' + QByteArray::number(i) + '>');
        ASSERT_GE(at, 0) << i;
        heard.remove(0, at);
    }
}

// A client that doesn't read while others speak can't fill the service's memory.
TEST_F(SecureLinesTest, WhoeverReadsTooSlowlyIsCutOff) {
    const QUuid olga = QUuid::createUuid();
    SecureLine mika(*this), anna(*this), first(*this, olga), second(*this, olga), eve(*this);
    // Two rooms, each with a line of Olga's
    for (const auto& [host, guest] : {std::pair(&mika, &first), std::pair(&anna, &second)}) {
        const QJsonObject room = {{"room", host == &mika ? "Mika7" : "Anna7"}, {"most", 3}};
        host->Say("create", room);
        host->Hear("joined");
        guest->Say("join", room);
        guest->Hear("joined");
        // With so small a buffer the guest's socket stops taking in data, and what is said in the
        // room piles up on the service's side.
        guest->socket.setReadBufferSize(1000);
    }
    for (int i = 0; i < 20; i++) {
        for (SecureLine* member : {&mika, &anna})
            member->Send(SecureLine::Frame(2, Pack(SentTo::kAll, QByteArray(1'000'000, 'x'))));
        // Waits until the sender has heard something back, so that the speakers themselves keep
        // reading and aren't cut off.
        mika.Hear("x"), anna.Hear("x");
    }
    // Zero means no limit. The sockets must read again to get to the end of the connection, which
    // lies behind the data.
    for (SecureLine* line : {&first, &second}) line->socket.setReadBufferSize(0);
    const auto isCut = [&] {
        // Either of the two may be the one that ends, since both belong to Olga.
        return first.socket.state() == QAbstractSocket::UnconnectedState ||
               second.socket.state() == QAbstractSocket::UnconnectedState;
    };
    for (const QDeadlineTimer deadline(kPatience); !isCut() && !deadline.hasExpired();) {
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 50);
        first.socket.readAll(), second.socket.readAll();
    }
    EXPECT_TRUE(isCut());

    // Pings count, too.
    QByteArray pings;
    // An empty ping with a mask: two bytes of head and four zeros. The length is given because the
    // zeros would otherwise end the text. 200'000 of them are 1'200'000 bytes without any content.
    for (int i = 0; i < 200'000; i++) pings += QByteArray("\x89\x80\0\0\0\0", 6);
    eve.Send(pings);
    EXPECT_TRUE(eve.IsClosed());
    // The count begins when a line is answered.
    EXPECT_TRUE(SecureLine(*this, QUuid::createUuid(), SecureLine::Frame(2, "early")).IsClosed());
    // Mika has sent twenty million bytes, but he has also read what came back.
    EXPECT_EQ(mika.socket.state(), QAbstractSocket::ConnectedState);
}

// Olga has closed her laptop, and the others are told so. Anna takes in a game by a slow line: the service's
// pings lie behind it, but her program sends its own.
TEST_F(SecureLinesTest, WhoeverSaysNothingIsCutOff) {
    SecureLine mika(*this), olga(*this), anna(*this);
    const QJsonObject room = {{"room", "Mika7"}, {"most", 3}};
    mika.Say("create", room);
    mika.Hear("joined");
    for (SecureLine* guest : {&olga, &anna}) {
        guest->Say("join", room);
        guest->Hear("joined");
    }
    QByteArray heard;
    while (now < 90'000) {
        // Eighteen steps of five seconds. In each, Anna sends a ping and Mika asks for the list,
        // so Olga, member 2, is the one from whom nothing comes.
        now += 5000;
        anna.Send(SecureLine::Frame(9, {}));
        mika.Say("list", {});
        // Keeps all that Mika hears on the way, since the news about Olga may come in any of the
        // steps.
        heard += mika.Hear("whole");
        lines.Tick();
    }
    // Olga is first shown as silent and later loses her seat. Anna, member 3, has sent nothing but
    // pings, and these are enough to keep hers.
    EXPECT_TRUE(heard.contains("\"silent\":true"));
    EXPECT_TRUE(heard.contains("\"gone\":{\"member\":2"));
    EXPECT_FALSE(heard.contains("\"gone\":{\"member\":3"));
}
