/*
 * Works on the fog of the whole map in passes: around victory points, over the land of each
 * nation, around all counters, and over the places that a save remembers. The passes tell Sight
 * for whom a hex becomes visible, the rules, the screen or both, and mostly get this from
 * ViewersOf. They only add to what is seen; PlaceFogOfWarEverywhere alone hides hexes, so it has
 * to run before them.
 */
#include "battle/sight/fog_of_war.h"

#include "battle/selection_overlays.h"
#include "battle/sight/vision.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/towns.h"

namespace {

Map& CurrentMap() {
    return *GameData::Instance().map;
}

// All counters in the order of their hexes, the one in the air first.
std::vector<UnitGO*> CountersByHex() {
    // The keys are 2 * index in the air and 2 * index + 1 on the ground, so hex 7 gives 14 and 15.
    // A counter that its hex names in neither place is left out.
    std::vector<std::pair<int32_t, UnitGO*>> places;
    for (const auto& counter : Board::instance->units().objects()) {
        const TileGO* const hex = counter->HasEnded() ? nullptr : counter->tileGO;
        if (!hex) continue;
        if (hex->airUnitGO == counter.get()) places.emplace_back(2 * hex->index, counter.get());
        if (hex->groundUnitGO == counter.get()) places.emplace_back(2 * hex->index + 1, counter.get());
    }
    std::ranges::sort(places);
    std::vector<UnitGO*> counters;
    for (const auto& [place, counter] : places) counters.push_back(counter);
    return counters;
}

void UpdateCountersOn(const TileGO& hex) {
    for (UnitGO* unitGO : {hex.airUnitGO, hex.groundUnitGO}) {
        if (unitGO) unitGO->UpdateCounter();
    }
}

}  // namespace

void PlaceFogOfWarEverywhere() {
    Rules::now().fogOfWar ? Sight::now().hideAll() : Sight::now().showAll();
}

void RemoveFogOfWarAroundVictoryPoints() {
    for (const Tile* town : Towns::now().victoryPoints) {
        if (!town->ownerPlayer) continue;
        const Sight::Viewers viewers = ViewersOf(*town->ownerPlayer);
        Sight::now().show(town->index, viewers);
        // A convoy route shows just its own hex, any other victory point its neighbours too.
        if (town->isNavalConvoyRoute || !viewers.isAny()) continue;
        for (const int32_t neighbour : CurrentMap().links.of(town->index))
            Sight::now().show(neighbour, viewers);
    }
}

void ProcessFogOfWar(bool refreshTerrainOwnershipOnly) {
    // Spread has to run even if no fog is to be lifted, since ownership of the land comes from it.
    const std::vector<Territory::Estate>& estates = CurrentMap().territory.Spread(CurrentMap());
    if (refreshTerrainOwnershipOnly || Rules::now().stricterFogOfWar) return;
    for (const Territory::Estate& estate : estates) {
        // The seat is shown to its terrainOwner, who may be another nation than the owner of the
        // estate, for whom the land is shown.
        if (const Player* host = estate.seat->terrainOwner)
            Sight::now().show(estate.seat->index, ViewersOf(*host));
        const Sight::Viewers viewers = ViewersOf(*estate.owner);
        if (!viewers.isAny()) continue;
        for (const int32_t hex : estate.land) Sight::now().show(hex, viewers);
    }
}

void RemoveFogOfWarAroundUnits() {
    DestroyPotentialTilesAboveMap();
    const std::vector<UnitGO*> lookers = CountersByHex();
    const Player* owner = nullptr;
    Sight::Viewers viewers;
    for (UnitGO* unitGO : lookers) {
        if (!unitGO->unit->OwnerPlayer) continue;
        // ViewersOf is asked again only when the owner differs from that of the counter before.
        if (owner != unitGO->unit->OwnerPlayer) viewers = ViewersOf(*(owner = unitGO->unit->OwnerPlayer));
        LookAround(*unitGO, viewers);
    }
    // Counters are redrawn in a second pass, because a unit late in the list may still lift the
    // fog from one that came early.
    for (UnitGO* unitGO : lookers) {
        unitGO->listOfNewlyDiscoveredTiles.clear();  // found at once, not by a move that one could take back
        unitGO->UpdateCounter();
    }
}

void RemovePlayerSavedFOW() {
    const Turn& turn = Turn::now();
    Contacts& contacts = Contacts::now();
    if (!turn.currPlayer) return;
    const bool isOnScreen = Seats::now().shows(*turn.currPlayer);
    for (const Tile::Coordinates place : turn.currPlayer->ClearedFOW) {
        Tile* tile = CurrentMap().FindTile(place.X, place.Y);
        if (!tile) continue;
        // The rules get the hex back in any case; the screen gets it only if it shows the current
        // player.
        Sight::now().show(tile->index, {true, isOnScreen});
        if (!isOnScreen) continue;
        // The hex lies open now, so the signs for a hidden contact have to go.
        contacts.radarDetections.remove(tile->tileGO);
        contacts.sonarDetections.remove(tile->tileGO);
        tile->tileGO->ClearUnitSpotted();
        UpdateCountersOn(*tile->tileGO);
    }
}
