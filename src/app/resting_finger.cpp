/*
 * Hovers the control under a finger from touch to lift, and takes the touch away from its item if
 * the finger stayed long enough for the tooltip. Hear has to get the beginning and the end of a
 * touch; between them it keeps the control and a stopwatch.
 */
#include "app/resting_finger.h"

#include "host/controls/tooltip_host.h"

#include <QQuickItem>
#include <QTouchEvent>

#include <algorithm>

// The topmost control that is drawn there, also one that can't be used.
static Control* ControlAt(const QQuickItem& item, QPointF scene) {
    const bool isInside = item.contains(item.mapFromScene(scene));
    // Children may reach beyond an item that doesn't clip, so a miss ends the search just for one
    // that does.
    if (!item.isVisible() || (item.clip() && !isInside)) return nullptr;
    auto children = item.childItems();
    // Stable, so that among equal z the later child stays on top.
    std::stable_sort(children.begin(), children.end(), [](auto* a, auto* b) { return a->z() < b->z(); });
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (Control* control = ControlAt(**child, scene)) return control;
    }
    return isInside ? item.property("model").value<Control*>() : nullptr;
}

void RestingFinger::Hear(QTouchEvent& event, const QQuickItem& table) {
    if (event.type() == QEvent::TouchBegin) {
        control_ = ControlAt(table, event.points().front().position());
        rest_.Restart();
        if (control_) control_->SetHovered(true);
    } else if (event.type() == QEvent::TouchEnd || event.type() == QEvent::TouchCancel) {
        const bool hasRead =
            control_ && rest_.ElapsedMilliseconds() >= TooltipHost::kRest && !control_->tooltip().isEmpty();
        if (hasRead) {
            // Without its grabber, the item that took the press doesn't get the release.
            for (const QEventPoint& point : event.points()) event.setExclusiveGrabber(point, nullptr);
        }
        if (control_) control_->SetHovered(false);
        control_ = nullptr;
    }
}
