/*
 * Turns the loaded game into a battle on the board, in two stages. OnCreate prepares rules, tiles
 * and players, then builds the hexes, and only then the units that stand on them. OnFirstFrame
 * adds what waits until the scene runs: manpower, books and seating. The opening, new or resumed,
 * decides at many steps whether the tiles and units are set up afresh or kept as they were saved.
 * Through two hooks on the board, Enlist and StrikeOff keep the shared lists of generals and
 * supply depots in step with the counters.
 */
#include "battle/map_go.h"

#include "battle/army.h"
#include "battle/first_facing.h"
#include "battle/harbours.h"
#include "battle/nation/holdings.h"
#include "battle/on_the_map.h"
#include "battle/pointer/map_pointer.h"
#include "battle/saving.h"
#include "battle/scene_start.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/seating.h"
#include "battle/turn/unit_upkeep.h"
#include "battle/turn/weather_change.h"
#include "board/counter_view.h"
#include "board/counters.h"
#include "board/facing.h"
#include "calls/scope.h"
#include "core/persistence/game_data.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "core/world/towns.h"
#include "host/scenes.h"
#include "ports/peers.h"
#include "ports/sounds.h"

static const InScene<MapGO> kMapGOInScene({Scene::Game});

namespace {

void Enlist(UnitGO& unitGO) {
    OnTheMap& onTheMap = OnTheMap::now();
    unitGO.unit->WasFielded = true;
    if (unitGO.unit->IsCommander) onTheMap.generals.push_back(&unitGO);
    if (unitGO.unit->IsSupplyDepot) onTheMap.supplyDepots.push_back(&unitGO);
}

// The selection and the lists point at the counter, so they must let go of it before it is gone.
// Handles that have already become empty are swept out of the lists as well.
void StrikeOff(UnitGO& unitGO) {
    Selection& selection = Selection::now();
    OnTheMap& onTheMap = OnTheMap::now();
    if (selection.selectedUnitGO == &unitGO) UnselectUnit();
    if (selection.selectedUnitGO == &unitGO)
        selection.selectedUnitGO = nullptr;  // UnselectUnit keeps a unit that walks, and any in a halted game
    for (auto* list : {&onTheMap.generals, &onTheMap.supplyDepots}) {
        std::erase_if(*list, [&](const auto& one) { return !one || one == &unitGO; });
    }
}

// Seasons may have passed since a coast took its shape, and generated seas have none yet.
void RefreshCoast(Tile& tile, const TileCatalogue& catalogue) {
    // The old name is copied because SetAutoCoasts may change it in place. Only a changed name is
    // looked up, and a name the catalogue lacks for this season leaves the tile's properties as
    // they are.
    const Symbol before = tile.Name;
    Utils::SetAutoCoasts(tile);
    const Tile* const kind = tile.Name == before ? nullptr : catalogue.find(tile.Name, tile.Season);
    if (!kind) return;
    Utils::UpdateTileProperties(tile, *kind, true);
}

}  // namespace

// The order matters. Players come before hexes and units, which look up their owners; CreateHexes
// makes the board that CreateUnits and the drawing of borders use; and the borders are drawn after
// the territory has spread, so that they show its result.
void MapGO::OnCreate() {
    instance = this;
    GameData& game = GameData::Instance();
    CounterView::now().isNATO = PlayerSettings::Instance().UseNATObyDefault;
    Session::now().timeElapsedSinceGameStarted.Restart();
    Clock::SetTimeScale(1);
    switchedOff = game.ApplySessionRules();
    DropUnkeptChanges();
    PrepareCatalogue();
    const int month = game.map->Date.month();
    // Winter runs from November to the end of March: month 3 counts, month 4 does not. The flag is
    // set before the tiles' data are updated.
    game.map->IsWinter = month >= 11 || month < 4;
    Utils::UpdateTilesData(*game.map, true);
    SetupDiplomacyOnMapStarts();
    const bool isCampaignGoingOn = LoadPrevCampaignPlayers();
    PreparePlayers(game.opening);
    BeginOrResume(game.opening);
    Seating::Open(game.opening);
    Utils::GetAllTilesNeighbours(*game.map);
    CreateHexes(game.opening);
    CreateUnits(game.opening);
    UpdateVpsList();
    ManageWeather();
    game.map->territory.Spread(*game.map);
    if (game.opening == Opening::New) MakeUnitsFaceRightDirection();
    board_->DrawBordersOnMap();
    // After the first frame, in which the computer players get their head start.
    if (isCampaignGoingOn) CallLater("Keep the campaign", 0, SaveCampaignBackup);
}

void MapGO::OnFirstFrame() {
    GameData& game = GameData::Instance();
    // The exchange sets the flag and hands back its old value, so the manpower is worked out once
    // for a map, and one that already carries the flag keeps its numbers. A maximum of 100 with 30
    // in the field leaves 70 available.
    if (!std::exchange(game.map->InitializedManpower, true)) {
        for (const std::shared_ptr<Player>& player : game.listOfPlayers) {
            player->SetAvailableManpower(player->CalculateMaxManpower() - player->GetFieldedManpower());
        }
    }
    KeepBooks();
    if (game.opening == Opening::Resumed) ReopenBooks();
    Seating::BeginHere();
    Utils::AssignGeographicalAreas(*game.map);
    InitializeAIHarboursValidity();
}

void MapGO::StartScenario() {
    Sounds::PlayUISound("Click");
    const Turn& turn = Turn::now();
    // In a realtime game only the master client starts the computers' turn; otherwise each device
    // decides for itself.
    const bool decidesForComputers = !Peers::IsRealtimeMultiplayer() || Peers::IsMasterClient();
    ComputersTurn::now().startAITurn = turn.currPlayer && turn.currPlayer->IsComputer && decidesForComputers;
}

