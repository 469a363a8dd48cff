/*
 * Rates how readily a computer nation buys a unit: the larger the number, the rarer the purchase,
 * with kNever and kAtOnce as special answers. GetChance tests the kinds of units one after another
 * and returns at the first that fits, so the order of its tests is part of the rules. Helpers with
 * an optional result return nothing for units that are not theirs, and the tests go on. What fits
 * nowhere gets a chance by difficulty.
 */
#include "ai/nation/market.h"
#include "ai/situation.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

namespace {

int32_t Level() {
    return Rules::now().difficulty;
}

int32_t GetDefaultChance(const Unit& unit) {
    if (unit.MaxMP == 0) return kNever;
    // Levels 1 to 4 give 5, 4, 3 and 2; any other level gives 4.
    return Level() == 4 ? 2 : Level() == 3 ? 3 : Level() == 1 ? 5 : 4;
}

int32_t GetForeignChance(const Unit& unit, Symbol buyer, int year) {
    // The word lacks its first letter, so that it fits with a capital or a small one.
    if (unit.FilterType == UnitFilters::Boat)
        return unit.IsCarrier || unit.Name.text().contains("attle") ? kNever : 30;
    if (year < 1941) return 15;
    const bool isInExile = buyer == Countries::Poland || buyer == Countries::France || buyer == "Norway" ||
                           buyer == "Belgium" || buyer == "Luxembourg";
    return isInExile ? 3 : 10;
}

int32_t GetShipChance(Shopping& shopping, const Unit& unit) {
    const Situation& s = shopping.situation;
    // With 4 own destroyers, 2 enemy submarines are enough to limit the choice to destroyers and
    // "aux" ships. Without any own destroyers the rule holds even against no submarines, as 0 >=
    // 0.
    if (s.enemies.submarines * 2 >= s.own.destroyers)
        return HasInName(unit, "aux") ? 10 : unit.IsDestroyer ? kAtOnce : kNever;
    const bool prefersSubmarines =
        Rules::now().historicalFocus && shopping.player.Country == Countries::Germany && !unit.IsSubmarine;
    // The draw takes place only for ships that the preference holds back; submarines and other
    // nations' ships skip it.
    if (prefersSubmarines && shopping.Draw(2) != 0) return kNever;
    if (unit.IsConvoy) return 50;
    if (unit.IsCarrier) return 10;
    // The first word found in the name decides, so "aux" goes before all others.
    constexpr std::pair<const char*, int32_t> kByName[] = {{"aux", 30},  {"nought", 10}, {"attle", 10},
                                                           {"heavy", 8}, {"light", 5},   {"coastal", 150}};
    for (const auto& [word, chance] : kByName) {
        if (HasInName(unit, word)) return chance;
    }
    return GetDefaultChance(unit);
}

int32_t GetParatrooperChance(const Shopping& shopping, const Unit& unit, Date date) {
    const Situation& s = shopping.situation;
    const Symbol country = shopping.player.Country;
    const Date since = country == Countries::Germany       ? Date(1940, 1, 1)
                       : country == Countries::SovietUnion ? Date(1941, 1, 1)
                                                           : Date(1943, 6, 1);
    // The dates hold only in the Europe and world scenarios; elsewhere paratroopers can be bought
    // at any time.
    if ((s.isEuropeScenario || s.isWorldScenario) && date < since) return kNever;
    const int32_t level = Level();
    if (level > 4) return GetDefaultChance(unit);
    const int32_t chance = level == 4 ? 5 : level == 3 ? 6 : level == 2 ? 8 : 10;
    // At level 3 this gives 6, or 12 with historical focus.
    return Rules::now().historicalFocus ? 2 * chance : chance;
}

int32_t GetATInfantryChance(const Situation& s, const Unit& unit) {
    // Without enemy tanks this is 0, which any count reaches, so none are bought.
    const int32_t enough = 2 * s.enemies.tanks;
    if (s.own.antitanks >= enough || s.own.ATinfantry >= enough) return kNever;
    // Once a "43" model is on offer, the older ones are passed over.
    return s.offers.ATinfantry43 && !unit.Name.text().contains("43") ? kNever : 5;
}

// Guns are bought often, self-propelled ones rarely.
std::optional<int32_t> GetGunChance(const Unit& unit) {
    const Symbol family = unit.FilterType;
    if (family == UnitFilters::Artillery) {
        // A gun with MaxMP 1, SoftDamage 29 and Range 3 still passes; at Range 4 it gets 20.
        const bool isFieldGun = unit.MaxMP < 2 && unit.SoftDamage <= 29 && unit.Range < 4;
        return isFieldGun ? GetDefaultChance(unit) : 20;
    }
    if (family != UnitFilters::Antitank && family != UnitFilters::AA) return {};
    return unit.Type == UnitTypes::Tank && unit.MaxMP >= 2 ? 10 : GetDefaultChance(unit);
}

std::optional<int32_t> GetBuildingChance(const Situation& s, const Unit& unit) {
    // Stands before the test of MaxMP, so it holds for these whether they can move or not.
    if (unit.CoastalBattery || UnitWords::HasBunker(unit.Name)) return 20;
    if (unit.MaxMP > 0) return {};
    if (unit.IsPontoonBridge || unit.IsLaunchSite) return kAtOnce;
    if (unit.IsArmourObstacle) return 30;
    // Balloons are bought at once as soon as the enemies have a single heavy bomber.
    if (s.offers.barrageBalloons && HasInName(unit, "alloon"))
        return s.enemies.heavyBombers == 0 ? kNever : kAtOnce;
    return {};
}

int32_t GetCavalryChance(int year) {
    return year < 1931 ? 15 : year < 1940 ? 25 : 50;
}

bool AreMarinesAtHome(const Shopping& shopping, Date date) {
    const Situation& s = shopping.situation;
    return (s.isEuropeScenario || s.isWorldScenario) && shopping.player.Country == Countries::GreatBritain &&
           date < Date(1944, 6, 1);
}

}  // namespace

