// An attack from its order to the attacker's advance.
#include "battle/combat/attack.h"

#include "base/log.h"
#include "base/numbers.h"
#include "base/random.h"
#include "battle/combat/battle_motion.h"
#include "battle/combat/bombing.h"
#include "battle/combat/damage_breakdown.h"
#include "battle/combat/death.h"
#include "battle/combat/fight.h"
#include "battle/combat/reactions.h"
#include "battle/combat/targets.h"
#include "battle/moves/dive.h"
#include "battle/moves/passage.h"
#include "battle/pacing.h"
#include "battle/selection_overlays.h"
#include "battle/sight/vision.h"
#include "battle/victory.h"
#include "board/facing.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

// A unit that fights in an ambush was not ordered to attack: the rules for orders don't bind it.
bool MayAttack(const UnitGO& attacker, const UnitGO* target, bool isAmbush) {
    // The tests stand in this order because the later ones read through pointers that the earlier
    // ones have checked.
    if (!target || target->HasEnded()) {
        Log::Error("Targetted unit is null.");
        return false;
    }
    if (attacker.HasEnded() || !attacker.tileGO || !target->tileGO) return false;
    const Unit& a = *attacker.unit;
    if (target->unit->Type == UnitTypes::Plane && a.FilterType != UnitFilters::AA &&
        a.Type != UnitTypes::Plane) {
        Log::Error("Should not be able to attack a plane: " + a.Name.text());
        return false;
    }
    if (AreOwnersAllied(a, *target->unit)) {
        Log::Error("ATTACKING A UNIT WE ARE ALLIED WITH: " + target->unit->Name.text());
        return false;
    }
    // An answer from AskAttack is a refusal. In an ambush this question alone is skipped; the
    // tests above hold there too.
    return isAmbush || !AskAttack(attacker, *target).isGiven();
}

// Clears canOverrun and tileToOverrun before the shot. AttackUnit sets them again from this fight,
// so nothing left from an earlier one can lead to an advance.
void Begin(UnitGO& attacker, const UnitGO& target) {
    attacker.lastAttackFrame = Clock::FrameNumber();
    attacker.canOverrun = attacker.canUndo = false;
    attacker.tileToOverrun = nullptr;
    Pacing::Queue(Pacing::TimeToWatch(attacker.unit->OwnerPlayer, {attacker.tileGO, target.tileGO}, 2, 1.5f));
    // Units that share a hex, such as a plane above its target, have no direction to turn to.
    if (attacker.tileGO != target.tileGO) RotateAttackedUnit(attacker, target);
}

// The first match wins, so the order decides for a unit with several arms. One with both rockets
// and bombs gets the rocket sound here, and PlaySounds adds the one for the bombs.
QString SoundOf(const Unit& a, const Unit& t) {
    const QString& own = a.AttackSound.text();
    if (t.Type == UnitTypes::Plane) return own;
    if (a.HasRockets) return "Panzerschrek";
    if (a.HasBombs) return "Light bomber";
    if (a.HasTorpedo) {
        if (t.FilterType == UnitFilters::Boat) return "Bomber torpedo";
        return a.FilterType == UnitFilters::Bomber ? "Heavy bomber" : "Light bomber";
    }
    if (a.IsSubmarine && t.Type != UnitTypes::Boat && !t.IsOnBoat) return "35mm AA";
    return a.HasABomb ? "V2" : own;
}

void PlaySounds(const Unit& a, const UnitGO& target) {
    if (a.HasBombs && a.HasRockets && target.unit->Type != UnitTypes::Plane) {
        TellPeersOfSound("Light bomber", *target.tileGO);
    }
    PlayAttackSound(SoundOf(a, *target.unit), *target.tileGO);
}

