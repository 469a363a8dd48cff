/*
 * Runs the service as a process of its own and checks what outlasts rough treatment: a kill in the
 * middle of a turn, clients that ask and don't read, a backup after an orderly end, and a game
 * that crashes its reader. Most tests start it on a temporary folder and talk to it over HTTP,
 * with Begin setting up a war between two players. The folder is what outlives a kill, so a
 * service started on it again has to carry on the same war.
 */
#include "online/records/account_records.h"
#include "online/records/routes.h"
#include "service/games/game_process.h"
#include "support/accounts.h"
#include "support/served.h"
#include "support/wars.h"
#include "wire.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QElapsedTimer>
#include <QRandomGenerator>
#include <QTemporaryDir>
#include <QThread>

#include <gtest/gtest.h>
#include <thread>

using namespace ServerDTOs;

namespace {

// Begin fills seats 0 and 2 and leaves the starred seat 1 alone, so the turns go back and forth
// between Finland and Norway.
const QStringList kNationsInWar = {"Finland", "Sweden*", "Norway"};

struct OnlineWar {
    QString tokens[2];  // Finland's and Norway's
    QUuid session;
};
// Registers two players, lets the first host the game and seats both. It returns a value, so it
// can't use ASSERT: a step that fails is reported, and the caller goes on with a war that may be
// incomplete.
OnlineWar Begin(const QByteArray& game, quint16 port) {
    OnlineWar war;
    Caller caller(port);
    const auto post = [&](const char* route, const QByteArray& body) {
        return caller.Ask("POST", Routes::Api(route), body);
    };
    for (const int i : {0, 1}) war.tokens[i] = Register(caller, i == 0 ? "Mika" : "Anna").accessToken;
    caller.token = war.tokens[0];
    EXPECT_TRUE(FromJson(post(Routes::Games::Host, ToJson(MakeHostRequest(game))).body, war.session));
    // seat / 2 turns the seat into the index of its token: seat 0 is Mika's token 0, seat 2 is
    // Anna's token 1.
    for (const int seat : {0, 2}) {
        caller.token = war.tokens[seat / 2];
        EXPECT_EQ(post(Routes::Games::Join, ToJson(JoinGameRequest{war.session, seat, ""})).status, 204);
    }
    return war;
}

// Waits until no process is left of a service that was killed. A child whose program hasn't begun still looks
// like the service, and has its port.
bool HasEndedWhole(const QString& folder) {
    // The temporary folder's path stands on the service's command line and on no unrelated one. A
    // process that ends between the listing and the opening can't be read and counts as gone.
    const auto isOfIt = [folder = folder.toUtf8()](const QString& process) {
        QFile line("/proc/" + process + "/cmdline");
        return line.open(QIODevice::ReadOnly) && line.readAll().contains(folder);
    };
    for (const QDeadlineTimer deadline(kPatience); !deadline.hasExpired(); QThread::msleep(1)) {
        if (std::ranges::none_of(QDir("/proc").entryList({"[1-9]*"}, QDir::Dirs), isOfIt)) return true;
    }
    return false;
}

}  // namespace

