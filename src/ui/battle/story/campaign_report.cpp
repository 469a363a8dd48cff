#include "ui/battle/story/campaign_report.h"

#include "battle/campaign.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "i18n/localization_manager.h"

QString DescribeAward(const CampaignAward& award) {
    const auto text = [](const char* key) { return LocalizationManager::Translate(key); };
    const auto experience = [&](int32_t amount) { return QString::number(amount) + ' ' + text("txt-xp"); };
    const Map& map = *GameData::Instance().map;

    QStringList lines;
    if (award.secondaryObjectives > 0) {
        lines << text("txt-you captured") + QString::number(award.secondaryObjectives) +
                     text("txt-X secondary objectives") +
                     experience(award.secondaryObjectives * map.XPperSecondaryVP);
    }
    if (award.isWithoutLosses) lines << text("txt-no units loss");
    if (award.hasFewLosses) lines << text("txt-lost 5 units or less");
    if (award.forDifficulty > 0)
        lines << text(award.forDifficulty == 5 ? "txt-won in hard" : "txt-won in hardcore");
    if (award.isQuick) lines << text("txt-won in under 30 turns");
    lines << text("txt-scenario completion") + experience(map.XPPerScenario);
    if (PlayerSettings::Instance().ShowTooltips) lines << QString() << text("txt-campaign core units tip");
    const bool isLast = (map.NextMap + map.NextMap2 + map.NextMapDefeat + map.NextMap2Defeat).isEmpty();
    if (isLast) lines << QString() << text("txt-final campaign scenario");
    return lines.join('\n');
}
