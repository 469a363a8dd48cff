// One shot and what it does to both sides.
#include "base/numbers.h"
#include "base/random.h"
#include "battle/combat/attack.h"
#include "battle/combat/attack_rules.h"
#include "battle/combat/attrition.h"
#include "battle/combat/battle_motion.h"
#include "battle/combat/death.h"
#include "battle/combat/fight.h"
#include "battle/experience.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "ports/tutorial.h"

namespace {

// The two sides of one shot, each as its object on the board and the unit behind it. It holds only
// references, so it must not outlive the call of Attack that builds it.
struct Shot {
    UnitGO& attacker;
    UnitGO& target;
    Unit& a;
    Unit& t;
};

void OpenFire(const Shot& shot) {
    Tutorial::PerformAction(TutorialActions::ATTACK_ENEMY_UNIT);
    TryPlayAttackMotion(shot.attacker, shot.target);
    // Firing ends the defensive stance of the shooter as well as that of its target.
    shot.a.IsDefensive = shot.t.IsDefensive = false;
    shot.t.hasBeenAttackedThisTurn = true;
    shot.attacker.missileArrived = shot.a.IsMissile;
}

void SpendAmmunition(const Shot& shot) {
    if (Rules::now().infiniteAmmoAndFuel) return;
    // Gunners of bombers that fend off a fighter have ammunition enough.
    if (IsBomber(shot.a) && shot.t.FilterType == UnitFilters::Fighter) return;
    // A bomb uses up the whole stock, other shots take one: 3 becomes 2. A shot fired at 0 leaves
    // -1 for the moment, which CloseFire raises to 0 again.
    shot.a.CurrAmmo = shot.a.HasABomb ? 0 : Saturate<int16_t>(shot.a.CurrAmmo - 1);
}

bool DestroysSupplies(const Unit& a) {
    static const WordTest kBattleship("battleship"), kHeavyCruiser("heavy cruiser"),
        kBattlecruiser("battlecruiser");
    return a.FilterType == UnitFilters::Artillery || IsBomber(a) || a.HasBombs || a.HasRockets ||
           kBattleship(a.Name) || kHeavyCruiser(a.Name) || kBattlecruiser(a.Name);
}

// Attrition can take more than the unit had, so both stocks are brought back to 0. Only a unit out
// of autonomy loses its movement points, and its owner is told only if the ammunition is gone too.
// A kind that carries no ammunition at all causes no message.
void StopWithoutSupplies(const Shot& shot) {
    Unit& t = shot.t;
    t.CurrAmmo = std::max<int16_t>(t.CurrAmmo, 0);
    if (t.CurrAutonomy >= 1) return;
    t.CurrAutonomy = 0;
    t.CurrMP = 0;
    if (t.CurrAmmo == 0 && t.MaxAmmo > 0) {
        TellOwner(shot.target, NotificationTypes::UNIT_NO_SUPPLIES, t.WriteName(), true);
    }
}

void BlastNeighbours(const Shot& shot) {
    for (const Tile* tile : shot.target.tileGO->tile->neighbours) {
        UnitGO* const victim = tile->tileGO->groundUnitGO;
        if (!victim || !victim->unit->OwnerPlayer) continue;
        // The HP go to 0 before the counter and the damage display are updated, so both show the
        // loss. Ground units of every owner beside the target are hit, friends of the attacker
        // included; those without an owner are spared.
        victim->unit->CurrHP = 0;
        victim->UpdateCounter();
        DisplayDamage(shot.attacker, *victim);
        DestroyUnit(*victim, true);
    }
}

// Only heavy weapons reach supplies, and planes, boats and units with nothing left are passed
// over. This runs before Hit, so the attrition is worked out against the target's strength before
// the damage.
void HitSupplies(const Shot& shot) {
    Unit& t = shot.t;
    if (Rules::now().infiniteAmmoAndFuel || !DestroysSupplies(shot.a) || t.Type == UnitTypes::Plane ||
        t.Type == UnitTypes::Boat || (t.CurrAmmo <= 0 && t.CurrAutonomy <= 0)) {
        return;
    }
    // Both losses are fixed before either is taken off, so the loss of ammunition can't influence
    // the loss of fuel.
    const int16_t ammo = GetAmmoAttrition(shot.a, t);
    const int16_t fuel = GetFuelAttrition(shot.a, t);
    AddTo(t.CurrAmmo, -ammo);
    AddTo(t.CurrAutonomy, -fuel);
    if (ammo > 0) DisplayAmmoLoss(shot.target, '-' + QString::number(ammo));
    if (fuel > 0) DisplayFuelLoss(shot.target, '-' + QString::number(fuel));
    StopWithoutSupplies(shot);
    if (shot.a.HasABomb) BlastNeighbours(shot);
    Tutorial::PerformAction(TutorialActions::BOMBARD_ENEMY_UNIT);
}

// The caller must have set FinalDamage already; this only replaces or varies it. A weapon with a
// random range loses the calculated value altogether, and the spread from the rules then applies
// to the drawn one.
void AddChance(const Shot& shot) {
    int32_t& damage = shot.a.FinalDamage;
    if (const auto chance = FindRandomDamage(shot.a)) {
        damage = Random::rules().range(chance->from, chance->to + 1);
    }
    const int32_t spread = Rules::now().randomDamage;
    if (spread <= 0) return;
    const float percent = float(Random::rules().range(-spread, spread + 1));
    // With 10 damage and a draw of -25 percent the change is -2.5, which rounds to the even -2 and
    // leaves 8. The lower bound of 0 matters for a spread above 100, where damage could otherwise
    // turn into healing.
    damage = std::max(0, damage + RoundHalfEven<int32_t>(percent / 100.0f * float(damage)));
}

void Hit(const Shot& shot) {
    Unit& t = shot.t;
    // Both values must be saved before the damage: the answer is fired with them, and the decision
    // to fall back is measured against them. Each new hit overwrites them.
    shot.target.HPsavedForRetaliation = t.CurrHP;
    shot.target.moraleBackupRetaliation = t.Morale;
    // Widened before the sign is changed, since the lowest 32-bit value has no positive
    // counterpart.
    AddTo(t.CurrHP, -int64_t(shot.a.FinalDamage));
    WearDown(shot.a, t);
}

const char* VictoryOver(const Unit& t) {
    return t.Type == UnitTypes::Plane  ? "history-shot down"
           : t.Type == UnitTypes::Boat ? "history-sank"
                                       : "history-destroyed";
}

void CountKill(Player& victor, const Unit& t) {
    ++victor.TotalUnitsDestroyed;
    ++victor.TurnUnitsDestroyed;
    // The match is by part of the name and minds upper and lower case. A name with several of
    // these words still counts once.
    const QString& name = t.Name.text();
    if (name.contains("Tiger") || name.contains("Panther") || name.contains("Elefant"))
        ++victor.SafariKillCount;
}

void Kill(const Shot& shot) {
    Unit& a = shot.a;
    Unit& t = shot.t;
    Tutorial::PerformAction(TutorialActions::DESTROY_ENEMY_UNIT);
    // The kill is counted first: events that the death triggers may look at the count.
    if (a.OwnerPlayer) CountKill(*a.OwnerPlayer, t);
    DestroyUnit(shot.target, true);
    // The target is still read after DestroyUnit, here and in the rest of Attack, so the object
    // and its unit have to outlast that call.
    a.AddToKillCount(t);
    Peers::TellOfUnit(a);
    t.CurrHP = 0;
    // A kill earns 7, or 1 if the victim was partisans. Attack gives 2 for a target that survives,
    // and nothing if that target is partisans.
    GainExperience(a, t.IsPartisans ? 1 : 7);
    a.AddToHistory(VictoryOver(t), t.Name, PlaceOf(shot.target));
}

void CloseFire(const Shot& shot) {
    Unit& a = shot.a;
    a.HasAttacked = true;
    if (!a.IsSubmarine) a.AddRemoveActionPoints(-1);
    for (Unit* unit : {&a, &shot.t}) unit->CurrAmmo = std::max<int16_t>(unit->CurrAmmo, 0);
    if (!a.IsOnBoat && a.MoveOrAttack) a.HasMoved = true;
    if (!Rules::now().planeMoveAfterAttack || a.Type != UnitTypes::Plane) return;
    // Where planes may move after an attack, one that has already moved gets a single movement
    // point and one move back. One that hasn't moved keeps what it has. The lines below undo the
    // HasMoved set above and make sure of an action point.
    if (a.NumberOfTimesTheUnitMoved > 0) {
        a.CurrMP = 1;
        --a.NumberOfTimesTheUnitMoved;
    }
    a.HasMoved = false;
    a.ActionPoints = std::max<uint8_t>(a.ActionPoints, 1);
}

void WarnOfLowHealth(const Shot& shot) {
    const Unit& t = shot.t;
    // With 10 HP at most the limit is 1.5, so the owner is warned at 1 but not at 2. Dead and
    // surrendered units need no warning.
    if (t.CurrHP <= 0 || float(t.CurrHP) > 0.15f * float(t.MaxHP) || shot.target.surrendered) return;
    TellOwner(shot.target, NotificationTypes::UNIT_LOW_HEALTH, t.WriteName(), t.IsCoreUnit, t.ID);
}

}  // namespace

