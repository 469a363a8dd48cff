/*
 * Keeps track of which control the pointer rests on and which has the keyboard, and tells the
 * tooltip host of hover changes before the listeners. One static pointer holds the focus, so at
 * most one control has it.
 */
#include "host/controls/control.h"

#include "host/controls/tooltip_host.h"

Control* Control::focused_ = nullptr;

Control::~Control() {
    if (focused_ == this) focused_ = nullptr;
    TooltipHost::PointerLeaves(*this);
}

void Control::Refuse(const QString& reason) {
    const bool isNew = refusal_.isEmpty() && !reason.isEmpty();
    Set(refusal_, reason);
    SetInteractable(reason.isEmpty());
    if (isNew && hovered_) TooltipHost::PointerEnters(*this);  // a press has hidden the tooltip
}

void Control::SetHovered(bool hovered) {
    if (std::exchange(hovered_, hovered) == hovered) return;
    if (hovered) {
        TooltipHost::PointerEnters(*this);
        onPointerEnter();
    } else {
        TooltipHost::PointerLeaves(*this);
        onPointerExit();
    }
}

void Control::SetFocused(bool focused) {
    if (focused == this->focused()) return;
    // The pointer moves before either signal goes out, so handlers on both controls already read
    // the new state.
    Control* former = std::exchange(focused_, focused ? this : nullptr);
    if (former && former != this) Q_EMIT former->focusedChanged();
    Q_EMIT focusedChanged();
}
