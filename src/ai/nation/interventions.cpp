/*
 * Lets a nation enter a war on behalf of another that has lost towns. GoToWar collects the victims
 * from the map's victory points and offers them in turn to Intervene, stopping at the first one
 * that leads to action. A nation of the default faction may join a faction, while Germany and
 * Great Britain, once in another faction, may take on a human occupier directly. The helpers
 * report through their return value whether relations changed, and the sound and refresh at the
 * end depend on that.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/diplomacy/relation_news.h"
#include "battle/diplomacy/relations.h"
#include "battle/diplomacy/treaties.h"
#include "battle/turn/computers_turn.h"
#include "board/tile_go.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/kept_words.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "ports/sounds.h"

namespace {

using namespace Countries;

// Nations at war that have lost towns to a third nation, in the order in which the map names them.
std::vector<Player*> FindVictims(const Player& player) {
    OrderedMap<Player*, bool> isIntact;
    for (const Tile* town : Towns::now().victoryPoints) {
        const Tile& tile = *town;
        // Towns that can't be captured, or whose owner is missing or has no country, say nothing
        // about losses.
        if (!tile.Capturable || !tile.ownerPlayer || tile.ownerPlayer->Country.isEmpty()) continue;
        isIntact.insert(tile.ownerPlayer, true);
        const Symbol holder = tile.ownerPlayer->Country;
        // A town still in its original hands is no loss, and the nation's own conquests don't make
        // it a rescuer of those it took them from.
        if (tile.OriginalCountryOwner == holder || holder == player.Country) continue;
        // The original country may have no player in this game, in which case there is nobody to
        // help.
        if (Player* const loser = GameData::Instance().TryFindPlayerByCountry(tile.OriginalCountryOwner))
            isIntact[loser] = false;
    }
    std::vector<Player*> victims;
    for (const auto& [nation, intact] : isIntact) {
        // A nation that has lost towns but is no longer at war gets no help.
        if (!intact && nation->IsAtWar()) victims.push_back(nation);
    }
    return victims;
}

// A person, other than the victim itself, who holds towns of the victim's country.
Player* FindHumanOccupier(const Player& player, const Player& victim) {
    for (const Tile* town : Towns::now().victoryPoints) {
        const Tile& tile = *town;
        if (tile.OriginalCountryOwner == victim.Country && tile.OwnerName != player.Name &&
            tile.ownerPlayer && tile.ownerPlayer != &victim && !tile.ownerPlayer->IsComputer) {
            return tile.ownerPlayer;
        }
    }
    return nullptr;
}

QString Support(const Player& victim) {
    // The country goes in as a nation word between two text keys rather than being pasted into a
    // finished sentence.
    return WriteWords(
        {"relationship-support 1", {KeptWord::Nation, victim.Country}, "relationship-support 2"});
}

// Each country has its own list of victims, and the early returns keep the lists apart: the USA
// answers for the Philippines alone, whatever the later lines contain.
bool HelpsInPacific(Symbol country, Symbol victim) {
    if (country == USA) return victim == "Philippines";
    if (country == GreatBritain || country == "British Raj")
        return victim == GreatBritain || victim == "British Raj";
    if (country == "Netherlands" || country == France)
        return IsAnyOf(victim, {"Great Britain", "Netherlands", "France"});
    return IsAnyOf(country, {"New Zealand", "Australia"}) &&
           IsAnyOf(victim, {"Great Britain", "USA", "New Zealand", "Australia"});
}

bool HelpsInEurope(Symbol country, Symbol victim, bool isHeldByHuman) {
    if (country == "Belgium") return victim == "Netherlands" && isHeldByHuman;
    if (country != France && country != GreatBritain) return false;
    // Greece and France are helped whoever holds their towns. The smaller countries need a human
    // occupier, as the Netherlands do for Belgium's help above.
    return IsAnyOf(victim, {"Greece", "France"}) ||
           (isHeldByHuman && IsAnyOf(victim, {"Netherlands", "Belgium", "Luxembourg", "Norway"}));
}

// Returns true once the nation has changed faction, which tells GoToWar to stop. War isn't
// declared here, unlike in the two Defend functions.
bool LeaveNeutrality(const Situation& situation, Player& player, const Player& victim, bool isHeldByHuman) {
    const Symbol country = player.Country;
    // The Pacific list counts only in a Pacific scenario, while the European one is asked in all
    // of them.
    if ((situation.isPacificScenario && HelpsInPacific(country, victim.Country)) ||
        HelpsInEurope(country, victim.Country, isHeldByHuman)) {
        ChangeFactionWithNews(player, "Allies");
        TellAll(player.Country, victim.Country, Support(victim), {&victim});
        return true;
    }
    // This path is for the Soviet Union alone, and it needs a person holding towns of the victim's
    // country.
    if (country != SovietUnion || !isHeldByHuman || !IsAnyOf(victim.Country, {"Estonia", "Latvia"}))
        return false;
    ChangeFactionWithNews(player, "Communists");
    TellAll(player.Country, victim.Country, "relationship-claim tolerance", {&victim});
    return true;
}

bool DefendSweden(Player& player, Player& victim, Player& occupier) {
    // An existing relation between the two rules this out, so Germany doesn't step in for a Sweden
    // with which it already has ties.
    if (victim.Country != "Sweden" || !victim.noRelationWithCurrentPlayer) return false;
    AddWarWith(player, occupier, true);
    AddAllianceWith(player, victim);
    TellAll(player.Country, victim.Country, "relationship-claim tolerance", {&victim, &occupier});
    return true;
}

bool DefendNorway(Player& player, Player& victim, Player& occupier) {
    if (victim.Country != "Norway" || player.IsAtWarWith(&victim)) return false;
    const bool isAtWar = player.IsAtWarWith(&occupier), isAllied = player.IsAlliedWith(&victim);
    // With both the war and the alliance in place there is nothing left to do. Returning false
    // avoids repeating the news each turn and lets GoToWar try the next victim.
    if (isAtWar && isAllied) return false;
    // Just the missing half is added: if Great Britain is already fighting the occupier, only the
    // alliance with Norway is new.
    if (!isAtWar) AddWarWith(player, occupier, true);
    if (!isAllied) AddAllianceWith(player, victim);
    TellAll(player.Country, victim.Country, Support(victim), {&victim, &occupier});
    return true;
}

bool Intervene(const Situation& situation, Player& player, Player& victim) {
    Player* const occupier = FindHumanOccupier(player, victim);
    // Neutral nations are handled before the test for null, because some of them act without a
    // human occupier.
    if (player.Faction == Player::DEFAULT_FACTION)
        return LeaveNeutrality(situation, player, victim, occupier != nullptr);
    // Must stay ahead of the two calls below, which take the occupier by reference.
    if (!occupier) return false;
    if (player.Country == Germany) return DefendSweden(player, victim, *occupier);
    return player.Country == GreatBritain && DefendNorway(player, victim, *occupier);
}

}  // namespace

// The nation comes to the help of one victim a turn.
void GoToWar(Situation& situation) {
    Player& player = *situation.player;
    // Without the historical rules, or without a record of the towns at the start, nobody
    // intervenes.
    if (!Rules::now().historicalFocus || Turn::now().townsAtStart.empty()) return;
    for (Player* victim : FindVictims(player)) {
        // A victim for whom nothing happens doesn't use up the turn; the next one is tried.
        if (!Intervene(situation, player, *victim)) continue;
        // Reached only after relations have really changed, so the flag for the enemy's towns is
        // raised and the sound goes out to the peers once at most per call.
        ComputersTurn::now().needToRefreshEnemyVPs = true;
        Sounds::PlayUISound("Declare war");
        Peers::Tell(Calls::PlaySound{0, 0, "Declare war", "UI"});
        ShowNewRelations(false);
        return;
    }
}
