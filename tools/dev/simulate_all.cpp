/*
 * Plays each chosen scenario many times and prints a row with the averages and the wins of each
 * side. FindScenarios loads every save once for its size, and SimulateAll then shares the games
 * out among threads. Each thread starts this same program anew with the word "simulate" and reads
 * the outcome from its output. The games need processes of their own because GameData is a single
 * instance within a process.
 */
#include "simulate_all.h"

#include "base/ordered.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "host/assets.h"

#include <QCoreApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QProcess>
#include <QRegularExpression>
#include <QThread>

#include <atomic>
#include <cstdio>
#include <thread>

namespace {

constexpr int kOpenEnd = 100;  // rounds of a scenario that has no last one

// A game that fails keeps these values except for its seconds, so "failed" appears among the
// winners in the table.
struct Outcome {
    QString winner = "failed";
    int round = 0, towns = 0;
    double seconds = 0;
};

struct Subject {
    QString file, name;
    int columns = 0, rows = 0, turns = 0;
    int64_t units = 0;
    std::vector<Outcome> games;
};

std::vector<Subject> FindScenarios(const QString& words, int games) {
    std::vector<Subject> subjects;
    const QDir folder(Assets::ContentFolder() + "/Standalone Scenarios");
    for (const QFileInfo& file : folder.entryInfoList({"*.sav"}, QDir::Files, QDir::Name)) {
        if (!file.fileName().contains(words, Qt::CaseInsensitive)) continue;
        GameData& game = GameData::Instance();
        // Each Load fills the same GameData again, so the figures are copied into the subject
        // before the next file.
        game.Load(file.filePath());
        Subject subject{file.filePath(),
                        file.completeBaseName(),
                        game.map->SizeX,
                        game.map->SizeY,
                        game.map->NumberOfTurnsToWin,
                        0,
                        {}};
        for (const auto& player : game.listOfPlayers) subject.units += player->CountOurUnits();
        // All places exist before the threads start; each game writes to its own and the vector
        // never has to grow.
        subject.games.resize(size_t(games));
        subjects.push_back(std::move(subject));
    }
    return subjects;
}

Outcome PlayOnce(const Subject& subject, int seed) {
    // A scenario of 20 turns is started with 22 rounds, one without an end with 100.
    const int rounds = subject.turns > 0 ? subject.turns + 2 : kOpenEnd;
    Outcome outcome;
    QElapsedTimer time;
    time.start();
    QProcess game;
    game.start(
        QCoreApplication::applicationFilePath(),
        {"simulate", subject.file, "--rounds", QString::number(rounds), "--seed", QString::number(seed)});
    // -1 sets no time limit, so the output is complete when it is read below.
    game.waitForFinished(-1);
    outcome.seconds = double(time.elapsed()) / 1000;
    // Has to fit the last line that WarReport::PrintTables prints.
    static const QRegularExpression result("result: (.*), round (\\d+), (\\d+) towns");
    const auto match = result.match(QString::fromUtf8(game.readAllStandardOutput()));
    if (game.exitStatus() != QProcess::NormalExit || game.exitCode() != 0 || !match.hasMatch())
        return outcome;
    outcome.winner = match.captured(1);
    outcome.round = match.captured(2).toInt();
    outcome.towns = match.captured(3).toInt();
    return outcome;
}

void Print(const Subject& subject) {
    OrderedMap<QString, int> wins;
    double round = 0, towns = 0, seconds = 0;
    // Failed games count in the averages too: one that ended in round 20 and one that failed give
    // 10.0.
    for (const Outcome& game : subject.games) {
        ++wins[game.winner];
        round += game.round;
        towns += game.towns;
        seconds += game.seconds;
    }
    QStringList table;
    for (const auto& [winner, times] : wins) table << QString("%1 %2").arg(winner).arg(times);
    const auto games = double(subject.games.size());
    std::printf("%-36s %4d x %-4d %6lld %5d %7.1f %7.1f %8.1f  %s\n", qPrintable(subject.name),
                subject.columns, subject.rows, static_cast<long long>(subject.units), subject.turns,
                round / games, towns / games, seconds / games, qPrintable(table.join(", ")));
    std::fflush(stdout);
}

}  // namespace

int SimulateAll(const QString& words, int games) {
    // At least one game each, as Print divides by their number.
    std::vector<Subject> subjects = FindScenarios(words, std::max(1, games));
    std::printf("%-36s %11s %6s %5s %7s %7s %8s  %s\n", "scenario", "hexes", "units", "turns", "ended",
                "towns", "seconds", "won by");
    for (Subject& subject : subjects) {
        std::atomic<size_t> next = 0;
        std::vector<std::jthread> hands;
        for (int hand = 0; hand < std::min(QThread::idealThreadCount(), int(subject.games.size())); ++hand) {
            hands.emplace_back([&] {
                // The shared counter gives every game to exactly one thread. The seed is the
                // game's index plus 1, so it doesn't depend on which thread plays it.
                for (size_t game = next++; game < subject.games.size(); game = next++)
                    subject.games[game] = PlayOnce(subject, int(game) + 1);
            });
        }
        // Destroying a jthread joins it. Without this, Print would read games that are still being
        // played.
        hands.clear();
        Print(subject);
    }
    return 0;
}
