// The game without a window: whole scenarios with their real turn cycle, as fast as the rules run.
#include "absence.h"
#include "base/files.h"
#include "base/random.h"
#include "battle/saving.h"
#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "command.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/units/unit_catalogue.h"
#include "core/world/map.h"
#include "generate.h"
#include "generator/pipeline.h"
#include "host/host.h"
#include "levels.h"
#include "many_wars.h"
#include "mods/mod_folders.h"
#include "mods/mods_manager.h"
#include "nation_account.h"
#include "online/records/json.h"
#include "open_scenario.h"
#include "peer.h"
#include "ports/port.h"
#include "ports/turns.h"
#include "reopen.h"
#include "stand_in.h"
#include "war_report.h"

#include <QDir>
#include <QElapsedTimer>
#include <QTemporaryDir>

#include <cstdio>
#include <stdexcept>

namespace {

// Pictures come after the 1st, 11th and 21st round played and so on; kRoundsBefore is the length
// of the other war that --after plays first.
constexpr int kRoundsPerShot = 10, kRoundsBefore = 5;
constexpr int kRoundsOfPerson = 5;  // rounds that a person plays in each war; after them only events run

// Settings for games that nobody watches, apart from the player's own files.
void SetUp(const QString& folder, const QString& mod) {
    PlayerSettings::Reset();
    PlayerSettings& settings = PlayerSettings::Instance();
    settings.InstantSeasonChange = settings.IsQuickMovement = true;
    settings.ShowBorders = false;
    settings.AutosavesAmount = 0;
    // The folder is changed before anything is written, so the shipped files and the link to the
    // mod land in the temporary folder.
    Files::SetDataFolder(folder);
    WriteAllFilesToDisk();
    if (mod.isEmpty()) return;
    const QString name = QFileInfo(mod).fileName();
    QDir().mkpath(ModFolders::Location());
    // The mod is linked, not copied, so the folder given stays the one that is read. The link
    // needs its parent folder to exist, and the manager loads after the mod is named as active.
    QFile::link(QFileInfo(mod).absoluteFilePath(), ModFolders::Location() + '/' + name);
    settings.ActiveMods = {name};
    ModsManager::LoadAtOnce();
    std::printf("with %s, which has %zu units of its own\n", qPrintable(name),
                Utils::GetModdedUnits().size());
}

// The file of a scenario or a save, or of a war that the generator makes of settings.
QString FindGame(const QString& name) {
    // An equals sign tells settings from a name: "seed=7 players=4" becomes the two words "seed=7"
    // and "players=4", while "Europe 1939" is looked up as a scenario. A generated land is saved
    // first, so that it is opened from a file like all others.
    if (!name.contains('=')) return FindScenario(name);
    GenerateScenario(ReadGeneratorSettings(name.split(' ', Qt::SkipEmptyParts)));
    GameData::Instance().SaveAsScenarioFile("Generated");
    return Files::DataFolder() + "/Maps/Generated.sav";
}

void OpenBattle(const QString& name) {
    OpenScenario(FindGame(name), kNobody);
    ComputersTurn::now().startAITurn = true;
}

// Lets the host run until the turn count moves on or the war is over. The round is copied at the
// start, since the count in the map changes meanwhile. If the host gives up first, the exception
// ends the run instead of looping on a war that stands still.
void PlayRound() {
    const int round = GameData::Instance().map->turnCount;
    const auto hasEnded = [round] {
        return GameData::Instance().map->turnCount != round || Session::now().isOver;
    };
    if (!Host::RunUntil(hasEnded))
        throw std::runtime_error("round " + std::to_string(round) + " doesn't end");
}

// What matters here is what this war leaves behind in the process; the game played after it should
// not notice any of it. A war that ends early is left as it is.
void PlayBefore(const QString& name) {
    OpenBattle(name);
    for (int played = 0; played < kRoundsBefore && !Session::now().isOver; ++played) PlayRound();
}

void DrawRound(const QString& folder, int round) {
    QDir().mkpath(folder);
    // Three digits keep the pictures in order by name: round 7 gives "round 007.png", before
    // "round 010.png".
    WarDiary::DrawMap(QString("%1/round %2.png").arg(folder).arg(round, 3, 10, QChar('0')));
}

// Plays a war among computers round by round. After each round it takes a digest, then draws a
// picture and reopens the game where asked. The digest comes before the reopening, so a fault of
// saving shows in the digests of later rounds.
PlayedGame Play(const GameToPlay& wanted, const QCommandLineParser& given) {
    // Without the option this is a list of one empty text, which no round number equals, so
    // nothing is reopened.
    const QStringList reopenAt = given.value("reopen").split(',');
    const Levels levels(wanted.levels);
    OpenBattle(wanted.name);
    // The levels go to the players of the game that is open now, so this has to follow OpenBattle.
    levels.Apply();
    WarReport report(wanted.rounds, given.value("follow"));
    PortInstallations ports;
    if (const QString country = given.value("account"); !country.isEmpty()) {
        PrintAccountHead();
        // Called when a turn passes on, so the row shows what the nation has after its own turn,
        // not at the end of the round.
        ports.Install(Turns::HasPassed, [country](const Player& from, const Player&) {
            if (from.Country == country) PrintAccount(from);
        });
    }
    QElapsedTimer whole;
    whole.start();
    for (int played = 0; played < wanted.rounds && !Session::now().isOver; ++played) {
        // Read before the round is played, so that the picture bears the number of the round just
        // played and not of the next.
        const int round = GameData::Instance().map->turnCount;
        QElapsedTimer time;
        time.start();
        PlayRound();
        report.NoteRound(DigestOfGame(), time);
        if (given.isSet("shots") && played % kRoundsPerShot == 0) DrawRound(given.value("shots"), round);
        // The count has already moved on here: with --reopen 5 the game is reopened after round 4,
        // before round 5 begins.
        const bool isDue = reopenAt.contains(QString::number(GameData::Instance().map->turnCount));
        if (!isDue || Session::now().isOver) continue;
        Reopen();
        // Reopening puts a loaded game in place of the one that got the levels, so they are
        // applied again.
        levels.Apply();
    }
    const PlayedGame game = report.End();
    std::printf("\n%.1f rounds a second\n",
                wanted.rounds * 1000.0 / double(std::max<qint64>(1, whole.elapsed())));
    return game;
}

// Plays the same game in a fresh process and compares the digests row by row. If the first two of
// three agree, `same` is 2 and row 3 is named. Where one list is merely shorter, the row after its
// end is named; a child that failed has no digests, so a game with some differs from row 1 on.
bool WentAsAlone(const PlayedGame& game, const GameToPlay& wanted) {
    const auto here = game.digests, alone = PlayApart(wanted).digests;
    if (here == alone) return std::puts("It went as it does alone."), true;
    const auto same =
        std::mismatch(here.begin(), here.end(), alone.begin(), alone.end()).first - here.begin();
    std::printf("It went otherwise than it does alone, from row %d on.\n", int(same) + 1);
    return false;
}

PlayedGame PlayAsPerson(const GameToPlay& wanted, int idle) {
    StandIn person(wanted.name, wanted.person, idle);
    person.PlayRounds(wanted.rounds);
    person.PrintBattle();
    // Winner and round are taken before the events are stepped through, since those steps raise
    // the turn count without a battle. Surprises are fetched afterwards, because the steps may add
    // more of them.
    PlayedGame game{.winner = FindWinner(),
                    .round = GameData::Instance().map->turnCount,
                    .incomes = person.incomes(),
                    .infantryPrice = person.infantryPrice()};
    person.StepThroughEvents();
    game.surprises = person.surprises();
    for (const Surprise& surprise : game.surprises) std::puts(qPrintable(surprise.ToText()));
    std::printf("result: %s, round %d\n", qPrintable(game.winner), game.round);
    return game;
}

// Chooses the kind of run. Runs of many wars leave early, before any seed or folder is set here,
// since each of their games is a process with its own. A single game goes on to the set-up, is
// played, and then saved and reported as wished.
int Simulate(const QCommandLineParser& given) {
    const QString name = given.positionalArguments().value(0);
    const int games = given.value("games").toInt();
    // The default of an option doesn't count as set: without --rounds, runs of many wars with a
    // person take 5 rounds, while a single game takes the 50 of the option's default.
    const int roundsOfPerson = given.isSet("rounds") ? given.value("rounds").toInt() : kRoundsOfPerson;
    if (given.isSet("incomes")) return SimulateIncomes(name, roundsOfPerson);
    // Asked before --all alone, which would otherwise take this case and ignore the person.
    if (given.isSet("person") && given.isSet("all"))
        return SimulatePlaces(name, given.value("person"), roundsOfPerson);
    if (given.isSet("generated")) return SimulateGenerated(name, games);
    if (given.isSet("all"))
        return SimulateAll(name, games, given.value("seed").toULongLong(), given.value("levels"));

    // The default scenario is for a single game; the runs above get an empty name as it is.
    const GameToPlay wanted{name.isEmpty() ? "Europe 1939" : name, given.value("rounds").toInt(),
                            given.value("seed").toULongLong(), given.value("levels"), given.value("person")};
    // Holds the data of the whole run and is deleted on return, so it has to outlive everything
    // below.
    const QTemporaryDir folder;
    // Seeded before a game is sought, as a generated land may be made on the way.
    Random::MakeRepeatable(wanted.seed);
    SetUp(folder.path(), given.value("mod"));
    if (given.isSet("peer")) return PlayForPeer(FindGame(wanted.name), {wanted.rounds, given.isSet("turns")});
    if (given.isSet("away")) return PlayForAbsentFriend(wanted.name, given.value("away"), wanted.rounds), 0;
    if (given.isSet("after")) {
        PlayBefore(given.value("after"));
        // The war before has used up dice; without a second seeding the game could not go as it
        // does alone.
        Random::MakeRepeatable(wanted.seed);
    }
    const PlayedGame game =
        given.isSet("person") ? PlayAsPerson(wanted, given.value("idle").toInt()) : Play(wanted, given);
    if (given.isSet("save")) {
        // SaveData follows PutOnRecord here as in Reopen, so that the saved game is up to date.
        PutOnRecord();
        GameData::Instance().SaveData(given.value("save"));
    }
    if (given.isSet("report")) Files::Write(given.value("report"), ToJson(game));
    // The comparison runs with --after alone. In other cases the code is 0, which PlayApart needs
    // before it reads the report written above.
    return !given.isSet("after") || WentAsAlone(game, wanted) ? 0 : 1;
}

// The third text of an option names the value it takes, the fourth is its default; options with
// two texts are plain switches, asked by isSet. PlayApart passes some of these names on, so a new
// name has to be changed there too.
const DevCommand kSimulate(
    {.name = "simulate",
     .what = "plays a game without a window; the same seed gives the same digests",
     .words =
         {{"[GAME]",
           "a scenario, a save, or settings of the generator such as \"seed=7 players=4\" (Europe 1939)"}},
     .options =
         {{"rounds", "to play at most", "n", "50"},
          {"seed", "of the dice; with --all of the first game's", "n", "1"},
          {"levels", "of the computer players, such as \"Axis=hard,*=normal\"", "sides"},
          {"mod", "that is active", "folder"},
          {"reopen", "saves and loads the game in these, and names what isn't as it was", "round,round"},
          {"follow", "writes down what a unit decides, such as \"Japan Yamato\"", "words"},
          {"account", "what that nation has after each of its turns, as --person tells of a person's",
           "country"},
          {"shots", "a picture of the war every ten rounds", "folder"},
          {"save", "the game at its end", "file"},
          {"report", "what came of it, as JSON", "file"},
          {"after", "plays some rounds of that one before, and tells whether the game goes as it does alone",
           "scenario"},
          {"peer",
           "plays it again on a second device, which only hears what the first one tells, and compares "
           "them each round"},
          {"turns", "compares them each turn"},
          {"person",
           "plays it as a person of that country would, all others seeing a person, then steps through the "
           "events that are still to come; names what falls on him without an order of his. With --all in "
           "each war, and with \"each\" as the country in each place that the menu offers",
           "country"},
          {"idle", "of that person's units get no orders in a turn; with 100 he only ends his turns",
           "percent", "0"},
          {"away",
           "plays it for a friend of that country who is away from his room, and tells what he finds "
           "otherwise "
           "than he left it",
           "country"},
          {"all", "who wins each scenario whose name holds the word, and what is wrong with it"},
          {"incomes",
           "what each great power of those scenarios earns in its first turns when a person leads it, and "
           "who can't pay for infantry with two of them"},
          {"generated", "the same for lands of the generator; the word is settings for all of them"},
          {"games", "of each scenario, or generated lands", "n", "3"}},
     .run = Simulate});

}  // namespace
