// What an attack would bring, before it is ordered.
#pragma once

#include "units/combat/damage_breakdown.h"

#include <QColor>
#include <QString>

#include <optional>
#include <vector>

struct Unit;
class UnitGO;

struct BattlePreview {
    const Unit& attacker;
    const Unit& target;
    PotentialDamage attack;  // what the target would lose
    PotentialDamage answer;  // what the attacker would lose

    bool IsTargetDoomed() const;
    bool IsAttackerDoomed() const;
};
// None when this unit can't attack that one now. A plane pointed at attacks the enemy below it.
std::optional<BattlePreview> PreviewBattle(const UnitGO& attacker, const UnitGO& pointed);

// The breakdown as the player reads it: the base damage, then each line that changes it.
struct BreakdownRow {
    const char* line;  // such as "Combined arms"
    QString value;
    QColor color;
    bool operator==(const BreakdownRow&) const = default;
};
std::vector<BreakdownRow> RowsOf(const PotentialDamage& damage);
