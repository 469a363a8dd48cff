// Finland attacks the Soviet Union on open ground that both see.
#pragma once

#include "battle/combat/attack.h"
#include "battle/combat/damage_breakdown.h"
#include "core/players/policy.h"
#include "core/players/turn.h"
#include "core/world/notification.h"
#include "ports/port.h"
#include "support/battlefield.h"
#include "support/errors.h"

#include <gtest/gtest.h>

// Takes the unit by value, so the change stays in the returned copy and the kind passed in remains
// as it was.
inline Unit With(Unit unit, const std::function<void(Unit&)>& change) {
    change(unit);
    return unit;
}

// Shared ground for the combat tests. It is Finland's turn, and a test moves time on by itself to
// let an order take effect.
class Front : public testing::Test {
  protected:
    Front() {
        field.war("Finland", "Soviet Union");
        for (const auto& tile : field.map().TilesTable) tile->SetVisible(true);
        Turn::now().currPlayer = &finland;
    }
    Unit& ours(const Unit& kind, int column, int row) { return field.put("Finland", kind, column, row); }
    Unit& theirs(const Unit& kind, int column, int row) {
        return field.put("Soviet Union", kind, column, row);
    }
    // The order as the player and the computer give it.
    void attack(Unit& attacker, Unit& target) { AttackUnit(*attacker.unitGO, target.unitGO); }
    // Types of the map's notifications, in the order in which the map holds them.
    std::vector<NotificationTypes> news() {
        std::vector<NotificationTypes> types;
        for (const auto& one : field.map().Notifications) types.push_back(one->Type);
        return types;
    }

    // Declared before the field, so it is built earlier and destroyed later and covers the field's
    // whole life.
    ErrorWatch errors;
    Battlefield field{9, 9};
    // Refers into the field and so has to be declared after it.
    Player& finland = field.nation("Finland").player("Finland");
    Player& russia = field.nation("Soviet Union").player("Soviet Union");
};
