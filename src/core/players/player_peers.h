// Tells the other players of a real-time room what has changed with a nation; they repeat it.
#pragma once

#include "core/persistence/boxed.h"
#include "core/players/player.h"
#include "ports/peers.h"

template <typename... Values>
void SyncPlayerWithPeers(const Player& player, Peers::SyncActions action, const Values&... values) {
    Peers::RPC("RPC_SyncPlayerData", {player.Name, action, values...});
}
