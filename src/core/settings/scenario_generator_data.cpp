/*
 * Describes the scenario generator's settings to the persistence layer and supplies the set used
 * when a player has none stored. Each record() pairs field names with the members they stand for,
 * with a separate description for the players nested in the settings. CreateDefault stands apart
 * from both and builds a new value with a new seed at each call.
 */
#include "core/settings/scenario_generator_data.h"

#include "core/persistence/record.h"

#include <QUuid>

// The description is a local static: built at the first call, then shared by later ones, so
// callers may keep the reference.
const RecordType& ScenarioGeneratorData::PlayerData::record() {
    // The names are text of their own, so renaming a C++ member doesn't rename the field. This
    // type is registered as a Structure, while the settings around it are a Class.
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
    // A member added to the struct needs an entry here too, or the record doesn't know it.
    // playersData is the one vector among them and is marked with asArray.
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
            Field("isFreeForAll", &ScenarioGeneratorData::isFreeForAll),
        });
    return type;
}

// Loading the settings calls this when the stored ones hold no generator data. The initialisers
// must keep the order in which the struct declares its members, as C++ demands.
ScenarioGeneratorData ScenarioGeneratorData::CreateDefault() {
    // The seed is the first 32 bits of a random UUID. They are unsigned, so the cast turns the
    // upper half of the range negative: 4294967295 becomes -1. Members not named here keep the
    // values from their declaration: dunes, desert rock and bocage are 0, and the map is neither
    // an island nor free for all. Neither player is marked as a computer, and only the first is
    // marked as playing first.
    return {
        .seed = static_cast<int32_t>(QUuid::createUuid().data1),
        .hasSeed = true,
        .playersData = {{.country = "Nazi Germany", .faction = "Axis", .isPlayingFirst = true},
                        {.country = "Soviet Union", .faction = "Communists"}},
        .sizeX = 50,
        .sizeY = 50,
        .year = 1941,
        .month = 6,
        .day = 22,
        .daysPerTurn = 1,
        .season = "Summer",
        .incomeMultiplier = 3,
        .manpowerMultiplier = 3,
        .waterAmount = 30,
        .thickForestAmount = 25,
        .thinForestAmount = 25,
        .hillsAmount = 10,
        .citiesAmount = 25,
        .marshAmount = 5,
        .mountainAmount = 15,
        .generateAirfields = true,
        .generateFactories = true,
        .generateRoads = true,
        .generateRailroads = true,
        .generateRivers = true,
        .spawnUnits = true,
    };
}
