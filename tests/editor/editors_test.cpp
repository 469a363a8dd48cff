// The four editors of the game's content, each in the main menu with its own data folder and two active mods.
#include "core/content/official_catalogues.h"
#include "core/csv/csv_tables.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/world/tile.h"
#include "editor/content/country_editor.h"
#include "editor/content/heroes_editor.h"
#include "editor/content/tile_editor.h"
#include "editor/content/unit_editor.h"
#include "host/input.h"
#include "i18n/translate.h"
#include "menus/menu.h"
#include "mods/mods_manager.h"
#include "support/active_mods.h"
#include "support/captions.h"
#include "support/content_form.h"
#include "ui/dialogs.h"

#include <QDir>
#include <QStringEncoder>

namespace {

// Opens the menu, adds two mods with folders of their own, and offers short steps for working the
// forms as an author would. The order of the members matters: isOpen comes first, so the menu has
// finished loading before the mods exist, and calls comes last, so it records nothing of the
// opening. The constructor's body runs after all of them.
class Editors : public MenuTest {
  protected:
    Editors() {
        for (ModBase* mod : {&first, &second}) {
            mod->Name = mod == &first ? "Northern lights" : "Second front";
            mod->InstallLocation = Path("MODS/" + mod->Name);
            QDir().mkpath(mod->InstallLocation);
        }
    }
    // The body runs while mods and recorder still live. An editor may be missing if its menu is
    // gone. Choosing the first mod hands it whatever was waiting, and SelectMod then leaves no mod
    // chosen.
    ~Editors() override {
        for (ContentEditor* editor : {static_cast<ContentEditor*>(UnitEditor::instance),
                                      static_cast<ContentEditor*>(TileEditor::instance)}) {
            if (!editor) continue;
            editor->Show();
            EditMod(*editor, 1);  // changes that wait for a mod would go on to the next test
        }
        ModsManager::SelectMod({});
    }

    // A toggle just flips, so its text is ignored and may be empty. For a list the text must be
    // one of the options exactly as shown, since a missing one gives place -1.
    static void Edit(ContentEditor& editor, const char* member, const QString& text) {
        FieldRow& row = FieldOf(editor, member);
        if (row.kind == "toggle") {
            row.toggle().Click();
        } else if (row.kind == "list") {
            row.list().Choose(int(row.list().options().indexOf(text)));
        } else {
            row.written().SetValue(text);
        }
    }
    // Rows are asked for one by one: Look brings a place into view before Find fetches its row.
    // The name must match in full. The unit list stays empty until something is searched for, so a
    // search has to come first there; the tile list needs none.
    static void Choose(ContentEditor& editor, const QString& name) {
        for (int place = 0; place < editor.list.length(); ++place) {
            editor.list.Look(place, place);
            ContentRow& row = *static_cast<ContentRow*>(editor.list.Find(place));
            if (row.name.text() == name) return void(row.button.Click());
        }
        throw std::out_of_range(name.toStdString());
    }
    static void Search(ContentEditor& editor, const QString& text) {
        editor.research_InputField.SetValue(text);
    }
    // Place 0 is no mod, 1 is first and 2 is second.
    static void EditMod(ContentEditor& editor, int place) { editor.mods_Dropdown.Choose(place); }
    static void Answer() { ConfirmationWindowGO::active->yes_button.Click(); }
    // Gives the last message since the recorder was last emptied, or an empty text if there was
    // none. Taking the calls empties it, so asking twice in a row doesn't repeat an answer. The
    // text is what stands between the first two quotation marks.
    QString Said() {
        const QStringList messages = calls.take().filter("Dialogs::ShowMessage");
        return messages.isEmpty() ? QString() : messages.last().section('"', 1, 1);
    }

    // The menu loads the active mods when it first opens.
    static bool IsLoaded() { return !ModsManager::IsLoading(); }
    const bool isOpen = Open().shown() && Host::RunUntil(IsLoaded);
    ActiveMods mods;
    ModBase& first = mods.add();
    ModBase& second = mods.add();
    PortRecorder calls;
};

}  // namespace

