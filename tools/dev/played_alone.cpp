/*
 * Starts this same program again with the simulate command, picks the last word from each row of
 * its output, and compares that list with the given digests.
 */
#include "played_alone.h"

#include <QCoreApplication>
#include <QProcess>
#include <QRegularExpression>

#include <cstdio>

bool IsPlayedAsAlone(const QStringList& simulate, const QStringList& digests) {
    QProcess alone;
    alone.start(QCoreApplication::applicationFilePath(), QStringList("simulate") + simulate);
    alone.waitForFinished(-1);
    // A row such as "12 3-4 some words 8f3a" yields 8f3a; lines of another shape are passed over.
    static const QRegularExpression row("^ *\\d+ \\d+-.* (\\w+)$", QRegularExpression::MultilineOption);
    QStringList expected;
    for (const auto& found : row.globalMatch(QString::fromUtf8(alone.readAllStandardOutput())))
        expected << found.captured(1);
    if (digests == expected) {
        std::puts("It went as it does alone.");
        return true;
    }
    // Stops at the end of the shorter list, too: five digests against three equal ones expected
    // give index 3, told as row 4.
    const auto first = std::mismatch(digests.begin(), digests.end(), expected.begin(), expected.end()).first;
    std::printf("It went otherwise than it does alone, from row %d on.\n", int(first - digests.begin()) + 1);
    return false;
}
