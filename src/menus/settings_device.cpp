/*
 * Turns the choices of the settings screen into stored settings and carries them out on screen,
 * sound, mods and language. Lists are given as texts and choices as places in them, so a place is
 * good only for the list as it stands at that moment. The setters for one choice store it first
 * and then apply it, while ApplyAll stores nothing and applies what the settings already hold.
 */
#include "menus/settings_device.h"

#include "core/settings/player_settings.h"
#include "host/device.h"
#include "i18n/localization_manager.h"
#include "i18n/offered_languages.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/mods.h"
#include "ui/canvas_rescaler.h"
#include "view/sound_manager.h"

namespace {

PlayerSettings& Settings() {
    return PlayerSettings::Instance();
}

QSize Chosen() {
    // Until a size has been chosen the grid is empty, and the screen's own size counts. Width
    // stands at (0, 0), height at (1, 0).
    const Grid<int32_t>& resolution = Settings().Resolution;
    return resolution.empty() ? Screen::Size() : QSize(resolution.at(0, 0), resolution.at(1, 0));
}

// The device's sizes, and the present one: the player may have drawn the window to a size of its own.
std::vector<QSize> Sizes() {
    std::vector<QSize> sizes{Chosen()};
    for (const DisplayMode& mode : Screen::Modes()) sizes.push_back(mode.size);
    const auto place = [](const QSize& size) { return std::pair(size.width(), size.height()); };
    // Equal sizes must stand side by side for std::unique to drop them; the present size is often
    // among the modes too.
    std::sort(sizes.begin(), sizes.end(), [&](auto& one, auto& other) { return place(one) < place(other); });
    sizes.erase(std::unique(sizes.begin(), sizes.end()), sizes.end());
    return sizes;
}

}  // namespace

QStringList SettingsDevice::Languages() {
    QStringList languages;
    for (const OfferedLanguage& one : OfferedLanguages()) languages << Translate("language." + one.code);
    return languages;
}

int SettingsDevice::Language() {
    const auto& offered = OfferedLanguages();
    const auto present = std::find_if(offered.begin(), offered.end(), [](const OfferedLanguage& one) {
        return one.language == Settings().Language;
    });
    // A language that is no longer offered shows as the first one.
    return present == offered.end() ? 0 : int(present - offered.begin());
}

void SettingsDevice::SetLanguage(int index) {
    Settings().SetLanguage(OfferedLanguages()[size_t(index)].language);
}

QString SettingsDevice::LanguageFlag() {
    return "UI/Localization/Flags/" + OfferedLanguages()[size_t(Language())].code;
}

QStringList SettingsDevice::Resolutions() {
    QStringList texts;
    for (const QSize& size : Sizes()) texts << QString("%1 x %2").arg(size.width()).arg(size.height());
    return texts;
}

int SettingsDevice::Resolution() {
    const auto sizes = Sizes();
    // The search can't fail, as Sizes() contains the chosen size.
    return int(std::find(sizes.begin(), sizes.end(), Chosen()) - sizes.begin());
}

void SettingsDevice::SetResolution(int index) {
    // Read before the setting changes, because the list depends on it. With modes 1280 x 720 and
    // 1920 x 1080 and a window of 1500 x 900 there are three places; once place 2 is chosen, the
    // window's size is gone and 1920 x 1080 stands at place 1.
    const QSize size = Sizes().at(size_t(index));
    Settings().Resolution = Grid<int32_t>(2, 2);
    Settings().Resolution.at(0, 0) = size.width();
    Settings().Resolution.at(1, 0) = size.height();
    ApplyResolution();
}

void SettingsDevice::ApplyResolution() {
    Screen::SetMode(Chosen(), Settings().Fullscreen);
}

QString SettingsDevice::VsyncText(float blanks) {
    static const QStringList kTexts = {"No Vsync", "Every V blank", "Every second V blank"};
    // The fraction is cut off, and a number outside 0 to 2 gives an empty text.
    return kTexts.value(int(blanks));
}

void SettingsDevice::SetModsQuality(int index) {
    Settings().ModsImageQuality = index;
    Mods::LoadAllMods();
}

void SettingsDevice::ApplyAll() {
    const PlayerSettings& settings = Settings();
    ApplyResolution();
    Screen::SetMaxFrameRate(settings.MaxFramerate);
    Screen::SetVerticalSync(settings.VsyncValue);
    CanvasRescaler::RescaleCanvases();
    if (SoundManager* sounds = SoundManager::instance) {
        sounds->ChangeUnitVolume(settings.UnitVolume);
        sounds->ChangeWeatherVolume(settings.WeatherVolume);
        sounds->ChangeMusicVolume(settings.MusicVolume);
        sounds->ChangeUIVolume_Slider(settings.UIVolume);
    }
    // The language must be set before the scene is translated, or the texts would be looked up in
    // the former one.
    LocalizationManager::SetLanguage(settings.Language);
    if (SceneTranslator::instance) SceneTranslator::instance->TranslateScene();
}
