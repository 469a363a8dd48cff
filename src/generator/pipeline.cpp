/*
 * Turns a player's settings into a finished game, stage by stage, as coroutines that report their
 * progress. MakeScenario fills a game of its own: players, map, land, money and garrisons, then
 * roads, railways and rivers, and at last the clean-up for battle. GenerateScenario runs this at
 * one go and makes the result the running game; ScenarioInTheMaking runs it in steps, saves it to
 * a file and waits for Open. One dice passes through the stages, so their order is part of the
 * result.
 */
#include "generator/pipeline.h"

#include "base/files.h"
#include "base/log.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/settings/scenario_generator_data.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "generator/garrisons.h"
#include "generator/open_rivers.h"
#include "generator/railroads.h"
#include "generator/request.h"
#include "generator/roads.h"
#include "generator/scenario_generator.h"
#include "generator/stages.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"

#include <QFileInfo>
#include <QScopeGuard>

#include <algorithm>
#include <chrono>
#include <unordered_map>

namespace {

using Settings = ScenarioGeneratorData;

constexpr bool kKeepYields = true;
constexpr int kFirstRailways = 1900;  // year

// Names come from the length of the list, so an empty game gets Player1, Player2 and so on. Towns
// refer to their owners by such names, as GiveMoneyToPlayers and SpawnGarrisons rely on.
void AddPlayers(GameData& game, const Settings& settings) {
    auto& players = game.listOfPlayers;
    for (const auto& wanted : settings.playersData) {
        auto player = std::make_shared<Player>(QString("Player%1").arg(players.size() + 1));
        player->Country = wanted.country;
        // In a free-for-all the country serves as faction, so the factions chosen in the settings
        // have no effect.
        player->Faction = settings.isFreeForAll ? wanted.country : wanted.faction;
        player->IsPlayingFirst = wanted.isPlayingFirst;
        player->IsComputer = wanted.isComputer;
        player->SetDefaultIncomeModifier();
        players.push_back(std::move(player));
    }
}

ScenarioGenerationRequest CreateGenerationRequest(const Settings& settings) {
    return {.SizeX = settings.sizeX,
            .SizeY = settings.sizeY,
            .PlayersAmount = static_cast<int32_t>(settings.playersData.size()),
            .Season = settings.season,
            .IncomeMultiplier = settings.incomeMultiplier,
            .ManpowerMultiplier = settings.manpowerMultiplier,
            .WaterAmount = settings.waterAmount,
            .ThickForestAmount = settings.thickForestAmount,
            .ThinForestAmount = settings.thinForestAmount,
            .HillsAmount = settings.hillsAmount,
            .CitiesAmount = settings.citiesAmount,
            .DunesAmount = settings.dunesAmount,
            .DesertRockAmount = settings.desertRockAmount,
            .BocageAmount = settings.bocageAmount,
            .MarshAmount = settings.marshAmount,
            .MountainAmount = settings.mountainAmount,
            .GenerateAirfields = settings.generateAirfields,
            .GenerateFactories = settings.generateFactories,
            .GenerateSeas = settings.isIsland,
            .RuntimeSeed = settings.seed};
}

// A new map draws its weather from the dice of the rules: the generator's take their place meanwhile.
std::shared_ptr<Map> MakeMap(const Settings& settings, Random& dice) {
    std::swap(Random::rules(), dice);
    // The guard swaps the dice back also when making the map throws. Afterwards the rules have
    // their own dice again, and the generator's have moved on by what the weather drew.
    const auto back = qScopeGuard([&dice] { std::swap(Random::rules(), dice); });
    auto map = std::make_shared<Map>(settings.sizeX, settings.sizeY);
    map->Date = Date(settings.year, settings.month, settings.day);
    map->NumberOfDaysThatGoesByPerTurn = settings.daysPerTurn;
    map->GenerateDefaultWeatherTable();  // forecasts depend on the days a turn
    map->turnCount = 1;
    map->ScenarioName = Captioned(Translate("txt-scenario"), LocalizedShortDate(map->Date));
    return map;
}

// A small land has no town for each of many nations.
void CheckTowns(const GameData& game) {
    // A player without a town stops the generation with an error, whose text is put together for
    // the player to read.
    for (const auto& player : game.listOfPlayers) {
        if (game.map->IsPlayerOnTheMap(player.get())) continue;
        const QString lack = LocalizedCountry(player->Country) + Translate("error-player missing vp");
        throw std::runtime_error(JoinSentences({lack, Translate("info-more land")}).toStdString());
    }
}

void GiveMoneyToPlayers(GameData& game) {
    constexpr int32_t kRounds = 5;  // rounds of income that each nation gets
    std::unordered_map<Symbol, int32_t> incomes;
    for (const auto& tile : game.map->TilesTable) {
        if (tile->IsVictoryPoint) incomes[tile->OwnerName] += tile->MoneyProductionPerTurn;
    }
    // Five rounds of income: towns that bring 10 and 20 a turn give 150. A nation without an entry
    // gets 0.
    for (const auto& player : game.listOfPlayers) player->MoneyAmount = kRounds * incomes[player->Name];
}

Steps GenerateRoads(Map& map) {
    co_yield Steps::Until(1, RoadGenerator::LayRoads(map));
    Utils::UpdateTilesData(map, kKeepYields);
}

Steps GenerateRailroads(Map& map, Random& dice) {
    constexpr int kNodesPerRailroad = 5;
    const auto isNode = [](const auto& tile) { return RailroadGenerator::IsMajorRailroadNode(tile.get()); };
    const auto nodes = int(std::count_if(map.TilesTable.begin(), map.TilesTable.end(), isNode));
    // Returns before a number is drawn, so a map that can't have railways leaves the dice
    // untouched for the rivers.
    if (map.Date.year() < kFirstRailways || nodes < 2) co_return;
    // The upper bound is excluded: 12 nodes give 12 / 5 + 1 = 3, so one or two railways are
    // wanted.
    const int target = dice.range(1, nodes / kNodesPerRailroad + 1);
    // The list isn't used here, but LayRailroads writes to it by reference, so it has to live as
    // long as those steps.
    std::vector<Tile*> tiles;
    const RailroadGenerator::NodeFilter joins = RailroadGenerator::IsMajorRailroadNode;
    co_yield Steps::Until(1, RailroadGenerator::LayRailroads(map, dice, target, tiles, joins));
    Utils::UpdateTilesData(map, kKeepYields);
}

Steps GenerateRivers(Map& map, Random& dice) {
    constexpr int kHexesPerRiver = 250;
    // Here too the upper bound is excluded: a map of 40 by 50 has 2000 hexes, 2000 / 250 = 8, and
    // the target lies between 1 and 7.
    const int target = dice.range(1, std::max(map.SizeX * map.SizeY / kHexesPerRiver, 1));
    co_yield Steps::Until(1, LayOpenRivers(map, dice, target));
    Utils::UpdateTilesData(map, kKeepYields);
}

// Clears what the battle works out by itself.
void PrepareScenarioForRuntime(Map& map) {
    for (const auto& tile : map.TilesTable) {
        tile->neighbours.clear();
        tile->landAreaIndex = tile->seaAreaIndex = tile->riverAreaIndex = std::nullopt;
        tile->isPartOfArea = false;
        tile->ownerPlayer = tile->terrainOwner = nullptr;
    }
}

}  // namespace

