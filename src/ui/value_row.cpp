/*
 * Builds the one control of a settings row and ties it to a stored value through callbacks. Each
 * Offer makes the control and sets up how the value is shown and how a change is written back;
 * Show and FillChoices later run what Offer left in show_ and fill_. The functions at the end make
 * such callbacks for numbers, texts and switches.
 */
#include "ui/value_row.h"

#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

// Meant for one call per row, as `kind` and `control` are constant properties. The row is the
// parent of the control and so deletes it.
template <typename C>
C& ValueRow::Make(const char* kindOfControl, const char* caption, const char* meaning) {
    kind = kindOfControl;
    auto* const made = new C(this);
    control_ = made;
    Localize(name, caption);
    // An empty meaning gives no tooltip; null is not allowed, as the pointer is read here.
    if (*meaning) {
        LocalizeTooltip(name, meaning);
        LocalizeTooltip(*made, meaning);
    }
    return *made;
}

void ValueRow::Offer(const char* caption, const char* meaning, WrittenValue value) {
    const bool isNumber = value.kind == WrittenValue::Number;
    CheckedField& field =
        isNumber ? Make<NumberField>("number", caption, meaning)
                 : Make<CheckedField>(value.kind == WrittenValue::Page ? "page" : "line", caption, meaning);
    if (isNumber) static_cast<NumberField&>(field).SetRange(value.from, value.to);
    // Set without notice, or showing the stored value would count as writing by the player.
    show_ = [&field, read = value.read, warn = value.warn] {
        field.SetValueWithoutNotify(read());
        field.SetProblem(warn ? warn() : QString());
    };
    write_ = std::move(value.write);
    field.onValueChanged = [this, &field, isWhole = value.isWhole](const QString& text) {
        isWritten_ = true;
        // A whole value waits only while the field has the focus; a change made without it is
        // written at once. Typing 12 thus never stores the 1 on the way.
        isOpen_ = isWhole && field.focused();
        isOpen_ ? field.SetProblem({}) : Write(text);
    };
    field.onSubmit = [this](const QString&) { EndWriting(); };
    connect(&field, &Control::focusedChanged, this, [this, &field] {
        if (!field.focused()) EndWriting();
    });
}

void ValueRow::Write(const QString& text) {
    QString shown = text;
    // write_ may alter `shown`, and the field then takes the altered text.
    const QString problem = write_(shown);
    written().SetValueWithoutNotify(shown);
    written().SetProblem(problem);
}

void ValueRow::EndWriting() {
    // Return and the loss of focus both lead here; the flag lets the second of them pass without
    // effect.
    if (!std::exchange(isWritten_, false)) return;
    const bool wasOpen = std::exchange(isOpen_, false);
    if (wasOpen) Write(written().value());
    // Kept because Show() replaces the problem with the warning, or with none. Text that was held
    // back has only now been judged, so the player would otherwise not see the refusal.
    const QString problem = written().problem();
    Show();
    if (wasOpen) written().SetProblem(problem);  // until the player writes again
    onWritten();
}

void LeaveOpenField() {
    // Losing the focus makes a text field of a row run EndWriting, which writes what was held
    // back.
    if (Control* field = Control::Focused()) field->SetFocused(false);
}

void ValueRow::Offer(const char* caption, const char* meaning, ChosenValue value) {
    Dropdown& list = Make<Dropdown>("list", caption, meaning);
    fill_ = [&list, options = value.options] { list.SetOptions(options()); };
    show_ = [&list, read = value.read] { list.SetValueWithoutNotify(read()); };
    list.onValueChanged = [write = value.write, clicks = value.clicks](int place) {
        if (clicks) Sounds::PlayUISound("Click");
        write(place);
    };
}

void ValueRow::Offer(const char* caption, const char* meaning, SwitchedValue value) {
    Toggle& toggle = Make<Toggle>("toggle", caption, meaning);
    fill_ = [&toggle, caption] { toggle.SetText(Translate(caption)); };
    fill_();
    show_ = [&toggle, read = value.read] { toggle.SetValueWithoutNotify(read()); };
    toggle.onValueChanged = WithClick([this, value = std::move(value)](bool) {
        // Flips the stored value, whatever the control passes; Show() then sets the toggle to what
        // was really stored.
        value.write(!value.read());
        Show();
    });
}

void ValueRow::FillChoices() {
    if (fill_) fill_();
}

void ValueRow::Show() {
    if (show_) show_();
}

WrittenValue NumberBy(const NumberRule& rule, std::function<std::optional<int64_t>()> read,
                      std::function<const char*(int64_t number)> write, std::function<void()> warn) {
    return {.kind = WrittenValue::Number,
            .read =
                [read = std::move(read)] {
                    const std::optional<int64_t> number = read();
                    return number ? QString::number(*number) : QString();
                },
            .write = [rule, write = std::move(write), warn = std::move(warn)](QString& written) -> QString {
                const NumberReading reading = ReadNumber(rule, written);
                written = reading.text;
                // A refusal from `write` comes before the range message. When `warn` is given it
                // does the telling, and the field itself shows no problem.
                const char* const refusal = reading.value ? write(*reading.value) : nullptr;
                if (refusal) return Translate(refusal);
                if (!reading.isOutside) return {};
                if (warn) return warn(), QString();
                // With limits 1 and 50, {0} becomes 1 and {1} becomes 50.
                return Translate("error-whole number")
                    .replace("{0}", QString::number(rule.lowest()))
                    .replace("{1}", QString::number(rule.highest()));
            },
            .from = double(rule.lowest()),
            .to = double(rule.highest())};
}

WrittenValue TextIn(std::function<QString*()> place, WrittenValue::Kind kind, std::function<void()> changed) {
    return {.kind = kind,
            .read =
                [place] {
                    // Asked anew each time, so the row follows a change of record.
                    const QString* held = place();
                    return held ? *held : QString();
                },
            .write = [place, changed = std::move(changed)](QString& written) -> QString {
                if (QString* held = place()) *held = written;
                // Runs even when there was no place to store the text.
                if (changed) changed();
                return {};
            }};
}

SwitchedValue SwitchIn(std::function<bool*()> place, std::function<void()> changed) {
    return {.read =
                [place] {
                    const bool* held = place();
                    return held && *held;
                },
            .write =
                [place, changed = std::move(changed)](bool isOn) {
                    if (bool* held = place()) *held = isOn;
                    if (changed) changed();
                }};
}
