// The largest game: a save of it is written at every hand-over.
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/players/player.h"
#include "core/players/statistic.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "measurement.h"

#include <QFile>

namespace {

// Builds a full-sized game in memory and measures the memory it takes, then the time it takes to
// turn it into bytes and back, with and without compression. MakeGame fills players first, then
// tiles, then units, since tiles take the names of their owners and units need both. The content
// follows from indices by arithmetic, without chance, so each run measures the same game. The
// bytes of the two writes are what the two reads take in.
constexpr int kColumns = 300, kRows = 220, kPlayers = 30, kUnits = 2000, kTurns = 100;

// Hexes in a block of 7 columns by 5 rows share the number at, and so their kind, cost and
// modifier. Column 10, row 20: at is 1 * 31 + 4 * 17 = 99, the kind is number 3, the cost 1, the
// modifier 19.
std::shared_ptr<Tile> MakeTile(int column, int row, Symbol owner) {
    static const Symbol kinds[] = {"Plain", "Forest", "Hill", "Sea", "River", "Marsh"};
    auto tile = std::make_shared<Tile>();
    const int at = column / 7 * 31 + row / 5 * 17;
    tile->Name = tile->Type = kinds[at % 6];
    tile->FilterType = "FilterPlain";
    tile->Season = "Summer";
    tile->OwnerName = tile->OriginalCountryOwner = owner;
    tile->MPCost = uint8_t(1 + at % 3);
    tile->DamageModificator = int16_t(at % 40);
    // 7 and 90 have no common factor, so each column has a town in one row of 90: two or three
    // among 220 rows.
    if ((column * 13 + row * 7) % 90 == 0) {
        tile->CityName = QStringLiteral("Town %1").arg(column * kRows + row);
        tile->IsVictoryPoint = tile->Capturable = true;
        tile->Manpower = 1000 + at;
    }
    return tile;
}

// Names repeat after 150 units, while the custom name and the happenings carry the id and differ
// from unit to unit.
std::shared_ptr<Unit> MakeUnit(int id, const Player& owner) {
    auto unit = std::make_shared<Unit>();
    unit->ID = id;
    unit->Name = QStringLiteral("Infantry %1").arg(id % 150);
    unit->Country = owner.Country;
    unit->Type = unit->FilterType = "Infantry";
    unit->AttackSound = "Rifles";
    unit->MovementSound = "March";
    unit->MaxHP = unit->CurrHP = 10 + id % 7;
    unit->CustomName = QStringLiteral("%1th infantry division").arg(id);
    unit->OwnerName = owner.Name;
    unit->Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
    unit->StuffThatHappened = std::make_shared<std::vector<QString>>();
    for (int i = 0; i < 5; ++i) {
        unit->Waypoints->push_back({id % kColumns, id % kRows});
        unit->StuffThatHappened->push_back(
            QStringLiteral("1941-06-%1: attacked unit %2").arg(10 + i).arg(id));
    }
    return unit;
}

void AddPlayer(GameData& game, int number) {
    auto player = std::make_shared<Player>();
    player->Name = player->Country = QStringLiteral("Nation %1").arg(number);
    player->Faction = number % 2 ? "Axis" : "Allies";
    // 6,600 hexes: 22 full rows, the first being the row of the player's number.
    for (int hex = 0; hex < kColumns * kRows / 10; ++hex) {
        player->ClearedFOW.push_back({int16_t(hex % kColumns), int16_t(hex / kColumns + number)});
    }
    for (int turn = 0; turn < kTurns; ++turn) {
        player->Stats[uint16_t(turn)] = std::make_shared<Statistic>();
    }
    game.listOfPlayers.push_back(player);
}

GameData MakeGame() {
    GameData game;
    for (int i = 0; i < kPlayers; ++i) AddPlayer(game, i);
    game.map = std::make_shared<Map>();
    game.map->SizeX = kColumns;
    game.map->SizeY = kRows;
    game.map->TilesTable = Grid<std::shared_ptr<Tile>>(kColumns, kRows);
    for (int column = 0; column < kColumns; ++column) {
        for (int row = 0; row < kRows; ++row) {
            // Strips of 10 columns: the last one, 290 to 299, belongs to player 29, so kPlayers
            // must be at least kColumns / 10.
            const Player& owner = *game.listOfPlayers[size_t(column / 10)];
            game.map->TilesTable.at(column, row) = MakeTile(column, row, owner.Name);
        }
    }
    for (int id = 0; id < kUnits; ++id) {
        Player& owner = *game.listOfPlayers[size_t(id % kPlayers)];
        owner.ListOfUnits.push_back(MakeUnit(id, owner));
        // The tile and the owner's list share one unit object. Ten ids in sequence share a row and
        // lie 7 columns apart, so no two units meet: id 50 stands at column 50, row 5.
        game.map->TilesTable.at(id * 7 % kColumns, id / 10)->GroundUnit = owner.ListOfUnits.back();
    }
    return game;
}

void MeasureSaves(Report& report) {
    const double before = Report::memory();
    GameData game = MakeGame();
    report.value("memory of the game", Report::memory() - before, "MB", 600);
    const Boxed root = Boxed::borrow(game);
    QByteArray plain, packed;
    report.time("write, plain", 300, [&] { plain = Utils::ObjectToBlob(root); });
    report.time("write, compressed", 300, [&] { packed = Utils::ConvertObjectToByteArray(root); });
    report.time("read, plain", 400, [&] { Utils::BlobToObject(plain); });
    report.time("read, compressed", 400, [&] { Utils::ConvertByteArrayToObject(packed); });
    report.value("size, plain", double(plain.size()) / 1e6, "MB");
    report.value("size, compressed", double(packed.size()) / 1e6, "MB");
}

const Measurement kSaves("saves", "a game of 300 x 220 hexes, 30 players and 2,000 units", MeasureSaves);

}  // namespace
