/*
 * Decides which unit classes a nation may buy and lists them at their prices. FillCatalogue walks
 * the shared classes, drops those out of reach, raises a unit from each of the rest and puts it
 * through IsUnitEligibleForPurchase. Accepted units go into the catalogue, dearest first, and
 * leave flags in the situation's offers. Those flags feed back into the rules during the same
 * walk, so the order of the classes can matter.
 */
#include "ai/nation/market.h"

#include "ai/ranking.h"
#include "ai/situation.h"
#include "base/numbers.h"
#include "battle/purchase/purchase.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_expenses.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

namespace {

constexpr float kPremium = Player::UNIT_LEND_LEASE_COST_MODIFIER;  // on foreign arms

// Flags are only ever switched on here, so FillCatalogue has to clear them before its walk. One
// unit may set several of them.
void NoteOffer(Offers& offers, const Unit& unit) {
    const Symbol family = unit.FilterType;
    offers.engineers |= unit.IsEngineers;
    offers.supplyDepots |= unit.IsSupplyDepot;
    offers.barrageBalloons |= unit.MaxMP == 0 && HasInName(unit, "alloon");
    offers.infantry |= unit.Type == UnitTypes::Infantry;
    offers.ATinfantry43 |= unit.Name == "AT infantry 43";
    offers.tanks |= family == UnitFilters::Tank;
    offers.artillery |= family == UnitFilters::Artillery;
    offers.antitanks |= family == UnitFilters::Antitank;
    offers.AA |= family == UnitFilters::AA;
    offers.ships |= family == UnitFilters::Boat;
    offers.fighters |= family == UnitFilters::Fighter;
    offers.CAS |= family == UnitFilters::CAS;
    offers.strategicBombers |= family == UnitFilters::Bomber;
}

// Small nations buy from the great ones among their allies.
bool CanPurchaseUnitsFromPlayer(const Player& buyer, const Player& seller) {
    // The flag on the seller describes its alliance with the current player, so the buyer has to
    // be the one whose turn it is.
    return seller.isAlliedWithCurrentPlayer && !buyer.IsMajor() && seller.IsMajor();
}

std::vector<Symbol> FindSellers(const Player& buyer) {
    // The nation's own country is in the list from the start, so a great power, which gets no
    // foreign sellers, still has its own classes.
    std::vector<Symbol> countries{buyer.Country};
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        if (CanPurchaseUnitsFromPlayer(buyer, *player)) countries.push_back(player->Country);
    }
    return countries;
}

// Each rule names units that the nation doesn't buy. They are asked in this order.
struct Buyer {
    // Gathers what the rules need once, to spare them repeated lookups. The situation is held by
    // reference, so changes to its offers show up at once.
    explicit Buyer(const Shopping& shopping)
        : shopping(shopping),
          s(shopping.situation),
          player(shopping.player),
          map(*GameData::Instance().map),
          year(map.Date.year()),
          isHistorical(Rules::now().historicalFocus),
          sellers(FindSellers(player)) {}

    // Members are initialised in the order in which they are declared here: year needs map, and
    // sellers needs player. Moving either above what it reads would use an unset reference.
    const Shopping& shopping;
    const Situation& s;
    const Player& player;
    const Map& map;
    const int year;
    const bool isHistorical;
    const std::vector<Symbol> sellers;  // countries

    // The cast keeps the divisions and comparisons of the callers in signed numbers.
    int32_t CountOwn() const { return int32_t(player.ListOfUnits.size()); }
};

bool IsNoGoods(const Buyer& buyer, const Unit& unit) {
    // The last year of use still counts, so a class goes off sale in the year after it.
    return !unit.IsAvailable(&buyer.player) || unit.TileBuilding || buyer.year > unit.EndUseYear ||
           unit.IsMine || unit.IsSupplyShip || unit.IsPartisans;
}

