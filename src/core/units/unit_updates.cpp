// Units of older scenarios and saves take what their class says now.
#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/units/figures.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_roles.h"
#include "core/world/map.h"

namespace {

// One step of a rename table, from the whole old name to the whole new one; parts of names are not
// matched.
struct Rename {
    const char* from;
    const char* to;
};

// Compares complete names and takes the first match. A name with no entry comes back unchanged, so
// a caller sees by comparison whether anything was replaced, and passes can be chained.
Symbol Renamed(Symbol name, const Rename* begin, const Rename* end) {
    const Rename* found =
        std::find_if(begin, end, [name](const Rename& rename) { return name == rename.from; });
    return found == end ? name : Symbol(found->to);
}

// The order counts: CalculateAndSetUpkeepValue reads the unit's own fields, such as Armour and
// FilterType, so it has to follow the copy from the class.
void TakeClass(Unit& unit, const Unit& unitClass) {
    CopyRole(unitClass, unit, UnitRole::OfClass);
    unit.SetBaseFromClass(&unitClass);
    WorkOutFigures(unit);
    unit.CalculateAndSetUpkeepValue();
    unit.CalculateAndSetManpowerCost();
}

// What the scenario's author set for its start.
void ApplyAuthorsWishes(Unit& unit) {
    // A unit with a BaseMaxMP of 0, with NoEntrenchmentTurn1, or unable to entrench gets 0; others
    // get their set level, or 3 if none is set.
    const bool isDugIn = unit.BaseMaxMP != 0 && !unit.NoEntrenchmentTurn1 && unit.CanGetEntrenched();
    unit.EntrenchmentLevel = isDugIn ? unit.EntrenchmentLevelOnStart.value_or(3) : 0;
    const Map* map = GameData::Instance().map.get();
    // Entrenchment is set before this test and so needs no map. Ammo and health are changed only
    // while the map is on turn 1.
    if (!map || map->turnCount != 1) return;
    if (unit.NoAmmoTurn1) unit.CurrAmmo = 0;
    const int percent = unit.HPmodifierOnScenarioStart.value_or(0);
    // No value counts as 0 and leaves health alone, as do values outside 1 to 99. With 50 and a
    // MaxHP of 20, CurrHP becomes 10.
    if (percent >= 1 && percent <= 99) {
        unit.CurrHP = RoundHalfEven<int32_t>(float(percent) / 100.0f * float(unit.MaxHP));
    }
}

void BeginFresh(Unit& unit) {
    unit.Morale = unit.IsPoliticalUnit || unit.IsEliteUnit ? Unit::MORALE_ELITE : Unit::MORALE_DEFAULT;
    // Lvl must be at least 1 here, as level 3 reads entry 2 of the table. The entry is a floor: XP
    // beyond it is kept.
    unit.XP = std::max(unit.XP, Unit::XP_OF_LEVEL[unit.Lvl - 1]);
    WorkOutFigures(unit);
    Replenish(unit);
    unit.CurrHP = unit.MaxHP;
    unit.CalculateAndSetUnitPrice();
    // Comes last, as the author's percentage would otherwise be overwritten by the full health set
    // above.
    ApplyAuthorsWishes(unit);
}

}  // namespace

Symbol Utils::GetUpdatedUnitName(Symbol name, Symbol country) {
    static constexpr Rename whole[] = {{"Kavallerie", "Cavalry"},
                                       {"Desantniki", "Paratroopers"},
                                       {"Paracadutisti", "Paratroopers"},
                                       {"Panzergrenadier", "Panzergrenadiers"}};
    static constexpr Rename first[] = {{"M4A4 Sherman Mk. V Tulip", "Sherman V Tulip"},
                                       {"Marmon-Herrington Armoured Car Mk. IV", "Marmon–Herrington Mk IV"},
                                       {"M4A4 Firefly", "Sherman VC"}};
    static constexpr Rename second[] = {
        {"M4 Sherman", "Sherman M4A4 75mm"},           {"M4A3", "Sherman M4A3 75mm"},
        {"M4A3 105mm", "Sherman M4A3 105mm"},          {"M4A3E8(76)W", "Sherman M4A3E8 76mm"},
        {"M4A3E2 Jumbo", "Sherman M4A3E2 75mm Jumbo"}, {"M4A3E2(76)W Jumbo", "Sherman M4A3E2 75mm Jumbo"},
        {"T34 Calliope", "M4A3 T34 Calliope"},         {"T40 Whizbang", "M4 T40 M17 Whizbang"},
        {"Sherman VC", "Sherman VC Firefly"}};
    const Symbol renamed = Renamed(name, std::begin(whole), std::end(whole));
    // A hit in this table is final and skips the passes below.
    if (renamed != name) return renamed;
    // Has to precede the passes, which would turn this name into a Sherman for Australia too.
    if (name == "M4A4 Firefly" && country == Countries::Australia) return "Churchill Mk. IV";
    // The second pass works on the result of the first: "M4A4 Firefly" becomes "Sherman VC" and
    // then "Sherman VC Firefly". A unit already named "Sherman VC" is caught by the second pass
    // alone.
    return Renamed(Renamed(name, std::begin(first), std::end(first)), std::begin(second), std::end(second));
}

void Utils::ReplaceOutdatedUnit(Unit& unit) {
    const Symbol name = GetUpdatedUnitName(unit.Name, unit.Country);
    if (name == unit.Name || unit.IsModded()) return;
    unit.Name = name;
    unit.SetUnitCustomName();
}

void Utils::TurnInto(Unit& unit, const Unit& unitClass) {
    // The name changes before the class is taken, because upkeep rates for infantry and ships are
    // found by words in unit.Name.
    unit.Name = unitClass.Name;
    TakeClass(unit, unitClass);
}

void Utils::UpdateUnitStatsOnTurnOne(Unit& unit, Opening opening) {
    // Renaming comes before the lookup, which goes by name and country and would otherwise search
    // for the old name.
    ReplaceOutdatedUnit(unit);
    const Unit* unitClass = FindUnitClass(unit.Name, unit.Country);
    if (!unitClass) {
        // With no class to follow, the unit loses its base but keeps its figures, level and price
        // as they were.
        unit.SetBaseFromClass(nullptr);
        return;
    }
    // Health is measured before TakeClass, while CurrHP and MaxHP still belong together.
    const bool isWhole = unit.CurrHP == unit.MaxHP;
    // The share stays within 0 and 1, and a MaxHP of 0 is never divided by: any health left then
    // counts as full.
    const float health = unit.MaxHP > 0    ? std::clamp(float(unit.CurrHP) / float(unit.MaxHP), 0.0f, 1.0f)
                         : unit.CurrHP > 0 ? 1.0f
                                           : 0.0f;
    const int32_t price = unit.Cost;
    // Keeps the level within 1 and MAX_LEVEL before figures are worked out and before BeginFresh
    // uses it as an index.
    unit.Lvl = std::clamp<uint8_t>(unit.Lvl, 1, Unit::MAX_LEVEL);
    TakeClass(unit, *unitClass);
    if (opening == Opening::New) return BeginFresh(unit);
    // A damaged unit keeps its share, not its points: 6 of 10 becomes 9 when the new maximum is
    // 15. A whole unit takes the maximum directly, without rounding.
    unit.CurrHP = isWhole ? unit.MaxHP : RoundHalfEven<int32_t>(health * float(unit.MaxHP));
    unit.Cost = price;  // until the unit is valued again
}
