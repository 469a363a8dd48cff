// What the editors of the game's content leave behind: in the folders of the mods, and in later games.
#include "core/units/unit_catalogue.h"
#include "core/world/database.h"
#include "editor/content/country_editor.h"
#include "editor/content/heroes_editor.h"
#include "editor/content/tile_editor.h"
#include "editor/content/unit_editor.h"
#include "mods.h"
#include "mods/mod.h"
#include "support/captions.h"
#include "support/content_form.h"
#include "ui/dialogs.h"

#include <QDir>
#include <QDirIterator>

namespace {

class ModEditing : public ModsTest {
  protected:
    // Maps the path of each file found under the mod's folder to its bytes, so comparing two
    // results shows a changed byte as well as a file that came or went.
    std::map<QString, QByteArray> Content(const QString& mod) const {
        std::map<QString, QByteArray> files;
        for (QDirIterator found(Path(mod), QDir::Files, QDirIterator::Subdirectories); found.hasNext();) {
            const QString file = found.next();
            files[file] = Files::Read(file);
        }
        return files;
    }
    // The mod's signature on a friend's device, which has just read the same files.
    QString SignatureByAFriend(const QString& name) const {
        // A new Mod is built on the same folder and signs what it reads there, so nothing the
        // loaded mod holds in memory can slip into the result.
        Mod mod(name, Path(name));
        mod.ComputeContentSignature();
        return mod.ContentSignature;
    }
    // The mod is dereferenced without a check, so it has to be loaded under this name before.
    static QString SignatureOf(const QString& mod) {
        return ModsManager::FindModByName(mod)->ContentSignature;
    }
    // Shows each editor for a few frames and hides it again without touching a field. Callers load
    // mods first, since the instances are used unchecked.
    static void OpenAndCloseEditors() {
        for (ContentEditor* editor :
             std::initializer_list<ContentEditor*>{UnitEditor::instance, TileEditor::instance,
                                                   CountryEditor::instance, HeroesEditor::instance}) {
            editor->Show();
            Host::RunFor(0.05);
            editor->Hide();
        }
    }
    // Presses yes in the confirmation that is open, so it has to follow the call that asks.
    static void Answer() { ConfirmationWindowGO::active->yes_button.Click(); }

    // A store as an older program wrote it: without what the game fills in by itself.
    static CustomUnits OwnTank() {
        CustomUnits units;
        units.ListOfCustomUnits = {std::make_shared<Unit>(Kinds::Tank())};
        units.ListOfCustomUnits[0]->Name = "Mule";
        units.ListOfCustomUnits[0]->Country = "Finland";
        // 40 is the value that stays in the store; tables of other mods set 66 over it in memory,
        // which lets tests tell the two apart.
        units.ListOfCustomUnits[0]->Armour = 40;
        return units;
    }
};

}  // namespace

TEST_F(ModEditing, AModIsWrittenAndSignedAnewWhenItChangesAndOnlyThen) {
    Keep("Steel", OwnTank());
    Write("Names/CSV/Countries.csv", "Country\nBohemia\n");
    Write("Names/CSV/Units.csv", "Country,Name,Armour\nFinland,Mule,66\n");
    Load({"Steel", "Names"});
    const auto steel = Content("Steel"), names = Content("Names");
    const QString before = SignatureOf("Steel");
    // Recalculating the price touches the live unit, and the table of Names has already raised its
    // armour from 40 to 66. Neither is an edit, so no file may change.
    Utils::FindUnitClass("Mule", "Finland")->CalculateAndSetUnitPrice();  // as every battle does
    OpenAndCloseEditors();
    EXPECT_TRUE(Content("Steel") == steel && Content("Names") == names);

    Unit& mule = *ModsManager::FindModByName("Steel")->CustomUnits.ListOfCustomUnits[0];
    // The former health is kept for putting back below, where the mod has to become its old self
    // again.
    const int32_t health = std::exchange(mule.MaxHP, 77);
    // The units and the countries are saved by separate calls, so each gets a change of its own to
    // write.
    ModsManager::FindModByName("Steel")->CustomCountries.ListOfCustomCountries = {"Moravia"};
    ModsManager::SaveUnitsAllMods();
    ModsManager::SaveCountriesAllMods();
    EXPECT_NE(SignatureOf("Steel"), before);
    // The signature in memory must equal one taken from the files just written, or two players
    // with the same mod would seem to differ.
    EXPECT_EQ(SignatureOf("Steel"), SignatureByAFriend("Steel"));
    EXPECT_TRUE(Content("Names") == names);

    mule.MaxHP = health;
    // With Moravia gone, the folder must match the first snapshot in its set of files too, so no
    // countries file may stay behind that was not there before.
    ModsManager::FindModByName("Steel")->CustomCountries.ListOfCustomCountries.clear();
    ModsManager::SaveUnitsAllMods();
    ModsManager::SaveCountriesAllMods();
    EXPECT_EQ(SignatureOf("Steel"), before) << "it is the mod that friends have again";
    EXPECT_TRUE(Content("Steel") == steel);
}

