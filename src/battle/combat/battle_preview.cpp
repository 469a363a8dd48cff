/*
 * Works out the losses on both sides of an attack without fighting it. The unit under the pointer
 * is resolved to the real target, then to a hex to attack from, and the attacker is put there for
 * the length of the call by a guard object. The attack, the answer and the supporting fire are
 * then computed in that order, because hits counted against the attacker change the shots after
 * them. The guard puts the attacker's state back on each way out. The rest turns the results into
 * rows of text.
 */
#include "battle/combat/battle_preview.h"

#include "battle/combat/fight.h"
#include "battle/combat/reactions.h"
#include "battle/combat/targets.h"
#include "battle/moves/reach.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

// Planes aim past friends in the air.
const UnitGO& TargetOf(const UnitGO& attacker, const UnitGO& pointed) {
    // The pointed unit must stand on a hex here; both callers check that first.
    const UnitGO* below = pointed.tileGO->groundUnitGO;
    const bool aimsBelow =
        attacker.unit->Type == UnitTypes::Plane && AreOwnersAllied(*attacker.unit, *pointed.unit);
    return aimsBelow && below && AreOwnersAtWar(*attacker.unit, *below->unit) ? *below : pointed;
}

// Lets the unit count as standing and fighting on another hex while this object lives.
class Elsewhere {
  public:
    // The members are set in the order of their declaration. place_ is bound to the unit's own hex
    // pointer first, so the exchange can write the new hex there and leave the old one in own_.
    Elsewhere(const UnitGO& unitGO, TileGO* hex)
        : unit_(*unitGO.unit),
          place_(unit_.unitGO->tileGO),
          own_(std::exchange(place_, hex)),
          entrenchment_(unit_.EntrenchmentLevel),
          attacked_(unit_.AttackedAmountThisTurn) {
        // A trench doesn't travel with the unit. This matters for supporting fire, as entrenchment
        // doesn't weaken answers.
        if (hex != own_) unit_.EntrenchmentLevel = 0;
    }
    // The count of attacks is put back too, since the preview calls WearDown on the attacker as if
    // the shots had been fired.
    ~Elsewhere() {
        place_ = own_;
        unit_.EntrenchmentLevel = entrenchment_;
        unit_.AttackedAmountThisTurn = attacked_;
    }
    // A copy would write the old state back a second time, perhaps after the unit had really
    // changed.
    Elsewhere(const Elsewhere&) = delete;
    Elsewhere& operator=(const Elsewhere&) = delete;

  private:
    Unit& unit_;
    // A reference to the pointer inside the UnitGO, so damage code that asks for the unit's tile
    // sees the borrowed hex. The hexes' own pointers to units stay as they were.
    TileGO*& place_;
    TileGO* const own_;
    const decltype(Unit::EntrenchmentLevel) entrenchment_;
    const decltype(Unit::AttackedAmountThisTurn) attacked_;
};

// Where the damage is random, the middle of the range replaces the whole breakdown: 10 to 15 gives
// 12, and the modifier lines are gone.
PotentialDamage AttackOf(const Unit& a, const UnitGO& target) {
    PotentialDamage damage = GetPotentialDamage(a, &target);
    if (const auto chance = FindRandomDamage(a)) {
        damage = {.FinalDamage = (chance->from + chance->to) / 2,
                  .baseDamageBreakdown = (chance->from + chance->to) / 2};
    }
    return damage;
}

// The roles are swapped: the target shoots and the attacker is hit. The target shoots with its
// present health, without the expected loss from the attack.
PotentialDamage AnswerOf(const UnitGO& target, const UnitGO& attacker) {
    if (!MayAnswer(target, attacker) || target.unit->IsCommander) return {};
    return GetPotentialDamage(*target.unit, &attacker, Fire::Answer);
}

// The target's neighbours fire one after the other, and each hit counts for the next.
int32_t SupportOf(const UnitGO& target, const UnitGO& attacker) {
    int32_t sum = 0;
    for (const UnitGO* helper : FindSupporters(target, attacker)) {
        // A hidden helper is left out of the sum and of the wear, so the numbers don't give its
        // presence away.
        if (helper->tileGO->isInFogOfWar()) continue;
        sum += GetPotentialDamage(*helper->unit, &attacker, Fire::Support).FinalDamage;
        WearDown(*helper->unit, *attacker.unit);
    }
    return sum;
}

// The hex from which the unit would attack: its own, or the nearest in range of the target that it can still
// reach.
TileGO* AttackFrom(const UnitGO& attacker, const UnitGO& target) {
    const Unit& a = *attacker.unit;
    const int reach = ReachOf(a, *target.unit);
    const auto away = [](const TileGO& from, const TileGO& to) {
        return Utils::GetHeuristicDistance(*from.tile, *to.tile);
    };
    // A unit already in range stays where it is, even if another hex would be closer.
    if (away(*attacker.tileGO, *target.tileGO) <= reach) return attacker.tileGO;
    TileGO* nearest = nullptr;
    // After a walk the unit couldn't attack any more.
    if (a.MoveOrAttack || a.ActionPoints < 2) return attacker.tileGO;
    for (TileGO* hex : attacker.listOfpotentialTiles) {
        if (away(*hex, *target.tileGO) > reach) continue;
        // Nearest means the shortest way from the attacker's present hex, not from the target. Of
        // equally near hexes the first in the list stays.
        if (!nearest || away(*attacker.tileGO, *hex) < away(*attacker.tileGO, *nearest)) nearest = hex;
    }
    return nearest ? nearest : attacker.tileGO;
}

