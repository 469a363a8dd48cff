// This device leads a room of friends, of whom some are away.
#pragma once

#include "core/players/player.h"
#include "ports/peers.h"

class FriendsRoom {
  public:
    FriendsRoom() {
        ports_.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
        ports_.Install(Peers::IsMasterClient, [] { return true; });
    }
    static void LeadForFriend(Player& nation) {
        nation.IsComputer = true;
        nation.UserId = QUuid::createUuid();
    }

  private:
    PortInstallations ports_;
};
