// Without this check such a tree ends as one ball: a file includes its own layer or lower ones, never a
// higher one.
#include "folders.h"

#include <QDir>
#include <QDirIterator>
#include <QFile>
#include <QRegularExpression>

#include <gtest/gtest.h>
#include <map>

namespace {

const std::map<QString, int> kLayers = {
    {"base", 1},  {"host", 2},  {"ports", 2},  {"i18n", 3},     {"core", 4},
    {"calls", 4}, {"units", 4}, {"heroes", 4}, {"board", 4},    {"battle", 4},
    {"ai", 5},    {"mods", 5},  {"online", 5}, {"realtime", 5}, {"generator", 5},
    {"view", 6},  {"ui", 7},    {"menus", 8},  {"editor", 9},   {"app", 10},
};

}  // namespace

TEST(Layers, NoRoomIncludesAHigherOne) {
    const QDir sources(SOURCE_FOLDER "/src");
    static const QRegularExpression include("^#include \"(\\w+)/([^\"]+)",
                                            QRegularExpression::MultilineOption);
    for (QDirIterator files(sources.path(), {"*.h", "*.cpp"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();) {
        const QString path = sources.relativeFilePath(files.next());
        const QString room = path.section('/', 0, 0);
        if (room == path) continue;
        ASSERT_TRUE(kLayers.contains(room))
            << room.toStdString() << ": say in this test which layer the room is in";
        QFile file(files.filePath());
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        for (auto found = include.globalMatch(QString::fromUtf8(file.readAll())); found.hasNext();) {
            const QRegularExpressionMatch match = found.next();
            const QString other = match.captured(1);
            ASSERT_TRUE(kLayers.contains(other))
                << "src/" << path.toStdString() << " includes from " << other.toStdString();
            EXPECT_LE(kLayers.at(other), kLayers.at(room))
                << "src/" << path.toStdString() << " includes from " << other.toStdString();
            // The map editor shows a board too. Its pictures may ask who looks at them.
            const bool isHeader = path.endsWith(".h");
            static const QStringList asked{"selection.h", "session.h", "turn/seats.h", "turn/turn.h"};
            const bool isAsking = !isHeader && asked.contains(match.captured(2));
            EXPECT_FALSE(room == "board" && other == "battle" && !isAsking) << "src/" << path.toStdString();
            // Else a change of the battle compiles everything that knows a player, a unit or a hex.
            const bool isOfRecords =
                kLayers.at(room) == kLayers.at("core") && room != "board" && room != "battle";
            EXPECT_FALSE(isHeader && isOfRecords && (other == "board" || other == "battle"))
                << "src/" << path.toStdString();
        }
    }
}