// The settings are taken by value because a coroutine may go on after the caller's own are gone.
// Game and dice are references and must outlive the steps.
static Steps MakeScenario(GameData& game, Random& dice, Settings settings) {
    AddPlayers(game, settings);
    // Must come before MakeMap, which already draws the weather from these dice.
    dice.seed(static_cast<uint32_t>(settings.seed));
    Log::Info(QString("Scenario generator seed: %1").arg(settings.seed));
    game.map = MakeMap(settings, dice);
    Map& map = *game.map;
    const ScenarioGenerationRequest request = CreateGenerationRequest(settings);
    co_yield Steps::Until(0.42, RuntimeScenarioGenerator::MakeLand(game, request), "txt-terrain");
    Utils::UpdateTilesData(map, kKeepYields);
    // Towns and their owners are known only once the land is made. Checking here ends a hopeless
    // scenario before money, garrisons and ways are worked out.
    CheckTowns(game);
    GiveMoneyToPlayers(game);
    if (settings.spawnUnits) SpawnGarrisons(game, dice);
    co_yield 0.43;
    if (settings.generateRoads) co_yield Steps::Until(0.7, GenerateRoads(map), "txt-roads");
    // Railways and rivers draw from the same dice, so switching railways off can change the rivers
    // as well.
    if (settings.generateRailroads) co_yield Steps::Until(0.9, GenerateRailroads(map, dice), "txt-railways");
    if (settings.generateRivers) co_yield Steps::Until(0.97, GenerateRivers(map, dice), "txt-rivers");
    // Runs whether or not rivers were wanted.
    ScenarioTerrainStage::FinalizeBiomesAfterRivers(map, request);
    co_yield 0.99;
    // Has to wait until here: the searches for railways and for towns out of reach walk along the
    // neighbours that this clears.
    PrepareScenarioForRuntime(map);
    Utils::UpdateTilesData(map, kKeepYields);
}

