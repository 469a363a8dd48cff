/*
 * Times the scenario generator on three sets of settings, given as words and read anew in each
 * run. Log messages below warnings are held back during the measures; afterwards the threshold
 * goes to Info and the game data are reset.
 */
#include "base/log.h"
#include "core/persistence/game_data.h"
#include "generate.h"
#include "generator/pipeline.h"
#include "measurement.h"

namespace {

void Measure(Report& report) {
    Log::SetThreshold(Log::Level::Warning);
    const auto measure = [&report](const char* what, double aim, const QStringList& words) {
        // Each set starts at seed 1 and takes the next one in each run, so the time covers
        // different maps.
        int seed = 0;
        report.time(what, aim, [&] {
            ScenarioGeneratorData settings = ReadGeneratorSettings(words);
            settings.seed = ++seed;
            GenerateScenario(settings, false);
        });
    };
    measure("a war on 120 x 90 hexes", 500, {"sizeX=120", "sizeY=90"});
    measure("a war on 300 x 220 hexes", 3000, {"sizeX=300", "sizeY=220"});
    measure("the same with eight nations on islands", 4000,
            {"sizeX=300", "sizeY=220", "players=8", "isIsland=True", "citiesAmount=60"});
    Log::SetThreshold(Log::Level::Info);
    GameData::Instance().ResetData();
}

const Measurement kGenerator("generator", "a new war at one click", Measure);

}  // namespace
