/*
 * Holds the table of names and numbers for SyncActions, and sends a unit's whole state to peers as
 * a SyncUnit call, with or without a refresh of its graphics.
 */
#include "calls/calls.h"

#include "calls/tell.h"
#include "core/persistence/stored_class.h"
#include "core/units/unit.h"

// The numbers must follow the order of the enum, which counts up from 0: PLAYER_RESEARCH is its
// sixth entry, so 5. A new action needs a row here as well.
const EnumNames& Calls::NamesOf(SyncActions) {
    // Built at the first call, so it is ready even for a static object of another file that asks
    // early.
    static const EnumNames names{"MultiplayerManager+SyncActions",
                                 {{"UNIT_DISBAND", 0},
                                  {"PLAYER_ADD_UNIT", 1},
                                  {"PLAYER_PURCHASE_UNIT", 2},
                                  {"PLAYER_REMOVE_UNIT", 3},
                                  {"PLAYER_DRAWINGS", 4},
                                  {"PLAYER_RESEARCH", 5},
                                  {"PLAYER_DIPLOMACY", 6},
                                  {"PLAYER_FACTION_CHANGE", 7},
                                  {"PLAYER_ADD_ALLIANCE", 8},
                                  {"PLAYER_REMOVE_ALLIANCE", 9},
                                  {"PLAYER_ADD_WAR", 10},
                                  {"PLAYER_REMOVE_WAR", 11},
                                  {"PLAYER_ADD_TRUCE", 12},
                                  {"PLAYER_REMOVE_TRUCE", 13},
                                  {"PLAYER_PURCHASE_POLICY", 14},
                                  {"PLAYER_ADD_POLICY", 15},
                                  {"PLAYER_REMOVE_POLICY", 16},
                                  {"PLAYER_ADD_MONEY", 17},
                                  {"PLAYER_REMOVE_MONEY", 18},
                                  {"PLAYER_ADD_MANPOWER", 19},
                                  {"PLAYER_REMOVE_MANPOWER", 20},
                                  {"PLAYER_ADD_HQ_POINTS", 21},
                                  {"PLAYER_REMOVE_HQ_POINTS", 22},
                                  {"PLAYER_AUTOMATIC_SUPPLIES", 23},
                                  {"PLAYER_SET_FIXED_INCOME", 24}}};
    return names;
}

static const StorableType kSyncActions(&ValueTypeOf<Calls::SyncActions>);

// The call borrows the unit without owning it, so the unit must live until Tell has returned.
void Peers::TellOfUnit(Unit& unit) {
    Tell(Calls::SyncUnit{Calls::Lend(unit), false});
}

// Differs from TellOfUnit only in the flag that asks peers to refresh the graphics.
void Peers::TellOfNewLook(Unit& unit) {
    Tell(Calls::SyncUnit{Calls::Lend(unit), true});
}
