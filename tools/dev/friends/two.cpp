// An evening of two friends. A third enters in the middle, a line is cut, the master's program is killed.
#include "command.h"
#include "open_scenario.h"
#include "seat.h"
#include "table.h"

#include <QDir>

namespace {

// Each stage lasts until a certain round has ended. With 10 rounds and integer division these are
// 3, 6, 7, 9 and 10. A stage that runs out of time ends the evening with 1, without Judge.
int PlayEvening(Table& table, int rounds, bool isCalm, bool isHostCut) {
    table.Seat("Mika", table.nations()[0], kHost);
    table.Seat("Anna", table.nations()[1]);
    if (!table.PlayUntil(rounds / 4 + 1)) return 1;
    Table::Program &mika = *table.programs[0], &anna = *table.programs[1];
    // PlayUntil counts a program that has ended as done, so it can succeed although the war is
    // over.
    if (!mika.isRunning()) {
        table.Say("the war is decided");
        return table.Judge();
    }
    table.Say("Olga enters in the middle");
    table.Seat("Olga", "");
    if (!table.PlayUntil(rounds / 2 + 1)) return 1;
    if (isCalm) return table.PlayUntil(rounds) ? table.Judge() : 1;
    // The program gives a silent line up after 30 seconds, the service after 60.
    Cable& cable = (isHostCut ? mika : anna).cable;
    table.Say("the line is cut for 40 seconds");
    // The 40 seconds lie between the two limits: long enough for the program to give the line up,
    // too short for the service.
    cable.Slow(Cable::kHangs);
    table.Wait(40);
    cable.Slow(Cable::kFree);
    table.Say("it is mended");
    if (!table.PlayUntil(rounds * 3 / 5 + 1)) return 1;
    table.Say("the line breaks");
    cable.Break();
    if (!table.PlayUntil(rounds * 4 / 5 + 1)) return 1;
    table.Say("Mika's program is killed");
    // From here on PlayUntil waits only for the others, and Judge doesn't count this kill as a
    // fault.
    table.Kill(mika);
    return table.PlayUntil(rounds) ? table.Judge() : 1;
}

int Two(const QCommandLineParser& given) {
    for (const auto& [option, variable] : {std::pair{"pictures", kPictures}, std::pair{"states", kStates}}) {
        const QString folder = given.value(option);
        // Must be set before the Table is built: its constructor puts a temporary folder into
        // kStates if that is unset, and the children inherit the environment. An absolute path
        // holds in any working directory.
        if (!folder.isEmpty() && QDir().mkpath(folder))
            qputenv(variable, QFileInfo(folder).absoluteFilePath().toUtf8());
    }
    if (given.isSet("monkeys")) qputenv(kMonkeys, given.value("monkeys").toUtf8());
    if (given.isSet("loads")) qputenv(kLoads, FindScenario(given.value("loads")).toUtf8());
    // Mika and Anna are the two; Olga comes later and isn't waited for.
    Table table(given.positionalArguments().value(0, "Winter War 1939"), 2);
    return PlayEvening(table, given.value("rounds").toInt(), given.isSet("calm"), given.isSet("host"));
}

const DevCommand kTwo(
    {.name = "two",
     .what = "a room of the online service with a program for each player: one enters in the middle, the "
             "master is killed, a line is cut",
     .words = {{"[SCENARIO]", "or a save (Winter War 1939)"}},
     .options = {{"rounds", "to play", "n", "10"},
                 {"pictures", "all play in windows, and pictures of them go here", "folder"},
                 {"states", "the game of each after each turn goes here, for ./dev inspect", "folder"},
                 {"monkeys", "press whatever they find", "seed"},
                 {"loads", "another war, which the host loads after two rounds", "save"},
                 {"host", "his line is cut, not his guest's"},
                 {"calm", "nothing is killed or cut"}},
     .run = Two});

}  // namespace