// The service is killed while it takes turns, each time a little later: before it reads one, before it is on
// the disk, after that but before the reply.
TEST(Crash, ATurnIsTakenWholeOrNotAtAll) {
    const QByteArray war = MakeWar(kNationsInWar);
    const QTemporaryDir folder;
    Served served(folder.path());
    const auto [tokens, session] = Begin(war, served.port);
    const QString download = Routes::Api(Routes::Format(Routes::Games::Turns::Start, session));
    const QString upload = Routes::Api(Routes::Format(Routes::Games::Turns::End, session));
    // What a download must return as long as the turn of this round hasn't been taken: at first
    // the hosted war, later the turn before.
    QByteArray expected = war;
    int heard = 0, taken = 0;
    constexpr int kTurns = 16;
    QElapsedTimer clock;
    // Zero at first, so the first kill comes without delay. After that it holds the longest time
    // measured so far.
    qint64 took = 0;  // milliseconds, for a turn that nobody disturbed
    for (int i = 0; i < kTurns; i++) {
        Caller caller(served.port);
        caller.token = tokens[i % 2];
        const QByteArray turn = PlayTurn(caller.Ask("GET", download).body);
        const QByteArray body =
            ToJson(EndTurnRequest{session, turn, HashOf(turn), Open(turn)->map->turnCount});
        // The delay and the process id are copied into the thread, which then shares nothing with
        // the test. With took = 80 and i = 8 it waits 80 * 8 / 16 = 40 ms. As i stays below
        // kTurns, the delay stays below took unless both are 0.
        std::thread killer([wait = took * i / kTurns, id = served.id()] {
            std::this_thread::sleep_for(std::chrono::milliseconds(wait));
            kill(id, SIGKILL);
        });
        heard += caller.Ask("POST", upload, body).status == 204;
        // If the reply came early, the signal is still to be sent. It has to be out before the
        // service starts again, when the old id no longer stands for it.
        killer.join();
        served.Kill();  // only this thread hears that the process has ended
        ASSERT_TRUE(HasEndedWhole(folder.path())) << i;
        ASSERT_TRUE(served.Start()) << i;

        Caller after(served.port);
        after.token = tokens[i % 2];
        const WebReply stored = after.Ask("GET", download);
        // The player can still fetch his turn, so the upload left no trace and the war must be the
        // old one to the byte. Any other status counts as a turn that was taken.
        if (stored.status == 200) {
            EXPECT_EQ(stored.body, expected) << i;
        } else {
            ++taken;
        }
        clock.start();
        // The same upload must succeed whether or not the first one was stored, so sending a turn
        // twice does no harm.
        EXPECT_EQ(after.Ask("POST", upload, body).status, 204) << i;  // as the client does, whatever it heard
        took = std::max(took, clock.elapsed());
        after.token = tokens[(i + 1) % 2];
        // The next player gets exactly the uploaded bytes, which become the expected state of the
        // next round.
        EXPECT_EQ(after.Ask("GET", download).body, turn) << i;
        expected = turn;
    }
    std::printf("%d turns: %d arrived, %d were confirmed\n", kTurns, taken, heard);
    // A confirmed turn has to be there after the restart. The reverse is allowed: a turn may be
    // stored while its reply is lost.
    EXPECT_GE(taken, heard);
}

