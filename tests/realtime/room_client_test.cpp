/*
 * Connects RoomClients to a Hall in memory and checks what the members hear when rooms are made,
 * entered, left, cut off and taken up again. Enter logs a name in and lets its client note its
 * events in one shared list; take lets time pass, then hands the notes out and empties the list,
 * so an expectation covers what has happened since the last take. Requests need this time to reach
 * the hall and come back, so steps that build on each other have a take or a Host::RunFor between
 * them.
 */
#include "realtime/chat_client.h"
#include "realtime/hall.h"
#include "realtime/received_call.h"
#include "support/host.h"

namespace {

struct RoomClientTest : HostTest {
    RoomClientTest() : hall(std::make_unique<Hall>()) {}
    ~RoomClientTest() override { Host::Reset(); }  // the lines hang up before their service ends
    RoomClient& Enter(const QString& name) {
        // The hall takes the next line for whoever has logged in last, so this comes right before
        // Connect, and before each Rejoin in the tests.
        hall->LogIn(name);
        auto& client = Scenes::Program().Add<RoomClient>();
        EXPECT_TRUE(client.Connect("EU"));
        // All clients write into one list, hence the name in each note. The handlers are there
        // before time runs, so they miss nothing.
        client.onJoined += [this, name] { heard << name + " joined"; };
        client.onLeft += [this, name](const QString& why) { heard << name + " left " + why; };
        client.onRefused += [this, name](const auto& refusal) { heard << name + ": " + refusal.why; };
        client.onMemberCame += [this, name](auto& who) { heard << name + " sees " + who.name; };
        client.onMemberWent += [this, name](auto& who) { heard << name + " lost " + who.name; };
        client.onMasterChanged += [this, name](int) { heard << name + " has another master"; };
        client.onMessage += [this, name](const RoomClient::Message& message) {
            heard << QString("%1 hears %2 %3 from %4")
                         .arg(name, QString::fromUtf8(message.kind), QString::fromUtf8(message.content))
                         .arg(message.member);
        };
        Host::RunFor(0.1);
        return client;
    }
    // Notes come sorted by their text, not by time, and capitals go before small letters: "Mika
    // hears RPC_EndTurn" stands before "Mika hears a".
    std::string take() {
        Host::RunFor(0.1);
        heard.sort();  // whose frame comes first doesn't matter
        return std::exchange(heard, {}).join(", ").toStdString();
    }

    std::unique_ptr<Hall> hall;
    QStringList heard;
};

}  // namespace

TEST_F(RoomClientTest, MembersShareARoom) {
    RoomClient &mika = Enter("Mika"), &anna = Enter("Anna");
    mika.CreateRoom({.name = "Mika7",
                     .password = LockOf("tundra"),
                     .most = 4,
                     .listed = {{"Scn", "Winter"}},
                     .inside = {{"Frst", "Finland"}}});
    EXPECT_TRUE(mika.isEntering());
    EXPECT_EQ(take(), "Mika joined");
    // The hall ticks only when told to. Anna looks at the list after a tick and the time for it to
    // reach her.
    hall->rooms.Tick();
    Host::RunFor(0.1);
    ASSERT_TRUE(anna.rooms().contains("Mika7"));
    EXPECT_TRUE(anna.rooms().at("Mika7").isLocked);
    // What was given as `inside` isn't listed; she reads it below, once she has joined.
    EXPECT_FALSE(anna.rooms().at("Mika7").properties.contains("Frst"));

    anna.JoinRoom("Mika7", "taiga");
    EXPECT_EQ(take(), "Anna: error-invalid password");
    EXPECT_FALSE(anna.isEntering());
    anna.JoinRoom("Mika7", "tundra");
    EXPECT_EQ(take(), "Anna joined, Mika sees Anna");
    EXPECT_EQ(anna.room()->properties["Frst"].toString(), "Finland");
    EXPECT_TRUE(mika.isMaster() && !anna.isMaster());

    anna.SetMyProperties({{"Nm", "Sweden"}});
    anna.SetRoomProperties({{"Frst", "Sweden"}});  // only the master may
    anna.Send(SentTo::kOthers, "RPC_EndTurn", "x");
    mika.Send(SentTo::kAll, "a", "");
    // A call to kAll comes back to its sender, one to kOthers doesn't. The empty content leaves
    // two blanks in a row.
    EXPECT_EQ(take(), "Anna hears a  from 1, Mika hears RPC_EndTurn x from 2, Mika hears a  from 1");
    EXPECT_EQ(mika.room()->members.at(2).nation, "Sweden");
    EXPECT_EQ(mika.room()->members.at(2).id, Hall::IdOf("Anna"));
    EXPECT_EQ(mika.room()->properties["Frst"].toString(), "Finland");
    // One byte over the limit is refused at once, by the returned value.
    EXPECT_FALSE(mika.Send(SentTo::kAll, "a", QByteArray(RoomClient::kMostContent + 1, 0)));

    mika.Kick(2);
    EXPECT_EQ(take(), "Anna left info-kicked out, Mika lost Anna");
    EXPECT_EQ(anna.room(), nullptr);
}

