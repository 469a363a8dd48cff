// What an attack would bring, before it is ordered.
#pragma once

#include "battle/combat/damage_breakdown.h"

#include <QString>

#include <optional>
#include <vector>

struct Unit;
class TileGO;
class UnitGO;

struct BattlePreview {
    const Unit& attacker;
    const Unit& target;
    PotentialDamage attack;  // what the target would lose
    PotentialDamage answer;  // what the attacker would lose to the target
    int32_t support;         // what the attacker would lose to neighbours of the target that the player sees
    const TileGO* from;      // where the attacker would stand

    int32_t GetOwnLosses() const;
};
// None when the attacker can't attack the other unit in this turn, not even after a move. A plane that is
// pointed at a friend in the air attacks the enemy below.
std::optional<BattlePreview> PreviewBattle(const UnitGO& attacker, const UnitGO& pointed);
// The key of a text that says why there is no preview; empty for units that have nothing to fight about.
QString WhyNoBattle(const UnitGO& attacker, const UnitGO& pointed);

// The breakdown as the player reads it: the base damage, then each line that changes it.
struct BreakdownRow {
    const char* line;  // such as "Combined arms"
    QString value;
    bool operator==(const BreakdownRow&) const = default;
};
std::vector<BreakdownRow> RowsOf(const PotentialDamage& damage);
std::vector<BreakdownRow> RowsOfOwnLosses(const BattlePreview& preview);  // none for a missile
