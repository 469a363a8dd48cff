// The editors of the game's content, with a small mod in work.
#include "base/files.h"
#include "core/content/mod_base.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "editor/content/country_editor.h"
#include "editor/content/heroes_editor.h"
#include "editor/content/tile_editor.h"
#include "editor/content/unit_editor.h"
#include "host/host.h"
#include "shot.h"

namespace {

// Opens one of the content editors with a sample mod to work on and takes its picture. ShowEditor
// adds the mod to ModBase::activeMods and then runs the function that kContentEditors holds for
// the first word. That function lets Fill choose a mod, a search and a row; for units and tiles,
// FieldOf then finds fields of the form to write values into. The mod has to be there before Fill
// runs, since Fill picks from the list of mods.
ModBase& SampleMod() {
    ModBase& mod = *ModBase::activeMods.emplace_back(std::make_shared<ModBase>());
    mod.Name = "Northern lights";
    mod.InstallLocation = Files::DataFolder() + "/MODS/" + mod.Name;
    mod.CustomCountries.ListOfCustomCountries = {"Kalevala", "Pohjola", "Bjarmaland"};
    for (const char* name : {"Aarne Juutilainen", "Lauri Törni", "Simo Häyhä"}) {
        Hero hero{.Name = name, .Country = "Finland", .Type = "Ground"};
        hero.YearStartAvailability = 1939;
        hero.YearStopAvailability = 1944;
        mod.ModdedHeroes.heroes.push_back(std::make_shared<Hero>(hero));
    }
    return mod;
}

FieldRow& FieldOf(ContentEditor& editor, const QString& member) {
    for (FormSection& section : editor.sections) {
        for (FieldRow& row : section.fields) {
            if (row.field().member == member) return row;
        }
    }
    // A member that no section has ends in an exception, so a renamed field is noticed instead of
    // giving a picture without its value.
    throw std::out_of_range(member.toStdString());
}

void Fill(ContentEditor& editor, const QString& search, int place) {
    editor.Show();
    editor.mods_Dropdown.Choose(1);
    editor.research_InputField.SetValue(search);
    editor.list.Look(0, 30);
    // Places count from zero, so place 5 needs at least six entries; in a shorter list no row is
    // clicked.
    if (place < editor.list.length()) static_cast<ContentRow*>(editor.list.Find(place))->button.Click();
}

void ShowUnits() {
    Fill(*UnitEditor::instance, "Country = Finland", 5);
    FieldOf(*UnitEditor::instance, "MaxHP").written().SetValue("140");
    FieldOf(*UnitEditor::instance, "SoftDamage").written().SetValue("38");
    FieldOf(*UnitEditor::instance, "Range").written().SetValue("300");
}
void ShowTiles() {
    Fill(*TileEditor::instance, "", 4);
    FieldOf(*TileEditor::instance, "MPCost").written().SetValue("3");
}
void ShowHeroes() {
    Fill(*HeroesEditor::instance, "", 1);
}
void ShowCountries() {
    Fill(*CountryEditor::instance, "", 0);
    CountryEditor::instance->CreateNewCountry();
}

const QMap<QString, void (*)()> kContentEditors{
    {"units", ShowUnits}, {"tiles", ShowTiles}, {"heroes", ShowHeroes}, {"countries", ShowCountries}};

int ShowEditor(GameWindow&, const QStringList& words, const std::function<int()>& take) {
    OpenMainMenu();
    SampleMod();
    // A missing or unknown word falls back to the units.
    kContentEditors.value(words.value(0), ShowUnits)();
    Host::RunFor(0.1);
    return take();
}

const ShotSubject editor("editor", "the editors of the game's content", ShowEditor, kContentEditors.keys());

}  // namespace
