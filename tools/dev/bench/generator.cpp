/*
 * Times the making of new wars in two ways. Measure first has whole scenarios made in one call, on
 * maps of growing size, and then MeasureSteps drives one on the largest map step by step to find
 * the longest wait between two steps.
 */
#include "base/log.h"
#include "core/persistence/game_data.h"
#include "generate.h"
#include "generator/pipeline.h"
#include "measurement.h"

#include <QElapsedTimer>

namespace {

// How long the window waits while the largest land is made.
void MeasureSteps(Report& report) {
    ScenarioInTheMaking scenario(ReadGeneratorSettings({"sizeX=400", "sizeY=400"}));
    QElapsedTimer all, step;
    all.start();
    qint64 longest = 0;
    do {
        // Reads the step that the last GoOn() took. On the first pass the timer has not been
        // started, so it counts as 0.
        longest = std::max(longest, step.isValid() ? step.elapsed() : 0);
        step.start();
    } while (scenario.GoOn());
    report.value("a war on 400 x 400 hexes", double(all.elapsed()), "ms", 3000);
    report.value("its longest step", double(longest), "ms", 100);
}

void Measure(Report& report) {
    Log::SetThreshold(Log::Level::Warning);
    const auto measure = [&report](const char* what, double aim, const QStringList& words) {
        int seed = 0;
        report.time(what, aim, [&] {
            ScenarioGeneratorData settings = ReadGeneratorSettings(words);
            // A new seed for each run, so that the median covers different lands and not one lucky
            // map. Each measurement begins again at 1.
            settings.seed = ++seed;
            GenerateScenario(settings);
        });
    };
    measure("a war on 120 x 90 hexes", 500, {"sizeX=120", "sizeY=90"});
    measure("a war on 300 x 220 hexes", 3000, {"sizeX=300", "sizeY=220"});
    measure("the same with eight nations on islands", 4000,
            {"sizeX=300", "sizeY=220", "players=8", "isIsland=True", "citiesAmount=60"});
    MeasureSteps(report);
    Log::SetThreshold(Log::Level::Info);
    GameData::Instance().ResetData();
}

const Measurement kGenerator("generator", "a new war at one click", Measure);

}  // namespace
