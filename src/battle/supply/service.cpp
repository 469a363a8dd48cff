/*
 * Decides whether a unit may be healed, rearmed or refuelled, and carries the order out. The
 * questions first look at what the unit lacks, then go through AskService, which checks the unit's
 * action, its place, its supplies and its owner's money. The orders put the same question again
 * through MayHave, so a caller may give them without asking. They read the costs before they
 * change anything, then pay, change the unit, make the selected unit's last move final, and tell
 * the peers at the end, when the unit's new state is complete.
 */
#include "battle/supply/service.h"

#include "base/numbers.h"
#include "battle/combat/battle_motion.h"
#include "battle/moves/reach.h"
#include "battle/nation/holdings.h"
#include "battle/places_around.h"
#include "battle/selection.h"
#include "battle/sight/vision.h"
#include "battle/supply/supply_routes.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit_expenses.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

constexpr Refusal kNoFunds{"refusal.no funds"};
constexpr Refusal kNothingMissing{"refusal.nothing missing"};
constexpr Refusal kDoneAlready{"refusal.done already"};

// A ship in the plane's own hex serves as well as one beside it. Both owners must be known and
// share a faction.
bool IsCarrierBeside(const UnitGO& unitGO) {
    const Player* owner = unitGO.unit->OwnerPlayer;
    const auto carries = [owner](const Tile* tile) {
        const Unit* ship = tile->Type == "Sea" ? tile->GroundUnit.get() : nullptr;
        return ship && ship->IsCarrier && ship->OwnerPlayer && owner &&
               ship->OwnerPlayer->Faction == owner->Faction;
    };
    const Tile& place = *unitGO.tileGO->tile;
    return carries(&place) || std::any_of(place.neighbours.begin(), place.neighbours.end(), carries);
}

// Unlike a carrier, a catapult serves only the plane in its own hex.
bool IsOnCatapult(const UnitGO& unitGO) {
    const Unit* ship = unitGO.tileGO->tile->GroundUnit.get();
    return ship && ship->CanCatapultPlanes && ship->OwnerPlayer &&
           ship->OwnerPlayer->IsAlliedWith(unitGO.unit->OwnerPlayer);
}

// Planes need a deck, a catapult or a field, and boats a port. Other units are served wherever
// they stand, except trains, which never are. For a missile only the carrier and the catapult
// count.
bool IsServedHere(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (unit.Type == UnitTypes::Plane) {
        if (unit.CanBeRefueledOnCarrier && IsCarrierBeside(unitGO)) return true;
        if (unit.IsCatapultPlane && IsOnCatapult(unitGO)) return true;
        return !unit.IsMissile && IsBeside(unitGO, {Places::Airport, Places::Reinforcement});
    }
    if (unit.Type == UnitTypes::Boat) {
        return IsBeside(unitGO, {Places::Harbour, Places::Reinforcement}) ||
               (unit.IsPatrolBoat && IsBeside(unitGO, {Places::City, Places::Town}));
    }
    return !unit.IsTrain;
}

// At a bombed base the player reads when the base works again, and needn't look for another one.
Refusal TellWhyNotServed(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const bool isPlane = unit.Type == UnitTypes::Plane;
    const bool needsBase = unit.Type == UnitTypes::Boat || (isPlane && !unit.IsMissile);
    // Trains and missiles have no base to wait for, so they go straight to the plain refusal.
    const int32_t turns =
        needsBase ? CountTurnsToWait(unitGO, isPlane ? Places::Airport : Places::Harbour) : 0;
    return turns > 0 ? Refusal{"txt-town recovers", turns} : Refusal{"refusal.no base"};
}

// The first obstacle found is the one the player reads, so the order of the checks decides the
// message. A unit without an owner is refused for lack of funds; whoever gets no refusal from here
// may therefore use OwnerPlayer without a check.
Refusal AskService(const UnitGO& unitGO, int32_t cost) {
    const Unit& unit = *unitGO.unit;
    // An overrun gives the action back, but no time to rest.
    const bool hasActed = unit.ActionPoints < 2 || unit.HasOverrun;
    if (hasActed || unitGO.isMoving || unit.IsDead) return TellWhatItDid(unit);
    if (!IsServedHere(unitGO)) return TellWhyNotServed(unitGO);
    if (unit.IsSubmerged) return {"txt-battle dived"};
    if (unit.SupplyPercentage <= 0) return {"refusal.no supplies"};
    return unit.OwnerPlayer && unit.OwnerPlayer->MoneyAmount >= cost ? Refusal() : kNoFunds;
}

