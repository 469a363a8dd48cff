#include "core/players/absent_friend.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "ports/peers.h"

bool StandsInForFriend(const Player& nation) {
    return nation.IsComputer && Peers::IsRealtimeMultiplayer() && GameData::Instance().IsOfFriends(nation);
}

bool IsPersons(const Player& nation) {
    return !nation.IsComputer || StandsInForFriend(nation);
}