bool IsUselessConvoy(const Buyer& buyer, const Unit& unit) {
    if (!unit.IsConvoy) return false;
    // The list of allies may be absent, which counts as none. A convoy needs a harbour, at least 2
    // allies and 11 ships.
    const size_t allies = buyer.player.AlliedPlayers ? buyer.player.AlliedPlayers->size() : 0;
    return !buyer.s.hasHarbour || allies < 2 || buyer.s.own.ships < 11 ||
           (buyer.isHistorical && buyer.player.Faction == "Axis");
}

bool LacksMeans(const Buyer& buyer, const Unit& unit) {
    const Situation& s = buyer.s;
    if (unit.IsMissile && s.own.deployedLaunchSites == 0) return true;
    if (unit.BuiltByEngineers && s.own.engineers == 0) return true;
    if (unit.IsPrototype && (buyer.isHistorical || Rules::now().prototypesDisabled)) return true;
    // Cavalry can still be bought in 1940, but not from 1941 on.
    if (unit.IsCavalry && buyer.year > 1940) return true;
    // Paratroopers need a fighter of the nation's own, an enemy town on land to drop on, and
    // fightersAgainst no lower than the enemy's fighters. Under the historical rules they also
    // wait until 1940.
    return unit.IsParatrooper && (s.own.fighters == 0 || s.enemies.fightersAgainst < s.enemies.fighters ||
                                  (buyer.year <= 1939 && buyer.isHistorical) || s.numberOfEnemyLandVPs == 0);
}

bool IsTooWarlike(const Buyer& buyer, const Unit& unit) {
    // A nation of the default faction buys plain infantry and nothing else, not even an infantry
    // commander.
    return buyer.player.Faction == Player::DEFAULT_FACTION &&
           (unit.Type != UnitTypes::Infantry || unit.IsCommander);
}

bool HasNoPlaceForIt(const Buyer& buyer, const Unit& unit) {
    const Situation& s = buyer.s;
    const bool isForeign = unit.Country != buyer.player.Country;
    const bool isNaval = unit.FilterType == UnitFilters::Boat || unit.CoastalBattery;
    // The carrier is demanded for German and French designs only; carrier planes of other
    // countries pass without one.
    const bool needsCarrier = unit.CanBeRefueledOnCarrier && s.own.carriers == 0 &&
                              (unit.Country == Countries::Germany || unit.Country == Countries::France);
    return (unit.MaxPurchaseTime >= 1 && buyer.player.HasReachedMaxPurchaseLimit(unit)) ||
           (unit.Type == UnitTypes::Plane && !s.hasAirport) || (isNaval && !s.hasHarbour) || needsCarrier ||
           (unit.NoLendLease && isForeign) ||
           (!s.hasHeavyProductionMeans && unit.IsConsideredHeavyEquipment());
}

// Without an enemy town to take on land, armies only cost money.
bool HasNobodyToFight(const Buyer& buyer, const Unit& unit) {
    // The rule is for nations at war. In peacetime the lack of enemy towns refuses nothing.
    if (buyer.s.numberOfEnemyLandVPs > 0 || !buyer.player.IsAtWar()) return false;
    // Bombers that carry torpedoes or scout remain useful against an enemy who can only be reached
    // by sea.
    if (unit.FilterType == UnitFilters::Bomber) return !unit.HasTorpedo && !unit.IsRecon;
    return unit.Type != UnitTypes::Boat && unit.Type != UnitTypes::Plane &&
           unit.FilterType != UnitFilters::Building;
}

