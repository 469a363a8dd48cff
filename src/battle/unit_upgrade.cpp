/*
 * Turns a unit into another class, or brings it up to date within its own. AskForUpgrades tells
 * whether the unit may be upgraded at all, AskUpgrade judges a single offer, and UpgradeUnit asks
 * that again before it pays and changes the unit. An offer with the unit's own name means the same
 * class: the unit stays where it is and keeps its ammunition and fuel, whereas a new class sends
 * it to the reserve for some turns. Become does the change itself, for UpgradeUnit and on a copy
 * for PreviewUpgrade.
 */
#include "battle/unit_upgrade.h"

#include "base/numbers.h"
#include "battle/army.h"
#include "battle/combat/targets.h"
#include "battle/moves/reach.h"
#include "battle/nation/holdings.h"
#include "battle/places_around.h"
#include "battle/purchase/loadouts.h"
#include "battle/purchase/offers.h"
#include "battle/purchase/purchase.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/players/ledger.h"
#include "core/players/roster.h"
#include "core/settings/rules.h"
#include "core/units/figures.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_roles.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"

namespace {

constexpr float kShareWithModernization = 0.75f;

// A copy at today's prices: looking changes nothing.
std::shared_ptr<Unit> Priced(const Unit& unit) {
    const std::shared_ptr<Unit> copy = unit.Clone(false);
    SetOfferPrice({*unit.OwnerPlayer, nullptr, &unit}, *copy);
    copy->CalculateAndSetManpowerCost();
    return copy;
}

bool ChangesClass(const Unit& unit, const Unit& offer) {
    return unit.Name != offer.Name;
}

bool IsSoldOut(const Unit& unit, const Unit& offer) {
    // A MaxPurchaseTime below 1 sets no limit. Staying in the class takes no further place, so it
    // is allowed even at the limit.
    return offer.MaxPurchaseTime >= 1 && ChangesClass(unit, offer) &&
           unit.OwnerPlayer->HasReachedMaxPurchaseLimit(offer);
}

Refusal AskPlace(const Unit& unit, const Unit& offer) {
    // A unit in reserve or without a hex can be upgraded regardless of place.
    if (unit.IsReserve || !unit.unitGO || !unit.unitGO->tileGO) return {};
    const auto isAround = [&](std::initializer_list<Places> places) {
        return IsBeside(*unit.unitGO, places);
    };
    using enum Places;
    const auto ask = [](bool isThere, const char* reason) { return isThere ? Refusal() : Refusal{reason}; };
    // Planes are judged by what the unit is now, all others by what it would become.
    if (unit.Type == UnitTypes::Plane) {
        return ask(isAround({Airport, Reinforcement}), "info-cannot upgrade plane");
    }
    if (offer.FilterType == UnitFilters::Boat) {
        return ask(isAround({Harbour, Reinforcement}), "info-cannot upgrade ship");
    }
    if (offer.IsConsideredHeavyEquipment()) {
        return ask(isAround({City, Factory, Reinforcement}), "info-cannot upgrade heavy");
    }
    // Garrisons need no source of supply. In a village with none of these places around, a
    // garrison is allowed while other regular units are refused.
    const bool isSupplied =
        offer.Name.text().contains("Garrison") || isAround({City, Factory, Reinforcement, Town, BigHarbour});
    return ask(isSupplied && isAround({City, Town, Village, Harbour, Factory, Reinforcement}),
               "info-cannot upgrade regular");
}

}  // namespace

UpgradeCost GetUpgradeCost(const Unit& unit, const Unit& offer) {
    const std::shared_ptr<Unit> now = Priced(unit);
    // The difference between today's prices, negative for a cheaper class. From 200 to 400 costs
    // 200, or 150 with the policy.
    int32_t money = offer.Cost - now->Cost;
    if (OwnerHas(unit, Policies::Type::Efficient_modernization)) {
        money = Truncate<int32_t>(float(money) * kShareWithModernization);
    }
    // At most what was paid for the unit comes back, less the price of the new class.
    const int32_t most = std::max(unit.PricePaid.value_or(now->Cost) - offer.Cost, 0);
    // Negative money is paid back. From a price of 300 to 100 the difference is -200, but if 250
    // was paid for the unit, only 250 - 100 = 150 comes back. If less was paid than the new class
    // costs, nothing does.
    return {std::max(money, -most), offer.manpowerCost - now->manpowerCost};
}

