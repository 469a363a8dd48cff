/*
 * Tests the panel that lists, orders, creates, deletes and imports mods. The fixture lays three
 * mods in the MODS folder and opens the panel; the tests then click its rows and buttons.
 * Switching a mod changes only PlayerSettings::ActiveMods, and what is loaded,
 * ModBase::activeMods, follows when the changes are applied. The panel also watches the folder
 * while the host runs. Several tests place links to a folder outside, which must be neither
 * followed nor changed.
 */
#include "core/content/mod_base.h"
#include "host/desktop.h"
#include "menu.h"
#include "menus/mod_panel.h"
#include "mods/mod.h"
#include "mods/mods_manager.h"
#include "ports/dialogs.h"
#include "ui/dialogs.h"

#include <QDir>

namespace {

class ModPanel : public MenuTest {
  protected:
    ModPanel() {
        // The same "{}" serves all three files: it will do as a manifest, but it is neither a
        // table nor a save, which the tests use to provoke faults.
        for (const char* file : {"Alpha/CSV/a.csv", "beta/Maps/b.sav", "Gamma/Manifest.json"})
            Files::Write(Path(QString("MODS/") + file), "{}");
        Open();
        panel().Show();
        Host::RunFor(0.05);
    }
    // The ports are static, so a "yes" given for one test would otherwise answer the questions of
    // the next.
    ~ModPanel() override {
        Dialogs::ShowConfirmationWindow.install({});
        Desktop::AskForFile.install({});
    }

    static ModPanelGO& panel() { return *ModPanelGO::instance; }
    static QStringList Names(const Rows<ModSlotGO>& rows) {
        QStringList names;
        for (const ModSlotGO& row : rows) names << row.modItem.name;
        return names;
    }
    // A click moves a mod from one list to the other, so the row is looked up anew for each click.
    // An unknown name throws, as there is no row to refer to.
    static ModSlotGO& Row(const QString& name) {
        for (auto* rows : {&panel().availableMods, &panel().activeMods}) {
            for (ModSlotGO& row : *rows) {
                if (row.modItem.name == name) return row;
            }
        }
        throw std::out_of_range(name.toStdString());
    }
    static std::vector<QString>& Active() { return PlayerSettings::Instance().ActiveMods; }
    static void AnswerYes() {
        Dialogs::ShowConfirmationWindow.install([](const QString&, std::function<void()> yes) { yes(); });
    }
};

}  // namespace

TEST_F(ModPanel, TheOrderOfSwitchingOnIsTheOrderOfLoading) {
    // Sorted without regard to capitals; by character codes "Gamma" would come before "beta".
    EXPECT_EQ(Names(panel().availableMods), (QStringList{"Alpha", "beta", "Gamma"}));
    EXPECT_TRUE(QFileInfo::exists(Path("MODS/Alpha/Manifest.json")));
    // Gamma goes on, Alpha goes on, Gamma goes off and on again. It loses its first place and ends
    // behind Alpha.
    for (const char* name : {"Gamma", "Alpha", "Gamma", "Gamma"}) Row(name).manageMod_button.Click();
    EXPECT_EQ(Names(panel().activeMods), (QStringList{"Alpha", "Gamma"}));
    EXPECT_TRUE(ModBase::activeMods.empty()) << "nothing is loaded before it is applied";
    Host::RunFor(0.05);
    EXPECT_TRUE(panel().apply_button.wanted());
    PortRecorder calls;
    const auto isSuccess = [&] { return !calls.take().filter(Translate("info-changes applied")).isEmpty(); };
    panel().apply_button.Click();
    Host::RunFor(0.5);
    EXPECT_FALSE(isSuccess()) << "a table of Alpha is broken";
    // The broken table prevents the message of success, but both mods count as loaded.
    ASSERT_EQ(ModBase::activeMods.size(), 2u);
    EXPECT_FALSE(panel().apply_button.wanted());
    panel().GoBack();
    EXPECT_FALSE(ConfirmationWindowGO::active);
    panel().Show();
    // Switched off without being applied, so the settings and the loaded mods differ and leaving
    // has to ask. The "yes" below applies the change and leaves only Alpha loaded.
    Row("Gamma").manageMod_button.Click();
    panel().GoBack();
    ASSERT_TRUE(ConfirmationWindowGO::active) << "it would still be loaded";
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(0.5);
    EXPECT_EQ(ModBase::activeMods.size(), 1u);
    panel().Show();
    Row("Gamma").manageMod_button.Click();

    // The folder vanishes behind the panel's back: its row goes, while the name stays in the
    // settings.
    QDir(Path("MODS/Alpha")).removeRecursively();
    // The menu looks at the folder less often on a busy machine.
    EXPECT_TRUE(Host::RunUntil([] { return Names(panel().activeMods) == QStringList("Gamma"); }));
    EXPECT_EQ(Active(), (std::vector<QString>{"Alpha", "Gamma"})) << "it has its place when it comes back";
    // With no mod left there is no broken table either, so applying succeeds this time.
    Active().clear();
    panel().ApplyChanges();
    Host::RunFor(0.5);
    EXPECT_TRUE(isSuccess());
}

