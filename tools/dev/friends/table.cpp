/*
 * Runs a service and a child process for each seat, and checks that the children come to the same
 * game. Start wires a child's output to Hear, which keeps its round up to date and passes ends of
 * turns to Compare. WaitUntil turns the event loop, so the children's words come in while a caller
 * waits there, and PlayUntil waits on the rounds that Hear sets. At the end Judge adds up the
 * failed programs and the differences.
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
#include "support/accounts.h"

#include <QDeadlineTimer>
#include <QDir>

#include <cstdio>
#include <stdexcept>

Table::Table(const QString& scenario, int people, const QStringList& service)
    : scenario_(FindScenario(scenario)), people_(people), service_(folder_.path(), service) {
    const auto game = Utils::ReadGame(scenario_);
    for (const auto& nation : game->listOfPlayers) nations_ << nation->Name.text();
    if (nations_.size() < people) throw std::runtime_error("This war has fewer nations than people.");
    // Children inherit this variable through Start, and Compare reads the games from the same
    // folder. One that is already set stays as it is.
    if (!qEnvironmentVariableIsSet(kStates)) qputenv(kStates, folder_.path().toUtf8());
    watch_.start();
}

Table::~Table() {
    // The programs are destroyed after the private members. The destructor of a process that still
    // runs kills it, and its signals would then reach handlers that use results_ and watch_ when
    // these are gone.
    for (const auto& program : programs) program->process.disconnect();  // nobody hears its last words
}

const ServerDTOs::LoginResponse& Table::AccountOf(const QString& name) {
    if (!accounts_.contains(name)) {
        Caller caller(service_.port);
        accounts_[name] = Register(caller, name);
    }
    return accounts_[name];
}

QString Table::DeviceOf(const QString& name, int device) const {
    return folder_.filePath(name + QString::number(device));
}

QString Table::Program::FindFault() const {
    if (process.error() == QProcess::FailedToStart)  // as when a build is just replacing the program's file
        return name + "'s program CAN'T BE STARTED: " + process.errorString();
    const bool hasExited = process.exitStatus() == QProcess::NormalExit;
    if (isKilled || (hasExited && process.exitCode() == 0)) return {};
    return QString("%1's program has CRASHED: %2 %3")
        .arg(name, hasExited ? "it ended with" : "signal")
        .arg(process.exitCode());
}

Table::Program& Table::Seat(const QString& name, const QString& nation, const char* role, int device) {
    const ServerDTOs::LoginResponse& login = AccountOf(name);
    // The "--" keeps a token that begins with a dash from being read as an option. Words count by
    // position, so an empty nation is passed on, too.
    return Start(name, {"seat", "--", name, login.accessToken, login.userId.toString(QUuid::WithoutBraces),
                        nation, scenario_, QString::number(people_), role, DeviceOf(name, device)});
}

Table::Program& Table::Start(const QString& name, const QStringList& words) {
    AccountOf(name);
    // The handlers below keep a reference to this Program, so it lives on the heap and stays put
    // as the vector grows.
    Program& program = *programs.emplace_back(new Program{.name = name, .cable = Cable(service_.port)});
    QProcess& process = program.process;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("VARDENHOLD_SERVICE", QString("http://127.0.0.1:%1").arg(program.cable.port()));
    if (!environment.contains(kPictures)) environment.insert("QT_QPA_PLATFORM", "offscreen");
    process.setProcessEnvironment(environment);
    process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    // Runs in the child before the new program starts. Linux then kills the child when its parent
    // dies, so that none is left over.
    process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
    QObject::connect(&process, &QProcess::readyRead, [this, &program] { Hear(program); });
    const auto tellFault = [this, &program] {
        if (const QString fault = program.FindFault(); !fault.isEmpty()) Say(fault);
    };
    QObject::connect(&process, &QProcess::finished, tellFault);
    // A crash raises both signals, and finished tells it. A failed start has no finished, so only
    // that is told here.
    QObject::connect(&process, &QProcess::errorOccurred, [tellFault](QProcess::ProcessError error) {
        if (error == QProcess::FailedToStart) tellFault();
    });
    process.start(QCoreApplication::applicationFilePath(), words);
    return program;
}

void Table::Kill(Program& program) {
    // Set before the kill, because waitForFinished can deliver finished, and FindFault would then
    // report the signal as a crash.
    program.isKilled = program.isGone = true;
    program.process.kill();
    program.process.waitForFinished();
}

void Table::Say(const QString& text) const {
    std::printf("%5.1f s  %s\n", double(watch_.elapsed()) / 1000, qPrintable(text));
    std::fflush(stdout);
}

void Table::Wait(double seconds) {
    WaitUntil([end = QDeadlineTimer(qint64(seconds * 1000))] { return end.hasExpired(); }, 3600);
}

bool Table::WaitUntil(const std::function<bool()>& isSo, int seconds) {
    const QDeadlineTimer end(seconds * 1000);
    QTimer beat;
    // WaitForMoreEvents sleeps until something happens. The beat wakes it, so isSo and the
    // deadline are checked even when all programs are silent.
    beat.start(50);
    while (!isSo()) {
        if (end.hasExpired()) return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    return true;
}

bool Table::PlayUntil(int round) {
    // PlayUntil(3) waits until round 4 is heard. A program that has ended holds nobody up, so
    // success doesn't mean that anyone still plays.
    const auto isThere = [&](const auto& one) { return !one->isRunning() || one->round > round; };
    const bool isDone = WaitUntil([&] { return std::ranges::all_of(programs, isThere); }, 600);
    if (!isDone) Say("it doesn't go on");
    return isDone;
}

void Table::Hear(Program& program) {
    while (program.process.canReadLine()) {
        const QString line = QString::fromUtf8(program.process.readLine()).trimmed();
        const QStringList words = line.split(' ');
        if (words[0] == kOpens) {
            program.round = 0;
            program.hasLostRoom = false;
        }
        // What the service told this program just before the service was killed may have reached nobody else.
        const bool isOfRoom = QStringList{kTurn, kIsHeard, kIsAtWar}.contains(words[0]);
        if (program.hasLostRoom && isOfRoom) continue;
        if (words[0] == kTurn && !program.isGone) {
            program.lastGame = line.section(' ', 4);
            const int before = std::exchange(program.round, words[1].toInt());
            if (program.round > before) Say(program.name + " is in round " + words[1] + ' ' + words[3]);
            // The player's name is cut off the front of the file's name, so that Mika-x and Anna-x
            // give the same key and meet in results_.
            Compare({words[3], program.lastGame},
                    words[2].section(':', 0, 0) + program.lastGame.mid(program.name.size()));
        }
        if (onWord) onWord(program, line);
    }
}

// Compares at once: a game that differs from the others' may soon be replaced.
void Table::Compare(const Result& result, const QString& turn) {
    // Only the first result of a turn is stored. With three programs, the second and the third are
    // compared with it, which adds 2 to compared_.
    const auto& [found, isFirst] = results_.try_emplace(turn, result);
    const Result& first = found->second;
    compared_ += !isFirst;
    if (result.digest == first.digest) return;
    Say(result.game + " DIFFERS from " + first.game);
    if (partings_++ > 0) return;
    const auto read = [](const Result& one) {
        return Utils::ConvertByteArrayToObject(Files::Read(qEnvironmentVariable(kStates) + '/' + one.game));
    };
    PrintDifference(read(first), read(result), 20);
}

void Table::RestartService() {
    service_.Start();
    results_.clear();  // the service's rooms are gone, and their turns may be played again
    // Hear now drops room lines of these programs until kOpens, so an old turn can't become the
    // first result in the emptied map.
    for (const auto& program : programs) program->hasLostRoom = true;
}

int Table::CountFaults() const {
    int faults = 0;
    for (const auto& program : programs) {
        const QString fault = program->FindFault();
        if (fault.isEmpty()) continue;
        std::puts(qPrintable(fault));
        ++faults;
    }
    return faults;
}

int Table::Judge() const {
    const int faults = CountFaults();
    std::printf("%d ends of turns compared, %d PARTED\n", compared_, partings_);
    return faults + partings_;
}