bool IsUnwantedInfantry(const Buyer& buyer, const Unit& unit) {
    const Situation& s = buyer.s;
    // Units other than infantry leave here, and the one kind refused is a mine flail when the
    // enemy has no land mines.
    if (unit.FilterType != UnitFilters::Infantry) return unit.IsMineFlail && s.enemies.landMines == 0;
    if (UnitWords::HasGarrison(unit.Name)) return true;
    if (UnitWords::HasMarines(unit.Name) && s.seaTilesPercentage < 10) return true;
    // Conscripts count as a levy only from 1943 on, whereas militia and Volkssturm always do.
    const bool isLevy = UnitWords::HasMilitia(unit.Name) || UnitWords::HasVolkssturm(unit.Name) ||
                        (buyer.year > 1942 && HasInName(unit, "conscript"));
    // Levies are a last resort: they are refused while more than 0.6 of the core territory is
    // held. This figure is a fraction, unlike the sea tiles above, which are compared as a
    // percentage.
    if (isLevy && s.coreTerritoryPercent > 0.6f) return true;
    if (!unit.Name.text().contains("AT infantry")) return false;
    // The offer of the 43 class is noted during the same walk, so it shuts out older AT infantry
    // that comes after it in the list. Classes met earlier have already been accepted.
    return !s.enemies.hasTanks || s.own.antitanks >= 2 * s.enemies.tanks ||
           s.own.ATinfantry >= s.enemies.tanks || (s.offers.ATinfantry43 && !unit.Name.text().contains("43"));
}

// Whether the nation has one such unit for every `unitsForEach` of its army.
bool AreEnough(const Buyer& buyer, int32_t owned, int32_t unitsForEach) {
    // With 4 radars and 25 units for each, 95 units give 95 / 4 + 1 = 24, which is enough; 96 give
    // 25, and another may be bought. Testing for 0 first also prevents a division by zero.
    return owned > 0 && buyer.CountOwn() / owned + 1 < unitsForEach;
}

bool IsUnwantedBuilding(const Buyer& buyer, const Unit& unit) {
    const Situation& s = buyer.s;
    // Anything that can move is no building in this sense, whatever its other flags.
    if (unit.MaxMP > 0) return false;
    if (buyer.shopping.isForBorderGuarding) return true;  // guards walk to their posts
    return (unit.IsArmourObstacle && (s.areWeWinning || !s.enemies.hasTanks)) ||
           (unit.IsPontoonBridge && s.numberOfRivers == 0) ||
           (unit.IsRADAR && AreEnough(buyer, s.own.radars, 25)) ||
           (unit.IsLaunchSite && AreEnough(buyer, s.own.launchSites, 25)) ||
           (s.areWeWinning && UnitWords::HasBunker(unit.Name));
}

bool IsOneTooMany(const Buyer& buyer, const Unit& unit) {
    const Situation& s = buyer.s;
    if (unit.IsArmouredTrain) {
        const int32_t trains = s.own.armouredTrains;
        // The first train waits for an army of 50. AreEnough can't decide that case, since it
        // returns false when nothing is owned.
        return trains == 0 ? buyer.CountOwn() < 50 : AreEnough(buyer, trains, 50);
    }
    // While the nation has fewer destroyers than the enemy has submarines, destroyers are the only
    // boats it buys.
    return unit.FilterType == UnitFilters::Boat && !unit.IsDestroyer &&
           s.own.destroyers < s.enemies.submarines;
}

// A commander needs an army of its kind.
bool HasNobodyToCommand(const Buyer& buyer, const Unit& unit) {
    const Situation& s = buyer.s;
    if (!unit.IsCommander) return false;
    const int32_t staffs = s.own.commanders;
    // The first commander needs an army of 30 units. With two already there, a third waits for 58,
    // as 58 / 2 + 1 = 30.
    const bool areEnough = staffs == 0 ? buyer.CountOwn() < 30 : AreEnough(buyer, staffs, 30);
    if (buyer.map.IsCampaign || buyer.shopping.boughtCommander || areEnough ||
        unit.CommanderTargets.isEmpty())
        return true;
    // Infantry among the targets settles the matter alone: 10 such units are enough, and the other
    // kinds aren't looked at.
    if (unit.CommanderTargets.contains("FilterInfantry")) return s.own.infantry < 10;
    const std::pair<const char*, int32_t> kinds[] = {
        {"FilterTank", s.own.tanks},         {"FilterFighter", s.own.fighters},
        {"FilterBoat", s.own.ships},         {"FilterArtillery", s.own.artillery},
        {"FilterAntitank", s.own.antitanks}, {"FilterAA", s.own.AA},
        {"FilterCAS", s.own.bombers},        {"FilterBomber", s.own.bombers}};
    // One targeted kind with 4 units or fewer is enough to refuse, so a commander of two kinds
    // needs at least 5 of both.
    return std::any_of(std::begin(kinds), std::end(kinds), [&unit](const auto& kind) {
        return kind.second <= 4 && unit.CommanderTargets.contains(kind.first);
    });
}