int32_t GetChance(Shopping& shopping, const Unit& unit) {
    const Situation& s = shopping.situation;
    const Date date = GameData::Instance().map->Date;
    // A positive override beats every rule below, even those that say never.
    if (unit.AIPurchaseChanceOverride > 0) return unit.AIPurchaseChanceOverride;
    if (unit.IsCommander) return 500;
    if (unit.IsArmouredTrain) return 100;
    // Foreign units leave here, so all rules below deal with the buyer's own country.
    if (unit.Country != shopping.player.Country)
        return GetForeignChance(unit, shopping.player.Country, date.year());
    if (unit.IsPrototype) return 20;
    if (unit.FilterType == UnitFilters::Boat) return GetShipChance(shopping, unit);
    if (const auto chance = GetGunChance(unit)) return *chance;
    if (unit.IsParatrooper) return GetParatrooperChance(shopping, unit, date);
    if (const auto chance = GetBuildingChance(s, unit)) return *chance;
    if (unit.IsEngineers) {
        // With 1 unit of engineers, 19 infantry are too few for another, as 19 / 10 = 1 is below
        // 2; with 20 infantry one more may be bought. The first is never held back.
        const bool areEnough = s.own.engineers > 0 && s.own.infantry / 10 < s.own.engineers + 1;
        return areEnough ? kNever : 5;
    }
    // Has to stand before the general rule for planes, which would otherwise take recon planes
    // too.
    if (unit.Type == UnitTypes::Plane && unit.IsRecon) return s.enemies.planes >= s.own.planes ? kNever : 50;
    if (unit.Type == UnitTypes::Plane) return GetDefaultChance(unit);
    // At level 1 conscripts go on to the rules below instead.
    if (unit.Name == "Conscript" && Level() > 1) return 20;
    if (unit.IsCavalry) return GetCavalryChance(date.year());
    if (HasInName(unit, "nkvd")) return 16;
    if (unit.Name == "Rangers" || UnitWords::HasCommando(unit.Name)) return 15;
    if (UnitWords::HasMarines(unit.Name)) return AreMarinesAtHome(shopping, date) ? kNever : 15;
    if (unit.HasFlamethrower) return 15;
    if (unit.Name.text().contains("AT infantry")) return GetATInfantryChance(s, unit);
    return GetDefaultChance(unit);
}
