/*
 * Decides whether a computer nation should treat another country as a target. ShouldWeAttackPlayer
 * settles the plain cases first, such as a war under way, an alliance or a truce, and then asks
 * either the calendar of historical wars or, without historical focus, the balance of incomes
 * alone. The flags on the players are relative to the current player, so the situation must be
 * that nation's own.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/world/map.h"

namespace {

using namespace Countries;

Player* FindNation(Symbol country) {
    return GameData::Instance().TryFindPlayerByCountry(country);
}

// Whether the nation's side is half as strong again as the victim and all enemies at hand.
bool IsStrongEnough(const Situation& situation, Symbol country) {
    // Incomes stand for strength. The victim's is added to those of the enemies already at war,
    // and only once if it is one of them. Ours of 900 against enemies of 400 and a victim of 200
    // is just enough, as 600 * 1.5 is 900.
    int64_t ours = 0, theirs = 0;
    for (const auto& [player, income] : situation.incomes) {
        if (player->isAlliedWithCurrentPlayer) {
            ours += income;
        } else if (player->isAtWarWithCurrentPlayer || player->Country == country) {
            theirs += income;
        }
    }
    return float(theirs) * 1.5f <= float(ours);
}

// Germany's friends follow it into its wars.
bool IsGermanyAtWarWith(const Player& player, const Player& target) {
    const Player* const germany = FindNation(Germany);
    // Being allied isn't enough: the two must share a Faction as well. When Germany isn't found
    // the answer is no.
    return germany && germany->isAlliedWithCurrentPlayer && germany->Faction == player.Faction &&
           germany->IsAtWarWith(&target);
}

bool IsBarbarossaOpen(const Situation& situation) {
    int64_t alliance = 0, enemies = 0, soviets = 0;
    for (const auto& [player, income] : situation.incomes) {
        if (player->isAlliedWithCurrentPlayer) alliance += income;
        if (player->isAtWarWithCurrentPlayer) enemies += income;
        if (player->Country == SovietUnion) soviets += income;
    }
    // Enemies and Soviets are each compared with the alliance but not added up. An alliance of
    // 1,000 may go ahead against 800 and 900, where IsStrongEnough would ask for 2,550.
    return enemies < alliance && soviets < alliance;
}

bool IsAnyAllyAtWarWith(const Player& player, const Player& target) {
    const auto& players = GameData::Instance().listOfPlayers;
    return std::any_of(players.begin(), players.end(), [&](const auto& other) {
        return player.AlliedPlayers && player.AlliedPlayers->contains(other->Name) &&
               other->IsAtWarWith(&target);
    });
}

// The wars of history: the attacker may begin one in these days, if he is strong enough.
struct War {
    Symbol attacker;
    Symbol target;
    Date from;
    // The day of `until` itself is out. As the rows below fill the fields by position, one that
    // sets needsStrength to false has to spell out the end date too.
    Date until{9999, 1, 1};
    bool needsStrength = true;
};

const std::vector<War>& HistoricalWars() {
    // Built on the first call and kept from then on. A pair of countries may have several rows, as
    // with the Soviet Union and Finland, where no row applies from 13 March 1940 to 1 June 1941.
    static const std::vector<War> wars = [] {
        std::vector<War> list{{Germany, "Denmark", {1940, 4, 1}},
                              {Germany, "Norway", {1940, 5, 1}},
                              {Germany, "Netherlands", {1940, 5, 9}},
                              {Germany, France, {1940, 6, 1}},
                              {Germany, "Belgium", {1940, 6, 1}},
                              {Germany, "Luxembourg", {1940, 6, 1}},
                              {Germany, GreatBritain, {1941, 4, 2}},
                              {Germany, Canada, {1941, 4, 2}},
                              {Germany, Yugoslavia, {1941, 4, 1}},
                              {Germany, "Greece", {1941, 4, 1}},
                              {Germany, USA, {1941, 12, 11}},
                              {Germany, VichyFrance, {1942, 12, 1}},
                              {SovietUnion, Poland, {1939, 9, 17}},
                              {SovietUnion, Finland, {1939, 11, 30}, {1940, 3, 13}},
                              {SovietUnion, Finland, {1941, 6, 2}, {1944, 9, 4}},
                              {SovietUnion, "Lithuania", {1940, 6, 1}},
                              {SovietUnion, "Estonia", {1940, 6, 1}},
                              {SovietUnion, "Latvia", {1940, 6, 1}},
                              {SovietUnion, Japan, {1945, 8, 7}, {1960, 8, 7}},
                              {SovietUnion, "Manchukuo", {1945, 8, 7}, {1960, 8, 7}},
                              {SovietUnion, "Iran", {1941, 8, 25}, {9999, 1, 1}, false},
                              {Italy, Yugoslavia, {1941, 4, 1}, {9999, 1, 1}, false},
                              {Italy, "Greece", {1940, 10, 28}, {9999, 1, 1}, false},
                              {Italy, VichyFrance, {1942, 12, 1}},
                              {GreatBritain, "Iraq", {1941, 5, 3}, {9999, 1, 1}, false},
                              {GreatBritain, "Iran", {1941, 8, 25}, {9999, 1, 1}, false},
                              {GreatBritain, VichyFrance, {1944, 6, 1}, {9999, 1, 1}, false},
                              {USA, VichyFrance, {1942, 11, 1}, {9999, 1, 1}, false}};
        for (const char* target :
             {"USA", "Great Britain", "Thailand", "British Raj", "Australia", "New Zealand", "Netherlands",
              "Philippines", "Mongolia", "France", "Portugal"}) {
            list.push_back({Japan, target, {1941, 12, 8}});
        }
        return list;
    }();
    return wars;
}

bool IsHistoricalVictim(const Situation& situation, const Player& target) {
    const Player& player = *situation.player;
    const Symbol country = player.Country, victim = target.Country;
    const Date date = GameData::Instance().map->Date;
    const bool hasOwnWars = country == Germany || country == SovietUnion || country == Italy ||
                            country == Japan || country == GreatBritain || country == USA;
    // Nations outside these six have no rows in the table, and Italy has none against the Soviet
    // Union, so they follow Germany instead.
    if (!hasOwnWars || (country == Italy && victim == SovietUnion)) return IsGermanyAtWarWith(player, target);
    // This pair has no row either and must be settled before the table is searched, by its own
    // date and its own test of strength.
    if (country == Germany && victim == SovietUnion)
        return date >= Date(1941, 6, 22) && IsBarbarossaOpen(situation);
    const bool isWestern = country == GreatBritain || country == USA;
    // An ally's war with Vichy France is enough at any date and strength; without one, the table
    // decides.
    if (isWestern && victim == VichyFrance && IsAnyAllyAtWarWith(player, target)) return true;
    return std::any_of(HistoricalWars().begin(), HistoricalWars().end(), [&](const War& war) {
        return war.attacker == country && war.target == victim && date >= war.from && date < war.until &&
               (!war.needsStrength || IsStrongEnough(situation, victim));
    });
}

}  // namespace

bool ShouldWeAttackPlayer(const Situation& situation, Symbol country) {
    const Player* const target = FindNation(country);
    if (!target) return false;
    // A war under way is checked first, so neither a truce nor StandsInForFriend keeps the nation
    // from going on with it; they only hold back new ones.
    if (target->isAtWarWithCurrentPlayer) return true;
    if (target->isAlliedWithCurrentPlayer || situation.player->HasTruceWith(*target)) return false;
    if (StandsInForFriend(*situation.player)) return false;
    return Rules::now().historicalFocus ? IsHistoricalVictim(situation, *target)
                                        : IsStrongEnough(situation, country);
}
