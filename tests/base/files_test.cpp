/*
 * Runs the file helpers and the log in real temporary folders: a write that finds no room,
 * unreadable copies set aside, the leftovers of a killed program and the log's change from run to
 * run. Each test has a folder of its own, but the data folder is global and must be set back.
 */
#include "base/files.h"

#include "base/log_file.h"
#include "support/small_disk.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

TEST(Files, AFullDiskIsToldAndLeavesTheOldFile) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("settings.sav");
    Files::Write(path, "old");
    for (const int size : {200, 200'000}) {  // within the buffer of a file, and beyond
        const SmallDisk disk(100);
        try {
            // The small content may fail only when the buffer is flushed, so an error at that late
            // point has to be thrown too.
            Files::Write(path, QByteArray(size, 'x'));
            ADD_FAILURE() << size;
        } catch (const FileError& error) {
            EXPECT_EQ(error.message, "File too large");
        }
    }
    EXPECT_EQ(Files::Read(path), "old");
    // Nothing half-written may stay beside the old file.
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files), QStringList{"settings.sav"});
}

TEST(Files, EachUnreadableCopyIsKept) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("Units.sav");
    for (const char* content : {"first", "second", "third"}) {
        Files::Write(path, content);
        // The same path is written again each time, so an earlier copy must not be overwritten;
        // numbering starts with the second.
        Files::KeepUnreadable(path);
    }
    EXPECT_EQ(Files::Read(path + ".unreadable"), "first");
    EXPECT_EQ(Files::Read(path + ".2.unreadable"), "second");
    EXPECT_EQ(Files::Read(path + ".3.unreadable"), "third");
}

TEST(Files, WhatAKilledProgramLeavesIsCleared) {
    const QTemporaryDir folder;
    Files::SetDataFolder(folder.path());
    for (const char* name : {"Saves/a.sav", "Saves/a.sav.backup", "Saves/a.sav.1x.unfinished",
                             "Saves/a.sav.1x.unfinished.AbCdEf", "Saves/Norway.unfinished.v2.sav"}) {
        Files::Write(folder.filePath(name), "x");
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QIODevice::ReadWrite));
        // Age matters: the leftover written below has a similar name but is fresh, and it stays
        // because another program may still be writing it.
        file.setFileTime(QDateTime::currentDateTime().addDays(-1), QFileDevice::FileModificationTime);
    }
    const QString ofASecondProgram = "b.sav.2y.unfinished";
    Files::Write(folder.filePath("Saves/" + ofASecondProgram), "x");
    Files::RemoveUnfinished();
    Files::SetDataFolder({});
    // The Norway file is just as old, yet it stays, as the word stands in the middle of its name.
    EXPECT_EQ(QDir(folder.filePath("Saves")).entryList(QDir::Files),
              (QStringList{"a.sav", "a.sav.backup", ofASecondProgram, "Norway.unfinished.v2.sav"}));
}

TEST(LogFile, KeepsThisRunAndTheOneBefore) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("log.txt");
    for (const char* line : {"first run", "second run", "third run"}) {
        // The log closes at the end of each pass, so three passes act as three runs.
        const LogFile log(path);
        Log::Info(line);
    }
    const QByteArray lines = Files::Read(path);
    EXPECT_FALSE(lines.contains("first"));
    EXPECT_LT(lines.indexOf("second run"), lines.indexOf("third run"));
    EXPECT_TRUE(lines.contains("second run"));
}
