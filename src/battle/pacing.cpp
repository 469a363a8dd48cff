#include "battle/pacing.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/tile.h"
#include "units/unit.h"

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

namespace {

bool HoldsUnitOf(const Player& player, const TileGO& hex) {
    return (hex.groundUnitGO && hex.groundUnitGO->unit->OwnerPlayer == &player) ||
           (hex.airUnitGO && hex.airUnitGO->unit->OwnerPlayer == &player);
}

}  // namespace

bool IsWorthWatching(const UnitGO& actor, const TileGO& aim) {
    const Session& session = Session::now();
    const Player* const viewer = session.humanPlayer;
    if (PlayerSettings::Instance().IsAISlowMode || session.IsAIOnly || !viewer || viewer->IsComputer)
        return true;
    if (HoldsUnitOf(*viewer, aim)) return true;
    const Tile& tile = *aim.tile;
    const Player* const owner = actor.unit->OwnerPlayer;
    if (!owner) return false;
    if (tile.IsVictoryPoint && owner->IsAtWarWith(tile.ownerPlayer)) return true;
    return owner->IsAtWarWith(viewer) && actor.tileGO->isInFogOfWar && !aim.isInFogOfWar &&
           std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                       [&](const Tile* near) { return HoldsUnitOf(*viewer, *near->tileGO); });
}

}  // namespace Pacing
