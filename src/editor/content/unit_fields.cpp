/*
 * Lays out the form in which a unit class is edited: which members can be changed, in what groups
 * and order, with which label, help text and choices. Sections() builds the table on its first
 * call and returns the same one afterwards. Labels stay translation keys and choices are stored as
 * functions, so the table itself holds no translated text and no list of countries. The helpers
 * come in two kinds: those that make choices, and those that make or adjust a single field, which
 * the table can nest around one another.
 */
#include "core/content/mod_sounds.h"
#include "core/units/unit.h"
#include "core/world/database.h"
#include "editor/content/unit_editor.h"
#include "host/assets.h"
#include "i18n/translate.h"

using Choices = std::vector<FieldChoice>;

namespace {

// Pairs each symbol with its translation: the symbol is the value of the choice, the translation
// what the player reads. The order of `values` is kept, and an empty list gives no choices.
Choices Translated(const std::vector<Symbol>& values) {
    Choices choices;
    for (const Symbol value : values) choices.push_back({value, Translate(value)});
    return choices;
}
// Asks the database at each call, so the choices follow the countries it gives at that time.
Choices Countries() {
    return Translated(Database::Countries());
}
Choices Types() {
    return Translated(Database::unitTypes);
}
Choices Filters() {
    return Translated(Database::unitFilters);
}

// Makes choices from the names of an enum. The key function is a template argument, so each
// pairing of enum and key function becomes a function without parameters, which can stand in the
// table just like Countries.
template <typename Value, QString (*keyOf)(Value)>
Choices ValuesOf() {
    Choices choices;
    // Value() is there to pick the enum by its type.
    for (const auto& [name, value] : NamesOf(Value()).values) {
        // The name becomes the value of the choice; the number is turned back into the enum to
        // find the key of its text.
        choices.push_back({name, Translate(keyOf(Value(value)))});
    }
    return choices;
}

// Sounds by the names that the player knows: those of mods, then the game's.
Choices Sounds(const std::vector<SoundClip>& modded, const char* folder) {
    const QString none = Translate("txt-none");
    // This entry stands ahead of the sounds, so the list has at least one choice even without mods
    // and with an empty folder.
    Choices choices{{none, none}};
    for (const SoundClip& clip : modded) choices.push_back({clip.name, clip.name});
    for (const QString& path : Assets::List(folder)) {
        // Keeps what follows the last slash: Sounds/Moving/Tracks gives Tracks. A path without a
        // slash is kept whole.
        const QString name = path.section('/', -1);
        choices.push_back({name, name});
    }
    return choices;
}
// The sounds of mods are read when this is called, so those loaded after the table was built are
// listed too.
Choices MovementSounds() {
    return Sounds(ModContent::moddedMovementSounds, "Sounds/Moving");
}
Choices AttackSounds() {
    return Sounds(ModContent::moddedAttackSounds, "Sounds/Attacking");
}

// The fields made here share one member, CommanderTargets, and are told apart by the filter, which
// serves both as the label and as the last value. They have no help text and no choices of their
// own.
ContentField CommanderTarget(const char* filter) {
    return {"CommanderTargets", filter, "", nullptr, filter};
}
// Takes the field by value, so the mark goes on a copy that is handed back for the table.
ContentField Heard(ContentField sound) {
    sound.isHeard = true;
    return sound;
}
// Sets 9999 as the year for text that can't be read, so an end year that isn't a number stands for
// one far in the future.
ContentField Unlimited(ContentField year) {
    year.ifUnreadable = "9999";
    return year;
}

}  // namespace

