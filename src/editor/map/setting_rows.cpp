/*
 * Moves values between the fields of a form and the records behind them, through closures given to
 * `Offer`. `Offer` comes first, as `Show` and the handlers use those closures. `Show` sets fields
 * without notice, so that reading a record never writes to it. Number rows can also hold typed
 * text back until it is finished, and bring back the stored number after a refusal.
 */
#include "editor/map/setting_rows.h"

#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ports/sounds.h"

using L = LocalizationManager;

void NumberRow::Offer(NumberSetting setting) {
    setting_ = std::move(setting);
    Localize(name, setting_.caption);
    if (*setting_.meaning) LocalizeTooltip(name, setting_.meaning);
    field.SetRange(double(setting_.rule.lowest()), double(setting_.rule.highest()));
    field.onValueChanged = [this](const QString& written) {
        // A whole-written number stays open while the field has the keyboard: typing 12 doesn't
        // store the 1. Other numbers are written at each change.
        isOpen_ = setting_.isWrittenWhole && field.focused();
        isOpen_ ? field.SetProblem({}) : Write(written);
    };
    field.onSubmit = [this](const QString&) { TakeOver(); };
    connect(&field, &Control::focusedChanged, this, [this] {
        if (field.focused()) return;
        // On leaving, an open number is written. A refused one that was written as typed gives way
        // to the stored number.
        isOpen_ ? TakeOver() : isRefused_ && !setting_.isWrittenWhole ? Show() : void();
    });
}

// A refused number makes room for the one that holds; why it was refused stays until one writes again.
void NumberRow::TakeOver() {
    // Return and the loss of focus both lead here; the first closes the field, so the second does
    // nothing.
    if (!std::exchange(isOpen_, false)) return;
    Write(field.value());
    if (!isRefused_) return;
    // `Show` clears the problem, so it is kept aside and put back.
    const QString problem = field.problem();
    Show();
    field.SetProblem(problem);
}

void NumberRow::Show() {
    isRefused_ = isOpen_ = false;
    const std::optional<int64_t> number = setting_.read();
    field.SetValueWithoutNotify(number ? QString::number(*number) : QString());
    field.SetProblem({});
}

void NumberRow::Write(const QString& written) {
    const NumberReading reading = ReadNumber(setting_.rule, written);
    // Text that yields no number never reaches the record. A number that does may still be refused
    // by `write`, whose reason then comes before the one about the range.
    const char* const refusal = reading.value ? setting_.write(*reading.value) : nullptr;
    isRefused_ = refusal || !reading.value;
    field.SetValueWithoutNotify(reading.text);
    field.SetProblem(refusal             ? L::Translate(refusal)
                     : reading.isOutside ? L::Translate("error-whole number")
                                               .replace("{0}", QString::number(setting_.rule.lowest()))
                                               .replace("{1}", QString::number(setting_.rule.highest()))
                                         : QString());
}

void LeaveOpenField() {
    // Losing focus makes an open `NumberRow` write its number.
    if (Control* field = Control::Focused()) field->SetFocused(false);
}

void SwitchRow::Offer(const char* caption, const char* meaning, std::function<bool*()> value,
                      std::function<void()> changed) {
    value_ = std::move(value);
    toggle.SetText(L::Translate(caption));
    if (*meaning) LocalizeTooltip(toggle, meaning);
    toggle.onValueChanged = [this, changed = std::move(changed)](bool) {
        Sounds::PlayUISound("Click");
        // The record decides, not the toggle's own state: its value is turned over. The closure
        // must give a value here, while `Show` accepts null.
        bool& held = *value_();
        held = !held;
        if (changed) changed();
    };
}

void SwitchRow::Show() {
    if (const bool* held = value_()) toggle.SetValueWithoutNotify(*held);
}

void TextRow::Offer(const char* caption, std::function<QString*()> value) {
    value_ = std::move(value);
    Localize(name, caption);
    field.onValueChanged = [this](const QString& written) { *value_() = written; };
}

void TextRow::Show() {
    if (const QString* held = value_()) field.SetValueWithoutNotify(*held);
}