TEST_F(Editors, TheEditedModKeepsTheChangesOfTheGamesUnits) {
    UnitEditor& editor = *UnitEditor::instance;
    editor.Show();
    EXPECT_EQ(editor.list.length(), 0);
    // The last word of the total is the number of units there are, shown even while the list is
    // empty.
    EXPECT_GT(editor.total.text().section(' ', -1).toInt(), 100);
    EXPECT_TRUE(editor.notice.visible()) << "nothing keeps what is done without a mod";
    EditMod(editor, 2);
    EXPECT_FALSE(editor.notice.visible());

    Search(editor, "Country = Finland AND Type = Infantry");
    ASSERT_GT(editor.list.length(), 2);
    auto& changed = second.ModifiedBaseUnits.Units;
    // Leaves the second unit chosen; the rest of the test works on that one.
    for (int place : {0, 1}) {
        editor.list.Look(place, place);
        static_cast<ContentRow*>(editor.list.Find(place))->button.Click();
    }
    EXPECT_TRUE(changed.empty()) << "to choose is not to change";

    const std::shared_ptr<Unit> unit = editor.selectedUnit();
    const int16_t armour = unit->Armour;
    const int32_t health = unit->MaxHP;
    unit->CalculateAndSetUnitPrice();  // battles set prices too, which is no change of the author's
    Edit(editor, "Armour", QString::number(armour + 7));
    ASSERT_EQ(changed.size(), 1u);
    EXPECT_EQ(changed[0]->Armour, armour + 7);
    EXPECT_TRUE(FieldOf(editor, "Name").written().refusal() != "") << "by its name the game finds it";
    // Back at its old value the unit differs in nothing from the game's, so the mod must drop its
    // record instead of keeping an empty change.
    FieldOf(editor, "Armour").Undo();
    EXPECT_TRUE(changed.empty());

    // The mod now holds a record that is a different object from the chosen unit. The next edit
    // has to find and replace it, or the list would grow to two.
    changed.push_back(unit->Clone(false));  // the unit as it was read from the mod's file
    Edit(editor, "MaxHP", "321");
    EXPECT_EQ(changed.size(), 1u);
    EXPECT_EQ(unit->CurrHP, 321);
    editor.SaveAll();
    ModifiedBaseUnits stored;
    stored.Load(ModifiedBaseUnits::PathIn(second.InstallLocation));
    ASSERT_EQ(stored.Units.size(), 1u);
    EXPECT_EQ(stored.Units[0]->MaxHP, 321);

    // Resetting asks first, so nothing happens until the answer. The health then returns to the
    // value read before any change.
    editor.ResetUnitStats();
    Answer();
    EXPECT_EQ(unit->MaxHP, health);
    EXPECT_TRUE(changed.empty());
}

TEST_F(Editors, WorkForOneModLeavesTheOthersAlone) {
    UnitEditor& units = *UnitEditor::instance;
    TileEditor& tiles = *TileEditor::instance;
    // Makes one change to a unit and one to a terrain under the given mod, closing each editor
    // before the next opens. Only the second mod changes the range, so a range that leaks into the
    // first would show.
    const auto edit = [&](int mod, const char* armour, const char* reward) {
        units.Show();
        EditMod(units, mod);
        Search(units, "Tiger");
        Choose(units, "Tiger I");
        Edit(units, "Armour", armour);
        if (mod == 2) Edit(units, "Range", "2");
        units.Hide();
        tiles.Show();
        EditMod(tiles, mod);
        Choose(tiles, "City");
        Edit(tiles, "MoneyReward", reward);
        tiles.Hide();
    };
    edit(1, "91", "11");
    const Unit& ofFirst = *first.ModifiedBaseUnits.Units.at(0);
    const int range = ofFirst.Range;
    // Work without a mod changes the game's unit but must not reach the record that the first mod
    // already has.
    edit(0, "92", "12");
    EXPECT_EQ(ofFirst.Armour, 91);
    edit(2, "93", "13");
    // Read from the list again, since the entry may have been replaced since ofFirst was taken.
    EXPECT_EQ(first.ModifiedBaseUnits.Units.at(0)->Armour, 91);
    EXPECT_EQ(first.ModifiedBaseUnits.Units.at(0)->Range, range);
    EXPECT_EQ(second.ModifiedBaseUnits.Units.at(0)->Armour, 93);
    // Terrain changes are keyed by name and season written together.
    EXPECT_EQ((*first.ModifiedBaseTiles.tiles.find("CitySummer"))->MoneyReward, 11);
    EXPECT_EQ((*second.ModifiedBaseTiles.tiles.find("CitySummer"))->MoneyReward, 13);
}

