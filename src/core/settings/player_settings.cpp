/*
 * Describes the player's settings as a table of named members and works on them through it. The
 * table serves two purposes: it gives each option its stored name, and it lets key bindings be
 * found by the name of their action, so that GetKey, SetKey and HasActionOn need no list of their
 * own. The rules in ownRules appear in the table as if they were direct members. The other methods
 * change the settings in memory; of those here, only SetLanguage also saves and updates what is on
 * the screen.
 */
#include "core/settings/player_settings.h"

#include "base/log.h"
#include "core/persistence/mod_property_bag.h"
#include "core/persistence/record.h"
#include "core/settings/defaults.h"
#include "core/settings/scenario_generator_data.h"
#include "host/key_code.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"

// Hands out the same object on each call, built on the first one. It does not load anything
// itself, so Load or Reset has to run before the values mean something.
PlayerSettings& PlayerSettings::Instance() {
    static PlayerSettings settings;
    return settings;
}

namespace {

// The player's own rules are stored one by one among the rest.
template <typename T>
Member Property(const char* name, T Rules::*rule) {
    // A pointer to member cannot be turned into a number directly, so the distance is measured on
    // a real object, whose values are never read. Property runs while record() is still building
    // its table, so constructing PlayerSettings must not call record(): entering a static again
    // during its own initialization is undefined.
    static const PlayerSettings settings;
    // Counted from the start of PlayerSettings, not of Rules, because the table is applied to
    // whole settings objects. As ownRules is the first data member, a rule 4 bytes into Rules gets
    // 4; with 8 bytes of other members put before ownRules it would get 12, with no change needed
    // here.
    const auto offset =
        reinterpret_cast<const char*>(&(settings.ownRules.*rule)) - reinterpret_cast<const char*>(&settings);
    // The type is kept as an address, and KeyMember and HasActionOn recognise key bindings by
    // comparing that address.
    return {name, Member::Storage::Property, &ValueTypeOf<T>(), offset};
}

}  // namespace

