/*
 * Turns an event into sentences by filling translated phrases whose words in braces stand for
 * parts of the record. DescribeEvent joins the trigger, the conditions and the actions, and each
 * of these has its own function that maps a word to text. Whatever is missing from the record
 * becomes a link made by Ask, so the same pass both describes the event and shows its gaps. Texts
 * here are markup, except those of NameOfHex and DescribeTriggerInBrief.
 */
#include "editor/map/events/describe_event.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/roster.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/events/action_forms.h"
#include "editor/map/players/nation_list.h"
#include "host/controls/markup.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr int kLongestQuote = 60;  // of a message
constexpr int kMostActions = 5;    // further actions are only counted, unless one of them is unfinished
constexpr int kFirstTurnWithEvents = 2;

const GameData& Game() {
    return GameData::Instance();
}

QString Name(const QString& name) {
    return Markup::Escape(Translate(name));
}

// Replaces each word in braces by what `write` gives for it.
QString Fill(const char* key, const std::function<QString(const QString& word)>& write) {
    // Copies the text up to each brace, then what `write` gives. In "a {x} b" the braces lie at 2
    // and 4, so "a " is copied, `write` gets "x" and the search goes on at 5. What `write` returns
    // isn't searched again, so braces in a town's name stay as they are. A brace without its
    // partner ends the loop, and the rest is copied unchanged.
    const QString pattern = Translate(key);
    QString text;
    qsizetype place = 0;
    while (place < pattern.size()) {
        const qsizetype begin = pattern.indexOf('{', place), end = pattern.indexOf('}', begin + 1);
        if (begin < 0 || end < 0) break;
        text += pattern.mid(place, begin - place) + write(pattern.mid(begin + 1, end - begin - 1));
        place = end + 1;
    }
    return text + pattern.mid(place);
}
// For phrases with a single thing to say: every word in braces gets the same text, whatever it is
// called.
QString Fill(const char* key, const QString& word) {
    return Fill(key, [&](const QString&) { return word; });
}

// The address says which control holds the answer, and the question picks the text of the link.
// The two may differ, as when a missing victory point leads to the control for the place.
QString Ask(const QString& question, const QString& control) {
    return "<link=" + control + "><u>" + Translate("eventgap-" + question) + "</u></link>";
}

QString Hex(int column, int row, bool isTown, const QString& control) {
    const Tile* tile = Game().map->FindTile(column, row);
    if (!tile) return Ask("place", control);
    const QString name = tile->CityName.isEmpty()
                             ? Translate("txt-hex") + QString(" %1 : %2").arg(column).arg(row)
                             : Markup::Escape(tile->CityName);
    // A trigger or action about a town needs a victory point. A hex without one keeps its name and
    // gets the question behind it, so the author sees which hex is meant.
    return isTown && !tile->IsVictoryPoint ? name + " (" + Ask("victory point", control) + ')' : name;
}

QString Nation(Symbol name, const QString& question, const QString& control) {
    const Player* player = Game().TryFindPlayerByName(name);
    return player ? Nations::TitleOf(*player) : Ask(question, control);
}

QString NameOf(const Unit& unit) {
    return Markup::Escape(unit.GetUnitName());
}

// --- When

QString Towns(const Event& event, size_t most = SIZE_MAX) {
    if (event.VPsToBeLost.empty()) return Ask("place", "trigger");
    QStringList names;
    for (const Coordinates place : event.VPsToBeLost | std::views::take(most))
        names << Hex(place.posX, place.posY, true, "trigger");
    // With five places and `most` at 2, two are named and 3 are left to be counted. Without a
    // limit nothing is left, and the ending is dropped.
    const int left = int(event.VPsToBeLost.size()) - int(names.size());
    return JoinNames(names) +
           (left > 0 ? WordGap() + Fill("eventphrase-more", QString::number(left)) : QString());
}

QString TriggerWord(const Event& event, const QString& word) {
    // A count of 0 or 1 reads as turn 2, the first in which events run.
    if (word == "turn") return QString::number(std::max<int>(event.CheckTurnCount, kFirstTurnWithEvents));
    if (word == "date") return LocalizedDate(event.CheckDate);
    if (word == "town") return Hex(event.CheckTileCoordinateX, event.CheckTileCoordinateY, true, "trigger");
    if (word == "towns") return Towns(event);
    if (word == "player") return Nation(event.Player1Check, "player", "trigger");
    if (word == "other") return Nation(event.Player2Check, "player", "trigger");
    if (word == "unit") {
        const auto unit = FindUnit(event.CheckUnitID);
        return unit ? NameOf(*unit) : Ask("unit", "trigger");
    }
    return Ask("trigger", "trigger");
}