TEST_F(Editors, TheModThatIsChosenLaterKeepsWhatWasDoneBefore) {
    UnitEditor& editor = *UnitEditor::instance;
    editor.Show();
    Search(editor, "Tiger");
    Choose(editor, "Tiger I");
    Edit(editor, "Armour", "91");
    // The first warning must not count as a save: the change still waits, and the second attempt
    // says the same.
    for (int time = 1; time <= 2; ++time) {
        editor.SaveAll();
        EXPECT_EQ(Said(), Translate("warning-unkept changes"));
    }
    ModsManager::ApplyModdedUnitsChanges();  // as when a mod is switched on for the unit
    Open();
    Scenes::Load(Scene::Game);  // the author tries the unit in a battle
    Open();
    // The menu was built anew, so the old reference is no longer valid. The change has to survive
    // outside the editor to be handed to the mod chosen now.
    UnitEditor& again = *UnitEditor::instance;
    again.Show();
    EditMod(again, 1);
    EXPECT_TRUE(again.unsaved.visible());
    again.SaveAll();
    EXPECT_EQ(Said(), Translate("info-units saved"));
    ModifiedBaseUnits stored;
    stored.Load(ModifiedBaseUnits::PathIn(first.InstallLocation));
    ASSERT_EQ(stored.Units.size(), 1u);
    EXPECT_EQ(stored.Units[0]->Armour, 91);
}

// The mod brings back all changes to the game's own records at the next start.
TEST_F(Editors, NothingThatCanBeChangedIsLostAtTheNextStart) {
    for (ContentEditor* editor : {static_cast<ContentEditor*>(UnitEditor::instance),
                                  static_cast<ContentEditor*>(TileEditor::instance)}) {
        editor->Show();
        EditMod(*editor, 1);
        const bool isUnits = editor == UnitEditor::instance;
        // The comma runs the search first and then yields the name, as only the units need a
        // search.
        Choose(*editor, isUnits ? (Search(*editor, "Tiger"), "Tiger I") : "City");
        // Goes through fields and switches of each section in a fixed order, which lets the last
        // pass match each row with its value in before by counting.
        const auto visit = [&](auto use) {
            for (FormSection& section : editor->sections) {
                for (auto* rows : {&section.fields, &section.switches}) {
                    for (FieldRow& row : *rows) use(row);
                }
            }
        };
        const auto shown = [](FieldRow& row) {
            return row.kind == "toggle" ? QString::number(row.toggle().value())
                   : row.kind == "list" ? row.list().text()
                                        : row.written().value();
        };
        visit([&](FieldRow& row) {
            if (row.kind == "toggle") row.toggle().Click();
            // Picks option 2 if 1 is chosen and 1 otherwise, so the choice is always a different
            // one.
            if (row.kind == "list") row.list().Choose(row.list().value() == 1 ? 2 : 1);
            if (row.kind == "number") static_cast<NumberField&>(row.written()).Step(1);
        });
        // Read in a pass of its own after all changes, because changing one row may alter another
        // that was visited earlier.
        std::vector<QString> before;
        visit([&](FieldRow& row) { before.push_back(shown(row)); });
        // Applying both kinds of changes and then reporting the load stands for the next start;
        // the open editor must show the same values afterwards.
        ModsManager::ApplyModdedUnitsChanges();
        ModsManager::ApplyModdedTilesChanges();
        ModsManager::onLoaded();
        size_t at = 0;
        visit([&](FieldRow& row) { EXPECT_EQ(shown(row), before[at++]) << row.name.text().toStdString(); });
        editor->Hide();
    }
}