bool IsOutOfSeason(const Buyer& buyer, const Unit& unit) {
    // The map must both be in winter and allow snow; one of the two isn't enough.
    return unit.Name == "NKL-26" && !(buyer.map.IsWinter && buyer.map.AllowSnowInWinter);
}

// An absent friend's headquarters points wait for him: he chooses his commanders and policies himself.
bool IsTooExpensive(const Buyer& buyer, Unit& unit) {
    // The price is recalculated before it is compared, which is why the unit is not const here.
    // Having exactly the price is not enough: something must be left over.
    unit.CalculateAndSetUnitPrice();
    if (!IsPaidWithPoints(unit)) return buyer.player.MoneyAmount <= unit.Cost;
    return buyer.player.HighCommandPoints <= unit.Cost || StandsInForFriend(buyer.player);
}

bool IsUnknownYet(const Buyer& buyer, const Unit& unit) {
    // Without research the calendar decides, from the first day of the production month, and a
    // month of 0 counts as January. With research only the list of known classes matters, not the
    // date.
    if (!Rules::now().research)
        return buyer.map.Date < Date(unit.ProductionYear, std::max<int>(unit.ProductionMonth, 1), 1);
    const std::vector<Symbol>& known = buyer.player.ListOfUnitsResearched;
    return std::find(known.begin(), known.end(), unit.Name) == known.end();
}

// Gives the age in years after which a design is too old. The order of the tests matters: guns on
// a tank chassis pass over the first three and are judged by their family further down, and a
// scout is judged as such before its family is looked at.
float GetMostYears(const Unit& unit, int produced) {
    const Symbol family = unit.FilterType;
    const bool isTank = unit.Type == UnitTypes::Tank;
    const auto byWar = [produced](float before, float middle, float late) {
        // The limits depend on the year of production, not on the current one: from 1944 the last
        // applies, from 1941 the middle one.
        return produced >= 1944 ? late : produced >= 1941 ? middle : before;
    };
    if (family == UnitFilters::Infantry || (family == UnitFilters::Artillery && !isTank)) return 10;
    if (family == UnitFilters::Antitank && !isTank) return byWar(3, 5, 2);
    if (family == UnitFilters::AA && !isTank) return produced < 1939 ? 3 : 10;
    if (unit.IsRecon) return byWar(3, 3, 2);
    if (family == UnitFilters::Tank || family == UnitFilters::Antitank || family == UnitFilters::Fighter ||
        family == UnitFilters::AA || unit.IsSubmarine) {
        return byWar(2.5f, 3, 2);
    }
    return family == UnitFilters::Bomber || family == UnitFilters::CAS ? byWar(3, 3, 2) : 2;
}

// Great powers buy only new designs. Those from before the war count as of 1939.
bool IsOldFashioned(const Buyer& buyer, const Unit& unit) {
    if (buyer.player.IsMinor() || buyer.year < 1935 || buyer.year > 1946 || unit.MaxMP == 0 ||
        unit.IsCommander || unit.FilterType == UnitFilters::Boat) {
        return false;
    }
    // A tank of June 1936 counts as one of June 1939, since the month is kept. Its limit is then
    // 2.5 years, or 912.5 days, so it is refused from about the end of November 1941.
    const int produced = std::max<int>(unit.ProductionYear, 1939);
    const Date since(produced, std::max<int>(unit.ProductionMonth, 1), 1);
    return float(since.daysTo(buyer.map.Date)) / 365 > GetMostYears(unit, produced);
}

