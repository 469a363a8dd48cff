/*
 * Plays many games and prints tables of how they end: scenarios several times over, generated
 * lands, or single nations' places in scenarios. The files are loaded one after another into the
 * shared GameData to read their size and nations, and only then does PlayAll start threads that
 * call PlayApart for each game. Results go into slots reserved beforehand or are printed under a
 * lock, so the threads don't disturb each other.
 */
#include "many_wars.h"

#include "base/ordered.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "generate.h"
#include "host/assets.h"
#include "played_game.h"

#include <QDirIterator>
#include <QElapsedTimer>
#include <QMap>
#include <QThread>

#include <atomic>
#include <cstdio>
#include <functional>
#include <mutex>
#include <numeric>
#include <thread>

namespace {

constexpr int kOpenEnd = 100;  // rounds of a scenario that has no last one
constexpr char kEachNation[] = "each";

struct Outcome : PlayedGame {
    double seconds = 0;
};

struct Subject {
    QString file, name;
    int columns = 0, rows = 0, turns = 0;
    int64_t units = 0;
    std::vector<Outcome> games;
};

// The files by title, each title once: a scenario of several campaigns lies in the folder of each.
QMap<QString, QString> FindFiles(const QString& words) {
    QMap<QString, QString> files;
    for (const QString folder : {"/Campaigns", "/Standalone Scenarios"}) {
        QDirIterator all(Assets::ContentFolder() + folder, {"*.sav"}, QDir::Files,
                         QDirIterator::Subdirectories);
        while (all.hasNext()) {
            const QFileInfo file(all.next());
            // An empty word fits every file. If a title occurs twice, the later file replaces the
            // earlier, so a standalone scenario wins over one of a campaign.
            if (file.fileName().contains(words, Qt::CaseInsensitive))
                files[file.completeBaseName()] = file.filePath();
        }
    }
    return files;
}

std::vector<Subject> FindScenarios(const QString& words, int games) {
    std::vector<Subject> subjects;
    for (const auto& [name, file] : FindFiles(words).asKeyValueRange()) {
        GameData& game = GameData::Instance();
        // Each load replaces the game before, so everything needed from it is copied into the
        // subject at once.
        game.Load(file);
        Subject subject{file, name, game.map->SizeX, game.map->SizeY, game.map->NumberOfTurnsToWin, 0, {}};
        for (const auto& player : game.listOfPlayers) subject.units += player->CountOurUnits();
        // The slots exist before any game starts; the threads only assign to them and the vector
        // doesn't grow.
        subject.games.resize(size_t(games));
        subjects.push_back(std::move(subject));
    }
    return subjects;
}

Outcome PlayOnce(const Subject& subject, uint64_t seed, const QString& levels = {}) {
    // Two rounds beyond the last one leave room for the game to end by itself: a scenario of 30
    // turns is played for up to 32.
    const int rounds = subject.turns > 0 ? subject.turns + 2 : kOpenEnd;
    QElapsedTimer time;
    time.start();
    const PlayedGame game = PlayApart({subject.file, rounds, seed, levels});
    return {game, double(time.elapsed()) / 1000};
}

void PrintResults(const Subject& subject) {
    OrderedMap<QString, int> wins, complaints;
    double round = 0, towns = 0, seconds = 0;
    for (const Outcome& game : subject.games) {
        ++wins[game.winner];
        round += game.round;
        towns += game.townsTaken;
        seconds += game.seconds;
        for (const QString& complaint : game.complaints) ++complaints[complaint];
    }
    QStringList table;
    for (const auto& [winner, times] : wins) table << QString("%1 %2").arg(winner).arg(times);
    const auto games = double(subject.games.size());
    std::printf("%-36s %4d x %-4d %6lld %5d %7.1f %7.1f %8.1f  %s\n", qPrintable(subject.name),
                subject.columns, subject.rows, static_cast<long long>(subject.units), subject.turns,
                round / games, towns / games, seconds / games, qPrintable(table.join(", ")));
    for (const auto& [complaint, times] : complaints) {
        // Only what more than half of the games complain about is printed: 2 of 3, but not 1 of 2.
        // A single unlucky game doesn't count against the scenario.
        if (times * 2 > int(subject.games.size())) std::printf("    %s\n", qPrintable(complaint));
    }
    std::fflush(stdout);
}

// Plays as many games at a time as the machine has processors.
void PlayAll(int games, const std::function<void(int game)>& play) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (int i = 0; i < std::min(QThread::idealThreadCount(), games); ++i) {
        threads.emplace_back([&] {
            for (int game = next++; game < games; game = next++) play(game);
        });
    }
}

}  // namespace

int SimulateAll(const QString& words, int games, uint64_t seed, const QString& levels) {
    std::vector<Subject> subjects = FindScenarios(words, std::max(1, games));
    std::printf("%-36s %11s %6s %5s %7s %7s %8s  %s\n", "scenario", "hexes", "units", "turns", "ended",
                "towns", "seconds", "won by");
    for (Subject& subject : subjects) {
        PlayAll(int(subject.games.size()), [&](int game) {
            // Each game has its own seed, counted up from the given one: seed 1 with three games
            // uses 1, 2 and 3. A game can so be repeated by its seed.
            subject.games[size_t(game)] = PlayOnce(subject, seed + uint64_t(game), levels);
        });
        PrintResults(subject);
    }
    return 0;
}

