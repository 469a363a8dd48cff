/*
 * Brings one hex up to date with the sent record, then does what the reason of the call asks for:
 * a new town, a struck one or a new name.
 */
#include "battle/diplomacy/hex_transfers.h"
#include "battle/town_owners.h"
#include "battle/turn/map_refresh.h"
#include "core/world/scenario_events.h"
#include "core/world/tile_roles.h"
#include "core/world/towns.h"
#include "realtime/calls/places.h"

namespace {

// The name and both pointers change together. If no nation has that name, both pointers become
// null.
void Own(Tile& tile, Symbol owner) {
    tile.OwnerName = owner;
    tile.ownerPlayer = tile.terrainOwner = GameData::Instance().TryFindPlayerByName(owner);
}

const ReceivedCall<Calls::SyncTile> kSyncTile([](Calls::SyncTile& call) {
    if (!call.tile) throw StoredDataError("A call lacks its hex.");
    TileGO& hex = FindHex(call.place.X, call.place.Y);
    Tile& tile = *hex.tile;
    const Tile& sent = *call.tile;
    // The checks below compare the hex's old owner and town mark with the sent ones, so CopySent
    // mustn't copy those two.
    CopySent(sent, tile);

    const ActionTypes reason = call.reason.value_or(ActionTypes::NONE);
    if (reason == ActionTypes::ADD_VP) {
        // A town whose owner isn't here is not added, and the hex isn't redrawn either.
        if (!GameData::Instance().TryFindPlayerByName(sent.OwnerName)) return;
        if (tile.OwnerName != sent.OwnerName)
            CheckForCapitulationEvents(tile);  // as on the device that has given the town away
        tile.IsVictoryPoint = true;
        Own(tile, sent.OwnerName);
        hex.SetVPFlag();
        TownsChanged();
    }
    if (reason == ActionTypes::REMOVE_VP) StrikeTown(tile);
    if (reason == ActionTypes::SET_TILE_NAME) hex.SetCityName();
    // Catches towns that changed for other reasons. If a town of A is sent as B's, only owner and
    // flag change; the list of towns is updated just for a new one. After ADD_VP both already
    // match, and this is skipped.
    if (sent.IsVictoryPoint && (!tile.IsVictoryPoint || tile.OwnerName != sent.OwnerName)) {
        const bool isNew = !std::exchange(tile.IsVictoryPoint, true);
        Own(tile, sent.OwnerName);
        if (isNew) UpdateVpsList();
        hex.SetVPFlag();
    }
    hex.SetSprite();
});

}  // namespace
