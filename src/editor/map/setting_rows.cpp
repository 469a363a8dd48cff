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
    field.onValueChanged = [this](const QString& written) { Write(written); };
    connect(&field, &Control::focusedChanged, this, [this] {
        if (!field.focused() && isRefused_) Show();
    });
}

void NumberRow::Show() {
    isRefused_ = false;
    const std::optional<int64_t> number = setting_.read();
    field.SetValueWithoutNotify(number ? QString::number(*number) : QString());
    field.SetProblem({});
}

void NumberRow::Write(const QString& written) {
    const NumberReading reading = ReadNumber(setting_.rule, written);
    const char* const refusal = reading.value ? setting_.write(*reading.value) : nullptr;
    isRefused_ = refusal || !reading.value;
    field.SetValueWithoutNotify(reading.text);
    field.SetProblem(refusal             ? L::Translate(refusal)
                     : reading.isOutside ? L::Translate("error-whole number")
                                               .replace("{0}", QString::number(setting_.rule.lowest()))
                                               .replace("{1}", QString::number(setting_.rule.highest()))
                                         : QString());
}

void SwitchRow::Offer(const char* caption, const char* meaning, std::function<bool*()> value,
                      std::function<void()> changed) {
    value_ = std::move(value);
    toggle.SetText(L::Translate(caption));
    if (*meaning) LocalizeTooltip(toggle, meaning);
    toggle.onValueChanged = [this, changed = std::move(changed)](bool) {
        Sounds::PlayUISound("Click");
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