uint8_t GetUpgradeTime(const Unit& unit, const Unit& offer) {
    // Staying in the class takes no time, which is why such a unit need not go to the reserve.
    return ChangesClass(unit, offer) ? offer.GetUpgradeProductionTime(*Priced(unit), unit.TurnToProduce) : 0;
}

namespace {

bool HasEnemyBeside(const Unit& unit, const Tile& tile) {
    return std::any_of(tile.neighbours.begin(), tile.neighbours.end(), [&](const Tile* neighbour) {
        const Unit* other = neighbour->GroundUnit.get();
        // Enemy buildings do no harm, and neither do planes, as only the ground slot is looked at.
        return other && other->FilterType != UnitFilters::Building && AreOwnersAtWar(unit, *other);
    });
}

bool CanBeUpgraded(const Unit& unit) {
    if (unit.IsTrain || unit.FilterType == UnitFilters::Building) return false;
    // A unit that is not on the map has no place to check, unlike one whose counter has no hex.
    if (!unit.unitGO) return true;
    if (!unit.unitGO->tileGO) return false;
    const Tile& tile = *unit.unitGO->tileGO->tile;
    if (unit.FilterType == UnitFilters::Boat) return IsBeside(*unit.unitGO, {Places::BigHarbour});
    if (unit.FilterType == UnitFilters::Fighter || unit.FilterType == UnitFilters::CAS ||
        unit.FilterType == UnitFilters::Bomber) {
        return IsBeside(*unit.unitGO, {Places::Airport, Places::Reinforcement});
    }
    // Land units need a town of their own side whose production is not down.
    const bool isAtHome = tile.IsVictoryPoint && tile.NumberOfTurnsAtLowProd == 0 && unit.OwnerPlayer &&
                          tile.ownerPlayer && tile.ownerPlayer->IsAlliedWith(unit.OwnerPlayer);
    // They must also be out of their plane and have no enemy beside them. Those aboard a ship need
    // a big harbour as well.
    return isAtHome && !unit.IsDropable && !HasEnemyBeside(unit, tile) &&
           (!unit.IsOnBoat || IsBeside(*unit.unitGO, {Places::BigHarbour}));
}

}  // namespace

Refusal AskForUpgrades(const Unit& unit) {
    if (unit.IsCommander) return {"refusal.no upgrade"};
    // From here on the tests of CanBeUpgraded are gone through again to find which one failed. A
    // new condition there needs its reason here.
    if (CanBeUpgraded(unit)) return {};
    if (unit.FilterType == UnitFilters::Building) return {"refusal.upgrade building"};
    if (unit.IsTrain) return {"refusal.upgrade train"};
    if (!unit.unitGO || !unit.unitGO->tileGO) return {"refusal.no upgrade"};
    if (unit.FilterType == UnitFilters::Boat) return {"refusal.upgrade ship"};
    if (unit.Type == UnitTypes::Plane) return {"info-cannot upgrade plane"};
    const Tile& tile = *unit.unitGO->tileGO->tile;
    const bool isFriends = tile.ownerPlayer && tile.ownerPlayer->IsAlliedWith(unit.OwnerPlayer);
    if (!tile.IsVictoryPoint || !isFriends) return {"refusal.upgrade outside"};
    if (tile.NumberOfTurnsAtLowProd > 0) return {"refusal.destroyed"};
    // The town itself is in order by now, so either the unit is aboard something or an enemy
    // stands beside it.
    return {unit.IsOnBoat || unit.IsDropable ? "refusal.upgrade aboard" : "refusal.upgrade enemy"};
}

Refusal AskPlaceForUpgrades(const Unit& unit) {
    // Offering the unit its own class tells whether its place would do without any change of kind.
    return AskPlace(unit, unit);
}