bool IsForSale(const Buyer& buyer, const Unit& unit) {
    return std::ranges::find(buyer.sellers, unit.Country) != buyer.sellers.end();
}

// Classes that the nation can't buy, whatever its army and treasury look like. Most end here, before they are
// copied.
bool IsOutOfReach(const Buyer& buyer, const Unit& unit) {
    return !IsForSale(buyer, unit) || IsNoGoods(buyer, unit) || IsUnknownYet(buyer, unit) ||
           IsOldFashioned(buyer, unit);
}

bool CannotBeKept(const Buyer& buyer, Unit& unit) {
    const Rules& rules = Rules::now();
    // Income has to cover five times the unit's upkeep: an upkeep of 12 needs an income of at
    // least 60.
    if (rules.upkeep && buyer.player.turnIncome - 5 * unit.GetUpkeepCost(false) < 0) return true;
    unit.CalculateAndSetManpowerCost();
    // Manpower may be used up to the last man, unlike money in IsTooExpensive.
    return rules.manpower && unit.manpowerCost > buyer.s.currentAvailableManpower;
}

}  // namespace

// The name is put into lower case and the word is not, so a word with a capital letter would never
// match.
bool HasInName(const Unit& unit, const char* word) {
    return unit.GetNameToLower().contains(QLatin1StringView(word));
}

// Writes the current price into the unit, and its manpower cost if the earlier tests pass, so pass
// a raised unit if the shared class must stay unchanged. A fresh Buyer is built for each call, so
// the answer follows the situation of the moment.
bool IsUnitEligibleForPurchase(const Shopping& shopping, Unit& unit) {
    const Buyer buyer(shopping);
    if (IsOutOfReach(buyer, unit)) return false;
    // The functions in this list must share one signature with a const unit. The rules on price
    // and upkeep change the unit, so they are asked separately afterwards.
    for (const auto refuses :
         {IsUselessConvoy, LacksMeans, IsTooWarlike, HasNoPlaceForIt, HasNobodyToFight, IsUnwantedInfantry,
          IsUnwantedBuilding, IsOneTooMany, HasNobodyToCommand, IsOutOfSeason}) {
        if (refuses(buyer, unit)) return false;
    }
    return !IsTooExpensive(buyer, unit) && !CannotBeKept(buyer, unit);
}

void FillCatalogue(Shopping& shopping) {
    // Cleared before the first rule is asked, or AT infantry would be judged by the offers of an
    // earlier walk.
    shopping.situation.offers = {};
    shopping.catalogue.clear();
    // The income must be up to date before CannotBeKept weighs the upkeep against it.
    shopping.player.CalculateTurnIncome();
    // The premium is added after the eligibility test, since IsTooExpensive recalculates Cost and
    // would wipe out an earlier surcharge.
    const bool paysPremium = !shopping.player.HasPolicy(Policies::Type::ImportFocus);
    const Buyer buyer(shopping);
    for (const std::shared_ptr<Unit>& unitClass : UnitClasses::now().listOfAllUnits) {
        // Asked on the shared class, so that no unit is raised for the many that fail.
        if (IsOutOfReach(buyer, *unitClass)) continue;
        const std::shared_ptr<Unit> unit = RaiseUnit(shopping.player, *unitClass);
        if (!IsUnitEligibleForPurchase(shopping, *unit)) continue;
        NoteOffer(shopping.situation.offers, *unit);
        // Unlike people, computers pay the premium for commanders too, in points.
        if (paysPremium && unit->Country != shopping.player.Country)
            AddTo(unit->Cost, RoundHalfEven<int32_t>(float(unit->Cost) * kPremium));
        shopping.catalogue.push_back(unit);
    }
    // Sorting waits until the end of the walk so that foreign arms are ranked with their premium
    // included.
    SortHighestFirst(shopping.catalogue, [](const auto& unit) { return unit->Cost; });
}
