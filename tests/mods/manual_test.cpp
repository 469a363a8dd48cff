/*
 * Holds the manual that comes with each new mod against the game itself. The example tables are
 * cut out of its RTF text and loaded as a mod, and the column names it mentions are looked up
 * among the real columns. The other tests cover when a README is replaced and what a newly created
 * mod contains. The patterns depend on how the manual is formatted, so a change of its layout can
 * fail these tests although the text is right.
 */
#include "core/csv/csv_tables.h"
#include "host/assets.h"
#include "mods.h"
#include "mods/mod_item.h"
#include "mods/mod_manifest.h"
#include "mods/mod_readme.h"

#include <QRegularExpression>

namespace {

class ModManual : public ModsTest {
  protected:
    const QByteArray manual = ModReadme::GetLatestManual();
};

// The example tables, by the names of their files.
std::map<QString, QString> Examples(const QString& manual) {
    // Finds a file name in bold and then the paragraph in the second font. The match is lazy, so
    // it stops at the first end of a paragraph, and the dot takes in line ends because a table has
    // several rows.
    static const QRegularExpression example(R"(\{\\b (\w+\.csv)\}\\par\s+\{\\f1\\fs20 (.*?)\\par\})",
                                            QRegularExpression::DotMatchesEverythingOption);
    std::map<QString, QString> tables;
    // The RTF mark for a new line is dropped, and the line ends in the source itself part the
    // rows.
    for (const auto& found : example.globalMatch(manual))
        tables[found.captured(1)] = found.captured(2).remove("\\line");
    return tables;
}

}  // namespace

TEST_F(ModManual, ItsExampleIsAModThatWorks) {
    const auto examples = Examples(manual);
    ASSERT_EQ(examples.size(), 4u);
    for (const auto& [name, text] : examples) Write("Mine/CSV/" + name, text.toUtf8());
    PortRecorder calls;
    Load({"Mine"});
    EXPECT_TRUE(calls.calls().filter("ShowMessage").isEmpty()) << calls.calls().join('\n').toStdString();
    const ModBase& mod = *ModBase::activeMods.at(0);
    EXPECT_EQ(mod.CustomCountries.ListOfCustomCountries, std::vector<Symbol>{"Bohemia"});
    EXPECT_EQ(mod.ModdedHeroes.heroes.size(), 1u);
    ASSERT_EQ(mod.CustomUnits.ListOfCustomUnits.size(), 2u);
    for (const auto& unit : mod.CustomUnits.ListOfCustomUnits) {
        // A sound that the example names has to be among the game's own, since the mod brings no
        // sound files.
        EXPECT_TRUE(Assets::FindSound("Sounds/Attacking/" + unit->AttackSound.text()));
        EXPECT_TRUE(Assets::FindSound("Sounds/Moving/" + unit->MovementSound.text()));
    }
    EXPECT_EQ(Official(Symbol("Summer"), Symbol("Marsh")).MPCost, 5);
}

TEST_F(ModManual, NamesOnlyColumnsThatExist) {
    static const QRegularExpression names(R"(\{\\b ([A-Z][A-Za-z, ]+)\}: )");
    // Cuts out the part between two headings, as the terrain has columns of its own.
    const QString columns =
        QString(manual).section("Columns of units", 1).section("Columns of terrain", 0, 0);
    int count = 0;
    for (const auto& found : names.globalMatch(columns)) {
        // One bold group may name several columns, parted by commas.
        for (const QString& name : found.captured(1).split(", ")) {
            EXPECT_TRUE(CSVTables::Units().FindColumn(name)) << name.toStdString();
            ++count;
        }
    }
    // If the pattern no longer fitted the manual, the loop would check nothing and pass.
    EXPECT_GT(count, 25);
}

TEST_F(ModManual, FollowsTheGameWhereNobodyEditedIt) {
    ASSERT_TRUE(ModReadme::IsUneditedManual(manual)) << "add its digest to content/modding/manuals.txt";
    const QString readme = Path("Mod/README.rtf");
    // Writes a README, lets the game update it and gives back what is there afterwards.
    const auto update = [&](const QByteArray& before) {
        Files::Write(readme, before);
        ModReadme::UpdateIfOutdated(Path("Mod"));
        return Files::Read(readme);
    };
    // With one addition the text is no longer a manual the game knows, so it has to stay as it is.
    const QByteArray edited = manual + "my own notes";
    EXPECT_EQ(update(edited), edited);
    EXPECT_EQ(update("My mod"), "My mod");
    // A mod without a README doesn't get one from an update.
    ModReadme::UpdateIfOutdated(Path("Other"));
    EXPECT_FALSE(QFileInfo::exists(Path("Other/README.rtf")));
}

TEST_F(ModManual, ANewModHasAllFoldersAndAManifest) {
    // Quotes in the name have to be escaped in the JSON and come back unchanged.
    PlayerSettings::Instance().Username = "Aino \"A\"";
    // The slash can't be part of a folder's name and becomes an underscore, while the manifest
    // keeps the name as typed.
    ModFolders::Create("My/mod");
    const QString mod = Path("My_mod");
    for (const char* file : {"README.rtf", "Thumbnail.jpg", "Custom units/Custom units.txt",
                             "Graphics/Tiles/Desert", "Graphics/Flags/Finland", "Sounds/Attack"})
        EXPECT_TRUE(QFileInfo::exists(mod + '/' + file)) << file;
    const auto manifest = ModManifest::FromJson(Files::Read(mod + "/Manifest.json"));
    ASSERT_TRUE(manifest);
    EXPECT_EQ(manifest->modName, "My/mod");
    EXPECT_EQ(manifest->modAuthor, "Aino \"A\"");
    // A field that is missing reads as "Unknown", and one that isn't known does no harm.
    EXPECT_EQ(ModManifest::FromJson("{\"modAuthor\": \"B\", \"more\": 1}")->supportedGameVersion, "Unknown");
    EXPECT_FALSE(ModManifest::FromJson("no manifest"));
    // The new mod already has a store of units, but an empty one changes no rules.
    Load({"My_mod"});
    EXPECT_FALSE(ModBase::activeMods.at(0)->HasGameplayImpact());
}