// --- If

QStringList Conditions(const Event& event) {
    QStringList conditions;
    if (event.DontCheckBeforeTurnCount > 0)
        conditions << Fill("eventphrase-not before", QString::number(event.DontCheckBeforeTurnCount));
    // When both switches are set, the phrase for the AI wins. A master country that no player
    // holds gives the general wording in place of a name.
    if (event.AIonly || event.HumansOnly) {
        const char* const control = event.AIonly ? "eventphrase-AI only" : "eventphrase-humans only";
        const Player* master = Game().TryFindPlayerByCountry(event.MasterPlayer);
        conditions << Fill(control, master ? Name(master->Country) : Translate("eventphrase-concerned"));
    }
    if (event.HistoricalFocusOnly) conditions << Translate("eventphrase-historical focus");
    // A chance of 100 goes without saying.
    if (event.Chance < 100) conditions << Fill("eventphrase-chance", QString::number(event.Chance));
    return conditions;
}

// --- Then

// How much the action adds, or takes away if below 0; none for other actions.
std::optional<int32_t> Change(const EventAction& action) {
    // An empty result and 0 mean different things to ActionWord: 0 is an amount still to be filled
    // in, empty means that the type has no sign to tell apart.
    switch (action.Type) {
        case ActionTypes::ADD_MONEY:
        case ActionTypes::ADD_FIXED_INCOME:
            return action.MoneyAmount;
        case ActionTypes::ADD_HQ_POINTS:
            return action.HQPointsAmount;
        default:
            return {};
    }
}

QString RecruitOf(const EventAction& action, const QString& control) {
    // The unit itself goes before the bare name; only when both are missing is there a gap.
    if (!action.Unit && action.UnitName.isEmpty()) return Ask("unit", control);
    const QString name =
        action.Unit ? NameOf(*action.Unit) : Markup::Escape(Unit::TryTranslateUnitName(action.UnitName));
    return action.UnitLevel > 1
               ? name + WordGap() + Fill("eventphrase-level", QString::number(action.UnitLevel))
               : name;
}

QString ActionWord(const EventAction& action, const QString& word, const QString& place) {
    // For the third action, whose place is 2, a missing unit gives the address "unit 2".
    // EventActionSlotGO::Find looks up the word before the number, so "reader" and "town" below
    // pass "player" and "place" instead of themselves.
    const QString control = word + ' ' + place;
    const auto written = [&](const QString& text) {
        return text.trimmed().isEmpty() ? Ask(word, control) : Name(text);
    };
    if (word == "player") return Nation(action.TargetPlayerName1, "player", control);
    if (word == "other") return Nation(action.TargetPlayerName2, "player", control);
    if (word == "reader") {
        // No player is a valid answer here, meaning that everybody reads the message, so it isn't
        // asked for.
        return action.TargetPlayerName1.isEmpty()
                   ? Translate("eventphrase-everybody")
                   : Nation(action.TargetPlayerName1, "player", "player " + place);
    }
    if (word == "amount") {
        const auto change = Change(action);
        // True only for a change that is there and is 0; an empty one goes on to MoneyAmount.
        if (change == 0) return Ask("amount", control);
        // The sign is dropped because DescribeAction has already chosen a phrase for losses.
        // Widening first matters for -2147483648, whose positive counterpart doesn't fit into 32
        // bits.
        return QString::number(change ? std::abs(int64_t(*change)) : action.MoneyAmount);
    }
    if (word == "place") return Hex(action.PosX, action.PosY, false, control);
    if (word == "town") return Hex(action.PosX, action.PosY, true, "place " + place);
    if (word == "unit") return RecruitOf(action, control);
    if (word == "faction") return written(action.TargetFactionName);
    if (word == "country") return written(LocalizedCountry(action.TargetCountryName));
    if (word == "terrain") return written(action.TileName);
    if (word == "name") return written(action.CityName);
    if (word == "text") {
        // Line breaks and runs of spaces become single spaces, so that a message of several lines
        // fits into the sentence.
        QString text = action.MessageText.simplified();
        if (text.isEmpty()) return Ask(word, control);
        if (text.endsWith('.')) text.chop(1);
        // Cut before escaping, so the cut can't fall inside an escaped character and the limit
        // counts what is seen. A message of 75 characters keeps its first 60 at most, then the
        // ellipsis.
        return Markup::Escape(text.size() > kLongestQuote ? text.left(kLongestQuote).trimmed() + u'…' : text);
    }
    return Ask("action", control);
}

}  // namespace

