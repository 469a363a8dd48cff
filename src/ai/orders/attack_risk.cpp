/*
 * Puts a number on an attack, so that targets can be compared and bad ones refused.
 * GetAttackRiskRewardRatio sets the share of health that the enemy would lose against the share
 * that the attacker would lose to the answer and to supporting fire, and blends this with what
 * both losses cost in money. GetBoldness tips the balance between the two shares according to the
 * war, the target's hex and the attacker's own.
 */
#include "ai/orders/attack_choice.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/combat/damage_breakdown.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

bool IsFlakOrEscort(const Unit& unit) {
    const bool isEscort = unit.IsDestroyer || UnitWords::HasCruiser(unit.Name);
    return unit.FilterType == UnitFilters::AA || (unit.FilterType == UnitFilters::Boat && isEscort);
}

bool SupportsAgainst(const Unit& attacker, const Unit& supporter) {
    if (attacker.Type == UnitTypes::Plane) return IsFlakOrEscort(supporter);
    return supporter.FilterType == UnitFilters::Artillery ||
           (supporter.FilterType == UnitFilters::Antitank && attacker.Type == UnitTypes::Tank);
}

// The attacker is left out because it may itself stand beside the hex, and units that can't move
// don't count as help.
int32_t CountMobileFriends(const Tile& tile, const Unit& attacker) {
    return int32_t(std::count_if(tile.neighbours.begin(), tile.neighbours.end(), [&](const Tile* near) {
        const Unit* const other = near->GroundUnit.get();
        return other && other != &attacker && other->MaxMP > 0 && AreOwnersAllied(attacker, *other);
    }));
}

// A unit that holds a place that matters is slow to risk it.
float GetCaution(const Situation& situation, const Tile& home) {
    // Ends between 0.1 and 0.4, the latter for a primary objective in the home country.
    float caution = 0.1f;
    if (home.PrimaryObjective) caution += 0.1f;
    if (home.OriginalCountryOwner == situation.player->Country) caution += 0.2f;
    return caution;
}

float GetBoldness(const Situation& situation, const UnitGO& attacker, const Tile& target) {
    const Unit& unit = *attacker.unit;
    const Tile& home = *attacker.tileGO->tile;
    const float weight = situation.areWeWinning ? 2.0f : 1.0f;
    // A war income ratio of 1 gives 0.6. From 1.4 upwards it stays at 0.8 and from 0.6 downwards
    // at 0.4, because of the clamp.
    float boldness = std::clamp((situation.warIncomeRatio - 1) * 0.5f, -0.2f, 0.2f) + 0.6f;
    if (unit.IsOnBoat) boldness += 0.25f;
    if (target.IsVictoryPoint) {
        boldness += 0.15f;
        const bool isHomeland = target.OriginalCountryOwner == situation.player->Country;
        if (situation.areWeWinning || isHomeland) boldness += 0.15f;
    }
    // Two mobile friends around the attacker's own hex make a bridge worth 0.1 + 0.05 * 2 = 0.2,
    // or 0.3 when we are winning.
    if (target.Bridge) boldness += 0.1f + 0.05f * float(CountMobileFriends(home, unit)) * weight;
    boldness += 0.025f * float(CountMobileFriends(target, unit)) * weight;
    if (!home.IsVictoryPoint && home.enumType != TileTypes::TRENCH) return boldness;
    if (unit.Type != UnitTypes::Plane) return boldness - GetCaution(situation, home);
    // For a bomber over such a place whose production is already down, the fixed 0.25 replaces the
    // whole sum built up above.
    const bool isOverRuins = unit.FilterType == UnitFilters::Bomber && home.NumberOfTurnsAtLowProd > 0;
    return isOverRuins ? 0.25f : boldness;
}

float GetGain(const Unit& attacker, const Unit& enemy, const Tile& target, float shareOfHealth) {
    const float gain = shareOfHealth * float(enemy.Cost);
    const bool hitsIndustry = attacker.FilterType == UnitFilters::Bomber && !attacker.IsRecon &&
                              target.IsVictoryPoint && target.NumberOfTurnsAtLowProd == 0;
    return hitsIndustry ? gain + float(target.MoneyProductionPerTurn) : gain;
}

}  // namespace

float GetAttackRiskRewardRatio(const Situation& situation, const UnitGO& attacker, const UnitGO& enemy) {
    const Unit &a = *attacker.unit, &e = *enemy.unit;
    const Tile& target = *enemy.tileGO->tile;
    const int32_t dealt = GetPotentialDamage(a, &enemy).FinalDamage;
    const int32_t answer = GetPotentialDamage(e, &attacker, Fire::Answer).FinalDamage;
    // With 10 HP left, an answer of 3 and support of 2 make a loss of 0.5. At 1 or more the
    // attacker wouldn't survive.
    const float loss = float(answer + GetSupportiveFireDamage(attacker, enemy)) / float(a.CurrHP);
    // A unit that holds a town never risks its life.
    if (loss >= 1 && attacker.tileGO->tile->IsVictoryPoint && a.Type != UnitTypes::Plane) return -1;

    const float boldness = GetBoldness(situation, attacker, target);
    const float shareOfHealth = float(dealt) / float(e.CurrHP);
    const float gain = GetGain(a, e, target, shareOfHealth);
    // Runs from 0.225 at an income ratio of 1 or more up to 0.375 at 0, so costs count for more
    // when income falls behind.
    const float weightOfMoney = (std::clamp(1 - situation.warIncomeRatio, 0.0f, 1.0f) - 0.5f) * 0.15f + 0.3f;
    const float money = (gain - loss * float(a.Cost)) / float(std::max(a.Cost + e.Cost, 1));
    // At boldness 0.6, half the health on both sides gives 0.3 - 0.2 = 0.1; at 0.4 the same
    // exchange gives -0.1.
    const float blood = boldness * shareOfHealth - (1 - boldness) * loss;
    return money * weightOfMoney + blood * (1 - weightOfMoney);
}

// Boats and artillery draw no supporting fire. Planes also meet the fighters beside the defender,
// unless the defender is a fighter itself.
int32_t GetSupportiveFireDamage(const UnitGO& attacker, const UnitGO& defender) {
    const Unit& unit = *attacker.unit;
    if (unit.FilterType == UnitFilters::Boat || unit.FilterType == UnitFilters::Artillery) return 0;
    const auto support = [&attacker](const Unit& supporter) {
        return GetPotentialDamage(supporter, &attacker, Fire::Support).FinalDamage;
    };
    const bool areFightersFree =
        unit.Type == UnitTypes::Plane && defender.unit->FilterType != UnitFilters::Fighter;
    int32_t damage = 0;
    for (const Tile* tile : defender.tileGO->tile->neighbours) {
        // Either pointer is null where nobody stands, so IsArmedEnemy has to come first in both
        // tests below, before the unit is used.
        const Unit *const above = tile->AirUnit.get(), *const below = tile->GroundUnit.get();
        if (areFightersFree && IsArmedEnemy(above) && above->FilterType == UnitFilters::Fighter)
            damage += support(*above);
        if (IsArmedEnemy(below) && SupportsAgainst(unit, *below)) damage += support(*below);
    }
    return damage;
}
