/*
 * Moves a hex from one nation to another by gift, purchase or annexation. The three actions share
 * one path: ask for the terms, hand the hex over, notify the nation concerned, then let
 * OnTileOwnershipChanged clear out foreign units and pass the tile to peers. A gift or purchase
 * first removes capitulation actions, which must happen while the tile still names its old owner.
 * An action with nothing to do, such as a gift to the present owner, returns terms without a
 * refusal and changes nothing.
 */
#include "battle/diplomacy/hex_transfers.h"

#include "battle/army.h"
#include "battle/diplomacy/relations.h"
#include "battle/nation/holdings.h"
#include "battle/town_owners.h"
#include "battle/turn/map_refresh.h"
#include "battle/victory.h"
#include "board/tile_go.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "i18n/translate.h"

namespace {

Terms AskPrice(const Player& player, int32_t price) {
    return AtPrice(player, price, "error-request not enough funds");
}

// The description carries the place as text: a hex at 12 and 7 gives "12:7".
void Tell(Symbol owner, const Player& sender, NotificationTypes type, const TileGO& hex) {
    const Tile& tile = *hex.tile;
    Notification::Add({.Type = type,
                       .OwnerName = owner,
                       .SenderName = sender.Name,
                       .Description = QString("%1:%2").arg(tile.PosX).arg(tile.PosY),
                       .IsImportant = true},
                      hex.position());
}

// The pointer is taken by value, so the unit stays alive here even if redeploying clears the
// tile's own pointer. Units of the new owner's allies may stay.
void SendStrangerHome(std::shared_ptr<Unit> unit, const Player& owner) {
    if (!unit || !unit->OwnerPlayer || unit->OwnerPlayer->IsAlliedWith(&owner)) return;
    RedeployUnit(*unit, false);
}

void HandOver(TileGO& hex, Player& owner) {
    hex.tile->terrainOwner = &owner;
    HandOverTile(*hex.tile, owner);
}

// Must run after HandOver, because the owner is read from the tile and may not be null. Strangers
// leave before the tile is sent, so that peers receive it without them.
void OnTileOwnershipChanged(TileGO& hex) {
    Tile& tile = *hex.tile;
    SendStrangerHome(tile.AirUnit, *tile.ownerPlayer);
    SendStrangerHome(tile.GroundUnit, *tile.ownerPlayer);
    Peers::Tell(Calls::SyncTile{tile.GetCoord(), Calls::Lend(tile), ActionTypes::ADD_VP});
    TownsChanged();
    KeepBooks();
}

}  // namespace

// Call this before the hex changes hands: the actions to delete are found by the owner's name on
// the tile. The events themselves remain, with their other actions.
void CheckForCapitulationEvents(const Tile& tile) {
    const Coordinates place{tile.PosX, tile.PosY};
    for (const std::shared_ptr<Event>& event : GameData::Instance().map->Events) {
        if (event->CheckType != CheckTypes::VP_LOSS && event->CheckType != CheckTypes::VPS_LOSSES &&
            event->CheckType != CheckTypes::VPS_LOSSES_ONE_OF) {
            continue;
        }
        // The second half also crosses the place off the event's list. With (3,4) and (5,6) on it,
        // giving up the first leaves the event waiting, and giving up the second empties the list
        // and counts. A list that was empty before doesn't count, as nothing is erased from it.
        const bool isAwaited =
            Coordinates{event->CheckTileCoordinateX, event->CheckTileCoordinateY} == place ||
            (std::erase(event->VPsToBeLost, place) > 0 && event->VPsToBeLost.empty());
        if (!isAwaited) continue;
        std::erase_if(event->EventActions, [&](const auto& action) {
            return action->Type == ActionTypes::CAPITULATION && action->TargetPlayerName1 == tile.OwnerName;
        });
    }
}

Terms AskToManage(const Tile& tile, const Player& player) {
    if (player.IsAtWarWith(tile.ownerPlayer)) return {0, Translate("error-request enemy tile")};
    if (!player.IsAlliedWith(tile.ownerPlayer)) return {0, Translate("error-request neutral tile")};
    return {};
}

Terms AskTransfer(const Tile& tile, const Player& receiver) {
    if (receiver.IsAtWarWith(tile.ownerPlayer)) return {0, Translate("error-request enemy tile")};
    return {};
}

Terms TransferTile(TileGO& hex, Player& receiver) {
    Tile& tile = *hex.tile;
    const Terms terms = AskTransfer(tile, receiver);
    const Player* giver = tile.ownerPlayer;
    // A hex without an owner, or one that the receiver already holds, is left as it is.
    if (terms.areRefused() || !giver || giver == &receiver) return terms;
    CheckForCapitulationEvents(tile);
    HandOver(hex, receiver);
    tile.NumberOfTurnsSinceVPGotCaptured = 0;
    Tell(receiver.Name, *giver, NotificationTypes::VP_RECEIVED, hex);
    OnTileOwnershipChanged(hex);
    return terms;
}

Terms AskRequest(const Tile& tile, const Player& player) {
    if (const Terms terms = AskToManage(tile, player); terms.areRefused()) return terms;
    // The owner can be dereferenced because AskToManage has already refused hexes that don't
    // belong to an ally.
    if (IsPersons(*tile.ownerPlayer)) return {0, Translate("error-request tile ownership")};
    return AskPrice(player, tile.GetRequestOwnershipCost(player));
}

Terms RequestTile(TileGO& hex, Player& player) {
    Tile& tile = *hex.tile;
    const Terms terms = AskRequest(tile, player);
    // The former owner is kept, since he must still be paid and notified, the latter after the
    // hand-over.
    Player* const owner = tile.ownerPlayer;
    if (terms.areRefused() || owner == &player) return terms;
    Pay(player, *owner, terms.price);
    CheckForCapitulationEvents(tile);
    // With the buyer's country entered here, AnnexTile later finds nothing left to annex.
    tile.OriginalCountryOwner = player.Country;
    tile.NumberOfTurnsSinceVPGotCaptured = 0;
    HandOver(hex, player);
    Tell(owner->Name, player, NotificationTypes::VP_OWNERSHIP_LOSS, hex);
    OnTileOwnershipChanged(hex);
    return terms;
}

Terms AskAnnexation(const Tile& tile, const Player& player) {
    return AskPrice(player, tile.GetAnnexTileCost(player));
}

Terms AnnexTile(TileGO& hex, Player& player) {
    Tile& tile = *hex.tile;
    const Terms terms = AskAnnexation(tile, player);
    // Terms cover only the price. Whether the player holds the town, and whether it came from
    // another country, is decided here, before any money is taken.
    const bool isWanted = tile.ownerPlayer == &player && tile.OriginalCountryOwner != player.Country;
    if (terms.areRefused() || !isWanted) return terms;
    RemoveMoney(player, terms.price);
    // The former country must be looked up before its name is overwritten below. Its nation may be
    // gone, and then nobody is notified. The price goes to no one.
    const Player* home = GameData::Instance().TryFindPlayerByCountry(tile.OriginalCountryOwner);
    if (home) Tell(home->Name, player, NotificationTypes::VP_ANNEXED, hex);
    tile.OriginalCountryOwner = player.Country;
    HandOver(hex, player);
    OnTileOwnershipChanged(hex);
    return terms;
}
