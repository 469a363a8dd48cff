#include "players.h"
#include "service/options.h"
#include "support/certificate.h"
#include "support/served.h"

#include <QDir>
#include <QSqlError>

namespace {

// Another program changes the database.
void Execute(const QString& file, const QStringList& statements) {
    {
        QSqlDatabase database = QSqlDatabase::addDatabase("QSQLITE", "other");
        database.setDatabaseName(file);
        ASSERT_TRUE(database.open());
        for (const QString& sql : statements) {
            QSqlQuery query(database);
            EXPECT_TRUE(query.exec(sql)) << query.lastError().text().toStdString();
        }
    }
    QSqlDatabase::removeDatabase("other");
}

}  // namespace

TEST(StoreTest, AnOldDatabaseIsBroughtUpToDate) {
    Office office;
    const QString file = office.folder.filePath("service.sqlite");
    Guest mika(office, "Mika");
    const QUuid session = IdIn(mika.Host(MakeWar({"Finland", "Norway"})));
    office.service.reset();
    // As the first services wrote it, which kept the games of wars that were over
    Execute(file, {"DROP TABLE schema_steps", "DROP INDEX account_banned", "DROP INDEX session_host",
                   "ALTER TABLE session DROP COLUMN kicked", "UPDATE session SET state = 2",
                   "UPDATE account SET name_key = '\uff4dika'"});
    office.service = std::make_unique<Service>(office.settings);
    mika.name = "\uff2dika";  // full-width letters made another key then
    EXPECT_EQ(Say(mika.Login()), "200");
    EXPECT_EQ(mika.See(session).PlayerSlots.size(), 2);
    EXPECT_FALSE(office.service->store().FindGame(session));

    office.service.reset();
    Execute(file, {"UPDATE schema_steps SET taken = 999"});
    EXPECT_THROW(Store{office.settings}, StoreError) << "a newer service has written it";
}

TEST(StoreTest, ACopyOfTheRunningDatabaseIsWhole) {
    Office office, other;
    Guest mika(office, "Mika");
    office.service->store().Copy(other.folder.filePath("service.sqlite"));
    const Guest anna(office, "Anna");
    office.service->store().Copy(other.folder.filePath("service.sqlite"));  // replaces an older copy
    other.service->store();
    for (const char* name : {"Mika", "Anna"})
        EXPECT_TRUE(other.service->store().FindAccountNamed(name)) << name;
    EXPECT_THROW(office.service->store().Copy(other.folder.filePath("missing/copy")), StoreError);
    EXPECT_THROW(office.service->store().Copy(office.folder.filePath("service.sqlite")), StoreError);
    Execute(office.folder.filePath("service.sqlite"), {"UPDATE schema_steps SET taken = 1"});
    Store older(office.settings, Store::AsItIs);
    older.Copy(other.folder.filePath("older"));
    EXPECT_FALSE(older.IsUpToDate());
    // Where the copy can't get its name
    ASSERT_TRUE(QDir(other.folder.path()).mkpath("copy/full"));
    EXPECT_THROW(office.service->store().Copy(other.folder.filePath("copy")), StoreError);
    EXPECT_FALSE(QFile::exists(other.folder.filePath("copy.part")));
}

TEST(StoreTest, WhoFindsItsPortTakenLeavesTheDatabaseToTheOlderService) {
    const QTemporaryDir folder;
    const Served older(folder.path());
    Execute(folder.filePath("service.sqlite"), {"UPDATE schema_steps SET taken = 1"});
    QProcess second;
    second.start(Served::program(), {"--data", folder.path(), "--port", QString::number(older.port)});
    ASSERT_TRUE(second.waitForFinished(kPatience));
    EXPECT_TRUE(second.readAllStandardOutput().startsWith("Port ")) << "not what it has done to the database";
}

// Connections are lost when the database's own program is started anew.
TEST(StoreTest, ALostDatabaseIsOpenedAgain) {
    Office office;
    const Guest mika(office, "Mika");
    const auto lose = [] {
        for (const QString& name : QSqlDatabase::connectionNames())
            QSqlDatabase::database(name, false).close();
    };
    lose();
    EXPECT_EQ(Say(mika.Ask("GET", "/users/profile/mika")), "200");
    lose();
    const Guest anna(office, "Anna");
}

TEST(OptionsTest, ACertificateNeedsItsOwnKey) {
    constexpr char kOtherKey[] =
        "-----BEGIN PRIVATE KEY-----\n"
        "MIGHAgEAMBMGByqGSM49AgEGCCqGSM49AwEHBG0wawIBAQQgjcbmbHFUxcPtN3lV\n"
        "+JD7Tgxb/x0l6xVqV61j1tLb2Q2hRANCAASgEPgWCGmsZM7k4Ejl6vgdKK79L+HD\n"
        "XWR0e391hZ/kbB6WxejaBp8rEolwH32Un06t/EvDhz/ePrHcIOnOwUy/\n"
        "-----END PRIVATE KEY-----\n";
    const QTemporaryDir folder;
    const auto read = [&](const char* key) {
        Files::Write(folder.filePath("certificate.pem"), kTestCertificate);
        Files::Write(folder.filePath("key.pem"), key);
        return ReadOptions({"serve", "--certificate", folder.filePath("certificate.pem"), "--key",
                            folder.filePath("key.pem")});
    };
    EXPECT_TRUE(read(kTestKey).certificate);
    EXPECT_THROW(read(kOtherKey), OptionError);
}

TEST(OptionsTest, WhatMakesNoSenseIsAnError) {
    for (const QStringList& wrong : std::initializer_list<QStringList>{
             {"--port", "http"},
             {"--port", "70000"},
             {"--logins", "-1"},
             {"--prot", "8484"},
             {"8484"},
             {"--certificate", "here.pem"},
             {"--certificate", "/nowhere.pem", "--key", "/nowhere.pem"},
             {"--database", "mysql://mika@here/games"},
             {"--database", "postgresql://mika:secret@here/games"},
         }) {
        EXPECT_THROW(ReadOptions(QStringList("serve") + wrong), OptionError) << wrong.join(' ').toStdString();
    }
    const Options chosen =
        ReadOptions({"serve", "--port", "9000", "--database", "postgresql://mika@here/games"});
    EXPECT_EQ(chosen.port, 9000);
    EXPECT_EQ(chosen.settings.address.toStdString(), "http://127.0.0.1:9000");
}
