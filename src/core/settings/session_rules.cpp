// The rules under which a game is played: the player's own, a game's over them, and what a scenario does
// without. Only the first are ever stored with the settings, since the others stand beside them.
#include "core/persistence/game_data.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "ports/peers.h"

namespace {

// Ties a field of Rules to its counterpart in PlayerSettings. The shared T makes the compiler
// refuse a pair of a switch and a number.
template <typename T>
struct SameRule {
    T Rules::*ofGame;
    Rule<T> PlayerSettings::*ofPlayer;
};

// The names on the two sides can differ, as research and TechTree do, so the pairs are written
// out. A rule missing from these tables would be neither read, stored with a locked game, laid
// over nor released.
constexpr SameRule<bool> kSwitches[] = {
    {&Rules::historicalFocus, &PlayerSettings::ISHistoricalFocus},
    {&Rules::fogOfWar, &PlayerSettings::IsFogOfWar},
    {&Rules::research, &PlayerSettings::TechTree},
    {&Rules::manpower, &PlayerSettings::Manpower},
    {&Rules::policies, &PlayerSettings::Policies},
    {&Rules::weather, &PlayerSettings::IsWeather},
    {&Rules::partisans, &PlayerSettings::Partisans},
    {&Rules::realisticPlanes, &PlayerSettings::RealisticPlanes},
    {&Rules::overrun, &PlayerSettings::Overrun},
    {&Rules::morale, &PlayerSettings::IsMorale},
    {&Rules::productionTakesTime, &PlayerSettings::ProductionTakesTime},
    {&Rules::infiniteAmmoAndFuel, &PlayerSettings::IsInfiniteAmmoAndFuel},
    {&Rules::complexSupplies, &PlayerSettings::ComplexSupplies},
    {&Rules::planeMoveAfterAttack, &PlayerSettings::OneMoreTilePlanes},
    {&Rules::zoneOfControl, &PlayerSettings::ZoneOfControl},
    {&Rules::upkeep, &PlayerSettings::Upkeep},
    {&Rules::damageReductionRepeatedAttacks, &PlayerSettings::DamageReductionRepeatedAttacks},
    {&Rules::finiteManpower, &PlayerSettings::FiniteManpower},
    {&Rules::prototypesDisabled, &PlayerSettings::PrototypesDisabled},
    {&Rules::noAAsupportDuringAirFight, &PlayerSettings::NoAAsupportDuringAirFight},
    {&Rules::stricterFogOfWar, &PlayerSettings::StricterFogOfWar},
};
// Numbers need a table of their own, since an array holds a single T.
constexpr SameRule<int32_t> kValues[] = {
    {&Rules::difficulty, &PlayerSettings::DifficultyLevel},
    {&Rules::winterDamage, &PlayerSettings::WinterDamageValue},
    {&Rules::randomDamage, &PlayerSettings::RandomDamageModifier},
};

// The visitor is called with both bool and int32_t members, so it has to be a generic lambda.
template <typename Visit>
void ForEachRule(Visit visit) {
    for (const auto& [ofGame, ofPlayer] : kSwitches) visit(ofGame, ofPlayer);
    for (const auto& [ofGame, ofPlayer] : kValues) visit(ofGame, ofPlayer);
}

// Registered at program start. Moving from one game straight to another doesn't trigger it, which
// is why ApplySessionRules drops the old rules itself.
const auto kEndOfSession = Scenes::onChanged.Add([](Scene, Scene to) {
    if (to != Scene::Game) PlayerSettings::DropGameSettings();
});

}  // namespace

const Rules& Rules::now() {
    // One shared object, filled anew at each call: a reference kept from earlier shows the new
    // values after the next call. Copy it to compare two states.
    static Rules rules;
    ForEachRule([](auto ofGame, auto ofPlayer) { rules.*ofGame = PlayerSettings::Instance().*ofPlayer; });
    return rules;
}

GameSettings GameSettings::Of(const PlayerSettings& settings) {
    GameSettings game;
    // Takes the player's own value rather than the one in force, so a game being locked doesn't
    // inherit what another game laid over the settings.
    ForEachRule([&](auto ofGame, auto ofPlayer) { game.*ofGame = (settings.*ofPlayer).own; });
    return game;
}

void PlayerSettings::ApplyGameSettings(const GameSettings& gameSettings) {
    ForEachRule([&](auto ofGame, auto ofPlayer) { (Instance().*ofPlayer).LayOver(gameSettings.*ofGame); });
}

void PlayerSettings::DropGameSettings() {
    ForEachRule([](auto, auto ofPlayer) { (Instance().*ofPlayer).Release(); });
}

void GameData::GenerateGameSettings(bool lockSaveFile) {
    gameSettings = lockSaveFile ? GameSettings::Of(PlayerSettings::Instance()) : GameSettings();
    gameSettings.saveLocked = lockSaveFile;
}

std::vector<QString> GameData::ApplySessionRules() const {
    PlayerSettings& settings = PlayerSettings::Instance();
    // Comes first, so that a game without rules of its own doesn't keep those of the game before
    // it.
    PlayerSettings::DropGameSettings();
    if (gameSettings.saveLocked || isPBEM || Peers::IsRealtimeMultiplayer()) {
        PlayerSettings::ApplyGameSettings(gameSettings);
    }
    std::vector<QString> switchedOff;
    const auto forbid = [&](bool isForbidden, Rule<bool>& rule, const char* text) {
        if (!isForbidden) return;
        // Asked before Forbid, so the list names only rules that were on until now. With manpower
        // on in a locked game and DisableManpower set, its text is added even if the player's own
        // switch is off.
        if (rule) switchedOff.push_back(text);
        rule.Forbid();
    };
    // Follows the game's rules, so that the scenario has the last word over them. A campaign map
    // goes without research even when DisableResearch isn't set.
    if (map) {
        forbid(map->DisableManpower, settings.Manpower, "info-scenario disable manpower");
        forbid(map->DisableResearch || map->IsCampaign, settings.TechTree, "info-scenario disable research");
        forbid(map->DisableUpkeep, settings.Upkeep, "info-scenario disable upkeep");
    }
    return switchedOff;
}
