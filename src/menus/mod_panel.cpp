/*
 * Shows the mod folders as two lists, active and available, and lets the player switch, inspect,
 * create, import and delete them. Switching only edits the names in the settings; IsApplied
 * compares these with what is loaded, and ApplyChanges has ModsManager load anew. While the panel
 * is shown, CR_CheckFiles polls the folder, and RefreshMods rebuilds both lists from scratch. Rows
 * are therefore short-lived, and their handlers hold their own copies of a mod.
 */
#include "menus/mod_panel.h"

#include "base/files.h"
#include "base/log.h"
#include "core/content/mod_base.h"
#include "core/content/mod_files.h"
#include "core/settings/player_settings.h"
#include "host/desktop.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/folder_watch.h"
#include "menus/links.h"
#include "menus/menu_entry.h"
#include "mods/mod_folders.h"
#include "mods/mod_import.h"
#include "mods/mod_manifest.h"
#include "mods/mod_readme.h"
#include "mods/mods_manager.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

#include <QElapsedTimer>
#include <QImageReader>

static const InScene<ModPanelGO> kModPanelGOInScene({Scene::MainMenu}, {.isHidden = true});
static const MenuEntry kModsEntry(
    {.place = 50, .icon = "layers", .caption = "btn-mods", .tooltip = "tooltip-mods", .panel = [] {
         return ModPanelGO::instance;
     }});

namespace {

constexpr float kModsPollSeconds = 0.1f;
constexpr int kBusy = 10;  // milliseconds of a frame that may go into copying

// A reference into the settings: whoever changes this list changes the player's choice at once,
// though not what is loaded.
std::vector<QString>& ActiveNames() {
    return PlayerSettings::Instance().ActiveMods;
}

void Tell(const QString& text) {
    Dialogs::ShowMessage(Markup::Escape(text), 2);
}

// Whether the mods that are switched on are loaded, in this order.
bool IsApplied() {
    std::vector<QString> loaded, wanted = ActiveNames();
    for (const auto& mod : ModBase::activeMods) loaded.push_back(mod->Name);
    // Names whose folder is gone can't be loaded. If they counted, the lists would never match and
    // the changes would seem unapplied forever.
    std::erase_if(
        wanted, [](const QString& name) { return !QFileInfo(ModFolders::Location() + '/' + name).isDir(); });
    // Order counts: with A, B loaded and B, A wanted, the changes are not applied yet.
    return loaded == wanted;
}

}  // namespace

void ModSlotGO::UpdateDisplayName() {
    modName_text = Markup::Escape(modItem.DisplayName());
}

void ModPanelGO::OnCreate() {
    instance = this;
    Localize(modName_inputfield, "inpt-give mod name");
    modName_inputfield.SetLimit(60);
    // Submitting the name takes the same way as a press of the button.
    modName_inputfield.onSubmit = [this](const QString&) { create_button.Click(); };
    const auto prepare = [](Button& button, const char* caption, const char* tooltip,
                            std::function<void()> action) {
        Localize(button, caption);
        LocalizeTooltip(button, tooltip);
        button.onClick = WithClick(std::move(action));
    };
    prepare(create_button, "btn-create mod folder", "tooltip-create mod", [this] { CreateMod(); });
    prepare(import_button, "btn-import", "tooltip-import mod", [this] { ImportModFolder(); });
    prepare(openFolder_button, "btn-open folder", "tooltip-mods folder",
            [] { Desktop::OpenFolder(ModFolders::Location()); });
    prepare(tutorial_button, "btn-modding tutorial", "tooltip-modding tutorial",
            [] { Desktop::OpenLink(Links::kModdingTutorial); });
    tutorial_button.SetVisible(Links::IsSet(Links::kModdingTutorial));
    prepare(apply_button, "btn-apply changes", "tooltip-apply mods", [this] { ApplyChanges(); });
    loads_ = ModsManager::onLoaded += [this] {
        if (shown()) RefreshMods();  // with what went wrong
    };
}

void ModPanelGO::OnDestroy() {
    ModsManager::onLoaded.Remove(loads_);
}

void ModPanelGO::OnShow() {
    MenuPanel::OnShow();
    modName_inputfield.SetValue({});
    // Forgotten on each opening, so that mods that are still faulty are reported once more.
    hiddenMods_.clear();
    StartRoutine(CR_CheckFiles());
}

