// The rules by which a battle is played: the player's own or those of a locked game, without what its
// scenario leaves out.
#include "core/settings/rules.h"

#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "core/settings/why_off.h"
#include "core/world/map.h"
#include "ports/peers.h"

// Holds a full copy of the rules rather than a link to the settings, so later edits of ownRules
// don't reach a battle that has imposed its own.
static OfBattle<std::optional<Rules>> ofBattle;

// The reference can be written through: with no imposed rules, a change made here lands in the
// player's own rules.
Rules& Rules::now() {
    return *ofBattle ? **ofBattle : PlayerSettings::Instance().ownRules;
}

void Rules::Impose(const Rules& rules) {
    *ofBattle = rules;
}

void GameData::GenerateGameSettings(bool lockSaveFile) {
    gameSettings = lockSaveFile ? GameSettings{PlayerSettings::Instance().ownRules} : GameSettings();
    // Set after the assignment above, which replaces the whole object and would wipe the flag.
    gameSettings.saveLocked = lockSaveFile;
}

// `leftOut` gets the rules that the scenario has switched off.
static Rules RulesOf(const GameData& game, const Rules& ofPlayer, std::vector<LeftOutRule>& leftOut) {
    // Mail and realtime games use the rules stored in the game even when it isn't locked;
    // otherwise those of the player apply.
    const bool hasItsOwn = game.gameSettings.saveLocked || game.isPBEM || Peers::IsRealtimeMultiplayer();
    Rules rules = hasItsOwn ? game.gameSettings : ofPlayer;
    const auto leaveOut = [&](bool isLeftOut, bool& rule, const char* name, const char* reason) {
        // The exchange runs only for a rule that is left out, and reports it only if it was on:
        // manpower already off gives no entry.
        if (isLeftOut && std::exchange(rule, false)) leftOut.push_back({name, reason});
    };
    if (const Map* map = game.map.get()) {
        leaveOut(map->DisableManpower, rules.manpower, "tggl-manpower", "info-scenario disable manpower");
        leaveOut(map->DisableResearch || map->IsCampaign, rules.research, "tggl-research",
                 "info-scenario disable research");
        leaveOut(map->DisableUpkeep, rules.upkeep, "tggl-upkeep", "info-scenario disable upkeep");
    }
    return rules;
}

std::vector<LeftOutRule> GameData::ApplySessionRules() const {
    std::vector<LeftOutRule> leftOut;
    Rules::Impose(RulesOf(*this, PlayerSettings::Instance().ownRules, leftOut));
    return leftOut;
}

Refusal WhyOff(bool Rules::*rule, const char* offInSettings) {
    if (Rules::now().*rule) return {};
    // A trial run on a copy: the rule is switched on and the session's rules are worked out again.
    // If it stays on, the player's setting was the cause. In a locked game the wish is ignored, so
    // a rule that is off there stays off and the answer is "info-left out".
    Rules wished = PlayerSettings::Instance().ownRules;
    wished.*rule = true;
    std::vector<LeftOutRule> leftOut;
    return {RulesOf(GameData::Instance(), wished, leftOut).*rule ? offInSettings : "info-left out"};
}