TEST_F(Editors, EachFieldTakesWhatItsMemberCanHold) {
    UnitEditor& editor = *UnitEditor::instance;
    editor.Show();
    editor.CreateNewUnit();
    const Unit& unit = *editor.selectedUnit();
    Edit(editor, "Range", "3");
    // A number too large is refused: the unit keeps the 3 and the field shows a problem.
    Edit(editor, "Range", "300");
    EXPECT_EQ(unit.Range, 3);
    EXPECT_NE(FieldOf(editor, "Range").written().problem(), "");
    // The word "never" is stored as the year 9999. A decimal comma is read like a point, so "0,5"
    // below gives 0.5.
    Edit(editor, "EndUseYear", "never");
    EXPECT_EQ(unit.EndUseYear, 9999);
    Edit(editor, "CustomUpkeepValue", "0,5");
    EXPECT_EQ(unit.CustomUpkeepValue, 0.5f);
    Edit(editor, "AvailabilityOption", Translate("txt-AI only"));
    EXPECT_EQ(unit.AvailabilityOption, AvailabilityOptions::AI);
    // All the target switches belong to one member, so the filter is needed to tell them apart.
    const auto target = [&](const char* filter) -> Toggle& {
        return FieldOf(editor, "CommanderTargets", filter).toggle();
    };
    const Label& targets = *::Find(editor.sections, &FormSection::caption, "txt-commander targets");
    EXPECT_FALSE(targets.visible());
    Edit(editor, "IsCommander", {});
    EXPECT_TRUE(targets.visible());
    // Infantry is switched on and off again, so only the tank remains in the text, without traces
    // of the other.
    for (const char* filter : {"FilterInfantry", "FilterTank", "FilterInfantry"}) target(filter).Click();
    EXPECT_EQ(unit.CommanderTargets, "FilterTank");
    // Emptied first, so the sound found below can only come from the choice that follows.
    calls.take();
    Edit(editor, "AttackSound", FieldOf(editor, "AttackSound").list().options().last());
    EXPECT_FALSE(calls.take().filter("Sounds::PlayAttackSound").isEmpty());
}

