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
    {"base", 1},      {"host", 2},   {"ports", 2}, {"i18n", 3},   {"core", 4},    {"calls", 4},
    {"board", 5},     {"battle", 6}, {"ai", 7},    {"mods", 7},   {"online", 7},  {"realtime", 7},
    {"generator", 7}, {"view", 8},   {"ui", 9},    {"menus", 10}, {"editor", 11}, {"app", 12},
};

}  // namespace

TEST(Layers, NoRoomIncludesAHigherOne) {
    const QDir sources(SOURCE_FOLDER "/src");
    static const QRegularExpression include("^#include \"(\\w+)/", QRegularExpression::MultilineOption);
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
            const QString other = found.next().captured(1);
            ASSERT_TRUE(kLayers.contains(other))
                << "src/" << path.toStdString() << " includes from " << other.toStdString();
            EXPECT_LE(kLayers.at(other), kLayers.at(room))
                << "src/" << path.toStdString() << " includes from " << other.toStdString();
        }
    }
}
