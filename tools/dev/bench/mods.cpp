// How soon many mods that change much are loaded.
#include "base/files.h"
#include "core/content/official_catalogues.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "measurement.h"
#include "mods/mod_folders.h"
#include "mods/mods_manager.h"

#include <QDir>
#include <QElapsedTimer>
#include <QImage>

namespace {

// Writes a set of mods to disk, makes them active and times how long the game takes to load them
// all again. The mods are made from copies of the shipped units, and the list of active mods in
// the settings tells the loader which to take. The steps build on each other: pictures join the
// first mod only after the plain reload is timed, and the list is emptied last for a comparison
// without mods.
constexpr int kMods = 20, kChanges = 250;  // mods, and units that each changes or adds
constexpr int kModPictures = 300;

// Writes a mod: a third of its changes are changed units, a third new units, a third rows of a table.
void WriteMod(int number) {
    const auto& shipped = *OfficialUnits::GetInstance().Units;
    const QString name = QString("Mod %1").arg(number), folder = ModFolders::Location() + '/' + name;
    ModifiedBaseUnits changed;
    CustomUnits added;
    QString table = "Country,Name,Armour,MaxMP\n";
    for (int i = 0; i < kChanges; ++i) {
        // A copy, so that the shipped unit stays as it is. The steps of 31 and 7 spread the
        // choice: change 3 of mod 2 takes unit 62 + 21 = 83, wrapped at the number of units.
        const auto unit = std::make_shared<Unit>(*shipped[size_t(number * 31 + i * 7) % shipped.size()]);
        unit->Armour = int16_t(i);
        if (i % 3 == 0) changed.Units.push_back(unit);
        // The name stands in quotes, so that a comma in it doesn't split the column.
        if (i % 3 == 1) table += unit->Country.text() + ",\"" + unit->Name.text() + "\",5,6\n";
        if (i % 3 != 2) continue;
        unit->Name = QString("New %1 of %2").arg(i).arg(number);
        added.ListOfCustomUnits.push_back(unit);
    }
    changed.Save(ModifiedBaseUnits::PathIn(folder));
    added.Save(CustomUnits::PathIn(folder));
    Files::Write(folder + "/CSV/Units.csv", table.toUtf8());
    PlayerSettings::Instance().ActiveMods.push_back(name);
}

void WritePictures(const QString& mod) {
    const QString folder = ModFolders::Location() + '/' + mod + "/Graphics/Units/Finland";
    QDir().mkpath(folder);
    QImage picture(800, 600, QImage::Format_ARGB32);
    for (int i = 0; i < kModPictures; ++i) {
        picture.fill(QColor::fromHsv(i % 360, 200, 200));
        picture.save(QString("%1/Unit %2.png").arg(folder).arg(i));
    }
}

const Measurement kReload("mods", "a reload of 20 mods with 5,000 changes", [](Report& report) {
    for (int number = 0; number < kMods; ++number) WriteMod(number);
    report.time("reload", 1000, ModsManager::LoadAtOnce);
    WritePictures("Mod 0");
    QElapsedTimer first;
    first.start();
    // Timed by hand and once, because a median of several runs would hide the first meeting with
    // the pictures.
    ModsManager::LoadAtOnce();
    report.value("the first time with 300 pictures", double(first.elapsed()), "ms");
    // Taken after the pictures have been loaded once, so that only growth from repeated reloads
    // counts.
    const double before = Report::memory();
    for (int i = 0; i < 10; ++i) ModsManager::LoadAtOnce();
    report.value("ten more reloads leave behind", Report::memory() - before, "MB", 5);
    PlayerSettings::Instance().ActiveMods.clear();
    report.time("without mods", 100, ModsManager::LoadAtOnce);
});

}  // namespace
