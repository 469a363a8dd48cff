// What a unit costs in money and manpower.
#include "base/log.h"
#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/settings/rules.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_expenses.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/database.h"
#include "core/world/map.h"

namespace {

using enum Policies::Type;

// Prices a unit in money, points and manpower. A money price starts from the unit's body figures,
// gains the worth of its class and traits, is rounded up to a multiple of five and then takes on
// its options and the owner's policy shares. ReadPrice only returns the result, while
// CalculateAndSetUnitPrice stores it in Cost and the price before options in baseUnitCost, which
// GetVeterancyOptionCost needs. Commanders take a separate path in points when the policies rule
// is on. Share drops the fraction, whereas the policy shares are rounded.
int32_t Share(int32_t amount, float factor) {
    return Truncate<int32_t>(float(amount) * factor);
}

// The movement class on land, which transport doesn't change.
Symbol ClassOf(const Unit& unit) {
    return unit.BaseType.isEmpty() ? unit.Type : unit.BaseType;
}

// The worth of the unit's armour, movement, range and sight.
int32_t BodyValue(const Unit& unit) {
    if (unit.FilterType == UnitFilters::Boat) {
        return 10 * unit.BaseMaxMP + 5 * unit.BaseArmour + 2 * unit.BaseAirDamage + unit.BaseMaxAutonomy / 5 +
               30 * (unit.BaseVisibility + unit.BaseRange);
    }
    // Integer division drops the remainder of the autonomy. Armour 10, 5 movement points, no air
    // damage, autonomy 31, range 1 and visibility 2 give 30 + 40 + 0 + 15 + 40 + 20 = 145.
    return 3 * unit.BaseArmour + 8 * unit.BaseMaxMP + 2 * unit.BaseAirDamage + unit.BaseMaxAutonomy / 2 +
           40 * unit.BaseRange + 10 * unit.BaseVisibility;
}

int32_t GunValue(const Unit& unit, int32_t body) {
    const int32_t soft = unit.BaseSoftDamage;
    const int32_t both = soft + unit.BaseHardDamage;
    // The bands are tried from the top and jump at their edges. With hard damage 10, soft damage
    // 20 adds 2 * 30 + 15 = 75, while soft damage 19 adds only 19 + 29 = 48.
    const int32_t value = body + (soft >= 35   ? 5 * both + 15
                                  : soft >= 30 ? 4 * both + 15
                                  : soft >= 25 ? 3 * both + 15
                                  : soft >= 20 ? 2 * both + 15
                                  : soft >= 15 ? soft + both
                                               : both);
    const bool drives = ClassOf(unit) == UnitTypes::Tank && unit.BaseMaxMP >= 2 && !unit.IsArmouredTrain;
    // The half is taken of the whole value, body included: a body of 145 and guns worth 75 make
    // 220, which becomes 330 for a gun that drives itself.
    return drives ? value + Share(value, 0.5f) : value;
}

// The order of the returns decides what counts. A submarine leaves before sonar is looked at and
// gets less for its radar, and a patrol boat leaves before the tests on names.
int32_t ShipValue(const Unit& unit, int32_t body) {
    int32_t value = body + 2 * unit.BaseHardDamage + (unit.CanCatapultPlanes ? 50 : 0);
    if (unit.IsSubmarine) return value + (unit.IsRADAR ? 50 : 0);
    value += (unit.HasSonar ? 50 : 0) + (unit.IsRADAR ? 100 : 0);
    if (unit.IsPatrolBoat) return value;
    // Scales the whole value down, so 200 becomes 160. The two cases below add a share of the body
    // alone.
    if (unit.IsDestroyer || UnitWords::HasDestroyer(unit.Name)) return Share(value, 0.8f);
    if (unit.GetNameToLower().contains("coastal")) return value + Share(body, 0.3f);
    return UnitWords::HasBattle(unit.Name) ? value + Share(body, 0.7f) : value;
}

// Guns and ships have formulas of their own. Other units get soft and hard damage on top of the
// body, and bombers also an extra for heavy loads.
int32_t ClassValue(const Unit& unit, int32_t body) {
    const int32_t soft = unit.BaseSoftDamage;
    const int32_t attack = soft + unit.BaseHardDamage;
    if (unit.FilterType == UnitFilters::Artillery) return GunValue(unit, body);
    if (unit.FilterType == UnitFilters::Boat) return ShipValue(unit, body);
    if (unit.FilterType == UnitFilters::Bomber) {
        // The highest band reached wins: soft damage 27 brings 30, and anything under 15 brings
        // nothing.
        const int32_t load = soft >= 35   ? 50
                             : soft >= 30 ? 40
                             : soft >= 25 ? 30
                             : soft >= 20 ? 20
                             : soft >= 15 ? 10
                                          : 0;
        return body + attack + unit.BaseAirDamage + load;
    }
    return body + attack + (unit.HasSonar ? 50 : 0);
}

// The traits are independent of each other and add up, so a unit with several pays for each of
// them.
int32_t PriceOfClass(const Unit& unit) {
    const int32_t body = BodyValue(unit);
    int32_t value = ClassValue(unit, body);
    if (unit.IsCommander) value += 800;
    if (unit.IsCarrier) value += Share(body, 1.2f);
    if (unit.IsParatrooper) value += 50;
    if (unit.HasFlamethrower) value += 50;
    if (unit.IsMineFlail) value += 50;
    if (unit.IsMissile) value += 150;
    if (unit.CanBeRefueledOnCarrier) value += 50;
    if (ClassOf(unit) == UnitTypes::Plane) value += unit.IsRecon ? 50 : 100;
    // Has to stay last, since the prototype's surcharge covers all that was added before. A value
    // of 203 gains 60, the fraction being dropped, and 263 is then rounded up to 265.
    if (unit.IsPrototype) value += Share(value, 0.3f);
    return Utils::RoundUp(value);
}

int32_t PriceOfOptions(const Unit& unit) {
    // Each row ties a flag to the address of its cost, not to the amount, so every call reads the
    // costs as they stand at that moment. A new option needs only a new row.
    static constexpr std::pair<bool Unit::*, const int32_t*> options[] = {
        {&Unit::IsCoreUnit, &Database::coreUnitCost},
        {&Unit::IsMountaineer, &Database::mountaineerCost},
        {&Unit::IsPoliticalUnit, &Database::politicalUnitCost},
        {&Unit::IsHorsed, &Database::horseCost},
        {&Unit::IsMotorized, &Database::motorizeCost},
        {&Unit::IsMechanized, &Database::mechanizeCost},
        {&Unit::HasABomb, &Database::AtomBombCost},
        {&Unit::HasDropTank, &Database::dropTankCost},
        {&Unit::HasBombs, &Database::bombCost},
        {&Unit::HasRockets, &Database::rocketsCost},
        {&Unit::HasTorpedo, &Database::torpedoCost}};
    int32_t sum = 0;
    for (const auto& [has, cost] : options) sum += unit.*has ? *cost : 0;
    return sum;
}

// What the owner's policies add to a price or take off. Each counts from the same price.
int32_t PolicyShare(const Unit& unit, int32_t price) {
    const Symbol type = ClassOf(unit);
    const bool isBuilding = unit.FilterType == UnitFilters::Building;
    const bool isLandUnit = type != UnitTypes::Boat && type != UnitTypes::Plane && !isBuilding;
    const bool isGun = type == UnitTypes::Artillery || type == UnitTypes::AA;
    // A row counts when its condition holds and the owner has the policy. A unit without an owner
    // gets no share at all, because OwnerHas is then false.
    const struct {
        Policies::Type policy;
        bool applies;
        float share;
    } policies[] = {{Army_training, true, 0.1f},
                    {Armoured_skirts, type == UnitTypes::Tank, 0.05f},
                    {Construction_engineering, isBuilding, 0.05f},
                    {Camouflage, isLandUnit, 0.05f},
                    {Winter_trained, isLandUnit && !unit.IsCommander, 0.05f},
                    {Infantry_focus, unit.FilterType == UnitFilters::Infantry, -0.25f},
                    {Armoured_focus, type == UnitTypes::Tank, -0.25f},
                    {Air_focus, type == UnitTypes::Plane, -0.25f},
                    {Guns_focus, isGun, -0.25f},
                    {Naval_focus, type == UnitTypes::Boat, -0.25f}};
    int32_t sum = 0;
    for (const auto& [policy, applies, share] : policies) {
        // Each share is rounded by itself and the order of rows makes no difference. At a price of
        // 200, Army_training adds 20 and Infantry_focus takes off 50, so the sum is -30.
        if (applies && OwnerHas(unit, policy)) sum += RoundHalfEven<int32_t>(float(price) * share);
    }
    return sum;
}

int32_t ManpowerOfPlane(const Unit& unit) {
    // Leaving out the first letter lets the search, which minds case, find the word with a capital
    // or a small b.
    if (unit.FilterType == UnitFilters::Bomber) return unit.Name.text().contains("alloon") ? 500 : 3000;
    return unit.FilterType == UnitFilters::CAS ? 2000 : unit.FilterType == UnitFilters::Fighter ? 1000 : 0;
}

// The first test that fits decides, so the order matters: a commander who can't move takes 500 and
// not 100, and a mine takes none even though it stands still.
int32_t ManpowerOfInfantry(const Unit& unit) {
    const QString& name = unit.Name.text();
    if (unit.IsMine || unit.IsPartisans) return 0;
    if (unit.MaxMP == 0) return 500;
    if (unit.IsCommander) return 100;
    if (unit.IsCavalry || name.contains("Militia") || name.contains("Conscript")) return 5000;
    if (UnitWords::HasGarrison(unit.Name)) return 2500;
    if (unit.GetNameToLower().contains("light infantry")) return 13000;
    return name.contains("AT infantry") ? 5000 : 15000;
}

int32_t ManpowerOfShip(const Unit& unit) {
    const QString& name = unit.Name.text();
    // The flags are asked before the name, so a carrier takes 10000 whatever it is called. Ships
    // that fit no test take 5000.
    const int32_t crew = unit.IsDestroyer                        ? 3000
                         : unit.IsSubmarine || unit.IsPatrolBoat ? 1000
                         : unit.IsCarrier                        ? 10000
                         : name.contains("light cruiser")        ? 5000
                         : name.contains("heavy cruiser")        ? 7500
                         : name.contains("attle")                ? 10000
                                                                 : 5000;
    // Without a map the year is 0, which lies outside the war years, and the crew stays whole.
    const Map* map = GameData::Instance().map.get();
    const int year = map ? map->Date.year() : 0;
    const bool isGreatNavyAtWar = year >= 1939 && year <= 1945 &&
                                  (unit.Country == Countries::USA || unit.Country == Countries::GreatBritain);
    // The halving follows the map's date at the time of the call. A heavy cruiser of the USA takes
    // 3750 in 1942 and 7500 in 1938.
    return isGreatNavyAtWar ? crew / 2 : crew;
}

}  // namespace

