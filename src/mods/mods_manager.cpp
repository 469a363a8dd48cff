/*
 * Drops all loaded content and builds it up again from the mods' folders. In the menu,
 * LoadAllMods() starts a routine that reads files in short slices and shows its progress;
 * LoadThese() does the same work in one go and blocks its caller. Both first read everything
 * through a ContentLoad, wait for its pictures and then run kLoadingSteps in order. The results
 * are static and shared with the whole program, so pointers to records don't survive a load.
 */
#include "mods/mods_manager.h"

#include "core/content/mod_files.h"
#include "core/content/mod_pictures.h"
#include "core/content/mod_sounds.h"
#include "core/persistence/reason.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "mods/content_load.h"
#include "ports/dialogs.h"
#include "ports/mods.h"

#include <QElapsedTimer>
#include <QThread>

static const InScene<ModsManager> kModsManagerInScene({Scene::MainMenu});

namespace {

constexpr qint64 kBusy = 10;  // milliseconds of a frame that may go into reading

std::vector<QString> NamesOfActiveMods() {
    // The names are copies, since LoadThese() destroys the mods before it reads the names.
    std::vector<QString> names;
    for (const auto& mod : ModBase::activeMods) names.push_back(mod->Name);
    return names;
}

void ForgetContent() {
    ModBase::activeMods.clear();
    ModContent::moddedMaps.clear();
    ModContent::moddedVideos.clear();
    ModContent::moddedWallpapers.clear();
    for (auto* clips :
         {&ModContent::moddedMusics, &ModContent::moddedAttackSounds, &ModContent::moddedMovementSounds}) {
        clips->clear();
    }
    for (auto* pictures : {&ModContent::moddedUnitsGraphics, &ModContent::moddedFlagsGraphics,
                           &ModContent::moddedTilesGraphics, &ModContent::moddedHeroesGraphics}) {
        pictures->clear();
    }
    // Comes last, when the lists above have let go of their pictures.
    Assets::DropUnusedSheets();
}

// What follows, in this order, once all files have been read.
constexpr void (*kLoadingSteps[])(ContentLoad&) = {
    [](ContentLoad& load) { load.TakePictures(); },
    [](ContentLoad& load) { load.Activate(); },
    [](ContentLoad& load) { load.LoadModsCSVFiles(); },
    [](ContentLoad& load) { load.ComputeModsContentSignatures(); },
    [](ContentLoad& load) { load.LoadAssemblies(); },
    [](ContentLoad&) { ModsManager::ApplyModdedUnitsChanges(); },
    [](ContentLoad&) { ModsManager::ApplyModdedTilesChanges(); },
};

// A failure of one step is told and doesn't keep the others from happening.
bool Take(const std::function<void()>& step) {
    // The result tells the caller of a failure, as the exception ends here.
    try {
        step();
        return true;
    } catch (const std::exception& error) {
        Log::Error(QString::fromUtf8(error.what()));
        Dialogs::ShowMessage(ReasonOf(error), 2);
        return false;
    }
}

}  // namespace

void ContentLoadingWindow::Follow(const ContentLoad& load) {
    const ContentLoad::Progress now = load.progress();
    SetShown(now.all > 0);
    // Names of mods and files come from outside, and a "<" in them would be read as markup.
    modBeingLoaded = Translate("txt-modLoadingName") + Markup::Escape(now.mod);
    fileBeingLoaded = Markup::Escape(now.file);
    // With 3 of 12 files done the bar stands at 0.25. Without files there is nothing to divide by.
    progress.SetValue(now.all > 0 ? float(now.done) / float(now.all) : 0);
}

void ModsManager::OnCreate() {
    instance = this;
    loadingContent_window_ = &AddHidden<ContentLoadingWindow>();
    Install(Mods::LoadAllMods, [this] { LoadAllMods(); });
}

