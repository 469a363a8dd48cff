#include "core/players/absent_friend.h"

#include "core/persistence/game_data.h"
#include "core/players/leader.h"
#include "core/players/player.h"
#include "ports/peers.h"

// A friend is expected back to lead the nation, unless the host has removed him from the war.
static bool IsAwaited(const Player& nation) {
    if (nation.GameOutcome == GameOutcomes::DEFEAT) return false;  // its player has surrendered
    const auto& leaders = GameData::Instance().leaders;
    return nation.UserId || FindOwner(leaders, nation.Name);
}

bool StandsInForFriend(const Player& nation) {
    return nation.IsComputer && Peers::IsRealtimeMultiplayer() && IsAwaited(nation);
}

bool IsLedForFriend(const Player& nation) {
    const Leader* const owner = FindOwner(GameData::Instance().leaders, nation.Name);
    return !nation.IsComputer && Peers::IsRealtimeMultiplayer() && owner && owner->account != nation.UserId;
}

bool IsPersons(const Player& nation) {
    return !nation.IsComputer || StandsInForFriend(nation);
}
