#include "battle/map_go.h"

#include "battle/counters.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"
#include "units/unit_words.h"

#include <unordered_map>

static const InScene<MapGO> kInScene({Scene::Game});

namespace {

// Older scenarios name the desert's terrain apart.
void RenameDesertKind(Tile& tile) {
    static const std::unordered_map<Symbol, Symbol> kNames = {{"Desert1", "Plain"},
                                                              {"DesertHill", "Hill"},
                                                              {"DesertVillage", "Village"},
                                                              {"Desert forest", "ThinForest"},
                                                              {"DesertAirport", "Airport"}};
    const auto found = kNames.find(tile.Name);
    if (tile.enumSeason == TileSeason::DESERT && found != kNames.end()) tile.Name = found->second;
}

}  // namespace

void MapGO::OnCreate() {
    instance = this;
    GameData::ReleaseReplacedGame();
    Session::now().isNATO = PlayerSettings::Instance().UseNATObyDefault;
    for (const QString& switchedOff : GameData::Instance().ApplySessionRules()) {
        Dialogs::ShowMessage(LocalizationManager::Translate(switchedOff), 2);
    }
    GameData::Instance().map->SetIsWinterBasedOnCurrentDate();
    Utils::UpdateTilesData(true);
    FindPlayers();
    Utils::GetAllTilesNeighbours();
    CreateHexes();
    GameData::Instance().map->SpreadTerritory();
    DrawBordersOnMap();
}

void MapGO::OnDestroy() {
    Session& session = Session::now();
    session.victoryPoints.clear();
    session.listOfAllGeneralsOnTheMap.clear();
    session.listOfTargetedUnit.clear();
    session.listOfPotentialTilesAboveTheMap.clear();
    session.listOfSpawnableTiles.clear();
    session.radarDetections.clear();
    session.sonarDetections.clear();
    session.currPlayer = session.humanPlayer = nullptr;
    session.selectedUnitGO = nullptr;
    for (TileGO& hex : hexes_) hex.tile->tileGO = nullptr;
    for (const auto& unitGO : units_.objects()) {
        if (!unitGO->HasEnded()) unitGO->unit->unitGO = nullptr;
    }
    instance = nullptr;
}

void MapGO::FindPlayers() {
    Session& session = Session::now();
    session.currPlayer = session.humanPlayer = nullptr;
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) {
            unit->OwnerPlayer = player.get();
            unit->OwnerName = player->Name;
        }
        if (player->IsPlaying && !session.currPlayer) session.currPlayer = player.get();
        if (!player->IsComputer && !session.humanPlayer) session.humanPlayer = player.get();
    }
    session.IsAIOnly = !session.humanPlayer;
}

void MapGO::CreateHexes() {
    const Map& map = *GameData::Instance().map;
    hexes_ = std::vector<TileGO>(size_t(map.SizeX) * size_t(map.SizeY));
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        TileGO& hex = hexes_[size_t(tile->index)];
        hex.tile = tile.get();
        tile->tileGO = &hex;
    }
    const bool isNewGame = !Session::now().isLoadedGame;
    for (TileGO& hex : hexes_) {
        Tile& tile = *hex.tile;
        Utils::SetAutoCoasts(tile);
        for (std::shared_ptr<Unit>* slot : {&tile.AirUnit, &tile.GroundUnit}) {
            if (!*slot || (*slot)->IsDead) {
                slot->reset();
            } else {
                RespawnPlayerUnits(hex, std::shared_ptr<Unit>(*slot));
            }
        }
        if (tile.IsVictoryPoint) {
            if (isNewGame) tile.NumberOfTurnsSinceVPGotCaptured = 255;
            hex.SetVPFlag();
            Session::now().victoryPoints.push_back(&hex);
            if (tile.OriginalCountryOwner.isEmpty() && tile.ownerPlayer) {
                tile.OriginalCountryOwner = tile.ownerPlayer->Country;
            }
        }
        hex.SetCityName();
        if (isNewGame && map.turnCount <= 1) RenameDesertKind(tile);
        hex.SetSprite();
    }
}

void MapGO::RespawnPlayerUnits(TileGO& tileGO, const std::shared_ptr<Unit>& record) {
    Unit& unit = *record;
    const bool isPlane = unit.Type == UnitTypes::Plane;
    if (!unit.OwnerPlayer) {
        Player* owner = GameData::Instance().TryFindPlayerByName(unit.OwnerName);
        if (!owner) return;
        owner->AddUnit(record, false);
        (isPlane ? tileGO.tile->AirUnit : tileGO.tile->GroundUnit).reset();
        unit.IsReserve = true;
        unit.SetRedeploymentTime();
        return;
    }
    const bool isFirstTurn = GameData::Instance().map->turnCount <= 1 && !Session::now().isLoadedGame;
    const Tile& tile = *tileGO.tile;
    if (!isPlane &&
        (unit.MaxMP == 0 || (isFirstTurn && (tile.IsVictoryPoint || tile.enumType == TileTypes::TRENCH)))) {
        unit.AsleepState = AsleepStates::SLEEP;
    }
    UnitGO& unitGO = PutCounterOn(tileGO, record);

    Utils::UpdateUnitStatsOnTurnOne(unit);
    const bool isAtSea = tile.enumType == TileTypes::SEA && !tile.Bridge && !tile.isFrozen;
    if (isAtSea && unit.Type != UnitTypes::Boat && !isPlane) {
        unit.IsOnBoat = true;
        unit.Type = UnitTypes::Boat;
        Utils::UpdateUnitStatsOnTurnOne(unit);
    }
    unit.SetDefaultAuthorizedRotation();
    unitGO.SetSprite();
}
