/*
 * Connects form fields to the values they edit. Each change of the text is stored at once, while
 * OnWritten runs what belongs to the end of the writing: the click and, for numbers, the return to
 * the stored value. Bind leaves the reading of a number to ReadNumber and then shows what it made
 * of it.
 */
#include "editor/map/events/entry.h"

#include "editor/map/number_rule.h"
#include "i18n/localization_manager.h"
#include "ports/sounds.h"

void OnWritten(TextField& field, std::function<void()> act) {
    // Shared, because the handlers outlive this call and all have to see the same flag.
    const auto isWritten = std::make_shared<bool>(false);
    field.onValueChanged += [isWritten](const QString&) { *isWritten = true; };
    const auto end = [isWritten, act] {
        // Cleared before acting, so Enter followed by leaving the field acts once, and leaving an
        // untouched field does nothing.
        if (std::exchange(*isWritten, false)) act();
    };
    field.onSubmit += [end](const QString&) { end(); };
    QObject::connect(&field, &Control::focusedChanged, &field, [&field, end] {
        if (!field.focused()) end();
    });
}

void BindText(TextField& field, std::function<void(const QString& text)> store) {
    field.onValueChanged = std::move(store);
    // Comes after the assignment above, since it adds its own handler to onValueChanged.
    OnWritten(field, [] { Sounds::PlayUISound("Click"); });
}

void NumberEntry::Bind(NumberField& field, double from, double to) const {
    field.SetRange(from, to);
    field.filter = TextField::WholeNumber;
    // Copies the entry, so a temporary NumberEntry may be bound. The range is read from the field
    // at each change and follows a later SetRange.
    field.onValueChanged = [entry = *this, &field](const QString& written) {
        const NumberRule rule{.from = int64_t(field.from()),
                              .to = int64_t(field.to()),
                              .ifBlank = entry.ifUnreadable,
                              .ifUnreadable = entry.ifUnreadable,
                              .shows = NumberRule::WhatIsStored};
        const NumberReading reading = ReadNumber(rule, written);
        if (reading.value) entry.store(*reading.value);
        field.SetValueWithoutNotify(reading.text);
        field.SetProblem({});
        if (!reading.isOutside) return;
        // With `warn` the field itself stays without a problem text.
        if (entry.warn) return entry.warn();
        field.SetProblem(LocalizationManager::Translate("error-whole number")
                             .replace("{0}", QString::number(rule.lowest()))
                             .replace("{1}", QString::number(rule.highest())));
    };
    OnWritten(field, [entry = *this, &field] {
        Sounds::PlayUISound("Click");
        field.SetProblem({});
        field.SetValueWithoutNotify(QString::number(entry.stored()));
    });
}
