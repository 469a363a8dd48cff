#include "menus/file_order.h"

#include "i18n/localization_manager.h"

#include <QDir>
#include <QFileInfo>
#include <QHash>

QString GroupOf(const QFileInfo& file) {
    const QString folder = file.dir().dirName();
    return folder == "Standalone Scenarios" ? LocalizationManager::Translate("txt-standalone scenarios")
           : folder == "Maps"               ? LocalizationManager::Translate("txt-tag maps")
                                            : folder;
}

QString TitleOf(const QFileInfo& file) {
    return LocalizationManager::GetLocalizedScenario(file).replace('_', ' ').trimmed();
}

// "/Campaigns/Nazi Germany/Western/1940/…"
static QString CountryOf(const QFileInfo& battle) {
    return battle.path().section('/', -3, -3);
}

QString SideOf(const QFileInfo& file) {
    return LocalizationManager::GetLocalizedCampaignSide(CountryOf(file));
}

static QStringList NamesFor(const QFileInfo& battle) {
    using L = LocalizationManager;
    const QString nation = L::GetLocalizedCountry(CountryOf(battle)),
                  front = battle.path().section('/', -2, -2);
    return {
        SideOf(battle), nation,
        JoinNames({nation, L::Translate(front == "Eastern" ? "txt-eastern front" : "txt-western front")})};
}

std::function<QString(const QFileInfo&)> SidesOf(const std::vector<QFileInfo>& campaigns) {
    QHash<QString, int> uses;
    const auto use = [](const QFileInfo& battle, const QString& name) {
        return TitleOf(battle) + '/' + name;
    };
    for (const QFileInfo& battle : campaigns) {
        for (const QString& name : NamesFor(battle)) ++uses[use(battle, name)];
    }
    return [uses, use](const QFileInfo& battle) {
        const QStringList names = NamesFor(battle);
        const auto own = std::find_if(names.begin(), names.end(),
                                      [&](const QString& name) { return uses.value(use(battle, name)) < 2; });
        return own == names.end() ? names.last() : *own;
    };
}
