// What a unit costs its owner every turn.
#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/settings/rules.h"
#include "core/units/unit_expenses.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

namespace {

// The first matching word decides, so the order of tests is part of the rule: a heavy grenadier
// unit on foot gets 4 from "heavy" and never reaches the 5 for grenadiers, and a garrison stays at
// 1 whatever else its name says.
float RateOfInfantry(const Unit& unit) {
    static const WordTest kNkvd("nkvd"), kRanger("ranger"), kShock("shock"), kGrenadier("grenadier");
    if (UnitWords::HasGarrison(unit.Name)) return 1;
    if (UnitWords::HasHeavy(unit.Name)) return unit.IsMotorized || unit.IsMechanized ? 5 : 4;
    if (kNkvd(unit.Name) || UnitWords::HasMarines(unit.Name)) return 4;
    const bool isElite =
        UnitWords::HasCommando(unit.Name) || kRanger(unit.Name) || kShock(unit.Name) || kGrenadier(unit.Name);
    return isElite ? 5 : 1;
}

// Words in the name go before the submarine and destroyer flags: a destroyer with "light" in its
// name gets 3.75, not 3. Carriers are settled before any word is looked at.
float RateOfShip(const Unit& unit) {
    static const WordTest kDreadnought("dreadnought");
    if (unit.IsCarrier) return 5;
    if (UnitWords::HasBattle(unit.Name) || UnitWords::HasHeavy(unit.Name) || kDreadnought(unit.Name)) {
        return 4.75f;
    }
    if (UnitWords::HasLight(unit.Name)) return 3.75f;
    return unit.IsSubmarine ? 3.5f : unit.IsDestroyer ? 3.0f : 1.0f;
}

// Upper bounds are inclusive: armour 30 gives 3.5 and 31 gives 4. Anything above 70 gives 5.
float RateOfArmour(int armour) {
    return armour <= 10   ? 2.5f
           : armour <= 20 ? 3.0f
           : armour <= 30 ? 3.5f
           : armour <= 50 ? 4.0f
           : armour <= 70 ? 4.5f
                          : 5.0f;
}

float RateOfKind(const Unit& unit) {
    if (unit.FilterType == UnitFilters::Infantry) return RateOfInfantry(unit);
    if (unit.FilterType == UnitFilters::Building) {
        return unit.CoastalBattery || UnitWords::HasBunker(unit.Name) ? 1.5f : 1.0f;
    }
    if (unit.FilterType == UnitFilters::Boat) return RateOfShip(unit);
    // Reached by units whose filter has no rule of its own, such as antitank units. The base type
    // wins, and Type serves only when it is empty.
    const Symbol type = unit.BaseType.isEmpty() ? unit.Type : unit.BaseType;
    if (type == UnitTypes::Plane) return unit.IsRecon ? 2.5f : 5.0f;
    if (type == UnitTypes::Tank) return RateOfArmour(unit.Armour);
    return type == UnitTypes::Artillery ? 3.0f : 1.0f;
}

// Extras are summed, not chosen between: motorized engineers add 2.5 + 1.5 = 4. A new flag needs
// just one more pair in the table.
float RateOfOptions(const Unit& unit) {
    static constexpr std::pair<bool Unit::*, float> extras[] = {
        {&Unit::IsPoliticalUnit, 3.0f}, {&Unit::IsCavalry, 2.0f},     {&Unit::IsEngineers, 2.5f},
        {&Unit::IsMountaineer, 1.0f},   {&Unit::IsParatrooper, 3.5f}, {&Unit::IsHorsed, 0.5f},
        {&Unit::IsMotorized, 1.5f},     {&Unit::IsMechanized, 3.0f},  {&Unit::HasABomb, 50.0f},
        {&Unit::HasTorpedo, 0.5f},      {&Unit::HasDropTank, 0.5f},   {&Unit::HasBombs, 0.5f},
        {&Unit::HasRockets, 0.5f}};
    float sum = 0;
    for (const auto& [has, rate] : extras) sum += unit.*has ? rate : 0;
    return sum;
}

// In percent of the price
float UpkeepRate(const Unit& unit) {
    const bool isFixed = unit.CustomUpkeepValue > 0;
    // A negative custom value means no upkeep, and zero means none was set. A unit with
    // TileBuilding pays only if it has a positive custom value.
    if (unit.CustomUpkeepValue < 0 || unit.IsPartisans || (unit.TileBuilding && !isFixed)) return 0;
    // A custom value replaces the rate of the kind but not the extras: 2 on a paratrooper gives 2
    // + 3.5 = 5.5.
    float rate = (isFixed ? unit.CustomUpkeepValue : RateOfKind(unit)) + RateOfOptions(unit);
    if (unit.FilterType == UnitFilters::AA && OwnerHas(unit, Policies::Type::Superior_bombing_protection)) {
        rate *= 2;
    }
    if (!unit.IsCommander) return rate;
    // With policies in the rules, a commander's rate is a flat 15, whatever was summed above, and
    // the programme makes it 30. Without them the summed rate stands. Units that returned 0
    // earlier never get here.
    if (Rules::now().policies) rate = 15;
    return OwnerHas(unit, Policies::Type::Commanders_development_program) ? rate * 2 : rate;
}

// A rate of 5 at a price of 400 costs 20. Asked as a reserve, the same unit costs 10, or 2 if it
// is a core unit in a campaign.
int32_t Upkeep(const Unit& unit, float rate, int32_t price, bool asReserve, int turnsAhead = 0) {
    float cost = rate / 100.0f * float(price);
    if (asReserve && unit.IsReserve) {
        // Still in production after that many turns, so nothing is due yet: with a TurnToProduce
        // of 2, looking 1 turn ahead gives 0 and looking 2 ahead gives the reserve cost.
        if (unit.TurnToProduce > turnsAhead) return 0;
        const Map* map = GameData::Instance().map.get();
        cost *= unit.IsCoreUnit && map && map->IsCampaign ? 0.1f : 0.5f;
    }
    return RoundHalfEven<int32_t>(cost);
}

}  // namespace

// Answers without writing to the unit, unlike GetUpkeepCost, which stores the rate and has the
// price set anew. The price is read only when there is a rate to apply.
int32_t ReadUpkeep(const Unit& unit, bool asReserve, int turnsAhead) {
    const float rate = UpkeepRate(unit);
    return rate > 0 ? Upkeep(unit, rate, ReadPrice(unit), asReserve, turnsAhead) : 0;
}

void Unit::CalculateAndSetUpkeepValue() {
    // Holds the rate in percent of the price, not a sum of money.
    UpkeepValue = UpkeepRate(*this);
}

int32_t Unit::GetUpkeepCost(bool getReserveCost) {
    CalculateAndSetUpkeepValue();
    if (UpkeepValue <= 0) return 0;
    // The price is brought up to date before Cost is used. A unit without upkeep has returned by
    // now, so its price is not recalculated here.
    CalculateAndSetUnitPrice();
    return Upkeep(*this, UpkeepValue, Cost, getReserveCost);
}
