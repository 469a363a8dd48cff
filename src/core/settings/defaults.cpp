// What a new player starts with, and what the settings screen goes back to.
#include "core/settings/defaults.h"

#include "base/numbers.h"
#include "core/persistence/record.h"
#include "core/settings/scenario_generator_data.h"
#include "host/device.h"
#include "host/key_code.h"
#include "i18n/localization_manager.h"

namespace {

// The rules and options that are on.
constexpr Rules kRules = {.historicalFocus = true,
                          .fogOfWar = true,
                          .research = true,
                          .manpower = true,
                          .finiteManpower = true,
                          .policies = true,
                          .weather = true,
                          .partisans = true,
                          .overrun = true,
                          .productionTakesTime = true,
                          .complexSupplies = true,
                          .upkeep = true,
                          .zoneOfControl = true,
                          .difficulty = 2,
                          .winterDamage = 1};
// Reset switches these on. An option that isn't listed keeps the value that a new PlayerSettings
// gives it.
constexpr bool PlayerSettings::*kOptions[] = {&PlayerSettings::ShuffleMusics,
                                              &PlayerSettings::FollowAIMoves,
                                              &PlayerSettings::ShowClouds,
                                              &PlayerSettings::IsWeatherParticles,
                                              &PlayerSettings::ShowBorders,
                                              &PlayerSettings::BlinkInactiveUnits,
                                              &PlayerSettings::MoveCameraToMousePosWhenZooming,
                                              &PlayerSettings::ShowTooltips,
                                              &PlayerSettings::ShowInfoTile,
                                              &PlayerSettings::DisplayUnitsLevelOnCounter,
                                              &PlayerSettings::AutomaticallyHidePopups,
                                              &PlayerSettings::UnitIsDoneIndicator,
                                              &PlayerSettings::CensoredGermany,
                                              &PlayerSettings::ShowUnitMovePath,
                                              &PlayerSettings::AutosaveOnFocusLost,
                                              &PlayerSettings::ShowShipNames,
                                              &PlayerSettings::IsMovementInertia,
                                              &PlayerSettings::BattleAnimations,
                                              &PlayerSettings::UnitSuffix};

// The pointer to a member names the setting without an object, so one table serves the live
// settings and the copies made below.
struct Binding {
    KeyCode PlayerSettings::*action;
    KeyCode key;
};
// The basic layout, which SetKeys applies before any changes for a language. Several actions may
// share a key: S moves the camera and changes a submarine's state. IsChosen goes through this
// table only, so an action without an entry always counts as the player's own choice there.
constexpr Binding kKeys[] = {
    {&PlayerSettings::MoveCameraUp, KeyCode::W},
    {&PlayerSettings::MoveCameraDown, KeyCode::S},
    {&PlayerSettings::MoveCameraLeft, KeyCode::A},
    {&PlayerSettings::MoveCameraRight, KeyCode::D},
    {&PlayerSettings::ZoomInCamera, KeyCode::KeypadPlus},
    {&PlayerSettings::ZoomOutCamera, KeyCode::KeypadMinus},
    {&PlayerSettings::MoveOverlayUp, KeyCode::UpArrow},
    {&PlayerSettings::MoveOverlayDown, KeyCode::DownArrow},
    {&PlayerSettings::MoveOverlayLeft, KeyCode::LeftArrow},
    {&PlayerSettings::MoveOverlayRight, KeyCode::RightArrow},
    {&PlayerSettings::ScaleOverlayUp, KeyCode::PageUp},
    {&PlayerSettings::ScaleOverlayDown, KeyCode::PageDown},
    {&PlayerSettings::IncreaseOverlayOpacity, KeyCode::E},
    {&PlayerSettings::DecreaseOverlayOpacity, KeyCode::Q},
    {&PlayerSettings::NextUnit, KeyCode::RightBracket},
    {&PlayerSettings::PreviousUnit, KeyCode::LeftBracket},
    {&PlayerSettings::NextUnitAir, KeyCode::Alpha2},
    {&PlayerSettings::NextUnitNaval, KeyCode::Alpha3},
    {&PlayerSettings::NextUnitGround, KeyCode::Alpha1},
    {&PlayerSettings::FocusOnSelectedUnit, KeyCode::F},
    {&PlayerSettings::SwitchNATOGraphics, KeyCode::N},
    {&PlayerSettings::ShowBuilding, KeyCode::Slash},
    {&PlayerSettings::Quicksave, KeyCode::F5},
    {&PlayerSettings::Quickload, KeyCode::F6},
    {&PlayerSettings::ManageMinimap, KeyCode::F8},
    {&PlayerSettings::ShowHideGroundAirUnit, KeyCode::Tab},
    {&PlayerSettings::ChangeParatroopersState, KeyCode::P},
    {&PlayerSettings::ChangeSubmarineState, KeyCode::S},
    {&PlayerSettings::SetDefensive, KeyCode::D},
    {&PlayerSettings::SetUnitAsGoal, KeyCode::G},
    {&PlayerSettings::MoveUnit, KeyCode::Mouse0},
    {&PlayerSettings::AttackUnit, KeyCode::Mouse0},
    {&PlayerSettings::ShowUnitHistory, KeyCode::Mouse1},
    {&PlayerSettings::EyedropperTile, KeyCode::I},
    {&PlayerSettings::HideAllUnits, KeyCode::H},
    {&PlayerSettings::PutUnitToSleep, KeyCode::Z},
    {&PlayerSettings::ResupplyManpower, KeyCode::Keypad0},
    {&PlayerSettings::ResupplyAmmo, KeyCode::Keypad1},
    {&PlayerSettings::ResupplyFuel, KeyCode::Keypad2},
    {&PlayerSettings::ResupplyAmmoAndFuel, KeyCode::Keypad3},
    {&PlayerSettings::Disband, KeyCode::Delete},
    {&PlayerSettings::SkipUnit, KeyCode::Space},
    {&PlayerSettings::UnselectUnit, KeyCode::Mouse1},
    {&PlayerSettings::Waypoints, KeyCode::LeftControl},
    {&PlayerSettings::Disengage, KeyCode::LeftAlt},
    {&PlayerSettings::Undo, KeyCode::U},
    {&PlayerSettings::EndTurn, KeyCode::T},
    {&PlayerSettings::Objectives, KeyCode::O},
    {&PlayerSettings::ToggleOrderOfBattle, KeyCode::L},
    {&PlayerSettings::PauseGame, KeyCode::P},
    {&PlayerSettings::TogglePoliticalMap, KeyCode::M},
    {&PlayerSettings::ShowHideUI, KeyCode::F10},
    {&PlayerSettings::TimeSpeedUp, KeyCode::Plus},
    {&PlayerSettings::TimeSlowDown, KeyCode::Minus},
    {&PlayerSettings::ToggleSuppliesMap, KeyCode::F9},
};
// Each action here needs an entry in kKeys, since DefaultOf looks it up there. None of them is
// changed for a language, so the basic key is right on all keyboards.
constexpr KeyCode PlayerSettings::*kNeededKeys[] = {
    &PlayerSettings::PauseGame,    &PlayerSettings::Objectives, &PlayerSettings::Disengage,
    &PlayerSettings::MoveUnit,     &PlayerSettings::AttackUnit, &PlayerSettings::ShowUnitHistory,
    &PlayerSettings::UnselectUnit, &PlayerSettings::Waypoints,  &PlayerSettings::Undo,
};
// Languages whose keyboards write brackets only together with other keys.
constexpr GameLanguages kWithoutBrackets[] = {GameLanguages::CA, GameLanguages::CZ, GameLanguages::DE,
                                              GameLanguages::ES, GameLanguages::FI, GameLanguages::FR,
                                              GameLanguages::IT, GameLanguages::NL, GameLanguages::NO,
                                              GameLanguages::PT, GameLanguages::SE, GameLanguages::TR};
// French is among the languages that get these too, but its own table then replaces the period
// with a semicolon and leaves the comma.
constexpr Binding kInsteadOfBrackets[] = {
    {&PlayerSettings::NextUnit, KeyCode::Period},
    {&PlayerSettings::PreviousUnit, KeyCode::Comma},
};
// French keyboards have other letters where the camera's keys are, and actions of those letters take the
// freed ones. Beside the comma they have a semicolon.
constexpr Binding kFrenchKeys[] = {
    {&PlayerSettings::MoveCameraUp, KeyCode::Z},     {&PlayerSettings::MoveCameraLeft, KeyCode::Q},
    {&PlayerSettings::PutUnitToSleep, KeyCode::W},   {&PlayerSettings::DecreaseOverlayOpacity, KeyCode::A},
    {&PlayerSettings::NextUnit, KeyCode::Semicolon},
};
// Older programs gave `action` the key of `other`.
struct SharedKey {
    // This is the action that moves to another key; `other` keeps the one they shared.
    KeyCode PlayerSettings::*action;
    KeyCode PlayerSettings::*other;
    KeyCode key;  // the key that `action` has now
};
// The last two rows give keys of the French layout. If sleep and camera up are both on Z, sleep
// moves to W, the key that kFrenchKeys has for it.
constexpr SharedKey kOnceShared[] = {
    {&PlayerSettings::EndTurn, &PlayerSettings::Disband, KeyCode::T},
    {&PlayerSettings::ManageMinimap, &PlayerSettings::TogglePoliticalMap, KeyCode::F8},
    {&PlayerSettings::PutUnitToSleep, &PlayerSettings::MoveCameraUp, KeyCode::W},
    {&PlayerSettings::DecreaseOverlayOpacity, &PlayerSettings::MoveCameraLeft, KeyCode::A},
};

// Settings without a default: they belong to the player, not to the game.
const QStringList kKept = {"PrototypesDisabled", "UserId",          "Username",         "Email",
                           "AvatarData",         "JumpLeftSideMap", "JumpRightSideMap", "JumpUpSideMap",
                           "JumpDownSideMap",    "ToggleAISpeed",   "ActiveMods",       "CompletedScenarioz",
                           "_modDataBag"};

// Gives the key of the basic layout, whatever the language. The action must be in kKeys, because
// the result of the search is read without a check.
KeyCode DefaultOf(KeyCode PlayerSettings::*action) {
    return std::find_if(std::begin(kKeys), std::end(kKeys),
                        [action](const Binding& one) { return one.action == action; })
        ->key;
}

// As the keyboards of the language have them
void SetKeys(PlayerSettings& settings) {
    // The language must be set before the call, as it alone decides which tables apply.
    const GameLanguages language = settings.Language;
    // The basic keys go in first because the later tables hold only the differences and write over
    // them.
    for (const auto& [action, key] : kKeys) settings.*action = key;
    if (std::ranges::find(kWithoutBrackets, language) != std::end(kWithoutBrackets)) {
        for (const auto& [action, key] : kInsteadOfBrackets) settings.*action = key;
    }
    // This has to follow the brackets' replacement: NextUnit goes from the right bracket to the
    // period and then to the semicolon.
    if (language == GameLanguages::FR) {
        for (const auto& [action, key] : kFrenchKeys) settings.*action = key;
    }
    if (language == GameLanguages::CZ) settings.TimeSpeedUp = KeyCode::Equals;  // "+" is on the key of the 1
}

// Values that are the same on every device; those that depend on it are in SetByDevice.
void SetValues(PlayerSettings& settings) {
    settings.UnitVolume = settings.WeatherVolume = settings.MusicVolume = settings.UIVolume = 0.5f;
    settings.UnitSize = 0.37f;
    settings.ZoomFactor = 2;
    settings.AutosavesAmount = 5;
    settings.AutosavesFrequency = 1;
    settings.CameraBackgroundColor = "#000000";
    settings.ChatChannel = "English";
    settings.DefaultServerRegion = "EU";
    settings.LastChatMentionTime = Date::now();
    // Each call makes a new object, so settings filled separately don't share generator data.
    settings.ScenarioGeneratorData =
        std::make_shared<ScenarioGeneratorData>(ScenarioGeneratorData::CreateDefault());
}

// Also sets the language, which SetKeys reads, so Reset calls this first.
void SetByDevice(PlayerSettings& settings) {
    settings.GameVersion = Device::ProgramVersion();
    settings.Language = LocalizationManager::GetSupportedLanguageCode();
    settings.UIScale = Defaults::UIScale();
    settings.Resolution = Defaults::Resolution();
    // A screen of 360 Hz gets 240, and one that reports 0 gets 30.
    settings.MaxFramerate = std::clamp(Truncate<int32_t>(Screen::CurrentMode().refreshRate), 30, 240);
    const int memory = Device::MemoryMegabytes();
    // With 8192 megabytes the quality is 2, with 4096 it is 1 and with 2048 it is 0. Exactly 6000
    // still gives 1, and 3000 is the least that does.
    settings.ModsImageQuality = memory > 6000 ? 2 : memory > 2999 ? 1 : 0;
}

}  // namespace

