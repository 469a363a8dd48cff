/*
 * Turns the numbers, names and coordinates in received calls into this device's own units and
 * hexes. A unit or nation that isn't here gives null, so that a handler can drop the call, while a
 * call without its unit or with a hex outside the map throws.
 */
#include "realtime/calls/places.h"

#include "base/log.h"
#include "core/players/roster.h"
#include "core/settings/player_settings.h"
#include "ports/map_camera.h"

std::shared_ptr<Unit> FindUnit(int32_t id, Symbol owner) {
    const Player* player = GameData::Instance().TryFindPlayerByName(owner);
    return player ? FindUnit(*player, id) : nullptr;
}

std::shared_ptr<Unit> FindUnit(const std::shared_ptr<Unit>& sent) {
    if (!sent) throw StoredDataError("A call lacks its unit.");
    return FindUnit(sent->ID, sent->OwnerName);
}

bool IsNew(const std::shared_ptr<Unit>& sent) {
    if (!sent) throw StoredDataError("A call lacks its unit.");
    if (Unit::IsIDTaken(sent->ID)) {
        Log::Warning(QString("A peer adds unit %1, which is there.").arg(sent->ID));
        return false;
    }
    // Patched only once the number has proved free; a refused record stays as it came.
    sent->PatchOnNetworkReceived();
    return true;
}

TileGO& FindHex(int column, int row) {
    Tile* tile = GameData::Instance().map->FindTile(column, row);
    if (!tile || !tile->tileGO) throw StoredDataError("A call names a hex outside the map.");
    return *tile->tileGO;
}

void Follow(const TileGO& hex, const Player* actor) {
    constexpr float kSeconds = 0.2f;
    // People's moves are followed whatever the setting says. Without an actor, the setting alone
    // decides.
    const bool isWanted = PlayerSettings::Instance().FollowAIMoves || (actor && !actor->IsComputer);
    if (!hex.isInFogOfWar() && isWanted) MapCamera::GlideTo(hex.position(), kSeconds);
}
