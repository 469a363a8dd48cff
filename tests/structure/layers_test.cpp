// A file includes headers of its own layer or lower ones, never of a higher one, and no two rooms need each
// other.
#include "folders.h"

#include <QDir>
#include <QDirIterator>
#include <QFile>
#include <QRegularExpression>

#include <gtest/gtest.h>
#include <map>

namespace {

const std::map<std::string, int> kLayers = {
    {"base", 1},      {"host", 2},   {"ports", 2}, {"i18n", 3},   {"core", 4},    {"calls", 5},
    {"board", 5},     {"battle", 6}, {"ai", 7},    {"mods", 7},   {"online", 7},  {"realtime", 7},
    {"generator", 7}, {"view", 8},   {"ui", 9},    {"menus", 10}, {"editor", 11}, {"app", 12},
};

struct Include {
    std::string room, other;  // from which it includes

    auto operator<=>(const Include&) const = default;
};

// Each with the files that do so.
std::map<Include, std::string> FindIncludes() {
    std::map<Include, std::string> includes;
    const QDir sources(SOURCE_FOLDER "/src");
    static const QRegularExpression include("^#include \"(\\w+)/", QRegularExpression::MultilineOption);
    for (QDirIterator files(sources.path(), {"*.h", "*.cpp"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();) {
        const QString path = sources.relativeFilePath(files.next());
        if (!path.contains('/')) continue;
        const std::string room = path.section('/', 0, 0).toStdString();
        QFile file(files.filePath());
        EXPECT_TRUE(file.open(QIODevice::ReadOnly));
        for (auto found = include.globalMatch(QString::fromUtf8(file.readAll())); found.hasNext();) {
            const std::string other = found.next().captured(1).toStdString();
            if (other != room) includes[{room, other}] += "\n  src/" + path.toStdString();
        }
    }
    return includes;
}

}  // namespace

TEST(Layers, NoRoomIncludesAHigherOne) {
    for (const auto& [include, files] : FindIncludes()) {
        for (const std::string& room : {include.room, include.other}) {
            ASSERT_TRUE(kLayers.contains(room)) << room << ": say in this test which layer the room is in";
        }
        EXPECT_LE(kLayers.at(include.other), kLayers.at(include.room))
            << include.room << " includes from " << include.other << " in" << files;
    }
}

TEST(Layers, NoRoomsIncludeEachOtherInARing) {
    auto rings = FindIncludes();
    const auto isInNone = [&](const auto& one) {
        const Include& include = one.first;
        return std::ranges::none_of(rings, [&](auto& next) { return next.first.room == include.other; }) ||
               std::ranges::none_of(rings, [&](auto& last) { return last.first.other == include.room; });
    };
    while (std::erase_if(rings, isInNone) > 0) continue;
    for (const auto& [include, files] : rings) {
        ADD_FAILURE() << include.room << " includes from " << include.other << " in" << files;
    }
}
