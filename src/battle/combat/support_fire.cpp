// Neighbours of an attacked unit fire at the attacker.
#include "battle/combat/attack.h"
#include "battle/combat/battle_motion.h"
#include "battle/combat/damage_breakdown.h"
#include "battle/combat/fight.h"
#include "battle/combat/pending_fire.h"
#include "battle/combat/reactions.h"
#include "battle/pacing.h"
#include "battle/sight/vision.h"
#include "board/counters.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

// A call for help: which unit is attacked by which, from how far, and which units fire for it.
struct Call {
    // The call borrows both units and lives only as long as FindSupporters runs; just the list of
    // helpers leaves it.
    const UnitGO& defender;
    const UnitGO& attacker;
    int distance;
    std::vector<UnitGO*> helpers;
};

// Attacks by boats, artillery, coastal batteries and obstacles bring no support fire at all,
// whoever stands beside the target.
bool DrawsFire(const Unit& attacker) {
    return attacker.FilterType != UnitFilters::Boat && attacker.FilterType != UnitFilters::Artillery &&
           !attacker.CoastalBattery && !attacker.IsArmourObstacle;
}

// The distance is that from the defender to the attacker, not from the helper's own hex. If they
// are 2 apart, a helper needs a range of at least 2, wherever it stands. It must also have a round
// left, be allied to the defender and not be allied to the attacker.
bool CanHelp(const Call& call, const UnitGO& helper) {
    const Unit& unit = *helper.unit;
    return &helper != &call.defender && unit.CurrAmmo >= 1 && unit.Range >= call.distance &&
           !AreOwnersAllied(unit, *call.attacker.unit) && AreOwnersAllied(unit, *call.defender.unit);
}

bool IsAntiAircraft(const Call& call, const Unit& unit) {
    static const WordTest kCruiser("cruiser");
    const bool isAirFight = call.defender.unit->Type == UnitTypes::Plane;
    return (unit.FilterType == UnitFilters::AA || unit.IsDestroyer || kCruiser(unit.Name)) &&
           !Turn::now().isBadWeather && !(isAirFight && Rules::now().noAAsupportDuringAirFight);
}

// Calls flak, a destroyer or a cruiser on the hex, and a fighter above it unless the defender is one itself.
void CallAgainstPlane(Call& call, const TileGO& hex) {
    UnitGO* const ground = hex.groundUnitGO;
    if (ground && IsAntiAircraft(call, *ground->unit)) {
        if (!CanHelp(call, *ground) || ground->unit->AirDamage < 1 || ground->unit->IsOnBoat) return;
        call.helpers.push_back(ground);
    }
    UnitGO* const air = hex.airUnitGO;
    // A fighter under attack gets no second fighter to help it, though flak may still fire unless
    // the rules forbid that in air fights.
    const bool isDogfight = call.defender.unit->FilterType == UnitFilters::Fighter;
    if (air && !isDogfight && air->unit->FilterType == UnitFilters::Fighter && air->unit->AirDamage >= 1 &&
        CanHelp(call, *air)) {
        call.helpers.push_back(air);
    }
}

// Artillery helps against whatever the caller lets through, and boats need a range of 2 or more.
// Antitank guns fire only at tanks and mechanised infantry, and only if the shot would do at least
// 1 damage; that calculation comes last, so it is skipped for the others.
bool SupportsOnTheGround(const Call& call, const Unit& unit) {
    const Unit& a = *call.attacker.unit;
    if (unit.FilterType == UnitFilters::Artillery) return true;
    if (unit.FilterType == UnitFilters::Boat) return unit.Range >= 2;
    const bool isVehicle = a.Type == UnitTypes::Tank || (a.IsMechanized && a.Type == UnitTypes::Infantry);
    return unit.FilterType == UnitFilters::Antitank && isVehicle &&
           GetPotentialDamage(unit, &call.attacker, Fire::Support).FinalDamage >= 1;
}

void CallAgainstGroundUnit(Call& call, const TileGO& hex) {
    UnitGO* const helper = hex.groundUnitGO;
    // Flak that shoots at a plane isn't answered by the ground units around.
    const bool isFlak =
        call.attacker.unit->FilterType == UnitFilters::AA && call.defender.unit->Type == UnitTypes::Plane;
    if (!helper || isFlak || helper->unit->IsOnBoat || !CanHelp(call, *helper)) return;
    if (SupportsOnTheGround(call, *helper->unit)) call.helpers.push_back(helper);
}

// A person whose turn it is sees the shot even when all else goes fast.
float SecondsBefore(const UnitGO& supporter, const UnitGO& attacker, float watched) {
    // There may be no current player, in which case the given time stands.
    const Player* current = Turn::now().currPlayer;
    const bool isSeen = !supporter.tileGO->isInFogOfWar() || !attacker.tileGO->isInFogOfWar();
    return watched == 0 && isSeen && current && !current->IsComputer ? 0.5f : watched;
}