// A bomber that attacks a unit also bombs the town or bridge on the hex, for no further action.
void BombGroundToo(UnitGO& attacker, TileGO& hex) {
    // BombHex may find nothing to do and spend nothing. The points are compared so that a point
    // comes back only when one was taken; otherwise the attacker would gain an action.
    const int before = attacker.unit->ActionPoints;
    BombHex(attacker, hex);
    if (attacker.unit->ActionPoints < before) attacker.unit->AddRemoveActionPoints(1);
}

// Sets FinalDamage on both sides before the shot. Attack deals the attacker's value, and
// ExchangeMorale compares the two, so this has to run ahead of them.
void AimShot(UnitGO& attacker, UnitGO& target, bool isAmbush) {
    Unit& a = *attacker.unit;
    Unit& t = *target.unit;
    // The damage that the target is expected to do in answer decides later whose morale falls, and whether
    // the target falls back at once.
    t.FinalDamage = GetPotentialDamage(t, &attacker, Fire::Answer).FinalDamage;
    a.FinalDamage = GetPotentialDamage(a, &target).FinalDamage;
    // Camouflage adds three tenths to a shot from ambush, rounded: a damage of 10 becomes 13.
    if (isAmbush && OwnerHas(a, Policies::Type::Camouflage)) {
        a.FinalDamage += RoundHalfEven<int32_t>(float(a.FinalDamage) * 0.3f);
    }
    if (!a.OwnerPlayer) return;
    a.OwnerPlayer->TotalDamageDealt += float(a.FinalDamage);
    // The damage counts before the shot falls, so the scenario can reach its end here while
    // AttackUnit still has steps to go. A limit of 0 means that damage wins nothing.
    if (GameData::Instance().map->NumberOfDamageToWin != 0) CheckIfEndOfScenario();
}

void ForceToSurface(UnitGO& target) {
    if (!target.unit->IsSubmerged) return;
    // The roll comes before the look at HasEnded, so a submerged target that has ended draws a
    // number from the rules' generator as well.
    const bool isForced = Random::rules().range(0, 101) <= 30;
    if (isForced && !target.HasEnded()) DiveUndiveSubmarine(target);
}

void ExchangeMorale(Unit& a, Unit& t, int32_t targetHP) {
    // With 8 damage against 5 the attacker gains 5 morale and the target loses 5; with 5 against 8
    // it is the other way round. Equal damage moves nothing at this step.
    const int gain = a.FinalDamage > t.FinalDamage ? 5 : a.FinalDamage < t.FinalDamage ? -5 : 0;
    if (gain != 0) {
        a.AddMorale(gain);
        t.AddMorale(-gain);
    }
    if (t.Type == UnitTypes::Plane) return;
    const float share = float(a.FinalDamage) / float(std::max(targetHP, 1));
    t.AddMorale(std::max(5, Truncate<int32_t>(share * 100)));
}

void ShowOutcome(UnitGO& attacker) {
    const Player* owner = attacker.unit->OwnerPlayer;
    if (!owner || owner != Turn::now().currPlayer) return;
    ClearTargetedUnits();
    if (owner->IsComputer) return;
    attacker.CallLater("ShowPotentialPaths", 0.1f, [&attacker] {
        // The player may have selected another unit in the tenth of a second since, and its paths
        // must not be replaced.
        if (Selection::now().selectedUnitGO == &attacker) ShowPotentialPaths(attacker);
    });
}

// Compares the cost of the hex with MaxMP and not with the movement left, so a unit that has spent
// its movement passes this test. Its remaining autonomy must cover the cost as well.
bool CanEnter(const Unit& unit, const Tile& tile) {
    if (tile.MPCost > unit.MaxMP || tile.MPCost > unit.CurrAutonomy ||
        !Passage(unit, Passage::For::Overrun).IsOpen(tile)) {
        return false;
    }
    const Player* land = tile.terrainOwner;
    // Land that belongs to nobody is open. Owned land needs an alliance or a war with the owner,
    // so a neutral nation's ground stays closed, and a unit without an owner enters no owned land.
    return !land || (unit.OwnerPlayer &&
                     (unit.OwnerPlayer->IsAlliedWith(land) || unit.OwnerPlayer->IsAtWarWith(land)));
}

