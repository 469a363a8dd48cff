// Rows of the map editor's forms. Each is one value of a record, wherever that lies:
//
//     turnLimit.Offer({"txt-turn limit", "tooltip-turn limit option", {.ifBlank = 0}, Number(TheMap,
//     &Map::NumberOfTurnsToWin)});
//
// Forms show the record anew when another one is chosen.
#pragma once

#include "editor/map/number_rule.h"
#include "host/controls/controls.h"
#include "host/controls/form_fields.h"

#include <functional>

struct NumberSetting {
    const char* caption = "";  // keys of texts
    const char* meaning = "";
    NumberRule rule{};
    std::function<std::optional<int64_t>()> read{};  // none leaves the field empty
    std::function<const char*(int64_t)> write{};     // or why not: the key of a text
    // Written when the author leaves the field or presses Return: of some numbers the half is another one.
    bool isWrittenWhole = false;
};

class NumberRow : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL(NumberField, field)

  public:
    using QObject::QObject;
    void Offer(NumberSetting setting);
    void Show();

  private:
    void Write(const QString& written);
    void TakeOver();

    NumberSetting setting_;
    bool isOpen_ = false;     // what stands in the field hasn't been written yet
    bool isRefused_ = false;  // the record holds another number than the field shows
};

// Reads and writes a number that a record holds. `owner` gives the record, or none while there is none.
template <typename R, typename V>
NumberSetting Numbered(const char* caption, const char* meaning, NumberRule rule, R* (*owner)(),
                       V R::*member) {
    rule.least = std::max<int64_t>(rule.least, std::numeric_limits<V>::min());
    rule.most = std::min<int64_t>(rule.most, std::numeric_limits<V>::max());
    return {caption, meaning, rule,
            [=]() -> std::optional<int64_t> { return owner() ? owner()->*member : 0; },
            [=](int64_t number) -> const char* {
                if (R* record = owner()) record->*member = V(number);
                return nullptr;
            }};
}

// Before the record is saved or played: what stands in the field with the keyboard counts.
void LeaveOpenField();

class SwitchRow : public QObject {
    Q_OBJECT
    CONTROL(Toggle, toggle)

  public:
    using QObject::QObject;
    // A press turns the record's value over.
    void Offer(const char* caption, const char* meaning, std::function<bool*()> value,
               std::function<void()> changed = {});
    void Show();

  private:
    std::function<bool*()> value_;
};

class TextRow : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL(TextField, field)

  public:
    using QObject::QObject;
    void Offer(const char* caption, std::function<QString*()> value);
    void Show();

  private:
    std::function<QString*()> value_;
};
