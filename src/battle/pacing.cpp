#include "battle/pacing.h"

#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"

namespace Pacing {

namespace {
std::vector<std::shared_ptr<AIWaitInstruction>> queued;
}

std::shared_ptr<AIWaitInstruction> Queue(float seconds) {
    return queued.emplace_back(std::make_shared<AIWaitInstruction>(AIWaitInstruction{seconds}));
}

std::vector<std::shared_ptr<AIWaitInstruction>> TakeAll() {
    return std::exchange(queued, {});
}

float TimeToWatch(const Player* actor, std::initializer_list<const TileGO*> hexes, float slow, float normal) {
    if (std::all_of(hexes.begin(), hexes.end(), [](const TileGO* hex) { return hex->isInFogOfWar; }))
        return 0;
    const PlayerSettings& settings = PlayerSettings::Instance();
    if (settings.IsAISlowMode) return slow;
    const Session& session = Session::now();
    const bool isFriend = actor && (actor->IsAlliedWith(session.humanPlayer) || actor != session.currPlayer);
    return settings.FastAI || (settings.FastAllies && isFriend) ? 0 : normal;
}

}  // namespace Pacing