TEST_F(ModEditing, TheTableOfOneModIsNotWrittenIntoAnother) {
    Keep("Steel", OwnTank());
    Write("Names/CSV/Units.csv", "Country,Name,Armour,MaxHP\nFinland,Mule,66,\nFinland,Mule,,\"88\n");
    Load({"Steel", "Names"});
    EXPECT_TRUE(ModsManager::ProblemsOf("Names").join('\n').contains("line 3"));
    // The table changes a unit that belongs to Steel, yet its faults count against the mod that
    // holds the table.
    EXPECT_TRUE(ModsManager::ProblemsOf("Steel").isEmpty());
    Unit& mule = *Utils::FindUnitClass("Mule", "Finland");
    ASSERT_EQ(mule.Armour, 66);
    // A real edit, so that Steel has something to write while the armour from the other mod's
    // table is in force.
    mule.Range = 3;
    ModsManager::SaveUnitsAllMods();
    EXPECT_EQ(mule.Armour, 66);
    // Reads the store back from the disk: the edited range arrived there, while the armour is
    // still 40 and not the 66 that the live unit shows.
    CustomUnits stored;
    stored.Load(CustomUnits::PathIn(Path("Steel")));
    EXPECT_EQ(stored.ListOfCustomUnits[0]->Range, 3);
    EXPECT_EQ(stored.ListOfCustomUnits[0]->Armour, 40);
}

TEST_F(ModEditing, ADeletedModStaysDeleted) {
    Keep("Steel", OwnTank());
    Load({"Steel"});
    // The folder goes while the mod is still loaded, so the game holds units with no place to save
    // them.
    QDir(Path("Steel")).removeRecursively();
    OpenAndCloseEditors();
    EXPECT_EQ(UnitEditor::instance->mods_Dropdown.options().size(), 1) << "it can't keep anybody's work";
    EXPECT_FALSE(QFileInfo::exists(Path("Steel")));
    // Emptying the list makes a difference that needs saving. The save has to fail loudly and must
    // not bring the folder back.
    ModsManager::FindModByName("Steel")->CustomUnits.ListOfCustomUnits.clear();
    EXPECT_THROW(ModsManager::SaveUnitsAllMods(), FileError) << "or work would be lost without a word";
    EXPECT_FALSE(QFileInfo::exists(Path("Steel")));
}

TEST_F(ModEditing, AResetUnitStaysAsTheGameHasIt) {
    Load();
    const std::shared_ptr<Unit> shipped = OfficialUnits::GetInstance().Units->front();
    // Copied before any mod is loaded, as the figure that the reset has to restore.
    const int16_t armour = shipped->Armour;
    ModifiedBaseUnits changes;
    // The store gets a copy of the unit, so setting 201 leaves the shipped one alone.
    changes.Units = {std::make_shared<Unit>(*shipped)};
    changes.Units[0]->Armour = 201;
    Keep("Steel", changes);
    // Two mods hold the same change. If the reset cleared it from one of them only, the other
    // would bring 201 back at the next load.
    Keep("Iron", changes);
    Load({"Steel", "Iron"});
    // Asks the catalogue anew at each use instead of holding one pointer across loads.
    const auto unit = [&] { return OfficialUnits::GetInstance().Units->front(); };
    UnitEditor& editor = *UnitEditor::instance;
    editor.Show();
    editor.SelectUnit(unit());
    editor.ResetUnitStats();
    Answer();
    editor.Hide();
    // Loading from the disk again shows that the reset reached the files of the mods and not just
    // the unit in memory.
    Load({"Steel", "Iron"});
    EXPECT_EQ(unit()->Armour, armour);

    const QString table = QString("Country,Name,Armour\n%1,%2,203\n").arg(shipped->Country, shipped->Name);
    // Now the armour comes from a table, and the reset button refuses, naming the table as the
    // reason.
    Write("Iron/CSV/Units.csv", table.toUtf8());
    Load({"Steel", "Iron"});
    editor.Show();
    editor.SelectUnit(unit());
    const Button& reset = *Find(editor.recordActions, &EditorAction::button, "btn-reset selected unit");
    EXPECT_TRUE(reset.refusal().contains("CSV table")) << reset.refusal().toStdString();
}

TEST_F(ModEditing, ChangesThatNoModKeepsStayOutOfSharedGames) {
    Write("Steel/CSV/Units.csv", "Country,Name,MaxHP,Type,FilterType\nFinland,Mule,66,Tank,FilterTank\n");
    Load({"Steel"});
    const QString name = OfficialUnits::GetInstance().Units->front()->Name;
    const QString country = OfficialUnits::GetInstance().Units->front()->Country;
    const int32_t health = Official(name, country).MaxHP;
    // The health of a shipped unit and of the mod's own one, in this order, since both kinds have
    // to follow the same rule.
    const auto figures = [&] {
        return std::pair(Official(name, country).MaxHP, Utils::FindUnitClass("Mule", "Finland")->MaxHP);
    };
    // In an ordinary game the edits hold and both figures are 999. In a shared one the shipped
    // health and the table's 66 have to be back.
    for (const bool isShared : {false, true}) {
        UnitEditor& editor = *UnitEditor::instance;
        editor.Show();
        for (const std::shared_ptr<Unit>& unit : Utils::GetAllUnits(true)) {
            // Compares names alone, so a unit of the same name in another country is edited as
            // well.
            if (unit->Name != name && unit->Name != "Mule") continue;
            editor.SelectUnit(unit);
            FieldOf(editor, "MaxHP").written().SetValue("999");
        }
        editor.Hide();
        World world(3, 3);
        world.nation("Finland").town("Oulu", 1, 1).nation("Sweden").town("Lulea", 2, 2);
        world.game.offlinePBEM = isShared;
        Scenes::Load(Scene::Game);
        Host::RunFor(0.1);
        EXPECT_EQ(figures(), isShared ? std::pair(health, 66) : std::pair(999, 999));
        // Back to the main menu, so that the second round edits from the same place as the first.
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(0.1);
    }
}
