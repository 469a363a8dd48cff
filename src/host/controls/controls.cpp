/*
 * Turns what the player does with labels, buttons, toggles, sliders and dropdowns into values and
 * listener calls. Click, Drag and Choose ask CanBeUsed first and return false if it refuses; the
 * setters for interface code don't ask. Values of sliders, scroll views and dropdowns pass through
 * Admit, which brings them into range.
 */
#include "host/controls/controls.h"

#include <algorithm>
#include <numeric>

// --- Label, Button, Toggle

void Label::SetText(const QString& text) {
    if (text == text_) return;
    // ToScreen numbers links by the list's size, so leftovers would shift the indexes that
    // ClickLink takes.
    links_.clear();
    richText_ = Markup::ToScreen(text, &links_);
    Set(text_, text);
}

void Label::ClickLink(int index) {
    if (index < 0 || index >= links_.size()) return;
    const QString link = links_[index];
    if (Markup::IsWebAddress(link)) Markup::OpenWebAddress(link);
    onLink(link);
}

QString Button::richText() const {
    return Markup::ToScreen(text_);
}

bool Button::Click() {
    if (!CanBeUsed()) return false;
    TooltipHost::PointerLeaves(*this);  // a player who presses the button knows what it does
    onClick();
    return true;
}

QString Toggle::richText() const {
    return Markup::ToScreen(text_);
}

bool Toggle::Click() {
    if (!CanBeUsed()) return false;
    SetValue(!value());
    return true;
}

// --- Slider, ScrollView

void Slider::SetRange(float minValue, float maxValue, bool wholeNumbers) {
    minValue_ = minValue;
    // std::clamp needs ordered bounds, so a range of 5 to 2 becomes 5 to 5.
    maxValue_ = std::max(minValue, maxValue);
    wholeNumbers_ = wholeNumbers;
    // Written directly, so onValueChanged stays silent even if the new range moves the value.
    value_ = Admit(value_);
    Q_EMIT changed();
}

bool Slider::Drag(float value) {
    if (!CanBeUsed()) return false;
    SetValue(value);
    return true;
}

float Slider::Admit(const float& value) const {
    const float admitted = wholeNumbers_ ? std::round(value) : value;
    return std::isnan(admitted) ? value_ : std::clamp(admitted, minValue_, maxValue_);
}

float ScrollView::Admit(const float& value) const {
    return std::isnan(value) ? this->value() : std::clamp(value, 0.0f, 1.0f);
}

// --- Dropdown

void Dropdown::SetOptions(const QStringList& options) {
    options_ = options;
    order_.resize(options.size());
    std::iota(order_.begin(), order_.end(), 0);
    if (comesBefore && !order_.empty()) {
        // Only places are sorted, so values keep their meaning: "Any", "b", "a" sorted by letter
        // gives 0, 2, 1.
        std::sort(order_.begin() + 1, order_.end(),
                  [&](int one, int other) { return comesBefore(options[one], options[other]); });
    }
    value_ = Admit(value_);
    Q_EMIT changed();
}

bool Dropdown::Choose(int index) {
    if (!CanBeUsed() || index < 0 || index >= options_.size()) return false;
    SetValue(index);
    return true;
}

int Dropdown::Admit(const int& value) const {
    // The inner max keeps the upper bound at 0 for an empty list.
    return std::clamp(value, 0, std::max(0, int(options_.size()) - 1));
}
