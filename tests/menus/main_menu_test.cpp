/*
 * Tests what the main menu does when it starts and where its entries lead. Files are put into the
 * data folder before Open, because the menu reads them while it loads. Where trouble is provoked,
 * errors.Expect names the message beforehand, and a PortRecorder shows which dialogs or desktop
 * calls were made. Time passes only while the host runs, so most clicks that load something are
 * followed by a short run.
 */
#include "core/content/official_catalogues.h"
#include "host/desktop.h"
#include "menu.h"
#include "menus/campaign_menu.h"
#include "menus/loading_screen.h"
#include "menus/support_mail.h"
#include "ports/dialogs.h"
#include "support/press_key.h"

#include <QDir>

using MainMenuTest = MenuTest;

TEST_F(MainMenuTest, StartLaysOutFoldersAndRemovesOldOnes) {
    QDir data(dataFolder.path());
    QTemporaryDir elsewhere;
    QFile(elsewhere.filePath("mine")).open(QIODevice::WriteOnly);
    data.mkpath("Campaign/Old/Deep");
    data.mkpath("Maps");
    // One link stands where a folder of the game belongs, the other lies deep in an old folder
    // that is removed. Only the links may go: following them would delete "mine" outside the data
    // folder.
    QFile::link(elsewhere.path(), data.filePath("Official Maps"));
    QFile::link(elsewhere.path(), data.filePath("Campaign/Old/Link"));
    WriteGame("Maps/Mine.sav");
    EXPECT_EQ(Open().problem.text(), "");
    EXPECT_TRUE(data.exists("Campaigns/USA/Western/1945"));
    EXPECT_TRUE(data.exists("Maps/Mine.sav"));
    EXPECT_FALSE(data.exists("Campaign"));
    EXPECT_FALSE(QFileInfo(data.filePath("Official Maps")).isSymLink());
    EXPECT_TRUE(QFile::exists(elsewhere.filePath("mine"))) << "what a link leads to is not ours";
}

TEST_F(MainMenuTest, OpensWithoutAFolderToWriteTo) {
    QFile(Path("Saves")).open(QIODevice::WriteOnly);  // a file has the folder's name
    errors.Expect("Saves");
    // A folder that isn't empty takes the name of the units file, so the file can be neither read
    // nor simply written over.
    QDir().mkpath(Path("Official units.txt/and a folder"));
    errors.Expect("directory");
    // Emptied first, so that the units found below must have been filled in by Open.
    OfficialUnits::GetInstance().Units = {};
    MainMenu& menu = Open();
    ASSERT_TRUE(OfficialUnits::GetInstance().Units) << "nobody can play without the classes of units";
    EXPECT_TRUE(menu.problem.text().contains("Saves"));
    EXPECT_GT(menu.entries.size(), 4);
}

TEST_F(MainMenuTest, ContinuesTheNewestSave) {
    EXPECT_FALSE(Find(Open(), "btn-continue"));
    WriteGame("Saves/Winter.sav");
    MainMenu& menu = Open();
    Button* entry = Find(menu, "btn-continue");
    ASSERT_TRUE(entry);
    const QString note = menu.entries[0].note.text();
    PlayerSettings::Instance().SetLanguage(GameLanguages::DE);
    Host::Frame(0.02);
    EXPECT_NE(menu.entries[0].note.text(), note) << "battle and turn are told in German";
    PlayerSettings::Instance().SetLanguage(GameLanguages::EN);
    entry->Click();
    Host::RunFor(0.2);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
}

TEST_F(MainMenuTest, ABrokenSaveIsToldAndChangesNothing) {
    // The entry is offered all the same; the fault comes to light when the save is loaded.
    Files::Write(Path("Saves/Broken.sav"), "no game");
    errors.Expect("corrupted");
    MainMenu& menu = Open();
    PortRecorder calls;
    Find(menu, "btn-continue")->Click();
    Host::RunFor(0.2);
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
    // A loading screen left open would cover the menu the player has come back to.
    EXPECT_FALSE(LoadingScreen::instance->shown());
    EXPECT_EQ(calls.calls().filter("Dialogs::ShowMessage").size(), 1);
}

TEST_F(MainMenuTest, EscapeLeadsBackStepByStep) {
    MainMenu& menu = Open();
    Find(menu, "btn-play")->Click();
    Find(menu, "btn-new campaign")->Click();
    ASSERT_EQ(menu.panel(), CampaignMenu::instance);
    // The first Escape closes only the panel and leaves the page it was opened from, by which time
    // the settings are on disk. The second leads from that page to the first one.
    PressKey(KeyCode::Escape);
    EXPECT_FALSE(menu.panel());
    EXPECT_TRUE(Find(menu, "btn-new campaign"));
    EXPECT_TRUE(QFile::exists(PlayerSettings::filePath()));
    PressKey(KeyCode::Escape);
    EXPECT_TRUE(Find(menu, "btn-play"));
}

TEST_F(MainMenuTest, SupportMailFallsBackToTheClipboard) {
    // A line break becomes the pair %0D%0A, ü is written as its two UTF-8 bytes, and ~ may stay as
    // it is.
    EXPECT_EQ(MailToEncode("a b\nü~"), "a%20b%0D%0A%C3%BC~");
    PortRecorder calls;
    ContactSupport();
    const QString said = calls.calls().join('\n');
    EXPECT_TRUE(said.contains("Desktop::OpenMail(\"mailto:support@"));
    EXPECT_TRUE(said.contains("Desktop::WriteClipboard(\"support@"));
    EXPECT_TRUE(said.contains("Support email copied"));
}