TEST_F(Editors, AUnitIsAddedOnceItIsComplete) {
    UnitEditor& editor = *UnitEditor::instance;
    editor.Show();
    editor.CreateNewUnit();
    const std::shared_ptr<Unit> unit = editor.selectedUnit();
    const auto& units = second.CustomUnits.ListOfCustomUnits;
    // Drops older messages before trying, so the answer belongs to this attempt alone.
    const auto refusal = [&] {
        calls.take();
        editor.AddUnit();
        return Said();
    };
    // Faults are reported one at a time in a fixed order: mod, filter, type, country, then a name
    // already taken in that country. Each step mends just the one reported, so the next can show.
    EXPECT_EQ(refusal(), Translate("error-no mod selected"));
    EditMod(editor, 2);
    EXPECT_EQ(refusal(), Translate("error-unit filtertype"));
    EXPECT_EQ(FieldOf(editor, "FilterType").list().problem(), Translate("error-unit filtertype"));
    Edit(editor, "FilterType", "Infantry");
    EXPECT_EQ(FieldOf(editor, "FilterType").list().problem(), "");
    EXPECT_EQ(refusal(), Translate("error-unit type"));
    Edit(editor, "Type", "Infantry");
    EXPECT_EQ(refusal(), Translate("error-unit country"));
    const Unit& known = *OfficialUnits::GetInstance().Units->front();
    unit->Country = known.Country;
    unit->Name = known.Name;
    EXPECT_EQ(refusal(), Translate("error-unit already exist"));
    Edit(editor, "Name", "Night watch");
    Edit(editor, "MaxHP", "90");
    // Looking at another unit sets the draft aside; starting a new one brings back the same
    // object, not an empty form.
    editor.SelectUnit(OfficialUnits::GetInstance().Units->front());
    editor.CreateNewUnit();
    EXPECT_EQ(editor.selectedUnit(), unit) << "what was begun isn't lost for a look at another";
    EXPECT_EQ(FieldOf(editor, "MaxHP").written().problem(), "");
    EXPECT_EQ(FieldOf(editor, "ProductionYear").written().problem(), Translate("warning-unit without date"));
    EXPECT_EQ(FieldOf(editor, "EndUseYear").written().problem(), Translate("warning-unit never for sale"));
    // Of the two warnings this settles one. The other is still spoken, but a warning doesn't keep
    // the unit from being added as an error does.
    Edit(editor, "ProductionYear", "1940");
    EXPECT_EQ(refusal(), Translate("warning-unit never for sale")) << "though it is added";
    ASSERT_EQ(units.size(), 1u);
    EXPECT_EQ(unit->CurrHP, 90);
    EXPECT_TRUE(second.ModifiedBaseUnits.Units.empty()) << "it is none of the game's own";

    // A copy is another unit with a number of its own; removal takes the chosen unit.
    Search(editor, "night watch");
    Choose(editor, "Night watch");
    editor.CopyUnit();
    editor.CreateNewUnit();
    editor.PasteUnit();
    EXPECT_NE(editor.selectedUnit()->ID, unit->ID);
    Edit(editor, "Name", "Day watch");
    editor.AddUnit();
    ASSERT_EQ(units.size(), 2u);
    // Both units get the same number on purpose. Removal must go by the chosen object, or it could
    // take the first one.
    units[1]->ID = unit->ID;
    editor.SelectUnit(units[1]);
    editor.RemoveUnit();
    Answer();
    ASSERT_EQ(units.size(), 1u);
    EXPECT_EQ(units[0], unit);

    // Closing saves without being asked, so the file must hold the one unit left.
    editor.Hide();
    CustomUnits stored;
    stored.Load(CustomUnits::PathIn(second.InstallLocation));
    EXPECT_EQ(stored.ListOfCustomUnits.size(), 1u) << "nothing is lost when the editor closes";
}

