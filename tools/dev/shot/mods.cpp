// The list of mods.
#include "base/files.h"
#include "core/settings/player_settings.h"
#include "host/host.h"
#include "host/scenes.h"
#include "menus/mod_panel.h"
#include "mods/mod_folders.h"
#include "mods/mod_manifest.h"
#include "mods/mods_manager.h"
#include "shot.h"
#include "ui/dialogs.h"

namespace {

// Writes sample mods to disk, loads some of them and shows the list with one mod chosen. WriteMod
// gives each a manifest and a small table of units; ShowMods then spoils one of them, sets the
// active mods, loads them and opens the panel. The files have to be written before the loading.
// With the word "none" no mods are written or loaded.
void WriteMod(const QString& name, const QString& author, const QString& description) {
    ModFolders::Create(name);
    ModManifest manifest(name);
    manifest.modAuthor = author;
    manifest.modDescription = description;
    const QString folder = ModFolders::Location() + '/' + name;
    Files::Write(folder + '/' + ModManifest::FILENAME, manifest.ToJson());
    Files::Write(folder + "/CSV/Units.csv", "Country,Name,Type,MaxHP\nFinland,Sampo tank,Tank,100\n");
}

int ShowMods(GameWindow&, const QStringList& words, const std::function<int()>& take) {
    OpenMainMenu();
    if (words.value(0) != "none") {
        WriteMod("Northern lights", "Aino",
                 "Armies of the far north, with their own tanks, heroes and flags.");
        WriteMod("Desert patrol", "Percy", "Long ranges, little water.");
        WriteMod("Better counters", "Ilse", "Redrawn counters for all of Europe.");
        WriteMod("Sounds of steel", "Jan", "New engines and guns.");
        Files::Write(ModFolders::Location() + "/Desert patrol/Custom units/Custom units.txt", "broken");
        if (words.value(0) == "faults") {
            QByteArray table = "Country,Name,Armour,Speed\n";
            for (int row = 0; row < 40; ++row) table += "Finland,Sampo tank,thick,\n";
            // Replaces the table that WriteMod wrote, with forty rows that have a word for Armour
            // and nothing for Speed.
            Files::Write(ModFolders::Location() + "/Desert patrol/CSV/Units.csv", table);
        }
        PlayerSettings::Instance().ActiveMods = {"Northern lights", "Desert patrol"};
        ModsManager::LoadAtOnce();
        // Joins the active mods only after the loading, so the list has a mod that is switched on
        // but not loaded yet. "Sounds of steel" is never switched on.
        PlayerSettings::Instance().ActiveMods.push_back("Better counters");
    }
    const bool showsFaults = words.value(0) == "faults";
    // With "faults" a message left by the loading stays for the picture; otherwise it would cover
    // the list.
    if (auto* message = Scenes::Root().Find<MessageBoxGO>(); message && !showsFaults) message->Destroy();
    ModPanelGO::instance->Show();
    Host::RunFor(0.2);
    auto& mods = ModPanelGO::instance->activeMods;
    // Desert patrol, the one with the faults, is second among the active mods, hence index 1. The
    // list may be empty, and then nothing is clicked.
    if (!mods.IsEmpty()) mods[showsFaults ? 1 : 0].mod_button.Click();
    Host::RunFor(0.1);
    return take();
}

const ShotSubject mods("mods", "the list of mods, with what is wrong in a table", ShowMods,
                       {"none", "faults"});

}  // namespace
