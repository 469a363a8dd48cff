// What the store, the deployment zone and the search for ways ask about a unit.
#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"

namespace {

// Without a map the year is 0, which fails the year tests for motorized and mechanized units but
// passes the one for horses.
int CurrentYear() {
    const Map* map = GameData::Instance().map.get();
    return map ? map->Date.year() : 0;
}

// Vehicles and guns with wheels of their own, ships, planes and buildings need no transport.
bool NeedsTransport(const Unit& unit) {
    // These exemptions come before MaxMP is looked at, so even an armoured train or a building
    // that can't move is never offered transport.
    if (unit.IsCavalry || unit.IsArmouredTrain || unit.FilterType == UnitFilters::Building ||
        unit.Type == UnitTypes::Plane || unit.Type == UnitTypes::Boat) {
        return false;
    }
    // Being a tank or a gun isn't enough to drive: with MaxMP 2 it moves by itself, with MaxMP 1
    // it needs transport. Infantry is none of the three types, so its MaxMP doesn't matter here.
    const bool drives =
        unit.Type == UnitTypes::Tank || unit.Type == UnitTypes::Artillery || unit.Type == UnitTypes::AA;
    return !drives || unit.MaxMP < 2;
}

bool Marches(const Unit& unit) {
    // The words match anywhere in the lower-case sound name, and a unit without a sound counts as
    // one that marches.
    const QString& sound = unit.MovementSound.lower();
    const char* const words[] = {"infantry", "march", "leg", "foot", "feet"};
    return sound.isEmpty() || std::any_of(std::begin(words), std::end(words), [&](const char* word) {
               return sound.contains(QLatin1StringView(word));
           });
}

bool CanGetVehicles(const Unit& unit) {
    // Only infantry is asked for its sound; a gun that needs transport qualifies without it.
    return NeedsTransport(unit) && (unit.Type != UnitTypes::Infantry || Marches(unit));
}

// The last year in which a country has no carriers for its infantry.
int LastYearWithoutCarriers(Symbol country) {
    static const std::pair<int, std::vector<Symbol>> years[] = {
        {1938, {"Nazi Germany"}},
        {1939, {"USA"}},
        {1940, {"Great Britain"}},
        {1941, {"Soviet Union", "Australia", "Canada", "New Zealand"}},
        {1942,
         {"France", "Japan", "Italy", "Hungary", "Finland", "Romania", "Bulgaria", "China", "Slovakia",
          "Croatia"}}};
    // The first list that holds the country wins, so a country belongs in one list only. One that
    // is in none gets 1945, and its units qualify from 1946.
    for (const auto& [year, countries] : years) {
        if (std::find(countries.begin(), countries.end(), country) != countries.end()) return year;
    }
    return 1945;
}

const char* DeploymentRuleKey(const Unit& unit) {
    // Order decides where a unit fits several cases: boats are settled first, and what engineers
    // build is settled before planes and heavy equipment.
    if (unit.Type == UnitTypes::Boat) {
        return unit.IsMine ? "tooltip-deploy rule naval mines" : "tooltip-deploy rule ships";
    }
    if (unit.CoastalBattery) return "tooltip-deploy rule ships";
    if (unit.IsMissile) return "tooltip-deploy rule missiles";
    if (unit.BuiltByEngineers) return "tooltip-deploy rule buildings";
    if (unit.IsParatrooper || unit.Type == UnitTypes::Plane) {
        if (unit.CanBeRefueledOnCarrier) return "tooltip-deploy rule carrier planes";
        return unit.IsCatapultPlane ? "tooltip-deploy rule catapult planes"
                                    : "tooltip-deploy rule default planes";
    }
    return unit.IsConsideredHeavyEquipment() ? "tooltip-deploy rule heavies" : "tooltip-deploy rule default";
}

}  // namespace

bool Unit::CanBeHorseTowed() const {
    const int year = CurrentYear();
    // HardDamage of 90 rules horses out in any year. For artillery, SoftDamage 21 with Range 2
    // does so only from 1936, so the same gun can still be towed in 1935. Infantry has to be
    // excluded by type, because NeedsTransport is true for it.
    const bool isTooHeavy = HardDamage >= 90 || (FilterType == UnitFilters::Artillery && year >= 1936 &&
                                                 SoftDamage >= 21 && Range >= 2);
    return year < 2000 && !isTooHeavy && Type != UnitTypes::Infantry && NeedsTransport(*this);
}

bool Unit::CanBeMotorized() const {
    return CurrentYear() > 1919 && CanGetVehicles(*this);
}

bool Unit::CanBeMechanized() const {
    const int year = CurrentYear();
    // Without an owner only the general limit of 1938 counts. With one, the country's own year
    // must have passed too: the USA has 1939, so its units qualify from 1940.
    return year > 1938 && CanGetVehicles(*this) &&
           (!OwnerPlayer || year > LastYearWithoutCarriers(OwnerPlayer->Country));
}

bool Unit::IsConsideredHeavyEquipment() const {
    return Armour > 20 || (FilterType == UnitFilters::Artillery && SoftDamage > 15) ||
           (FilterType == UnitFilters::Antitank && HardDamage > 60);
}

bool Unit::IsAvailable(const Player* player) const {
    if (IsRemoved) return false;
    // With no player to ask for, it is enough that the unit is open to somebody.
    if (!player) return AvailabilityOption != AvailabilityOptions::NONE;
    return AvailabilityOption == AvailabilityOptions::ALL ||
           AvailabilityOption == (player->IsComputer ? AvailabilityOptions::AI : AvailabilityOptions::HUMANS);
}

QString Unit::GetDeploymentRule() const {
    return Translate("tooltip-info deployment rule") + '\n' + Translate(DeploymentRuleKey(*this));
}

QString Unit::GetInformationRules() const {
    if (!MoveOrAttack) return "";
    return Translate("tooltip-special rules") + '\n' + Translate("tooltip-info move or attack");
}

QString Unit::GetFormattedManpowerCost() const {
    if (manpowerCost == 0) return "0";
    // Whole division drops the last digit before the floating point comes in: 1234 gives 123, then
    // 1.23.
    const int32_t hundredths = manpowerCost / 10;  // of a thousand men
    return InFigures(hundredths / 100.0) + " K";
}

bool Unit::CanApplyZoneOfControl(const Unit& unit) const {
    if (IsRecon || IsTrain || IsArmouredTrain || IsOnBoat || IsMine || IsPartisans || IsCommander ||
        CurrAmmo == 0 || IsSubmerged || unit.IsSubmerged) {
        return false;
    }
    if (SoftDamage == 0 && HardDamage == 0 && AirDamage == 0) return false;
    // MaxHP is tested first because 0 / 0 gives NaN, which is not <= 0.35 and would let the unit
    // pass. The limit itself fails: 35 of 100 HP is too weak, 36 is enough.
    if (MaxHP == 0 || float(CurrHP) / float(MaxHP) <= 0.35f) return false;
    // Ships hold a zone only against ships and planes only against planes, while land units hold
    // none against either. Garrisons, militia and Volkssturm are told from other infantry by name
    // alone.
    if (Type == UnitTypes::Boat || Type == UnitTypes::Plane) {
        if (unit.Type != Type) return false;
    } else if (unit.Type == UnitTypes::Boat || unit.Type == UnitTypes::Plane ||
               (Type == UnitTypes::Infantry && (UnitWords::HasGarrison(Name) || UnitWords::HasMilitia(Name) ||
                                                UnitWords::HasVolkssturm(Name)))) {
        return false;
    }
    return AreOwnersAtWar(unit, *this);
}
