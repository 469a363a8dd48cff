/*
 * Saves a small game to bytes, reads it back and saves it again; if both blobs are equal, the
 * reader has restored what the writer wrote.
 */
#include "core/persistence/object_blob.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "units/unit.h"

#include <gtest/gtest.h>

TEST(ObjectBlob, Works) {
    GameData game;
    game.map = std::make_shared<Map>();
    game.map->TilesTable = Grid<std::shared_ptr<Tile>>(2, 2);
    auto tile = std::make_shared<Tile>();
    tile->Name = "Plains";
    tile->GroundUnit = std::make_shared<Unit>();
    game.map->TilesTable.at(0, 1) = tile;
    game.listOfPlayers.push_back(std::make_shared<Player>());
    // Tile and player share one unit, so the blob has to cope with an object reached by two paths.
    game.listOfPlayers[0]->ListOfUnits.push_back(tile->GroundUnit);
    const QByteArray bytes = Utils::ObjectToBlob(Boxed::borrow(game));
    const auto read = Utils::BlobToObject(bytes).to<std::shared_ptr<GameData>>();
    EXPECT_EQ(Utils::ObjectToBlob(read), bytes);
}
