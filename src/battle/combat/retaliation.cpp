// The target of an attack fires back, falls back, or both.
#include "battle/combat/attack.h"
#include "battle/combat/attack_rules.h"
#include "battle/combat/battle_motion.h"
#include "battle/combat/damage_breakdown.h"
#include "battle/combat/fight.h"
#include "battle/combat/reactions.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "ports/sounds.h"

namespace {

// While this object lives, the unit is as strong as before it was hit: so it answers, even if the hit was
// deadly.
class BeforeTheHit {
  public:
    // The member initialisers read the present HP, morale and map link before the body overwrites
    // them, so the destructor has the true state to put back. A unit with 8 HP that a hit brought
    // to 0 counts as having 8 while this object lives, and 0 again afterwards.
    explicit BeforeTheHit(UnitGO& unitGO)
        : unit_(*unitGO.unit), HP_(unit_.CurrHP), morale_(unit_.Morale), wasOnTheMap_(unit_.unitGO) {
        // Hit in shot.cpp saves both values just before it takes off the damage, so this object
        // makes sense only after an attack on the unit.
        unit_.CurrHP = unitGO.HPsavedForRetaliation;
        unit_.Morale = unitGO.moraleBackupRetaliation;
        unit_.unitGO = &unitGO;
    }
    ~BeforeTheHit() {
        unit_.CurrHP = HP_;
        unit_.Morale = morale_;
        // A unit that was on the map may have left it by an event meanwhile: that stays so.
        if (!wasOnTheMap_) unit_.unitGO = nullptr;
    }
    // A copy would write the saved values back a second time, at the end of its own life.
    BeforeTheHit(const BeforeTheHit&) = delete;
    BeforeTheHit& operator=(const BeforeTheHit&) = delete;

  private:
    Unit& unit_;
    int32_t HP_;
    uint8_t morale_;
    bool wasOnTheMap_;
};

QString SoundOfAnswer(const Unit& d, const Unit& a) {
    if (a.Type == UnitTypes::Plane) {
        static const WordTest kBunker("Bunker", WordTest::AsWritten);
        if (d.Type == UnitTypes::Boat || kBunker(d.Name) || d.IsArmouredTrain) return "20mm";
        if (IsBomber(d)) return "Fighter";
    }
    return d.AttackSound.text();
}

// The sound plays here only when the defender's hex is out of the fog, but the peers are told of
// it either way.
void PlayAnswer(const UnitGO& defender, const Unit& a) {
    const TileGO& hex = *defender.tileGO;
    const QString sound = SoundOfAnswer(*defender.unit, a);
    if (!hex.isInFogOfWar()) Sounds::PlayDelayedUnitSound(0.5f, sound);
    TellPeersOfSound(sound, hex);
}

// False when there is nothing to answer with.
bool FireBack(UnitGO& defender, UnitGO& attacker) {
    Unit& d = *defender.unit;
    {
        // The damage and the shot itself both need the strength from before the hit. The block
        // ends ahead of DisplayDamage, so that the display and the counters see the real HP again.
        const BeforeTheHit strength(defender);
        d.FinalDamage = GetPotentialDamage(d, &attacker, Fire::Answer).FinalDamage;
        if (d.FinalDamage < 1) return false;
        if (!IsBomber(d)) RotateAttackedUnit(defender, attacker);
        Attack(defender, attacker);
    }
    DisplayDamage(defender, attacker);
    // CloseFire has by now charged the defender an action point, unless it is a submarine, so this
    // has to follow Attack.
    GiveBackAction(defender);
    PlayAnswer(defender, *attacker.unit);
    return true;
}

}  // namespace

bool MayAnswer(const UnitGO& defender, const UnitGO& attacker) {
    const Unit& d = *defender.unit;
    const Unit& a = *attacker.unit;
    const bool isPlane = a.Type == UnitTypes::Plane;
    // Range 0 would reach nothing, so such a unit gets a fixed limit instead: a distance of 5 is
    // answered, 6 is not.
    const bool isInReach = d.Range == 0 ? DistanceBetween(*defender.tileGO, *attacker.tileGO) < 6
                                        : IsWithinRange(defender, *attacker.tileGO);
    if (!isInReach || d.IsTrain || d.IsDropable || d.IsOnBoat) return false;
    if (d.Type == UnitTypes::Plane && a.FilterType == UnitFilters::AA) return false;
    if (isPlane && d.AirDamage < 1) return false;
    if (a.FilterType == UnitFilters::Boat && d.FilterType != UnitFilters::Boat &&
        d.FilterType != UnitFilters::Building) {
        return false;
    }
    return !a.IsSubmarine || d.IsDestroyer;
}

void Retaliate(UnitGO& defender, UnitGO& attacker) {
    if (attacker.HasEnded() || !MayAnswer(defender, attacker)) return;
    Unit& d = *defender.unit;
    if (d.IsCommander) d.FinalDamage = 0;
    bool fallsBack = false;
    if (CanRetreat(defender, attacker)) {
        // The share of its former HP that the hit cost: 3 damage to a unit that had 10 gives 0.3.
        // The lower bound of 1 prevents a division by zero.
        const float hit =
            float(attacker.unit->FinalDamage) / float(std::max(defender.HPsavedForRetaliation, 1));
        fallsBack = d.CurrAmmo == 0 || hit >= GetRetreatThreshold(defender);
        if (d.CurrAmmo == 0 || d.FinalDamage < 1) {
            if (fallsBack) Retreat(defender, attacker);
            return;
        }
    }
    if (d.IsCommander || !FireBack(defender, attacker)) return;
    // The walk comes after the shot, which is fired from the old hex. A defender that answered
    // although the hit killed it stays put, because Retreat turns away units below 1 HP.
    if (fallsBack) Retreat(defender, attacker);
    defender.UpdateCounter();
    attacker.UpdateCounter();
}