TEST_F(ModPanel, CreatesAndDeletes) {
    const auto create = [](const QString& name) {
        PortRecorder calls;
        panel().modName_inputfield.SetValue(name);
        Host::RunFor(0.05);
        panel().create_button.Click();
        return calls.calls().filter("ShowMessage").size();
    };
    for (const char* taken : {"  ", "..", "Alpha", "Al/pha/.."}) {
        // The first three names are refused with one message each. In "Al/pha/.." the slashes
        // become underscores and the dots at the end go, which leaves the harmless "Al_pha_" and
        // no message.
        EXPECT_EQ(create(taken), QString(taken).contains("pha/") ? 0 : 1) << taken;
    }
    EXPECT_TRUE(QFileInfo(Path("MODS/Al_pha_")).isDir()) << "always one folder among the mods";
    // Switched on first, so that the end of the test can see the name leave the active mods.
    // Deleting by the button drops it, unlike a folder that merely vanished.
    Row("Al_pha_").manageMod_button.Click();
    QTemporaryDir elsewhere;
    Files::Write(elsewhere.filePath("mine"), "mine");
    // Deleting the mod must remove this link and not the folder it leads to.
    QFile::link(elsewhere.path(), Path("MODS/Al_pha_/link"));
    Row("Al_pha_").deleteMod_button.Click();
    ASSERT_TRUE(ConfirmationWindowGO::active);
    EXPECT_TRUE(ConfirmationWindowGO::active->yes_button.wanted()) << "it can't be taken back";
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_FALSE(QFileInfo::exists(Path("MODS/Al_pha_")));
    EXPECT_TRUE(QFileInfo::exists(elsewhere.filePath("mine")));
    EXPECT_TRUE(Active().empty());
}

TEST_F(ModPanel, ImportsWithoutFollowingLinksAndAsksBeforeItMerges) {
    QTemporaryDir elsewhere;
    const QString source = elsewhere.filePath("Alpha");
    Files::Write(source + "/CSV/a.csv", "new");
    Files::Write(elsewhere.filePath("secret"), "secret");
    QFile::link(elsewhere.filePath("secret"), source + "/secret");
    QString picked = source;
    // The path is captured by reference, so a new value of picked changes the next answer without
    // installing the port again.
    Desktop::AskForFile.install([&](const auto&, auto answer) { answer(picked); });
    panel().import_button.Click();
    Host::RunFor(0.3);
    // A mod named Alpha is there already, so the import asks first and writes nothing until it is
    // answered.
    EXPECT_EQ(Files::Read(Path("MODS/Alpha/CSV/a.csv")), "{}") << "nobody said yes";
    AnswerYes();
    panel().import_button.Click();
    Host::RunFor(0.3);
    EXPECT_EQ(Files::Read(Path("MODS/Alpha/CSV/a.csv")), "new");
    EXPECT_TRUE(QFileInfo::exists(Path("MODS/Alpha/Manifest.json"))) << "what was there stays";
    EXPECT_FALSE(QFileInfo::exists(Path("MODS/Alpha/secret")));
    // Now the link is on the receiving side. Copying Maps/a.sav through it would write outside the
    // mod, so the import has to fail.
    QFile::link(elsewhere.path(), Path("MODS/Alpha/Maps"));
    Files::Write(source + "/Maps/a.sav", "map");
    errors.Expect("Failed to import");
    panel().import_button.Click();
    Host::RunFor(0.3);
    EXPECT_FALSE(QFileInfo::exists(elsewhere.filePath("a.sav")));

    // Under a new name there is nothing to merge with. The false save is reported by its name, yet
    // the mod is still brought in.
    QDir(source).rename(source, elsewhere.filePath("Delta"));
    picked = elsewhere.filePath("Delta");
    errors.Expect("save is corrupted");
    {
        PortRecorder calls;
        panel().import_button.Click();
        Host::RunFor(0.3);
        EXPECT_TRUE(calls.calls().join('\n').contains("a.sav")) << "it is no map";
    }
    EXPECT_TRUE(Host::RunUntil([&] { return Names(panel().availableMods).contains("Delta"); }));
    const auto sign = [](const QString& folder) {
        Mod mod("Delta", folder);
        mod.ComputeContentSignature();
        return mod.ContentSignature;
    };
    // The picked folder still holds the link that isn't copied, so a link may not count towards
    // the signature.
    EXPECT_EQ(sign(Path("MODS/Delta")), sign(picked)) << "players who share it play the same game";
    QDir().mkpath(elsewhere.filePath("Photos/2026"));
    // Refused are the mods folder itself, a mod that already lies in it, the data folder around
    // it, and a folder with nothing of a mod inside.
    for (const QString& none :
         {Path("MODS"), Path("MODS/Alpha"), dataFolder.path(), elsewhere.filePath("Photos")}) {
        picked = none;
        PortRecorder calls;
        panel().import_button.Click();
        EXPECT_EQ(calls.calls().filter("ShowMessage").size(), 1) << none.toStdString();
    }
}

TEST_F(ModPanel, TellsWhatAModIs) {
    // Written after the panel was filled, and no frame runs before the click, so the click itself
    // has to read the manifest.
    Files::Write(Path("MODS/Gamma/Manifest.json"), R"({"modAuthor": "<b>A</b>", "modVersion": "3"})");
    Row("Gamma").mod_button.Click();
    EXPECT_TRUE(panel().modInformationWindow.visible());
    // The author's text comes from the mod, so its tags must be shown as letters and not act as
    // markup.
    EXPECT_FALSE(panel().modAuthor_text.richText().contains("<b>"));
    EXPECT_EQ(panel().modVersion_text.text(), "Mod version: 3");
    // The manifest names no dependencies, and a dash stands in for the missing entry.
    EXPECT_EQ(panel().modDependencies_text.text(), "Dependencies: –");
    Row("Alpha").mod_button.Click();
    EXPECT_EQ(panel().modContent_text.text(), "CSV tables: 1");
}
