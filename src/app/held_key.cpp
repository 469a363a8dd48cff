#include "app/held_key.h"

#include <QKeyEvent>
#include <QQuickItem>

// X11 tells of a key that is held as released and pressed in the same moment. On a busy machine Qt may take
// that for two presses.
bool HeldKey::IsRepeated(const QKeyEvent& press) const {
    return press.isAutoRepeat() ||
           (press.key() == released_ && press.timestamp() == releasedAt_ && releasedAt_ != 0);
}

bool HeldKey::HasGoneAstray(const QEvent& event, const QQuickItem* hearer) {
    if (event.type() != QEvent::KeyPress && event.type() != QEvent::KeyRelease) return false;
    const auto& key = static_cast<const QKeyEvent&>(event);
    if (event.type() == QEvent::KeyRelease) {
        released_ = key.key();
        releasedAt_ = key.timestamp();
        return false;
    }
    if (!IsRepeated(key)) {
        hearer_ = hearer;
        return false;
    }
    const bool isField = hearer && hearer->flags().testFlag(QQuickItem::ItemAcceptsInputMethod);
    if (key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter) return !isField || hearer != hearer_;
    const bool leadsOn = key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab || key.text().isEmpty();
    return isField && hearer != hearer_ && !leadsOn;
}
