/*
 * Holds the settings screen as data: groups of rows, each pairing the keys of its texts with the
 * kind of control that changes it. Most rows point to a member of PlayerSettings or Rules; the
 * lists bring functions that read and write their choice instead. Functions given as apply carry a
 * change on to the sound, the display or other settings. AllSettings gathers the pages in the
 * order of the screen, with the key bindings last, and Setting::IsRule tells from a row's kind and
 * member whether it is a rule of the game.
 */
#include "menus/settings_table.h"

#include "core/core_helpers.h"
#include "host/device.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "menus/settings_device.h"
#include "ui/canvas_rescaler.h"
#include "view/sound_manager.h"

namespace {

using S = PlayerSettings;
using enum Setting::Works;

// Cut off, as the player reads it.
QString Decimals(float value, int places) {
    return InFigures(double(Utils::Truncate(value, places)));
}
// Takes a share: 0.5 becomes the text 50, which goes on to the overload for text. Numbers that are
// percentages already must go to that overload directly, or 25 would read as 2500.
QString Percent(float share) {
    return Percent(QString::number(int(Utils::Truncate(share * 100, 0))));
}
QString Whole(float value) {
    return QString::number(int(value));
}

// ScaleSetting::apply is a plain function pointer and can't carry an object. With the member
// function as template argument, each volume gets a function of its own, which looks for the sound
// manager when it is called.
template <void (SoundManager::*change)(float)>
void Volume(float volume) {
    // Without a sound manager nobody is told; the setting itself is not touched here.
    if (SoundManager::instance) (SoundManager::instance->*change)(volume);
}

// The fields left out keep their defaults, so a volume changes while the slider is still being
// moved.
ScaleSetting VolumeOf(float S::*volume, void (*apply)(float)) {
    return {volume, 0, 1, Percent, apply};
}

// The computer players have one pace.
template <bool S::*pace>
void KeepOnePace() {
    S& settings = S::Instance();
    // This runs once the switch has changed. Turning one off leaves the others alone, so all three
    // may be off together.
    if (!(settings.*pace)) return;
    // With FastAI on, turning on IsAISlowMode clears FastAI and FastAllies. They are written
    // straight into the settings, without their own apply, so rows that show them need a refresh
    // afterwards.
    for (const auto other : {&S::FastAI, &S::FastAllies, &S::IsAISlowMode}) {
        if (other != pace) settings.*other = false;
    }
}

// The position in this list is the index that int(ModsImageQuality) chooses: a stored 2 shows as
// high. Reordering the texts would give saved choices another name.
QStringList Qualities() {
    return {Translate("quality.low"), Translate("quality.medium"), Translate("quality.high")};
}

// The language row leaves its meaning empty because its list brings one,
// GetActiveLocaleTranslator, which takes its place. The three switches for the pace of the
// computer players share KeepOnePace, each with its own member as the argument; a wrong one would
// clear the switch that was just turned on. Realistic unit naming is kept in Quick2RespondOption.
const SettingsPage kGame = {
    "txt-game",
    "gear",
    {{"txt-game language",
      {{"txt-language", "",
        ListSetting{SettingsDevice::Languages, SettingsDevice::Language, SettingsDevice::SetLanguage,
                    SettingsDevice::LanguageFlag, LocalizationManager::GetActiveLocaleTranslator}}}},
     {"txt-AI players",
      {{"tggl-follow AI moves", "tooltip-follow AI moves", SwitchSetting{&S::FollowAIMoves}},
       {"tggl-slow AI", "tooltip-slow AI", SwitchSetting{&S::IsAISlowMode, KeepOnePace<&S::IsAISlowMode>}},
       {"tggl-fast AI allies", "tooltip-fast AI allies",
        SwitchSetting{&S::FastAllies, KeepOnePace<&S::FastAllies>}},
       {"tggl-fast AI", "tooltip-fast AI", SwitchSetting{&S::FastAI, KeepOnePace<&S::FastAI>}}}},
     {"txt-units",
      {{"tggl-quick move", "tooltip-quick move", SwitchSetting{&S::IsQuickMovement}},
       {"tggl-realistic unit naming", "tooltip-realistic unit naming", SwitchSetting{&S::Quick2RespondOption},
        InNextBattle},
       {"tggl-unit suffix", "tooltip-unit suffix", SwitchSetting{&S::UnitSuffix}, InNextBattle}}},
     {"txt-save files",
      {{"sldr-autosaves amount", "tooltip-autosaves amount", ScaleSetting{&S::AutosavesAmount, 0, 20, Whole}},
       {"sldr-autosaves frequency", "tooltip-autosaves frequency",
        ScaleSetting{&S::AutosavesFrequency, 0, 20, Whole}},
       {"tggl-autosave on game focus lost", "tooltip-autosave on game focus lost",
        SwitchSetting{&S::AutosaveOnFocusLost}}}},
     {"btn-chat", {{"tggl-disable chat", "tooltip-disable chat", SwitchSetting{&S::PublicChatOFF}}}}}};

// Every row here counts as a rule for Setting::IsRule: the switches and scales point to members of
// Rules, the difficulty counts by its kind. A row that pointed to PlayerSettings would not be held
// while a game is played. A winter damage of 3 reads as x3; a random damage of 25 is a percentage
// already and so skips the overload for shares.
const SettingsPage kRules = {
    "txt-game rules",
    "scales",
    {{"txt-AI players", {{"txt-AI difficulty", "tooltip-difficulty", DifficultySetting{}}}},
     {"txt-recommended game rules",
      {{"tggl-historical focus", "tooltip-historical focus", SwitchSetting{&Rules::historicalFocus}},
       {"tggl-fog of war", "tooltip-fog of war", SwitchSetting{&Rules::fogOfWar}},
       {"tggl-bad weather", "tooltip-bad weather", SwitchSetting{&Rules::weather}},
       {"tggl-zone of control", "tooltip-zone of control", SwitchSetting{&Rules::zoneOfControl}},
       {"tggl-realistic supplies", "tooltip-realistic supplies", SwitchSetting{&Rules::complexSupplies}},
       {"tggl-upkeep", "tooltip-upkeep setting", SwitchSetting{&Rules::upkeep}},
       {"tggl-units production time", "tooltip-production takes time",
        SwitchSetting{&Rules::productionTakesTime}},
       {"tggl-manpower", "tooltip-manpower", SwitchSetting{&Rules::manpower}},
       {"tggl-finite manpower", "tooltip-finite manpower", SwitchSetting{&Rules::finiteManpower}},
       {"tggl-research", "tooltip-research", SwitchSetting{&Rules::research}},
       {"tggl-policies", "tooltip-policies", SwitchSetting{&Rules::policies}},
       {"tggl-partisans", "tooltip-partisans", SwitchSetting{&Rules::partisans}},
       {"tggl-overrun", "tooltip-overrun", SwitchSetting{&Rules::overrun}}}},
     {"txt-other game rules",
      {{"tggl-stricter FOW", "tooltip-stricter FOW", SwitchSetting{&Rules::stricterFogOfWar}},
       {"tggl-morale", "tooltip-morale", SwitchSetting{&Rules::morale}},
       {"tggl-unlimited supplies", "tooltip-unlimited supplies", SwitchSetting{&Rules::infiniteAmmoAndFuel}},
       {"tggl-realistic planes", "tooltip-realistic planes", SwitchSetting{&Rules::realisticPlanes}},
       {"tggl-one more tile planes", "tooltip-one more tile planes",
        SwitchSetting{&Rules::planeMoveAfterAttack}},
       {"tggl-no aa support air combat", "tooltip-no aa support air combat",
        SwitchSetting{&Rules::noAAsupportDuringAirFight}},
       {"tggl-damage reduction over time", "tooltip-damage reduction over time",
        SwitchSetting{&Rules::damageReductionRepeatedAttacks}},
       {"tggl-no prototypes", "tooltip-no prototypes", SwitchSetting{&Rules::prototypesDisabled}},
       {"txt-winter damage modifier", "tooltip-winter damage",
        ScaleSetting{&Rules::winterDamage, 0, 5, [](float value) { return 'x' + Whole(value); }}},
       {"txt-random damage modifier", "tooltip-random damage",
        ScaleSetting{&Rules::randomDamage, 0, 50, [](float value) { return Percent(Whole(value)); }}}}}}};

// The interface scale reads as 50 to 200 percent. Its last field, waitsForRelease, is set because
// rescaling moves the slider itself, and the same pointer position would then mean another value.
const SettingsPage kInterface = {
    "txt-interface",
    "layers",
    {{"txt-size",
      {{"txt-UI scale", "tooltip-UI scale",
        ScaleSetting{&S::UIScale, 0.5f, 2, Percent, [](float) { CanvasRescaler::RescaleCanvases(); },
                     true}}}},
     {"txt-hints",
      {{"tggl-tooltips", "tooltip-show tooltips", SwitchSetting{&S::ShowTooltips}},
       {"tggl-show tile infos", "tooltip-show tile infos", SwitchSetting{&S::ShowInfoTile}},
       {"tggl-show move path", "tooltip-show move path", SwitchSetting{&S::ShowUnitMovePath}},
       {"tggl-disable battle preview", "tooltip-disable battle preview",
        SwitchSetting{&S::HideBattlePreview}}}},
     {"txt-messages",
      {{"tggl-auto close popups", "tooltip-auto close popups", SwitchSetting{&S::AutomaticallyHidePopups}},
       {"tggl.skipTurnSummary", "tooltip-skip turn summary", SwitchSetting{&S::SkipEndTurnSummary}}}},
     {"txt-accessibility",
      {{"tggl-colorblind mode", "tooltip-colorblind mode", SwitchSetting{&S::ColorBlindMode}},
       {"tggl-more contrast", "tooltip-more contrast", SwitchSetting{&S::MoreContrastSelectedUnit}}}}}};

// The resolution names AtOnce, though it is the default, to reach the field behind it, isOffered,
// which leaves the row out on handheld devices. In the vsync row the two flags are
// waitsForRelease, off, and hasOwnText, on, so VsyncText stands without the caption. Frame rate
// and vsync come from a float slider and are cut to int before they go to Screen.
const SettingsPage kGraphics = {
    "txt-graphics",
    "picture",
    {{"txt-screen",
      {{"tggl-fullscreen", "tooltip-fullscreen",
        SwitchSetting{&S::Fullscreen, SettingsDevice::ApplyResolution}},
       {"txt-resolution", "tooltip-resolution",
        ListSetting{SettingsDevice::Resolutions, SettingsDevice::Resolution, SettingsDevice::SetResolution},
        AtOnce, [] { return !Device::IsHandheld(); }},
       {"txt-framerate", "tooltip-framerate",
        ScaleSetting{&S::MaxFramerate, 30, 240,
                     [](float value) { return Whole(value) + ' ' + Translate("txt-fps"); },
                     [](float value) { Screen::SetMaxFrameRate(int(value)); }}},
       {"txt-vsync", "tooltip-vsync",
        ScaleSetting{&S::VsyncValue, 0, 2, SettingsDevice::VsyncText,
                     [](float value) { Screen::SetVerticalSync(int(value)); }, false, true},
        AfterRestart}}},
     {"btn-map",
      {{"tggl-show borders", "tooltip-show borders", SwitchSetting{&S::ShowBorders}},
       {"tggl-clouds GFX", "tooltip-clouds GFX", SwitchSetting{&S::ShowClouds}},
       {"tggl-weather GFX", "tooltip-weather GFX", SwitchSetting{&S::IsWeatherParticles}},
       {"tggl-instant season change", "tooltip-instant season change",
        SwitchSetting{&S::InstantSeasonChange}},
       {"txt-camera background color", "tooltip-camera background", ColorSetting{&S::CameraBackgroundColor},
        InNextBattle}}},
     {"txt-units",
      {{"tggl-battle animations", "tooltip-battle animations", SwitchSetting{&S::BattleAnimations}},
       {"tggl-movementInertia", "tooltip-movementInertia", SwitchSetting{&S::IsMovementInertia}},
       {"tggl-censor offensive symbols", "tooltip-censor offensive symbols",
        SwitchSetting{&S::CensoredGermany}}}},
     {"txt-mods",
      {{"mods.imageQuality", "tooltip-mods image quality",
        ListSetting{Qualities, [] { return int(S::Instance().ModsImageQuality); },
                    SettingsDevice::SetModsQuality}}}}}};

// The size is cut to two places, so 0.459 reads as x0.45. The scale spans only 0.4, and a single
// place would hide most of the slider's movement.
const SettingsPage kCounters = {
    "txt-counters",
    "army",
    {{"txt-size",
      {{"txt-units size", "tooltip-units size",
        ScaleSetting{&S::UnitSize, 0.2f, 0.6f, [](float value) { return 'x' + Decimals(value, 2); }}}}},
     {"txt-appearance",
      {{"tggl-NATO icons by default", "tooltip-NATO icons by default", SwitchSetting{&S::UseNATObyDefault},
        InNextBattle},
       {"tggl-hide units stats", "tooltip-hide units stats", SwitchSetting{&S::HideUnitsStats}},
       {"tggl-show units number", "tooltip-units number", SwitchSetting{&S::ShowUnitsNumbersOnCounters}},
       {"tggl-hide enemy HP", "tooltip-hide enemy HP", SwitchSetting{&S::HideEnemyHP}},
       {"tggl-display units levels", "tooltip-display units levels",
        SwitchSetting{&S::DisplayUnitsLevelOnCounter}},
       {"tggl-displayShipNames", "tooltip-display ship names", SwitchSetting{&S::ShowShipNames}},
       {"tggl-hide core units visual", "tooltip-hide core units visual",
        SwitchSetting{&S::HideVisualCueCoreUnits}}}},
     {"txt-actions",
      {{"tggl-show unit out of actions", "tooltip-show unit out of actions",
        SwitchSetting{&S::UnitIsDoneIndicator}},
       {"tggl-inactive units blink", "tooltip-inactive units blink", SwitchSetting{&S::BlinkInactiveUnits}},
       {"tggl-always blink", "tooltip-always blink", SwitchSetting{&S::UnitsAlwaysBlink}}}}}};

// No row here has an apply: a change only reaches the setting, and the camera has to take it from
// there. A zoom factor of 2.57 reads as x2.5, but the text does not round the setting.
const SettingsPage kCamera = {
    "txt-camera",
    "eye",
    {{"txt-zoom",
      {{"txt-zoom speed", "tooltip-zoom speed",
        ScaleSetting{&S::ZoomFactor, 0.5f, 5, [](float value) { return 'x' + Decimals(value, 1); }}},
       {"tggl-inverted zoom", "tooltip-inverted zoom", SwitchSetting{&S::InvertedMouseSroll}},
       {"tggl-move to pos", "tooltip-move to pos", SwitchSetting{&S::MoveCameraToMousePosWhenZooming}}}},
     {"txt-movement",
      {{"tggl-move with edges", "tooltip-move with edges", SwitchSetting{&S::MoveCameraWithMouseOnEdge}},
       {"tggl-move with left click", "tooltip-move cam left click",
        SwitchSetting{&S::MoveCameraWithLeftClick}}}}}};

// The setting and the SoundManager function in a row must belong together, or a slider would store
// one volume and change another. The strings in FolderSetting are names of folders, not keys of
// texts.
const SettingsPage kAudio = {
    "txt-audio",
    "sound",
    {{"txt-volumes",
      {{"txt-music volume setting", "tooltip-music volume",
        VolumeOf(&S::MusicVolume, Volume<&SoundManager::ChangeMusicVolume>)},
       {"txt-units volume setting", "tooltip-units volume",
        VolumeOf(&S::UnitVolume, Volume<&SoundManager::ChangeUnitVolume>)},
       {"txt-weather volume setting", "tooltip-weather volume",
        VolumeOf(&S::WeatherVolume, Volume<&SoundManager::ChangeWeatherVolume>)},
       {"txt-UI volume setting", "tooltip-UI volume",
        VolumeOf(&S::UIVolume, Volume<&SoundManager::ChangeUIVolume_Slider>)}}},
     {"txt-own sounds",
      {{"tggl-disable vanilla soundtracks", "tooltip-disable vanilla musics",
        SwitchSetting{&S::DisableVanillaSoundtracks}, InNextBattle},
       {"txt-custom musics", "tooltip-custom musics", FolderSetting{"Custom musics"}},
       {"txt-custom unit sounds", "tooltip-custom unit sounds", FolderSetting{"Custom unit sounds"}}}}}};

}  // namespace

const std::vector<SettingsPage>& AllSettings() {
    // Copied once, on the first call, and unchanged until the program ends, so a SettingRow can
    // keep a pointer to its Setting. The first call must not come from the initialiser of a static
    // object in another file, where the constants above may not have been built yet.
    static const std::vector<SettingsPage> pages = {kGame,     kRules,  kInterface, kGraphics,
                                                    kCounters, kCamera, kAudio,     KeyBindings()};
    return pages;
}

// The type of the member pointer decides: int32_t Rules::* and int32_t PlayerSettings::* are
// different alternatives, though both lead to the same type of number.
bool Setting::IsRule() const {
    if (const auto* one = std::get_if<SwitchSetting>(&way))
        return std::holds_alternative<bool Rules::*>(one->option);
    if (const auto* one = std::get_if<ScaleSetting>(&way))
        return std::holds_alternative<int32_t Rules::*>(one->number);
    // The difficulty names no member, so its kind alone makes it a rule. Lists, colours, folders
    // and keys end here too and give false.
    return std::holds_alternative<DifficultySetting>(way);
}
