/*
 * Reads a number out of a form field's text and steps it within a range, keeping the decimal comma
 * if the player wrote one.
 */
#include "host/controls/form_fields.h"
#include "host/controls/tile_palette.h"

#include <algorithm>
#include <cmath>

void NumberField::SetRange(double from, double to) {
    from_ = from;
    to_ = to;
}

std::optional<double> NumberField::number() const {
    bool isRead = false;
    const double number = QString(value()).replace(',', '.').trimmed().toDouble(&isRead);
    return isRead && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

void NumberField::Step(int by) {
    if (!CanBeUsed()) return;
    // Unreadable text counts as 0: in the range 0 to 100, stepping "abc" by 5 gives "5".
    const QString text = QString::number(std::clamp(number().value_or(0) + by, from_, to_), 'g', 10);
    SetValue(value().contains(',') ? QString(text).replace('.', ',') : text);
}
