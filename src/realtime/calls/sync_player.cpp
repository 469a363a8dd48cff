#include "battle/turn/map_refresh.h"
#include "board/counters.h"
#include "core/players/seats.h"
#include "realtime/calls/places.h"

#include <unordered_map>

namespace {

void CopyState(const Player& sent, Player& player) {
    CopySent(sent, player);
    if (!player.IsLocalClientPlayer()) player.Overlay = sent.Overlay;
    RefreshAlliancesAndWarsForCurrentPlayers();
}

// The nation comes with those of its units that have changed. If their order has changed too, all units come,
// the unchanged ones with their number alone.
void SettleUnits(const Player& sent, Player& player) {
    std::unordered_map<int32_t, std::shared_ptr<Unit>> known;
    for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) known[unit->ID] = unit;
    std::vector<std::shared_ptr<Unit>> order;
    for (const std::shared_ptr<Unit>& record : sent.ListOfUnits) {
        const auto found = record ? known.find(record->ID) : known.end();
        if (found == known.end()) continue;
        order.push_back(found->second);
        known.erase(found);  // no unit comes twice
        if (record->Name.isEmpty()) continue;
        Unit& unit = *order.back();
        CopyStored(*record, unit);
        unit.PatchOnNetworkReceived();
        if (unit.IsReserve) LeaveMap(unit);
        if (unit.unitGO) unit.unitGO->UpdateCounter();
    }
    if (order.size() == player.ListOfUnits.size()) player.ListOfUnits = std::move(order);
}

const ReceivedCall<Calls::SyncPlayer> kSyncPlayer([](Calls::SyncPlayer& call) {
    if (!call.player) throw StoredDataError("A call lacks its nation.");
    Player* player = GameData::Instance().TryFindPlayerByName(call.player->Name);
    if (!player) return;
    const Symbol country = player->Country;  // changes as the nation capitulates
    CopyState(*call.player, *player);
    SettleUnits(*call.player, *player);
    if (player->Country != country) RedrawNation(*player);
});

}  // namespace
