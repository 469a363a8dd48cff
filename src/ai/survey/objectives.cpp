/*
 * Looks through the victory towns for what the computer's nation can use and what it can go for.
 * GatherEnemyVictoryPoints first settles which countries may be attacked, then sorts each owned
 * town: our own ones tell of land masses, airports, harbours and industry, and capturable ones of
 * the victims become targets.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "battle/turn/computers_turn.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/tile.h"
#include "core/world/towns.h"

namespace {

// Besides returning the chosen countries, this leaves the verdict in canAIattackPlayer of each
// player it asks about.
OrderedSet<Symbol> ChooseVictims(const Situation& s) {
    OrderedSet<Symbol> countries;
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        if (countries.contains(player->Country)) continue;
        player->canAIattackPlayer = ShouldWeAttackPlayer(s, player->Country);
        if (player->canAIattackPlayer) countries.insert(player->Country);
    }
    return countries;
}

bool IsHeavyIndustry(const Tile& tile) {
    return tile.Type == "Factory" || tile.Name.lower().contains("city");
}

void NoteOwnTown(Situation& s, const Tile& tile) {
    if (tile.landAreaIndex) s.ourLandMassesIndexes.insert(*tile.landAreaIndex);
    // A reinforcement tile stands for airport and industry at once, and at sea for a harbour too.
    // The checks by type and name below are then skipped.
    if (tile.IsReinforcementTile) {
        s.hasAirport = s.hasHeavyProductionMeans = true;
        if (tile.enumType == TileTypes::SEA) s.hasHarbour = true;
        return;
    }
    if (tile.enumType == TileTypes::AIRPORT) s.hasAirport = true;
    // A harbour with "Small" in its name doesn't count as one; this test minds the case, unlike
    // the one for "city".
    if (tile.enumType == TileTypes::HARBOUR && !tile.Name.text().contains("Small")) s.hasHarbour = true;
    if (IsHeavyIndustry(tile)) s.hasHeavyProductionMeans = true;
}

}  // namespace

void GatherEnemyVictoryPoints(Situation& s) {
    ComputersTurn::now().needToRefreshEnemyVPs = false;
    s.numberOfEnemyVPs = s.numberOfEnemyLandVPs = 0;
    // NoteOwnTown only ever raises these flags, so they must be lowered before each pass, or a
    // lost harbour would still count.
    s.hasAirport = s.hasHarbour = s.hasHeavyProductionMeans = false;
    s.enemyVPsGO.clear();
    s.ourLandMassesIndexes.clear();
    const OrderedSet<Symbol> victims = ChooseVictims(s);
    for (const Tile* town : Towns::now().victoryPoints) {
        const Tile& tile = *town;
        if (!tile.ownerPlayer || tile.ownerPlayer->Country.isEmpty()) continue;
        if (tile.OwnerName == s.player->Name) {
            NoteOwnTown(s, tile);
        } else if (tile.Capturable && victims.contains(tile.ownerPlayer->Country)) {
            ++s.numberOfEnemyVPs;
            // Targets at sea count only in the total: five towns, two of them at sea, give 5 and
            // 3.
            if (tile.enumType != TileTypes::SEA) ++s.numberOfEnemyLandVPs;
            s.enemyVPsGO.insert(town->tileGO);
        }
    }
}
