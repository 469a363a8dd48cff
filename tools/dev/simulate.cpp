// The game without a window: whole scenarios with their real turn cycle, as fast as the rules run.
#include "base/files.h"
#include "base/hash.h"
#include "base/random.h"
#include "command.h"
#include "complaints.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "decisions.h"
#include "generate.h"
#include "generator/pipeline.h"
#include "host/host.h"
#include "inspect.h"
#include "levels.h"
#include "mods/mod_folders.h"
#include "mods/mods_manager.h"
#include "open_scenario.h"
#include "peer.h"
#include "played_alone.h"
#include "simulate_all.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"
#include "war_diary.h"
#include "wasted_time.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <cstdio>

namespace {

// With these, pictures are drawn after the 1st, 11th and 21st round played and so on, and a battle
// given by --after runs for at most five rounds.
constexpr int kRoundsPerShot = 10, kRoundsBefore = 5;

GameData& Game() {
    return GameData::Instance();
}

// Of a scenario or a save, or of what the generator makes of settings.
QString FindGame(const QString& name) {
    // An equals sign marks settings of the generator: "seed=7 players=4" becomes two settings,
    // from which a land is made and written to disk under a fixed name. A later call overwrites
    // that file. The path returned lies in the data folder, so the data folder has to be set
    // before this is called.
    if (!name.contains('=')) return FindScenario(name);
    GenerateScenario(ReadGeneratorSettings(name.split(' ', Qt::SkipEmptyParts)), false);
    Game().SaveAsScenarioFile("Generated");
    return Files::DataFolder() + "/Maps/Generated.sav";
}

// Opens the game with no nation for a human. The flag is set once the scenario is open, just as
// Reopen does after it has loaded a save.
void OpenBattle(const QString& name) {
    OpenScenario(FindGame(name), kNobody);
    Session::now().startAITurn = true;
}

// All but the news, some of which are read earlier by who opens a save, and the time spent.
QByteArray WriteState() {
    Map& map = *Game().map;
    // Both members are emptied only while the blob is written and then put back, so the running
    // game doesn't notice. The time played depends on the speed of the machine; left in, it would
    // give equal games different digests.
    const auto news = std::exchange(map.Notifications, {});
    const float timePlayed = std::exchange(map.timePlayed, 0);
    const QByteArray state = Utils::ObjectToBlob(Game());
    map.Notifications = news;
    map.timePlayed = timePlayed;
    return state;
}

QString Digest() {
    // Twelve hex digits stand for six bytes of the hash, short enough for a column of the table.
    return Sha256(WriteState()).toHex().left(12);
}

void PrintRound(double seconds, const WarDiary::Round& war, const QString& digest) {
    // Sums over all nations are kept in 64 bits, as many nations together can exceed what fits the
    // int of one.
    int64_t money = 0, lost = 0;
    for (const auto& player : Game().listOfPlayers) {
        money += player->MoneyAmount;
        lost += player->TotalUnitsLost;
    }
    std::printf("%5d %s %7zu %7lld %7lld %5d %5d%% %11lld %7.2f  %s\n", Game().map->turnCount,
                qPrintable(Game().map->Date.toIsoText()), Game().listOfPlayers.size(),
                static_cast<long long>(CountFielded()), static_cast<long long>(lost), war.townsTaken,
                war.percentActive, static_cast<long long>(money), seconds, qPrintable(digest));
    // Flushed after each round, so that a long game shows its progress even when the output goes
    // to a pipe or a file.
    std::fflush(stdout);
}

void PrintNations() {
    std::printf("\n%-20s %-12s %6s %7s %7s %7s %9s %8s %9s %5s\n", "nation", "faction", "towns", "units",
                "lost", "killed", "money", "income", "manpower", "wars");
    for (const auto& player : Game().listOfPlayers) {
        // The set of enemies may be null, which is printed as no wars.
        std::printf("%-20s %-12s %6d %7d %7d %7d %9d %8d %9d %5zu\n", qPrintable(player->Country.text()),
                    qPrintable(player->Faction.text()), player->CountOurVPs(), player->CountOurUnits(),
                    player->TotalUnitsLost, player->TotalUnitsDestroyed, player->MoneyAmount,
                    player->turnIncome, player->GetAvailableManpower(),
                    player->PlayersAtWar ? player->PlayersAtWar->size() : 0);
    }
}

void PrintLosses(const WarDiary& diary) {
    std::puts("\nlost by family");
    for (const auto& [family, units] : diary.losses())
        std::printf("%-20s %6d\n", qPrintable(family.text()), units);
}

// The factions that have won. `simulate --all` reads this line and those of complaints.
void PrintResult(int townsTaken) {
    QStringList winners;
    for (const auto& player : Game().listOfPlayers) {
        const QString side = player->Faction.text();
        const bool hasWon = player->GameOutcome == GameOutcomes::VICTORY && side != Player::DEFAULT_FACTION;
        if (hasWon && !winners.contains(side)) winners << side;
    }
    std::printf("\nresult: %s, round %d, %d towns taken\n",
                winners.empty() ? "nobody" : qPrintable(winners.join(" and ")), Game().map->turnCount,
                townsTaken);
}

// Whether the armies reach what a scenario is about.
void PrintGoals() {
    const Map& map = *Game().map;
    // Many a game has no towns to hold; then even the head of the table is left out.
    if (map.listOfVPThatNeedsToBeHeld.empty()) return;
    std::printf("\n%-20s %-12s %-20s %s\n", "goal", "wanted by", "held by", "for rounds");
    for (const auto& [goal, faction] : map.listOfVPThatNeedsToBeHeld) {
        const Tile& town = *map.FindTile(goal->PosX, goal->PosY);
        // The counter of a town can be higher than the number of rounds, so it is cut to the
        // current round: 99 in round 12 prints 12.
        std::printf("%-20s %-12s %-20s %10d\n", qPrintable(town.CityName), qPrintable(faction.text()),
                    qPrintable(town.OwnerName.text()),
                    std::min<int>(town.NumberOfTurnsSinceVPGotCaptured, map.turnCount));
    }
}

// The folder of a mod, wherever it lies.
void SwitchOn(const QString& mod) {
    const QString name = QFileInfo(mod).fileName();
    QDir().mkpath(ModFolders::Location());
    QFile::link(QFileInfo(mod).absoluteFilePath(), ModFolders::Location() + '/' + name);
    PlayerSettings::Instance().ActiveMods = {name};
    ModsManager::LoadAtOnce();
    std::printf("with %s, which has %zu units of its own\n", qPrintable(name),
                Utils::GetModdedUnits().size());
}

// Names what isn't as it was.
void Reopen(const Levels& levels) {
    // The folder and the save in it are deleted on return.
    const QTemporaryDir folder;
    const QString save = folder.path() + "/middle.sav";
    const QByteArray before = WriteState();
    Game().SaveData(save);
    OpenGame(Utils::ReadGame(save), Opening::Resumed);
    Session::now().startAITurn = true;
    const QByteArray after = WriteState();
    // Comparing the bytes is enough as long as they are equal. Only a difference makes it worth
    // turning both blobs back into objects to find the members by name.
    if (before != after) {
        const int differences =
            PrintDifference(Utils::ConvertByteArrayToObject(before), Utils::ConvertByteArrayToObject(after));
        std::printf("reopened: %d members differ\n", differences);
    }
    // Levels belong to the game that was just opened, so the loaded one needs them again. This
    // comes after the comparison, as it changes income modifiers, which would otherwise show up as
    // differences.
    levels.Apply();
}

// Runs the host until the round counter moves on or the game is over. The old number is copied
// before the host starts, since the counter changes meanwhile. False means that neither has
// happened, which Play reports as a round that doesn't end.
bool PlayRound() {
    const int round = Game().map->turnCount;
    return Host::RunUntil([round] { return Game().map->turnCount != round || Session::now().isOver; });
}

// What the command line asks of one game. Play unpacks the members by position and Simulate fills
// them by position, so a new or moved member has to change in all three places.
struct Wishes {
    int rounds = 0;
    QStringList reopenAt;
    QString saveTo, shots, mod, follow;
    Levels levels;
    QString after;  // the battle that the program plays before
    uint64_t seed = 1;
};

// Plays one game from its opening to the last table. Returns 1 if a round doesn't end, or if the
// game goes differently after another battle than alone; otherwise 0.
int Play(const QString& name, const Wishes& wishes) {
    const auto& [rounds, reopenAt, saveTo, shots, mod, follow, levels, after, seed] = wishes;
    const QTemporaryDir folder;  // for autosaves and the like
    // The data folder comes first, since the shipped files and a generated land are written into
    // it. It vanishes with the local variable when the game is done.
    Files::SetDataFolder(folder.path());
    WriteAllFilesToDisk();
    if (!mod.isEmpty()) SwitchOn(mod);
    if (!shots.isEmpty()) QDir().mkpath(shots);
    if (!after.isEmpty()) {
        OpenBattle(after);
        for (int played = 0; played < kRoundsBefore && !Session::now().isOver; ++played) PlayRound();
        // The battle before has already drawn from the dice. Seeding them again gives the next
        // game the same start as if it were played alone, so whatever still differs was left
        // behind in memory by the first battle.
        Random::MakeRepeatable(seed);
    }
    OpenBattle(name);
    levels.Apply();
    std::puts("round date        nations   units    lost towns active       money seconds  digest");
    Decisions decisions(follow);
    WarDiary diary;
    // A scenario with a last round is judged by its own length and an open one by the rounds asked
    // for. Complaints takes a third of it as the early part: 60 rounds give 20.
    Complaints complaints(Game().map->NumberOfTurnsToWin > 0 ? Game().map->NumberOfTurnsToWin : rounds);
    // Has to look at the game before the first round, as it judges who can reach whom from the
    // opening position.
    complaints.NoteStart();
    WastedTime wasted;
    wasted.Note();
    int townsTaken = 0;
    QStringList digests;
    QElapsedTimer total;
    total.start();
    for (int played = 0; played < rounds && !Session::now().isOver; ++played) {
        QElapsedTimer timer;
        timer.start();
        // Kept before the round is played: the message and the name of the picture both tell the
        // round that was played, not the one that begins after it.
        const int round = Game().map->turnCount;
        if (!PlayRound()) {
            std::fprintf(stderr, "round %d doesn't end\n", round);
            return 1;
        }
        const WarDiary::Round war = diary.Note();
        complaints.Note();
        wasted.Note();
        townsTaken += war.townsTaken;
        digests << Digest();
        // The time is read here, so the seconds of a round take in the notes and the digest as
        // well as the rules.
        PrintRound(double(timer.elapsed()) / 1000, war, digests.back());
        if (!shots.isEmpty() && played % kRoundsPerShot == 0)
            WarDiary::DrawMap(QString("%1/round %2.png").arg(shots).arg(round, 3, 10, QChar('0')));
        // Compared as text with the round that is about to begin: "12,20" reopens when the counter
        // has just become 12. Without the option the list holds one empty string, which equals no
        // number.
        const bool isDue = reopenAt.contains(QString::number(Game().map->turnCount));
        if (isDue && !Session::now().isOver) Reopen(levels);
    }
    PrintNations();
    PrintGoals();
    PrintLosses(diary);
    decisions.Print();
    wasted.Print();
    for (const QString& complaint : complaints.List()) std::printf("complaint: %s\n", qPrintable(complaint));
    PrintResult(townsTaken);
    if (!saveTo.isEmpty()) Game().SaveData(saveTo);
    // At least one millisecond is assumed, so that a game that ends at once doesn't divide by
    // zero.
    std::printf("\n%.1f rounds a second\n", rounds * 1000.0 / double(std::max<qint64>(1, total.elapsed())));
    if (after.isEmpty()) return 0;
    // The arguments of a run without the battle before, with the same game, rounds and seed. The
    // digests gathered above are held against that run, and the outcome decides the exit code.
    const QStringList alone{name, "--rounds", QString::number(rounds), "--seed", QString::number(seed)};
    return IsPlayedAsAlone(alone, digests) ? 0 : 1;
}

// Chooses one of four ways: generated lands, all scenarios, a game with a peer, or a single game.
// If several are given, the first in this order wins. The first two return before the dice and
// settings of this process are touched.
int Simulate(const QCommandLineParser& given) {
    if (given.isSet("generated"))
        return SimulateGenerated(given.positionalArguments().value(0), given.value("games").toInt());
    if (given.isSet("all"))
        return SimulateAll(given.positionalArguments().value(0), given.value("games").toInt(),
                           given.value("levels"));
    Random::MakeRepeatable(given.value("seed").toULongLong());
    // Starts from the default settings, so that a run depends on its arguments and not on what was
    // set before.
    PlayerSettings::Reset();
    PlayerSettings::Instance().InstantSeasonChange = true;
    PlayerSettings::Instance().IsQuickMovement = true;
    PlayerSettings::Instance().ShowBorders = false;  // nobody watches
    PlayerSettings::Instance().AutosavesAmount = 0;
    if (given.isSet("peer")) {
        // A game with a peer doesn't go through Play, so it sets up its own folder and files.
        // FindGame is called after that because a generated land is saved there. The folder
        // outlives the game, as it is deleted only when the function returns.
        const QTemporaryDir folder;
        Files::SetDataFolder(folder.path());
        WriteAllFilesToDisk();
        return PlayForPeer(FindGame(given.positionalArguments().value(0, "Europe 1939")),
                           {given.value("rounds").toInt(), given.isSet("turns")});
    }
    return Play(given.positionalArguments().value(0, "Europe 1939"),
                {given.value("rounds").toInt(), given.value("reopen").split(','), given.value("save"),
                 given.value("shots"), given.value("mod"), given.value("follow"),
                 Levels(given.value("levels")), given.value("after"), given.value("seed").toULongLong()});
}

// The names of the options are the strings that Simulate asks for, so both have to change
// together. The defaults are text as well: "50" rounds, seed "1" and "3" games are converted
// there.
const DevCommand kSimulate(
    {.name = "simulate",
     .what = "plays a game without a window; the same seed gives the same digests",
     .words =
         {{"[GAME]",
           "a scenario, a save, or settings of the generator such as \"seed=7 players=4\" (Europe 1939)"}},
     .options =
         {{"rounds", "to play at most", "n", "50"},
          {"seed", "of the dice", "n", "1"},
          {"levels", "of the computer players, such as \"Axis=hard,*=normal\"", "sides"},
          {"mod", "that is active", "folder"},
          {"reopen", "saves and loads the game in these, and names what isn't as it was", "round,round"},
          {"follow", "writes down what a unit decides, such as \"Japan Yamato\"", "words"},
          {"shots", "a picture of the war every ten rounds", "folder"},
          {"save", "the game at its end", "file"},
          {"after", "plays some rounds of that one before, and tells whether the game goes as it does alone",
           "scenario"},
          {"peer",
           "plays it again on a second device, which only hears what the first one tells, and compares "
           "them each round"},
          {"turns", "compares them each turn"},
          {"all", "who wins each scenario whose name holds the word, and what is wrong with it"},
          {"generated", "the same for lands of the generator; the word is settings for all of them"},
          {"games", "of each scenario, or generated lands", "n", "3"}},
     .run = Simulate});

}  // namespace