// The questions look up the unit's tile, so a unit that isn't on the board is turned down before
// they are put.
bool MayHave(const Unit& unit, Refusal (*ask)(const UnitGO&)) {
    return unit.unitGO && unit.unitGO->tileGO && !ask(*unit.unitGO).isGiven();
}

// Money was spent: the last move of the selected unit can't be taken back any more.
void KeepLastMove() {
    // The selected unit need not be the one that was served: any spending makes its move final.
    UnitGO* const selected = Selection::now().selectedUnitGO;
    if (!selected) return;
    selected->canUndo = false;
    RemoveFogOfWarAroundUnit(*selected);
}

}  // namespace

Refusal AskHeal(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (unit.CurrHP >= unit.MaxHP) return kNothingMissing;
    // This must come before the count of men, which reads the owner: AskService has refused units
    // that have none.
    if (const Refusal refusal = AskService(unitGO, unit.GetHealCost()); refusal.isGiven()) return refusal;
    const Rules& rules = Rules::now();
    // Only with both rules on does a shortage of men stop the healing.
    const bool countsMen = rules.manpower && rules.finiteManpower;
    const int32_t men = unit.GetResupplyManpowerCost(unit.GetHealAmount());
    return countsMen && unit.OwnerPlayer->ManpowerAvailable < men ? Refusal{"refusal.no manpower"}
                                                                  : Refusal();
}

static bool LacksAmmo(const Unit& unit) {
    return unit.CurrAmmo < unit.MaxAmmo;
}
// A unit whose MaxMP is 0 never lacks fuel, whatever CurrAutonomy says.
static bool LacksFuel(const Unit& unit) {
    return unit.MaxMP > 0 && unit.CurrAutonomy < unit.MaxAutonomy;
}

Refusal AskResupplyAmmo(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    // Full stocks are reported before an earlier delivery, so a unit that was filled up this turn
    // reads that nothing is missing.
    if (!LacksAmmo(unit)) return kNothingMissing;
    if (unit.HasResuppliedAmmo) return kDoneAlready;
    return AskService(unitGO, unit.GetResupplyAmmoCost());
}

Refusal AskResupplyFuel(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (!LacksFuel(unit)) return kNothingMissing;
    if (unit.HasResuppliedFuel) return kDoneAlready;
    return AskService(unitGO, unit.GetResupplyFuelCost());
}

// Allows the joint order only when both kinds are missing and both can be had. With ammunition at
// 3 of 5 and full fuel, the fuel question refuses; if ammunition can be had, the player is pointed
// to the order for ammunition alone. Otherwise the refusal of a kind that is really missing is
// passed on.
Refusal AskResupplyAmmoAndFuel(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const Refusal ammo = AskResupplyAmmo(unitGO), fuel = AskResupplyFuel(unitGO);
    if (!ammo.isGiven() && !LacksFuel(unit)) return {"refusal.only ammo missing"};
    if (!fuel.isGiven() && !LacksAmmo(unit)) return {"refusal.only fuel missing"};
    if (ammo.isGiven() && LacksAmmo(unit)) return ammo;
    // Money may cover each kind but not both: with 100 in hand and costs of 60 and 70, the single
    // questions pass, and a joint cost of 130 is refused here.
    return fuel.isGiven() ? fuel : AskService(unitGO, unit.GetResupplyAmmoAndFuelCost());
}

void Heal(Unit& unit) {
    if (!MayHave(unit, AskHeal)) return;
    // Cost, hit points and men are read while the damage is still there, so that they match what
    // AskHeal has just allowed.
    const int32_t cost = unit.GetHealCost();
    const int32_t healed = unit.GetHealAmount();
    const int32_t manpower = unit.GetResupplyManpowerCost(healed);

    // Ammunition and fuel come with the new men and machines.
    const float share = std::min(1.0f - float(unit.CurrHP) / float(unit.MaxHP), 0.5f);
    // Fills the same share of the gap as the unit has lost of its strength, at most half. At 3 of
    // 10 hit points the share of 0.7 is cut to 0.5, so 4 of 10 rounds grow by half of the missing
    // 6, to 7.
    const auto refill = [share](int16_t& amount, int16_t most) {
        AddTo(amount, RoundHalfAway(share * float(most - amount)));
        amount = std::min(amount, most);
    };
    refill(unit.CurrAmmo, unit.MaxAmmo);
    refill(unit.CurrAutonomy, unit.MaxAutonomy);

    RemoveMoney(*unit.OwnerPlayer, cost);
    RemoveManpower(*unit.OwnerPlayer, manpower);
    unit.CurrHP += healed;
    // Recruits know less than those they replace.
    const int lostXP = RoundHalfAway<int32_t>(float(healed) / 10.0f);
    for (int i = 0; i < lostXP; ++i) unit.AddXP(-1);
    // With no action points left, AskService refuses both a second healing and supplies.
    unit.ActionPoints = 0;
    unit.CurrHP = std::min(unit.CurrHP, unit.MaxHP);
    unit.AddMorale(10);
    KeepLastMove();
    // Units that heal by themselves at the end of a turn do it without a word.
    if (unit.unitGO && unit.unitGO == Selection::now().selectedUnitGO.get()) {
        DisplayXPGain(*unit.unitGO, lostXP ? '-' + QString::number(lostXP) : QString("0"));
    }
    Peers::TellOfUnit(unit);
}