// Entries that point into Rules go through the Property above and end up in ownRules; the rest
// point to members of PlayerSettings itself. The texts are the stored names, odd spellings such as
// "CompletedScenarioz" included, and must stay as they are for existing files to match. A rule's
// name here need not resemble its member or its name in a game's save: research is "TechTree" here
// and "researchON" there.
const RecordType& PlayerSettings::record() {
    // For key bindings the text is also the action name that callers give to GetKey and SetKey, so
    // changing one breaks those calls as well as old files. An option without a line here is
    // unknown to the table, and a key without one cannot be found by name.
    static const RecordType type = RecordType::of<PlayerSettings>(
        "PlayerSettings", RecordType::Class,
        {
            Property("GameVersion", &PlayerSettings::GameVersion),
            Property("Language", &PlayerSettings::Language),
            Property("UnitVolume", &PlayerSettings::UnitVolume),
            Property("WeatherVolume", &PlayerSettings::WeatherVolume),
            Property("MusicVolume", &PlayerSettings::MusicVolume),
            Property("UIVolume", &PlayerSettings::UIVolume),
            Property("UnitSize", &PlayerSettings::UnitSize),
            Property("UnitsAlwaysBlink", &PlayerSettings::UnitsAlwaysBlink),
            Property("InvertedMouseSroll", &PlayerSettings::InvertedMouseSroll),
            Property("DifficultyLevel", &Rules::difficulty),
            Property("VsyncValue", &PlayerSettings::VsyncValue),
            Property("WinterDamageValue", &Rules::winterDamage),
            Property("MaxFramerate", &PlayerSettings::MaxFramerate),
            Property("RandomDamageModifier", &Rules::randomDamage),
            Property("AutosavesAmount", &PlayerSettings::AutosavesAmount),
            Property("AutosavesCurrent", &PlayerSettings::AutosavesCurrent),
            Property("AutosavesFrequency", &PlayerSettings::AutosavesFrequency),
            Property("FollowAIMoves", &PlayerSettings::FollowAIMoves),
            Property("MoveCameraWithMouseOnEdge", &PlayerSettings::MoveCameraWithMouseOnEdge),
            Property("ShowTooltips", &PlayerSettings::ShowTooltips),
            Property("ShowInfoTile", &PlayerSettings::ShowInfoTile),
            Property("IsAISlowMode", &PlayerSettings::IsAISlowMode),
            Property("ComplexSupplies", &Rules::complexSupplies),
            Property("IsMorale", &Rules::morale),
            Property("IsQuickMovement", &PlayerSettings::IsQuickMovement),
            Property("IsFogOfWar", &Rules::fogOfWar),
            Property("IsInfiniteAmmoAndFuel", &Rules::infiniteAmmoAndFuel),
            Property("ShowClouds", &PlayerSettings::ShowClouds),
            Property("Fullscreen", &PlayerSettings::Fullscreen),
            Property("IsWeather", &Rules::weather),
            Property("ISHistoricalFocus", &Rules::historicalFocus),
            Property("IsWeatherParticles", &PlayerSettings::IsWeatherParticles),
            Property("ShowBorders", &PlayerSettings::ShowBorders),
            Property("OneMoreTilePlanes", &Rules::planeMoveAfterAttack),
            Property("BlinkInactiveUnits", &PlayerSettings::BlinkInactiveUnits),
            Property("Overrun", &Rules::overrun),
            Property("Policies", &Rules::policies),
            Property("Manpower", &Rules::manpower),
            Property("ZoneOfControl", &Rules::zoneOfControl),
            Property("ColorBlindMode", &PlayerSettings::ColorBlindMode),
            Property("PublicChatOFF", &PlayerSettings::PublicChatOFF),
            Property("FastAllies", &PlayerSettings::FastAllies),
            Property("HideBattlePreview", &PlayerSettings::HideBattlePreview),
            Property("DisableVanillaSoundtracks", &PlayerSettings::DisableVanillaSoundtracks),
            Property("DisplayUnitsLevelOnCounter", &PlayerSettings::DisplayUnitsLevelOnCounter),
            Property("DamageReductionRepeatedAttacks", &Rules::damageReductionRepeatedAttacks),
            Property("UIScale", &PlayerSettings::UIScale),
            Property("ZoomFactor", &PlayerSettings::ZoomFactor),
            Property("Resolution", &PlayerSettings::Resolution),
            Property("ModsImageQuality", &PlayerSettings::ModsImageQuality),
            Property("MoveCameraToMousePosWhenZooming", &PlayerSettings::MoveCameraToMousePosWhenZooming),
            Property("MoreContrastSelectedUnit", &PlayerSettings::MoreContrastSelectedUnit),
            Property("AutomaticallyHidePopups", &PlayerSettings::AutomaticallyHidePopups),
            Property("Quick2RespondOption", &PlayerSettings::Quick2RespondOption),
            Property("UnitSuffix", &PlayerSettings::UnitSuffix),
            Property("TechTree", &Rules::research),
            Property("RealisticPlanes", &Rules::realisticPlanes),
            Property("Partisans", &Rules::partisans),
            Property("HideUnitsStats", &PlayerSettings::HideUnitsStats),
            Property("ProductionTakesTime", &Rules::productionTakesTime),
            Property("UnitIsDoneIndicator", &PlayerSettings::UnitIsDoneIndicator),
            Property("MoveCameraWithLeftClick", &PlayerSettings::MoveCameraWithLeftClick),
            Property("FastAI", &PlayerSettings::FastAI),
            Property("ShowUnitsNumbersOnCounters", &PlayerSettings::ShowUnitsNumbersOnCounters),
            Property("HideVisualCueCoreUnits", &PlayerSettings::HideVisualCueCoreUnits),
            Property("InstantSeasonChange", &PlayerSettings::InstantSeasonChange),
            Property("Upkeep", &Rules::upkeep),
            Property("CensoredGermany", &PlayerSettings::CensoredGermany),
            Property("ShowUnitMovePath", &PlayerSettings::ShowUnitMovePath),
            Property("FiniteManpower", &Rules::finiteManpower),
            Property("PrototypesDisabled", &Rules::prototypesDisabled),
            Property("NoAAsupportDuringAirFight", &Rules::noAAsupportDuringAirFight),
            Property("UseNATObyDefault", &PlayerSettings::UseNATObyDefault),
            Property("StricterFogOfWar", &Rules::stricterFogOfWar),
            Property("HideEnemyHP", &PlayerSettings::HideEnemyHP),
            Property("AutosaveOnFocusLost", &PlayerSettings::AutosaveOnFocusLost),
            Property("ShuffleMusics", &PlayerSettings::ShuffleMusics),
            Property("SkipEndTurnSummary", &PlayerSettings::SkipEndTurnSummary),
            Property("ShowShipNames", &PlayerSettings::ShowShipNames),
            Property("IsMovementInertia", &PlayerSettings::IsMovementInertia),
            Property("BattleAnimations", &PlayerSettings::BattleAnimations),
            Property("CameraBackgroundColor", &PlayerSettings::CameraBackgroundColor),
            Property("ChatChannel", &PlayerSettings::ChatChannel),
            Property("DefaultServerRegion", &PlayerSettings::DefaultServerRegion),
            Property("ScenarioGeneratorData", &PlayerSettings::ScenarioGeneratorData),
            Property("UserId", &PlayerSettings::UserId),
            Property("Username", &PlayerSettings::Username),
            Property("Email", &PlayerSettings::Email),
            Property("Password", &PlayerSettings::Password),
            Property("AvatarData", &PlayerSettings::AvatarData),
            Property("MoveCameraUp", &PlayerSettings::MoveCameraUp),
            Property("MoveCameraDown", &PlayerSettings::MoveCameraDown),
            Property("MoveCameraLeft", &PlayerSettings::MoveCameraLeft),
            Property("MoveCameraRight", &PlayerSettings::MoveCameraRight),
            Property("ZoomInCamera", &PlayerSettings::ZoomInCamera),
            Property("ZoomOutCamera", &PlayerSettings::ZoomOutCamera),
            Property("MoveOverlayUp", &PlayerSettings::MoveOverlayUp),
            Property("MoveOverlayDown", &PlayerSettings::MoveOverlayDown),
            Property("MoveOverlayLeft", &PlayerSettings::MoveOverlayLeft),
            Property("MoveOverlayRight", &PlayerSettings::MoveOverlayRight),
            Property("ScaleOverlayUp", &PlayerSettings::ScaleOverlayUp),
            Property("ScaleOverlayDown", &PlayerSettings::ScaleOverlayDown),
            Property("IncreaseOverlayOpacity", &PlayerSettings::IncreaseOverlayOpacity),
            Property("DecreaseOverlayOpacity", &PlayerSettings::DecreaseOverlayOpacity),
            Property("NextUnit", &PlayerSettings::NextUnit),
            Property("PreviousUnit", &PlayerSettings::PreviousUnit),
            Property("NextUnitAir", &PlayerSettings::NextUnitAir),
            Property("NextUnitNaval", &PlayerSettings::NextUnitNaval),
            Property("NextUnitGround", &PlayerSettings::NextUnitGround),
            Property("FocusOnSelectedUnit", &PlayerSettings::FocusOnSelectedUnit),
            Property("SwitchNATOGraphics", &PlayerSettings::SwitchNATOGraphics),
            Property("ShowBuilding", &PlayerSettings::ShowBuilding),
            Property("Quicksave", &PlayerSettings::Quicksave),
            Property("Quickload", &PlayerSettings::Quickload),
            Property("ManageMinimap", &PlayerSettings::ManageMinimap),
            Property("ShowHideGroundAirUnit", &PlayerSettings::ShowHideGroundAirUnit),
            Property("ChangeParatroopersState", &PlayerSettings::ChangeParatroopersState),
            Property("ChangeSubmarineState", &PlayerSettings::ChangeSubmarineState),
            Property("SetDefensive", &PlayerSettings::SetDefensive),
            Property("SetUnitAsGoal", &PlayerSettings::SetUnitAsGoal),
            Property("MoveUnit", &PlayerSettings::MoveUnit),
            Property("AttackUnit", &PlayerSettings::AttackUnit),
            Property("ShowUnitHistory", &PlayerSettings::ShowUnitHistory),
            Property("EyedropperTile", &PlayerSettings::EyedropperTile),
            Property("HideAllUnits", &PlayerSettings::HideAllUnits),
            Property("PutUnitToSleep", &PlayerSettings::PutUnitToSleep),
            Property("ResupplyManpower", &PlayerSettings::ResupplyManpower),
            Property("ResupplyAmmo", &PlayerSettings::ResupplyAmmo),
            Property("ResupplyFuel", &PlayerSettings::ResupplyFuel),
            Property("ResupplyAmmoAndFuel", &PlayerSettings::ResupplyAmmoAndFuel),
            Property("Disband", &PlayerSettings::Disband),
            Property("SkipUnit", &PlayerSettings::SkipUnit),
            Property("UnselectUnit", &PlayerSettings::UnselectUnit),
            Property("Waypoints", &PlayerSettings::Waypoints),
            Property("Disengage", &PlayerSettings::Disengage),
            Property("Undo", &PlayerSettings::Undo),
            Property("EndTurn", &PlayerSettings::EndTurn),
            Property("Objectives", &PlayerSettings::Objectives),
            Property("ToggleOverlay", &PlayerSettings::ToggleOverlay),
            Property("ToggleOrderOfBattle", &PlayerSettings::ToggleOrderOfBattle),
            Property("PauseGame", &PlayerSettings::PauseGame),
            Property("JumpLeftSideMap", &PlayerSettings::JumpLeftSideMap),
            Property("JumpRightSideMap", &PlayerSettings::JumpRightSideMap),
            Property("JumpUpSideMap", &PlayerSettings::JumpUpSideMap),
            Property("JumpDownSideMap", &PlayerSettings::JumpDownSideMap),
            Property("TogglePoliticalMap", &PlayerSettings::TogglePoliticalMap),
            Property("ShowHideUI", &PlayerSettings::ShowHideUI),
            Property("SelectPen", &PlayerSettings::SelectPen),
            Property("SelectEraser", &PlayerSettings::SelectEraser),
            Property("ToggleAISpeed", &PlayerSettings::ToggleAISpeed),
            Property("TimeSpeedUp", &PlayerSettings::TimeSpeedUp),
            Property("TimeSlowDown", &PlayerSettings::TimeSlowDown),
            Property("ToggleSuppliesMap", &PlayerSettings::ToggleSuppliesMap),
            Property("ActiveMods", &PlayerSettings::ActiveMods),
            Property("Friends", &PlayerSettings::Friends),
            Property("CompletedScenarioz", &PlayerSettings::CompletedScenarioz),
            Property("LastChatMentionTime", &PlayerSettings::LastChatMentionTime),
            Property("ChatMentions", &PlayerSettings::ChatMentions),
            Field("_modDataBag", &PlayerSettings::_modDataBag),
        });
    return type;
}

