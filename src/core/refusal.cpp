#include "core/refusal.h"

#include "i18n/translate.h"

QString Refusal::text() const {
    if (!reason) return "";
    const QString text = Translate(reason);
    return limit == 0 ? text : text + "(x" + QString::number(limit) + ").";
}
