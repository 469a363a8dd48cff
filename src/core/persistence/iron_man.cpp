// Whether the game counts as played in iron-man mode.
#include "core/content/mod_base.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/world/map.h"

namespace {

using Reasons = InvalidIronManReasons;

void AddRules(std::vector<Reasons>& reasons) {
    const Rules& rules = Rules::now();
    // True means that the rule speaks against the mode, which is why options that must be on are
    // negated. Each row can add its reason once, in the order of the table.
    const std::pair<bool, Reasons> tests[] = {
        {!rules.fogOfWar, Reasons::FOW},
        {!rules.complexSupplies, Reasons::REALISTIC_SUPPLIES},
        {rules.infiniteAmmoAndFuel, Reasons::INFINITE_AMMO_FUEL},
        {rules.difficulty <= 1, Reasons::DIFFICULTY},
        {!rules.weather, Reasons::WEATHER},
        {!rules.zoneOfControl, Reasons::ZOC},
        {!rules.upkeep, Reasons::UPKEEP},
        {!rules.productionTakesTime, Reasons::PRODUCTION_TAKES_TIME},
        {!rules.historicalFocus, Reasons::HISTORICAL_FOCUS},
    };
    for (const auto& [isBroken, reason] : tests) {
        if (isBroken) reasons.push_back(reason);
    }
}

// Human players of hostile ideologies in one game could play into each other's hands.
bool AreIdeologiesMixed(const std::vector<std::shared_ptr<Player>>& players) {
    // Each group is one bit. The first two ideologies share a bit and may be played together; an
    // ideology that isn't listed joins no group.
    static const std::unordered_map<Symbol, int> kGroups = {
        {"Fascism", 1}, {"National Socialism", 1}, {"Democracy", 2}, {"Communism", 4}};
    int groups = 0;
    for (const std::shared_ptr<Player>& player : players) {
        // This has to run before the ideology is read. It works on the shared players, so even the
        // const check of the mode reaches into them.
        player->SetupIdeology();
        const auto group = kGroups.find(player->Ideology);
        if (!player->IsComputer && group != kGroups.end()) groups |= group->second;
    }
    // Clearing the lowest bit leaves something only if two groups are present: 1 gives 1 & 0 = 0,
    // while 1 and 2 give 3 & 2 = 2. No group at all gives 0 too.
    return (groups & (groups - 1)) != 0;
}

void AddScenarioSetup(const std::vector<std::shared_ptr<Player>>& players, std::vector<Reasons>& reasons) {
    const auto has = [&players](auto test) {
        return std::any_of(players.begin(), players.end(), [&](const auto& player) { return test(*player); });
    };
    const bool tests[] = {
        !has([](const Player& player) { return !player.IsComputer; }),
        !has([](const Player& player) { return player.IsComputer; }),
        AreIdeologiesMixed(players),
        has([](const Player& player) {
            return player.IsComputer ? player.IncomeModifier < 10 : player.IncomeModifier > 10;
        }),
    };
    // The same reason is added once for each test that holds. Two humans of groups 1 and 2 without
    // a computer player, all incomes at 10, add it twice.
    reasons.insert(reasons.end(), std::count(std::begin(tests), std::end(tests), true),
                   Reasons::SCENARIO_SETUP);
}

}  // namespace

bool GameData::IsIronManModeON(std::vector<InvalidIronManReasons>& reasonsAgainst) const {
    // The list is emptied first and then gathers all reasons without stopping at the first, so a
    // caller can show them together.
    reasonsAgainst.clear();
    if (violatedIronmanRule) reasonsAgainst.push_back(Reasons::VIOLATED_RULE);
    AddRules(reasonsAgainst);
    if (map && !map->IsOfficial) reasonsAgainst.push_back(Reasons::OFFICIAL_MAP);
    // An empty list would count both as lacking humans and as lacking computer players.
    if (!listOfPlayers.empty()) AddScenarioSetup(listOfPlayers, reasonsAgainst);
    const auto& mods = ModBase::activeMods;
    if (std::any_of(mods.begin(), mods.end(), [](const auto& mod) { return mod->HasGameplayImpact(); })) {
        reasonsAgainst.push_back(Reasons::MODS);
    }
    return reasonsAgainst.empty();
}
