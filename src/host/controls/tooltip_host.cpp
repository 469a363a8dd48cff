/*
 * Hosts form a chain from the newest, current_, through outer_ to the oldest. The pointer's
 * arrival goes to the newest host alone; Tell then makes the control its subject and listens to
 * it, and Refresh builds the text again at each change of that control.
 */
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
    // A host that ends out of turn is taken out of the middle, so that no newer host keeps a
    // pointer to it.
    for (auto* host = current_; host; host = host->outer_) {
        if (host->outer_ == this) host->outer_ = outer_;
    }
}

QString TooltipHost::richText() const {
    return Markup::ToScreen(text_);
}

void TooltipHost::Tell(Control* control) {
    if (subject_) disconnect(subject_, &Control::changed, this, nullptr);
    subject_ = control;
    if (subject_) connect(subject_, &Control::changed, this, [this] { Refresh(); });
    Refresh();
    Q_EMIT subjectChanged();
}

void TooltipHost::Refresh() {
    if (!subject_ || !subject_->visible()) return Hide();
    QString text = subject_->tooltip().isEmpty() ? Explain(*subject_) : subject_->tooltip();
    if (!subject_->refusal().isEmpty()) {
        if (!text.isEmpty()) text += '\n';
        text += "<color=#a33c1c><b>" + subject_->refusal() + "</b></color>";
    }
    Show(text.replace("~~", "\n"));
}

void TooltipHost::PointerEnters(Control& control) {
    const bool isWanted = control.forcesTooltip || AreWanted();
    const bool hasWords =
        !control.tooltip().isEmpty() || !control.refusal().isEmpty() || !Explain(control).isEmpty();
    if (current_ && current_->subject_ != &control && isWanted && hasWords) current_->Tell(&control);
}

void TooltipHost::Dismiss() {
    if (current_) current_->Tell(nullptr);
}

void TooltipHost::PointerLeaves(Control& control) {
    // Goes through the whole chain, since an older host may still show this control after a newer
    // one took charge.
    for (auto* host = current_; host; host = host->outer_) {
        if (host->subject_ == &control) host->Tell(nullptr);
    }
}
