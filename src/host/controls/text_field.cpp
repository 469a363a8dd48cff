#include "host/controls/text_field.h"

QChar TextField::WholeNumber(const QString&, int index, QChar added) {
    const bool isAllowed = (added >= '0' && added <= '9') || (added == '-' && index == 0);
    return isAllowed ? added : QChar();
}

QString TextField::Admit(const QString& value) const {
    if (!removesWhiteSpace) return value;
    QString admitted = value;
    admitted.removeIf([](QChar character) { return character.isSpace(); });
    return admitted;
}

int TextField::Edit(const QString& text, int cursor) {
    if (!CanBeUsed()) return int(value().size());
    // The text behind the cursor is unchanged; what differs in the rest was added. Letters typed over marked
    // ones may equal those, so the cursor decides first.
    const QString& former = value();
    const qsizetype shorter = std::min(text.size(), former.size());
    const qsizetype behindCursor = std::clamp<qsizetype>(text.size() - cursor, 0, shorter);
    qsizetype after = 0;
    while (after < behindCursor && text[text.size() - 1 - after] == former[former.size() - 1 - after])
        ++after;
    qsizetype before = 0;
    while (before < shorter - after && text[before] == former[before]) ++before;

    QString written = text.left(before);
    const QString rest = text.right(after);
    for (const QChar typed : text.mid(before, text.size() - before - after)) {
        if (limit_ > 0 && written.size() + rest.size() >= limit_) break;
        const QChar admitted = filter ? filter(written + rest, int(written.size()), typed) : typed;
        if (!admitted.isNull() && !(removesWhiteSpace && admitted.isSpace())) written += admitted;
    }
    if (!written.isEmpty() && written.back().isHighSurrogate()) written.chop(1);  // no half characters
    const int place = int(written.size());
    SetValue(written + rest);
    Q_EMIT changed();  // the screen shows what it was given until it reads the value again
    return place;
}

bool TextField::Type(const QString& added) {
    if (!CanBeUsed()) return false;
    const QString text = value() + added;
    Edit(text, int(text.size()));
    return true;
}

void TextField::Submit() {
    if (CanBeUsed()) onSubmit(value());
}
