// Tells the tutorial what the player has just done.
#pragma once

#include "ports/port.h"

// Each value is written out, so an entry can be added or moved without renumbering the others.
// NONE is 0, which is also what a value-initialized TutorialActions holds.
enum class TutorialActions {
    NONE = 0,
    CAMERA_MOVE = 1,
    CAMERA_ZOOM = 2,
    OPEN_OBJECTIVE_WINDOW = 3,
    OPEN_FORECAST_WINDOW = 4,
    OPEN_UNIT_HISTORY = 5,
    SELECT_UNIT = 6,
    MOVE_UNIT = 7,
    EMBARK_IN_TRAIN = 8,
    EMBARK_IN_BOAT = 9,
    EMBARK_IN_PLANE = 10,
    OPEN_MANPOWER_WINDOW = 11,
    OPEN_UPKEEP_WINDOW = 12,
    PURCHASE_UNIT = 13,
    UPGRADE_UNIT = 14,
    OPEN_RESERVE_MENU = 15,
    DEPLOY_UNIT = 16,
    OPEN_ORDER_OF_BATTLE_MENU = 17,
    REDEPLOY_UNIT = 18,
    TRANSFER_UNIT = 19,
    DISBAND_UNIT = 20,
    OPEN_POLICIES_MENU = 21,
    PICK_POLICY = 22,
    OPEN_RESEARCH_MENU = 23,
    START_RESEARCH = 24,
    OPEN_DIPLOMACY_MENU = 25,
    INVITE_TO_FACTION = 26,
    DECLARE_WAR = 27,
    END_TURN = 28,
    ATTACK_ENEMY_UNIT = 29,
    BOMBARD_ENEMY_UNIT = 30,
    DESTROY_ENEMY_UNIT = 31,
    CHECK_SUPPLIES_STATUS = 32,
    RESUPPLY_UNIT = 33,
    DROP_PARATROOPERS = 34,
    PERFORM_LANDING = 35,
    REPAIR_BRIDGE = 36,
    BUILD_SOMETHING = 37,
    SUBMARINE_DIVE = 38,
    DEPLOY_CARRIER_PLANE = 39,
    // Three distinct values: a comparison with this one matches neither of the two below, so
    // caller and listener must agree on which is meant.
    DEPLOY_MINES = 40,
    DEPLOY_LAND_MINES = 41,
    DEPLOY_NAVAL_MINES = 42,
    OPEN_DAMAGE_BREAKDOWN = 43
};

namespace Tutorial {

inline Port<void(TutorialActions action)> PerformAction{"Tutorial::PerformAction"};
// Only this port returns an answer: it lets a caller ask about an action without reporting it as
// done.
inline Port<bool(TutorialActions action)> IsWaitingFor{"Tutorial::IsWaitingFor"};

}  // namespace Tutorial