// A width of 1920 gives 1 and 2560 gives about 1.33. Below 960 the scale stays at 0.5, above 3840
// at 2.
float Defaults::UIScale() {
    return std::clamp(float(Screen::Size().width()) / 1920.0f, 0.5f, 2.0f);
}

// The width goes to (0, 0) and the height to (1, 0); the other two cells aren't written.
Grid<int32_t> Defaults::Resolution() {
    Grid<int32_t> resolution(2, 2);
    resolution.at(0, 0) = Screen::Size().width();
    resolution.at(1, 0) = Screen::Size().height();
    return resolution;
}

// Changes only the settings passed in. Rows are handled in order, so a later one sees the keys
// that an earlier one has moved.
void Defaults::PartSharedKeys(PlayerSettings& settings) {
    for (const auto& [action, other, key] : kOnceShared) {
        // Two actions without a key are equal as well, but they share nothing, and an action that
        // the player has left empty stays so.
        if (settings.*action != KeyCode::None && settings.*action == settings.*other) settings.*action = key;
    }
}

// Tells whether the player has put an action on this key himself. With Undo moved to Space the
// answer for Space is yes, although SkipUnit has that key by default.
bool Defaults::IsChosen(KeyCode key) {
    // Both are copies, so the live settings stay as they are. The second keeps the player's
    // language, which gives SetKeys the right layout to compare with.
    PlayerSettings own = PlayerSettings::Instance(), usual = own;
    SetKeys(usual);
    for (const Binding& one : kKeys) {
        // Actions still on their usual key are emptied in the copy, so the question below finds
        // only those that the player has changed.
        if (own.*one.action == usual.*one.action) own.*one.action = KeyCode::None;
    }
    return own.HasActionOn(key);
}

