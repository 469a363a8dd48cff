// A tiny game for a test: World(5, 5).nation("Finland").unit("Ski troops", 2, 3). It is the running game
// until it goes out of scope.
#pragma once

#include "battle/session.h"
#include "board/board.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "host/host.h"
#include "support/data_home.h"

// It is this nation's turn, and whoever plays it sits at the screen.
inline void TakeTurn(Player& player) {
    Turn::now().currPlayer = &player;
    Seats::now().SitDown(&player);
}

class World {
  public:
    // Plain land in summer that nobody owns.
    World(int columns, int rows, bool isCircular = false) {
        Session::reset();
        game.ResetData();
        game.map = std::make_shared<Map>(columns, rows);
        game.map->CircularMap = isCircular;
        for (std::shared_ptr<Tile>& tile : game.map->TilesTable) {
            tile = std::make_shared<Tile>();
            tile->Name = tile->Type = "Plain";
            tile->Season = "Summer";
            tile->MPCost = 1;
            tile->SetRuntimeOptimizations();
        }
        Utils::GetAllTilesNeighbours(*game.map);
    }
    ~World() {
        // An open scene shows its game to the end.
        if (Board::instance && &Board::instance->map() == game.map.get()) Host::Reset();
        game.ResetData();
        Session::reset();
    }
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    // A nation of that name, country and faction; what follows belongs to it.
    World& nation(const char* name) {
        if (!game.TryFindPlayerByName(name)) {
            game.listOfPlayers.push_back(std::make_shared<Player>());
            Player& player = *game.listOfPlayers.back();
            player.Name = player.Country = player.Faction = name;
            player.IncomeModifier = 10;
        }
        current_ = game.TryFindPlayerByName(name);
        return *this;
    }
    // An infantry unit of the last named nation.
    World& unit(const char* name, int column, int row) {
        auto unit = std::make_shared<Unit>();
        unit->ID = ++lastUnitId_;
        unit->Name = name;
        unit->Type = unit->BaseType = "Infantry";
        unit->FilterType = "FilterInfantry";
        unit->MaxHP = unit->CurrHP = unit->BaseMaxHP = 10;
        unit->Country = current_->Country;
        unit->OwnerName = current_->Name;
        unit->OwnerPlayer = current_;
        current_->ListOfUnits.push_back(unit);
        at(column, row).GroundUnit = unit;
        return *this;
    }
    // Makes a hex another kind of terrain.
    World& terrain(const char* type, int column, int row) {
        Tile& tile = at(column, row);
        tile.Name = tile.Type = type;
        tile.SetRuntimeOptimizations();
        return *this;
    }
    // A victory point of the last named nation.
    World& town(const char* name, int column, int row) {
        terrain("City", column, row);
        Tile& tile = at(column, row);
        tile.CityName = name;
        tile.IsVictoryPoint = tile.Capturable = true;
        tile.OwnerName = current_->Name;
        tile.OriginalCountryOwner = current_->Country;
        tile.ownerPlayer = tile.terrainOwner = current_;
        if (tile.tileGO) Towns::now().victoryPoints.push_back(&tile);
        return *this;
    }

    Tile& at(int column, int row) { return *map().FindTile(column, row); }
    Unit& unitAt(int column, int row) { return *at(column, row).GroundUnit; }
    Player& player(const char* name) { return *game.TryFindPlayerByName(name); }
    Map& map() { return *game.map; }

    GameData& game = GameData::Instance();

  private:
    Player* current_ = nullptr;
    int32_t lastUnitId_ = 0;
};
