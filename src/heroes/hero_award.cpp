// How a unit gets its hero: a free name of its country and arm, and bonuses that fit the unit.
#include "base/random.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "heroes/hero.h"
#include "heroes/hero_names.h"
#include "units/figures.h"
#include "units/unit_catalogue.h"
#include "units/unit_peers.h"
#include "units/unit_words.h"

namespace {

// A land unit in planes or ships stays one.
struct Arm {
    const char* name;
    QStringList (*heroes)(const QString& country);
};
// The name in the result is compared with Hero::Type, and the function gives the ready-made names
// for the same arm.
Arm ArmOf(const Unit& unit) {
    if (unit.Type == UnitTypes::Plane && !unit.IsDropable) return {"Air", AirHeroes::GetHeroes};
    if (unit.Type == UnitTypes::Boat && !unit.IsOnBoat) return {"Naval", NavalHeroes::GetHeroes};
    return {"Ground", GroundHeroes::GetHeroes};
}

// Joins the arm's ready-made names with those of the listed heroes who serve in the map's year,
// both end years included. Without a map the year is 0.
QStringList FreeNames(const Unit& unit) {
    const Arm arm = ArmOf(unit);
    const Player& owner = *unit.OwnerPlayer;
    QStringList names = arm.heroes(owner.Country);
    const Map* map = GameData::Instance().map.get();
    const int year = map ? map->Date.year() : 0;
    for (const std::shared_ptr<Hero>& hero : Utils::GetAllHeroes()) {
        if (hero->Country == owner.Country && hero->Type == arm.name && year >= hero->YearStartAvailability &&
            year <= hero->YearStopAvailability) {
            names << hero->Name;
        }
    }
    // A name is taken while any unit of the same player bears it. removeAll also drops its
    // repeats, as a name may come from both sources.
    for (const std::shared_ptr<Unit>& other : owner.ListOfUnits) {
        if (other->Hero) names.removeAll(other->Hero->Name.text());
    }
    return names;
}

// Both ends can come up: the added one makes up for range leaving out its upper end. AddHero
// relies on this when it rolls an index up to size - 1.
int Roll(int from, int to) {
    return Random::rules().range(from, to + 1);
}

void RollForShip(const Unit& unit, Hero& hero) {
    hero.VisibilityBonus = Roll(0, 1);
    hero.HardDamageBonus = Roll(5, 15);
    // The first match wins, so a carrier or a ship with armour above 30 gets 5 to 15 before the
    // submarine test is reached.
    hero.AirDamageBonus = unit.IsCarrier || unit.Armour > 30 ? Roll(5, 15)
                          : unit.IsSubmarine                 ? Roll(0, 5)
                                                             : Roll(3, 10);
    hero.MPBonus = Roll(0, unit.IsSubmarine ? 2 : 1);
}

void RollForLandUnit(const Unit& unit, Hero& hero) {
    // Anti-aircraft units always gain something here, others only if they can already hit planes:
    // a BaseAirDamage below 1 gives 0.
    hero.AirDamageBonus = unit.Type == UnitTypes::AA ? Roll(3, 10) : unit.BaseAirDamage >= 1 ? Roll(0, 5) : 0;
    if (unit.FilterType == UnitFilters::Antitank) {
        hero.SoftDamageBonus = Roll(0, 10);
        hero.HardDamageBonus = Roll(5, 20);
    } else {
        const bool isTank = unit.FilterType == UnitFilters::Tank;
        hero.SoftDamageBonus = isTank ? Roll(3, 10) : Roll(1, 5);
        hero.HardDamageBonus = isTank ? Roll(3, 10) : Roll(1, 5);
    }
    hero.MPBonus = unit.FilterType == UnitFilters::Artillery ? 0 : Roll(0, 1);
}

void RollForPlane(const Unit& unit, Hero& hero) {
    const bool isCAS = unit.FilterType == UnitFilters::CAS;
    const bool isBomber = unit.FilterType == UnitFilters::Bomber;
    hero.SoftDamageBonus = isCAS ? Roll(3, 10) : Roll(0, 5);
    hero.HardDamageBonus = isCAS ? Roll(3, 10) : Roll(0, 5);
    // Fighters and other planes get at least 1, while CAS and bombers may get nothing.
    hero.AirDamageBonus = isCAS || isBomber ? Roll(0, 10) : Roll(1, 5);
    hero.MPBonus = Roll(0, isBomber ? 1 : 2);
}

}  // namespace

// Does nothing for buildings, for units without an owner and when no name is free.
void Unit::AddHero() {
    if (FilterType == UnitFilters::Building || !OwnerPlayer) return;
    const QStringList names = FreeNames(*this);
    if (names.isEmpty()) return;
    // Inside Unit the member Hero hides the type, hence the leading colons.
    Hero = std::make_shared<::Hero>();
    Hero->Name = names[Roll(0, int(names.size()) - 1)];
    Hero->Country = OwnerPlayer->Country;
    GenerateHerostats();
    // Comes after the rolls, so that the figures are worked out with the new bonuses in place.
    WorkOutFigures(*this);

    AddToHistory("history-got hero", Hero->Name);
    SyncUnitWithPeers(*this, true);
}

// Needs Hero to be set, as the rolls write straight into it. Dropable units of type Plane roll as
// land units, in line with ArmOf.
void Unit::GenerateHerostats() {
    if (FilterType == UnitFilters::Boat) {
        RollForShip(*this, *Hero);
    } else if (Type != UnitTypes::Plane || IsDropable) {
        RollForLandUnit(*this, *Hero);
    } else {
        RollForPlane(*this, *Hero);
    }
}
