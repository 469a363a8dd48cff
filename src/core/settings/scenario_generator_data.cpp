#include "core/settings/scenario_generator_data.h"

#include "core/persistence/record.h"

const RecordType& ScenarioGeneratorData::PlayerData::record() {
    static const RecordType type = RecordType::of<ScenarioGeneratorData::PlayerData>(
        "ScenarioGeneratorData+PlayerData", RecordType::Structure,
        {
            Field("country", &ScenarioGeneratorData::PlayerData::country),
            Field("faction", &ScenarioGeneratorData::PlayerData::faction),
            Field("isPlayingFirst", &ScenarioGeneratorData::PlayerData::isPlayingFirst),
            Field("isComputer", &ScenarioGeneratorData::PlayerData::isComputer),
        });
    return type;
}

const RecordType& ScenarioGeneratorData::record() {
    static const RecordType type = RecordType::of<ScenarioGeneratorData>(
        "ScenarioGeneratorData", RecordType::Class,
        {
            Field("seed", &ScenarioGeneratorData::seed),
            Field("hasSeed", &ScenarioGeneratorData::hasSeed),
            Field("playersData", &ScenarioGeneratorData::playersData).asArray(),
            Field("sizeX", &ScenarioGeneratorData::sizeX),
            Field("sizeY", &ScenarioGeneratorData::sizeY),
            Field("year", &ScenarioGeneratorData::year),
            Field("month", &ScenarioGeneratorData::month),
            Field("day", &ScenarioGeneratorData::day),
            Field("daysPerTurn", &ScenarioGeneratorData::daysPerTurn),
            Field("season", &ScenarioGeneratorData::season),
            Field("incomeMultiplier", &ScenarioGeneratorData::incomeMultiplier),
            Field("manpowerMultiplier", &ScenarioGeneratorData::manpowerMultiplier),
            Field("waterAmount", &ScenarioGeneratorData::waterAmount),
            Field("thickForestAmount", &ScenarioGeneratorData::thickForestAmount),
            Field("thinForestAmount", &ScenarioGeneratorData::thinForestAmount),
            Field("hillsAmount", &ScenarioGeneratorData::hillsAmount),
            Field("citiesAmount", &ScenarioGeneratorData::citiesAmount),
            Field("dunesAmount", &ScenarioGeneratorData::dunesAmount),
            Field("desertRockAmount", &ScenarioGeneratorData::desertRockAmount),
            Field("bocageAmount", &ScenarioGeneratorData::bocageAmount),
            Field("marshAmount", &ScenarioGeneratorData::marshAmount),
            Field("mountainAmount", &ScenarioGeneratorData::mountainAmount),
            Field("generateAirfields", &ScenarioGeneratorData::generateAirfields),
            Field("generateFactories", &ScenarioGeneratorData::generateFactories),
            Field("generateRoads", &ScenarioGeneratorData::generateRoads),
            Field("generateRailroads", &ScenarioGeneratorData::generateRailroads),
            Field("generateRivers", &ScenarioGeneratorData::generateRivers),
            Field("spawnUnits", &ScenarioGeneratorData::spawnUnits),
            Field("isIsland", &ScenarioGeneratorData::isIsland),
        });
    return type;
}
