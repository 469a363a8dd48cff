/*
 * Measures parts of the game and compares the figures with their aims. One name makes Bench call
 * Measure in this process; several names, or none for all, make it start the program once for
 * each, which then arrives with a single name. Measure looks the name up, prepares a data folder
 * and passes a Report to the measurement. The Report prints each figure, counts those above their
 * aim and so decides the exit code.
 */
#include "base/files.h"
#include "command.h"
#include "core/content/shipped_files.h"
#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "host/host.h"
#include "measurement.h"

#include <QCoreApplication>
#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <stdexcept>

double Report::time(const QString& what, double aim, const std::function<void()>& run) {
    using Clock = std::chrono::steady_clock;
    std::vector<double> times;
    const auto start = Clock::now();
    do {
        const auto from = Clock::now();
        run();
        times.push_back(std::chrono::duration<double, std::milli>(Clock::now() - from).count());
    } while (times.size() < 3 || (times.size() < 100 && Clock::now() - start < std::chrono::seconds(1)));
    // The median keeps one slow run from spoiling the figure: 9, 2 and 3 ms give 3, where the mean
    // would be 4.67. nth_element sorts only as far as needed to put the middle value in its place.
    std::nth_element(times.begin(), times.begin() + long(times.size() / 2), times.end());
    const double median = times[times.size() / 2];
    value(what, median, "ms", aim);
    return median;
}

double Report::memory() {
    QFile status("/proc/self/statm");
    if (!status.open(QIODevice::ReadOnly)) return 0;
    return status.readAll().split(' ').value(1).toDouble() * 4096 / 1e6;
}

// `process` is the name of a folder under /proc, a process number or "self". The result is the
// anonymous memory in units of 1,024 kB, or 0 if the process is gone or has no such line.
double Report::ownMemory(const QString& process) {
    QFile status("/proc/" + process + "/status");
    if (!status.open(QIODevice::ReadOnly)) return 0;
    for (const QByteArray& line : status.readAll().split('\n')) {
        if (line.startsWith("RssAnon:")) return line.simplified().split(' ')[1].toDouble() / 1024;
    }
    return 0;
}

void Report::value(const QString& what, double value, const char* unit, double aim) {
    std::printf("  %-44s %10.2f %s", qPrintable(what), value, unit);
    if (aim > 0) std::printf("  (aim %g%s)", aim, value > aim ? ", missed" : "");
    std::puts("");
    // Output to a pipe or file is held back in a buffer. Flushed here, the figures so far survive
    // a crash later in the measurement.
    std::fflush(stdout);
    missed_ += aim > 0 && value > aim;
}

namespace {

QStringList NamesOfAll() {
    QStringList names;
    for (const Measurement* one : Measurement::all()) names << one->name;
    // Sorted, so that a full run and the list in the error do not depend on the order of
    // registration.
    names.sort();
    return names;
}

int Measure(const QString& name) {
    const auto& all = Measurement::all();
    const auto found =
        std::ranges::find(all, name, [](const Measurement* one) { return QString(one->name); });
    // Thrown before the data folder is changed or any file is written.
    if (found == all.end())
        throw std::runtime_error(qPrintable(name + " is none of " + NamesOfAll().join(", ")));
    const QTemporaryDir folder;  // not the player's own games and settings
    std::printf("%s: %s\n", qPrintable(name), (*found)->what);
    Files::SetDataFolder(folder.path());
    PlayerSettings::Reset();
    WriteAllFilesToDisk();
    Report report;
    (*found)->run(report);
    Host::Reset();  // a battle's counters would outlive its game
    return report.missed() ? 1 : 0;
}

// Runs each of several measurements in a program of its own: memory that one leaves behind would count for
// the next.
int Bench(const QCommandLineParser& given) {
    QStringList wanted = given.positionalArguments();
    if (wanted.size() == 1) return Measure(wanted.first());
    if (wanted.isEmpty()) wanted = NamesOfAll();
    int failed = 0;
    for (const QString& name : wanted) {
        const int code = QProcess::execute(QCoreApplication::applicationFilePath(), {"bench", name});
        if (code < 0) std::fprintf(stderr, "%s has crashed\n", qPrintable(name));
        // Adds one for each program that ends with anything but 0, whether by a missed aim or a
        // crash. The sum is not handed on as it is: three failures still give an exit code of 1.
        failed += code != 0;
    }
    return failed ? 1 : 0;
}

const DevCommand kBench({.name = "bench",
                         .what = "how fast the game is, against what it should reach",
                         .words = {{"[NAME…]", "only these measurements"}},
                         .run = Bench});

}  // namespace
