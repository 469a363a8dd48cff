// The settings file: read at every start of the main menu, mended where an older program wrote it, and
// applied to the device.
#include "base/files.h"
#include "base/log.h"
#include "core/persistence/object_blob.h"
#include "core/settings/defaults.h"
#include "core/settings/scenario_generator_data.h"
#include "host/controls/tooltip_host.h"
#include "host/device.h"
#include "host/key_code.h"
#include "i18n/localization_manager.h"
#include "ports/preferences.h"
#include "ports/sounds.h"

#include <QFileInfo>
#include <QVersionNumber>

namespace {

using Settings = PlayerSettings;

bool isFileBehind = false;  // the file couldn't be written: until it can, the settings in memory count

// Null when there is no file, or none that can be used; such a file is kept under another name.
std::shared_ptr<Settings> ReadSettingsFile(const QString& path) {
    if (!QFileInfo::exists(path)) return nullptr;
    try {
        const auto settings =
            Utils::ConvertByteArrayToObject(Files::Read(path)).to<std::shared_ptr<Settings>>();
        if (settings) return settings;
        throw StoredDataError("The file holds no settings.");
    } catch (const std::runtime_error& error) {  // of the disk or of the content
        Log::Warning("Player settings are incompatible with the current version and will be reset. " +
                     QString::fromUtf8(error.what()));
        Log::Guard("Files::KeepUnreadable", [&] { Files::KeepUnreadable(path); });
        return nullptr;
    }
}

// Whether a program before that version wrote the settings. Settings without a version are older than any.
bool IsPriorVersion(const Settings& settings, const char* version) {
    if (settings.GameVersion.isEmpty()) return true;
    const QStringList parts = settings.GameVersion.split('.');
    QVector<int> numbers;
    for (const QString& part : parts) {
        bool isNumber = false;
        numbers << part.trimmed().toInt(&isNumber);
        if (!isNumber || numbers.back() < 0) return false;
    }
    if (numbers.size() < 2 || numbers.size() > 4) return false;
    return QVersionNumber(numbers) < QVersionNumber::fromString(version);
}

// Options that came with a version start as that version's new players had them.
void HandleGameVersionUpdate(Settings& settings) {
    const QString version = Device::ProgramVersion();
    if (settings.GameVersion == version) return;
    if (IsPriorVersion(settings, "8.3.0")) {
        settings.ShowShipNames = true;
        settings.ToggleSuppliesMap = KeyCode::F9;
    }
    if (IsPriorVersion(settings, "8.3.9")) settings.IsMovementInertia = true;
    if (IsPriorVersion(settings, "8.3.11")) settings.BattleAnimations = true;
    if (IsPriorVersion(settings, "8.4.0")) Defaults::PartSharedKeys(settings);
    if (IsPriorVersion(settings, "8.4.1")) {
        settings.IsAISlowMode = false;  // older programs had it on from the start, with less effect
        Defaults::ReplaceSigns(settings, GameLanguages::EN);
    }
    settings.GameVersion = version;
}

// The resolution that the player had last, unless this screen is too small for it.
Grid<int32_t> ResolutionOf(const Settings& stored) {
    const Grid<int32_t>& chosen = stored.Resolution;
    if (chosen.columns() < 2 || chosen.rows() < 1) return Defaults::Resolution();
    const QSize whole = Screen::CurrentMode().size;
    const int width = chosen.at(0, 0), height = chosen.at(1, 0);
    const bool isShowable = width > 0 && height > 0 && width <= whole.width() && height <= whole.height();
    return isShowable ? chosen : Defaults::Resolution();
}

void Repair(Settings& settings) {
    settings.MaxFramerate = std::clamp(settings.MaxFramerate, 30, 240);
    if (settings.ownRules.difficulty == 0) settings.ownRules.difficulty = 1;
    if (settings.ownRules.winterDamage > 5) settings.ownRules.winterDamage = 1;
    if (settings.UnitSize == 0) settings.UnitSize = 0.425f;
    if (settings.ChatChannel.isEmpty() || settings.ChatChannel == "language.EN") {
        settings.ChatChannel = "English";
    }
    if (settings.DefaultServerRegion.isEmpty()) settings.DefaultServerRegion = "EU";
    if (!settings.ScenarioGeneratorData) {
        settings.ScenarioGeneratorData =
            std::make_shared<ScenarioGeneratorData>(ScenarioGeneratorData::CreateDefault());
    }
}

void Complete(Settings& settings) {
    Defaults::BindNeededKeys(settings);
    if (settings.ChatMentions.empty()) settings.LastChatMentionTime = Date::now();
    settings.ModsImageQuality = std::clamp(settings.ModsImageQuality, 0, 2);
    if (settings.ZoomFactor == 0) settings.ZoomFactor = 1;
    if (settings.UIScale == 0) {
        settings.UIScale = Defaults::UIScale();
    } else if (!(settings.UIScale > 0.1f && settings.UIScale <= 2)) {
        settings.UIScale = 1;
    }
}

void ApplyToDevice(const Settings& settings) {
    Screen::SetVerticalSync(settings.VsyncValue);  // first: a window that is open can't change it
    // Settings are read after each battle. What the player has made of the window meanwhile stays.
    static bool isWindowOpen = false;
    if (!std::exchange(isWindowOpen, true)) {
        Screen::SetMode(QSize(settings.Resolution.at(0, 0), settings.Resolution.at(1, 0)),
                        settings.Fullscreen);
    }
    Screen::SetMaxFrameRate(settings.MaxFramerate);
    Sounds::SetVolumes(settings.UIVolume, settings.MusicVolume);
    Preferences::Language.install([] { return Settings::Instance().Language; });
    Preferences::KeyOf.install([](const QString& action) { return Settings::Instance().GetKey(action); });
    TooltipHost::AreWanted.install([] { return Settings::Instance().ShowTooltips; });
    LocalizationManager::SetLanguage(settings.Language);
}

}  // namespace

QString PlayerSettings::filePath() {
    return Files::DataFolder() + "/playerSettings.sav";
}

void PlayerSettings::Load() {
    PlayerSettings& settings = Instance();
    bool isToBeSaved = true;
    if (const auto stored = isFileBehind ? nullptr : ReadSettingsFile(filePath())) {
        isToBeSaved = !stored->Password.isEmpty();  // the file is rewritten without the password
        stored->Password = "";
        HandleGameVersionUpdate(*stored);
        stored->Resolution = ResolutionOf(*stored);
        Repair(*stored);
        settings = std::move(*stored);
    } else if (!isFileBehind) {
        Reset();
    }
    Complete(settings);
    ApplyToDevice(settings);
    if (isToBeSaved) Save();
}

void PlayerSettings::Save() {
    isFileBehind = true;
    Files::Write(filePath(), Utils::ObjectToBlob(Boxed::borrow(Instance())));
    isFileBehind = false;
}
