/*
 * Reckons and carries out war and peace between two nations. AskWar and AskPeace only set the
 * terms; DeclareWar and SignPeace ask them again and change nothing when they are refused. A
 * declaration settles the target's new side first, then takes a neutral attacker out of
 * neutrality, then moves the target, and last brings the attacker's friends into the war.
 * ForecastWar uses the same SideOfAttacked without changing anything, so the preview follows the
 * deed. Peace leaves a truce behind, and that truce puts a fee on the next war.
 */
#include "base/numbers.h"
#include "base/random.h"
#include "battle/diplomacy/relation_news.h"
#include "battle/diplomacy/relations.h"
#include "battle/diplomacy/treaties.h"
#include "battle/events/unread_messages.h"
#include "battle/turn/deed.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/sounds.h"

Terms AskWar(const Player& player, const Player& target) {
    if (!player.HasTruceWith(target)) return {};
    // Only a broken truce has a fee: one turn's income of both nations, say 300 + 200 = 500, which
    // DeclareWar pays to the target. The sum is made in 64 bits, and a negative one counts as 0.
    const int64_t incomes = int64_t(player.turnIncome) + target.turnIncome;
    const auto fee = Saturate<int32_t>(std::max<int64_t>(incomes, 0));
    if (player.MoneyAmount >= fee) return {fee, {}};
    return {fee, JoinSentences(
                     {Translate("info-going to war not enough funds 1") + QString::number(fee) + FullStop(),
                      Translate("info-going to war not enough funds 2")})};
}

Symbol SideAfterWar(const Player& attacker, const Player& attacked) {
    if (attacker.Faction != Player::DEFAULT_FACTION) return attacker.Faction;
    // A neutral attacker doesn't join a great side; it founds one that bears its country's name.
    if (attacker.Country != Player::DEFAULT_FACTION) return attacker.Country;
    // An attacker without a country has capitulated before.
    const Symbol side = SideAgainst(attacked.Faction, attacker);
    return side.isEmpty() ? attacker.FamiliarName() : side;
}

Symbol SideAgainst(Symbol attackers, const Player& neutral) {
    const Symbol ideology = neutral.Ideology;
    // Against Axis or Allies the ideology doesn't count: even a fascist neutral goes to the Allies
    // when the Axis attacks. Ideology decides only against other attackers, and a communist nation
    // attacked by the Communists gets no answer.
    if (attackers == "Axis") return "Allies";
    if (attackers == "Allies") return "Axis";
    if (ideology == "Fascism" || ideology == "National Socialism") return "Axis";
    if (ideology == "Democracy" || ideology == "Neutral") return "Allies";
    return ideology == "Communism" && attackers != "Communists" ? Symbol("Communists") : Symbol();
}

namespace {

// The side that a nation takes when it is attacked.
struct NewSide {
    Symbol faction;  // empty: the nation keeps its faction
    bool takesOverWars = false;
    bool isDrawn = false;  // Axis or Allies, by lot
};

NewSide SideOfNeutral(const Player& player, Symbol attackers, const Player& target) {
    const bool isGreat = attackers == "Axis" || attackers == "Allies" || attackers == "Communists";
    const Symbol ideology = target.Ideology;
    // Attacked by a great side through a nation of its own ideology, the target stands alone under
    // its country's name. Without this line, SideAgainst would send a fascist victim of the
    // fascist Axis to the Allies. Two nations of "Neutral" ideology don't count as kin.
    if (isGreat && ideology == player.Ideology && ideology != "Neutral") return {target.Country, true};
    if (const Symbol side = SideAgainst(attackers, target); !side.isEmpty()) return {side};
    return ideology == "Communism" ? NewSide{target.Country, true} : NewSide{.isDrawn = true};
}

// For a target attacked by its own faction. Axis and Communists go over to the Allies, Allies to
// the Axis. If a nation of that other side is at war with the target, it can't be received there
// and gets a side of its own, such as "Axis betrayal". Members of smaller factions keep theirs.
NewSide SideOfTraitor(const Player& target) {
    const Symbol old = target.Faction;
    const bool isGreat = old == "Axis" || old == "Allies" || old == "Communists";
    if (!isGreat) return {};
    const Symbol other = old == "Allies" ? "Axis" : "Allies";
    const auto players = NationsNow();
    const bool isHostile = std::any_of(players.begin(), players.end(), [&](const auto& one) {
        return one->Faction == other && one->IsAtWarWith(&target);
    });
    return {isHostile ? Symbol(old.text() + " betrayal") : other, true};
}

NewSide SideOfAttacked(const Player& player, const Player& target) {
    // The side the attacker will have once the war begins, so the answer also fits an attacker
    // that is still neutral.
    const Symbol attackers = SideAfterWar(player, target);
    if (target.Country == Player::DEFAULT_FACTION) return {};
    if (target.Faction == Player::DEFAULT_FACTION) return SideOfNeutral(player, attackers, target);
    return target.Faction == attackers ? SideOfTraitor(target) : NewSide{};
}

bool JoinsWarOf(const Player& player, const Player& other, const Player& target) {
    // DeclareWar sends the player itself through this test too: its own war is entered only if
    // IsAlliedWith holds between a nation and itself.
    return &other != &target && other.Faction == player.Faction && other.IsAlliedWith(&player);
}

}  // namespace