// An empty result means that the weapon has no range of its own and AddChance keeps the calculated
// damage.
std::optional<DamageRange> FindRandomDamage(const Unit& attacker) {
    static const Symbol kFlyingBomb = "V1", kRocket = "V2";
    if (attacker.Name == kFlyingBomb) return DamageRange{5, 35};
    if (attacker.Name == kRocket) return DamageRange{10, 50};
    return {};
}

void WearDown(const Unit& a, Unit& t) {
    const bool isCounted =
        a.Type == UnitTypes::Artillery || a.Type == UnitTypes::Plane || a.FilterType == UnitFilters::Boat;
    // Only targets on land that can move keep this count. The loss of entrenchment below has its
    // own condition and doesn't depend on it.
    if (isCounted && t.Type != UnitTypes::Boat && t.Type != UnitTypes::Plane && t.MaxMP > 0) {
        AddTo(t.AttackedAmountThisTurn, 1);
    }
    if (a.CanRemoveEntrenchment()) {
        // The inner bound keeps a negative removal from digging the target in deeper. Saturation
        // keeps level 2 less 5 at 0 instead of wrapping round to a high level.
        t.EntrenchmentLevel =
            Saturate<uint8_t>(t.EntrenchmentLevel - std::max(0, a.GetEntrenchmentRemoval(&t)));
    }
}

// The caller sets the attacker's FinalDamage first. Answers and support fire also come through
// here, with the unit that fires passed as the attacker. The peers are told last, when both units
// have reached their final state.
void Attack(UnitGO& attacker, UnitGO& target) {
    const auto players = GameData::Instance().listOfPlayers;  // keeps nations alive that a death removes
    const Shot shot{attacker, target, *attacker.unit, *target.unit};
    OpenFire(shot);
    SpendAmmunition(shot);
    HitSupplies(shot);
    AddChance(shot);
    Hit(shot);
    if (shot.t.CurrHP < 1) {
        Kill(shot);
    } else if (!shot.t.IsPartisans) {
        GainExperience(shot.a, 2);
    }
    CloseFire(shot);
    WarnOfLowHealth(shot);
    attacker.UpdateCounter();
    target.UpdateCounter();
    Peers::Tell(Calls::AttackUnit{attacker.unit, target.unit});
}