// The order matters: first the settings, then the translations, then the visible scene, and the
// file last, so that trouble with writing cannot keep the new language off the screen.
void PlayerSettings::SetLanguage(GameLanguages gameLanguage) {
    // The member is changed before ReplaceSigns runs, since that function is handed only the old
    // language and has to find the new one in the settings.
    const GameLanguages before = std::exchange(Language, gameLanguage);
    // Choosing the current language again leaves the keys alone, but the steps below still run.
    // The keys are replaced before Save, so that the file gets the language and its matching keys
    // together.
    if (before != gameLanguage) Defaults::ReplaceSigns(*this, before);
    // Has to come before TranslateScene, which would otherwise fill the scene with texts of the
    // old language.
    LocalizationManager::SetLanguage(gameLanguage);
    // There may be no translator yet, for instance when the language is set before a scene exists;
    // then only the scene's update is left out.
    if (SceneTranslator::instance) SceneTranslator::instance->TranslateScene();
    // A failure only means that the next start has the old language.
    Log::Guard("PlayerSettings::SetLanguage", Save);
}

// Each call uses up a number, so call it once for each autosave. The new position is kept in
// memory only, until the settings are next saved.
int32_t PlayerSettings::GetNextAutosaveNumber() {
    // Slots count from 1 and wrap around. With 3 slots and a start at 0, the calls give 1, 2, 3,
    // 1. If the player lowers the amount from 5 to 2 while slot 4 is current, 4 < 2 fails and the
    // next is 1. An amount of 0 gives 1 each time.
    AutosavesCurrent = AutosavesCurrent < AutosavesAmount ? AutosavesCurrent + 1 : 1;
    return AutosavesCurrent;
}