// Gives plain text, unlike Hex, so a caller that shows it as markup has to escape it. Off the map
// the result is empty.
QString NameOfHex(int column, int row) {
    const Tile* tile = Game().map->FindTile(column, row);
    if (!tile) return {};
    return tile->CityName.isEmpty() ? tile->GetLocalizedDisplayName() : tile->CityName;
}

static QString DescribeWill(const Event& event) {
    const bool hasHeir = !event.Player2Check.isEmpty();
    // The second player of a will is the heir. Without one another phrase is used, and any word
    // other than "player" and "heir" stands for the towns.
    return Fill(hasHeir ? "eventphrase-will" : "eventphrase-keys", [&](const QString& word) {
        return word == "player" ? Name(event.Player1Check)
               : word == "heir" ? Name(event.Player2Check)
                                : Towns(event);
    });
}

static QString DescribeActions(const Event& event) {
    QStringList told;
    int place = 0;
    for (const auto& action : event.EventActions) {
        // Counts the actions that are left out too, so the number in a link stays the action's
        // position in EventActions.
        const QString text = DescribeAction(*action, place++);
        // The first five are told, later ones only if they hold a gap the author must find. Of
        // eight actions with a gap in the seventh, six are told and the line below counts 8 - 6 =
        // 2 more.
        if (told.size() < kMostActions || text.contains("<link=")) told << text;
    }
    if (told.isEmpty()) told << Ask("action", "add");
    if (place > told.size()) told << Fill("eventphrase-more", QString::number(place - told.size()));
    return JoinClauses(told);
}

static QString DescribeTrigger(const Event& event) {
    if (event.IsWill()) return Fill("eventphrase-capitulation", Name(event.Player1Check));
    // Indexed by the number of CheckType, so the order has to follow that enum. A value outside
    // the list, such as 9 or a negative one that turns into a huge size_t, reads as no trigger.
    static const char* const kPhrases[] = {
        "eventphrase-no trigger", "eventphrase-turn",       "eventphrase-date",
        "eventphrase-vp loss",    "eventphrase-vps loss",   "eventphrase-war",
        "eventphrase-alliance",   "eventphrase-one of vps", "eventphrase-unit destroyed"};
    const auto type = size_t(event.CheckType);
    return Fill(kPhrases[type < std::size(kPhrases) ? type : 0],
                [&](const QString& word) { return TriggerWord(event, word); });
}

QString DescribeTriggerInBrief(const Event& event) {
    const bool isAll = event.CheckType == CheckTypes::VPS_LOSSES;
    // A list of towns could be long, so a brief line names two and counts the others. All other
    // triggers read as in the full sentence.
    const QString text = isAll || event.CheckType == CheckTypes::VPS_LOSSES_ONE_OF
                             ? Fill(isAll ? "eventphrase-all lost" : "eventphrase-one lost", Towns(event, 2))
                             : DescribeTrigger(event);
    return Markup::ToPlain(text);
}

QString DescribeAction(const EventAction& action, int place) {
    const char* phrase = FormOf(action.Type).phrase;
    // Losses have a key of their own: ADD_MONEY with -50 uses "eventphrase-add money below 0" and
    // ActionWord writes 50. The array must outlive the call to Fill, which gets a pointer into it.
    const QByteArray loss = QByteArray(phrase) + " below 0";
    const QString text =
        Fill(Change(action).value_or(0) < 0 ? loss.constData() : phrase,
             [&](const QString& word) { return ActionWord(action, word, QString::number(place)); });
    // The switch may still be set in the record after the type was changed, so it counts only for
    // types that have this part.
    return action.OriginalOwnerOnly && FormOf(action.Type).has(ActionPart::OriginalOwner)
               ? text + Translate("eventphrase-original owner")
               : text;
}

QString DescribeEvent(const Event& event) {
    // A will has no separate conditions, number of executions or duty for humans in its text, so
    // it leaves before they are read.
    if (event.IsWill()) return DescribeWill(event);
    const QStringList conditions = Conditions(event);
    const QString text =
        Fill(conditions.isEmpty() ? "eventphrase-whole" : "eventphrase-whole if", [&](const QString& word) {
            return word == "when" ? DescribeTrigger(event)
                   : word == "if" ? conditions.join(WordGap() + Translate("eventphrase-and") + WordGap())
                                  : DescribeActions(event);
        });
    QStringList sentences{text};
    if (event.MaxExecutions > 1)
        sentences << Fill("eventphrase-executions", QString::number(event.MaxExecutions));
    if (event.ForceHumanApplyEvent) sentences << Translate("eventphrase-binds humans");
    return JoinSentences(sentences);
}