int SimulateGenerated(const QString& words, int games) {
    constexpr int kRounds = 400;
    std::vector<Subject> wars(size_t(std::max(1, games)));
    for (size_t i = 0; i < wars.size(); ++i) {
        // Goes round the kinds of land: with four of them, the fifth war has the first kind again,
        // but seed 5.
        const LandVariant& land = LandVariants()[i % LandVariants().size()];
        wars[i].name = QString("%1, seed %2").arg(land.name).arg(i + 1);
        // In place of a file stands a line of settings, which is known by its equals signs. The
        // caller's words come last and apply to every land.
        wars[i].file = QString("seed=%1 %2 %3").arg(i + 1).arg(land.settings.join(' '), words);
        wars[i].turns = kRounds;
    }
    // All wars share one pool and are printed afterwards, so the table keeps its order whichever
    // ends first.
    PlayAll(int(wars.size()), [&](int i) {
        Subject& war = wars[size_t(i)];
        war.games = {PlayOnce(war, uint64_t(i) + 1)};
    });
    std::printf("%-24s %7s %7s %8s  %s\n", "land", "ended", "towns", "seconds", "won by");
    for (const Subject& war : wars) {
        const Outcome& game = war.games.front();
        std::printf("%-24s %7d %7d %8.1f  %s\n", qPrintable(war.name), game.round, game.townsTaken,
                    game.seconds, qPrintable(game.winner));
        for (const QString& complaint : game.complaints) std::printf("    %s\n", qPrintable(complaint));
    }
    return 0;
}

// Lists a game for each wanted nation of each scenario found. All of them have the same seed and
// no levels, so the places of a scenario differ only by the nation.
static std::vector<std::pair<QString, GameToPlay>> FindPlaces(
    const QString& words, int rounds, const std::function<bool(const Player&)>& isWanted) {
    std::vector<std::pair<QString, GameToPlay>> places;
    for (const auto& [name, file] : FindFiles(words).asKeyValueRange()) {
        GameData::Instance().Load(file);
        for (const auto& player : GameData::Instance().listOfPlayers) {
            const QString nation = player->Country.text();
            if (isWanted(*player)) places.push_back({name + ", " + nation, {file, rounds, 1, {}, nation}});
        }
    }
    return places;
}

// Plays the given country, or each nation, in the scenarios found and prints what surprised it.
// Returns 1 if a surprise wasn't told or a game failed.
int SimulatePlaces(const QString& words, const QString& country, int rounds) {
    const auto places = FindPlaces(words, rounds, [&](const Player& player) {
        return country == kEachNation || country == player.Country.text();
    });
    std::atomic<int> faults = 0;
    std::mutex printing;
    PlayAll(int(places.size()), [&](int i) {
        const auto& [name, place] = places[size_t(i)];
        const PlayedGame game = PlayApart(place);
        QStringList lines;
        for (const Surprise& surprise : game.surprises) {
            // Only untold surprises count as faults. One that was told but takes towns is printed
            // without changing the exit code.
            faults += !surprise.isTold;
            // Only the reader can judge whether it is fair to lose so many towns.
            if (!surprise.isTold || surprise.takesTowns) lines << surprise.ToText();
        }
        // A game that has played no round has given no result, so it counts as a fault instead of
        // passing for one without surprises.
        if (game.round == 0) {
            ++faults;
            lines << "the game has failed";
        }
        // Held while the whole block is printed, so that lines of different places don't mix.
        const std::scoped_lock lock(printing);
        if (!lines.isEmpty()) std::printf("%s\n    %s\n", qPrintable(name), qPrintable(lines.join("\n    ")));
        std::fflush(stdout);
    });
    std::printf("%zu places, %d surprises\n", places.size(), faults.load());
    return faults == 0 ? 0 : 1;
}

int SimulateIncomes(const QString& words, int rounds) {
    const auto places = FindPlaces(words, rounds, [](const Player& player) { return player.IsMajor(); });
    std::vector<PlayedGame> games(places.size());
    PlayAll(int(places.size()), [&](int i) { games[size_t(i)] = PlayApart(places[size_t(i)].second); });
    int poor = 0;
    std::printf("%-36s %8s  %s\n", "great power", "infantry", "income, a turn");
    for (size_t i = 0; i < places.size(); ++i) {
        const std::vector<int32_t>& incomes = games[i].incomes;
        QStringList turns;
        for (const int32_t income : incomes) turns << QString::number(income).rightJustified(6);
        const int64_t sum = std::accumulate(incomes.begin(), incomes.end(), int64_t(0));
        // Compares twice the average income with the price without dividing: incomes of 100, 140
        // and 160 make 800, less than three times a price of 300, so the nation is poor. Without
        // incomes this is 0 < 0 and false, which is why the next line counts a failed game
        // separately.
        const bool isPoor = sum * 2 < int64_t(games[i].infantryPrice) * int64_t(incomes.size());
        poor += isPoor || incomes.empty();
        std::printf("%-36s %8d  %s%s\n", qPrintable(places[i].first), games[i].infantryPrice,
                    qPrintable(turns.join(' ')),
                    incomes.empty() ? "failed"
                    : isPoor        ? "  too little"
                                    : "");
    }
    std::printf("%zu great powers, %d can't pay infantry with two turns' income\n", places.size(), poor);
    return poor == 0 ? 0 : 1;
}
