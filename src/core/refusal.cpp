#include "core/refusal.h"

#include "i18n/localization_manager.h"

QString Refusal::text() const {
    if (!reason) return "";
    const QString text = LocalizationManager::Translate(reason);
    return limit == 0 ? text : text + "(x" + QString::number(limit) + ").";
}