// Goes up to the next multiple of five: 12 leaves a rest of 2 and becomes 15, while 10 stays 10.
int32_t Utils::RoundUp(int32_t number) {
    const int32_t rest = number % 5;
    return rest == 0 ? number : number - rest + 5;
}

bool IsPaidWithPoints(const Unit& unit) {
    return unit.IsCommander && Rules::now().policies;
}

namespace {

// Uses the present figures and not the base ones. Armour 4, soft damage 10, hard damage 5 and
// range 2, which counts as 5, give 4 + 2 * 20 = 44, rounded up to 45. No commander costs more than
// 100.
int32_t PriceInPoints(const Unit& unit) {
    const int32_t attack = unit.SoftDamage + unit.HardDamage + unit.AirDamage + Utils::RoundUp(unit.Range);
    return std::min(Utils::RoundUp(unit.Armour + 2 * attack), 100);
}

// A custom cost replaces the price of the class only; options and policies still come on top. Zero
// means that none is set.
int32_t BasePrice(const Unit& unit) {
    return unit.CustomCost != 0 ? unit.CustomCost : PriceOfClass(unit);
}

// The options go in first so that the policies count from them too: 200 plus options of 50 and
// Army_training's tenth make 275.
int32_t WithOptions(const Unit& unit, int32_t basePrice) {
    const int32_t price = basePrice + PriceOfOptions(unit);
    return price + PolicyShare(unit, price);
}

}  // namespace

