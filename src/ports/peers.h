// The other players of a real-time room.
#pragma once

#include "ports/port.h"

#include <vector>

class Boxed;
struct EnumNames;

namespace Peers {

using Arguments = std::vector<Boxed>;

inline Port<bool()> IsRealtimeMultiplayer{"Peers::IsRealtimeMultiplayer"};
inline Port<bool()> IsMasterClient{"Peers::IsMasterClient"};  // of the room; false outside one
// The player can come back to it later as an inactive member.
inline Port<void(bool staysInactive)> LeaveRoom{"Peers::LeaveRoom"};
// A named remote call to every other client of the room. Does nothing outside a room.
inline Port<void(const QString& name, const Arguments& arguments)> RPC{"Peers::RPC"};
// The same to a target: "A" every player, "O" the others, else the room member of that nickname.
inline Port<void(const QString& name, const QString& target, const Arguments& arguments)> RunRPC{
    "Peers::RunRPC"};
// A numbered event with plain values.
inline Port<void(int code, const Arguments& arguments)> RaiseEvent{"Peers::RaiseEvent"};

// What "RPC_SyncPlayerData" asks for.
enum class SyncActions : int32_t {
    UNIT_DISBAND,
    PLAYER_ADD_UNIT,
    PLAYER_PURCHASE_UNIT,
    PLAYER_REMOVE_UNIT,
    PLAYER_DRAWINGS,
    PLAYER_RESEARCH,
    PLAYER_DIPLOMACY,
    PLAYER_FACTION_CHANGE,
    PLAYER_ADD_ALLIANCE,
    PLAYER_REMOVE_ALLIANCE,
    PLAYER_ADD_WAR,
    PLAYER_REMOVE_WAR,
    PLAYER_ADD_TRUCE,
    PLAYER_REMOVE_TRUCE,
    PLAYER_PURCHASE_POLICY,
    PLAYER_ADD_POLICY,
    PLAYER_REMOVE_POLICY,
    PLAYER_ADD_MONEY,
    PLAYER_REMOVE_MONEY,
    PLAYER_ADD_MANPOWER,
    PLAYER_REMOVE_MANPOWER,
    PLAYER_ADD_HQ_POINTS,
    PLAYER_REMOVE_HQ_POINTS,
    PLAYER_AUTOMATIC_SUPPLIES,
    PLAYER_SET_FIXED_INCOME
};
const EnumNames& NamesOf(SyncActions);

}  // namespace Peers
