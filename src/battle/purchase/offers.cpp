/*
 * Builds the list of units that a customer can buy from one producing country. FindOffers runs
 * through the unit classes, lets IsOffered sift them by family, seller, date and fit, and has
 * MakeOffer turn those left into priced copies, which it then sorts. In an upgrade the class of
 * the unit to be replaced passes the checks of seller and date through Replaces. A customer who
 * pays nothing skips most rules of sale, but not the dates.
 */
#include "battle/purchase/offers.h"

#include "battle/nation/technology.h"
#include "battle/purchase/loadouts.h"
#include "battle/purchase/purchase.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/settings/rules.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

namespace {

bool IsSameClass(const Unit& a, const Unit& b) {
    return a.Name == b.Name && a.Country == b.Country;
}

bool Replaces(const Customer& customer, const Unit& unit) {
    return customer.toUpgrade && IsSameClass(unit, *customer.toUpgrade);
}

Date DateOfProduction(const Unit& unit, int thisYear) {
    return HasProductionDate(unit) ? Date(unit.ProductionYear, unit.ProductionMonth, 1)
                                   : Date(thisYear, 1, 1);
}

// The order of the checks decides. A customer who pays nothing is asked only about the country.
// Replaces comes before the country, so a paying customer finds the unit's own class under
// whichever producer he looks.
bool IsSoldBy(Symbol producer, const Customer& customer, const Unit& unit) {
    if (customer.paysNothing) return unit.Country == producer;
    if (Replaces(customer, unit)) return true;
    if (unit.IsPartisans || (unit.IsPrototype && Rules::now().prototypesDisabled)) return false;
    if (unit.Country != producer || (unit.NoLendLease && producer != customer.nation.Country)) return false;
    // An armoured train can be replaced only by another one, and no other unit can turn into one.
    return !customer.toUpgrade || unit.IsArmouredTrain == customer.toUpgrade->IsArmouredTrain;
}

// Developed by now, and not yet out of use. With research it is the producing nation that must know the unit.
bool IsMadeNow(const Customer& customer, const Unit& unit) {
    if (Replaces(customer, unit)) return true;
    const Map& map = *GameData::Instance().map;
    const int year = map.Date.year();
    // The last year counts in full: a class with an EndUseYear of 1943 is still sold in December
    // 1943.
    if (unit.EndUseYear < year) return false;
    // Dates decide here, research below. A campaign goes by dates even when the rule of research
    // is on.
    if (customer.paysNothing || !Rules::now().research || map.IsCampaign) {
        return DateOfProduction(unit, year) <= map.Date;
    }
    // With research, a country that no player holds sells nothing, since nobody can have
    // researched the unit.
    const Player* producer = GameData::Instance().TryFindPlayerByCountry(unit.Country);
    return producer && HasResearched(*producer, unit.Name);
}

// A ship becomes only a ship of its own kind.
bool FitsShip(const Unit& ship, const Unit& unit) {
    if (ship.FilterType != UnitFilters::Boat) return true;
    // Each condition binds in one direction: a destroyer must stay a destroyer, but a patrol boat
    // may become one, and a ship with none of these flags isn't held back by them.
    const bool isSameKind = (!ship.IsCarrier || unit.IsCarrier) && (!ship.IsDestroyer || unit.IsDestroyer) &&
                            (!ship.IsSubmarine || unit.IsSubmarine) &&
                            (!ship.IsPatrolBoat || unit.IsPatrolBoat || unit.IsDestroyer);
    const char* const kinds[] = {"light cruiser", "heavy cruiser", "battleship"};
    // These kinds have no flag and are told by the name. A "heavy cruiser" needs a successor with
    // the same words in its name; a ship whose name holds none of them passes all three.
    return isSameKind && std::all_of(std::begin(kinds), std::end(kinds), [&](const char* kind) {
               const QLatin1StringView word(kind);
               return !ship.GetNameToLower().contains(word) || unit.GetNameToLower().contains(word);
           });
}

bool IsOffered(const Customer& customer, const Unit& unit, Symbol family, Symbol producer) {
    if (unit.FilterType != family || !unit.IsAvailable(&customer.nation)) return false;
    const bool isCampaign = GameData::Instance().map->IsCampaign && !customer.paysNothing;
    if (unit.IsCommander && (customer.toUpgrade || isCampaign)) return false;
    return IsSoldBy(producer, customer, unit) && IsMadeNow(customer, unit) &&
           (!customer.toUpgrade || FitsShip(*customer.toUpgrade, unit));
}

std::shared_ptr<Unit> MakeOffer(const Customer& customer, const Unit& unitClass) {
    const std::shared_ptr<Unit> offer = RaiseUnit(customer.nation, unitClass);
    // RaiseUnit knows nothing of the unit to be replaced, so an upgrade takes over these two flags
    // here. For new units both become false.
    offer->IsCoreUnit = customer.toUpgrade && customer.toUpgrade->IsCoreUnit;
    offer->IsEliteUnit = customer.toUpgrade && customer.toUpgrade->IsEliteUnit;
    RefreshOffer(customer, *offer);
    const bool knowsWinter = customer.nation.Country == Countries::Finland || offer->ImmuneToWinterDamage;
    if (knowsWinter && !customer.toUpgrade && IsLoadoutOffered(customer, *offer, Loadout::Winter)) {
        offer->IsWinterSpecialized = true;  // free of charge
    }
    return offer;
}

}  // namespace

std::vector<Symbol> GetProducers(const Customer& customer) {
    const Player& nation = customer.nation;
    std::vector<Symbol> producers{nation.Country};
    for (const std::shared_ptr<Player>& other : GameData::Instance().listOfPlayers) {
        if (other->Name == nation.Name || other->Country.isEmpty()) continue;
        // A neutral faction on either side counts as friendly. War overrules all of it: two
        // nations of the same faction that fight each other don't trade.
        const bool isFriendly = other->Faction == nation.Faction || nation.IsAlliedWith(other.get()) ||
                                nation.Faction == Player::DEFAULT_FACTION ||
                                other->Faction == Player::DEFAULT_FACTION;
        if (customer.paysNothing || (isFriendly && !nation.IsAtWarWith(other.get()))) {
            producers.push_back(other->Country);
        }
    }
    return producers;
}

std::vector<std::shared_ptr<Unit>> FindOffers(const Customer& customer, Symbol family, Symbol producer) {
    std::vector<std::shared_ptr<Unit>> offers;
    for (const std::shared_ptr<Unit>& unitClass : Utils::GetAllUnits(false)) {
        if (IsOffered(customer, *unitClass, family, producer)) {
            offers.push_back(MakeOffer(customer, *unitClass));
        }
    }
    // False sorts before true, which puts commanders last whatever they cost. Offers of equal cost
    // keep the order of the catalogue.
    std::stable_sort(offers.begin(), offers.end(), [](const auto& a, const auto& b) {
        return std::pair(a->IsCommander, a->Cost) < std::pair(b->IsCommander, b->Cost);
    });
    return offers;
}

// Keeps DateOfProduction from building a Date out of a month such as 0 or 13.
bool HasProductionDate(const Unit& unit) {
    return unit.ProductionMonth >= 1 && unit.ProductionMonth <= 12 && unit.ProductionYear >= 1 &&
           unit.ProductionYear <= 9999;
}
