#include "battle/sight/fog_of_war.h"

#include "battle/selection.h"
#include "battle/sight/vision.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"

namespace {

Map& CurrentMap() {
    return *GameData::Instance().map;
}

void Reveal(Tile& tile, bool forRules, bool onScreen) {
    if (forRules) tile.isVisible = true;
    if (onScreen) tile.tileGO->RemoveFogOfWar(false);
}

// Who sees the land of a nation: the side whose turn it is, and the person at the screen.
struct Viewers {
    bool forRules = false;
    bool onScreen = false;
};

Viewers ViewersOfTown(const Player& owner) {
    const bool isOfCurrentSide = owner.isAlliedWithCurrentPlayer;
    return {isOfCurrentSide, owner.isAlliedWithHumanPlayer || (isOfCurrentSide && Session::now().IsAIOnly)};
}

Viewers ViewersOfLand(const Player& owner) {
    const Session& session = Session::now();
    const bool isHumanWatching = session.humanPlayer && session.humanPlayer != session.currPlayer;
    return {owner.isAlliedWithCurrentPlayer,
            isHumanWatching ? owner.isAlliedWithHumanPlayer : owner.isAlliedWithCurrentPlayer};
}

void UpdateCountersOn(const TileGO& hex) {
    for (UnitGO* unitGO : {hex.airUnitGO, hex.groundUnitGO}) {
        if (unitGO) unitGO->UpdateCounter();
    }
}

}  // namespace

void UpdateVpsList() {
    Session& session = Session::now();
    session.victoryPoints.clear();
    session.majorVPsAmount = 0;
    for (const std::shared_ptr<Tile>& tile : CurrentMap().TilesTable) {
        if (!tile->IsVictoryPoint) continue;
        session.victoryPoints.push_back(tile->tileGO);
        session.majorVPsAmount += tile->PrimaryObjective;
    }
}

void RefreshAlliancesAndWarsForCurrentPlayers() {
    const Session& session = Session::now();
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        player->isAtWarWithCurrentPlayer = player->IsAtWarWith(session.currPlayer);
        player->isAlliedWithCurrentPlayer = player->IsAlliedWith(session.currPlayer);
        player->noRelationWithCurrentPlayer =
            !player->isAtWarWithCurrentPlayer && !player->isAlliedWithCurrentPlayer;
        if (!session.humanPlayer) continue;
        player->isAtWarWithHumanPlayer = player->IsAtWarWith(session.humanPlayer);
        player->isAlliedWithHumanPlayer = player->IsAlliedWith(session.humanPlayer);
        player->noRelationWithHumanPlayer =
            !player->isAtWarWithHumanPlayer && !player->isAlliedWithHumanPlayer;
    }
}

void PlaceFogOfWarEverywhere() {
    const bool isFogOfWar = PlayerSettings::Instance().IsFogOfWar;
    for (TileGO& hex : Board::instance->hexes()) {
        hex.tile->isVisible = !isFogOfWar;
        isFogOfWar ? hex.SetFogOfWar() : hex.RemoveFogOfWar(false);
    }
}

void RemoveFogOfWarAroundVictoryPoints() {
    RefreshAlliancesAndWarsForCurrentPlayers();
    for (const TileGO* hex : Session::now().victoryPoints) {
        Tile& town = *hex->tile;
        if (!town.ownerPlayer) continue;
        const Viewers viewers = ViewersOfTown(*town.ownerPlayer);
        Reveal(town, viewers.forRules, viewers.onScreen);
        if (town.isNavalConvoyRoute) continue;
        for (Tile* neighbour : town.neighbours) Reveal(*neighbour, viewers.forRules, viewers.onScreen);
    }
}

void ProcessFogOfWar(bool refreshTerrainOwnershipOnly) {
    const std::vector<Tile*>& land = CurrentMap().territory.Spread(CurrentMap());
    RefreshAlliancesAndWarsForCurrentPlayers();
    if (refreshTerrainOwnershipOnly || PlayerSettings::Instance().StricterFogOfWar) return;
    const Player* owner = nullptr;
    Viewers viewers;
    for (Tile* tile : land) {
        if (!tile->terrainOwner) continue;
        if (owner != tile->terrainOwner) viewers = ViewersOfLand(*(owner = tile->terrainOwner));
        Reveal(*tile, viewers.forRules, viewers.onScreen);
    }
}

void RemoveFogOfWarAroundUnits() {
    DestroyPotentialTilesAboveMap();
    std::vector<UnitGO*> lookers;
    for (const TileGO& hex : Board::instance->hexes()) {
        for (UnitGO* unitGO : {hex.airUnitGO, hex.groundUnitGO}) {
            if (unitGO) lookers.push_back(unitGO);
        }
    }
    for (UnitGO* unitGO : lookers) {
        if (!IsLookInVain(*unitGO)) LookAround(*unitGO);
        unitGO->listOfNewlyDiscoveredTiles.clear();  // not by a move that one could take back
    }
    for (UnitGO* unitGO : lookers) unitGO->UpdateCounter();
}

void RemovePlayerSavedFOW() {
    Session& session = Session::now();
    if (!session.currPlayer) return;
    const bool isOnScreen = !session.humanPlayer || session.humanPlayer->isAlliedWithCurrentPlayer;
    for (const Tile::Coordinates place : session.currPlayer->ClearedFOW) {
        Tile* tile = CurrentMap().FindTile(place.X, place.Y);
        if (!tile) continue;
        Reveal(*tile, true, isOnScreen);
        if (!isOnScreen) continue;
        session.radarDetections.remove(tile->tileGO);
        session.sonarDetections.remove(tile->tileGO);
        UpdateCountersOn(*tile->tileGO);
    }
}
