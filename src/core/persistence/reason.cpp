/*
 * Turns a caught exception into text for the player: damaged stored data is logged in detail and
 * shown as one translated sentence, other exceptions show their what().
 */
#include "core/persistence/reason.h"

#include "base/log.h"
#include "core/persistence/boxed.h"
#include "host/controls/markup.h"
#include "i18n/translate.h"

QString PlainReasonOf(const std::exception& error) {
    const auto* damage = dynamic_cast<const StoredDataError*>(&error);
    if (!damage) return QString::fromUtf8(error.what());
    Log::Warning("Damaged data: " + damage->text() + ' ' + damage->cause);
    return Translate("error-damaged data");
}

QString ReasonOf(const std::exception& error) {
    return Markup::Escape(PlainReasonOf(error));
}
