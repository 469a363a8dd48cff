/*
 * Derives a unit's figures from those of its class and, for units whose class is unknown, works
 * back from the figures to the class. WorkOutFigures starts from the class each time and adds
 * experience, options, hero and carrier in that order, so repeated calls don't pile up bonuses.
 * SetBaseFromClass fills the class figures it starts from. GuessClass runs WorkOutFigures on a
 * copy and corrects its guess by the difference.
 */
#include "core/units/figures.h"

#include "base/numbers.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/database.h"

namespace {

// Calls the function with each figure and what the unit's class says of it.
template <typename Visit>
void VisitFigures(Visit visit) {
    // A figure missing from this list would be neither reset from the class nor guessed.
    visit(&Unit::MaxHP, &Unit::BaseMaxHP);
    visit(&Unit::MaxMP, &Unit::BaseMaxMP);
    visit(&Unit::MaxAutonomy, &Unit::BaseMaxAutonomy);
    visit(&Unit::MaxAmmo, &Unit::BaseMaxAmmo);
    visit(&Unit::Armour, &Unit::BaseArmour);
    visit(&Unit::SoftDamage, &Unit::BaseSoftDamage);
    visit(&Unit::HardDamage, &Unit::BaseHardDamage);
    visit(&Unit::AirDamage, &Unit::BaseAirDamage);
    visit(&Unit::Visibility, &Unit::BaseVisibility);
    visit(&Unit::Range, &Unit::BaseRange);
}

void TakeFiguresOfClass(Unit& unit) {
    // Resets the type along with the figures, so that nothing from an earlier carrier lingers.
    unit.Type = unit.GetTypeOnLand();
    VisitFigures([&](auto figure, auto ofClass) { unit.*figure = unit.*ofClass; });
}

void AddExperience(Unit& unit) {
    int32_t level = 0;
    int32_t toNext = 0;
    unit.GetLevelAndXPToNext(level, toNext);
    // Level 1 adds nothing; level 3 adds the step twice.
    unit.MaxHP += (level - 1) * Unit::NEW_HP_MAX_PER_LEVEL;
}

void AddOptions(Unit& unit) {
    if (unit.HasBombs) Database::bombsOption().Apply(unit);
    if (unit.HasRockets) Database::rocketsOption().Apply(unit);
    if (unit.HasTorpedo) Database::torpedoOption().Apply(unit);
    if (unit.HasABomb) Database::atomBombOption().Apply(unit);
    if (unit.HasDropTank) Database::dropTankOption().Apply(unit);
    // At most one of these three applies, and horses win over motors if both flags are set. The
    // options above can add up.
    if (unit.IsHorsed) {
        Database::horseTowedOption().Apply(unit);
    } else if (unit.IsMotorized) {
        Database::motorizedOption().Apply(unit);
    } else if (unit.IsMechanized) {
        Database::mechanizedOption().Apply(unit);
    }
}

void AddHero(Unit& unit) {
    if (!unit.Hero) return;
    AddTo(unit.SoftDamage, unit.Hero->SoftDamageBonus);
    AddTo(unit.HardDamage, unit.Hero->HardDamageBonus);
    AddTo(unit.AirDamage, unit.Hero->AirDamageBonus);
    AddTo(unit.Visibility, unit.Hero->VisibilityBonus);
    // Asks the class's figure, since options may already have changed MaxMP.
    if (unit.BaseMaxMP != 0) AddTo(unit.MaxMP, unit.Hero->MPBonus);  // a balloon stays where it is
}

// The unit moves as its carrier does, and remembers how it marches.
void BoardCarrier(Unit& unit) {
    if (!unit.IsDropable && !unit.IsTrain && !unit.IsOnBoat) return;
    // Saved before the carrier's option is applied and after the hero's bonus, so the marching
    // figures include options and hero.
    unit.TampMaxMP = unit.MaxMP;
    unit.TampMaxAutonomy = unit.MaxAutonomy;
    if (unit.IsDropable) {
        Database::planeTransportOption().Apply(unit);
    } else if (unit.IsTrain) {
        Database::trainTransportOption().Apply(unit);
    } else if (unit.IsOnBoat) {
        Database::shipTransportOption().Apply(unit);
    }
}

// Only lowers what the unit has, never fills it up. It must follow the other steps, because the
// maxima are final only then.
void DropWhatItCannotHold(Unit& unit) {
    unit.CurrHP = std::min(unit.CurrHP, unit.MaxHP);
    unit.CurrMP = std::min(unit.CurrMP, unit.MaxMP);
    unit.CurrAmmo = std::min(unit.CurrAmmo, unit.MaxAmmo);
    unit.CurrAutonomy = std::min(unit.CurrAutonomy, unit.MaxAutonomy);
}

}  // namespace