Refusal AskUpgrade(const Unit& unit, const Unit* offer) {
    Player* const owner = unit.OwnerPlayer;
    // Commanders cost other points than the units that they would become.
    const bool isBusy = unit.IsTrain || (unit.unitGO && unit.unitGO->isMoving);
    if (isBusy || unit.IsCommander || !IsInItsArmy(unit)) return {"refusal.no upgrade"};
    if (!offer) return {"error-no upgrade into"};
    if (unit.IsKillGoal && ChangesClass(unit, *offer))
        return {"refusal.no upgrade"};  // the unit would leave the map
    // The limit goes along with the message, so that the text can name it.
    if (IsSoldOut(unit, *offer)) return {"error-unit purchase limit reached", offer->MaxPurchaseTime};
    const UpgradeCost cost = GetUpgradeCost(unit, *offer);
    if (cost.money > owner->MoneyAmount) return {"error-upgrade not enough money"};
    if (Rules::now().manpower && ReadManpower(*owner).available < cost.men) {
        return {"error-upgrade not enough manpower"};
    }
    if (const Refusal place = AskPlace(unit, *offer); place.isGiven()) return place;
    // Only a unit that newly becomes a core unit needs a free place among them.
    const bool isCoreFull = offer->IsCoreUnit && !unit.IsCoreUnit &&
                            owner->CountCurrCoreUnits() >= Utils::GetMaxCoreUnitsNumber(*owner);
    return isCoreFull ? Refusal{"error-exceeding core unit limit"} : Refusal();
}

namespace {

void NoteInHistory(Unit& unit, const Unit& offer, int32_t price) {
    if (ChangesClass(unit, offer)) {
        unit.AddToHistory(offer.Cost > price ? "history-upgraded to" : "history-downgraded to", offer.Name);
    } else {
        unit.AddToHistory(offer.Cost == price  ? "history-updated"
                          : offer.Cost > price ? "history-upgraded"
                                               : "history-downgraded");
    }
}

// The unit stays as wounded as it was.
void TakeClassOf(Unit& unit, const Unit& offer) {
    CopyRole(offer, unit, UnitRole::Upgraded);
    unit.BaseType = offer.BaseType.isEmpty() ? offer.Type : offer.BaseType;
    // Paratroopers stay in their plane if they were in it. A plane that carries them starts out
    // ready to drop.
    unit.IsDropable = offer.IsParatrooper && (unit.IsDropable || offer.Type == UnitTypes::Plane);
    // The share must be taken before the figures change MaxHP. With 30 of 40 left and a new
    // maximum of 60, the unit gets 45. A maximum of 0 counts as full health.
    const float health = unit.MaxHP > 0 ? float(unit.CurrHP) / float(unit.MaxHP) : 1;
    WorkOutFigures(unit);
    unit.CurrHP = std::clamp(Truncate<int32_t>(health * float(unit.MaxHP)), 0, unit.MaxHP);
}

// Experience is added point by point, so the unit stops as soon as it reaches the level. One that
// is already there gets nothing.
void BecomeVeteran(Unit& unit) {
    while (unit.Lvl < kLevelOfVeterans) unit.AddXP(1);
}

// A unit with new equipment has to learn anew.
void LoseLevel(Unit& unit) {
    if (unit.Lvl < 2) return;
    // The goal is fixed before experience is taken away, so the unit drops by one level: from 3 to
    // 2. Level 1 is the floor.
    const uint8_t level = unit.Lvl - 1;
    while (unit.Lvl > level) unit.AddXP(-1);
}

void Become(Unit& unit, const Unit& offer) {
    const bool changesClass = ChangesClass(unit, offer);
    TakeClassOf(unit, offer);
    if (offer.IsEliteUnit) BecomeVeteran(unit);
    // Comes after the rise to veteran, so a new elite class costs a level as well: a recruit ends
    // one below kLevelOfVeterans.
    if (changesClass) LoseLevel(unit);
    // Last, since the new maxima have to be known.
    Replenish(unit);
}

void EndItsTurn(Unit& unit) {
    // The upgrade uses up the turn, also for a unit that stays on the map.
    unit.HasAttacked = unit.HasMoved = true;
    unit.ActionPoints = 0;
}

// Clears the marks on the map and the choice to deploy the unit: both were for the unit before its upgrade.
void Unpick(const std::shared_ptr<Unit>& unit) {
    ClearTargetedUnits();
    DestroyPotentialTilesAboveMap();
    std::weak_ptr<Unit>& picked = Selection::now().unitToDeploy;
    if (picked.lock() == unit) picked.reset();  // the unit may not be ready any more
}

void PayForUpgrade(Unit& unit, const Unit& offer, const UpgradeCost& cost) {
    RemoveManpower(*unit.OwnerPlayer, cost.men);
    RemoveMoney(*unit.OwnerPlayer, cost.money);
    unit.NotePayment(cost.money);
    // The unit is worth the full price of its new class, not the sum paid now. What was paid is
    // noted separately and limits later refunds.
    unit.Cost = offer.Cost;
    TellProducer(unit, *unit.OwnerPlayer);
}

void ShowOnMap(UnitGO& unitGO) {
    // Undoing would bring back strength and movement from before the upgrade.
    unitGO.canUndo = false;
    unitGO.SetSprite();
    if (Selection::now().selectedUnitGO != &unitGO) return;
    ShowPotentialPaths(unitGO);
}

}  // namespace

