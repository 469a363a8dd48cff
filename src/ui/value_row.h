// A value that the player changes, with its caption and the one control that it needs: in a form, in the
// settings, in an event. The form tells how the value is read and what a change does:
//
//     turnLimit.Offer("txt-turn limit", "tooltip-turn limit option",
//                     NumberIn(TheScenario, &Map::NumberOfTurnsToWin, {.ifBlank = 0}));
//
// Show() reads the value anew, as when another record is chosen.
#pragma once

#include "host/controls/controls.h"
#include "host/controls/form_fields.h"
#include "ui/number_rule.h"

#include <functional>

// A value in a text field, which shows what is stored once the player has left it.
struct WrittenValue {
    enum Kind { Line, Page, Number } kind = Line;
    std::function<QString()> read{};
    // Gives what is wrong with the text, or nothing. The field then shows what `written` has become.
    std::function<QString(QString& written)> write{};
    std::function<QString()> warn{};  // what follows from the stored value, or nothing
    double from = -1e6, to = 1e6;     // the range in which the buttons step a number
    // The text counts only when the player leaves the field or presses Return: a number that
    // is half typed is another one.
    bool isWhole = false;
};

struct ChosenValue {
    std::function<QStringList()> options{};
    std::function<int()> read{};
    std::function<void(int place)> write{};
    bool clicks = true;  // with a sound, unless the choice itself makes one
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
    void FillChoices();  // again, when there are other choices or another language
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
    bool isWritten_ = false;  // the player has changed the text since he entered the field
    bool isOpen_ = false;     // and the text doesn't count yet
};

// To be called before a record is saved or played: the text in the focused field then counts.
void LeaveOpenField();

// A whole number. `read` gives none for an empty field; `write` may give the key of a text that says why a
// number is refused. Of a number that the rule refuses the row tells the player, or `warn`.
WrittenValue NumberBy(const NumberRule& rule, std::function<std::optional<int64_t>()> read,
                      std::function<const char*(int64_t number)> write, std::function<void()> warn = {});

// A member of the record that `owner` gives; empty while there is no record.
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