void MapGO::OnDestroy() {
    // Walks and fights end now: their game is gone before this frame's routines run.
    board_->Close();
}

void MapGO::CreateHexes(Opening opening) {
    Map& map = *GameData::Instance().map;
    const TileCatalogue catalogue(TileCatalogue::LaterMod);
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        // A resumed game skips this whole loop: its tiles already have their shape, and its towns
        // must keep their count of turns since capture.
        if (opening == Opening::Resumed) break;
        RefreshCoast(*tile, catalogue);
        // PayOrBurn pays a taker only when this count reaches the town's minimum occupancy, and
        // sets it back to 0. The high start makes towns count as long held.
        if (tile->IsVictoryPoint) tile->NumberOfTurnsSinceVPGotCaptured = 255;
        if (map.turnCount <= 1) Utils::RenameDesertKind(*tile);
    }
    board_ = std::make_unique<Board>(map);
    board_->pointer = {.enterHex = EnterHex,
                       .overHex = PointAtHex,
                       .releaseOnHex = ReleaseOnHex,
                       .overUnit = PointAtUnit,
                       .leaveUnit = LeaveUnit};
    // The hooks must be in place before CreateUnits puts the first counters on the board.
    board_->onUnitPlaced = Enlist;
    board_->onUnitLeaves = StrikeOff;
    for (TileGO& hex : board_->hexes()) {
        Tile& tile = *hex.tile;
        // ChangeOwner gives a retaken town back to the ally named here, so only an empty entry is
        // filled, and a resumed game keeps the owner from the scenario's beginning.
        if (tile.IsVictoryPoint && tile.OriginalCountryOwner.isEmpty() && tile.ownerPlayer) {
            tile.OriginalCountryOwner = tile.ownerPlayer->Country;
        }
        if (tile.Bridge) OnTheMap::now().bridges.push_back(&hex);
    }
}

namespace {

// A unit that was on its way when the game was written may stand on no hex there.
void RecallLostUnits(const Player& player, Opening opening) {
    for (const auto& unit : player.ListOfUnits) {
        const bool isLost = !unit->IsReserve && !unit->unitGO && !unit->IsDead && unit->CurrHP > 0;
        if (!isLost) continue;
        Utils::UpdateUnitStatsOnTurnOne(*unit, opening);
        ReturnToReserve(*unit, "it stood nowhere");
    }
}

}  // namespace

void MapGO::CreateUnits(Opening opening) {
    for (TileGO& hex : board_->hexes()) {
        for (std::shared_ptr<Unit>* slot : {&hex.tile->AirUnit, &hex.tile->GroundUnit}) {
            if (!*slot || (*slot)->IsDead) {
                slot->reset();
            } else {
                // The copy keeps the unit alive and the reference valid, since RespawnPlayerUnits
                // may empty this very slot.
                RespawnPlayerUnits(hex, std::shared_ptr<Unit>(*slot), opening);
            }
        }
    }
    // This has to follow the loop over all hexes: before it, units that do stand on the map have
    // no counter either and would be taken for lost.
    for (const auto& player : GameData::Instance().listOfPlayers) RecallLostUnits(*player, opening);
}

void MapGO::RespawnPlayerUnits(TileGO& tileGO, const std::shared_ptr<Unit>& record, Opening opening) {
    Unit& unit = *record;
    const bool isPlane = unit.Type == UnitTypes::Plane;
    // A unit without an owner's pointer is matched by the owner's name, joins that army and leaves
    // the hex for the reserve, so no counter is made. If no player has that name, nothing happens.
    if (!unit.OwnerPlayer) {
        Player* owner = GameData::Instance().TryFindPlayerByName(unit.OwnerName);
        if (!owner) return;
        const Peers::Scope scope(Peers::Doing::EachByItself);  // every device of a room does so
        AddUnit(*owner, record);
        (isPlane ? tileGO.tile->AirUnit : tileGO.tile->GroundUnit).reset();
        Utils::UpdateUnitStatsOnTurnOne(unit, opening);
        return GoToReserve(unit, unit.GetRedeploymentTime());
    }
    const Tile& tile = *tileGO.tile;
    const bool isFirstTurn = GameData::Instance().map->turnCount <= 1;
    const bool isAtItsPost = !isPlane && (tile.IsVictoryPoint || tile.enumType == TileTypes::TRENCH);
    // A unit that was awake when the game was saved stays so. One that only skips a turn, as the army of a
    // generated war, awaits orders in the first.
    if (opening == Opening::New && (unit.MaxMP == 0 || (isFirstTurn && isAtItsPost))) {
        // In a trench on turn one, a unit with movement that was set to skip wakes up, while one
        // in another state falls asleep. Units that cannot move sleep in either case.
        const bool isAwake = unit.MaxMP > 0 && unit.AsleepState == AsleepStates::SKIP;
        unit.AsleepState = isAwake ? AsleepStates::NONE : AsleepStates::SLEEP;
    }
    UnitGO& unitGO = PutCounterOn(tileGO, record);

    Utils::UpdateUnitStatsOnTurnOne(unit, opening);
    // Bridged or frozen sea carries troops on foot, so only on open water do land units go on
    // board a boat.
    const bool isAtSea = tile.enumType == TileTypes::SEA && !tile.Bridge && !tile.isFrozen;
    if (isAtSea && unit.Type != UnitTypes::Boat && !isPlane) unit.EmbarkDisembarkBoat();
    unit.SetDefaultAuthorizedRotation();
    SetUnitRotation(unitGO);
}
