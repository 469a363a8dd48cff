// An author looks through thousands of units while typing.
#include "core/content/mod_base.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "editor/content/unit_editor.h"
#include "host/host.h"
#include "host/scenes.h"
#include "measurement.h"

namespace {

constexpr size_t kEditedClasses = 3000;

void MeasureEditors(Report& report) {
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    const auto mod = std::make_shared<ModBase>();
    const auto classes = Utils::GetAllUnits(true);
    // Fills up to 3,000: with 800 classes it adds 2,200 copies, going round the originals again
    // and again. The number in the name keeps copies of the same class apart.
    for (size_t i = classes.size(); i < kEditedClasses; ++i) {
        const auto unit = classes[i % classes.size()]->Clone(true);
        unit->Name = unit->Name.text() + " of mod " + QString::number(i);
        mod->CustomUnits.ListOfCustomUnits.push_back(unit);
    }
    ModBase::activeMods.push_back(mod);
    UnitEditor& editor = *UnitEditor::instance;
    report.time("the units editor opens", 100, [&] {
        editor.Hide();
        editor.Show();
    });
    editor.list.Look(0, 20);
    int key = 0;
    report.time("a key typed in the search of 3,000 units", 16, [&] {
        // Switches between a long condition and a single letter, so that each run changes the text
        // and thereby the rows that match.
        editor.research_InputField.SetValue(++key % 2 ? "Armour >= 2 AND Country contains a" : "a");
    });
    editor.research_InputField.SetValue({});
    editor.RefreshList();
    report.value("units in the list", editor.list.length(), "");
    int place = 0;
    report.time("the list scrolls by a page", 4, [&] {
        // Goes up to 2,880 and then back to 0, so the last row looked at is 2,900, within the
        // 3,000.
        place = (place + 20) % 2900;
        editor.list.Look(place, place + 20);
    });
    // `place` is where the last scrolled page began, so its row is in sight. The click must come
    // before the typing below, which works on the chosen unit's form.
    static_cast<ContentRow*>(editor.list.Find(place))->button.Click();
    int health = 100;
    // Section and field are found by position: a change to the form's layout would make this type
    // into another field.
    report.time("a figure typed into the form", 4,
                [&] { editor.sections[2].fields[9].written().SetValue(QString::number(++health)); });
    Host::Reset();
    ModBase::activeMods.clear();
}

const Measurement kEditors("editors", "the list and the form of the units editor", MeasureEditors);

}  // namespace