// Difficulties count from 1 and the list from 0, so 1 becomes index 0, "txt-easy", and 4 becomes
// index 3, "txt-hardcore". Values outside the list, such as 0 or 5, are shown as normal instead of
// failing.
QString PlayerSettings::GetLocalizedDifficulty(int32_t difficultyValue) {
    // The order is the meaning: a key's position plus 1 is its difficulty value.
    static const QStringList kKeys = {"txt-easy", "txt-normal", "txt-hard", "txt-hardcore"};
    return Translate(kKeys.value(difficultyValue - 1, "txt-normal"));
}

namespace {

// Looks up an action in the table for GetKey and SetKey, and gives null both for an unknown name
// and for an option that is not a key.
const Member* KeyMember(const QString& action) {
    const Member* member = PlayerSettings::record().find(action);
    // This test is what makes the casts in GetKey and SetKey valid. Without it, a name such as
    // "UnitVolume" would be found, and its float would be read or overwritten as a KeyCode.
    return member && member->type == &ValueTypeOf<KeyCode>() ? member : nullptr;
}

}  // namespace

// A misspelt action also gives KeyCode::None, so the caller cannot tell it from an action that has
// no key.
KeyCode PlayerSettings::GetKey(const QString& action) const {
    const Member* member = KeyMember(action);
    return member ? *static_cast<const KeyCode*>(member->in(this)) : KeyCode::None;
}

