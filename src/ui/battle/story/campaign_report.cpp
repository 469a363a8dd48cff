/*
 * Turns a won campaign scenario's award into lines of text, joined by line breaks. It combines the
 * award's figures and flags with the current map's XP rates and the names of the scenarios that
 * follow, and changes none of them.
 */
#include "ui/battle/story/campaign_report.h"

#include "battle/campaign.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "i18n/translate.h"

QString DescribeAward(const CampaignAward& award) {
    const auto experience = [&](int32_t amount) {
        return QString::number(amount) + ' ' + Translate("txt-xp");
    };
    const Map& map = *GameData::Instance().map;

    QStringList lines;
    if (award.secondaryObjectives > 0) {
        // The XP are counted per objective: 3 captured at a rate of 50 are written as 150.
        lines << Translate("txt-you captured") + QString::number(award.secondaryObjectives) +
                     Translate("txt-X secondary objectives") +
                     experience(award.secondaryObjectives * map.XPperSecondaryVP);
    }
    if (award.isWithoutLosses) lines << Translate("txt-no units loss");
    if (award.hasFewLosses) lines << Translate("txt-lost 5 units or less");
    // Exactly 5 is worded as hard, and every other positive value as hardcore.
    if (award.forDifficulty > 0)
        lines << Translate(award.forDifficulty == 5 ? "txt-won in hard" : "txt-won in hardcore");
    if (award.isQuick) lines << Translate("txt-won in under 30 turns");
    lines << Translate("txt-scenario completion") + experience(map.XPPerScenario);
    if (PlayerSettings::Instance().ShowTooltips)
        lines << QString() << Translate("txt-campaign core units tip");
    // The four names are joined, so the note appears only if neither a victory nor a defeat leads
    // on.
    const bool isLast = (map.NextMap + map.NextMap2 + map.NextMapDefeat + map.NextMap2Defeat).isEmpty();
    if (isLast) lines << QString() << Translate("txt-final campaign scenario");
    return lines.join('\n');
}
