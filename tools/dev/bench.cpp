/*
 * Runs measurements and prints their figures beside the aims. Bench starts this same program again
 * for each measurement it is to run, and the new process, given exactly one name, goes to
 * RunAlone. That prepares a data folder and lets the measurement call a Report, whose time() hands
 * its median on to value(). There a figure above its aim is counted, and the count becomes the
 * exit code that Bench gathers.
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

double Report::time(const QString& what, double aim, const std::function<void()>& run) {
    using Clock = std::chrono::steady_clock;
    std::vector<double> times;
    const auto start = Clock::now();
    do {
        const auto from = Clock::now();
        run();
        // At least three runs, then more until there are 100 or a second has passed. A run of 400
        // ms stops after three, one of 5 ms after 100.
        times.push_back(std::chrono::duration<double, std::milli>(Clock::now() - from).count());
    } while (times.size() < 3 || (times.size() < 100 && Clock::now() - start < std::chrono::seconds(1)));
    std::nth_element(times.begin(), times.begin() + long(times.size() / 2), times.end());
    const double median = times[times.size() / 2];
    value(what, median, "ms", aim);
    return median;
}

double Report::memory() {
    QFile status("/proc/self/statm");
    if (!status.open(QIODevice::ReadOnly)) return 0;
    // The second figure in statm is the resident size in pages, taken here as 4,096 bytes each.
    // The result is in millions of bytes, or 0 if the file can't be read.
    return status.readAll().split(' ').value(1).toDouble() * 4096 / 1e6;
}

double Report::ownMemory() {
    QFile status("/proc/self/status");
    if (!status.open(QIODevice::ReadOnly)) return 0;
    for (const QByteArray& line : status.readAll().split('\n')) {
        // The line gives kB after a tab and blanks. simplified() turns these into single blanks,
        // so that the number is the second word.
        if (line.startsWith("RssAnon:")) return line.simplified().split(' ')[1].toDouble() / 1024;
    }
    return 0;
}

void Report::value(const QString& what, double value, const char* unit, double aim) {
    std::printf("  %-44s %10.2f %s", qPrintable(what), value, unit);
    if (aim > 0) std::printf("  (aim %g%s)", aim, value > aim ? ", missed" : "");
    std::puts("");
    // An aim of 0 or less only reports. A figure equal to its aim still counts as reached.
    missed_ += aim > 0 && value > aim;
}

namespace {

int RunAlone(const Measurement& measurement) {
    const QTemporaryDir folder;  // not the player's own games and settings
    Report report;
    std::printf("%s: %s\n", measurement.name, measurement.what);
    Files::SetDataFolder(folder.path());
    PlayerSettings::Reset();
    WriteAllFilesToDisk();
    measurement.run(report);
    Host::Reset();  // a battle's counters would outlive its game
    return report.missed() ? 1 : 0;
}

// Each in a program of its own, or the memory that one leaves behind would count for the next.
int Bench(const QCommandLineParser& given) {
    const QStringList wanted = given.positionalArguments();
    auto all = Measurement::all();
    // `all` is a copy, so sorting it leaves the registered order alone.
    std::sort(all.begin(), all.end(), [](auto* a, auto* b) { return qstrcmp(a->name, b->name) < 0; });
    int missed = 0;
    for (const Measurement* measurement : all) {
        if (wanted == QStringList{measurement->name}) return RunAlone(*measurement);
        if (wanted.isEmpty() || wanted.contains(QLatin1String(measurement->name)))
            missed |=
                QProcess::execute(QCoreApplication::applicationFilePath(), {"bench", measurement->name});
    }
    return missed;
}

const DevCommand kBench({.name = "bench",
                         .what = "how fast the game is, against what it should reach",
                         .words = {{"[NAME…]", "only these measurements"}},
                         .run = Bench});

}  // namespace