void ModsManager::OnFirstFrame() {
    // The selection is static and would otherwise outlast the menu in which it was made.
    SelectMod({});
    // A battle's menu may have changed the quality.
    if (loadedQuality_ != PlayerSettings::Instance().ModsImageQuality) LoadAllMods();
}

void ModsManager::LoadAllMods(std::function<void()> onSuccess) {
    // A load that is still under way has to stop before its content is cleared, or it would go on
    // filling the lists.
    StopRoutines();
    for (const auto& mod : ModBase::activeMods) {
        // Unloading needs the records, which ForgetContent() destroys.
        if (auto* loaded = dynamic_cast<Mod*>(mod.get())) loaded->UnloadMod();
    }
    ForgetContent();
    loading_ = StartRoutine(CR_LoadContent(std::move(onSuccess)));
}

// The callback is taken by value because the routine outlives the call that starts it; a reference
// would dangle after the first wait.
Routine ModsManager::CR_LoadContent(std::function<void()> onSuccess) {
    // Noted at the start: if the player changes the setting during the load, the next menu sees
    // the difference and loads again.
    const int quality = PlayerSettings::Instance().ModsImageQuality;
    ContentLoad load(PlayerSettings::Instance().ActiveMods);
    isEdited_ = false;
    loadingContent_window_->Follow(load);
    // Lets the window appear before the first file is read.
    co_await NextFrame();
    QElapsedTimer frame;
    frame.start();
    while (load.HasFiles()) {
        load.ReadNext();
        // Files are read until 10 ms have passed, then the frame is given back. A single file
        // isn't interrupted: one that takes 40 ms holds up the frame for that long.
        if (frame.elapsed() < kBusy) continue;
        loadingContent_window_->Follow(load);
        co_await NextFrame();
        frame.restart();
    }
    while (!load.ArePicturesReady()) {
        loadingContent_window_->Follow(load);
        co_await NextFrame();
    }
    bool isSound = true;
    for (const auto step : kLoadingSteps) {
        // The step stands on the right of &= and so runs even after an earlier one has failed; &&
        // would skip it.
        isSound &= Take([&] { step(load); });
        if (frame.elapsed() < kBusy) continue;
        co_await NextFrame();
        frame.restart();
    }
    loadedQuality_ = quality;
    loadingContent_window_->Hide();
    // Set before onLoaded, so that its listeners can already ask ProblemsOf().
    problems_ = load.TellProblems();
    Take([] { PlayerSettings::Instance().SetLanguage(PlayerSettings::Instance().Language); });
    onLoaded();
    // One failed step or one problem with any mod is enough to leave the callback out.
    if (onSuccess && isSound && problems_.isEmpty()) onSuccess();
}

void ModsManager::LoadAtOnce() {
    LoadThese(PlayerSettings::Instance().ActiveMods);
}

void ModsManager::DropUnkeptChanges() {
    // Loads the mods that are in force, not those that are only switched on.
    if (isEdited_) LoadThese(NamesOfActiveMods());
}

void ModsManager::LoadThese(const std::vector<QString>& names) {
    ForgetContent();
    // The edits went with the old records.
    isEdited_ = false;
    ContentLoad load(names);
    while (load.HasFiles()) load.ReadNext();
    while (!load.ArePicturesReady()) QThread::msleep(1);
    // Failures are shown, but the caller isn't told of them.
    for (const auto step : kLoadingSteps) Take([&] { step(load); });
    problems_ = load.TellProblems();
}

ModBase* ModsManager::FindModByName(const QString& name) {
    // The pointer holds until the next load clears the list.
    for (const auto& mod : ModBase::activeMods) {
        if (mod->Name == name) return mod.get();
    }
    return nullptr;
}

ModBase* ModsManager::selectedMod() {
    // The name is kept instead of a pointer, so the selection survives a reload and gives none
    // when the mod is no longer active.
    return selectedMod_.isEmpty() ? nullptr : FindModByName(selectedMod_);
}

void ModsManager::SelectMod(const QString& name) {
    selectedMod_ = name;
}
