// Units of older scenarios and saves take what their class says now.
#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/world/database.h"
#include "core/world/map.h"
#include "heroes/hero.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"
#include "units/unit_modification.h"
#include "units/unit_roles.h"
#include "units/unit_words.h"

namespace {

struct Rename {
    const char* from;
    const char* to;
};

// Searches the table from its start and takes the first match. A name that is not in it comes back
// unchanged, which lets the caller detect a hit by comparing.
Symbol Renamed(Symbol name, const Rename* begin, const Rename* end) {
    const Rename* found =
        std::find_if(begin, end, [name](const Rename& rename) { return name == rename.from; });
    return found == end ? name : Symbol(found->to);
}

void CopyFromClass(Unit& unit, const Unit& unitClass) {
    CopyRole(unitClass, unit, UnitRole::OfClass);
    unit.SetBaseFromClass(&unitClass);
}

// Its class's health and what its experience adds.
int32_t HealthOf(const Unit& unit) {
    int32_t level = 0;
    int32_t toNext = 0;
    unit.GetLevelAndXPToNext(level, toNext);
    // Level 1 adds nothing, level 3 adds NEW_HP_MAX_PER_LEVEL twice.
    return unit.BaseMaxHP + (level - 1) * Unit::NEW_HP_MAX_PER_LEVEL;
}

// Keeps the share of health rather than the number when the class's maximum has changed: 30 of 40
// becomes 38 of 50. The old values are passed in because both fields are overwritten here.
void ResumeLoaded(Unit& unit, int32_t oldHP, int32_t oldMaxHP) {
    const float share =
        oldMaxHP == 0 ? (oldHP > 0 ? 1.0f : 0.0f) : std::clamp(float(oldHP) / float(oldMaxHP), 0.0f, 1.0f);
    unit.MaxHP = HealthOf(unit);
    // Equal old values skip the share and give full health, even when both are zero.
    unit.CurrHP = oldHP == oldMaxHP ? unit.MaxHP : RoundHalfEven<int32_t>(share * float(unit.MaxHP));
}

void BeginFresh(Unit& unit) {
    unit.Morale = unit.IsPoliticalUnit || unit.IsEliteUnit ? Unit::MORALE_ELITE : Unit::MORALE_DEFAULT;
    // Experience is raised to what the level requires but never lowered. Lvl must be at least 1
    // here, or the index falls below the table; UpdateUnitStatsOnTurnOne clamps it beforehand.
    unit.XP = std::max(unit.XP, Unit::XP_OF_LEVEL[unit.Lvl - 1]);
    unit.MaxHP = unit.CurrHP = HealthOf(unit);
    unit.CurrAmmo = unit.MaxAmmo;
    unit.CurrMP = unit.MaxMP;
    unit.CurrAutonomy = unit.MaxAutonomy;
}

// Works on top of the class's values, so CopyFromClass has to come first. Armament and drop tank
// are independent and can add up, but only one way of moving is applied, with horses tested first.
void ApplyOptions(Unit& unit) {
    if (unit.HasBombs) Database::bombsOption().Apply(unit);
    if (unit.HasRockets) Database::rocketsOption().Apply(unit);
    if (unit.HasTorpedo) Database::torpedoOption().Apply(unit);
    if (unit.HasABomb) Database::atomBombOption().Apply(unit);
    if (unit.HasDropTank) Database::dropTankOption().Apply(unit);
    if (unit.IsHorsed) {
        Database::horseTowedOption().Apply(unit);
    } else if (unit.IsMotorized) {
        Database::motorizedOption().Apply(unit);
    } else if (unit.IsMechanized) {
        Database::mechanizedOption().Apply(unit);
    }
}

void ApplyHero(Unit& unit) {
    if (!unit.Hero) return;
    AddTo(unit.MaxMP, unit.Hero->MPBonus);
    AddTo(unit.Visibility, unit.Hero->VisibilityBonus);
    AddTo(unit.SoftDamage, unit.Hero->SoftDamageBonus);
    AddTo(unit.HardDamage, unit.Hero->HardDamageBonus);
    AddTo(unit.AirDamage, unit.Hero->AirDamageBonus);
}

void ApplyTransport(Unit& unit) {
    if (unit.IsDropable) {
        Database::planeTransportOption().Apply(unit);
    } else if (unit.IsTrain) {
        Database::trainTransportOption().Apply(unit);
    } else if (unit.IsOnBoat) {
        Database::shipTransportOption().Apply(unit);
    }
}

void DigIn(Unit& unit) {
    const bool isDugIn = unit.BaseMaxMP != 0 && !unit.NoEntrenchmentTurn1 && unit.CanGetEntrenched();
    // A level set by the scenario counts even if it is 0; the 3 stands in only when none was set.
    unit.EntrenchmentLevel = isDugIn ? unit.EntrenchmentLevelOnStart.value_or(3) : 0;
}

// What the scenario's author set for the first round.
void ApplyFirstRound(Unit& unit) {
    if (unit.NoAmmoTurn1 && !unit.HasResuppliedAmmo) unit.CurrAmmo = 0;
    // A unit that has already moved keeps what it has left, which matters for a game saved and
    // loaded during the first round.
    if (!unit.HasMoved) {
        unit.CurrMP = unit.MaxMP;
        unit.CurrAutonomy = unit.MaxAutonomy;
    }
    const int percent = unit.HPmodifierOnScenarioStart.value_or(0);
    // Percentages outside 1 to 99, and an unset one, leave the health alone. With 50 percent and a
    // MaxHP of 40 the unit starts at 20.
    if (percent >= 1 && percent <= 99) {
        unit.CurrHP = RoundHalfEven<int32_t>(float(percent) / 100.0f * float(unit.MaxHP));
    }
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
    // A hit in the first table is final and does not pass through the other two.
    if (renamed != name) return renamed;
    // Has to be tested before the next table, which would turn this name into "Sherman VC" for
    // every country.
    if (name == "M4A4 Firefly" && country == Countries::Australia) return "Churchill Mk. IV";
    // The two tables are chained, so one name can change twice: "M4A4 Firefly" becomes "Sherman
    // VC" and then "Sherman VC Firefly".
    return Renamed(Renamed(name, std::begin(first), std::end(first)), std::begin(second), std::end(second));
}

void Utils::ReplaceOutdatedUnit(Unit& unit) {
    const Symbol name = GetUpdatedUnitName(unit.Name, unit.Country);
    if (name == unit.Name || unit.IsModded()) return;
    unit.Name = name;
    unit.SetUnitCustomName();
}

// Gives the unit another class's values while it keeps its level and experience as they are.
// Maximum health is worked out before the options and the hero, so that these build on the class's
// figures.
void Utils::TurnInto(Unit& unit, const Unit& unitClass) {
    unit.Name = unitClass.Name;
    CopyFromClass(unit, unitClass);
    unit.CalculateAndSetUpkeepValue();
    unit.CalculateAndSetManpowerCost();
    unit.MaxHP = HealthOf(unit);
    ApplyOptions(unit);
    ApplyHero(unit);
}

void Utils::UpdateUnitStatsOnTurnOne(Unit& unit) {
    ReplaceOutdatedUnit(unit);
    const Unit* unitClass = FindUnitClass(unit.Name, unit.Country);
    if (!unitClass) {
        // Without a known class the unit keeps the values it came with, and nothing below runs.
        unit.SetBaseFromClass(nullptr);
        return;
    }
    const GameData& game = GameData::Instance();
    const Map* map = game.map.get();
    // These are read before the class, the options and the transport can overwrite them; a loaded
    // game needs them further down.
    const int32_t oldHP = unit.CurrHP;
    const int32_t oldMaxHP = unit.MaxHP;
    const int32_t price = unit.Cost;
    const auto [movement, fuel, ammo] = std::tuple(unit.CurrMP, unit.CurrAutonomy, unit.CurrAmmo);
    unit.Lvl = std::clamp<uint8_t>(unit.Lvl, 1, Unit::MAX_LEVEL);
    CopyFromClass(unit, *unitClass);
    unit.CalculateAndSetUpkeepValue();
    unit.CalculateAndSetManpowerCost();
    if (unit.IsOnBoat) {
        unit.Type = UnitTypes::Boat;
    } else if (unit.IsDropable) {
        unit.Type = UnitTypes::Plane;
    }

    if (game.isLoadedGame) {
        ResumeLoaded(unit, oldHP, oldMaxHP);
    } else {
        BeginFresh(unit);
    }
    ApplyOptions(unit);
    ApplyHero(unit);
    if (!game.isLoadedGame) {
        // Taken after options and hero but before ApplyTransport, so these hold the unit's own
        // movement and fuel, not those of the plane, train or ship that carries it.
        unit.TampMP = unit.TampMaxMP = unit.MaxMP;
        unit.TampAutonomy = unit.TampMaxAutonomy = unit.MaxAutonomy;
    }
    ApplyTransport(unit);
    if (game.isLoadedGame) {  // options fill up what they enlarge
        std::tie(unit.CurrMP, unit.CurrAutonomy, unit.CurrAmmo) = std::tuple(movement, fuel, ammo);
        unit.Cost = price;  // until it is valued again
    } else {
        DigIn(unit);
    }
    if (map && map->turnCount == 1) ApplyFirstRound(unit);
    // The caps come last because every step above may change a maximum or a current value. A save
    // with 6 movement points whose class now allows 5 ends with 5.
    unit.CurrHP = std::min(unit.CurrHP, unit.MaxHP);
    unit.CurrAmmo = std::min(unit.CurrAmmo, unit.MaxAmmo);
    unit.CurrMP = std::min(unit.CurrMP, unit.MaxMP);
    unit.CurrAutonomy = std::min(unit.CurrAutonomy, unit.MaxAutonomy);
}