// A name that is not a key binding is ignored without notice. The key is not taken away from other
// actions that hold it, so ask HasActionOn first where that matters. Nothing is written to the
// file here.
void PlayerSettings::SetKey(const QString& action, KeyCode key) {
    if (const Member* member = KeyMember(action)) *static_cast<KeyCode*>(member->in(this)) = key;
}

// Goes through the whole table, so a new key binding is covered as soon as it has its line in
// record(). Asking for KeyCode::None tells whether some action is still without a key.
bool PlayerSettings::HasActionOn(KeyCode key) const {
    return std::ranges::any_of(record().members(), [&](const Member& member) {
        // The type is compared first, because only then may the member be read as a KeyCode; the
        // table also holds texts, numbers and lists.
        return member.type == &ValueTypeOf<KeyCode>() && *static_cast<const KeyCode*>(member.in(this)) == key;
    });
}

// The list is dropped as a whole, not message by message, so a recent mention goes together with
// the old ones.
void PlayerSettings::CheckNeedRefreshChatMentions() {
    const Date now = Date::now();
    // A difference of 2 days keeps the list and 3 empties it. A stored time that lies in the
    // future gives a negative difference and keeps it too.
    if (LastChatMentionTime.daysTo(now) <= 2) return;
    ChatMentions.clear();
    // The time moves on here only when the list is emptied, so the next period starts now. If it
    // moved on every call, frequent calls would keep the list forever.
    LastChatMentionTime = now;
}

// Works in memory only; the file keeps the former account until the next Save. AvatarData and
// Friends are not touched.
void PlayerSettings::ClearCredentials() {
    UserId = QUuid();
    Username = Email = Password = "";
}

// Go through this method instead of reading _modDataBag, which is null until the first use. The
// reference stays good only as long as the settings hold the same bag. Copies of the settings made
// after that share the bag, since the pointer is shared.
ModPropertyBag& PlayerSettings::ModDataBag() {
    // Creating it needs the full type, which the header only declares; that is why
    // mod_property_bag.h is included here.
    if (!_modDataBag) _modDataBag = std::make_shared<ModPropertyBag>();
    return *_modDataBag;
}
