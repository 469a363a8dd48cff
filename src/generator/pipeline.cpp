#include "generator/pipeline.h"

#include "base/files.h"
#include "base/log.h"
#include "base/random.h"
#include "core/persistence/game_data.h"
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

#include <algorithm>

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

void InitializeMap(const Settings& settings) {
    using L = LocalizationManager;
    auto map = std::make_shared<Map>(settings.sizeX, settings.sizeY);
    map->Date = Date(settings.year, settings.month, settings.day);
    map->NumberOfDaysThatGoesByPerTurn = settings.daysPerTurn;
    map->GenerateDefaultWeatherTable();  // its forecasts follow from the days a turn
    map->turnCount = 1;
    map->ScenarioName = Captioned(L::Translate("txt-scenario"), L::GetLocalizedShortDate(map->Date));
    Game().map = std::move(map);
    RuntimeScenarioGenerator::Generate(CreateGenerationRequest(settings));
    Utils::UpdateTilesData(*Game().map, kKeepYields);
}

void GiveMoneyToPlayers() {
    constexpr int32_t kRounds = 5;  // of its income
    for (const auto& player : Game().listOfPlayers) {
        int32_t income = 0;
        for (const auto& tile : Game().map->TilesTable) {
            if (tile->IsVictoryPoint && tile->OwnerName == player->Name)
                income += tile->MoneyProductionPerTurn;
        }
        player->MoneyAmount = kRounds * income;
    }
}

void GenerateRoads() {
    RoadGenerator::GenerateRoads(*Game().map);
    Utils::UpdateTilesData(*Game().map, kKeepYields);
}

void GenerateRailroads() {
    constexpr int kNodesPerRailroad = 5;
    Map& map = *Game().map;
    const auto isNode = [](const auto& tile) { return RailroadGenerator::IsMajorRailroadNode(tile.get()); };
    const auto nodes = int(std::count_if(map.TilesTable.begin(), map.TilesTable.end(), isNode));
    if (map.Date.year() < kFirstRailways || nodes < 2) return;
    const int target = Random::rules().range(1, nodes / kNodesPerRailroad + 1);
    RailroadGenerator::GenerateRailroads(map, target, RailroadGenerator::IsMajorRailroadNode);
    Utils::UpdateTilesData(*Game().map, kKeepYields);
}

void GenerateRivers() {
    constexpr int kHexesPerRiver = 250;
    Map& map = *Game().map;
    const int target = Random::rules().range(1, std::max(map.SizeX * map.SizeY / kHexesPerRiver, 1));
    GenerateOpenRivers(map, target);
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

void GenerateScenario(const ScenarioGeneratorData& settings, bool isFreeForAll) {
    ResetGameDataForGeneration(settings, isFreeForAll);
    Random::rules().seed(static_cast<uint32_t>(settings.seed));
    Log::Info(QString("Scenario generator seed: %1").arg(settings.seed));
    InitializeMap(settings);
    GiveMoneyToPlayers();
    if (settings.spawnUnits) SpawnGarrisons(Game());
    if (settings.generateRoads) GenerateRoads();
    if (settings.generateRailroads) GenerateRailroads();
    if (settings.generateRivers) GenerateRivers();
    ScenarioTerrainStage::FinalizeBiomesAfterRivers(*Game().map, CreateGenerationRequest(settings));
    PrepareScenarioForRuntime();
    Utils::UpdateTilesData(*Game().map, kKeepYields);
}

void SaveScenario() {
    const Date now = Date::now();
    const auto digits = [](int number) { return QString("%1").arg(number, 2, 10, QChar('0')); };
    const QString name = QString("New scenario - %1-%2-%3 %4h%5")
                             .arg(digits(now.day()), digits(now.month()))
                             .arg(now.year(), 4, 10, QChar('0'))
                             .arg(digits(now.hour()), digits(now.minute()));
    const QString folder = Files::DataFolder() + "/Maps/";
    QString& file = Game().map->FileName;
    file = name;
    for (int copy = 2; QFileInfo::exists(folder + file + GameData::EXTENSION_NAME); ++copy) {
        file = QString("%1 (%2)").arg(name).arg(copy);
    }
    Game().SaveAsScenarioFile(file);
}
