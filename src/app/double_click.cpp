/*
 * Compares each press with the one before it: if it comes soon and close enough to be a second
 * click, but meets another screen, page or hex, it is dropped along with the events up to its
 * release.
 */
#include "app/double_click.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QStyleHints>

bool DoubleClick::IsSecond(const QMouseEvent& press) const {
    const QStyleHints& hints = *QGuiApplication::styleHints();
    return pressedAt_ && press.timestamp() - *pressedAt_ < quint64(hints.mouseDoubleClickInterval()) &&
           (press.position() - place_).manhattanLength() <= hints.mouseDoubleClickDistance();
}

bool DoubleClick::HasGoneAstray(const QEvent& event) {
    const bool isButton = event.type() == QEvent::MouseButtonPress ||
                          event.type() == QEvent::MouseButtonDblClick ||
                          event.type() == QEvent::MouseButtonRelease;
    if (!isButton) return false;
    if (event.type() != QEvent::MouseButtonPress)
        return event.type() == QEvent::MouseButtonRelease ? std::exchange(isAstray_, false) : isAstray_;
    const auto& press = static_cast<const QMouseEvent&>(event);
    const QPointF place = press.position();
    QQuickItem* const screen = screenAt_(place);
    const QVariant page = screen ? screen->property("page") : hexAt_(place);
    // A deleted screen leaves screen_ null, just as the map does; wasOnScreen_ tells the two
    // apart. The comparison must come before the fields below are overwritten.
    const bool isSame = screen == screen_ && wasOnScreen_ == (screen != nullptr) && page == page_;
    isAstray_ = IsSecond(press) && !isSame;
    pressedAt_ = press.timestamp();
    place_ = place;
    screen_ = screen;
    wasOnScreen_ = screen;
    page_ = page;
    return isAstray_;
}
