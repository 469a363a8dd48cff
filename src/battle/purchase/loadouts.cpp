/*
 * Reads and changes what a unit has been given, through a table that ties each loadout to a flag
 * of the unit and to the option behind it. ToggleLoadout is the way in for changes: it asks
 * AskToggleLoadout, swaps transports or toggles a single loadout, and has the unit priced anew.
 * IsLoadoutOffered answers another question, whether this kind of unit can have the loadout at
 * all; ToggleLoadout doesn't ask it.
 */
#include "battle/purchase/loadouts.h"

#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/units/figures.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/database.h"
#include "core/world/map.h"

namespace {

struct Preset {
    Loadout loadout;
    bool Unit::*flag;
    // Null for Veteran alone, so Toggle must turn to ToggleTraining before it calls this.
    UnitModification (*option)();
};

constexpr Preset kPresets[] = {{Loadout::Veteran, &Unit::IsEliteUnit, nullptr},  // by experience
                               {Loadout::Winter, &Unit::IsWinterSpecialized, Database::winterTrainedOption},
                               {Loadout::Mountaineer, &Unit::IsMountaineer, Database::mountaineersOption},
                               {Loadout::Political, &Unit::IsPoliticalUnit, Database::politicalOption},
                               {Loadout::Horse, &Unit::IsHorsed, Database::horseTowedOption},
                               {Loadout::Motorized, &Unit::IsMotorized, Database::motorizedOption},
                               {Loadout::Mechanized, &Unit::IsMechanized, Database::mechanizedOption},
                               {Loadout::DropTank, &Unit::HasDropTank, Database::dropTankOption},
                               {Loadout::Bombs, &Unit::HasBombs, Database::bombsOption},
                               {Loadout::Rockets, &Unit::HasRockets, Database::rocketsOption},
                               {Loadout::Torpedo, &Unit::HasTorpedo, Database::torpedoOption},
                               {Loadout::AtomBomb, &Unit::HasABomb, Database::atomBombOption},
                               {Loadout::Core, &Unit::IsCoreUnit, Database::coreOption}};

constexpr Loadout kTransports[] = {Loadout::Mechanized, Loadout::Motorized, Loadout::Horse};
constexpr Loadout kAccessories[] = {Loadout::DropTank, Loadout::Torpedo, Loadout::AtomBomb, Loadout::Rockets,
                                    Loadout::Bombs};
constexpr int kMostAccessories = 2;

// The result of the search is used without a check, so a new Loadout needs a row in kPresets
// before anything asks for it.
const Preset& PresetOf(Loadout loadout) {
    return *std::ranges::find(kPresets, loadout, &Preset::loadout);
}

template <size_t count>
bool IsAmong(const Loadout (&loadouts)[count], Loadout loadout) {
    return std::find(std::begin(loadouts), std::end(loadouts), loadout) != std::end(loadouts);
}

bool IsPlane(const Unit& unit) {
    return unit.Type == UnitTypes::Plane && !unit.IsParatrooper;
}

// The limits are inclusive: artillery with a SoftDamage of 14 can climb, with 15 it can't.
// Infantry passes whatever its figures.
bool CanClimb(const Unit& unit) {
    return unit.FilterType == UnitFilters::Infantry ||
           (unit.FilterType == UnitFilters::Artillery && unit.SoftDamage <= 14) ||
           (unit.FilterType == UnitFilters::Antitank && unit.HardDamage <= 59);
}

bool CanBePolitical(const Unit& unit, Symbol buyer) {
    const bool hasParty = buyer == Countries::Germany || buyer == Countries::SovietUnion;
    return hasParty && unit.Country == buyer && !unit.IsCommander && unit.MaxMP > 1 &&
           unit.Type != UnitTypes::Boat && !IsPlane(unit);
}

// Rockets come from the buyer's industry, whichever country makes the plane.
bool AreRocketsMade(Symbol buyer) {
    // The last year without rockets, compared strictly: a Soviet buyer has them from 1942, a
    // German one from 1943, others from 1944.
    const int lastYearWithout = buyer == Countries::SovietUnion ? 1941
                                : buyer == Countries::Germany   ? 1942
                                                                : 1943;
    return GameData::Instance().map->Date.year() > lastYearWithout;
}

// Training goes through AddXP point by point until the level is reached, so that experience and
// level stay in step. A unit already at level 3 gains none and is only marked. Taking the training
// off puts the unit back to level 1 with no experience, whatever it had before.
void ToggleTraining(Unit& unit) {
    if (unit.IsEliteUnit) {
        unit.XP = 0;
        unit.Lvl = 1;
        WorkOutFigures(unit);
    } else {
        while (unit.Lvl < kLevelOfVeterans) unit.AddXP(1);
    }
    // Done last in both directions, since the change of level may have moved MaxHP.
    unit.CurrHP = unit.MaxHP;
    unit.IsEliteUnit = !unit.IsEliteUnit;
}

void Toggle(Unit& unit, Loadout loadout) {
    if (loadout == Loadout::Veteran) return ToggleTraining(unit);
    const Preset& preset = PresetOf(loadout);
    // The flag is only read here, to choose the direction; changing it is left to the
    // modification.
    unit.*preset.flag ? unit.RevertModification(preset.option()) : unit.ApplyModification(preset.option());
    WorkOutFigures(unit);  // an option taken off gives back no figure that it had replaced
}

// Other transports come off before the chosen one is toggled, which keeps a unit to one at most. A
// horse-drawn gun asked for Motorized loses Horse and gains Motorized; asked for Horse, it just
// loses it.
void ToggleTransport(Unit& unit, Loadout chosen) {
    for (const Loadout other : kTransports) {
        if (other != chosen && HasLoadout(unit, other)) Toggle(unit, other);
    }
    Toggle(unit, chosen);
}

}  // namespace

