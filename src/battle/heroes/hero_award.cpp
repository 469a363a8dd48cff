/*
 * Gives a unit a hero with a name from its owner's country and its own arm, and with rolled
 * bonuses. FreeNames joins the built-in names and the catalogue's heroes of the right years, then
 * takes out those that the owner's units bear; one of the rest is drawn. The kind of unit decides
 * the ranges of the bonuses.
 */
#include "battle/heroes/hero_award.h"

#include "base/random.h"
#include "battle/heroes/hero_names.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/figures.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

namespace {

// The arm from which a unit's hero comes. A land unit keeps its arm aboard planes or ships.
struct Arm {
    const char* name;
    QStringList (*heroes)(const QString& country);
};
Arm ArmOf(const Unit& unit) {
    if (unit.Type == UnitTypes::Plane && !unit.IsDropable) return {"Air", AirHeroes::GetHeroes};
    if (unit.Type == UnitTypes::Boat && !unit.IsOnBoat) return {"Naval", NavalHeroes::GetHeroes};
    return {"Ground", GroundHeroes::GetHeroes};
}

QStringList FreeNames(const Unit& unit) {
    const Arm arm = ArmOf(unit);
    const Player& owner = *unit.OwnerPlayer;
    QStringList names = arm.heroes(owner.Country);
    const Map* map = GameData::Instance().map.get();
    // Without a map the year is 0, which drops catalogue heroes whose first year is later.
    const int year = map ? map->Date.year() : 0;
    for (const std::shared_ptr<Hero>& hero : Utils::GetAllHeroes()) {
        if (hero->Country == owner.Country && hero->Type == arm.name && year >= hero->YearStartAvailability &&
            year <= hero->YearStopAvailability) {
            names << hero->Name;
        }
    }
    for (const std::shared_ptr<Unit>& other : owner.ListOfUnits) {
        if (other->Hero) names.removeAll(other->Hero->Name.text());
    }
    return names;
}

// Both ends can come up, hence the + 1 for range: Roll(0, 1) gives 0 or 1.
int Roll(int from, int to) {
    return Random::rules().range(from, to + 1);
}

void RollForShip(const Unit& unit, Hero& hero) {
    hero.VisibilityBonus = Roll(0, 1);
    hero.HardDamageBonus = Roll(5, 15);
    // The first test that holds decides: a ship with armour 31 rolls 5 to 15, and one with 30 that
    // is neither carrier nor submarine 3 to 10.
    hero.AirDamageBonus = unit.IsCarrier || unit.Armour > 30 ? Roll(5, 15)
                          : unit.IsSubmarine                 ? Roll(0, 5)
                                                             : Roll(3, 10);
    hero.MPBonus = Roll(0, unit.IsSubmarine ? 2 : 1);
}

void RollForLandUnit(const Unit& unit, Hero& hero) {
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
    hero.AirDamageBonus = isCAS || isBomber ? Roll(0, 10) : Roll(1, 5);
    hero.MPBonus = Roll(0, isBomber ? 1 : 2);
}

void RollBonuses(const Unit& unit, Hero& hero) {
    if (unit.FilterType == UnitFilters::Boat) {
        RollForShip(unit, hero);
    } else if (unit.Type != UnitTypes::Plane || unit.IsDropable) {
        // Planes that are IsDropable come here too, just as ArmOf gives them ground names.
        RollForLandUnit(unit, hero);
    } else {
        RollForPlane(unit, hero);
    }
}

}  // namespace

void AwardHero(Unit& unit) {
    if (unit.FilterType == UnitFilters::Building || !unit.OwnerPlayer) return;
    const QStringList names = FreeNames(unit);
    // Must come before the hero is made: GainExperience takes an empty Hero as the sign that none
    // was found, and the roll below needs at least one name.
    if (names.isEmpty()) return;
    unit.Hero = std::make_shared<Hero>();
    unit.Hero->Name = names[Roll(0, int(names.size()) - 1)];
    unit.Hero->Country = unit.OwnerPlayer->Country;
    RollBonuses(unit, *unit.Hero);
    WorkOutFigures(unit);

    unit.AddToHistory("history-got hero", unit.Hero->Name);
    Peers::TellOfNewLook(unit);
}