void ModPanelGO::OnFrame() {
    create_button.Refuse(modName_inputfield.value().isEmpty() ? Translate("info-type new name first")
                                                              : QString());
    import_button.Refuse(import_.IsRunning() ? Translate("txt-loading") : QString());
    // Compared in every frame, so the button follows toggles, deletions and finished loads without
    // being told of them.
    apply_button.SetWanted(!IsApplied());
    apply_button.Refuse(ModsManager::IsLoading() ? Translate("txt-loading") : QString());
}

// --- The lists

// A large folder takes long to look through: then it is looked at less often.
Routine ModPanelGO::CR_CheckFiles() {
    FolderWatch folder(ModFolders::Location());
    while (shown()) {
        QElapsedTimer spent;
        spent.start();
        if (folder.HasChanged()) RefreshMods();
        // Waits twenty times as long as the look took, but at least a tenth of a second: 2 ms lead
        // to 0.1 s, 50 ms to a whole second. The time includes RefreshMods when it ran.
        co_await RealSeconds(std::max(kModsPollSeconds, 0.02f * float(spent.elapsed())));
    }
}

void ModPanelGO::RefreshMods() {
    availableMods.Clear();
    activeMods.Clear();
    std::vector<ModItem> items = ModItem::ListAll();
    QStringList hidden;
    // A mod whose manifest can't be prepared is left out of both lists, but its name stays in the
    // settings if it was switched on.
    std::erase_if(items, [&hidden](const ModItem& item) {
        ModReadme::UpdateIfOutdated(item.installPath);
        try {
            item.EnsureManifest();
            return false;
        } catch (const FileError& error) {
            Log::Error(QString("Skipping mod '%1' at '%2': failed to prepare its manifest. %3")
                           .arg(item.name, item.installPath, error.message));
            hidden << item.name;
            return true;
        }
    });
    // Follows the order of the settings, which is the order of loading. Names without a listed
    // folder are skipped and not removed.
    for (const QString& name : ActiveNames()) {
        const auto item =
            std::find_if(items.begin(), items.end(), [&](const ModItem& one) { return one.name == name; });
        if (item == items.end()) continue;
        InstantiateSlot(activeMods, *item);
        // What is taken out here can't appear again below; the items that remain are those
        // switched off.
        items.erase(item);
    }
    std::stable_sort(items.begin(), items.end(), [](const ModItem& one, const ModItem& other) {
        return one.name.compare(other.name, Qt::CaseInsensitive) < 0;
    });
    for (const ModItem& item : items) InstantiateSlot(availableMods, item);
    // The details may be those of a mod that has just vanished or changed.
    modInformationWindow.SetVisible(false);
    // Refreshing happens often, so the message appears only when the list of faulty mods differs
    // from the last one.
    if (!hidden.isEmpty() && hidden != hiddenMods_)
        Tell(Translate("error-mod manifest failed").replace("{0}", hidden.join('\n')));
    hiddenMods_ = hidden;
}

void ModPanelGO::InstantiateSlot(Rows<ModSlotGO>& rows, const ModItem& item) {
    const bool isActive = &rows == &activeMods;
    rows.Add([&](ModSlotGO& slot) {
        slot.modItem = item;
        slot.UpdateDisplayName();
        slot.place = isActive ? QString::number(rows.size() + 1) : QString();
        const QStringList problems = ModsManager::ProblemsOf(item.name);
        slot.problem.SetVisible(isActive && !problems.isEmpty());
        slot.problem.SetTooltip(Markup::Escape(problems.join('\n')));
        slot.mod_button.SetTooltip(Translate("tooltip-mod details"));
        // Captures a copy, since the item belongs to a vector that RefreshMods drops before anyone
        // can click.
        slot.mod_button.onClick = [this, item] { ClickOnMod(item); };
        slot.manageMod_button.SetTooltip(Translate(isActive ? "tooltip-mod off" : "tooltip-mod on"));
        slot.manageMod_button.onClick = WithClick([this, item] { ToggleMod(item); });
        slot.openMod_button.SetTooltip(Translate("btn-open folder"));
        slot.openMod_button.onClick = WithClick([item] { Desktop::OpenFolder(item.installPath); });
        slot.deleteMod_button.SetTooltip(Translate("btn-delete"));
        slot.deleteMod_button.onClick = WithClick([this, item] { DeleteMod(item); });
    });
}

