#include "editor/map/events/entry.h"

#include "i18n/localization_manager.h"
#include "ports/sounds.h"

void OnWritten(TextField& field, std::function<void()> act) {
    const auto isWritten = std::make_shared<bool>(false);
    field.onValueChanged += [isWritten](const QString&) { *isWritten = true; };
    const auto end = [isWritten, act] {
        if (std::exchange(*isWritten, false)) act();
    };
    field.onSubmit += [end](const QString&) { end(); };
    QObject::connect(&field, &Control::focusedChanged, &field, [&field, end] {
        if (!field.focused()) end();
    });
}

void BindText(TextField& field, std::function<void(const QString& text)> store) {
    field.onValueChanged = std::move(store);
    OnWritten(field, [] { Sounds::PlayUISound("Click"); });
}

void NumberEntry::Bind(NumberField& field, double from, double to) const {
    field.SetRange(from, to);
    field.filter = TextField::WholeNumber;
    field.onValueChanged = [entry = *this, &field](const QString& written) {
        field.SetProblem({});
        bool isNumber = false;
        const qlonglong number = written.toLongLong(&isNumber);
        if (!isNumber) {
            if (entry.ifUnreadable) entry.store(*entry.ifUnreadable);
            return;
        }
        const qlonglong nearest = std::clamp(number, qlonglong(field.from()), qlonglong(field.to()));
        entry.store(nearest);
        if (nearest == number) return;
        field.SetValueWithoutNotify(QString::number(nearest));
        if (entry.warn) return entry.warn();
        field.SetProblem(LocalizationManager::Translate("error-whole number")
                             .replace("{0}", QString::number(field.from(), 'f', 0))
                             .replace("{1}", QString::number(field.to(), 'f', 0)));
    };
    OnWritten(field, [entry = *this, &field] {
        Sounds::PlayUISound("Click");
        field.SetProblem({});
        field.SetValueWithoutNotify(QString::number(entry.stored()));
    });
}
