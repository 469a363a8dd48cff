#include "menus/file_order.h"

#include "i18n/localization_manager.h"

#include <QDir>
#include <QFileInfo>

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
QString SideOf(const QFileInfo& file) {
    return LocalizationManager::GetLocalizedCampaignSide(file.path().section('/', -3, -3));
}