TEST(Crash, NobodyFillsTheMemoryWithAnswersThatHeDoesNotRead) {
    // Random bytes hardly shrink when compressed, so each reply stays at about 3.5 million bytes
    // or more. If the service held all 400 at once, that would be 1.4 GB, well over the limit
    // below. The size must be a multiple of 4, because the buffer is filled as quint32, and the
    // fixed seed gives the same bytes in each run.
    QByteArray noise(3'500'000, Qt::Uninitialized);
    QRandomGenerator(1).generate(reinterpret_cast<quint32*>(noise.begin()),
                                 reinterpret_cast<quint32*>(noise.end()));
    const auto large = Open(MakeWar(kNationsInWar));
    large->map->ScenarioDescription = QString::fromLatin1(noise.toBase64());
    const QTemporaryDir folder;
    Served served(folder.path());
    const auto [tokens, session] = Begin(Utils::ConvertObjectToByteArray(large), served.port);
    std::vector<std::unique_ptr<Wire>> idle;
    for (int i = 0; i < 400; i++) {
        Wire& wire = *idle.emplace_back(std::make_unique<Wire>(served.port));
        // Qt stops reading once 1000 bytes wait here, so the rest of the reply stays in the
        // system's buffers or with the service.
        wire.socket.setReadBufferSize(1000);
        wire.Send("GET " + Routes::Api(Routes::Format(Routes::Games::Turns::Start, session)).toLatin1() +
                  " HTTP/1.1\r\nAuthorization: Bearer " + tokens[0].toLatin1() + "\r\n\r\n");
        wire.socket.flush();
    }
    Caller polite(served.port);
    polite.token = tokens[1];
    EXPECT_EQ(polite.Ask("GET", Routes::Api("/users/profile/Mika")).status,
              200);  // the idle clients have their replies by then
    // VmHWM is the highest resident memory the process ever had, in kB, so one look at the end
    // also covers a peak that has passed.
    QFile status(QString("/proc/%1/status").arg(served.id()));
    ASSERT_TRUE(status.open(QIODevice::ReadOnly));
    const int most =
        QString::fromLatin1(status.readAll()).section("VmHWM:", 1).section("kB", 0, 0).trimmed().toInt();
    std::printf("The service took %d MB\n", most / 1000);
#ifndef __SANITIZE_ADDRESS__
    // The address sanitizer needs much memory of its own, so the limit holds only without it.
    EXPECT_LT(most, 900'000);
#endif
}

// Whoever looks after the service has one file to copy when it has ended.
TEST(Crash, AfterItsEndTheDatabaseIsWhole) {
    const QTemporaryDir folder, elsewhere;
    // Runs the service's program a second time, just to make a backup, and returns its exit code.
    // The target is the same file each time, whatever the source.
    const auto copy = [&](const QTemporaryDir& from) {
        QProcess backup;
        backup.start(Served::program(), {"--data", from.path(), "--backup", elsewhere.filePath("copy")});
        EXPECT_TRUE(backup.waitForFinished(kPatience));
        return backup.exitCode();
    };
    Served served(folder.path());
    EXPECT_EQ(copy(folder), 1) << "nobody has an account";
    Caller caller(served.port);
    Register(caller, "Mika");
    EXPECT_TRUE(served.End());
    // SQLite's side files have the database's name with an ending such as -wal and would match the
    // filter. None may be left, or copying the one file could miss data.
    EXPECT_EQ(QDir(folder.path()).entryList({"service*"}, QDir::Files), QStringList("service.sqlite"));
    EXPECT_EQ(copy(folder), 0);
    // The folder holds a file, but not under the name of a database. The attempt must fail without
    // creating one there, which the next line checks.
    EXPECT_EQ(copy(elsewhere), 1) << "there is no database";
    EXPECT_EQ(QDir(elsewhere.path()).entryList(QDir::Files), QStringList("copy"));
}

TEST(Crash, AGameThatBreaksItsReaderBreaksNothingElse) {
    const QByteArray war = MakeWar(kNationsInWar);
    // Takes the folder of the running test and looks for the service beside it: /build/crash_test
    // gives /build/vardenhold-service.
    const QString program =
        QFileInfo("/proc/self/exe").symLinkTarget().section('/', 0, -2) + "/vardenhold-service";
    GameProcess games(program);
    // Only Norway is named, so Finland, whose turn it was, comes back as a computer player and the
    // turn passes to Norway.
    const auto order = games.Read(war, std::vector<QString>{"Norway"});
    ASSERT_TRUE(order);
    EXPECT_EQ(order->next.toStdString(), "Norway");
    EXPECT_TRUE(Open(order->changed)->listOfPlayers[0]->IsComputer);
    // A game that can't be read gives no result, and the same GameProcess must still read the next
    // one.
    EXPECT_FALSE(games.Read("no game", {}));
    EXPECT_TRUE(games.Read(war, {}));

    const QTemporaryDir folder;
    QFile fragile(folder.filePath("fragile"));
    ASSERT_TRUE(fragile.open(QIODevice::WriteOnly));
    // The script takes one line of input and then ends itself with a segmentation fault, like a
    // reader that a game has crashed.
    fragile.write("#!/bin/sh\nread first\nkill -SEGV $$\n");
    fragile.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    // Linux refuses to run a file that is still open for writing, so it has to be closed first.
    fragile.close();
    // Two failures are told apart: a reader that crashes after it took input gives an empty
    // result, while a program that ends without reading throws.
    EXPECT_FALSE(GameProcess(fragile.fileName()).Read(war, {})) << "it crashes over whatever it reads";
    EXPECT_THROW(GameProcess("/bin/false").Read(war, {}), std::runtime_error) << "no fault of the game";
}