// Only devices that write their calls alike share a room. All share the chat.
TEST_F(RoomClientTest, TellsWhoseDeviceDoesNotAnswer) {
    RoomClient& mika = Enter("Mika");
    mika.CreateRoom({.name = "Mika7"});
    Host::RunFor(0.1);
    // A Guest instead of a RoomClient, so that the test decides whether her device answers.
    Hall::Guest anna(*hall, "Anna");
    anna.Say("join", {{"room", "Mika7"}});
    // First silent, then answering: the mark has to be taken back too.
    for (const bool isSilent : {true, false}) {
        anna.isSilent = isSilent;
        hall->rooms.Tick();
        Host::RunFor(0.1);
        EXPECT_EQ(mika.room()->members.at(2).isSilent, isSilent);
    }
}

TEST_F(RoomClientTest, TellsInWhichFormItCalls) {
    // Has to exist before the lines are opened, or it would miss the calls.
    const PortRecorder recorder;
    Enter("Mika");
    Scenes::Program().Add<ChatClient>().Connect("EU");
    const QString opened = recorder.calls().filter("Sockets::Open").join(' ');
    // The closing quote belongs to the check: nothing may follow the mark, and below nothing may
    // follow the version of the chat.
    EXPECT_TRUE(opened.contains("/v1/rooms?version=8.5.0&calls=" + Received::Mark() + '"'))
        << opened.toStdString();
    EXPECT_TRUE(opened.contains("/v1/chat?version=8.5.0\"")) << opened.toStdString();
}

TEST_F(RoomClientTest, WhoeverLosesTheLineComesBackToHisSeat) {
    RoomClient &mika = Enter("Mika"), &anna = Enter("Anna");
    mika.CreateRoom({.name = "Mika7"});
    take();
    anna.JoinRoom("Mika7");
    // Seats must wait before the lines are cut. The room is closed as well, which must not keep
    // its own members out.
    mika.SetWaiting(300);
    mika.SetOpen(false);
    take();
    hall->CutLines();
    take();
    EXPECT_FALSE(mika.isConnected());
    hall->LogIn("Anna");
    EXPECT_TRUE(anna.Rejoin());
    EXPECT_EQ(take(), "Anna joined");
    // Anna is back first and leads. Mika's later return doesn't take the lead from her.
    EXPECT_TRUE(anna.isMaster());
    hall->LogIn("Mika");
    EXPECT_TRUE(mika.Rejoin());
    EXPECT_EQ(take(), "Anna sees Mika, Mika joined");
    EXPECT_EQ(mika.room()->master, 2);  // the game is hers by now
    anna.LeaveRoom(true);
    // She left by her own wish, so no reason follows the blank after "left".
    EXPECT_EQ(take(), "Anna left , Mika has another master, Mika lost Anna");
}

TEST_F(RoomClientTest, WhoeverAsksForHisSeatGetsItFromHisOtherDevice) {
    // Both clients are the same person and write the same notes. The first "Mika joined" below
    // comes from the tablet, the second from the desk.
    RoomClient &desk = Enter("Mika"), &tablet = Enter("Mika");
    desk.CreateRoom({.name = "Mika7"});
    take();
    desk.SetWaiting(300);
    hall->CutLines();
    take();
    tablet.Connect("EU");
    take();
    tablet.JoinRoom("Mika7");
    EXPECT_EQ(take(), "Mika joined");
    hall->isReachable = false;
    // Without a reachable service Rejoin fails at once, and the seat stays with the tablet.
    EXPECT_FALSE(desk.Rejoin(RoomClient::Return::ByItself));
    hall->isReachable = true;
    desk.Connect("EU");
    take();
    desk.JoinRoom("Mika7");
    EXPECT_EQ(take(), "Mika joined");
}

// A member who has come back may not have been sent the game yet.
TEST_F(RoomClientTest, TheNextMasterIsWhoeverHasBeenThereLongest) {
    RoomClient &mika = Enter("Mika"), &anna = Enter("Anna"), &olga = Enter("Olga");
    mika.CreateRoom({.name = "Mika7", .most = 3});
    take();
    anna.JoinRoom("Mika7");
    take();
    olga.JoinRoom("Mika7");
    // Lets Mika's seat wait, so that he gets his old number again when he returns.
    mika.SetWaiting(300);
    take();
    mika.LeaveRoom(true);
    take();
    mika.JoinRoom("Mika7");
    take();
    anna.LeaveRoom();
    take();
    EXPECT_EQ(mika.room()->me, 1);
    // Mika has the lowest number but came back after Olga had entered, so she leads: the time in
    // the room counts, not the number.
    EXPECT_TRUE(olga.isMaster());
}
