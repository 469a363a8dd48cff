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
    PotentialDamage answer;  // what the attacker would lose to it
    int32_t support;         // and to its neighbours, as far as one sees them
    const TileGO* from;      // where the attacker would stand

    int32_t GetOwnLosses() const;
};
// None when this unit can't attack that one in this turn, be it after a move. A plane pointed at attacks the
// enemy below it.
std::optional<BattlePreview> PreviewBattle(const UnitGO& attacker, const UnitGO& pointed);
// The key of a text that says why there is none; empty for those who have nothing to fight about.
QString WhyNoBattle(const UnitGO& attacker, const UnitGO& pointed);

// The breakdown as the player reads it: the base damage, then each line that changes it.
struct BreakdownRow {
    const char* line;  // such as "Combined arms"
    QString value;
    bool operator==(const BreakdownRow&) const = default;
};
std::vector<BreakdownRow> RowsOf(const PotentialDamage& damage);
std::vector<BreakdownRow> RowsOfOwnLosses(const BattlePreview& preview);  // none for what falls by itself
