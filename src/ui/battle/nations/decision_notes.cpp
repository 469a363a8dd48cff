/*
 * Turns the terms and forecasts of diplomatic decisions into short texts, nation badges and a
 * price. Each Note function asks for the terms, picks sentences to suit the case, hands them to
 * DecisionNote::Write and returns the terms, so that the caller can use the same refusal.
 */
#include "ui/battle/nations/decision_notes.h"

#include "battle/diplomacy/diplomacy.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"

// Some scenarios tell nations of the same name apart by dots, which aren't shown.
QString CountryOf(const Player& player) {
    return Markup::Escape(LocalizedCountry(player.FamiliarName()).remove('.'));
}

QString FactionOf(Symbol faction) {
    return Markup::Escape(Translate(faction));
}

// Both texts go in as they are, so names have to be escaped beforehand, as CountryOf and FactionOf
// do.
QString FillIn(const char* key, const QString& first, const QString& second) {
    return Translate(key).replace("{0}", first).replace("{1}", second);
}

void NationBadge::Show(const Player& player, const QString& note) {
    const auto& players = GameData::Instance().listOfPlayers;
    // The record is matched by address, so `player` must be the one in the list, not a copy. The
    // third entry gives place 2; one not found gives the size of the list.
    place =
        int(std::find_if(players.begin(), players.end(), [&](auto& one) { return one.get() == &player; }) -
            players.begin());
    flag.SetPath("Flags/" + player.Country.text());
    country = CountryOf(player) + note;
}

void DecisionNote::Write(const Terms& terms, const QStringList& sentences,
                         const std::vector<Player*>& concerned) {
    words = JoinSentences(sentences);
    price = QString::number(terms.price);
    // A price of 0 is hidden; a price that comes with a refusal stays visible in the bad tone.
    price.SetVisible(terms.price > 0);
    price.SetTone(terms.areRefused() ? "bad" : "");
    nations.Clear();
    for (const Player* nation : concerned) nations.Add([&](NationBadge& badge) { badge.Show(*nation); });
}

Terms NotePeace(DecisionNote& note, const Player& player, const Player& enemy) {
    const Terms terms = AskPeace(player, enemy);
    // A refusal without a price leaves nothing to weigh up, so only its reason is written. One
    // with a price still gets the full reckoning.
    if (terms.areRefused() && terms.price == 0) {
        note.Write({}, {Markup::Escape(terms.refusal)});
        return terms;
    }
    const PeaceReckoning reckoning = ReckonPeace(player, enemy);
    note.Write(terms, {FillIn("txt-peace reckoning", QString::number(reckoning.ownYield),
                              QString::number(reckoning.enemyYield)),
                       reckoning.hasGoodDiplomats ? Translate("txt-peace good diplomats") : QString(),
                       Translate("txt-peace truce")});
    return terms;
}

Terms NoteWar(DecisionNote& note, const Player& player, const Player& target) {
    const Terms terms = AskWar(player, target);
    const WarForecast forecast = ForecastWar(player, target);
    const Symbol faction = forecast.targetFaction;
    // Say the target is in A and the forecast names B: the text tells of a new side. If it names
    // A, or the target's own country, no sentence is added.
    const bool joinsOthers = faction != target.Faction && faction != target.Country;
    const QString side = faction.isEmpty() ? FillIn("txt-war side by chance", CountryOf(target))
                         : joinsOthers     ? FillIn("txt-war new side", CountryOf(target), FactionOf(faction))
                                           : QString();
    // The first attacker is skipped, so the forecast must hold at least one.
    const std::vector<Player*> allies(forecast.attackers.begin() + 1, forecast.attackers.end());
    note.Write(terms,
               {player.HasTruceWith(target) ? Translate("txt-war breaks truce") : QString(),
                player.Faction == Player::DEFAULT_FACTION ? Translate("txt-war ends neutrality") : QString(),
                side, Translate(allies.empty() ? "txt-war alone" : "txt-war allies")},
               allies);
    return terms;
}

Terms NoteInvitation(DecisionNote& note, const Player& player, const Player& invited) {
    const Terms terms = AskInvitation(player, invited);
    if (terms.areRefused() && terms.price == 0) {
        note.Write({}, {Markup::Escape(terms.refusal)});
    } else if (IsPersons(invited)) {
        // For a person the note names no wars and no price, though the real terms are still
        // returned.
        note.Write({}, {Translate("txt-invite person")});
    } else {
        const Alignment alignment = ForecastFaction(invited, player.Faction);
        note.Write(terms, {Translate(alignment.enemies.empty() ? "txt-invite at peace" : "txt-invite wars")},
                   alignment.enemies);
    }
    return terms;
}

Terms NoteFaction(DecisionNote& note, const Player& player, Symbol faction) {
    const Terms terms = AskFactionChange(player, faction);
    // Tested first, so that the nation's own faction gets this text even if its terms are refused.
    if (faction == player.Faction) {
        note.Write({}, {Translate("info-already in alliance")});
    } else if (terms.areRefused() && terms.price == 0) {
        note.Write({}, {Markup::Escape(terms.refusal)});
    } else {
        const Alignment alignment = ForecastFaction(player, faction);
        note.Write(terms,
                   {player.IsAtWar() ? Translate("txt-faction pays enemies") : QString(),
                    Translate(alignment.enemies.empty() ? "txt-faction at peace" : "txt-faction wars")},
                   alignment.enemies);
    }
    return terms;
}