// Call it once settings.Language is the new language; `before` is the one it replaces. Only these
// three actions follow the change: letters such as the camera's keys stay where they are.
void Defaults::ReplaceSigns(PlayerSettings& settings, GameLanguages before) {
    const auto actions = {&PlayerSettings::NextUnit, &PlayerSettings::PreviousUnit,
                          &PlayerSettings::TimeSpeedUp};
    // One copy gets the usual keys of the new language, the other those of the former.
    PlayerSettings fresh = settings, former = settings;
    former.Language = before;
    SetKeys(fresh);
    SetKeys(former);
    for (const auto action : actions) {
        // A key that differs from the former language's default was chosen by the player and is
        // kept.
        const bool isOwn = settings.*action != former.*action;
        // A change to German moves NextUnit from the right bracket to the period, unless some
        // action already uses the period; then the bracket stays. Where both languages have the
        // same key, the action itself already holds it and nothing changes.
        if (!isOwn && !settings.HasActionOn(fresh.*action)) settings.*action = fresh.*action;
    }
}

// Fills in only actions that have no key; one that the player has moved elsewhere stays there.
void Defaults::BindNeededKeys(PlayerSettings& settings) {
    for (const auto action : kNeededKeys) {
        if (settings.*action == KeyCode::None) settings.*action = DefaultOf(action);
    }
}

// Builds a complete set of defaults aside and then copies it into the live settings member by
// member, so that the kept ones can be left out.
void PlayerSettings::Reset() {
    // Whatever the steps below don't set goes back to its initial value in the class.
    PlayerSettings fresh;
    fresh.ownRules = kRules;
    for (const auto option : kOptions) fresh.*option = true;
    SetValues(fresh);
    SetByDevice(fresh);
    // Must come after SetByDevice: before it, the language isn't yet the device's, and the keys
    // would follow the wrong layout.
    SetKeys(fresh);
    // Only members that the record lists as stored are reset; any others keep their present value.
    for (const Member& member : record().storedMembers()) {
        // Matched by the record's name, so a setting renamed there but not in kKept would lose the
        // player's value.
        if (kKept.contains(member.name)) continue;
        // The same member is found in both objects, and its type does the copying, so this loop
        // needs no list of settings.
        member.type->assign(member.in(&Instance()), member.in(&fresh));
    }
}
