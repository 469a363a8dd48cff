// What each option and transport makes of a unit.
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/database.h"

// Members are named by strings, so the compiler won't notice when a member of the unit is renamed
// and this text is not.
UnitModification Database::coreOption() {
    return UnitModification().Set("IsCoreUnit", true).Add("Cost", coreUnitCost);
}

UnitModification Database::winterTrainedOption() {
    // A unit with an owner is judged by the owner's country; its own country counts while it has
    // none.
    const auto isNewToWinter = [](const Unit& unit) {
        const Symbol country = unit.OwnerPlayer ? unit.OwnerPlayer->Country : unit.Country;
        return !(country == Countries::SovietUnion) && !(country == Countries::Finland);
    };
    // The test goes with the cost alone: Soviet and Finnish units get the flag as well, without
    // the cost.
    return UnitModification().Set("IsWinterSpecialized", true).Add("Cost", winterCost, isNewToWinter);
}

UnitModification Database::mountaineersOption() {
    return UnitModification().Set("IsMountaineer", true).Add("Cost", mountaineerCost);
}

UnitModification Database::politicalOption() {
    return UnitModification().Set("IsPoliticalUnit", true).Add("Cost", politicalUnitCost);
}

UnitModification Database::atomBombOption() {
    return UnitModification().Set("HasABomb", true).Add("Cost", AtomBombCost);
}

// The share of autonomy is reckoned from BaseMaxAutonomy, not from MaxAutonomy, which other
// options change too.
UnitModification Database::dropTankOption() {
    return UnitModification()
        .Set("HasDropTank", true)
        .Add("MaxMP", -1)
        .MultiplyAdd("MaxAutonomy", "BaseMaxAutonomy", 0.25)
        .Add("Cost", dropTankCost);
}

UnitModification Database::torpedoOption() {
    // The factor is a float widened to double, about -0.1000000015. A plain -0.1 is another number
    // and could tip a result that is later rounded.
    return UnitModification()
        .Set("HasTorpedo", true)
        .Add("MaxMP", -1)
        .MultiplyAdd("MaxAutonomy", "BaseMaxAutonomy", double(-0.1f))
        .Add("Cost", torpedoCost);
}

UnitModification Database::rocketsOption() {
    return UnitModification()
        .Set("HasRockets", true)
        .Add("SoftDamage", 10)
        .Add("HardDamage", 10)
        .Add("Cost", rocketsCost);
}

// Carrying bombs costs one movement point and a quarter of the base autonomy. The loss of air
// damage is tied to the fighter test, so other aircraft keep theirs.
UnitModification Database::bombsOption() {
    const auto isFighter = [](const Unit& unit) { return unit.FilterType == UnitFilters::Fighter; };
    return UnitModification()
        .Set("HasBombs", true)
        .Add("MaxMP", -1)
        .Add("SoftDamage", 10)
        .Add("HardDamage", 10)
        .MultiplyAdd("MaxAutonomy", "BaseMaxAutonomy", -0.25)
        .MultiplyAdd("AirDamage", "BaseAirDamage", -0.25, isFighter)
        .Add("Cost", bombCost);
}

// Movement and autonomy are set outright here, not added to, so the unit's former values don't
// matter: 3 and 80, against 6 and 50 for motorized units.
UnitModification Database::horseTowedOption() {
    return UnitModification()
        .Set("IsHorsed", true)
        .Set("MaxMP", 3)
        .Set("MaxAutonomy", 80)
        .Add("Cost", horseCost);
}

UnitModification Database::motorizedOption() {
    return UnitModification()
        .Set("IsMotorized", true)
        .Set("MaxMP", 6)
        .Set("MaxAutonomy", 50)
        .Add("Cost", motorizeCost);
}

UnitModification Database::mechanizedOption() {
    // True for all but anti-aircraft guns and artillery: those gain the armour but not the soft
    // damage.
    const auto isNoGun = [](const Unit& unit) {
        return unit.Type != UnitTypes::AA && unit.Type != UnitTypes::Artillery;
    };
    return UnitModification()
        .Set("IsMechanized", true)
        .Set("MaxMP", 5)
        .Set("MaxAutonomy", 30)
        .Add("Armour", 10)
        .Add("SoftDamage", 5, isNoGun)
        .Add("Cost", mechanizeCost);
}

// The three transports carry no cost, unlike the options above.
UnitModification Database::trainTransportOption() {
    return UnitModification().Set("IsTrain", true).Set("MaxMP", 60).Set("MaxAutonomy", 600);
}

// Besides its movement the unit changes its Type, so rules that ask for the type see a plane. The
// train leaves the type alone.
UnitModification Database::planeTransportOption() {
    return UnitModification()
        .Set("IsDropable", true)
        .Set("MaxMP", 8)
        .Set("MaxAutonomy", 40)
        .Set("Type", "Plane");
}

UnitModification Database::shipTransportOption() {
    return UnitModification()
        .Set("IsOnBoat", true)
        .Set("MaxMP", 5)
        .Set("MaxAutonomy", 100)
        .Set("Type", "Boat");
}
