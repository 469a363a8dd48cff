// What it costs to keep a unit fit.
#include "base/numbers.h"
#include "core/settings/rules.h"
#include "core/units/unit_expenses.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"

namespace {

using enum Policies::Type;

// Works out how much a unit heals and what healing, ammunition and fuel cost, without changing the
// unit. GetHealCost builds on GetHealAmount, while ammunition and fuel start from what
// GetDelivered lets through. The owner's policies then raise these costs, and WithCheapSupplies
// comes last so that its discount covers everything before it. Times rounds to whole numbers after
// each factor, so the order of the steps can change the result.
int32_t Times(int32_t amount, float factor) {
    return RoundHalfEven<int32_t>(float(amount) * factor);
}

int32_t WithCheapSupplies(const Unit& unit, int32_t cost) {
    return OwnerHas(unit, Cheap_supplies) ? cost - Times(cost, 0.5f) : cost;
}

float HealShare(const Unit& unit) {
    const QString& name = unit.Name.text();
    if (unit.FilterType == UnitFilters::Boat) {
        // Asked before the cruisers, so a battlecruiser heals by the smaller share.
        if (unit.IsCarrier || name.contains("battle")) return 0.2f;
        const bool isBig =
            name.contains("cruiser") || name.contains("dreadnought") || name.contains("coastal");
        return isBig ? 0.25f : 0.3f;
    }
    const bool isFortress = unit.FilterType == UnitFilters::Building &&
                            (name == "Bunker" || unit.GetNameToLower().contains("coastal battery"));
    return isFortress ? 0.2f : 0.35f;
}

// The money for each hit point healed, before transport and policies. Ships and planes go by their
// kind and the rest by armour.
float HealCostFactor(const Unit& unit) {
    if (unit.FilterType == UnitFilters::Boat) {
        const QString& name = unit.GetNameToLower();
        if (unit.IsCarrier || name.contains("battle")) return 3;
        const bool isDear =
            name.contains("cruiser") || name.contains("dreadnought") || unit.IsSubmarine || unit.IsDestroyer;
        return isDear ? 2.0f : 1.5f;
    }
    if (unit.FilterType == UnitFilters::Fighter) return unit.IsRecon ? 1.5f : 2.0f;
    if (unit.FilterType == UnitFilters::CAS) return 2.25f;
    if (unit.FilterType == UnitFilters::Bomber) return 2.5f;
    // Decides before armour does, so a heavily armoured unit that can't move still pays 2 and not
    // 3.
    if (unit.MaxMP == 0) return 2;
    return unit.Armour >= 70   ? 3.0f
           : unit.Armour >= 50 ? 2.5f
           : unit.Armour >= 30 ? 2.0f
           : unit.Armour >= 10 ? 1.5f
                               : 1.0f;
}

}  // namespace

// Under complex supplies only the supplied part of what is missing arrives: at 50 percent, 7
// missing give 3.5, rounded to 4.
int32_t GetDelivered(const Unit& unit, int32_t missing) {
    if (!Rules::now().complexSupplies) return missing;
    return RoundHalfAway<int32_t>(unit.SupplyPercentage / 100.0f * float(missing));
}

int32_t Unit::GetHealAmount() const {
    float share = HealShare(*this);
    if (OwnerHas(*this, Improved_hospitals)) share *= 2;
    float amount = share * float(MaxHP);
    if (Rules::now().complexSupplies) amount = amount * SupplyPercentage / 100.0f;
    // Never heals beyond the maximum. With a share of 0.35 and 100 hit points at most, a unit at
    // 80 could regain 35 but gets 20.
    return std::min(RoundHalfEven<int32_t>(amount), MaxHP - CurrHP);
}