int32_t ReadPrice(const Unit& unit) {
    return IsPaidWithPoints(unit) ? PriceInPoints(unit) : WithOptions(unit, BasePrice(unit));
}

void Unit::CalculateAndSetUnitPrice() {
    // In points there is no base price, so baseUnitCost keeps whatever it held before.
    if (IsPaidWithPoints(*this)) {
        Cost = PriceInPoints(*this);
        return;
    }
    baseUnitCost = BasePrice(*this);
    Cost = WithOptions(*this, baseUnitCost);
}

void Unit::CalculateAndSetManpowerCost() {
    if (CustomManpowerCost != 0) {
        // Zero means that no custom cost is set, so a negative one is the way to make a unit take
        // no manpower.
        manpowerCost = std::max(CustomManpowerCost, 0);
    } else if (Type == UnitTypes::Plane && !IsParatrooper) {
        // Paratroopers are kept out of this branch, even while their type is Plane, and go on to
        // the tests of FilterType.
        manpowerCost = ManpowerOfPlane(*this);
    } else if (FilterType == UnitFilters::Infantry) {
        manpowerCost = ManpowerOfInfantry(*this);
    } else if (FilterType == UnitFilters::Tank) {
        // A base of exactly 50 hit points decides before armour does. Otherwise armour 30 takes
        // 5000, 31 takes 7500 and 51 takes 10000.
        manpowerCost = BaseMaxHP == 50 ? 2500 : BaseArmour <= 30 ? 5000 : BaseArmour <= 50 ? 7500 : 10000;
    } else if (FilterType == UnitFilters::Boat) {
        manpowerCost = ManpowerOfShip(*this);
    } else if (FilterType == UnitFilters::AA || FilterType == UnitFilters::Artillery ||
               FilterType == UnitFilters::Antitank) {
        manpowerCost = BaseMaxMP > 1 ? 5000 : 3000;  // the men who tow the gun
    } else {
        manpowerCost = 0;
    }
}

