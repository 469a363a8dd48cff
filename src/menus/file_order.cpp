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