WarForecast ForecastWar(const Player& player, const Player& target) {
    WarForecast forecast;
    const bool wasNeutral = player.Faction == Player::DEFAULT_FACTION;
    const NewSide side = SideOfAttacked(player, target);
    // Stays unset when the side is drawn by lot, as the lot falls only in DeclareWar.
    if (!side.isDrawn) forecast.targetFaction = side.faction.isEmpty() ? target.Faction : side.faction;
    for (const std::shared_ptr<Player>& one : NationsNow()) {
        const bool isSelf = one.get() == &player;
        if (isSelf || (!wasNeutral && JoinsWarOf(player, *one, target) && !one->IsAtWarWith(&target))) {
            forecast.attackers.insert(isSelf ? forecast.attackers.begin() : forecast.attackers.end(),
                                      one.get());
        } else if (wasNeutral && player.IsAtWarWith(one.get())) {
            // A neutral attacker changes faction without taking over wars, and ChangeFaction drops
            // the wars it had.
            forecast.lostEnemies.push_back(one.get());
        }
        if (one.get() != &target && !side.faction.isEmpty() && one->Faction == side.faction) {
            forecast.newAllies.push_back(one.get());
        }
    }
    return forecast;
}

Terms DeclareWar(Player& player, Player& target) {
    const Terms terms = AskWar(player, target);
    if (terms.areRefused() || &player == &target || player.IsAtWarWith(&target)) return terms;
    const Deed deed;
    Sounds::PlayUISound("Declare war");
    Pay(player, target, terms.price);
    // Settled before either nation changes, from the same state that ForecastWar saw.
    const NewSide side = SideOfAttacked(player, target);
    if (player.Faction == Player::DEFAULT_FACTION)
        ChangeFactionWithNews(player, SideAfterWar(player, target), false);
    ChangeOfWars wars(target);
    if (side.isDrawn) {
        ChangeFaction(target, Random::rules().range(0, 2) == 0 ? "Axis" : "Allies", false);
    } else if (!side.faction.isEmpty()) {
        ChangeFaction(target, side.faction, side.takesOverWars);
    }
    // NationsNow gives a copy, taken after the changes of faction: events set off by AddWarWith
    // may change the game's list without upsetting this loop.
    for (const std::shared_ptr<Player>& one : NationsNow()) {
        if (!JoinsWarOf(player, *one, target)) continue;
        // Must be read before AddWarWith, which makes it false for a nation that has just joined.
        const bool isNews = one.get() != &player && !one->IsAtWarWith(&target);
        // Only the player's own war counts as declared; friends join without setting off the
        // events that wait for a declaration.
        AddWarWith(*one, target, one.get() == &player);
        if (isNews)
            TellInTheirTurns({one.get()}, one->Country, target.Country, "relationship-war declaration");
        wars.LeaveOut(*one);
    }
    Peers::Tell(Calls::WarDeclaration{player.Name, target.Name});
    TellInTheirTurns({&target}, player.Country, target.Country, "relationship-war declaration");
    wars.Tell();
    ShowNewRelations(false);
    return terms;
}

PeaceReckoning ReckonPeace(const Player& player, const Player& enemy) {
    int64_t own = 0, theirs = 0;
    for (const std::shared_ptr<Tile>& tile : GameData::Instance().map->TilesTable) {
        if (!tile->ownerPlayer || tile->MoneyProductionPerTurn <= 0) continue;
        if (tile->ownerPlayer->Country == player.Country) own += tile->MoneyProductionPerTurn;
        if (tile->ownerPlayer->Country == enemy.Country) theirs += tile->MoneyProductionPerTurn;
    }
    const bool hasGoodDiplomats = player.HasPolicy(Policies::Type::Good_diplomats);
    // The enemy's yield weighs double: 100 of one's own and 200 of theirs make 100 + 400 = 500, or
    // 350 with good diplomats. Land is matched by country, and hexes without an owner or a yield
    // don't count.
    return {.ownYield = Saturate<int32_t>(own),
            .enemyYield = Saturate<int32_t>(theirs),
            .hasGoodDiplomats = hasGoodDiplomats,
            .price = Truncate<int32_t>(float(own + 2 * theirs) * (hasGoodDiplomats ? 0.7f : 1.0f))};
}

Terms AskPeace(const Player& player, const Player& enemy) {
    // A nation that would win merely by waiting out the truce can't buy peace.
    if (OutcomeDuringTruce(player) == GameOutcomes::VICTORY)
        return {0, Translate("error-truce outlasts war")};
    return AtPrice(player, ReckonPeace(player, enemy).price, "info-make peace cost");
}

Terms SignPeace(Player& player, Player& enemy) {
    const Terms terms = AskPeace(player, enemy);
    // Without a war between the two, the terms go back as they are and no money moves.
    if (terms.areRefused() || !player.IsAtWarWith(&enemy)) return terms;
    Sounds::PlayUISound("Sign peace");
    Pay(player, enemy, terms.price);
    RemoveWarWith(player, enemy);
    AddTruceWith(player, enemy);
    Peers::Tell(Calls::SignedPeace{player.Name, enemy.Name});
    auto others = ConcernedByPeace({&player, &enemy});
    std::erase(others, &player);
    TellInTheirTurns(others, player.FamiliarName(), enemy.FamiliarName(), "relationship-made peace");
    ShowNewRelations(false);
    return terms;
}