TEST_F(Editors, ATableChangesUnitsAndMakesNewOnes) {
    UnitEditor& editor = *UnitEditor::instance;
    editor.Show();
    EditMod(editor, 1);
    const Unit& known = *OfficialUnits::GetInstance().Units->front();
    // The first row changes a unit of the game and leaves its armour cell empty, which means no
    // change. The second makes a new unit although "many" is no number; the third finds that unit
    // again by country and name and sets its health to 41.
    Files::Write(Path("Units.csv"), QString("Country,Name,MaxHP,Armour\n%1,%2,77,\nFinland,Ice saw,40,many\n"
                                            "Finland,Ice saw,41,2\n")
                                        .arg(known.Country.text(), known.Name.text())
                                        .toUtf8());
    const int16_t armour = known.Armour;
    editor.Success(Path("Units.csv"));
    EXPECT_TRUE(Said().contains("invalid Armour 'many'"));
    EXPECT_EQ(known.MaxHP, 77);
    EXPECT_EQ(known.Armour, armour);
    EXPECT_EQ(first.ModifiedBaseUnits.Units.size(), 1u);
    ASSERT_EQ(first.CustomUnits.ListOfCustomUnits.size(), 1u);
    const Unit& made = *first.CustomUnits.ListOfCustomUnits[0];
    EXPECT_EQ(made.MaxHP, 41);
    EXPECT_NE(made.ID, 0);

    // Spreadsheet programs also write other Unicode forms.
    editor.SaveAll();
    // Saving clears the mark, so that it can only be the second import that sets it again.
    EXPECT_FALSE(editor.unsaved.visible());
    QStringEncoder encode(QStringConverter::Utf16, QStringConverter::Flag::WriteBom);
    const QByteArray table = encode("Country,Name,MaxHP\nFinland,Ice saw,42\n");
    Files::Write(Path("Units.csv"), table);
    editor.Success(Path("Units.csv"));
    EXPECT_EQ(made.MaxHP, 42);
    EXPECT_TRUE(editor.unsaved.visible()) << "or nobody would save it";

    Search(editor, "Ice saw");
    // Writes what the search has left in the list, here the one new unit.
    editor.ExportCSV();
    EXPECT_EQ(Files::Read(Path("MODS/Units.csv")).count("Ice saw"), 1);
    editor.ExportCSV();
    EXPECT_FALSE(QFileInfo::exists(Path("MODS/Units (2).csv"))) << "nobody has worked on it";
    Files::Write(Path("MODS/Units.csv"), "an evening's work");
    // The file no longer holds what the editor wrote, so it is set aside under a new name before
    // the export, and the message tells where it went.
    editor.ExportCSV();
    EXPECT_EQ(Files::Read(Path("MODS/Units (2).csv")), "an evening's work");
    EXPECT_TRUE(Said().contains("Units (2).csv"));
    // The failed read reports an error, which has to be announced beforehand; the author must get
    // a message too.
    errors.Expect("Couldn't read");
    editor.Success(Path("missing.csv"));
    EXPECT_NE(Said(), "");
}

TEST_F(Editors, WhatATableBringsIsToBeChangedThere) {
    HeroesEditor& editor = *HeroesEditor::instance;
    editor.Show();
    EditMod(editor, 1);
    const auto hero = std::make_shared<Hero>();
    // The hero comes from the mod's table, not from the form. The editor says so as soon as it is
    // chosen, and a change made here can't be saved.
    first.ModdedHeroes.AddFromCSV(hero);
    EXPECT_FALSE(editor.notice.visible());
    editor.SelectHero(hero);
    EXPECT_EQ(editor.notice.text(), Translate("info-from a table"));
    Edit(editor, "Name", "Aarne");
    editor.SaveAll();
    EXPECT_EQ(Said(), Translate("warning-unkept changes"));
}

TEST_F(Editors, ChangesOfTerrainAreKeptByNameAndSeason) {
    TileEditor& editor = *TileEditor::instance;
    editor.Show();
    EditMod(editor, 1);
    Search(editor, "pLaIn");
    Choose(editor, "Plain");
    Tile& plain = *editor.selectedTile();
    const auto& changed = first.ModifiedBaseTiles.tiles;
    EXPECT_TRUE(changed.empty());
    // A negative cost is refused, so the mod gets no record. An emptied cost below, though, is
    // accepted and counts as 0.
    Edit(editor, "MPCost", "-5");
    EXPECT_TRUE(changed.empty());
    Edit(editor, "MoneyReward", "12");
    FieldOf(editor, "MoneyReward").Undo();
    EXPECT_TRUE(changed.empty()) << "friends have the mod without it";
    EXPECT_TRUE(editor.pictureHome.text().contains("Graphics/Tiles/Summer/Plain.png"));
    Edit(editor, "MoneyReward", "12");
    Edit(editor, "MPCost", "");
    EXPECT_EQ(plain.MPCost, 0);
    ASSERT_TRUE(changed.contains("PlainSummer"));
    editor.CopyTile();

    // The paste goes into a new tile, which takes the copied values but not the mark of the game's
    // own. The reward of 12 shows that the changed values were copied.
    editor.CreateNewTile();
    editor.PastTile();
    EXPECT_FALSE(editor.selectedTile()->IsOfficial);
    Edit(editor, "Name", "Salt plain");
    editor.AddTile();
    ASSERT_EQ(first.CustomTiles.ListOfCustomTiles.size(), 1u);
    EXPECT_EQ(first.CustomTiles.ListOfCustomTiles[0]->MoneyReward, 12);
    // The new terrain goes to the custom list; the list of changes still holds only the Plain.
    EXPECT_EQ(changed.size(), 1u);
    // Another object with the same name and season is still the same terrain, so adding it is
    // refused.
    editor.SelectTile(std::make_shared<Tile>(*first.CustomTiles.ListOfCustomTiles[0]));
    editor.AddTile();
    EXPECT_EQ(Said(), Translate("error-tile already exist"));

    editor.SelectTile(OfficialTiles::GetInstance().Tiles->front());
    editor.RemoveTile();
    editor.SaveAll();
    EXPECT_EQ(Said(), Translate("warning-unkept changes"));
    // Closing saves the mod and also ends the choice of it, so the editor opens next time with no
    // mod chosen.
    editor.Hide();
    EXPECT_EQ(Said(), Translate("info-tiles saved"));
    EXPECT_FALSE(ModsManager::selectedMod());
    ModifiedBaseTiles stored;
    stored.Load(ModifiedBaseTiles::PathIn(first.InstallLocation));
    EXPECT_EQ(stored.tiles.size(), 1u);
    editor.Show();
    EXPECT_EQ(editor.mods_Dropdown.value(), 0);
}