std::shared_ptr<Unit> PreviewUpgrade(const Unit& unit, const Unit& offer) {
    const std::shared_ptr<Unit> copy = unit.Clone(false);
    // Leaves the ship first, as UpgradeUnit does, so that the preview shows the unit and not its
    // transport.
    if (copy->IsOnBoat) copy->EmbarkDisembarkBoat();
    Become(*copy, offer);
    return copy;
}

bool UpgradeUnit(const std::shared_ptr<Unit>& unit, const Unit& offer) {
    if (!unit || AskUpgrade(*unit, &offer).isGiven()) return false;
    Player& owner = *unit->OwnerPlayer;
    // Cost, time and change of class all compare the unit with the offer, so they must be known
    // before Become makes the two alike.
    const UpgradeCost cost = GetUpgradeCost(*unit, offer);
    const uint8_t turns = GetUpgradeTime(*unit, offer);
    const bool changesClass = ChangesClass(*unit, offer);
    const bool wasAtSea = unit->IsOnBoat;
    if (wasAtSea) unit->EmbarkDisembarkBoat();  // the unit changes, not the ship that carries it
    // Compared after leaving the ship, so that the category is the unit's own.
    const bool changesCategory = unit->GetUnitCategory() != offer.GetUnitCategory();
    const int16_t number = unit->CategoryID;
    // Become replenishes the unit, so ammunition and fuel are noted here to be put back later.
    const int16_t ammo = unit->CurrAmmo;
    const int16_t fuel = unit->CurrAutonomy;

    const int32_t price = Priced(*unit)->Cost;
    // A unit without a noted price counts as bought at today's, so that payments can be added to
    // it.
    if (!unit->PricePaid) unit->PricePaid = price;
    NoteInHistory(*unit, offer, price);
    Sounds::PlayUISound("Start research");
    CountPurchase(owner, offer.Name);
    // Needs the old name, so it comes before Become. Within one class the two counts cancel out.
    UncountPurchase(owner, unit->Name);
    Unpick(unit);
    if (changesClass) {  // before the unit changes: its old type tells which place of the hex it leaves
        // The peers take the unit off their maps first. They get it back in its new form with
        // SyncUnit at the end.
        if (unit->unitGO) Peers::Tell(Calls::DespawnUnit{unit->ID, unit->OwnerName});
        GoToReserve(*unit, turns);
        // Saves tell an empty list from none
        unit->Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
    }
    if (changesCategory) {
        const Peers::Scope scope(Peers::Doing::EachByItself);  // peers hear of the unit as a whole, below
        // The unit leaves the owner's lists under its old category and joins them again under the
        // new one after Become.
        RemoveUnit(owner, *unit);
    }

    Become(*unit, offer);
    if (!changesClass) {
        // Without a change of class the upgrade is no free refill: the old amounts return, cut to
        // the new maxima.
        unit->CurrAmmo = std::clamp<int16_t>(ammo, 0, unit->MaxAmmo);
        unit->CurrAutonomy = std::clamp<int16_t>(fuel, 0, unit->MaxAutonomy);
    }
    PayForUpgrade(*unit, offer, cost);
    // A unit that stays in its class goes back aboard. One with a new class is in the reserve by
    // now.
    if (wasAtSea && !changesClass) unit->EmbarkDisembarkBoat();
    EndItsTurn(*unit);

    if (changesCategory) {
        const Peers::Scope scope(Peers::Doing::EachByItself);
        AddUnit(owner, unit);
        // Whatever number the unit has is given up, so that it can try for its old one. If that is
        // taken in the new category, it gets another.
        owner.RemoveUnitCategoryID(*unit);
        if (!TakeNumber(owner, *unit, number)) owner.AssignUnitCategoryID(*unit);
    }
    // The name is built anew, since class and number may both have changed.
    unit->CustomName.clear();
    unit->SetUnitCustomName();
    if (unit->unitGO) ShowOnMap(*unit->unitGO);
    // Sent only when everything about the unit is settled, since this one call replaces the
    // separate messages held back above.
    Peers::Tell(Calls::SyncUnit{unit, true});
    KeepBooks();
    Tutorial::PerformAction(TutorialActions::UPGRADE_UNIT);
    return true;
}
