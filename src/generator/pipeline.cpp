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
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"

#include <QFileInfo>
#include <QScopeGuard>

#include <algorithm>
#include <chrono>
#include <unordered_map>

namespace {

using Settings = ScenarioGeneratorData;

constexpr bool kKeepYields = true;
constexpr int kFirstRailways = 1900;  // year

GameData& Game() {
    return GameData::Instance();
}

void ResetGameDataForGeneration(const Settings& settings, bool isFreeForAll) {
    std::vector<std::shared_ptr<Player>> players;
    for (const auto& wanted : settings.playersData) {
        auto player = std::make_shared<Player>(QString("Player%1").arg(players.size() + 1));
        player->Country = wanted.country;
        player->Faction = isFreeForAll ? wanted.country : wanted.faction;
        player->IsPlayingFirst = wanted.isPlayingFirst;
        player->IsComputer = wanted.isComputer;
        player->SetDefaultIncomeModifier();
        players.push_back(std::move(player));
    }
    GameData::ResetForScenarioCreation(std::move(players));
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

Steps InitializeMap(const Settings& settings) {
    using L = LocalizationManager;
    auto map = std::make_shared<Map>(settings.sizeX, settings.sizeY);
    map->Date = Date(settings.year, settings.month, settings.day);
    map->NumberOfDaysThatGoesByPerTurn = settings.daysPerTurn;
    map->GenerateDefaultWeatherTable();  // its forecasts follow from the days a turn
    map->turnCount = 1;
    map->ScenarioName = Captioned(L::Translate("txt-scenario"), L::GetLocalizedShortDate(map->Date));
    Game().map = std::move(map);
    co_yield Steps::Until(1, RuntimeScenarioGenerator::MakeLand(CreateGenerationRequest(settings)));
    Utils::UpdateTilesData(*Game().map, kKeepYields);
}

void GiveMoneyToPlayers() {
    constexpr int32_t kRounds = 5;  // of its income
    std::unordered_map<Symbol, int32_t> incomes;
    for (const auto& tile : Game().map->TilesTable) {
        if (tile->IsVictoryPoint) incomes[tile->OwnerName] += tile->MoneyProductionPerTurn;
    }
    for (const auto& player : Game().listOfPlayers) player->MoneyAmount = kRounds * incomes[player->Name];
}

Steps GenerateRoads() {
    co_yield Steps::Until(1, RoadGenerator::LayRoads(*Game().map));
    Utils::UpdateTilesData(*Game().map, kKeepYields);
}

Steps GenerateRailroads() {
    constexpr int kNodesPerRailroad = 5;
    Map& map = *Game().map;
    const auto isNode = [](const auto& tile) { return RailroadGenerator::IsMajorRailroadNode(tile.get()); };
    const auto nodes = int(std::count_if(map.TilesTable.begin(), map.TilesTable.end(), isNode));
    if (map.Date.year() < kFirstRailways || nodes < 2) co_return;
    const int target = Random::rules().range(1, nodes / kNodesPerRailroad + 1);
    std::vector<Tile*> tiles;
    const RailroadGenerator::NodeFilter joins = RailroadGenerator::IsMajorRailroadNode;
    co_yield Steps::Until(1, RailroadGenerator::LayRailroads(map, target, tiles, joins));
    Utils::UpdateTilesData(map, kKeepYields);
}

Steps GenerateRivers() {
    constexpr int kHexesPerRiver = 250;
    Map& map = *Game().map;
    const int target = Random::rules().range(1, std::max(map.SizeX * map.SizeY / kHexesPerRiver, 1));
    co_yield Steps::Until(1, LayOpenRivers(map, target));
    Utils::UpdateTilesData(map, kKeepYields);
}

// The battle works these out by itself.
void PrepareScenarioForRuntime() {
    for (const auto& tile : Game().map->TilesTable) {
        tile->neighbours.clear();
        tile->landAreaIndex = tile->seaAreaIndex = tile->riverAreaIndex = std::nullopt;
        tile->isPartOfArea = false;
        tile->ownerPlayer = tile->terrainOwner = nullptr;
    }
}

}  // namespace

static Steps MakeScenario(Settings settings, bool isFreeForAll) {
    ResetGameDataForGeneration(settings, isFreeForAll);
    Random::rules().seed(static_cast<uint32_t>(settings.seed));
    Log::Info(QString("Scenario generator seed: %1").arg(settings.seed));
    co_yield Steps::Until(0.42, InitializeMap(settings), "txt-terrain");
    GiveMoneyToPlayers();
    if (settings.spawnUnits) SpawnGarrisons(Game());
    co_yield 0.43;
    if (settings.generateRoads) co_yield Steps::Until(0.7, GenerateRoads(), "txt-roads");
    if (settings.generateRailroads) co_yield Steps::Until(0.9, GenerateRailroads(), "txt-railways");
    if (settings.generateRivers) co_yield Steps::Until(0.97, GenerateRivers(), "txt-rivers");
    ScenarioTerrainStage::FinalizeBiomesAfterRivers(*Game().map, CreateGenerationRequest(settings));
    co_yield 0.99;
    PrepareScenarioForRuntime();
    Utils::UpdateTilesData(*Game().map, kKeepYields);
}

void GenerateScenario(const ScenarioGeneratorData& settings, bool isFreeForAll) {
    MakeScenario(settings, isFreeForAll).Finish();
}

// Among the player's own maps, under a name made of the local time
static QString ChooseFile() {
    const Date now = Date::now();
    const auto digits = [](int number) { return QString("%1").arg(number, 2, 10, QChar('0')); };
    const QString name = QString("New scenario - %1-%2-%3 %4h%5")
                             .arg(digits(now.day()), digits(now.month()))
                             .arg(now.year(), 4, 10, QChar('0'))
                             .arg(digits(now.hour()), digits(now.minute()));
    const auto pathOf = [](const QString& file) {
        return Files::DataFolder() + "/Maps/" + file + GameData::EXTENSION_NAME;
    };
    QString& file = Game().map->FileName;
    file = name;
    for (int copy = 2; QFileInfo::exists(pathOf(file)); ++copy) file = QString("%1 (%2)").arg(name).arg(copy);
    return pathOf(file);
}

static Steps SaveScenario() {
    using namespace std::chrono_literals;
    const QString path = ChooseFile();
    auto drop = qScopeGuard([&path] {  // nobody waits for it any more
        Utils::FinishSaves();
        QFile::remove(path);
    });
    std::future<void> written = Game().SaveDataAsync(path);
    while (written.wait_for(5ms) != std::future_status::ready) co_yield 0;
    written.get();
    drop.dismiss();
}

static Steps MakeAndSaveScenario(Settings settings, bool isFreeForAll) {
    co_yield Steps::Until(0.95, MakeScenario(settings, isFreeForAll));
    co_yield Steps::Until(1, SaveScenario(), "btn-save");
}

ScenarioInTheMaking::ScenarioInTheMaking(const ScenarioGeneratorData& settings, bool isFreeForAll)
    : steps_(MakeAndSaveScenario(settings, isFreeForAll)) {}

bool ScenarioInTheMaking::GoOn() {
    Exchange();
    const auto back = qScopeGuard([this] { Exchange(); });
    return steps_.GoOn();
}

void ScenarioInTheMaking::Exchange() {
    std::swap(GameData::Instance(), game_);
    std::swap(Random::rules(), dice_);
}
