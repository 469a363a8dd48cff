// From a player's settings to a whole scenario: the land, its towns and garrisons, its ways and rivers.
#pragma once

#include "base/random.h"
#include "base/steps.h"
#include "core/persistence/game_data.h"

struct ScenarioGeneratorData;
// Makes the scenario the running game. The same settings give the same scenario on every machine; the dice of
// the rules start from the seed.
void GenerateScenario(const ScenarioGeneratorData& settings);

// The same as a game of its own, in steps between which a window can answer. The scenario is written among
// the player's own maps, too.
class ScenarioInTheMaking {
  public:
    explicit ScenarioInTheMaking(const ScenarioGeneratorData& settings);

    bool GoOn();  // one step; false once all is done. Errors are thrown.
    const Steps& steps() const { return steps_; }
    void Open();  // once all is done: makes it the running game, and its dice those of the rules

  private:
    GameData game_;
    Random dice_{0};
    Steps steps_;
};