void FollowUp(UnitGO& attacker) {
    const Unit& a = *attacker.unit;
    if (!attacker.canOverrun || !attacker.tileToOverrun || !Rules::now().overrun || a.HasOverrun ||
        a.IsRecon) {
        return;
    }
    const Tile& tile = *attacker.tileToOverrun->tile;
    const bool isFast =
        a.FilterType == UnitFilters::Tank || (a.FilterType == UnitFilters::Infantry && a.IsMechanized);
    if (!isFast || !CanEnter(a, tile)) return;
    // A person is offered the advance and decides later. Computer players and units without an
    // owner go at once, provided they have ammunition left.
    if (a.OwnerPlayer && !a.OwnerPlayer->IsComputer) {
        OfferOverrunLater(attacker);
    } else if (a.CurrAmmo > 0) {
        Overrun(attacker);
    }
}

}  // namespace

// Runs the fight in a fixed order: bombs on the ground, the forecast of damage, the shot, morale,
// support for the target, its answer, then the advance. Several of these can destroy a unit, hence
// the repeated looks at HasEnded.
void AttackUnit(UnitGO& attacker, UnitGO* target, AttackOptions options) {
    if (!MayAttack(attacker, target, options.isAmbush)) return;
    const auto players = GameData::Instance().listOfPlayers;  // keeps nations alive that a death removes
    Unit& a = *attacker.unit;
    Unit& t = *target->unit;
    // Held from the start, because a target that falls back no longer stands here, and the advance
    // goes to the hex it has left.
    TileGO& hex = *target->tileGO;

    Begin(attacker, *target);
    PlaySounds(a, *target);
    // Taken before the bombs and the shot, which may lower CurrHP.
    const int32_t targetHP = t.CurrHP;
    // The bombs fall before AimShot, so the forecast reckons with whatever they have changed.
    BombGroundToo(attacker, hex);
    AimShot(attacker, *target, options.isAmbush);
    attacker.tileToOverrun = &hex;
    Attack(attacker, *target);
    ForceToSurface(*target);
    if (a.IsSubmarine) {
        TellOwner(*target, NotificationTypes::UNIT_UNDER_ATTACK, t.Name.text() + ';' + a.Name.text(),
                  t.IsCoreUnit);
    }
    ExchangeMorale(a, t, targetHP);
    DisplayDamage(attacker, *target);
    if (attacker.HasEnded()) return;
    if (a.OwnerPlayer == Turn::now().currPlayer) RemoveFogOfWarAroundUnit(attacker);
    if (options.isSupportPossible) CheckForDefenseSupport(*target, attacker);
    if (options.isRetaliationPossible) Retaliate(*target, attacker);
    // Support and retaliation can destroy the attacker, so it is looked at again before its flags
    // are set.
    if (attacker.HasEnded()) return;
    // This merely permits an advance; FollowUp still asks the rules, the kind of unit and the hex.
    if (t.CurrHP < 1 || target->isRetreating) attacker.canOverrun = true;
    // A missile is used up by its attack, so it is destroyed here and never reaches the advance.
    if (a.IsMissile) {
        a.CurrHP = 0;
        DestroyUnit(attacker, true);
        return;
    }
    ShowOutcome(attacker);
    // An ambusher keeps its place, even when the hex in front of it has become free.
    if (!options.isAmbush) FollowUp(attacker);
}

// The first unit is the one that turns, on whichever side it fights: Begin uses this to turn the
// attacker.
void RotateAttackedUnit(UnitGO& unitGOtoRotate, const UnitGO& refUnitGO) {
    if (unitGOtoRotate.tileGO && refUnitGO.tileGO)
        RotateUnit(unitGOtoRotate, *unitGOtoRotate.tileGO, *refUnitGO.tileGO);
}