// True when neither unit is on its way, falling back or driving on: where they stand counts in the shot, and
// mustn't depend on the pace.
bool HaveSettled(const UnitGO& attacker, const UnitGO* defender) {
    // The defender may be gone by the time of the shot. It then has nothing left to settle and
    // doesn't hold up the fire.
    return !attacker.isMoving && !(defender && defender->isMoving);
}

void Reveal(UnitGO& supporter, const UnitGO& attacker) {
    const Player* const owner = attacker.unit->OwnerPlayer;
    TileGO& hex = *supporter.tileGO;
    // The fog lifts only if the attacker's hex is in view and its owner is one that this seat
    // shows. The supporter's tile is marked visible in every case.
    if (!attacker.tileGO->isInFogOfWar() && owner && Seats::now().shows(*owner)) LiftFog(hex, owner, true);
    hex.tile->SetVisible(true);
    ShowAbove(supporter);
}

void Support(UnitGO& supporter, UnitGO& attacker) {
    // Either unit may have died, or their nations come to terms, since the call.
    if (attacker.unit->CurrHP <= 0 || supporter.unit->CurrHP <= 0 ||
        AreOwnersAllied(*supporter.unit, *attacker.unit)) {
        return;
    }
    Reveal(supporter, attacker);
    RotateAttackedUnit(supporter, attacker);
    Unit& unit = *supporter.unit;
    // The damage is worked out now and not at the time of the call, because the attacker may have
    // been hurt or have moved in between.
    unit.FinalDamage = GetPotentialDamage(unit, &attacker, Fire::Support).FinalDamage;
    // The hex and the kind of sound are settled before Attack, since the shot may destroy the
    // attacker and take it off the map.
    const TileGO& hex = *attacker.tileGO;
    const bool isFlak = unit.FilterType == UnitFilters::Boat && attacker.unit->Type == UnitTypes::Plane;
    Attack(supporter, attacker);
    PlayAttackSound(isFlak ? QString("Heavy AA") : unit.AttackSound.text(), hex);
    DisplayDamage(supporter, attacker);
    GiveBackAction(supporter);
}

}  // namespace

std::vector<UnitGO*> FindSupporters(const UnitGO& defender, const UnitGO& attacker) {
    if (!DrawsFire(*attacker.unit)) return {};
    const Tile& place = *defender.tileGO->tile;
    Call call{defender, attacker, Utils::GetHeuristicDistance(place, *attacker.tileGO->tile), {}};
    // Both functions take the same arguments, so the kind of attacker is looked at once and the
    // choice holds for all the hexes.
    const auto ask = attacker.unit->Type == UnitTypes::Plane ? CallAgainstPlane : CallAgainstGroundUnit;
    // The defender's own hex is asked first, then its neighbours, and this order is the order of
    // the list. The defender itself is turned away by CanHelp, but another unit on its hex may
    // help.
    ask(call, *defender.tileGO);
    for (const Tile* tile : place.neighbours) ask(call, *tile->tileGO);
    return call.helpers;
}

void CheckForDefenseSupport(UnitGO& defender, UnitGO& attacker) {
    // The whole list is made before the first routine starts, so a shot can't change who has been
    // called.
    for (UnitGO* helper : FindSupporters(defender, attacker)) {
        ShowAbove(*helper);
        helper->StartRoutine(CR_SupportAttackedUnit(*helper, attacker, defender));
    }
}

Routine CR_SupportAttackedUnit(UnitGO& supporter, UnitGO& attackerGO, UnitGO& defenderGO) {
    // The routine waits over several frames, and either unit may be destroyed meanwhile. The
    // handles can be tested after each wait, which plain references couldn't. The supporter needs
    // none, as the routine runs on it.
    const Handle<UnitGO> attacker = &attackerGO, defender = &defenderGO;
    if (!attacker || attacker->unit->CurrHP <= 0 || attacker->unit->IsDead) co_return;
    attacker->canUndo = false;
    attacker->unit->hasBeenAttackedThisTurn = true;
    const float watched =
        Pacing::TimeToWatch(supporter.unit->OwnerPlayer, {supporter.tileGO, attacker->tileGO}, 1, 0.5f);
    Pacing::Queue(watched);
    // The shot is registered before the first wait, with Support as the function to run. Support
    // checks both units once more when its moment comes.
    PendingFire::Add(supporter, *attacker, Support);
    co_await Seconds(SecondsBefore(supporter, *attacker, watched));
    while (attacker && !HaveSettled(*attacker, defender)) co_await NextFrame();
    // The loop above also ends when the attacker is gone, so this may be reached with an empty
    // handle.
    PendingFire::Fire(&supporter, attacker);
}
