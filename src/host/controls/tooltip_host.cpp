#include "host/controls/tooltip_host.h"

#include "host/controls/markup.h"

TooltipHost* TooltipHost::current_ = nullptr;

TooltipHost::TooltipHost(QObject* parent) : Control(parent), outer_(current_) {
    current_ = this;
}

TooltipHost::~TooltipHost() {
    if (current_ == this) {
        current_ = outer_;
        return;
    }
    for (auto* host = current_; host; host = host->outer_) {
        if (host->outer_ == this) host->outer_ = outer_;
    }
}

QString TooltipHost::richText() const {
    return Markup::ToScreen(text_);
}

void TooltipHost::PointerEnters(Control& control) {
    if (!current_ || control.tooltip().isEmpty()) return;
    current_->shown_ = &control;
    current_->Show(control.tooltip());
}

void TooltipHost::PointerLeaves(Control& control) {
    for (auto* host = current_; host; host = host->outer_) {
        if (host->shown_ != &control) continue;
        host->shown_ = nullptr;
        host->Hide();
    }
}
