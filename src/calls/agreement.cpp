/*
 * Takes fingerprints of nations, units, hexes and events at one moment, and later compares them
 * with the live game to tell peers of each record that differs. The static functions fill an
 * Agreement; TellChanges only reads it, so the caller must hold on to it while the game goes on.
 * Outside a realtime room nothing is noted or told.
 */
#include "calls/agreement.h"

#include "calls/tell.h"
#include "core/persistence/fingerprint.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"

namespace {

// How a nation stands, its units apart.
uint64_t Of(const Player& player) {
    // Leaves the named fields out of the sum. Units have fingerprints of their own, so a changed
    // unit doesn't count as a change of its nation.
    static const auto of =
        Fingerprints::Of<Player>({"ListOfUnits", "ClearedFOW", "LocalPassword", "Overlay", "LineDatas"});
    return of(&player);
}
uint64_t Of(const Unit& unit) {
    static const auto of = Fingerprints::Of<Unit>({"FacingRotation"});
    return of(&unit);
}
uint64_t Of(const Tile& tile) {
    static const auto of = Fingerprints::Of<Tile>({"AirUnit", "GroundUnit"});
    return of(&tile);
}
// Multiplies at each step so that order counts too: fingerprints 5 and 7 give 2, 67, 2084, but 7
// and 5 give 2, 69, 2144.
uint64_t Of(const std::vector<std::shared_ptr<Event>>& events) {
    uint64_t sum = events.size();
    for (const std::shared_ptr<Event>& event : events) sum = sum * 31 + FingerprintOf(*event);
    return sum;
}

std::vector<int32_t> OrderOf(const Player& player) {
    std::vector<int32_t> order;
    for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) order.push_back(unit->ID);
    return order;
}

// Stands for a unit of which peers know everything.
std::shared_ptr<Unit> Mention(const Unit& unit) {
    const auto mention = std::make_shared<Unit>();
    mention->ID = unit.ID;
    return mention;
}

void Tell(const Player& player, std::vector<std::shared_ptr<Unit>> units) {
    const auto told = WithoutArmy(player);
    told->ListOfUnits = std::move(units);
    Peers::Tell(Calls::SyncPlayer{told});
}

}  // namespace

std::shared_ptr<Player> WithoutArmy(const Player& player) {
    const auto copy = std::make_shared<Player>(player);
    copy->ListOfUnits.clear();
    copy->ClearedFOW.clear();
    return copy;
}

void Agreement::NoteHexes(bool onlyTowns) {
    if (!Peers::IsRealtimeMultiplayer()) return;
    for (const std::shared_ptr<Tile>& tile : GameData::Instance().map->TilesTable) {
        // Holds bare pointers, so the map's tiles must outlive this Agreement.
        if (tile->IsVictoryPoint || !onlyTowns) hexes_.emplace_back(tile.get(), Of(*tile));
    }
}

Agreement Agreement::Now() {
    Agreement now = OnNations();
    now.NoteHexes(false);
    return now;
}

// With no nation or unit noted, TellChanges takes them all for news and tells them in full.
Agreement Agreement::OnHexes() {
    Agreement now;
    now.NoteHexes(false);
    return now;
}

Agreement Agreement::OnNationsAndTowns() {
    Agreement now = OnNations();
    now.NoteHexes(true);
    return now;
}

Agreement Agreement::OnNations() {
    Agreement now;
    if (!Peers::IsRealtimeMultiplayer()) return now;
    now.moment_ = Touched::Now();
    const GameData& game = GameData::Instance();
    for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
        now.players_[player->Name] = Of(*player);
        now.orders_[player->Name] = OrderOf(*player);
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) now.units_[unit->ID] = Of(*unit);
    }
    now.events_ = Of(game.map->Events);
    return now;
}

void Agreement::TellChanges(const Player* last) const {
    if (!Peers::IsRealtimeMultiplayer() || !Peers::Scope::isCompared()) return;
    const GameData& game = GameData::Instance();
    for (const auto& [hex, before] : hexes_) {
        if (before == Of(*hex)) continue;
        const auto told = std::make_shared<Tile>(*hex);
        // Cleared on the copy only: units travel with their nations, and the live hex keeps its
        // own.
        told->AirUnit = told->GroundUnit = nullptr;
        Peers::Tell(Calls::SyncTile{hex->GetCoord(), told});
    }
    auto players = game.listOfPlayers;
    // Sorts a copy, so the game's order of turns stays. Nations A, B, C with B as `last` are told
    // as A, C, B.
    std::stable_partition(players.begin(), players.end(), [&](auto& player) { return player.get() != last; });
    for (const std::shared_ptr<Player>& player : players) {
        const auto known = players_.find(player->Name);
        const bool hasChanged =
            known == players_.end() || known->second != Of(*player) || Touched::Since(moment_, player->Name);
        const auto order = orders_.find(player->Name);
        const bool isReordered = order == orders_.end() || order->second != OrderOf(*player);
        std::vector<std::shared_ptr<Unit>> units;
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) {
            const auto before = units_.find(unit->ID);
            const bool isNews =
                before == units_.end() || before->second != Of(*unit) || Touched::Since(moment_, *unit);
            // While the order holds, only news is sent: of units 4, 7, 9 with 7 changed, just 7.
            // If 9 now comes before 7, all three go in their new order, the unchanged ones as bare
            // IDs.
            if (isNews || isReordered) units.push_back(isNews ? unit : Mention(*unit));
        }
        if (hasChanged || !units.empty() || player.get() == last) Tell(*player, std::move(units));
    }
    if (Peers::IsMasterClient() && events_ != Of(game.map->Events))
        Peers::Tell(Calls::SyncEvents{game.map->Events});
}
