// A room of real programs: the service, and a process for each player, on this machine. Somebody enters in
// the middle, the master is killed, a line is cut. All of them must come to the same game.
#include "command.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "open_scenario.h"
#include "seat.h"
#include "service/accounts.h"
#include "service/served.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QElapsedTimer>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>

#include <cstdio>
#include <map>

namespace {

// A line that can be cut: what it has been told waits until it is mended, or never arrives.
class Cable {
  public:
    explicit Cable(quint16 to) : to_(to) {
        // Without a port given, the system picks a free one, which port() then tells. Several of
        // these can so run on one machine.
        server_.listen(QHostAddress::LocalHost);
        QObject::connect(&server_, &QTcpServer::newConnection, [this] {
            while (QTcpSocket* near = server_.nextPendingConnection()) Join(*near);
        });
    }
    quint16 port() const { return server_.serverPort(); }
    // The connections stay open and both ends notice nothing but silence. What arrives meanwhile
    // waits unread in the sockets.
    void Cut() { isCut_ = true; }
    void Break() {
        // The accepted sockets are children of the server and each far one is a child of its near
        // one, so this search finds both ends. Unlike a cut, the programs see at once that the
        // connection is gone, and new connections are still accepted.
        for (QTcpSocket* socket : server_.findChildren<QTcpSocket*>()) socket->abort();
    }
    void Mend() {
        isCut_ = false;
        // The signal for data that came during the cut has already been given and won't come again
        // by itself, so each direction is emptied by hand.
        for (const auto& pass : passes_) pass();
    }

  private:
    void Join(QTcpSocket& near) {
        // Belongs to the near socket and goes when that is deleted.
        auto* far = new QTcpSocket(&near);
        far->connectToHost(QHostAddress::LocalHost, to_);
        const auto lead = [this](QTcpSocket* from, QTcpSocket* to) {
            // These functions stay in the list as long as the cable, longer than a socket may
            // live. The guarded pointers turn null with the socket, and the pass then does
            // nothing.
            const auto pass = [this, from = QPointer<QTcpSocket>(from), to = QPointer<QTcpSocket>(to)] {
                if (!isCut_ && from && to) to->write(from->readAll());
            };
            passes_.push_back(pass);
            QObject::connect(from, &QTcpSocket::readyRead, pass);
            // When one side hangs up, the other is closed too, after what was already written to
            // it has gone out.
            QObject::connect(from, &QTcpSocket::disconnected, to, &QTcpSocket::disconnectFromHost);
        };
        lead(&near, far);
        lead(far, &near);
    }

    const quint16 to_;
    QTcpServer server_;
    std::vector<std::function<void()>> passes_;
    bool isCut_ = false;
};

// The room

struct Program {
    QString name;
    QProcess process;
    // Of the war it is in now; emptied when another begins.
    std::map<int, QString> rounds;  // what it came to
    int war = 0;                    // the second is the one that the host loads
};

class Table {
  public:
    Table(const QString& scenario, int wanted) : wanted_(wanted), scenario_(FindScenario(scenario)) {
        const auto game = Utils::ReadGame(scenario_);
        // In the order of the scenario: the first nation goes to the host and the second to his
        // guest, so it needs at least two.
        for (const auto& nation : game->listOfPlayers) nations_ << nation->Name.text();
        watch_.start();
    }

    // Registers the account with the service directly, then starts this same executable as a
    // player with the login on its command line. The port says where that player finds the
    // service: that of the cable, or 0 for the straight way.
    void Seat(const QString& name, const QString& nation, bool isHost, quint16 port) {
        Caller caller(service_.port);
        const ServerDTOs::LoginResponse login = Register(caller, name);
        auto program = std::make_unique<Program>();
        program->name = name;
        QProcess& process = program->process;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("VARDENHOLD_SERVICE",
                           QString("http://127.0.0.1:%1").arg(port ? port : service_.port));
        // Windows only appear when pictures are wanted; otherwise the programs draw without a
        // screen.
        if (!environment.contains(kPictures)) environment.insert("QT_QPA_PLATFORM", "offscreen");
        process.setProcessEnvironment(environment);
        // Errors go straight to this console. The normal output stays with us, as Hear reads the
        // digests from it.
        process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        // The kernel kills the player when its parent dies, so a run that is broken off leaves no
        // programs behind.
        process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
        // The plain pointer stays good while the vector grows, since each Program lies on the heap
        // by itself.
        QObject::connect(&process, &QProcess::readyRead, [this, one = program.get()] { Hear(*one); });
        process.start(QCoreApplication::applicationFilePath(),
                      {"seat", "--", name, login.accessToken, login.userId.toString(QUuid::WithoutBraces),
                       nation, scenario_, "2", isHost ? "host" : "guest"});
        programs_.push_back(std::move(program));
    }

