// What a scenario's name tells of its theatre.
#include "ai/phases.h"
#include "ai/situation.h"
#include "battle/landing_history.h"
#include "core/persistence/game_data.h"
#include "core/world/map.h"

// Each flag is set on its own and case is ignored, so "EUROPE" counts like "Europe", and a name
// with two of the words sets two flags.
void ReadScenarioName(Situation& s) {
    const Map& map = *GameData::Instance().map;
    const auto isNamed = [&map](const char* word) {
        return map.ScenarioName.contains(word, Qt::CaseInsensitive);
    };
    s.isEuropeScenario = isNamed("europe");
    s.isWorldScenario = isNamed("world");
    s.isPacificScenario = isNamed("pacific");
    s.isOfficialMapWithLandingControl = LandingHistory::IsFollowedOn(map);
}