// After the swap the argument holds the game that was running before, which goes when its owner
// does. The rules go on from the state in which the generator left its dice.
static void TakeOver(GameData& game, const Random& dice) {
    std::swap(GameData::Instance(), game);
    Random::rules() = dice;
}

void GenerateScenario(const ScenarioGeneratorData& settings) {
    GameData game;
    Random dice(0);
    // The dice's first seed of 0 doesn't matter, as MakeScenario seeds them anew. If a stage
    // throws, TakeOver isn't reached and the running game isn't swapped.
    MakeScenario(game, dice, settings).Finish();
    TakeOver(game, dice);
}

// The path among the player's own maps, under a name made of the local time
static QString ChooseFile(Map& map) {
    const Date now = Date::now();
    const auto digits = [](int number) { return QString("%1").arg(number, 2, 10, QChar('0')); };
    const QString name = QString("New scenario - %1-%2-%3 %4h%5")
                             .arg(digits(now.day()), digits(now.month()))
                             .arg(now.year(), 4, 10, QChar('0'))
                             .arg(digits(now.hour()), digits(now.minute()));
    const auto pathOf = [](const QString& file) {
        return Files::DataFolder() + "/Maps/" + file + GameData::EXTENSION_NAME;
    };
    QString& file = map.FileName;
    file = name;
    for (int copy = 2; QFileInfo::exists(pathOf(file)); ++copy) file = QString("%1 (%2)").arg(name).arg(copy);
    return pathOf(file);
}

static Steps SaveScenario(GameData& game) {
    using namespace std::chrono_literals;
    const QString path = ChooseFile(*game.map);
    auto drop = qScopeGuard([&path] {  // removes the file when the maker is destroyed before it is done
        // Waits for the writing first; otherwise the file could appear again after its removal.
        Utils::FinishSaves();
        QFile::remove(path);
    });
    std::future<void> written = game.SaveDataAsync(path);
    while (written.wait_for(5ms) != std::future_status::ready) co_yield 0;
    // Throws here if the writing failed. The guard is then still armed and removes what was
    // written.
    written.get();
    drop.dismiss();
}

static Steps MakeAndSaveScenario(GameData& game, Random& dice, Settings settings) {
    // Making the scenario takes the progress up to 0.95, and saving fills the rest.
    co_yield Steps::Until(0.95, MakeScenario(game, dice, settings));
    co_yield Steps::Until(1, SaveScenario(game), "btn-save");
}

// The steps hold references to game_ and dice_. As steps_ is declared last, it is built after them
// and destroyed before them, so a removal of the unfinished file still finds the game alive.
ScenarioInTheMaking::ScenarioInTheMaking(const ScenarioGeneratorData& settings)
    : steps_(MakeAndSaveScenario(game_, dice_, settings)) {}

bool ScenarioInTheMaking::GoOn() {
    return steps_.GoOn();
}

// Swaps the games, so this object then keeps the former running game until it is destroyed itself.
void ScenarioInTheMaking::Open() {
    TakeOver(game_, dice_);
}