// Members are named by text here, so renaming a member of Unit means renaming it in this table as
// well; the compiler doesn't notice a mismatch.
const std::vector<ContentSection>& UnitEditor::Sections() const {
    // Kept until the program ends, so the returned reference stays valid. Choices that depend on
    // mods, the database or the language belong in a function such as Countries: a list worked out
    // here would stay as it was at the first call.
    static const std::vector<ContentSection> sections{
        {"txt-name and kind",
         {Warned(Key({"Name", "txt-name"}), "warning-unit without name"),
          Warned(Key({"Country", "txt-country", "", Countries}), "error-unit country"),
          Warned({"Type", "txt-type", "", Types}, "error-unit type"),
          Warned({"FilterType", "txt-filter type", "", Filters}, "error-unit filtertype")}},
        {"txt-when it can be bought",
         {Warned({"ProductionYear", "txt-availability year"}, "warning-unit without date"),
          {"ProductionMonth", "txt-availability month"},
          Warned(Unlimited({"EndUseYear", "txt-end availability year"}), "warning-unit never for sale"),
          {"AvailabilityOption", "txt-availability", "",
           ValuesOf<AvailabilityOptions, Unit::GetAvailabilityOptionLocalizationKey>},
          {"MaxPurchaseTime", "txt-purchase limit"}}},
        {"txt-strength",
         {{"Range", "txt-attack range", "tooltip-range help"},
          {"Visibility", "txt-visibility", "tooltip-visibility help"},
          {"SoftDamage", "txt-soft attack", "tooltip-soft attack help"},
          {"HardDamage", "txt-hard attack", "tooltip-hard attack help"},
          {"AirDamage", "txt-air attack", "tooltip-air attack help"},
          {"MaxAmmo", "txt-ammunitions"},
          {"MaxMP", "txt-movement points"},
          {"MaxAutonomy", "txt-fuel"},
          {"Armour", "txt-armour"},
          Warned({"MaxHP", "txt-health points"}, "warning-unit without health")}},
        {"txt-costs",
         {{"CustomCost", "txt-cost override"},
          {"CustomManpowerCost", "txt-manpower cost override"},
          {"CustomTurnProduction", "txt-production time"},
          {"CustomUpkeepValue", "txt-upkeep override", "tooltip-upkeep units editor"},
          {"ProgressiveCost", "txt-progressive cost", "tooltip-progressive cost"},
          {"AIPurchaseChanceOverride", "txt-AI purchase chance override",
           "tooltip-AI purchase chance override"}}},
        {"txt-sounds and facing",
         {Heard({"MovementSound", "txt-movement sound", "", MovementSounds}),
          Heard({"AttackSound", "txt-attack sound", "", AttackSounds}),
          {"AllowedRotation", "txt-allowed facing directions", "",
           ValuesOf<AllowedRotations, Unit::GetAuthorizedRotationLocalizationKey>}}},
        {"txt-abilities",
         {{"CanCarryDropTank", "tggl-can carry drop tank"},
          {"CanCarryBombs", "tggl-can carry bombs"},
          {"CanCarryTorpedo", "tggl-can carry torpedo"},
          {"CanCarryRockets", "tggl-can carry rockets"},
          {"CanBeRefueledOnCarrier", "tggl-carrier plane", "tooltip-carrier plane option"},
          {"HasFlamethrower", "tggl-flamethrower mechanics", "tooltip-flamethrower"},
          {"IsSubmarine", "tggl-submarine mechanics", "tooltip-submarines"},
          {"IsArmouredTrain", "tggl-train unit"},
          {"IsParatrooper", "tggl-paratrooper", "tooltip-paratrooper option"},
          {"IsRecon", "tggl-recon", "tooltip-recon"},
          {"IsDestroyer", "tggl-destroyer", "tooltip-destroyers"},
          {"IsCarrier", "tggl-carrier", "tooltip-is carrier"},
          {"IsCatapultPlane", "tggl-catapult plane", "tooltip-catapultable plane option"},
          Fixed({"CanCatapultPlanes", "tggl-has plane catapult"}),
          {"IsCommander", "tggl-commander", "tooltip-commander"},
          {"IsPrototype", "tggl-prototype", "tooltip-prototype"},
          {"IsSupplyShip", "tggl-supply unit", "tooltip-supply unit"},
          {"CanCarryABomb", "tggl-can carry atom bomb"},
          {"IsRADAR", "tggl-radar", "tooltip-radar"},
          {"HasSonar", "tggl-sonar", "tooltip-sonar"},
          {"IsSupplyDepot", "tggl-supply depot", "tooltip-supply depot"},
          {"IsPartisans", "tggl-is partisans", "tooltip-partisan"},
          {"IsMissile", "tggl-missile", "tooltip-missile"},
          {"IsLaunchSite", "tggl-launch site"},
          {"IsMineFlail", "tggl-disarm mines"},
          {"IsCavalry", "tggl-cavalry"},
          {"IsPatrolBoat", "tggl-patrol boat", "tooltip-patrol boat"},
          {"IsConvoy", "tggl-convoy", "tooltip-convoys"},
          {"BuiltByEngineers", "tggl-built by engineers"},
          Fixed({"CoastalBattery", "tggl-coastal battery", "tooltip-coastal batteries"}),
          {"IsPontoonBridge", "tggl-pontoon bridge", "tooltip-pontoons"},
          Fixed({"IsMine", "tggl-mine"}),
          {"IsEngineers", "tggl-engineers", "tooltip-engineers"},
          {"IsArmourObstacle", "tggl-tank obstacle", "tooltip-obstacles"},
          {"IsAmphibious", "tggl-amphibious", "tooltip-amphibious"},
          {"NoCapture", "tggl-no capture"},
          Fixed({"NoLendLease", "tggl-no lend lease"}),
          {"PermanentDeath", "tggl-permanent death", "tooltip-permanent death option"},
          Fixed({"TileBuilding", "tggl-tile building"}),
          {"ImmuneToWinterDamage", "tggl-immune winter damage"},
          {"CanAttackShips", "tggl-can attack ships"},
          {"MoveOrAttack", "tggl-move or attack", "tooltip-move or attack"}}},
        {"txt-commander targets",
         {CommanderTarget("FilterInfantry"), CommanderTarget("FilterTank"), CommanderTarget("FilterAntitank"),
          CommanderTarget("FilterArtillery"), CommanderTarget("FilterAA"), CommanderTarget("FilterFighter"),
          CommanderTarget("FilterCAS"), CommanderTarget("FilterBomber"), CommanderTarget("FilterBoat"),
          CommanderTarget("FilterBuilding")}}};
    return sections;
}
