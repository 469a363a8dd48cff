// "README.rtf" at the top of a mod's folder: the manual for authors of mods, which each new mod gets. A copy
// that nobody has touched follows the manual; every other readme is its author's own.
#pragma once

#include <QByteArray>
#include <QString>

struct ModReadme {
    static constexpr const char* FILENAME = "README.rtf";
    static constexpr const char* OFFICIAL_MANUAL_MARKER = "MODDING MANUAL";

    static QByteArray GetLatestManual();  // null when it is missing
    static void UpdateIfOutdated(const QString& modRoot);
    // Whether it is one of the manuals that the game ever came with, unchanged.
    static bool IsUneditedManual(const QByteArray& readme);
};
