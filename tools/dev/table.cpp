/*
 * Plays one game with several people, each in a process of its own, and checks that they all
 * compute the same. Seat registers a person and starts the program, whose output Hear reads; the
 * digests are kept by round in each Program. They arrive while WaitUntil runs the event loop, on
 * which Wait and PlayUntil are built. Judge comes last and compares what was gathered, reading the
 * saved states of two programs when their digests differ.
 */
#include "table.h"

#include "base/files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "inspect.h"
#include "open_scenario.h"
#include "seat.h"
#include "service/accounts.h"

#include <QDeadlineTimer>
#include <QDir>

#include <cstdio>

Table::Table(const QString& scenario, int people) : scenario_(FindScenario(scenario)), people_(people) {
    const auto game = Utils::ReadGame(scenario_);
    for (const auto& nation : game->listOfPlayers) nations_ << nation->Name.text();
    // A folder that the environment already names is kept. The seats inherit this variable, and
    // PrintFirstDifference looks for their states there.
    if (!qEnvironmentVariableIsSet(kStates)) qputenv(kStates, folder_.path().toUtf8());
    watch_.start();
}

// The handlers hold a pointer to this table, so output that came during its destruction would
// reach Hear too late.
Table::~Table() {
    for (const auto& program : programs) program->process.disconnect();  // its last words are for nobody
}

Table::Program& Table::Seat(const QString& name, const QString& nation, bool isHost) {
    // A person who is seated again keeps the account, but gets a new program beside the old one.
    if (!accounts_.contains(name)) {
        Caller caller(service_.port);
        accounts_[name] = Register(caller, name);
    }
    const ServerDTOs::LoginResponse& login = accounts_[name];
    // Programs are held by pointer, so this reference, which the handler below keeps as well,
    // stays valid when more are added.
    Program& program = *programs.emplace_back(new Program{.name = name, .cable = Cable(service_.port)});
    QProcess& process = program.process;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("VARDENHOLD_SERVICE", QString("http://127.0.0.1:%1").arg(program.cable.port()));
    if (!environment.contains(kPictures)) environment.insert("QT_QPA_PLATFORM", "offscreen");
    process.setProcessEnvironment(environment);
    process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    // Runs in the child before the program starts: the kernel then kills the seat when its parent
    // dies, so none is left running after a crash.
    process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
    QObject::connect(&process, &QProcess::readyRead, [this, &program] { Hear(program); });
    process.start(QCoreApplication::applicationFilePath(),
                  {"seat", "--", name, login.accessToken, login.userId.toString(QUuid::WithoutBraces), nation,
                   scenario_, QString::number(people_), isHost ? "host" : "guest"});
    return program;
}

void Table::Kill(Program& program) {
    // Set before the kill, because waiting can still deliver output: Hear then takes no more
    // digests, and Judge doesn't call this end a crash.
    program.isKilled = program.isGone = true;
    program.process.kill();
    program.process.waitForFinished();
}

void Table::Say(const QString& text) const {
    std::printf("%5.1f s  %s\n", double(watch_.elapsed()) / 1000, qPrintable(text));
    std::fflush(stdout);
}

void Table::Wait(double seconds) {
    // The 3600 seconds are a ceiling, so a longer wait ends after an hour.
    WaitUntil([end = QDeadlineTimer(qint64(seconds * 1000))] { return end.hasExpired(); }, 3600);
}

bool Table::WaitUntil(const std::function<bool()>& isSo, int seconds) {
    const QDeadlineTimer end(seconds * 1000);
    QTimer beat;
    // Wakes the loop every 50 ms. Without it processEvents could sleep on when nothing arrives,
    // and neither the condition nor the deadline would be looked at.
    beat.start(50);
    while (!isSo()) {
        if (end.hasExpired()) return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    return true;
}

bool Table::PlayUntil(int round) {
    // A program that has ended counts as there, so a crash doesn't cost the full ten minutes;
    // Judge reports it later.
    const auto isThere = [&](const auto& one) { return !one->isRunning() || one->round() >= round; };
    const bool isDone = WaitUntil([&] { return std::ranges::all_of(programs, isThere); }, 600);
    if (!isDone) Say("it doesn't go on");
    return isDone;
}

void Table::Hear(Program& program) {
    // Half a line stays in the buffer until the rest has come.
    while (program.process.canReadLine()) {
        const QString line = QString::fromUtf8(program.process.readLine()).trimmed();
        // The rounds are counted anew from here, and old digests would look like differences.
        if (line == kOpens) program.rounds.clear();
        if (!line.startsWith("[Sync]")) {
            if (onWord) onWord(program, line);
        } else if (!program.isGone) {  // "[Sync] round 3: 00ab..."
            // In the example the third word is "3:", which loses its colon and gives 3; everything
            // from the fourth word on is the digest.
            const int round = line.section(' ', 2, 2).chopped(1).toInt();
            const QString digest = program.rounds[round] = line.section(' ', 3);
            Say(QString("round %1  %2 %3%4")
                    .arg(round, 2)
                    .arg(program.name, -5)
                    .arg(digest, FindOther(program, round) ? "  DIFFERS" : ""));
        }
    }
}

// The program's own digest for the round has to be entered before. Programs that haven't reported
// the round don't count, so in Hear the mark appears at the later of two differing reports.
const Table::Program* Table::FindOther(const Program& program, int round) const {
    const auto found = std::ranges::find_if(programs, [&](const auto& other) {
        const auto theirs = other->rounds.find(round);
        return theirs != other->rounds.end() && theirs->second != program.rounds.at(round);
    });
    return found == programs.end() ? nullptr : found->get();
}

void Table::PrintFirstDifference(const Program& one, const Program& other, int round) const {
    const auto read = [round](const Program& program) {
        const QString path = qEnvironmentVariable(kStates) + StateFile(program.name, round);
        return Utils::ConvertByteArrayToObject(Files::Read(path));
    };
    std::printf("%s's and %s's games DIFFER in round %d:\n", qPrintable(one.name), qPrintable(other.name),
                round);
    PrintDifference(read(one), read(other), 20);
}

// Gives 0 when nothing crashed and no digests differ, otherwise the number of crashes. The first
// difference ends the search with 1, however many crashes there were. Killed programs are excused
// from the first check, but their digests are still compared.
int Table::Judge() const {
    int faults = 0;
    for (const auto& one : programs) {
        const QProcess& process = one->process;
        if (one->isKilled || (process.exitStatus() == QProcess::NormalExit && process.exitCode() == 0))
            continue;
        std::printf("%s's program has CRASHED\n", qPrintable(one->name));
        ++faults;
    }
    for (const auto& one : programs) {
        for (const auto& [round, digest] : one->rounds) {
            const Program* const other = FindOther(*one, round);
            if (!other) continue;
            PrintFirstDifference(*one, *other, round);
            return 1;
        }
    }
    if (!faults) std::puts("all came to the same game");
    return faults;
}