void ModPanelGO::ToggleMod(const ModItem& mod) {
    // Nothing erased means the mod was off, so it joins at the end and loads last. Switching A off
    // and on again turns A, B, C into B, C, A.
    if (std::erase(ActiveNames(), mod.name) == 0) ActiveNames().push_back(mod.name);
    // Must come last: it clears the rows, and with them possibly the handler that holds this mod.
    RefreshMods();
}

void ModPanelGO::ApplyChanges() {
    if (ModsManager::instance)
        ModsManager::instance->LoadAllMods(
            [] { Dialogs::ShowMessage(Translate("info-changes applied"), 2); });
    modInformationWindow.SetVisible(false);
}

void ModPanelGO::Leave() {
    MenuPanel::Leave();
    // The panel is closed by now, and the question follows only if something is left to apply.
    // Declining keeps the edited names in the settings.
    if (ModsManager::IsLoading() || IsApplied()) return;
    const QString question =
        AsQuestion(Translate("btn-apply changes")) + "\n\n" + Translate("tooltip-apply mods");
    Dialogs::ShowConfirmationWindow(question, [this] { ApplyChanges(); });
}

// --- What a mod is

void ModPanelGO::ClickOnMod(const ModItem& mod) {
    Sounds::PlayUISound("Click");
    ModManifest manifest;
    try {
        mod.EnsureManifest();
        const QString path = mod.installPath + '/' + ModManifest::FILENAME;
        // Text that is no valid manifest leaves the default values, as does a file that can't be
        // read; the window opens either way.
        manifest = ModManifest::FromJson(Files::Read(path, ModContent::kLargestFile)).value_or(manifest);
    } catch (const FileError& error) {
        Log::Error(error.message);
    }
    const auto tell = [](Label& label, const char* prefix, const QString& text) {
        const bool isSaid = text != "None";  // what manifests write for nothing
        // Only the exact word is replaced by a dash. Other text comes from the mod's files and is
        // escaped, so that it can't act as markup.
        label = Translate(prefix) + (isSaid ? Markup::Escape(text) : QString(QChar(0x2013)));
    };
    modName_text = Markup::Escape(mod.name);
    tell(modAuthor_text, "txt-mod author", manifest.modAuthor);
    tell(modVersion_text, "txt-mod version", manifest.modVersion);
    tell(modDependencies_text, "txt-mod dependencies", manifest.dependencies);
    tell(modSupportedVersion_text, "txt-target version", manifest.supportedGameVersion);
    tell(modDescription_text, "txt-mod descr", manifest.modDescription);
    QStringList content;
    for (const auto& [kind, count] : mod.Content())
        content << Captioned(Translate(kind), LocalizationManager::GetCultureInfo().toString(count));
    modContent_text = content.isEmpty() ? Translate("txt-mod is empty") : content.join("  ·  ");
    modProblems_text = Markup::Escape(ModsManager::ProblemsOf(mod.name).join('\n'));
    ShowThumbnail(mod.installPath + "/Thumbnail.jpg");
    modInformationWindow.SetVisible(true);
}

void ModPanelGO::ShowThumbnail(const QString& path) {
    const bool isThere = QFileInfo::exists(path);
    // A missing thumbnail is normal and passes silently, while one that can't be decoded is
    // logged. Both clear the picture, so that of the mod clicked before doesn't stay.
    const bool isPicture = isThere && QImageReader(path).canRead();
    if (isThere && !isPicture) Log::Error("Failed to decode thumbnail at " + path);
    thumbnail_image.SetPath(isPicture ? path : QString());
}

// --- Making, importing and deleting