bool HasLoadout(const Unit& unit, Loadout loadout) {
    return unit.*PresetOf(loadout).flag;
}

// The value of the enum is the number of the bit: Veteran (0) and Horse (4) together give 1 + 16 =
// 17. Moving an entry of Loadout changes what the bits mean.
uint32_t GetLoadouts(const Unit& unit) {
    uint32_t loadouts = 0;
    for (const Preset& preset : kPresets) loadouts |= uint32_t(unit.*preset.flag) << int(preset.loadout);
    return loadouts;
}

bool IsLoadoutOffered(const Customer& customer, const Unit& unit, Loadout loadout) {
    const bool hasTransport = std::any_of(std::begin(kTransports), std::end(kTransports),
                                          [&](Loadout transport) { return HasLoadout(unit, transport); });
    if (hasTransport) {
        // What the unit could be given depends on how it would move without its transport.
        const std::shared_ptr<Unit> bare = unit.Clone(false);
        // The flags are asked on the copy, which changes as the loop goes on. With all transports
        // off, the call below finds none and goes straight to the switch, so the recursion is one
        // step deep.
        for (const Loadout transport : kTransports) {
            if (HasLoadout(*bare, transport)) ToggleTransport(*bare, transport);
        }
        return IsLoadoutOffered(customer, *bare, loadout);
    }
    const Symbol buyer = customer.nation.Country;
    const bool isMobileTroop = unit.MaxMP != 0 && !unit.IsCommander;
    switch (loadout) {
        case Loadout::Veteran:
            // No training is offered in an upgrade: the new unit takes over IsEliteUnit from the
            // old one in MakeOffer.
            return isMobileTroop && !customer.toUpgrade && !unit.IsMissile && !unit.IsArmouredTrain &&
                   !unit.IsConvoy;
        case Loadout::Winter:
            return isMobileTroop && unit.Type != UnitTypes::Boat && !IsPlane(unit);
        case Loadout::Mountaineer:
            return isMobileTroop && !unit.IsCavalry && CanClimb(unit);
        case Loadout::Political:
            return CanBePolitical(unit, buyer);
        case Loadout::Horse:
            return !unit.Type.isEmpty() && unit.CanBeHorseTowed();
        case Loadout::Motorized:
            return !unit.Type.isEmpty() && unit.CanBeMotorized();
        case Loadout::Mechanized:
            return !unit.Type.isEmpty() && unit.CanBeMechanized();
        case Loadout::DropTank:
            return unit.CanCarryDropTank;
        case Loadout::Bombs:
            return unit.CanCarryBombs;
        case Loadout::Rockets:
            // Two conditions of different kinds: the plane must be able to carry them, and the
            // buyer's country must make them by the date of the map.
            return unit.CanCarryRockets && AreRocketsMade(buyer);
        case Loadout::Torpedo:
            return unit.CanCarryTorpedo;
        case Loadout::AtomBomb:
            return unit.CanCarryABomb;
        case Loadout::Core:
            return GameData::Instance().map->IsCampaign;
    }
    return false;
}

bool LacksTeam(const Customer& customer, const Unit& unit) {
    return unit.MaxMP == 1 && unit.Type != UnitTypes::Infantry &&
           std::ranges::any_of(kTransports,
                               [&](Loadout team) { return IsLoadoutOffered(customer, unit, team); });
}

// An empty refusal means yes. The order of the checks separates adding from taking off: the limit
// of core units and the limit of accessories hold only for adding, while the first check turns
// away mines, missiles and immobile units in both directions.
Refusal AskToggleLoadout(const Customer& customer, const Unit& unit, Loadout loadout) {
    if (loadout == Loadout::Core && (unit.IsMine || unit.IsMissile || unit.MaxMP == 0)) {
        return {"error-cannot be core unit"};
    }
    if (loadout == Loadout::Core && !unit.IsCoreUnit && !HasCorePlace(customer))
        return {"error-exceeding core unit limit"};
    // Leaves early for whatever isn't an accessory and for an accessory that comes off, so a full
    // plane can still be unloaded.
    if (!IsAmong(kAccessories, loadout) || HasLoadout(unit, loadout)) return {};
    const auto carried = std::count_if(std::begin(kAccessories), std::end(kAccessories),
                                       [&](Loadout accessory) { return HasLoadout(unit, accessory); });
    // The new one isn't counted yet: with one carried a second passes, with two carried a third is
    // refused.
    return carried >= kMostAccessories ? Refusal{"error-planes two options max"} : Refusal();
}

bool ToggleLoadout(const Customer& customer, Unit& unit, Loadout loadout) {
    if (AskToggleLoadout(customer, unit, loadout).isGiven()) return false;
    if (IsAmong(kTransports, loadout)) {
        ToggleTransport(unit, loadout);
    } else {
        Toggle(unit, loadout);
    }
    // Needed after each change, because price and manpower are stored in the unit and would
    // otherwise still be those from before. A refusal returns earlier and leaves the unit
    // untouched.
    RefreshOffer(customer, unit);
    return true;
}