int32_t Unit::GetHealCost() const {
    int32_t cost = Times(GetHealAmount(), HealCostFactor(*this));
    // Motorized is asked first, so a unit with both flags pays half as much again and not double.
    if (IsMotorized) {
        cost = Times(cost, 1.5f);
    } else if (IsMechanized) {
        cost *= 2;
    }
    if (OwnerHas(*this, Artillery_barrage) && FilterType == UnitFilters::Artillery) cost *= 2;
    // Doubles what transport has already raised: 20 hit points at factor 2 cost 40, motorized 60,
    // and with Human_wave 120.
    if (OwnerHas(*this, Human_wave) && FilterType == UnitFilters::Infantry) cost *= 2;
    if (OwnerHas(*this, Fleet_in_being)) cost += Times(cost, 0.25f);
    return WithCheapSupplies(*this, cost);
}

int32_t Unit::GetResupplyManpowerCost(int hpAmount) const {
    // Besides answering for a unit in full health, this keeps the division below from a zero
    // maximum and gives the clamp an upper bound above its lower one.
    if (CurrHP >= MaxHP || MaxHP <= 0) return 0;
    const int32_t healed = std::clamp(hpAmount, 0, MaxHP - CurrHP);
    const float divisor = FilterType == UnitFilters::Building ? 10.0f : 4.0f;
    // Healing 20 of 100 hit points of a unit worth 5000 men takes a fifth of them, 1000, and a
    // quarter of that, 250. A building takes 100.
    return Truncate<int32_t>(float(healed) / float(MaxHP) * float(manpowerCost) / divisor);
}

bool Unit::IsBlitzkriegDoctrineApplicable() const {
    const bool isFastArm = (Type == UnitTypes::Tank &&
                            (FilterType == UnitFilters::Artillery || FilterType == UnitFilters::Tank)) ||
                           (Type == UnitTypes::Infantry && (IsMotorized || IsMechanized)) ||
                           FilterType == UnitFilters::CAS;
    return isFastArm && OwnerHas(*this, Blitzkrieg);
}

int32_t Unit::GetResupplyAmmoCost() const {
    if (Rules::now().infiniteAmmoAndFuel) return 0;
    // A flat price, which neither supplies nor policies change.
    if (HasABomb) return 5000;
    const bool isTriple = IsBlitzkriegDoctrineApplicable() ||
                          (FilterType == UnitFilters::Artillery && OwnerHas(*this, Artillery_barrage));
    // Two reasons for tripling still triple only once. A CAS unit under Blitzkrieg that gets 4
    // rounds pays 12, doubled below to 24.
    int32_t cost = (isTriple ? 3 : 1) * GetDelivered(*this, MaxAmmo - CurrAmmo);
    if (HasBombs || HasRockets || HasTorpedo || FilterType == UnitFilters::Bomber ||
        FilterType == UnitFilters::CAS) {
        cost *= 2;
    }
    if (FilterType == UnitFilters::Antitank && OwnerHas(*this, Improved_AP_shells)) cost *= 3;
    return WithCheapSupplies(*this, cost);
}

int32_t Unit::GetResupplyFuelCost() const {
    if (Rules::now().infiniteAmmoAndFuel) return 0;
    const int32_t fuel =
        GetDelivered(*this, MaxAutonomy - CurrAutonomy) * (IsBlitzkriegDoctrineApplicable() ? 3 : 1);
    int32_t cost = 0;
    if (Type == UnitTypes::Boat) {
        // One or two units of fuel count as three, so that a ship pays at least 1 when it gets
        // any. None stays free, and 10 cost 3.
        cost = RoundHalfAway<int32_t>(float(fuel == 1 || fuel == 2 ? 3 : fuel) / 3.0f);
    } else if (IsMotorized || IsMechanized || Type == UnitTypes::Tank) {
        cost = 2 * fuel;
    } else {
        // Half the fuel, with halves rounded up: 5 cost 3, and a single one costs 1.
        cost = RoundHalfAway<int32_t>(float(fuel == 1 ? 2 : fuel) * 0.5f);
    }
    return WithCheapSupplies(*this, cost);
}

int32_t Unit::GetResupplyAmmoAndFuelCost() const {
    return GetResupplyFuelCost() + GetResupplyAmmoCost();
}
