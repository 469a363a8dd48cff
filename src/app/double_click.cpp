#include "app/double_click.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QStyleHints>

bool DoubleClick::IsSecond(QPointF place) const {
    const QStyleHints& hints = *QGuiApplication::styleHints();
    return sincePress_.isValid() && sincePress_.elapsed() < hints.mouseDoubleClickInterval() &&
           (place - place_).manhattanLength() <= hints.mouseDoubleClickDistance();
}

bool DoubleClick::HasGoneAstray(const QEvent& event) {
    const bool isButton = event.type() == QEvent::MouseButtonPress ||
                          event.type() == QEvent::MouseButtonDblClick ||
                          event.type() == QEvent::MouseButtonRelease;
    if (!isButton) return false;
    if (event.type() != QEvent::MouseButtonPress)
        return event.type() == QEvent::MouseButtonRelease ? std::exchange(isAstray_, false) : isAstray_;
    const QPointF place = static_cast<const QMouseEvent&>(event).position();
    QQuickItem* const screen = screenAt_(place);
    const QVariant page = screen ? screen->property("page") : hexAt_(place);
    const bool isSame = screen == screen_ && wasOnScreen_ == (screen != nullptr) && page == page_;
    isAstray_ = IsSecond(place) && !isSame;
    sincePress_.start();
    place_ = place;
    screen_ = screen;
    wasOnScreen_ = screen;
    page_ = page;
    return isAstray_;
}
