/*
 * Builds the text of a refusal from its translated reason and its limit.
 */
#include "core/refusal.h"

#include "i18n/translate.h"

QString Refusal::text() const {
    if (!reason) return "";
    QString text = Translate(reason);
    // A limit of 0 is written in place of {0}, but never added at the end.
    if (text.contains("{0}")) return text.replace("{0}", QString::number(limit));
    return limit == 0 ? text : text + "(x" + QString::number(limit) + ").";
}