TEST_F(Editors, AHeroServesFromOneYearToALaterOne) {
    HeroesEditor& editor = *HeroesEditor::instance;
    editor.Show();
    editor.CreateHero();
    Edit(editor, "Name", "Aarne");
    Edit(editor, "Country", "Finland");
    Edit(editor, "Type", "Ground");
    // The same year twice is refused: the last year must be later than the first. The missing mod
    // is reported before that.
    Edit(editor, "YearStartAvailability", "1941");
    Edit(editor, "YearStopAvailability", "1941");
    editor.AddNewHero();
    EXPECT_EQ(Said(), Translate("error-no mod selected"));
    EditMod(editor, 2);
    editor.AddNewHero();
    EXPECT_TRUE(Said().startsWith(Translate("error-hero issue")));
    Edit(editor, "YearStopAvailability", "1942");
    editor.AddNewHero();
    const auto& heroes = second.ModdedHeroes.heroes;
    ASSERT_EQ(heroes.size(), 1u);

    // In another mod's list the copy becomes a hero of its own.
    EditMod(editor, 1);
    editor.SelectHero(heroes[0]);
    editor.AddNewHero();
    ASSERT_EQ(first.ModdedHeroes.heroes.size(), 1u);
    EXPECT_NE(first.ModdedHeroes.heroes[0], heroes[0]);
    // The first mod is the one being edited, but the hero belongs to the second. Removal goes to
    // the mod that has it and leaves the copy alone.
    editor.SelectHero(heroes[0]);
    editor.RemoveHero();
    EXPECT_TRUE(heroes.empty());
    EXPECT_EQ(first.ModdedHeroes.heroes.size(), 1u);
}

