/*
 * Under historical focus, hands towns that Germany's smaller partners and Italy have taken over to
 * Germany. TransferVPs checks the rule, the country and the alliance, then asks IsForGermany about
 * each town the player holds. That depends on the town's first owner and on who holds it now.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/diplomacy/hex_transfers.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "core/world/towns.h"

namespace {

// The distance itself is already too far: a town 5 hexes off is near, one 6 hexes off is not.
constexpr int32_t kDistanceOfBorderland = 6;  // Romania keeps what it takes closer to its own towns

// Only the first owner counts, so a town that the country has since lost still marks its
// borderland.
bool IsNearTownOf(Symbol country, const Tile& tile) {
    const auto& towns = Towns::now().victoryPoints;
    return std::any_of(towns.begin(), towns.end(), [&](const Tile* town) {
        return town->OriginalCountryOwner == country &&
               Utils::GetHeuristicDistance(*town, tile) < kDistanceOfBorderland;
    });
}

// Whether a town that `holder` has taken from its first owner goes to Germany.
bool IsForGermany(const Tile& tile, Symbol holder) {
    // Exceptions come before the general list, so their order matters: Italy keeps French and
    // British towns although both nations stand in that list. A first owner who is not mentioned
    // anywhere leaves the town with its holder.
    const Symbol former = tile.OriginalCountryOwner;
    const bool isItaly = holder == Countries::Italy;
    if (former == Countries::Yugoslavia) return !isItaly && holder != Countries::Croatia;
    if (former == "Greece") return !isItaly;
    if (isItaly && (former == Countries::France || former == Countries::GreatBritain)) return false;
    if (holder == Countries::Romania && former == Countries::SovietUnion && IsNearTownOf(holder, tile))
        return false;
    return IsAnyOf(former, {"Soviet Union", "Poland", "Belgium", "Netherlands", "Luxembourg", "Norway",
                            "Denmark", "France", "Estonia", "Latvia", "Lithuania", "Great Britain"});
}

}  // namespace

void TransferVPs(Situation& situation) {
    const Symbol country = situation.player->Country;
    if (!Rules::now().historicalFocus ||
        !IsAnyOf(country, {"Slovakia", "Hungary", "Italy", "Romania", "Croatia", "Bulgaria"})) {
        return;
    }
    Player* const germany = GameData::Instance().TryFindPlayerByCountry(Countries::Germany);
    // Without a Germany in the game, or with one that isn't our ally, each nation keeps its towns.
    if (!germany || !germany->isAlliedWithCurrentPlayer) return;
    // The list is copied, so the loop stays valid even if a transfer changes the list of towns.
    const std::vector<Tile*> towns = Towns::now().victoryPoints;
    for (const Tile* town : towns) {
        const bool isOwn = town->ownerPlayer == situation.player;
        if (isOwn && IsForGermany(*town, country)) TransferTile(*town->tileGO, *germany);
    }
}