void ResupplyAmmo(Unit& unit) {
    if (!MayHave(unit, AskResupplyAmmo)) return;
    const int32_t cost = unit.GetResupplyAmmoCost();
    const int32_t refill = GetDelivered(unit, unit.MaxAmmo - unit.CurrAmmo);
    RemoveMoney(*unit.OwnerPlayer, cost);
    // The addition is done in int, and the sum is narrowed to 16 bits before the cap at MaxAmmo is
    // applied.
    unit.CurrAmmo = std::min(Saturate<int16_t>(unit.CurrAmmo + refill), unit.MaxAmmo);
    unit.AddMorale(2);
    KeepLastMove();
    // Stops a second order for ammunition through AskResupplyAmmo. Fuel can still follow, because
    // the action points are left alone.
    unit.HasResuppliedAmmo = true;
    Peers::TellOfUnit(unit);
}

// Goes the way of ResupplyAmmo, but in good weather a unit that hasn't moved yet also gets its
// full movement points back.
void ResupplyFuel(Unit& unit) {
    if (!MayHave(unit, AskResupplyFuel)) return;
    const int32_t cost = unit.GetResupplyFuelCost();
    const int32_t refill = GetDelivered(unit, unit.MaxAutonomy - unit.CurrAutonomy);
    RemoveMoney(*unit.OwnerPlayer, cost);
    unit.CurrAutonomy = std::min(Saturate<int16_t>(unit.CurrAutonomy + refill), unit.MaxAutonomy);
    // The movement point that bad weather took stays lost.
    if (!unit.HasMoved && (!Turn::now().isBadWeather || unit.CurrMP + 1 < unit.MaxMP))
        unit.CurrMP = unit.MaxMP;
    unit.AddMorale(2);
    KeepLastMove();
    unit.HasResuppliedFuel = true;
    Peers::TellOfUnit(unit);
}

// Each order asks for itself, so fuel is judged by the money that ammunition has left over. If
// there is enough for only one of them, ammunition wins and fuel is dropped without a word.
void ResupplyAmmoAndFuel(Unit& unit) {
    ResupplyAmmo(unit);
    ResupplyFuel(unit);
}

// A unit that heals has no action left for supplies.
int32_t GetServiceCost(const Unit& unit) {
    if (MayHave(unit, AskHeal)) return unit.GetHealCost();
    return (MayHave(unit, AskResupplyAmmo) ? unit.GetResupplyAmmoCost() : 0) +
           (MayHave(unit, AskResupplyFuel) ? unit.GetResupplyFuelCost() : 0);
}

int32_t GetTotalSuppliesCost(const Player& player, bool autoSuppliesOnly) {
    int32_t cost = 0;
    SupplyRoutes routes(player);
    for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) {
        if (!unit->unitGO || (autoSuppliesOnly && !unit->AutoSupplies)) continue;
        // Units that lack nothing are passed over before the search for a route, which is the
        // expensive part.
        const bool lacksSomething = unit->CurrHP < unit->MaxHP || unit->CurrAmmo < unit->MaxAmmo ||
                                    (unit->MaxMP != 0 && unit->CurrAutonomy < unit->MaxAutonomy);
        if (!lacksSomething) continue;
        // The questions read the share of supplies noted with the unit, so it is renewed first.
        // Asking for the total thus overwrites the share and the supply line of the units it
        // prices.
        routes.Calculate(*unit->unitGO);
        AddTo(cost, GetServiceCost(*unit));
    }
    // Each unit is judged against the whole purse, so the sum can exceed it: two units at 60 each
    // with 100 in hand make 120, and 100 is returned.
    return std::min(cost, player.MoneyAmount);
}