TEST_F(Editors, SavingTakesWhatWasBegunAnewOrSaysWhatItLacks) {
    HeroesEditor& heroes = *HeroesEditor::instance;
    heroes.Show();
    EditMod(heroes, 1);
    const auto save = [&] {
        calls.take();
        heroes.save.Click();
        return Said();
    };
    heroes.CreateHero();
    EXPECT_EQ(save(), Translate("info-heroes saved")) << "nobody has worked on it";
    // A name makes the draft count as work; taking it out again makes it untouched, and the mark
    // for unsaved changes goes.
    for (const char* name : {"Aarne", ""}) {
        Edit(heroes, "Name", name);
        EXPECT_EQ(heroes.unsaved.visible(), *name != 0);
    }
    Edit(heroes, "Name", "Aarne");
    Edit(heroes, "Country", "Finland");
    // With nothing chosen the draft is out of sight. Saving must still find it, refuse it as
    // incomplete and choose it again, and the mod gets nothing.
    heroes.SelectHero({});
    EXPECT_TRUE(save().startsWith(Translate("warning-unfinished draft")));
    EXPECT_TRUE(first.ModdedHeroes.heroes.empty() && heroes.unsaved.visible());
    ASSERT_TRUE(heroes.selectedHero()) << "the author sees what it was";
    Edit(heroes, "Type", "Ground");
    Edit(heroes, "YearStartAvailability", "1941");
    Edit(heroes, "YearStopAvailability", "1942");
    // The first save adds the finished draft to the mod; the second must not add it again.
    for (int time = 1; time <= 2; ++time) EXPECT_EQ(save(), Translate("info-heroes saved"));
    ASSERT_EQ(first.ModdedHeroes.heroes.size(), 1u);
    EXPECT_EQ(heroes.selectedHero(), first.ModdedHeroes.heroes[0]) << "the work on it goes on";
    EXPECT_FALSE(heroes.unsaved.visible());
    heroes.Hide();

    CountryEditor& countries = *CountryEditor::instance;
    countries.Show();
    EditMod(countries, 1);
    countries.CreateNewCountry();
    Edit(countries, "Name", "Atlantis");
    // No button was pressed to add the country: closing alone takes a complete draft into the mod.
    countries.Hide();
    EXPECT_EQ(first.CustomCountries.ListOfCustomCountries, std::vector<Symbol>{"Atlantis"});
}

TEST_F(Editors, ACountryIsANameThatNoActiveModHasYet) {
    CountryEditor& editor = *CountryEditor::instance;
    first.CustomCountries.ListOfCustomCountries = {"Atlantis"};
    second.CustomCountries.ListOfCustomCountries = {"Atlantis"};
    editor.Show();
    EXPECT_EQ(editor.list.length(), 2);
    EditMod(editor, 1);
    // A blank name is as good as none. "atlantis" passes because names are compared with their
    // case.
    for (const auto& [name, answer] : {std::pair{" ", "error-empty country name"},
                                       {"Atlantis", "error-country already exist"},
                                       {"atlantis", ""}}) {
        editor.CreateNewCountry();
        Edit(editor, "Name", name);
        calls.take();
        editor.AddCountryToList();
        EXPECT_EQ(Said(), Translate(answer));
    }
    EXPECT_EQ(first.CustomCountries.ListOfCustomCountries.size(), 2u);
    // The list runs through the first mod's two countries and then the second's, so place 2 is the
    // second mod's Atlantis. It must be the one to go, though the first mod is being edited and
    // has the same name.
    editor.list.Look(2, 2);
    static_cast<ContentRow*>(editor.list.Find(2))->button.Click();
    editor.RemoveCountry();
    EXPECT_TRUE(second.CustomCountries.ListOfCustomCountries.empty()) << "the one that was chosen";
    EXPECT_EQ(first.CustomCountries.ListOfCustomCountries.size(), 2u);
}

TEST_F(Editors, AReloadedRecordIsFoundAgainByItsKey) {
    TileEditor& editor = *TileEditor::instance;
    editor.Show();
    Search(editor, "plain");
    Choose(editor, "Plain");
    // Holding the old record keeps it alive, so the comparison below is between two objects that
    // both exist.
    const std::shared_ptr<Tile> before = editor.selectedTile();
    OfficialTiles::ResetFromOriginal();
    ModsManager::onLoaded();
    ASSERT_TRUE(editor.selectedTile());
    EXPECT_NE(editor.selectedTile(), before);
    EXPECT_EQ(editor.selectedTile()->Name, before->Name);
    // The press takes effect only when the host runs, so a moment has to pass before the choice is
    // gone.
    Input::Press(KeyCode::Mouse1);
    Host::RunFor(0.05);
    EXPECT_FALSE(editor.selectedTile());
}
