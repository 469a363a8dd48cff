#include "i18n/localization_manager.h"

QString LocalizationManager::Translate(const QString& key) {
    return key;
}
