/*
 * Starts this same program again for one game and reads the result back from a JSON report in a
 * temporary folder. The tables of fields below serve both ends: the child writes its result by
 * them and the parent reads by them. A game that fails comes back as a default result, whose
 * winner is "failed".
 */
#include "played_game.h"

#include "base/files.h"
#include "online/records/json.h"

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>

const RecordType& Surprise::record() {
    static const RecordType type = RecordType::of<Surprise>("Surprise", RecordType::Structure,
                                                            {
                                                                Field("what", &Surprise::what),
                                                                Field("isTold", &Surprise::isTold),
                                                                Field("takesTowns", &Surprise::takesTowns),
                                                            });
    return type;
}

// A member that isn't listed here doesn't reach the parent process, so a new one needs its row
// too.
const RecordType& PlayedGame::record() {
    static const RecordType type =
        RecordType::of<PlayedGame>("PlayedGame", RecordType::Structure,
                                   {
                                       Field("winner", &PlayedGame::winner),
                                       Field("round", &PlayedGame::round),
                                       Field("townsTaken", &PlayedGame::townsTaken),
                                       Field("complaints", &PlayedGame::complaints),
                                       Field("surprises", &PlayedGame::surprises),
                                       Field("digests", &PlayedGame::digests),
                                       Field("incomes", &PlayedGame::incomes),
                                       Field("infantryPrice", &PlayedGame::infantryPrice),
                                   });
    return type;
}

PlayedGame PlayApart(const GameToPlay& game) {
    const QTemporaryDir folder;
    const QString report = folder.filePath("game.json");
    QProcess program;
    program.setStandardOutputFile(QProcess::nullDevice());
    QStringList words{"simulate", game.name,
                      "--rounds", QString::number(game.rounds),
                      "--seed",   QString::number(game.seed),
                      "--levels", game.levels,
                      "--report", report};
    // The child takes the mere presence of this option as a wish to play as a person, so an empty
    // country must not be passed.
    if (!game.person.isEmpty()) words << "--person" << game.person;
    program.start(QCoreApplication::applicationFilePath(), words);
    // -1 waits without a limit, as a long war may take longer than the default of 30 seconds.
    program.waitForFinished(-1);
    PlayedGame played;
    const bool hasEnded = program.exitStatus() == QProcess::NormalExit && program.exitCode() == 0;
    // A report that can't be read in full may leave `played` half filled, so a fresh result is
    // returned instead.
    return hasEnded && FromJson(Files::Read(report), played) ? played : PlayedGame();
}