// Decides on the plus sign in RowsOf. Gain gets one, Loss gets none, and Signed gets one from 1
// upwards; a negative number brings its own minus.
enum class Style { Gain, Loss, Signed };
struct Line {
    const char* name;
    PotentialDamage::Line value;
    Style style;
};
// The rows appear in this order. A new breakdown field needs an entry here, or the player won't
// see it.
constexpr Line kLines[] = {
    {"Hero", &PotentialDamage::heroBreakdown, Style::Gain},
    {"Veterancy", &PotentialDamage::veterancyBreakdown, Style::Gain},
    {"Recon", &PotentialDamage::reconBreakdown, Style::Gain},
    {"General", &PotentialDamage::generalBreakdown, Style::Gain},
    {"Flamethrower", &PotentialDamage::flamethrowerBreakdown, Style::Gain},
    {"Political", &PotentialDamage::politicalUnitsBreakdown, Style::Gain},
    {"Torpedo", &PotentialDamage::torpedoBreakdown, Style::Gain},
    {"Sub", &PotentialDamage::subVSlandingCraftBreakdown, Style::Gain},
    {"Hill", &PotentialDamage::hillBreakdown, Style::Gain},
    {"Mountaineers", &PotentialDamage::mountaineerBreakdown, Style::Gain},
    {"HP", &PotentialDamage::HPbreakdown, Style::Signed},
    {"Morale", &PotentialDamage::moraleBreakdown, Style::Signed},
    {"Armour", &PotentialDamage::armourBreakdown, Style::Loss},
    {"Submerged", &PotentialDamage::destroyerVSsubmergedSubBreakdown, Style::Loss},
    {"Entrenchment", &PotentialDamage::entrenchmentBreakdown, Style::Loss},
    {"River", &PotentialDamage::riverBreakdown, Style::Loss},
    {"Encirclement", &PotentialDamage::encirclementBreakdown, Style::Loss},
    {"Strat bomber", &PotentialDamage::heavyBomberVSshipsWithoutTorpedoBreakdown, Style::Loss},
    {"Terrain", &PotentialDamage::terrainBreakdown, Style::Signed},
    {"Terrain armoured", &PotentialDamage::terrainArmouredBreakdown, Style::Signed},
    {"Landing", &PotentialDamage::landingBreakdown, Style::Signed},
    {"Policies", &PotentialDamage::policyBreakdown, Style::Signed},
    {"Combined arms", &PotentialDamage::combinedArmsBreakdown, Style::Signed},
    {"Biome", &PotentialDamage::biomeBreakdown, Style::Signed},
    {"Repeated attacks", &PotentialDamage::repeatedAttacksBreakdown, Style::Signed},
    {"Weather", &PotentialDamage::weatherBreakdown, Style::Signed},
    {"Others", &PotentialDamage::othersBreakdown, Style::Signed},
};

}  // namespace

// A missile is used up by its attack, so it loses the health it has left. For others an answer of
// 12 and support of 5 make 17, even if the unit has less health than that.
int32_t BattlePreview::GetOwnLosses() const {
    return attacker.IsMissile ? attacker.CurrHP : answer.FinalDamage + support;
}

std::optional<BattlePreview> PreviewBattle(const UnitGO& attacker, const UnitGO& pointed) {
    if (!attacker.tileGO || !pointed.tileGO || pointed.tileGO->isInFogOfWar()) return {};
    const Unit& a = *attacker.unit;
    const UnitGO& target = TargetOf(attacker, pointed);
    const Unit& t = *target.unit;
    TileGO* const from = AttackFrom(attacker, target);
    // Must exist before AskAttack and live until the return, because the checks and damage below
    // read the attacker's hex.
    const Elsewhere there(attacker, from);
    if (AskAttack(attacker, target).isGiven()) return {};
    // The preview holds references to both units, so it must not outlive them.
    BattlePreview preview{a, t, AttackOf(a, target), AnswerOf(target, attacker), 0, from};
    // The target's answer comes before its neighbours fire, so a harmful answer already counts as
    // a hit for them.
    if (preview.answer.FinalDamage > 0) WearDown(t, *attacker.unit);
    preview.support = SupportOf(target, attacker);
    return preview;
}

QString WhyNoBattle(const UnitGO& attacker, const UnitGO& pointed) {
    if (!attacker.tileGO || !pointed.tileGO || pointed.tileGO->isInFogOfWar()) return {};
    const UnitGO& target = TargetOf(attacker, pointed);
    // A click would send the unit to the hex below the plane. Only flak would aim at the plane instead.
    const bool isFlak = attacker.unit->FilterType == UnitFilters::AA;
    // Asked before the attacker is moved in thought, so the reach is that from its real hex.
    if (target.unit->Type == UnitTypes::Plane && !isFlak && IsInReach(attacker, target.tileGO)) return {};
    const Elsewhere there(attacker, AttackFrom(attacker, target));
    return AskAttack(attacker, target).reason;
}

std::vector<BreakdownRow> RowsOf(const PotentialDamage& damage) {
    std::vector<BreakdownRow> rows{{"Base damage", QString::number(damage.baseDamageBreakdown)}};
    for (const Line& line : kLines) {
        const int32_t value = damage.*line.value;
        // The base row above is there even at 0, but a modifier without effect gets no row.
        if (value == 0) continue;
        const bool isGain = line.style == Style::Gain || (line.style == Style::Signed && value >= 1);
        rows.push_back({line.name, (isGain ? "+" : "") + QString::number(value)});
    }
    return rows;
}

// Starts with the rows of the answer, so a target that can't answer still gives a base row of 0
// before the support.
std::vector<BreakdownRow> RowsOfOwnLosses(const BattlePreview& preview) {
    if (preview.attacker.IsMissile) return {};
    std::vector<BreakdownRow> rows = RowsOf(preview.answer);
    if (preview.support > 0) rows.push_back({"Support", '+' + QString::number(preview.support)});
    return rows;
}