void WorkOutFigures(Unit& unit) {
    const int32_t price = unit.Cost;  // the price that was paid stays, though options name prices too
    TakeFiguresOfClass(unit);
    AddExperience(unit);
    AddOptions(unit);
    AddHero(unit);
    BoardCarrier(unit);
    DropWhatItCannotHold(unit);
    unit.Cost = price;
}

// Copies the maxima as they stand, so call it after WorkOutFigures. Health isn't restored.
void Replenish(Unit& unit) {
    unit.CurrMP = unit.MaxMP;
    unit.CurrAmmo = unit.MaxAmmo;
    unit.CurrAutonomy = unit.MaxAutonomy;
    unit.TampMP = unit.TampMaxMP;
    unit.TampAutonomy = unit.TampMaxAutonomy;
}

namespace {

// Works out which figures the class must have had for the unit to have its own.
void GuessClass(Unit& unit) {
    // The target of the search: the unit as it would be on foot, with the movement and fuel saved
    // when it boarded.
    Unit ashore = unit;
    if (unit.IsTrain || unit.IsOnBoat || unit.IsDropable) {
        ashore.MaxMP = unit.TampMaxMP;
        ashore.MaxAutonomy = unit.TampMaxAutonomy;
        ashore.IsTrain = ashore.IsOnBoat = ashore.IsDropable = false;
    }
    Unit guess = ashore;
    VisitFigures([&](auto figure, auto ofClass) { guess.*ofClass = ashore.*figure; });
    const int16_t fuel = unit.BaseMaxAutonomy;  // the only figure of the class that is stored
    // Some options take a share of the class's figure, so one step isn't exact.
    constexpr int kSteps = 4;
    // Each round adds what the result lacks to the guess. If an option takes a fifth and the unit
    // has 80, the guess goes from 80 (giving 64) to 96 (giving about 77) and then about 99,
    // closing in on 100.
    for (int step = 0; step < kSteps; ++step) {
        // Set again each round, because the correction below shifts this figure too.
        if (fuel != 0) guess.BaseMaxAutonomy = fuel;
        WorkOutFigures(guess);
        VisitFigures([&](auto figure, auto ofClass) {
            AddTo(guess.*ofClass, int(ashore.*figure) - int(guess.*figure));
        });
    }
    // Only the class figures are copied back; the unit's own figures stay as they were.
    VisitFigures([&](auto, auto ofClass) { unit.*ofClass = guess.*ofClass; });
    if (fuel != 0) unit.BaseMaxAutonomy = fuel;
    unit.BaseMaxHP = std::max(unit.BaseMaxHP, 1);
}

}  // namespace

// With a class, its actual figures become the unit's base. The unit's own figures follow only when
// WorkOutFigures runs.
void Unit::SetBaseFromClass(const Unit* unitClass) {
    BaseType = unitClass ? unitClass->Type : GetTypeOnLand();
    if (!unitClass) return GuessClass(*this);
    VisitFigures([&](auto figure, auto ofClass) { this->*ofClass = unitClass->*figure; });
}