    // The troubles are spread over the rounds that are wanted. With 10 of them, Olga enters after
    // round 3, the cut comes after 6, the break after 7 and the kill after 9, and the rest play on
    // to 10. Each step waits for all to get there, and if they don't in time the result is 1.
    int Play() {
        Seat("Mika", nations_[0], true, isHostCut ? cable_.port() : 0);
        Seat("Anna", nations_[1], false, isHostCut ? 0 : cable_.port());
        if (!PlayUntil(wanted_ / 4 + 1)) return 1;
        // PlayUntil also returns when programs have ended by themselves. If the host's has, there
        // is no war left to trouble.
        if (programs_[0]->process.state() == QProcess::NotRunning) {
            Say("the war is decided");
            return Judge();
        }
        Say("Olga enters in the middle");
        Seat("Olga", "", false, 0);
        if (!PlayUntil(wanted_ / 2 + 1)) return 1;
        if (isCalm) return PlayUntil(wanted_) ? Judge() : 1;
        // The program gives it up after 30 seconds, the service after 60.
        Say("the line is cut for 40 seconds");
        cable_.Cut();
        Wait(40);
        cable_.Mend();
        Say("it is mended");
        if (!PlayUntil(wanted_ * 3 / 5 + 1)) return 1;
        Say("the line breaks");
        cable_.Break();
        if (!PlayUntil(wanted_ * 4 / 5 + 1)) return 1;
        Say("Mika's program is killed");
        programs_[0]->process.kill();
        programs_[0]->process.waitForFinished();
        // Taken out of the list, or Judge would count the killing as a crash.
        programs_.erase(programs_.begin());
        return PlayUntil(wanted_) ? Judge() : 1;
    }
    bool isCalm = false;     // nothing breaks
    bool isHostCut = false;  // his line, not Anna's

  private:
    // Both a crash and a difference give 1, but after a crash nothing is said about the games, as
    // they may not have been compared to the end.
    int Judge() const {
        bool hasCrashed = false;
        for (const auto& one : programs_) {
            const QProcess& process = one->process;
            if (process.exitStatus() == QProcess::NormalExit && process.exitCode() == 0) continue;
            std::printf("%s's program has CRASHED\n", qPrintable(one->name));
            hasCrashed = true;
        }
        if (!hasCrashed) std::puts(differences_ ? "the games DIFFER" : "all came to the same game");
        return hasCrashed || differences_ ? 1 : 0;
    }

    void Say(const char* text) {
        std::printf("%5.1f s  %s\n", double(watch_.elapsed()) / 1000, text);
        std::fflush(stdout);
    }
    // The cable and the output of the programs live in this thread's event loop, so the waiting
    // must keep it running. A plain sleep would stop the healthy lines too.
    void Wait(int seconds) {
        const QDeadlineTimer end(seconds * 1000);
        while (!end.hasExpired()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 50);
    }

    // Until all who are there have ended the round.
    bool PlayUntil(int round) {
        // Ten minutes for each call and not for the whole play, so the limit starts anew after
        // each trouble.
        const QDeadlineTimer end(600'000);
        const auto isThere = [&](const auto& one) {
            // A program that has ended counts as there, or the others would wait for it in vain.
            // Otherwise its latest round decides, which is the last key of the map.
            return one->process.state() == QProcess::NotRunning ||
                   (!one->rounds.empty() && one->rounds.rbegin()->first >= round);
        };
        while (!std::all_of(programs_.begin(), programs_.end(), isThere)) {
            if (end.hasExpired()) return Say("it doesn't go on"), false;
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 50);
        }
        return true;
    }

