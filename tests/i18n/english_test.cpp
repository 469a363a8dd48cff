// Code joins many texts with names, numbers and lists and puts nothing between: what separates them belongs
// to the text. Translations are compared with the English texts, so this keeps all of them right.
#include "i18n/locales.h"

#include <gtest/gtest.h>

namespace {

// Texts that begin with a blank.
constexpr char kBehindSomething[] =
    "info-chat mention|info-friend online|error-player no faction|error-player no country|"
    "info-unit received hero|txt-manpower no war penalty|txt-AI playing|info-turns|info-sent you money|"
    "notif-transferred you|notif-bought from you|notif-was attacked|notif-out of supplies|"
    "notif-low health|notif-surrendered|notif-was killed|notif-was destroyed|notif-was shot down|"
    "notif-was sunk|notif-detonated|notif-reached destination|notif-no path found|notif-received funds 2|"
    "notif-country change|notif-lost vp|relationship-made alliance|relationship-made peace|"
    "relationship-joined faction|relationship-support 2|history-commissioned|history-captured vp|"
    "history-surrendered|history-captured|history-destroyed|history-shot down|history-sank|"
    "history-bombed|history-bombed airfield|history-bombed bridge|history-updated|history-upgraded|"
    "history-upgraded to|history-downgraded|history-downgraded to|history-got hero|"
    "txt-X secondary objectives|error-event not properly set up|error-player missing vp|"
    "error-player without faction|error-player without country|txt-tile transfer received|"
    "txt-tile transfer lost ownership|txt-tile annexed|notif-player invited you in his alliance|"
    "info-alliance proposition accepted|info-alliance proposition rejected";

// Texts that end with a blank.
constexpr char kBeforeSomething[] =
    "txt-translator|txt-achievements unlocked|txt-selected map|txt-total tiles|txt-total units|"
    "txt-units shown|txt-map size|error-get subscribed mods|txt-mod path|txt-multiplayer version|"
    "txt-players in lobby|info-downloading map|info-sending map to|error-RPC processing|"
    "tooltip-resupply cost|error-pbem error|txt-max manpower|txt-available manpower|txt-fielded manpower|"
    "txt-ground forces|txt-air forces|txt-naval forces|info-sent you money|"
    "info-going to war not enough funds 1|info-future cost|info-make peace cost|"
    "info-confirmation invite cost|info-confirmation war|info-you have a truce|info-going to war cost|"
    "error-faction change limit|error-not enough funds invite|txt-defend tiles|txt-capture tiles|"
    "txt-bomb tiles|txt-deal damage|txt-do either before turn|txt-protect units|txt-destroy units|"
    "notif-transferred you|notif-bought from you|notif-new tech|notif-was attacked|notif-you ambushed|"
    "notif-received funds 1|notif-received funds 2|notif-your country changed|notif-country change|"
    "relationship-made alliance|relationship-made peace|relationship-joined faction|"
    "relationship-support 1|history-xp|history-rank|history-captured vp|history-captured|"
    "history-destroyed|history-shot down|history-sank|history-bombed|history-upgraded to|"
    "history-downgraded to|txt-HQ points|txt-total|txt-used from|error-unit production date|"
    "error-unit purchase limit reached|txt-next human player playing|txt-hq cost|"
    "info-confirmation remove policy|txt-research points|txt-turns to research|txt-health|"
    "txt-you captured|txt-time complete scenario|txt-commander rank overview|txt-commander xp overview|"
    "txt-next rank progress|txt-coordinates|info-cities count|info-unit's level|info-no supplies start|"
    "info-no entrenchment start|txt-base income|txt-destroyed tiles|txt-units upkeep|txt-current income|"
    "info-upload file size|txt-map creation time|txt-core units|info-confirmation unit redeployment|"
    "error-not enough funds redeploy|txt-tile transfer received|txt-tile transfer lost ownership|"
    "error-request not enough funds|info-request tile cost|confirmation-redeploy unit|"
    "info-annex tile cost|txt-tile annexed|notif-player invited you in his alliance|"
    "notif-policy lost|info-confirmation join alliance|txt-modLoadingName|txt-modFileLoadingName|txt-mod "
    "name|"
    "txt-mod descr|txt-mod dependencies|txt-target version|txt-mod version|txt-mod author|"
    "txt-resend email cooldown|txt-member since|txt-last login date|txt-spoken language|txt-won games|"
    "txt-lost games|txt-forfeited games|txt-turns played|txt-user bio|txt-supplies "
    "cost|error-video|error-wallpaper";

// Texts that end with a colon and a line break.
constexpr char kBeforeList[] =
    "error-missing required mods|error-extra mods|warning-mod csv and binary data|warning-csv errors|"
    "error-mods content mismatch|warning-mods content mismatch save|"
    "warning-save of other mods";

}  // namespace

// Holds the three lists above and the English texts against each other in both directions. The
// first loop makes sure that each listed key exists, and the second that each text has a blank or
// a colon with a line break at its edge exactly when its key is listed. Whoever adds, renames or
// rewords a text with such an edge therefore has to change the lists as well.
TEST(EnglishTexts, SeparateThemselvesFromWhatIsJoinedToThem) {
    const Locale_EN english;
    // The keys contain blanks themselves, so a bar parts them. The compiler joins neighbouring
    // literals without anything between, which lets a key run over two lines, as "txt-mod name"
    // does, but also means that a bar forgotten at the end of a line would melt two keys into one
    // that the first loop reports as unknown.
    const QStringList behind = QString(kBehindSomething).split('|');
    const QStringList before = QString(kBeforeSomething).split('|');
    const QStringList lists = QString(kBeforeList).split('|');
    // A key may stand in two lists, such as "history-sank", whose text has a blank on both sides.
    // It is then looked up twice, which does no harm.
    for (const QString& key : behind + before + lists) {
        // Needed because the second loop goes through the keys of the locale only: a listed key
        // that was renamed or removed there would pass unnoticed. EXPECT lets the loop go on, so
        // one run names all such keys.
        EXPECT_TRUE(english.keyValuePairs.contains(key)) << key.toStdString();
    }
    for (const auto& [key, text] : english.keyValuePairs) {
        // Leaves out all three checks for such a text, the one for its beginning too, wherever in
        // the text the word stands.
        if (text.contains("shortcut: ")) continue;  // the name of a key ends these texts
        // Compares two truth values, so it fails both for a listed text without the blank and for
        // an unlisted text with one. Only a plain blank counts here, not a line break or a tab.
        EXPECT_EQ(text.startsWith(' '), behind.contains(key)) << key.toStdString();
        // Independent of the check before: "history-xp" is listed only here, so its text must end
        // with a blank and must not begin with one.
        EXPECT_EQ(text.endsWith(' '), before.contains(key)) << key.toStdString();
        // A text that ends with a line break does not end with a blank, so a key of this list can
        // never stand in kBeforeSomething as well, though it could stand in kBehindSomething.
        EXPECT_EQ(text.endsWith(":\n"), lists.contains(key)) << key.toStdString();
    }
}
