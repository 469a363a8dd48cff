/*
 * Decides whom a single unit attacks, if anybody. CheckForAttack has the shared Selection filled
 * by FindTargets, and TargetList takes from it the enemies that may be attacked, with the damage
 * to deal and the answer to expect. A certain kill wins at once, the costliest first; failing
 * that, the targets are sorted by hope and the one with the best risk ratio is taken. The result
 * is only an order, which the caller has to carry out.
 */
#include "ai/orders/attack_choice.h"

#include "ai/orders/supplies.h"
#include "ai/ranking.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/combat/attack_rules.h"
#include "battle/combat/damage_breakdown.h"
#include "battle/combat/targets.h"
#include "battle/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

struct Target {
    UnitGO* unitGO;
    int32_t damage;
    int32_t answer;

    const Unit& unit() const { return *unitGO->unit; }
    const Tile& tile() const { return *unitGO->tileGO->tile; }
    bool isDoomed() const { return damage >= unit().CurrHP; }
};

int32_t GetDamage(const UnitGO& from, const UnitGO& to) {
    return GetPotentialDamage(*from.unit, &to).FinalDamage;
}
int32_t GetAnswer(const UnitGO& attacker, const UnitGO& defender) {
    return GetPotentialDamage(*defender.unit, &attacker, Fire::Answer).FinalDamage;
}

// The unit hits from afar, or from above, where nobody hits back.
bool FearsNoAnswer(const Unit& unit) {
    return unit.FilterType == UnitFilters::Artillery || unit.FilterType == UnitFilters::Boat ||
           IsBomber(unit);
}

class TargetList {
  public:
    // Reads the shared selection, so FindTargets must have run for this attacker before. A plane
    // meets other planes on each targeted hex, but ground units only on the hex it is over, so
    // toBomb can be no other hex than that.
    TargetList(const Situation& situation, const UnitGO& attacker)
        : situation_(situation), attacker_(attacker), isPlane_(attacker.unit->Type == UnitTypes::Plane) {
        for (TileGO* hex : Selection::now().listOfTargetedUnit) {
            Note(hex->airUnitGO, *hex->tile);
            if (!isPlane_ || hex == attacker.tileGO) LookAtGround(*hex);
        }
    }

    std::vector<Target> targets;
    TileGO* toBomb = nullptr;

  private:
    void LookAtGround(TileGO& hex) {
        const Tile& tile = *hex.tile;
        const bool isWorthBombs = tile.MoneyProductionPerTurn > 0 && tile.NumberOfTurnsAtLowProd == 0;
        if (isPlane_ && !hex.groundUnitGO && isWorthBombs) {
            if (attacker_.unit->IsMissile || BombsPlaces(*attacker_.unit)) toBomb = &hex;
        }
        Note(hex.groundUnitGO, tile);
    }

    // A unit that comes up twice is noted once. The damage is worked out before the test for
    // planes because CanPlaneAttackSafely weighs it.
    void Note(UnitGO* target, const Tile& tile) {
        if (!target || AskAttack(attacker_, *target).isGiven()) return;
        const auto isNoted = [target](const Target& other) { return other.unitGO == target; };
        if (std::any_of(targets.begin(), targets.end(), isNoted)) return;
        const int32_t damage = GetDamage(attacker_, *target);
        if (isPlane_ && !CanPlaneAttackSafely(situation_, attacker_, tile, damage)) return;
        targets.push_back({target, damage, GetAnswer(attacker_, *target)});
    }

    const Situation& situation_;
    const UnitGO& attacker_;
    const bool isPlane_;
};

bool IsTownBesideFriends(const Target& target) {
    const Neighbours& around = target.tile().neighbours;
    return target.tile().IsVictoryPoint && std::any_of(around.begin(), around.end(), [](const Tile* tile) {
               return IsFriend(tile->GroundUnit.get());
           });
}

// The last sort weighs most, and earlier ones settle its ties as long as the sorts are stable: of
// two targets with damage 5, the one that answers with 1 then stands before the one with 3. A
// single town beside friends is enough to bring all victory points to the front.
void SortByHope(const Unit& attacker, std::vector<Target>& targets) {
    if (!FearsNoAnswer(attacker)) SortLowestFirst(targets, [](const Target& t) { return t.answer; });
    SortHighestFirst(targets, [](const Target& t) { return t.damage; });
    if (FearsNoAnswer(attacker) && std::any_of(targets.begin(), targets.end(), IsTownBesideFriends)) {
        SortHighestFirst(targets, [](const Target& t) { return t.tile().IsVictoryPoint; });
    }
}

UnitGO* FindMostExpensiveKill(const std::vector<Target>& targets) {
    UnitGO* best = nullptr;
    for (const Target& target : targets) {
        if (target.isDoomed() && (!best || target.unit().Cost > best->unit->Cost)) best = target.unitGO;
    }
    return best;
}

// A ratio of exactly 0 is still accepted if nothing better turns up. Equal ratios keep the earlier
// target, so the order from SortByHope decides between them.
UnitGO* FindBestRisk(const Situation& situation, const UnitGO& attacker, const std::vector<Target>& targets) {
    UnitGO* best = nullptr;
    float highest = 0;
    for (const Target& target : targets) {
        const float value = GetAttackRiskRewardRatio(situation, attacker, *target.unitGO);
        if (value < 0 || (best && value <= highest)) continue;
        highest = value;
        best = target.unitGO;
    }
    return best;
}

bool CanAttackNow(const Unit& unit) {
    return !unit.HasAttacked && unit.ActionPoints > 0 && !unit.IsReserve && unit.CurrAmmo > 0 &&
           !unit.IsSupplyShip && unit.Range > 0;
}

}  // namespace

AttackOrder CheckForAttack(const Situation& situation, UnitGO& attacker) {
    if (!CanAttackNow(*attacker.unit)) return {};
    ClearTargetedUnits();
    FindTargets(attacker);
    TargetList list(situation, attacker);
    if (list.targets.empty()) return {list.toBomb, nullptr};
    // A sure kill is taken without asking for the risk ratio.
    UnitGO* target = FindMostExpensiveKill(list.targets);
    if (!target) {
        SortByHope(*attacker.unit, list.targets);
        // After sorting, the front target has the highest damage for such units, so 0 there means
        // that no target would be hurt. Units that fear no answer go on to the risk ratio even
        // then.
        if (!FearsNoAnswer(*attacker.unit) && list.targets.front().damage == 0) return {list.toBomb, nullptr};
        target = FindBestRisk(situation, attacker, list.targets);
    }
    if (!target) return {};
    DoResupply(situation, attacker, true);
    return {target->tileGO, target};
}