    // "[Sync] round 3: 00ab..."
    void Hear(Program& program) {
        // Only whole lines are taken. A half one stays in the buffer until the rest has come.
        while (program.process.canReadLine()) {
            const QString line = QString::fromUtf8(program.process.readLine()).trimmed();
            // The third word is "3:", which loses its colon and becomes 3. All that follows it is
            // the digest.
            const int round = line.section(' ', 2, 2).chopped(1).toInt();
            const QString digest = line.section(' ', 3);
            if (program.rounds.empty()) {
                // Somebody who enters later has no earlier rounds to go by, so he is taken to be
                // in the newest war that has been heard of.
                program.war = war_;
            } else if (round < program.rounds.rbegin()->first) {
                // Rounds only go back when another war was loaded: after round 5, a round 3
                // belongs to the next war. The old rounds must go, or PlayUntil would take the 5
                // for progress in the new one.
                program.rounds.clear();
                war_ = std::max(war_, ++program.war);
            }
            program.rounds[round] = digest;
            // Whoever reports a round first sets its digest, as emplace leaves an existing entry
            // alone. The others are compared with that one, so the order in which they finish
            // doesn't matter.
            const auto [first, isFirst] = digests_.emplace(std::pair(program.war, round), digest);
            const bool isSame = first->second == digest;
            differences_ += !isSame;
            std::printf("%5.1f s  round %2d  %-5s %s%s\n", double(watch_.elapsed()) / 1000, round,
                        qPrintable(program.name), qPrintable(digest), isSame ? "" : "  DIFFERS");
            std::fflush(stdout);
        }
    }

    const int wanted_;
    const QString scenario_;
    QStringList nations_;
    // The order of these members counts: the service needs the folder, and the cable needs the
    // port of the service. They are destroyed the other way round, so the programs go before the
    // line and the service that they use.
    QTemporaryDir folder_;
    Served service_{folder_.path()};
    Cable cable_{service_.port};
    std::vector<std::unique_ptr<Program>> programs_;
    std::map<std::pair<int, int>, QString> digests_;  // by war and round
    // The newest war that any program has reported.
    int war_ = 1;
    int differences_ = 0;
    QElapsedTimer watch_;
};

int Two(const QCommandLineParser& given) {
    // The players get these through their environment, which Seat copies from ours, so they must
    // be set before the first one starts. The paths are made absolute, to hold whatever folder a
    // player works in.
    for (const auto& [option, variable] : {std::pair{"pictures", kPictures}, std::pair{"states", kStates}}) {
        const QString folder = given.value(option);
        if (!folder.isEmpty() && QDir().mkpath(folder))
            qputenv(variable, QFileInfo(folder).absoluteFilePath().toUtf8());
    }
    if (given.isSet("monkeys")) qputenv(kMonkeys, given.value("monkeys").toUtf8());
    if (given.isSet("loads")) qputenv(kLoads, FindScenario(given.value("loads")).toUtf8());
    Table table(given.positionalArguments().value(0, "Winter War 1939"), given.value("rounds").toInt());
    // Both are read within Play, so they have to be set before it.
    table.isCalm = given.isSet("calm");
    table.isHostCut = given.isSet("host");
    return table.Play();
}

const DevCommand kTwo(
    {.name = "two",
     .what = "a room of the online service with a program for each player: one enters in the middle, the "
             "master is killed, a line is cut",
     .words = {{"[SCENARIO]", "or a save (Winter War 1939)"}},
     .options = {{"rounds", "to play", "n", "10"},
                 {"pictures", "all play in windows, and pictures of them go here", "folder"},
                 {"states", "the game of each after each round goes here, for ./dev inspect", "folder"},
                 {"monkeys", "press whatever they find", "seed"},
                 {"loads", "another war, which the host loads after two rounds", "save"},
                 {"host", "his line is cut, not his guest's"},
                 {"calm", "nothing is killed or cut"}},
     .run = Two});

}  // namespace
