/*
 * Turns a fixed list of message patterns into the sentences of one language. JoinedTexts loads the
 * rows of that language into a table, makes the table the active locale, fills in two unit names
 * and hands each pattern to Joined, which swaps the bracketed keys for their texts. Both look
 * texts up through LocalizationManager, so the locale is shared state: it has to be set before the
 * first lookup, and it stays set after the return. Numbers, town names and punctuation outside the
 * brackets come from the patterns and are the same in every language.
 */
#include "joined_texts.h"

#include "i18n/localization_manager.h"
#include "text_checker.h"

#include <QRegularExpression>

namespace {

// As the game joins them. [key] stands for a text, %1 and %2 for the names of two units.
constexpr const char* kMessages[] = {
    // Notifications
    "%1 18[notif-was attacked]%2 7",
    "%1 18[notif-low health]",
    "%1 18[notif-out of supplies]",
    "%1 18[notif-was killed]",
    "%1 18[notif-was destroyed]",
    "%1 18[notif-was shot down]",
    "%1 18[notif-was sunk]",
    "%1 18[notif-surrendered]",
    "%1 18[notif-detonated]",
    "%1 18[notif-reached destination]",
    "%1 18[notif-no path found]",
    "Minsk[notif-lost vp]",
    "[notif-you ambushed]%1 18",
    "[notif-new tech]Tiger I",
    "[notif-received funds 1]250[notif-received funds 2][Poland]",
    "[Poland][notif-transferred you]%1 18",
    "[Poland][notif-bought from you]%1 18",
    "[Poland][info-sent you money]250 [txt-funds].",
    "[notif-your country changed][Vichy France]",
    "[France][notif-country change][Vichy France]",
    "[Poland][notif-player invited you in his alliance][Allies]",
    "%1 18[info-unit received hero]",
    // Between nations
    "[Poland] [relationship-capitulated]",
    "[Nazi Germany] [relationship-war declaration] [Poland]",
    "[Nazi Germany] [relationship-new alliance] [Italy]",
    "[Nazi Germany][relationship-made alliance][Italy]",
    "[Nazi Germany][relationship-made peace][Poland]",
    "[Hungary][relationship-joined faction][Axis]",
    "[Italy] [relationship-support 1][Nazi Germany][relationship-support 2]",
    "[Soviet Union] [relationship-claim tolerance]",
    "[info-confirmation war][Poland]?",
    "[info-you have a truce][Poland]. [info-going to war cost]1200 [txt-funds]. [info-are you sure war]",
    "[info-going to war not enough funds 1]1200. [info-going to war not enough funds 2]",
    "[info-future cost]1200[info-diplomacy confirmation]",
    "[info-make peace cost]1200",
    "[info-confirmation invite cost]1200",
    "[error-not enough funds invite]1200",
    "[error-faction change limit]3[info-turns]",
    "[info-confirmation join alliance][Allies]",
    "[Poland][info-alliance proposition accepted]",
    "[Poland][info-alliance proposition rejected]",
    "[Poland][txt-tile transfer received]Minsk",
    "[Poland][txt-tile transfer lost ownership]Minsk",
    "[Poland][txt-tile annexed]Minsk",
    "[info-request tile cost]300",
    "[error-request not enough funds]300",
    "[info-annex tile cost]300",
    // A unit and its history
    "1 [txt-month 9] 1939 : %1 18[history-commissioned]",
    "1 [txt-month 9] 1939[history-captured vp]Minsk",
    "1 [txt-month 9] 1939[history-captured]%2 7 (Minsk).",
    "1 [txt-month 9] 1939[history-destroyed]%2 7",
    "1 [txt-month 9] 1939[history-shot down]%2 7",
    "1 [txt-month 9] 1939[history-sank]%2 7",
    "1 [txt-month 9] 1939[history-bombed]Minsk",
    "1 [txt-month 9] 1939[history-bombed airfield]",
    "1 [txt-month 9] 1939[history-bombed bridge]",
    "1 [txt-month 9] 1939[history-surrendered]",
    "1 [txt-month 9] 1939[history-updated]",
    "1 [txt-month 9] 1939[history-upgraded]",
    "1 [txt-month 9] 1939[history-upgraded to]Tiger I",
    "1 [txt-month 9] 1939[history-downgraded]",
    "1 [txt-month 9] 1939[history-downgraded to]Tiger I",
    "1 [txt-month 9] 1939 : Ernst Meyer[history-got hero]",
    "[history-xp]40/100 - [history-rank]2/5 - [txt-health]80/120",
    "[txt-used from]1941",
    "[tooltip-info deployment rule]\n[tooltip-deploy rule default]",
    "[tooltip-special rules]\n[tooltip-info move or attack]",
    "[tooltip-resupply cost]12 (80% [tooltip-resupply rate])",
    "[error-unit purchase limit reached](x3).",
    "[error-unit production date]Tiger I",
    "[kbd-disband]. [txt-refund]",
    "[info-confirmation unit redeployment]45",
    "[confirmation-redeploy unit]45",
    "[info-confirmation remove policy][policy.name.Blitzkrieg]?",
    "[txt-hq cost]60",
    "[txt-HQ points]60 / 100",
    "[txt-research points]2",
    "[txt-turns to research]5",
    // Money and men
    "[txt-max manpower]4000[txt-manpower no war penalty]",
    "[txt-available manpower]1200",
    "[txt-fielded manpower]2800",
    "[txt-ground forces]2000",
    "[txt-air forces]500",
    "[txt-naval forces]300",
    "[txt-base income]+420",
    "[txt-no war income penalty] -210",
    "[txt-destroyed tiles]-30",
    "[txt-units upkeep]-120",
    "[txt-supplies cost]-15",
    "[txt-current income]+45",
    // Aims and the end of a scenario
    "[txt-do either before turn]45",
    "[txt-deal damage]1200 / 5000",
    "[txt-bomb tiles]3 / 10",
    "[txt-recieve little damage] (<5000)",
    "[txt-protect tiles] (10)",
    "[txt-defend tiles]\n- Minsk",
    "[txt-capture tiles]\n- Minsk",
    "[txt-protect units]\n- %1 18",
    "[txt-destroy units]\n- %2 7",
    "[txt-capitulation warning all]\n- Minsk",
    "[txt-capitulation warning any]\n- Minsk",
    "[txt-time complete scenario]2h 05min 10s ([txt-number of turns])",
    "[txt-you captured]3[txt-X secondary objectives]9 [txt-xp]",
    "[txt-scenario completion]5 [txt-xp]",
    "[txt-commander rank overview]4",
    "[txt-commander xp overview]84 [txt-xp]",
    "[txt-next rank progress]84 / 120 [txt-xp]",
    // The game
    "[txt-translator]...",
    "[txt-turn] 12",
    "[txt-game speed]: [txt-number of days per turn]",
    "[txt-speed]: x2",
    "[txt-map size]300 x 220 - [txt-size huge]",
    "[txt-next human player playing][Poland]",
    "[Poland][txt-AI playing]",
    "[txt-scenario]: [txt-month 9] 1939",
    "[txt-autosave] 3.sav, [txt-quicksave] - Minsk - [txt-turn] 12.sav",
    "[error-missing required mods]Desert war, Winter",
    "[error-extra mods]Desert war, Winter",
    "[error-mods content mismatch]Desert war, Winter",
    "[warning-mods content mismatch save]Desert war, Winter",
    "[warning-csv errors]units.csv: 12",
    "[warning-mod csv and binary data]units.csv",
    "[txt-modLoadingName]Desert war, [txt-modFileLoadingName]units.csv",
    "[txt-mod name]Desert war\n[txt-mod author]Anna\n[txt-mod version]1.2\n[txt-target version]1.0\n[txt-mod "
    "dependencies]Winter\n[txt-mod descr]...",
    // The map editor
    "[Poland][error-player missing vp]",
    "[Poland][error-player without faction]",
    "[Poland][error-player without country]",
    "[Poland][error-player no faction]",
    "[Poland][error-player no country]",
    "[txt-new event][error-event not properly set up]",
    "[info-cities count]42",
    "[info-unit's level]3",
    "[txt-coordinates]12, 40",
    "[txt-map creation time]2h 05min 10s",
    "[txt-total tiles]1200",
    "[txt-units shown]34",
    "[txt-selected map]Minsk",
    // Other people
    "Anna[info-chat mention]",
    "Anna[info-friend online]",
    "Anna [info-left the game]",
    "Anna [info-joined the game]",
    "[info-sending map to]Anna ...",
    "[txt-players in lobby]12",
    "[txt-member since]1 [txt-month 9] 2026",
    "[txt-last login date][txt-a few days ago]",
    "[txt-spoken language][language.EN]",
    "[txt-won games]3, [txt-lost games]2, [txt-forfeited games]1, [txt-turns played]120",
    "[txt-resend email cooldown]45s",
    "[info-upload file size]1.25 MB",
    "[error-unexpected]",
    // Names of units
    "1. [unit.SS] [unit.armored] [unit.division]",
    "2. [unit.guards] [unit.mechanized] [unit.brigade]",
    "3. [unit.motorized] [unit.heavyArtillery]",
    "4. [unit.tacticalBomberSquadron]",
};

// Works on its own copy of the message, one key at a time from left to right. In "[Poland]
// [relationship-capitulated]" the first match is at 0; once its text is in, the search starts at 0
// again, runs over that text and finds the second key. A message without keys comes back
// unchanged.
QString Joined(QString message) {
    // Group 1 is the key without its brackets. An empty pair [] doesn't match, as at least one
    // character is asked for. Being static, the expression is built on the first call and used
    // again for later messages.
    static const QRegularExpression key("\\[([^\\]]+)\\]");
    // The message changes in the loop, so each step searches the new one. It begins where the last
    // key stood, not behind the inserted text, and comes to an end only because an inserted text
    // holds no opening bracket.
    for (auto match = key.match(message); match.hasMatch();
         match = key.match(message, match.capturedStart())) {
        // Keeps the part behind the last bar: "a|b" gives "b", and a text without a bar stays
        // whole.
        QString text = LocalizationManager::Translate(match.captured(1)).section('|', -1);
        // An opening bracket in a text becomes a round one, so "see [x]" goes in as "see (x]" and
        // can't match as a key. Without this, a text that contains its own key would be replaced
        // for ever.
        message.replace(match.capturedStart(), match.capturedLength(), text.replace('[', '('));
    }
    return message;
}

}  // namespace

// Gives one string for each entry of kMessages, in the same order, so the lists of two languages
// can be compared index by index. A caller that needs another language afterwards has to set it
// itself.
QStringList JoinedTexts(const QString& languageCode) {
    Locale_Base table;
    for (const TextEntry& row : ReadTexts(languageCode).rows) table.keyValuePairs.insert(row.key, row.text);
    // Has to come before the loop: the unit names and the texts of the keys are both looked up in
    // the active locale.
    LocalizationManager::SetActiveLocale(table);
    QStringList joined;
    for (const char* message : kMessages) {
        // The unit names go in first, so %1 and %2 are replaced only where the pattern itself has
        // them; a %1 inside a translated text stays as it is. "%1 18[notif-low health]" first
        // becomes the infantry's name followed by " 18[notif-low health]", and then Joined swaps
        // the key. The names aren't cut at a bar, which Joined does only for bracketed keys.
        joined << Joined(QString(message)
                             .replace("%1", LocalizationManager::Translate("unit.name.Light infantry"))
                             .replace("%2", LocalizationManager::Translate("unit.name.Engineers")));
    }
    return joined;
}