int32_t Unit::GetRedeployCost() const {
    return RoundHalfEven<int32_t>(float(Cost) * 0.1f);
}

// Multiplies the base price by a factor for the unit's type and price band.
// CalculateAndSetUnitPrice has to run first, or there is no base price to start from and the
// answer is 0.
int32_t Unit::GetVeterancyOptionCost() const {
    if (baseUnitCost == 0) {
        Log::Error("No base unit cost set up for " + Name.text());
        return 0;
    }
    struct Band {
        int32_t from;
        float factor;
    };
    // Bands must run from the highest start to the lowest, because the search takes the first one
    // the price reaches. Infantry with a base price of 250 passes 301, stops at 201 and pays 2.5 *
    // 250 = 625.
    static const std::vector<Band> infantry{{301, 2}, {201, 2.5f}, {100, 2}, {0, 3}};
    static const std::vector<Band> guns{{500, 1.5f}, {300, 1}, {200, 1.8f}, {100, 2}, {0, 2.5f}};
    static const std::vector<Band> tanks{{500, 1.4f}, {400, 1},     {300, 1.35f},
                                         {200, 1.3f}, {100, 1.25f}, {0, 1}};
    static const std::vector<Band> planes{{300, 1}, {100, 1.5f}, {0, 2}};
    static const std::vector<Band> others{{1000, 1.5f}, {500, 2}, {300, 1.5f}, {100, 3}, {0, 5}};
    float factor = IsSubmarine ? 1.0f : IsDestroyer ? 1.3f : 1.5f;
    if (Type != UnitTypes::Boat) {
        const bool isGun = Type == UnitTypes::Artillery || Type == UnitTypes::AA;
        const std::vector<Band>& bands = Type == UnitTypes::Infantry ? infantry
                                         : isGun                     ? guns
                                         : Type == UnitTypes::Tank   ? tanks
                                         : Type == UnitTypes::Plane  ? planes
                                                                     : others;
        const auto band = std::find_if(bands.begin(), bands.end(),
                                       [this](const Band& b) { return baseUnitCost >= b.from; });
        // Only a negative base price reaches no band, as each list ends at 0. It then takes the
        // last factor.
        factor = band == bands.end() ? bands.back().factor : band->factor;
    }
    return RoundHalfEven<int32_t>(factor * float(baseUnitCost));
}
