#include "core/players/absent_friend.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "ports/peers.h"

#include <algorithm>

// Not for somebody whom the host has removed from the war: his account is blotted out there.
static bool IsAwaited(const Player& nation) {
    const auto hasLed = [&](const QString& one) {
        return !one.startsWith(' ') && one.section(' ', 2) == nation.Name.text();
    };
    return nation.UserId || std::ranges::any_of(GameData::Instance().friends, hasLed);
}

bool StandsInForFriend(const Player& nation) {
    return nation.IsComputer && Peers::IsRealtimeMultiplayer() && IsAwaited(nation);
}

bool IsPersons(const Player& nation) {
    return !nation.IsComputer || StandsInForFriend(nation);
}
