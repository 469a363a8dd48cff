#include "core/players/absent_friend.h"

#include "core/persistence/game_data.h"
#include "core/players/leader.h"
#include "core/players/player.h"
#include "ports/peers.h"

#include <algorithm>

// By somebody whose own nation it is, the first that he led, unless the host has removed him from the war.
static bool IsAwaited(const Player& nation) {
    if (nation.GameOutcome == GameOutcomes::DEFEAT) return false;  // he has surrendered
    const auto& leaders = GameData::Instance().leaders;
    const auto isOwn = [&](const auto& one) {
        const auto own = std::ranges::find(leaders, one->account, &Leader::account);
        return one->account && one->nation == nation.Name && *own == one;
    };
    return nation.UserId || std::ranges::any_of(leaders, isOwn);
}

bool StandsInForFriend(const Player& nation) {
    return nation.IsComputer && Peers::IsRealtimeMultiplayer() && IsAwaited(nation);
}

bool IsLedForFriend(const Player& nation) {
    const auto& leaders = GameData::Instance().leaders;
    const auto first = std::ranges::find(leaders, nation.Name, &Leader::nation);
    const bool isAwaited = first != leaders.end() && (*first)->account && (*first)->account != nation.UserId;
    return !nation.IsComputer && Peers::IsRealtimeMultiplayer() && isAwaited;
}

bool IsPersons(const Player& nation) {
    return !nation.IsComputer || StandsInForFriend(nation);
}
