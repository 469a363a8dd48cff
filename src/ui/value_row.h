// A value that the player changes, with its caption and the one control that it needs: in a form, in the
// settings, in an event. Whoever offers it tells how it is read and what a change does:
//
//     turnLimit.Offer("txt-turn limit", "tooltip-turn limit option",
//                     NumberIn(TheScenario, &Map::NumberOfTurnsToWin, {.ifBlank = 0}));
//
// Show() reads it anew, when another record is chosen.
#pragma once

#include "host/controls/controls.h"
#include "host/controls/form_fields.h"
#include "ui/number_rule.h"

#include <functional>

// In a field, which shows what is stored once the player has left it.
struct WrittenValue {
    enum Kind { Line, Page, Number } kind = Line;
    std::function<QString()> read{};
    // Gives what is wrong with the text, or nothing. The field shows what the text has become.
    std::function<QString(QString& written)> write{};
    std::function<QString()> warn{};  // what comes of the stored value, or nothing
    double from = -1e6, to = 1e6;     // to which a number is stepped
    // Counts when the player leaves the field or presses Return: of some numbers the half is another one.
    bool isWhole = false;
};

struct ChosenValue {
    std::function<QStringList()> options{};
    std::function<int()> read{};
    std::function<void(int place)> write{};
    bool clicks = true;  // unless the choice itself is heard
};

struct SwitchedValue {
    std::function<bool()> read{};
    std::function<void(bool isOn)> write{};
};

class ValueRow : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    Q_PROPERTY(QString kind MEMBER kind CONSTANT)  // "line", "page", "number", "list" or "toggle"
    Q_PROPERTY(Control* control READ control CONSTANT)

  public:
    using QObject::QObject;

    void Offer(const char* caption, const char* meaning, WrittenValue value);  // keys of texts
    void Offer(const char* caption, const char* meaning, ChosenValue value);
    void Offer(const char* caption, const char* meaning, SwitchedValue value);
    void FillChoices();  // anew: there may be others, or the language is another
    void Show();

    Control* control() const { return control_; }
    CheckedField& written() const { return *qobject_cast<CheckedField*>(control_); }
    Dropdown& list() const { return *qobject_cast<Dropdown*>(control_); }
    Toggle& toggle() const { return *qobject_cast<Toggle*>(control_); }

    QString kind;
    Listeners<> onWritten;  // the player has left a field in which something was written

  private:
    template <typename C>
    C& Make(const char* kindOfControl, const char* caption, const char* meaning);
    void Write(const QString& text);
    void EndWriting();

    Control* control_ = nullptr;
    std::function<void()> show_, fill_;
    std::function<QString(QString& written)> write_;
    bool isWritten_ = false;  // since the field was entered,
    bool isOpen_ = false;     // and doesn't count yet
};

// Before a record is saved or played: what stands in the field with the keyboard counts.
void LeaveOpenField();

// A whole number. `read` gives none for an empty field; `write` may give the key of a text that says why not.
// A number that the rule doesn't let through is told by the row, or by `warn`.
WrittenValue NumberBy(const NumberRule& rule, std::function<std::optional<int64_t>()> read,
                      std::function<const char*(int64_t number)> write, std::function<void()> warn = {});

// A member of the record that `owner` gives, or of none while there is none.
template <typename Owner, typename R, typename V>
WrittenValue NumberIn(Owner owner, V R::*member, NumberRule rule = {}, std::function<void()> changed = {},
                      std::function<void()> warn = {}) {
    using Limits = std::numeric_limits<V>;
    if (!rule.from) rule.least = std::max<int64_t>(rule.least, Limits::min());
    if (!rule.to) rule.most = std::min<int64_t>(rule.most, Limits::max());
    return NumberBy(
        rule, [=]() -> std::optional<int64_t> { return owner() ? (*owner()).*member : 0; },
        [=](int64_t number) -> const char* {
            if (!owner()) return nullptr;
            (*owner()).*member = V(number);
            if (changed) changed();
            return nullptr;
        },
        std::move(warn));
}
WrittenValue TextIn(std::function<QString*()> place, WrittenValue::Kind kind = WrittenValue::Line,
                    std::function<void()> changed = {});
SwitchedValue SwitchIn(std::function<bool*()> place, std::function<void()> changed = {});