void ModPanelGO::CreateMod() {
    const QString name = modName_inputfield.value().trimmed();
    // The two dotted names would mean the mods folder itself and its parent. A name of blanks is
    // empty after trimming and gets the same message.
    const bool isNone = name.isEmpty() || name == "." || name == "..";
    // Looks for the sanitized name, since different inputs may lead to the same folder.
    if (isNone || QFileInfo::exists(ModFolders::Location() + '/' + ModFolders::Sanitize(name)))
        return Dialogs::ShowMessage(Translate("error-mod already exist"), 2);
    try {
        ModFolders::Create(name);
    } catch (const FileError& error) {
        Log::Error("Failed to create mod " + name + ": " + error.message);
        return Dialogs::ShowMessage(Translate("error-mod creation failed"), 2);
    }
    modName_inputfield.SetValue({});
    RefreshMods();
    Desktop::OpenFolder(ModFolders::Location() + '/' + ModFolders::Sanitize(name));
}

void ModPanelGO::DeleteMod(const ModItem& mod) {
    // The dialog is answered later, when the rows may have been rebuilt, so its handler keeps a
    // copy of the mod.
    Dialogs::AskToDestroy(Translate("confirm-mod deletion") + "\n\n<b>" + Markup::Escape(mod.name) + "</b>",
                          [this, mod] { ConfirmDeleteMod(mod); });
}

void ModPanelGO::ConfirmDeleteMod(const ModItem& mod) {
    try {
        mod.Delete();
    } catch (const FileError& error) {
        Log::Error(error.message + ' ' + error.path);
        // After a failure the name stays switched on, as the folder may still be there.
        return Tell(error.message);
    }
    std::erase(ActiveNames(), mod.name);
    RefreshMods();
}

void ModPanelGO::ImportModFolder() {
    if (import_.IsRunning()) return;
    const Desktop::FileQuestion question{
        .title = "Select Mod Folder", .confirm = Translate("btn-import"), .isFolder = true};
    // The answer may come after the panel is gone, hence the handle, which is checked here and
    // again in begin. An empty folder means that none was chosen.
    Desktop::AskForFile(question, [panel = Handle<ModPanelGO>(this)](const QString& folder) {
        if (folder.isEmpty() || !panel) return;
        // Shared, because the confirmation and then the routine must keep the import alive after
        // this handler has returned.
        const auto import = std::make_shared<ModImport>(folder);
        const QString refusal = import->Refusal();
        if (!refusal.isEmpty()) return Dialogs::ShowMessage(Translate(refusal), 2);
        const auto begin = [panel, import] {
            if (panel) panel->import_ = panel->StartRoutine(panel->CR_Import(import));
        };
        // Only a target that is there already needs the player's consent.
        if (!import->IsThere()) return begin();
        Dialogs::ShowConfirmationWindow(Translate("confirm-mod import"), begin);
    });
}

Routine ModPanelGO::CR_Import(std::shared_ptr<ModImport> import) {
    QString failure;
    // Runs a step unless an earlier one failed. The first error is kept and the later steps are
    // passed over, so Finish doesn't run on a partial copy.
    const auto attempt = [&failure](auto step) {
        if (!failure.isEmpty()) return;
        try {
            step();
        } catch (const FileError& error) {
            failure = error.message;
        }
    };
    attempt([&] { import->Begin(); });
    QElapsedTimer frame;
    frame.start();
    while (failure.isEmpty() && import->HasFiles()) {
        attempt([&] { import->CopyNext(); });
        // Copies files until 10 ms are spent and then lets a frame pass. At 3 ms each, four files
        // go into one turn, as 9 ms are still below the limit. One large file may exceed it, since
        // a copy isn't interrupted.
        if (frame.elapsed() < kBusy) continue;
        co_await NextFrame();
        frame.restart();
    }
    attempt([&] { import->Finish(); });
    if (failure.isEmpty()) {
        Log::Info("Imported mod to: " + import->target());
        QStringList faulty;
        // Checks one map per frame to keep the menu responsive. Faulty maps are only reported; the
        // imported mod stays.
        for (const QFileInfo& map : import->Maps()) {
            if (!ModImport::IsMap(map)) faulty << map.fileName();
            co_await NextFrame();
        }
        const QString told = Translate("error-no maps in mod").replace("{0}", faulty.join('\n'));
        if (!faulty.isEmpty()) Dialogs::ShowMessage(Markup::Escape(told), Dialogs::kUntilRead);
        co_return;
    }
    import->Cancel();
    // Reached only after a failure, when the import has been cancelled; the player gets the first
    // error and the log also the target.
    Log::Error("Failed to import a mod to " + import->target() + ": " + failure);
    Tell(failure);
}
